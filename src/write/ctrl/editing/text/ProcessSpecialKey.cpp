/*
 * Handles Tab, Enter, Delete and Backspace where they do more than type or delete a character:
 * they step between cells, change list levels, or deal with fields. Run makes a KeyStroke for the
 * one key, whose methods try their cases in a fixed order and answer true when the key is used up,
 * even if nothing has changed. After a false, the key is still to be treated as an ordinary one;
 * that is also how a permitted deletion of a character ends here. Steps that edit open an
 * EditScope, and have to ask for the selection and its story again after that.
 */
#include "write/ctrl/editing/text/ProcessSpecialKey.h"

#include <algorithm>

#include "ctrl/actions/EventCodes.h"
#include "text/TextUtils.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/references/Hyperlinks.h"
#include "write/ctrl/editing/tables/CellSteps.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/editing/text/ListKeys.h"
#include "write/ctrl/editing/text/TypedContents.h"
#include "write/ctrl/fields/FieldInstructions.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_text::NodeUtils;
using qro_write::CellNode;

namespace {

// What the keys do at the selection. Each answers whether the key is used up.
class KeyStroke {
public:
    explicit KeyStroke(const ActionRequest& request)
        : request_(request),
          session_(request.session),
          document_(*session_.GetDocument()),
          selection_(session_.GetSelection()),
          focus_(*selection_.GetFocusRange()) {}

    bool Tab(bool backwards) {
        switch (selection_.GetType()) {
            case WriteSelection::CELLS:
                return TabFromCells(backwards);
            case WriteSelection::TABLE:
                return SelectCell(FindCell(focus_.GetLow()));
            case WriteSelection::TEXT:
                break;
            default:
                return false;
        }
        if (const CellNode* cell = FindCell(focus_.start)) {
            const CellNode* target = FindTarget(*cell, backwards);
            // There is no target only forwards from the last cell, and then the table gets another
            // row.
            return target ? SelectCell(target) : AddRow();
        }
        const auto changeLevel = backwards ? climbListItem : descendListItem;
        // In a list, Tab backwards on the uppermost level is used up too, so no tab appears.
        // Outside of lists it types one just as Tab forwards does.
        return (isCaret(selection_) && changeLevel(request_)) || InsertTab();
    }

    bool Enter() { return isCaret(selection_) && climbFromEmptyListItem(request_); }

    bool Delete(bool forward) {
        if (!isCaret(selection_))
            return false;
        unsigned int character = 0;
        const int caret = focus_.start;
        const bool isFound =
            GetCharOnCaret(document_, *GetStory().GetRootNode(), caret, forward, character);
        // A character can take two places in UTF-16. With the caret at 8 behind such a one, target
        // is 6 and the range goes from 6 to 8; a length of 1 would cut it in half.
        const int length = isFound ? qro_text_ctrl::TextUtils::GetCharSize(character) : 1;
        const int target = forward ? caret : caret - length;
        // Comes before target is used, which is -1 at the start of a story: a list item there can
        // still be ended.
        if (!forward && endListItem(request_))
            return true;
        if (const qro_write::Field* field = FindLeftField(caret, forward))
            return DeleteFromInside(*field, forward);
        const Node* leaf =
            target < 0 ? nullptr : GetNode(GetStory(), qro_text::NODE_NONE, target, true);
        const int type = leaf ? leaf->GetNodeType() : qro_text::NODE_NONE;
        if (!leaf || type == qro_text::NODE_COMMENT_REF)
            return false;
        // The test at the end may put another range here, but only its answer counts in this
        // method.
        Range range = MakeRange(target, target + length);
        if (type >= qro_text::NODE_BEGIN_FIELD && type <= qro_text::NODE_END_FIELD)
            return DeleteField(range, forward);
        // A key that may not delete has no effect.
        return !TestForwardDeleteOrDelete(*GetStory().GetRootNode(), caret, target, forward,
                                          document_, range);
    }

private:
    // Another one while it is edited than on the page, when it is a header.
    const qro_write::Story& GetStory() const {
        // Asked for on each call and not kept, because opening an EditScope can change the story
        // of the focus range.
        return *document_.GetStory(selection_.GetFocusRange()->storyId);
    }

