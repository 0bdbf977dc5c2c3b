#pragma once

#include <cstddef>
#include <vector>

#include "text/nodes/Node.h"

namespace qro_write {

class Field;
class FieldNode;

// Tells a writer that walks through a story whether the text stands in the instruction of a field,
// which the readers of a document don't see. Of a button they see the text at its end.
class HiddenInstructions {
public:
    bool IsInside(const qro_text::Node& run) const {
        return inside_ && CountHidden(run) == run.GetSize();
    }
    // How many characters at the start of a run stand there.
    size_t CountHidden(const qro_text::Node& run) const;
    // To be told of every mark, in their order.
    void Follow(const FieldNode& mark);

private:
    // Those inside an instruction are left out.
    std::vector<const Field*> openFields_;
    bool inside_ = false;
    int buttonText_ = -1;  // where it begins in its paragraph, -1 in other fields
};

}  // namespace qro_write
