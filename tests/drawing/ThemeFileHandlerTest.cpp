/*
 * Reads theme parts from XML strings and checks the colours, fonts and formats that end up in the
 * document's ThemeManager. Each test calls Read, which packs the text into a package and runs a
 * handler over it, and then looks at themes_. Fills, lines and effects are held in the theme as
 * indexes, so the tests look them up in formats_. The fonts must have been started before the
 * first Read, because it dereferences FontManager::instance.
 */
#include "drawing/filter/theme/ThemeFileHandler.h"

#include <gtest/gtest.h>

#include "base/xml/XMLSource.h"
#include "common/colors/ThemeManager.h"
#include "fonts/FontManager.h"
#include "support/StoryPart.h"
#include "support/TestFonts.h"
#include "support/TestPackage.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace {

using qro_common::ColorValue;
using qro_common::FontManager;
using qro_common::FontScheme;

// Holds one form of colour per slot. A sysClr has its lastClr in either attribute order or not at
// all, and accent4 is missing on purpose, to show what an unset slot gives.
constexpr const char* COLORS =
    "<a:clrScheme name='Sea'>"
    "<a:dk1><a:sysClr val='windowText' lastClr='000102'/></a:dk1>"
    "<a:lt1><a:sysClr lastClr='FFFFFE' val='window'/></a:lt1>"
    "<a:dk2><a:srgbClr val='1F497D'><a:lumMod val='50000'/></a:srgbClr></a:dk2>"
    "<a:lt2><a:hslClr hue='0' sat='0' lum='100%'/></a:lt2>"
    "<a:accent1><a:sysClr val='window'/></a:accent1><a:accent2><a:prstClr val='red'/></a:accent2>"
    "<a:accent3><a:scrgbClr r='0' g='0' b='100%'/></a:accent3>"
    "<a:folHlink><a:srgbClr val='800080'/></a:folHlink></a:clrScheme>";

// Carries a second 'Jpan' entry and an unknown script, neither of which may reach the result.
constexpr const char* FONTS =
    "<a:fontScheme name='Script'>"
    "<a:majorFont><a:latin panose='020F' typeface='Sea Heading'/><a:ea typeface=''/>"
    "<a:cs typeface='Sea Arabic'/></a:majorFont>"
    "<a:minorFont><a:latin typeface='Sea Text'/>"
    "<a:font script='Jpan' typeface='海の明朝'/><a:font script='Jpan' typeface='Other'/>"
    "<a:font script='None' typeface='Unknown'/></a:minorFont></a:fontScheme>";

class ThemeFileHandlerTest : public testing::Test {
protected:
    static void SetUpTestSuite() { test_support::StartTestFonts(); }

    void Read(const std::string& theme) {
        constexpr const char* NAME = "word/theme/theme1.xml";
        // The same name is the key of the part in the package and the path that the source opens,
        // so the two have to match.
        const test_support::TestPackage package({{NAME, theme}});
        qro_xml::XMLSource source(package.Get(), NAME);
        // The handler is a temporary. What it read outlives it only through the document and
        // themes_.
        qro_drawing_filter::ThemeFileHandler(source, part_.document, formats_,
                                             *FontManager::instance, themes_)
            .Handle();
    }

    // Has to stay the first member: the two references below are bound to its document, and
    // members are initialised in the order of their declaration.
    test_support::StoryPart part_;
    const qro_drawing::FormatManager& formats_ =
        part_.document.GetDrawingGroupContainer().GetFormatManager();
    qro_common::ThemeManager& themes_ = part_.document.GetThemeManager();
};

TEST_F(ThemeFileHandlerTest, ReadsColorsAndFonts) {
    Read(std::string("<a:theme name='Sea Theme'><a:themeElements>") + COLORS + FONTS +
         "</a:themeElements><a:extraClrSchemeLst><a:extraClrScheme><a:clrScheme name='Other'/>"
         "</a:extraClrScheme></a:extraClrSchemeLst></a:theme>");

    // The scheme named 'Other' in the extra list must not replace 'Sea'.
    const qro_common::ColorScheme* colors = themes_.GetColorScheme();
    ASSERT_NE(colors, nullptr);
    EXPECT_EQ(colors->GetName(), u"Sea");
    // A sysClr takes its lastClr, so dk1 is 0, 1, 2, and accent1 without one falls back to white
    // for 'window'. The lumMod inside dk2 is dropped: 1F497D stays 31, 73, 125.
    const std::pair<int, qro_common::Color> slots[] = {
        {ColorValue::DK1, ColorValue::Rgb(0, 1, 2)},
        {ColorValue::LT1, ColorValue::Rgb(255, 255, 254)},
        {ColorValue::DK2, ColorValue::Rgb(31, 73, 125)},
        {ColorValue::LT2, ColorValue::Rgb(255, 255, 255)},
        {ColorValue::ACCENT1, ColorValue::Rgb(255, 255, 255)},
        {ColorValue::ACCENT2, ColorValue::Rgb(255, 0, 0)},
        {ColorValue::ACCENT3, ColorValue::Rgb(0, 0, 255)},
        {ColorValue::ACCENT4, {}},
        {ColorValue::FOL_HLINK, ColorValue::Rgb(128, 0, 128)},
    };
    for (const auto& [slot, color] : slots)
        EXPECT_EQ(colors->GetColor(slot), color) << slot;

    const FontScheme* fonts = themes_.GetFontScheme();
    ASSERT_NE(fonts, nullptr);
    // Registering a known name again has to return the same index, or these comparisons could not
    // hold.
    const auto find = [](const char* name) { return FontManager::instance->Register(name); };
    EXPECT_EQ(fonts->GetMajorFonts().latin, find("Sea Heading"));
    EXPECT_EQ(fonts->GetMajorFonts().eastAsian, -1);
    EXPECT_EQ(fonts->GetMajorFonts().complexScript, find("Sea Arabic"));
    EXPECT_EQ(fonts->GetMinorFonts().latin, find("Sea Text"));
    constexpr int JAPANESE = 0x411;
    // The map is keyed by number, 0x411 for 'Jpan'. The first of the two entries wins, and 'None'
    // adds nothing.
    EXPECT_EQ(fonts->GetMinorFonts().scripts, (std::map<int, int>{{JAPANESE, find("海の明朝")}}));
    // The document must list the font as well, under the same index.
    EXPECT_EQ(part_.document.GetFonts().at(find("海の明朝")), "海の明朝");
}

