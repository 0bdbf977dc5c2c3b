/*
 * Checks the commands that make, change, move and end lists, and what other edits do to list
 * numbers. Each test builds a document, opens it, selects a place, runs commands, and compares all
 * body paragraphs with short strings of level, number and indent. Because the numbers are
 * formatted anew for each comparison, a test also notices changes in lists that the command should
 * have left alone. Positions count characters, and a paragraph's end mark takes one, so "one" and
 * "two" begin at 0 and 4.
 */
#include "write/ctrl/editing/lists/ListActions.h"

#include <array>
#include <functional>

#include <gtest/gtest.h>

#include "base/characters/Utf8.h"
#include "support/EditedDocument.h"
#include "support/StoryNodes.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/NumberingNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/lists/ListParagraphs.h"
#include "write/ctrl/editing/lists/ListTemplate.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/settings/CompatibilityProperties.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

using namespace qro_write_ctrl;

namespace {

class ListActionsTest : public testing::Test {
protected:
    // The paragraphs of the body, each as its number, its level and its left indent.
    std::vector<std::string> GetItems() {
        qro_write::Document& model = *document.session.GetDocument();
        const qro_write::NumberingManager& numbering = model.GetNumberingManager();
        const int size = static_cast<int>(model.GetMainStory()->GetRootNode()->GetSize());
        const int id = model.GetMainStory()->GetId();
        const Range all(id, 0, size, Range::FORWARD, Range::FORWARD, -1, -1);
        std::vector<std::string> items;
        for (const ListParagraph& paragraph : CollectListParagraphs(model, {all})) {
            // Paragraphs without a numbering reference keep the dash. An item at level 1 that
            // shows "a." with an indent of 1200 becomes "1:a.@1200".
            std::string item = "-";
            if (paragraph.reference >= 0) {
                const auto& reference = *numbering.GetNumberingRefs().Get(paragraph.reference);
                // The caller owns the created node. It may be null, in which case the item shows
                // no number after its colon.
                const std::unique_ptr<qro_text::NumberingNode> number(
                    NumberingFormatUtils::CreateNumberingNode(
                        model, *document.session.GetNumberingContext(id), paragraph.reference,
                        qro_write::GetNumberingLevelIndex(paragraph.reference, model),
                        paragraph.start, -1, -1));
                item = std::to_string(reference.GetLevel()) + ":" +
                       (number ? qro_base::ToUtf8(test_support::GetLeafText(*number)) : "");
            }
            items.push_back(item + "@" + std::to_string(paragraph.leftIndent));
        }
        return items;
    }
    using Items = std::vector<std::string>;

    // Returns what the command reports, which is false when there was nothing to do, such as
    // removing lists where there are none.
    bool Apply(unsigned int code) { return document.RunReversibly(ActionId::APPLY_LIST, code); }
    // The format of items at a level of a list.
    int AddItemFormat(int list, int level) {
        // Returns the index of a paragraph format that holds only the numbering reference, ready
        // to be given to AddParagraph.
        qro_text::ParagraphFormat item;
        item.SetNumberingRefIndex(document.builder.AddNumberingRef(list, level));
        return document.builder.Add(item);
    }
    // A list as this program makes it.
    int AddUsualList(unsigned int code) {
        qro_write::Document& model = *document.session.GetDocument();
        // The definition comes from the same template class as the program's own lists, so the
        // commands can recognise it. A new serial number keeps the instance apart from others that
        // are registered.
        const int definition = ListTemplate(model, code, nullptr, nullptr).MakeDefinition(0, 0);
        return model.GetNumberingManager().GetNumberingInstances().Register(
            {definition, model.GetNumberingManager().IncreaseSerialNumber()});
    }
    static constexpr unsigned int NUMBERS = 1;
    static constexpr unsigned int BULLETS = 2;
    const std::string BULLET = "0:\uF06C";

