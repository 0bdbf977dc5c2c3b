/*
 * Runs page and section actions on an open document and checks the section properties, stories,
 * selection and layout that come out. Most tests share a document of two sections: they select
 * characters, run an action and read the model again through GetSection. The selection decides
 * which sections many of the actions change, so its offsets matter. Where a test reads a
 * PageLayout, it runs the LAYOUT action first, since an action on the model alone does not promise
 * new pages.
 */
#include "write/ctrl/editing/pages/PageActions.h"

#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/ctrl/editing/pages/ApplyPageNumber.h"
#include "write/ctrl/editing/pages/ChangeColumnProperties.h"
#include "write/ctrl/editing/pages/ChangeHeaderFooterOption.h"
#include "write/ctrl/editing/pages/ChangePageBorder.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/session/Relayout.h"
#include "write/model/Story.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"

using namespace qro_write_ctrl;
using qro_write::SectionProperties;

namespace {

class PageActionsTest : public testing::Test {
protected:
    // Two sections of a paragraph each, with a break of one character between them.
    PageActionsTest() {
        // "first section" and its mark take offsets 0 to 13 and the break 14, so the second
        // section starts at 15. Select(2, 2) is in the first, Select(17, 17) in the second, and
        // Select(2, 16) covers parts of both.
        SectionProperties page;
        page.SetPageWidth(10000);
        page.SetPageHeight(15000);
        document.builder.SetSectionProperties(page);
        document.builder.AddParagraph(u"first section");
        document.builder.BeginSection(page);
        document.builder.AddParagraph(u"second section");
        document.Open();
    }

    // Looks the section up at each call, because an action may split sections or give them new
    // properties. Do not keep the reference across an action. The index has to be below
    // GetSectionCount().
    const SectionProperties& GetSection(int index) {
        const auto* body = document.session.GetDocument()->GetMainStory()->GetRootNode();
        return *static_cast<const qro_write::SectionNode*>(body->GetChildNode(index))
                    ->GetSectionProperties();
    }
    int GetSectionCount() {
        return document.session.GetDocument()->GetMainStory()->GetRootNode()->GetChildCount();
    }

    test_support::EditedDocument document;
};

TEST_F(PageActionsTest, ChangeThePagesOfTheSelectedSections) {
    document.Select(2, 2);
    // Turns the page of 10000 by 15000, so its width becomes 15000. The caret is in the first
    // section, and the second keeps its page.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PAGE_ORIENTATION, false));
    EXPECT_EQ(GetSection(0).GetPageWidth(), 15000);
    EXPECT_EQ(GetSection(1).GetPageWidth(), 10000);
    // The section is still turned, so the longer side becomes the width.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PAGE_SIZE, 12240.0f, 15840.0f));
    EXPECT_EQ(GetSection(0).GetPageWidth(), 15840);

    document.Select(2, 20);
    // The second number is the left margin and the fourth the right one. A negative margin becomes
    // 0.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PAGE_MARGIN, 1000.0f, -5.0f, 1000.0f,
                                       700.0f, 300.0f, 300.0f, 0.0f));
    EXPECT_EQ(GetSection(0).GetLeftMargin(), 0);
    EXPECT_EQ(GetSection(1).GetRightMargin(), 700);
    // Text keeps some room whatever the host says.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PAGE_INFO, 9000.0f, 9000.0f, true, 1.0f,
                                       8000.0f, 1.0f, 8000.0f, 1.0f, 1.0f, 0.0f, true));
    // Margins of 8000 on both sides would need 16000 of a page that is 9000 wide, so they have to
    // be cut down.
    EXPECT_LT(GetSection(1).GetLeftMargin() + GetSection(1).GetRightMargin(), 9000);
    // The place of the gutter belongs to the document, not to a section.
    EXPECT_TRUE(document.session.GetDocument()->GetDocProperties().GetGutterAtTop());
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_TEXT_FLOW, 1));
    EXPECT_EQ(GetSection(1).GetTextDirection(), 1);
}

