/*
 * Reads the texts of footnotes and endnotes into stories of their own, and holds each note until
 * its reference turns up in the main text. Read must therefore come before the main text is built.
 * AppendReference then moves the note from this object to the document's note manager. Two maps
 * serve this: one owns the waiting notes by position, the other only points to notes by story, so
 * that the mark inside a note finds its note.
 */
#include "write/filter/doc/read/DocNotes.h"

#include <algorithm>
#include <utility>

#include "text/nodes/NodeType.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/DocStoryReader.h"
#include "write/filter/doc/read/PositionTable.h"
#include "write/filter/doc/read/TextRange.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"

namespace qro_write_filter {

using qro_write::Note;

// Notes whose references have no place in the document stay out of it, but the marks in their own
// texts still name them.
DocNotes::~DocNotes() {
    // Only notes that are still waiting are left here, as AppendReference takes out those it
    // places.
    for (auto& [position, reference] : references_)
        document_.Keep(std::move(reference.note));
}

bool DocNotes::Read(DocImportContext& context) {
    return Read(context, Note::FOOTNOTE) && Read(context, Note::ENDNOTE);
}

bool DocNotes::Read(DocImportContext& context, Note::TYPE type) {
    const bool isFootnote = type == Note::FOOTNOTE;
    const DocReader& reader = context.reader;
    const int64_t mainLength = reader.GetFIB().GetTextLength();
    const PositionTable references(
        reader.ReadTable(isFootnote ? FIB::PLCFFND_REF : FIB::PLCFEND_REF), sizeof(int16_t));
    const std::vector<TextRange> texts =
        isFootnote ? TextRange::ReadAll(reader, FIB::PLCFFND_TXT, FIB::FOOTNOTES)
                   : TextRange::ReadAll(reader, FIB::PLCFEND_TXT, FIB::ENDNOTES);

    // Reference and text belong together by index, so whichever table is longer has its surplus
    // ignored.
    for (size_t index = 0; index < std::min(references.GetCount(), texts.size()); ++index) {
        const int position = references.GetPosition(index);
        // The first note at a position stays. Replacing it would delete a note that notes_ still
        // points to.
        if (position >= mainLength || references_.contains(position))
            continue;
        const int storyType =
            isFootnote ? qro_text::NODE_FOOTNOTE_STORY : qro_text::NODE_ENDNOTE_STORY;
        qro_write::Story& story = StoryBuilder::AddStory(document_, storyType);
        auto note = std::make_unique<Note>(story.GetId(), type);
        // This has to be set before the text is read below, since the note's own mark in that text
        // is looked up here.
        notes_[story.GetId()] = note.get();
        // A record of 0 means that the note has a custom mark; other values mean an automatic one.
        const bool customMark = references.GetRecord(index).ReadInt16() == 0;
        references_[position] = {std::move(note), customMark};
        if (!DocStoryReader(context, story).Read(texts[index].start, texts[index].end))
            return false;
    }
    return true;
}

bool DocNotes::AppendReference(StoryBuilder& story, int position, int runFormat) {
    const auto append = [&](Note& note, bool customMark) {
        return qro_write::NodeUtils::AppendFootnoteRefNode(story.GetParagraph(), nullptr, runFormat,
                                                           &note, customMark);
    };
    // Inside a note the story alone decides, and the position isn't used. This mark isn't set as
    // the note's reference node, which is the one in the main text.
    if (const auto own = notes_.find(story.GetStory().GetId()); own != notes_.end()) {
        append(*own->second, false);
        return true;
    }
    // Taking the entry out means that a second call for the same position finds nothing, and that
    // the destructor doesn't hand the note over again.
    const auto found = references_.extract(position);
    if (!found)
        return false;
    Reference& reference = found.mapped();
    // The node is made while the entry still owns the note; release() below gives that up.
    reference.note->SetNoteRefNode(append(*reference.note, reference.customMark));
    qro_write::NoteManager& manager = document_.GetNoteManager();
    if (reference.note->GetNoteType() == Note::FOOTNOTE)
        manager.AddFootNote(*reference.note.release());
    else
        manager.AddEndNote(*reference.note.release());
    return true;
}

int DocNotes::FindCustomMark(int start, int end) const {
    // Covers start up to but without end, so start must not be greater than end. With waiting
    // notes at 12 and 15, of which only the second has a custom mark, a search from 10 to 20
    // answers 15, and one from 10 to 15 answers 15 as the end.
    const auto found = std::find_if(references_.lower_bound(start), references_.lower_bound(end),
                                    [](const auto& entry) { return entry.second.customMark; });
    return found != references_.lower_bound(end) ? found->first : end;
}

}  // namespace qro_write_filter
