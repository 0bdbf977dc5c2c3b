/*
 * Turns footnote or endnote elements into stories, with a note that points at its story by id. The
 * start of an element opens the story and makes the note; the end closes the story, enters the
 * note in the context's map under its id and hands over ownership. One class serves both kinds:
 * the note type given to the constructor picks the element names, the story type and the map.
 */
#include "write/filter/docx/read/story/NoteFileHandlers.h"

#include <utility>

#include "base/environment/CleanUp.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_filter {

using qro_write::Note;

namespace {

// Types of notes that hold the line above the notes and no text.
enum SEPARATOR_TYPE : int { SEPARATOR = 1, CONTINUATION_SEPARATOR = 2 };

}  // namespace

NoteFileHandler::NoteFileHandler(int noteType, qro_base::ZipFile& package,
                                 qro_xml::XMLSource& source, RelationshipMap* relationships,
                                 qro_write::Document& document, DocxFilterContext& context)
    : CommentedFileHandler(package, source, relationships, document, context),
      noteType_(noteType),
      storyType_(noteType == Note::FOOTNOTE ? qro_text::NODE_FOOTNOTE_STORY
                                            : qro_text::NODE_ENDNOTE_STORY) {
    const bool footnotes = noteType == Note::FOOTNOTE;
    elements_.Add(footnotes ? u"footnote" : u"endnote", &NoteFileHandler::StartNote,
                  &NoteFileHandler::EndNote);
    elements_.Add(footnotes ? u"footnoteRef" : u"endnoteRef", &NoteFileHandler::StartNoteRef);
}

// The mark in a text that ended early still names its note.
NoteFileHandler::~NoteFileHandler() {
    const qro_base::CleanUp cleanUp;
    // EndNote moves the note out when it completes, so one that is still here belongs to an
    // element whose end was not handled.
    if (note_)
        context_.unclaimedNotes.push_back(std::move(note_));
}

void NoteFileHandler::StartNote(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = FindValue(attributes, u"type")) {
        const int type = context_.valueImporter.GetFtnEdnType(*value);
        // Decided before a story is opened, so a separator leaves neither a story nor a note
        // behind.
        if (type == SEPARATOR || type == CONTINUATION_SEPARATOR) {
            elements_.Skip();
            return;
        }
    }
    // There is room for one note at a time. Replacing it would free a note that a mark in its text
    // may already point to.
    if (note_)
        return;
    const std::u16string* id = FindValue(attributes, u"id");
    // Assigned in both cases, or a note without an id would take over the id of the one before.
    noteId_ = id ? std::optional(*id) : std::nullopt;
    note_ = std::make_unique<Note>(OpenStory(storyType_).GetId(), noteType_);
}

void NoteFileHandler::EndNote(std::u16string&, std::u16string&) {
    if (!note_ || !CloseStory(storyType_))
        return;
    RegisterComments();
    auto& notes = noteType_ == Note::FOOTNOTE ? context_.footnotes : context_.endnotes;
    // The map gets a plain pointer and the list below becomes the owner, so this has to come
    // before the move. A note without an id is kept in the list but can't be looked up.
    if (noteId_)
        notes[*noteId_] = note_.get();
    context_.unclaimedNotes.push_back(std::move(note_));
}

void NoteFileHandler::StartNoteRef(std::u16string&, std::u16string&, XMLAttributes&) {
    qro_text::ParagraphNode* paragraph = GetParagraph();
    // The mark stores a pointer to the note being read, so outside a note there is nothing to
    // write.
    if (paragraph && note_) {
        qro_write::NodeUtils::AppendFootnoteRefNode(*paragraph, nullptr, text_.state.runFormatIndex,
                                                    note_.get(), false);
    }
}

FootNotesFileHandler::FootNotesFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                                           RelationshipMap* relationships,
                                           qro_write::Document& document,
                                           DocxFilterContext& context)
    : NoteFileHandler(Note::FOOTNOTE, package, source, relationships, document, context) {}

EndNotesFileHandler::EndNotesFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                                         RelationshipMap* relationships,
                                         qro_write::Document& document, DocxFilterContext& context)
    : NoteFileHandler(Note::ENDNOTE, package, source, relationships, document, context) {}

}  // namespace qro_write_filter
