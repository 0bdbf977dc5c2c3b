#pragma once

#include "text/formats/TextDirectionValue.h"

namespace qro_write_filter {
class TabsInfo;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;
class KeptParagraphs;

// What a column, cell, note or text box tells a paragraph.
struct ParagraphRequest {
    IWriteParagraphReader& reader;
    const qro_write_filter::TabsInfo* tabs;  // null for a paragraph without a format
    qro_text::TextDirectionValue::DIRECTION direction;
    bool rightToLeft;
    bool firstInColumn;  // nothing stands above the paragraph
    int start;           // of the text that is left, in the story
    // The corner of the free area at which lines start to follow each other: the top left one, or
    // for a right-to-left stack of lines the top right one. A border may move it.
    float& x;
    float& y;
    float width;
    float height;
    KeptParagraphs* kept = nullptr;  // which may spare the paragraph its layout
};

}  // namespace qro_write_ctrl
