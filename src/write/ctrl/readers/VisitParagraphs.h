#pragma once

#include <utility>

#include "write/ctrl/readers/ParagraphFormatReader.h"

namespace qro_write_ctrl {

// Shows the paragraphs that a range of a story meets to a function, with the reader that stands
// there, until the function answers true. Answers whether it did.
template <typename Visit>
bool visitParagraphs(qro_write::Document& document, int storyId, int start, int end,
                     const Visit& visit) {
    ParagraphFormatReader reader(document, storyId, false);
    const qro_text::ParagraphNode* last = nullptr;
    int runStart = 0;
    int runLength = 0;
    int nodeType = 0;
    bool changed = false;
    for (bool more = reader.Init(start);
         more && reader.Read(runStart, runLength, nodeType, changed, changed) && runStart < end;
         more = reader.CheckState()) {
        const qro_text::ParagraphNode* paragraph = reader.GetParagraphNode();
        if (paragraph != std::exchange(last, paragraph) && visit(reader, *paragraph))
            return true;
    }
    return false;
}

}  // namespace qro_write_ctrl
