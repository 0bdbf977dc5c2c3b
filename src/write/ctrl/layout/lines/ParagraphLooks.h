#pragma once

#include <cstdint>

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

class ParagraphContext;
struct ParagraphRequest;

// A hash of all that the lines of a paragraph depend on: its text, its formats, and what its column
// and page want of it. The indents have to be those of the paragraph. 0 when more than that counts,
// such as a note, a list number or an object beside the text.
uint64_t HashLooks(const ParagraphContext& context, const qro_text::ParagraphNode& paragraph,
                   const ParagraphRequest& request);

}  // namespace qro_write_ctrl
