/*
 * Inserts breaks through the INSERT_BREAK action and checks the node, caret, section and bookmark
 * that result. Each test fills the builder, opens the document, sets the selection and then runs
 * the action, which works from that selection. The first test shares one document among its cases,
 * so each break is undone before the next.
 */
#include "write/ctrl/editing/text/InsertBreak.h"

#include <algorithm>

#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/nodes/SectionNode.h"

using namespace qro_write_ctrl;
using qro_write::SectionNode;
using qro_write::SectionProperties;

namespace {

// Some pages, so that those before the break stay.
TEST(InsertBreakTest, BreaksBehindTheSelection) {
    test_support::EditedDocument document;
    SectionProperties section;
    section.SetPageWidth(9000);
    document.builder.SetSectionProperties(section);
    for (int page = 0; page < 3; ++page)
        document.builder.AddParagraph(std::u16string(3000, u'x'));
    document.Open();
    const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
    // In the third paragraph: each takes 3000 letters and its end, so the third starts at 6002 and
    // 998 of its letters stand before the break.
    const int middle = 7000;
    const struct {
        int kind;
        bool markBefore;
        // How far the caret moves: behind a page break it is at 7002, with markBefore at 7003.
        int length;
        int breakType;
        // Type of the section behind the break. Page and column breaks leave NEXT_PAGE there as
        // well, so breakType has to tell whether a new section began.
        int sectionType;
    } cases[] = {
        {BREAK_SPEC::PAGE, false, 2, qro_text::NODE_PAGE_BREAK, SectionProperties::NEXT_PAGE},
        {BREAK_SPEC::PAGE, true, 3, qro_text::NODE_PARAGRAPH_BREAK, SectionProperties::NEXT_PAGE},
        {BREAK_SPEC::COLUMN, false, 1, qro_text::NODE_COLUMN_BREAK, SectionProperties::NEXT_PAGE},
        {BREAK_SPEC::NEXT_PAGE_SECTION, false, 1, qro_text::NODE_SECTION_BREAK,
         SectionProperties::NEXT_PAGE},
        {BREAK_SPEC::SAME_PAGE_SECTION, false, 1, qro_text::NODE_SECTION_BREAK,
         SectionProperties::CONTINUOUS},
        {BREAK_SPEC::ODD_PAGE_SECTION, false, 1, qro_text::NODE_SECTION_BREAK,
         SectionProperties::ODD_PAGE},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << test.kind << " " << test.markBefore);
        // The break belongs at 7000, behind the five selected letters. Had it replaced them, it
        // would stand at 6995.
        document.Select(middle - 5, middle);
        EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_BREAK, test.kind, test.markBefore));
        EXPECT_EQ(GetNode(body, qro_text::NODE_NONE, middle, true)->GetNodeType(), test.breakType);
        EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, middle + test.length);
        const auto& behind = static_cast<const SectionNode&>(
            *GetNode(body, qro_text::NODE_SECTION, middle + test.length, true));
        EXPECT_EQ(behind.GetSectionProperties()->GetSectionType(), test.sectionType);
        EXPECT_EQ(behind.GetSectionProperties()->GetPageWidth(), 9000);
        // One undo has to take the whole break away, as the next case counts from 7000 in the same
        // text.
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    }
}

// Tables of contents look for the page there.
TEST(InsertBreakTest, BookmarksGoOnWithTheirHeading) {
    constexpr int TYPED = -1;
    for (const int kind : {int{BREAK_SPEC::PAGE}, int{BREAK_SPEC::COLUMN},
                           int{BREAK_SPEC::NEXT_PAGE_SECTION}, TYPED}) {
        test_support::EditedDocument document;
        document.builder.SetSectionProperties(SectionProperties());
        document.builder.AddParagraph(u"before");
        document.builder.AddParagraph(u"Heading");
        // "before" and its end take 0 to 6, the heading 7 to 13. The caret is set right at the
        // start of the bookmark, where new text could fall on either side.
        document.builder.AddBookmark(u"_Toc1", 7, 14);
        document.Open();
        document.Select(7, 7);
        EXPECT_TRUE(kind == TYPED ? document.RunReversibly(ActionId::REPLACE_TEXT, 7, 7,
                                                           std::u16string(u"\n"), 1, 0, false, true)
                                  : document.RunReversibly(ActionId::INSERT_BREAK, kind, false));
        const qro_write::Bookmark* bookmark =
            document.session.GetDocument()->GetMainStory()->GetBookmarkManager()->Find(u"_Toc1");
        ASSERT_TRUE(bookmark);
        // Looked up in the text, as the kinds of breaks differ in length.
        EXPECT_EQ(static_cast<size_t>(bookmark->GetRange().GetStart()),
                  document.GetText().find("Heading"));
    }
}

// Pages belong to the body.
TEST(InsertBreakTest, HeadersHaveNoSections) {
    test_support::EditedDocument document;
    document.builder.SetSectionProperties(SectionProperties());
    document.builder.AddParagraph(u"body");
    const qro_write::Story& header = document.builder.AddStory(qro_text::NODE_HEADER, u"Draft");
    document.Open();
    document.Select(2, 2, header.GetId());
    for (const int kind : {BREAK_SPEC::NEXT_PAGE_SECTION, BREAK_SPEC::ODD_PAGE_SECTION})
        EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_BREAK, kind, false));
}

}  // namespace
