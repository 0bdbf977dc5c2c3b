#pragma once

#include <span>
#include <string_view>

#include "math/filter/OMathValueNames.h"

namespace qro_math {
class MathContainerNode;
}

namespace qro_math_filter {

// A property of a kind of equation node and its element in files.
struct OMathProperty {
    enum KIND {
        FLAG,
        // A code of the document model, written as one of `names`.
        WORD,
        // From 0 to `most`.
        NUMBER,
        // A code point; 0, an empty value in files, for none.
        CHARACTER,
        // 0 for none, else 1 and the number of the operator that the new line is aligned with.
        LINE_BREAK,
    };
    // In place of `bare`: what the settings of the document say.
    static constexpr int DOCUMENT_DEFAULT = -1;

    int nodeType;
    std::string_view element;
    KIND kind;
    int (*get)(const qro_math::MathContainerNode&);
    void (*set)(qro_math::MathContainerNode&, int);
    // What the element means without a value.
    int bare = 0;
    value_names::ValueNames names = {};
    int most = 0;
};

// The properties of a node type, in the order in which files have them. Those of the columns of
// matrices, which are lists, aren't among them.
std::span<const OMathProperty> GetProperties(int nodeType);

}  // namespace qro_math_filter