TEST_F(PageActionsTest, DrawALineAroundPages) {
    document.Select(20, 20);
    // The caret is in the second section, but the first gets the border too. Both then have the
    // same index, and -1 stands for no border.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PAGE_BORDER,
                                       int{ChangePageBorder::ALL_SECTIONS}, 0, 0, 0,
                                       int{ChangePageBorder::BOX}, 1, 10.0f, 0xFF0000));
    EXPECT_GE(GetSection(0).GetPageBorder(), 0);
    EXPECT_EQ(GetSection(0).GetPageBorder(), GetSection(1).GetPageBorder());
    // Takes the border away where the caret is. The first section has to keep its own.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PAGE_BORDER,
                                       int{ChangePageBorder::SELECTED_SECTIONS}, 0, 0, 0, 0, 0,
                                       0.0f, 0));
    EXPECT_GE(GetSection(0).GetPageBorder(), 0);
    EXPECT_EQ(GetSection(1).GetPageBorder(), -1);
}

TEST_F(PageActionsTest, GiveSomePagesTheirOwnHeaders) {
    document.Select(2, 2);
    // Makes a header and a footer for the first page at once and moves the caret into the header,
    // where the text typed below arrives.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_HEADER_FOOTER_OPTION,
                                       int{ChangeHeaderFooterOption::FIRST_PAGE}, true));
    EXPECT_TRUE(GetSection(0).GetTitlePage());
    EXPECT_GE(GetSection(0).GetFirstFooter(), 0);
    EXPECT_FALSE(GetSection(1).GetTitlePage());
    EXPECT_TRUE(IsInHeaderFooter(document.session));
    EXPECT_TRUE(
        document.Run(ActionId::REPLACE_TEXT, 0, 0, std::u16string(u"title"), 5, 0, false, true));
    EXPECT_EQ(document.GetText(GetSection(0).GetFirstHeader()), "title\n");

    // Turning the option off again must keep the story, so that its text is not lost.
    const int story = GetSection(0).GetFirstHeader();
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_HEADER_FOOTER_OPTION,
                                       int{ChangeHeaderFooterOption::EVEN_PAGES}, true));
    EXPECT_TRUE(document.session.GetDocument()->GetDocProperties().GetEvenAndOddHeaders());
    document.Select(2, 2);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_HEADER_FOOTER_OPTION,
                                       int{ChangeHeaderFooterOption::FIRST_PAGE}, false));
    EXPECT_EQ(GetSection(0).GetFirstHeader(), story);
}

TEST_F(PageActionsTest, EnterTheHeaderAndComeBackToThePage) {
    const auto enable = [&](bool enter, bool header) {
        return document.Run(ActionId::ENABLE_HEADER_FOOTER, enter, header);
    };
    const WriteSelection& selection = document.session.GetSelection();
    document.Select(2, 2);
    EXPECT_FALSE(enable(true, true));  // there is none
    EXPECT_FALSE(enable(false, true));
    document.Select(2, 16);  // both sections
    // Gives both sections a header, without which there is nothing to enter.
    EXPECT_TRUE(
        document.Run(ActionId::APPLY_PAGE_NUMBER, int{ApplyPageNumber::HEADER}, -1, 2, true, 45));
    document.Run(ActionId::LAYOUT, false, 0);
    document.Select(17, 17);
    // Page 1 is that of the second section. Entering the header keeps this index, and leaving puts
    // the caret at the start of that page.
    document.session.GetSelection().SetAdjacentPageIndex(1);
    // The caret is in the body, so there is no header to leave.
    EXPECT_FALSE(enable(false, true));
    ASSERT_TRUE(enable(true, true));
    EXPECT_TRUE(IsInHeaderFooter(document.session));
    EXPECT_TRUE(selection.GetHeaderFooterEditing());
    EXPECT_EQ(selection.GetAdjacentPageIndex(), 1);
    const qro_write::Story& header =
        *document.session.GetDocument()->GetStory(selection.GetFocusRange()->storyId);
    // The caret goes to the end of the header, in front of its last paragraph mark, hence the - 1.
    EXPECT_EQ(selection.GetFocusRange()->start,
              static_cast<int>(header.GetRootNode()->GetSize()) - 1);
    EXPECT_TRUE(enable(false, true));
    EXPECT_FALSE(selection.GetHeaderFooterEditing());
    const PageLayout& page = *document.session.GetDocumentView()->GetPageFlowLayout()->GetPage(1);
    EXPECT_EQ(selection.GetFocusRange()->start, page.GetPos());
}

