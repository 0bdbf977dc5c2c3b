/*
 * Drives the editor's commands for typed and removed text on small documents and compares the
 * text, the caret and the undo history with what is expected. A test fills the document through
 * its builder, opens it, selects a range and runs a command by its ActionId. Positions are UTF-16
 * offsets into a story, in which the marks of paragraphs, cells, rows, fields and comments take
 * one place like a letter. The cases of a test share one open document, so a change has to be
 * undone before the next case uses its offsets. Where undo steps are counted or used up, the
 * history has to be emptied as well.
 */
#include "write/ctrl/editing/text/ReplaceText.h"

#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "ctrl/actions/EventCodes.h"
#include "math/model/MathPlainNodes.h"
#include "support/DocumentState.h"
#include "support/EditedDocument.h"
#include "support/EquationWriter.h"
#include "support/SmallPage.h"
#include "support/StoryNodes.h"
#include "text/formats/RunFonts.h"
#include "write/ctrl/editing/clipboard/ClipContents.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/text/ProcessSpecialKey.h"
#include "write/ctrl/editing/text/TypedContents.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldType.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/StyleManager.h"

using namespace qro_write_ctrl;
using qro_write::Style;

namespace {

// What a keystroke tells besides its range and text. The defaults are a plain key: a paragraph
// break for Enter, nothing being composed, and a caret behind the new text.
struct Typed {
    // It decides what a newline sent on its own becomes. A newline among letters becomes a line
    // break even with this default, as TabsAndBreaksAmongLettersAreNodes shows.
    int breakKind = TypedBreak::PARAGRAPH;
    bool composing = false;
    // With false the new text stays selected. As Type() replaces the selection, the next text then
    // takes the place of this one, which is how a composed word grows.
    bool collapse = true;
};

// Holds one document for a test and the short ways to type into it and look at it. GoogleTest
// makes a new fixture for each test, so no text or history passes from one test to another.
class TypingTest : public testing::Test {
protected:
    // Two paragraphs, a table with two cells, and a last paragraph.
    void OpenTable() {
        // The offsets that tests use with this document: "one" is 0 to 2 and its mark 3; "t" is 4,
        // the emoji 5 and 6, "o" 7 and the mark 8; "c" is 9 and its cell's mark 10; "d" is 11 and
        // its mark 12; the row's end is 13; "end" is 14 to 16 and its mark 17. The whole story is
        // 18 long.
        document.builder.AddParagraph(u"one");
        document.builder.AddParagraph(u"t\U0001F600o");
        document.builder.BeginTable(-1, {2000, 2000});
        document.builder.BeginRow();
        document.builder.AddCell(u"c");
        document.builder.AddCell(u"d");
        document.builder.EndRow();
        document.builder.EndTable();
        document.builder.AddParagraph(u"end");
        document.Open();
    }

    // Passes the range as it is given, whatever is selected, so a test can send a range that
    // differs from the selection, as a host does for Backspace. In these tests the result is true
    // when text was put in and false when the text is empty.
    bool Replace(int first, int second, const std::u16string& text, const Typed& typed = {}) {
        return document.Run(ActionId::REPLACE_TEXT, first, second, text,
                            static_cast<int>(text.size()), typed.breakKind, typed.composing,
                            typed.collapse);
    }
    // In the place of what is selected, as the host does it.
    bool Type(const std::u16string& text, const Typed& typed = {}) {
        // The range is copied before the command runs, since the command moves the selection.
        const Range focus = GetFocus();
        return Replace(focus.start, focus.end, text, typed);
    }
    // The text, in which "|" ends paragraphs and "*" marks comments, and where the caret stands.
    // Then all is taken back.
    void ExpectUndoable(const std::string& before, const std::string& expected, int caret) {
        // The marks of paragraphs, cells and rows all read as a newline here, so the last row of
        // the table gives "c|d||": two ends of cells and the end of the row.
        std::string text = document.GetText();
        std::replace(text.begin(), text.end(), '\n', '|');
        std::replace(text.begin(), text.end(), '\x05', '*');
        EXPECT_EQ(text, expected);
        EXPECT_EQ(GetFocus().start, caret);
        EXPECT_EQ(GetFocus().end, caret);
        // Some cases are meant to change nothing, such as Backspace at the start of a cell. They
        // leave no step to undo, and the comparison at the end then shows that the document stayed
        // as it was.
        if (document.session.GetUndoManager().CanUndo()) {
            // This leaves the change in place, so one more undo is needed to get back to the
            // beginning.
            document.ExpectReversible(before);
            EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
        }
        // Without this the step could still be redone, and a later case that changes nothing
        // couldn't be told by CanUndo() from one that does.
        document.session.GetUndoManager().Clear();
        // A fatal failure leaves this helper but not the test that called it. Callers wrap the
        // call in ASSERT_NO_FATAL_FAILURE, as the next case would otherwise start from a damaged
        // document.
        ASSERT_EQ(document.Describe(), before);
    }
    // Those that the next undo takes back.
    int CountUnits() {
        int units = 0;
        // The callback is a plain function that can't capture, so the sum reaches it through the
        // untyped pointer. It counts the units it is shown and doesn't look into them.
        document.session.GetUndoManager().PreUndo(
            [](void* /*unit*/, void* sum) { ++*static_cast<int*>(sum); }, &units);
        return units;
    }
    static qro_text::RunFormat MakeBold() {
        qro_text::RunFormat format;
        format.SetBold(true);
        return format;
    }
    // Returns a copy, which keeps its values when a later command moves the selection. There has
    // to be a focus range, as the pointer isn't checked.
    Range GetFocus() { return *document.session.GetSelection().GetFocusRange(); }
    const qro_write::Story& GetBody() { return *document.session.GetDocument()->GetMainStory(); }
    // Goes from the node at the offset to its format index and from there to the shared format, so
    // it tells what is set on the run itself. The offset has to lie in the main story.
    const qro_text::RunFormat& GetRunFormat(int offset) {
        return *document.session.GetDocument()->GetFormatManager().GetRunFormats().Get(
            GetNode(GetBody(), qro_text::NODE_NONE, offset, true)->GetFormatIndex());
    }

