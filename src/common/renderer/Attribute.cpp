/*
 * Implements setters that keep derived paint state in step. Text scale and skew raise their own
 * flags, and only when the value differs.
 */
#include "common/renderer/Attribute.h"

namespace qro_renderer {

void Attribute::SetTextScaleX(float scale) {
    if (scale == textScaleX_)
        return;
    textScaleX_ = scale;
    flags_ |= SCALE_CHANGED;
}

void Attribute::SetTextSkewX(float skew) {
    if (skew == textSkewX_)
        return;
    textSkewX_ = skew;
    flags_ |= SKEW_CHANGED;
}

void Attribute::SetFontStyle(int font, bool bold, bool italic) {
    // Passes -1, so no script variant is chosen.
    SetFontStyle(font, -1, bold, italic);
}

void Attribute::SetColor(unsigned int argb) {
    Change(color_, argb);
    alpha_ = static_cast<unsigned char>(argb >> 24);
}

void Attribute::SetAlpha(unsigned char alpha) {
    // Going through SetColor keeps alpha_ and the colour equal: alpha 0x80 turns 0xFF112233 into
    // 0x80112233.
    SetColor((color_ & 0x00FFFFFF) | static_cast<unsigned int>(alpha) << 24);
}

}  // namespace qro_renderer
