/*
 * Makes a clip independent of the document: marks in text already copied there are found by
 * position, given copies of what they refer to, and pointed at those copies. A position in the
 * story becomes position - start + target in the clip. The texts of notes, comments and boxes go
 * through CopyStory, which also copies the shapes they show, whose boxes lead back to CopyStory.
 * That recursion ends because a shape or box text is put into the clip before its contents are
 * followed, and is skipped when met again.
 */
#include "write/ctrl/editing/clipboard/AnchorCopy.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "drawing/model/GroupShape.h"
#include "write/ctrl/editing/clipboard/NodeIterator.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_write::Comment;
using qro_write::CommentRefNode;
using qro_write::Field;
using qro_write::NodeUtils;
using qro_write::Note;
using qro_write::NoteRefNode;
using qro_write::ShapeNode;
using qro_write::Story;

namespace {

template <typename T>
T* findLeaf(const ClipContents& clip, int position) {
    // The cast is unchecked: the position must be that of a leaf of type T, so callers derive it
    // from the place of the original mark.
    return static_cast<T*>(clip.GetContent()->GetChildNode(position, qro_text::NODE_NONE));
}

// The places of notes in the copied text of a box.
std::vector<NoteRefNode*> findNoteMarks(const Story& text) {
    std::vector<NoteRefNode*> marks;
    NodeIterator nodes(*text.GetRootNode());
    while (Node* node = nodes.Next()) {
        const int type = node->GetNodeType();
        if (type == qro_text::NODE_FOOTNOTE_REF || type == qro_text::NODE_ENDNOTE_REF)
            marks.push_back(static_cast<NoteRefNode*>(node));
    }
    return marks;
}

// A mark needs its comment. A box in the text of a note may show its number, which would pass for
// the place of the note.
bool isLeftOut(const Node& mark, const Story& original) {
    const int type = mark.GetNodeType();
    if (type == qro_text::NODE_COMMENT_REF)
        return !static_cast<const CommentRefNode&>(mark).GetComment();
    if (original.GetType() != qro_text::NODE_TEXTBOX ||
        (type != qro_text::NODE_FOOTNOTE_REF && type != qro_text::NODE_ENDNOTE_REF))
        return false;
    // Works only while the copied mark still leads to the document's note, whose place can then be
    // compared with the original text. CopyNote redirects the mark, so it has to come later.
    const Node* place = static_cast<const NoteRefNode&>(mark).GetNote()->GetNoteRefNode();
    return !place || NodeUtils::GetRootNode(*place) != original.GetRootNode();
}

// Bookmarks and comments may begin or end at the marks.
void removeMarksLeftOut(Story& story, const Story& original,
                        const std::vector<Comment*>& comments) {
    // Filled in the order of the text. The removal and the binary search below both need the
    // positions ascending.
    std::vector<int> positions;
    NodeIterator nodes(*story.GetRootNode());
    while (const Node* node = nodes.Next()) {
        if (isLeftOut(*node, original))
            positions.push_back(NodeUtils::GetAbsStart(*node));
    }
    if (positions.empty())
        return;
    std::vector<qro_text::Annotation*> annotations(comments.begin(), comments.end());
    if (const qro_write::BookmarkManager* bookmarks = story.GetBookmarkManager())
        annotations.insert(annotations.end(), bookmarks->GetBookmarks().begin(),
                           bookmarks->GetBookmarks().end());
    // Ranges are tied to nodes, and those may be about to go. So they are noted as plain offsets
    // and detached first, then made anew on the text that is left.
    std::vector<std::pair<int, int>> places;
    for (qro_text::Annotation* annotation : annotations) {
        places.emplace_back(annotation->GetRange().GetStart(), annotation->GetRange().GetEnd());
        annotation->GetRange().RemoveRange();
    }
    // From the back, so that the positions still to come stay valid.
    for (auto position = positions.rbegin(); position != positions.rend(); ++position) {
        int depth = -1;
        const std::unique_ptr<Node> removed(
            story.GetRootNode()->Extract(*position, 1, depth, nullptr));
    }
    // Subtracts the marks removed before an offset. With marks at 3 and 8, offset 5 becomes 4 and
    // 10 becomes 8; offset 3 stays 3, which is now the place of what followed the mark.
    const auto findPlace = [&positions](int offset) {
        const auto removed = std::lower_bound(positions.begin(), positions.end(), offset);
        return offset - static_cast<int>(removed - positions.begin());
    };
    for (size_t index = 0; index < annotations.size(); ++index) {
        const auto [start, end] = places[index];
        // A range without a place, with a negative start, stays open.
        if (start >= 0)
            NodeUtils::MakeNodeRange(*story.GetRootNode(), findPlace(start), findPlace(end),
                                     annotations[index]->GetRange());
    }
}

// The marks in a copied text lead nowhere from now on. Answers whether there are any.
bool forgetComments(const Story& text) {
    bool hasMarks = false;
    NodeIterator nodes(*text.GetRootNode());
    while (Node* node = nodes.Next()) {
        if (node->GetNodeType() != qro_text::NODE_COMMENT_REF)
            continue;
        // The marks belong to a copy, so the comments themselves are not touched. A null comment
        // is what isLeftOut looks for; marks that get a new comment in between survive.
        static_cast<CommentRefNode*>(node)->SetComment(nullptr);
        hasMarks = true;
    }
    return hasMarks;
}

}  // namespace

