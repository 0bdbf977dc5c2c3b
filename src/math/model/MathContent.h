#pragma once

#include <vector>

namespace qro_text {
class ParagraphNode;
}

namespace qro_math {

class MathContainerNode;

// Goes through an equation from the outside to the inside. Everything that reads the structure of
// equations does it here, by position: one run of text may begin in an argument and end behind it.
class MathContent {
public:
    // A container with all that it encloses, or a stretch of other runs: text, tabs, breaks, marks.
    // Positions count from the paragraph's start.
    struct Item {
        // Null for a stretch of other runs.
        MathContainerNode* container;
        int start;
        int end;
    };

    // The container as a whole, clamped to the text of its paragraph.
    static Item GetItem(const qro_text::ParagraphNode& paragraph, MathContainerNode& container);
    // What the container of the item encloses, in order and without gaps. Nothing reaches beyond
    // the item.
    static std::vector<Item> GetItems(const qro_text::ParagraphNode& paragraph, const Item& parent);
};

}  // namespace qro_math
