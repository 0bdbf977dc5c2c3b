/*
 * Runs the actions that number pages and that set options of headers and footers on a document
 * open for editing, and checks the footer text, the stories that sections refer to and where the
 * selection goes. The letterhead tests share one footer between two sections and vary what it says
 * before the number comes. The other test puts several sections on one page, where the caret's
 * section isn't the one whose footer shows. The builder fills the document before Open, and the
 * actions run after it.
 */
#include "write/ctrl/editing/pages/ApplyPageNumber.h"

#include <functional>

#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/ctrl/editing/pages/ChangeColumnProperties.h"
#include "write/ctrl/editing/pages/ChangeHeaderFooterOption.h"
#include "write/ctrl/layout/pages/HeaderFooterChoice.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/model/Story.h"
#include "write/model/nodes/SectionNode.h"

using namespace qro_write_ctrl;
using qro_write::SectionProperties;

namespace {

// An empty page field as GetText returns it: the start mark, the instruction, the separator and
// the end mark, without a result in between. addNumber below builds the same sequence.
constexpr char NUMBER[] = "\x13 PAGE \x14\x15";

class PageNumbersTest : public testing::Test {
protected:
    // The sections are the children of the body's root, in the order of the text. The result is
    // read anew at each call, so it shows the state after the last action.
    const SectionProperties& GetSection(int index) {
        const auto* body = document.session.GetDocument()->GetMainStory()->GetRootNode();
        return *static_cast<const qro_write::SectionNode*>(body->GetChildNode(index))
                    ->GetSectionProperties();
    }
    bool NumberPages(int kind = ApplyPageNumber::FOOTER) {
        return document.RunReversibly(ActionId::APPLY_PAGE_NUMBER, kind, -1, 2, true, 0);
    }
    // Replaces the focus range, in whichever story it lies. After NumberPages that is the footer,
    // not the body.
    void Type(const std::u16string& text) {
        const Range focus = *document.session.GetSelection().GetFocusRange();
        document.Run(ActionId::REPLACE_TEXT, focus.start, focus.end, text,
                     static_cast<int>(text.size()), 0, false, true);
    }
    // Lays the document out first, so that the page reflects the edits before the call. "none"
    // stands both for a page that doesn't exist and for one without a footer.
    std::string GetFooterOfPage(int index) {
        document.Run(ActionId::LAYOUT, false, 0);
        const PageLayout* page =
            document.session.GetDocumentView()->GetPageFlowLayout()->GetPage(index);
        return page && page->GetFooterInfo() ? document.GetText(page->GetFooterInfo()->GetStoryId())
                                             : "none";
    }

