/*
 * Resolves the formats of one shared document on several threads and compares the results. Each
 * thread has its own handler, as that holds the stack of nodes, while the document is complete
 * before the first thread starts.
 */
#include <thread>

#include <gtest/gtest.h>

#include "support/NodePath.h"
#include "support/SampleDocument.h"
#include "text/nodes/CompositeNode.h"
#include "write/model/Story.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace {

using qro_write_filter::WriteFormatResolveHandler;

int SumSizes(WriteFormatResolveHandler& handler, const qro_text::Node& node) {
    // The resolvers work on the nodes pushed so far, so a node stays pushed while its children are
    // visited, and each push needs its pop.
    handler.PushNode(&node);
    int sum = static_cast<int>(handler.GetRunResolver().GetSize());
    if (handler.HasTable())
        handler.GetCellResolver().ResolveBorder(
            handler.GetDocument().GetFormatManager().GetBorders());
    if (!node.IsLeaf()) {
        const auto& composite = static_cast<const qro_text::CompositeNode&>(node);
        for (int i = 0; i < composite.GetChildCount(); ++i)
            sum += SumSizes(handler, *composite.GetChildNode(i));
    }
    handler.PopNode();
    return sum;
}

// Drawing and background layout resolve the formats of one document at the same time.
TEST(FormatResolutionThreadsTest, HandlersShareADocument) {
    qro_write::Document document;
    test_support::BuildSampleDocument(document);
    const qro_text::Node& root = *document.GetMainStory()->GetRootNode();
    std::array<int, 4> sums{};
    std::vector<std::thread> threads;
    // Each thread writes only to its own element, and the array is read after all have been
    // joined.
    for (int& sum : sums) {
        threads.emplace_back([&] {
            WriteFormatResolveHandler handler(document);
            for (int i = 0; i < 20; ++i)
                sum += SumSizes(handler, root);
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    // Four sums of 0 would also be equal.
    EXPECT_GT(sums[0], 0);
    EXPECT_EQ(sums, (std::array<int, 4>{sums[0], sums[0], sums[0], sums[0]}));
}

}  // namespace
