/*
 * Keeps the measured metrics by index under a lock and hands out addresses, which stay valid
 * because map entries don't move.
 */
#include "text/measure/RunFontsSizeStorage.h"

namespace qro_text_ctrl {

const RunFontsMetrics* RunFontsSizeStorage::GetRunFontsMetrics(int index) const {
    const std::lock_guard lock(mutex_);
    const auto found = metrics_.find(index);
    return found != metrics_.end() ? &found->second : nullptr;
}

const RunFontsMetrics& RunFontsSizeStorage::AddRunFontsMetrics(int index,
                                                               const RunFontsMetrics& metrics) {
    const std::lock_guard lock(mutex_);
    // The first entry wins, so a record already handed out stays unchanged.
    return metrics_.try_emplace(index, metrics).first->second;
}

}  // namespace qro_text_ctrl
