/*
 * Gives a new format manager its first entries: a default run format, and a border whose left,
 * top, right and bottom sides share one light grey line.
 */
#include "write/model/FormatManager.h"

#include "common/RunLanguage.h"
#include "math/model/MathRunFormat.h"
#include "text/Border.h"
#include "text/BorderLine.h"
#include "text/ParagraphFormat.h"
#include "text/RunFonts.h"
#include "text/RunFormat.h"
#include "text/Underline.h"
#include "write/model/AsianLayout.h"
#include "write/model/CellFormat.h"
#include "write/model/FitText.h"
#include "write/model/Frame.h"
#include "write/model/RowFormat.h"
#include "write/model/Shade.h"
#include "write/model/TableFormat.h"
#include "write/model/Tabs.h"

namespace qro_write {

FormatManager::FormatManager() {
    runFormats_.Register(qro_text::RunFormat());
    InitDefaultBorders();
}

FormatManager::~FormatManager() = default;

void FormatManager::InitDefaultBorders() {
    constexpr float WIDTH = 20;
    constexpr qro_common::ColorValue::Rgb LIGHT_GREY(204, 204, 204);
    // The line has to be registered first, because the border refers to it by the index that
    // Register answers.
    const int line = borderLines_.Register(qro_text::BorderLine(
        qro_text::BORDER_STYLE::SINGLE, WIDTH, 0, false, LIGHT_GREY, false, false, false));

    // Only these four sides get the line; the others keep what a new Border has.
    qro_text::Border border;
    for (const auto side : {qro_text::BORDER_TYPE::LEFT, qro_text::BORDER_TYPE::TOP,
                            qro_text::BORDER_TYPE::RIGHT, qro_text::BORDER_TYPE::BOTTOM})
        border.SetBorderIndex(side, line);
    borders_.Register(border);
}

} // namespace qro_write