void removeComments(Story& text) {
    // All comment marks are null by now and none gets a copy, so each of them is removed. The text
    // stands for its own original.
    if (forgetComments(text))
        removeMarksLeftOut(text, text, {});
}

void setNoteOfText(const Story& text, Note* note) {
    NodeIterator nodes(*text.GetRootNode());
    while (Node* node = nodes.Next()) {
        // Takes each NoteRefNode it meets, whatever its node type, so it must be given the text of
        // that one note and no other.
        if (auto* mark = dynamic_cast<NoteRefNode*>(node))
            mark->SetNote(note);
    }
}

void AnchorCopy::Copy(int start, int length, int target) {
    // Bookmarks are not among these; CopyBookmarks takes them separately.
    CopyFields(start, length, target);
    CopyNotes(start, length, target);
    CopyComments(start, length, target);
    CopyShapes(start, length, target);
}

void AnchorCopy::CopyFields(int start, int length, int target) {
    const auto fields = story_.GetFieldManager().FindInvalidFields(start, length);
    if (!fields)
        return;
    for (const Field* field : *fields) {
        std::unique_ptr<Field> copy(field->Clone());
        // A field may reach beyond the stretch. A mark outside it gives null, and the copy goes
        // without it: with start 10, length 5 and target 0, a mark at 12 is found at 2, one at 15
        // is not.
        const auto findMark = [&](int position) -> Node* {
            if (position < start || position >= start + length)
                return nullptr;
            auto* mark = findLeaf<qro_write::FieldNode>(clip_, position - start + target);
            // The copied mark still leads to the document's field until this is set.
            mark->SetField(copy.get());
            return mark;
        };
        copy->SetBeginNode(findMark(field->GetBeginPos()));
        copy->SetSeparatorNode(findMark(field->GetSeparatorPos()));
        copy->SetEndNode(findMark(field->GetEndPos()));
        clip_.GetFields().push_back(std::move(copy));
    }
}

void AnchorCopy::CopyNotes(int start, int length, int target) {
    const qro_write::NoteManager& manager = document_.GetNoteManager();
    const Node& root = *story_.GetRootNode();
    for (const auto& notes :
         {manager.FindFootNotes(root, start, length), manager.FindEndNotes(root, start, length)}) {
        // The manager may answer null instead of an empty list.
        for (const Note* note : notes ? *notes : qro_write::NoteManager::NoteList())
            CopyNote(*findLeaf<NoteRefNode>(clip_, note->GetPos() - start + target));
    }
}

void AnchorCopy::CopyNote(NoteRefNode& mark) {
    // Taken before SetNote below, after which the mark no longer leads to the document's note.
    const Note& note = *mark.GetNote();
    std::unique_ptr<Story> text = CopyStory(note.GetId());
    auto* copy = new Note(note.GetId(), note.GetNoteType());
    copy->SetNoteRefNode(&mark);
    mark.SetNote(copy);
    if (text)
        setNoteOfText(*text, copy);
    // The clip takes over the note and its text, which is null if the document has no such story.
    if (note.GetNoteType() == Note::FOOTNOTE)
        clip_.PutFootnote(copy, text.release());
    else
        clip_.PutEndnote(copy, text.release());
}

void AnchorCopy::CopyComments(int start, int length, int target) {
    const auto comments =
        document_.GetCommentManager().FindComments(*story_.GetRootNode(), start, length);
    if (!comments)
        return;
    for (const Comment* comment : *comments) {
        Comment* copy = CopyComment(
            *comment, *findLeaf<CommentRefNode>(clip_, comment->GetPos() - start + target));
        // A comment is found by its mark, so its range may begin before the stretch; then the copy
        // keeps the mark but no range. An end beyond the stretch is cut off: with start 10, length
        // 20 and target 0, the range 25 to 40 becomes 15 to 20, while 5 to 15 is dropped.
        const int first = comment->GetRange().GetStart();
        const int last = std::min(comment->GetRange().GetEnd(), start + length);
        if (first >= start && first < last)
            NodeUtils::MakeNodeRange(*clip_.GetContent(), first - start + target,
                                     last - start + target, copy->GetRange());
    }
}

Comment* AnchorCopy::CopyComment(const Comment& comment, CommentRefNode& mark) {
    auto* copy = new Comment(comment.GetId());
    copy->CopyOrigin(comment);
    copy->SetReferenceNode(&mark);
    mark.SetComment(copy);
    // The id of a comment is also that of the story with its text.
    clip_.PutComment(copy, CopyStory(comment.GetId()).release());
    return copy;
}

