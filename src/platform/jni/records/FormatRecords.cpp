/*
 * Translates run formats, page setups and styles between the engine's indexed model and the flat
 * records that the host sees. Towards the host, indices are followed into the document's pools and
 * replaced by names, colours and numbers; towards the engine, names and underlines are registered
 * to get indices again. Values that are undecided keep the defaults of the record, which is how a
 * mixed selection survives the trip both ways. Fonts come from the shared FontManager instance,
 * which may be null, while borders, underlines and the colour scheme come from the document.
 */
#include "platform/jni/records/FormatRecords.h"

#include <array>

#include "base/characters/Utf8.h"
#include "common/colors/ThemeManager.h"
#include "fonts/FontManager.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "text/formats/Underline.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/Style.h"

namespace qro_ni {

namespace {

using qro_text::BORDER_TYPE;
using qro_write_ctrl::FormatStatusValue;
using qro_write_ctrl::RunFormatStatus;

// Gives no name for a negative index or while there is no font manager. The document's own name is
// taken only when it is asked for and the index is in its table; otherwise the font manager's
// locale name is used.
std::optional<std::u16string> getFontName(const qro_write::Document& document, int fontIndex,
                                          bool useOwnName) {
    const qro_common::FontManager* fonts = qro_common::FontManager::instance;
    if (fontIndex < 0 || !fonts)
        return std::nullopt;
    const auto own = document.GetFonts().find(fontIndex);
    return qro_base::ToUtf16(useOwnName && own != document.GetFonts().end()
                                 ? own->second
                                 : fonts->GetLocaleFontName(fontIndex));
}

// Fills the underline fields in one of three ways: a mixed selection leaves them all at -1 and 0,
// no underline sets just the flag to 0, and a real underline sets the flag to 1 and fills in type
// and colour.
void describeUnderline(HostRunFormat& format) {
    const qro_text::Underline* underline = format.status.underline;
    // This test must come before the one for a missing underline, or a mixed selection with a null
    // pointer would be reported as not underlined.
    if (format.status.underlineIndex == FormatStatusValue::MIXED_LENGTH)
        return;
    if (!underline || underline->GetType() <= qro_text::Underline::NONE) {
        format.underline = 0;
        return;
    }
    const bool isAutomatic = underline->GetColor().IsAutomatic();
    format.underline = 1;
    format.underlineType = underline->GetType();
    format.underlineColorFlag = isAutomatic;
    // An automatic underline is drawn in the colour of the text, so that colour is reported while
    // the flag still says automatic.
    format.underlineColorValue =
        toHostColor(isAutomatic ? format.status.color : underline->GetColor(), nullptr);
}

// Null for a side that has none.
const qro_text::BorderLine* findLine(const qro_write::FormatManager& formats, int border,
                                     BORDER_TYPE::Enum side) {
    // The lookup takes two steps, from border to line index and from line index to line. A
    // negative index at either step means that there is nothing to fetch, and is caught before the
    // pool is asked.
    if (border < 0)
        return nullptr;
    const int line = formats.GetBorders().Get(border)->GetBorderIndex(side);
    return line < 0 ? nullptr : formats.GetBorderLines().Get(line);
}

}  // namespace

HostRunFormat toHostRunFormat(const qro_write::Document& document, const RunFormatStatus& status,
                              bool useOwnName) {
    // Opaque black in ARGB. The literal does not fit a signed 32-bit number, hence the cast; Java
    // sees -16777216.
    constexpr jint BLACK = static_cast<jint>(0xFF000000);
    HostRunFormat format{.status = status,
                         .fontName = getFontName(document, status.fontIndex, useOwnName),
                         .colorValue = BLACK};
    // Undecided colours keep flag -1 with black, automatic ones get flag 1 with black, and
    // explicit ones get flag 0 with their own value.
    if (status.colorDecidable) {
        format.colorFlag = status.color.IsAutomatic();
        if (!status.color.IsAutomatic())
            format.colorValue = toHostColor(status.color, nullptr);
    }
    describeUnderline(format);
    return format;
}

RunFormatStatus toEngineRunFormat(const qro_write::Document& document,
                                  const HostRunFormat& format) {
    // Starting from a copy carries over the values that need no translation, and also those that
    // the host left undecided.
    RunFormatStatus status = format.status;
    // A font that the device lacks is kept by its name.
    qro_common::FontManager* fonts = qro_common::FontManager::instance;
    if (format.fontName && !format.fontName->empty() && fonts)
        status.fontIndex = fonts->Register(qro_base::ToUtf8(*format.fontName));
    // A flag of -1 leaves the colour as the copy has it. With 1 the colour value is ignored and a
    // default Color is used.
    if (format.colorFlag >= 0) {
        status.colorDecidable = true;
        status.color =
            format.colorFlag == 1 ? qro_common::Color() : toEngineColor(format.colorValue);
    }
    // Only 0 and 1 are acted on. With -1, neither branch runs and the copied underline stays, so a
    // mixed selection is not flattened.
    if (format.underline == 0)
        status.underlineIndex = -1;
    if (format.underline == 1) {
        const auto color = qro_common::ColorValue::ARgb::FromArgb32(
            static_cast<uint32_t>(format.underlineColorValue));
        const auto& underlines = document.GetFormatManager().GetUnderlines();
        // The pool returns the index of the entry, and the pointer is then fetched by that index,
        // so both members of the status describe the same underline.
        status.underlineIndex = document.GetFormatManager().GetUnderlines().Register(
            {static_cast<signed char>(format.underlineType), format.underlineColorFlag == 1,
             color.ToRgb()});
        status.underline = underlines.Get(status.underlineIndex);
    }
    return status;
}

// The page values are always filled in. Border values are reported only if all four sides have a
// line, and then each property only if the sides agree on it.
HostPageSetup toHostPageSetup(const qro_write::Document& document,
                              const qro_write::SectionProperties& section) {
    HostPageSetup setup;
    setup.page = {.width = static_cast<float>(section.GetPageWidth()),
                  .height = static_cast<float>(section.GetPageHeight()),
                  .portrait = section.GetPortrait(),
                  .margins = {.top = static_cast<float>(section.GetTopMargin()),
                              .left = static_cast<float>(section.GetLeftMargin()),
                              .bottom = static_cast<float>(section.GetBottomMargin()),
                              .right = static_cast<float>(section.GetRightMargin()),
                              .header = static_cast<float>(section.GetHeaderDistance()),
                              .footer = static_cast<float>(section.GetFooterDistance()),
                              .gutter = static_cast<float>(section.GetGutter())},
                  .gutterAtTop = document.GetDocProperties().GetGutterAtTop()};
    setup.textFlow = section.GetTextDirection();

    std::array<const qro_text::BorderLine*, 4> lines;
    // The enum value doubles as the array index, so TOP to RIGHT must stay within 0 to 3.
    for (int side = BORDER_TYPE::TOP; side <= BORDER_TYPE::RIGHT; ++side) {
        lines[side] = findLine(document.GetFormatManager(), section.GetPageBorder(),
                               static_cast<BORDER_TYPE::Enum>(side));
        // One side without a line leaves the border at its defaults. The code below depends on
        // this return, as it dereferences all four pointers.
        if (!lines[side])
            return setup;
    }
    // Compares one property of each line with that of the first, using a pointer to the getter.
    const auto haveAll = [&](auto get) {
        return std::ranges::all_of(
            lines, [&](const auto* line) { return (line->*get)() == (lines[0]->*get)(); });
    };
    // The properties are judged one by one: four lines of equal width but different styles give a
    // borderStyle of -1 and still a real borderSize.
    if (haveAll(&qro_text::BorderLine::GetStyle))
        setup.borderStyle = lines[0]->GetStyle();
    if (haveAll(&qro_text::BorderLine::GetWidth))
        setup.borderSize = lines[0]->GetWidth();
    if (haveAll(&qro_text::BorderLine::GetColor)) {
        setup.borderColor =
            toHostColor(lines[0]->GetColor(), document.GetThemeManager().GetColorScheme());
    }
    return setup;
}

// Reads just the formats that the style itself points to. Where an index is negative, the fields
// of that group keep their defaults, such as size 0 and not bold.
HostStyle toHostStyle(const qro_write::Document& document, const qro_write::Style& style,
                      int itemIndex) {
    HostStyle entry{.type = style.GetType(),
                    .itemIndex = itemIndex,
                    .styleName = style.GetName(),
                    .uiName = style.GetUIName()};
    const qro_write::FormatManager& formats = document.GetFormatManager();
    const qro_common::ColorScheme* scheme = document.GetThemeManager().GetColorScheme();
    if (style.GetRunFormatIndex() >= 0) {
        const qro_text::RunFormat& run = *formats.GetRunFormats().Get(style.GetRunFormatIndex());
        entry.size = qro_base::SaturateToInt(run.GetSize());
        // The stored value is a number and not a flag; anything other than 1 counts as not bold,
        // and the same holds for italic.
        entry.bold = run.GetBold() == 1;
        entry.italic = run.GetItalic() == 1;
        entry.fontColor = toHostColor(run.GetColor(), scheme);
    }
    if (style.GetParagraphFormatIndex() >= 0) {
        const qro_text::ParagraphFormat& paragraph =
            *formats.GetParagraphFormats().Get(style.GetParagraphFormatIndex());
        entry.outline = paragraph.GetOutlineLevel();
        entry.after = paragraph.GetSpacingAfter();
        entry.before = paragraph.GetSpacingBefore();
        // Only the bottom side is looked at, so a style with lines on its other sides alone still
        // shows no border.
        if (const auto* line = findLine(formats, paragraph.GetBorderIndex(), BORDER_TYPE::BOTTOM)) {
            entry.border = true;
            entry.borderColor = toHostColor(line->GetColor(), scheme);
        }
    }
    return entry;
}

}  // namespace qro_ni
