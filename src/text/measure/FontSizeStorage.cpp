/*
 * Looks up and adds measurements under one mutex, with a cache of widths that is asked before
 * locking.
 */
#include "text/measure/FontSizeStorage.h"

#include <bit>

namespace qro_renderer {

namespace {

uint64_t MakeKey(int index, uint32_t codePoint) {
    // Index 2 with character 0x41 gives 0x200000041.
    return static_cast<uint64_t>(index) << 32 | codePoint;
}

}  // namespace

const FontMetricsInt* FontSizeStorage::GetFontMetrics(int index) const {
    const std::lock_guard lock(mutex_);
    const auto found = metrics_.find(index);
    // Map entries don't move when others are added, so the pointer stays good after the lock is
    // released.
    return found != metrics_.end() ? &found->second : nullptr;
}

const FontMetricsInt& FontSizeStorage::AddFontMetrics(int index, const FontMetricsInt& metrics) {
    const std::lock_guard lock(mutex_);
    // A second call for an index keeps and returns the first record.
    return metrics_.try_emplace(index, metrics).first->second;
}

float FontSizeStorage::GetCharacterWidth(int index, uint32_t codePoint) const {
    // The style stays false because the index already stands for it.
    const qro_common::CharKey key{codePoint, index, false, false};
    if (const std::optional<uint32_t> recent = recentWidths_.Get(key))
        return std::bit_cast<float>(*recent);
    const std::lock_guard lock(mutex_);
    const auto found = characterWidths_.find(MakeKey(index, codePoint));
    if (found == characterWidths_.end())
        return 0;
    if (found->second > 0)
        recentWidths_.Set(key, std::bit_cast<uint32_t>(found->second));
    return found->second;
}

void FontSizeStorage::AddCharacterWidth(int index, uint32_t codePoint, float width) {
    const std::lock_guard lock(mutex_);
    characterWidths_[MakeKey(index, codePoint)] = width;
    // The cache must change too, or it could go on answering with a replaced width.
    recentWidths_.Set({codePoint, index, false, false}, std::bit_cast<uint32_t>(width));
}

}  // namespace qro_renderer
