#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/colors/Color.h"

namespace qro_text {

struct BORDER_STYLE {
    // The values between ART_FIRST and ART_LAST are the picture borders of DOC files.
    enum Enum : int {
        NONE = 0,
        SINGLE = 1,
        THICK = 2,
        DOUBLE = 3,
        DOTTED = 4,
        DASHED = 5,
        DOT_DASH = 6,
        DOT_DOT_DASH = 7,
        TRIPLE = 8,
        THIN_THICK_SMALL_GAP = 9,
        THICK_THIN_SMALL_GAP = 10,
        THIN_THICK_THIN_SMALL_GAP = 11,
        THIN_THICK_MEDIUM_GAP = 12,
        THICK_THIN_MEDIUM_GAP = 13,
        THIN_THICK_THIN_MEDIUM_GAP = 14,
        THIN_THICK_LARGE_GAP = 15,
        THICK_THIN_LARGE_GAP = 16,
        THIN_THICK_THIN_LARGE_GAP = 17,
        WAVE = 18,
        DOUBLE_WAVE = 19,
        DASH_SMALL_GAP = 20,
        DASH_DOT_STROKED = 21,
        THREE_D_EMBOSS = 22,
        THREE_D_ENGRAVE = 23,
        OUTSET = 24,
        INSET = 25,
        ART_FIRST = 26,
        ART_LAST = 189,
        NIL = 190,
    };
};

// One line of a border; widths and distances are twips.
class BorderLine final : public qro_base::Clonable {
public:
    BorderLine() = default;
    // The RGB value counts only when the colour isn't automatic.
    BorderLine(BORDER_STYLE::Enum style, float width, short space, bool automatic,
               qro_common::ColorValue::Rgb rgb, bool frame, bool shadow, bool extra) {
        Set(style, width, space, automatic, rgb, frame, shadow, extra);
    }

    BorderLine* Clone() const override { return new BorderLine(*this); }
    void Set(BORDER_STYLE::Enum style, float width, short space, bool automatic,
             qro_common::ColorValue::Rgb rgb, bool frame, bool shadow, bool extra);
    void Reset() { *this = BorderLine(); }

    BORDER_STYLE::Enum GetStyle() const { return style_; }
    void SetStyle(BORDER_STYLE::Enum style) { style_ = style; }
    float GetWidth() const { return width_; }
    void SetWidth(float width);
    // The distance from the text.
    int16_t GetSpace() const { return space_; }
    void SetSpace(int16_t space) { space_ = space; }
    const qro_common::Color& GetColor() const { return color_; }
    void SetColor(const qro_common::Color& color) { color_ = color; }
    bool GetFrame() const { return frame_; }
    void SetFrame(bool frame) { frame_ = frame; }
    bool GetShadow() const { return shadow_; }
    void SetShadow(bool shadow) { shadow_ = shadow; }
    // Carried along; lines that differ only here are equal.
    bool GetExtra() const { return extra_; }
    void SetExtra(bool extra) { extra_ = extra; }

    // Whether the two join into one line where they meet.
    bool IsConnectable(const BorderLine& other) const;

    bool operator==(const BorderLine& other) const;
    // Plain lines come before compound ones.
    bool operator<(const BorderLine& other) const;

private:
    auto Key() const;

    BORDER_STYLE::Enum style_ = BORDER_STYLE::NONE;
    float width_ = 0;
    int16_t space_ = 0;
    qro_common::Color color_;
    bool frame_ = false;
    bool shadow_ = false;
    bool extra_ = false;
};

}  // namespace qro_text