    test_support::EditedDocument document;
};

// One case: `write` adds content to the footer behind its first paragraph "address", and
// `expected` is the whole text of the footer once it is numbered.
struct Letterhead {
    const char* name;
    std::function<void(test_support::DocumentBuilder&)> write;
    std::string expected;
};

// GoogleTest finds this by its name and prints the case with it, instead of the bytes of the
// struct.
void PrintTo(const Letterhead& test, std::ostream* out) {
    *out << test.name;
}

class LetterheadTest : public PageNumbersTest, public testing::WithParamInterface<Letterhead> {};

void addNumber(test_support::DocumentBuilder& builder, std::u16string_view before) {
    builder.BeginParagraph();
    builder.AddText(before);
    builder.BeginField();
    builder.AddText(u" PAGE ");
    builder.SeparateField();
    builder.EndField();
    builder.EndParagraph();
}

TEST_P(LetterheadTest, KeepsWhatItSays) {
    const Letterhead& test = GetParam();
    const qro_write::Story& footer = document.builder.AddStory(qro_text::NODE_FOOTER, u"address");
    SectionProperties page;
    page.SetDefaultFooter(footer.GetId());
    document.builder.SetSectionProperties(page);
    document.builder.AddParagraph(u"first");
    document.builder.BeginSection(page);
    document.builder.AddParagraph(u"second");
    document.builder.BeginStory(footer);
    test.write(document.builder);
    document.builder.EndStory();
    document.Open();
    document.Select(0, 8);  // both sections show it
    EXPECT_TRUE(NumberPages());
    // Two sections are selected, but they share the footer, so it gets one number and both must
    // still refer to it.
    EXPECT_EQ(document.GetText(footer.GetId()), test.expected);
    EXPECT_EQ(GetSection(0).GetDefaultFooter(), footer.GetId());
    EXPECT_EQ(GetSection(1).GetDefaultFooter(), footer.GetId());
    EXPECT_TRUE(IsInHeaderFooter(document.session));
    // A second tap adds nothing.
    EXPECT_TRUE(NumberPages());
    EXPECT_EQ(document.GetText(footer.GetId()), test.expected);
}

// The number gets a paragraph at the end, and an empty last paragraph is used for it. An old
// number that stands alone moves there, so "address, number, bank" becomes "address, bank,
// number". One with words before it, like "Page ", stays and no second one is added. Drawings,
// which the text shows as \x01, and tables are kept.
const Letterhead LETTERHEADS[] = {
    {"words", [](auto&) {}, std::string("address\n") + NUMBER + "\n"},
    {"emptyEnd", [](auto& builder) { builder.AddParagraph(u""); },
     std::string("address\n") + NUMBER + "\n"},
    {"oldNumber",
     [](auto& builder) {
         addNumber(builder, u" ");
         builder.AddParagraph(u"bank");
     },
     std::string("address\nbank\n") + NUMBER + "\n"},
    {"numberAmongWords", [](auto& builder) { addNumber(builder, u"Page "); },
     std::string("address\nPage ") + NUMBER + "\n"},
    {"logo",
     [](auto& builder) {
         builder.BeginParagraph();
         builder.AddShape(500, 500);
         builder.EndParagraph();
     },
     std::string("address\n\x01\n") + NUMBER + "\n"},
    {"table",
     [](auto& builder) {
         builder.BeginTable(-1, {2000});
         builder.BeginRow();
         builder.AddCell(u"bank");
         builder.EndRow();
         builder.EndTable();
         builder.AddParagraph(u"");
     },
     std::string("address\nbank\n\n") + NUMBER + "\n"},
};

// The names become part of the test names, so they have to be unique and made of letters and
// digits.
INSTANTIATE_TEST_SUITE_P(PageNumbersTest, LetterheadTest, testing::ValuesIn(LETTERHEADS),
                         [](const auto& info) { return info.param.name; });

// A page shows the header and footer of the section that it begins with.
TEST_F(PageNumbersTest, StandOnThePageOfTheCaretBelowColumns) {
    document.builder.SetSectionProperties({});
    document.builder.AddParagraph(u"Title");
    document.builder.AddParagraph(u"some news in columns");
    document.builder.AddParagraph(u"Last words");
    document.Open();
    // "Title" and its mark take the positions 0 to 5, and the next paragraph has 20 letters and a
    // mark, so 6 to 27 is exactly that paragraph. Setting it in columns splits the text into three
    // sections.
    document.Select(6, 27);
    ASSERT_TRUE(document.Run(ActionId::CHANGE_COLUMN_PROPERTIES, int{ColumnsType::TWO}, false,
                             int{ChangeColumnProperties::SELECTED_TEXT}, false));
    document.Run(ActionId::LAYOUT, false, 0);
    const int end =
        static_cast<int>(document.session.GetDocument()->GetMainStory()->GetRootNode()->GetSize());
    document.Select(end - 3, end - 3);
    // The caret is in the third section, but the page begins with the first, so it's the first
    // that must get the footer.
    document.session.GetSelection().SetAdjacentPageIndex(0);
    EXPECT_TRUE(NumberPages());
    // The text lands before the number, which shows where the action has left the caret.
    Type(u"School ");
    EXPECT_EQ(GetFooterOfPage(0), std::string("School ") + NUMBER + "\n");
    // The next page, which begins with the last words, will show the same.
    EXPECT_EQ(
        findHeaderFooter(*document.session.GetDocument(), 2, &SectionProperties::GetDefaultFooter),
        GetSection(0).GetDefaultFooter());

    // The caret goes back to the body, since numbering has moved it into the footer.
    document.Select(end - 3, end - 3);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_HEADER_FOOTER_OPTION,
                                       int{ChangeHeaderFooterOption::FIRST_PAGE}, true));
    EXPECT_TRUE(GetSection(0).GetTitlePage());
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->storyId,
              GetSection(0).GetFirstHeader());
    // The first page now has a footer of its own, which is still empty, in place of the one with
    // the number.
    EXPECT_EQ(GetFooterOfPage(0), "\n");
}

}  // namespace
