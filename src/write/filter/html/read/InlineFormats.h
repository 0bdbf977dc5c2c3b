#pragma once

#include <array>
#include <vector>

#include "write/filter/html/names/HtmlNames.h"

namespace qro_write_filter {

// The run formats of the open inline elements. Each counts until the end tag of its element, or of
// one around it.
class InlineFormats {
public:
    // The pool index of the format that text gets now, -1 for none.
    int Get() const { return elements_.empty() ? -1 : elements_.back().format; }

    void Begin(HtmlTag tag, int format);
    // Nothing happens without a matching start tag.
    void End(HtmlTag tag);

    int GetDepth() const { return static_cast<int>(elements_.size()); }
    // Ends the spans that were opened last, down to this depth. Unlike bold text, they don't go on
    // in the next paragraph when nobody closes them.
    void EndSpans(int depth);

    // What a cell opens ends with it, and nothing in it closes what is around the table. Begins or
    // ends as many cells as it takes to have this number.
    void SetCellCount(size_t count);

private:
    struct Element {
        HtmlTag tag;
        int format;
    };
    struct Cell {
        size_t depth = 0;
        std::array<int, static_cast<size_t>(HtmlTag::COUNT)> openCounts = {};
    };

    void Pop();

    std::vector<Element> elements_;
    std::vector<Cell> cells_ = std::vector<Cell>(1);  // the first one is all that is in no cell
};

}  // namespace qro_write_filter
