/*
 * Takes what a stretch of text anchors out of the document and holds it: fields, bookmarks, notes,
 * comments, shapes, and the stories that belong to these. The constructor finds them by their
 * place, so the text must still be in the story. A story that is taken gets searched for
 * references in turn, as a comment or text box can anchor more. GiveBack hands everything to a
 * story again and empties the lists; what is still held at the end is deleted with the object.
 */
#include "write/ctrl/editing/edits/DetachedAnchors.h"

#include <algorithm>

#include "drawing/model/GroupShape.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/NodeIterator.h"
#include "write/ctrl/editing/edits/ShapeAnchoring.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/layout/ForgetNodes.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/annotations/TextPlace.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_write::Bookmark;
using qro_write::Comment;
using qro_write::Field;
using qro_write::Note;
using qro_write::NoteRefNode;
using qro_write::ShapeNode;
using qro_write::Story;

namespace {

// DOC files have these pictures in their text, hidden. Lists need them without it, too.
bool isPictureOfList(int shapeId, const qro_write::Document& document) {
    return std::ranges::any_of(
        document.GetNumberingManager().GetPictureBullets(),
        [shapeId](const auto& picture) { return picture.second == shapeId; });
}

int getSize(const Story& story) {
    return static_cast<int>(story.GetRootNode()->GetSize());
}

// A mark in a text box has the box's story as its root, so the outermost anchor decides, not the
// mark's own root.
bool isInBody(const qro_text::Node& mark) {
    const qro_text::Node& place = *qro_write::GetOutermostAnchor(mark);
    return qro_text::NodeUtils::GetRootNode(place)->GetNodeType() == qro_text::NODE_BODY;
}

// With paragraphs at 0, 8 and 20, the stretch from 8 to 20 is whole and the one from 8 to 15
// isn't. An end where no paragraph is found doesn't count as whole either.
bool isWholeParagraphs(const Story& story, int start, int end) {
    const auto beginsParagraph = [&story](int offset) {
        const qro_text::Node* paragraph = GetParagraphNode(story, offset);
        return paragraph && qro_text::NodeUtils::GetAbsStart(*paragraph) == offset;
    };
    return beginsParagraph(start) && beginsParagraph(end);
}

// Null when no mark outside the stretch leads to the note.
NoteRefNode* findOtherMark(const qro_write::Document& document, const Note& note,
                           const Story& story, int start, int length) {
    for (const auto& [storyId, other] : document.GetStories()) {
        NodeIterator nodes(*other->GetRootNode());
        while (qro_text::Node* node = nodes.Next()) {
            const int type = node->GetNodeType();
            if (type != qro_text::NODE_FOOTNOTE_REF && type != qro_text::NODE_ENDNOTE_REF)
                continue;
            auto* mark = static_cast<NoteRefNode*>(node);
            const int position = qro_text::NodeUtils::GetAbsStart(*mark);
            // A stretch from 10 with length 5 takes the marks at 10 to 14 along; one at 15 can
            // still keep the note.
            const bool isLeaving = other->GetRootNode() == story.GetRootNode() &&
                                   position >= start && position < start + length;
            if (mark->GetNote() == &note && !isLeaving && isInBody(*mark))
                return mark;
        }
    }
    return nullptr;
}

// The page of a mark shows the text of its note, or no longer does.
void layOutMark(WriteDocumentSession& session, const NoteRefNode& mark) {
    // Finds nothing when the mark stands in a story that was taken out of the document; there is
    // no page to lay out then.
    const Story* story = session.GetDocument()->GetStory(*qro_text::NodeUtils::GetRootNode(mark));
    if (!story)
        return;
    const int position = qro_text::NodeUtils::GetAbsStart(mark);
    session.GetLayoutChanges().Add(story->GetId(), position, position + 1);
}

}  // namespace