    test_support::EditedDocument document;
};

// Each row sends one range and text and gives the text, the caret and the result that must follow.
// The document is put back after each, so the offsets are those of OpenTable() in every row.
TEST_F(TypingTest, ReplacesWhatTheStoryCanLose) {
    constexpr int SELECTED = -1;
    // A typed letter joins what a selection parts, while removal alone keeps the mark: 1 to 5
    // holds "ne", a mark and "t", and gives "o1😀o" with a "1" but "o|😀o" with nothing. A range
    // that starts or ends in a table isn't taken literally either: 5 to 10 replaces just the "c",
    // and 10 to 15 just the "e" behind the table.
    const struct {
        const char* name;
        // A key without a selection has a caret at one end of its range: Backspace at 7 sends 5 to
        // 7, both units of the emoji, and Delete at 0 sends 0 to 1.
        int caret;  // SELECTED when the range is
        // They may stand in reverse: 3 to 0 is "one" selected backwards and gives the same as a
        // selection forwards would.
        int first, second;
        std::u16string text;
        std::string expected;
        // Where the caret stands afterwards, in offsets of the new text. For half a character, 6
        // to 8 begins inside the emoji, which goes as a whole, so "1" lands at 5 and the caret at
        // 6 instead of 7.
        int end;
        // What the command returns: true in the rows that put in text, and false in those that
        // send an empty one, whether or not something was removed.
        bool told;
    } cases[] = {
        {"a letter", 1, 1, 1, u"x", "oxne|t😀o|c|d||end|", 2, true},
        {"Enter", 1, 1, 1, u"\n", "o|ne|t😀o|c|d||end|", 2, true},
        {"Enter as a carriage return", 1, 1, 1, u"\r", "o|ne|t😀o|c|d||end|", 2, true},
        {"Enter as both", 1, 1, 1, u"\r\n", "o|ne|t😀o|c|d||end|", 2, true},
        {"Enter in front of text in a cell", 9, 9, 9, u"\n", "one|t😀o||c|d||end|", 10, true},
        {"a word, backwards", SELECTED, 3, 0, u"1", "1|t😀o|c|d||end|", 1, true},
        {"a paragraph with its mark", SELECTED, 0, 4, u"1", "1|t😀o|c|d||end|", 1, true},
        {"parts of two paragraphs", SELECTED, 1, 5, u"1", "o1😀o|c|d||end|", 2, true},
        {"half a character", SELECTED, 6, 8, u"1", "one|t1|c|d||end|", 6, true},
        {"into a cell", SELECTED, 5, 10, u"1", "one|t😀o|1|d||end|", 10, true},
        {"cells, from the end of their row", SELECTED, 13, 9, u"1", "one|t😀o|c|1||end|", 12, true},
        {"out of a table", SELECTED, 10, 15, u"1", "one|t😀o|c|d||1nd|", 15, true},
        {"Delete", 0, 0, 1, u"", "ne|t😀o|c|d||end|", 0, false},
        {"Backspace", 7, 5, 7, u"", "one|to|c|d||end|", 5, false},
        {"a mark by Backspace", 4, 3, 4, u"", "onet😀o|c|d||end|", 3, false},
        {"a mark in front of a table", 8, 8, 9, u"", "one|t😀o|c|d||end|", 8, false},
        {"the end of a cell", 10, 10, 11, u"", "one|t😀o|c|d||end|", 10, false},
        {"the start of a cell", 11, 10, 11, u"", "one|t😀o|c|d||end|", 11, false},
        {"the end of the story", 17, 17, 18, u"", "one|t😀o|c|d||end|", 17, false},
        {"a selection", SELECTED, 1, 5, u"", "o|😀o|c|d||end|", 1, false},
        {"a table and text", SELECTED, 9, 16, u"", "one|t😀o|d|", 9, false},
    };
    OpenTable();
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        // The selection and the sent range are the same in the rows marked SELECTED. In the others
        // the caret stays collapsed, which is how a removed range of a key differs from a removed
        // selection.
        document.Select(test.caret == SELECTED ? test.first : test.caret,
                        test.caret == SELECTED ? test.second : test.caret);
        // Taken after the selection is made and before the command, so that it is the state to
        // which undo has to return.
        const std::string before = document.Describe();
        EXPECT_EQ(Replace(test.first, test.second, test.text), test.told);
        ASSERT_NO_FATAL_FAILURE(ExpectUndoable(before, test.expected, test.end));
    }
}

// Typed letters join one undo step until their script changes or another command comes between. A
// blank stays with the letters before it.
TEST_F(TypingTest, LettersOfOneKindAreOneStep) {
    document.builder.AddParagraph(u"");
    document.Open();
    for (const char16_t* text : {u"a", u"b", u" ", u"한", u"글", u"c"})
        EXPECT_TRUE(Type(text));
    EXPECT_EQ(document.GetText(), "ab 한글c\n");
    // Six letters make three steps: "c" goes first, then both Korean syllables, then "ab" together
    // with its blank.
    for (const char* expected : {"ab 한글\n", "ab \n", "\n"}) {
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
        EXPECT_EQ(document.GetText(), expected);
    }
    // Brings all three steps back, so that "d" is typed behind "ab 한글c".
    EXPECT_TRUE(document.Run(ActionId::REDO, 3, true));
    // Another command comes between.
    EXPECT_TRUE(Type(u"d"));
    // Removes "ab" at the start. The "e" typed there must begin a step of its own, so that one
    // undo takes just the "e" and leaves the removal done.
    document.Select(0, 2);
    EXPECT_TRUE(document.Run(ActionId::REMOVE_TEXT));
    EXPECT_TRUE(Type(u"e"));
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(document.GetText(), " 한글cd\n");
}

// A long day of typing must not fill the memory.
TEST_F(TypingTest, LettersOfAStepShareTheirUnits) {
    document.builder.AddParagraph(u"<>");
    document.Open();
    document.Select(1, 1);
    const std::string before = document.Describe();
    // The caret moves on by itself, as Type() reads the selection that the letter before has left.
    for (int count = 0; count < 20; ++count)
        EXPECT_TRUE(Type(u"a"));
    // Twenty letters come to two units. If letters kept their own, the count would grow with the
    // text.
    EXPECT_EQ(CountUnits(), 2);
    document.ExpectReversible(before);
    // Elsewhere, it goes on as a unit of its own.
    document.Select(1, 1);
    // The caret was moved, so this letter can't be added to the unit of the others, though it is
    // of the same kind and touches them. One undo takes the "b" and leaves all twenty letters.
    EXPECT_TRUE(Type(u"b"));
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(document.GetText(), "<" + std::string(20, 'a') + ">\n");
}

