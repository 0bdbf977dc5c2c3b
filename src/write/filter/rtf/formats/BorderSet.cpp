/*
 * Gathers border lines from the words of a file. Sides are selected first, and Apply then changes
 * the lines of all selected sides, so that one word can reach the four lines of a box. Most styles
 * come from a table, those of picture borders from a number. Before anything is selected, Apply
 * has no effect.
 */
#include "write/filter/rtf/formats/BorderSet.h"

#include <algorithm>
#include <iterator>

#include "base/Narrow.h"
#include "write/filter/rtf/formats/ColorTable.h"

namespace qro_write_filter {

namespace {

using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;

struct StyleRow {
    RTFWord word;
    BORDER_STYLE::Enum style;
};

// Words may share a style, as \brdrs and \brdrhair do. Describes and Apply both look here, so a
// new row is enough for a new style word.
constexpr StyleRow STYLES[] = {
    {RTFWord::BRDRNONE, BORDER_STYLE::NONE},
    {RTFWord::BRDRS, BORDER_STYLE::SINGLE},
    {RTFWord::BRDRHAIR, BORDER_STYLE::SINGLE},
    {RTFWord::BRDRTH, BORDER_STYLE::THICK},
    {RTFWord::BRDRDB, BORDER_STYLE::DOUBLE},
    {RTFWord::BRDRDOT, BORDER_STYLE::DOTTED},
    {RTFWord::BRDRDASH, BORDER_STYLE::DASHED},
    {RTFWord::BRDRDASHD, BORDER_STYLE::DOT_DASH},
    {RTFWord::BRDRDASHDD, BORDER_STYLE::DOT_DOT_DASH},
    {RTFWord::BRDRTRIPLE, BORDER_STYLE::TRIPLE},
    {RTFWord::BRDRTNTHSG, BORDER_STYLE::THIN_THICK_SMALL_GAP},
    {RTFWord::BRDRTHTNSG, BORDER_STYLE::THICK_THIN_SMALL_GAP},
    {RTFWord::BRDRTNTHTNSG, BORDER_STYLE::THIN_THICK_THIN_SMALL_GAP},
    {RTFWord::BRDRTNTHMG, BORDER_STYLE::THIN_THICK_MEDIUM_GAP},
    {RTFWord::BRDRTHTNMG, BORDER_STYLE::THICK_THIN_MEDIUM_GAP},
    {RTFWord::BRDRTNTHTNMG, BORDER_STYLE::THIN_THICK_THIN_MEDIUM_GAP},
    {RTFWord::BRDRTNTHLG, BORDER_STYLE::THIN_THICK_LARGE_GAP},
    {RTFWord::BRDRTHTNLG, BORDER_STYLE::THICK_THIN_LARGE_GAP},
    {RTFWord::BRDRTNTHTNLG, BORDER_STYLE::THIN_THICK_THIN_LARGE_GAP},
    {RTFWord::BRDRWAVY, BORDER_STYLE::WAVE},
    {RTFWord::BRDRWAVYDB, BORDER_STYLE::DOUBLE_WAVE},
    {RTFWord::BRDRDASHSM, BORDER_STYLE::DASH_SMALL_GAP},
    {RTFWord::BRDRDASHDOTSTR, BORDER_STYLE::DASH_DOT_STROKED},
    {RTFWord::BRDREMBOSS, BORDER_STYLE::THREE_D_EMBOSS},
    {RTFWord::BRDRENGRAVE, BORDER_STYLE::THREE_D_ENGRAVE},
    {RTFWord::BRDROUTSET, BORDER_STYLE::OUTSET},
    {RTFWord::BRDRINSET, BORDER_STYLE::INSET},
};

const StyleRow* FindStyle(RTFWord word) {
    const auto* row = std::ranges::find(STYLES, word, &StyleRow::word);
    return row != std::end(STYLES) ? row : nullptr;
}

// The picture borders count from 1. Number 17 is missing.
constexpr int MISSING_ART = 17;
constexpr int ART_COUNT = BORDER_STYLE::ART_LAST - BORDER_STYLE::ART_FIRST + 1;

// The last number is ART_COUNT + 1, since the missing one takes up a number but has no style.
constexpr bool IsArt(int number) {
    return number >= 1 && number <= ART_COUNT + 1 && number != MISSING_ART;
}

// Only for numbers that pass IsArt. Places count from 0 and close the gap: 16 gives place 15, and
// 18 gives place 16.
constexpr BORDER_STYLE::Enum GetArtStyle(int number) {
    const int place = number < MISSING_ART ? number - 1 : number - 2;
    return static_cast<BORDER_STYLE::Enum>(BORDER_STYLE::ART_FIRST + place);
}

}  // namespace

void BorderSet::SelectBox() {
    Select(Sides{1u << BORDER_TYPE::TOP | 1u << BORDER_TYPE::LEFT | 1u << BORDER_TYPE::BOTTOM |
                 1u << BORDER_TYPE::RIGHT});
}

// A side gets a starting colour when it is first selected. Selecting it again keeps all that its
// line has.
void BorderSet::Select(Sides sides) {
    for (size_t side = 0; side < lines_.size(); ++side) {
        if (sides[side] && !present_[side])
            lines_[side].SetColor(qro_common::ColorValue::Rgb());
    }
    // Present sides add up, while the selection is replaced. A side stays present even if no word
    // describes its line.
    present_ |= sides;
    selected_ = sides;
}

template <typename Change>
void BorderSet::ChangeSelected(Change&& change) {
    for (size_t side = 0; side < lines_.size(); ++side) {
        if (selected_[side])
            change(lines_[side]);
    }
}

// Must name the same words as Apply, because ApplyCharacterWord asks here before it hands a border
// word on.
bool BorderSet::Describes(RTFWord word) {
    switch (word) {
        case RTFWord::BRDRSH:
        case RTFWord::BRDRW:
        case RTFWord::BRSP:
        case RTFWord::BRDRCF:
        case RTFWord::BRDRART:
            return true;
        default:
            return FindStyle(word) != nullptr;
    }
}

void BorderSet::Apply(const ControlWord& word, const ColorTable& colors) {
    switch (word.word) {
        case RTFWord::BRDRSH:
            return ChangeSelected([](BorderLine& line) { line.SetShadow(true); });
        case RTFWord::BRDRW:
            return ChangeSelected([&](BorderLine& line) {
                // Negative widths become 0.
                line.SetWidth(static_cast<float>(std::max(word.value, 0)));
            });
        case RTFWord::BRSP:
            return ChangeSelected(
                [&](BorderLine& line) { line.SetSpace(qro_base::Narrow<int16_t>(word.value)); });
        case RTFWord::BRDRCF:
            // A number without a colour leaves the lines as they are.
            if (const auto color = colors.Find(word.value))
                ChangeSelected([&](BorderLine& line) { line.SetColor(*color); });
            return;
        case RTFWord::BRDRART:
            // Numbers outside the range, and 17, keep the earlier style.
            if (IsArt(word.value))
                ChangeSelected([&](BorderLine& line) { line.SetStyle(GetArtStyle(word.value)); });
            return;
        default:
            if (const StyleRow* row = FindStyle(word.word))
                ChangeSelected([&](BorderLine& line) { line.SetStyle(row->style); });
    }
}

}  // namespace qro_write_filter