    test_support::EditedDocument document;
};

TEST_F(ListActionsTest, MakesAListAndEndsIt) {
    for (const char16_t* text : {u"one", u"two", u"", u"six"})
        document.builder.AddParagraph(text);
    document.Open();
    // Covers "one" and "two" with its end mark, but not the empty paragraph at 8.
    document.Select(0, 7);
    EXPECT_TRUE(Apply(NUMBERS));
    EXPECT_EQ(GetItems(), (Items{"0:1.@800", "0:2.@800", "-@0", "-@0"}));

    // Goes on beyond an empty paragraph.
    document.Select(10, 10);
    EXPECT_TRUE(Apply(NUMBERS));
    EXPECT_EQ(GetItems(), (Items{"0:1.@800", "0:2.@800", "-@0", "0:3.@800"}));

    // At a caret, the whole list changes.
    document.Select(5, 5);
    EXPECT_TRUE(Apply(0x04090019));
    EXPECT_EQ(GetItems(), (Items{"0:A.@800", "0:B.@800", "-@0", "0:C.@800"}));
    // Selected text gets a list of its own.
    document.Select(4, 6);
    EXPECT_TRUE(Apply(0x04090001 + 0x6B));
    // The paragraph "two" has left the lettered list, so "six" moves up from C to B.
    EXPECT_EQ(GetItems()[0], "0:A.@800");
    EXPECT_EQ(GetItems()[3], "0:B.@800");

    document.Select(4, 4);
    EXPECT_TRUE(Apply(BULLETS));
    // This item loses its number, and its indent returns to 0.
    EXPECT_EQ(GetItems()[1], "-@0");
    document.Select(0, 11);
    EXPECT_TRUE(Apply(0));
    EXPECT_EQ(GetItems(), (Items{"-@0", "-@0", "-@0", "-@0"}));
    // All lists are already gone, so a second removal changes nothing and reports false.
    EXPECT_FALSE(Apply(0));
}

TEST_F(ListActionsTest, MergedCellsCountOnce) {
    using qro_write::CellFormat;
    CellFormat begun;
    begun.SetVMerge(CellFormat::MERGE_RESTART);
    CellFormat continued;
    continued.SetVMerge(CellFormat::MERGE_CONTINUE);
    document.builder.BeginTable(-1, {2000, 2000});
    // The first two rows form one merged cell in the first column. The other three rows have plain
    // cells.
    for (const CellFormat& format : {begun, continued, CellFormat(), CellFormat(), CellFormat()}) {
        document.builder.BeginRow();
        document.builder.AddCell(u"", document.builder.Add(format));
        document.builder.AddCell(u"x");
        document.builder.EndRow();
    }
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    // A row takes four positions: the mark of the empty cell, the "x" with its mark, and the end
    // of the row. Row 2 therefore begins at 8.
    constexpr int ROW = 4;
    const auto selectNumbers = [this](int firstRow, int lastRow) {
        const auto& root = *document.session.GetDocument()->GetMainStory()->GetRootNode();
        // Places the caret in the first cell of the range before the cells of the first column are
        // selected as a block.
        document.Select(firstRow * ROW, firstRow * ROW);
        SelectCells(document.session, *findCell(root, firstRow * ROW),
                    *findCell(root, lastRow * ROW));
    };
    const auto getNumbers = [this] {
        std::string numbers;
        for (const std::string& item : GetItems())
            numbers += item.starts_with("0:") ? item.substr(2, item.find('@') - 2) : "";
        return numbers;
    };
    selectNumbers(0, 4);
    EXPECT_TRUE(Apply(NUMBERS));
    // Five rows give four numbers, since the continued cell shares the number of the cell above
    // it.
    EXPECT_EQ(getNumbers(), "1.2.3.4.");

    selectNumbers(2, 3);
    EXPECT_TRUE(document.RunReversibly(ActionId::MERGE_CELLS));
    // Rows 2 and 3 are one cell now, which leaves three: rows 0 and 1, rows 2 and 3, and row 4.
    EXPECT_EQ(getNumbers(), "1.2.3.");
    // The new row is part of the merged cell.
    document.Select(2 * ROW + 1, 2 * ROW + 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_ROW_BELOW));
    EXPECT_EQ(getNumbers(), "1.2.3.");
    // The number stays with what is left of it.
    document.Select(2 * ROW + 1, 2 * ROW + 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::DELETE_ROW));
    EXPECT_EQ(getNumbers(), "1.2.3.");
}

