#pragma once

#include "base/NonCopyable.h"

namespace qro_filter {

class ExportFilter;

// Knows the export filters of a module.
class IExportFilterFactory : public qro_base::NonCopyable {
public:
    // The numbers by which hosts know the formats.
    enum FORMAT : int { DOC = 151, DOCX = 161, HTML = 181, TEXT = 182, PDF = 190 };

    // A new filter that the caller owns and initialises; null for a format that can't be written.
    virtual ExportFilter* Create(int format) = 0;
};

}  // namespace qro_filter
