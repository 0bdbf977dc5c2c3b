/*
 * Sends Tab, Enter, Backspace and Delete through the PROCESS_SPECIAL_KEY action and checks text,
 * selection and list levels. The action returns true when it has dealt with the key, even if
 * nothing changed, and false when the host is to handle it as usual. Presses that should change
 * the document go through PressReversibly, the others through Press. Positions count characters of
 * the story, where the end of a cell and the end of a row take one each.
 */
#include "write/ctrl/editing/text/ProcessSpecialKey.h"

#include <algorithm>

#include <gtest/gtest.h>

#include "ctrl/actions/EventCodes.h"
#include "support/EditedDocument.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

using namespace qro_write_ctrl;

namespace {

class SpecialKeyTest : public testing::Test {
protected:
    bool Press(int key, bool backwards = false) {
        return document.Run(ActionId::PROCESS_SPECIAL_KEY, key, false, false, backwards);
    }
    bool PressReversibly(int key, bool backwards = false) {
        return document.RunReversibly(ActionId::PROCESS_SPECIAL_KEY, key, false, false, backwards);
    }
    // Shows the ends of paragraphs, cells and rows as '|', which keeps the expected strings
    // readable.
    std::string GetText() {
        std::string text = document.GetText();
        std::replace(text.begin(), text.end(), '\n', '|');
        return text;
    }
    // Compares the ends as they are stored, so a range selected backwards doesn't match.
    void ExpectSelected(int start, int end) {
        const Range& focus = *document.session.GetSelection().GetFocusRange();
        EXPECT_EQ(focus.start, start);
        EXPECT_EQ(focus.end, end);
    }
    // Takes up positions 0 to 11, reading "a|bb||c|bb||": "bb" is at 2 and 8, "c" at 6, and the
    // rows end at 5 and 11. Whatever the test adds next starts at 12.
    void AddTable() {
        document.builder.BeginTable(-1, {2000, 2000});
        for (const char16_t* text : {u"a", u"c"}) {
            document.builder.BeginRow();
            document.builder.AddCell(text);
            document.builder.AddCell(u"bb");
            document.builder.EndRow();
        }
        document.builder.EndTable();
    }

