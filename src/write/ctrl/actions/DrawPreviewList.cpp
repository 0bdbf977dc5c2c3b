/*
 * Paints the sample picture of a list template: a number list, one big bullet or a plain caption.
 * Run builds a table of one cell in the document of a TablePreview, lets Sample fill the cell,
 * lays the table out and draws it scaled to the canvas. For number lists, drawStrokes then adds
 * lines where text would stand, using the positions from that layout. The order is fixed: the cell
 * is filled before the layout, and the zoom is known before the drawing.
 */
#include "write/ctrl/actions/DrawPreviewList.h"

#include "common/JCValue.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/Stroke.h"
#include "text/formats/NumberingFormat.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/actions/TablePreview.h"
#include "write/ctrl/editing/lists/ListTemplate.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::NumberingDef;

namespace {

// In points.
constexpr float CAPTION_SIZE = 60;
constexpr float BULLET_SIZE = 120;
constexpr float NUMBER_SIZE = 45;
// In a multilevel list the item index is also the level, so this must not exceed LEVEL_COUNT.
constexpr int ITEM_COUNT = 3;

// A new template has no look yet: what it starts from is shown.
unsigned int getShownCode(unsigned int code) {
    switch (code) {
        case NumberingFormatUtils::NEW_BULLET:
            return ListTemplate::USUAL_BULLET;
        case NumberingFormatUtils::NEW_NUMBER:
            return ListTemplate::USUAL_NUMBER;
        default:
            return code;
    }
}

// Fills the one cell of the picture.
class Sample {
public:
    Sample(qro_write::Document& document, unsigned int code)
        : document_(document),
          formats_(document.GetFormatManager()),
          look_(document, code, nullptr, nullptr) {}

    // True for number lists alone: neither a bullet nor the empty template gets several items and
    // strokes.
    bool IsList() const { return look_.GetCode() != ListTemplate::NONE && !look_.IsBullet(); }

    // The caption is used only when the template is neither a list nor a bullet.
    void Fill(qro_write::CellNode& cell, const std::u16string& caption) const {
        if (IsList())
            AddItems(cell);
        else if (look_.IsBullet())
            AddBullet(cell);
        else
            AddText(cell, caption, MakeRunFormat(CAPTION_SIZE));
    }

private:
    static RunFormat MakeRunFormat(float size) {
        RunFormat format;
        format.SetSize(size);
        format.SetSizeCs(size);
        return format;
    }

    void AddText(qro_write::CellNode& cell, const std::u16string& text,
                 const RunFormat& format) const {
        ParagraphFormat paragraph;
        paragraph.SetLogicalAlign(qro_common::JCValue::CENTER);
        cell.AppendChildNode(qro_write::NodeUtils::CreateParagraphNode(
            text, true, formats_.GetRunFormats().Register(format),
            formats_.GetParagraphFormats().Register(paragraph)));
    }

    void AddBullet(qro_write::CellNode& cell) const {
        const int index = look_.MakeLevel(0, 0);
        // A negative index means that there is no level to read; a default format then supplies
        // the text and the font index.
        const qro_text::NumberingFormat level =
            index >= 0 ? *document_.GetNumberingManager().GetNumberingFormats().Get(index)
                       : qro_text::NumberingFormat();
        RunFormat format = MakeRunFormat(BULLET_SIZE);
        // Only the font comes from the level, since the same character may be another sign in
        // another font. The size stays that of the sample.
        if (level.GetRunFormatIndex() >= 0) {
            const RunFormat& own = *formats_.GetRunFormats().Get(level.GetRunFormatIndex());
            if (own.HasRunFontsIndex())
                format.SetRunFontsIndex(own.GetRunFontsIndex());
        }
        AddText(cell, level.GetLevelText(), format);
    }

    void AddItems(qro_write::CellNode& cell) const {
        constexpr int LINE_HEIGHT = 1200;
        const auto& numbering = document_.GetNumberingManager();
        qro_write::NumberingIns list(look_.MakeDefinition(0, 0), -1);
        // The sample counts from 1 on every level, whatever start the definition has.
        for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level)
            list.SetStartOverride(level, 1);
        // The items share this one instance, so a list of one level counts on from paragraph to
        // paragraph.
        const int listIndex = numbering.GetNumberingInstances().Register(list);
        const int runFormat = formats_.GetRunFormats().Register(MakeRunFormat(NUMBER_SIZE));
        for (int item = 0; item < ITEM_COUNT; ++item) {
            ParagraphFormat paragraph;
            paragraph.SetSpacingLine(LINE_HEIGHT);
            paragraph.SetSpacingRule(ParagraphFormat::RULE_EXACT);
            paragraph.SetRunIndex(runFormat);
            // A multilevel list shows its levels 0, 1 and 2, one in each item; any other list
            // keeps all three items on level 0.
            paragraph.SetNumberingRefIndex(numbering.GetNumberingRefs().Register(
                qro_write::NumberingRef(listIndex, look_.IsMultilevel() ? item : 0)));
            cell.AppendChildNode(qro_write::NodeUtils::CreateParagraphNode(
                true, runFormat, formats_.GetParagraphFormats().Register(paragraph)));
        }
    }

