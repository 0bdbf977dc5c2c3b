#pragma once

#include "math/ctrl/layout/MathTextLayoutBuilder.h"
#include "write/ctrl/layout/lines/ParagraphText.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class WriteTextLayoutBuilder;

// Builds the text of an equation as that of the paragraph that holds it, but from left to right and
// without a limit.
class WriteMathTextLayoutBuilder final : public qro_math_ctrl::MathTextLayoutBuilder {
public:
    WriteMathTextLayoutBuilder(WriteTextLayoutBuilder& builder, const ParagraphText& paragraph,
                               const qro_write::FormatManager& formats);

    std::unique_ptr<qro_text_ctrl::TextLayout> Build(int start, int stop, float fontScale) override;
    const qro_math::MathRunFormat* GetFormat(const qro_math::MathTextNode& text) const override;

private:
    WriteTextLayoutBuilder& builder_;
    ParagraphText paragraph_;
    const qro_write::FormatManager& formats_;
    TabInfo tab_;
};

}  // namespace qro_write_ctrl
