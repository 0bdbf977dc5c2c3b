#pragma once

#include <memory>

#include "base/NonCopyable.h"
#include "text/measure/FontMeasurer.h"
#include "text/measure/RunFontsMetrics.h"

namespace qro_renderer {
class FontSizeStorage;
}

namespace qro_text_ctrl {

class RunFontsSize;

// Measures the four fonts of one run after the other.
class RunFontsMeasureInfo : public qro_base::NonCopyable {
public:
    RunFontsMeasureInfo();
    ~RunFontsMeasureInfo() override;

    // Turns to a run's fonts and measures them. The record must live on.
    void SetRunFontsSize(const qro_renderer::FontSizeStorage& fontSizes, const RunFontsSize& sizes);
    void Measure(const qro_renderer::FontSizeStorage& fontSizes, int fontSizeIndex,
                 FontMeasurer& measurer, qro_renderer::FontMetricsInt& metrics);

    // The record last set, null before.
    const RunFontsSize* GetRunFontsSize() const { return current_; }
    const RunFontsMetrics& GetRunFontsMetrics() const { return metrics_; }
    // The one that serves a character type.
    FontMeasurer& GetMeasurer(int charType);

private:
    const RunFontsSize* current_ = nullptr;
    std::unique_ptr<FontMeasurer> csMeasurer_;
    FontMeasurer asciiMeasurer_;
    FontMeasurer hAnsiMeasurer_;
    FontMeasurer eastAsiaMeasurer_;
    RunFontsMetrics metrics_;
};

}  // namespace qro_text_ctrl