// A keyboard sends the whole word with each letter, and in the end another one that it means.
TEST_F(TypingTest, ComposedWordsShareTheirUnits) {
    document.builder.AddParagraph(u"old text");
    document.builder.AddParagraph(u"");
    document.Open();
    // The pair that a composing keyboard sends: the word isn't final, and it stays selected so
    // that the next text replaces it.
    const Typed composing{.composing = true, .collapse = false};
    // "old text" is 0 to 7 with its mark at 8, so 9 is the empty second paragraph. An empty range
    // starts a new word there, while 0 to 3 takes up "old" and 4 to 8 takes up "text".
    const struct {
        const char* name;
        int first, second;  // what is composed anew at first
        std::vector<std::u16string> texts;
        std::u16string committed;
        std::string expected;
        // Two units for a word put in at a caret and four for one that replaced text of the
        // document, however many texts were sent in between.
        int units;
    } cases[] = {
        {"in an empty paragraph", 9, 9, {u"t", u"te", u"teh"}, u"the", "old text\nthe\n", 2},
        {"at a start", 0, 0, {u"a", u"an", u"a", u"am"}, u"am ", "am old text\n\n", 2},
        {"inside a word", 2, 2, {u"x", u"xy", u"y"}, u"z", "olzd text\n\n", 2},
        {"a word that was there", 0, 3, {u"ol", u"o", u"on"}, u"one", "one text\n\n", 4},
        {"a word at the end", 4, 8, {u"tex", u"te"}, u"tea", "old tea\n\n", 4},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        document.Select(test.first, test.second);
        const std::string before = document.Describe();
        // Each text replaces the one before it, which is still selected: "t", "te", "teh" and the
        // final "the" leave "the" and not all of them in a row. The texts may also become shorter,
        // as "an" and then "a" do.
        for (const std::u16string& text : test.texts)
            Type(text, composing);
        EXPECT_TRUE(Type(test.committed));
        EXPECT_EQ(document.GetText(), test.expected);
        // The texts in between must not be steps, or undo would show the user words that were
        // never meant.
        EXPECT_EQ(document.session.GetUndoManager().GetUndoCount(), 1);
        EXPECT_EQ(CountUnits(), test.units);
        document.ExpectReversible(before);
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
        // Undo also brings back the selection from before the first text, so a word that was
        // composed anew is selected again.
        EXPECT_EQ(GetFocus().start, test.first);
        EXPECT_EQ(GetFocus().end, test.second);
        document.session.GetUndoManager().Clear();
    }
}

// Deletes letter by letter, backwards and forwards, across a change from plain to bold text, and
// then deletes into text that was just typed.
TEST_F(TypingTest, DeletedLettersShareTheirUnits) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"some words ");
    document.builder.AddText(u"in two looks", document.builder.Add(MakeBold()));
    document.builder.EndParagraph();
    document.Open();
    // "some words " is 0 to 10 and the bold text begins at 11. Eleven times Backspace from 16 or
    // Delete from 5 remove the same letters, 5 to 15: six plain and five bold ones.
    for (const bool forward : {false, true}) {
        const std::string before = document.Describe();
        document.Select(forward ? 5 : 16, forward ? 5 : 16);
        for (int count = 0; count < 11; ++count) {
            // Read anew each time, as Backspace moves the caret and Delete leaves it where it is.
            const int caret = GetFocus().start;
            EXPECT_FALSE(Replace(forward ? caret : caret - 1, forward ? caret + 1 : caret, u""));
        }
        EXPECT_EQ(document.GetText(), "some o looks\n");
        // Eleven deletions in two runs come to two units, in either direction.
        EXPECT_EQ(CountUnits(), 2);
        document.ExpectReversible(before);
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    }
    // What was typed before is less, and no more.
    document.Select(4, 4);
    // The text is now "somexxx words in two looks" with the caret at 7.
    for (int count = 0; count < 3; ++count)
        EXPECT_TRUE(Type(u"x"));
    // Five times Backspace, from 7 down to 3: three take the typed letters and two take "e" and
    // "m" from the text that was there.
    for (int caret = 7; caret > 2; --caret)
        EXPECT_FALSE(Replace(caret - 1, caret, u""));
    EXPECT_EQ(document.GetText(), "so words in two looks\n");
    // One undo takes back typing and deleting together and gives the first text. The "xxx" in
    // between doesn't come back.
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(document.GetText(), "some words in two looks\n");
    EXPECT_TRUE(document.Run(ActionId::REDO, 1, true));
    EXPECT_EQ(document.GetText(), "so words in two looks\n");
}

// The new line stands before the table, and the caret in it.
TEST_F(TypingTest, LinesBeforeATableGoAgain) {
    document.builder.BeginTable(-1, {2000});
    document.builder.BeginRow();
    document.builder.AddCell(u"cell");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    document.Select(0, 0);
    const std::string before = document.Describe();
    // The first Enter makes an empty paragraph in front of the table and leaves the caret in it at
    // 0, not in the cell. The first blank therefore makes that line " ", the second Enter begins
    // another line, and the last two blanks fill it.
    for (const std::u16string text : {u"\n", u" ", u"\n", u" ", u" "})
        EXPECT_TRUE(Type(text));
    EXPECT_EQ(document.GetText(), " \n  \ncell\n\nend\n");
    // The whole description is kept and not just the text, as redo has to bring back the formats
    // and the structure too.
    const std::string after = document.Describe();
    // How many steps the keys made isn't fixed here. What counts is that going back all the way
    // and forward again ends in the same two states.
    while (document.session.GetUndoManager().CanUndo())
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(document.Describe(), before);
    while (document.session.GetUndoManager().CanRedo())
        EXPECT_TRUE(document.Run(ActionId::REDO, 1, true));
    EXPECT_EQ(document.Describe(), after);
}

TEST_F(TypingTest, ComposedTextStaysSelectedAndIsReplaced) {
    document.builder.AddParagraph(u"<>");
    document.Open();
    document.Select(1, 1);
    const Typed composing{.composing = true, .collapse = false};
    // Each text is the same syllable with one more letter, so it replaces the one before and the
    // selection stays one unit long.
    for (const char16_t* text : {u"ㅎ", u"하", u"한"}) {
        EXPECT_TRUE(Type(text, composing));
        EXPECT_TRUE(document.session.GetSelection().GetComposing());
        // Low and high are used as the selection may run in either direction.
        EXPECT_EQ(GetFocus().GetHigh() - GetFocus().GetLow(), 1);
    }
    EXPECT_EQ(document.GetText(), "<한>\n");
    // An empty text with the length -1 at 2 removes nothing: the syllable stays, and the caret
    // stands collapsed behind it. The result is false, as nothing was put in.
    EXPECT_FALSE(document.Run(ActionId::REPLACE_TEXT, 2, 2, std::u16string(), -1, 0, false, true));
    EXPECT_EQ(GetFocus().start, 2);
    EXPECT_TRUE(GetFocus().IsEmpty());
    // A blank ends the word: it is sent as composed text but isn't kept as such, and it goes
    // behind the syllable instead of replacing it.
    EXPECT_TRUE(Type(u" ", composing));
    EXPECT_FALSE(document.session.GetSelection().GetComposing());
    EXPECT_EQ(document.GetText(), "<한 >\n");
    EXPECT_TRUE(document.Run(ActionId::UNDO, 2, true));
    EXPECT_EQ(document.GetText(), "<>\n");
}

