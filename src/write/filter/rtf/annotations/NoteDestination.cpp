/*
 * Puts a note's reference into the outer paragraph and sends the text of the group into a story of
 * its own. The constructor makes a footnote, which MakeEndnote can still turn into an endnote
 * while its story is empty. Whether the reference is numbered depends on the noteNumberFormat that
 * the outer story holds; without it the mark is taken from the text, and OnEnd, back in the outer
 * story, moves the reference in front of that mark. Comments collected meanwhile get their
 * references last.
 */
#include "write/filter/rtf/annotations/NoteDestination.h"

#include <optional>
#include <string>
#include <utility>

#include "text/nodes/NodeType.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"

namespace qro_write_filter {

using qro_write::Note;

namespace {

bool IsReference(const qro_text::Node& node, const Note* note) {
    const int type = node.GetNodeType();
    return note && (type == qro_text::NODE_FOOTNOTE_REF || type == qro_text::NODE_ENDNOTE_REF) &&
           static_cast<const qro_write::NoteRefNode&>(node).GetNote() == note;
}

}  // namespace

std::unique_ptr<Destination> NoteDestination::Make(RTFContext& context, const ControlWord&) {
    return context.IsInBodyText() ? std::make_unique<NoteDestination>(context) : nullptr;
}

NoteDestination::NoteDestination(RTFContext& context) : StoryDestination(context) {
    RTFStory& outer = context.GetStory();
    outer.BeginContent(context);
    // Taken out of the story, so that the next note doesn't use the same format again.
    const std::optional<int> numberFormat = std::exchange(outer.noteNumberFormat, std::nullopt);
    const int format = numberFormat.value_or(context.GetFormats().GetRunFormat(context.GetState()));

    auto note = std::make_unique<Note>(OpenStory(qro_text::NODE_FOOTNOTE_STORY), Note::FOOTNOTE);
    note_ = note.get();
    context.GetDocument().GetNoteManager().AddFootNote(*note.release());
    note_->SetNoteRefNode(qro_write::NodeUtils::AppendFootnoteRefNode(
        outer.builder.GetParagraph(), nullptr, format, note_, !numberFormat));
    BeginText();
}

// A number in front of all formats looks like the mark in the text.
void NoteDestination::BeginText() {
    GetContext().GetStory().note = note_;
    GetContext().GetStory().noteNumberFormat = note_->GetNoteRefNode()->GetFormatIndex();
}

int NoteDestination::OpenStory(int type) {
    qro_write::Story& story = StoryBuilder::AddStory(GetContext().GetDocument(), type);
    GetContext().OpenStory(story);
    return story.GetId();
}

void NoteDestination::OnWord(const ControlWord& word) {
    RTFStory& story = GetContext().GetStory();
    if (word.word == RTFWord::FTNALT) {
        if (!story.builder.IsParagraphOpen() &&
            story.builder.GetStory().GetRootNode()->GetSize() == 0)
            MakeEndnote();
        return;
    }
    // Any other word that gets here drops the format that BeginText left.
    if (word.word != RTFWord::CHFTN)
        story.noteNumberFormat.reset();
    StoryDestination::OnWord(word);
}

// The empty story of the footnote goes.
void NoteDestination::MakeEndnote() {
    if (note_->GetNoteType() == Note::ENDNOTE)
        return;
    RTFContext& context = GetContext();
    qro_write::Document& document = context.GetDocument();
    // The context must leave the story before it is deleted; the note's id is still that of this
    // story.
    context.CloseStory();
    document.DeleteStory(note_->GetId());

    document.GetNoteManager().RemoveFootNote(*note_);
    // Holds the note between the two managers; AddEndNote gets it below.
    std::unique_ptr<Note> note(note_);
    note->SetNoteType(Note::ENDNOTE);
    document.GetNoteManager().AddEndNote(*note.release());
    note_->SetId(OpenStory(qro_text::NODE_ENDNOTE_STORY));
    BeginText();
}

void NoteDestination::OnEnd() {
    GetContext().CloseStory();
    // Before the comment marks, as PutBeforeMark expects the reference to be the last child.
    if (note_->GetNoteRefNode()->GetCustomMark())
        PutBeforeMark();
    AddCommentMarks();
}

void NoteDestination::AddCommentMarks() {
    const int format = note_->GetNoteRefNode()->GetFormatIndex();
    for (qro_write::Comment* comment : comments_) {
        comment->SetReferenceNode(qro_write::NodeUtils::AppendCommentRefNode(
            GetContext().GetStory().builder.GetParagraph(), nullptr, format, comment));
    }
}

void NoteDestination::PutBeforeMark() {
    constexpr int LONGEST_MARK = 10;
    RTFStory& story = GetContext().GetStory();
    qro_text::ParagraphNode& paragraph = story.builder.GetParagraph();
    // The last child is the reference, the one before it may hold the mark: with the texts "word"
    // and "*" and the reference, the count is 3 and index 1 is the "*".
    const int index = paragraph.GetChildCount() - 2;
    const qro_text::Node* mark = index >= 0 ? paragraph.GetChildNode(index) : nullptr;
    if (!mark || mark->GetNodeType() != qro_text::NODE_TEXT)
        return;

    const int end = mark->GetStart() + static_cast<int>(mark->GetSize());
    int start = mark->GetStart();
    // The mark of the note before may share this text node. With "a b" behind its reference and
    // ownMarkLength 1, start passes the "a", then the blank, and "b" is left.
    if (index > 0 && IsReference(*paragraph.GetChildNode(index - 1), story.markedNote))
        start += story.ownMarkLength;
    while (start < end && paragraph.GetText().At(start) == u' ')
        ++start;
    if (start >= end || end - start > LONGEST_MARK)
        return;
    std::u16string text(end - start, u'\0');
    paragraph.GetText().CopyTo(start, end - start, text.data());
    // A blank inside means ordinary words, not a mark.
    if (text.find(u' ') != std::u16string::npos)
        return;
    // Both formats are read before Extract takes the nodes out of the paragraph.
    const int markFormat = mark->GetFormatIndex();
    const int referenceFormat = note_->GetNoteRefNode()->GetFormatIndex();
    int depth = 0;
    // One more than the text, for the reference behind it.
    const std::unique_ptr<qro_text::ParagraphNode> removed(
        paragraph.Extract(start, static_cast<int>(text.size()) + 1, depth, nullptr));
    note_->SetNoteRefNode(qro_write::NodeUtils::AppendFootnoteRefNode(
        paragraph, nullptr, referenceFormat, note_, true));
    story.builder.AppendText(text, markFormat);
    story.markedNote = note_;
    story.ownMarkLength = end - start;
}

}  // namespace qro_write_filter
