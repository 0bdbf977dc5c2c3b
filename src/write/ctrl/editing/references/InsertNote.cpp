/*
 * Creates a footnote or endnote, which consists of a mark in the body, a story with the note's
 * text, and a Note that ties them together by one id. The place is found from the kind of
 * selection and checked first; nothing is changed before that. The mark goes into the document
 * next, then the story is added, and at last the NoteManager takes the note over and updates the
 * notes. The caret ends up in the new text.
 */
#include "write/ctrl/editing/references/InsertNote.h"

#include <memory>

#include "ctrl/actions/EventCodes.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/InsertedLook.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/references/FieldRemoval.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/readers/ParagraphFormatReader.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/resolvers/ParagraphDirection.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::ParagraphNode;
using qro_write::NodeUtils;
using qro_write::Note;

namespace {

// -1 for a selection that has no place for a mark.
int findMarkPosition(const WriteSelection& selection, const qro_write::Story& story) {
    const Range& focus = *selection.GetFocusRange();
    switch (selection.GetType()) {
        case WriteSelection::TEXT:
            return focus.GetHigh() - CheckEOR(*story.GetRootNode(), focus.GetHigh());
        case WriteSelection::SHAPES:
            return focus.GetLow() + 1;
        case WriteSelection::TABLE:
        case WriteSelection::ROWS:
            return focus.GetHigh() - 2;
        case WriteSelection::CELLS:
            return focus.GetHigh() - 1;
        default:
            return -1;
    }
}

// Notes have none, nor have headers, comments and text boxes: other programs can't open such files.
bool canHaveNotes(const qro_text::Node& place) {
    return NodeUtils::GetRootNode(place)->GetNodeType() == qro_text::NODE_BODY;
}

// Works on a copy, as a registered format can be shared by other text, and returns the index of
// the result. A negative index starts from a default format.
int registerRaisedFormat(const qro_write::FormatManager& formats, int index) {
    constexpr uint8_t SUPERSCRIPT = 1;
    qro_text::RunFormat format;
    if (index >= 0)
        format = *formats.GetRunFormats().Get(index);
    format.SetVertAlign(SUPERSCRIPT);
    return formats.GetRunFormats().Register(format);
}

qro_write::NoteRefNode* appendMark(ParagraphNode& paragraph, Note& note, int runFormat) {
    return note.GetNoteType() == Note::FOOTNOTE
               ? NodeUtils::AppendFootnoteRefNode(paragraph, nullptr, runFormat, &note, false)
               : NodeUtils::AppendEndnoteRefNode(paragraph, nullptr, runFormat, &note, false);
}

// That of the other notes, where the document has a style for them.
int registerTextFormat(const qro_write::Document& document, int noteType) {
    const int style = document.GetStyleManager().FindStyleByName(
        noteType == Note::FOOTNOTE ? u"footnote text" : u"endnote text", true);
    if (style < 0)
        return -1;
    qro_text::ParagraphFormat format;
    format.SetStyleIndex(static_cast<int16_t>(style));
    return document.GetFormatManager().GetParagraphFormats().Register(format);
}

// The text begins with the number of the note.
void addNoteStory(qro_write::Document& document, Note& note, bool rightToLeft) {
    const qro_write::FormatManager& formats = document.GetFormatManager();
    auto story = std::make_unique<qro_write::Story>(
        note.GetId(), note.GetNoteType() == Note::FOOTNOTE ? qro_text::NODE_FOOTNOTE_STORY
                                                           : qro_text::NODE_ENDNOTE_STORY);
    story->SetOwnerStory(document.GetMainStory());
    ParagraphNode* paragraph = NodeUtils::CreateParagraphNode(
        false, -1,
        qro_write_filter::chooseDirection(
            document, registerTextFormat(document, note.GetNoteType()), rightToLeft));
    story->GetRootNode()->AppendChildNode(paragraph);
    // The note doesn't remember this mark; its NoteRefNode is the one in the body.
    appendMark(*paragraph, note, registerRaisedFormat(formats, -1));
    const int plain = formats.GetRunFormats().Register(qro_text::RunFormat());
    NodeUtils::AppendTextNode(*paragraph, u" ", nullptr, plain);
    NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, 0);
    document.AddStory(story.release());
}

}  // namespace

bool insertNote(EditScope& scope, int noteType) {
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    qro_write::Document& document = *session.GetDocument();
    WriteSelection& selection = session.GetSelection();
    const qro_write::Story* story = document.GetStory(selection.GetFocusRange()->storyId);
    if (!story)
        return false;
    int position = findMarkPosition(selection, *story);
    const qro_text::Node* leaf =
        position >= 0 ? GetNode(*story, qro_text::NODE_NONE, position, true) : nullptr;
    if (!leaf || !canHaveNotes(*leaf))
        return false;
    Range place = *selection.GetFocusRange();
    place.start = place.end = position;
    // This step may change the text and the range, so position and leaf are both read again below.
    if (!turnButtonIntoText(session, place, &scope.GetEdit()))
        return false;
    position = place.start;
    leaf = GetNode(*story, qro_text::NODE_NONE, position, true);
    // Read from the paragraph around the mark, so that the note's text runs in the same direction.
    ParagraphFormatReader reader(document, story->GetId(), false);
    const bool rightToLeft = reader.Init(position) && reader.GetParagraphResolver().IsBidi();
    auto note = std::make_unique<Note>(document.IncreaseLastStoryId(), noteType);
    // The paragraph is a mere carrier for the mark and borrows the format of the one at the
    // position.
    std::unique_ptr<ParagraphNode> mark(
        NodeUtils::CreateParagraphNode(false, -1, leaf->GetParent()->GetFormatIndex()));
    // The mark keeps the look that inserted text would have here and is only raised.
    const int look = findInsertedLook(session, *story, position);
    note->SetNoteRefNode(
        appendMark(*mark, *note, registerRaisedFormat(document.GetFormatManager(), look)));
    // On failure the note is still owned here and goes away with the function; neither story nor
    // manager knows of it yet.
    if (!insertContentsTo(session, story->GetId(), position, std::move(mark), &scope.GetEdit()))
        return false;

    // Kept apart, since note is empty once it has been released to the manager.
    const int noteId = note->GetId();
    addNoteStory(document, *note, rightToLeft);
    ParagraphNumberingHandler(session).Register(noteId, 0, 0);
    qro_write::NoteManager& notes = document.GetNoteManager();
    if (noteType == Note::FOOTNOTE)
        notes.AddFootNote(*note.release());
    else
        notes.AddEndNote(*note.release());
    notes.UpdateNotes();
    // The number's mark and the blank take one position each, 0 and 1, so typing starts at 2.
    constexpr int BEHIND_NUMBER = 2;
    selection.SetCaret(noteId, BEHIND_NUMBER);
    return true;
}

}  // namespace qro_write_ctrl
