#pragma once

#include "common/JCValue.h"
#include "text/formats/TextDirectionValue.h"

namespace qro_text {
class ParagraphNode;
}
namespace qro_write_filter {
class TabsInfo;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;

// A paragraph as its lines see it: the same from the first line to the last.
struct ParagraphText {
    qro_text::ParagraphNode& node;
    IWriteParagraphReader& reader;
    const qro_write_filter::TabsInfo* tabs;  // null for a paragraph without a format
    qro_text::TextDirectionValue::DIRECTION direction;
    bool rightToLeft;
    qro_common::JCValue::TYPE alignment;
    int start;              // in the story
    float availableLength;  // of a line, as the container offers it
};

}  // namespace qro_write_ctrl