TEST_F(ListActionsTest, TablesInNotesShowTheirNewNumbers) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"text");
    const int note = document.builder.AddFootnote(u"one").GetId();
    document.builder.EndParagraph();
    // Goes on writing in the story of the footnote, so that the note holds a table as well as
    // paragraphs.
    document.builder.BeginStory(*document.session.GetDocument()->GetStory(note));
    document.builder.BeginTable(-1, {4000});
    document.builder.BeginRow();
    document.builder.AddCell(u"two");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.builder.EndStory();
    document.Open();
    document.Select(0, 12, note);
    EXPECT_TRUE(Apply(NUMBERS));
    // A new paragraph at the start of the note changes what stands before the numbered table,
    // which is where outdated numbers would show.
    document.Select(0, 0, note);
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_TEXT, 0, 0, std::u16string(u"\n"), 1, 0,
                                       false, true));
}

TEST_F(ListActionsTest, FindsTheLevelFromTheIndent) {
    for (int left : {0, 500, 2500}) {
        qro_text::ParagraphFormat format;
        format.SetLeft(left);
        document.builder.AddParagraph(u"text", document.builder.Add(format));
    }
    document.Open();
    document.Select(0, 15);
    EXPECT_TRUE(Apply(NUMBERS));
    // The old indents of 0, 500 and 2500 select levels 0, 1 and 3. Each paragraph then takes the
    // indent of its level, 800 plus 400 for every level, so 2500 becomes 2000.
    EXPECT_EQ(GetItems(), (Items{"0:1.@800", "1:a.@1200", "3:1.@2000"}));
    EXPECT_TRUE(Apply(0xF0000000));
    // Another list code changes the numbers but keeps the level that was found before.
    EXPECT_EQ(GetItems()[2].substr(0, 2), "3:");
    EXPECT_FALSE(Apply(NumberingFormatUtils::NEW_BULLET));
}

TEST_F(ListActionsTest, TakesAParagraphOutOfTheListOfItsStyle) {
    qro_text::ParagraphFormat listed;
    listed.SetNumberingRefIndex(
        document.builder.AddNumberingRef(document.builder.AddList({{}}), 0));
    qro_text::ParagraphFormat format;
    // The numbering comes from the style, and the paragraph's own format has no reference to
    // remove. The command must therefore override the style in the paragraph itself.
    format.SetStyleIndex(
        document.builder.AddStyle(qro_write::Style::PARAGRAPH, u"List", -1, {.paragraph = listed}));
    document.builder.AddParagraph(u"item", document.builder.Add(format));
    document.Open();
    document.Select(1, 1);
    EXPECT_TRUE(Apply(0));
    EXPECT_EQ(GetItems(), Items{"-@0"});
}

TEST_F(ListActionsTest, MovesListsItemsAndText) {
    for (const char16_t* text : {u"one", u"two", u"six", u"ten"})
        document.builder.AddParagraph(text);
    document.Open();
    // Takes in the first three paragraphs and leaves "ten" outside the list.
    document.Select(0, 11);
    EXPECT_TRUE(Apply(NUMBERS));

    document.Select(8, 8);
    EXPECT_TRUE(document.RunReversibly(ActionId::INDENT));
    EXPECT_EQ(GetItems(), (Items{"0:1.@800", "0:2.@800", "1:a.@1200", "-@0"}));
    EXPECT_TRUE(document.RunReversibly(ActionId::OUTDENT));
    // The item is back at level 0 and isn't the first of its list, so it can't go further out.
    EXPECT_FALSE(document.RunReversibly(ActionId::OUTDENT));
    EXPECT_EQ(GetItems(), (Items{"0:1.@800", "0:2.@800", "0:3.@800", "-@0"}));

    // With its first item, the whole list moves.
    document.Select(1, 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::INDENT));
    // The items keep their levels and numbers, and all three indents grow by 400.
    EXPECT_EQ(GetItems(), (Items{"0:1.@1200", "0:2.@1200", "0:3.@1200", "-@0"}));

    document.Select(13, 13);
    // Plain text moves by its indent alone: it can't go below 0, and a step to the right adds 200.
    EXPECT_FALSE(document.RunReversibly(ActionId::OUTDENT));
    EXPECT_TRUE(document.RunReversibly(ActionId::INDENT));
    EXPECT_EQ(GetItems()[3], "-@200");
}

