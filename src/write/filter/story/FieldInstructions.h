#pragma once

#include <vector>

namespace qro_text {
class Node;
class ParagraphNode;
}  // namespace qro_text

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

// Whether a text is the whole result of a field and shows the state of a check box. Files have that
// as data only, and readers put it in where nothing else stands.
bool IsLoneCheckBox(const qro_text::ParagraphNode& paragraph, const qro_text::Node& text);

}  // namespace qro_write_filter
