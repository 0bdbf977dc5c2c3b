#include "write/ctrl/layout/lines/WriteMathTextLayoutBuilder.h"

#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"

namespace qro_write_ctrl {

qro_text_ctrl::TextLayout* WriteMathTextLayoutBuilder::Build(
    qro_text::ParagraphNode& /*paragraph*/, qro_text_ctrl::IParagraphReader& /*reader*/,
    int startPosition, int /*paragraphStart*/, float width, float height, int& result,
    int stopPosition, float fontScale) {
    auto outcome = static_cast<LayoutResult>(result);
    WriteTextLayout* text = builder_.Build({.paragraph = paragraph_,
                                            .start = startPosition,
                                            .tab = tab_,
                                            .area = {0, 0, width, height},
                                            .stop = stopPosition,
                                            .fontScale = fontScale},
                                           outcome);
    result = outcome;
    return text;
}

}  // namespace qro_write_ctrl