    test_support::EditedDocument document;
};

TEST_F(SpecialKeyTest, TabGoesThroughTheCells) {
    AddTable();
    document.builder.AddParagraph(u"");
    document.Open();
    const std::string text = GetText();
    document.Select(0, 0);
    const struct {
        bool backwards;
        // A cell is selected without its end mark, so "bb" is 2 to 4. The last step goes back from
        // the first cell and stays there.
        int start, end;
    } steps[] = {{false, 2, 4}, {false, 6, 7}, {true, 2, 4}, {true, 0, 1}, {true, 0, 1}};
    for (const auto& step : steps) {
        EXPECT_TRUE(Press(ProcessSpecialKey::TAB, step.backwards));
        ExpectSelected(step.start, step.end);
    }
    EXPECT_EQ(GetText(), text);
    // Moving between cells must not leave anything to undo.
    EXPECT_FALSE(document.session.GetUndoManager().CanUndo());

    // Position 9 is in the last cell, where Tab adds a row. Its two cells and its end bring three
    // more marks, and the paragraph behind the table is the fourth. The caret goes to the first
    // new cell, at 12.
    document.Select(9, 9);
    EXPECT_TRUE(PressReversibly(ProcessSpecialKey::TAB));
    EXPECT_EQ(GetText(), text.substr(0, text.size() - 1) + "||||");
    ExpectSelected(12, 12);
}

// No text is shown in a cell that goes on with the one above it.
TEST_F(SpecialKeyTest, TabPassesOverMergedCells) {
    const auto addFormat = [this](int vMerge) {
        qro_write::CellFormat format;
        format.SetVMerge(vMerge);
        return document.builder.Add(format);
    };
    document.builder.BeginTable(-1, {2000, 2000});
    for (const int vMerge :
         {qro_write::CellFormat::MERGE_RESTART, qro_write::CellFormat::MERGE_CONTINUE}) {
        document.builder.BeginRow();
        document.builder.AddCell(u"", addFormat(vMerge));
        document.builder.AddCell(u"b");
        document.builder.EndRow();
    }
    document.builder.EndTable();
    document.builder.AddParagraph(u"");
    document.Open();
    // The first row takes 0 to 3, and the merged cell of the second row is at 4. Tab goes from 1
    // straight to the "b" at 5, and back again without stopping at 4.
    document.Select(1, 1);
    EXPECT_TRUE(Press(ProcessSpecialKey::TAB));
    ExpectSelected(5, 6);
    EXPECT_TRUE(Press(ProcessSpecialKey::TAB, true));
    ExpectSelected(1, 2);
    document.Select(5, 5);
    EXPECT_TRUE(PressReversibly(ProcessSpecialKey::TAB));
    // The added row starts at 8 with a cell that goes on with the merged ones, so the caret goes
    // to the second cell, at 9.
    ExpectSelected(9, 9);
}

TEST_F(SpecialKeyTest, TabIsTypedBehindComposedText) {
    document.builder.AddParagraph(u"ab");
    document.Open();
    document.Select(0, 1);
    // The same selection is left to the host as long as the text isn't being composed.
    EXPECT_FALSE(Press(ProcessSpecialKey::TAB));
    document.session.GetSelection().SetComposing(true);
    EXPECT_TRUE(PressReversibly(ProcessSpecialKey::TAB));
    // The tab goes behind the "a" and doesn't replace it, unlike typing over a selection.
    EXPECT_EQ(GetText(), "a\tb|");
    ExpectSelected(2, 2);
}

TEST_F(SpecialKeyTest, ListItemsEnd) {
    const int list = document.builder.AddList({{}, {}});
    qro_text::ParagraphFormat item;
    item.SetNumberingRefIndex(document.builder.AddNumberingRef(list, 0));
    qro_write::Style style(qro_write::Style::PARAGRAPH);
    const int listStyle =
        document.builder.AddStyle(qro_write::Style::PARAGRAPH, u"list", -1, {.paragraph = item});
    // The style was given the format before this line and therefore doesn't refer to itself. The
    // items are now numbered twice, directly and by their style, so taking one out of the list has
    // to overrule both.
    item.SetStyleIndex(listStyle);
    const int format = document.builder.Add(item);
    for (const char16_t* text : {u"one", u"", u"three"})
        document.builder.AddParagraph(text, format);
    document.Open();
    // Reads the number that an item has at level 0 from the description of the document, or -1 if
    // no such item starts at the position. The tests compare numbers with that of the first item
    // and so don't depend on where counting starts.
    const auto getOrder = [&](int position) {
        const std::string state = document.Describe();
        const std::string line = "level 0 at " + std::to_string(position) + ": ";
        const size_t found = state.find(line);
        return found == std::string::npos ? -1 : std::stoi(state.substr(found + line.size()));
    };
    EXPECT_EQ(getOrder(5), getOrder(0) + 2);
    document.Select(0, 0);
    EXPECT_FALSE(Press(ProcessSpecialKey::ENTER));
    document.Select(1, 1);
    EXPECT_FALSE(Press(ProcessSpecialKey::BACKSPACE));

    // Enter in an empty item ends the list there instead of adding a paragraph. "three" moves up
    // from two behind the first item to one.
    document.Select(4, 4);
    EXPECT_TRUE(PressReversibly(ProcessSpecialKey::ENTER));
    EXPECT_EQ(getOrder(4), -1);
    EXPECT_EQ(getOrder(5), getOrder(0) + 1);
    // At the start of an item Backspace takes away the number first, and the paragraph isn't
    // joined with the one before.
    document.Select(5, 5);
    EXPECT_TRUE(PressReversibly(ProcessSpecialKey::BACKSPACE));
    EXPECT_EQ(getOrder(5), -1);
    EXPECT_EQ(GetText(), "one||three|");
}

TEST_F(SpecialKeyTest, ListItemsChangeTheirLevel) {
    const int list = document.builder.AddList({{}, {}});
    const auto addItem = [&](const char16_t* text, int level) {
        qro_text::ParagraphFormat item;
        item.SetNumberingRefIndex(document.builder.AddNumberingRef(list, level));
        document.builder.AddParagraph(text, document.builder.Add(item));
    };
    addItem(u"one", 0);
    addItem(u"two", 0);
    addItem(u"", 1);
    document.Open();
    // The colon belongs to the search: without it, position 4 would also match 40.
    const auto isOnLevel = [&](int level, int position) {
        return document.Describe().find("level " + std::to_string(level) + " at " +
                                        std::to_string(position) + ":") != std::string::npos;
    };
    // An empty item on a lower level goes up one level on Enter and stays in the list.
    document.Select(8, 8);
    EXPECT_TRUE(PressReversibly(ProcessSpecialKey::ENTER));
    EXPECT_TRUE(isOnLevel(0, 8));
    document.Select(4, 4);
    EXPECT_TRUE(PressReversibly(ProcessSpecialKey::TAB));
    EXPECT_TRUE(isOnLevel(1, 4));
    EXPECT_TRUE(PressReversibly(ProcessSpecialKey::TAB, true));
    EXPECT_TRUE(isOnLevel(0, 4));
    const std::string uppermost = document.Describe();
    // There is no level above 0. The key still counts as handled, so the host doesn't act on it.
    EXPECT_TRUE(Press(ProcessSpecialKey::TAB, true));
    EXPECT_EQ(document.Describe(), uppermost);
    EXPECT_EQ(GetText(), "one|two||");
}

// Their own definitions have no levels, or are missing.
TEST_F(SpecialKeyTest, TabAsksTheDefinitionThatCountsForLevels) {
    auto& numbering = document.session.GetDocument()->GetNumberingManager();
    // Returns the format as well, because the first call serves two purposes: it adds the
    // paragraph at 0 and provides the numbering for the style.
    const auto addItem = [&](int list) {
        qro_text::ParagraphFormat item;
        item.SetNumberingRefIndex(document.builder.AddNumberingRef(list, 0));
        document.builder.AddParagraph(u"item", document.builder.Add(item));
        return item;
    };
    // Has no levels of its own and points to the style instead, whose list has two. Tab at 5 must
    // follow that link to find a level to go to.
    qro_write::NumberingDef follower;
    follower.SetNumberingStyleLink(
        document.builder.AddStyle(qro_write::Style::NUMBERING, u"outline", -1,
                                  {.paragraph = addItem(document.builder.AddList({{}, {}}))}));
    const int definition = numbering.GetNumberingDefs().Register(follower);
    for (const int known : {definition, -1})
        addItem(numbering.GetNumberingInstances().Register(qro_write::NumberingIns(known, 7)));
    document.Open();
    document.Select(5, 5);
    EXPECT_TRUE(PressReversibly(ProcessSpecialKey::TAB));
    EXPECT_EQ(GetText(), "item|item|item|");
    // The instance of this item names -1 as its definition, so there are no levels to change and
    // Tab is typed as a character.
    document.Select(10, 10);
    EXPECT_TRUE(PressReversibly(ProcessSpecialKey::TAB));
    EXPECT_EQ(GetText(), "item|item|\titem|");
}

TEST_F(SpecialKeyTest, FieldsAreSelectedFirst) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"ab");
    document.builder.AddComment(u"no", 1);
    document.builder.AddText(u"c");
    document.builder.BeginField();
    document.builder.AddText(u" DATE ");
    document.builder.SeparateField();
    document.builder.AddText(u"now");
    document.builder.EndField();
    document.builder.EndParagraph();
    document.Open();
    const std::string text = GetText();
    // Right behind the field, in front of the paragraph mark.
    const int end = static_cast<int>(text.size()) - 1;
    document.Select(end, end);
    EXPECT_TRUE(Press(ProcessSpecialKey::BACKSPACE));
    // "ab" and "c" take three positions and the comment one, so the field starts at 4. The first
    // Backspace selects it whole and deletes nothing. Low and high are compared because the
    // direction of the selection doesn't matter here.
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetLow(), 4);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetHigh(), end);
    EXPECT_EQ(GetText(), text);
    // The host deletes letters itself.
    document.Select(1, 1);
    EXPECT_FALSE(Press(ProcessSpecialKey::DELETE));
    EXPECT_EQ(GetText(), text);
}

