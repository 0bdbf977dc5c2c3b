/*
 * Deletes the current selection and leaves a caret in its place, with the changes gathered in the
 * edit of one EditScope. Run turns away a mere caret and hands the rest to SelectionRemoval, which
 * picks a way by the type of the selection: a whole story, a stretch of text, a table, the
 * contents of cells, or separate ranges. Where the place of the caret may differ from the start of
 * the selection, the removal leaves it in firstRemoved_, so GetCaret has to be asked after Remove.
 * Stretches of text pass cutsRows first, which decides whether less than the selection goes.
 */
#include "write/ctrl/editing/text/RemoveText.h"

#include <algorithm>

#include "ctrl/actions/EventCodes.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/DeleteBookmarkEdit.h"
#include "write/ctrl/editing/edits/DetachedSpan.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/edits/RemoveNodeEdit.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/editing/text/TypedDirection.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeUtils;

namespace {

// Whether a row would lose some of its cells, or merged cells their beginning, or what is left of
// two tables would become one.
bool cutsRows(const CompositeNode& root, const qro_write::FormatManager& formats,
              const Range& range) {
    // The range is half open, and a node is covered only when both its ends lie within. For the
    // range 10 to 20, a cell at 12 of size 8 is covered, since 12 + 8 = 20, but one of size 9 is
    // not.
    const auto covers = [&range](const Node* node) {
        const int start = NodeUtils::GetAbsStart(*node);
        return range.GetLow() <= start &&
               start + static_cast<int>(node->GetSize()) <= range.GetHigh();
    };
    const auto goesOn = [&formats](const Node* cell) {
        return cell->GetNodeType() == qro_text::NODE_CELL &&
               CheckContinueCell(*cell, formats.GetCellFormats());
    };
    const auto hasCell = [](const CompositeNode& row, const auto& test) {
        for (int index = 0; index < row.GetChildCount(); ++index) {
            if (test(row.GetChildNode(index)))
                return true;
        }
        return false;
    };
    const Node* first = GetNode(root, qro_text::NODE_TABLE, range.GetLow(), false);
    const Node* behind = GetNode(root, qro_text::NODE_TABLE, range.GetHigh(), false);
    // When the first table is covered whole, nothing of it is left that could join the second, so
    // such a range passes this test.
    if (first && behind && first != behind && !covers(first))
        return true;
    // A row that is only partly in the range must hold one of its ends, so looking upwards from
    // the first and the last position finds it. The walk goes on to the root because a table can
    // stand in a cell of another one.
    for (const int position : {range.GetLow(), range.GetHigh() - 1}) {
        const Node* leaf = root.GetChildNode(position, qro_text::NODE_NONE);
        for (const CompositeNode* row = leaf ? leaf->GetParent() : nullptr; row;
             row = row->GetParent()) {
            if (row->GetNodeType() != qro_text::NODE_ROW)
                continue;
            // A row that stays may lose text within a cell, but not a whole cell. If none of its
            // cells is covered, the rows further out still have to be checked.
            if (!covers(row)) {
                if (hasCell(*row, covers))
                    return true;
                continue;
            }
            const CompositeNode& table = *row->GetParent();
            const int next = table.GetIndexOfChild(row) + 1;
            if (next < table.GetChildCount() &&
                hasCell(static_cast<const CompositeNode&>(*table.GetChildNode(next)), goesOn))
                return true;
        }
    }
    return false;
}

// Removes the selection within a scope, and answers where the caret stands then.
class SelectionRemoval {
public:
    SelectionRemoval(EditScope& scope, bool isCut)
        : scope_(scope),
          session_(scope.GetSession()),
          isCut_(isCut),
          selection_(session_.GetSelection()),
          focus_(*selection_.GetFocusRange()),
          root_(*session_.GetDocument()->GetStory(focus_.storyId)->GetRootNode()) {}

    bool Remove() {
        switch (selection_.GetType()) {
            case WriteSelection::TEXT:
                // RemoveStory answers false unless everything is selected. RemoveStretch cannot
                // stand in for it, because it leaves the last position of the story alone.
                return RemoveStory() || RemoveStretch();
            case WriteSelection::TABLE:
                return RemoveNodes(focus_);
            case WriteSelection::CELLS:
                return EmptyCells();
            default:
                return RemoveRanges();
        }
    }

