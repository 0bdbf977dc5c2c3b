#pragma once

#include "base/Clonable.h"

namespace qro_write {

// What a paragraph format says about numbering: the list and the level that the paragraph is on.
class NumberingRef final : public qro_base::Clonable {
public:
    NumberingRef() = default;
    // Without a list (-1) only the level is given, and the list comes from the styles below. A
    // removed numbering, with -1 for both, also cancels the numbering of the styles.
    NumberingRef(int instanceIndex, int level, bool removed = false)
        : instanceIndex_(instanceIndex), level_(level), removed_(removed) {}

    NumberingRef* Clone() const override { return new NumberingRef(*this); }

    auto operator<=>(const NumberingRef&) const = default;

    int GetInstanceIndex() const { return instanceIndex_; }
    void SetInstanceIndex(int index) { instanceIndex_ = index; }
    // As the document gives it: it may lie outside 0 to 8.
    int GetLevel() const { return level_; }
    void SetLevel(int level) { level_ = level; }
    bool GetRemoved() const { return removed_; }
    void SetRemoved(bool removed) { removed_ = removed; }

private:
    int instanceIndex_ = -1;
    int level_ = -1;
    bool removed_ = false;
};

} // namespace qro_write
