#pragma once

#include <vector>

namespace qro_write {
class Field;
class FieldNode;
}  // namespace qro_write

namespace qro_write_filter {

// Tells a writer that walks through a story whether the text stands in the instruction of a field,
// which the readers of a document don't see.
class FieldInstructions {
public:
    bool IsInside() const { return inside_; }
    // To be told of every mark, in their order.
    void Follow(const qro_write::FieldNode& mark);

private:
    // Those inside an instruction are left out.
    std::vector<const qro_write::Field*> openFields_;
    bool inside_ = false;
};

}  // namespace qro_write_filter
