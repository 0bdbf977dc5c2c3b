#pragma once

#include "ctrl/filter/ImportFilter.h"

namespace qro_write_filter {

// Opens a page of the web, or what another program has copied as one.
class HtmlImportFilter final : public qro_filter::ImportFilter {
public:
    int GetType() override;
    int GetStepTotal() override { return 10; }

private:
    int Read(const qro_filter::ImportRequest& request,
             const qro_filter::FilterProgress& progress) override;
};

}  // namespace qro_write_filter
