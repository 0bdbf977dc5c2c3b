/*
 * Checks what becomes of bookmarks, comments, paragraph formats and bullet pictures when the text
 * that carries them is deleted, replaced, cut or typed anew. A test builds its document with the
 * builder and then calls Open, which keeps a description of it; after that, edits run as actions
 * at the selection or the caret. GetBookmarked and GetCommented turn what is left into strings,
 * where "none" means gone and an empty string means kept without text. UndoAllAndRedo compares
 * with the description kept by Open, so building has to be finished before Open.
 */
#include <functional>

#include <gtest/gtest.h>

#include "base/characters/Utf8.h"
#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "support/FieldTexts.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/editing/text/TypedContents.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/Style.h"

using namespace qro_write_ctrl;

namespace {

// The field instruction in the first test spells this name out again, so both have to change
// together.
const std::u16string NAME = u"_Ref100";

// Deletes and types as the keys of a phone do.
class DeletedTextTest : public testing::Test {
protected:
    DeletedTextTest() { InitializeDocument(*document.session.GetDocument()); }

    // Replaces start to end, with end excluded. An empty text deletes, and start equal to end
    // inserts.
    bool Replace(int start, int end, const std::u16string& text) {
        return document.Run(ActionId::REPLACE_TEXT, start, end, text, static_cast<int>(text.size()),
                            int{TypedBreak::PARAGRAPH}, false, true);
    }
    int GetCaret() { return document.session.GetSelection().GetFocusRange()->start; }
    // The caret is read again for every letter, so each step deletes the one just before where the
    // last step left it. There must be at least count letters before the caret.
    void Backspace(int count) {
        for (; count > 0; --count)
            Replace(GetCaret() - 1, GetCaret(), u"");
    }
    // Sends one action per UTF-16 unit, as typing does, instead of one for the whole text. It
    // relies on the caret moving behind each letter; otherwise the word would come out reversed.
    void Type(const std::u16string& text) {
        for (const char16_t letter : text)
            EXPECT_TRUE(Replace(GetCaret(), GetCaret(), std::u16string(1, letter)));
    }
    // Undoes the whole history, not just the last edit, and has to arrive at the document as it
    // was opened. The steps are counted on the way, so that a single redo can repeat them all. The
    // edited state is back at the end, and a caller that wants a fresh start must undo once more.
    void UndoAllAndRedo() {
        const std::string after = document.Describe();
        int steps = 0;
        for (; document.session.GetUndoManager().CanUndo(); ++steps)
            EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
        EXPECT_EQ(document.Describe(), opened);
        EXPECT_TRUE(document.Run(ActionId::REDO, steps, true));
        EXPECT_EQ(document.Describe(), after);
    }
    void Open() {
        document.Open();
        opened = document.Describe();
    }
    // Positions of the story are used as byte offsets into the text, which holds only while each
    // character takes one byte. The tests therefore keep to ASCII letters and marks such as \x05.
    std::string GetText(int start, int end) {
        return document.GetText().substr(static_cast<size_t>(start),
                                         static_cast<size_t>(end - start));
    }
    std::string GetBookmarked() {
        const auto place = findBookmark(*document.session.GetDocument(), NAME);
        return place ? GetText(place->start, place->end) : "none";
    }
    // Looks at the first comment only. A negative start is a comment that has no range in the
    // text, reported as empty and not as "none".
    std::string GetCommented() {
        const auto& comments = document.session.GetDocument()->GetCommentManager().GetComments();
        if (comments.empty())
            return "none";
        const qro_text::NodeRange& range = comments.front()->GetRange();
        return range.GetStart() < 0 ? "" : GetText(range.GetStart(), range.GetEnd());
    }

    test_support::EditedDocument document;
    // Set by Open; what UndoAllAndRedo must come back to.
    std::string opened;
};

// References to it go on with the words that are written for it.
TEST_F(DeletedTextTest, ABookmarkTakesWhatIsTypedForItsText) {
    document.builder.BeginParagraph();
    document.builder.BeginField();
    document.builder.AddText(u"REF _Ref100 \\h");
    document.builder.SeparateField();
    document.builder.AddText(u"Valves");
    document.builder.EndField();
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"Valves");
    const auto size = static_cast<int>(document.GetText().size());
    // The last paragraph is "Valves" and its paragraph mark, 7 characters, so it starts 7 before
    // the end of the text. The bookmark covers the 6 letters without the mark.
    const int heading = size - 7;
    document.builder.AddBookmark(NAME, heading, heading + 6);
    document.builder.AddParagraph(u"end");
    Open();

