#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

struct hb_font_t;

namespace qro_ni {

// All that decides how a run of text is shaped.
struct ShapedRunKey {
    const hb_font_t* font = nullptr;  // one of ShapingFonts
    uint32_t script = 0;              // an hb_script_t
    bool rightToLeft = false;
    // The run with what stands around it: the letters there join with its own.
    std::u16string text;
    uint32_t start = 0;  // of the run, in the text
    uint32_t length = 0;

    bool operator==(const ShapedRunKey&) const = default;
};

// Lengths are hundredths of the font size, with y upwards.
struct ShapedGlyph {
    uint32_t id = 0;
    uint32_t cluster = 0;  // the character that it begins with, counted from the start of the run
    float xOffset = 0;
    float yOffset = 0;
    float xAdvance = 0;
    float yAdvance = 0;
    bool joinsPrevious = false;  // looks different without what stands before it

    bool operator==(const ShapedGlyph&) const = default;
};

struct ShapedRun {
    // What may happen before a character.
    struct Edges {
        bool grapheme = false;  // one begins there
        bool line = false;      // the line may end there
    };

    std::vector<ShapedGlyph> glyphs;  // in the order of the text, whatever its direction
    std::vector<Edges> edges;         // by character
};

}  // namespace qro_ni

template <>
struct std::hash<qro_ni::ShapedRunKey> {
    size_t operator()(const qro_ni::ShapedRunKey& key) const noexcept {
        return std::hash<std::u16string>()(key.text) ^ std::hash<const void*>()(key.font) ^
               key.start;
    }
};