TEST_F(PageActionsTest, NumberThePagesThatTheUserSees) {
    const auto apply = [&](int kind, bool show) {
        return document.RunReversibly(ActionId::APPLY_PAGE_NUMBER, kind, -1, 2, show, 45);
    };
    document.Select(2, 16);  // both sections
    EXPECT_TRUE(apply(ApplyPageNumber::HEADER, true));
    const int first = GetSection(0).GetDefaultHeader();
    const int second = GetSection(1).GetDefaultHeader();
    // Each section gets a story of its own, so the number can later be taken out of one without
    // changing the other.
    EXPECT_NE(first, second);
    // The header holds a field: \x13 begins it, \x14 separates the instruction from the result,
    // and \x15 ends it. The result is empty in the model; the number itself shows up in the
    // layout.
    EXPECT_EQ(document.GetText(first), "\x13 PAGE  \\* roman \x14\x15\n");
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->storyId, second);
    EXPECT_NE(document.Describe().find("ii"), std::string::npos);

    // The second page is an even one, and has a header of its own.
    document.Select(2, 2);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_HEADER_FOOTER_OPTION,
                                       int{ChangeHeaderFooterOption::EVEN_PAGES}, true));
    document.Select(17, 17);
    EXPECT_TRUE(apply(ApplyPageNumber::FOOTER, true));
    // The number goes to the footer that this page shows, the even one, and no default footer is
    // made beside it.
    EXPECT_GE(GetSection(1).GetEvenFooter(), 0);
    EXPECT_LT(GetSection(1).GetDefaultFooter(), 0);

    document.Select(2, 2);
    // Removing goes by the selection as well: the first header loses its field and keeps an empty
    // paragraph, the second stays as it is.
    EXPECT_TRUE(apply(ApplyPageNumber::HEADER, false));
    EXPECT_EQ(document.GetText(first), "\n");
    EXPECT_NE(document.GetText(second), "\n");
}

TEST(ApplyPageNumberTest, LeavesFirstPagesAsTheyAre) {
    test_support::EditedDocument document;
    const int empty = document.builder.AddStory(qro_text::NODE_HEADER, u"").GetId();
    const int letterhead = document.builder.AddStory(qro_text::NODE_HEADER, u"company").GetId();
    // The entries become the sections of one document, in this order, so the third, without a
    // first header of its own, follows one with a letterhead.
    const struct {
        bool hasFirstPage;
        int header;
    } sections[] = {
        {true, empty},  // a cover that is kept clean
        {true, letterhead},
        {true, -1},  // that of the section before
        {false, letterhead},
    };
    for (const auto& section : sections) {
        SectionProperties properties;
        properties.SetTitlePage(section.hasFirstPage);
        properties.SetFirstHeader(section.header);
        // The document already has its first section, so only later ones are begun. The addresses
        // can be compared because the loop goes over references.
        if (&section == sections)
            document.builder.SetSectionProperties(properties);
        else
            document.builder.BeginSection(properties);
        document.builder.AddParagraph(u"text");
    }
    document.Open();
    const auto& body = *document.session.GetDocument()->GetMainStory()->GetRootNode();
    // The second round runs on the document as the first has left it.
    for (const int slot : {ApplyPageNumber::DEFAULT, ApplyPageNumber::OF_CURRENT_PAGE}) {
        document.Select(0, static_cast<int>(body.GetSize()));
        EXPECT_TRUE(document.RunReversibly(ActionId::APPLY_PAGE_NUMBER,
                                           int{ApplyPageNumber::FOOTER}, slot, 2, true, 0));
        for (int index = 0; index < body.GetChildCount(); ++index) {
            const auto& section =
                static_cast<const qro_write::SectionNode&>(*body.GetChildNode(index));
            // Numbers in the footers must not turn a first page off, nor may the unused letterhead
            // of the last section turn one on.
            EXPECT_EQ(section.GetSectionProperties()->GetTitlePage(), sections[index].hasFirstPage)
                << index;
        }
    }
}

