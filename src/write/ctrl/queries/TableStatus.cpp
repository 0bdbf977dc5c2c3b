/*
 * Collects the formatting of the selected table or its cells into plain status values. Both
 * queries start with findTable, which decides whether the selection asks about a table at all.
 * Formats are then resolved by pushing nodes on a WriteFormatResolveHandler and reading its
 * resolvers while those nodes are in scope. For cells, a CellReader yields one status per cell,
 * and merge folds them into one, where values that differ become MIXED.
 */
#include "write/ctrl/queries/TableStatus.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/tables/TableLookOptions.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/CellFormatResolver.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/TableFormatResolver.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_filter::PushedNode;
using qro_text::NodeUtils;
using qro_write::CellNode;
using qro_write::TableNode;
using qro_write_filter::WriteFormatResolveHandler;

namespace {

// The same number that stands for an unknown value, so differing cells and a missing value look
// alike to the reader of a status.
constexpr int MIXED = -1;

// Shapes count with the text around them, but only several in one place do.
bool areShapesTogether(WriteDocumentSession& session) {
    // Relies on a focus range being there, as it is used without a test.
    const WriteSelection& selection = session.GetSelection();
    const int storyId = selection.GetFocusRange()->storyId;
    const WriteSelection::Ranges* ranges = selection.GetRanges(storyId);
    const qro_write::Story* story = session.GetDocument()->GetStory(storyId);
    if (!ranges || ranges->size() < 2 || !story)
        return false;
    // Two levels above the shape is the place that is compared. A range without a shape gives
    // null.
    const auto findContainer = [story](const auto& range) -> const qro_text::Node* {
        const qro_text::Node* shape =
            story->GetRootNode()->GetChildNode(range->GetLow(), qro_text::NODE_SHAPE, false);
        return shape ? shape->GetParent()->GetParent() : nullptr;
    };
    const qro_text::Node* first = findContainer(*ranges->begin());
    // Testing the first container for null matters: ranges that all lack a shape would otherwise
    // compare equal and count as together.
    return first && std::all_of(ranges->begin(), ranges->end(),
                                [&](const auto& range) { return findContainer(range) == first; });
}

// Null when no table is asked about.
TableNode* findTable(WriteDocumentSession& session) {
    const int type = session.GetSelection().GetType();
    // The tests run from left to right, so areShapesTogether is reached only for a shape selection
    // in a selected table. Whole selected rows give no table here, even though they lie in one.
    if (!session.GetDocumentView()->GetPageFlowLayout() || type == WriteSelection::ROWS ||
        !isTableSelected(session) ||
        (type == WriteSelection::SHAPES && !areShapesTogether(session)))
        return nullptr;
    return GetTableNode(session.GetSelection(), *session.GetDocument());
}

// The direction comes from the section around the table. Without a section or its properties it
// counts as left to right.
bool isRightToLeft(const TableNode& table) {
    const auto* section = static_cast<const qro_write::SectionNode*>(
        NodeUtils::GetParentMatchedType(qro_text::NODE_SECTION, &table));
    return section && section->GetSectionProperties() &&
           section->GetSectionProperties()->GetRightToLeft();
}

void readPosition(const qro_write::TablePosition& position, TableFormatStatus& status) {
    status.tablePosition = true;
    status.hAlign = position.GetXAlignment();
    status.vAlign = position.GetYAlignment();
    status.hPosition = position.GetX();
    status.vPosition = position.GetY();
    status.hRelativeTo = position.GetHorizontalAnchor();
    status.vRelativeTo = position.GetVerticalAnchor();
}

// A template because the table and cell statuses are separate types that share these four field
// names.
template <typename Status>
void setMargins(Status& status, const qro_write::Margins& margins) {
    status.tcMarTop = margins.GetTop();
    status.tcMarLeft = margins.GetLeft();
    status.tcMarBottom = margins.GetBottom();
    status.tcMarRight = margins.GetRight();
}

// Reads one cell after the other.
class CellReader {
public:
    CellReader(qro_write::Document& document, int paragraphAlignment)
        : formats_(document), paragraphAlignment_(paragraphAlignment) {}

