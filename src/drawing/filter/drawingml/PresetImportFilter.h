#pragma once

#include "ctrl/filter/ImportFilter.h"

namespace qro_drawing_filter {

// A tool for developers: reads a file of preset shape definitions and writes source code that makes
// their geometries. The document of the session stays empty.
class PresetImportFilter final : public qro_filter::ImportFilter {
public:
    int GetType() override { return 100; }
    void Init(qro_filter::DocumentSession* session, qro_common::Params* params,
              qro_filter::IFilterListener* listener) override;
    // False when the definitions, or the source code, aren't complete.
    bool DoFilter() override;
    int GetStepTotal() override { return 1; }

private:
    bool WriteSourceCode();
};

}  // namespace qro_drawing_filter
