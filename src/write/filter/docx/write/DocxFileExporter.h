#pragma once

#include "base/NonCopyable.h"

namespace qro_write_filter {

// Writes one part of a DOCX package. The driver opens the part, calls ExportPart once and closes
// the part.
class DocxFileExporter : public qro_base::NonCopyable {
public:
    // What belongs on the root element.
    virtual void InitNamespace() = 0;
    // The whole part, with the two below.
    virtual void ExportPart() = 0;
    // The XML declaration and the start of the root element.
    virtual void StartDocument() = 0;
    virtual void EndDocument() = 0;
};

}  // namespace qro_write_filter