// A section whose header only fills the place shows the one before it, as its file will.
TEST_F(PageActionsTest, NumbersGoOnInSectionsWithoutAHeader) {
    qro_write::Document& model = *document.session.GetDocument();
    addDummyHeaderFooterIfNeeded(document.session);
    const int placeholder = GetSection(0).GetDefaultHeader();
    auto& second =
        static_cast<qro_write::SectionNode&>(*model.GetMainStory()->GetRootNode()->GetChildNode(1));
    // GetSection gives a const reference, so the change is made in a copy, which the node then
    // gets as a new object.
    SectionProperties properties = GetSection(1);
    properties.SetDefaultHeader(placeholder);
    second.SetSectionProperties(new SectionProperties(properties));
    document.Select(2, 2);
    EXPECT_TRUE(document.RunReversibly(ActionId::APPLY_PAGE_NUMBER, int{ApplyPageNumber::HEADER},
                                       -1, 2, true, 45));
    // The model keeps the placeholder in the second section. It is the layout that goes back to
    // the header before it, as page 1 shows below.
    EXPECT_EQ(GetSection(1).GetDefaultHeader(), placeholder);
    document.Run(ActionId::LAYOUT, false, 0);
    const PageLayout& page = *document.session.GetDocumentView()->GetPageFlowLayout()->GetPage(1);
    EXPECT_EQ(page.GetHeaderInfo()->GetStoryId(), GetSection(0).GetDefaultHeader());
}

TEST_F(PageActionsTest, FitUnequalColumnsToTheirPages) {
    const auto change = [&](unsigned int action, auto... values) {
        return document.RunReversibly(action, values...);
    };
    // Returns a copy of the column, not a reference into the section.
    const auto getColumn = [&](int section, size_t column) {
        return *GetSection(section).GetCols().GetCol(column);
    };
    // The columns fill the lines with the gap between them, one twice as wide as the other.
    const auto expectLines = [&](int section, int length) {
        // LEFT makes the first column of section 0 the narrow one, RIGHT the second column of
        // section 1.
        const int narrow = getColumn(section, section == 0 ? 0 : 1).GetWidth();
        const int wide = getColumn(section, section == 0 ? 1 : 0).GetWidth();
        EXPECT_FALSE(GetSection(section).GetCols().GetEqualWidth());
        EXPECT_EQ(getColumn(section, 0).GetSpaceAfter(), qro_write::Cols::DEFAULT_SPACE);
        EXPECT_EQ(narrow + wide + qro_write::Cols::DEFAULT_SPACE, length);
        // Accepts ratios from 2.0 to 2.4, so the proportion has to survive each new page width,
        // not just the sum.
        EXPECT_NEAR(static_cast<double>(wide) / narrow, 2.2, 0.2);
    };
    document.Select(2, 2);
    ASSERT_TRUE(change(ActionId::CHANGE_COLUMNS, int{ColumnsType::LEFT}));
    document.Select(20, 20);
    ASSERT_TRUE(change(ActionId::CHANGE_COLUMNS, int{ColumnsType::RIGHT}));
    // With margins of 1701 on both sides, 6598 of the 10000 remain for the columns.
    expectLines(1, 10000 - 2 * 1701);

    document.Select(2, 20);
    // The margins and the gutter of 500 leave 3740 of the 10000. Both sections are selected, so
    // the columns of both are fitted.
    ASSERT_TRUE(change(ActionId::CHANGE_PAGE_MARGIN, 1000.0f, 2880.0f, 1000.0f, 2880.0f, 300.0f,
                       300.0f, 500.0f));
    expectLines(0, 10000 - 2 * 2880 - 500);
    expectLines(1, 10000 - 2 * 2880 - 500);
    // Turned, the page is 15000 wide, which gives lines of 8740.
    ASSERT_TRUE(change(ActionId::CHANGE_PAGE_ORIENTATION, false));
    expectLines(0, 15000 - 2 * 2880 - 500);
    // The pages are still turned, so 11906 becomes the width and the lines are 5646 long.
    ASSERT_TRUE(change(ActionId::CHANGE_PAGE_SIZE, 8391.0f, 11906.0f));
    expectLines(1, 11906 - 2 * 2880 - 500);

    // All at once. The page that is narrower for a moment leaves no trace.
    document.Select(2, 2);
    ASSERT_TRUE(change(ActionId::CHANGE_PAGE_INFO, 20000.0f, 10000.0f, true, 1000.0f, 1000.0f,
                       1000.0f, 1000.0f, 300.0f, 300.0f, 500.0f, false));
    // The first section now has lines of 17500. The second is not selected and keeps its 5646.
    expectLines(0, 20000 - 2 * 1000 - 500);
    expectLines(1, 11906 - 2 * 2880 - 500);
    // The gutter moves in all sections.
    ASSERT_TRUE(change(ActionId::CHANGE_PAGE_INFO, 20000.0f, 10000.0f, true, 1000.0f, 1000.0f,
                       1000.0f, 1000.0f, 300.0f, 300.0f, 500.0f, true));
    // A gutter at the top takes no width, so the lines gain 500 and reach 18000 and 6146. The
    // setting holds for the document, so columns in sections that are not selected have to be
    // fitted again too.
    expectLines(0, 20000 - 2 * 1000);
    expectLines(1, 11906 - 2 * 2880);
}

