/*
 * Keeps a paragraph's tab stops sorted, so that lookups can be binary searches, and merges one
 * list into another.
 */
#include "write/model/formats/Tabs.h"

#include <algorithm>

namespace qro_write {

void Tabs::Reset() {
    present_ = true;
    tabs_.clear();
}

void Tabs::AddTab(const Tab& tab) {
    present_ = true;
    const auto place = std::lower_bound(tabs_.begin(), tabs_.end(), tab);
    // Only a fully equal stop is dropped; one at the same position with another alignment goes in
    // beside it.
    if (place == tabs_.end() || !(*place == tab))
        tabs_.insert(place, tab);
}

void Tabs::FillTabs(Tabs& target, bool skipBarTabs) const {
    if (!present_)
        return;
    // Even an empty list makes the target present.
    target.present_ = true;
    if (target.tabs_.empty() && !skipBarTabs) {
        target.tabs_ = tabs_;
        return;
    }
    for (const Tab& tab : tabs_) {
        const bool skipped = skipBarTabs && tab.GetAlignment() == TabValue::BAR;
        // The target's own stop wins: if it has one at 720, a source with 720 and 1440 adds just
        // 1440.
        if (!skipped && !target.HasTabAt(tab.GetPosition()))
            target.AddTab(tab);
    }
}

bool Tabs::HasTabAt(int position) const {
    const auto place = std::ranges::lower_bound(tabs_, position, {}, &Tab::GetPosition);
    return place != tabs_.end() && place->GetPosition() == position;
}

void Tabs::RemoveFirst(TabValue::ALIGN alignment) {
    const auto found = std::ranges::find(tabs_, alignment, &Tab::GetAlignment);
    if (found != tabs_.end())
        tabs_.erase(found);
}

} // namespace qro_write
