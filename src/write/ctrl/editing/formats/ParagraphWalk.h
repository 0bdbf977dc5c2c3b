#pragma once

#include <functional>

#include "write/model/Forward.h"

namespace qro_text {
class ParagraphNode;
}
namespace qro_write_filter {
class WriteFormatResolveHandler;
}

namespace qro_write_ctrl {

// Goes through the paragraphs that meet a part of a story, hidden ones and those in tables too; an
// empty part meets the paragraph that it stands in. The resolver stands on the paragraph, whose
// start counts from that of the story. The story must not change meanwhile.
using ParagraphVisitor = std::function<void(qro_text::ParagraphNode& paragraph, int start,
                                            qro_write_filter::WriteFormatResolveHandler&)>;
void WalkParagraphs(const qro_write::Document& document, const qro_write::Story& story, int from,
                    int to, const ParagraphVisitor& visit);

}  // namespace qro_write_ctrl
