/*
 * Gives text from a clip, already inserted into the story at start_, its own fields, notes,
 * comments, bookmarks and shapes in the document. What the clip holds is cloned or made anew, not
 * moved out of it. A mark in the clip's text is found again at its position plus start_; a mark in
 * a nested text through texts_, where PasteStory enters the document's story for each root it has
 * pasted. In the same way shapeIds_ leads from the clip's shape ids to the new ones, for fields
 * and linked boxes.
 */
#include "write/ctrl/editing/clipboard/AnchorPaste.h"

#include <algorithm>
#include <string_view>

#include "common/OleData.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "write/ctrl/editing/clipboard/AnchorCopy.h"
#include "write/ctrl/editing/clipboard/CommentThreads.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_text::Node;
using qro_write::Bookmark;
using qro_write::BookmarkManager;
using qro_write::Comment;
using qro_write::Field;
using qro_write::NodeUtils;
using qro_write::Note;
using qro_write::ShapeNode;
using qro_write::Story;

namespace {

bool hasBookmark(const qro_write::Document& document, std::u16string_view name) {
    // Names are compared across all stories of the document, not just the one pasted into.
    return std::any_of(document.GetStories().begin(), document.GetStories().end(),
                       [name](const auto& entry) {
                           const BookmarkManager* bookmarks = entry.second->GetBookmarkManager();
                           return bookmarks && bookmarks->Find(name);
                       });
}

// What is kept for other programs goes with each copy of the text.
void makeOwn(Bookmark& bookmark, qro_write::KeptCopies& copies) {
    // With a new name the bookmark no longer clashes with the one it was copied from.
    bookmark.SetName(qro_write::makeKeptName());
    bookmark.SetKept(copies.Copy(bookmark.GetKept()));
}

// A name stays with the text that has it.
void removeKnownBookmarks(const qro_write::Document& document, const Story& text,
                          qro_write::KeptCopies& copies) {
    BookmarkManager* bookmarks = text.GetBookmarkManager();
    if (!bookmarks)
        return;
    // Goes through a copy of the list, because ClearBookmark changes the list itself.
    for (Bookmark* bookmark : std::vector<Bookmark*>(bookmarks->GetBookmarks())) {
        // Renamed before the name is checked, or a kept bookmark would be dropped as a known one.
        if (bookmark->GetKept())
            makeOwn(*bookmark, copies);
        if (!hasBookmark(document, bookmark->GetName()))
            continue;
        bookmarks->ClearBookmark(bookmark);
        delete bookmark;
    }
    bookmarks->UpdateBookmarks();
}

}  // namespace

AnchorPaste::AnchorPaste(WriteDocumentSession& session, const ClipContents& clip, Story& story,
                         int start)
    : session_(session),
      document_(*session.GetDocument()),
      clip_(clip),
      story_(story),
      start_(start),
      keptCopies_(document_) {}

template <typename T>
T* AnchorPaste::FindLeaf(int position) const {
    // The cast is unchecked; the position is one in the clip's text, where a leaf of type T
    // stands.
    return static_cast<T*>(
        story_.GetRootNode()->GetChildNode(start_ + position, qro_text::NODE_NONE));
}

void AnchorPaste::Paste() {
    // The order matters. Fields need the new shape ids, and notes and comments may have their
    // marks in boxes, or comments in the texts of notes, that must be pasted by then. Boxes are
    // linked last, since the texts of notes and comments may bring more of them.
    PasteShapes();
    PasteFields();
    PasteNotes();
    PasteComments();
    PasteBookmarks();
    LinkTextBoxes();
}

void AnchorPaste::PasteFields() {
    for (const std::unique_ptr<Field>& field : clip_.GetFields()) {
        Field* copy = field->Clone();
        const auto findMark = [&](int position) -> Node* {
            // The clip's field has no such mark, because it was cut off in copying or never was
            // there.
            if (position < 0)
                return nullptr;
            auto* mark = FindLeaf<qro_write::FieldNode>(position);
            mark->SetField(copy);
            return mark;
        };
        copy->SetBeginNode(findMark(field->GetBeginPos()));
        copy->SetSeparatorNode(findMark(field->GetSeparatorPos()));
        copy->SetEndNode(findMark(field->GetEndPos()));
        copy->SetFlag(Field::FLAG_RESULT_DIRTY, true);
        FollowShape(*copy);
        story_.GetFieldManager().Add(copy);
    }
    story_.GetFieldManager().UpdateFields();
}

void AnchorPaste::FollowShape(Field& field) const {
    auto* object = static_cast<qro_common::OleData*>(field.GetData(Field::EMBED));
    // An id that has not been pasted is left as it is, so the shapes have to come first.
    if (const auto id = object ? shapeIds_.find(object->GetShapeId()) : shapeIds_.end();
        id != shapeIds_.end())
        object->SetShapeId(id->second);
}

