#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <unordered_map>

#include "common/Storage.h"
#include "common/renderer/FontMetricsInt.h"
#include "fonts/metrics/CharacterCache.h"
#include "text/measure/FontSize.h"

namespace qro_renderer {

// The fonts, sizes and styles that a view has measured, with what was measured for each. Entries
// are only ever added. Layout and drawing use it at the same time.
class FontSizeStorage {
public:
    FontSizeStorage() = default;
    FontSizeStorage(const FontSizeStorage&) = delete;
    FontSizeStorage& operator=(const FontSizeStorage&) = delete;
    virtual ~FontSizeStorage() = default;

    int Register(const FontSize& fontSize) { return fontSizes_.Register(fontSize); }
    // Throws std::out_of_range for an index that Register didn't give.
    const FontSize& Get(int index) const { return *fontSizes_.Get(index); }
    int GetSize() const { return fontSizes_.GetSize(); }

    // Null until they were added. The record lives as long as the storage.
    const FontMetricsInt* GetFontMetrics(int index) const;
    const FontMetricsInt& AddFontMetrics(int index, const FontMetricsInt& metrics);

    // Widths in twips; 0 until they were added.
    float GetCharacterWidth(int index, uint32_t codePoint) const;
    void AddCharacterWidth(int index, uint32_t codePoint, float width);

private:
    qro_common::Storage<FontSize> fontSizes_;
    // Answers for most characters without a lock.
    mutable qro_common::CharacterCache recentWidths_;
    mutable std::mutex mutex_;  // guards everything below
    std::map<int, FontMetricsInt> metrics_;
    // By font-size index in the upper half and character in the lower.
    std::unordered_map<uint64_t, float> characterWidths_;
};

}  // namespace qro_renderer
