/*
 * Follows one ThemeManager through adding, selecting and replacing themes by name. The names of
 * the colour schemes serve as labels that tell which theme is in force.
 */
#include "common/colors/ThemeManager.h"

#include <gtest/gtest.h>

#include <memory>

using namespace qro_common;

namespace {

const Theme* MakeTheme(const std::u16string& colorName) {
    return new Theme(new ColorScheme(colorName, {}), nullptr, new FormatScheme(u""));
}

std::u16string GetColorName(const ThemeManager& themes) {
    return themes.GetColorScheme() ? themes.GetColorScheme()->GetName() : u"none";
}

}  // namespace

TEST(ThemeManager, KeepsThemesByName) {
    ThemeManager themes;
    EXPECT_EQ(themes.GetThemeList(), nullptr);
    EXPECT_EQ(GetColorName(themes), u"none");

    // The names differ only behind what is hashed.
    themes.PutTheme(u"Office Theme 1", MakeTheme(u"one"));
    themes.PutTheme(u"Office Theme 2", MakeTheme(u"two"));
    themes.SetTheme(u"Office Theme 1");
    EXPECT_EQ(GetColorName(themes), u"one");
    EXPECT_EQ(themes.GetFontScheme(), nullptr);

    // The theme in force is replaced, and never dangles.
    const Theme* replacement = MakeTheme(u"three");
    themes.PutTheme(u"Office Theme 1", replacement);
    EXPECT_EQ(GetColorName(themes), u"three");
    // Putting the stored pointer again must not free it, and a null leaves the stored theme in
    // place.
    themes.PutTheme(u"Office Theme 1", replacement);
    themes.PutTheme(u"Office Theme 1", nullptr);
    EXPECT_EQ(GetColorName(themes), u"three");

    // The caller owns the returned list.
    const std::unique_ptr<std::vector<std::u16string>> names(themes.GetThemeList());
    EXPECT_EQ(*names, (std::vector<std::u16string>{u"Office Theme 2", u"Office Theme 1"}));

    // An unknown name leaves no theme in force, even when stored names begin with it.
    themes.SetTheme(u"Office");
    EXPECT_EQ(GetColorName(themes), u"none");
}
