/*
 * Manages the items of one line of a paragraph: where they stand along the line, and the label
 * nodes that were made for them. The two Align methods take the items in the order of the
 * children, split them into runs of one reading direction and stack each run from its first or its
 * last item. Label nodes are reached through the items, so they have to be cloned after the items
 * and deleted before them.
 */
#include "ctrl/layout/LineBlockLayout.h"

#include <algorithm>
#include <map>
#include <span>
#include <vector>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_text_ctrl {

using qro_text::TextDirectionValue;

namespace {

using Items = std::vector<LineBlockItemLayout*>;
using ItemRun = std::span<LineBlockItemLayout*>;

Items GetItems(const LineBlockLayout& block) {
    Items items;
    for (int index = 0; index < block.GetChildCount(); ++index)
        items.push_back(block.GetChild(index));
    return items;
}

bool IsReversed(const LineBlockItemLayout* item) {
    return item->IsRTL() || item->IsReverse();
}

// The longest sequences of neighbours that read in the same direction.
std::vector<ItemRun> SplitIntoRuns(Items& items) {
    // Items that read left, left, right, right, left give runs of 2, 2 and 1. The runs are views
    // into the given list, which must outlive them and keep its size.
    std::vector<ItemRun> runs;
    for (auto first = items.begin(); first != items.end();) {
        const bool reversed = IsReversed(*first);
        const auto behind = std::find_if(first, items.end(), [reversed](const auto* item) {
            return IsReversed(item) != reversed;
        });
        // Never empty, as the first item always matches itself; callers rely on this when they ask
        // for the front of a run.
        runs.emplace_back(first, behind);
        first = behind;
    }
    return runs;
}

template <typename Place>
void ForEachItem(ItemRun run, bool fromLast, Place place) {
    if (fromLast)
        std::for_each(run.rbegin(), run.rend(), place);
    else
        std::for_each(run.begin(), run.end(), place);
}

// Where things stand along a line, and how much of it they take.
class LineAxis {
public:
    explicit LineAxis(TextDirectionValue::DIRECTION direction)
        : vertical_(TextDirectionValue::IsVertical(direction)) {}

    float GetPosition(const qro_ctrl::AbstractLayout& layout) const {
        return vertical_ ? layout.GetY() : layout.GetX();
    }
    void SetPosition(qro_ctrl::AbstractLayout& layout, float position) const {
        vertical_ ? layout.SetY(position) : layout.SetX(position);
    }
    float GetExtent(const qro_ctrl::AbstractLayout& layout) const {
        return vertical_ ? layout.GetHeight() : layout.GetWidth();
    }

    // Places the items one after the other and moves the position behind them.
    void Stack(ItemRun run, bool fromLast, float& position) const {
        // From 100, items of 10 and 20 stand at 100 and 110, or from the last at 120 and 100;
        // either way the position ends at 130.
        ForEachItem(run, fromLast, [&](LineBlockItemLayout* item) {
            SetPosition(*item, position);
            position += GetExtent(*item);
        });
    }

private:
    bool vertical_;
};

// The node made for a list label, or for the space behind it, that holds the item's paragraph.
qro_text::CompositeNode* GetLabelNode(const LineBlockItemLayout& item) {
    const qro_text::Node* node = item.GetNode();
    qro_text::CompositeNode* parent = node ? node->GetParent() : nullptr;
    const bool isLabel = parent && (parent->GetNodeType() == qro_text::NODE_NUMBERING ||
                                    parent->GetNodeType() == qro_text::NODE_NUMBERING_SPACE);
    return isLabel ? parent : nullptr;
}

}  // namespace

LineBlockLayout::LineBlockLayout(qro_text::ParagraphNode& paragraph)
    : CompositeLayout(1), paragraph_(paragraph) {}

LineBlockLayout::LineBlockLayout(const LineBlockLayout& other)
    : CompositeLayout(other),
      paragraph_(other.paragraph_),
      ascent_(other.ascent_),
      descent_(other.descent_),
      flags_(other.flags_),
      usedExtent_(other.usedExtent_),
      excludedWidth_(other.excludedWidth_),
      alignCount_(other.alignCount_),
      alignStart_(other.alignStart_),
      selectionBandOffset_(other.selectionBandOffset_),
      selectionBandThickness_(other.selectionBandThickness_) {
    // The base has cloned the items by now. Without label nodes of its own, this block and the
    // other would delete the same ones.
    if (flags_ & OWNS_MODELS)
        CloneOwnedModels();
}

LineBlockLayout::~LineBlockLayout() {
    // The items are still there, as the base deletes them only after this body.
    RemoveOwnedModels();
}

qro_text::Node* LineBlockLayout::GetNode() const {
    return &paragraph_;
}