TEST_F(ListActionsTest, KeepsItemsAtTheLevelsThatTheirListHas) {
    qro_text::ParagraphFormat item;
    item.SetNumberingRefIndex(
        document.builder.AddNumberingRef(document.builder.AddList({{}, {}}), 0));
    document.builder.AddParagraph(u"one", document.builder.Add(item));
    document.builder.AddParagraph(u"two", document.builder.Add(item));
    document.Open();
    document.Select(5, 5);
    EXPECT_TRUE(document.RunReversibly(ActionId::INDENT));
    EXPECT_EQ(GetItems()[1], "1:0.0.@0");
    EXPECT_FALSE(document.RunReversibly(ActionId::INDENT));
    EXPECT_EQ(GetItems()[1], "1:0.0.@0");
}

// Other programs number their lists 1, 2, 3.
TEST_F(ListActionsTest, TakesNoListOfTheFileForTheUsualOnes) {
    qro_write::NumberingManager& numbering = document.session.GetDocument()->GetNumberingManager();
    const int foreign = document.builder.AddList({{}, {}});
    const int index = numbering.GetNumberingInstances().Get(foreign)->GetDefinitionIndex();
    // A copy of the file's own definition gets the code of the usual numbers and is registered
    // under all three codes. A command that trusted the code alone would pick this outline instead
    // of making a list.
    qro_write::NumberingDef definition = *numbering.GetNumberingDefs().Get(index);
    definition.SetTemplateCode(NUMBERS);
    const int letters = numbering.GetNumberingDefs().Register(definition);
    for (const unsigned int code : {0U, NUMBERS, BULLETS}) {
        numbering.RegistDefTplc(code, letters);
        numbering.RegistBulletedLevelTplc(code, definition.GetLevel(0));
    }
    const int list = numbering.GetNumberingInstances().Register({letters, 77});
    document.builder.AddParagraph(u"top", AddItemFormat(list, 0));
    for (const char16_t* text : {u"one", u"-", u"two", u"six"})
        document.builder.AddParagraph(text);
    document.Open();
    // The caret is in "one", right behind the outline item "top". The new list must begin at 1 and
    // not join the outline.
    document.Select(4, 4);
    EXPECT_TRUE(Apply(NUMBERS));
    EXPECT_EQ(GetItems()[1], "0:1.@800") << "doesn't go on with the outline";
    // Selects "two" and "six". As "six" gets 2, the selection counts from 1 in a list of its own
    // and doesn't go on from "one".
    document.Select(10, 17);
    EXPECT_TRUE(Apply(NUMBERS));
    EXPECT_EQ(GetItems()[4], "0:2.@800");
    EXPECT_TRUE(Apply(BULLETS));
    EXPECT_EQ(GetItems()[3], BULLET + "@800");
    EXPECT_EQ(GetItems()[4], BULLET + "@800");
}

// Documents let lists in different places share their records.
TEST_F(ListActionsTest, LeavesTheListsOfOtherPlacesAlone) {
    const int bullets = AddItemFormat(AddUsualList(BULLETS), 0);
    const int firstList = AddUsualList(NUMBERS);
    qro_write::NumberingManager& numbering = document.session.GetDocument()->GetNumberingManager();
    // The copy shares its definition with the first list but has its own serial number, and its
    // level 0 starts at 5.
    qro_write::NumberingIns restarted = *numbering.GetNumberingInstances().Get(firstList);
    restarted.SetSerialNumber(numbering.IncreaseSerialNumber());
    restarted.SetStartOverride(0, 5);
    const int numbers = AddItemFormat(firstList, 0);
    const int others = AddItemFormat(numbering.GetNumberingInstances().Register(restarted), 0);
    // Two places with bullets, two with numbers that count on, and one that starts again.
    for (const int format : {bullets, -1, bullets, bullets, -1, numbers, -1, numbers, -1, others})
        document.builder.AddParagraph(u"x", format);
    document.Open();
    const std::string bullet = BULLET + "@800";
    ASSERT_EQ(GetItems(), (Items{bullet, "-@0", bullet, bullet, "-@0", "0:1.@800", "-@0",
                                 "0:2.@800", "-@0", "0:5.@800"}));

    // Each paragraph takes two positions, so this is the fourth. It changes together with the
    // bullet before it, while the first bullet stays, although all three have the same format.
    document.Select(6, 6);
    EXPECT_TRUE(Apply(NUMBERS));
    EXPECT_EQ(GetItems(), (Items{bullet, "-@0", "0:1.@800", "0:2.@800", "-@0", "0:1.@800", "-@0",
                                 "0:2.@800", "-@0", "0:5.@800"}));
    // The eighth paragraph counts on from the sixth, so both turn into letters. The last one uses
    // the same definition but starts again, and keeps its 5.
    document.Select(14, 14);
    EXPECT_TRUE(Apply(0x04090019));
    EXPECT_EQ(GetItems(), (Items{bullet, "-@0", "0:1.@800", "0:2.@800", "-@0", "0:A.@800", "-@0",
                                 "0:B.@800", "-@0", "0:5.@800"}));
    document.Select(18, 18);
    EXPECT_TRUE(Apply(0x04090019));
    // The start at 5 outlives the change of format and shows as E, the fifth letter.
    EXPECT_EQ(GetItems(), (Items{bullet, "-@0", "0:1.@800", "0:2.@800", "-@0", "0:A.@800", "-@0",
                                 "0:B.@800", "-@0", "0:E.@800"}));
}