DetachedAnchors::DetachedAnchors(WriteDocumentSession& session, Story& story, int start, int length,
                                 const AnnotationPlaces* kept)
    : session_(session), container_(GetDrawingContainerIndex(&story)) {
    TakeFields(story, start, length);
    TakeBookmarks(story, start, length, kept);
    TakeReferences(story, start, length, kept);
    // TakeReferences finds shapes through these nodes, so they are cleared only after it. The list
    // is kept to register the same nodes again in GiveBack.
    if (const auto nodes = story.FindShapeNodes(start, length)) {
        shapeNodes_ = *nodes;
        story.ClearShapeNodes(shapeNodes_);
    }
    // These notes are still in the document but hang on another mark now, so the manager has to
    // catch up.
    if (!leftNotes_.empty())
        session.GetDocument()->GetNoteManager().UpdateNotes();
}

DetachedAnchors::~DetachedAnchors() {
    // GiveBack empties the list, so these are shapes that stay deleted. The cache has to drop them
    // here, before the members are destroyed.
    for (const std::unique_ptr<Shape>& shape : shapes_)
        session_.GetDrawingCacheRequester().Forget(*shape);
}

void DetachedAnchors::TakeFields(Story& story, int start, int length) {
    const auto fields = story.GetFieldManager().FindInvalidFields(start, length);
    if (!fields)
        return;
    // The manager lets go of the fields first; from then on they are owned here.
    story.GetFieldManager().ClearFields(*fields);
    for (Field* field : *fields) {
        // A mark that stays behind must not lead to a field that may be deleted.
        linkFieldMarks(*field, nullptr);
        fields_.emplace_back(field);
    }
}

void DetachedAnchors::TakeBookmarks(const Story& story, int start, int length,
                                    const AnnotationPlaces* kept) {
    qro_write::BookmarkManager* bookmarks = story.GetBookmarkManager();
    if (!bookmarks)
        return;
    const int end = start + length;
    // Links to a heading lead to its start, whatever becomes of its text.
    const qro_text::ParagraphNode* paragraph = GetParagraphNode(story, start);
    // For a paragraph from 10 to 20, a cut from 10 to 19 leaves its mark and thus the paragraph,
    // while one from 10 to 20 doesn't.
    const bool paragraphStays = paragraph && end < qro_text::NodeUtils::GetAbsStart(*paragraph) +
                                                       static_cast<int>(paragraph->GetSize());
    const auto isInside = [&](const Bookmark& bookmark) {
        const int first = bookmark.GetRange().GetStart();
        return first >= start && first < end && bookmark.GetRange().GetEnd() <= end;
    };
    // Who empties a field of a form or a heading goes on to write it anew.
    const auto isEmptied = [&](const Bookmark& bookmark) {
        return bookmark.GetRange().GetStart() == start && bookmark.GetRange().GetEnd() == end;
    };
    // Who deletes more than its text has given it up.
    const bool isBesideText = !isWholeParagraphs(story, start, end);
    // Holds only for a cut that the caller gave no kept places for. A bookmark at the end of the
    // stretch isn't inside it, which is why this is asked apart from isInside below.
    const auto isGivenUp = [&](const Bookmark& bookmark) {
        const int place = bookmark.GetRange().GetStart();
        return !kept && isBesideText && bookmark.AwaitsText() && (place == start || place == end);
    };
    // Kept places decide alone when they are given. Otherwise, if a cut from 12 to 18 leaves the
    // paragraph, a bookmark from 12 to 18 or an empty one at 12 stays, and one from 13 to 15 goes.
    const auto stays = [&](const Bookmark& bookmark) {
        return kept ? kept->Contains(bookmark)
                    : paragraphStays &&
                          (bookmark.GetRange().GetEnd() == start || isEmptied(bookmark));
    };
    // Collected first, so that the manager's list doesn't change during the walk. Being given up
    // outweighs any reason to stay.
    std::vector<Bookmark*> leaving;
    for (Bookmark* bookmark : bookmarks->GetBookmarks()) {
        if (isGivenUp(*bookmark) || (isInside(*bookmark) && !stays(*bookmark)))
            leaving.push_back(bookmark);
    }
    bookmarks->ClearBookmarks(leaving);
    for (Bookmark* bookmark : leaving) {
        // The runs that it stands on may merge with others unseen.
        bookmark->GetRange().RemoveRange();
        bookmarks_.emplace_back(bookmark);
    }
}

