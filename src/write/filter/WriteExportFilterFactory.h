#pragma once

#include "ctrl/filter/IExportFilterFactory.h"

namespace qro_write_filter {

// Makes the filters that write word-processor documents.
class WriteExportFilterFactory final : public qro_filter::IExportFilterFactory {
public:
    // Makes the filter that draws pages, which the platform installs at start-up.
    static qro_filter::ExportFilter* (*createPdfFilter)();

    qro_filter::ExportFilter* Create(int format) override;
};

}  // namespace qro_write_filter
