#pragma once

#include "ctrl/filter/ImportFilter.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// Opens an RTF file: starts and ends the reader, and passes its progress on.
class RTFImportFilter final : public qro_filter::ImportFilter {
public:
    int GetType() override;
    void Init(qro_filter::DocumentSession* session, qro_common::Params* params,
              qro_filter::IFilterListener* listener) override;
    // Always true: the listener hears how it ended.
    bool DoFilter() override;
    int GetStepTotal() override { return 10; }

    // The reader tells how far it is. False when it has to stop.
    bool CheckFilter(int step);

    static void InitFormats(qro_write::Document& document);
};

}  // namespace qro_write_filter
