#pragma once

#include "math/ctrl/layout/MathTextLayoutBuilder.h"

namespace qro_write_ctrl {

struct ParagraphText;
struct TabInfo;
class WriteTextLayoutBuilder;

// Builds the text of an equation as that of the line that shows it. Everything belongs to the line.
class WriteMathTextLayoutBuilder final : public qro_math_ctrl::MathTextLayoutBuilder {
public:
    // The paragraph is the one that holds the equation.
    WriteMathTextLayoutBuilder(WriteTextLayoutBuilder& builder, const ParagraphText& paragraph,
                               TabInfo& tab)
        : builder_(builder), paragraph_(paragraph), tab_(tab) {}

    qro_text_ctrl::TextLayout* Build(qro_text::ParagraphNode& paragraph,
                                     qro_text_ctrl::IParagraphReader& reader, int startPosition,
                                     int paragraphStart, float width, float height, int& result,
                                     int stopPosition, float fontScale) override;

private:
    WriteTextLayoutBuilder& builder_;
    const ParagraphText& paragraph_;
    TabInfo& tab_;
};

}  // namespace qro_write_ctrl
