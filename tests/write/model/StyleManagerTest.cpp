/*
 * Keeps styles in a list where an index, once given out, is how other styles and formats refer to
 * them. A style is known by its name together with its built-in flag, and adding one that is
 * already there gives back the old index. Chains follow the index of the style a style is based
 * on, which may lead in a circle or to no style. The last test turns the numbers of built-in
 * styles into names and names for display, and names back into numbers.
 */
#include "write/model/styles/StyleManager.h"

#include <gtest/gtest.h>

#include "write/model/styles/StyleChain.h"
#include "write/model/styles/StyleValue.h"

namespace qro_write {
namespace {

Style MakeStyle(int type, std::u16string name, bool builtIn, int runFormatIndex = -1) {
    Style style(type);
    style.SetName(std::move(name));
    style.SetBuiltIn(builtIn);
    style.SetRunFormatIndex(runFormatIndex);
    return style;
}

std::vector<std::u16string> NamesInChain(const StyleManager& styles, int index) {
    std::vector<std::u16string> names;
    // The callback returns nothing, so the walk goes on to the end of the chain. One that returns
    // a bool can stop it.
    ForEachInStyleChain(styles, index,
                        [&](const Style& style) { names.push_back(style.GetName()); });
    return names;
}

TEST(StyleManagerTest, KeepsOneStyleForANameAndBuiltInFlag) {
    StyleManager styles;
    EXPECT_EQ(styles.FindStyleByName(u"Normal", true), -1);
    const int builtIn = styles.AddStyle(MakeStyle(Style::PARAGRAPH, u"Normal", true, 3));
    const int custom = styles.AddStyle(MakeStyle(Style::PARAGRAPH, u"Normal", false, 4));
    EXPECT_NE(builtIn, custom);

    // Name and flag alone decide, so a character style meets the paragraph style here. The stored
    // one wins: its run format stays 3, not 5.
    EXPECT_EQ(styles.AddStyle(MakeStyle(Style::CHARACTER, u"Normal", true, 5)), builtIn);
    EXPECT_EQ(styles.GetStyleCount(), 2);
    EXPECT_EQ(styles.GetStyle(builtIn)->GetRunFormatIndex(), 3);

    EXPECT_EQ(styles.FindStyleByName(u"Normal", true), builtIn);
    EXPECT_EQ(styles.FindStyleByName(u"Normal", false), custom);
    // The view has 8 characters with a zero after "Normal", and the name ends at that zero. Case
    // does count, as the lookup of "normal" shows.
    EXPECT_EQ(styles.FindStyleByName(std::u16string_view(u"Normal\0x", 8), true), builtIn);
    EXPECT_EQ(styles.FindStyleByName(u"normal", true), -1);
    EXPECT_EQ(styles.GetStyle(-1), nullptr);
    EXPECT_EQ(styles.GetStyle(2), nullptr);

    // Unlike AddStyle, SetStyle does replace what is stored at an index, and the name still leads
    // to it.
    styles.SetStyle(builtIn, MakeStyle(Style::PARAGRAPH, u"Normal", true, 6));
    EXPECT_EQ(styles.GetStyle(styles.FindStyleByName(u"Normal", true))->GetRunFormatIndex(), 6);
}

TEST(StyleManagerTest, TheLastStyleAddedAsDefaultIsTheDefaultOfItsType) {
    StyleManager styles;
    Style first = MakeStyle(Style::PARAGRAPH, u"a", false);
    first.SetDefault(true);
    Style second = MakeStyle(Style::PARAGRAPH, u"b", false);
    second.SetDefault(true);
    Style typeless = MakeStyle(Style::NONE, u"c", false);
    // A style of type NONE may call itself the default, but it becomes the default of none of the
    // four types.
    typeless.SetDefault(true);

    styles.AddStyle(first);
    const int index = styles.AddStyle(second);
    styles.AddStyle(typeless);
    EXPECT_EQ(styles.GetDefaultStyleIndex(Style::PARAGRAPH), index);
    EXPECT_EQ(styles.GetDefaultStyleIndex(Style::CHARACTER), -1);
    EXPECT_EQ(styles.GetDefaultStyleIndex(Style::TABLE), -1);
    EXPECT_EQ(styles.GetDefaultStyleIndex(Style::NUMBERING), -1);

    // Adding the first style again stores nothing new and returns 0, yet it makes that style the
    // default once more.
    EXPECT_EQ(styles.AddStyle(first), 0);
    EXPECT_EQ(styles.GetDefaultStyleIndex(Style::PARAGRAPH), 0);
}

TEST(StyleManagerTest, ContentsLeaveOutNamesAndTheBase) {
    StyleManager styles;
    styles.AddStyle(MakeStyle(Style::CHARACTER, u"a", false, 1));
    styles.AddStyle(MakeStyle(Style::CHARACTER, u"b", false, 2));
    styles.AddStyle(MakeStyle(Style::CHARACTER, u"c", false, 2));

    Style wanted = MakeStyle(Style::CHARACTER, u"other", false, 2);
    wanted.SetLink(u"link");
    wanted.SetBasedOnStyleIndex(7);
    // Styles 1 and 2 have the same contents, and the lower index is given. The name, the link and
    // the base of the wanted style are ignored, while the priority set next makes the search fail.
    EXPECT_EQ(styles.FindStyleByContents(wanted), 1);
    wanted.SetPriority(9);
    EXPECT_EQ(styles.FindStyleByContents(wanted), -1);
}

TEST(StyleManagerTest, ChainsEndAtTheFirstStyleSeenBefore) {
    StyleManager styles;
    const auto add = [&](std::u16string name, int basedOn) {
        Style style = MakeStyle(Style::PARAGRAPH, std::move(name), false);
        style.SetBasedOnStyleIndex(basedOn);
        return styles.AddStyle(style);
    };
    // The styles get the indexes 0 to 7 in the order they are added. A base may be named before it
    // exists, as "loop a" does with 5.
    add(u"itself", 0);
    add(u"root", -1);
    add(u"middle", 1);
    add(u"leaf", 2);
    add(u"loop a", 5);
    add(u"loop b", 4);
    add(u"into loop", 4);
    add(u"lost", 99);

    using Names = std::vector<std::u16string>;
    EXPECT_EQ(NamesInChain(styles, 3), (Names{u"leaf", u"middle", u"root"}));
    EXPECT_EQ(NamesInChain(styles, 0), (Names{u"itself"}));
    // From 6 the walk goes to 4 and 5. The base of 5 is 4, which was seen before, so it ends there
    // instead of going round without end.
    EXPECT_EQ(NamesInChain(styles, 6), (Names{u"into loop", u"loop a", u"loop b"}));
    EXPECT_EQ(NamesInChain(styles, 7), (Names{u"lost"}));
    EXPECT_EQ(NamesInChain(styles, -1), Names());

    int visited = 0;
    // A callback that returns false ends the walk after the style it was called with: "leaf" and
    // "middle" are visited, "root" isn't.
    ForEachInStyleChain(styles, 3, [&](const Style& style) {
        ++visited;
        return style.GetName() != u"middle";
    });
    EXPECT_EQ(visited, 2);
}

TEST(StyleValueTest, ConvertsBetweenIdentifiersAndNames) {
    struct {
        int id;
        std::u16string name;
        std::u16string uiName;
    } const cases[] = {
        {0, u"Normal", u"Standard"},
        {1, u"heading 1", u"Heading 1"},
        {30, u"annotation text", u"Comment Text"},
        {65, u"Default Paragraph Font", u"Default Paragraph Font"},
        {105, u"Normal Table", u"Table Normal"},
        {157, u"No Spacing", u"No Gap"},
        {177, u"Medium List 1 Accent 1", u"Medium List 1 Accent 1"},
        {180, u"Quote", u"Citation"},
        {189, u"Colorful Grid Accent 1", u"Colorful Grid Accent 1"},
        {259, u"Colorful Grid Accent 6", u"Colorful Grid Accent 6"},
        {266, u"TOC Heading", u"TOC Heading"},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.id);
        EXPECT_EQ(StyleValue::GetStyleName(row.id), row.name);
        EXPECT_EQ(StyleValue::GetUIName(row.id), row.uiName);
        EXPECT_EQ(StyleValue::GetUIName(row.name), row.uiName);
    }
    // This holds only as long as no two numbers share a name.
    for (int id = 0; id < StyleValue::STYLE_COUNT; ++id)
        EXPECT_EQ(StyleValue::GetStyleId(StyleValue::GetStyleName(id)), id);

    // A name for display isn't a style name, and a different case or a space at the end is enough
    // to miss. Such a name counts as the user's own and is displayed unchanged.
    for (const std::u16string name : {u"", u"Standard", u"Heading 1", u"heading 1 "}) {
        EXPECT_EQ(StyleValue::GetStyleId(name), StyleValue::USER_STYLE_ID);
        EXPECT_EQ(StyleValue::GetUIName(name), name);
    }
    // Numbers outside the table, whose last one is 266, give an empty name rather than an error.
    for (const int id : {-1, 267, 4094}) {
        EXPECT_EQ(StyleValue::GetStyleName(id), u"");
        EXPECT_EQ(StyleValue::GetUIName(id), u"");
    }
}

} // namespace
} // namespace qro_write
