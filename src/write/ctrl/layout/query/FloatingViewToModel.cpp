/*
 * Carries a query for a point down into the objects that stand beside the text. Each ViewToModel
 * holds its own place in a local for the length of the call and then hands the query on to the
 * layout it wraps or to its children. The shape's part here is only to answer whether it holds the
 * point. The casts are unchecked, so the parameter must really be a V2MParam.
 */
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/model/Shape.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/floating/FrameLayout.h"
#include "write/ctrl/layout/query/V2MParam.h"

namespace qro_write_ctrl {

// Objects beside the text. Shapes are found by their page, over everything else.

void FloatingContainerLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    const auto direction = query.context.textFlowStack.Push(textDirection_);
    AskText(query);
}

// The first table that takes the query ends it, so the children are asked only when no table did.
void FloatingContainerLayout::AskText(V2MParam& query) {
    for (FloatingTableLayout* table : GetFloatingTableLayouts()) {
        if (query.EnterFloatingText(*table))
            return;
    }
    query.AskChildren(*this, V2MParam::ACROSS_LINES);
}

bool FloatingShapeLayout::Contains(qro_ctrl::V2MParam& param) {
    if (!shapeLayout_)
        return false;
    auto& query = static_cast<V2MParam&>(param);
    // The order matters: each Contains is asked before the place of that same layout is pushed, so
    // the point is tested from its parent.
    const bool isInRoom = AbstractLayout::Contains(param);
    const auto place = query.PushPlace(*this);
    const bool isInFrame = shapeLayout_->Contains(param);
    const auto frame = query.PushPlace(*shapeLayout_);
    const int edited = query.context.GetSession().GetSelection().GetFocusedTextBox();
    if (edited == shapeLayout_->GetShape().GetShapeId()) {
        // Whichever way it is turned, the shape stands upright then.
        qro_ctrl::AbstractLayout* text = shapeLayout_->GetChild(0);
        return isInFrame || (text && text->Contains(param));
    }
    // A zoom of 0 or less counts as 1.
    return isInRoom && shapeLayout_->IsContains(param.point, param.zoom > 0 ? param.zoom : 1);
}

void FloatingTableLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    query.Enter(*reference_);
}

void FloatingFrameLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    query.Enter(*frame_);
}

void FrameLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    query.AskChildren(*this, V2MParam::ACROSS_LINES);
}

}  // namespace qro_write_ctrl
