/*
 * Builds a fixed theme from the tables below: a colour scheme, a font scheme with heading and text
 * fonts by script, and a format scheme with a fill and three lines. SetDefaultTheme makes the
 * three parts and joins them in theme_, where the theme stays until ReleaseTheme is called. Fonts
 * are indices in the shared font manager, but fills and lines are indices in the document's own
 * drawing formats. The theme therefore fits only the document it was built for, and SetDocument
 * must come first.
 */
#include "write/ctrl/styles/OfficeThemeInitializer.h"

#include <array>

#include "common/shapes/FillFormat.h"
#include "common/shapes/LineFormat.h"
#include "drawing/model/FormatManager.h"
#include "fonts/FontManager.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

namespace {

using qro_common::ColorScheme;
using qro_common::ColorValue;
using qro_common::FontScheme;
using qro_common::FormatScheme;
using qro_common::LineValue;

// Names the three schemes inside the theme; the theme as a whole goes by GetThemeName.
constexpr const char16_t* SCHEME_NAME = u"Office";

// Colours are told apart by position alone, so the rows must keep this order. The compiler rejects
// a row too many, but a missing one would leave the last slot with a default colour.
constexpr std::array<qro_common::Color, ColorScheme::NAMED_COLOR_COUNT> COLORS = {
    ColorValue::Rgb(0x00, 0x00, 0x00),  // dk1
    ColorValue::Rgb(0xFF, 0xFF, 0xFF),  // lt1
    ColorValue::Rgb(0x1F, 0x49, 0x7D),  // dk2
    ColorValue::Rgb(0xEE, 0xEC, 0xE1),  // lt2
    ColorValue::Rgb(0x4F, 0x81, 0xBD),  // accent1
    ColorValue::Rgb(0xC0, 0x50, 0x4D),  // accent2
    ColorValue::Rgb(0x9B, 0xBB, 0x59),  // accent3
    ColorValue::Rgb(0x80, 0x64, 0xA2),  // accent4
    ColorValue::Rgb(0x4B, 0xAC, 0xC6),  // accent5
    ColorValue::Rgb(0xF7, 0x96, 0x46),  // accent6
    ColorValue::Rgb(0x00, 0x00, 0xFF),  // hlink
    ColorValue::Rgb(0x80, 0x00, 0x80),  // folHlink
};

// One script's pair of fonts: major for headings, minor for text.
struct ScriptFont {
    int script;  // a Windows language identifier
    const char* major;
    const char* minor;
};

// The key is the language identifier; the script names at the ends of the rows are only remarks.
// Keys must be unique, since a later row would overwrite an earlier one in both maps.
constexpr ScriptFont SCRIPT_FONTS[] = {
    {0x411, "ＭＳ ゴシック", "ＭＳ 明朝"},                    // Jpan
    {0x412, "맑은 고딕", "맑은 고딕"},                        // Hang
    {0x804, "宋体", "宋体"},                                  // Hans
    {0x404, "新細明體", "新細明體"},                          // Hant
    {0x401, "Times New Roman", "Arial"},                      // Arab
    {0x40D, "Times New Roman", "Arial"},                      // Hebr
    {0x41E, "Angsana New", "Cordia New"},                     // Thai
    {0x473, "Nyala", "Nyala"},                                // Ethi
    {0x445, "Vrinda", "Vrinda"},                              // Beng
    {0x447, "Shruti", "Shruti"},                              // Gujr
    {0x453, "MoolBoran", "DaunPenh"},                         // Khmr
    {0x44B, "Tunga", "Tunga"},                                // Knda
    {0x474, "Raavi", "Raavi"},                                // Guru
    {0x403, "Euphemia", "Euphemia"},                          // Cans
    {0x45C, "Plantagenet Cherokee", "Plantagenet Cherokee"},  // Cher
    {0x478, "Microsoft Yi Baiti", "Microsoft Yi Baiti"},      // Yiii
    {0x451, "Microsoft Himalaya", "Microsoft Himalaya"},      // Tibt
    {0x41F, "MV Boli", "MV Boli"},                            // Thaa
    {0x465, "Mangal", "Mangal"},                              // Deva
    {0x44A, "Gautami", "Gautami"},                            // Telu
    {0x449, "Latha", "Latha"},                                // Taml
    {0x45A, "Estrangelo Edessa", "Estrangelo Edessa"},        // Syrc
    {0x448, "Kalinga", "Kalinga"},                            // Orya
    {0x44C, "Kartika", "Kartika"},                            // Mlym
    {0x454, "DokChampa", "DokChampa"},                        // Laoo
    {0x459, "Iskoola Pota", "Iskoola Pota"},                  // Sinh
    {0x450, "Mongolian Baiti", "Mongolian Baiti"},            // Mong
    {0x42A, "Times New Roman", "Arial"},                      // Viet
    {0x422, "Microsoft Uighur", "Microsoft Uighur"},          // Uigh
    {0x437, "Sylfaen", "Sylfaen"},                            // Geor
};

// The caller owns the result. Only the Latin font and the script maps are filled in; other fields
// of the two sets keep their defaults.
FontScheme* CreateFontScheme() {
    qro_common::FontManager& fontManager = *qro_common::FontManager::instance;
    FontScheme::Fonts major, minor;
    major.latin = OfficeThemeInitializer::RegistFont(fontManager, "Cambria");
    minor.latin = OfficeThemeInitializer::RegistFont(fontManager, "Calibri");
    for (const ScriptFont& font : SCRIPT_FONTS) {
        // For 0x401, the major map gets the index of Times New Roman and the minor map that of
        // Arial.
        major.scripts[font.script] = OfficeThemeInitializer::RegistFont(fontManager, font.major);
        minor.scripts[font.script] = OfficeThemeInitializer::RegistFont(fontManager, font.minor);
    }
    return new FontScheme(SCHEME_NAME, std::move(major), std::move(minor));
}

// The placeholder colour is that of the shape that uses the theme's style.
int AddLineFormat(float width, const qro_common::Color& color,
                  const qro_drawing::FormatManager& formats) {
    qro_common::LineFormat line;
    line.SetCompoundStyle(LineValue::COMPOUND_SNG);
    line.SetDashStyle(LineValue::DASH_SOLID);
    line.SetWidth(width);
    line.SetCapStyle(LineValue::CAP_FLAT);
    // A line is painted with a fill of its own, so the colour goes there and not into the line
    // itself.
    line.GetFillFormat().SetColor(color);
    return formats.GetLineFormats().Register(line);
}

// The scheme holds indices, not formats. Its styles are referred to by position, so the order of
// the Add calls below matters: the lines run from thin to thick.
std::unique_ptr<FormatScheme> CreateFormatScheme(const qro_drawing::FormatManager& formats) {
    const qro_common::Color placeholder(ColorValue::PLACEHOLDER);
    // A separate copy, because the effects are meant for the thinnest line only; the fill and the
    // wider lines use the plain placeholder.
    qro_common::Color shaded = placeholder;
    // The two effects darken the shape's colour slightly and raise its saturation by 5 per cent.
    shaded.SetEffect(ColorValue::Effect::SHADE, 0.95f);
    shaded.SetEffect(ColorValue::Effect::SAT_MOD, 1.05f);

    auto scheme = std::make_unique<FormatScheme>(SCHEME_NAME);
    qro_common::FillFormat fill;
    fill.SetColor(placeholder);
    scheme->AddFillStyle(formats.GetFillFormats().Register(fill));
    scheme->AddLineStyle(AddLineFormat(15, shaded, formats));
    scheme->AddLineStyle(AddLineFormat(40, placeholder, formats));
    scheme->AddLineStyle(AddLineFormat(60, placeholder, formats));
    return scheme;
}

}  // namespace

// Needs the document for its drawing formats. Each part is held by a smart pointer until the theme
// takes it, so a failure while making a later part frees the earlier ones. A theme that wasn't
// released is deleted by the reset.
void OfficeThemeInitializer::SetDefaultTheme() {
    auto colors = std::make_unique<ColorScheme>(SCHEME_NAME, COLORS);
    std::unique_ptr<FontScheme> fonts(CreateFontScheme());
    auto formats = CreateFormatScheme(GetDocument()->GetDrawingGroupContainer().GetFormatManager());
    theme_.reset(new qro_common::Theme(colors.release(), fonts.release(), formats.release()));
}

// Registers by name alone, without the panose digits and signature that DocumentFont::Register
// supplies. The explicit string selects the overload that takes a name.
int OfficeThemeInitializer::RegistFont(qro_common::FontManager& fontManager, const char* name) {
    return fontManager.Register(std::string(name));
}

}  // namespace qro_write_ctrl
