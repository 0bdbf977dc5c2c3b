#include "write/ctrl/layout/lines/WriteMathTextLayoutBuilder.h"

#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"

namespace qro_write_ctrl {

WriteMathTextLayoutBuilder::WriteMathTextLayoutBuilder(WriteTextLayoutBuilder& builder,
                                                       const ParagraphText& paragraph)
    : builder_(builder), paragraph_(paragraph) {
    paragraph_.tabs = nullptr;
    paragraph_.direction = qro_text::TextDirectionValue::LR_TB;
    paragraph_.alignment = qro_common::JCValue::LEFT;
}

std::unique_ptr<qro_text_ctrl::TextLayout> WriteMathTextLayoutBuilder::Build(int start, int stop,
                                                                             float fontScale) {
    LayoutResult result = RESULT_NEXT_ITEM;
    return std::unique_ptr<qro_text_ctrl::TextLayout>(
        builder_.Build({.paragraph = paragraph_,
                        .start = start,
                        .tab = tab_,
                        .area = {0, 0, UNBOUNDED, UNBOUNDED},
                        .stop = stop,
                        .fontScale = fontScale},
                       result));
}

}  // namespace qro_write_ctrl
