#include "text/measure/FontSizeStorage.h"

#include <bit>

namespace qro_renderer {

namespace {

uint64_t MakeKey(int index, uint32_t item) {
    return static_cast<uint64_t>(index) << 32 | item;
}

}  // namespace

const FontMetricsInt* FontSizeStorage::GetFontMetrics(int index) const {
    const std::lock_guard lock(mutex_);
    const auto found = metrics_.find(index);
    return found != metrics_.end() ? &found->second : nullptr;
}

const FontMetricsInt& FontSizeStorage::AddFontMetrics(int index, const FontMetricsInt& metrics) {
    const std::lock_guard lock(mutex_);
    return metrics_.try_emplace(index, metrics).first->second;
}

float FontSizeStorage::GetCharacterWidth(int index, uint32_t codePoint) const {
    const qro_common::CharKey key{codePoint, index, false, false};
    if (const std::optional<uint32_t> recent = recentWidths_.Get(key))
        return std::bit_cast<float>(*recent);
    const float width = Find(characterWidths_, index, codePoint);
    if (width > 0)
        recentWidths_.Set(key, std::bit_cast<uint32_t>(width));
    return width;
}

void FontSizeStorage::AddCharacterWidth(int index, uint32_t codePoint, float width) {
    Add(characterWidths_, index, codePoint, width);
    recentWidths_.Set({codePoint, index, false, false}, std::bit_cast<uint32_t>(width));
}

float FontSizeStorage::GetGlyphWidth(int index, int glyph) const {
    return Find(glyphWidths_, index, static_cast<uint32_t>(glyph));
}

void FontSizeStorage::AddGlyphWidth(int index, int glyph, float width) {
    Add(glyphWidths_, index, static_cast<uint32_t>(glyph), width);
}

float FontSizeStorage::Find(const Widths& widths, int index, uint32_t item) const {
    const std::lock_guard lock(mutex_);
    const auto found = widths.find(MakeKey(index, item));
    return found != widths.end() ? found->second : 0;
}

void FontSizeStorage::Add(Widths& widths, int index, uint32_t item, float width) {
    const std::lock_guard lock(mutex_);
    widths[MakeKey(index, item)] = width;
}

}  // namespace qro_renderer
