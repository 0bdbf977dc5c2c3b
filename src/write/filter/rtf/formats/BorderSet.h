#pragma once

#include <array>
#include <bitset>

#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "write/filter/rtf/tokens/ControlWords.h"

namespace qro_write_filter {

class ColorTable;

// The lines around a run, paragraph, cell, table or page. The file first names a side, then says
// what its line is like.
class BorderSet {
public:
    using Side = qro_text::BORDER_TYPE::Enum;

    // The words behind this describe the line at that side.
    void Select(Side side) { Select(Sides{1u << side}); }
    // The same for the four outer lines together.
    void SelectBox();

    // Whether the word says what lines are like: \brdrs, \brdrw...
    static bool Describes(RTFWord word);
    // Does nothing for other words.
    void Apply(const ControlWord& word, const ColorTable& colors);

    // The line at that side becomes the one of the other set.
    void TakeLine(Side side, const BorderSet& other) {
        lines_[side] = other.lines_[side];
        present_[side] = other.present_[side];
    }

    bool HasLine(Side side) const { return present_[side]; }
    const qro_text::BorderLine& GetLine(Side side) const { return lines_[side]; }
    bool IsEmpty() const { return present_.none(); }

    // Whether both have the same lines.
    bool operator==(const BorderSet& other) const {
        return present_ == other.present_ && lines_ == other.lines_;
    }

private:
    using Sides = std::bitset<qro_text::Border::SIDE_COUNT>;

    void Select(Sides sides);
    template <typename Change>
    void ChangeSelected(Change&& change);

    std::array<qro_text::BorderLine, qro_text::Border::SIDE_COUNT> lines_;
    Sides present_;
    Sides selected_;
};

}  // namespace qro_write_filter
