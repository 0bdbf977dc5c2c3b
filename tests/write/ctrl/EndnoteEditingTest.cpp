/*
 * Types into, shortens and empties endnotes of a document that is already laid out, and checks
 * that its first six pages keep the very layout objects they had. The fixture builds the text and
 * three notes, once for each of the two places where endnotes can go. An edit in the test runs in
 * a fixed order: remember the pages, replace text, compare the pages, and only then finish the
 * layout and look at the whole result.
 */
#include <gtest/gtest.h>

#include <vector>

#include "support/EditedDocument.h"
#include "support/SmallPage.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/model/Story.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/settings/DocProperties.h"

using namespace qro_write_ctrl;
using qro_write::NoteFormat;

namespace {

constexpr int LINES_A_PAGE = 10;
constexpr int PAGE_COUNT = 8;

// Endnotes whose marks stand on the first page of a section of eight. They come behind the text of
// that section, or behind that of the next one.
class EndnoteEditingTest : public testing::TestWithParam<int> {
protected:
    EndnoteEditingTest() {
        qro_write::Document& content = *document.session.GetDocument();
        NoteFormat format(1, 0, 0, 0);
        format.Reset(false);
        format.SetPosition(static_cast<uint8_t>(GetParam()));
        content.GetDocProperties().SetEndnoteFormat(content.GetNoteManager().AddNoteFormat(format));
        const qro_write::SectionProperties page = test_support::MakeSmallPage();
        document.builder.SetSectionProperties(page);
        const int line = document.builder.Add(test_support::MakeExactLines());
        // 8 * 10 - 4 gives 76 lines: seven full pages and six lines on the eighth, which leaves
        // room there for four more.
        for (int count = 0; count < PAGE_COUNT * LINES_A_PAGE - 4; ++count)
            document.builder.AddParagraph(u"a line", line);
        document.builder.BeginSection(page);
        document.builder.AddParagraph(u"the end", line);
        document.Open();
        // Rising positions keep the order of the notes the same as that of their marks, so
        // notes[0] belongs to the first mark.
        for (int position : {1, 3, 5}) {
            document.Select(position, position);
            EXPECT_TRUE(document.Run(ActionId::INSERT_ENDNOTE));
            // The command leaves the caret in the new note, so the focus range names the story of
            // that note.
            notes.push_back(document.session.GetSelection().GetFocusRange()->storyId);
        }
        FinishPages();
    }

    void FinishPages() { EXPECT_TRUE(document.Run(ActionId::LAYOUT, false, 0)); }
    void Replace(int note, int start, int end, const std::u16string& text) {
        document.Select(start, end, note);
        // REPLACE_TEXT gets offsets but no story. The selection made just before is what says
        // which note they belong to.
        EXPECT_TRUE(document.Run(ActionId::REPLACE_TEXT, start, end, text,
                                 static_cast<int>(text.size()), 0, false, true));
    }
    // The position before the mark that ends the last paragraph, so that a replacement up to here
    // leaves this mark alone.
    int GetEnd(int note) {
        return static_cast<int>(
                   document.session.GetDocument()->GetStory(note)->GetRootNode()->GetSize()) -
               1;
    }
    // Six of the eight pages. The last two are left out, as pages near the end of the text may
    // well change with the notes.
    std::vector<const PageLayout*> GetFirstPages() {
        std::vector<const PageLayout*> pages;
        for (int index = 0; index < PAGE_COUNT - 2; ++index)
            pages.push_back(
                document.session.GetDocumentView()->GetPageFlowLayout()->GetPage(index));
        return pages;
    }

    test_support::EditedDocument document;
    std::vector<int> notes;
};

TEST_P(EndnoteEditingTest, PagesBeforeTheNoteStay) {
    std::u16string sentences;
    for (int count = 0; count < 40; ++count)
        sentences += u"nobody reads the notes behind a long text. ";
    // Notes grow over several pages, shrink again, and lose all their text at once.
    const auto type = [this](int note, int start, int end, const std::u16string& text) {
        SCOPED_TRACE(testing::Message() << "note " << note << " from " << start << " to " << end);
        const auto before = GetFirstPages();
        Replace(note, start, end, text);
        // Compares addresses, not contents: a page that was laid out anew fails even if it looks
        // the same. It has to come before FinishPages, to see what the edit alone did.
        EXPECT_EQ(GetFirstPages(), before);
        FinishPages();
        document.ExpectFreshPages();
    };
    type(notes[1], 2, 2, u"x");
    type(notes[1], 2, 2, sentences);
    type(notes[2], 2, 2, u"x\ny");
    type(notes[2], 2, 2, sentences);
    type(notes[1], 100, GetEnd(notes[1]), u"y");
    type(notes[0], 2, 2, sentences);
    // Starts at 0 and not at 2, so what a new note holds at its beginning goes too.
    type(notes[2], 0, GetEnd(notes[2]), u"new");
    type(notes[0], 2, GetEnd(notes[0]), u"z");

    // More letters may come before the pages behind the first ones are there again.
    for (const int note : notes)
        Replace(note, 1, 1, sentences);
    // Three long insertions ran with no finished layout between them, so this one call has to
    // settle them all.
    FinishPages();
    document.ExpectFreshPages();
}

INSTANTIATE_TEST_SUITE_P(Places, EndnoteEditingTest,
                         testing::Values(NoteFormat::DOCUMENT_END, NoteFormat::SECTION_END));

}  // namespace
