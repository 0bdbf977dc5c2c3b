/*
 * Writes the theme part of a DOCX package, with its colours, fonts and shape styles. If the theme
 * manager holds the text of a whole part, ExportPart writes that text and nothing else. Otherwise
 * it builds the part from the schemes of the manager, and the fixed fragments at the top fill in
 * for styles that the format scheme lacks. Those fragments go out unchecked through Raw, so they
 * must be well-formed and use the prefix that InitNamespace declares.
 */
#include "write/filter/docx/write/ThemeFileExporter.h"

#include "base/xml/XMLWriter.h"
#include "common/colors/ThemeManager.h"
#include "common/shapes/FillFormat.h"
#include "common/shapes/LineFormat.h"
#include "drawing/filter/drawingml/ShapeFormatExporter.h"
#include "drawing/filter/theme/ThemeScripts.h"
#include "drawing/model/FormatManager.h"
#include "fonts/FontManager.h"
#include "write/filter/docx/write/FontTableFileExporter.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_filter {

using qro_common::Color;
using qro_common::ColorScheme;
using qro_common::ColorValue;
using qro_common::FontManager;
using qro_common::FontScheme;
using qro_common::FormatScheme;
using qro_xml::XMLElement;

namespace {

// The prefix has to stay "a", since the element names and fragments below are spelled with it.
constexpr qro_xml::XMLNamespace DRAWINGML = {
    "a", "http://schemas.openxmlformats.org/drawingml/2006/main"};

// In the order of the scheme.
constexpr std::string_view COLORS[ColorScheme::NAMED_COLOR_COUNT] = {
    "a:dk1",     "a:lt1",     "a:dk2",     "a:lt2",     "a:accent1", "a:accent2",
    "a:accent3", "a:accent4", "a:accent5", "a:accent6", "a:hlink",   "a:folHlink",
};

// Shapes choose among three styles of each kind, from plain to rich.
constexpr size_t STYLE_COUNT = 3;

// The colour "phClr" stands for the one a shape names together with the style, so one style serves
// all colours. Positions and tints are in thousandths of a percent and angles in 60000ths of a
// degree: 35000 is 35 % and 16200000 is 270 degrees.
constexpr std::string_view FILLS[STYLE_COUNT] = {
    R"(<a:solidFill><a:schemeClr val="phClr"/></a:solidFill>)",
    R"(<a:gradFill rotWithShape="1"><a:gsLst><a:gs pos="0"><a:schemeClr val="phClr">)"
    R"(<a:tint val="50000"/><a:satMod val="300000"/></a:schemeClr></a:gs>)"
    R"(<a:gs pos="35000"><a:schemeClr val="phClr"><a:tint val="37000"/>)"
    R"(<a:satMod val="300000"/></a:schemeClr></a:gs><a:gs pos="100000">)"
    R"(<a:schemeClr val="phClr"><a:tint val="15000"/><a:satMod val="350000"/>)"
    R"(</a:schemeClr></a:gs></a:gsLst><a:lin ang="16200000" scaled="1"/></a:gradFill>)",
    R"(<a:gradFill rotWithShape="1"><a:gsLst><a:gs pos="0"><a:schemeClr val="phClr">)"
    R"(<a:shade val="51000"/><a:satMod val="130000"/></a:schemeClr></a:gs>)"
    R"(<a:gs pos="80000"><a:schemeClr val="phClr"><a:shade val="93000"/>)"
    R"(<a:satMod val="130000"/></a:schemeClr></a:gs><a:gs pos="100000">)"
    R"(<a:schemeClr val="phClr"><a:shade val="94000"/><a:satMod val="135000"/>)"
    R"(</a:schemeClr></a:gs></a:gsLst><a:lin ang="16200000" scaled="0"/></a:gradFill>)",
};

// Written for each theme built here, whatever its format scheme holds. The standard wants at least
// three effect styles; these are two plain shadows and one with a bevel. The direction 5400000 is
// 90 degrees, so the shadows fall downwards.
constexpr std::string_view EFFECTS =
    R"(<a:effectStyleLst><a:effectStyle><a:effectLst>)"
    R"(<a:outerShdw blurRad="40000" dist="20000" dir="5400000" rotWithShape="0">)"
    R"(<a:srgbClr val="000000"><a:alpha val="38000"/></a:srgbClr></a:outerShdw>)"
    R"(</a:effectLst></a:effectStyle><a:effectStyle><a:effectLst>)"
    R"(<a:outerShdw blurRad="40000" dist="23000" dir="5400000" rotWithShape="0">)"
    R"(<a:srgbClr val="000000"><a:alpha val="35000"/></a:srgbClr></a:outerShdw>)"
    R"(</a:effectLst></a:effectStyle><a:effectStyle><a:effectLst>)"
    R"(<a:outerShdw blurRad="40000" dist="23000" dir="5400000" rotWithShape="0">)"
    R"(<a:srgbClr val="000000"><a:alpha val="35000"/></a:srgbClr></a:outerShdw>)"
    R"(</a:effectLst><a:scene3d><a:camera prst="orthographicFront">)"
    R"(<a:rot lat="0" lon="0" rev="0"/></a:camera><a:lightRig rig="threePt" dir="t">)"
    R"(<a:rot lat="0" lon="0" rev="1200000"/></a:lightRig></a:scene3d><a:sp3d>)"
    R"(<a:bevelT w="63500" h="25400"/></a:sp3d></a:effectStyle></a:effectStyleLst>)";

// Also the same for each theme built here: a plain fill and two gradients that spread from a
// point, again with "phClr" in place of the colour.
constexpr std::string_view BACKGROUND_FILLS =
    R"(<a:bgFillStyleLst><a:solidFill><a:schemeClr val="phClr"/></a:solidFill>)"
    R"(<a:gradFill rotWithShape="1"><a:gsLst><a:gs pos="0"><a:schemeClr val="phClr">)"
    R"(<a:tint val="40000"/><a:satMod val="350000"/></a:schemeClr></a:gs>)"
    R"(<a:gs pos="40000"><a:schemeClr val="phClr"><a:tint val="45000"/>)"
    R"(<a:shade val="99000"/><a:satMod val="350000"/></a:schemeClr></a:gs>)"
    R"(<a:gs pos="100000"><a:schemeClr val="phClr"><a:shade val="20000"/>)"
    R"(<a:satMod val="255000"/></a:schemeClr></a:gs></a:gsLst><a:path path="circle">)"
    R"(<a:fillToRect l="50000" t="-80000" r="50000" b="180000"/></a:path></a:gradFill>)"
    R"(<a:gradFill rotWithShape="1"><a:gsLst><a:gs pos="0"><a:schemeClr val="phClr">)"
    R"(<a:tint val="80000"/><a:satMod val="300000"/></a:schemeClr></a:gs>)"
    R"(<a:gs pos="100000"><a:schemeClr val="phClr"><a:shade val="30000"/>)"
    R"(<a:satMod val="200000"/></a:schemeClr></a:gs></a:gsLst><a:path path="circle">)"
    R"(<a:fillToRect l="50000" t="50000" r="50000" b="50000"/></a:path></a:gradFill>)"
    R"(</a:bgFillStyleLst>)";

}  // namespace

