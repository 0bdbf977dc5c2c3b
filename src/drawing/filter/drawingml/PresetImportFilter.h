#pragma once

#include "ctrl/filter/ImportFilter.h"

namespace qro_drawing_filter {

// A tool for developers: reads a file of preset shape definitions and writes source code that makes
// their geometries. The document of the session stays empty.
class PresetImportFilter final : public qro_filter::ImportFilter {
public:
    int GetType() override { return 100; }
    int GetStepTotal() override { return 1; }

private:
    // Fails when the definitions, or the source code, aren't complete.
    int Read(const qro_filter::ImportRequest& request,
             const qro_filter::FilterProgress& progress) override;
};

}  // namespace qro_drawing_filter