    Range MakeRange(int start, int end) const {
        // The end is held to the size of the story, so that a range at its very end doesn't go
        // beyond it.
        return {GetStory().GetId(),
                start,
                std::min(end, static_cast<int>(GetStory().GetRootNode()->GetSize())),
                Range::FORWARD,
                start == end ? Range::FORWARD : Range::BACKWARD,
                -1,
                -1};
    }

    bool Select(const Range& range, WriteSelection::Type type = WriteSelection::TEXT) {
        // Keeps other holders of this mutex out while the selection changes.
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        selectRange(selection_, range, type);
        return true;
    }

    const CellNode* FindCell(int position) const {
        return static_cast<const CellNode*>(
            GetNode(GetStory(), qro_text::NODE_CELL, position, false));
    }

    // Null where a new row has to come. In front of the first cell there is only that one.
    const CellNode* FindTarget(const CellNode& cell, bool backwards) const {
        const CellNode* target =
            backwards ? findPreviousCell(cell, document_) : findNextCell(cell, document_);
        // In the first cell, going backwards gives the cell itself, so the stroke selects its text
        // and doesn't lead to AddRow.
        return backwards && !target ? &cell : target;
    }

    bool TabFromCells(bool backwards) {
        const WriteSelection::Ranges* cells = selection_.GetRanges(focus_.storyId);
        // Several ranges give way to the first shown cell, whatever the direction. A single one is
        // where the step starts; at the last cell it selects that cell again and adds no row.
        if (cells && cells->size() > 1)
            return SelectCell(findFirstShownCell(selection_, document_));
        const CellNode* cell = FindCell(focus_.GetLow());
        const CellNode* target = cell ? FindTarget(*cell, backwards) : nullptr;
        return SelectCell(target ? target : cell);
    }

    // Selects the text of a cell, without its end.
    bool SelectCell(const CellNode* cell) {
        if (!cell)
            return false;
        const int start = NodeUtils::GetAbsStart(*cell);
        // For a cell at 20 with a size of 6 this is 20 to 25; with a size of 1 it is a caret at
        // 20.
        const Range range = MakeRange(start, start + static_cast<int>(cell->GetSize()) - 1);
        const bool isTable = GetNode(qro_text::NODE_TABLE, range, GetStory());
        return Select(range, isTable ? WriteSelection::TABLE : WriteSelection::TEXT);
    }

    bool AddRow() {
        EditScope scope(session_, ActionId::INSERT_ROW_BELOW);
        // The cell is looked up after the scope is open, as the story may be another one by then.
        // Its parent is the row, and the parent of that the table.
        auto& table = static_cast<qro_write::TableNode&>(
            *FindCell(selection_.GetFocusRange()->start)->GetParent()->GetParent());
        const int start = appendRow(scope, table);
        // A negative start stands for failure; the scope is left without Finish then.
        return start >= 0 && Finish(scope, start);
    }

    // Behind text that is still being composed, too.
    bool InsertTab() {
        // Over selected text that isn't being composed, the key isn't used up.
        if (!isCaret(selection_) && !selection_.GetComposing())
            return false;
        EditScope scope(session_, ActionId::REPLACE_TEXT);
        // The end of the composed text, or the caret itself when nothing is composed.
        const int position = selection_.GetFocusRange()->GetHigh();
        const Node* paragraph = GetParagraphNode(GetStory(), position);
        // The paragraph is tested first because making the contents dereferences it.
        return paragraph &&
               insertContentsTo(session_, GetStory().GetId(), position,
                                createTextPasteContents(session_, u"\t", *paragraph, GetStory(),
                                                        position, TypedBreak::PARAGRAPH),
                                &scope.GetEdit()) &&
               Finish(scope, position + 1);
    }

    // The field whose shown text a key would leave that goes on deleting from the caret. Comments
    // and floating shapes don't count as text.
    const qro_write::Field* FindLeftField(int caret, bool forward) const {
        const qro_text::CompositeNode& root = *GetStory().GetRootNode();
        if (forward)
            caret = passHangingMarks(root, caret);
        const auto standsBehindMark = [&] {
            const Node* leaf =
                caret > 0 ? root.GetChildNode(caret - 1, qro_text::NODE_NONE) : nullptr;
            return leaf && hangsOnText(*leaf);
        };
        // Without this, a comment mark at the start of the shown text would hide that the caret
        // has reached its edge.
        while (!forward && standsBehindMark())
            --caret;
        // Delete meets the field at the mark on the caret, Backspace at the one before it. With
        // shown text from 15 to 20, only Delete at 20 and Backspace at 15 find the field; in
        // between, the key goes on deleting letters.
        const qro_write::Field* field =
            GetStory().GetFieldManager().FindInnerField(forward ? caret : caret - 1);
        const auto text = field ? findShownText(*field) : std::nullopt;
        return text && caret == (forward ? text->end : text->start) ? field : nullptr;
    }

