/*
 * Lays out documents on small pages and checks that the caret finds its way through them.
 * Generated, hand-written and real documents go through the general check of CheckCarets, whose
 * report is turned into test failures. The fixture tests ask the page layout directly for the
 * position that follows one key, and compare it with positions counted from the text. A layout has
 * to be finished before either kind of question, so the tests lay out first and stop if that
 * fails.
 */
#include "write/ctrl/layout/query/NavigationParam.h"

#include <cstdlib>
#include <filesystem>
#include <functional>
#include <iostream>

#include <gtest/gtest.h>

#include "ctrl/actions/ActionContext.h"
#include "ctrl/filter/IFilterListener.h"
#include "drawing/model/AutoShape.h"
#include "host/HostInterface.h"
#include "platform/StartUp.h"
#include "support/CaretCheck.h"
#include "support/RandomWriter.h"
#include "support/SmallPage.h"
#include "support/TemporaryFolder.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/ctrl/session/WriteSessionLease.h"
#include "write/model/nodes/CellNode.h"

namespace {

using namespace qro_write_ctrl;
using test_support::TestLayout;

// Shows the first five faults one by one, so that a broken layout does not flood the log. With
// three faults there are three failures; with seven there are five, and the comparison at the end
// adds one that tells the full number.
void expectNoFaults(const std::string& name, const test_support::CaretReport& report) {
    constexpr size_t SHOWN_FAULTS = 5;
    for (size_t index = 0; index < std::min(SHOWN_FAULTS, report.faults.size()); ++index)
        ADD_FAILURE() << name << ": " << report.faults[index];
    EXPECT_LE(report.faults.size(), SHOWN_FAULTS) << name;
}

TEST(CaretNavigationTest, FindsItsWayThroughAnyDocument) {
    // The seeds are fixed, so a failure can be repeated with the seed that its message names.
    for (const unsigned int seed : {2, 3}) {
        TestLayout layout;
        test_support::RandomWriter(layout, seed, 1).Write(4);
        ASSERT_EQ(layout.Layout(), RESULT_END);
        const test_support::CaretReport report = test_support::CheckCarets(layout.session);
        // A report without faults means little if hardly any text was visited, so the count has to
        // show that there was something to check.
        EXPECT_GT(report.characterCount, 100) << seed;
        expectNoFaults("seed " + std::to_string(seed), report);
    }
}

constexpr std::u16string_view WORDS = u"The quick brown fox jumps over the lazy dog. ";

// Writes a single paragraph; count is the number of sentences, not of lines on the page. Where the
// lines break is left to the layout: a count of 4 gives 180 characters.
void addLines(test_support::DocumentBuilder& builder, int count) {
    std::u16string text;
    for (int line = 0; line < count; ++line)
        text += WORDS;
    builder.AddParagraph(text);
}

TEST(CaretNavigationTest, FindsItsWayThroughTextOfEveryKind) {
    using qro_text::TextDirectionValue;
    using test_support::DocumentBuilder;
    using test_support::MakeSmallPage;
    struct Case {
        const char* name;
        std::function<void(DocumentBuilder&)> write;
    };
    const auto writeFlow = [](TextDirectionValue::DIRECTION direction) {
        // The direction is captured by value, since the returned function runs long after this
        // call has ended.
        return [direction](DocumentBuilder& builder) {
            qro_write::SectionProperties page = MakeSmallPage();
            page.SetTextDirection(direction);
            builder.SetSectionProperties(page);
            for (int paragraph = 0; paragraph < 5; ++paragraph)
                addLines(builder, 4);
        };
    };
    const Case cases[] = {
        {"columns with notes",
         [](DocumentBuilder& builder) {
             qro_write::SectionProperties page = MakeSmallPage();
             page.GetCols().SetCount(2);
             builder.SetSectionProperties(page);
             for (int note = 0; note < 6; ++note) {
                 builder.BeginParagraph();
                 builder.AddText(WORDS);
                 builder.AddFootnote(u"What the note says about it.");
                 builder.AddText(WORDS);
                 builder.EndParagraph();
             }
         }},
        {"lines from right to left", writeFlow(TextDirectionValue::TB_RL)},
        {"lines upwards", writeFlow(TextDirectionValue::BT_LR)},
        {"Hebrew",
         [](DocumentBuilder& builder) {
             qro_text::ParagraphFormat format;
             format.SetBidi(true);
             const int rightToLeft = builder.Add(format);
             builder.SetSectionProperties(MakeSmallPage());
             // The same mixed text is written twice, so that the Hebrew and Latin runs are met
             // both with and without a paragraph format that runs from right to left.
             for (const int paragraph : {-1, rightToLeft}) {
                 builder.AddParagraph(u"\u05E9\u05DC\u05D5\u05DD abc \u05E2\u05D5\u05DC\u05DD 123",
                                      paragraph);
             }
         }},
        {"merged cells over pages",
         [](DocumentBuilder& builder) {
             builder.SetSectionProperties(MakeSmallPage());
             builder.BeginTable(-1, {2000, 2000, 2000});
             for (int row = 0; row < 9; ++row) {
                 qro_write::CellFormat merged;
                 // Rows 0, 3 and 6 start a merged cell and the two rows after each of them
                 // continue it, which gives three cells of three rows. Only the starting rows
                 // carry text in that column.
                 merged.SetVMerge(row % 3 == 0 ? qro_write::CellFormat::MERGE_RESTART
                                               : qro_write::CellFormat::MERGE_CONTINUE);
                 builder.BeginRow();
                 builder.AddCell(u"first");
                 builder.AddCell(row % 3 == 0 ? WORDS : u"", builder.Add(merged));
                 builder.BeginCell();
                 // One to four sentences make the rows differ in height: 1, 2, 3, 4, 1 and so on.
                 // This cycle of four does not keep step with the merges of three.
                 addLines(builder, row % 4 + 1);
                 builder.EndCell();
                 builder.EndRow();
             }
             builder.EndTable();
             builder.AddParagraph(u"behind");
         }},
        {"text boxes",
         [](DocumentBuilder& builder) {
             qro_write::ShapePosition place;
             place.SetWrapType(qro_write::ShapePositionValue::SQUARE);
             place.SetXOffset(2000);
             builder.SetSectionProperties(MakeSmallPage());
             builder.BeginParagraph();
             builder.AddText(u"ab");
             builder.AddTextBox(builder.AddShape(1500, 1000), u"in the line");
             builder.AddText(u"cd");
             builder.AddTextBox(builder.AddShape(1500, 1500, &place), u"beside it");
             for (int line = 0; line < 5; ++line)
                 builder.AddText(WORDS);
             builder.EndParagraph();
         }},
        {"a text box in the text of another one",
         [](DocumentBuilder& builder) {
             builder.SetSectionProperties(MakeSmallPage());
             builder.BeginParagraph();
             const qro_write::Story& outer =
                 builder.AddTextBox(builder.AddShape(4000, 2000), u"around it");
             builder.EndParagraph();
             // The story of the outer box is entered only after the main paragraph is closed, and
             // its own paragraph is closed before it is left again.
             builder.BeginStory(outer);
             builder.BeginParagraph();
             builder.AddText(u"before ");
             builder.AddTextBox(builder.AddShape(2000, 600), u"the inner text");
             builder.EndParagraph();
             builder.EndStory();
         }},
        {"a header with numbers in its text boxes",
         [](DocumentBuilder& builder) {
             qro_write::ShapePosition below;
             below.SetWrapType(qro_write::ShapePositionValue::IN_FRONT_OF_TEXT);
             below.SetXOffset(2000);
             below.SetYOffset(3000);
             const qro_write::Story& header = builder.AddStory(qro_text::NODE_HEADER, u"");
             builder.AddPageNumber(header);
             builder.BeginStory(header);
             builder.BeginParagraph();
             const qro_write::Story& inLine =
                 builder.AddTextBox(builder.AddShape(2500, 600), u"inside");
             const qro_write::Story& floating =
                 builder.AddTextBox(builder.AddShape(2500, 600, &below), u"beside");
             builder.EndParagraph();
             builder.EndStory();
             // The boxes get their page numbers through the stories that AddTextBox returned,
             // after the header story has been ended.
             builder.AddPageNumber(inLine);
             builder.AddPageNumber(floating);
             qro_write::SectionProperties page = MakeSmallPage();
             page.SetDefaultHeader(header.GetId());
             builder.SetSectionProperties(page);
             builder.AddParagraph(u"body");
         }},
    };
    for (const Case& test : cases) {
        TestLayout layout;
        test.write(layout.builder);
        ASSERT_EQ(layout.Layout(), RESULT_END) << test.name;
        const test_support::CaretReport report = test_support::CheckCarets(layout.session);
        // The bound is low because some cases hold little text: the Hebrew one has two paragraphs
        // of 17 characters.
        EXPECT_GT(report.characterCount, 20) << test.name;
        expectNoFaults(test.name, report);
    }
}

// The moves of one key after the other.
class CaretMovesTest : public testing::Test {
protected:
    static constexpr auto UP = qro_ctrl::NAVIGATION_UP;
    static constexpr auto LEFT = qro_ctrl::NAVIGATION_LEFT;
    static constexpr auto DOWN = qro_ctrl::NAVIGATION_DOWN;
    static constexpr auto RIGHT = qro_ctrl::NAVIGATION_RIGHT;

