/*
 * Keeps the marks inside notes, and those of comments, right when text is copied and pasted.
 * partNoteMarks takes the marks in a copied note text away from their note and gives them one with
 * the id NO_NOTE. After pasting, settleMarks finds them in the clip by that id: one may become the
 * mark of the note that it was pasted into, and the others are removed from the story.
 */
#include "write/ctrl/editing/clipboard/NoteMarks.h"

#include <algorithm>
#include <vector>

#include "write/ctrl/editing/clipboard/ClipContents.h"
#include "write/ctrl/editing/clipboard/NodeIterator.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"

namespace qro_write_ctrl {

using qro_write::Note;
using qro_write::NoteRefNode;

namespace {

constexpr int NO_NOTE = -1;

// Copied marks may outlive their note, in the clipboard as well as in the history.
Note* getNoNote(int noteType) {
    // Static, so that marks can point to them for as long as the program runs. There is one for
    // each type, because a mark without its note still has to tell which type it had.
    static Note footnote(NO_NOTE, Note::FOOTNOTE);
    static Note endnote(NO_NOTE, Note::ENDNOTE);
    return noteType == Note::FOOTNOTE ? &footnote : &endnote;
}

// Those that lead to a note with the id, which is that of its text.
std::vector<NoteRefNode*> findMarks(const qro_text::CompositeNode& text, int id) {
    std::vector<NoteRefNode*> marks;
    NodeIterator nodes(text);
    while (qro_text::Node* node = nodes.Next()) {
        const int type = node->GetNodeType();
        if (type != qro_text::NODE_FOOTNOTE_REF && type != qro_text::NODE_ENDNOTE_REF)
            continue;
        auto* mark = static_cast<NoteRefNode*>(node);
        if (mark->GetNote()->GetId() == id)
            marks.push_back(mark);
    }
    return marks;
}

// The note whose text a story is; null for other stories.
Note* findNote(const qro_write::Document& document, const qro_write::Story& story) {
    const qro_write::NoteManager& notes = document.GetNoteManager();
    switch (story.GetType()) {
        case qro_text::NODE_FOOTNOTE_STORY:
            return notes.GetFootNote(story.GetId());
        case qro_text::NODE_ENDNOTE_STORY:
            return notes.GetEndNote(story.GetId());
        default:
            return nullptr;
    }
}

// Files keep none in headers, nor in other comments. Other programs can't open those with some in
// notes.
bool canHaveComments(const qro_write::Story& story) {
    return story.GetType() == qro_text::NODE_BODY || story.GetType() == qro_text::NODE_TEXTBOX;
}

}  // namespace

void partNoteMarks(const qro_write::Story& story, const qro_text::CompositeNode& copy) {
    const int type = story.GetType();
    if (type != qro_text::NODE_FOOTNOTE_STORY && type != qro_text::NODE_ENDNOTE_STORY)
        return;
    // The type is read from the old note before the mark loses it.
    for (NoteRefNode* mark : findMarks(copy, story.GetId()))
        mark->SetNote(getNoNote(mark->GetNote()->GetNoteType()));
}

int settleMarks(WriteDocumentSession& session, const ClipContents& clip,
                const qro_write::Story& story, int start, qro_ctrl::CompoundEdit* edit) {
    std::vector<int> positions;
    // Needs the content to be in the story already, beginning at start: a mark at 3 in the clip is
    // at 23 when start is 20.
    for (const NoteRefNode* mark : findMarks(*clip.GetContent(), NO_NOTE))
        positions.push_back(start + qro_text::NodeUtils::GetAbsStart(*mark));
    Note* note = findNote(*session.GetDocument(), story);
    // The note's own mark was replaced by the paste if no mark in its text leads to it any more;
    // pasted ones don't count, as they have NO_NOTE. With marks at 5 and 9, the one at 5 becomes
    // the note's and only 9 is removed.
    if (note && !positions.empty() && findMarks(*story.GetRootNode(), note->GetId()).empty()) {
        static_cast<NoteRefNode*>(GetNode(story, qro_text::NODE_NONE, positions.front(), true))
            ->SetNote(note);
        positions.erase(positions.begin());
    }
    if (!canHaveComments(story)) {
        for (const auto& [comment, text] : clip.GetComments()) {
            const qro_text::Node& mark = *comment->GetReferenceNode();
            // Comments on text in other stories of the clip, such as that of a shape, have
            // positions that don't count from start.
            if (qro_text::NodeUtils::GetRootNode(mark) == clip.GetContent())
                positions.push_back(start + comment->GetPos());
        }
        // The positions of comments were added behind those of the notes, but the removal below
        // relies on ascending order.
        std::ranges::sort(positions);
    }
    // From the end to the front, so that the positions still to come stay right: removing 5 first
    // would move the mark at 9 to 8.
    for (auto position = positions.rbegin(); position != positions.rend(); ++position)
        RemoveNodes(session, story.GetId(), *position, 1, edit);
    // Tells the caller by how many positions the pasted text became shorter.
    return static_cast<int>(positions.size());
}

}  // namespace qro_write_ctrl
