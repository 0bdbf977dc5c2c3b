#include "drawing/ctrl/layout/AutoShapeLayout.h"

#include <set>

#include "drawing/ctrl/layout/LayoutContext.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayout.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayoutBuilder.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingContainer.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/Shape.h"
#include "text/nodes/Node.h"

namespace qro_drawing_ctrl {

using qro_drawing::Shape;

namespace {

// The first shape of a chain of text boxes, which keeps their text.
const Shape* findFirst(const qro_drawing::IDrawingContainer& drawing, const Shape* shape) {
    std::set<const Shape*> visited;
    while (shape && shape->GetPreviousLinkedTextBox() >= 0) {
        if (!visited.insert(shape).second)
            return nullptr;
        shape = drawing.FindShape(shape->GetPreviousLinkedTextBox());
    }
    return shape;
}

}  // namespace

void AutoShapeLayout::MakeLayout(LayoutContext& context, qro_graphics::Point scale) {
    ApplyShapeBounds(scale);
    AddText(context);
}

void AutoShapeLayout::AddText(LayoutContext& context) {
    if (GetShape().GetPreviousLinkedTextBox() < 0) {
        if (const qro_drawing::ClientTextbox* textBox = GetShape().GetClientTextbox())
            AddText(context, *textBox, 0);
        return;
    }
    if (!context.drawingContainer || !context.shapeLayouts)
        return;
    const Shape* previous =
        context.drawingContainer->FindShape(GetShape().GetPreviousLinkedTextBox());
    const ShapeLayout* layout =
        previous ? context.shapeLayouts->FindShapeLayout(*previous) : nullptr;
    const qro_ctrl::AbstractLayout* text = layout ? layout->GetChild(0) : nullptr;
    if (!text || text->GetType() != qro_ctrl::LayoutType::SHAPE_TEXT_BOX || !text->GetNode())
        return;
    const int start = text->GetPos() + text->GetSize();
    const Shape* first = findFirst(*context.drawingContainer, previous);
    if (first && first->GetClientTextbox() && start < static_cast<int>(text->GetNode()->GetSize()))
        AddText(context, *first->GetClientTextbox(), start);
}

bool AutoShapeLayout::AddText(LayoutContext& context, const qro_drawing::ClientTextbox& textBox,
                              int start) {
    ShapeTextBoxLayoutBuilder* builder = context.GetTextBoxLayoutBuilder();
    if (!builder || !context.drawingContainer)
        return false;
    // A shape may leave all of its text format to the defaults.
    const int format = GetShape().GetTextFormatIndex();
    const auto& formats =
        context.drawingContainer->GetDrawingGroupContainer()->GetFormatManager().GetTextFormats();
    const bool goesOn = GetShape().GetNextLinkedTextBox() >= 0;
    ShapeTextBoxLayout* text =
        builder->MakeTextBox(textBox, format >= 0 ? formats.Get(format) : nullptr, 0, 0, 0, 0,
                             GetWidth(), GetHeight(), start, goesOn);
    if (!text)
        return false;
    AddChild(text);
    return true;
}

bool AutoShapeLayout::MakeTextboxLayout(LayoutContext& context) {
    const qro_drawing::ClientTextbox* textBox = GetShape().GetClientTextbox();
    if (!textBox || GetChildCount() != 1 || !GetChild(0)->IsInvalid())
        return false;
    RemoveAll();
    return AddText(context, *textBox, 0);
}

void AutoShapeLayout::MakeLinkedTextboxLayout(LayoutContext& context) {
    RemoveAll();
    AddText(context);
}

}  // namespace qro_drawing_ctrl