// The format manager comes from the document because a format scheme holds only indexes, and they
// count in the tables of that manager.
ThemeFileExporter::ThemeFileExporter(const qro_write::Document& document,
                                     qro_drawing_filter::ShapeFormatExporter& shapes,
                                     qro_xml::XMLWriter& xml)
    : document_(document),
      formats_(document.GetDrawingGroupContainer().GetFormatManager()),
      shapes_(shapes),
      xml_(xml) {}

void ThemeFileExporter::InitNamespace() {
    xml_.Namespace(DRAWINGML);
}

void ThemeFileExporter::StartDocument() {
    xml_.StartDocument();
    // The name is given with the start of the root, before its namespace is declared.
    xml_.Start("a:theme", "name", document_.GetThemeManager().GetThemeName());
    InitNamespace();
}

// What came from a file goes back as it was: nothing here changes a theme.
void ThemeFileExporter::ExportPart() {
    const qro_common::ThemeManager& themes = document_.GetThemeManager();
    if (!themes.GetThemePart().empty()) {
        // The text brings its own root, so StartDocument and EndDocument must not run around it.
        // Therefore the writer is flushed here.
        xml_.Raw(themes.GetThemePart());
        xml_.Flush();
        return;
    }
    StartDocument();
    {
        // The inner block ends the life of this variable and so closes the element before
        // a:objectDefaults, which has to stand beside it and not within.
        const XMLElement elements(xml_, "a:themeElements");
        // The colour and font schemes are dereferenced and must exist. The format scheme goes on
        // as a pointer, because it may be null.
        WriteClrScheme(*themes.GetColorScheme());
        WriteFontScheme(*themes.GetFontScheme());
        WriteFmtScheme(themes.GetFormatScheme());
    }
    xml_.Empty("a:objectDefaults");
    xml_.Empty("a:extraClrSchemeLst");
    EndDocument();
}

void ThemeFileExporter::EndDocument() {
    xml_.EndDocument();
}

