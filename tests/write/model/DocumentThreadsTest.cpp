#include <gtest/gtest.h>

#include <thread>

#include "text/nodes/CompositeNode.h"
#include "write/model/Document.h"
#include "write/model/Story.h"

namespace {

// As layout does with headers, while the document is being saved.
TEST(DocumentThreads, StoriesCanBeFoundWhileOthersComeAndGo) {
    qro_write::Document document;
    qro_write::Story* const body = document.GetMainStory();
    std::thread layout([&] {
        for (int round = 0; round < 200; ++round) {
            const int id = document.IncreaseLastStoryId();
            document.AddStory(new qro_write::Story(id, qro_text::NODE_HEADER));
            document.DeleteStory(id - round % 3);
        }
    });
    for (int i = 0; i < 2000; ++i) {
        EXPECT_EQ(document.GetStory(body->GetId()), body);
        EXPECT_EQ(document.GetStory(*body->GetRootNode()), body);
    }
    layout.join();
}

}  // namespace
