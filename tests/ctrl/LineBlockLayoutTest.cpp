/*
 * Checks how a line block puts its items into visual order and how a copied block treats the nodes
 * behind them. Item is a stub that reports the flags it was made with, and Block makes
 * LineBlockLayout concrete. The first test places five items in logical order, aligns the block
 * and reads the positions back by child index. The second copies a block that owns its label nodes
 * and then destroys the source.
 */
#include "ctrl/layout/LineBlockLayout.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/StoryNodes.h"

using namespace qro_text;
using namespace qro_text_ctrl;
using test_support::BlockNode;
using test_support::MakeParagraph;
using testing::ElementsAre;

namespace {

class Item : public LineBlockItemLayout {
public:
    explicit Item(bool reversed, Node* node = nullptr, bool owner = false)
        : reversed_(reversed), owner_(owner), node_(node) {}

    Item* Clone() const override { return new Item(*this); }
    int GetPos() const override { return 0; }
    int GetSize() const override { return 1; }
    unsigned char GetType() const override { return 60; }
    const char* GetName() const override { return "Item"; }
    Node* GetNode() const override { return node_; }
    int GetVisibleSize() const override { return 1; }
    float GetAscent() const override { return 0; }
    float GetDescent() const override { return 0; }
    bool HasNote() const override { return false; }
    bool IsRTL() const override { return false; }
    bool IsReverse() const override { return reversed_; }
    bool IsNodeOwner() const override { return owner_; }
    bool IsCS() const override { return false; }
    bool IsNumberingBlock() const override { return owner_; }
    bool IsFirstLogicalLayout() const override { return false; }
    void SetFirstLogicalLayout(bool) override {}
    bool IsLastLogicalLayout() const override { return false; }
    void SetLastLogicalLayout(bool) override {}
    void SetNode(Node* node) override { node_ = node; }

private:
    bool reversed_;
    bool owner_;
    Node* node_;
};

class Block : public LineBlockLayout {
public:
    using LineBlockLayout::LineBlockLayout;
    Block* Clone() const override { return new Block(*this); }
    unsigned char GetType() const override { return 61; }
    const char* GetName() const override { return "Block"; }
};

using Direction = TextDirectionValue::DIRECTION;

}  // namespace

// Items A to E take 10, 20, 30, 40 and 50 of the line; C and D are reversed.
TEST(LineBlockLayoutTest, PutsItemsInVisualOrder) {
    // Declared before the blocks that refer to it, so it is destroyed after them.
    const std::unique_ptr<ParagraphNode> paragraph(MakeParagraph(u"", true));
    const struct {
        bool rightToLeft;
        Direction direction;
        std::vector<float> expected;
    } cases[] = {
        {false, TextDirectionValue::LR_TB, {0, 10, 70, 30, 100}},
        {false, TextDirectionValue::TB_RL, {0, 10, 70, 30, 100}},
        // The block is 200 long.
        {true, TextDirectionValue::LR_TB, {170, 180, 140, 100, 50}},
        {true, TextDirectionValue::TB_RL_V, {170, 180, 140, 100, 50}},
        // Upwards from the foot of A, which stands at 140.
        {false, TextDirectionValue::BT_LR, {140, 120, 50, 80, 0}},
        {true, TextDirectionValue::BT_LR, {70, 50, 80, 110, 150}},
    };
    // Left to right, A and B keep 0 and 10, the reversed run trades places so that D starts at 30
    // and C at 30 + 40 = 70, and E stays at 100. Right to left, the runs are packed from 200
    // backwards: A and B keep their inner order and fill 170 to 200, C goes to 140, D to 100 and E
    // to 50.
    for (const auto& c : cases) {
        const bool vertical = TextDirectionValue::IsVertical(c.direction);
        Block block(*paragraph);
        block.SetBounds({0, 0, vertical ? 7.f : 200.f, vertical ? 200.f : 7.f});
        // Upward lines are filled from 150, the sum of the extents, down to 0, so an item starts
        // at the running position minus its own extent.
        float position = c.direction == TextDirectionValue::BT_LR ? 150 : 0;
        for (int i = 0; i < 5; ++i) {
            auto* item = new Item(i == 2 || i == 3);
            const float extent = 10.f * (i + 1);
            if (c.direction == TextDirectionValue::BT_LR)
                position -= extent;
            item->SetBounds(vertical ? qro_graphics::Rect(3, position, 4, extent)
                                     : qro_graphics::Rect(position, 3, extent, 4));
            if (c.direction != TextDirectionValue::BT_LR)
                position += extent;
            block.AddChild(item);
        }
        // In an upward line, right-to-left order ends at the foot of the block, 200: E starts at
        // 150, D at 110 and C at 80, then come A at 70 and B above it at 50.
        if (c.rightToLeft)
            block.AlignChildrenForRTL(c.direction);
        else
            block.AlignChildrenForLTR(c.direction);
        std::vector<float> positions;
        for (int i = 0; i < 5; ++i) {
            const auto& item = *block.GetChild(i);
            positions.push_back(vertical ? item.GetY() : item.GetX());
            // Alignment moves items along the line only; the 3 across it has to survive.
            EXPECT_EQ(vertical ? item.GetX() : item.GetY(), 3);
        }
        EXPECT_EQ(positions, c.expected) << c.rightToLeft << " " << c.direction;
    }

    // A block without children has to get through both calls.
    Block empty(*paragraph);
    empty.AlignChildrenForLTR(TextDirectionValue::LR_TB);
    empty.AlignChildrenForRTL(TextDirectionValue::BT_LR);
}

// A label in two fonts has two items but one node; the sanitizer watches that it goes away once.
TEST(LineBlockLayoutTest, CopiesHaveLabelsOfTheirOwn) {
    const std::unique_ptr<ParagraphNode> paragraph(MakeParagraph(u"text", true));
    // The items refer to the label's child, not to the label itself. With OWNS_MODELS set below,
    // freeing the label falls to the block.
    auto* label = new BlockNode(NODE_NUMBERING);
    label->AppendChildNode(MakeParagraph(u"1.", false));

    auto block = std::make_unique<Block>(*paragraph);
    block->AddChild(new Item(false, label->GetChildNode(0), true));
    block->AddChild(new Item(false, label->GetChildNode(0), true));
    block->AddChild(new Item(false, paragraph.get()));
    block->SetFlags(LineBlockLayout::OWNS_MODELS);
    block->SetWidth(100);
    block->SetExcludedWidth(15);

    const std::unique_ptr<Block> copy(block->Clone());
    EXPECT_NE(copy->GetChild(0)->GetNode(), block->GetChild(0)->GetNode());
    // The two label items of the copy share one new node, just as the originals share theirs,
    // while the third item still points to the paragraph, which its item does not own.
    EXPECT_EQ(copy->GetChild(0)->GetNode(), copy->GetChild(1)->GetNode());
    EXPECT_EQ(copy->GetChild(2)->GetNode(), paragraph.get());
    block.reset();
    EXPECT_EQ(test_support::GetLeafText(*copy->GetChild(0)->GetNode()), u"1.");
    EXPECT_EQ(copy->GetContentWidth(true), 100);
    // 100 minus the excluded 15.
    EXPECT_EQ(copy->GetContentWidth(false), 85);
    copy->RemoveAll();
    EXPECT_EQ(copy->GetChild(0), nullptr);
}
