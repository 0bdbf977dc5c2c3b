#pragma once

#include <cstdint>

#include "common/graphics/Rect.h"

namespace qro_renderer {
class FontSize;
}

namespace qro_write_ctrl {

// What fonts know of letters and the accents at them.
class AccentInk {
public:
    // Whether the font that shows the letter has the one with its accent too.
    static bool HasSameFont(const qro_renderer::FontSize& font, uint32_t letter, uint32_t accented);
    // Stores the font that shows a letter together with its accent, and how far its letter has to
    // be stretched to fill the room of the one that was measured. False when no font has both.
    static bool FindSharedFont(const qro_renderer::FontSize& font, uint32_t letter, uint32_t accent,
                               int& shared, float& stretch);
    static bool HasCharacter(int fontIndex, uint32_t code);
    // The bounds of a character's ink in twips, from its place on the baseline and with y
    // downwards. Empty for one without ink.
    static qro_graphics::Rect GetBounds(const qro_renderer::FontSize& font, uint32_t code);
};

}  // namespace qro_write_ctrl
