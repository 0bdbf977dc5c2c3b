/*
 * Keeps copied content together with the shapes, text box texts, notes, fields, comments,
 * bookmarks and headers that belong to it. Positions count from the start of the content, while
 * marks in text boxes and notes stand under roots of their own, so the code compares roots before
 * it compares positions. Subclip cuts out a part with new content and new records that lead to its
 * marks, but shares shapes and texts with this clip, which therefore has to outlive it.
 * PartLinkedTextBoxes instead changes the clip in place.
 */
#include "write/ctrl/editing/clipboard/ClipContents.h"

#include <algorithm>

#include "drawing/model/GroupShape.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/story/LinkedTextBoxes.h"
#include "write/ctrl/story/Range.h"
#include "write/model/Story.h"
#include "write/model/annotations/Bookmark.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_text::Node;
using qro_write::Comment;
using qro_write::Field;
using qro_write::FieldNode;
using qro_write::NodeUtils;
using qro_write::Note;
using qro_write::ShapeNode;
using qro_write::Story;

namespace {

// The cast isn't checked, so the caller has to know what kind of leaf stands at the position. The
// content must be set.
template <typename T>
T* findLeaf(const ClipContents& clip, int position) {
    return static_cast<T*>(clip.GetContent()->GetChildNode(position, qro_text::NODE_NONE));
}

// The shape itself, or those in the group.
template <typename Visit>
void visitShapes(const Shape& shape, Visit visit) {
    const qro_drawing::GroupShape* group = shape.AsGroupShape();
    if (!group)
        visit(shape);
    for (int index = 0; group && index < group->GetChildCount(); ++index)
        visitShapes(*group->GetChild(index), visit);
}

}  // namespace

// The old parent keeps its list during the loop, which is why the index can simply rise. Emptying
// it afterwards leaves each child with one parent.
void moveChildren(qro_text::CompositeNode& from, qro_text::CompositeNode& to) {
    for (int index = 0; index < from.GetChildCount(); ++index)
        to.AppendChildNode(from.GetChildNode(index));
    from.EmptyChildren();
}

// The flag is handed to each Lent pointer by way of delete_, so whether shapes and texts are
// borrowed is settled once for the whole clip. Records and content are owned in either case.
ClipContents::ClipContents(Type type, bool borrowed) : type_(type), delete_{borrowed} {}

ClipContents::~ClipContents() = default;

// Set this before shapes and annotations are added, as they lead to nodes in the content.
void ClipContents::SetContent(std::unique_ptr<qro_text::CompositeNode> content) {
    content_ = std::move(content);
}

// Needs content, which a part from Subclip can lack.
bool ClipContents::HoldsSections() const {
    return content_->GetNodeType() == qro_text::NODE_BODY;
}

bool ClipContents::HoldsSeveralSections() const {
    return HoldsSections() && content_->GetChildCount() > 1;
}

// Null is ignored and leaves an earlier header in place; any other text replaces the one under the
// same id.
void ClipContents::PutHeader(int id, std::unique_ptr<ClipContents> text) {
    if (text)
        headers_.insert_or_assign(id, std::move(text));
}

bool ClipContents::HasFloatingDrawings() const {
    return std::any_of(shapeNodes_.begin(), shapeNodes_.end(), [](const ShapeNode* node) {
        return node->GetShapePosition().GetWrapType() != qro_write::ShapePositionValue::INLINE;
    });
}

Shape* ClipContents::GetShape(int id) const {
    const auto shape = shapes_.find(id);
    return shape != shapes_.end() ? shape->second.get() : nullptr;
}

Story* ClipContents::GetTextboxStory(int shapeId) const {
    const auto story = textBoxStories_.find(shapeId);
    return story != textBoxStories_.end() ? story->second.get() : nullptr;
}

// False when the id is taken, and the shape then stays with the caller. The id is looked up first,
// because emplace may build the Lent pointer even if it doesn't insert it, and would then drop a
// shape that the caller still holds.
bool ClipContents::PutShape(int id, Shape* shape) {
    return !shapes_.contains(id) && shapes_.emplace(id, Lent<Shape>(shape, delete_)).second;
}

bool ClipContents::PutTextboxStory(int shapeId, Story* story) {
    return !textBoxStories_.contains(shapeId) &&
           textBoxStories_.emplace(shapeId, Lent<Story>(story, delete_)).second;
}

