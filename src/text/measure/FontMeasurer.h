#pragma once

#include <cstdint>

#include "base/NonCopyable.h"

namespace qro_common {
class FontManager;
class FontMetrics;
}  // namespace qro_common

namespace qro_text_ctrl {

// Measures one font at one size and style; sizes and results are twips.
class FontMeasurer : public qro_base::NonCopyable {
public:
    FontMeasurer();

    // The metrics of the font itself; null when it has none.
    virtual const qro_common::FontMetrics* ResolveFontMetrics();
    virtual void SetFontIndex(int fontIndex) { fontIndex_ = fontIndex; }
    float GetCharacterWidth(uint32_t codePoint);

    void SetSize(float size) { size_ = size; }
    void SetStyle(bool bold, bool italic) {
        bold_ = bold;
        italic_ = italic;
    }

    // Fills the values below for the font, size and style that were set. A font without any
    // usable metrics gets 0.
    void Measure();
    float GetUnitsPerEm() const { return unitsPerEm_; }
    float GetAscent() const { return ascent_; }
    float GetDescent() const { return descent_; }
    float GetLeading() const { return leading_; }

protected:
    int fontIndex_ = -1;
    qro_common::FontManager* fontManager_;
    float size_ = 0;
    bool bold_ = false;
    bool italic_ = false;

private:
    float unitsPerEm_ = 0;
    float ascent_ = 0;
    float descent_ = 0;
    float leading_ = 0;
};

}  // namespace qro_text_ctrl
