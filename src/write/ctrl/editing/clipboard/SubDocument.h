#pragma once

#include <memory>

#include "write/ctrl/editing/clipboard/ClipContents.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What was copied as a document of its own, for filters that write files. It has the source's
// styles and formats, and must go before the source.
std::unique_ptr<WriteDocumentSession> makeSubDocument(WriteDocumentSession& source,
                                                      const ClipContents& clip);

// Gives the text a last mark of its own: files know only whole paragraphs, the clipboard also parts
// of them.
void closeLastParagraph(qro_write::Document& document);

// The other way round: all that a document says, for pasting into the target, whose format pools
// it shares. Its text loses its styles and keeps their looks. If it was closed, that mark goes.
std::unique_ptr<ClipContents> makeClipContents(qro_write::Document& document,
                                               const qro_write::Document& target, bool isClosed);

}  // namespace qro_write_ctrl
