#pragma once

#include <optional>
#include <string>

#include "write/ctrl/layout/query/ShapeInfo.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What was copied or cut last, for hosts that offer it elsewhere. The caller holds the layout-tree
// mutex.

// With the results of fields, and without the characters that stand for shapes, comments and notes.
std::u16string getClipText(WriteDocumentSession& session);
// The id of the first copied shape, and its size in pixels of the view.
std::optional<ShapeInfo> getCopiedShapeInfo(WriteDocumentSession& session);

}  // namespace qro_write_ctrl
