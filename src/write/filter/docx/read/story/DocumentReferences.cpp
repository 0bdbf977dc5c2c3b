/*
 * Turns references to footnotes and endnotes into nodes of the open paragraph, and settles which
 * reference owns the text of the note. The first reference claims the note from the context and
 * puts it in pendingNotes_, where it waits until RegisterNotes hands it to the note manager. If a
 * run with references is taken out before that, DeleteRefRun gives their notes back to the
 * context.
 */
#include "write/filter/docx/read/story/DocumentFileHandler.h"

#include <algorithm>
#include <utility>

#include "ctrl/DocumentSession.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"

namespace qro_write_filter {

using qro_write::NodeUtils;
using qro_write::Note;
using qro_write::NoteRefNode;

void DocumentFileHandler::AddReferenceElements() {
    using Reader = DocumentFileHandler;
    elements_.Add(u"footnoteReference", &Reader::StartFootnoteReference);
    elements_.Add(u"endnoteReference", &Reader::StartEndnoteReference);
}

// Notes.

void DocumentFileHandler::StartFootnoteReference(std::u16string&, std::u16string&,
                                                 XMLAttributes& attributes) {
    AppendNoteReference(context_.footnotes, attributes);
}

void DocumentFileHandler::StartEndnoteReference(std::u16string&, std::u16string&,
                                                XMLAttributes& attributes) {
    AppendNoteReference(context_.endnotes, attributes);
}

// A note belongs to the first of its references.
void DocumentFileHandler::AppendNoteReference(const std::map<std::u16string, Note*>& notes,
                                              const XMLAttributes& attributes) {
    qro_text::ParagraphNode* paragraph = GetParagraph();
    const std::u16string* id = FindValue(attributes, u"id");
    const auto found = id ? notes.find(*id) : notes.end();
    // A reference with an unknown id, or one outside a paragraph, leaves no node behind.
    if (!paragraph || found == notes.end())
        return;
    const std::u16string* customMark = FindValue(attributes, u"customMarkFollows");
    NoteRefNode* node =
        NodeUtils::AppendFootnoteRefNode(*paragraph, nullptr, text_.state.runFormatIndex,
                                         found->second, customMark && ParseOnOffValue(*customMark));
    if (text_.frames.GetMathMode())
        node->SetUsage(qro_text::Node::USAGE_MATH);
    // With two references to one note, the first gets the note from Claim and becomes its node.
    // The second gets null, so its node only points to the note, which is told that it has more
    // marks.
    if (std::unique_ptr<Note> note = context_.Claim(*found->second)) {
        note->SetNoteRefNode(node);
        pendingNotes_.push_back(std::move(note));
    } else {
        found->second->SetHasMoreMarks(true);
    }
}

void DocumentFileHandler::RegisterNotes() {
    qro_write::NoteManager& manager = document_.GetNoteManager();
    // The exchange empties the member first, so a second call can't register a note twice. The
    // notes go over in the order of their references.
    for (auto& note : std::exchange(pendingNotes_, {})) {
        if (context_.session->IsStopRequested())
            return;
        if (note->GetNoteType() == Note::FOOTNOTE)
            manager.AddFootNote(*note.release());
        else
            manager.AddEndNote(*note.release());
    }
}

// References that go again.

void DocumentFileHandler::DeleteRefRun(qro_text::CompositeNode& removed) {
    for (int index = 0; index < removed.GetChildCount(); ++index) {
        const qro_text::Node& node = *removed.GetChildNode(index);
        switch (node.GetNodeType()) {
            case qro_text::NODE_FOOTNOTE_REF:
            case qro_text::NODE_ENDNOTE_REF:
                ForgetNoteReference(node);
                break;
            default:
                break;
        }
    }
    // The notes must let go of the nodes before this, because ForgetNoteReference finds them by
    // the address of the node.
    CommentedFileHandler::DeleteRefRun(removed);
}

void DocumentFileHandler::ForgetNoteReference(const qro_text::Node& node) {
    const auto found =
        std::find_if(pendingNotes_.begin(), pendingNotes_.end(),
                     [&](const auto& note) { return note->GetNoteRefNode() == &node; });
    if (found == pendingNotes_.end())
        return;
    GiveBack(std::move(*found));
    // The entry is null after the move and has to go at once, since the search above and
    // RegisterNotes dereference what they find in the list.
    pendingNotes_.erase(found);
}

void DocumentFileHandler::GiveBack(std::unique_ptr<Note> note) {
    note->SetNoteRefNode(nullptr);
    context_.unclaimedNotes.push_back(std::move(note));
}

}  // namespace qro_write_filter
