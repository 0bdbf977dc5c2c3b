#pragma once

#include <map>
#include <mutex>

#include "common/Storage.h"
#include "text/measure/RunFontsMetrics.h"
#include "text/measure/RunFontsSize.h"

namespace qro_text_ctrl {

// The sets of run fonts that a view has measured. Entries are only ever added. Layout and drawing
// use it at the same time.
class RunFontsSizeStorage {
public:
    RunFontsSizeStorage() = default;
    RunFontsSizeStorage(const RunFontsSizeStorage&) = delete;
    RunFontsSizeStorage& operator=(const RunFontsSizeStorage&) = delete;
    virtual ~RunFontsSizeStorage() = default;

    int Register(const RunFontsSize& sizes) { return sizes_.Register(sizes); }
    // The index of an equal record, -1 when there is none.
    int Find(const RunFontsSize& sizes) const { return sizes_.Find(sizes); }
    // Throws std::out_of_range for an index that Register didn't give. The record lives as long
    // as the storage.
    const RunFontsSize& Get(int index) const { return *sizes_.Get(index); }
    int GetSize() const { return sizes_.GetSize(); }

    // Null until they were added. The record lives as long as the storage.
    const RunFontsMetrics* GetRunFontsMetrics(int index) const;
    const RunFontsMetrics& AddRunFontsMetrics(int index, const RunFontsMetrics& metrics);

private:
    qro_common::Storage<RunFontsSize> sizes_;
    mutable std::mutex mutex_;  // guards the metrics
    std::map<int, RunFontsMetrics> metrics_;
};

}  // namespace qro_text_ctrl
