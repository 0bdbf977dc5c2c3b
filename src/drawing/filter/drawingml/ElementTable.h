#pragma once

#include <algorithm>
#include <string_view>

#include "base/xml/XMLAttribute.h"

namespace qro_drawing_filter {

// A row of a reader's table: what it does at the start and at the end of an element, null for
// nothing.
template <typename Reader>
struct ElementRow {
    std::u16string_view name;
    void (Reader::*start)(const qro_xml::XMLAttributes& attributes);
    void (Reader::*end)() = nullptr;
};

// Null for an element that isn't in the table.
template <typename Reader, size_t COUNT>
const ElementRow<Reader>* FindElement(const ElementRow<Reader> (&table)[COUNT],
                                      std::u16string_view name) {
    const auto* const found = std::ranges::find(table, name, &ElementRow<Reader>::name);
    return found != table + COUNT ? found : nullptr;
}

}  // namespace qro_drawing_filter
