/*
 * Finds or builds the layout of a table, places the table across the available width and aligns
 * the content of its cells. MakeTableLayout reuses the cached layout if it is valid and still
 * fits, and otherwise lays the table out afresh and caches the result. Both
 * AdjustCellLayoutVerticalAlignment overloads share one routine that takes back the shift stored
 * on the container before it applies a new one, so a cell can be aligned repeatedly.
 */
#include "write/ctrl/layout/LayoutUtils.h"

#include <algorithm>
#include <memory>

#include "base/ScopedValue.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossCellLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/layout/table/TableLayoutUpdater.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/ParagraphFormatReader.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/CompatibilityProperties.h"

namespace qro_write_ctrl {

using qro_common::JCValue;
using qro_text::TextDirectionValue;

namespace {

// The paragraph before a table gives back its space after, if the first one in the table doesn't
// want it.
void applySpacingBeforeTable(LayoutContext& context, const qro_write::TableNode& node,
                             bool skipHidden) {
    LayoutContext::PreviousParagraph& previous = context.previousParagraph;
    if (!previous.layout || !previous.contextualSpacing)
        return;
    ParagraphFormatReader reader(context.GetDocument(), context.rootNodes.Top(), skipHidden);
    if (reader.Init(qro_text::NodeUtils::GetAbsStart(node)))
        LayoutUtils::ApplySpacingAfter(context, reader.GetParagraphResolver());
    // Cleared even when the reader finds no paragraph, so that the same space can't be given back
    // a second time.
    previous.styleIndex = -1;
    previous.numberingIndex = -1;
    previous.spaceAfter = 0;
}

// Floating shapes aren't moved along with the children, so they get the same shift separately.
// Negative values move left and up.
void moveContent(FloatingContainerLayout& cell, float x, float y) {
    for (int index = 0; index < cell.GetChildCount(); ++index) {
        qro_ctrl::AbstractLayout& child = *cell.GetChild(index);
        child.SetX(child.GetX() + x);
        child.SetY(child.GetY() + y);
    }
    if (x != 0)
        LayoutUtils::MoveRightFloatingShapeLayout(cell.GetOrderedLayouts(), x);
    if (y != 0)
        LayoutUtils::MoveDownFloatingShapeLayout(cell.GetOrderedLayouts(), y);
}

// Without settings a cell is aligned; it takes both the compatibility setting and a floating shape
// in the cell to prevent it.
bool isAligned(const LayoutContext& context, const CellLayout& cell) {
    const qro_write::CompatibilityProperties* settings = context.GetCompatSettings();
    return !settings || !settings->GetDoNotVertAlignCellWithSp() || !cell.HasFloatingShapeLayout();
}

// The container is the cell or a piece of it.
void alignContent(const CellLayout& cell, FloatingContainerLayout& container) {
    // Back to where the text begins, if it has been aligned before.
    const qro_graphics::Point before = container.GetAlignmentShift();
    moveContent(container, -before.x, -before.y);
    // Cleared before the early return below, or the next call would take back a shift that is no
    // longer there.
    container.SetAlignmentShift({});

    const auto direction = container.GetTextDirection();
    const bool upright = TextDirectionValue::IsVertical(direction);
    const float factor = cell.verticalAlignment == CellLayout::ALIGN_BOTTOM   ? 1
                         : cell.verticalAlignment == CellLayout::ALIGN_CENTER ? 0.5f
                                                                              : 0;
    // Vertical text stacks its lines across the width, so the room is measured there. With a
    // height of 1000, insets of 50 each and content of 500, 400 is free: centred content moves
    // down 200, bottom content 400.
    const float free = upright ? container.GetWidth() - cell.leftInset - cell.rightInset -
                                     container.GetAlignmentWidth()
                               : container.GetHeight() - cell.topInset - cell.bottomInset -
                                     container.GetAlignmentHeight();
    if (free <= 0 || factor == 0)
        return;
    qro_graphics::Point shift;
    // Lines that stack from the right begin at the right edge, so they move left.
    if (upright)
        shift.x = IsRightToLeftStack(direction) ? -free * factor : free * factor;
    else
        shift.y = free * factor;
    moveContent(container, shift.x, shift.y);
    container.SetAlignmentShift(shift);
}

}  // namespace

TableLayout& LayoutUtils::MakeTableLayout(LayoutContext& context, qro_write::TableNode& node,
                                          bool skipHidden, bool update) {
    if (update)
        applySpacingBeforeTable(context, node, skipHidden);
    TableLayoutCache& layouts = context.GetDocumentView().GetTableLayouts();
    const bool rightToLeft =
        context.currentSectionProperties && context.currentSectionProperties->GetRightToLeft();
    const std::unique_ptr<IWriteParagraphReader> reader(
        qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(context.GetFormatResolver(),
                                                                       skipHidden));
    if (TableLayout* known = layouts.Find(&node)) {
        if (!known->IsInvalid() && known->FitsPlace(context, *reader, rightToLeft)) {
            TableLayoutUpdater(*known).Update(context, skipHidden);
            return *known;
        }
        layouts.Remove(&node);
    }

    const auto table = std::make_shared<TableLayout>(node);
    {
        // The table stands nowhere yet.
        const auto origin = context.origins.Push({0, 0});
        // A request to stop after one line must not cut the table short, so it is off while the
        // table is laid out.
        const qro_base::ScopedValue pageStart(context.pageStart);
        const qro_base::ScopedValue stopAfterLine(context.stopAfterLine, false);
        table->Layout(context, *reader, rightToLeft);
        reader->Clear();
    }
    // What a stopped pass has left is of no use to the next one.
    if (context.forceStopped)
        table->Invalidate();
    // A stopped table is cached too, but as invalid, so the next call replaces it. The local
    // pointer ends here; the returned reference relies on the cache's entry.
    layouts.Put(&node, table);
    return *table;
}

// The indent counts only when the alignment is neither centre nor right. For a width of 5000 in
// 9000 and a text inset of 108, centre gives 2000, right 4108 if the first cell starts at 0, and
// the default without indent -108, so that the cell's text, not the table's edge, meets the
// margin. A raw position leaves the inset out.
float LayoutUtils::GetTableAlignedX(const TableLayout& table, JCValue::TYPE alignment, float indent,
                                    float availableWidth, bool rawPosition) {
    constexpr float RAW_DISTANCE = 100;
    const float width = table.GetWidth();
    const RowLayout* row = table.GetFirstVisibleRow();
    const CellLayout* cell = row ? row->GetCell(0) : nullptr;
    const float textOffset = table.GetTextInset();
    float x = indent;
    switch (alignment) {
        case JCValue::CENTER:
            x = (availableWidth - width) / 2;
            break;
        case JCValue::RIGHT:
            if (!row)
                x = 0;
            else if (rawPosition)
                x = availableWidth - width - RAW_DISTANCE;
            else
                x = availableWidth - width + (cell ? row->GetX() + cell->GetX() : 0) + textOffset;
            break;
        default:
            if (!rawPosition)
                x -= textOffset;
            break;
    }
    // An indent may not take the table away from the text.
    if (x >= availableWidth || x + width <= 0)
        x = 0;
    // Mirrored last, so the cases above needn't know the direction: an x of -108 becomes 9000 +
    // 108 - 5000 = 4108.
    return table.GetRightToLeft() ? availableWidth - x - width : x;
}

void LayoutUtils::AdjustCellLayoutVerticalAlignment(const LayoutContext& context,
                                                    CellLayout& cell) {
    if (isAligned(context, cell))
        alignContent(cell, cell);
}

// Whether and how to align comes from the whole cell, but the free room is measured on this piece,
// which also keeps the shift.
void LayoutUtils::AdjustCellLayoutVerticalAlignment(const LayoutContext& context,
                                                    CrossCellLayout& cell) {
    if (isAligned(context, cell.GetCellLayout()))
        alignContent(cell.GetCellLayout(), cell);
}

// The type decides each cast. A floating table yields its reference only if it is crossed; other
// layouts give null, so callers must check.
CrossTableLayoutRef* LayoutUtils::GetCrossTableLayoutRef(qro_ctrl::AbstractLayout& layout) {
    switch (layout.GetType()) {
        case qro_ctrl::LayoutType::CROSS_TABLE_REF:
            return static_cast<CrossTableLayoutRef*>(&layout);
        case qro_ctrl::LayoutType::FLOATING_TABLE: {
            const auto& table = static_cast<const FloatingTableLayout&>(layout);
            return table.IsCrossed() ? static_cast<CrossTableLayoutRef*>(table.GetReference())
                                     : nullptr;
        }
        default:
            return nullptr;
    }
}

}  // namespace qro_write_ctrl
