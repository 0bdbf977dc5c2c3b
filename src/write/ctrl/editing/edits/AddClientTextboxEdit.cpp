#include "write/ctrl/editing/edits/AddClientTextboxEdit.h"

#include <utility>

#include "write/ctrl/editing/edits/ShapeAnchoring.h"
#include "write/ctrl/layout/ForgetNodes.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

AddClientTextboxEdit::AddClientTextboxEdit(WriteDocumentSession& session, const Range& range)
    : StoryEdit(session, range.storyId), shapeId_(range.shapeId), container_(range.containerIndex) {
    qro_drawing::Shape* shape = FindShape();
    qro_write::ShapeNode* anchor = GetShapeNode(*session.GetDocument(), range, true);
    if (!shape || !anchor)
        return;
    otherTextFormat_ = shape->GetTextFormatIndex();
    textId_ = addTextBox(session, *shape, *anchor);
    session.GetLayoutChanges().AddShape(*shape);
}

AddClientTextboxEdit::~AddClientTextboxEdit() = default;

qro_drawing::Shape* AddClientTextboxEdit::FindShape() const {
    return GetSession()
        .GetDocument()
        ->GetDrawingGroupContainer()
        .GetDrawingContainer(container_)
        ->FindShape(shapeId_);
}

void AddClientTextboxEdit::Undo() {
    qro_drawing::Shape* shape = FindShape();
    if (!shape || !shape->GetClientTextbox())
        return;
    GetSession().GetLayoutChanges().AddShape(*shape);
    textBox_.reset(shape->GetClientTextbox()->Clone());
    shape->SetClientTextbox(nullptr);
    const int textFormat = shape->GetTextFormatIndex();
    shape->SetTextFormatIndex(std::exchange(otherTextFormat_, textFormat));
    ForgetStory(GetSession(), textId_);
    text_ = GetSession().GetDocument()->TakeStory(textId_);
}

void AddClientTextboxEdit::Redo() {
    qro_drawing::Shape* shape = FindShape();
    if (!shape || !textBox_ || !text_)
        return;
    GetSession().GetDocument()->AddStory(text_.release());
    ParagraphNumberingHandler(GetSession()).Register(textId_, 0, 1);
    shape->SetClientTextbox(textBox_.release());
    const int textFormat = shape->GetTextFormatIndex();
    shape->SetTextFormatIndex(std::exchange(otherTextFormat_, textFormat));
    GetSession().GetLayoutChanges().AddShape(*shape);
}

}  // namespace qro_write_ctrl
