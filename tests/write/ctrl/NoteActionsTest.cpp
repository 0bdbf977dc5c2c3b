/*
 * Exercises inserting, converting, numbering and removing footnotes and endnotes through editor
 * actions. The tests build their content first, then open the document, select a range, run an
 * action and compare mark positions, story text or number texts. Positions count characters within
 * one story, and a note mark or a paragraph end takes one position like a letter. Notes and text
 * boxes are stories of their own, so their ids serve as the third argument of Select, which
 * otherwise addresses the main text. Selection carries over from one action to the next, and
 * several checks depend on where the previous action left it.
 */
#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "support/SmallPage.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

using namespace qro_write_ctrl;
using test_support::EditedDocument;

namespace {

struct NotePlaces {
    // One position per note, in the order the manager lists them. The defaulted comparison is
    // sensitive to that order and to which of the two lists a note is in.
    std::vector<int> footnotes, endnotes;
    bool operator==(const NotePlaces&) const = default;
};

NotePlaces findNotes(const EditedDocument& document) {
    const qro_write::NoteManager& notes = document.session.GetDocument()->GetNoteManager();
    NotePlaces places;
    // A note contributes a single entry even if several marks lead to it, so the result counts
    // notes and not marks.
    for (const qro_write::Note* note : notes.GetFootNotes())
        places.footnotes.push_back(note->GetPos());
    for (const qro_write::Note* note : notes.GetEndNotes())
        places.endnotes.push_back(note->GetPos());
    return places;
}

TEST(NoteActionsTest, NotesStandBehindTheSelectionAndTakeTheCaret) {
    EditedDocument document;
    document.builder.AddParagraph(u"one two three");
    document.Open();
    document.Select(8, 13);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_FOOTNOTE));
    // Copied by value, so the checks below keep the range the insertion left. The new note's text
    // is its own mark, a space and the paragraph end, and the caret at 2 stands behind the space,
    // ready for typing.
    const Range caret = *document.session.GetSelection().GetFocusRange();
    EXPECT_EQ(document.GetText(caret.storyId), "\x02 \n");
    EXPECT_EQ(caret.start, 2);

    // The insertion left the caret inside the new note, so the main text must be selected again
    // before another note can go there.
    document.Select(3, 3);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_FOOTNOTE));
    document.Select(16, 16);  // behind the last mark
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_ENDNOTE));
    // The first mark went in at 13, behind "three", and the later one at 3 pushed it to 14. The
    // endnote's mark follows directly at 15.
    EXPECT_EQ(findNotes(document), NotePlaces({{3, 14}, {15}}));
    EXPECT_EQ(document.GetText(), "one\x02 two three\x02\x02\n");

    // A note has no notes.
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_FOOTNOTE));
}

// As in files whose plain paragraphs are numbered.
TEST(NoteActionsTest, NewNotesAndCommentsCountInTheListOfTheirStyle) {
    EditedDocument document;
    qro_text::ParagraphFormat item;
    item.SetNumberingRefIndex(document.builder.AddNumberingRef(document.builder.AddList({{}}), 0));
    // With the numbered style as the default, paragraphs created for a note or a comment fall
    // under the list too, although the test never numbers them itself.
    document.builder.SetDefaultStyle(
        document.builder.AddStyle(qro_write::Style::PARAGRAPH, u"plain", -1, {.paragraph = item}));
    document.builder.AddParagraph(u"one two");
    document.Open();
    document.Select(3, 3);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_FOOTNOTE));
    document.Select(0, 3);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_COMMENT, std::u16string(u"a"),
                                       std::u16string(u"a"), std::u16string(u"text")));
}

