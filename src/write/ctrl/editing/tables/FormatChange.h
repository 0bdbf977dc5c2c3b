#pragma once

#include "common/Storage.h"
#include "text/nodes/Node.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"

namespace qro_write_ctrl {

// Gives a node a changed copy of its format. A node without one starts with an empty format.
template <typename Format, typename Change>
void changeFormat(EditScope& scope, qro_text::Node& node, qro_common::Storage<Format>& formats,
                  Change change) {
    const Format old = node.GetFormatIndex() >= 0 ? *formats.Get(node.GetFormatIndex()) : Format();
    Format format = old;
    change(format);
    if (!(format == old))
        ApplyNewFormat(scope.GetSession(), node, formats.Register(format), &scope.GetEdit());
}

}  // namespace qro_write_ctrl
