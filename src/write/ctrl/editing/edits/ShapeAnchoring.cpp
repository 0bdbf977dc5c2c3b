/*
 * Brings shapes into a text by way of an anchor, and gives shapes a text of their own. insertShape
 * first hands the shape to the story's drawing and then calls insertAnchor, which finds it there
 * by its id and ties it to the new anchor. Notes and comments are brought up to date after that,
 * since their order follows the anchors.
 */
#include "write/ctrl/editing/edits/ShapeAnchoring.h"

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/InsertedLook.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_write::NodeUtils;
using qro_write::ShapeNode;

ShapeNode* insertAnchor(WriteDocumentSession& session, int storyId, int offset, int shapeId,
                        const qro_write::ShapePosition& position, qro_ctrl::CompoundEdit* edit) {
    const qro_write::Document& document = *session.GetDocument();
    qro_write::Story* story = document.GetStory(storyId);
    const qro_text::ParagraphNode* paragraph = story ? GetParagraphNode(*story, offset) : nullptr;
    if (!paragraph)
        return nullptr;
    // An empty paragraph without a mark, so that the anchor joins the paragraph at the offset and
    // doesn't split it.
    std::unique_ptr<qro_text::ParagraphNode> content(
        NodeUtils::CreateParagraphNode(false, -1, paragraph->GetFormatIndex()));
    const int format = findInsertedLook(session, *story, offset);
    NodeUtils::AppendShapeNode(*content, nullptr, format, shapeId, &position);
    if (!insertContentsTo(session, story->GetId(), offset, std::move(content), edit))
        return nullptr;

    // The content was given away, so the anchor is looked up in the story, at the offset where it
    // now begins.
    ShapeNode& anchor = *GetShapeNode(*story, offset);
    story->AddShapeNode(anchor, true);
    story->UpdateShapeNodeList();
    // Without a shape of this id in the drawing, the anchor still goes in, but nothing is tied to
    // it.
    if (qro_drawing::Shape* shape =
            GetDrawingContainer(document, story->GetId())->FindShape(shapeId)) {
        if (auto* bounds = static_cast<qro_write::WriteShapeBounds*>(shape->GetClientBounds()))
            bounds->SetShapePosition(&anchor.GetShapePosition());
        SetTextboxParentNode(*shape, anchor, document);
        sortNotesAndComments(document);
    }
    return &anchor;
}

ShapeNode* insertShape(WriteDocumentSession& session, int storyId, int offset,
                       std::unique_ptr<qro_drawing::Shape> shape,
                       const qro_write::ShapePosition& position, qro_ctrl::CompoundEdit* edit) {
    auto* drawing = GetDrawingContainer(*session.GetDocument(), storyId);
    // Read before release, which leaves the pointer empty.
    const int shapeId = shape->GetShapeId();
    drawing->AddShape(shape.release(), nullptr);
    ShapeNode* anchor = insertAnchor(session, storyId, offset, shapeId, position, edit);
    // The story didn't take the anchor, so the shape leaves the drawing again and is destroyed
    // when this function returns.
    if (!anchor)
        shape.reset(drawing->RemoveShape(shapeId));
    return anchor;
}

int addTextBox(WriteDocumentSession& session, qro_drawing::Shape& shape, ShapeNode& anchor) {
    qro_write::Document& document = *session.GetDocument();
    auto text =
        std::make_unique<qro_write::Story>(document.IncreaseLastStoryId(), qro_text::NODE_TEXTBOX);
    text->GetRootNode()->AppendChildNode(NodeUtils::CreateParagraphNode(true, -1, -1));
    // Taken while the story is still held here; from the next line on the document owns it.
    const int id = text->GetId();
    document.AddStory(text.release());
    // The new story is one character long, the mark of its empty paragraph, hence the span from 0
    // with length 1.
    ParagraphNumberingHandler(session).Register(id, 0, 1);
    shape.SetClientTextbox(new qro_write::WriteTextBox(id));
    // A format that the shape already has stays; only a negative index is replaced by the default.
    if (shape.GetTextFormatIndex() < 0)
        shape.SetTextFormatIndex(document.GetDrawingGroupContainer().GetDefaultTextFormatIndex());
    SetTextboxParentNode(shape, anchor, document);
    return id;
}

void sortNotesAndComments(const qro_write::Document& document) {
    document.GetNoteManager().UpdateNotes();
    document.GetCommentManager().UpdateComments();
}

}  // namespace qro_write_ctrl
