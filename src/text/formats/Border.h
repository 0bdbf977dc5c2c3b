#pragma once

#include <array>

#include "base/Clonable.h"

namespace qro_text {

struct BORDER_TYPE {
    enum Enum : int {
        TOP = 0,
        LEFT = 1,
        BOTTOM = 2,
        RIGHT = 3,
        INSIDE_HORIZONTAL = 4,
        INSIDE_VERTICAL = 5,
        TOP_LEFT_TO_BOTTOM_RIGHT = 6,
        TOP_RIGHT_TO_BOTTOM_LEFT = 7,
        BETWEEN = 8,
    };
};

// The border lines of a run, paragraph, table, cell or page: for each side the index of a line in
// the document's border-line pool, -1 for a side that isn't set.
class Border final : public qro_base::Clonable {
public:
    static constexpr int SIDE_COUNT = 9;

    Border() { Reset(); }

    Border* Clone() const override { return new Border(*this); }
    void Reset() { lines_.fill(-1); }

    int GetBorderIndex(BORDER_TYPE::Enum side) const { return lines_.at(side); }
    // Answers the previous index.
    int SetBorderIndex(BORDER_TYPE::Enum side, int index);
    bool IsEmpty() const { return *this == Border(); }

    // Turns the four outer sides by quarter turns: a step puts the left line on top.
    void Rotate(int steps);
    // Takes over the other set's lines for the sides that this one leaves unset.
    void ApplyNewBorderLine(const Border& other);

    bool operator==(const Border& other) const { return lines_ == other.lines_; }
    bool operator<(const Border& other) const { return lines_ < other.lines_; }

private:
    std::array<int, SIDE_COUNT> lines_;
};

}  // namespace qro_text
