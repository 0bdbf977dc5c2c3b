/*
 * Works out paragraph properties from formats stacked in groups, a style's format below the
 * paragraph's direct one. Tests fill in the two formats after the resolver has their addresses, so
 * queries see the present contents. Simple properties come from the uppermost format that sets
 * them, while borders, frames, numbering and tabs are put together from several formats. Formats
 * refer to these by an index into a pool of the document, and for borders, frames and numbering
 * the answer is again such an index, or -1.
 */
#include "write/model/resolvers/ParagraphFormatResolver.h"

#include <gtest/gtest.h>

#include "write/model/formats/Frame.h"
#include "write/model/formats/Tabs.h"
#include "write/model/formats/TabsInfo.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {
namespace {

using qro_common::JCValue;
using qro_text::Border;
using qro_text::BORDER_TYPE;
using qro_text::ParagraphFormat;
using qro_write::NumberingRef;
using qro_write::Tab;
using qro_write::TabValue;

// Members are built in the order of their declaration, so document_ has to stay above formats_ and
// resolver_, which are made from it.
class ParagraphFormatResolverTest : public testing::Test {
protected:
    // A style's format below a paragraph's own.
    void SetUp() override { resolver_.PushGroup({&style_, nullptr, &direct_}); }

    qro_write::Document document_;
    qro_write::FormatManager& formats_ = document_.GetFormatManager();
    ParagraphFormat style_;
    ParagraphFormat direct_;
    ParagraphFormatResolver resolver_{document_};
};

TEST_F(ParagraphFormatResolverTest, GroupsComeAndGo) {
    ParagraphFormat inner;
    style_.SetLeft(100);
    inner.SetLeft(300);
    // PushFormat collects, and the next PushGroup closes what was collected into a group. The
    // second PushGroup finds nothing to close, yet its empty group counts as well, which makes 3
    // with the fixture's.
    resolver_.PushFormat(&inner);
    resolver_.PushGroup();
    resolver_.PushGroup();
    EXPECT_EQ(resolver_.GetGroupCount(), 3);
    // Groups are numbered from the top, so 0 is the one pushed last. The fixture's has size 3
    // because its null format keeps a place.
    EXPECT_EQ(resolver_.GetGroup(0).size(), 0u);
    EXPECT_EQ(resolver_.GetGroup(1).front(), &inner);
    EXPECT_EQ(resolver_.GetGroup(2).size(), 3u);
    EXPECT_EQ(resolver_.GetLeft(), 300);

    resolver_.PopGroup();
    EXPECT_EQ(resolver_.GetLeft(), 300);
    resolver_.PopGroup();
    EXPECT_EQ(resolver_.GetLeft(), 100);
    resolver_.Reset();
    EXPECT_EQ(resolver_.GetLeft(), 0);
    EXPECT_EQ(resolver_.GetGroupCount(), 0);
}

TEST_F(ParagraphFormatResolverTest, UnsetPropertiesHaveDefaults) {
    EXPECT_TRUE(resolver_.IsSnapToGrid());
    EXPECT_TRUE(resolver_.IsWidowControl());
    EXPECT_TRUE(resolver_.IsSupressOverlap());
    EXPECT_FALSE(resolver_.IsWordWrap());
    EXPECT_EQ(resolver_.GetSpacingLine(), 240);
    EXPECT_EQ(resolver_.GetOutlineLevel(), 9);
    EXPECT_EQ(resolver_.GetTextAlign(), qro_text::ParagraphValue::ALIGN_AUTO);
    // The argument is the answer for a paragraph without a text flow, so it comes back as given.
    EXPECT_EQ(resolver_.GetTextFlow(qro_text::TextDirectionValue::TB_RL),
              qro_text::TextDirectionValue::TB_RL);
    EXPECT_EQ(resolver_.GetCnfStyle(), nullptr);
    EXPECT_EQ(resolver_.GetStyleIndex(), -1);
    EXPECT_EQ(resolver_.GetLeftIndent(false), 0);
    // The default isn't turned for right-to-left text, unlike a physical LEFT that was set.
    EXPECT_EQ(resolver_.GetAlign(true), JCValue::LEFT);
    EXPECT_EQ(resolver_.ResolveBorder(formats_.GetBorders()), -1);
    EXPECT_EQ(resolver_.ResolveFrameIndex(formats_.GetFrames()), -1);
}

TEST_F(ParagraphFormatResolverTest, TheUpperFormatHoldsAlsoWhenItSaysNo) {
    style_.SetBidi(true);
    style_.SetStyleIndex(4);
    EXPECT_TRUE(resolver_.IsBidi());
    EXPECT_TRUE(resolver_.Exists(ParagraphFormat::BIDI));
    // A property set to false is still set. A search for the first true value would find the
    // style's here.
    direct_.SetBidi(false);
    EXPECT_FALSE(resolver_.IsBidi());
    EXPECT_EQ(resolver_.GetStyleIndex(), 4);
}

TEST_F(ParagraphFormatResolverTest, FirstLineAndHangingExcludeEachOther) {
    style_.SetHanging(360);
    // One signed number stands for both properties: a hanging 360 counts as -360, a first line
    // indent as it is.
    EXPECT_EQ(resolver_.GetFirstLineIndent(), -360);
    direct_.SetFirstLine(720);
    // The style's 360 is still set but hidden by the direct first line. Added up, the two would
    // give 360 instead of 720.
    EXPECT_EQ(resolver_.GetHanging(), 0);
    EXPECT_EQ(resolver_.GetFirstLine(), 720);
    EXPECT_EQ(resolver_.GetFirstLineIndent(), 720);

    // Now the roles are exchanged. Without clearing, direct_ would hold a first line and a hanging
    // indent at once.
    direct_.ClearFirstLine();
    style_.ClearHanging();
    style_.SetFirstLine(720);
    direct_.SetHanging(360);
    EXPECT_EQ(resolver_.GetFirstLine(), 0);
    EXPECT_EQ(resolver_.GetFirstLineIndent(), -360);
}

TEST_F(ParagraphFormatResolverTest, IndentsInCharactersComeBeforeTwips) {
    direct_.SetLeftChars(200);
    direct_.SetRightChars(-100);
    direct_.SetHanging(90);
    style_.SetLeft(1000);
    style_.SetRight(0);
    style_.SetPhysicalLeft(11);
    style_.SetPhysicalRight(22);
    // Without a width a character is nothing.
    EXPECT_EQ(resolver_.GetLeftIndent(false), 1000);

    // Characters are counted in hundredths. The left indent takes the document's width and the
    // hanging part the paragraph's: 200 * 210 / 100 = 420, plus the hanging 90, makes 510.
    resolver_.documentCharacterWidth = 210;
    resolver_.paragraphCharacterWidth = 200;
    EXPECT_EQ(resolver_.GetLeftIndent(false), 510);
    EXPECT_EQ(resolver_.GetFirstLineIndent(), -90);
    // 100 hundredths of 200 are 200, which go before the 90 twips: 420 + 200 = 620.
    direct_.SetHangingChars(100);
    EXPECT_EQ(resolver_.GetLeftIndent(false), 620);
    EXPECT_EQ(resolver_.GetFirstLineIndent(), -200);

    // A right indent of 0 holds, a left one doesn't.
    EXPECT_EQ(resolver_.GetRightIndent(false), 0);
    // A left count of 0 is passed over like a left indent of 0, so the physical sides decide: 11,
    // or 22 when they change places from right to left. The hanging indent isn't added to them.
    direct_.SetLeftChars(0);
    style_.SetLeft(0);
    EXPECT_EQ(resolver_.GetLeftIndent(false), 11);
    EXPECT_EQ(resolver_.GetLeftIndent(true), 22);
    // With the style's 0 gone, the physical side is used here too, because the direct count of
    // -100 is negative and gives no indent.
    style_.ClearRight();
    EXPECT_EQ(resolver_.GetRightIndent(false), 22);
    EXPECT_EQ(resolver_.GetRightIndent(true), 11);
}

TEST_F(ParagraphFormatResolverTest, OnlyPhysicalAlignmentTurnsRightToLeft) {
    style_.SetPhysicalAlign(JCValue::LEFT);
    EXPECT_EQ(resolver_.GetAlign(true), JCValue::RIGHT);
    EXPECT_EQ(resolver_.GetAlign(false), JCValue::LEFT);
    style_.SetPhysicalAlign(JCValue::CENTER);
    EXPECT_EQ(resolver_.GetAlign(true), JCValue::CENTER);
    // The logical alignment goes before the physical CENTER, which is still set, and isn't turned.
    style_.SetLogicalAlign(JCValue::LEFT);
    EXPECT_EQ(resolver_.GetAlign(true), JCValue::LEFT);
}

TEST_F(ParagraphFormatResolverTest, SpacingIsAutomaticThenTwipsThenWholeLines) {
    // 150 means one and a half lines, but the half is dropped: 150 / 100 = 1, times 240 is 240,
    // not 360.
    style_.SetSpacingBeforeLines(150);
    EXPECT_EQ(resolver_.GetSpacingBeforeValue(), 240);
    style_.SetSpacingBefore(100);
    EXPECT_EQ(resolver_.GetSpacingBeforeValue(), 100);
    direct_.SetSpacingBeforeAuto(true);
    EXPECT_EQ(resolver_.GetSpacingBeforeValue(), 280);
    EXPECT_EQ(resolver_.GetSpacingAfterValue(), 0);

    // The option is set after the resolver was built and still turns the automatic 280 into 100,
    // so it is looked up when the spacing is asked for.
    qro_write::CompatibilityProperties options;
    options.SetDoNotUseHTMLParagraphAutoSpacing(true);
    document_.GetDocProperties().SetCompatibilityProperties(options);
    EXPECT_EQ(resolver_.GetSpacingBeforeValue(), 100);
}

TEST_F(ParagraphFormatResolverTest, BordersAndFramesFillEachOthersGaps) {
    Border styleBorder;
    styleBorder.SetBorderIndex(BORDER_TYPE::TOP, 1);
    styleBorder.SetBorderIndex(BORDER_TYPE::BOTTOM, 2);
    Border directBorder;
    directBorder.SetBorderIndex(BORDER_TYPE::TOP, 3);
    style_.SetBorderIndex(formats_.GetBorders().Register(styleBorder));
    direct_.SetBorderIndex(formats_.GetBorders().Register(directBorder));

    // The merged border is an entry of the pool too. TOP is the direct 3, and BOTTOM, which the
    // direct border leaves open, is the style's 2. Asking again has to give the same index, or
    // repeated queries would make the pool grow.
    const int border = resolver_.ResolveBorder(formats_.GetBorders());
    EXPECT_EQ(formats_.GetBorders().Get(border)->GetBorderIndex(BORDER_TYPE::TOP), 3);
    EXPECT_EQ(formats_.GetBorders().Get(border)->GetBorderIndex(BORDER_TYPE::BOTTOM), 2);
    EXPECT_EQ(resolver_.ResolveBorder(formats_.GetBorders()), border);

    qro_write::Frame styleFrame;
    styleFrame.SetWidth(500);
    styleFrame.SetHeight(600);
    qro_write::Frame directFrame;
    directFrame.SetWidth(700);
    style_.SetFrameIndex(formats_.GetFrames().Register(styleFrame));
    direct_.SetFrameIndex(formats_.GetFrames().Register(directFrame));
    const int frame = resolver_.ResolveFrameIndex(formats_.GetFrames());
    EXPECT_EQ(formats_.GetFrames().Get(frame)->GetWidth(), 700);
    EXPECT_EQ(formats_.GetFrames().Get(frame)->GetHeight(), 600);
}

// Standing at the left is also what a frame does that says nothing of it.
TEST_F(ParagraphFormatResolverTest, AFrameAtTheLeftIsNotOneWithoutAlignment) {
    using qro_write::AnchorValue;
    qro_write::Frame styleFrame;
    styleFrame.SetXAlignment(AnchorValue::X_RIGHT);
    style_.SetFrameIndex(formats_.GetFrames().Register(styleFrame));
    qro_write::Frame silent;
    silent.SetWidth(2000);
    // The copy differs from silent just in having X_LEFT set. If the pool took the two for equal,
    // left would get the index of silent, registered before it, and come out as X_RIGHT.
    qro_write::Frame left = silent;
    left.SetXAlignment(AnchorValue::X_LEFT);

    const auto getAlignment = [&](const qro_write::Frame& direct) {
        direct_.SetFrameIndex(formats_.GetFrames().Register(direct));
        return formats_.GetFrames()
            .Get(resolver_.ResolveFrameIndex(formats_.GetFrames()))
            ->GetXAlignment();
    };
    EXPECT_EQ(getAlignment(silent), AnchorValue::X_RIGHT);
    EXPECT_EQ(getAlignment(left), AnchorValue::X_LEFT);
}

TEST_F(ParagraphFormatResolverTest, NumberingCombinesListAndLevel) {
    // A reference is a list, a level and a removed flag, with -1 for a part not set. The search
    // goes down to the first list and keeps a level found on the way: {-1, 2} above {5, 0} gives
    // {5, 2}. A level below that list doesn't count, so {5, -1} above {6, 3} ends with level 0.
    struct {
        const char* name;
        NumberingRef direct;
        NumberingRef style;
        NumberingRef result; // removed for a paragraph without a number
    } const cases[] = {
        {"level from above", {-1, 2}, {5, 0}, {5, 2}},
        {"removed", {-1, -1, true}, {5, 0}, {-1, -1, true}},
        {"list from above", {6, 1}, {5, 0}, {6, 1}},
        {"no list", {-1, 2}, {-1, 3}, {-1, -1, true}},
        {"no level", {5, -1}, {6, 3}, {5, 0}},
        {"no level at all", {-1, -1}, {5, -1}, {5, 0}},
        {"impossible level", {5, 200}, {6, 3}, {-1, -1, true}},
    };
    auto& references = document_.GetNumberingManager().GetNumberingRefs();
    EXPECT_EQ(resolver_.GetNumberingRefIndex(references), -1);
    for (const auto& row : cases) {
        SCOPED_TRACE(row.name);
        direct_.SetNumberingRefIndex(references.Register(row.direct));
        style_.SetNumberingRefIndex(references.Register(row.style));
        const int index = resolver_.GetNumberingRefIndex(references);
        if (row.result.GetRemoved())
            EXPECT_EQ(index, -1);
        else
            EXPECT_EQ(*references.Get(index), row.result);
    }
}

TEST_F(ParagraphFormatResolverTest, TabsAreMergedWithoutClearedOnes) {
    const auto addTabs = [&](std::initializer_list<Tab> stops) {
        qro_write::Tabs tabs;
        for (const Tab& tab : stops)
            tabs.AddTab(tab);
        return formats_.GetTabs().Register(tabs);
    };
    // At 1440 the direct CENTER hides the style's LEFT. CLEAR at 3000 removes the style's stop,
    // and CLEAR at 4000 meets none and leaves nothing behind. The style's BAR isn't taken over.
    direct_.SetTabsIndex(addTabs({{TabValue::CENTER, 1440, TabValue::DOT},
                                  {TabValue::CLEAR, 3000, TabValue::NONE},
                                  {TabValue::CLEAR, 4000, TabValue::NONE}}));
    style_.SetTabsIndex(addTabs({{TabValue::LEFT, 1440, TabValue::NONE},
                                 {TabValue::RIGHT, 2880, TabValue::NONE},
                                 {TabValue::LEFT, 3000, TabValue::NONE},
                                 {TabValue::BAR, 5000, TabValue::NONE}}));
    // The indent adds a LEFT stop of its own, sorted in before 1440 and 2880, and its place is
    // reported as the indent position.
    direct_.SetLeft(360);

    TabsInfo info;
    resolver_.ResolveTabs(info, true);
    EXPECT_EQ(info.GetIndentPosition(), 360);
    ASSERT_EQ(info.GetTabs().GetTabCount(), 3);
    EXPECT_EQ(info.GetTabs().GetTab(0), Tab(TabValue::LEFT, 360, TabValue::NONE));
    EXPECT_EQ(info.GetTabs().GetTab(1), Tab(TabValue::CENTER, 1440, TabValue::DOT));
    EXPECT_EQ(info.GetTabs().GetTab(2), Tab(TabValue::RIGHT, 2880, TabValue::NONE));
}

TEST_F(ParagraphFormatResolverTest, AStopAtTheIndentIsAStopOfItsOwn) {
    qro_write::Tabs tabs;
    tabs.AddTab({TabValue::LEFT, 342, TabValue::NONE});
    direct_.SetTabsIndex(formats_.GetTabs().Register(tabs));
    // The paragraph already has a stop at 342, so none is added and the indent position stays 0.
    direct_.SetLeft(342);
    TabsInfo info;
    resolver_.ResolveTabs(info, true);
    EXPECT_EQ(info.GetTabs().GetTabCount(), 1);
    EXPECT_EQ(info.GetIndentPosition(), 0);
}

// Behind a label in the margin, text begins where the paragraph does.
TEST_F(ParagraphFormatResolverTest, HangingIndentsMakeATabStop) {
    direct_.SetLeft(0);
    // The first line begins at 0 - 700 = -700, so the indent at 0 still lies ahead of it and gets
    // a stop.
    direct_.SetHanging(700);
    TabsInfo info;
    resolver_.ResolveTabs(info, true);
    ASSERT_EQ(info.GetTabs().GetTabCount(), 1);
    EXPECT_EQ(info.GetTabs().GetTab(0), Tab(TabValue::LEFT, 0, TabValue::NONE));
}

} // namespace
} // namespace qro_write_filter
