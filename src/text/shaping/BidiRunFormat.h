#pragma once

#include <cstdint>

#include "base/Clonable.h"

namespace qro_text {

// What decides how a run of complex-script text is shaped. The bidirectional reader compares the
// records of neighbouring runs to find where shaping has to start anew.
class BidiRunFormat final : public qro_base::Clonable {
public:
    BidiRunFormat() = default;
    BidiRunFormat(int font, float size, short spacing, unsigned short width,
                  unsigned char vertAlign, bool bold, bool italic, bool smallCaps);

    BidiRunFormat* Clone() const override { return new BidiRunFormat(*this); }
    void Reset() { *this = BidiRunFormat(); }

    int GetFont() const { return font_; }
    void SetFont(int font) { font_ = font; }
    float GetSize() const { return size_; }
    void SetSize(float size);
    int16_t GetSpacing() const { return spacing_; }
    void SetSpacing(int16_t spacing) { spacing_ = spacing; }
    uint16_t GetWidth() const { return width_; }
    void SetWidth(uint16_t width) { width_ = width; }
    uint8_t GetVertAlign() const { return vertAlign_; }
    void SetVertAlign(uint8_t vertAlign) { vertAlign_ = vertAlign; }
    bool GetBold() const { return bold_; }
    void SetBold(bool bold) { bold_ = bold; }
    bool GetItalic() const { return italic_; }
    void SetItalic(bool italic) { italic_ = italic; }
    bool GetSmallCaps() const { return smallCaps_; }
    void SetSmallCaps(bool smallCaps) { smallCaps_ = smallCaps; }

    auto operator<=>(const BidiRunFormat&) const = default;

private:
    int font_ = -1;
    float size_ = 0;
    int16_t spacing_ = 0;
    uint16_t width_ = 0;
    uint8_t vertAlign_ = 0;
    bool bold_ = false;
    bool italic_ = false;
    bool smallCaps_ = false;
};

}  // namespace qro_text