TEST(NoteActionsTest, NewNotesLookLikeTheOthers) {
    const std::pair<int, std::u16string> kinds[] = {{ActionId::INSERT_FOOTNOTE, u"footnote text"},
                                                    {ActionId::INSERT_ENDNOTE, u"endnote text"}};
    for (const auto& [action, name] : kinds) {
        EditedDocument document;
        const int style = document.builder.AddStyle(qro_write::Style::PARAGRAPH, name);
        qro_write::StyleManager& styles = document.session.GetDocument()->GetStyleManager();
        // This is a copy, so the flag has no effect on the document until SetStyle writes it back
        // under the same index.
        qro_write::Style builtIn = *styles.GetStyle(style);
        builtIn.SetBuiltIn(true);
        styles.SetStyle(style, builtIn);
        document.builder.AddParagraph(u"one two");
        document.Open();
        document.Select(3, 3);
        // Nothing hands the style to the action, so it has to find the right one among the
        // document's styles by itself.
        EXPECT_TRUE(document.RunReversibly(action));
        const qro_write::Document& model = *document.session.GetDocument();
        const int note = document.session.GetSelection().GetFocusRange()->storyId;
        const int format = model.GetStory(note)->GetRootNode()->GetChildNode(0)->GetFormatIndex();
        // A negative index would make the lookup below meaningless, so the test stops here instead
        // of going on.
        ASSERT_GE(format, 0);
        EXPECT_EQ(model.GetFormatManager().GetParagraphFormats().Get(format)->GetStyleIndex(),
                  style);
    }
}

TEST(NoteActionsTest, NotesChangeTheirKind) {
    EditedDocument document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"one");
    const int first = document.builder.AddFootnote(u"first").GetId();
    document.builder.AddText(u"two");
    document.builder.AddFootnote(u"second");
    document.builder.EndParagraph();
    document.Open();
    // A caret in the main text, even in a paragraph with marks, gives the action no note to
    // change.
    document.Select(0, 0);
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_NOTES));
    document.Select(2, 2, first);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_NOTES));
    // "one" fills 0 to 2, the first mark is at 3, "two" fills 4 to 6 and the second mark is at 7.
    // Only the note holding the caret changes its kind, and its mark stays at 3.
    EXPECT_EQ(findNotes(document), NotePlaces({{7}, {3}}));
    // No new selection is made: the caret has to be still in the converted note for the second run
    // to turn it back.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_NOTES));
    EXPECT_EQ(findNotes(document), NotePlaces({{3, 7}, {}}));
}

// Other programs can't open files whose text boxes have notes, and those in notes would be on no
// page.
TEST(NoteActionsTest, TextBoxesHaveNone) {
    EditedDocument document;
    document.builder.BeginParagraph();
    const int note = document.builder.AddFootnote(u"first").GetId();
    auto& shape = document.builder.AddShape(3000, 2000);
    document.builder.EndParagraph();
    const int outer = document.builder.AddTextBox(shape, u"boxed").GetId();
    // Reopens the footnote's story to add a paragraph with a shape, which makes the inner box a
    // text box within a note.
    document.builder.BeginStory(*document.session.GetDocument()->GetStory(note));
    document.builder.BeginParagraph();
    const int inner =
        document.builder.AddTextBox(document.builder.AddShape(3000, 2000), u"boxed").GetId();
    document.builder.EndParagraph();
    document.builder.EndStory();
    document.Open();
    for (const int box : {outer, inner}) {
        document.Select(5, 5, box);
        EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_FOOTNOTE));
        EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_ENDNOTE));
    }
}

TEST(NoteActionsTest, NotesOfTextBoxesCountWhereTheirShapesStand) {
    EditedDocument document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"some text");
    const qro_write::Note& before = document.builder.AddFootnote(u"before");
    auto& shape = document.builder.AddShape(3000, 2000);
    const qro_write::Note& behind = document.builder.AddFootnote(u"behind");
    document.builder.EndParagraph();
    const qro_write::Story& box = document.builder.AddTextBox(shape, u"boxed");
    document.builder.BeginStory(box);
    document.builder.BeginParagraph();
    document.builder.AddFootnote(u"in the box");
    document.builder.EndParagraph();
    document.builder.EndStory();
    document.Open();
    EXPECT_EQ(before.GetNumberText(), u"1");
    // The shape stands between the two marks, so the note in its box counts as 2 and the one
    // behind it as 3.
    EXPECT_EQ(behind.GetNumberText(), u"3");
    // "boxed" and its paragraph end take 0 to 5 of the box, so this range holds just the mark at
    // 6.
    document.Select(6, 7, box.GetId());
    EXPECT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    document.ExpectFreshPages();
    EXPECT_EQ(behind.GetNumberText(), u"2");
}