TEST_F(SpecialKeyTest, LinksBecomeText) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"a");
    document.builder.BeginField().SetType(FieldType::HYPERLINK);
    document.builder.AddText(u" HYPERLINK \"b\" ");
    document.builder.SeparateField();
    document.builder.AddText(u"link");
    document.builder.EndField();
    document.builder.AddText(u"c");
    document.builder.EndParagraph();
    document.Open();
    // Leaves out "c" and the paragraph mark, which puts the caret right behind the link.
    const int end = static_cast<int>(GetText().size()) - 2;
    document.Select(end, end);
    document.interface.notifier.Take();
    EXPECT_TRUE(PressReversibly(ProcessSpecialKey::BACKSPACE));
    // A link isn't selected like other fields: its code goes, its result stays as plain text, and
    // the caret remains behind it.
    EXPECT_EQ(GetText(), "alinkc|");
    ExpectSelected(5, 5);
}

TEST_F(SpecialKeyTest, KeysThatWouldBreakATableDoNothing) {
    AddTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    const std::string before = document.Describe();
    // The three places are the end of a cell, the start of the next one and the start of the
    // paragraph behind the table, where deleting would join text across a cell border. The keys
    // return true so that the host doesn't delete there either.
    document.Select(1, 1);
    EXPECT_TRUE(Press(ProcessSpecialKey::DELETE));
    document.Select(2, 2);
    EXPECT_TRUE(Press(ProcessSpecialKey::BACKSPACE));
    document.Select(12, 12);
    EXPECT_TRUE(Press(ProcessSpecialKey::BACKSPACE));
    EXPECT_EQ(document.Describe(), before);
}

}  // namespace
