/*
 * Lays out a whole table cell: it turns margins and borders into insets, lets a CellFlow place the
 * paragraphs and tables, and takes its height from them. Both public entries run ApplyInfo first,
 * then LayoutContent and LayoutChildren, so the insets are ready before text flows. The caller
 * sets position and width beforehand and has a text direction on the context's stack.
 * CrossCellLayout later reads the insets and children that this leaves behind.
 */
#include "write/ctrl/layout/table/CellLayout.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/FloatingLayout.h"
#include "write/ctrl/layout/table/CellFlow.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

CellLayout::CellLayout(qro_write::CellNode& node, int rowIndex)
    : FloatingContainerLayout(1), firstRowIndex(rowIndex), lastRowIndex(rowIndex), node_(node) {}

CellLayout::~CellLayout() {
    LayoutUtils::ClearFloatingChildren(*this, 0);
}

int CellLayout::GetPos() const {
    return qro_text::NodeUtils::GetAbsStart(node_);
}

int CellLayout::GetSize() const {
    return static_cast<int>(node_.GetSize());
}

qro_text::Node* CellLayout::GetNode() const {
    return &node_;
}

void CellLayout::RemoveChildren(int from) {
    // This has to come first, since the base call takes the rest of the list without sparing
    // floating tables.
    LayoutUtils::ClearFloatingChildren(*this, from);
    CompositeLayout::RemoveChildren(from);
}

void CellLayout::RemoveAll() {
    RemoveChildren(0);
}

// Text keeps away from these objects, so they may not leave the cell.
bool CellLayout::IsLeftLimit(const FloatingLayout& layout) const {
    return layout.IsContentLayer();
}

bool CellLayout::IsRightLimit(const FloatingLayout& layout) const {
    return layout.IsContentLayer();
}

bool CellLayout::IsTopLimit(const FloatingLayout& layout) const {
    return layout.IsContentLayer();
}

bool CellLayout::IsBottomLimit(const FloatingLayout& layout) const {
    return layout.IsContentLayer();
}

LayoutResult CellLayout::LayoutCombined(LayoutContext& context, IWriteParagraphReader& reader,
                                        int startPosition, const CellLayoutInfo& info,
                                        float topInset, float lineLength, float bottomLimit) {
    ApplyInfo(info);
    // ApplyInfo has just set a topInset from this cell's own border, so the caller's value must
    // come after it.
    this->topInset = topInset;
    return LayoutContent(context, reader, startPosition, lineLength, bottomLimit);
}

LayoutResult CellLayout::LayoutSeparated(LayoutContext& context, IWriteParagraphReader& reader,
                                         int startPosition, const CellLayoutInfo& info,
                                         float lineLength, float bottomLimit) {
    ApplyInfo(info);
    return LayoutContent(context, reader, startPosition, lineLength, bottomLimit);
}

void CellLayout::ApplyInfo(const CellLayoutInfo& info) {
    leftMargin = info.leftMargin;
    topMargin = info.topMargin;
    rightMargin = info.rightMargin;
    bottomMargin = info.bottomMargin;
    // The text keeps clear of the whole border, or of the margin plus half the border if that is
    // more. Border 4 and margin 1 give max(4, 3) = 4, margin 6 gives 8.
    leftInset = std::max(info.leftBorder, info.leftMargin + info.leftBorder / 2);
    topInset = info.topBorder + info.topMargin;
    rightInset = std::max(info.rightBorder, info.rightMargin + info.rightBorder / 2);
    bottomInset = info.bottomBorder + info.bottomMargin;
    // Margins as wide as their cell would hide its text.
    if (const float insets = leftInset + rightInset; insets >= GetWidth() && GetWidth() > 0) {
        // Both sides shrink by one factor until together they take half the width. Insets of 60
        // and 20 in a width of 40 give 40 / 2 / 80 = 0.25, so 15 and 5.
        leftInset *= GetWidth() / 2 / insets;
        rightInset *= GetWidth() / 2 / insets;
    }
}

LayoutResult CellLayout::LayoutContent(LayoutContext& context, IWriteParagraphReader& reader,
                                       int startPosition, float lineLength, float bottomLimit) {
    const auto origin = context.PushOrigin(GetX(), GetY());
    const LayoutResult result = LayoutChildren(context, reader, context.cellTextDirections.Top(),
                                               startPosition, lineLength, bottomLimit);
    // bottomInset isn't in this height, while CrossCellLayout::Layout adds it to its own.
    SetHeight(topInset + GetContentHeight());
    return result;
}

LayoutResult CellLayout::LayoutChildren(LayoutContext& context, IWriteParagraphReader& reader,
                                        qro_text::TextDirectionValue::DIRECTION direction,
                                        int startPosition, float lineLength, float bottomLimit) {
    SetTextDirection(direction);
    const bool upright = qro_text::TextDirectionValue::IsVertical(direction);
    // The cell is handed over twice, as the source of the text and as the layout to fill; a piece
    // of a cell passes itself as the second.
    CellFlow flow(context, reader, *this, *this, upright ? lineLength : bottomLimit);
    const LayoutResult result = flow.Run(startPosition);
    hasNumbering = flow.GetHasNumbering();
    pageBreakBefore = flow.GetPageBreakBefore();
    Pack();
    return result;
}

qro_ctrl::AbstractLayout* CellLayout::GetNextChild(int index, bool forward) const {
    const int step = forward ? 1 : -1;
    // The child at the index itself isn't looked at, so -1 forward starts with the first child,
    // and GetChildCount() backward with the last.
    for (int next = index + step; next >= 0 && next < GetChildCount(); next += step) {
        qro_ctrl::AbstractLayout* child = GetChild(next);
        if (child && !LayoutUtils::IsFloatingLayout(*child))
            return child;
    }
    return nullptr;
}

}  // namespace qro_write_ctrl
