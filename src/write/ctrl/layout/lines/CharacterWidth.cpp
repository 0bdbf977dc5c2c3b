/*
 * Measures one character apart from any text: the line's own RunMeasurer measures the run format,
 * and the character's width is multiplied by the scale of that run.
 */
#include "write/ctrl/layout/lines/CharacterWidth.h"

#include "write/ctrl/layout/LineContext.h"
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"

namespace qro_write_ctrl {

float GetCharWidthWithRunFormat(LineContext& context,
                                const qro_write_filter::RunFormatResolver& resolver, char16_t c) {
    RunMeasurer& measurer = context.GetTextLayoutBuilder().GetRunMeasurer();
    const RunMeasure& run = measurer.Measure(resolver, {});
    return measurer.GetCharacterWidth(run, c) * run.scale;
}

}  // namespace qro_write_ctrl
