/*
 * Fills the pools of a new document with the records that others expect at fixed indices. The
 * constructor registers them while the pools are still empty, which is what gives them index 0;
 * anything registered earlier in those pools would shift them.
 */
#include "write/model/formats/FormatManager.h"

#include "common/RunLanguage.h"
#include "math/model/MathRunFormat.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/formats/Underline.h"
#include "write/model/formats/AsianLayout.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FitText.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/Tabs.h"
#include "write/model/formats/TextEffects.h"

namespace qro_write {

FormatManager::FormatManager() {
    runFormats_.Register(qro_text::RunFormat());
    InitDefaultBorders();
}

// Defined here because the header only declares the record types, and destroying the pools needs
// them complete.
FormatManager::~FormatManager() = default;

void FormatManager::InitDefaultBorders() {
    constexpr float WIDTH = 20;
    constexpr qro_common::ColorValue::Rgb LIGHT_GREY(204, 204, 204);
    // The line goes first, as the border refers to it by the index returned here. All four sides
    // share that one line.
    const int line = borderLines_.Register(qro_text::BorderLine(
        qro_text::BORDER_STYLE::SINGLE, WIDTH, 0, false, LIGHT_GREY, false, false, false));

    qro_text::Border border;
    for (const auto side : {qro_text::BORDER_TYPE::LEFT, qro_text::BORDER_TYPE::TOP,
                            qro_text::BORDER_TYPE::RIGHT, qro_text::BORDER_TYPE::BOTTOM})
        border.SetBorderIndex(side, line);
    borders_.Register(border);
}

} // namespace qro_write
