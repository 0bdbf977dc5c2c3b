#pragma once

#include "common/JCValue.h"
#include "math/ctrl/layout/MathTextLayoutBuilder.h"
#include "text/formats/TextDirectionValue.h"

namespace qro_write_filter {
class TabsInfo;
}

namespace qro_write_ctrl {

struct TabInfo;
class WriteTextLayoutBuilder;

// Builds the text of an equation as that of the line that shows it. Everything belongs to the line.
class WriteMathTextLayoutBuilder final : public qro_math_ctrl::MathTextLayoutBuilder {
public:
    WriteMathTextLayoutBuilder(WriteTextLayoutBuilder& builder, TabInfo& tab,
                               const qro_write_filter::TabsInfo* tabs,
                               qro_text::TextDirectionValue::DIRECTION direction,
                               qro_common::JCValue::TYPE alignment, bool rightToLeft)
        : builder_(builder), tab_(tab), tabs_(tabs), direction_(direction), alignment_(alignment),
          rightToLeft_(rightToLeft) {}

    // The reader is an IWriteParagraphReader.
    qro_text_ctrl::TextLayout* Build(qro_text::ParagraphNode& paragraph,
                                     qro_text_ctrl::IParagraphReader& reader, int startPosition,
                                     int paragraphStart, float width, float height, int& result,
                                     int stopPosition, float fontScale) override;

private:
    WriteTextLayoutBuilder& builder_;
    TabInfo& tab_;
    const qro_write_filter::TabsInfo* tabs_;
    qro_text::TextDirectionValue::DIRECTION direction_;
    qro_common::JCValue::TYPE alignment_;
    bool rightToLeft_;
};

}  // namespace qro_write_ctrl