    document.Select(heading + 6, heading + 6);
    Backspace(6);
    // Empty, not "none": the bookmark is still there at its place, ready to take the next word.
    EXPECT_EQ(GetBookmarked(), "");
    UndoAllAndRedo();
    document.Select(heading, heading);
    Type(u"Hot taps");
    EXPECT_EQ(GetBookmarked(), "Hot taps");
    UndoAllAndRedo();
    // The selection covers the first paragraph with the field, up to its paragraph mark at heading
    // - 1. Its result still says "Valves" until the update reads the bookmark.
    document.Select(0, heading - 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
    const auto fields =
        test_support::DescribeFields(*document.session.GetDocument()->GetMainStory());
    ASSERT_EQ(fields.size(), 1u);
    EXPECT_TRUE(fields.front().ends_with("|Hot taps")) << fields.front();
}

// Each case bookmarks a range, edits, and then types an x where the bookmark is. If the x ends up
// inside, the bookmark has survived its text; "none" means it went with the deletion.
TEST_F(DeletedTextTest, ABookmarkStaysUntilMoreIsDeletedThanItsText) {
    document.builder.AddParagraph(u"above");
    document.builder.AddParagraph(u"No. 123 is valid");
    document.builder.BeginTable(-1, {2000});
    document.builder.BeginRow();
    document.builder.AddCell(u"cell");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    // "above" and its mark take 0 to 5, "No. 123 is valid" takes 6 to 21 and its mark 22, so the
    // cell begins at 23. In the same way "123" lies at 10 to 13.
    const int cell = 23;
    const auto paste = [&](const std::u16string& text) {
        const int source = PasteContents::PLAIN_TEXT;
        EXPECT_TRUE(document.RunReversibly(ActionId::PASTE_CONTENTS, &source, text,
                                           static_cast<int>(text.size())));
    };
    const struct {
        const char* name;
        int start, end;
        std::function<void()> edit;
        std::string bookmarked;
    } cases[] = {
        {"a word", 10, 13, [&] { Backspace(3); }, "x"},
        {"a selected word", 10, 13,
         [&] {
             document.Select(10, 13);
             EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
         },
         "x"},
        {"a space more", 10, 13, [&] { Backspace(4); }, "none"},
        {"selected letters beside it", 10, 13,
         [&] {
             document.Select(9, 14);
             EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
         },
         "none"},
        {"a paragraph", 6, 22,
         [&] {
             document.Select(6, 22);
             EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
         },
         "x"},
        {"a paragraph for another one", 6, 22,
         [&] {
             Replace(6, 22, u"");
             paste(u"new");
         },
         "xnew"},
        {"a paragraph, and its line", 6, 22,
         [&] {
             Replace(6, 22, u"");
             Backspace(1);
         },
         "none"},
        {"the line above as well", 6, 22,
         [&] {
             Replace(6, 22, u"");
             Replace(0, 6, u"");
         },
         "x"},
        {"an empty line above", 6, 22,
         [&] {
             // Empties the line above but leaves its mark at 0, so the emptied heading is at 1.
             // Backspace there takes away the empty line, not the one with the bookmark.
             Replace(6, 22, u"");
             Replace(0, 5, u"");
             document.Select(1, 1);
             Backspace(1);
         },
         "x"},
        {"a heading that moves down", 6, 22,
         [&] {
             Replace(6, 22, u"");
             Replace(6, 6, u"\n");
         },
         "x"},
        {"a cell", cell, cell + 4, [&] { Backspace(4); }, "x"},
        {"a selected cell", cell, cell + 4, [&] { Replace(cell, cell + 4, u""); }, "x"},
    };
    Open();
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        document.Select(test.start, test.end);
        // Inserting the bookmark is a step of the history too, so undoing everything leads back to
        // the opened document, which has none.
        EXPECT_TRUE(document.Run(ActionId::INSERT_BOOKMARK, NAME));
        document.Select(test.end, test.end);
        test.edit();
        // When the bookmark is gone, the caret stays where the edit left it and the x is typed
        // there.
        if (const auto place = findBookmark(*document.session.GetDocument(), NAME))
            document.Select(place->start, place->start);
        Type(u"x");
        EXPECT_EQ(GetBookmarked(), test.bookmarked);
        UndoAllAndRedo();
        // UndoAllAndRedo has left the case redone; this clears it, bookmark included, before the
        // next case uses the same name and positions.
        EXPECT_TRUE(
            document.Run(ActionId::UNDO, document.session.GetUndoManager().GetUndoCount(), true));
    }
}

TEST_F(DeletedTextTest, ABookmarkGoesWithTextThatIsCut) {
    document.builder.AddParagraph(u"Valves");
    document.builder.AddParagraph(u"end");
    document.builder.AddBookmark(NAME, 0, 6);
    Open();
    document.Select(0, 6);
    EXPECT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    EXPECT_EQ(GetBookmarked(), "none");
    // The cut leaves the first paragraph empty with its mark at 0, so 4 is just behind "end".
    document.Select(4, 4);
    const int source = PasteContents::COPIED;
    EXPECT_TRUE(document.RunReversibly(ActionId::PASTE_CONTENTS, &source));
    EXPECT_EQ(GetBookmarked(), "Valves");
    EXPECT_EQ(document.GetText(), "\nendValves\n");
}