// A first Backspace behind a field just selects it, so that a single key can't remove what may be
// long or hidden. A selection that cuts into a field takes it as a whole when text is typed.
TEST_F(TypingTest, FieldsAreSelectedBeforeTheyGo) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"a");
    document.builder.BeginField();
    document.builder.AddText(u" DATE ");
    document.builder.SeparateField();
    document.builder.AddText(u"today");
    document.builder.EndField();
    document.builder.AddComment(u"note", 0);
    document.builder.AddText(u"b");
    document.builder.EndParagraph();
    document.Open();
    const std::string text = document.GetText();
    // "a" is 0, the field reaches from its beginning at 1 to its end at 14, the mark of the
    // comment is 15 and "b" is 16. Behind the field and behind the mark, Backspace does the same:
    // it selects 1 to 15.
    for (const int caret : {15, 16}) {
        document.Select(caret, caret);
        EXPECT_FALSE(Replace(caret - 1, caret, u""));
        EXPECT_EQ(document.GetText(), text);
        EXPECT_EQ(GetFocus().GetLow(), 1);
        EXPECT_EQ(GetFocus().GetHigh(), 15);
    }
    // Typing over a part of it takes all.
    document.Select(0, 4);
    const std::string before = document.Describe();
    EXPECT_TRUE(Type(u"x"));
    // The mark of the comment stays, since it stands behind the field. The literal is in two parts
    // because "\x05b" would be read as one hexadecimal number.
    EXPECT_EQ(document.GetText(),
              "x\x05"
              "b\n");
    document.ExpectReversible(before);
}

// They take no place, so a key is about the letter that can be seen there.
TEST_F(TypingTest, KeysPassOverTheMarksOfComments) {
    // Leaves two marks behind the text, so that a key has to pass over more than one. With an
    // empty text the marks stand at the very start of the paragraph or cell.
    const auto addCommented = [this](std::u16string_view text) {
        document.builder.AddText(text);
        document.builder.AddComment(u"first", static_cast<int>(text.size()));
        document.builder.AddComment(u"second", 0);
    };
    document.builder.BeginParagraph();
    addCommented(u"");
    addCommented(u"tw\U0001F600");
    document.builder.AddText(u" 3");
    document.builder.EndParagraph();
    document.builder.BeginTable(-1, {2000});
    for (const char16_t* text : {u"", u"c"}) {
        document.builder.BeginRow();
        document.builder.BeginCell();
        document.builder.BeginParagraph();
        addCommented(text);
        document.builder.EndParagraph();
        document.builder.EndCell();
        document.builder.EndRow();
    }
    document.builder.EndTable();
    document.builder.AddParagraph(u"");
    document.Open();
    // In the first text the marks are at 0 and 1, "tw😀" is 2 to 5, marks follow at 6 and 7, and "
    // 3" is 8 and 9. The empty cell has its marks at 11 and 12 and ends at 13; "c" is 15, with
    // marks at 16 and 17 and its cell's end at 18.
    const struct {
        const char* name;
        // The range that is sent is one unit from "first", so in these rows it holds a mark, not
        // the letter that goes. Backspace at 8 sends 7 to 8 and removes the emoji at 4 and 5;
        // Delete at 6 sends 6 to 7 and removes the blank at 8.
        int caret, first;
        std::string expected;
        int end;
    } cases[] = {
        {"Backspace behind a word", 8, 7, "**tw** 3|**||c**|||", 4},
        {"Backspace between its marks", 7, 6, "**tw** 3|**||c**|||", 4},
        {"Delete at its end", 6, 6, "**tw😀**3|**||c**|||", 8},
        {"Backspace in a cell", 18, 17, "**tw😀** 3|**||**|||", 15},
        {"Backspace at the start of the text", 2, 1, "**tw😀** 3|**||c**|||", 2},
        {"Backspace at the start of a cell", 13, 12, "**tw😀** 3|**||c**|||", 13},
        {"Delete at the end of a cell", 16, 16, "**tw😀** 3|**||c**|||", 16},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        document.Select(test.caret, test.caret);
        const std::string before = document.Describe();
        // The direction follows from the range: one that begins before the caret comes from
        // Backspace, and one that begins at it from Delete.
        const int key =
            test.first < test.caret ? ProcessSpecialKey::BACKSPACE : ProcessSpecialKey::DELETE;
        // The key is offered to this command first. It returns false and has to leave the text
        // alone, as the removal comes with the range that follows.
        EXPECT_FALSE(document.Run(ActionId::PROCESS_SPECIAL_KEY, key, false, false, false));
        EXPECT_FALSE(Replace(test.first, test.first + 1, u""));
        ASSERT_NO_FATAL_FAILURE(ExpectUndoable(before, test.expected, test.end));
    }
}

// A style can name the one that follows it. It is used when Enter is pressed at the end of a
// paragraph, not when a paragraph is split or gets a new line.
TEST_F(TypingTest, EnterBehindAHeadingBeginsText) {
    const int text = document.builder.AddStyle(Style::PARAGRAPH, u"text");
    const int heading = document.builder.AddStyle(Style::PARAGRAPH, u"heading");
    auto& styles = document.session.GetDocument()->GetStyleManager();
    // Works on a copy that is then set again. The text's style is added first because its index is
    // needed here.
    Style style = *styles.GetStyle(heading);
    style.SetNextStyleIndex(text);
    styles.SetStyle(heading, style);
    qro_text::ParagraphFormat format;
    format.SetStyleIndex(heading);
    document.builder.AddParagraph(u"title", document.builder.Add(format));
    document.builder.AddParagraph(u"");
    document.Open();
    // Reads the style from the paragraph at the offset, so a mark's offset tells the style of the
    // paragraph that it ends.
    const auto getStyle = [&](int offset) {
        return document.session.GetDocument()
            ->GetFormatManager()
            .GetParagraphFormats()
            .Get(GetParagraphNode(GetBody(), offset)->GetFormatIndex())
            ->GetStyleIndex();
    };
    document.Select(2, 2);
    // Splits "title" into "ti" and "tle". There is text behind the caret, so both halves stay
    // headings.
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_TEXT, 2, 2, std::u16string(u"\n"), 1, 0,
                                       false, true));
    EXPECT_EQ(getStyle(3), heading);
    // A new line of it is no new paragraph.
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_TEXT, 6, 6, std::u16string(u"\n"), 1,
                                       int{TypedBreak::LINE}, false, true));
    EXPECT_EQ(getStyle(6), heading);
    EXPECT_EQ(getStyle(7), heading);
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    // The same place with a paragraph break: the mark at 6 ends the heading, and the one at 7 ends
    // a new paragraph in the style that follows.
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_TEXT, 6, 6, std::u16string(u"\n"), 1, 0,
                                       false, true));
    EXPECT_EQ(getStyle(6), heading);
    EXPECT_EQ(getStyle(7), text);
}