// Owners leave their managers first, and the stories of notes and comments follow at the end.
// TakeStory comes back here for each story it takes, so nested references leave as well. The kept
// places matter for comments alone here.
void DetachedAnchors::TakeReferences(const Story& story, int start, int length,
                                     const AnnotationPlaces* kept) {
    const qro_write::Document& document = *session_.GetDocument();
    const qro_text::CompositeNode& root = *story.GetRootNode();
    qro_write::NoteManager& notes = document.GetNoteManager();
    std::vector<int> storyIds;
    // The predicate does more than answer: it moves the note to its other mark. Such notes drop
    // out of the list before the manager clears it, and so remain in the document.
    const auto leaveShared = [&](qro_write::NoteManager::NoteList& found) {
        std::erase_if(found,
                      [&](Note* note) { return LeaveToOtherMark(*note, story, start, length); });
    };
    const auto takeNotes = [&](const std::unique_ptr<qro_write::NoteManager::NoteList>& found) {
        for (Note* note : found ? *found : qro_write::NoteManager::NoteList()) {
            storyIds.push_back(note->GetId());
            notes_.emplace_back(note);
        }
    };
    if (const auto found = notes.FindFootNotes(root, start, length)) {
        leaveShared(*found);
        notes.ClearFootNotes(*found);
        takeNotes(found);
    }
    if (const auto found = notes.FindEndNotes(root, start, length)) {
        leaveShared(*found);
        notes.ClearEndNotes(*found);
        takeNotes(found);
    }
    if (const auto found = document.GetCommentManager().FindComments(root, start, length)) {
        for (Comment* comment : *found) {
            if (kept && kept->Contains(*comment))
                continue;
            document.GetCommentManager().ClearComment(comment);
            // Its text may change unseen, unless that has left as well.
            if (document.GetStory(story.GetId()) == &story)
                comment->GetRange().RemoveRange();
            storyIds.push_back(comment->GetId());
            comments_.emplace_back(comment);
        }
    }
    // The nodes themselves stay registered here. The constructor clears those of the outer story;
    // a nested story is held whole, with its own.
    if (const auto nodes = story.FindShapeNodes(start, length)) {
        for (const ShapeNode* node : *nodes)
            TakeShape(node->GetShapeId());
    }
    for (int storyId : storyIds)
        TakeStory(storyId);
}

bool DetachedAnchors::LeaveToOtherMark(Note& note, const Story& story, int start, int length) {
    if (!note.HasMoreMarks())
        return false;
    NoteRefNode* other = findOtherMark(*session_.GetDocument(), note, story, start, length);
    if (!other)
        return false;
    // The old mark is noted before it is replaced, as GiveBack needs it to lead the note back.
    leftNotes_.emplace_back(&note, note.GetNoteRefNode());
    note.SetNoteRefNode(other);
    layOutMark(session_, *other);
    return true;
}

void DetachedAnchors::TakeShape(int shapeId) {
    auto* drawing =
        session_.GetDocument()->GetDrawingGroupContainer().GetDrawingContainer(container_);
    // Once removed, a shape is no longer found, so a second anchor with the same id ends here
    // without taking it twice.
    Shape* shape = drawing->FindShape(shapeId);
    // Damaged documents anchor a shape twice, or one that is in a group.
    if (!shape || shape->GetParent() || isPictureOfList(shapeId, *session_.GetDocument()))
        return;
    drawing->RemoveShape(shapeId);
    shapes_.emplace_back(shape);
    TakeTextBoxes(*shape);
}

// Groups are followed down to their members, since the text boxes hang on these. A negative id
// means that the box has no story.
void DetachedAnchors::TakeTextBoxes(const Shape& shape) {
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            TakeTextBoxes(*group->GetChild(index));
    } else if (const auto* textBox =
                   static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox())) {
        if (textBox->GetStoryId() >= 0)
            TakeStory(textBox->GetStoryId());
    }
}

