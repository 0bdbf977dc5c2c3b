/*
 * Replaces the content of table cells with that of a clip. The constructor splits a copied table
 * into rows of cells; Paste then finds the target cells, checks that no copied content would be
 * left out, and only then starts to change the document. Each target is emptied down to its last
 * mark and filled either with one copied cell or, when copied_ is empty, with the whole clip. All
 * changes go into the edit of the scope. Callers ask goesIntoCells first, since the search from a
 * caret relies on a cell being there.
 */
#include "write/ctrl/editing/clipboard/CellPaste.h"

#include <algorithm>
#include <set>
#include <vector>

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/ContentPaste.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::CellNode;
using qro_write::NodeUtils;

namespace {

using Cells = std::vector<CellNode*>;

int getSize(const Node& node) {
    return static_cast<int>(node.GetSize());
}

// The row break and whatever else isn't a cell is left out, so an index into the result counts
// cells only.
Cells getCells(const Node& row) {
    const auto& cells = static_cast<const CompositeNode&>(row);
    Cells found;
    for (int index = 0; index < cells.GetChildCount(); ++index) {
        if (cells.GetChildNode(index)->GetNodeType() == qro_text::NODE_CELL)
            found.push_back(static_cast<CellNode*>(cells.GetChildNode(index)));
    }
    return found;
}

std::vector<Cells> getRows(const CompositeNode& table) {
    std::vector<Cells> rows;
    for (int index = 0; index < table.GetChildCount(); ++index)
        rows.push_back(getCells(*table.GetChildNode(index)));
    return rows;
}

// Null for content that wasn't copied as cells or as a table.
const CompositeNode* findCopiedTable(const ClipContents& clip) {
    const bool isTable =
        clip.GetType() == ClipContents::CELLS || clip.GetType() == ClipContents::TABLE;
    const Node* table = isTable ? clip.GetContent()->GetChildNode(0) : nullptr;
    return table && table->GetNodeType() == qro_text::NODE_TABLE
               ? static_cast<const CompositeNode*>(table)
               : nullptr;
}

class CellPaste {
public:
    CellPaste(EditScope& scope, const ClipContents& clip)
        : scope_(scope),
          session_(scope.GetSession()),
          clip_(clip),
          story_(
              *session_.GetDocument()->GetStory(session_.GetSelection().GetFocusRange()->storyId)) {
        if (const CompositeNode* table = findCopiedTable(clip))
            copied_ = getRows(*table);
    }

    // The order matters: targets are collected and checked before the first removal, so a lack of
    // room leaves the document untouched. When a single cell fails later, the cells before it have
    // already been changed within the scope's edit.
    bool Paste() {
        const std::vector<Cells> targets = FindTargets();
        const bool isOneCell = targets.size() == 1 && targets[0].size() == 1 &&
                               session_.GetSelection().GetType() == WriteSelection::CELLS;
        const bool isOneCopied = copied_.size() == 1 && copied_[0].size() == 1;
        // Several cells copied onto a single selected cell go into it as a table, not spread out.
        // Without copied_, PasteInto takes the whole clip.
        if (isOneCell && !isOneCopied)
            copied_.clear();
        if (!HasPlaceForAll(targets))
            return false;
        Cells all;
        for (size_t row = 0; row < targets.size(); ++row) {
            for (size_t column = 0; column < targets[row].size(); ++column) {
                CellNode& cell = *targets[row][column];
                // Covered cells of a merge receive nothing but are still part of the selection
                // afterwards.
                all.push_back(&cell);
                if (!IsContinued(cell) && !PasteInto(cell, row, column))
                    return false;
            }
        }
        if (!all.empty())
            selectCells(scope_, all);
        return !all.empty();
    }

private:
    std::vector<Cells> FindTargets() const {
        const WriteSelection& selection = session_.GetSelection();
        if (selection.GetType() == WriteSelection::TABLE) {
            const auto* table = GetTableNode(selection, *session_.GetDocument());
            return table ? getRows(*table) : std::vector<Cells>();
        }
        if (selection.GetType() == WriteSelection::CELLS)
            return FindSelected(*selection.GetRanges(selection.GetFocusRange()->storyId));
        return FindFromCaret(selection.GetFocusRange()->GetLow());
    }

    std::vector<Cells> FindSelected(const WriteSelection::Ranges& ranges) const {
        std::vector<Cells> rows;
        for (const auto& range : ranges) {
            auto* cell = static_cast<CellNode*>(GetNode(qro_text::NODE_CELL, *range, story_));
            if (!cell)
                continue;
            // Starts a new row whenever the parent changes, which needs the ranges of one row to
            // follow each other. Ranges outside of cells are passed over, so no row in the result
            // is empty.
            if (rows.empty() || rows.back().back()->GetParent() != cell->GetParent())
                rows.emplace_back();
            rows.back().push_back(cell);
        }
        return rows;
    }

    // As many as were copied, as far as the table has them.
    std::vector<Cells> FindFromCaret(int caret) const {
        // The caret must stand in a cell, which goesIntoCells has checked for text selections.
        const Node& cell = *GetNode(story_, qro_text::NODE_CELL, caret, false);
        const CompositeNode& row = *cell.GetParent();
        const size_t first = static_cast<size_t>(NodeUtils::GetIndexInParent(cell));
        const std::vector<Cells> all = getRows(*row.GetParent());
        std::vector<Cells> rows;
        for (size_t index = static_cast<size_t>(NodeUtils::GetIndexInParent(row));
             index < all.size() && rows.size() < copied_.size(); ++index) {
            const Cells& cells = all[index];
            // Keeps the subtraction below from wrapping around in rows with fewer cells than the
            // caret's index. Example: three copied cells at index 2 of a row with four cells get
            // start 2 and count 2; a row with one cell gets start 1 and count 0. Cells are counted
            // here, not grid columns.
            const size_t start = std::min(first, cells.size());
            const size_t count = std::min(copied_[rows.size()].size(), cells.size() - start);
            const auto begin = cells.begin() + static_cast<std::ptrdiff_t>(start);
            rows.emplace_back(begin, begin + static_cast<std::ptrdiff_t>(count));
        }
        return rows;
    }

