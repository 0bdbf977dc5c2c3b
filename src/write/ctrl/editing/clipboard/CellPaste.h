#pragma once

#include "write/ctrl/editing/clipboard/ClipContents.h"

namespace qro_write_ctrl {

class EditScope;
class WriteDocumentSession;

// Whether the content goes into the cells of a table one by one: where cells or a table are
// selected, and copied cells at a caret in a table.
bool goesIntoCells(const ClipContents& clip, WriteDocumentSession& session);

// Replaces the content of the selected cells, or of those from the caret on. Copied cells are
// repeated over a larger selection; other content goes into each cell. Selects the cells. False
// when one doesn't take its content, and when copied cells with content would find no place: they
// would reach out of the table or the selection, or lie where a merged cell covers them.
bool pasteIntoCells(EditScope& scope, const ClipContents& clip);

}  // namespace qro_write_ctrl
