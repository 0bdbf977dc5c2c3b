#pragma once

#include <array>
#include <vector>

#include "common/Storage.h"
#include "write/ctrl/numbering/NumberingOrderInfo.h"
#include "write/model/styles/NumberingDef.h"
#include "write/model/styles/NumberingIns.h"

namespace qro_write_ctrl {

// The paragraphs of a story that use one list definition, and how they count at each level.
//
// A number depends on everything before it, so paragraphs are always counted from front to back: a
// change takes back what was counted behind it, and Count goes on from there. That way a list
// counts the same after any edits as when its document is opened.
class NumberingList {
public:
    struct Item {
        bool operator==(const Item& other) const = default;

        qro_text::ParagraphNode* paragraph;
        int instanceIndex;
        int level;
    };

    explicit NumberingList(const qro_common::Storage<qro_write::NumberingIns>& instances)
        : instances_(instances) {}

    // Adds a paragraph, or changes the list and level of one that is there.
    void Add(const Item& item);
    void Remove(const qro_text::ParagraphNode& paragraph);
    void Count();

    // All paragraphs, once they are counted.
    const std::vector<Item>& GetItems() const { return counted_; }
    const NumberingOrderInfo& GetLevel(int level) const { return levels_.at(level); }

private:
    bool IsCounted(const Item& item, int position) const;
    // Counts what starts before the position, and takes back the rest.
    void CountUpTo(int position);
    void CountItem(const Item& item);

    const qro_common::Storage<qro_write::NumberingIns>& instances_;
    std::vector<Item> counted_;  // in text order
    std::vector<Item> waiting_;  // those behind, the last one first
    std::array<NumberingOrderInfo, qro_write::NumberingDef::LEVEL_COUNT> levels_;
};

}  // namespace qro_write_ctrl
