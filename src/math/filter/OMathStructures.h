#pragma once

#include <array>
#include <string_view>

namespace qro_math {
class MathContainerNode;
}

namespace qro_math_filter {

// A kind of equation node and its element in files. Names stand as they are written, with their
// prefix.
struct OMathStructure {
    int nodeType;
    std::string_view element;
    // The first child of the element, which holds its properties; empty for a kind without any.
    std::string_view properties;
    // The new node is the caller's.
    qro_math::MathContainerNode* (*create)();
    // The types of the children that the element must have, in their order; 0 for none.
    std::array<int, 3> arguments;
};

// Null when no equation has such an element, or such a node.
const OMathStructure* FindStructure(std::u16string_view localName);
const OMathStructure* FindStructure(int nodeType);

// Whether a written name is that of an element with this local name.
bool IsNamed(std::string_view name, std::u16string_view localName);

}  // namespace qro_math_filter
