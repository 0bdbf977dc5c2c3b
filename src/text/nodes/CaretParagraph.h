#pragma once

namespace qro_text {

class ParagraphNode;

// Behind a table that ends a text there has to be a place for the caret. Where a file has no
// paragraph there, an empty one is added, which takes no room and isn't saved. Once it holds text,
// or the table is gone, it is like any other.
ParagraphNode* MakeCaretParagraph();
bool IsCaretParagraph(const ParagraphNode& paragraph);

}  // namespace qro_text