// A number in the box needs more room as soon as it has two digits.
TEST(NoteActionsTest, NumbersInTextBoxesFollowTheTextBefore) {
    for (const bool inTable : {false, true}) {
        EditedDocument document;
        test_support::DocumentBuilder& builder = document.builder;
        builder.BeginParagraph();
        builder.AddText(u"some text");
        for (int count = 0; count < 8; ++count)
            builder.AddFootnote(u"before");
        builder.EndParagraph();
        if (inTable) {
            builder.BeginTable();
            builder.BeginRow();
            builder.BeginCell();
        }
        builder.BeginParagraph();
        builder.BeginStory(builder.AddTextBox(builder.AddShape(4000, 3000), u""));
        builder.EndParagraph();
        builder.BeginParagraph();
        // This shape is anchored in the first box, so the note ends up two boxes deep and its
        // number must follow the main text through both.
        builder.BeginStory(builder.AddTextBox(builder.AddShape(3000, 2000), u""));
        builder.EndParagraph();
        builder.BeginParagraph();
        const qro_write::Note& boxed = builder.AddFootnote(u"boxed");
        builder.AddText(u"behind");
        builder.EndParagraph();
        // Closes the inner box, then the outer one. Both have to be closed before the cell that
        // holds the outer shape.
        builder.EndStory();
        builder.EndStory();
        if (inTable) {
            builder.EndCell();
            builder.EndRow();
            builder.EndTable();
        }
        document.Open();
        EXPECT_EQ(boxed.GetNumberText(), u"9");
        document.Select(1, 1);
        // Eight notes stand before the box, which makes the boxed one 9. A ninth at position 1
        // moves it to 10 without any edit in the box itself.
        EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_FOOTNOTE));
        EXPECT_EQ(boxed.GetNumberText(), u"10");
        document.ExpectFreshPages();
    }
}

// As files have it that refer to one note from several places.
TEST(NoteActionsTest, ANoteStaysWhileAMarkLeadsToIt) {
    EditedDocument document;
    document.builder.SetSectionProperties(test_support::MakeSmallPage());
    document.builder.BeginParagraph();
    document.builder.AddText(u"one");
    qro_write::Note& note = document.builder.AddFootnote(u"shared");
    document.builder.EndParagraph();
    for (int count = 0; count < 20; ++count)
        document.builder.AddParagraph(u"a line");
    qro_text::ParagraphNode& last = document.builder.BeginParagraph();
    // Adds a second mark for the existing note instead of creating another note. The note has to
    // be told about it separately with SetHasMoreMarks.
    qro_write::NodeUtils::AppendFootnoteRefNode(last, nullptr, 0, &note, false);
    note.SetHasMoreMarks(true);
    document.builder.EndParagraph();
    document.Open();
    const auto removeAt = [&](int position) {
        document.Select(position, position + 1);
        EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
        document.ExpectFreshPages();
    };

    // Position of the second mark: "one", the first mark and the paragraph end make 5, and each of
    // the 20 paragraphs "a line" adds 7 with its end, which gives 145.
    constexpr int SECOND = 5 + 20 * 7;
    removeAt(3);
    // With the mark at 3 gone, the note's position is that of the remaining mark, moved up by one
    // to 144, and its text is kept.
    EXPECT_EQ(findNotes(document), NotePlaces({{SECOND - 1}, {}}));
    EXPECT_EQ(document.GetText(note.GetId()), "shared\n");
    removeAt(SECOND - 1);
    EXPECT_EQ(findNotes(document), NotePlaces());
    // Takes back both removals, one step each. The note is again listed once, at its first mark.
    EXPECT_TRUE(document.Run(ActionId::UNDO, 2, false));
    EXPECT_EQ(findNotes(document), NotePlaces({{3}, {}}));
    document.ExpectFreshPages();

    // Both at once take it along.
    document.Select(0, SECOND + 1);
    // The range ends just behind the second mark, so one removal takes both marks and no mark is
    // left to keep the note.
    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
    EXPECT_EQ(findNotes(document), NotePlaces());
}

}  // namespace
