#pragma once

#include <vector>

#include "base/Clonable.h"
#include "write/model/formats/Tab.h"

namespace qro_write {

// The tab stops of a paragraph, in order of their positions. A list that was never touched is
// absent, which isn't the same as empty.
class Tabs final : public qro_base::Clonable {
public:
    Tabs() = default;
    Tabs(const Tabs&) = default;
    Tabs& operator=(const Tabs&) = default;

    Tabs* Clone() const override { return new Tabs(*this); }
    // Makes the list present and empty.
    void Reset();

    bool IsPresent() const { return present_; }
    int GetTabCount() const { return static_cast<int>(tabs_.size()); }
    const Tab& GetTab(int index) const { return tabs_.at(index); }
    std::vector<Tab>::const_iterator begin() const { return tabs_.begin(); }
    std::vector<Tab>::const_iterator end() const { return tabs_.end(); }

    // Does nothing when an equal stop is there.
    void AddTab(const Tab& tab);
    // Adds these stops to the target, except where it has a stop of its own.
    void FillTabs(Tabs& target, bool skipBarTabs) const;
    // These two remove one stop a call, the first.
    void RemoveBarTabs() { RemoveFirst(TabValue::BAR); }
    void RemoveClearTabs() { RemoveFirst(TabValue::CLEAR); }
    // Changes nothing: a stop is taken away by a clear tab at its position.
    void RemoveTabAtPosition(float) {}
    void RemoveAllTabs() { tabs_.clear(); }

    auto operator<=>(const Tabs&) const = default;

private:
    bool HasTabAt(int position) const;
    void RemoveFirst(TabValue::ALIGN alignment);

    bool present_ = false;
    std::vector<Tab> tabs_;
};

} // namespace qro_write
