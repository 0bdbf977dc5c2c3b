#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <utility>

struct hb_font_t;

namespace qro_ni {

// The font files that text is shaped with. Each is opened once and stays open for the life of the
// process, so a font tells its glyphs from those of any other. Any thread may ask.
class ShapingFonts {
public:
    static ShapingFonts& GetInstance();

    ShapingFonts() = default;
    ShapingFonts(const ShapingFonts&) = delete;
    ShapingFonts& operator=(const ShapingFonts&) = delete;

    // Immutable, and in font units. Null when the file can't be read as a font.
    hb_font_t* Get(const std::string& filePath, int faceIndex);

private:
    struct Destroy {
        void operator()(hb_font_t* font) const;
    };

    std::mutex mutex_;
    std::map<std::pair<std::string, int>, std::unique_ptr<hb_font_t, Destroy>> fonts_;
};

}  // namespace qro_ni
