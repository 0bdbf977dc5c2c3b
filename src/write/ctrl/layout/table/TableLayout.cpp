#include "write/ctrl/layout/table/TableLayout.h"

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableBuilder.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

TableLayout::TableLayout(qro_write::TableNode& node) : CompositeLayout(1), node_(node) {}

int TableLayout::GetPos() const {
    return qro_text::NodeUtils::GetAbsStart(node_);
}

int TableLayout::GetSize() const {
    return static_cast<int>(node_.GetSize());
}

qro_text::Node* TableLayout::GetNode() const {
    return &node_;
}

LayoutResult TableLayout::Layout(LayoutContext& context, IWriteParagraphReader& reader,
                                 bool sectionRightToLeft) {
    if (node_.GetTableGrid())
        grid_ = *node_.GetTableGrid();
    rightToLeft_ = context.GetFormatResolver().GetTableResolver().IsBidi(sectionRightToLeft);
    Builder(*this, context, reader).Run();
    return RESULT_NEXT;
}

RowLayout* TableLayout::GetRow(int index) const {
    return static_cast<RowLayout*>(GetChild(index));
}

std::vector<float> TableLayout::GetColumnEdges() const {
    const int count = grid_.GetWidthCount();
    std::vector<float> edges(1, 0.0f);
    edges.reserve(count + 1);
    for (int index = 0; index < count; ++index)
        edges.push_back(edges.back() + grid_.GetWidth(rightToLeft_ ? count - 1 - index : index));
    return edges;
}

}  // namespace qro_write_ctrl
