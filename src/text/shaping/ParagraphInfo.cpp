#include "text/shaping/ParagraphInfo.h"

#include <algorithm>

namespace qro_text_ctrl {

void ParagraphInfo::Clear() {
    text_.clear();
    fonts_.clear();
}

void ParagraphInfo::AddChar(char16_t c, int font, bool bold, bool italic) {
    fonts_.push_back({GetTextLength(), 1, font, bold, italic});
    text_.push_back(c);
}

void ParagraphInfo::AddChar(char16_t c) {
    text_.push_back(c);
    ++fonts_.back().length;
}

uint32_t ParagraphInfo::GetText(char16_t* buffer, uint32_t capacity) const {
    return static_cast<uint32_t>(text_.copy(buffer, capacity));
}

const ParagraphInfo::FontInfo* ParagraphInfo::GetFontInfo(uint32_t index) const {
    const auto found = std::ranges::find_if(fonts_, [index](const FontInfo& font) {
        return font.start <= index && index < font.start + font.length;
    });
    return found != fonts_.end() ? &*found : nullptr;
}

}  // namespace qro_text_ctrl
