#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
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

void FloatingContainerLayout::AskText(V2MParam& query) {
    for (FloatingTableLayout* table : GetFloatingTableLayouts()) {
        if (query.EnterFloatingText(*table))
            return;
    }
    query.AskChildren(*this, V2MParam::ACROSS_LINES);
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
