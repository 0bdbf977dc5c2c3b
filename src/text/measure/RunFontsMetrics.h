#pragma once

#include "common/renderer/FontMetricsInt.h"

namespace qro_text_ctrl {

// What was measured for the four fonts of a run, in twips.
struct RunFontsMetrics {
    qro_renderer::FontMetricsInt ascii;
    qro_renderer::FontMetricsInt hAnsi;
    qro_renderer::FontMetricsInt eastAsia;
    qro_renderer::FontMetricsInt cs;
};

}  // namespace qro_text_ctrl