// Black text on white follows the colours of the system.
void ThemeFileExporter::WriteClrScheme(const ColorScheme& colors) {
    constexpr ColorValue::Rgb BLACK(0, 0, 0);
    constexpr ColorValue::Rgb WHITE(255, 255, 255);
    const XMLElement scheme(xml_, "a:clrScheme", "name", colors.GetName());
    for (int slot = 0; slot < ColorScheme::NAMED_COLOR_COUNT; ++slot) {
        // The slot is the index in the scheme as well as in COLORS, so both must keep the same
        // order.
        const ColorValue::Rgb rgb = colors.GetColor(slot).GetRGB(nullptr, nullptr);
        const XMLElement element(xml_, COLORS[slot]);
        // Both the slot and the value must fit. Black as the first dark colour becomes
        // "windowText", with the actual value for readers that don't ask the system, while black
        // as an accent stays a fixed colour.
        if (slot == ColorValue::DK1 && rgb == BLACK)
            xml_.Empty("a:sysClr", "val", "windowText", "lastClr", "000000");
        else if (slot == ColorValue::LT1 && rgb == WHITE)
            xml_.Empty("a:sysClr", "val", "window", "lastClr", "FFFFFF");
        else
            shapes_.WriteColor(rgb);
    }
}

void ThemeFileExporter::WriteFontScheme(const FontScheme& fonts) {
    const XMLElement scheme(xml_, "a:fontScheme", "name", fonts.GetName());
    WriteFonts("a:majorFont", fonts.GetMajorFonts());
    WriteFonts("a:minorFont", fonts.GetMinorFonts());
}

void ThemeFileExporter::WriteFonts(std::string_view name, const FontScheme::Fonts& fonts) {
    // A negative number or a font without a name gives an empty typeface. The element is still
    // written, since the standard requires the three below in each font list.
    const auto write = [this](std::string_view kind, int font) {
        const std::string* typeface =
            font >= 0 ? FontManager::instance->GetFontName(font) : nullptr;
        xml_.Empty(kind, "typeface", typeface ? *typeface : std::string());
    };
    const XMLElement element(xml_, name);
    write("a:latin", fonts.latin);
    write("a:ea", fonts.eastAsian);
    write("a:cs", fonts.complexScript);
    for (const qro_drawing_filter::ThemeScript& script : qro_drawing_filter::THEME_SCRIPTS) {
        // Unlike the three above, a script without a font is left out altogether.
        const std::string& typeface = GetFontName(document_, fonts.GetScriptFont(script.id));
        if (!typeface.empty())
            xml_.Empty("a:font", "script", script.code, "typeface", typeface);
    }
}

void ThemeFileExporter::WriteFmtScheme(const FormatScheme* formats) {
    // Without a format scheme the element is still needed, so it gets an empty name and the usual
    // styles.
    const XMLElement scheme(xml_, "a:fmtScheme", "name",
                            formats ? formats->GetName() : std::u16string());
    WriteFillStyleLst(formats);
    WriteLnStyleLst(formats);
    xml_.Raw(EFFECTS);
    xml_.Raw(BACKGROUND_FILLS);
}

// Shapes know the styles by their places, so that each keeps its own.
void ThemeFileExporter::WriteFillStyleLst(const FormatScheme* formats) {
    const XMLElement list(xml_, "a:fillStyleLst");
    const size_t count = formats ? formats->GetFillStyles().size() : 0;
    // There are at least three places, as the standard demands, and more if the scheme has more. A
    // scheme with one fill gives three passes: place 0 takes its own, places 1 and 2 the usual
    // ones.
    for (size_t place = 0; place < std::max(count, STYLE_COUNT); ++place) {
        // -1 marks a place behind the end of the scheme. A negative index within the scheme is
        // treated alike.
        const int index = place < count ? formats->GetFillStyles()[place] : -1;
        if (index >= 0)
            shapes_.WriteFill(*formats_.GetFillFormats().Get(index), nullptr);
        else
            xml_.Raw(FILLS[std::min(place, STYLE_COUNT - 1)]);
    }
}

void ThemeFileExporter::WriteLnStyleLst(const FormatScheme* formats) {
    // One line serves for all places without their own, whereas the usual fills differ from place
    // to place. The placeholder colour lets the shape that uses the style supply its own.
    qro_common::LineFormat usual;
    usual.GetFillFormat().SetColor(ColorValue::PLACEHOLDER);
    const XMLElement list(xml_, "a:lnStyleLst");
    const size_t count = formats ? formats->GetLineStyles().size() : 0;
    // Counts as for the fills: the places of the scheme come first, and the list is filled up to
    // three.
    for (size_t place = 0; place < std::max(count, STYLE_COUNT); ++place) {
        const int index = place < count ? formats->GetLineStyles()[place] : -1;
        shapes_.WriteLine(index >= 0 ? *formats_.GetLineFormats().Get(index) : usual, false);
    }
}

}  // namespace qro_write_filter
