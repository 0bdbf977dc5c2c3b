/*
 * Lets the equation code build its texts with the paragraph's text builder, and look up the font
 * sizes and math formats of its runs. Texts are built from an adjusted copy of the paragraph's
 * settings. Sizes are resolved through the format hierarchy once per run format and then kept as
 * long as this object lives.
 */
#include "write/ctrl/layout/lines/WriteMathTextLayoutBuilder.h"

#include <vector>

#include "math/model/MathRunFormat.h"
#include "math/model/MathTextNode.h"
#include "write/ctrl/layout/LineContext.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

WriteMathTextLayoutBuilder::WriteMathTextLayoutBuilder(WriteTextLayoutBuilder& builder,
                                                       const ParagraphText& paragraph,
                                                       LineContext& context)
    : builder_(builder), paragraph_(paragraph), context_(context) {
    // Changes only the copy, so the paragraph around the equation keeps its own tabs, direction
    // and alignment.
    paragraph_.tabs = nullptr;
    paragraph_.direction = qro_text::TextDirectionValue::LR_TB;
    paragraph_.alignment = qro_common::JCValue::LEFT;
}

std::unique_ptr<qro_text_ctrl::TextLayout> WriteMathTextLayoutBuilder::Build(int start, int stop,
                                                                             float fontScale) {
    // The builder needs somewhere to put its result, but here it is dropped: a null text is all
    // the caller can learn from.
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

float WriteMathTextLayoutBuilder::GetFontSize(const qro_text::Node& run) const {
    // Inserts 0 for a format not met before, which the block below replaces; a later run with the
    // same format index skips the walk up the tree.
    const auto [size, isNew] = fontSizes_.try_emplace(run.GetFormatIndex());
    if (isNew) {
        std::vector<const qro_text::Node*> path;
        for (const qro_text::Node* node = &run; node; node = node->GetParent())
            path.push_back(node);
        // The other resolver stands where the text is read.
        qro_write_filter::WriteFormatResolveHandler& resolver =
            context_.GetNumberingFormatResolver();
        resolver.Reset();
        // The path was gathered from the run upwards, so it is pushed in reverse, the outermost
        // node first and the run last.
        for (auto node = path.rbegin(); node != path.rend(); ++node)
            resolver.PushNode(*node);
        size->second = resolver.GetRunResolver().GetSize();
        // Has to follow the reading of the size, and leaves none of this path behind for the next
        // user of the shared resolver.
        resolver.Reset();
    }
    return size->second;
}

const qro_math::MathRunFormat* WriteMathTextLayoutBuilder::GetFormat(
    const qro_math::MathTextNode& text) const {
    const int index = text.GetMathRunFormatIndex();
    return index < 0 ? nullptr : context_.GetFormatManager().GetMathRunFormats().Get(index);
}

}  // namespace qro_write_ctrl
