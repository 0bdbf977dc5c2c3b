#pragma once

#include <vector>

#include "write/ctrl/story/Range.h"
#include "write/model/Forward.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

// A paragraph as the commands for lists see it.
struct ListParagraph {
    qro_text::ParagraphNode* node = nullptr;
    int start = 0;       // in its story
    int reference = -1;  // to the list and the level that it is on
    int leftIndent = 0;  // as laid out
    bool isRightToLeft = false;
    // An empty one only at the start of a cell, and none that a merged cell hides.
    bool isNumberable = false;
    bool isListedByStyle = false;  // whatever its own format says
    bool isIndentedInCharacters = false;
    bool isHeading = false;
};

// Those that meet the ranges, in their order.
std::vector<ListParagraph> CollectListParagraphs(const qro_write::Document& document,
                                                 const std::vector<Range>& ranges);

// The reference of the paragraph before a position, beyond empty ones that are in no list. -1 when
// that is in no list either, or when there is none.
int FindListBefore(const qro_write::Document& document, const qro_write::Story& story,
                   int position);

}  // namespace qro_write_ctrl