// Files keep no comments on other ones.
std::vector<Comment*> AnchorCopy::CopyCommentsOn(const Story& original, const Story& copy) {
    // In the text of a comment the marks are forgotten and nothing is copied, so CopyStory then
    // removes them all.
    if (!forgetComments(copy) || original.GetType() == qro_text::NODE_COMMENT_STORY)
        return {};
    qro_text::CompositeNode& root = *copy.GetRootNode();
    const auto comments = document_.GetCommentManager().FindComments(
        *original.GetRootNode(), 0, static_cast<int>(root.GetSize()));
    std::vector<Comment*> copies;
    for (const Comment* comment : comments ? *comments : qro_write::CommentManager::List()) {
        // Positions in the original hold for the copy only as long as no mark has been removed
        // from it, so this must precede removeMarksLeftOut.
        auto* mark = root.GetChildNode(comment->GetPos(), qro_text::NODE_NONE);
        copies.push_back(CopyComment(*comment, static_cast<CommentRefNode&>(*mark)));
        NodeUtils::MakeNodeRange(root, comment->GetRange().GetStart(), comment->GetRange().GetEnd(),
                                 copies.back()->GetRange());
    }
    return copies;
}

void AnchorCopy::CopyBookmarks(int start, int length, int target) {
    const qro_write::BookmarkManager* manager = story_.GetBookmarkManager();
    if (!manager)
        return;
    const int end = start + length;
    for (const qro_write::Bookmark* bookmark : manager->GetBookmarks()) {
        const qro_text::NodeRange& range = bookmark->GetRange();
        // Cuts the bookmark to the stretch. With start 10 and length 10, one from 5 to 12 is
        // copied as 10 to 12. An empty one at 15 is copied too, but not one at 20, which belongs
        // to what follows.
        const int first = std::max(range.GetStart(), start);
        const int last = std::min(range.GetEnd(), end);
        // Links to headings lead to places without text.
        const bool isPlace = range.GetStart() == range.GetEnd() && first == last && first < end;
        // A bookmark with kept data is copied whole or not at all.
        const bool isWhole = range.GetStart() >= start && range.GetEnd() <= end;
        if ((first >= last && !isPlace) || (bookmark->GetKept() && !isWhole))
            continue;
        auto copy = std::make_unique<qro_write::Bookmark>(bookmark->GetName());
        *copy = *bookmark;
        NodeUtils::MakeNodeRange(*clip_.GetContent(), first - start + target, last - start + target,
                                 copy->GetRange());
        clip_.AddBookmark(std::move(copy));
    }
}

void AnchorCopy::CopyShapes(int start, int length, int target) {
    const auto nodes = story_.FindShapeNodes(start, length);
    if (!nodes)
        return;
    for (const ShapeNode* node : *nodes) {
        // The node is listed even if CopyShape adds nothing, since pasting goes by this list.
        clip_.GetShapeNodes().push_back(
            findLeaf<ShapeNode>(clip_, NodeUtils::GetAbsStart(*node) - start + target));
        CopyShape(node->GetShapeId());
    }
}

void AnchorCopy::CopyShape(int shapeId) {
    const qro_drawing::Shape* shape =
        GetDrawingContainer(document_, story_.GetId())->FindShape(shapeId);
    // A shape within a group comes with the clone of its outermost group, and one that is already
    // in the clip is not copied twice.
    if (!shape || shape->GetParent() || clip_.GetShape(shapeId))
        return;
    clip_.PutShape(shapeId, shape->Clone());
    CopyTextBoxes(*shape);
}

void AnchorCopy::CopyTextBoxes(const qro_drawing::Shape& shape) {
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        // Stories are put under the id of the single shape that shows them, not that of the group;
        // pasting looks them up the same way.
        for (int index = 0; index < group->GetChildCount(); ++index)
            CopyTextBoxes(*group->GetChild(index));
        return;
    }
    const auto* textBox = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
    if (textBox && textBox->GetStoryId() >= 0)
        CopyTextBox(shape.GetShapeId(), textBox->GetStoryId());
}

void AnchorCopy::CopyTextBox(int shapeId, int storyId) {
    std::unique_ptr<Story> text = clip_.GetTextboxStory(shapeId) ? nullptr : CopyStory(storyId);
    // The clip owns the text only if it accepts it. Until then the unique_ptr does, and deletes a
    // text that was refused.
    if (!text || !clip_.PutTextboxStory(shapeId, text.get()))
        return;
    // The note marks left in the box are real places of notes, as CopyStory has removed those that
    // merely show a number.
    for (NoteRefNode* mark : findNoteMarks(*text.release()))
        CopyNote(*mark);
}

std::unique_ptr<Story> AnchorCopy::CopyStory(int storyId) {
    const Story* story = document_.GetStory(storyId);
    if (!story)
        return nullptr;
    std::unique_ptr<Story> copy(story->Clone());
    // The argument is evaluated first: comments are copied and their marks set, then the marks
    // still without one are removed, and the ranges of the new comments move along.
    removeMarksLeftOut(*copy, *story, CopyCommentsOn(*story, *copy));
    for (const ShapeNode* node : copy->GetShapeNodeList())
        CopyShape(node->GetShapeId());
    return copy;
}

}  // namespace qro_write_ctrl
