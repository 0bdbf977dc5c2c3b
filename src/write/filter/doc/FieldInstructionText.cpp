/*
 * Cuts a field's instruction out of the text of the topmost node above its begin mark, using the
 * positions of the field's marks.
 */
#include "write/filter/doc/FieldInstructionText.h"

#include <algorithm>
#include <cstdint>

#include "text/nodes/CompositeNode.h"
#include "write/model/annotations/Field.h"

namespace qro_write_filter {

std::u16string ReadInstruction(const qro_write::Field& field) {
    constexpr int MAX_LENGTH = 1000;
    std::u16string instruction;
    if (!field.GetBeginNode())
        return instruction;
    const qro_text::CompositeNode* root = field.GetBeginNode()->GetParent();
    while (root && root->GetParent())
        root = root->GetParent();
    // The begin mark takes one position itself. With it at 10 and the separator at 25, the
    // instruction is the 14 characters from 11 on.
    const int start = field.GetBeginPos() + 1;
    const int end = field.GetSeparatorNode() ? field.GetSeparatorPos() : field.GetEndPos();
    if (!root || end <= start)
        return instruction;
    auto remaining = static_cast<uint64_t>(std::min(end - start, MAX_LENGTH));
    root->FillContents(instruction, static_cast<uint64_t>(start), remaining);
    return instruction;
}

}  // namespace qro_write_filter