// Shapes name fills and lines by their place, also behind one that has a picture.
TEST_F(ThemeFileHandlerTest, ReadsFillsLinesAndEffects) {
    Read(
        "<a:theme name='T'><a:themeElements><a:fmtScheme name='Formats'>"
        "<a:fillStyleLst>"
        "<a:solidFill><a:schemeClr val='phClr'><a:lumMod val='50%'/></a:schemeClr></a:solidFill>"
        "<a:blipFill><a:blip r:embed='rId1'/></a:blipFill>"
        "<a:gradFill><a:gsLst><a:gs pos='0'><a:schemeClr "
        "val='phClr'/></a:gs></a:gsLst></a:gradFill>"
        "</a:fillStyleLst>"
        "<a:lnStyleLst><a:ln w='6350'><a:solidFill><a:srgbClr val='FF0000'/></a:solidFill></a:ln>"
        "</a:lnStyleLst>"
        "<a:effectStyleLst><a:effectStyle><a:effectLst><a:glow rad='1'/></a:effectLst>"
        "<a:sp3d><a:bevelT/></a:sp3d></a:effectStyle>"
        "<a:effectStyle><a:effectLst/></a:effectStyle></a:effectStyleLst>"
        "<a:bgFillStyleLst><a:solidFill/></a:bgFillStyleLst>"
        "</a:fmtScheme></a:themeElements></a:theme>");

    const qro_common::FormatScheme* scheme = themes_.GetFormatScheme();
    ASSERT_NE(scheme, nullptr);
    EXPECT_EQ(scheme->GetName(), u"Formats");
    // The package has no relationship for rId1, yet the picture fill keeps its place, so the
    // gradient is still number 2. The background fill is not counted among these.
    ASSERT_EQ(scheme->GetFillStyles().size(), 3u);
    qro_common::Color placeholder(ColorValue::PLACEHOLDER);
    // The colour stays a placeholder for the one that a shape brings, and 50% is kept as the
    // factor 0.5.
    placeholder.SetEffect(ColorValue::Effect::LUM_MOD, 0.5f);
    EXPECT_EQ(formats_.GetFillFormats().Get(scheme->GetFillStyle(0))->GetColor(), placeholder);
    const auto* gradient = formats_.GetFillFormats().Get(scheme->GetFillStyle(2));
    ASSERT_TRUE(gradient->GetGradientFill());
    EXPECT_EQ(gradient->GetGradientFill()->GetGradientStops().size(), 1u);

    ASSERT_EQ(scheme->GetLineStyles().size(), 1u);
    const auto* line = formats_.GetLineFormats().Get(scheme->GetLineStyle(0));
    // Widths in the file are in EMU, 635 to a twip: 6350 / 635 = 10.
    EXPECT_EQ(line->GetWidth(), 10);
    EXPECT_EQ(line->GetFillFormat().GetColor(), qro_common::Color(ColorValue::Rgb(255, 0, 0)));

    ASSERT_EQ(scheme->GetEffectStyles().size(), 2u);
    const qro_common::EffectStyle& solid = scheme->GetEffectStyles()[0];
    EXPECT_EQ(formats_.GetGlowFormats().Get(solid.glow)->GetRadius(), 1);
    EXPECT_GE(solid.sp3d, 0);
    // An index of -1 means that the style has no such effect. The empty style still takes up its
    // place in the list.
    EXPECT_EQ(scheme->GetEffectStyles()[1].glow, -1);
}

// A theme that is cut off leaves the document the one that it has.
TEST_F(ThemeFileHandlerTest, TakesThemesThatHaveEnded) {
    Read(std::string("<a:theme name='First'><a:themeElements>") + COLORS +
         "</a:themeElements></a:theme>");
    const qro_common::Theme* first = themes_.GetTheme();
    ASSERT_NE(first, nullptr);
    // A theme may lack parts: without a fontScheme it is still taken, and its font scheme is null.
    EXPECT_EQ(first->GetFontScheme(), nullptr);
    Read(std::string("<a:theme name='Second'><a:themeElements>") + COLORS);
    // Compares addresses, so even an equal theme in a new object would fail.
    EXPECT_EQ(themes_.GetTheme(), first);
}

}  // namespace
