/*
 * Checks that paragraphs laid out once are used again after an edit, and that the pages still come
 * out right. The fixture types through REPLACE_TEXT, finishes the pages with LAYOUT and collects
 * the paragraph layouts by address, so that two collections show what was kept. One test counts
 * them in a plain document; the other makes random edits in a mixed one and leaves the check of
 * the pages to ExpectFreshPages.
 */
#include "write/ctrl/layout/pages/KeptParagraphs.h"

#include <gtest/gtest.h>

#include <random>
#include <set>
#include <string>

#include "base/environment/SpareMemory.h"
#include "support/EditedDocument.h"
#include "support/SmallPage.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/model/Story.h"
#include "write/model/formats/ShapePosition.h"

using namespace qro_write_ctrl;
using qro_text::ParagraphFormat;

namespace {

const std::u16string SENTENCE =
    u"the quick brown fox jumps over the lazy dog while nobody watches ";

class KeptParagraphsTest : public testing::Test {
protected:
    // Replaces as many letters as deleted says; with 0 it inserts. The selection is set to the
    // same stretch that the action gets.
    void Type(int position, const std::u16string& text, int deleted = 0) {
        document.Select(position, position + deleted);
        EXPECT_TRUE(document.Run(ActionId::REPLACE_TEXT, position, position + deleted, text,
                                 static_cast<int>(text.size()), 0, false, true));
    }
    // Belongs between typing and FindParagraphs, so that the pages read there are those after the
    // edit.
    void FinishPages() { EXPECT_TRUE(document.Run(ActionId::LAYOUT, false, 0)); }

    // Goes through the pages until GetPage finds none. It looks at the first column of the last
    // section of a page, which is enough for a document with one section and one column.
    std::set<const qro_ctrl::AbstractLayout*> FindParagraphs() {
        std::set<const qro_ctrl::AbstractLayout*> paragraphs;
        const PageFlowLayout& pages = *document.session.GetDocumentView()->GetPageFlowLayout();
        for (int index = 0; const PageLayout* page = pages.GetPage(index); ++index) {
            const ColumnLayout& column = *page->GetLastSectionLayout()->GetColumn(0);
            for (int child = 0; child < column.GetChildCount(); ++child)
                paragraphs.insert(column.GetChild(child));
        }
        return paragraphs;
    }
    // How many are the same as before.
    int CountKept(const std::set<const qro_ctrl::AbstractLayout*>& before) {
        int count = 0;
        // Addresses are compared and not followed, as a layout from before the edit may be gone by
        // now. A set counts 0 or 1 for each.
        for (const qro_ctrl::AbstractLayout* paragraph : FindParagraphs())
            count += static_cast<int>(before.count(paragraph));
        return count;
    }

