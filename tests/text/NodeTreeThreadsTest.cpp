/*
 * Lets two threads look up leaves and copy ranges in one tree without a lock; this works only as
 * long as reading changes nothing in the nodes that the other thread could see.
 */
#include <gtest/gtest.h>

#include <thread>

#include "support/StoryNodes.h"

using namespace qro_text;
using namespace test_support;

namespace {

// Layout, drawing and queries read one tree at the same time.
TEST(NodeTreeThreadsTest, ReadersDoNotDisturbEachOther) {
    BlockNode body(NODE_BODY);
    for (int i = 0; i < 20; ++i) {
        body.Append(MakeParagraph(u"some text", true), nullptr);
        body.Append(MakeTable({{u"one", u"two"}, {u"three"}}), nullptr);
    }
    const std::u16string text = GetLeafText(body);
    const auto read = [&body, &text] {
        for (int offset = 0; offset < static_cast<int>(text.size()); ++offset) {
            const Node* leaf = body.GetChildNode(offset, NODE_NONE);
            ASSERT_TRUE(leaf);
            // Up to 12 characters, enough to cross from a paragraph into the table; less near the
            // end.
            const int length = std::min(12, static_cast<int>(text.size()) - offset);
            std::unique_ptr<CompositeNode> copy(body.Copy(offset, length));
            ASSERT_EQ(GetLeafText(*copy), text.substr(offset, length));
        }
    };
    std::thread other(read);
    read();
    other.join();
}

} // namespace
