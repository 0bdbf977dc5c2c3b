/*
 * Holds one tab stop as a plain value whose comparison puts the position first. The sorted list in
 * Tabs and its search by position both rest on that order.
 */
#pragma once

#include "base/Clonable.h"
#include "write/model/formats/TabValue.h"

namespace qro_write {

// A tab stop; the position is in twips.
class Tab final : public qro_base::Clonable {
public:
    Tab(TabValue::ALIGN alignment, int position, TabValue::LEAD leader)
        : position_(position), alignment_(alignment), leader_(leader) {}
    Tab(const Tab&) = default;
    Tab& operator=(const Tab&) = default;

    Tab* Clone() const override { return new Tab(*this); }

    TabValue::ALIGN GetAlignment() const { return alignment_; }
    void SetAlignment(TabValue::ALIGN alignment) { alignment_ = alignment; }
    int GetPosition() const { return position_; }
    void SetPosition(int position) { position_ = position; }
    TabValue::LEAD GetLeader() const { return leader_; }
    void SetLeader(TabValue::LEAD leader) { leader_ = leader; }

    auto operator<=>(const Tab&) const = default;

private:
    // Must stay the first field, since the defaulted comparison follows the declarations: a stop
    // at 720 sorts before one at 1440 whatever their alignments.
    int position_;
    TabValue::ALIGN alignment_;
    TabValue::LEAD leader_;
};

} // namespace qro_write
