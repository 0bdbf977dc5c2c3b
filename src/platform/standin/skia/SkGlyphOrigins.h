#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

struct hb_face_t;

/// Which glyphs a shaped glyph was made of: the substitutions of a font, read backwards.
class SkGlyphOrigins {
public:
    explicit SkGlyphOrigins(hb_face_t* face);

    /// In reading order; null for a glyph that no substitution produces.
    const std::vector<uint32_t>* find(uint32_t glyph) const;

private:
    class TableReader;

    std::unordered_map<uint32_t, std::vector<uint32_t>> origins_;
};