    test_support::EditedDocument document;
};

TEST_F(KeptParagraphsTest, TypingMeasuresNoOtherParagraphs) {
    // At least 80 of these have to be kept after each edit.
    constexpr int COUNT = 100;
    document.builder.SetSectionProperties(test_support::MakeSmallPage());
    const int lines = document.builder.Add(test_support::MakeExactLines());
    for (int index = 0; index < COUNT; ++index)
        document.builder.AddParagraph(u"a line", lines);
    document.Open();

    // Position 3 is between "a l" and "ine". The letter changes one paragraph; the line end splits
    // it and moves all that follow.
    for (const auto& text : {u"x", u"\n"}) {
        const auto before = FindParagraphs();
        Type(3, text);
        FinishPages();
        // Whether the last paragraph of a page has room is decided anew.
        EXPECT_GE(CountKept(before), COUNT * 4 / 5);
        document.ExpectFreshPages();
    }

    // When memory is short, they are the first to go.
    const auto before = FindParagraphs();
    Type(3, u"y");
    // With the thread stopped, no layout in the background comes between the two calls: the first
    // finds memory to give back, the second none.
    document.session.GetLayoutThread().Stop();
    EXPECT_TRUE(qro_base::SpareMemory::TakeBack(qro_base::SpareMemory::ALL));
    EXPECT_FALSE(qro_base::SpareMemory::TakeBack(qro_base::SpareMemory::ALL));
    document.ExpectFreshPages();
}

// Whatever stands around them, and wherever somebody types.
TEST_F(KeptParagraphsTest, PagesAreThoseOfAFreshLayout) {
    constexpr int KIND_COUNT = 12;
    auto& builder = document.builder;
    qro_write::SectionProperties page = test_support::MakeSmallPage();
    builder.SetSectionProperties(page);
    const auto add = [&](auto change) {
        ParagraphFormat format;
        change(format);
        return builder.Add(format);
    };
    // The index is the kind of paragraph. Kinds 9 to 11 have no format here but get a footnote, a
    // shape or a field below, so new entries must not shift them.
    const int formats[KIND_COUNT] = {
        -1,
        -1,
        add([](ParagraphFormat& format) {
            format.SetSpacingBefore(300);
            format.SetSpacingAfter(200);
        }),
        add([](ParagraphFormat& format) {
            format.SetContextualSpacing(true);
            format.SetSpacingAfter(200);
        }),
        add([](ParagraphFormat& format) { format.SetKeepNext(true); }),
        add([](ParagraphFormat& format) { format.SetKeepLines(true); }),
        add([](ParagraphFormat& format) { format.SetBidi(true); }),
        builder.Add(
            test_support::MakeBoxedLines(document.session.GetDocument()->GetFormatManager())),
        add([&](ParagraphFormat& format) {
            format.SetNumberingRefIndex(builder.AddNumberingRef(builder.AddList({{}, {}}), 0));
        }),
        -1,
        -1,
        -1};
    // A fixed seed gives the same document and edits in each run. The remainder is used because
    // the standard leaves the results of its distributions open. One more pick changes all that
    // follow.
    std::mt19937 random(42);
    const auto pick = [&](int count) { return static_cast<int>(random() % count); };
    qro_write::ShapePosition place;
    place.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    for (int index = 0; index < 90; ++index) {
        const int kind = pick(KIND_COUNT);
        builder.BeginParagraph(formats[kind]);
        // Starts at one of the first 20 letters of 65, so at least 46 remain.
        builder.AddText(SENTENCE.substr(static_cast<size_t>(pick(20))));
        if (kind == 9)
            builder.AddFootnote(u"a note");
        if (kind == 10 && pick(3) == 0)
            builder.AddShape(900, 700, &place);
        if (kind == 11) {
            builder.BeginField();
            builder.AddText(u" PAGE ");
            builder.SeparateField();
            builder.AddText(u"1");
            builder.EndField();
        }
        builder.AddText(SENTENCE + (pick(3) == 0 ? SENTENCE + SENTENCE : u""));
        builder.EndParagraph();
        // At 29, 59 and 89 the sections get 1, 2 and 3 columns. Being continuous, they can begin
        // in the middle of a page.
        if (index % 30 == 29) {
            page.GetCols().SetCount(1 + index / 30);
            page.SetSectionType(qro_write::SectionProperties::CONTINUOUS);
            builder.BeginSection(page);
        }
    }
    builder.AddParagraph(u"the end");
    document.Open();

    const std::u16string texts[] = {u"x", u"\n", u"more words, ", SENTENCE + SENTENCE, u"\t", u""};
    for (int edit = 0; edit < 40; ++edit) {
        SCOPED_TRACE(edit);
        const int size = static_cast<int>(
            document.session.GetDocument()->GetMainStory()->GetRootNode()->GetSize());
        if (edit % 10 == 9) {
            document.Run(ActionId::UNDO, 1, true);
        } else {
            // Ends 41 before the size, so that deleting three letters stays inside the text. The
            // size is read anew for each edit because the text grows and shrinks.
            const int position = pick(size - 40);
            document.Select(position, position);
            const std::u16string& text = texts[pick(6)];
            const int deleted = text.empty() ? 1 + pick(3) : 0;
            document.Run(ActionId::REPLACE_TEXT, position, position + deleted, text,
                         static_cast<int>(text.size()), 0, false, true);
        }
        // Several letters may come before the background lays anything out.
        if (pick(3) != 0)
            document.ExpectFreshPages();
    }
    // The last edits may have gone by without a check.
    document.ExpectFreshPages();
}

}  // namespace
