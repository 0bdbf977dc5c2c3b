/*
 * Follows the begin, separate and end marks of fields with a stack and a flag. A field that begins
 * inside an instruction isn't pushed, so its later marks don't match the top of the stack and
 * can't end the outer instruction early.
 */
#include "write/filter/story/FieldInstructions.h"

#include "write/model/annotations/Field.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_filter {

void FieldInstructions::Follow(const qro_write::FieldNode& mark) {
    const qro_write::Field* field = mark.GetField();
    const bool isInnermost = !openFields_.empty() && openFields_.back() == field;
    switch (mark.GetNodeType()) {
        case qro_text::NODE_BEGIN_FIELD:
            if (!inside_)
                openFields_.push_back(field);
            inside_ = true;
            break;
        case qro_text::NODE_SEPARATE_FIELD:
            if (isInnermost)
                inside_ = false;
            break;
        case qro_text::NODE_END_FIELD:
            if (isInnermost) {
                openFields_.pop_back();
                // Needed for a field without a separator, whose instruction lasts until its end
                // mark.
                inside_ = false;
            }
            break;
    }
}

}  // namespace qro_write_filter
