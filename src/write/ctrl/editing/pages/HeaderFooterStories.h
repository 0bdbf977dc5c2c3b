#pragma once

#include <memory>

namespace qro_ctrl {
class CompoundEdit;
}
namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

class EditScope;
class WriteDocumentSession;

// Adds a header or footer with this paragraph to the document, and answers its story id. No section
// shows it yet.
int addHeaderFooter(EditScope& scope, int type, std::unique_ptr<qro_text::ParagraphNode> paragraph);
// Without an edit, it isn't recorded.
int addHeaderFooter(WriteDocumentSession& session, int type,
                    std::unique_ptr<qro_text::ParagraphNode> paragraph,
                    qro_ctrl::CompoundEdit* edit);

// Puts the caret into a header or footer. The selection in the text waits until it is left.
void enterHeaderFooter(WriteDocumentSession& session, int storyId, int position = 0);

}  // namespace qro_write_ctrl
