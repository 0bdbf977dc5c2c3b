#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <vector>

class SkTypeface;

/// What glyph pictures depend on beside the glyph.
struct SkStrikeKey {
    /// Maps ems to pixels: scale X, skew X, skew Y, scale Y.
    float matrix[4] = {1, 0, 0, 1};
    /// In ems; 0 for none.
    float boldWidth = 0;
    bool antiAlias = true;

    bool operator==(const SkStrikeKey&) const = default;
};

/// The picture of a glyph: how much of each pixel it covers.
struct SkGlyphMask {
    /// From the glyph's whole-pixel origin.
    int left = 0;
    int top = 0;
    int width = 0;
    int height = 0;
    std::vector<uint8_t> coverage;
};

/// Pictures of the glyphs of one face at one size. Safe to use from several threads.
class SkGlyphStrike {
public:
    /// Origins between pixels are told apart in this many steps each way.
    static constexpr int kSteps = 4;

    explicit SkGlyphStrike(const SkStrikeKey& key) : key_(key) {}

    const SkStrikeKey& key() const { return key_; }
    /// Good as long as the strike. The face must be the one that the strike belongs to.
    const SkGlyphMask& mask(const SkTypeface& face, uint32_t glyph, int stepX, int stepY);
    /// Time to start afresh.
    bool isFull() const;

private:
    SkGlyphMask draw(const SkTypeface& face, uint32_t glyph, float x, float y) const;

    SkStrikeKey key_;
    mutable std::mutex mutex_;
    std::unordered_map<uint64_t, std::unique_ptr<SkGlyphMask>> masks_;
    size_t bytes_ = 0;
};