    // Whoever holds the key means the text before the field, or behind it, not the rest of what the
    // field shows.
    bool DeleteFromInside(const qro_write::Field& field, bool forward) {
        if (field.GetType() == FieldType::HYPERLINK &&
            !field.HasFlag(qro_write::Field::FLAG_CODE_SHOWN))
            return RemoveLink(field.GetBeginPos(), forward);
        // Has a value, as FindLeftField returns only fields for which findShownText gave one.
        const TextStretch text = *findShownText(field);
        const bool isOfForm =
            !field.GetFormData().empty() ||
            readFieldInstruction(document_, GetStory().GetId(), field).type == FieldType::FORMTEXT;
        // While there is shown text, or in a field of a form, the answer is true at once and the
        // key has no effect. An empty field is selected as a whole, the + 1 taking in its end
        // mark, and the next stroke can delete it.
        return text.start < text.end || isOfForm ||
               Select(MakeRange(field.GetBeginPos(), field.GetEndPos() + 1));
    }

    // A link becomes text. Any other field is selected, so that the next stroke deletes it.
    bool DeleteField(Range& range, bool forward) {
        // Delete comes from in front of the link and keeps the caret there, Backspace comes from
        // behind, hence !forward. DeleteFromInside passes forward as it is, because there Delete
        // stands at the end of the shown text.
        return CheckField(range, document_) == FieldType::HYPERLINK
                   ? RemoveLink(range.GetLow(), !forward)
                   : Select(range);
    }

    // Puts the caret before the text that is left, or behind it.
    bool RemoveLink(int position, bool toEnd) {
        // Has to be taken before the scope opens. When that leads to another instance of a header,
        // position still counts in the shown one and is translated into the story that is edited.
        const qro_write::Story& shown = GetStory();
        EditScope scope(session_, ActionId::REMOVE_TEXT);
        const int begin = translateInstanceOffset(shown, GetStory(), position);
        int end = 0;
        if (!removeHyperlink(session_, GetStory().GetId(), begin, &scope.GetEdit(), end))
            return false;
        Finish(scope, toEnd ? end : begin);
        // Sent after the scope is finished, so that listeners hear of it when the link has gone.
        request_.Notify(qro_ctrl::EventCode::HYPERLINK_REMOVED);
        return true;
    }

    bool Finish(EditScope& scope, int caret) {
        // The caret has to be an offset in the story being edited, since MakeRange takes the story
        // from the selection as it is now.
        selectRange(selection_, MakeRange(caret, caret));
        scope.GetOptions().toDotOrMark = true;
        scope.Finish(request_.listeners);
        return true;
    }

    const ActionRequest& request_;
    WriteDocumentSession& session_;
    qro_write::Document& document_;
    WriteSelection& selection_;
    // A copy, so it still tells where the key was pressed after something else has been selected.
    const Range focus_;
};

bool press(const ActionRequest& request, int key, bool leavesTab, bool backwards) {
    KeyStroke stroke(request);
    switch (key) {
        case ProcessSpecialKey::TAB:
            // With leavesTab set, Tab isn't used up even in tables and lists.
            return !leavesTab && stroke.Tab(backwards);
        case ProcessSpecialKey::ENTER:
            return stroke.Enter();
        case ProcessSpecialKey::DELETE:
            return stroke.Delete(true);
        case ProcessSpecialKey::BACKSPACE:
            return stroke.Delete(false);
        default:
            return false;
    }
}

}  // namespace

bool ProcessSpecialKey::Run(const ActionRequest& request, int key, bool leavesTab, bool /*unused*/,
                            bool backwards) {
    // CanBegin is asked first because a stroke may edit right away. finishSelecting is reached
    // only by a key that was used up.
    if (!EditScope::CanBegin(request.session) || !press(request, key, leavesTab, backwards))
        return false;
    finishSelecting(request);
    return true;
}

}  // namespace qro_write_ctrl
