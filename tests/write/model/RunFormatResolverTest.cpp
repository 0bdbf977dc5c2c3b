/*
 * Works out the properties of a run from formats pushed in groups, the later ones standing above
 * the earlier. Most simple properties follow the uppermost format that sets them, but toggles such
 * as bold are combined across the groups. Fonts and languages are filled in part by part and
 * answered as an index into the document's pools. Fonts and colors may also refer to the
 * document's theme, and a font no format gives comes from the document's default fonts.
 */
#include "write/model/resolvers/RunFormatResolver.h"

#include <gtest/gtest.h>

namespace qro_write_filter {
namespace {

using qro_common::Color;
using qro_common::ColorScheme;
using qro_common::ColorValue;
using qro_common::FontScheme;
using qro_common::RunLanguage;
using qro_text::RunFonts;
using qro_text::RunFormat;

// A toggle has four values: 0 is off, 1 is on, 2 keeps what lies below and 3 inverts it.
RunFormat Bold(int toggle) {
    RunFormat format;
    format.SetBold(toggle);
    return format;
}

TEST(RunFormatResolverTest, UnsetPropertiesHaveDefaults) {
    const qro_write::Document document;
    RunFormatResolver resolver(document);
    EXPECT_EQ(resolver.GetSize(), 10);
    EXPECT_EQ(resolver.GetSizeCs(), 11);
    EXPECT_EQ(resolver.GetWidth(), 100);
    EXPECT_EQ(resolver.GetKern(), 2);
    EXPECT_TRUE(resolver.IsSnapToGrid());
    EXPECT_EQ(resolver.GetNeedFontFixup(), -1);
    EXPECT_FALSE(resolver.IsBold());
    EXPECT_TRUE(resolver.GetColor().IsAutomatic());
    EXPECT_EQ(resolver.GetRunLanguageIndex(document.GetFormatManager().GetRunLanguages()), -1);

    RunFormat format;
    format.SetSize(12);
    format.SetHightlightColor(7);
    resolver.PushGroup({&format, nullptr});
    EXPECT_EQ(resolver.GetSize(), 12);
    EXPECT_EQ(resolver.GetHightlightColor(), 7);
}

// The groups are those of the paragraph and of the run; the last format of the run is the direct
// one. -1 stands for a format that doesn't set the property.
TEST(RunFormatResolverTest, StylesSwitchTogglesOnAndOff) {
    // Within a group the uppermost format that sets the toggle speaks for the group, so {1, 0} is
    // off. Two styles that both say on cancel each other, while a direct 0 or 1 holds whatever
    // lies below. A default that is on wins over the styles: with base 1 the two styles give bold,
    // and without it they don't.
    struct {
        const char* name;
        int base; // the document's default, -2 for a document without one
        std::vector<int> paragraph;
        std::vector<int> run;
        bool bold;
    } const cases[] = {
        {"direct off", -2, {1}, {1, 0}, false},
        {"direct on", -2, {1}, {1, 1}, true},
        {"two styles", -2, {1}, {1, -1}, false},
        {"paragraph style only", -2, {1}, {-1}, true},
        {"character style only", -2, {0}, {1, -1}, true},
        {"inverted by the character style", -2, {0}, {3, -1}, true},
        {"direct inherits", -2, {1}, {2}, true},
        {"direct inverts", -2, {1}, {3}, false},
        {"direct inherits the character style", -2, {0}, {1, 2}, true},
        {"direct inverts the character style", -2, {0}, {1, 3}, false},
        {"derived style hides its base", -2, {1, 0}, {-1}, false},
        {"derived style says nothing", -2, {1, -1}, {-1}, true},
        {"default on", 1, {1}, {1, -1}, true},
        {"default off is no default", 0, {1}, {-1}, true},
        {"default takes no part", 3, {1}, {-1}, true},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.name);
        qro_write::Document document;
        // A default needs both the index in the document and a group at the very bottom, which is
        // pushed before the paragraph's.
        if (row.base != -2)
            document.SetDefaultRunFormatIndex(0);
        RunFormatResolver resolver(document);
        // The resolver is given plain pointers. The formats are held one by one on the heap, so
        // their addresses stay the same when the vector grows.
        std::vector<std::unique_ptr<RunFormat>> formats;
        const auto push = [&](const std::vector<int>& toggles) {
            for (const int toggle : toggles) {
                // A format that sets nothing is pushed all the same, to keep the last place for
                // the direct one. Without it, the character style in {1, -1} would itself count as
                // direct, and "two styles" would come out bold.
                formats.push_back(
                    std::make_unique<RunFormat>(toggle < 0 ? RunFormat() : Bold(toggle)));
                resolver.PushFormat(formats.back().get());
            }
            resolver.PushGroup();
        };
        if (row.base != -2)
            push({row.base});
        push(row.paragraph);
        push(row.run);
        EXPECT_EQ(resolver.IsBold(), row.bold);
        // The toggles don't touch each other: no format sets italic, so it stays off however bold
        // turns out.
        EXPECT_FALSE(resolver.IsItalic());
    }
}

TEST(RunFormatResolverTest, FindsTogglesThatDependOnWhatTheyInherit) {
    const qro_write::Document document;
    RunFormatResolver resolver(document);
    RunFormat format = Bold(3);
    format.SetItalic(1);
    format.SetVanish(2);
    format.SetDoubleStrike(true);
    resolver.PushGroup({nullptr, &format});
    // Just 2 and 3 depend on what lies below. Italic is set to a plain 1, and double strike to a
    // plain true, so neither is reported.
    EXPECT_TRUE(resolver.IsToggleExists(RunFormat::BOLD));
    EXPECT_FALSE(resolver.IsToggleExists(RunFormat::ITALIC));
    EXPECT_TRUE(resolver.IsToggleExists(RunFormat::VANISH));
    EXPECT_FALSE(resolver.IsToggleExists(RunFormat::DOUBLE_STRIKE));
}

class RunFormatThemeTest : public testing::Test {
protected:
    // The red part of a color is the number of its slot, so a resolved color tells where it was
    // taken from. The fonts come by value, which lets a test change its own and call this again;
    // the new theme then takes the place of the one with the same name.
    void SetTheme(FontScheme::Fonts major, FontScheme::Fonts minor) {
        std::array<Color, ColorScheme::NAMED_COLOR_COUNT> colors;
        for (int slot = 0; slot < ColorScheme::NAMED_COLOR_COUNT; ++slot)
            colors[slot] = Color(ColorValue::Rgb(static_cast<unsigned char>(slot), 0, 0));
        document_.GetThemeManager().PutTheme(
            u"theme", new qro_common::Theme(new ColorScheme(u"", colors),
                                            new FontScheme(u"", std::move(major), std::move(minor)),
                                            nullptr));
        document_.GetThemeManager().SetTheme(u"theme");
    }