// Takes linked text boxes out of their chain when the chain isn't whole in this clip. Shapes
// inside groups are looked at too, and each linked one needs an entry in isWhole, as at() throws
// without it.
void ClipContents::PartLinkedTextBoxes() {
    std::vector<Shape*> shapes;
    for (const auto& [id, shape] : shapes_)
        shapes.push_back(shape.get());
    const auto isWhole = ResolveTxbxFullLinkInfo(shapes);
    std::vector<Shape*> linked;
    for (Shape* shape : shapes)
        GetLinkedShapesInGroupShape(*shape, linked);
    for (Shape* shape : linked) {
        if (isWhole.at(shape->GetShapeId()))
            continue;
        shape->SetPreviousLinkedTextBox(-1);
        shape->SetNextLinkedTextBox(-1);
        EmptyTextBox(shape->GetShapeId());
    }
}

// Gives the shape a new text with one empty paragraph, whether or not it had a text. Notes and
// comments with marks in the old text go first, while its root can still be compared; replacing
// the entry lets go of that text.
void ClipContents::EmptyTextBox(int shapeId) {
    if (const Story* old = GetTextboxStory(shapeId)) {
        const auto isInBox = [old](const Node& mark) {
            return NodeUtils::GetRootNode(mark) == old->GetRootNode();
        };
        const auto isNoteInBox = [&](const Annotation<Note>& note) {
            return isInBox(*note.record->GetNoteRefNode());
        };
        const auto isOnNoteInBox = [&](const Annotation<Comment>& comment) {
            const Node* root = NodeUtils::GetRootNode(*comment.record->GetReferenceNode());
            const auto isCommented = [&](const Annotation<Note>& note) {
                return isNoteInBox(note) && note.story && note.story->GetRootNode() == root;
            };
            return std::ranges::any_of(footnotes_, isCommented) ||
                   std::ranges::any_of(endnotes_, isCommented);
        };
        // Comments go before the notes: one that stands in the text of a note of this box is
        // recognised through that note, which must still be listed.
        std::erase_if(comments_, [&](const Annotation<Comment>& comment) {
            return isInBox(*comment.record->GetReferenceNode()) || isOnNoteInBox(comment);
        });
        std::erase_if(footnotes_, isNoteInBox);
        std::erase_if(endnotes_, isNoteInBox);
    }
    auto text = std::make_unique<Story>(-1, qro_text::NODE_TEXTBOX);
    text->GetRootNode()->AppendChildNode(NodeUtils::CreateParagraphNode(true, -1, -1));
    textBoxStories_.insert_or_assign(shapeId, Lent<Story>(text.release(), delete_));
}

// Whether a root belongs to a text box or a note of this clip. Subclip uses it to tell which marks
// outside the content come along. Texts of comments and headers don't count.
bool ClipContents::HoldsText(const Node& root) const {
    const auto isText = [&root](const auto& entry) {
        return entry.story && entry.story->GetRootNode() == &root;
    };
    return std::ranges::any_of(
               textBoxStories_,
               [&root](const auto& entry) { return entry.second->GetRootNode() == &root; }) ||
           std::ranges::any_of(footnotes_, isText) || std::ranges::any_of(endnotes_, isText);
}

// Takes over the record and the text unless the record is already there, in which case both stay
// with the caller. Records are compared by address, so two with the same id can stand side by
// side.
template <typename Record>
bool ClipContents::Put(Annotations<Record>& annotations, Record* record, Story* story) {
    const bool isKnown =
        std::any_of(annotations.begin(), annotations.end(),
                    [record](const auto& other) { return other.record.get() == record; });
    if (!isKnown)
        annotations.push_back({std::unique_ptr<Record>(record), Lent<Story>(story, delete_)});
    return !isKnown;
}

bool ClipContents::PutFootnote(Note* note, Story* story) {
    return Put(footnotes_, note, story);
}

bool ClipContents::PutEndnote(Note* note, Story* story) {
    return Put(endnotes_, note, story);
}

bool ClipContents::PutComment(Comment* comment, Story* story) {
    return Put(comments_, comment, story);
}

void ClipContents::AddBookmark(std::unique_ptr<qro_write::Bookmark> bookmark) {
    bookmarks_.push_back(std::move(bookmark));
}

void ClipContents::SetBookmarks(std::vector<std::unique_ptr<qro_write::Bookmark>> bookmarks) {
    bookmarks_ = std::move(bookmarks);
}

// The end isn't included. A part without content comes back when nothing could be copied, so
// callers check for that. Bookmarks and headers aren't carried over.
std::unique_ptr<ClipContents> ClipContents::Subclip(const Range& range) const {
    const int start = range.GetLow();
    const int end = range.GetHigh();
    auto part = std::make_unique<ClipContents>(type_, true);
    part->content_.reset(content_->Copy(start, end - start));
    if (!part->content_)
        return part;
    // The order is needed: notes in text boxes are found through the boxes already in the part,
    // and comments through its boxes and notes.
    CopyShapes(start, end, *part);
    CopyNotes(footnotes_, start, end, *part);
    CopyNotes(endnotes_, start, end, *part);
    CopyFields(start, end, *part);
    CopyComments(start, end, *part);
    return part;
}

