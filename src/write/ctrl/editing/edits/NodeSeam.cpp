/*
 * Notes which nodes lie on the way from the root down to an offset, and keeps a shell, made by
 * Create(), of those that begin at or after a given place. Restoring walks down the same levels:
 * one way splits each parent at the noted start before it copies the look from the shell, the
 * other only copies the look at a new offset. Both stop at the first level where the type of the
 * node no longer matches.
 */
#include "write/ctrl/editing/edits/NodeSeam.h"

#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_write::SectionNode;
using qro_write::SectionProperties;
using qro_write::TableNode;

namespace {

// Each node gets a record of its own, and null stays null.
template <typename T>
T* copyOf(const T* value) {
    return value ? new T(*value) : nullptr;
}

// Pages point to a section's record, so it stays where there is one.
void copyProperties(const SectionNode& from, SectionNode& to) {
    // Assigning keeps the address of the record. Only when one side has none is the pointer itself
    // set, perhaps to null.
    if (from.GetSectionProperties() && to.GetSectionProperties())
        *to.GetSectionProperties() = *from.GetSectionProperties();
    else
        to.SetSectionProperties(copyOf(from.GetSectionProperties()));
}

// The target is cast by the type of the source, so callers must compare the types first.
void copyLook(const CompositeNode& from, CompositeNode& to) {
    to.SetFormatIndex(from.GetFormatIndex());
    switch (from.GetNodeType()) {
        case qro_text::NODE_SECTION:
            copyProperties(static_cast<const SectionNode&>(from), static_cast<SectionNode&>(to));
            break;
        case qro_text::NODE_TABLE: {
            const auto& source = static_cast<const TableNode&>(from);
            auto& table = static_cast<TableNode&>(to);
            table.SetTablePosition(copyOf(source.GetTablePosition()));
            table.SetTableGrid(copyOf(source.GetTableGrid()));
            break;
        }
        case qro_text::NODE_ROW:
            static_cast<qro_write::RowNode&>(to).SetExceptionIndex(
                static_cast<const qro_write::RowNode&>(from).GetExceptionIndex());
            break;
        default:
            break;
    }
}

// The child at an offset; null when it is a leaf, or there is none.
CompositeNode* getBranch(const CompositeNode& parent, int offset) {
    qro_text::Node* child = parent.GetChildNode(parent.GetChildIndex(offset));
    return child && !child->IsLeaf() ? static_cast<CompositeNode*>(child) : nullptr;
}

}  // namespace

// GetStart() counts from the parent, so the sum is the offset in the story. With `from` 10 and
// offset 20, a section at 0 gets no shell, but a paragraph at 15 in it does. The section's level
// is kept all the same, as the way down to the paragraph. Children don't begin before their
// parent, so if the deepest level has no shell, none has.
NodeSeam::NodeSeam(const CompositeNode& root, int offset, int from) : offset_(offset) {
    int start = 0;
    for (const CompositeNode* node = getBranch(root, offset); node;
         node = getBranch(*node, offset - start)) {
        start += node->GetStart();
        const bool mayJoin = start >= from;
        levels_.push_back({node->GetNodeType(), start,
                           std::unique_ptr<CompositeNode>(
                               mayJoin ? static_cast<CompositeNode*>(node->Create()) : nullptr)});
    }
    // Nodes that survive the cut need nothing restored.
    if (!levels_.empty() && !levels_.back().shell)
        levels_.clear();
}

void NodeSeam::Restore(CompositeNode& root, qro_text::NodeChangeListeners* listeners) const {
    CompositeNode* parent = &root;
    int parentStart = 0;
    for (const Level& level : levels_) {
        // The split comes before the search: until then, the child at the offset may be the joined
        // node that also holds the text in front.
        parent->SplitChildAt(level.start - parentStart, listeners);
        CompositeNode* node = getBranch(*parent, offset_ - parentStart);
        if (!node || node->GetNodeType() != level.type)
            return;
        if (level.shell)
            copyLook(*level.shell, *node);
        parentStart += node->GetStart();
        parent = node;
    }
}

// Nothing is split here. The offset is made relative to each node on the way down: 25 becomes 5 in
// a node that starts at 20.
void NodeSeam::RestoreLook(const CompositeNode& root, int offset) const {
    const CompositeNode* parent = &root;
    for (const Level& level : levels_) {
        CompositeNode* node = getBranch(*parent, offset);
        if (!node || node->GetNodeType() != level.type)
            return;
        if (level.shell)
            copyLook(*level.shell, *node);
        offset -= node->GetStart();
        parent = node;
    }
}

}  // namespace qro_write_ctrl
