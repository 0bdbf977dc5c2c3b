/*
 * Checks the value types that hold run, paragraph, border, underline, font and numbering formats,
 * for which setting, clearing, comparing and merging must fit together. Two tables pair a setter
 * with a clearer per property, and one template drives both tables over a single format object, so
 * a property that disturbs another shows up. The remaining tests pin down how the types compare,
 * because std::set and Storage look up entries by value and rely on a consistent order and
 * equality. Several of them also fix results that aren't obvious from the names, such as what a
 * merge does to an inverted toggle or what Reset leaves behind.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <set>

#include "common/Storage.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/NumberingFormat.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/formats/Underline.h"
#include "text/shaping/BidiRunFormat.h"

using namespace qro_text;
using qro_common::Color;
using qro_common::ColorValue;

namespace {

// Sets one property and answers whether it then reads back and is marked as set.
template <typename Format>
struct Property {
    // Needs a format on which the property is still unset: a second call on the same format
    // answers false, because the property then counts as set beforehand.
    std::function<bool(Format&)> set;
    // Checks nothing itself. The caller compares the whole format with a new one after the last
    // clearer has run.
    std::function<void(Format&)> clear;
};

// Name is pasted onto the accessor prefixes, so Bold leads to HasBold, SetBold, GetBold and
// ClearBold, and a property lacking one of them doesn't compile. The value is evaluated twice,
// once to set and once to compare, so it must have no side effects and must equal itself. The
// lambdas capture nothing, which rules out local variables in the value.
#define PROPERTY_OF(Format, Name, value)                                 \
    Property<Format> {                                                   \
        [](Format& f) {                                                  \
            const bool before = f.Has##Name();                           \
            f.Set##Name(value);                                          \
            return !before && f.Has##Name() && f.Get##Name() == (value); \
        },                                                               \
            [](Format& f) { f.Clear##Name(); }                           \
    }
#define RUN(Name, value) PROPERTY_OF(RunFormat, Name, value)
#define PARAGRAPH(Name, value) PROPERTY_OF(ParagraphFormat, Name, value)

// Values must differ from what a new format reads, or the format may look unchanged after the
// setter: SnapToGrid is set to false because it reads true by default. RunFontsIndex 0 shows that
// index zero counts as set, and 70000 shows that a style index isn't cut to 16 bits, which would
// leave 4464.
const Property<RunFormat> RUN_PROPERTIES[] = {
    RUN(Color, Color(ColorValue::Rgb(1, 2, 3))),
    RUN(StyleIndex, 70000),
    RUN(RunFontsIndex, 0),
    RUN(UnderlineIndex, 1),
    RUN(BorderIndex, 2),
    RUN(ShadeIndex, 3),
    RUN(FitTextIndex, 4),
    RUN(RunLanguageIndex, 5),
    RUN(AsianLayoutIndex, 6),
    RUN(TextEffectsIndex, 7),
    RUN(Size, 10.5f),
    RUN(SizeCs, 11.5f),
    RUN(Spacing, -20),
    RUN(Width, 90),
    RUN(Kern, 8),
    RUN(Position, -6),
    RUN(HightlightColor, 7),
    RUN(Effect, 2),
    RUN(Em, 1),
    RUN(VertAlign, 2),
    RUN(NeedFontFixup, 1),
    RUN(Ligatures, 15),
    RUN(NumberForm, 2),
    RUN(NumberSpacing, 1),
    RUN(Bold, 3),
    RUN(BoldCs, 1),
    RUN(Italic, 2),
    RUN(ItalicCs, 1),
    RUN(Caps, 1),
    RUN(SmallCaps, 1),
    RUN(Strike, 1),
    RUN(Outline, 1),
    RUN(Shadow, 1),
    RUN(Emboss, 1),
    RUN(Imprint, 1),
    RUN(Vanish, 1),
    RUN(DoubleStrike, true),
    RUN(NoProof, true),
    RUN(SnapToGrid, false),
    RUN(WebHidden, true),
    RUN(Rtl, true),
    RUN(Cs, true),
    RUN(Hypen, true),
    RUN(SpecVanish, true),
    RUN(FldVanish, true),
};

// The same rule holds here: OutlineLevel takes 0 because 9 is the default, and WidowControl,
// WordWrap and Kinsoku take false because they start as true. The indents of 100000 either way go
// beyond 16 bits, and 40000 goes beyond a signed 16-bit number.
const Property<ParagraphFormat> PARAGRAPH_PROPERTIES[] = {
    PARAGRAPH(StyleIndex, 70000),
    PARAGRAPH(RunIndex, 1),
    PARAGRAPH(ShadeIndex, 2),
    PARAGRAPH(BorderIndex, 3),
    PARAGRAPH(TabsIndex, 4),
    PARAGRAPH(NumberingRefIndex, 5),
    PARAGRAPH(FrameIndex, 6),
    PARAGRAPH(LogicalAlign, 3),
    PARAGRAPH(PhysicalAlign, 2),
    PARAGRAPH(TextAlign, 1),
    PARAGRAPH(Left, -100000),
    PARAGRAPH(PhysicalLeft, 100000),
    PARAGRAPH(LeftChars, 1),
    PARAGRAPH(Start, 2),
    PARAGRAPH(StartChars, 3),
    PARAGRAPH(Right, 4),
    PARAGRAPH(PhysicalRight, 5),
    PARAGRAPH(RightChars, 6),
    PARAGRAPH(End, 7),
    PARAGRAPH(EndChars, 8),
    PARAGRAPH(FirstLine, 9),
    PARAGRAPH(FirstLineChars, 10),
    PARAGRAPH(Hanging, 11),
    PARAGRAPH(HangingChars, 12),
    PARAGRAPH(TextFlow, 1),
    PARAGRAPH(SpacingBefore, 40000),
    PARAGRAPH(SpacingBeforeLines, 100),
    PARAGRAPH(SpacingAfter, 200),
    PARAGRAPH(SpacingAfterLines, 50),
    PARAGRAPH(SpacingLine, 240),
    PARAGRAPH(SpacingRule, 2),
    PARAGRAPH(OutlineLevel, 0),
    PARAGRAPH(CnfStyle, CnfStyle(0x801)),
    PARAGRAPH(AdjustRightIndent, false),
    PARAGRAPH(Kinsoku, false),
    PARAGRAPH(OverflowPunct, false),
    PARAGRAPH(TopLinePunct, true),
    PARAGRAPH(Bidi, true),
    PARAGRAPH(ContextualSpacing, true),
    PARAGRAPH(SpacingBeforeAuto, true),
    PARAGRAPH(SpacingAfterAuto, true),
    PARAGRAPH(WidowControl, false),
    PARAGRAPH(AutoSpaceDE, false),
    PARAGRAPH(AutoSpaceDN, false),
    PARAGRAPH(KeepLines, true),
    PARAGRAPH(KeepNext, true),
    PARAGRAPH(PageBreakBefore, true),
    PARAGRAPH(SupressAutoHypens, true),
    PARAGRAPH(SupressLineNumbers, true),
    PARAGRAPH(SupressOverlap, false),
    PARAGRAPH(WordWrap, false),
    PARAGRAPH(SnapToGrid, false),
    PARAGRAPH(MirrorIndent, true),
};

// Sets all properties one after the other and takes them away again. A setter that touched another
// property would make that one look set before its turn, or leave a trace at the end.
template <typename Format, size_t N>
void ExpectIndependentProperties(const Property<Format> (&properties)[N]) {
    // One object goes through the whole table, so by the last step it carries the properties of
    // all N entries together.
    Format format;
    // Starts with the empty format, so the first property already has to make a difference. The
    // set tells formats apart by operator< alone.
    std::set<Format> seen{format};
    for (size_t i = 0; i < N; ++i) {
        // Fails if an earlier setter has already marked this property, if the mark isn't made, or
        // if another value is read back.
        EXPECT_TRUE(properties[i].set(format)) << "property " << i;
        // The insertion is refused when operator< finds the new state equivalent to one seen
        // before, as it would if the comparison left this property out. Two formats that differ in
        // it would then share one entry in a sorted pool.
        EXPECT_TRUE(seen.insert(format).second) << "property " << i << " doesn't count";
    }
    // Taken while everything is set, so a member that Clone forgets makes the comparison fail. The
    // caller owns the copy.
    const std::unique_ptr<Format> clone(format.Clone());
    EXPECT_TRUE(*clone == format);
    for (const Property<Format>& property : properties)
        property.clear(format);
    // Compares with a new format rather than asking the Has methods, so a leftover value counts as
    // well if the comparison sees it.
    EXPECT_TRUE(format == Format());
    // The clone is still full at this point, since clearing the original must not reach it. Reset
    // has to get to the same state as clearing the properties one by one.
    clone->Reset();
    EXPECT_TRUE(*clone == Format());
}

}  // namespace

// The array size is deduced by the template, so a line added to a table is tested without further
// changes here.
TEST(TextFormatTest, PropertiesAreIndependent) {
    ExpectIndependentProperties(RUN_PROPERTIES);
    ExpectIndependentProperties(PARAGRAPH_PROPERTIES);
}

// A getter answers with a default while the mask stays 0, so reading a value doesn't tell whether
// it was set: GetWidth gives 100 on a format that has no width of its own. Code that needs the
// difference has to ask the Has method.
TEST(TextFormatTest, NewFormatsSetNothing) {
    const RunFormat run;
    EXPECT_EQ(run.GetMask(), 0u);
    EXPECT_EQ(run.GetWidth(), 100);
    EXPECT_TRUE(run.GetSnapToGrid());
    EXPECT_TRUE(run.GetColor().IsAutomatic());

    const ParagraphFormat paragraph;
    EXPECT_EQ(paragraph.GetMask(), 0u);
    EXPECT_EQ(paragraph.GetOutlineLevel(), 9);
    EXPECT_EQ(paragraph.GetTextAlign(), 4);
    EXPECT_TRUE(paragraph.GetWidowControl() && paragraph.GetWordWrap() && paragraph.GetKinsoku());
    EXPECT_FALSE(paragraph.GetKeepNext() || paragraph.GetBidi() || paragraph.GetMirrorIndent());
}

// Update merges a source into a format, and its flag decides who wins where both have a property.
// Size, for instance, is 10 in the target and 12 in the source: with false it remains 10, with
// true it becomes 12. What the source leaves unset isn't touched either way.
TEST(TextFormatTest, RunFormatUpdateMerges) {
    RunFormat source;
    source.SetBold(RunFormat::TOGGLE_INVERTED);
    source.SetItalic(RunFormat::TOGGLE_ON);
    source.SetSize(12);
    source.SetRtl(false);
    source.SetUnderlineIndex(4);
    source.SetSnapToGrid(false);

    RunFormat target;
    target.SetBold(RunFormat::TOGGLE_ON);
    target.SetSize(10);
    target.SetRtl(true);
    target.SetUnderlineIndex(1);
    target.SetBorderIndex(2);

    // Works on a copy, because the target is needed unchanged for the second merge below.
    RunFormat kept(target);
    kept.Update(source, false);
    EXPECT_EQ(kept.GetBold(), 1);
    // The target has no italic of its own, so the source fills the gap even without overwriting.
    EXPECT_EQ(kept.GetItalic(), 1);
    EXPECT_EQ(kept.GetSize(), 10);
    EXPECT_TRUE(kept.GetRtl());
    EXPECT_EQ(kept.GetUnderlineIndex(), 1);
    // A value of false travels with its mark. Without the mark the format would fall back to the
    // default, which is true.
    EXPECT_TRUE(kept.HasSnapToGrid());
    EXPECT_FALSE(kept.GetSnapToGrid());

    target.Update(source, true);
    // An inverted toggle is resolved against what it meets: bold was on, so it turns to 0. It
    // stays marked as set, as an explicit "not bold" rather than a missing value.
    EXPECT_EQ(target.GetBold(), 0);
    EXPECT_TRUE(target.HasBold());
    EXPECT_EQ(target.GetSize(), 12);
    EXPECT_FALSE(target.GetRtl());
    // Overwriting with a right-to-left flag of false takes the property away instead of storing
    // false, unlike bold above, which remains set at 0.
    EXPECT_FALSE(target.HasRtl());
    EXPECT_EQ(target.GetUnderlineIndex(), 4);
    // The source has no border index, so the target's 2 survives even an overwriting merge.
    EXPECT_EQ(target.GetBorderIndex(), 2);
}

// NaN is unequal to itself and neither less nor greater than a number, so left as it is it would
// upset a lookup by comparison. The pool must find the same entry again, and that entry is shared
// with size 0.
TEST(TextFormatTest, PoolsSurviveNan) {
    qro_common::Storage<RunFormat> pool;
    RunFormat format;
    format.SetSize(std::nanf(""));
    const int index = pool.Register(format);
    EXPECT_EQ(pool.Register(format), index);
    RunFormat zero;
    zero.SetSize(0);
    EXPECT_EQ(pool.Register(zero), index);
}

// The theme flags, the last argument, outrank the font indexes: a format with indexes of 900 and
// flags of 0 comes before one with indexes of 0 and flags of 1. Changing which field is compared
// first would change the order of sorted pools.
TEST(TextFormatTest, RunFontsOrderByThemeFlagsFirst) {
    const RunFonts plain(900, 900, 900, 900, 4, 0);
    RunFonts theme(0, 0, 0, 0, 0, 1);
    EXPECT_TRUE(plain < theme);
    EXPECT_FALSE(theme < plain);
    EXPECT_TRUE(RunFonts(1, 5, 2, 0, 0, 0) < RunFonts(1, 0, 3, 0, 0, 0));  // hAnsi before eastAsia
    // The fifth argument takes part in equality too, though both formats name the same fonts.
    EXPECT_FALSE(RunFonts(1, 1, 1, 1, 1, 0) == RunFonts(1, 1, 1, 1, 2, 0));

    theme.SetThemeFont(RunFonts::CS, RunFonts::THEME_CS, true);
    // Starts from flags of 1, which must survive. Marking the complex script font as a theme font
    // and as a major one adds two bits, 0xC0, which gives 0xC1.
    EXPECT_EQ(theme.GetThemeFlags(), 0xC1);
    EXPECT_TRUE(theme.IsThemeFont(RunFonts::CS) && theme.IsMajorFont(RunFonts::CS));
    EXPECT_FALSE(theme.IsThemeFont(RunFonts::H_ANSI));
}

// Once the automatic flag is set, the colour beside it must not matter, or formats that look the
// same would take separate pool entries. The flag itself still counts: the same red with and
// without it makes two different underlines.
TEST(TextFormatTest, AutomaticColoursIgnoreTheRgbValue) {
    const ColorValue::Rgb red(255, 0, 0);
    EXPECT_TRUE(Underline(2, true, red) == Underline(2, true, ColorValue::Rgb()));
    EXPECT_FALSE(Underline(2, false, red) == Underline(2, true, red));
    EXPECT_TRUE(Underline(-1, false, red) < Underline(0, true, red));
    // Red is passed together with the automatic flag, and the flag wins: the line reports an
    // automatic colour.
    EXPECT_TRUE(BorderLine(BORDER_STYLE::SINGLE, 10, 0, true, red, false, false, false)
                    .GetColor()
                    .IsAutomatic());
}

TEST(TextFormatTest, BorderLinesOrderByTheirStrokes) {
    // Builds lines that differ in style, width and the last flag alone, so a comparison below
    // can't be decided by the colour or the other arguments.
    const auto line = [](int style, float width = 10, bool extra = false) {
        return BorderLine(static_cast<BORDER_STYLE::Enum>(style), width, 0, true, {}, false, false,
                          extra);
    };
    // The rank of a style isn't its number, since 9 comes before 8. The left line is given a width
    // of 99 and the right one a width of 1, so the test fails if width is compared before style.
    const int ordered[] = {0, 1, 2, 3, 9, 8};
    for (size_t i = 1; i < std::size(ordered); ++i)
        EXPECT_TRUE(line(ordered[i - 1], 99) < line(ordered[i], 1)) << ordered[i];
    // The last flag is left out of both equality and order. The two have to agree on that, or
    // equal lines could end up as separate entries.
    EXPECT_TRUE(line(1) == line(1, 10, true));
    EXPECT_FALSE(line(1) < line(1, 10, true));

    // Lines of the same width connect when their styles are the same or belong together, such as 9
    // with 10 in either order, or 23 with 22. The left line has a width of 10, so a partner of 15
    // is refused even where the style is identical.
    const struct {
        int style, other;
        float otherWidth;
        bool connectable;
    } cases[] = {{9, 10, 10, true},  {10, 9, 10, true},   {9, 10, 15, false}, {1, 2, 10, false},
                 {23, 22, 10, true}, {10, 12, 10, false}, {1, 1, 10, true},   {1, 1, 15, false}};
    for (const auto& c : cases)
        EXPECT_EQ(line(c.style).IsConnectable(line(c.other, c.otherWidth)), c.connectable)
            << c.style << " " << c.other;
}

TEST(TextFormatTest, BorderSetsTurnAndFillUp) {
    // Lists the sides in the order of their enum values, which begins with top, left, bottom and
    // right. An empty side reads as -1.
    const auto sides = [](const Border& border) {
        std::vector<int> lines;
        for (int side = 0; side < Border::SIDE_COUNT; ++side)
            lines.push_back(border.GetBorderIndex(static_cast<BORDER_TYPE::Enum>(side)));
        return lines;
    };
    using testing::ElementsAre;
    Border border;
    // The setter returns the index it replaces: -1 for an empty side, then 1 although the new
    // value is the same.
    EXPECT_EQ(border.SetBorderIndex(BORDER_TYPE::TOP, 1), -1);
    EXPECT_EQ(border.SetBorderIndex(BORDER_TYPE::TOP, 1), 1);
    border.SetBorderIndex(BORDER_TYPE::LEFT, 2);
    border.SetBorderIndex(BORDER_TYPE::BOTTOM, 3);
    border.SetBorderIndex(BORDER_TYPE::RIGHT, 4);
    // Turns outside the range must do nothing. Taken as quarter turns, -1 and 4 would add up to
    // three of them, and the sides would come out in another order.
    border.Rotate(-1);
    border.Rotate(4);
    EXPECT_THAT(sides(border), ElementsAre(1, 2, 3, 4, -1, -1, -1, -1, -1));
    // One quarter turn gives a side the line of the next one in enum order: top takes 2 from left,
    // and right takes 1 from top. The sides after the first four don't take part.
    border.Rotate(1);
    EXPECT_THAT(sides(border), ElementsAre(2, 3, 4, 1, -1, -1, -1, -1, -1));

    Border outer;
    outer.SetBorderIndex(BORDER_TYPE::TOP, 8);
    outer.SetBorderIndex(BORDER_TYPE::BETWEEN, 9);
    // Fills empty sides without replacing lines that are there: the top keeps its 2 although the
    // other set offers 8, while the empty side between paragraphs takes 9.
    border.ApplyNewBorderLine(outer);
    EXPECT_THAT(sides(border), ElementsAre(2, 3, 4, 1, -1, -1, -1, -1, 9));
}

TEST(TextFormatTest, NumberingFormatsOrderFieldByField) {
    const auto make = [](const std::function<void(NumberingFormat&)>& change) {
        NumberingFormat format;
        change(format);
        return format;
    };
    using F = NumberingFormat;
    // Each one comes before the next.
    const NumberingFormat ordered[] = {
        make([](F& f) { f.SetTentative(true), f.SetLegal(true); }),
        make([](F& f) { f.SetLegal(true); }),
        make([](F& f) { f.SetTentative(true); }),
        make([](F&) {}),
        make([](F& f) { f.GetLegacy().SetLegacy(true); }),
        make([](F& f) { f.GetLegacy().SetLegacyIndent(1); }),
        make([](F& f) { f.SetLevelText(u"%1"); }),
        make([](F& f) { f.SetLevelText(u"%1."); }),
        make([](F& f) { f.SetLevelText(u"%2"); }),
        make([](F& f) { f.SetLevelText(u"\uF0B7"); }),
        make([](F& f) { f.SetStart(1); }),
        make([](F& f) { f.SetTemplateCode(0); }),
    };
    // Tries the pairs both ways round and with themselves, so an order that puts two formats
    // before each other, or one before itself, is caught as well.
    for (size_t i = 0; i < std::size(ordered); ++i) {
        for (size_t j = 0; j < std::size(ordered); ++j)
            EXPECT_EQ(ordered[i] < ordered[j], i < j) << i << " " << j;
    }

    // Reset isn't the same as making a new format: it leaves a justification of 3. With that put
    // back to 0 the two are equal, so the level text "%1." is gone too.
    NumberingFormat reset = ordered[7];
    reset.Reset();
    EXPECT_EQ(reset.GetJustification(), 3);
    EXPECT_FALSE(reset == NumberingFormat());
    reset.SetJustification(0);
    EXPECT_TRUE(reset == NumberingFormat());
}

// Runs are shaped together when their formats are equal, so a difference in the last flag alone
// must keep them apart. The default has -1 as its first value, which sets it apart from a format
// whose values are all zero.
TEST(TextFormatTest, BidiRunFormatsTellShapingRunsApart) {
    const BidiRunFormat format(3, 12, 0, 100, 0, true, false, false);
    EXPECT_TRUE(format != BidiRunFormat(3, 12, 0, 100, 0, true, false, true));
    EXPECT_TRUE(format == BidiRunFormat(3, 12, 0, 100, 0, true, false, false));
    EXPECT_TRUE(BidiRunFormat() == BidiRunFormat(-1, 0, 0, 0, 0, false, false, false));
}
