#pragma once

#include "common/shapes/PatternImageValue.h"

#include <compare>
#include <map>
#include <memory>
#include <mutex>

namespace qro_graphics {
class Bitmap;
}

namespace qro_renderer {

// The 8 x 8 tiles of pattern fills, made once for each style and pair of colours. Any thread may
// ask for one.
class PatternImageManager {
public:
    static PatternImageManager& GetInstance();

    virtual ~PatternImageManager();

    // A tile that stays the cache's, or null when it can't be made. Colours are ARGB. A style
    // without a pattern gives a plain tile of the foreground.
    const qro_graphics::Bitmap* Get(qro_common::PatternImageValue::STYLE style,
                                    unsigned int background, unsigned int foreground);

    // The style with these eight rows, or NONE. The size is not needed.
    qro_common::PatternImageValue::STYLE GetStyle(const unsigned char* bits,
                                                  unsigned int size) const;
    // Turns 8 x 8 ARGB pixels into the rows of a pattern, black as 1. Returns an array of 64 bytes,
    // of which the first eight are the rows; the caller deletes it. Null for another count.
    unsigned char* CreatePattern(const unsigned int* pixels, unsigned int count) const;

private:
    struct PatternImageKey {
        unsigned char style;
        unsigned int background;
        unsigned int foreground;

        auto operator<=>(const PatternImageKey&) const = default;
    };

    PatternImageManager();
    static std::unique_ptr<qro_graphics::Bitmap> CreateTile(const PatternImageKey& key);

    std::mutex mutex_;
    std::map<PatternImageKey, std::unique_ptr<const qro_graphics::Bitmap>> tiles_;
};

}  // namespace qro_renderer