void ClipContents::CopyShapes(int start, int end, ClipContents& part) const {
    for (const ShapeNode* node : shapeNodes_) {
        const int position = NodeUtils::GetAbsStart(*node);
        Shape* shape = GetShape(node->GetShapeId());
        if (position < start || position >= end || !shape)
            continue;
        part.PutShape(node->GetShapeId(), shape);
        // Positions in the part begin at 0: with a start of 10, the node at 14 is found again at
        // 4.
        part.shapeNodes_.push_back(findLeaf<ShapeNode>(part, position - start));
        // Text box texts are stored by the shape that shows them, so those of a group are fetched
        // member by member.
        visitShapes(*shape, [&](const Shape& member) {
            if (Story* story = GetTextboxStory(member.GetShapeId()))
                part.PutTextboxStory(member.GetShapeId(), story);
        });
    }
}

void ClipContents::CopyNotes(const Annotations<Note>& notes, int start, int end,
                             ClipContents& part) const {
    for (const auto& [note, story] : notes) {
        const Node& root = *NodeUtils::GetRootNode(*note->GetNoteRefNode());
        const bool isInContent = &root == content_.get();
        // In the content the position decides; elsewhere it is whether the part holds the text
        // with the mark.
        if (isInContent ? note->GetPos() < start || note->GetPos() >= end : !part.HoldsText(root))
            continue;
        // The record is always new, as each clip deletes its own. For a mark in a box, only the
        // copy leads to the mark; the shared mark isn't changed and keeps its note.
        auto* copy = new Note(note->GetId(), note->GetNoteType());
        // The text of a box is borrowed as it is.
        copy->SetNoteRefNode(note->GetNoteRefNode());
        if (isInContent) {
            auto* node = findLeaf<qro_write::NoteRefNode>(part, note->GetPos() - start);
            copy->SetNoteRefNode(node);
            node->SetNote(copy);
        }
        if (note->GetNoteType() == Note::FOOTNOTE)
            part.PutFootnote(copy, story.get());
        else
            part.PutEndnote(copy, story.get());
    }
}

void ClipContents::CopyFields(int start, int end, ClipContents& part) const {
    for (const std::unique_ptr<Field>& field : fields_) {
        // The begin mark alone decides whether a field comes along.
        if (field->GetBeginPos() < start || field->GetBeginPos() >= end)
            continue;
        std::unique_ptr<Field> copy(field->Clone());
        // Leads a mark in the part to the copied field and back. A position outside the range
        // gives null: with a range of 10 to 20 and marks at 12, 15 and 22, the copy has marks at 2
        // and 5 and no end.
        const auto findMark = [&](int position) -> Node* {
            if (position < start || position >= end)
                return nullptr;
            auto* mark = findLeaf<FieldNode>(part, position - start);
            mark->SetField(copy.get());
            return mark;
        };
        copy->SetBeginNode(findMark(field->GetBeginPos()));
        copy->SetSeparatorNode(findMark(field->GetSeparatorPos()));
        copy->SetEndNode(findMark(field->GetEndPos()));
        part.fields_.push_back(std::move(copy));
    }
}

void ClipContents::CopyComments(int start, int end, ClipContents& part) const {
    for (const auto& [comment, story] : comments_) {
        const Node& root = *NodeUtils::GetRootNode(*comment->GetReferenceNode());
        const bool isInContent = &root == content_.get();
        // The reference mark decides, not the commented range: a comment whose mark lies outside
        // is left out even if its range reaches in.
        if (isInContent ? comment->GetPos() < start || comment->GetPos() >= end
                        : !part.HoldsText(root))
            continue;
        auto* copy = new Comment(comment->GetId());
        copy->CopyOrigin(*comment);
        // The text of a box or a note is borrowed as it is.
        copy->SetReferenceNode(comment->GetReferenceNode());
        copy->GetRange() = comment->GetRange();
        if (isInContent) {
            auto* node = findLeaf<qro_write::CommentRefNode>(part, comment->GetPos() - start);
            copy->SetReferenceNode(node);
            node->SetComment(copy);
            // The range taken over above leads to nodes of this clip's content, so it is dropped
            // and built anew on the part.
            copy->GetRange().RemoveRange();
            // Cuts the commented range to the part: 8 to 15 within a part of 10 to 20 becomes 10
            // to 15, which is 0 to 5 there. If nothing is left, the comment keeps just its
            // reference mark.
            const int first = std::max(comment->GetRange().GetStart(), start);
            const int last = std::min(comment->GetRange().GetEnd(), end);
            if (first < last)
                NodeUtils::MakeNodeRange(*part.GetContent(), first - start, last - start,
                                         copy->GetRange());
        }
        part.PutComment(copy, story.get());
    }
}

}  // namespace qro_write_ctrl