TEST_F(ListActionsTest, IndentsOnlyTheBulletsAroundTheCaret) {
    const int bullets = AddItemFormat(AddUsualList(BULLETS), 0);
    for (const int format : {bullets, bullets, -1, bullets})
        document.builder.AddParagraph(u"x", format);
    document.Open();
    document.Select(0, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::INDENT));
    // The last bullet has the same format as the first two, but a plain paragraph separates it
    // from them, so it stays at 800.
    EXPECT_EQ(GetItems(), (Items{BULLET + "@1200", BULLET + "@1200", "-@0", BULLET + "@800"}));
}

TEST_F(ListActionsTest, ChangesAllSelectedLevels) {
    const int list = document.builder.AddList({{}, {}, {}});
    for (const int level : {0, 1, 2, 0})
        document.builder.AddParagraph(u"x", AddItemFormat(list, level));
    document.Open();
    ASSERT_EQ(GetItems(), (Items{"0:0.@0", "1:0.0.@0", "2:0.0.0.@0", "0:1.@0"}));
    // Each level gets a bullet sign of its own. The indents remain 0, as the list had them, where
    // a newly made list would bring 800 and more.
    const Items bullets = {"0:\uF06C@0", "1:\uF06E@0", "2:\uF075@0", "0:\uF06C@0"};
    document.Select(0, 7);
    EXPECT_TRUE(Apply(BULLETS));
    EXPECT_EQ(GetItems(), bullets);
    EXPECT_TRUE(Apply(NUMBERS));
    EXPECT_EQ(GetItems(), (Items{"0:1.@0", "1:a.@0", "2:i.@0", "0:2.@0"}));
}

// Among the clauses of a contract, one tap on bullets is meant for one clause. Short lists change
// as a whole.
TEST_F(ListActionsTest, BulletsAtACaretLeaveOtherClausesAlone) {
    const auto apply = [this](int paragraph) {
        document.Select(paragraph * 2, paragraph * 2);
        EXPECT_TRUE(Apply(BULLETS));
        std::string kinds;
        // Writes one character for each paragraph: a dash without a number, a star for a bullet,
        // and 1 for other numbers.
        for (const std::string& item : GetItems())
            kinds += item.starts_with('-')                      ? '-'
                     : item.find("\uF06C") != std::string::npos ? '*'
                                                                : '1';
        // Takes the bullets back, so that each call starts from the same document.
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
        return kinds;
    };
    // Equal definitions would be one.
    const int levels = document.builder.AddList({{}, {}});
    const int clause = AddItemFormat(levels, 0);
    const int part = AddItemFormat(levels, 1);
    const int parted = AddItemFormat(document.builder.AddList({{}}), 0);
    const int simple = AddItemFormat(document.builder.AddList({{}, {}, {}}), 0);
    qro_text::ParagraphFormat chapter;
    chapter.SetOutlineLevel(0);
    chapter.SetNumberingRefIndex(
        document.builder.AddNumberingRef(document.builder.AddList({{}, {}, {}, {}}), 0));
    // Headings get both their outline level and their number from the style, not from their own
    // format.
    qro_text::ParagraphFormat styled;
    styled.SetStyleIndex(document.builder.AddStyle(qro_write::Style::PARAGRAPH, u"Chapter", -1,
                                                   {.paragraph = chapter}));
    const int heading = document.builder.Add(styled);
    for (const int format :
         {clause, part, clause, parted, -1, parted, simple, simple, heading, heading})
        document.builder.AddParagraph(u"x", format);
    document.Open();
    // This list has items at two levels, so only the clause at the caret changes.
    EXPECT_EQ(apply(0), "*111-11111");
    // A plain paragraph stands between the two items of this list, and the other item keeps its
    // number.
    EXPECT_EQ(apply(3), "111*-11111");
    // The list defines three levels but uses one, and its items stand together. It counts as
    // short, so both change.
    EXPECT_EQ(apply(7), "1111-1**11");
    // Headings are also changed one at a time, though they stand together at one level.
    EXPECT_EQ(apply(8), "1111-111*1");
}

