#pragma once

#include "ctrl/filter/ExportFilter.h"

namespace qro_base {
class OutputStream;
}
namespace qro_filter {
class FilterProgress;
}

namespace qro_write_filter {

class HtmlPictureFiles;

// Saves the body of a document as a page of the web, with its pictures in files beside it.
class HtmlExportFilter final : public qro_filter::ExportFilter {
public:
    bool DoFilter() override;
    int GetStepTotal() override { return 4; }

private:
    bool Write(qro_base::OutputStream& out, HtmlPictureFiles& pictures,
               const qro_filter::FilterProgress& progress) const;
};

}  // namespace qro_write_filter
