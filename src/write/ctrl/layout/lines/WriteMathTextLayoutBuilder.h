#pragma once

#include <map>

#include "math/ctrl/layout/MathTextLayoutBuilder.h"
#include "write/ctrl/layout/lines/ParagraphText.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class LineContext;
class WriteTextLayoutBuilder;

// Builds the text of an equation as that of the paragraph that holds it, but from left to right and
// without a limit.
class WriteMathTextLayoutBuilder final : public qro_math_ctrl::MathTextLayoutBuilder {
public:
    WriteMathTextLayoutBuilder(WriteTextLayoutBuilder& builder, const ParagraphText& paragraph,
                               LineContext& context);

    std::unique_ptr<qro_text_ctrl::TextLayout> Build(int start, int stop, float fontScale) override;
    float GetFontSize(const qro_text::Node& run) const override;
    const qro_math::MathRunFormat* GetFormat(const qro_math::MathTextNode& text) const override;

private:
    WriteTextLayoutBuilder& builder_;
    ParagraphText paragraph_;
    LineContext& context_;
    TabInfo tab_;
    mutable std::map<int, float> fontSizes_;  // by run format
};

}  // namespace qro_write_ctrl