int LineBlockLayout::GetAlignStart() const {
    // Kept relative to the paragraph, so it stays right when text before the paragraph changes:
    // position 105 in a paragraph at 100 is kept as 5, and reads as 125 once the paragraph starts
    // at 120. -1 stands for none.
    return alignStart_ < 0 ? -1 : qro_text::NodeUtils::GetAbsStart(paragraph_) + alignStart_;
}

void LineBlockLayout::SetAlignStart(int position) {
    alignStart_ = position < 0 ? -1 : position - qro_text::NodeUtils::GetAbsStart(paragraph_);
}

LineBlockItemLayout* LineBlockLayout::GetChild(int index) const {
    return static_cast<LineBlockItemLayout*>(CompositeLayout::GetChild(index));
}

void LineBlockLayout::RemoveAll() {
    // Has to come first, since the label nodes can only be found through the items.
    RemoveOwnedModels();
    CompositeLayout::RemoveAll();
}

// Called where memory has run out, too: it takes none.
void LineBlockLayout::RemoveOwnedModels() {
    // Answers the parent, because the item shows a child of the node that was made for it;
    // deleting that child alone would leave the label behind.
    const auto getOwned = [](const LineBlockItemLayout& item) {
        const qro_text::Node* node = item.IsNodeOwner() ? item.GetNode() : nullptr;
        return node ? node->GetParent() : nullptr;
    };
    for (int first = 0; first < GetChildCount(); ++first) {
        const qro_text::CompositeNode* owned = getOwned(*GetChild(first));
        if (!owned)
            continue;
        // A label in several fonts has several items, all of one node.
        for (int index = first; index < GetChildCount(); ++index) {
            // Every item of the label lets go of it before it is deleted; otherwise the outer loop
            // would meet it again at the next item.
            if (getOwned(*GetChild(index)) == owned)
                GetChild(index)->SetNode(nullptr);
        }
        delete owned;
    }
}

void LineBlockLayout::CloneOwnedModels() {
    std::map<qro_text::CompositeNode*, qro_text::CompositeNode*> clones;
    for (LineBlockItemLayout* item : GetItems(*this)) {
        qro_text::CompositeNode* label = GetLabelNode(*item);
        if (!label)
            continue;
        // A label that isn't in the map yet comes up as null and is cloned once; its other items
        // then share that clone, as they shared the label.
        qro_text::CompositeNode*& clone = clones[label];
        if (!clone)
            clone = label->Clone();
        item->SetNode(clone->GetChildNode(0));
    }
}

float LineBlockLayout::GetContentWidth(bool whole) const {
    return whole ? GetWidth() : GetWidth() - excludedWidth_;
}

void LineBlockLayout::AlignChildrenForLTR(TextDirectionValue::DIRECTION direction) {
    Items items = GetItems(*this);
    if (items.empty())
        return;
    const LineAxis axis(direction);

    if (direction == TextDirectionValue::BT_LR) {
        // Here the line runs upwards, so places are counted down from the lower edge of the first
        // item: at y 80 with height 20 it starts from 100, the first item placed gets 80, and a
        // next one of height 30 gets 50.
        float position = items[0]->GetY() + items[0]->GetHeight();
        for (ItemRun run : SplitIntoRuns(items)) {
            ForEachItem(run, IsReversed(run.front()), [&position](LineBlockItemLayout* item) {
                position -= item->GetHeight();
                item->SetY(position);
            });
        }
        return;
    }

    for (ItemRun run : SplitIntoRuns(items)) {
        // Each run starts where its first item stood, so the runs keep their places and only the
        // items of reversed runs change order.
        float position = axis.GetPosition(*run.front());
        axis.Stack(run, IsReversed(run.front()), position);
    }
}

void LineBlockLayout::AlignChildrenForRTL(TextDirectionValue::DIRECTION direction) {
    Items items = GetItems(*this);
    if (items.empty())
        return;
    const LineAxis axis(direction);

    if (direction == TextDirectionValue::BT_LR) {
        // The distance of the first item's lower edge from the bottom of the block becomes the
        // distance from its top: in a block 300 high, an item from 270 to 290 gives 10. All the
        // runs are then stacked downwards without gaps.
        float position = GetHeight() - (items[0]->GetY() + items[0]->GetHeight());
        for (ItemRun run : SplitIntoRuns(items))
            axis.Stack(run, !IsReversed(run.front()), position);
        return;
    }

    // Each run moves to the mirror image of its place in the block.
    for (ItemRun run : SplitIntoRuns(items)) {
        // In a block 300 wide, a run that starts at 50 with items of 20 and 30 gives 250, less 50
        // is 200: what took 50 to 100 now takes 200 to 250. The position must be read before Stack
        // moves the items.
        float position = axis.GetExtent(*this) - axis.GetPosition(*run.front());
        for (const LineBlockItemLayout* item : run)
            position -= axis.GetExtent(*item);
        axis.Stack(run, IsReversed(run.front()), position);
    }
}

}  // namespace qro_text_ctrl
