/*
 * Leads a pen over the characters of a laid-out text and has a derived class make items of them
 * where the pen stood. Walk reads code point after code point, and AddCharacter sends each by its
 * node type to a method that moves the pen and calls a hook such as AddText or AddBreak. Two
 * things are settled late: the width of a tab that the text behind it decides, and the place of
 * items within cells of the grid. Both are remembered as item indexes, so GetItemCount has to tell
 * of an item as soon as it is added.
 */
#include "write/ctrl/layout/lines/TextWalker.h"

#include <algorithm>

#include "base/characters/CharacterType.h"
#include "ctrl/layout/TextLayout.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "text/nodes/Node.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_text_ctrl::CharInfo;

// The pen refers to the walker's own copy of the tab info, so tab_ must stay declared before pen_.
TextWalker::TextWalker(IWriteParagraphReader& reader, const TextPen::Settings& settings,
                       const TabInfo& tab, const Gaps& gaps)
    : reader_(reader), tab_(tab), pen_(settings, tab_), gaps_(gaps) {}

void TextWalker::Walk(const qro_text_ctrl::TextLayout& text) {
    const int visibleSize = text.GetVisibleSize();
    const bool dividesWord = text.HasFlag(qro_text_ctrl::TextLayout::DIVIDES_WORD);
    int count = 0;
    int moreGlyphs = 0;  // of the last character
    while ((count < visibleSize || moreGlyphs > 0) &&
           TextMeasure::ReadCodePoint(reader_, c_, nodeType_, formatChanged_)) {
        // A character of several glyphs goes on over reads that are no characters. They don't
        // raise the count, so the last character still gets all of its glyphs.
        moreGlyphs = c_.isCharacter ? c_.GetExtraGlyphCount() : moreGlyphs - 1;
        count += c_.isCharacter;
        endsDividedWord_ = dividesWord && count == visibleSize;
        AddCharacter();
        previousType_ = nodeType_;
    }
    // No further character comes to close the last cells or to settle a waiting tab.
    AlignToGrid();
    SettleTab();
}

// A symbol has a run of its own, so the text behind one begins a run too. previousType_ changes
// after AddCharacter and still tells of the character before.
bool TextWalker::BeginsRun() const {
    return formatChanged_ || nodeType_ == qro_text::NODE_SYMBOL ||
           previousType_ == qro_text::NODE_SYMBOL || !pen_.GetRun();
}

bool TextWalker::DividesWord() const {
    return endsDividedWord_ && nodeType_ == qro_text::NODE_SOFT_HYPHEN;
}

void TextWalker::AddCharacter() {
    BeginCharacter();
    switch (nodeType_) {
        case qro_text::NODE_TAB:
            return WalkTab();
        case qro_text::NODE_SHAPE:
            return AddShape();
        case qro_text::NODE_LINE_BREAK:
            return WalkBreak(TextPen::LINE_BREAK_MARK);
        case qro_text::NODE_PARAGRAPH_BREAK:
            return WalkBreak(TextPen::PARAGRAPH_MARK);
        case qro_text::NODE_COLUMN_BREAK:
        case qro_text::NODE_SECTION_BREAK:
        case qro_text::NODE_PAGE_BREAK:
            if (IsInMainFlow())
                WalkBreak(TextPen::BREAK_MARK);
            return;
        case qro_text::NODE_COMMENT_REF:
            return AddComment();
        case qro_text::NODE_BOOKMARK:
        case qro_text::NODE_BINDATA:
            return;
        case qro_text::NODE_FOOTNOTE_REF:
        case qro_text::NODE_ENDNOTE_REF:
            AlignToGrid();
            return AddNoteNumber();
        case qro_text::NODE_BEGIN_FIELD:
        case qro_text::NODE_SEPARATE_FIELD:
        case qro_text::NODE_END_FIELD:
            c_.code = nodeType_ == qro_text::NODE_BEGIN_FIELD ? u'{' : u'}';
            c_.charType = CharacterType::TYPE_BASIC;
            return WalkText();
        case qro_text::NODE_SOFT_HYPHEN:
            if (endsDividedWord_)
                c_.code = TextMeasure::HYPHEN;
            if (endsDividedWord_ || ShowsSoftHyphens())
                WalkText();
            return;
        default:
            if (!TextMeasure::IsMathStructure(nodeType_))
                WalkText();
    }
}

void TextWalker::WalkText() {
    if (c_.HasFlag(CharInfo::WITHOUT_GLYPH))
        return AddInvisibleText();
    const bool isFullWidth = c_.charType == CharacterType::TYPE_EAST_ASIAN;
    if (isFullWidth)
        AlignToGrid();
    const TextPen::Glyph glyph = pen_.AddText(c_);
    // This has to come before AddText, while the space that gained the room is still the last
    // item.
    WidenLastItem(glyph.adjustment);
    AddText(glyph);
    if (isFullWidth)
        LeaveCells();
}

void TextWalker::WalkTab() {
    AlignToGrid();
    SettleTab();
    const float before = pen_.x;
    const TextPen::TabStep step = pen_.MeasureTab(reader_.GetRunNode());
    // Measuring can move the pen itself, and that room goes to the item in front of the tab.
    WidenLastItem(pen_.x - before);
    AddTab(step);
    if (step.isAligned)
        pendingTab_ = static_cast<int>(GetItemCount()) - 1;
    pen_.AddTab(step);
    LeaveCells();
}

void TextWalker::WalkBreak(char16_t mark) {
    AlignToGrid();
    SettleTab();
    const float x = pen_.x;
    AddBreak(mark, x, pen_.AddMark(c_, mark));
    LeaveCells();
}

float TextWalker::TakeGap() {
    if (gaps_.count == 0 || c_.pos <= gaps_.start)
        return 0;
    const bool isGap = gaps_.alignment == qro_common::JCValue::DISTRIBUTE ||
                       TextMeasure::IsSpace(c_.code) || TextMeasure::IsIdeographic(c_.code);
    if (!isGap)
        return 0;
    // Each gap is handed out once; when the count reaches 0, the rest of the text stays as it is.
    --gaps_.count;
    widened_ += gaps_.width;
    return gaps_.width;
}

float TextWalker::GetShapeLength(const qro_drawing_ctrl::ShapeLayout& shape,
                                 qro_text::TextDirectionValue::DIRECTION direction) {
    const qro_graphics::Insets& extent = shape.GetLayoutExtent();
    return qro_text::TextDirectionValue::IsVertical(direction)
               ? extent.top + shape.GetHeight() + extent.bottom
               : extent.left + shape.GetWidth() + extent.right;
}

void TextWalker::AlignToGrid() {
    const float before = pen_.x;
    pen_.AlignToGrid();
    // If the pen goes on from 300 to 400, the items since cellStart_ move by 50, which leaves the
    // same room on both sides.
    CenterItems(cellStart_, (pen_.x - before) / 2);
    LeaveCells();
}

void TextWalker::SettleTab() {
    const float before = pen_.x;
    pen_.SettleTab();
    if (pendingTab_ < 0)
        return;
    // The tab ends at itemLength at the latest, but that limit doesn't pull the pen back. From
    // 500, a pen settled at 900 with a limit of 800 stops at 800, and the text moves by 300.
    pen_.x = std::min(pen_.x, std::max(tab_.itemLength, before));
    MoveTabContent(pendingTab_, pen_.x - before);
    pendingTab_ = -1;
}

}  // namespace qro_write_ctrl