    CaretMovesTest() { builder_.SetSectionProperties(test_support::MakeSmallPage()); }

    // Both ends face forward here; selections whose ends face each other are built by the test
    // that needs them.
    static Range At(int storyId, int start, int end) {
        return {storyId, start, end, Range::FORWARD, Range::FORWARD, -1, -1};
    }

    // From a caret, or with a range its end. The story id is -1 without a move.
    Range Move(const Range& from, qro_ctrl::NavigationKey key) {
        // A range that is not empty is extended even if extend_ is false, so a test can pass a
        // selection straight back in to go on from its moved end. Only a lone caret needs the flag
        // to become a selection.
        NavigationParam query(layout_.session, from, key, from.start != from.end || extend_);
        layout_.session.GetDocumentView()->GetPageFlowLayout()->GetNextPosition(query, 0);
        // Kept for tests that also ask on which page the caret came to stand.
        page_ = query.pageIndex;
        return query.resultRange;
    }
    int MoveTo(int position, qro_ctrl::NavigationKey key) {
        return Move(At(0, position, position), key).end;
    }

    TestLayout layout_;
    // Has to stay below layout_: members are built in the order of their declaration, and this one
    // refers into layout_.
    test_support::DocumentBuilder& builder_ = layout_.builder;
    // Holds for the moves that follow in the same test. Each test gets a fixture of its own, so it
    // starts as false again.
    bool extend_ = false;
    int page_ = -1;
};

TEST_F(CaretMovesTest, KeepItsPlaceThroughShortLines) {
    builder_.AddParagraph(u"wide line");
    builder_.AddParagraph(u"i");
    builder_.AddParagraph(u"wide line");
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    // The lines start at 0, 10 and 12. Column 5 does not exist in the line "i", so the caret stops
    // at 11, behind its only letter.
    EXPECT_EQ(MoveTo(5, DOWN), 11);  // before the mark
    // From 11 alone the column would be 1. The origin remembers column 5, which gives 12 + 5 = 17
    // below and 5 above.
    layout_.session.GetSelection().SetNavigationOrigin(At(0, 5, 5));
    EXPECT_EQ(MoveTo(11, DOWN), 17);
    EXPECT_EQ(MoveTo(11, UP), 5);
    // There is no line above the first or below the last, and without extending that means no
    // move.
    EXPECT_EQ(MoveTo(5, UP), -1);
    EXPECT_EQ(MoveTo(17, DOWN), -1);
}

TEST_F(CaretMovesTest, FindTheCellsAboveAndBelow) {
    // A merged cell beside two others, and one below all of them.
    using qro_write::CellFormat;
    const auto addMerged = [this](std::u16string_view text, int merge) {
        CellFormat format;
        format.SetVMerge(merge);
        return qro_text::NodeUtils::GetAbsStart(builder_.AddCell(text, builder_.Add(format)));
    };
    const auto add = [this](std::u16string_view text) {
        return qro_text::NodeUtils::GetAbsStart(builder_.AddCell(text));
    };
    builder_.BeginTable(-1, {2000, 2000});
    builder_.BeginRow();
    const int first = add(u"a");
    const int merged = addMerged(u"b", CellFormat::MERGE_RESTART);
    builder_.EndRow();
    builder_.BeginRow();
    const int second = add(u"c");
    addMerged(u"", CellFormat::MERGE_CONTINUE);
    builder_.EndRow();
    builder_.BeginRow();
    const int third = add(u"d");
    const int last = add(u"e");
    builder_.EndRow();
    builder_.EndTable();
    // The "e", the end of its cell and the end of the row lie between.
    const int behind = last + 3;
    builder_.AddParagraph(u"behind");
    ASSERT_EQ(layout_.Layout(), RESULT_END);

    EXPECT_EQ(MoveTo(first, DOWN), second);
    EXPECT_EQ(MoveTo(second, DOWN), third);
    // The cell right above "e" only continues the merge, so the caret goes to the cell where the
    // merge starts, one row higher.
    EXPECT_EQ(MoveTo(last, UP), merged);
    EXPECT_EQ(MoveTo(merged, DOWN), last);
    // The way down follows the column, not the text: "e" comes next in the text but stands beside
    // "d".
    EXPECT_EQ(MoveTo(third, DOWN), behind);
    EXPECT_EQ(MoveTo(behind, UP), third);
    // Along the text, the end of a row and hidden cells are no places.
    EXPECT_EQ(MoveTo(merged + 1, RIGHT), second);
    EXPECT_EQ(MoveTo(third, LEFT), second + 1);
}

TEST_F(CaretMovesTest, GoToNotesAndHeaders) {
    const int header = builder_.AddStory(qro_text::NODE_HEADER, u"header").GetId();
    const int footer = builder_.AddStory(qro_text::NODE_FOOTER, u"footer").GetId();
    qro_write::SectionProperties page = test_support::MakeSmallPage();
    page.SetDefaultHeader(header);
    page.SetDefaultFooter(footer);
    builder_.SetSectionProperties(page);
    builder_.BeginParagraph();
    builder_.AddText(u"a");
    const int one = builder_.AddFootnote(u"one").GetId();
    const int two = builder_.AddFootnote(u"two").GetId();
    builder_.EndParagraph();
    ASSERT_EQ(layout_.Layout(), RESULT_END);

    // The main text has one line, so the way down leads on to the first note of the page.
    EXPECT_EQ(Move(At(0, 0, 0), DOWN).storyId, one);
    // 3 is the end of "one". The caret passes from note to note at their ends, and the next line
    // checks the way back.
    EXPECT_EQ(Move(At(one, 3, 3), RIGHT), At(two, 0, 0));
    EXPECT_EQ(Move(At(two, 0, 0), LEFT), At(one, 3, 3));
    EXPECT_EQ(Move(At(one, 0, 0), UP).storyId, 0);
    // The header and the footer lead to each other, not into the body between them.
    EXPECT_EQ(Move(At(header, 0, 0), DOWN).storyId, footer);
    EXPECT_EQ(Move(At(footer, 0, 0), UP).storyId, header);
    EXPECT_EQ(Move(At(header, 6, 6), RIGHT).storyId, -1);
    extend_ = true;
    // A range has one story id, so a selection cannot run on into another story. In the note it
    // stays where it is; in the header it takes the six letters and the paragraph end, which makes
    // 7.
    EXPECT_EQ(Move(At(one, 3, 3), RIGHT).storyId, one);
    EXPECT_EQ(Move(At(header, 0, 0), DOWN).end, 7);
}

TEST_F(CaretMovesTest, SelectWholeCharactersUpToTheEdges) {
    builder_.AddParagraph(u"a\U0001F600");
    builder_.AddParagraph(u"b");
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    extend_ = true;
    // Builds a selection whose ends face each other: from 1 to 3 the start looks forward and the
    // end backward, from 3 to 1 it is the other way round.
    const auto select = [](int start, int end) {
        return Range(0, start, end, end < start ? Range::BACKWARD : Range::FORWARD,
                     end > start ? Range::BACKWARD : Range::FORWARD, -1, -1);
    };
    // The emoji fills 1 and 2, so one step has to cover both units.
    EXPECT_EQ(Move(At(0, 1, 1), RIGHT), select(1, 3));
    // Position 3 is the paragraph end, which can be selected like a character.
    EXPECT_EQ(Move(select(1, 3), RIGHT), select(1, 4));
    EXPECT_EQ(Move(At(0, 3, 3), LEFT), select(3, 1));
    // With no line above, extending goes to the start of the text instead of failing; the next
    // line does the same downwards, to 6 behind the last paragraph end.
    EXPECT_EQ(Move(At(0, 1, 1), UP), select(1, 0));
    EXPECT_EQ(Move(At(0, 4, 4), DOWN), select(4, 6));
    EXPECT_EQ(Move(At(0, 5, 5), RIGHT), select(5, 6));
    // Behind the last paragraph end nothing is left to select, so there is no move.
    EXPECT_EQ(Move(select(5, 6), RIGHT).storyId, -1);
}

TEST_F(CaretMovesTest, SelectLineByLine) {
    for (const char16_t* line : {u"ab", u"cd", u"ef"})
        builder_.AddParagraph(line);
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    extend_ = true;
    // From the start of a line as from its middle.
    for (const int start : {0, 1}) {
        Range range = At(0, start, start);
        // Carries the column through the moves below, which would otherwise have only the moved
        // end to go by.
        layout_.session.GetSelection().SetNavigationOrigin(range);
        // The lines start at 0, 3 and 6. From 1 the end goes to 4 and 7; the third step finds no
        // line below and takes the rest of the text, up to 9.
        for (const int end : {start + 3, start + 6, 9})
            EXPECT_EQ((range = Move(range, DOWN)).end, end);
        // The two steps up undo the first two steps down, and the selection closes at its start.
        range = At(0, start, start + 6);
        EXPECT_EQ(Move(Move(range, UP), UP).end, start);
    }
}

TEST_F(CaretMovesTest, BeginAPage) {
    for (int line = 0; line < 12; ++line)
        addLines(builder_, 5);
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    ASSERT_GT(layout_.GetPageCount(), 1);
    // Built by hand, as Move asks for the next position and not for the beginning of a page.
    NavigationParam query(layout_.session, At(0, 0, 0), qro_ctrl::NAVIGATION_PAGE_DOWN, false);
    layout_.session.GetDocumentView()->GetPageFlowLayout()->GetBeginPosition(query, 1);
    const int start = layout_.GetPage(1).GetPos();
    EXPECT_EQ(query.resultRange, At(0, start, start));
    EXPECT_EQ(query.pageIndex, 1);
    // One step over the page break and back. The page is checked as well as the position, since
    // the caret must be reported on the page where it is shown.
    EXPECT_EQ(MoveTo(start - 1, RIGHT), start);
    EXPECT_EQ(page_, 1);
    EXPECT_EQ(MoveTo(start, LEFT), start - 1);
    EXPECT_EQ(page_, 0);
}

// Checks the carets of every document in a folder; ENGINE_CORPUS may name a larger one.
TEST(CaretNavigationTest, FindsItsWayThroughRealDocuments) {
    const char* named = std::getenv("ENGINE_CORPUS");
    const char* corpus = named ? named : "doc";
    int documents = 0;
    qro_ni::StartUp();
    test_support::StartTestFonts();
    const test_support::TemporaryFolder folder;
    for (const auto& file : std::filesystem::recursive_directory_iterator(corpus)) {
        qro_host::Progress progress;
        qro_host::HostNotifier notifier(progress);
        // Declared after the notifier it refers to, and so destroyed before it.
        qro_host::HostInterface engine(notifier);
        auto& word = static_cast<WriteNativeInterface&>(*engine.GetModuleNativeInterface(0));
        const char* path = file.path().c_str();
        engine.Open(0, path, "", word.GetFileType(path), "UTF-8", folder.GetPath().c_str(), false);
        const int id = notifier.GetDocumentId();
        // The folder is walked with its subfolders and may hold things that cannot be opened. They
        // are passed over without a failure and are not counted.
        if (id < 0 || notifier.TakeEndStatus() != qro_filter::IFilterListener::SUCCESS)
            continue;
        word.Layout(id, false, 0);
        // The document is laid out first, because the carets are checked against its pages. The
        // lease is declared after the engine, so it ends before the engine does.
        const WriteSessionLease session(engine.GetActionContext(0)->Acquire(id));
        documents++;
        const auto report = test_support::CheckCarets(*session);
        std::cout << file.path().filename() << ": " << report.characterCount << " characters, "
                  << report.stopCount << " stops" << std::endl;
        expectNoFaults(file.path().filename(), report);
    }
    // Fails if nothing in the folder could be opened, which would otherwise look like success.
    EXPECT_GT(documents, 0);
}

}  // namespace
