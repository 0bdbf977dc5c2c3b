/*
 * Lays out documents of random content and checks what has to hold for whichever content comes
 * out. Each seed is written twice: one layout runs to its end in a single pass, the other one in
 * many short passes. The first is checked for gaps in its text and for notes that are cut short;
 * then both are dumped as text, page by page, and compared. The dump and the sum over the notes
 * walk the same tree of pages, sections and note areas.
 */
#include "write/ctrl/layout/pages/PageFlowLayoutBuilder.h"

#include <sstream>
#include <string>

#include <gtest/gtest.h>

#include "support/RandomWriter.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/model/Story.h"

using namespace qro_write_ctrl;
using test_support::RandomWriter;
using test_support::TestLayout;

namespace {

void describe(const qro_ctrl::AbstractLayout& layout, int depth, std::ostream& out) {
    const qro_graphics::Rect& bounds = layout.GetBounds();
    out << std::string(static_cast<size_t>(depth), ' ') << layout.GetName() << ' '
        << layout.GetPos() << '+' << layout.GetSize() << " (" << bounds.x << ", " << bounds.y
        << ", " << bounds.width << ", " << bounds.height << ")\n";
    // Past this point the layout has children, which the cast to a composite relies on.
    if (!layout.HasChild())
        return;
    const auto& composite = static_cast<const qro_ctrl::CompositeLayout&>(layout);
    for (int index = 0; index < composite.GetChildCount(); ++index)
        describe(*composite.GetChild(index), depth + 1, out);
    // A section holds its note areas apart from its children, so the loop above doesn't reach
    // them, and a difference in them would go unnoticed.
    if (layout.GetType() == qro_ctrl::LayoutType::SECTION) {
        const auto& section = static_cast<const SectionLayout&>(layout);
        for (const auto& notes : section.GetFootNoteLayouts())
            describe(*notes, depth + 1, out);
        for (const auto& notes : section.GetEndNoteLayouts())
            describe(*notes, depth + 1, out);
    }
}

std::string describe(const PageLayout& page) {
    std::ostringstream out;
    describe(page, 0, out);
    return out.str();
}

// How much of each note the pages show.
std::map<int, int> getNoteSizes(const TestLayout& layout) {
    // Summed up by story id: a note that runs on to another page has blocks in several areas,
    // which together make its whole size.
    std::map<int, int> sizes;
    const qro_write::Document& document = *layout.session.GetDocument();
    const auto add = [&](const auto& areas) {
        for (const auto& area : areas) {
            // The first child of an area isn't counted, just the blocks behind it, whose root node
            // leads to the story of their note.
            for (int index = 1; index < area->GetChildCount(); ++index) {
                const qro_ctrl::AbstractLayout& block = *area->GetChild(index);
                const auto& root = *qro_text::NodeUtils::GetRootNode(*block.GetNode());
                sizes[document.GetStory(root)->GetId()] += block.GetSize();
            }
        }
    };
    for (int page = 0; page < layout.GetPageCount(); ++page) {
        for (int index = 0; index < layout.GetPage(page).GetChildCount(); ++index) {
            const auto& section =
                static_cast<const SectionLayout&>(*layout.GetPage(page).GetChild(index));
            add(section.GetFootNoteLayouts());
            add(section.GetEndNoteLayouts());
        }
    }
    return sizes;
}

// Whatever a document holds, its text stands on its pages once and in order, and it doesn't matter
// where passes end.
TEST(PageFlowRandomTest, LaysOutTheSamePagesInOnePassAndInMany) {
    for (const unsigned int seed : {3, 72, 249, 2387, 28197}) {
        SCOPED_TRACE(testing::Message() << "seed " << seed);
        TestLayout whole;
        RandomWriter(whole, seed).Write();
        ASSERT_EQ(whole.Layout(), RESULT_END);

        int position = 0;
        for (int index = 0; index < whole.GetPageCount(); ++index) {
            const PageLayout& page = whole.GetPage(index);
            // Blank pages stay out of the sum: the page behind one has to go on where the page
            // before it ended.
            if (page.HasFlag(PageLayout::BLANK))
                continue;
            ASSERT_EQ(page.GetPos(), position) << "page " << index;
            position += page.GetSize();
        }
        const auto* root = whole.session.GetDocument()->GetMainStory()->GetRootNode();
        ASSERT_EQ(position, static_cast<int>(root->GetSize()));
        for (const auto& [id, size] : getNoteSizes(whole)) {
            const qro_write::Story& note = *whole.session.GetDocument()->GetStory(id);
            EXPECT_EQ(size, static_cast<int>(note.GetRootNode()->GetSize())) << "note " << id;
        }
        // A note without any block has no entry in the map, so the loop above can't notice it, but
        // the number of entries does.
        EXPECT_EQ(getNoteSizes(whole).size(),
                  whole.session.GetDocument()->GetNoteManager().GetFootNotes().size() +
                      whole.session.GetDocument()->GetNoteManager().GetEndNotes().size());

        TestLayout pageByPage;
        RandomWriter(pageByPage, seed).Write();
        // The work happens in the condition. The limit ends the test even if the passes make no
        // progress.
        for (int pass = 0; pass < 5000 && pageByPage.Layout(1) == RESULT_STOPPED; ++pass) {
        }
        ASSERT_EQ(pageByPage.GetPageCount(), whole.GetPageCount());
        for (int index = 0; index < whole.GetPageCount(); ++index)
            ASSERT_EQ(describe(pageByPage.GetPage(index)), describe(whole.GetPage(index)));
    }
}

}  // namespace