// The numbers of the other clauses stay, and a contract refers to them.
TEST_F(ListActionsTest, BreaksAndTablesBesideItemsAreNotCounted) {
    const int item = AddItemFormat(document.builder.AddList({{}}), 0);
    for (const char16_t* text : {u"one", u"two", u"six"})
        document.builder.AddParagraph(text, item);
    document.Open();
    const auto getNumbers = [this] {
        std::string numbers;
        for (const std::string& each : GetItems())
            numbers += each.starts_with("0:") ? each.substr(2, 1) : "-";
        return numbers;
    };
    enum Command { MENU, KEYPAD, TYPED, TABLE };
    const struct {
        Command command;
        bool splitsMark;
        const char*
            numbers[3];  // with the caret at the start of the second item, in it, at its end
    } cases[] = {
        {MENU, false, {"0-12", "0123", "0123"}},       {MENU, true, {"012", "012", "012"}},
        {KEYPAD, false, {"0--12", "01-23", "01-23"}},  {KEYPAD, true, {"0-12", "0123", "01-2"}},
        {TYPED, false, {"0-12", "0123", "0123"}},      {TYPED, true, {"0-12", "0123", "0123"}},
        {TABLE, false, {"0--12", "01--23", "01---2"}},
    };
    for (const auto& test : cases) {
        qro_write::CompatibilityProperties compatibility;
        // This setting decides whether a page break also ends its paragraph, so it has to be set
        // before the command runs.
        compatibility.SetSplitPgBreakAndParaMark(test.splitsMark);
        document.session.GetDocument()->GetDocProperties().SetCompatibilityProperties(
            compatibility);
        for (int place = 0; place < 3; ++place) {
            SCOPED_TRACE(testing::Message() << test.command << test.splitsMark << place);
            // The second item begins at 4 and ends at 7, before its mark.
            const int caret = std::array{4, 5, 7}[place];
            document.Select(caret, caret);
            EXPECT_TRUE(
                test.command == TYPED
                    ? document.RunReversibly(ActionId::REPLACE_TEXT, caret, caret,
                                             std::u16string(u"\n"), 1, 2, false, true)
                : test.command == TABLE
                    ? document.RunReversibly(ActionId::INSERT_TABLE, 1, 2)
                    : document.RunReversibly(ActionId::INSERT_BREAK, 0, test.command == KEYPAD));
            EXPECT_EQ(getNumbers(), test.numbers[place]);
            // Every place needs the unchanged three items, so the command is undone before the
            // next one.
            EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
        }
    }
}