    CellFormatStatus Read(const CellNode& cell) {
        // The handler resolves a cell in the context of its table and row, so they are pushed from
        // the outside in. The three objects are destroyed in reverse order at the end of the call,
        // which leaves the handler ready for the next cell.
        const PushedNode table(formats_, cell.GetParent()->GetParent());
        const PushedNode row(formats_, cell.GetParent());
        const PushedNode node(formats_, &cell);
        const auto& format = formats_.GetCellResolver();
        CellFormatStatus status;
        status.cellAlignment = GetAlignment(format.GetAlign());
        qro_write::Margins margins = format.GetMargins();
        // The mask must be read before Inherit, while the margins are still the cell's own.
        // Afterwards the table's margins are mixed in, and the flag would no longer tell whether
        // the cell sets any itself.
        status.cellMarginEnabled = margins.GetMask() != 0;
        margins.Inherit(formats_.GetTableResolver().GetMargins());
        setMargins(status, margins);
        status.noWrap = format.IsNoWrap();
        status.tcFitText = format.IsFitText();
        return status;
    }

private:
    // Of the text in the cell, as a number from the top left to the bottom right.
    int GetAlignment(int vertical) const {
        constexpr int COUNT = 3;
        // Both parts must be 0, 1 or 2 to give a place in a grid of three by three. Vertical 1
        // with paragraph alignment 2 gives 1 * 3 + 2 = 5, and the results run from 0 to 8. A
        // paragraph alignment of 3 or -1 has no place there and gives MIXED.
        const bool isKnown = vertical >= 0 && vertical < COUNT && paragraphAlignment_ >= 0 &&
                             paragraphAlignment_ < COUNT;
        return isKnown ? vertical * COUNT + paragraphAlignment_ : MIXED;
    }

    WriteFormatResolveHandler formats_;
    const int paragraphAlignment_;
};

// MIXED sticks: once a value is -1, another value differs from it and sets it to -1 again. Folding
// 2, 2, 5 and 2 therefore ends at -1.
template <typename Value>
void merge(Value& value, Value other) {
    if (value != other)
        value = MIXED;
}

void merge(CellFormatStatus& status, const CellFormatStatus& other) {
    merge(status.cellAlignment, other.cellAlignment);
    // Joined with "or" instead of being marked as mixed, so one cell with margins of its own is
    // enough to set it.
    status.cellMarginEnabled |= other.cellMarginEnabled;
    merge(status.tcMarTop, other.tcMarTop);
    merge(status.tcMarLeft, other.tcMarLeft);
    merge(status.tcMarBottom, other.tcMarBottom);
    merge(status.tcMarRight, other.tcMarRight);
    merge(status.noWrap, other.noWrap);
    merge(status.tcFitText, other.tcFitText);
}

}  // namespace

std::optional<TableFormatStatus> getTableFormatStatus(WriteDocumentSession& session) {
    const TableNode* table = findTable(session);
    if (!table)
        return std::nullopt;
    qro_write::Document& document = *session.GetDocument();
    WriteFormatResolveHandler formats(document);
    // Must stay alive as long as format is read, since it makes this table the one that the
    // resolver answers for.
    const PushedNode node(formats, table);
    const auto& format = formats.GetTableResolver();

    TableFormatStatus status;
    // The table's start position serves as its id, so the id changes when text before the table
    // grows or shrinks.
    status.id = NodeUtils::GetAbsStart(*table);
    if (const qro_write::Style* style = document.GetStyleManager().GetStyle(format.GetStyleIndex()))
        status.tableStyle = style->GetName();
    // Starts from 0 instead of the default -1, because the options are added bit by bit and -1 has
    // every bit set. A table without a look reports 0, meaning no options.
    status.tblLook = 0;
    if (const auto look = format.GetLook()) {
        for (const auto& [value, flag] : TABLE_LOOK_OPTIONS)
            status.tblLook |= look->HasFlag(flag) ? value : 0;
    }
    status.rowBand = format.GetRowBandSize();
    status.colBand = format.GetColBandSize();
    status.indent = format.GetIndent();
    // The resolver needs the direction of the section to answer with an alignment.
    status.align = format.GetAlign(isRightToLeft(*table));
    // A table without a position keeps the defaults of the status, with tablePosition and
    // allowOverlap false.
    if (table->GetTablePosition()) {
        readPosition(*table->GetTablePosition(), status);
        status.allowOverlap = format.IsOverlap();
    }
    status.cellSpacing = format.GetCellSpacing();
    setMargins(status, format.GetMargins());
    return status;
}

std::optional<CellFormatStatus> getCellFormatStatus(WriteDocumentSession& session) {
    if (!findTable(session))
        return std::nullopt;
    std::vector<CellNode*> cells = readSelectedTable(session).GetSelectedCells();
    // Text counts with the cell where it begins.
    if (!isInOneCell(session))
        cells.resize(std::min<size_t>(cells.size(), 1));
    // The alignment comes from the format status of the current selection, not from the cells, so
    // cellAlignment can differ between cells only by its vertical part.
    CellReader reader(*session.GetDocument(),
                      session.GetFormatContext().GetStatus().paragraph.align);
    // The first cell sets the status and later ones are merged into it. Starting from a default
    // status instead would turn values into MIXED that are the same in all cells. Without cells
    // the result stays empty.
    std::optional<CellFormatStatus> status;
    for (const CellNode* cell : cells) {
        const CellFormatStatus other = reader.Read(*cell);
        if (status)
            merge(*status, other);
        else
            status = other;
    }
    return status;
}

}  // namespace qro_write_ctrl
