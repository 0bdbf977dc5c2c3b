/*
 * Builds small documents in memory and checks the text of the numbers that their list paragraphs
 * show. The fixture's helpers chain indexes: a definition holds the levels, a list is an instance
 * of a definition, and an item's paragraph format refers to a list and a level. Counted numbers
 * are read only after the whole main story has been registered with the numbering handler, since
 * an item's number depends on the items before it. The last test edits paragraphs at random and
 * compares each number with a simple counter model that starts again after each edit.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <memory>
#include <optional>
#include <random>
#include <vector>

#include "base/characters/Utf8.h"
#include "fonts/FontManager.h"
#include "support/DocumentBuilder.h"
#include "support/TestFonts.h"
#include "support/TestNativeInterface.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/NumberingNode.h"
#include "text/nodes/NumberingSpaceNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/Style.h"

namespace {

using qro_text::NumberingFormat;
using qro_text::ParagraphNode;
using qro_write::NumberingDef;
using qro_write::NumberingIns;
using qro_write_ctrl::NumberingContext;
using qro_write_ctrl::NumberingFormatUtils;
using qro_write_ctrl::ParagraphNumberingHandler;

// A missing node gives "none", so tests can tell it from a node with text. The UTF-16 contents
// become UTF-8 to compare with plain string literals.
std::string GetText(const std::unique_ptr<qro_text::NumberingNode>& node) {
    if (!node)
        return "none";
    std::u16string text;
    uint64_t length = node->GetSize();
    node->FillContents(text, 0, length);
    return qro_base::ToUtf8(text);
}

class ListNumbering : public testing::Test {
protected:
    // One level as a test describes it. The defaults give decimal numbers that start at 1.
    struct Level {
        std::u16string text;
        int format = 0;
        int start = 1;
        // Empty means that the format's own default stays, which differs from 0: a limit of 0 is
        // set explicitly and keeps the level from restarting.
        std::optional<int> restartLimit = {};
        bool legal = false;
    };

    ListNumbering() { test_support::StartTestFonts(); }

    // Levels count 1., 1.1., 1.1.1. unless they say otherwise.
    int AddDefinition(const std::vector<Level>& levels = {}) {
        NumberingDef definition;
        definition.SetIdentifier(NumberingFormatUtils::CreateListId(numbering));
        std::u16string text;
        for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
            // The pattern grows on each pass, also for levels that the caller describes, so level
            // 2 defaults to "%1.%2.%3." whatever levels 0 and 1 say.
            text += {u'%', static_cast<char16_t>(u'1' + level), u'.'};
            // Levels beyond the given ones fall back to the default pattern, so a short list still
            // fills all levels of the definition.
            const Level source =
                level < static_cast<int>(levels.size()) ? levels[level] : Level{text};
            NumberingFormat format;
            format.SetLevelText(source.text);
            format.SetNumberFormat(source.format);
            format.SetStart(source.start);
            format.SetLegal(source.legal);
            if (source.restartLimit)
                format.SetRestartLimit(*source.restartLimit);
            definition.SetLevel(level, numbering.GetNumberingFormats().Register(format));
        }
        return numbering.GetNumberingDefs().Register(definition);
    }

    // An entry of starts overrides the start of the level at its position, and an empty entry
    // overrides nothing: {{}, 7, 3} makes level 1 start at 7 and level 2 at 3, and leaves level 0
    // alone.
    int AddList(int definition, std::vector<std::optional<int>> starts = {}) {
        NumberingIns instance(definition, numbering.IncreaseSerialNumber());
        for (size_t level = 0; level < starts.size(); ++level)
            instance.SetStartOverride(static_cast<int>(level), starts[level]);
        return numbering.GetNumberingInstances().Register(instance);
    }

    // Returns the index of a paragraph format that refers to this list and level. Assigning that
    // index to a paragraph makes it an item.
    int GetFormat(int list, int level) {
        qro_text::ParagraphFormat format;
        format.SetNumberingRefIndex(builder.AddNumberingRef(list, level));
        return builder.Add(format);
    }
    ParagraphNode& AddItem(int list, int level) {
        return builder.AddParagraph(u"x", GetFormat(list, level));
    }

    int GetLength() const {
        return static_cast<int>(document.GetMainStory()->GetRootNode()->GetSize());
    }
    // Covers the whole main story. The end is the last position itself, not the one behind it,
    // hence the -1.
    void LoadNumbering() { ParagraphNumberingHandler(session).Register(0, 0, GetLength() - 1); }

    // Follows the paragraph's format to its numbering reference and builds the node from the
    // session's current counts. The paragraph needs a valid format index, as the format is used
    // without a check.
    std::string GetNumber(const ParagraphNode& paragraph, int runFormat = -1) const {
        const auto* format =
            document.GetFormatManager().GetParagraphFormats().Get(paragraph.GetFormatIndex());
        const int reference = format->GetNumberingRefIndex();
        const std::unique_ptr<qro_text::NumberingNode> node(
            NumberingFormatUtils::CreateNumberingNode(
                document, *session.GetNumberingContext(0), reference,
                qro_write::GetNumberingLevelIndex(reference, document),
                qro_text::NodeUtils::GetAbsStart(paragraph), -1, runFormat));
        return GetText(node);
    }

    // The numbers of items that are given as pairs of list and level; a list of -1 is plain text.
    std::vector<std::string> GetNumbers(const std::vector<std::pair<int, int>>& items) {
        // Holds the numbered items only, so plain text adds no entry to the result: six items of
        // which one is plain give five numbers.
        std::vector<const ParagraphNode*> paragraphs;
        for (const auto& [list, level] : items) {
            if (list < 0)
                builder.AddParagraph(u"plain");
            else
                paragraphs.push_back(&AddItem(list, level));
        }
        // Registers everything in the story, including paragraphs that a test added before this
        // call, so those count as well.
        LoadNumbering();
        std::vector<std::string> numbers;
        for (const ParagraphNode* paragraph : paragraphs)
            numbers.push_back(GetNumber(*paragraph));
        return numbers;
    }

    // Members are initialized in this order, and each one below uses one above it: the session
    // takes the interface, the document comes from the session, and the numbering and the builder
    // come from the document.
    test_support::TestNativeInterface interface;
    // Mutable because GetNumber is const but asks the session for its numbering context.
    mutable qro_write_ctrl::WriteDocumentSession session{0, "", new qro_write::Document, interface};
    qro_write::Document& document = *session.GetDocument();
    qro_write::NumberingManager& numbering = document.GetNumberingManager();
    test_support::DocumentBuilder builder{document};
};

using Texts = std::vector<std::string>;

TEST_F(ListNumbering, CountsLevelsAndRestartsThem) {
    // The plain paragraph doesn't interrupt the count, so "1.2." follows "1.1.". The next item of
    // level 0 does restart level 1, which gives "2.1.".
    const int list = AddList(AddDefinition());
    EXPECT_EQ(GetNumbers({{list, 0}, {list, 1}, {-1, 0}, {list, 1}, {list, 0}, {list, 1}}),
              (Texts{"1.", "1.1.", "1.2.", "2.", "2.1."}));
}

TEST_F(ListNumbering, CountsAnItemWithoutParentsForThemToo) {
    // The first item implies a parent on levels 0 and 1, and both use up their 1. The later real
    // items on those levels therefore get "1.2." and "2.".
    const int list = AddList(AddDefinition());
    EXPECT_EQ(GetNumbers({{list, 2}, {list, 2}, {list, 1}, {list, 0}, {list, 2}}),
              (Texts{"1.1.1.", "1.1.2.", "1.2.", "2.", "2.1.1."}));
}

TEST_F(ListNumbering, HonoursTheRestartsOfLevels) {
    // With a limit of 0 the second level runs on past a new first-level item, so "2-2" follows
    // "1-1".
    const int never = AddList(AddDefinition({{u"%1"}, {.text = u"%1-%2", .restartLimit = 0}}));
    EXPECT_EQ(GetNumbers({{never, 0}, {never, 1}, {never, 0}, {never, 1}}),
              (Texts{"1", "1-1", "2", "2-2"}));

    // With a limit of 1 the third level restarts after an item of level 0 but not of level 1: it
    // shows 1, then 2 after another second-level item, then 1 again after the new first-level
    // item.
    const int withFirst =
        AddList(AddDefinition({{u"%1"}, {u"%2"}, {.text = u"%3", .restartLimit = 1}}));
    EXPECT_EQ(GetNumbers({{withFirst, 0},
                          {withFirst, 1},
                          {withFirst, 2},
                          {withFirst, 1},
                          {withFirst, 2},
                          {withFirst, 0},
                          {withFirst, 1},
                          {withFirst, 2}}),
              (Texts{"1", "1", "1", "2", "2", "2", "1", "1"}));
}

TEST_F(ListNumbering, ContinuesListsOfOneDefinitionUnlessTheyStartAnew) {
    const int definition = AddDefinition();
    // The first two lists share the count of their definition and show 1 and 2. The third list's
    // override of level 0 applies once, so its next item there is 2, while level 1 begins at 5
    // under each parent. The first list then continues the same count with 3.
    const int first = AddList(definition);
    const int second = AddList(definition);
    const int restarted = AddList(definition, {1, 5});
    EXPECT_EQ(GetNumbers({{first, 0},
                          {second, 0},
                          {restarted, 0},
                          {restarted, 1},
                          {restarted, 1},
                          {restarted, 0},
                          {restarted, 1},
                          {first, 0}}),
              (Texts{"1.", "2.", "1.", "1.5.", "1.6.", "2.", "2.5.", "3."}));
}

TEST_F(ListNumbering, RestartsListsThatFollowANumberingStyle) {
    qro_text::ParagraphFormat format;
    format.SetNumberingRefIndex(builder.AddNumberingRef(AddList(AddDefinition()), 0));
    // The follower sets no levels of its own. Its style's paragraph format refers to another list,
    // whose definition supplies the patterns seen in the expected numbers.
    NumberingDef follower;
    follower.SetNumberingStyleLink(
        builder.AddStyle(qro_write::Style::NUMBERING, u"Outline", -1, {.paragraph = format}));
    const int list = AddList(numbering.GetNumberingDefs().Register(follower));
    EXPECT_EQ(GetNumbers({{list, 0}, {list, 1}, {list, 0}, {list, 1}}),
              (Texts{"1.", "1.1.", "2.", "2.1."}));
}

// Its text is worth more than a label that fills the memory.
TEST_F(ListNumbering, EndsLabelsThatNeverEnd) {
    std::u16string pattern;
    for (int count = 0; count < 5000; ++count)
        pattern += u"%1";
    const int list = AddList(AddDefinition({{.text = pattern, .format = 4, .start = 30000}}));
    const Texts labels = GetNumbers({{list, 0}});
    ASSERT_EQ(labels.size(), 1u);
    // The lower bound shows that the label is cut and not dropped. Uncut, 5000 placeholders of at
    // least one letter each would exceed the upper bound.
    EXPECT_GT(labels[0].size(), 400u);
    EXPECT_LT(labels[0].size(), 3000u);
}

TEST_F(ListNumbering, WritesLevelTexts) {
    // A percent sign stays as it is unless a digit from 1 to 9 follows, as the first and fourth
    // patterns show. Each placeholder takes the format of the level it names, so "§%1.%2)" gives
    // "§III.a)". The legal level turns the same Roman three into a decimal one.
    const int list = AddList(AddDefinition({
        {u"%1%", 1, 3},
        {.text = u"§%1.%2)", .format = 4},
        {.text = u"%1.%2.%3", .legal = true},
        {u"%0%x%%[%4]"},
        {u"\uF0B7 and more", NumberingFormat::FORMAT_BULLET},
        {u" ", NumberingFormat::FORMAT_BULLET},
        {u"%7", NumberingFormat::FORMAT_NONE},
        {u"😀", NumberingFormat::FORMAT_BULLET},
        {u""},
    }));
    // Level 1 occurs twice, hence the 2 in "3.2.1". A bullet shows only its first character, but a
    // whole one: the emoji takes two UTF-16 units and must not be split. A bullet of a space gives
    // no node, nor does a level without a number format whose pattern names only itself.
    EXPECT_EQ(GetNumbers({{list, 0},
                          {list, 1},
                          {list, 1},
                          {list, 2},
                          {list, 3},
                          {list, 4},
                          {list, 5},
                          {list, 6},
                          {list, 7},
                          {list, 8}}),
              (Texts{"III%", "§III.a)", "§III.b)", "3.2.1", "%0%x%%[1]", "\uF0B7", "none", "none",
                     "😀", "none"}));
}

// Contracts name their clauses so, and refer to them in their text.
TEST_F(ListNumbering, KeepsLeadingZerosInLegalNumbers) {
    // Legal numbering turns the Roman one of the article into "1", yet the section's own number
    // keeps its zero, which gives "1.01".
    const int list = AddList(AddDefinition({
        {u"Article %1.", 1},
        {.text = u"Section %1.%2", .format = NumberingFormat::FORMAT_DECIMAL_ZERO, .legal = true},
    }));
    EXPECT_EQ(GetNumbers({{list, 0}, {list, 1}}), (Texts{"Article I.", "Section 1.01"}));
}

// A level may show words only, or a symbol.
TEST_F(ListNumbering, ShowsADotForASymbolThatNoFontHas) {
    const std::string ownSymbol = "\uF0FC";
    for (const auto& [font, label] :
         {std::pair("Marlett", "•"), {"Wingdings", ownSymbol.c_str()}}) {
        const int index = qro_common::FontManager::instance->Register(font);
        qro_text::RunFormat run;
        run.SetRunFontsIndex(
            document.GetFormatManager().GetRunFonts().Register({index, index, index, index, 0, 0}));
        // The label is read without loading the numbering, as a bullet depends on no count. The
        // run format goes straight to GetNumber and brings the font in.
        const int definition = AddDefinition({{u"\uF0FC", NumberingFormat::FORMAT_BULLET}});
        EXPECT_EQ(GetNumber(AddItem(AddList(definition), 0), builder.Add(run)), label) << font;
    }
}

TEST_F(ListNumbering, CountsNoLevelThatShowsNoNumber) {
    // A placeholder for a bullet or for a level without a number format yields nothing, while the
    // text around it stays: "%1.%2.%3" becomes "1..1", in legal levels too. In the last level "%5"
    // still shows the 1 of the level above, and "%6" shows nothing.
    const int list = AddList(AddDefinition({
        {u"%1"},
        {u"Note:", NumberingFormat::FORMAT_NONE},
        {u"%1.%2.%3"},
        {u"\uF0B7", NumberingFormat::FORMAT_BULLET},
        {.text = u"%1.%2%4.%5", .legal = true},
        {u"%5%6", NumberingFormat::FORMAT_NONE},
    }));
    EXPECT_EQ(GetNumbers({{list, 0}, {list, 1}, {list, 2}, {list, 3}, {list, 4}, {list, 5}}),
              (Texts{"1", "Note:", "1..1", "\uF0B7", "1..1", "1"}));
}

TEST_F(ListNumbering, PutsASpaceOrATabBehindTheNumber) {
    const auto getSpace = [](int suffix) {
        return GetText(std::unique_ptr<qro_text::NumberingNode>(
            NumberingFormatUtils::CreateNumberingSpaceNode(suffix, -1, -1)));
    };
    EXPECT_EQ(getSpace(NumberingFormat::SUFFIX_NOTHING), "none");
    EXPECT_EQ(getSpace(NumberingFormat::SUFFIX_SPACE), " ");
    EXPECT_EQ(getSpace(NumberingFormat::SUFFIX_TAB), "\t");
}

TEST_F(ListNumbering, SurvivesHostileLevelsAndStarts) {
    // Starting at the largest int leaves no room to count up, so further items must repeat that
    // number instead of overflowing.
    const int definition = AddDefinition({{.text = u"%1", .start = INT32_MAX}});
    const int list = AddList(definition);
    // Levels below and above the valid range. The low one is expected to show the same text as an
    // item of level 0.
    ParagraphNode& low = AddItem(list, -5);
    ParagraphNode& high = AddItem(list, 56);
    EXPECT_EQ(GetNumbers({{list, 0}, {AddList(definition, {INT32_MAX}), 0}, {list, 0}}),
              (Texts{"2147483647", "2147483647", "2147483647"}));
    EXPECT_EQ(GetNumber(low), "2147483647");

    // A separate context over the same definitions, so these registrations don't mix with the
    // session's counts.
    NumberingContext context(numbering);
    const NumberingIns& instance = *numbering.GetNumberingInstances().Get(list);
    // The values next to the valid range of 0 to 8, and some far outside it. None of them may
    // leave an entry behind, which the checks below confirm.
    for (const int level : {-200, -1, 9, 127})
        context.Register(instance, high, list, level);
    // Here the level is valid and only the list index is one that this test never created.
    context.Register(instance, high, 1000, 0);
    context.Count();
    EXPECT_FALSE(context.Deregister(high));
    EXPECT_EQ(context.GetNumberingOrderInfo(definition, 0).GetParagraphNodeCount(), 0);
    EXPECT_EQ(context.GetNumberingOrderInfo(definition, -3).GetParagraphNodeCount(), 0);
}

TEST_F(ListNumbering, LeavesOutSectionBreaksAndFindsItemsInTables) {
    const int list = AddList(AddDefinition());
    AddItem(list, 0);
    // This paragraph has the list's format but holds only a section break, so it must take no
    // number. The item in the cell is then 2 and the one after the table 3.
    ParagraphNode& breakOnly = builder.BeginParagraph(GetFormat(list, 0));
    qro_write::NodeUtils::AppendSectionBreakNode(breakOnly, nullptr, 0);
    builder.BeginTable();
    builder.BeginRow();
    builder.AddCell(u"plain");
    builder.BeginCell();
    ParagraphNode& inCell = AddItem(list, 0);
    builder.EndCell();
    builder.EndRow();
    builder.EndTable();
    EXPECT_EQ(GetNumbers({{list, 0}}), (Texts{"3."}));
    EXPECT_EQ(GetNumber(inCell), "2.");
}

// The numbers that a reader of the file expects, from counters that run along with the text.
class Counters {
public:
    // Call it once for each item in the order of the text, with one object per definition, since
    // every call moves the counts on. A first item on level 2 gives "1.1.1.", and one on level 1
    // after it gives "1.2.". It knows no restart limits and writes only the default pattern.
    std::string Count(int list, int level, const NumberingIns& instance) {
        for (int upper = 0; upper <= level; ++upper) {
            // A parent that is already counting keeps its number. One that isn't is counted here
            // as if it had an item of its own.
            if (upper < level && running_[upper])
                continue;
            const std::optional<int> start = instance.GetStartOverride(upper);
            // A list's override takes effect only the first time that list counts on this level.
            // Without this memory, each of its items would show the start value again.
            const bool starts = start && std::find(started_[upper].begin(), started_[upper].end(),
                                                   list) == started_[upper].end();
            if (starts) {
                started_[upper].push_back(list);
                // Kept for later restarts as well, whichever list causes them: after an override
                // of 5, the level begins at 5 again under the next parent.
                starts_[upper] = *start;
            }
            numbers_[upper] = starts || !running_[upper] ? starts_[upper] : numbers_[upper] + 1;
            running_[upper] = true;
            // Every deeper level begins anew at its next item. Their old numbers stay in the array
            // but are not read before they are set again.
            std::fill(running_.begin() + upper + 1, running_.end(), false);
        }
        std::string text;
        for (int upper = 0; upper <= level; ++upper)
            text += std::to_string(numbers_[upper]) + '.';
        return text;
    }

private:
    // The latest number of each level, meaningful only while the level is running.
    std::array<int, 9> numbers_{};
    std::array<int, 9> starts_{1, 1, 1, 1, 1, 1, 1, 1, 1};
    // Whether a level has counted since an item on a higher level last stopped it.
    std::array<bool, 9> running_{};
    // For each level, the lists whose override has been used.
    std::array<std::vector<int>, 9> started_;
};

// Whatever was edited in whatever order, the numbers are those of a document opened afresh.
TEST_F(ListNumbering, StaysRightThroughEdits) {
    // The fixed seed repeats the same edits in each run. The standard defines this engine's
    // output, and a plain remainder avoids the library's distributions, whose results may differ
    // between platforms.
    std::mt19937 random(7);
    const auto pick = [&random](int count) { return static_cast<int>(random() % count); };
    // The first three lists share one count and differ in their overrides. The fourth has a
    // definition of its own and must stay unaffected by them.
    const int definition = AddDefinition();
    const int lists[] = {AddList(definition), AddList(definition, {4, 2}),
                         AddList(definition, {{}, 7, 3}), AddList(AddDefinition(), {{}, 2})};

    std::vector<ParagraphNode*> paragraphs;
    for (int count = 0; count < 60; ++count)
        paragraphs.push_back(&AddItem(lists[pick(4)], pick(4)));
    LoadNumbering();

    for (int edit = 0; edit < 300; ++edit) {
        const int first = pick(60);
        // An edit covers one to four neighbouring paragraphs, fewer at the end of the text.
        const int last = std::min(first + pick(4), 59);
        const int from = qro_text::NodeUtils::GetAbsStart(*paragraphs[first]);
        const int to = qro_text::NodeUtils::GetAbsStart(*paragraphs[last]);
        // Some edits forget to deregister what they change.
        if (pick(3) > 0)
            ParagraphNumberingHandler(session).Deregister(0, from, to);
        // About one paragraph in three loses its format and becomes plain text. The others move to
        // a random list and level.
        for (int index = first; index <= last; ++index)
            paragraphs[index]->SetFormatIndex(pick(3) ? GetFormat(lists[pick(4)], pick(4)) : -1);
        // Runs whether or not the range was deregistered, so it has to replace stale entries and
        // drop paragraphs that are no longer items.
        ParagraphNumberingHandler(session).Register(0, from, to);

        // New counters for each edit, one per definition, so that the expected numbers carry
        // nothing over from earlier edits.
        std::array<Counters, 2> counters;
        for (const ParagraphNode* paragraph : paragraphs) {
            if (paragraph->GetFormatIndex() < 0)
                continue;
            const auto* format =
                document.GetFormatManager().GetParagraphFormats().Get(paragraph->GetFormatIndex());
            const auto* reference =
                numbering.GetNumberingRefs().Get(format->GetNumberingRefIndex());
            const int list = reference->GetInstanceIndex();
            // The comparison picks the second counters for the fourth list and the first for the
            // rest. All paragraphs are checked, not just the edited ones, because an edit shifts
            // the numbers behind it.
            ASSERT_EQ(GetNumber(*paragraph), counters[list == lists[3]].Count(
                                                 list, reference->GetLevel(),
                                                 *numbering.GetNumberingInstances().Get(list)))
                << "after edit " << edit;
        }
    }
}

}  // namespace