    // What finds no cell that can be seen would be lost; whoever has cut it has no other copy.
    bool HasPlaceForAll(const std::vector<Cells>& targets) const {
        // Runs through the same pairs of target and copied cell as Paste and notes the copied ones
        // that land in an uncovered cell. One landing is enough for a cell that gets repeated.
        std::set<const CellNode*> placed;
        for (size_t row = 0; row < targets.size() && !copied_.empty(); ++row) {
            // Copied rows repeat: two of them over three target rows are used in the order 0, 1,
            // 0. PasteInto has to choose in the same way.
            const Cells& cells = copied_[row % copied_.size()];
            for (size_t column = 0; column < targets[row].size() && !cells.empty(); ++column) {
                if (!IsContinued(*targets[row][column]))
                    placed.insert(cells[column % cells.size()]);
            }
        }
        return std::ranges::all_of(copied_, [&placed](const Cells& cells) {
            return std::ranges::all_of(cells, [&placed](const CellNode* cell) {
                // A size of 1 is just the last mark, so such a cell has no content to lose.
                return getSize(*cell) <= 1 || placed.contains(cell);
            });
        });
    }

    bool IsContinued(const CellNode& cell) const {
        return CheckContinueCell(cell, session_.GetDocument()->GetFormatManager().GetCellFormats());
    }

    bool PasteInto(CellNode& cell, size_t row, size_t column) {
        // Asked for each cell anew, because what went into the cells before it has moved it.
        const int start = NodeUtils::GetAbsStart(cell);
        // The last mark stays behind, so that the cell never lacks a paragraph. The caret at the
        // start remains valid, as only what follows it is removed.
        if (getSize(cell) > 1 &&
            !RemoveNodes(session_, story_.GetId(), start, getSize(cell) - 1, &scope_.GetEdit()))
            return false;
        const Range caret(story_.GetId(), start, start, Range::FORWARD, Range::FORWARD, -1, -1);
        if (copied_.empty())
            return pasteContentsAt(scope_, clip_, caret) && RemoveEmptyEnd(cell);
        const Cells& cells = copied_[row % copied_.size()];
        // A copied row without cells counts as done and leaves the target empty.
        return cells.empty() || PasteCell(*cells[column % cells.size()], cell, caret);
    }

    // Its last mark stays, as the target has one, which takes over the look.
    bool PasteCell(const CellNode& source, const CellNode& target, const Range& caret) {
        const int start = NodeUtils::GetAbsStart(source);
        const int length = getSize(source) - 1;
        if (length > 0) {
            const auto part = clip_.Subclip(
                Range(-1, start, start + length, Range::FORWARD, Range::FORWARD, -1, -1));
            if (!part->GetContent() || !pasteContentsAt(scope_, *part, caret))
                return false;
        }
        // Comes after the paste, so that the last child of the target is the paragraph that really
        // ends the cell.
        ApplyNewFormat(session_, *target.GetChildNode(target.GetChildCount() - 1),
                       source.GetChildNode(source.GetChildCount() - 1)->GetFormatIndex(),
                       &scope_.GetEdit());
        return true;
    }

    // What ends with a mark leaves an empty paragraph behind it.
    bool RemoveEmptyEnd(const CellNode& cell) {
        // Example: a cell from position 10 with two characters, a mark at 12 and an empty
        // paragraph at 13 loses the mark at 12, which joins the two paragraphs. After a table, the
        // empty paragraph stays, since a cell has to end with a paragraph.
        const int last = cell.GetChildCount() - 1;
        const bool isLeft = last > 0 && getSize(*cell.GetChildNode(last)) == 1 &&
                            cell.GetChildNode(last - 1)->GetNodeType() == qro_text::NODE_PARAGRAPH;
        return !isLeft || RemoveNodes(session_, story_.GetId(),
                                      NodeUtils::GetAbsStart(*cell.GetChildNode(last)) - 1, 1,
                                      &scope_.GetEdit());
    }

    EditScope& scope_;
    WriteDocumentSession& session_;
    const ClipContents& clip_;
    const qro_write::Story& story_;
    std::vector<Cells> copied_;  // none for content that goes into each cell as a whole
};

}  // namespace

bool goesIntoCells(const ClipContents& clip, WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    // With cells or a table selected, any kind of clip qualifies. At a caret or in selected text
    // just copied cells do; a clip of type TABLE doesn't.
    if (selection.GetType() != WriteSelection::TEXT)
        return selection.GetType() == WriteSelection::TABLE ||
               selection.GetType() == WriteSelection::CELLS;
    const Range& focus = *selection.GetFocusRange();
    const qro_write::Story* story = session.GetDocument()->GetStory(focus.storyId);
    return clip.GetType() == ClipContents::CELLS && story &&
           GetNode(*story, qro_text::NODE_CELL, focus.GetLow(), false);
}

bool pasteIntoCells(EditScope& scope, const ClipContents& clip) {
    return CellPaste(scope, clip).Paste();
}

}  // namespace qro_write_ctrl