void AnchorPaste::PasteNotes() {
    std::vector<std::pair<const Note*, const Story*>> notes;
    for (const auto* list : {&clip_.GetFootnotes(), &clip_.GetEndnotes()}) {
        for (const auto& [note, text] : *list)
            notes.emplace_back(note.get(), text.get());
    }
    // The text of one note may hold a box with the mark of another one.
    while (std::erase_if(notes, [this](const auto& entry) {
               return PasteNote(*entry.first, entry.second);
           }) > 0) {
    }
    document_.GetNoteManager().UpdateNotes();
}

bool AnchorPaste::PasteNote(const Note& note, const Story* text) {
    qro_write::NoteRefNode* mark = FindPastedMark(*note.GetNoteRefNode());
    if (!mark)
        return false;
    // A note shares its id with the story of its text. Without a text it still takes a new story
    // id, so that it clashes with no other.
    auto* copy =
        new Note(text ? PasteStory(*text) : document_.IncreaseLastStoryId(), note.GetNoteType());
    copy->SetNoteRefNode(mark);
    mark->SetNote(copy);
    // The clone's own mark still leads to the clip's note.
    if (text)
        setNoteOfText(*document_.GetStory(copy->GetId()), copy);
    if (note.GetNoteType() == Note::FOOTNOTE)
        document_.GetNoteManager().AddFootNote(*copy);
    else
        document_.GetNoteManager().AddEndNote(*copy);
    return true;
}

std::pair<const Story*, int> AnchorPaste::FindPastedPlace(const Node& mark) const {
    const int position = NodeUtils::GetAbsStart(mark);
    const Node* root = NodeUtils::GetRootNode(mark);
    // With start_ at 100, a mark at 4 in the clip's text is now at 104, while one at 4 in the text
    // of a box is still at 4, in a story of its own. A null story means that this text has not
    // been pasted.
    if (root == clip_.GetContent())
        return {&story_, start_ + position};
    const auto text = texts_.find(root);
    return {text != texts_.end() ? text->second : nullptr, position};
}

template <typename T>
T* AnchorPaste::FindPastedMark(const T& mark) const {
    const auto [story, position] = FindPastedPlace(mark);
    return story
               ? static_cast<T*>(story->GetRootNode()->GetChildNode(position, qro_text::NODE_NONE))
               : nullptr;
}

// Headers may get boxes from a text that has comments on them.
bool AnchorPaste::KeepsCommentsOnTexts() const {
    return story_.GetType() != qro_text::NODE_HEADER && story_.GetType() != qro_text::NODE_FOOTER;
}

void AnchorPaste::PasteComments() {
    const CommentThreads threads(document_.GetCommentManager(), clip_);
    for (const auto& [comment, text] : clip_.GetComments()) {
        const Node* root = NodeUtils::GetRootNode(*comment->GetReferenceNode());
        auto* mark = FindPastedMark(*comment->GetReferenceNode());
        // The second condition concerns nested texts only; comments on the pasted text itself are
        // not stopped by it.
        if (!mark || (root != clip_.GetContent() && !KeepsCommentsOnTexts()))
            continue;
        auto* copy = new Comment(text ? PasteStory(*text) : document_.IncreaseLastStoryId());
        copy->SetReferenceNode(mark);
        mark->SetComment(copy);
        copy->CopyOrigin(*comment);
        copy->SetThread(threads.Translate(comment->GetThread()));
        const auto [story, position] = FindPastedPlace(*comment->GetReferenceNode());
        // The distance from the clip to the document, taken from the mark and applied to the
        // range. If the mark went from 7 to 107, a range from 2 to 7 becomes 102 to 107. An open
        // or empty range stays open.
        const int shift = position - comment->GetPos();
        const int first = comment->GetRange().GetStart();
        const int last = comment->GetRange().GetEnd();
        if (first >= 0 && first < last)
            NodeUtils::MakeNodeRange(*story->GetRootNode(), shift + first, shift + last,
                                     copy->GetRange());
        document_.GetCommentManager().AddComment(copy);
    }
    document_.GetCommentManager().UpdateComments();
}

void AnchorPaste::PasteBookmarks() {
    for (const std::unique_ptr<Bookmark>& bookmark : clip_.GetBookmarks()) {
        // The document's bookmark keeps its name and the pasted text goes without. Kept ones pass,
        // as they are renamed below.
        if (!bookmark->GetKept() && hasBookmark(document_, bookmark->GetName()))
            continue;
        auto* copy = new Bookmark(bookmark->GetName());
        *copy = *bookmark;
        if (copy->GetKept())
            makeOwn(*copy, keptCopies_);
        NodeUtils::MakeNodeRange(*story_.GetRootNode(), start_ + bookmark->GetRange().GetStart(),
                                 start_ + bookmark->GetRange().GetEnd(), copy->GetRange());
        story_.ConfirmBookmarkManager().AddBookmark(copy);
    }
    if (BookmarkManager* bookmarks = story_.GetBookmarkManager())
        bookmarks->UpdateBookmarks();
}

