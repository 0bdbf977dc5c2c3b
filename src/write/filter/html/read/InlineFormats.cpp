/*
 * Keeps the open elements in one stack, while each cell remembers where its part begins and how
 * many of each tag it has open.
 */
#include "write/filter/html/read/InlineFormats.h"

namespace qro_write_filter {

void InlineFormats::Begin(HtmlTag tag, int format) {
    elements_.push_back({tag, format});
    ++cells_.back().openCounts[static_cast<size_t>(tag)];
}

void InlineFormats::End(HtmlTag tag) {
    if (cells_.back().openCounts[static_cast<size_t>(tag)] == 0)
        return;
    // The count proves that this cell holds a match, so the loop can't reach the elements around
    // it.
    while (elements_.back().tag != tag)
        Pop();
    Pop();
}

void InlineFormats::EndSpans(int depth) {
    while (GetDepth() > depth && elements_.size() > cells_.back().depth &&
           elements_.back().tag == HtmlTag::SPAN) {
        Pop();
    }
}

void InlineFormats::SetCellCount(size_t count) {
    while (cells_.size() > count + 1) {
        // The counts vanish with the cell and need no Pop.
        elements_.resize(cells_.back().depth);
        cells_.pop_back();
    }
    while (cells_.size() < count + 1)
        cells_.push_back({elements_.size()});
}

void InlineFormats::Pop() {
    --cells_.back().openCounts[static_cast<size_t>(elements_.back().tag)];
    elements_.pop_back();
}

}  // namespace qro_write_filter
