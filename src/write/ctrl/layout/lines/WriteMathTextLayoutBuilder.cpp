#include "write/ctrl/layout/lines/WriteMathTextLayoutBuilder.h"

#include "math/model/MathRunFormat.h"
#include "math/model/MathTextNode.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_ctrl {

WriteMathTextLayoutBuilder::WriteMathTextLayoutBuilder(WriteTextLayoutBuilder& builder,
                                                       const ParagraphText& paragraph,
                                                       const qro_write::FormatManager& formats)
    : builder_(builder), paragraph_(paragraph), formats_(formats) {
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

const qro_math::MathRunFormat* WriteMathTextLayoutBuilder::GetFormat(
    const qro_math::MathTextNode& text) const {
    const int index = text.GetMathRunFormatIndex();
    return index < 0 ? nullptr : formats_.GetMathRunFormats().Get(index);
}

}  // namespace qro_write_ctrl