// Positions: "one." starts at 0, "two." at 5, "and three." at 10, the comment mark \x05 is at 20,
// its paragraph mark at 21 and "end" at 22. The comment reaches 20 characters back from its mark.
TEST_F(DeletedTextTest, ACommentStaysOnTheTextThatIsLeft) {
    document.builder.AddParagraph(u"one.");
    document.builder.AddParagraph(u"two.");
    document.builder.BeginParagraph();
    document.builder.AddText(u"and three.");
    document.builder.AddComment(u"really?", 20);
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"end");
    Open();
    ASSERT_EQ(GetCommented(), "one.\ntwo.\nand three.");
    const struct {
        int start, end;
        std::u16string typed;  // nothing deletes
        std::string text, commented;
    } cases[] = {
        {10, 22, u"", "one.\ntwo.\x05\nend\n", "one.\ntwo."},
        {14, 22, u"", "one.\ntwo.\nand \x05\nend\n", "one.\ntwo.\nand "},
        {14, 21, u"", "one.\ntwo.\nand \x05\nend\n", "one.\ntwo.\nand "},
        {14, 24, u"", "one.\ntwo.\nand \x05\nd\n", "one.\ntwo.\nand "},
        {14, 24, u"new", "one.\ntwo.\nand \x05newd\n", "one.\ntwo.\nand "},
        {0, 22, u"", "end\n", "none"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.text);
        for (const bool byKeyboard : {true, false}) {
            // REMOVE_TEXT takes no text to type, so a case that types runs only with the keyboard.
            if (!byKeyboard && !test.typed.empty())
                continue;
            document.Select(test.start, test.end);
            if (byKeyboard)
                Replace(test.start, test.end, test.typed);
            else
                EXPECT_TRUE(document.Run(ActionId::REMOVE_TEXT));
            EXPECT_EQ(document.GetText(), test.text);
            EXPECT_EQ(GetCommented(), test.commented);
            UndoAllAndRedo();
            EXPECT_EQ(GetCommented(), test.commented);
            document.Run(ActionId::UNDO, document.session.GetUndoManager().GetUndoCount(), true);
        }
    }
    // It goes with text that is cut, and when nothing but its mark is deleted.
    document.Select(10, 22);
    EXPECT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    EXPECT_EQ(GetCommented(), "none");
    // The cut is one step, and undoing it restores the positions that the next selection counts
    // on.
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    // Exactly the comment mark, with the commented words left in place.
    document.Select(20, 21);
    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
    EXPECT_EQ(GetCommented(), "none");
}

// The line above looks empty.
TEST_F(DeletedTextTest, AHeadingThatMovesUpToAPictureStaysAHeading) {
    qro_text::ParagraphFormat format;
    format.SetStyleIndex(document.builder.AddStyle(qro_write::Style::PARAGRAPH, u"Title"));
    const int heading = document.builder.Add(format);
    qro_write::ShapePosition position;
    position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    const auto addLine = [&](std::u16string_view text) {
        document.builder.BeginParagraph();
        document.builder.AddShape(500, 500, &position);
        document.builder.AddText(text);
        document.builder.EndParagraph();
        document.builder.AddParagraph(u"Heading", heading);
    };
    addLine(u"");
    addLine(u"text");
    Open();
    const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
    // The first picture line and its heading take 10 characters: \x01 and a mark, then "Heading"
    // and a mark. The second line, "\x01text" and a mark, takes 6 more.
    const int second = 10 + 6;
    // The later heading is joined first, so that position 2 of the earlier one still holds
    // afterwards.
    document.Select(second, second);
    Backspace(1);
    // The line above has real text besides its picture, so the joined paragraph doesn't take the
    // format of the heading.
    EXPECT_NE(GetParagraphNode(body, second)->GetFormatIndex(), heading);
    document.Select(2, 2);
    Backspace(1);
    EXPECT_EQ(document.GetText(), "\x01Heading\n\x01textHeading\n");
    EXPECT_EQ(GetParagraphNode(body, 1)->GetFormatIndex(), heading);
    UndoAllAndRedo();
}

// DOC files have it in their text, hidden.
TEST_F(DeletedTextTest, AListKeepsThePictureOfItsBullets) {
    qro_write::Document& model = *document.session.GetDocument();
    document.builder.BeginParagraph();
    const int picture = document.builder.AddShape(200, 200).GetShapeId();
    document.builder.AddText(u"first");
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"second");
    // The list refers to the shape by its id, so the shape is needed even when its character is no
    // longer in the text.
    model.GetNumberingManager().GetPictureBullets().emplace(0, picture);
    Open();
    document.Select(0, 6);
    // Positions 0 to 6 are the character of the picture and "first". The picture must still be
    // found after both are replaced.
    EXPECT_TRUE(Replace(0, 6, u"Dear"));
    EXPECT_TRUE(model.GetDrawingGroupContainer().FindShape(picture));
    UndoAllAndRedo();
}

}  // namespace