    // It keeps them apart.
    bool IsMarkBetweenTables() const {
        // CheckBetweenTables sets the flag through its last argument. Run asks this again after a
        // removal that did nothing, to tell this case from a failure: the caret is placed then,
        // though the answer is still false.
        bool isMarkAlone = false;
        return selection_.GetType() == WriteSelection::TEXT &&
               CheckBetweenTables(root_, focus_, isMarkAlone) && isMarkAlone;
    }

    // The size is the one after the removal, so the caret stays within what is left. If a table at
    // 30 ends a story of 40 and is removed, the size is 30 and the caret goes to 29.
    int GetCaret() const {
        if (firstRemoved_ >= 0)
            return std::min(firstRemoved_, GetSize() - 1);
        const WriteSelection::Ranges* ranges = selection_.GetRanges(focus_.storyId);
        const bool isFocus = selection_.GetType() == WriteSelection::TEXT || !ranges;
        const int caret = isFocus ? focus_.GetLow() : (*ranges->begin())->GetLow();
        return std::min(caret, GetSize() - 1);
    }

private:
    int GetSize() const { return static_cast<int>(root_.GetSize()); }

    bool RemoveNodes(const Range& range) {
        // The namespace is needed, since this method hides the free function of the same name.
        return qro_write_ctrl::RemoveNodes(session_, focus_.storyId, range.GetLow(),
                                           range.GetHigh() - range.GetLow(), &scope_.GetEdit());
    }

    bool EmptyCells() {
        // The node is looked up before the cells are emptied, but its offset is read afterwards:
        // text that goes from cells before it moves it.
        const Node* shown = findFirstShownCell(selection_, *session_.GetDocument());
        const bool isRemoved = emptySelectedCells(scope_);
        if (isRemoved && shown)
            firstRemoved_ = NodeUtils::GetAbsStart(*shown);
        return isRemoved;
    }

    // A story that is selected from end to end begins anew, with an empty paragraph without
    // formats.
    bool RemoveStory() {
        if (focus_.GetLow() > 0 || focus_.GetHigh() < GetSize())
            return false;
        CompositeNode* parent = &root_;
        // New content can only go into a node that holds contents, so this goes down through the
        // first children until it meets one. Each node passed on the way must be a composite with
        // a child.
        while (!parent->IsContentsParent())
            parent = static_cast<CompositeNode*>(parent->GetChildNode(0));
        auto content = std::make_unique<qro_text::ContentNode>(1, -1);
        content->AppendChildNode(NodeUtils::CreateParagraphNode(true, -1, -1));
        if (!InsertChildrenTo(session_, *parent, 0, std::move(content), &scope_.GetEdit()))
            return false;
        // The empty paragraph went in first, at offset 0, so the old text now begins at 1. A story
        // of 50 has grown to 51, and 51 - 1 = 50 positions are taken out.
        auto story = DetachedSpan::Take(session_, focus_.storyId, 1, GetSize() - 1);
        if (!story)
            return false;
        scope_.GetEdit().AddEdit(new RemoveNodeEdit(session_, std::move(story)));
        return true;
    }

    bool IsRowMark(int position) const {
        const Node* leaf = root_.GetChildNode(position, qro_text::NODE_NONE);
        return leaf && leaf->GetNodeType() == qro_text::NODE_ROW_BREAK;
    }

    // Links to a heading follow its text when all of it is cut. Bookmarks and citations go with
    // their own. A field of a form stays where it is.
    void TakePlaces(const Range& range) {
        const qro_write::BookmarkManager* bookmarks =
            session_.GetDocument()->GetStory(focus_.storyId)->GetBookmarkManager();
        const Node* paragraph = GetParagraphNode(root_, range.GetLow());
        if (!bookmarks || !paragraph)
            return;
        // The mark of the paragraph need not be selected. In a paragraph at 20 of size 11 the mark
        // is at 30, and a range that ends at 30 is enough: 30 + 1 >= 20 + 11.
        const bool isWhole = range.GetHigh() + 1 >= NodeUtils::GetAbsStart(*paragraph) +
                                                        static_cast<int>(paragraph->GetSize());
        const int start = range.GetLow();
        std::vector<BookmarkRecord> places;
        for (const qro_write::Bookmark* bookmark : bookmarks->GetBookmarks()) {
            const int end = bookmark->GetRange().GetEnd();
            const bool isFormField = bookmark->GetKept() && bookmark->GetKept()->takesTyping;
            // A bookmark must begin where the range does. It goes when it also ends with the
            // range, or, if the text up to the mark is cut, when it is empty.
            const bool goesWithText = !isFormField && end == range.GetHigh();
            if (bookmark->GetRange().GetStart() == start &&
                (goesWithText || (isWhole && end == start)))
                places.push_back(
                    {focus_.storyId, -1, -1, start, end, bookmark->GetName(), bookmark->GetKept()});
        }
        // The places are gathered before the first is deleted, so that the list of bookmarks does
        // not change while it is being walked. Redo carries out the deletion, and the edit then
        // takes over the unit.
        for (const BookmarkRecord& place : places) {
            auto unit = std::make_unique<DeleteBookmarkEdit>(session_, place);
            unit->Redo();
            scope_.GetEdit().AddEdit(unit.release());
        }
    }