// The same newline becomes a different node for each kind. A page break in a header becomes a
// paragraph break, as a header doesn't run on to another page of its own.
TEST_F(TypingTest, BreaksFollowTheirKindAndPlace) {
    const int header = document.builder.AddStory(qro_text::NODE_HEADER, u"head").GetId();
    document.builder.AddParagraph(u"ab");
    document.builder.AddParagraph(u"cd");
    document.Open();
    const struct {
        int breakKind, story, type;
    } cases[] = {
        {TypedBreak::LINE, -1, qro_text::NODE_LINE_BREAK},
        {TypedBreak::PAGE, -1, qro_text::NODE_PAGE_BREAK},
        {TypedBreak::SECTION, -1, qro_text::NODE_SECTION_BREAK},
        {TypedBreak::PAGE, header, qro_text::NODE_PARAGRAPH_BREAK},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << test.breakKind << " in " << test.story);
        document.Select(1, 1, test.story);
        EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_TEXT, 1, 1, std::u16string(u"\n"), 1,
                                           test.breakKind, false, true));
        // Looks into the story that was typed into. The break stands at 1, between "a" and "b" of
        // the body or behind the "h" of the header.
        const auto& story = *document.session.GetDocument()->GetStory(test.story);
        EXPECT_EQ(GetNode(story, qro_text::NODE_NONE, 1, true)->GetNodeType(), test.type);
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    }
}

// A section can't begin inside a table, so the newline is refused: the result is false, though the
// text isn't empty.
TEST_F(TypingTest, CellsTakeNoSectionBreak) {
    document.builder.BeginTable(-1, {2000});
    document.builder.BeginRow();
    document.builder.AddCell(u"first");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    document.Select(0, 0);
    EXPECT_FALSE(document.RunReversibly(ActionId::REPLACE_TEXT, 0, 0, std::u16string(u"\n"), 1,
                                        int{TypedBreak::SECTION}, false, true));
}

TEST_F(TypingTest, TabsAndBreaksAmongLettersAreNodes) {
    document.builder.AddParagraph(u"");
    document.Open();
    // Seven units become six places, as the carriage return and the newline make one break: "a" is
    // 0, the tab 1, "b" 2, the break 3 and "c" 4.
    EXPECT_TRUE(Type(u"a\tb\r\nc"));
    const auto& story = *document.session.GetDocument()->GetMainStory();
    const auto getType = [&](int offset) {
        return GetNode(story, qro_text::NODE_NONE, offset, true)->GetNodeType();
    };
    EXPECT_EQ(getType(1), qro_text::NODE_TAB);
    EXPECT_EQ(getType(3), qro_text::NODE_LINE_BREAK);
    EXPECT_EQ(getType(4), qro_text::NODE_TEXT);
}

// Typed text is split into runs by direction. Letters decide it, and blanks, signs and emoji take
// it from what stands around them.
TEST_F(TypingTest, RunsFollowTheDirectionOfTheText) {
    document.builder.AddParagraph(u"");
    document.Open();
    // "a", "b" and a blank are 0 to 2, the Hebrew letters 3 and 4, the comma 5, a blank 6, "1" is
    // 7 and "c" 8. The first blank stays with "ab", and the comma goes with the Hebrew before it.
    EXPECT_TRUE(Type(u"ab אב, 1c"));
    EXPECT_FALSE(GetRunFormat(0).GetRtl());
    EXPECT_FALSE(GetRunFormat(2).GetRtl());
    EXPECT_TRUE(GetRunFormat(3).GetRtl());
    EXPECT_TRUE(GetRunFormat(5).GetRtl());
    EXPECT_FALSE(GetRunFormat(8).GetRtl());

    // A smiley goes with the text before it. Letters may take two units, too.
    EXPECT_TRUE(Type(u"א\U0001F600ב"));
    EXPECT_TRUE(GetRunFormat(10).GetRtl());
    // "c" is 13 and the letter behind it takes 14 and 15. Its direction is known just from both
    // surrogates together, as one half has none of its own.
    EXPECT_TRUE(Type(u"c\U00010900"));
    EXPECT_TRUE(GetRunFormat(14).GetRtl());
    // A blank at the end runs as the paragraph does.
    EXPECT_TRUE(Type(u" "));
    EXPECT_FALSE(GetRunFormat(16).GetRtl());
    EXPECT_TRUE(Type(u"c"));

    auto& keyboard = *qro_base::Environment::GetInstance()->GetKeyboardLayoutInfo();
    // A tab has no direction, so the layout of the keyboard decides. The setting belongs to the
    // environment and not to the document, so it has to be put back for the tests that follow.
    const auto before = std::exchange(keyboard, {1025, true});
    // An EXPECT goes on after a failure, so the line that puts the layout back is reached in any
    // case.
    EXPECT_TRUE(Type(u"\t"));
    keyboard = before;
    const qro_text::RunFormat& tab = GetRunFormat(18);
    EXPECT_TRUE(tab.GetRtl());
    // Text from right to left uses the fonts for complex scripts, and the hint has to tell so for
    // a tab, which has no letter to show it.
    EXPECT_EQ(document.session.GetDocument()
                  ->GetFormatManager()
                  .GetRunFonts()
                  .Get(tab.GetRunFontsIndex())
                  ->GetHint(),
              qro_text::RunFonts::HINT_CS);
}

// Text typed right behind a link must not look like a part of it, even if the caret has taken on
// the link's format.
TEST_F(TypingTest, WhatFollowsALinkIsNone) {
    qro_text::RunFormat link;
    Style style{Style::CHARACTER};
    style.SetName(u"Hyperlink");
    style.SetBuiltIn(true);
    link.SetStyleIndex(document.session.GetDocument()->GetStyleManager().AddStyle(style));
    document.builder.AddParagraph(u"link", -1, document.builder.Add(link));
    document.Open();
    // Gives the caret the format of the link, the state from which the new letter would otherwise
    // take its style.
    document.session.GetFormatContext().SetCaretFormat(link);
    document.Select(4, 4);
    EXPECT_TRUE(Type(u"x"));
    // "k" at 3 keeps the style, so the letter at 4 is without it because it was left out and not
    // because the link lost it.
    EXPECT_TRUE(GetRunFormat(3).HasStyleIndex());
    EXPECT_FALSE(GetRunFormat(4).HasStyleIndex());
}

