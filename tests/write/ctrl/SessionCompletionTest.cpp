/*
 * Checks what OnDocumentOpenSuccessed does to a document that has just been filled. A test adds
 * content through the builder, calls that method once, and then looks at the document and the
 * selection, so what it sets up must be in place before the call. Together the tests follow the
 * first caret, fields, bookmarks, a style and missing headers, as well as the case in which the
 * import is to stop.
 */
#include <gtest/gtest.h>

#include "common/colors/ThemeManager.h"
#include "support/DocumentBuilder.h"
#include "support/TestFonts.h"
#include "support/TestNativeInterface.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/nodes/HeaderNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace {

using qro_write_ctrl::Range;
using qro_write_ctrl::WriteDocumentSession;
using qro_write_ctrl::WriteSelection;

class SessionCompletionTest : public testing::Test {
protected:
    SessionCompletionTest() { test_support::StartTestFonts(); }

    const qro_write::SectionProperties* GetFirstSection() {
        auto* section = static_cast<qro_write::SectionNode*>(
            document.GetMainStory()->GetRootNode()->GetChildNode(0));
        return section->GetSectionProperties();
    }

    // The order of these members matters: session takes interface, document refers to what session
    // holds, and builder works on document.
    test_support::TestNativeInterface interface;
    WriteDocumentSession session{0, "", new qro_write::Document, interface};
    qro_write::Document& document = *session.GetDocument();
    test_support::DocumentBuilder builder{document};
};

TEST_F(SessionCompletionTest, MakesADocumentReadyForTheEditor) {
    // Hides the six letters of "secret", so the first place for a caret is 6, in front of "open".
    qro_text::RunFormat hidden;
    hidden.SetVanish(true);
    // This format sets sizes and says outright that its text isn't hidden. The sizes have to go
    // from the built-in Hyperlink style, but the other entry stays set, even though its value is
    // false.
    qro_text::RunFormat link;
    link.SetSize(30);
    link.SetSizeCs(30);
    link.SetVanish(false);
    qro_write::Style hyperlink(qro_write::Style::CHARACTER);
    hyperlink.SetName(u"Hyperlink");
    hyperlink.SetBuiltIn(true);
    hyperlink.SetRunFormatIndex(builder.Add(link));
    const int style = document.GetStyleManager().AddStyle(hyperlink);
    builder.BeginParagraph();
    builder.AddText(u"secret", builder.Add(hidden));
    builder.AddText(u"open");
    builder.EndParagraph();
    // _GoBack has to go while the other bookmark stays, which leaves a count of 1.
    builder.AddBookmark(u"_GoBack", 0, 2);
    builder.AddBookmark(u"kept", 0, 2);
    // The title is given in UTF-16 and read back in UTF-8, where U+00E9 becomes the two bytes C3
    // A9.
    document.GetSummaryProperties().SetTitle(u"R\u00E9sum\u00E9");
    session.OnDocumentOpenSuccessed();
    EXPECT_EQ(document.GetTitle(), "R\xC3\xA9sum\xC3\xA9");

    const WriteSelection& selection = session.GetSelection();
    EXPECT_EQ(selection.GetType(), WriteSelection::TEXT);
    EXPECT_EQ(selection.GetAdjacentPageIndex(), 0);
    ASSERT_TRUE(selection.GetFocusRange());
    EXPECT_EQ(selection.GetFocusRange()->start, 6);
    EXPECT_TRUE(selection.GetFocusRange()->IsEmpty());
    EXPECT_TRUE(document.GetThemeManager().GetTheme());
    qro_write::BookmarkManager* bookmarks = document.GetMainStory()->GetBookmarkManager();
    EXPECT_EQ(bookmarks->GetBookmarkCount(), 1);

    // Asks the style for its index again, since the changed format may have another one.
    const qro_text::RunFormat& format = *document.GetFormatManager().GetRunFormats().Get(
        document.GetStyleManager().GetStyle(style)->GetRunFormatIndex());
    EXPECT_FALSE(format.HasSize());
    EXPECT_FALSE(format.HasSizeCs());
    EXPECT_TRUE(format.HasVanish());
}