    // Where the selection would leave a part of a table, less goes.
    bool RemoveStretch() {
        Range range = focus_;
        range.start = focus_.GetLow();
        // The last position of the story is kept: of a story of 50, a selection from 10 to 50
        // loses 10 to 49.
        range.end = std::min(focus_.GetHigh(), GetSize() - 1);
        keepCharactersWhole(range, *session_.GetDocument());
        CheckField(range, *session_.GetDocument());
        if (IsMarkBetweenTables())
            return false;
        if (isCut_)
            TakePlaces(range);
        // The order matters: cutsRows only looks, so a range that it refuses reaches the second
        // attempt below with nothing removed. Comments are kept for a deletion but not for a cut.
        if (cutsRows(root_, session_.GetDocument()->GetFormatManager(), range) ||
            (!isCut_ && !keepCommentsBefore(session_, range, &scope_.GetEdit())) ||
            !removeText(session_, range, &scope_.GetEdit())) {
            // Row marks at the end are given up one by one. With marks at 18 and 19, a range from
            // 10 to 20 shrinks to 10 to 18.
            while (!range.IsEmpty() && IsRowMark(range.end - 1))
                --range.end;
            fitDeletedRange(range, *session_.GetDocument());
            if (range.IsEmpty() || !removeText(session_, range, &scope_.GetEdit()))
                return false;
        }
        // The range may have been changed since it was copied from the focus, so the caret follows
        // the range and not the selection.
        firstRemoved_ = range.GetLow();
        settleDirectionAt(session_, *session_.GetDocument()->GetStory(range.storyId),
                          range.GetLow(), &scope_.GetEdit());
        return true;
    }

    // From the last one on, so that the offsets of the others stay. A field that shows nothing but
    // a shape, such as that of an embedded object, goes with it.
    bool RemoveRanges() {
        const WriteSelection::Ranges* ranges = selection_.GetRanges(focus_.storyId);
        const qro_write::FieldManager& fields =
            session_.GetDocument()->GetStory(focus_.storyId)->GetFieldManager();
        for (auto range = ranges->rbegin(); ranges && range != ranges->rend(); ++range) {
            Range whole = **range;
            expandIfRangeFitFieldResult(fields, whole);
            // A range that cannot be removed is passed over, and one success is enough for the
            // answer. As the walk runs backwards, the offset that remains is that of the foremost
            // range removed.
            if (RemoveNodes(whole))
                firstRemoved_ = whole.GetLow();
        }
        return firstRemoved_ >= 0;
    }

    EditScope& scope_;
    WriteDocumentSession& session_;
    const bool isCut_;
    const WriteSelection& selection_;
    // A copy, while the selection is held by reference: it keeps the offsets from before the
    // removal, of which only the lower one can still serve afterwards.
    const Range focus_;
    CompositeNode& root_;
    int firstRemoved_ = -1;  // where the text began that is gone
};

}  // namespace

bool RemoveText::Run(const ActionRequest& request) {
    WriteDocumentSession& session = request.session;
    WriteSelection& selection = session.GetSelection();
    if (!EditScope::CanBegin(session) || selection.GetAllRanges().size() > 1 || isCaret(selection))
        return false;
    bool isRemoved = false;
    {
        EditScope scope(session, GetId());
        SelectionRemoval removal(scope, GetId() == ActionId::CUT_CONTENTS);
        isRemoved = removal.Remove();
        if (!isRemoved && !removal.IsMarkBetweenTables())
            return false;
        const int caret = removal.GetCaret();
        // The caret is set before Finish gets the listeners, since the old selection may reach
        // over text that is gone.
        selectRange(selection, Range(selection.GetFocusRange()->storyId, caret, caret,
                                     Range::FORWARD, Range::FORWARD, -1, -1));
        scope.Finish(request.listeners);
    }
    // This runs after the block, when the scope has been closed.
    finishSelecting(request);
    return isRemoved;
}

}  // namespace qro_write_ctrl