TEST_F(PageActionsTest, GiveAPartOfTheTextColumns) {
    const int two = ColumnsType::TWO;
    const auto change = [&](int extent) {
        return document.RunReversibly(ActionId::CHANGE_COLUMN_PROPERTIES, two, true, extent, false);
    };
    // The selection lies inside a paragraph, so the first section falls into three: before, within
    // and behind it. With the second section that makes 4.
    document.Select(2, 6);
    EXPECT_TRUE(change(ChangeColumnProperties::SELECTED_TEXT));
    ASSERT_EQ(GetSectionCount(), 4);
    EXPECT_EQ(GetSection(0).GetCols().GetCount(), 1);
    EXPECT_EQ(GetSection(1).GetCols().GetCount(), 2);
    EXPECT_TRUE(GetSection(1).GetCols().GetSeparator());
    EXPECT_EQ(GetSection(2).GetCols().GetCount(), 1);
    // The text behind the columns has to go on without a new page.
    EXPECT_EQ(GetSection(2).GetSectionType(), SectionProperties::CONTINUOUS);

    // A caret selects no text, so SELECTED_TEXT fails and changes nothing. FROM_HERE_ON splits the
    // last section at the caret instead, which makes 5.
    document.Select(25, 25);
    EXPECT_FALSE(change(ChangeColumnProperties::SELECTED_TEXT));
    EXPECT_TRUE(change(ChangeColumnProperties::FROM_HERE_ON));
    ASSERT_EQ(GetSectionCount(), 5);
    EXPECT_EQ(GetSection(3).GetCols().GetCount(), 1);
    EXPECT_EQ(GetSection(4).GetCols().GetCount(), 2);
    // The caret is in the last section, yet the first one has to change too.
    EXPECT_TRUE(change(ChangeColumnProperties::DOCUMENT));
    EXPECT_EQ(GetSection(0).GetCols().GetCount(), 2);
}

// It would have a number, if the others have.
TEST(ChangeColumnPropertiesTest, LeavesNoEmptyParagraph) {
    // The paragraphs start at 0, 4 and 8, each with 3 letters and a mark. Offset 7 is in front of
    // the mark of "two" and 8 behind it, and both have to give the same sections.
    constexpr struct {
        int extent;
        int start;
        int end;
        int sectionCount;
    } CASES[] = {
        {ChangeColumnProperties::SELECTED_TEXT, 4, 7, 3},  // without the mark
        {ChangeColumnProperties::SELECTED_TEXT, 4, 8, 3},  // with it
        {ChangeColumnProperties::FROM_HERE_ON, 7, 7, 2},
        {ChangeColumnProperties::FROM_HERE_ON, 8, 8, 2},
    };
    for (const auto& test : CASES) {
        SCOPED_TRACE(testing::Message() << test.extent << " up to " << test.end);
        test_support::EditedDocument document;
        document.builder.SetSectionProperties({});
        for (const char16_t* text : {u"one", u"two", u"end"})
            document.builder.AddParagraph(text);
        document.Open();
        document.Select(test.start, test.end);
        const auto& body = *document.session.GetDocument()->GetMainStory()->GetRootNode();
        // The size must not grow. A split in front of the mark at 7 would leave that mark behind
        // as an empty paragraph.
        const size_t size = body.GetSize();
        // The second time, the sections are there.
        for (const int columns : {ColumnsType::TWO, ColumnsType::THREE}) {
            EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_COLUMN_PROPERTIES, columns, false,
                                               test.extent, false));
            EXPECT_EQ(body.GetSize(), size);
            ASSERT_EQ(body.GetChildCount(), test.sectionCount);
            // Child 1 has the columns in each case: it is "two" between two other sections, or
            // "end" as the second of two.
            const auto& section = static_cast<const qro_write::SectionNode&>(*body.GetChildNode(1));
            EXPECT_EQ(section.GetStart(),
                      test.extent == ChangeColumnProperties::SELECTED_TEXT ? 4 : 8);
            EXPECT_EQ(section.GetSectionProperties()->GetCols().GetCount(), columns);
        }
    }
}

}  // namespace
