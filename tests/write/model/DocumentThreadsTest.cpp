/*
 * Lets a second thread change a document, its drawings or its summary while the main thread keeps
 * reading, to show that lookups and copies hold up. What is read exists before the thread starts,
 * and the thread is joined before the locals it uses are destroyed.
 */
#include <gtest/gtest.h>

#include <thread>

#include "drawing/model/AutoShape.h"
#include "text/nodes/CompositeNode.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace {

// As layout does with headers, while the document is being saved.
TEST(DocumentThreads, StoriesCanBeFoundWhileOthersComeAndGo) {
    qro_write::Document document;
    qro_write::Story* const body = document.GetMainStory();
    std::thread layout([&] {
        for (int round = 0; round < 200; ++round) {
            const int id = document.IncreaseLastStoryId();
            document.AddStory(new qro_write::Story(id, qro_text::NODE_HEADER));
            // Round 0 adds id 1 and deletes it; rounds 1 and 2 add 2 and 3 and ask for 1 again,
            // which is gone. Two of three stories thus stay, so the lookups meet a growing set.
            document.DeleteStory(id - round % 3);
        }
    });
    for (int i = 0; i < 2000; ++i) {
        EXPECT_EQ(document.GetStory(body->GetId()), body);
        EXPECT_EQ(document.GetStory(*body->GetRootNode()), body);
    }
    layout.join();
}

TEST(DocumentThreads, ShapesCanBeFoundWhileOthersComeAndGo) {
    qro_write::Document document;
    qro_write::DrawingGroupContainer& drawings = document.GetDrawingGroupContainer();
    qro_write::DrawingContainer& drawing =
        *drawings.GetDrawingContainer(qro_write::DrawingGroupContainer::HEADER_FOOTER);
    const auto add = [&drawing] {
        qro_drawing::Shape* shape = drawing.Create(qro_drawing::ShapeValue::RECT, true, false);
        drawing.AddShape(shape, nullptr);
        return shape;
    };
    const qro_drawing::Shape* const original = add();
    // More than one cluster of ids has.
    std::thread layout([&] {
        // RemoveShape only takes the shape out of the drawing; deleting it is left to the caller.
        for (int round = 0; round < 3000; ++round)
            delete drawing.RemoveShape(add()->GetShapeId() - round % 3);
    });
    for (int i = 0; i < 2000; ++i)
        EXPECT_EQ(drawings.FindShape(original->GetShapeId()), original);
    layout.join();
}

// As the clipboard does while a file is saved.
TEST(DocumentThreads, CanBeDescribedWhileItIsSaved) {
    qro_write::DocumentSummaryProperties summary;
    std::thread saving([&summary] {
        for (int time = 1; time <= 1000; ++time)
            summary.SetLastSaved(time);
    });
    int64_t last = 0;
    for (int copies = 0; copies < 1000; ++copies) {
        const qro_write::DocumentSummaryProperties copy(summary);
        // The saving thread only counts upwards, so a copy with an earlier time than the copy
        // before it would be wrong. Equal times are fine, as nothing may have been saved in
        // between.
        EXPECT_GE(copy.GetLastSaved(), last);
        last = copy.GetLastSaved();
    }
    saving.join();
}

}  // namespace
