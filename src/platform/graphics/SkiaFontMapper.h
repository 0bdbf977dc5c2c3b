#pragma once

#include <map>
#include <mutex>
#include <string>
#include <utility>

#include "fonts/FontKeys.h"
#include "platform/graphics/SkiaRef.h"
#include "platform/standin/skia/SkTypeface.h"

namespace qro_common {
class FontInfo;
}

namespace qro_ni {

// Finds the typeface that draws a font of the font manager, and loads each font file once. Any
// thread may ask.
class SkiaFontMapper {
public:
    // The mapper that all drawing shares.
    static SkiaFontMapper& GetInstance();

    SkiaFontMapper() = default;
    SkiaFontMapper(const SkiaFontMapper&) = delete;
    SkiaFontMapper& operator=(const SkiaFontMapper&) = delete;
    virtual ~SkiaFontMapper() = default;

    // A typeface that stays the mapper's; null when no font can be loaded. A font that isn't
    // installed is drawn with one that stands in for it.
    SkTypeface* GetFontStyle(int fontIndex, bool bold, bool italic);
    // The same for text of a script, a Unicode subset number.
    SkTypeface* GetFontStyle(int fontIndex, signed char script, bool bold, bool italic);

private:
    using FaceKey = std::pair<std::string, int>;  // a font file and the face in it

    SkTypeface* LoadFace(const qro_common::FontInfo& description);
    // What was found for font indexes holds until the font manager starts anew.
    void ForgetOldFonts();

    std::mutex mutex_;
    unsigned int startCount_ = 0;  // of the font manager
    std::map<FaceKey, SkiaRef<SkTypeface>> faces_;
    // These point to the faces above.
    std::map<qro_common::FontKey, SkTypeface*> fonts_;
    std::map<qro_common::ScriptFontKey, SkTypeface*> scriptFonts_;
};

}  // namespace qro_ni