TEST_F(SessionCompletionTest, TellsFieldsApartAndPutsTheCaretIntoTheResult) {
    // The begin mark is at 0, " PAGE " at 1 to 6, the separator at 7, the result at 8 and 9, and
    // the end mark at 10. The caret therefore goes to 8.
    builder.BeginParagraph();
    builder.BeginField();
    builder.AddText(u" PAGE ");
    builder.SeparateField();
    builder.AddText(u"12");
    builder.EndField();
    builder.EndParagraph();
    session.OnDocumentOpenSuccessed();
    const auto& fields = document.GetMainStory()->GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 1u);
    EXPECT_EQ(fields[0]->GetType(), qro_write_ctrl::FieldType::PAGE);
    EXPECT_EQ(session.GetSelection().GetFocusRange()->start, fields[0]->GetSeparatorPos() + 1);

    // Inside the instruction there is no place for a caret, behind the field there is.
    const Range inside(0, 3, 3, Range::FORWARD, Range::FORWARD, -1, -1);
    EXPECT_EQ(GetValidOffset(inside, true, document), fields[0]->GetEndPos() + 1);
}

// The begin marks of the first paragraph stand at 0 and 2, its letters at 1 and 3. The missing
// ends go in before the paragraph's own mark, the inner one first, at 4 and 5. That mark is then
// at 6, so the last field begins at 7 and ends at 8.
TEST_F(SessionCompletionTest, EndsOpenFieldsWithTheirParagraph) {
    builder.BeginParagraph();
    builder.BeginField();
    builder.AddText(u"a");
    builder.BeginField();
    builder.AddText(u"b");
    builder.EndParagraph();
    builder.BeginParagraph();
    builder.BeginField();
    builder.EndParagraph();
    session.OnDocumentOpenSuccessed();
    const auto& fields = document.GetMainStory()->GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 3u);
    EXPECT_EQ(fields[1]->GetEndPos(), 4);
    EXPECT_EQ(fields[0]->GetEndPos(), 5);
    EXPECT_EQ(fields[2]->GetBeginPos(), 7);
    EXPECT_EQ(fields[2]->GetEndPos(), 8);
}

TEST_F(SessionCompletionTest, FillsTheMissingHeadersOfTheFirstSection) {
    builder.AddParagraph(u"text");
    const int own = builder.AddStory(qro_text::NODE_HEADER, u"own").GetId();
    qro_write::SectionProperties properties;
    // The section has a header for its ordinary pages, but none for its first page, and no
    // footers. Its title page calls for those of a first page, whereas the even header is left at
    // -1.
    properties.SetDefaultHeader(own);
    properties.SetTitlePage(true);
    builder.SetSectionProperties(properties);
    session.OnDocumentOpenSuccessed();

    const qro_write::SectionProperties& section = *GetFirstSection();
    EXPECT_EQ(section.GetDefaultHeader(), own);
    EXPECT_EQ(section.GetEvenHeader(), -1);
    EXPECT_GE(section.GetDefaultFooter(), 0);
    // As these are separate stories, a footer written on the cover doesn't show up on the ordinary
    // pages.
    EXPECT_NE(section.GetDefaultFooter(), section.GetFirstFooter());
    const qro_write::Story* header = document.GetStory(section.GetFirstHeader());
    ASSERT_TRUE(header);
    EXPECT_TRUE(static_cast<qro_write::HeaderNode*>(header->GetRootNode())->GetDummy());
    EXPECT_EQ(header->GetRootNode()->GetSize(), 1u);
}

TEST_F(SessionCompletionTest, DoesNothingOnceTheImportIsToStop) {
    builder.AddParagraph(u"text");
    // Filling in headers would add stories, so an unchanged count shows that this step was left
    // out.
    const size_t storyCount = document.GetStories().size();
    session.SetFilterStatus(WriteDocumentSession::FILTER_STOP_REQUESTED);
    session.OnDocumentOpenSuccessed();
    EXPECT_EQ(document.GetStories().size(), storyCount);
    EXPECT_EQ(session.GetSelection().GetFocusRange(), nullptr);
    EXPECT_FALSE(document.GetThemeManager().GetTheme());
}

}  // namespace
