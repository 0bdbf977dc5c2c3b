/*
 * Makes a document from the source's, puts one table of equal cells into it, lays that out and
 * draws it. MakeTable, LayOut and then the size queries or Draw must be called in this order,
 * since each step needs what the one before stored: first the table node, then its layout. The
 * source's layout tree stays locked from construction to destruction.
 */
#include "write/ctrl/actions/TablePreview.h"

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/model/Story.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_write::NodeUtils;
using qro_write::TableWidth;

namespace {

// A twip is 1/1440 inch: at 160 dots per inch, 720 twips give 80 pixels.
float toPixels(float twips) {
    return twips * qro_base::Environment::GetInstance()->GetScreenResolution() / 1440;
}

}  // namespace

// The lock is the first member, so it is taken before the source's document is read and released
// only after the preview's session is gone.
TablePreview::TablePreview(WriteDocumentSession& source, qro_ctrl::NativeInterface& facade,
                           qro_renderer::Canvas& canvas, float canvasWidth, float canvasHeight)
    : sourceLock_(source.GetLayoutTreeMutex()),
      session_(-1, "", new qro_write::Document(*source.GetDocument(), false, false), facade),
      canvas_(canvas),
      canvasWidth_(canvasWidth),
      canvasHeight_(canvasHeight) {}

TablePreview::~TablePreview() = default;

void TablePreview::MakeTable(int rows, int columns, const qro_write::TableFormat& tableFormat,
                             const qro_write::CellFormat& cellFormat,
                             const std::function<void(qro_write::CellNode&)>& fillCell) {
    const qro_write::FormatManager& formats = GetDocument().GetFormatManager();
    // Both counts must be above zero. On a canvas twice as wide as it is high, 5 rows and 5
    // columns give cells of 1000 by 500 twips.
    const float width = WIDTH / static_cast<float>(columns);
    const float height = WIDTH * canvasHeight_ / canvasWidth_ / static_cast<float>(rows);
    qro_write::TableFormat table = tableFormat;
    // With a fixed layout the widths of the grid count, whatever the cells contain.
    table.SetLayout(qro_write::TableFormat::LAYOUT_FIXED);
    qro_write::RowFormat row;
    // A row may grow beyond its share when its content is higher. The final height is therefore
    // known only after LayOut.
    row.SetHeight({qro_write::RowHeight::AT_LEAST, qro_base::SaturateToInt(height)});
    qro_write::CellFormat cell = cellFormat;
    cell.SetWidth({TableWidth::TWIPS, width});
    // Registered once before the loops, because all rows share one format and all cells another.
    const int rowFormat = formats.GetRowFormats().Register(row);
    const int cellIndex = formats.GetCellFormats().Register(cell);

    table_ = new qro_write::TableNode(rows, formats.GetTableFormats().Register(table), nullptr,
                                      new qro_write::TableGrid(std::vector<float>(columns, width)));
    for (int rowIndex = 0; rowIndex < rows; ++rowIndex) {
        // Room for the cells and for the row break that follows them.
        auto* rowNode = new qro_write::RowNode(columns + 1, rowFormat, -1);
        for (int column = 0; column < columns; ++column) {
            auto* cellNode = new qro_write::CellNode(4, cellIndex);
            fillCell(*cellNode);
            rowNode->AppendChildNode(cellNode);
        }
        NodeUtils::AppendRowBreakNode(*rowNode, -1);
        table_->AppendChildNode(rowNode);
    }
    auto* body = static_cast<qro_write::BodyNode*>(GetDocument().GetMainStory()->GetRootNode());
    // The section has to be added before the next line can fetch it as the body's first child.
    NodeUtils::AddDefaultSectionNode(body);
    auto* section = static_cast<qro_text::CompositeNode*>(body->GetChildNode(0));
    section->AppendChildNode(table_);
    // A paragraph follows because a section's text can't end with a table.
    section->AppendChildNode(NodeUtils::CreateParagraphNode(true, -1, -1));
    session_.LoadNumbering();
}

const TableLayout& TablePreview::LayOut() {
    LayoutContext context(session_, LayoutContext::PREVIEW);
    qro_text::CompositeNode* root = GetDocument().GetMainStory()->GetRootNode();
    // These values stand in for what a layout of whole pages would have set before it reached a
    // table. Each is held in a named variable, since a temporary would end with its statement,
    // before the table is laid out.
    const auto story = context.PushStoryId(GetDocument().GetMainStory()->GetId());
    const auto pushedRoot = context.rootNodes.Push(root);
    const auto direction = context.textDirections.Push(qro_text::TextDirectionValue::LR_TB);
    const qro_filter::PushedNode node(context.GetFormatResolver(), table_);
    // The view owns the layout; only its address is kept, for the size queries and Draw.
    layout_ = &LayoutUtils::MakeTableLayout(context, *table_, false, false);
    return *layout_;
}

// LayOut has to come first, as the layout pointer is null until then.
float TablePreview::GetWidthAt100() const {
    return toPixels(layout_->GetWidth());
}

float TablePreview::GetHeightAt100() const {
    return toPixels(layout_->GetHeight());
}

void TablePreview::Draw(float zoom, PreviewTableRenderer::Content content) {
    // The font and tab caches come from the preview's own view, so drawing leaves those of the
    // source's view alone.
    WriteDocumentView& view = *session_.GetDocumentView();
    WriteRenderContext context;
    context.session = &session_;
    context.listeners = &session_.GetActionListeners();
    context.fontSizeStorage = &view.GetFontSizeStorage();
    context.runFontsSizeStorage = &view.GetRunFontsSizeStorage();
    context.tabsCacheManager = &view.GetTabsCacheManager();
    context.renderMode = WriteRenderContext::PAGE_OUTPUT;
    context.displaySelection = context.displayCaret = context.displayComments = false;
    context.viewWidth = canvasWidth_;
    context.viewHeight = canvasHeight_;
    // Relative to the sizes at 100 percent: a table that is 200 pixels wide there is drawn 100
    // wide at 0.5.
    context.zoom = zoom;
    PreviewTableRenderer(GetDocument(), context, *layout_, content)
        .Draw(canvas_, canvasWidth_, canvasHeight_);
}

}  // namespace qro_write_ctrl
