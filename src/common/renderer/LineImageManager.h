#pragma once

#include "base/NonCopyable.h"
#include "common/renderer/StrokeType.h"

#include <compare>
#include <map>
#include <memory>
#include <mutex>

namespace qro_common {
class FontManager;
}

namespace qro_graphics {
class Bitmap;
}

namespace qro_renderer {

// The tiles that wave lines are drawn from, made once for each type, pair of colours and width. Any
// thread may ask for one.
class LineImageManager : public qro_base::NonCopyable {
public:
    static LineImageManager& GetInstance();

    ~LineImageManager() override;

    // A tile that stays the cache's, or null when it can't be made. Colours are ARGB.
    const qro_graphics::Bitmap* Get(qro_common::FontManager& fontManager, StrokeType::TYPE type,
                                    unsigned int color, unsigned int secondColor, float width);
    // A new tile; the caller's.
    qro_graphics::Bitmap* CreateLineBitmap(qro_common::FontManager& fontManager,
                                           StrokeType::TYPE type, unsigned int color,
                                           unsigned int secondColor, float width) const;

private:
    struct LineKey {
        int type;
        unsigned int color;
        unsigned int secondColor;
        float width;

        auto operator<=>(const LineKey&) const = default;
    };

    LineImageManager();

    std::mutex mutex_;
    std::map<LineKey, std::unique_ptr<const qro_graphics::Bitmap>> tiles_;
};

}  // namespace qro_renderer
