/*
 * Keeps the children of a column in step with the text they stand for, and finds or makes a better
 * end for a column that is already laid out. Layout records the frame and the start position, then
 * leaves the filling to Flow. Afterwards the text range is read from the first and last child, so
 * it follows later changes in the text above. FindKeptEnd and FindLineBelow only propose a text
 * position; CutAt takes such a position and drops what lies behind it. Floating children stand in
 * the same list but belong to the page, so they leave it before the base class removes children.
 */
#include "write/ctrl/layout/pages/ColumnLayout.h"

#include <algorithm>
#include <initializer_list>

#include "text/nodes/CompositeNode.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/ColumnFlow.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;
using qro_ctrl::LayoutType;

namespace {

// Whether nothing but the text of its lines belongs to the child.
bool isPlainParagraph(const AbstractLayout& child) {
    if (child.GetType() != LayoutType::PARAGRAPH)
        return false;
    const auto& paragraph = static_cast<const ParagraphLayout&>(child);
    return std::ranges::none_of(
        std::initializer_list<ParagraphLayout::Flag>{
            ParagraphLayout::DECORATED, ParagraphLayout::HAS_BORDER, ParagraphLayout::HAS_ANCHORS,
            ParagraphLayout::HAS_INLINE_OBJECT, ParagraphLayout::HAS_SHADE,
            ParagraphLayout::VERTICAL},
        [&](ParagraphLayout::Flag flag) { return paragraph.HasFlag(flag); });
}

}  // namespace

ColumnLayout::ColumnLayout(qro_text::Node& node) : CompositeLayout(20), node_(node) {}

ColumnLayout::~ColumnLayout() {
    // The base class's destructor must not find the page's floating layouts in the list any more.
    LayoutUtils::ClearFloatingChildren(*this, 0);
}

void ColumnLayout::RemoveChildren(int from) {
    LayoutUtils::ClearFloatingChildren(*this, from);
    CompositeLayout::RemoveChildren(from);
}

void ColumnLayout::RemoveAll() {
    LayoutUtils::ClearFloatingChildren(*this, 0);
    CompositeLayout::RemoveAll();
}

int ColumnLayout::GetPos() const {
    const AbstractLayout* first = GetChild(0);
    // The rest of a table counts where the table begins.
    if (first && first->GetType() == LayoutType::CROSS_TABLE_REF &&
        static_cast<const CrossTableLayoutRef*>(first)->IsContinuation()) {
        // Text above may have changed since the column was laid out.
        if (GetChildCount() == 1)
            return first->GetPos() + first->GetSize();
        // With a table at 100 of size 50 continued here and a paragraph behind it at 150, the
        // column begins at 150.
        first = GetChild(1);
    }
    return first ? first->GetPos() - hiddenBefore_ : startPosition_;
}

int ColumnLayout::GetSize() const {
    // An empty column asks for child -1 and relies on null for it. A lone continuation gives 0,
    // because its characters are counted in the column where the table begins.
    const AbstractLayout* last = GetChild(GetChildCount() - 1);
    if (!last || (GetChildCount() == 1 && last->GetType() == LayoutType::CROSS_TABLE_REF &&
                  static_cast<const CrossTableLayoutRef*>(last)->IsContinuation()))
        return 0;
    return last->GetPos() + last->GetSize() + hiddenAfter_ - GetPos();
}

void ColumnLayout::AddChild(LayoutContext& context, AbstractLayout* child) {
    const qro_text::CompositeNode* root = context.rootNodes.Top();
    // Columns whose root isn't the body leave the flag as it is.
    if (root && root->GetNodeType() == qro_text::NODE_BODY)
        context.pageStart = false;
    CompositeLayout::AddChild(child);
}

AbstractLayout* ColumnLayout::GetNextChild(int index, bool forward) const {
    const int step = forward ? 1 : -1;
    // The null that GetChild gives outside the list ends the loop in both directions.
    for (index += step; AbstractLayout* child = GetChild(index); index += step) {
        if (!LayoutUtils::IsFloatingLayout(*child))
            return child;
    }
    return nullptr;
}

bool ColumnLayout::IsLastParagraphLayoutRTL() const {
    const AbstractLayout* last = GetChild(GetChildCount() - 1);
    return last && last->GetType() == LayoutType::PARAGRAPH &&
           static_cast<const ParagraphLayout*>(last)->HasFlag(ParagraphLayout::RIGHT_TO_LEFT);
}

// The child at the index isn't looked at, so the child count may be passed to start from the end.
// A table in between gives -1, which also ends the chain of kept paragraphs there.
int ColumnLayout::FindParagraphAbove(int index) const {
    do {
        --index;
    } while (index >= 0 && LayoutUtils::IsFloatingLayout(*GetChild(index)));
    return index >= 0 && GetChild(index)->GetType() == LayoutType::PARAGRAPH ? index : -1;
}

bool ColumnLayout::IsDropCap(int index) const {
    const AbstractLayout* child = GetChild(index);
    return child && child->GetType() == LayoutType::FLOATING_FRAME &&
           static_cast<const FloatingFrameLayout*>(child)->IsDropCap();
}

int ColumnLayout::GetParagraphStart(int index) const {
    return GetChild(IsDropCap(index - 1) ? index - 1 : index)->GetPos();
}