TEST_F(TypingTest, RemovesWhatIsSelected) {
    OpenTable();
    // The type of the selection is set after the range, since the same offsets mean different
    // things as text, as cells or as a table. The command is undone at the end, so that each call
    // starts from the text of OpenTable().
    const auto remove = [this](WriteSelection::Type type, const char* expected, int caret) {
        document.session.GetSelection().SetType(type);
        EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
        std::string text = document.GetText();
        std::replace(text.begin(), text.end(), '\n', '|');
        EXPECT_EQ(text, expected);
        EXPECT_EQ(GetFocus().start, caret);
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    };
    // A caret selects nothing, and the command returns false instead of taking a letter as a key
    // would.
    document.Select(1, 1);
    EXPECT_FALSE(document.Run(ActionId::REMOVE_TEXT));
    document.Select(1, 5);
    remove(WriteSelection::TEXT, "o|😀o|c|d||end|", 1);
    // Begins in a paragraph and ends behind the first cell. The paragraph stays whole and the cell
    // is emptied.
    document.Select(5, 11);
    remove(WriteSelection::TEXT, "one|t😀o||d||end|", 9);
    // The whole story goes but for one mark, as a story needs a paragraph in which the caret can
    // stand.
    document.Select(0, 18);
    remove(WriteSelection::TEXT, "|", 0);
    // As a table, 9 to 14 goes with its rows, and the caret stands at 9, where "end" now begins.
    document.Select(9, 14);
    remove(WriteSelection::TABLE, "one|t😀o|end|", 9);
    document.Select(9, 11);
    const int body = GetBody().GetId();
    // A second range beside the first, one for each cell. Both cells are emptied, but their marks
    // and the end of the row stay, which gives four marks in a row with that of the paragraph
    // before.
    document.session.GetSelection().AddRange(
        new Range(body, 11, 13, Range::FORWARD, Range::FORWARD, -1, -1), false);
    remove(WriteSelection::CELLS, "one|t😀o||||end|", 9);
}

// Text that a keyboard selects can reach from one end of a cell to the other.
TEST_F(TypingTest, RemovedTextLeavesItsRowWhole) {
    // A range of text over the ends of cells empties a cell but keeps its mark. 9 to 13 reaches
    // over both cells and yet empties just the last one, the same as 11 to 13. With the end of the
    // row at 13 inside the range, as in 9 to 14, the table itself goes.
    const struct {
        int start, end;
        std::string expected;
    } cases[] = {{9, 11, "one|t😀o||d||end|"},
                 {11, 13, "one|t😀o|c|||end|"},
                 {9, 13, "one|t😀o|c|||end|"},
                 {9, 14, "one|t😀o|end|"}};
    OpenTable();
    for (const auto& [start, end, expected] : cases) {
        SCOPED_TRACE(start);
        document.Select(start, end);
        EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
        std::string text = document.GetText();
        std::replace(text.begin(), text.end(), '\n', '|');
        EXPECT_EQ(text, expected);
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    }
}

// The text before a table in a cell isn't selected with what is in the table.
TEST_F(TypingTest, TypingOverTheEndOfAnInnerTableKeepsWhatStandsBefore) {
    document.builder.BeginTable(-1, {6000});
    document.builder.BeginRow();
    document.builder.BeginCell();
    document.builder.AddParagraph(u"before");
    document.builder.BeginTable(-1, {2000});
    document.builder.BeginRow();
    document.builder.AddCell(u"inner");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"behind");
    document.builder.EndCell();
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    // "before" and its mark are 0 to 6, "inner" is 7 to 11, the ends of its cell and row are 12
    // and 13, and "behind" begins at 14. The range runs from inside "inner" to behind "be". Just
    // the "be" is replaced, and the inner table stays as it is.
    document.Select(9, 16);
    EXPECT_TRUE(Type(u"x"));
    EXPECT_EQ(document.GetText(), "before\ninner\n\nxhind\n\nend\n");
}

TEST_F(TypingTest, RemovedTextKeepsTablesApart) {
    // The tables differ in their columns, so rows of one that ended up in the other would show.
    for (const int columnCount : {1, 2}) {
        document.builder.BeginTable(-1, std::vector<float>(static_cast<size_t>(columnCount), 2000));
        for (int row = 0; row < 2; ++row) {
            document.builder.BeginRow();
            for (int column = 0; column < columnCount; ++column)
                document.builder.AddCell(u"a");
            document.builder.EndRow();
        }
        document.builder.EndTable();
        document.builder.AddParagraph(u"text");
    }
    document.Open();
    // The last row of one table, and the first one of the other.
    document.Select(3, 16);
    document.RunReversibly(ActionId::REMOVE_TEXT);
    const auto& section =
        static_cast<const qro_text::CompositeNode&>(*GetBody().GetRootNode()->GetChildNode(0));
    // Two tables, each with a paragraph behind it. Without the paragraph between them the tables
    // would touch. The check is fatal because the lines below reach for children by their index
    // and cast them.
    ASSERT_EQ(section.GetChildCount(), 4);
    for (const int index : {0, 2}) {
        const auto& table = static_cast<const qro_write::TableNode&>(*section.GetChildNode(index));
        // The rows that were selected are still there, so both tables keep two.
        EXPECT_EQ(table.GetChildCount(), 2);
        EXPECT_EQ(test_support::FindTableFault(*document.session.GetDocument(), table), "");
    }
}

TEST_F(TypingTest, RemovedTextLeavesMergedCellsTheirBeginning) {
    // The reference is used again after the removal, to look at the same table.
    qro_write::TableNode& table = document.builder.BeginTable(-1, {2000, 2000});
    // The first column is one cell merged over two rows: it begins in the first row and is
    // continued in the second.
    for (const int merge :
         {qro_write::CellFormat::MERGE_RESTART, qro_write::CellFormat::MERGE_CONTINUE}) {
        qro_write::CellFormat format;
        format.SetVMerge(static_cast<uint8_t>(merge));
        document.builder.BeginRow();
        document.builder.AddCell(u"a", document.builder.Add(format));
        document.builder.AddCell(u"b");
        document.builder.EndRow();
    }
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    // Selects exactly the first row, with the beginning of the merged cell. Were it to go alone,
    // the second row would continue a cell that nothing begins.
    document.Select(0, static_cast<int>(table.GetChildNode(0)->GetSize()));
    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
    EXPECT_EQ(test_support::FindTableFault(*document.session.GetDocument(), table), "");
}

