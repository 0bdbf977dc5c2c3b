#include "write/filter/story/FieldInstructions.h"

#include <algorithm>

#include "text/nodes/ParagraphNode.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FormData.h"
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
                inside_ = false;
            }
            break;
    }
}

bool IsLoneCheckBox(const qro_text::ParagraphNode& paragraph, const qro_text::Node& text) {
    const char16_t sign = paragraph.GetText().At(text.GetStart());
    if (text.GetSize() != 1 || std::ranges::count(qro_write::CHECK_BOXES, sign) == 0)
        return false;
    const int index = paragraph.GetChildIndex(text.GetStart());
    const auto isBeside = [&](int neighbour, int type) {
        const qro_text::Node* node = paragraph.GetChildNode(neighbour);
        return node && node->GetNodeType() == type;
    };
    return isBeside(index - 1, qro_text::NODE_SEPARATE_FIELD) &&
           isBeside(index + 1, qro_text::NODE_END_FIELD);
}

}  // namespace qro_write_filter