// Works in two stages: first the last paragraph, if the column's end splits it, then the
// paragraphs above that have to stay with what follows them.
int ColumnLayout::FindKeptEnd() const {
    int next = GetChildCount();  // the first child that stands in the next column
    int end = -1;
    if (const int last = FindParagraphAbove(next); last < 0) {
        return -1;
    } else if (const auto& paragraph = static_cast<const ParagraphLayout&>(*GetChild(last));
               paragraph.HasFlag(ParagraphLayout::ENDED_BY_NOTE)) {
        return -1;
    } else if (!paragraph.HasFlag(ParagraphLayout::COMPLETE)) {
        const int lineCount = paragraph.GetChildCount();
        const bool controlled = paragraph.HasFlag(ParagraphLayout::WIDOW_CONTROL);
        const bool begins = paragraph.HasFlag(ParagraphLayout::HAS_FIRST_LINE);
        const bool leavesWidow = controlled && paragraph.HasFlag(ParagraphLayout::LEAVES_ONE_LINE);
        // The flag counts as 0 or 1. Two lines here with one left over give 2 - 1 = 1, an orphan;
        // three lines give 2, so the third can move and two stay.
        const bool isOrphan = controlled && lineCount - leavesWidow < 2;
        // A paragraph moves whole only if it begins here and something that doesn't float stands
        // above it; otherwise the column would be left without text.
        if (!begins || !GetNextChild(last, false) ||
            !(isOrphan || paragraph.HasFlag(ParagraphLayout::KEEP_LINES))) {
            // It stays split, but may give another line to the last one.
            return leavesWidow && lineCount > (begins ? 2 : 1)
                       ? paragraph.GetLine(lineCount - 1)->GetPos()
                       : -1;
        }
        next = last;
        end = GetParagraphStart(last);
    }

    // What stands above may belong to the text that moves.
    int keptEnd = end;
    // If the last paragraph is complete, the loop starts with that one, and what it is kept with
    // is the text of the next column.
    for (int index = FindParagraphAbove(next); index >= 0; index = FindParagraphAbove(index)) {
        const auto& paragraph = static_cast<const ParagraphLayout&>(*GetChild(index));
        if (!paragraph.HasFlag(ParagraphLayout::KEEP_NEXT))
            return keptEnd;
        // Its last lines are enough, if it may be split.
        const int lineCount = paragraph.GetChildCount();
        const int moved = paragraph.HasFlag(ParagraphLayout::WIDOW_CONTROL) ? 2 : 1;
        // As many lines must stay as move: with widow control, five lines end the column before
        // the fourth, while three lines can't be split and the whole paragraph is considered.
        if (!paragraph.HasFlag(ParagraphLayout::KEEP_LINES) && lineCount >= 2 * moved)
            return paragraph.GetLine(lineCount - moved)->GetPos();
        // Where all of the column would have to move, nothing does.
        if (!paragraph.HasFlag(ParagraphLayout::HAS_FIRST_LINE) || !GetNextChild(index, false))
            return end;
        // Only provisional: if a paragraph further up can't move, this is dropped in favour of the
        // end found for the last paragraph alone.
        keptEnd = GetParagraphStart(index);
    }
    return keptEnd;
}

int ColumnLayout::FindLineBelow(float height) const {
    for (int index = 0; index < GetChildCount(); ++index) {
        const AbstractLayout& child = *GetChild(index);
        if (child.GetY() + child.GetHeight() <= height)
            continue;
        if (child.GetType() != LayoutType::PARAGRAPH)
            return -1;
        const auto& paragraph = static_cast<const ParagraphLayout&>(child);
        int line = 0;
        // Where only the space after the paragraph reaches below, its last line goes.
        while (line < paragraph.GetChildCount() - 1 &&
               paragraph.GetY() + paragraph.GetLine(line)->GetY() +
                       paragraph.GetLine(line)->GetHeight() <=
                   height)
            ++line;
        // The sum is 0 only for the first line of the first child, and a cut there would leave
        // nothing.
        return index + line > 0 ? paragraph.GetLine(line)->GetPos() : -1;
    }
    return -1;
}

// The checks come before any child is removed, so a refusal for what stands behind the cut leaves
// the list as it was.
bool ColumnLayout::CutAt(int end) {
    int index = GetChildCount() - 1;
    while (index > 0 && GetChild(index)->GetPos() > end)
        --index;
    // In an empty column the index is -1; the loop then has nothing to check, and the test below
    // refuses the cut.
    for (int later = std::max(index, 0); later < GetChildCount(); ++later) {
        if (!isPlainParagraph(*GetChild(later)))
            return false;
    }
    if (index < 0)
        return false;
    auto& paragraph = static_cast<ParagraphLayout&>(*GetChild(index));
    // A line that begins exactly at the end goes: with lines at 10, 40 and 70 and an end of 70,
    // two stay.
    int lineCount = 0;
    while (paragraph.GetLine(lineCount) && paragraph.GetLine(lineCount)->GetPos() < end)
        ++lineCount;
    if (lineCount == 0) {
        // The paragraph may have taken the space after the one before it.
        const AbstractLayout* previous = GetChild(index - 1);
        if (!previous || !isPlainParagraph(*previous) ||
            !static_cast<const ParagraphLayout*>(previous)->HasFlag(
                ParagraphLayout::HAS_SPACE_AFTER))
            return false;
        RemoveChildren(index);
    } else {
        if (!paragraph.CutBehind(lineCount))
            return false;
        RemoveChildren(index + 1);
    }
    const AbstractLayout& last = *GetChild(GetChildCount() - 1);
    SetHeight(last.GetY() + last.GetHeight());
    Pack();
    return true;
}

LayoutResult ColumnLayout::Layout(LayoutContext& context, IWriteParagraphReader& reader,
                                  bool singleColumn, int startPosition, float x, float y,
                                  float width, float height) {
    const auto origin = context.PushOrigin(x, y);
    SetX(x);
    SetY(y);
    SetWidth(width);
    SetHeight(height);
    // Set before the flow runs, since GetPos falls back on it while there are no children. A table
    // continued from the column before moves it on.
    startPosition_ = startPosition;
    return Flow(*this, context, reader, singleColumn, width, height).Run();
}

}  // namespace qro_write_ctrl