TEST_F(TypingTest, EmptiesCellsAndStandsInTheFirst) {
    OpenTable();
    // The two cells are two ranges, and the second one, 11 to 13, runs backwards.
    document.Select(9, 11);
    WriteSelection& selection = document.session.GetSelection();
    selection.AddRange(
        new Range(GetBody().GetId(), 11, 13, Range::FORWARD, Range::BACKWARD, -1, -1), true);
    selection.SetType(WriteSelection::CELLS);
    const std::string before = document.Describe();
    // The host sends the range of one cell, though two are selected. The caret has to end in the
    // first cell at 9, not in the one that was sent.
    Replace(11, 13, u"");
    EXPECT_EQ(GetFocus().start, 9);
    document.ExpectReversible(before);
}

// Also behind a table that the selection leaves whole, and around another field.
TEST_F(TypingTest, TakesWholeFieldsWithTheTextThatCutsThem) {
    document.builder.BeginTable(-1, {2000});
    document.builder.BeginRow();
    document.builder.AddCell(u"cell");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.BeginParagraph();
    document.builder.AddText(u"a");
    document.builder.BeginField();
    document.builder.AddText(u"REF x");
    document.builder.SeparateField();
    document.builder.AddText(u"b");
    document.builder.BeginField();
    document.builder.AddText(u"PAGE");
    document.builder.SeparateField();
    document.builder.AddText(u"1");
    document.builder.EndField();
    document.builder.AddText(u"c");
    document.builder.EndField();
    document.builder.AddText(u"d");
    document.builder.EndParagraph();
    document.Open();
    const std::string text = document.GetText();
    // Finds offsets by letters that occur first in the wanted place. The text has one byte for
    // each unit here, so a place in the string is an offset in the story.
    const auto find = [&](char mark) { return static_cast<int>(text.find(mark)); };
    // From 2 to "R" cuts into the outer field, which goes with the "a" before it, while the table
    // stays whole. From "R" to "P" also begins within the outer field's code, so it goes but "a"
    // stays. From "b" to "P" lies in the outer result and cuts just the inner field, so the outer
    // one keeps "c".
    const struct {
        int start, end;
        std::string expected;
    } cases[] = {
        {2, find('R'), "cell\n\nd\n"},
        {find('R'), find('P'), "cell\n\nad\n"},
        {find('b'), find('P'),
         "cell\n\na\x13REF x\x14"
         "c\x15"
         "d\n"},
    };
    for (const auto& [start, end, expected] : cases) {
        document.Select(start, end);
        EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
        EXPECT_EQ(document.GetText(), expected) << start;
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
        document.Select(start, end);
        // The same range again through the typing command with an empty text. Both ways must give
        // the same result, so a change to one has to hold for the other.
        EXPECT_FALSE(Type(u""));
        EXPECT_EQ(document.GetText(), expected) << start;
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    }
}

// The marks of its neighbours stand where no text is shown.
TEST_F(TypingTest, LeavesTheFieldsAroundTheOneThatGoes) {
    const auto addField = [this](std::u16string_view code, std::u16string_view result) {
        document.builder.BeginField();
        document.builder.AddText(code);
        document.builder.SeparateField();
        document.builder.AddText(result);
        document.builder.EndField();
    };
    document.builder.BeginParagraph();
    document.builder.BeginField();
    document.builder.AddText(u"A");
    document.builder.SeparateField();
    addField(u"B", u"first");
    addField(u"C", u"second");
    document.builder.EndField();
    document.builder.AddText(u"end");
    document.builder.EndParagraph();
    document.Open();
    const std::string text = document.GetText();
    for (const std::string& field : {std::string("\x13"
                                                 "B\x14"
                                                 "first\x15"),
                                     std::string("\x13"
                                                 "C\x14"
                                                 "second\x15")}) {
        const size_t start = text.find(field);
        // The field's beginning and its one letter of code come first, so this selects its
        // separator and the first letter of its result. Neither end of the field is in the
        // selection.
        document.Select(static_cast<int>(start) + 2, static_cast<int>(start) + 4);
        EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
        // The expected text is a copy without this one field, marks included. The outer field and
        // the other inner one have to be left to the letter.
        EXPECT_EQ(document.GetText(), std::string(text).erase(start, field.size()));
        EXPECT_EQ(GetFocus().start, start);
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    }
}

// An equation can't be split or copied in part. A break or table goes behind it, and a selection
// that ends inside grows to hold all of it.
TEST_F(TypingTest, KeepsEquationsWhole) {
    auto& paragraph = document.builder.BeginParagraph();
    document.builder.AddText(u"ab");
    test_support::EquationWriter equation(paragraph);
    equation.Begin<qro_math::MathNode>();
    equation.Begin<qro_math::MathSSupNode>();
    equation.Add<qro_math::MathENode>(u"x");
    equation.Add<qro_math::MathSupNode>(u"y");
    equation.End();
    equation.End();
    document.builder.AddText(u"cd");
    document.builder.EndParagraph();
    document.Open();
    const std::string text = document.GetText();
    const auto find = [&](char letter) { return static_cast<int>(text.find(letter)); };
    // Cuts "ab" from the front and "cd" with its mark from the end, which is five units in all.
    // What is left is the equation with its marks.
    const std::string whole = text.substr(2, text.size() - 5);

    // The caret stands in the exponent, deep within the equation, and the new paragraph still
    // begins behind the equation, in front of "cd".
    document.Select(find('y'), find('y'));
    EXPECT_TRUE(Type(u"\n"));
    EXPECT_EQ(document.GetText(), "ab" + whole + "\ncd\n");
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    document.Select(find('y'), find('y'));
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_TABLE, 1, 1));
    // The three newlines are the mark of the paragraph that was split, the end of the one cell and
    // the end of its row.
    EXPECT_EQ(document.GetText(), "ab" + whole + "\n\n\ncd\n");
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));

    document.Select(1, find('y'));
    EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    // From "b" to "y" is selected, and the copy holds "b" and the whole equation, hence one more
    // than its length.
    EXPECT_EQ(document.session.GetClipContents()->GetContent()->GetSize(), whole.size() + 1);
    // From the other side: the rest of the equation and "c" are selected, and the part before "y"
    // goes too.
    document.Select(find('y'), find('d'));
    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
    EXPECT_EQ(document.GetText(), "abd\n");
}

