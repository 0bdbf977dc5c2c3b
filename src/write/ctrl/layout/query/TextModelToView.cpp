#include "write/ctrl/layout/lines/ParagraphLayout.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/floating/WriteShapeTextBoxLayout.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/lines/WriteMathLayout.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;
using qro_text::TextDirectionValue;
using qro_text_ctrl::LineBlockItemLayout;

namespace {

LayoutParamContext::Extent getExtent(const AbstractLayout& layout,
                                     const LayoutParamContext& context) {
    return {context.origin, layout.GetWidth(), layout.GetHeight(), layout.GetPos(),
            layout.GetSize()};
}

// Stands at a paragraph, whose formats the resolver then has, and leaves it at the end.
class ReaderScope {
public:
    ReaderScope(IWriteParagraphReader& reader, qro_text::ParagraphNode& paragraph, int position)
        : reader_(reader) {
        using qro_text::NodeUtils;
        reader_.Init(static_cast<qro_text::CompositeNode&>(*NodeUtils::GetRootNode(paragraph)),
                     *NodeUtils::GetTopNode(paragraph), position);
    }
    ReaderScope(const ReaderScope&) = delete;
    ReaderScope& operator=(const ReaderScope&) = delete;
    ~ReaderScope() { reader_.Clear(); }

private:
    IWriteParagraphReader& reader_;
};

}  // namespace

// From a paragraph, or the text of a shape, down to the characters of a line.

bool ParagraphLayout::Contains(qro_ctrl::M2VParam& param) {
    return AbstractLayout::Contains(param);
}

void ParagraphLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    LayoutParamContext& context = query.context;
    const auto origin = context.PushOrigin(*this);
    context.paragraph = getExtent(*this, context);
    context.paragraphLineCount = GetChildCount();
    if (context.stopAtParagraph) {
        context.hitParagraph = this;
        context.paragraphChildCount = node_.GetChildCount();
        query.caretRect = {context.origin.x, context.origin.y, GetWidth(), GetHeight()};
        return;
    }
    const auto direction = context.textFlowStack.Push(direction_);
    const ReaderScope reader(context.GetReader(), node_, GetPos());
    context.paragraphRightToLeft = context.GetFormatResolver().GetParagraphResolver().IsBidi();
    if (AbstractLayout* line = query.FindChild(*this))
        query.EnterContent(*line);
}

void LineLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    const auto origin = query.context.PushOrigin(*this);
    query.context.line = getExtent(*this, query.context);
    if (AbstractLayout* block = query.FindChild(*this))
        query.EnterContent(*block);
}

void WriteLineBlockLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    const auto origin = query.context.PushOrigin(*this);
    query.context.lineBlockOrigin = query.context.origin;
    const int index = FindItem(query);
    if (index < 0)
        return;
    query.EnterContent(*GetChild(index));
}

int WriteLineBlockLayout::FindItem(M2VParam& query) const {
    const int last = GetChildCount() - 1;
    // The keys for the ends of a line go past a list number.
    if (query.navigationKey == qro_ctrl::NAVIGATION_LINE_START)
        return std::min(numberingItemCount_, last);
    if (query.navigationKey == qro_ctrl::NAVIGATION_LINE_END)
        return last;
    for (int index = numberingItemCount_; index <= last; ++index) {
        if (GetChild(index)->Contains(query))
            return index;
    }
    return -1;
}

void WriteTextLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    LayoutParamContext& context = query.context;
    const auto origin = context.PushOrigin(*this);
    const LayoutParamContext::LineBlockItem* item = query.MakeResult();
    if (query.direct)
        return;
    // The text is that of a shape: it stands there or nowhere.
    AbstractLayout* const shape = item ? item->layout : nullptr;
    const LayoutParamContext::ShapeInfo* info = context.GetShapeInfo();
    query.ResetResult();
    if (!shape || !info)
        return;
    const qro_base::ScopedValue place(
        context.origin,
        qro_graphics::Point(info->bounds.x - shape->GetX(), info->bounds.y - shape->GetY()));
    query.EnterTextBox(*shape);
}

void WriteMathLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    const auto origin = query.context.PushOrigin(*this);
    query.MakeResultForMath();
}

bool WriteShapeTextBoxLayout::Contains(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    if (!query.IsShownBy(query.GetEffectiveStoryId(), GetStoryId()))
        return false;
    const auto offset = query.AskInShownStory(GetStoryId());
    return AbstractLayout::Contains(param);
}

void WriteShapeTextBoxLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    LayoutParamContext& context = query.context;
    query.RecordContainer(*this);
    const auto offset = query.AskInShownStory(GetStoryId());
    const auto origin = context.PushOrigin(*this);
    const auto formats = context.PushNewFormatContext();
    // The lines of the box stand free of the section's grid.
    const qro_base::ScopedValue<int> grid(context.gridType,
                                          qro_write::SectionProperties::GRID_DEFAULT);
    const qro_base::ScopedValue inTextBox(context.inTextBox, true);
    context.pageOrigin = context.columnOrigin = context.origin;
    if (AbstractLayout* child = query.FindChild(*this))
        query.EnterContent(*child);
}

}  // namespace qro_write_ctrl
