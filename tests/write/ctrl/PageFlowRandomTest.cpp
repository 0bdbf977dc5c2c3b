#include "write/ctrl/layout/PageFlowLayoutBuilder.h"

#include <random>
#include <sstream>
#include <string>

#include <gtest/gtest.h>

#include "support/TestLayout.h"
#include "write/ctrl/layout/NoteLayout.h"
#include "write/ctrl/layout/SectionLayout.h"
#include "write/model/NoteManager.h"
#include "write/model/Story.h"
#include "write/model/TableNode.h"
#include "write/model/TablePosition.h"

using namespace qro_write_ctrl;
using qro_write::SectionProperties;
using test_support::TestLayout;

namespace {

// Writes a document of everything that layout has to carry from page to page.
class RandomWriter {
public:
    RandomWriter(TestLayout& layout, unsigned int seed)
        : builder_(layout.builder), random_(seed) {}

    void Write() {
        builder_.SetSectionProperties(MakeSection());
        for (int block = 0; block < 60; ++block) {
            const int kind = Pick(20);
            if (kind == 0)
                builder_.BeginSection(MakeSection());
            else if (kind <= 3)
                WriteTable(0);
            else
                WriteParagraph(400);
        }
        WriteParagraph(10);
    }

private:
    int Pick(int count) { return static_cast<int>(random_() % static_cast<unsigned>(count)); }

    std::u16string MakeText(int length) {
        std::u16string text;
        for (int index = 0; index < length; ++index)
            text += Pick(6) == 0 ? u' ' : static_cast<char16_t>(u'a' + Pick(26));
        return text;
    }

    SectionProperties MakeSection() {
        constexpr int TYPES[] = {SectionProperties::NEXT_PAGE, SectionProperties::CONTINUOUS,
                                 SectionProperties::CONTINUOUS, SectionProperties::ODD_PAGE,
                                 SectionProperties::EVEN_PAGE, SectionProperties::NEXT_COLUMN};
        SectionProperties properties;
        properties.SetPageWidth(8000);
        properties.SetPageHeight(7000);
        properties.SetSectionType(TYPES[Pick(6)]);
        properties.GetCols().SetCount(1 + Pick(3));
        properties.SetRightToLeft(Pick(5) == 0);
        return properties;
    }

    void WriteParagraph(int maximumLength) {
        qro_text::ParagraphFormat format;
        format.SetSpacingBefore(static_cast<uint16_t>(Pick(3) * 120));
        format.SetSpacingAfter(static_cast<uint16_t>(Pick(3) * 120));
        if (Pick(25) == 0)
            format.SetPageBreakBefore(true);
        if (Pick(10) == 0)
            format.SetBidi(true);
        builder_.BeginParagraph(builder_.Add(format));
        builder_.AddText(MakeText(Pick(maximumLength)));
        if (Pick(6) == 0)
            builder_.AddFootnote(MakeText(Pick(600)));
        builder_.AddText(MakeText(Pick(maximumLength)));
        builder_.EndParagraph();
    }

    void WriteTable(int depth) {
        const int columns = 1 + Pick(3);
        qro_write::TableNode& table = builder_.BeginTable(
            -1, std::vector<float>(static_cast<size_t>(columns), 4000.0f / columns));
        if (Pick(3) == 0)
            table.SetTablePosition(new qro_write::TablePosition);
        for (int row = 1 + Pick(8); row > 0; --row) {
            builder_.BeginRow();
            for (int cell = 0; cell < columns; ++cell) {
                builder_.BeginCell();
                if (depth < 2 && Pick(10) == 0)
                    WriteTable(depth + 1);
                builder_.AddParagraph(MakeText(Pick(Pick(8) == 0 ? 900 : 60)));
                builder_.EndCell();
            }
            builder_.EndRow();
        }
        builder_.EndTable();
    }

    test_support::DocumentBuilder& builder_;
    std::mt19937 random_;
};

void describe(const qro_ctrl::AbstractLayout& layout, int depth, std::ostream& out) {
    const qro_graphics::Rect& bounds = layout.GetBounds();
    out << std::string(static_cast<size_t>(depth), ' ') << layout.GetName() << ' '
        << layout.GetPos() << '+' << layout.GetSize() << " (" << bounds.x << ", " << bounds.y
        << ", " << bounds.width << ", " << bounds.height << ")\n";
    if (!layout.HasChild())
        return;
    const auto& composite = static_cast<const qro_ctrl::CompositeLayout&>(layout);
    for (int index = 0; index < composite.GetChildCount(); ++index)
        describe(*composite.GetChild(index), depth + 1, out);
    if (layout.GetType() == qro_ctrl::LayoutType::SECTION) {
        for (const auto& notes : static_cast<const SectionLayout&>(layout).GetFootNoteLayouts())
            describe(*notes, depth + 1, out);
    }
}

std::string describe(const PageLayout& page) {
    std::ostringstream out;
    describe(page, 0, out);
    return out.str();
}

// Whatever a document holds, its text stands on its pages once and in order, and it doesn't matter
// where passes end.
TEST(PageFlowRandomTest, LaysOutTheSamePagesInOnePassAndInMany) {
    for (unsigned int seed = 0; seed < 150; ++seed) {
        SCOPED_TRACE(testing::Message() << "seed " << seed);
        TestLayout whole;
        RandomWriter(whole, seed).Write();
        ASSERT_EQ(whole.Layout(), RESULT_END);

        int position = 0;
        for (int index = 0; index < whole.GetPageCount(); ++index) {
            const PageLayout& page = whole.GetPage(index);
            if (page.HasFlag(PageLayout::BLANK))
                continue;
            ASSERT_EQ(page.GetPos(), position) << "page " << index;
            position += page.GetSize();
        }
        const auto* root = whole.session.GetDocument()->GetMainStory()->GetRootNode();
        ASSERT_EQ(position, static_cast<int>(root->GetSize()));

        TestLayout pageByPage;
        RandomWriter(pageByPage, seed).Write();
        for (int pass = 0; pass < 500 && pageByPage.Layout(1) == RESULT_STOPPED; ++pass) {
        }
        ASSERT_EQ(pageByPage.GetPageCount(), whole.GetPageCount());
        for (int index = 0; index < whole.GetPageCount(); ++index)
            ASSERT_EQ(describe(pageByPage.GetPage(index)), describe(whole.GetPage(index)));
    }
}

}  // namespace