// The shown text of such a button stands in its code, where paragraphs, notes and fields have no
// place. Putting one in turns the button into plain text, while a letter leaves it a button.
TEST_F(TypingTest, WritesParagraphsInThePlaceOfButtons) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"a ");
    document.builder.BeginField().SetType(qro_write::FieldType::MACROBUTTON);
    document.builder.AddText(u"MACROBUTTON None [Click]");
    document.builder.SeparateField();
    document.builder.EndField();
    document.builder.AddText(u" b");
    document.builder.EndParagraph();
    document.Open();
    const std::string before = document.Describe();
    const std::string text = document.GetText();
    const auto select = [&](const char* place) {
        const auto position = static_cast<int>(text.find(place));
        document.Select(position, position);
    };

    // The caret stands behind "[C". After Enter the code and marks are gone and the text reads "a
    // [C" and "lick] b", so the caret at 5 is in front of "l".
    select("lick");
    EXPECT_TRUE(Type(u"\n"));
    EXPECT_EQ(document.GetText(), "a [C\nlick] b\n");
    EXPECT_EQ(GetFocus().start, 5);
    document.ExpectReversible(before);
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));

    // Pasted lines hold a paragraph and so have the same effect as Enter.
    const std::u16string lines = u"one\ntwo";
    select("[");
    EXPECT_TRUE(
        document.RunReversibly(ActionId::PASTE_CONTENTS, 1, lines, static_cast<int>(lines.size())));
    EXPECT_EQ(document.GetText(), "a one\ntwo[Click] b\n");
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));

    select("lick");
    EXPECT_TRUE(Type(u"x"));
    // A single letter goes into the code as it stands, with the name and the marks of the field
    // around it unchanged.
    EXPECT_EQ(document.GetText(), std::string(text).insert(text.find("lick"), "x"));
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));

    // Other programs show notes and fields elsewhere than in the text of a button.
    select("lick");
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_FOOTNOTE));
    EXPECT_EQ(document.GetText(), "a [C\x02lick] b\n");
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    // The whole shown text is selected, from "[" to behind "]". The new field then takes the place
    // of the button and isn't put into its code.
    document.Select(static_cast<int>(text.find('[')), static_cast<int>(text.find(']')) + 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_FIELD_NUMBER,
                                       int(qro_write::FieldType::PAGE), false, 0));
    EXPECT_EQ(document.GetText(),
              "a \x13 PAGE \x14"
              "1\x15 b\n");
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));

    // Backspacing over its text doesn't go on in what it does, where nobody would see the new text.
    const auto end = static_cast<int>(text.find(']'));
    // Once with the "]" left behind the caret and once with it removed too.
    for (const int caret : {end, end + 1}) {
        document.Select(caret, caret);
        // The last round asks for the blank in front of "[", which belongs to the hidden part of
        // the code. There the button gets selected instead, and the "x" that follows replaces it
        // as a whole.
        for (int position = caret; position >= static_cast<int>(text.find('[')); --position)
            Replace(position - 1, position, u"");
        EXPECT_FALSE(GetFocus().IsEmpty());
        EXPECT_TRUE(Type(u"x"));
        EXPECT_EQ(document.GetText(), "a x b\n");
        // Undoes whatever number of steps this made, so that the second round finds the offsets of
        // the first text again.
        while (document.session.GetUndoManager().CanUndo())
            EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    }
}

// A host that counts UTF-16 units may select half of one.
TEST_F(TypingTest, KeepsEmojiWhole) {
    document.builder.AddParagraph(u"ab\U0001F600cd");
    document.Open();
    // Both halves of the emoji are at 2 and 3. A text node that was split between them would give
    // two different nodes for these offsets.
    const auto isWhole = [this] {
        return GetNode(GetBody(), qro_text::NODE_NONE, 2, true) ==
               GetNode(GetBody(), qro_text::NODE_NONE, 3, true);
    };
    // Offset 3 is the middle of the emoji, as a start, as an end, in both directions and as a
    // caret.
    const int selections[][2] = {{0, 3}, {3, 0}, {3, 5}, {5, 3}, {3, 3}};
    for (const auto& [start, end] : selections) {
        document.Select(start, end);
        document.Run(ActionId::CHANGE_BOLD, true);
        EXPECT_TRUE(isWhole()) << start << " " << end;
        document.Run(ActionId::UNDO, 1, true);
    }
    document.Select(3, 3);
    // A table parts the paragraph at the caret, which must not happen between the two halves.
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_TABLE, 1, 1));
    EXPECT_TRUE(isWhole());
}

// Three lines can't be parted, so they have a page of their own; four can.
TEST_F(TypingTest, BringsAParagraphBackToThePageBefore) {
    qro_write::SectionProperties page;
    page.SetPageWidth(6000);
    page.SetPageHeight(10000);
    document.builder.SetSectionProperties(page);
    document.builder.AddParagraph(u"one");
    document.builder.BeginParagraph();
    const float width = 6000 - page.GetLeftMargin() - page.GetRightMargin();
    const float height = 10000 - page.GetTopMargin() - page.GetBottomMargin();
    // The shapes are as wide as the text, so each fills a line. Together they take 1.25 of a
    // page's height and can't share one. The paragraph therefore begins on the second page and
    // ends on the third.
    for (const float part : {0.05f, 0.6f, 0.6f})
        document.builder.AddShape(width, part * height);
    document.builder.EndParagraph();
    document.Open();
    EXPECT_EQ(document.session.GetDocumentView()->GetPageCount(), 3);
    // The shapes are 4 to 6, so 7 is the end of their paragraph. The "x" finds no room beside the
    // last shape and makes a fourth line. Now two lines can stay below "one" and two go to the
    // next page, which makes two pages.
    document.Select(7, 7);
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_TEXT, 7, 7, std::u16string(u"x"), 1, 0,
                                       false, true, false));
    EXPECT_EQ(document.session.GetDocumentView()->GetPageCount(), 2);
}

// The heading had a page of its own, as the two lines below it had no room there.
TEST_F(TypingTest, BringsAHeadingBackWithItsText) {
    document.builder.SetSectionProperties(test_support::MakeSmallPage());
    document.builder.AddParagraph(u"one");
    qro_text::ParagraphFormat heading;
    // Keeps the heading on the page of the paragraph behind it, so where the heading goes depends
    // on how much of that paragraph fits.
    heading.SetKeepNext(true);
    document.builder.BeginParagraph(document.builder.Add(heading));
    document.builder.AddShape(6000, 1200);
    document.builder.EndParagraph();
    document.builder.BeginParagraph();
    document.builder.AddShape(6000, 1600);
    document.builder.AddShape(6000, 1600);
    document.builder.EndParagraph();
    document.Open();
    EXPECT_EQ(document.session.GetDocumentView()->GetPageCount(), 3);
    // The heading's shape is 4 and its mark 5, so 6 and 7 are the two shapes of the text. This
    // removes the second one, and what is left fits below "one". The layout has to go back before
    // the changed paragraph, as the heading moves too.
    document.Select(7, 8);
    EXPECT_TRUE(document.Run(ActionId::REMOVE_TEXT));
    document.ExpectFreshPages();
    EXPECT_EQ(document.session.GetDocumentView()->GetPageCount(), 1);
}

}  // namespace
