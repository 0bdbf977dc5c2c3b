/*
 * Puts a new field where the selection is, and adds the switches at the end of an instruction. The
 * selection is first cut down to what may go, and a button around it becomes text. The nodes of
 * the field are put together in a loose paragraph, whose contents then move into the story. Words
 * of one paragraph are replaced in place, while anything else is removed before the insertion. The
 * first step that fails ends the work.
 */
#include "write/ctrl/editing/references/FieldInsertion.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "base/characters/CharacterType.h"
#include "ctrl/actions/EventCodes.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/InsertedLook.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/references/FieldRemoval.h"
#include "write/ctrl/editing/references/Hyperlinks.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/fields/EditField.h"
#include "write/ctrl/fields/FieldFactory.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TextStretch.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_write::Field;

namespace {

std::unique_ptr<Field> createField(int type) {
    std::unique_ptr<Field> field(FieldFactory::Create(type));
    // A type that the factory makes nothing for still gets a plain field that carries its number.
    return field ? std::move(field) : std::make_unique<Field>(static_cast<uint8_t>(type));
}

// What a selection has that may go. Its last mark stays.
Range findSelectedText(const EditScope& scope, const qro_write::Story& story) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_text::CompositeNode& root = *story.GetRootNode();
    Range range = *session.GetSelection().GetFocusRange();
    // In a story of 10 nodes with 4 to 10 selected, the end becomes 9, so the last node stays. If
    // node 8 is a paragraph break, the end becomes 8, and that paragraph doesn't merge with the
    // next.
    const int last = static_cast<int>(root.GetSize()) - 1;
    const int start = std::min(range.GetLow(), last);
    int end = std::min(range.GetHigh(), last);
    const Node* leaf = end > start ? root.GetChildNode(end - 1, qro_text::NODE_NONE) : nullptr;
    if (leaf && leaf->GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK)
        --end;
    range.start = start;
    range.end = end;
    if (!range.IsEmpty())
        fitDeletedRange(range, *session.GetDocument());
    return range;
}

bool removeOldText(EditScope& scope, Range& range) {
    WriteDocumentSession& session = scope.GetSession();
    // An empty range counts as removed. Comments are seen to while their text still stands.
    return range.IsEmpty() || (keepCommentsBefore(session, range, &scope.GetEdit()) &&
                               removeText(session, range, &scope.GetEdit()));
}

}  // namespace

int removeSelectedText(EditScope& scope, const qro_write::Story& story) {
    Range range = findSelectedText(scope, story);
    if (!removeOldText(scope, range))
        return -1;
    return range.GetLow();
}

bool insertField(EditScope& scope, const NewField& field) {
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    leaveComposedWord(session.GetSelection());
    const int storyId = session.GetSelection().GetFocusRange()->storyId;
    qro_write::Story* story = session.GetDocument()->GetStory(storyId);
    if (!story)
        return false;
    Range old = findSelectedText(scope, *story);
    // This may move the range towards the start, so the start is read only further down.
    if (!turnButtonIntoText(session, old, &scope.GetEdit()))
        return false;
    // A bare caret is no words: removeOldText then has nothing to do, and the field is just
    // inserted.
    const bool replacesWords = hasOnlyWords(*story, old);
    if (!replacesWords && !removeOldText(scope, old))
        return false;
    const int start = old.GetLow();
    const Node* leaf = GetNode(*story, qro_text::NODE_NONE, start, true);
    if (!leaf)
        return false;
    std::unique_ptr<qro_text::ParagraphNode> text(qro_text::NodeUtils::CreateParagraphNode(
        false, leaf->GetFormatIndex(), leaf->GetParent()->GetFormatIndex()));
    std::unique_ptr<Field> inserted = createField(field.type);
    inserted->SetMergeFormat(field.mergeFormat);
    appendField(*text, *inserted, field.instruction, field.result,
                findInsertedLook(session, *story, start));
    // The size is taken before the paragraph is moved away.
    const int length = static_cast<int>(text->GetSize());
    // Comments and bookmarks on the words are on the field then.
    const TextStretch words{start, old.GetHigh()};
    // The field goes in before the words, which then stand behind it. With words from 5 to 9 and a
    // field of 12 nodes, the letters from 17 to 21 go.
    const bool isInserted =
        replacesWords
            ? insertReplacement(session, storyId, words, std::move(text), words,
                                &scope.GetEdit()) &&
                  removeLetters(session, storyId, start + length, words.end + length,
                                &scope.GetEdit())
            : insertContentsTo(session, storyId, start, std::move(text), &scope.GetEdit());
    if (!isInserted)
        return false;
    // The field object is handed over once its nodes stand in the story.
    giveBackField(*story, std::move(inserted));
    session.GetSelection().SetCaret(storyId, start + length);
    return true;
}

void appendMergeFormat(std::u16string& instruction, bool mergeFormat) {
    // No space is put in front, so the instruction must already end with one.
    if (mergeFormat)
        instruction += u"\\* MERGEFORMAT ";
}

void appendSwitches(std::u16string& instruction, std::initializer_list<OptionalSwitch> switches) {
    for (const OptionalSwitch& item : switches) {
        if (item.isSet)
            instruction.append(u"\\").append(1, item.character).append(1, u' ');
    }
}

}  // namespace qro_write_ctrl
