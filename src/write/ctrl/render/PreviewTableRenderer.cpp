#include "write/ctrl/render/PreviewTableRenderer.h"

#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/Document.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;

PreviewTableRenderer::PreviewTableRenderer(qro_write::Document& document,
                                           WriteRenderContext& context, const TableLayout& table,
                                           Content content)
    : WriteBaseRenderer(document, context), table_(table), content_(content) {
    paragraphReader_.reset(
        qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(*formatResolver_, false));
}

PreviewTableRenderer::~PreviewTableRenderer() = default;

void PreviewTableRenderer::Draw(qro_renderer::Canvas& canvas, float width, float height) {
    constexpr uint32_t WHITE = 0xFFFFFFFF;
    const qro_renderer::CanvasAttributeGuard attribute(canvas);
    SetCanvas(&canvas);
    Fill(WHITE, {0, 0, width, height});
    auto& root = static_cast<qro_text::CompositeNode&>(
        *qro_text::NodeUtils::GetRootNode(table_.GetTableNode()));
    const auto pushedRoot = PushRoot(root);
    const auto pushedTop = PushTop(root);
    const auto direction = PushTextDirection(qro_text::TextDirectionValue::LR_TB);
    DrawTable(table_, {0, 0, ToPixels(table_.GetWidth()), ToPixels(table_.GetHeight())}, 0,
              table_.GetChildCount() - 1, -1, -1, true);
}

void PreviewTableRenderer::DrawParagraph(const ParagraphLayout& paragraph, const Rect& container,
                                         const Rect& rect, const qro_write_filter::TabsInfo* tabs,
                                         DIRECTION direction, unsigned char containerType) {
    if (content_ == BARS)
        DrawBar(paragraph, container.x, rect.y + rect.height);
    else
        WriteBaseRenderer::DrawParagraph(paragraph, container, rect, tabs, direction,
                                         containerType);
}

// Half as long as the first column is wide, in the colour that text would have.
void PreviewTableRenderer::DrawBar(const ParagraphLayout& paragraph, float x, float y) {
    const qro_text::ParagraphNode& node = paragraph.GetParagraphNode();
    if (node.GetChildCount() == 0)
        return;
    const qro_filter::PushedNode pushedParagraph(*formatResolver_, &node);
    const qro_filter::PushedNode run(*formatResolver_, node.GetChildNode(0));
    const uint32_t color = GetRunColor(formatResolver_->GetRunResolver().GetColor(),
                                       GetBackgroundColor(), colorScheme_);
    const float length = ToPixels(table_.GetGrid().GetWidth(0));
    lineStroke_.SetWidth(1);
    lineAttribute_->SetAntiAlias(false);
    lineAttribute_->SetColor(color);
    lineAttribute_->SetStroke(&lineStroke_);
    canvas_->SetAttribute(lineAttribute_.get());
    canvas_->DrawLine(x + length / 4, y, x + length * 3 / 4, y);
}

}  // namespace qro_write_ctrl
