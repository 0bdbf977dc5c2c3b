#pragma once

namespace qro_write_ctrl {

// The highlight colours in the order of the host's palette, as run formats number them. White isn't
// among them.
inline constexpr unsigned char HIGHLIGHT_PALETTE[] = {
    7,   // yellow
    4,   // green
    3,   // cyan
    5,   // magenta
    2,   // blue
    6,   // red
    9,   // dark blue
    10,  // dark cyan
    11,  // dark green
    12,  // dark magenta
    13,  // dark red
    14,  // dark yellow
    15,  // dark grey
    16,  // light grey
    1,   // black
};
inline constexpr int HIGHLIGHT_PALETTE_SIZE = sizeof(HIGHLIGHT_PALETTE);

// 0, no highlight, for an index that the palette doesn't have.
constexpr unsigned char GetHighlightColor(int paletteIndex) {
    return paletteIndex >= 0 && paletteIndex < HIGHLIGHT_PALETTE_SIZE
               ? HIGHLIGHT_PALETTE[paletteIndex]
               : 0;
}

// -1 for a colour that the palette doesn't have.
constexpr int GetHighlightIndex(int color) {
    for (int index = 0; index < HIGHLIGHT_PALETTE_SIZE; ++index) {
        if (HIGHLIGHT_PALETTE[index] == color)
            return index;
    }
    return -1;
}

}  // namespace qro_write_ctrl