// What is written there would be a chapter in the table of contents.
TEST_F(ListActionsTest, TextFollowsHeadingsBehindBreaksAndTables) {
    const int text = document.builder.AddStyle(qro_write::Style::PARAGRAPH, u"Text");
    qro_text::ParagraphFormat chapter;
    chapter.SetOutlineLevel(0);
    chapter.SetNumberingRefIndex(
        document.builder.AddNumberingRef(document.builder.AddList({{}}), 0));
    const int heading = document.builder.AddStyle(qro_write::Style::PARAGRAPH, u"Chapter", -1,
                                                  {.paragraph = chapter});
    qro_write::StyleManager& styles = document.session.GetDocument()->GetStyleManager();
    // Styles are changed through a copy that is set again. The next style has to name the text
    // style, which the commands are expected to use behind a heading.
    qro_write::Style style = *styles.GetStyle(heading);
    style.SetNextStyleIndex(text);
    styles.SetStyle(heading, style);
    qro_text::ParagraphFormat format;
    format.SetStyleIndex(heading);
    for (const char16_t* title : {u"one", u"two"})
        document.builder.AddParagraph(title, document.builder.Add(format));
    document.Open();
    const auto getStyleAtCaret = [&] {
        // Reads the style after the command has moved the caret, so it tells what newly written
        // text would look like.
        const Range& caret = *document.session.GetSelection().GetFocusRange();
        const auto* paragraph =
            GetParagraphNode(*document.session.GetDocument()->GetMainStory(), caret.start);
        return document.session.GetDocument()
            ->GetFormatManager()
            .GetParagraphFormats()
            .Get(paragraph->GetFormatIndex())
            ->GetStyleIndex();
    };
    // The same four ways in as above: a break from the menu or the keypad, a typed line break, and
    // a table. All start at the end of the first heading.
    const std::function<bool()> commands[] = {
        [&] { return document.RunReversibly(ActionId::INSERT_BREAK, 0, false); },
        [&] { return document.RunReversibly(ActionId::INSERT_BREAK, 0, true); },
        [&] {
            return document.RunReversibly(ActionId::REPLACE_TEXT, 3, 3, std::u16string(u"\n"), 1, 2,
                                          false, true);
        },
        [&] { return document.RunReversibly(ActionId::INSERT_TABLE, 1, 2); }};
    for (const auto& command : commands) {
        document.Select(3, 3);
        EXPECT_TRUE(command());
        EXPECT_EQ(getStyleAtCaret(), text);
        // The second heading remains number 1, counted from 0, so the paragraph added between them
        // took no number.
        EXPECT_EQ(GetItems().back(), "0:1.@0");
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    }
}

// Their indents count from the edges of the page.
TEST_F(ListActionsTest, MovesTheListsOfOldDocuments) {
    for (const bool rightToLeft : {false, true}) {
        qro_text::ParagraphFormat level;
        // The indent of 1600 is put on the side where the text begins, left or right. The same
        // expectations can then serve both directions.
        level.SetPhysicalLeft(rightToLeft ? 0 : 1600);
        level.SetPhysicalRight(rightToLeft ? 1600 : 0);
        level.SetHanging(400);
        qro_text::ParagraphFormat item;
        item.SetBidi(rightToLeft);
        item.SetNumberingRefIndex(document.builder.AddNumberingRef(
            document.builder.AddList({{.paragraph = level}, {.paragraph = level}}), 0));
        document.builder.AddParagraph(u"one", document.builder.Add(item));
        document.builder.AddParagraph(u"two", document.builder.Add(item));
    }
    document.Open();
    for (const int index : {0, 2}) {
        // Paragraphs take four positions each, and every direction has two of them, so the lists
        // begin at 0 and 8.
        const int start = index * 4;
        document.Select(start, start);
        EXPECT_EQ(GetItems()[index], "0:0.@1600");
        EXPECT_TRUE(document.RunReversibly(ActionId::INDENT));
        // Checked at the second item, as a command at the first one has to move the whole list.
        EXPECT_EQ(GetItems()[index + 1], "0:1.@2000");
        // Two steps out lead from 2000 to 1200 and then to 400, with the number unchanged.
        for (const char* moved : {"0:0.@1200", "0:0.@400"}) {
            EXPECT_TRUE(document.RunReversibly(ActionId::OUTDENT));
            EXPECT_EQ(GetItems()[index], moved);
        }
        // Takes back the two steps out but not the step in before them.
        EXPECT_TRUE(document.Run(ActionId::UNDO, 2, true));
        document.Select(start + 5, start + 5);
        EXPECT_TRUE(Apply(0));
        // Without its number the paragraph keeps an indent of 1200, where items of newly made
        // lists go back to 0.
        EXPECT_EQ(GetItems()[index + 1], "-@1200");
    }
}

}  // namespace
