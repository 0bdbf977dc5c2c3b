/*
 * Puts a box around the pages of some sections, or takes their border away. Edit finds the stretch
 * of sections, and each one gets a box built on its own old border, so different spacing in
 * different sections is kept. Lines and borders are registered with the FormatManager, and a
 * section holds only an index, where -1 means no border.
 */
#include "write/ctrl/editing/pages/ChangePageBorder.h"

#include "ctrl/actions/EventCodes.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "write/ctrl/editing/pages/SectionChanges.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_write_ctrl {

using qro_common::Color;
using qro_common::ColorValue;
using qro_text::Border;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;
using qro_write::SectionProperties;

namespace {

// As 0 stands for the colour of the text, 0x000000 doesn't give a fixed black. The alpha byte is
// dropped, so 0xFF0000 is red without one.
Color makeColor(int color) {
    return color == 0 ? Color()
                      : Color(ColorValue::ARgb::FromArgb32(static_cast<uint32_t>(color)).ToRgb());
}

// A box whose lines keep what the command doesn't say.
int makeBox(const qro_write::FormatManager& formats, int oldBorder, int style, float width,
            const Color& color) {
    constexpr int16_t USUAL_SPACE = 480;
    const Border old = oldBorder >= 0 ? *formats.GetBorders().Get(oldBorder) : Border();
    Border border;
    for (const auto side :
         {BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT}) {
        BorderLine line;
        // This space lasts only where the side had no line, as an old line replaces the whole
        // object. Style, width and colour have to come after that, or the old ones would win.
        line.SetSpace(USUAL_SPACE);
        if (old.GetBorderIndex(side) >= 0)
            line = *formats.GetBorderLines().Get(old.GetBorderIndex(side));
        line.SetStyle(static_cast<qro_text::BORDER_STYLE::Enum>(style));
        line.SetWidth(width);
        line.SetColor(color);
        border.SetBorderIndex(side, formats.GetBorderLines().Register(line));
    }
    return formats.GetBorders().Register(border);
}

std::optional<TextStretch> findPart(WriteDocumentSession& session, int extent) {
    if (extent == ChangePageBorder::SELECTED_SECTIONS)
        return FindSelectedBody(session);
    const int size =
        static_cast<int>(session.GetDocument()->GetMainStory()->GetRootNode()->GetSize());
    // An empty stretch at 0 touches just the first section.
    return TextStretch{0, extent == ChangePageBorder::ALL_SECTIONS ? size : 0};
}

}  // namespace

bool ChangePageBorder::Edit(EditScope& scope, int extent, int display, int, int, int kind,
                            int style, float width, int color) {
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    const std::optional<TextStretch> part = findPart(session, extent);
    // A selected stretch of the body is required even where the extent doesn't use it.
    if (!part || !FindSelectedBody(session))
        return false;
    const qro_write::FormatManager& formats = session.GetDocument()->GetFormatManager();
    return ChangeSections(scope, *part, [&](SectionProperties& section) {
        section.SetPageBorderDisplay(display);
        if (kind == BOX) {
            section.SetPageBorder(
                makeBox(formats, section.GetPageBorder(), style, width, makeColor(color)));
        } else {
            section.SetPageBorder(-1);
            // Only taking the border away resets this; a box leaves it as it is.
            section.SetPageBorderOffsetFrom(SectionProperties::FROM_PAGE_EDGE);
        }
        return true;
    });
}

}  // namespace qro_write_ctrl