void AnchorPaste::PasteShapes() {
    std::vector<const ShapeNode*> nodes(clip_.GetShapeNodes().begin(), clip_.GetShapeNodes().end());
    // New places in the z-order are given out one by one in PasteShape, so the shapes are taken in
    // their old order to stay stacked as they were.
    std::stable_sort(nodes.begin(), nodes.end(), ZIndexComparator);
    for (const ShapeNode* node : nodes) {
        auto* copy = FindLeaf<ShapeNode>(NodeUtils::GetAbsStart(*node));
        story_.AddShapeNode(*copy, true);
        PasteShape(*copy);
    }
    story_.UpdateShapeNodeList();
}

void AnchorPaste::PasteShape(ShapeNode& node) {
    const Shape* source = clip_.GetShape(node.GetShapeId());
    if (!source)
        return;
    // The container is that of the story pasted into, also for shapes in nested texts.
    auto* drawing = GetDrawingContainer(document_, story_.GetId());
    Shape* shape = source->Clone();
    // Sets the new id, which the node takes over in the next step.
    PasteTextBoxes(*shape);
    node.SetShapeId(shape->GetShapeId());
    if (node.GetShapePosition().GetWrapType() != qro_write::ShapePositionValue::INLINE)
        node.GetShapePosition().SetZOrder(drawing->IncreaseLastZIndex());
    // The cloned bounds must refer to the position held by the pasted node, not by the one in the
    // clip.
    if (auto* bounds = static_cast<qro_write::WriteShapeBounds*>(shape->GetClientBounds()))
        bounds->SetShapePosition(&node.GetShapePosition());
    drawing->AddShape(shape, nullptr);
    SetTextboxParentNode(*shape, node, document_);
}

// Gives new ids to the shape, or to the group and all in it.
void AnchorPaste::PasteTextBoxes(Shape& shape) {
    // Read before it is replaced: the clip's texts and the links between boxes go by the old id.
    const int oldId = shape.GetShapeId();
    const int newId = GetDrawingContainer(document_, story_.GetId())->IncreaseLastShapeId();
    shape.SetShapeId(newId);
    shapeIds_[oldId] = newId;
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            PasteTextBoxes(*group->GetChild(index));
        return;
    }
    const Story* text = clip_.GetTextboxStory(oldId);
    // The cloned box names the story of the copied document, so it is replaced by one for the
    // pasted story, or by none.
    shape.SetClientTextbox(text ? new qro_write::WriteTextBox(PasteStory(*text)) : nullptr);
    const auto* single = dynamic_cast<const qro_drawing::AutoShape*>(&shape);
    if (single && single->GetShapeType() == qro_drawing::ShapeValue::HOST_CONTROL)
        charts_.emplace_back(oldId, newId);
}

// Those that came together stay linked to each other.
void AnchorPaste::LinkTextBoxes() {
    const auto* drawing = GetDrawingContainer(document_, story_.GetId());
    const auto translate = [this](int oldId) {
        // If box 5 was linked to 6 and they are now 21 and 22, the link of 21 becomes 22. If 6 did
        // not come along, it becomes -1. This must run once only: looking up a new id as if it
        // were an old one would break the link.
        const auto id = shapeIds_.find(oldId);
        return id != shapeIds_.end() ? id->second : -1;
    };
    for (const auto& [oldId, newId] : shapeIds_) {
        Shape* shape = drawing->FindShape(newId);
        if (!shape)
            continue;
        shape->SetPreviousLinkedTextBox(translate(shape->GetPreviousLinkedTextBox()));
        shape->SetNextLinkedTextBox(translate(shape->GetNextLinkedTextBox()));
    }
}

int AnchorPaste::PasteStory(const Story& text) {
    auto* copy = text.Clone();
    copy->SetId(document_.IncreaseLastStoryId());
    copy->SetOwnerStory(&story_);
    // Must come before AddStory. Once the story is in the document, its own bookmarks would be
    // found there and all be removed as known.
    removeKnownBookmarks(document_, *copy, keptCopies_);
    if (!KeepsCommentsOnTexts())
        removeComments(*copy);
    document_.AddStory(copy);
    // From here on FindPastedPlace can find marks in this text.
    texts_[text.GetRootNode()] = copy;
    // The nodes still carry the clip's ids. PasteShape may come back here for the text of a box,
    // and the fields below need the ids it records.
    for (ShapeNode* node : copy->GetShapeNodeList())
        PasteShape(*node);
    for (Field* field : copy->GetFieldManager().GetAllFields())
        FollowShape(*field);
    ParagraphNumberingHandler(session_).Register(copy->GetId(), 0,
                                                 static_cast<int>(copy->GetRootNode()->GetSize()));
    return copy->GetId();
}

}  // namespace qro_write_ctrl
