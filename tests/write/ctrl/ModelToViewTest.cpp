#include "write/ctrl/layout/query/M2VParam.h"

#include <cmath>
#include <map>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "support/DrawnPage.h"
#include "support/RandomWriter.h"
#include "support/RecordingCanvas.h"
#include "write/ctrl/layout/SectionLayout.h"
#include "write/ctrl/layout/NoteLayout.h"
#include "write/model/Story.h"

namespace {

using namespace qro_write_ctrl;
using qro_graphics::Rect;
using test_support::TestLayout;

// Keeps where text is drawn: the first character of each piece.
class TextCanvas final : public RecordingCanvas {
public:
    struct Text {
        char32_t character;
        float x;
        float y;
    };

    void DrawString(const char32_t* text, int count, float x, float y, bool whole) override {
        RecordingCanvas::DrawString(text, count, x, y, whole);
        const Call& call = GetCalls().back();
        texts.push_back({*text, call.originX + x, call.originY + y});
    }

    std::vector<Text> texts;
};

struct Answer {
    int page = -1;
    Rect caret;
    Rect dot;
    bool reverse = false;
};

class ModelToViewTest : public testing::Test {
protected:
    // A pixel is a twip.
    ModelToViewTest() { qro_base::Environment::GetInstance()->SetScreenResolution(1440); }
    ~ModelToViewTest() override { qro_base::Environment::GetInstance()->SetScreenResolution(96); }

    static Answer Ask(TestLayout& layout, int storyId, int offset, bool forward = true,
                      int startPage = 0) {
        M2VParam query(layout.session, storyId, offset, forward);
        layout.session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, startPage, true);
        EXPECT_EQ(query.context.origin, qro_graphics::Point());
        if (!query.IsSuccess())
            return {};
        return {query.context.pageIndex, query.caretRect, query.dotRect, query.reverse};
    }

    // Where a character of a story stands on the pages. Header stories stand on several.
    struct Place {
        char16_t character;
        int offset;
        Answer answer;
    };
    static void FindPlaces(TestLayout& layout, const qro_write::Story& story,
                           std::vector<Place>& places) {
        std::u16string text;
        const qro_text::CompositeNode& root = *story.GetRootNode();
        uint64_t remaining = root.GetSize();
        root.FillContents(text, 0, remaining);
        for (int offset = 0; offset < static_cast<int>(text.size()); ++offset)
            places.push_back({text[offset], offset, Ask(layout, story.GetId(), offset)});
    }
};

// The place of every character is known, characters follow each other along their line, and all
// text that is drawn stands where a query says.
TEST_F(ModelToViewTest, FindsEveryCharacterWhereItIsDrawn) {
    for (const unsigned int seed : {3, 72, 249}) {
        SCOPED_TRACE(testing::Message() << "seed " << seed);
        TestLayout layout;
        test_support::RandomWriter(layout, seed).Write();
        ASSERT_EQ(layout.Layout(), RESULT_END);

        std::vector<Place> places;
        int missing = 0;
        for (const auto& [id, story] : layout.session.GetDocument()->GetStories()) {
            const size_t first = places.size();
            FindPlaces(layout, *story, places);
            for (size_t index = first; index < places.size(); ++index) {
                const Answer& answer = places[index].answer;
                if (answer.page < 0) {
                    if (places[index].character != 10 && missing++ < 10) ADD_FAILURE() << "story " << id << " type " << story->GetType() << " offset " << places[index].offset << " char " << int(places[index].character);
                    continue;
                }
                if (index == first) continue;
                const Answer& before = places[index - 1].answer;
                if (before.page == answer.page && before.caret.y == answer.caret.y && before.reverse == answer.reverse && before.caret.x > answer.caret.x)
                    ADD_FAILURE() << "order: story " << id << " offset " << places[index].offset << " " << before.caret.x << " " << answer.caret.x;
            }
        }
        EXPECT_EQ(missing, 0);
        int lost = 0, drawn = 0;
        std::map<std::pair<int, char16_t>, std::vector<const Place*>> byPage;
        for (int page = 0; page < layout.GetPageCount(); ++page) {
            const Rect& bounds = layout.GetPage(page).GetBounds();
            if (bounds.width <= 0) continue;
            TextCanvas canvas;
            WriteRenderContext context;
            test_support::ShowPage(layout, page, 1, context);
            test_support::DrawPage(layout, context, canvas);
            for (const TextCanvas::Text& text : canvas.texts) {
                ++drawn;
                bool found = false;
                if (byPage.empty()) for (const Place& place : places) byPage[{place.answer.page, place.character}].push_back(&place);
                for (const Place* candidate : byPage[{page, static_cast<char16_t>(text.character)}]) {
                    const Place& place = *candidate;
                    const Rect& caret = place.answer.caret;
                    found |= place.answer.page == page && place.character == text.character &&
                             std::abs(caret.x - bounds.x - text.x) < 2 &&
                             caret.y - bounds.y < text.y &&
                             text.y < caret.y - bounds.y + caret.height + 2;
                }
                if (!found && lost++ < 10)
                    ADD_FAILURE() << "page " << page << " char " << int(text.character) << " at " << text.x << " " << text.y << " notes " << (layout.GetPage(page).GetLastSectionLayout() ? int(layout.GetPage(page).GetLastSectionLayout()->GetFootNoteLayouts().size()) * 100 + int(layout.GetPage(page).GetLastSectionLayout()->GetEndNoteLayouts().size()) : -1);
            }
        }
        std::printf("drawn %d lost %d places %zu\n", drawn, lost, places.size());
    }
}

}  // namespace
