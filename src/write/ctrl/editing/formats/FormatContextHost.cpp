#include "write/ctrl/editing/formats/FormatContext.h"

#include <algorithm>

#include "base/Saturate.h"
#include "fonts/FontManager.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "write/ctrl/editing/formats/HighlightPalette.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::RunFormat;

namespace {

constexpr int MIXED = FormatStatusValue::MIXED;
constexpr int MIXED_LENGTH = FormatStatusValue::MIXED_LENGTH;

struct Toggle {
    int RunFormatStatus::*field;
    RunFormat::PROPERTY property;
};

constexpr Toggle TOGGLES[] = {
    {&RunFormatStatus::bold, RunFormat::BOLD},
    {&RunFormatStatus::italic, RunFormat::ITALIC},
    {&RunFormatStatus::strike, RunFormat::STRIKE},
    {&RunFormatStatus::outline, RunFormat::OUTLINE},
    {&RunFormatStatus::shadow, RunFormat::SHADOW},
    {&RunFormatStatus::emboss, RunFormat::EMBOSS},
    {&RunFormatStatus::imprint, RunFormat::IMPRINT},
    {&RunFormatStatus::allCaps, RunFormat::CAPS},
    {&RunFormatStatus::smallCaps, RunFormat::SMALL_CAPS},
};

// One font for all scripts. The document names it, so that it is written with the file.
int registerFonts(qro_write::Document& document, int font) {
    const auto* fonts = qro_common::FontManager::instance;
    const std::string* name = fonts ? fonts->GetFontName(font) : nullptr;
    if (name)
        document.RegisterFont(font, *name);
    return document.GetFormatManager().GetRunFonts().Register(
        qro_text::RunFonts(font, font, font, font, 0, 0));
}

}  // namespace

void FormatContext::ApplyToRunFormat(qro_write::Document& document, const RunFormatStatus& status,
                                     RunFormat& format) {
    if (status.fontIndex != MIXED)
        format.SetRunFontsIndex(registerFonts(document, status.fontIndex));
    if (status.styleIndex != MIXED)
        format.SetStyleIndex(status.styleIndex);
    for (const Toggle& toggle : TOGGLES) {
        if (status.*toggle.field != MIXED)
            format.SetToggle(toggle.property, status.*toggle.field & 3);
    }
    if (status.doubleStrike != MIXED)
        format.SetDoubleStrike(status.doubleStrike != 0);
    if (status.emphasis != MIXED)
        format.SetEm(static_cast<uint8_t>(status.emphasis));
    if (status.vertAlign != MIXED)
        format.SetVertAlign(static_cast<uint8_t>(status.vertAlign));
    if (status.rightToLeft == 1)
        format.SetRtl(true);
    else if (status.rightToLeft != MIXED)
        format.ClearRtl();
    if (status.fontSizeDecidable && status.fontSize != -1)
        format.SetSize(status.fontSize);
    if (status.underlineIndex != MIXED_LENGTH)
        format.SetUnderlineIndex(status.underlineIndex);
    if (status.spacing != MIXED_LENGTH)
        format.SetSpacing(static_cast<int16_t>(status.spacing));
    if (status.position != MIXED_LENGTH)
        format.SetPosition(static_cast<int16_t>(status.position));
    if (status.width != MIXED)
        format.SetWidth(static_cast<uint16_t>(status.width));
    if (status.colorDecidable)
        format.SetColor(status.color);
    if (status.highlightIndex != MIXED_LENGTH)
        format.SetHightlightColor(GetHighlightColor(status.highlightIndex));
}

void FormatContext::ApplyToParagraphFormat(const qro_write::Document& document,
                                           const ParagraphFormatStatus& status,
                                           qro_text::ParagraphFormat& format) {
    const bool hasFirstLine = status.firstLine != MIXED_LENGTH;
    const int firstLine = std::clamp<int>(status.firstLine, -INT16_MAX, INT16_MAX);
    const bool hangs = hasFirstLine && firstLine < 0;
    if (status.align != MIXED)
        format.SetLogicalAlign(static_cast<uint8_t>(status.align));
    if (status.outlineLevel != MIXED)
        format.SetOutlineLevel(static_cast<uint8_t>(status.outlineLevel));
    if (status.left != FormatStatusValue::MIXED_INDENT)
        format.SetLeft(
            qro_base::SaturateToInt(static_cast<double>(status.left) - (hangs ? firstLine : 0)));
    if (status.right != FormatStatusValue::MIXED_INDENT)
        format.SetRight(status.right);
    if (hangs)
        format.SetHanging(static_cast<int16_t>(-firstLine));
    else if (hasFirstLine)
        format.SetFirstLine(static_cast<int16_t>(firstLine));
    if (status.spacingBefore != MIXED) {
        format.SetSpacingBefore(static_cast<uint16_t>(status.spacingBefore));
        format.SetSpacingBeforeLines(0);
        format.SetSpacingBeforeAuto(false);
    }
    if (status.spacingAfter != MIXED) {
        format.SetSpacingAfter(static_cast<uint16_t>(status.spacingAfter));
        format.SetSpacingAfterLines(0);
        format.SetSpacingAfterAuto(false);
    }
    if (status.spacingLine != MIXED)
        format.SetSpacingLine(static_cast<uint16_t>(status.spacingLine));
    if (status.spacingRule != MIXED)
        format.SetSpacingRule(static_cast<uint8_t>(status.spacingRule));
    if (status.styleIndex != MIXED &&
        status.styleIndex !=
            document.GetStyleManager().GetDefaultStyleIndex(qro_write::Style::PARAGRAPH))
        format.SetStyleIndex(status.styleIndex);
    if (status.bidi != MIXED)
        format.SetBidi(status.bidi != 0);
}

}  // namespace qro_write_ctrl