    // Held by reference, so the document has to outlive the sample.
    qro_write::Document& document_;
    const qro_write::FormatManager& formats_;
    const ListTemplate look_;
};

// Lines in the place of text, behind the numbers.
void drawStrokes(qro_renderer::Canvas& canvas, const TableLayout& table, float pixelsPerTwip) {
    constexpr uint32_t COLOR = 0xFFFF00FF;
    constexpr float WIDTH = 2;
    // In twips like the layout, so 300 are 15 points; it becomes pixels only when the line is
    // drawn.
    constexpr float DISTANCE = 300;  // above the lower edge of the number, and from the right
    qro_renderer::CanvasAttributeGuard attribute(canvas);
    qro_renderer::Stroke stroke;
    stroke.SetWidth(WIDTH);
    attribute.Get().SetPaintStyle(qro_renderer::Attribute::STROKE);
    attribute.Get().SetAntiAlias(false);
    attribute.Get().SetColor(COLOR);
    attribute.Get().SetStroke(&stroke);
    attribute.Apply();

    // The sample table has one row with one cell. If either is missing, the loop ends before its
    // first turn.
    const RowLayout* row = table.GetRow(0);
    const CellLayout* cell = row ? row->GetCell(0) : nullptr;
    for (int index = 0; cell && index < cell->GetChildCount(); ++index) {
        const auto& paragraph = static_cast<const ParagraphLayout&>(*cell->GetChild(index));
        const LineLayout* line = paragraph.GetLine(0);
        const WriteLineBlockLayout* block = line ? line->GetBlock(0) : nullptr;
        // A paragraph without a laid-out first block gets no stroke, but the ones after it still
        // do.
        if (!block || block->GetChildCount() == 0)
            continue;
        // The last child of the first block is taken for the number, and the stroke begins at its
        // right edge.
        const qro_ctrl::AbstractLayout& number = *block->GetChild(block->GetChildCount() - 1);
        // Each layout has its place relative to its parent, so the offsets are added up from the
        // row down to the line.
        const float lineX = row->GetX() + cell->GetX() + paragraph.GetX() + line->GetX();
        const float x = lineX + block->GetX() + number.GetX() + number.GetWidth();
        const float end = lineX + line->GetWidth() - DISTANCE;
        const float y = row->GetY() + cell->GetY() + paragraph.GetY() + line->GetY() +
                        block->GetY() + number.GetY() + number.GetHeight() - DISTANCE;
        // A number that reaches too far right leaves no room. With a line ending at 5000, the
        // stroke ends at 4700: a number ending at 2000 gets a stroke, one ending at 4800 doesn't.
        if (end > x)
            canvas.DrawLine(x * pixelsPerTwip, y * pixelsPerTwip, end * pixelsPerTwip,
                            y * pixelsPerTwip);
    }
}

}  // namespace

bool DrawPreviewList::Run(const ActionRequest& request, unsigned int templateCode,
                          const std::u16string& caption, qro_renderer::Canvas* canvas,
                          unsigned int width, unsigned int height) {
    // One pixel is taken off the side that sets the zoom, so a side of 1 would leave nothing to
    // draw on.
    if (!canvas || width < 2 || height < 2)
        return false;
    const auto canvasWidth = static_cast<float>(width);
    const auto canvasHeight = static_cast<float>(height);
    TablePreview preview(request.session, request.context.GetNativeInterface(), *canvas,
                         canvasWidth, canvasHeight);
    const Sample sample(preview.GetDocument(), getShownCode(templateCode));
    qro_write::TableFormat table;
    table.SetCellSpacing(100);
    qro_write::CellFormat cell;
    // A bullet or caption stands in the middle of the cell; a list keeps the default alignment.
    if (!sample.IsList())
        cell.SetAlign(qro_write::CellFormat::ALIGN_CENTER);
    preview.MakeTable(1, 1, table, cell,
                      [&](qro_write::CellNode& node) { sample.Fill(node, caption); });
    const TableLayout& layout = preview.LayOut();
    // The longer side of the canvas decides, and a square goes by its width. With a canvas of 201
    // by 101 pixels and a table 400 wide at full size, the zoom is 200 / 400 = 0.5.
    const float zoom = width >= height ? (canvasWidth - 1) / preview.GetWidthAt100()
                                       : (canvasHeight - 1) / preview.GetHeightAt100();
    if (!(zoom > 0))
        return false;
    preview.Draw(zoom, PreviewTableRenderer::TEXT);
    // The drawn width in pixels divided by the layout width in twips gives the scale: 0.5 * 400 /
    // 6000 is one pixel for 30 twips. The strokes come after the table so that it can't cover
    // them.
    if (sample.IsList())
        drawStrokes(*canvas, layout, zoom * preview.GetWidthAt100() / layout.GetWidth());
    return true;
}

}  // namespace qro_write_ctrl
