#include "write/ctrl/navigation/CaretQueries.h"

#include <algorithm>
#include <vector>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/readers/VisibleParagraphReader.h"
#include "write/ctrl/session/Range.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

namespace {

// Whether the leaf's text is hidden, by its own format or by a style.
bool isHidden(const qro_text::Node& leaf, qro_write::Document& document) {
    std::vector<const qro_text::Node*> path;
    for (const qro_text::Node* node = &leaf; node; node = node->GetParent())
        path.push_back(node);
    qro_write_filter::WriteFormatResolveHandler resolver(document);
    std::for_each(path.rbegin(), path.rend(),
                  [&resolver](const qro_text::Node* node) { resolver.PushNode(node); });
    return resolver.GetRunResolver().IsVanish();
}

// The position of the first character that is shown from a position on.
int findVisiblePosition(qro_text::CompositeNode& root, int position,
                        qro_write::Document& document) {
    qro_write_filter::WriteFormatResolveHandler resolver(document);
    VisibleParagraphReader reader(resolver, true);
    qro_text_ctrl::CharInfo info;
    int nodeType = 0;
    bool formatChanged = false;
    const bool found =
        reader.Init(root, root, position) && reader.Read(info, nodeType, formatChanged);
    reader.Clear();
    return found ? info.pos : position;
}

}  // namespace

bool IsValidRun(const qro_text::Node* node) {
    if (!node || !node->IsLeaf())
        return false;
    const int type = node->GetNodeType();
    switch (type) {
        case qro_text::NODE_TEXT:
        case qro_text::NODE_SYMBOL:
        case qro_text::NODE_TAB:
        case qro_text::NODE_LINE_BREAK:
        case qro_text::NODE_PARAGRAPH_BREAK:
        case qro_text::NODE_COLUMN_BREAK:
        case qro_text::NODE_SECTION_BREAK:
        case qro_text::NODE_PAGE_BREAK:
        case qro_text::NODE_SOFT_HYPHEN:
            return true;
        case qro_text::NODE_SHAPE:
            // Others float beside the text.
            return static_cast<const qro_write::ShapeNode*>(node)
                       ->GetShapePosition()
                       .GetWrapType() == qro_write::ShapePositionValue::INLINE;
        default:
            return type >= qro_text::NODE_RUN_MATH_OMATH_PARA &&
                   type <= qro_text::NODE_RUN_MATH_PHANT;
    }
}

int GetValidOffset(const Range& range, bool fromStart, qro_write::Document& document) {
    int position = fromStart ? range.start : range.end;
    const qro_write::Story* story = document.GetStory(range.storyId);
    if (!story)
        return position;
    qro_text::CompositeNode& root = *story->GetRootNode();
    const int size = static_cast<int>(root.GetSize());
    while (position < size) {
        const qro_text::Node* leaf = root.GetChildNode(position, qro_text::NODE_NONE);
        const bool fieldBegin = leaf && leaf->GetNodeType() == qro_text::NODE_BEGIN_FIELD;
        if (!fieldBegin && !IsValidRun(leaf)) {
            ++position;
            continue;
        }
        // Of a field only the result holds a caret.
        const qro_write::Field* field =
            fieldBegin ? nullptr : story->GetFieldManager().FindInnerField(position);
        if (field && field->GetEndNode() &&
            !(field->GetSeparatorNode() && position > field->GetSeparatorPos() &&
              position < field->GetEndPos())) {
            position = std::max(field->GetEndPos(), position) + 1;
            continue;
        }
        if (isHidden(*leaf, document)) {
            position = qro_text::NodeUtils::GetAbsStart(*leaf) + static_cast<int>(leaf->GetSize());
            continue;
        }
        return findVisiblePosition(root, position, document);
    }
    return position;
}

}  // namespace qro_write_ctrl
