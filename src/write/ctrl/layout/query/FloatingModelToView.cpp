/*
 * Finds where a model position is shown in floating tables, shapes and frames. A container asks
 * the first table that contains the position, then its shapes from the front layer to the back
 * until the query succeeds. Each object adds what it knows to the shared query and lets it go on
 * into its content, with tables and frames pushing their origin first.
 */
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"

#include <algorithm>

#include "drawing/ctrl/layout/ShapeLayout.h"
#include "text/nodes/NodeType.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/floating/FrameLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;

// Objects beside the text.

bool FloatingContainerLayout::Contains(qro_ctrl::M2VParam& param) {
    const auto contains = [&param](AbstractLayout* layout) { return layout->Contains(param); };
    // Also asks the ordinary children through the base class, whereas ModelToView below only goes
    // through the floating objects.
    return std::ranges::any_of(GetFloatingTableLayouts(), contains) ||
           std::ranges::any_of(GetContentShapeLayouts(), contains) ||
           std::ranges::any_of(GetFrontShapeLayouts(), contains) ||
           std::ranges::any_of(GetBehindShapeLayouts(), contains) ||
           CompositeLayout::Contains(param);
}

void FloatingContainerLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    for (FloatingTableLayout* table : GetFloatingTableLayouts()) {
        if (table->Contains(param)) {
            query.Enter(*table);
            break;
        }
    }
    // The uppermost shapes first.
    for (const auto& layer :
         {GetFrontShapeLayouts(), GetContentShapeLayouts(), GetBehindShapeLayouts()}) {
        for (FloatingShapeLayout* shape : layer) {
            // Success can come from the table above or from an earlier shape. If the table gave no
            // result, the shapes still get their turn.
            if (query.IsSuccess())
                return;
            if (shape->GetPos() == query.GetOffset())
                shape->ModelToView(param);
        }
    }
}

void FloatingShapeLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    if (!shapeLayout_)
        return;
    const bool isTextWanted = !query.direct && query.storyType == qro_text::NODE_TEXTBOX;
    // The shape is described either because text in a text box is wanted or because this very
    // shape is asked for. This comes before the query enters the text box.
    if (isTextWanted || node_.GetShapeId() == query.shapeId)
        InformShape(query.context);
    query.EnterTextBox(*this);
}

void FloatingShapeLayout::InformShape(LayoutParamContext& context) const {
    // This layout hasn't pushed its own origin, so its position is added here: with an origin at x
    // 100, the layout at 10 and the shape at 2 within it, the frame starts at 112.
    const qro_graphics::Point frame =
        context.origin +
        qro_graphics::Point(GetX() + shapeLayout_->GetX(), GetY() + shapeLayout_->GetY());
    context.SetShapeInfo(shapeLayout_->GetShape(),
                         {frame.x, frame.y, shapeLayout_->GetWidth(), shapeLayout_->GetHeight()},
                         GetWidth(), GetHeight(), GetZIndex(),
                         node_.GetShapePosition().GetWrapType());
}

bool FloatingTableLayout::Contains(qro_ctrl::M2VParam& param) {
    // Without a reference the table contains nothing, and the container goes on to the next one.
    return reference_ && reference_->Contains(param);
}

void FloatingTableLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    if (!reference_)
        return;
    // The result is kept in a variable so that it lives until EnterContent has returned; a
    // temporary would be gone before.
    const auto origin = query.context.PushOrigin(*this);
    query.EnterContent(*reference_);
}

bool FloatingFrameLayout::Contains(qro_ctrl::M2VParam& param) {
    return frame_ && frame_->Contains(param);
}

void FloatingFrameLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    const auto origin = query.context.PushOrigin(*this);
    if (!Contains(param))
        return;
    query.Enter(*frame_);
    query.ClipDot(*this);
}

void FrameLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    const auto origin = query.context.PushOrigin(*this);
    // If no child matches, the query goes on without a result from this frame.
    if (AbstractLayout* child = query.FindChild(*this))
        query.EnterContent(*child);
}

}  // namespace qro_write_ctrl
