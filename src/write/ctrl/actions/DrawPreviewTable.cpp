/*
 * Builds a table of empty paragraphs through TablePreview, lays it out and draws it as large as
 * the canvas allows, less a small margin. The order is fixed: the table has to exist before it is
 * laid out, and only its laid-out size gives the zoom for drawing. Style and look are read from
 * the session's document, whose formats the preview's own document is made from.
 */
#include "write/ctrl/actions/DrawPreviewTable.h"

#include <algorithm>

#include "base/Log.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/actions/TablePreview.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/tables/TableLimits.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_write::TableLook;

namespace {

// Of the selected table, or that of a new one.
TableLook findLook(WriteDocumentSession& session) {
    const int format = session.GetFormatContext().GetTableFormatIndex();
    // Index 0 is a format too, so only a negative index leads to the look of a new table.
    if (format >= 0)
        return session.GetDocument()->GetFormatManager().GetTableFormats().Get(format)->GetLook();
    TableLook look;
    look.SetFlag(TableLook::FIRST_ROW, true);
    look.SetFlag(TableLook::FIRST_COLUMN, true);
    look.SetFlag(TableLook::NO_VERTICAL_BANDING, true);
    return look;
}

int findStyle(const qro_write::StyleManager& styles, const std::u16string& name) {
    // A negative result leads to the second search, whose result is returned as it is, even when
    // it finds nothing.
    const int builtIn = styles.FindStyleByName(name, true);
    return builtIn >= 0 ? builtIn : styles.FindStyleByName(name, false);
}

}  // namespace

bool DrawPreviewTable::Run(const ActionRequest& request, const std::u16string& style, int rows,
                           int columns, qro_renderer::Canvas* canvas, unsigned int width,
                           unsigned int height) {
    // A cell that is smaller than a pixel shows nothing.
    const bool canBeSeen = canHaveCells(rows, columns) &&
                           static_cast<unsigned int>(rows) < height &&
                           static_cast<unsigned int>(columns) < width;
    // Checked before the preview is built, since that makes a whole document and divides by both
    // counts. With a width of 100, 99 columns pass and 100 don't.
    if (!canvas || !canBeSeen)
        return false;
    constexpr float MARGIN = 2;
    const auto canvasWidth = static_cast<float>(width);
    const auto canvasHeight = static_cast<float>(height);
    TablePreview preview(request.session, request.context.GetNativeInterface(), *canvas,
                         canvasWidth, canvasHeight);
    qro_write::TableFormat format;
    format.SetStyleIndex(findStyle(request.session.GetDocument()->GetStyleManager(), style));
    format.SetLook(findLook(request.session));
    preview.MakeTable(rows, columns, format, {}, [](qro_write::CellNode& cell) {
        cell.AppendChildNode(qro_write::NodeUtils::CreateParagraphNode(true, -1, -1));
    });
    preview.LayOut();
    const float tableWidth = preview.GetWidthAt100();
    const float tableHeight = preview.GetHeightAt100();
    // The smaller ratio keeps both sides inside. A canvas of 102 by 52 and a table of 200 by 200
    // give 0.5 and 0.25, so the table is drawn 50 by 50.
    const float zoom =
        std::min((canvasWidth - MARGIN) / tableWidth, (canvasHeight - MARGIN) / tableHeight);
    // A canvas 2 pixels wide can pass the first check with one column, but the margin leaves it a
    // zoom of 0. The negated form also turns away NaN.
    if (!(zoom > 0))
        return false;
    qro_base::Log(qro_base::LogPriority::Error, "QRO-NATIVE-PROFILE",
                  "canvasW = %f, canvasH = %f, tblRgn W = %f, tblRgn H = %f", canvasWidth,
                  canvasHeight, zoom * tableWidth, zoom * tableHeight);
    preview.Draw(zoom, PreviewTableRenderer::BARS);
    return true;
}

}  // namespace qro_write_ctrl
