#pragma once

#include <memory>
#include <string_view>

#include "write/model/Forward.h"

namespace qro_text {
class CompositeNode;
class Node;
class RunFormat;
}  // namespace qro_text

namespace qro_write_ctrl {

class WriteDocumentSession;

// What a typed line feed becomes.
struct TypedBreak {
    enum Enum : int { PARAGRAPH = 0, LINE = 1, PAGE = 2, SECTION = 3 };
};

// The format of what is typed at the caret, which stands at the position.
qro_text::RunFormat getTypedFormat(WriteDocumentSession& session, const qro_write::Story& story,
                                   int position);

// Content for a position of a story, in the format of its caret: a single tab or line feed, or text
// that is cut into runs by its direction. The paragraphs look like that of the reference. Pages and
// sections are broken in the body only. The text isn't empty. Text up to `end` is about to go.
std::unique_ptr<qro_text::CompositeNode> createTextPasteContents(
    WriteDocumentSession& session, std::u16string_view text, const qro_text::Node& reference,
    const qro_write::Story& story, int position, int breakKind, int end = -1);

}  // namespace qro_write_ctrl
