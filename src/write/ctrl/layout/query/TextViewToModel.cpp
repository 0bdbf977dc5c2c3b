#include "drawing/ctrl/layout/ShapeLayout.h"
#include "write/ctrl/layout/floating/WriteShapeTextBoxLayout.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/layout/query/V2MParam.h"

namespace qro_write_ctrl {

// From a paragraph, or the text of a shape, down to the piece of text at a point.

void ParagraphLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    const auto direction = query.context.textFlowStack.Push(direction_);
    query.AskChildren(*this, V2MParam::ACROSS_LINES);
}

void LineLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    query.AskChildren(*this, V2MParam::ALONG_LINES);
}

void WriteLineBlockLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    // A list number isn't part of the text.
    query.AskChildren(*this, V2MParam::ALONG_LINES, numberingItemCount_);
}

void WriteTextLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    if (query.strictHit && !Contains(param))
        return;
    const auto place = query.PushPlace(*this);
    qro_ctrl::AbstractLayout* shape = query.MakeResult(*this);
    const LayoutParamContext::ShapeInfo* info = query.context.GetShapeInfo();
    const bool mayEnter = query.enterTextBoxes &&
                          (query.allowContextSwitch || IsInTextBox(query.context.GetSession()));
    if (!shape || !info || !mayEnter)
        return;
    // Without text at the point, the shape stays selected.
    const auto anchor = query.PushPlace(
        qro_graphics::Point(info->bounds.x - shape->GetX(), info->bounds.y - shape->GetY()) -
        query.context.origin);
    query.EnterTextBox(*shape);
}

void WriteShapeTextBoxLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    const auto direction = query.context.textFlowStack.Push(GetTextDirection());
    query.AskChildren(*this, V2MParam::ACROSS_LINES);
}

}  // namespace qro_write_ctrl
