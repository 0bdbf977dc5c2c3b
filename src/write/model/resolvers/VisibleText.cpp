/*
 * Decides whether a table row is left out: it has to be marked hidden and hold no text that would
 * show. The text is found by walking down the row with each node pushed on the format resolver
 * while it is looked at. The variant with a document asks the row's own format first and builds a
 * resolver only if that says hidden.
 */
#include "write/model/resolvers/VisibleText.h"

#include "text/formats/RunFormat.h"
#include "text/nodes/CompositeNode.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_text::Node;

namespace {

// The mark of an empty paragraph is text, too. What is around the node has to be pushed.
bool holdsVisibleText(WriteFormatResolveHandler& resolver, const Node& node) {
    // It belongs to the row itself.
    if (node.GetNodeType() == qro_text::NODE_ROW_BREAK)
        return false;
    const qro_filter::PushedNode pushed(resolver, &node);
    if (node.IsLeaf())
        return !resolver.GetRunResolver().IsVanish();
    const auto& parent = static_cast<const CompositeNode&>(node);
    // One visible leaf is enough. Rows of a nested table count by their text, whatever they say
    // about being hidden.
    for (int index = 0; index < parent.GetChildCount(); ++index) {
        if (holdsVisibleText(resolver, *parent.GetChildNode(index)))
            return true;
    }
    return false;
}

bool saysHidden(const qro_write::Document& document, const Node& row) {
    const auto& formats = document.GetFormatManager().GetRowFormats();
    const int format = row.GetFormatIndex();
    return format >= 0 && formats.Get(format)->GetHidden() == qro_text::RunFormat::TOGGLE_ON;
}

// The outermost node goes first, since a row or cell is only taken up inside a pushed table.
void pushWithParents(WriteFormatResolveHandler& resolver, const Node& node) {
    if (node.GetParent())
        pushWithParents(resolver, *node.GetParent());
    resolver.PushNode(&node);
}

}  // namespace

bool isRowHidden(WriteFormatResolveHandler& resolver, const Node& row) {
    {
        // The block pops the row again before holdsVisibleText, which pushes it itself.
        const qro_filter::PushedNode pushed(resolver, &row);
        if (!resolver.GetRowResolver().IsHidden())
            return false;
    }
    return !holdsVisibleText(resolver, row);
}

bool isRowHidden(qro_write::Document& document, const Node& row) {
    // Nearly every row says itself that it is shown.
    if (!saysHidden(document, row))
        return false;
    WriteFormatResolveHandler resolver(document);
    // Starts at the parent, which the row has to have, because the other overload pushes the row.
    pushWithParents(resolver, *row.GetParent());
    return isRowHidden(resolver, row);
}

bool isTableHidden(qro_write::Document& document, const qro_write::TableNode& table) {
    for (int index = 0; index < table.GetChildCount(); ++index) {
        if (!isRowHidden(document, *table.GetChildNode(index)))
            return false;
    }
    // A table without rows ends here, too.
    return true;
}

}  // namespace qro_write_filter
