/*
 * Follows the field marks of a story and tells how much of a run an instruction hides. The answers
 * rest on the marks passed so far, so queries and calls to Follow must go in text order.
 */
#include "write/model/fields/HiddenInstructions.h"

#include <algorithm>

#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldWithoutResult.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write {

size_t HiddenInstructions::CountHidden(const qro_text::Node& run) const {
    const auto size = static_cast<int>(run.GetSize());
    if (!inside_)
        return 0;
    // With button text at 12, a run of 5 characters from 10 has 2 hidden.
    return buttonText_ < 0 ? size : std::clamp(buttonText_ - run.GetStart(), 0, size);
}

void HiddenInstructions::Follow(const FieldNode& mark) {
    const Field* field = mark.GetField();
    const bool isInnermost = !openFields_.empty() && openFields_.back() == field;
    switch (mark.GetNodeType()) {
        case qro_text::NODE_BEGIN_FIELD:
            // A field begun in hidden text isn't pushed, so its later marks fail the isInnermost
            // test and change nothing.
            if (!IsInside(mark)) {
                openFields_.push_back(field);
                buttonText_ = field ? FindButtonText(*field) : -1;
            }
            inside_ = true;
            break;
        case qro_text::NODE_SEPARATE_FIELD:
            if (isInnermost)
                inside_ = false;
            break;
        case qro_text::NODE_END_FIELD:
            if (isInnermost) {
                openFields_.pop_back();
                inside_ = false;
            }
            break;
    }
}

}  // namespace qro_write