void DetachedAnchors::TakeStory(int storyId) {
    const Story* story = session_.GetDocument()->GetStory(storyId);
    if (!story)
        return;
    // Has to come while the document can still find the story by its id.
    ForgetStory(session_, storyId);
    std::unique_ptr<Story> taken = session_.GetDocument()->TakeStory(storyId);
    // The search covers the whole story and keeps nothing back. It ends because a story that was
    // taken is no longer found. Inner stories enter the list first: for a comment with a text box,
    // that of the box comes before that of the comment.
    TakeReferences(*taken, 0, getSize(*taken), nullptr);
    stories_.push_back(std::move(taken));
}

void DetachedAnchors::GiveBack(Story& story) {
    // Chosen anew, as the story that gets the shapes decides which container they go to.
    container_ = GetDrawingContainerIndex(&story);
    // A shape may have been here all the time, in a group.
    const bool changesOrder =
        !shapeNodes_.empty() || !notes_.empty() || !leftNotes_.empty() || !comments_.empty();
    // Stories come first, so that shapes, notes and comments return to a document that has their
    // text again.
    GiveBackStories();
    GiveBackShapes(story);
    GiveBackFields(story);
    GiveBackNotes();
    for (std::unique_ptr<Comment>& comment : comments_)
        session_.GetDocument()->GetCommentManager().AddComment(comment.release());
    comments_.clear();
    for (std::unique_ptr<Bookmark>& bookmark : bookmarks_)
        story.ConfirmBookmarkManager().AddBookmark(bookmark.release());
    bookmarks_.clear();
    if (changesOrder)
        sortNotesAndComments(*session_.GetDocument());
}

void DetachedAnchors::GiveBackStories() {
    for (std::unique_ptr<Story>& held : stories_) {
        // Id and size are read while the story is still held. Its lists can be registered only
        // once the document knows the id again.
        const int storyId = held->GetId();
        const int size = getSize(*held);
        session_.GetDocument()->AddStory(held.release());
        ParagraphNumberingHandler(session_).Register(storyId, 0, size);
    }
    stories_.clear();
}

void DetachedAnchors::GiveBackShapes(Story& story) {
    const qro_write::Document& document = *session_.GetDocument();
    auto* drawing = document.GetDrawingGroupContainer().GetDrawingContainer(container_);
    // The shapes must be in the container before the loop over the nodes, which looks them up by
    // id to tie their text boxes to the node. That loop also reaches shapes that were never taken.
    for (std::unique_ptr<Shape>& shape : shapes_)
        drawing->AddShape(shape.release(), nullptr);
    shapes_.clear();
    if (shapeNodes_.empty())
        return;
    for (ShapeNode* node : shapeNodes_) {
        story.AddShapeNode(*node, true);
        if (const Shape* shape = drawing->FindShape(node->GetShapeId()))
            SetTextboxParentNode(*shape, *node, document);
    }
    shapeNodes_.clear();
    story.UpdateShapeNodeList();
}

void DetachedAnchors::GiveBackFields(Story& story) {
    if (fields_.empty())
        return;
    qro_write::FieldManager::FieldList fields;
    for (std::unique_ptr<Field>& field : fields_) {
        // Undoes the unlinking of TakeFields, while the field is still at hand and before the
        // manager gets it.
        linkFieldMarks(*field, field.get());
        fields.push_back(field.release());
    }
    fields_.clear();
    story.GetFieldManager().AddNew(fields);
    story.GetFieldManager().UpdateFields();
}

void DetachedAnchors::GiveBackNotes() {
    qro_write::NoteManager& notes = session_.GetDocument()->GetNoteManager();
    for (std::unique_ptr<Note>& note : notes_) {
        if (note->GetNoteType() == Note::ENDNOTE)
            notes.AddEndNote(*note.release());
        else
            notes.AddFootNote(*note.release());
    }
    notes_.clear();
    // One may have been left several times, from box to box.
    for (; !leftNotes_.empty(); leftNotes_.pop_back()) {
        const auto [note, mark] = leftNotes_.back();
        // Reports the page of the substitute mark, which loses the note, before the mark is
        // replaced.
        layOutMark(session_, *note->GetNoteRefNode());
        note->SetNoteRefNode(mark);
    }
}

}  // namespace qro_write_ctrl