    // The fonts of a run with these.
    RunFonts GetFonts(const RunFonts& own) {
        auto& pool = document_.GetFormatManager().GetRunFonts();
        RunFormat format;
        format.SetRunFontsIndex(pool.Register(own));
        RunFormatResolver resolver(document_);
        resolver.PushGroup({&format});
        // The result is a merged entry of the pool. The second query has to give the same index,
        // not another entry.
        const int index = resolver.GetFontIndex(pool);
        EXPECT_EQ(resolver.GetFontIndex(pool), index);
        return *pool.Get(index);
    }

    qro_write::Document document_;
};

TEST_F(RunFormatThemeTest, FontsComeFromTheUpperFormatsThenTheDocument) {
    auto& pool = document_.GetFormatManager().GetRunFonts();
    RunFormat style;
    style.SetRunFontsIndex(pool.Register(RunFonts(1, 2, -1, -1, 0, 0)));
    RunFormat direct;
    direct.SetRunFontsIndex(pool.Register(RunFonts(5, -1, 6, -1, -1, 0)));
    document_.SetDefaultRunFontsIndex(pool.Register(RunFonts(90, 91, 92, 93, 4, 0)));

    RunFormatResolver resolver(document_);
    resolver.PushGroup({&style, &direct});
    // In these slots -1 is a gap and 0 a value. Taken from the top, 5 and 6 are direct, 2 is the
    // style's and 93 the document's. The fifth is the style's 0, which keeps the document's 4 out.
    EXPECT_EQ(*pool.Get(resolver.GetFontIndex(pool)), RunFonts(5, 2, 6, 93, 0, 0));
}

TEST_F(RunFormatThemeTest, ThemeFontsFallBackByScript) {
    auto& pool = document_.GetFormatManager().GetRunFonts();
    RunFonts own(7, -1, 7, 7, 0, 0);
    // The last argument chooses between the major fonts, with true, and the minor ones, with
    // false.
    own.SetThemeFont(RunFonts::EAST_ASIA, RunFonts::THEME_EAST_ASIA, true);

    // A theme reference without a theme leaves the slot to the document's font.
    document_.SetDefaultRunFontsIndex(pool.Register(RunFonts(90, 91, 92, 93, 0, 0)));
    EXPECT_EQ(GetFonts(own).GetEastAsia(), 91);

    constexpr int JAPANESE = 0x0411;
    constexpr int KOREAN = 0x0412;
    document_.GetThemeManager().SetThemeFontLanguages(RunLanguage(0, 0, JAPANESE));
    FontScheme::Fonts major;
    major.eastAsian = 20;
    major.scripts = {{JAPANESE, 21}};
    FontScheme::Fonts minor;
    minor.scripts = {{KOREAN, 30}};
    SetTheme(major, minor);
    // The theme's East Asian font, 20, goes before the 21 listed for Japanese. Once it is -1, the
    // language of the theme chooses 21. With the scripts cleared as well, the major fonts have
    // nothing left and the document's 91 is used; the minor fonts aren't tried in their place.
    EXPECT_EQ(GetFonts(own).GetEastAsia(), 20);
    major.eastAsian = -1;
    SetTheme(major, minor);
    EXPECT_EQ(GetFonts(own).GetEastAsia(), 21);
    major.scripts.clear();
    SetTheme(major, minor);
    EXPECT_EQ(GetFonts(own).GetEastAsia(), 91);

    // The document's font may itself be a reference to the theme; its number is no font then.
    RunFonts defaults(90, -1, 92, 93, 0, 0);
    defaults.SetThemeFont(RunFonts::EAST_ASIA, RunFonts::THEME_EAST_ASIA, false);
    document_.SetDefaultRunFontsIndex(pool.Register(defaults));
    // The document's reference leads to the minor fonts. They list a Korean font alone, and its 30
    // is taken although the theme's language is Japanese.
    EXPECT_EQ(GetFonts(own).GetEastAsia(), 30);
}

TEST_F(RunFormatThemeTest, ColorsOfTheThemeTakeThePlaceOfTheirSlots) {
    SetTheme({}, {});
    RunFormatResolver resolver(document_);
    Color color(ColorValue::Rgb(1, 2, 3));
    // Without a format that sets a color the answer is false, and the old value is still
    // overwritten with the automatic color.
    EXPECT_FALSE(resolver.ResolveColor(color));
    EXPECT_TRUE(color.IsAutomatic());

    RunFormat format;
    resolver.PushGroup({&format});
    // The format is changed after it was pushed, which works because the resolver reads it again
    // through its pointer.
    const auto resolve = [&](const Color& own) {
        format.SetColor(own);
        EXPECT_TRUE(resolver.ResolveColor(color));
        return color;
    };
    EXPECT_EQ(resolve(ColorValue::Rgb(9, 9, 9)), Color(ColorValue::Rgb(9, 9, 9)));
    // A plain color passes through as it is, while a named one is looked up: LT2 in slot 3 and
    // PLACEHOLDER in slot 4.
    EXPECT_EQ(resolve(ColorValue::LT2), Color(ColorValue::Rgb(3, 0, 0)));
    EXPECT_EQ(resolve(ColorValue::PLACEHOLDER), Color(ColorValue::Rgb(4, 0, 0)));
}

TEST(RunFormatResolverTest, LanguagesFillEachOthersGaps) {
    const qro_write::Document document;
    auto& pool = document.GetFormatManager().GetRunLanguages();
    RunFormat style;
    style.SetRunLanguageIndex(pool.Register(RunLanguage(0x0409, 0x0401, 0)));
    RunFormat direct;
    direct.SetRunLanguageIndex(pool.Register(RunLanguage(0x0407, 0, 0)));
    RunFormatResolver resolver(document);
    resolver.PushGroup({&style, &direct});
    // Here 0 is the gap: the direct format replaces the first language, the style's second one
    // shows through, and the third stays 0.
    EXPECT_EQ(*pool.Get(resolver.GetRunLanguageIndex(pool)), RunLanguage(0x0407, 0x0401, 0));
}

} // namespace
} // namespace qro_write_filter
