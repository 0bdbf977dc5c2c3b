#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace qro_text_ctrl {

// The text that goes into shaping, with its fonts.
class ParagraphInfo {
public:
    struct FontInfo {
        uint32_t start = 0;  // in the collected text
        uint32_t length = 0;
        int font = -1;
        bool bold = false;
        bool italic = false;
    };

    void Clear();
    // Starts a new font run; a stretch begins with this form.
    void AddChar(char16_t c, int font, bool bold, bool italic);
    // Continues the last font run.
    void AddChar(char16_t c);

    uint32_t GetTextLength() const { return static_cast<uint32_t>(text_.size()); }
    // Copies as much as fits, without a closing zero, and answers how much that was.
    uint32_t GetText(char16_t* buffer, uint32_t capacity) const;
    const std::u16string& GetText() const { return text_; }
    // The font run that holds a character of the text; null when there is none.
    const FontInfo* GetFontInfo(uint32_t index) const;
    uint32_t GetFontInfoCount() const { return static_cast<uint32_t>(fonts_.size()); }

private:
    std::u16string text_;
    std::vector<FontInfo> fonts_;
};

}  // namespace qro_text_ctrl
