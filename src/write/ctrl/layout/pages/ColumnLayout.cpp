#include "write/ctrl/layout/pages/ColumnLayout.h"

#include "text/nodes/CompositeNode.h"
#include "write/ctrl/layout/pages/ColumnFlow.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;
using qro_ctrl::LayoutType;

ColumnLayout::ColumnLayout(qro_text::Node& node) : CompositeLayout(20), node_(node) {}

ColumnLayout::~ColumnLayout() {
    LayoutUtils::ClearFloatingChildren(*this, 0);
}

void ColumnLayout::RemoveChildren(int from) {
    LayoutUtils::ClearFloatingChildren(*this, from);
    CompositeLayout::RemoveChildren(from);
}

void ColumnLayout::RemoveAll() {
    LayoutUtils::ClearFloatingChildren(*this, 0);
    CompositeLayout::RemoveAll();
}

int ColumnLayout::GetPos() const {
    const AbstractLayout* first = GetChild(0);
    // The rest of a table counts where the table begins.
    if (first && first->GetType() == LayoutType::CROSS_TABLE_REF &&
        static_cast<const CrossTableLayoutRef*>(first)->IsContinuation())
        first = GetChild(1);
    return first ? first->GetPos() - hiddenBefore_ : startPosition_;
}

int ColumnLayout::GetSize() const {
    const AbstractLayout* last = GetChild(GetChildCount() - 1);
    if (!last || (GetChildCount() == 1 && last->GetType() == LayoutType::CROSS_TABLE_REF &&
                  static_cast<const CrossTableLayoutRef*>(last)->IsContinuation()))
        return 0;
    return last->GetPos() + last->GetSize() + hiddenAfter_ - GetPos();
}

void ColumnLayout::AddChild(LayoutContext& context, AbstractLayout* child) {
    const qro_text::CompositeNode* root = context.rootNodes.Top();
    if (root && root->GetNodeType() == qro_text::NODE_BODY)
        context.pageStart = false;
    CompositeLayout::AddChild(child);
}

AbstractLayout* ColumnLayout::GetNextChild(int index, bool forward) const {
    const int step = forward ? 1 : -1;
    for (index += step; AbstractLayout* child = GetChild(index); index += step) {
        if (!LayoutUtils::IsFloatingLayout(*child))
            return child;
    }
    return nullptr;
}

bool ColumnLayout::IsLastParagraphLayoutRTL() const {
    const AbstractLayout* last = GetChild(GetChildCount() - 1);
    return last && last->GetType() == LayoutType::PARAGRAPH &&
           static_cast<const ParagraphLayout*>(last)->HasFlag(ParagraphLayout::RIGHT_TO_LEFT);
}

LayoutResult ColumnLayout::Layout(LayoutContext& context, IWriteParagraphReader& reader,
                                  bool singleColumn, int startPosition, float x, float y,
                                  float width, float height) {
    const auto origin = context.PushOrigin(x, y);
    SetX(x);
    SetY(y);
    SetWidth(width);
    SetHeight(height);
    startPosition_ = startPosition;
    return Flow(*this, context, reader, singleColumn, width, height).Run();
}

}  // namespace qro_write_ctrl
