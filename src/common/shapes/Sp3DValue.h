/*
 * Numbers the preset materials and bevels of three-dimensional shapes, with -1 for none because 0
 * is already a real preset.
 */
#pragma once

namespace qro_common {

// The preset materials and bevels, named as DrawingML names them.
struct Sp3DValue {
    enum MaterialStyle : int {
        // A zeroed value means matte, so having no material must be set explicitly.
        MATERIAL_NONE = -1,
        MATERIAL_MATTE = 0,
        MATERIAL_WARM_MATTE = 1,
        MATERIAL_PLASTIC = 2,
        MATERIAL_METAL = 3,
        MATERIAL_DK_EDGE = 4,
        MATERIAL_SOFT_EDGE = 5,
        MATERIAL_FLAT = 6,
        MATERIAL_LEGACY_WIREFRAME = 7,
        MATERIAL_POWDER = 8,
        MATERIAL_TRANSLUCENT_POWDER = 9,
        MATERIAL_CLEAR = 10,
        MATERIAL_LEGACY_MATTE = 11,
        MATERIAL_LEGACY_METAL = 12,
        MATERIAL_LEGACY_PLASTIC = 13,
        MATERIAL_SOFTMETAL = 14,
    };

    enum BevelStyle : int {
        // Rule this out before using a bevel style as an index, since the presets start at
        // BEVEL_ANGLE with 0.
        BEVEL_NONE = -1,
        BEVEL_ANGLE = 0,
        BEVEL_ART_DECO = 1,
        BEVEL_CIRCLE = 2,
        BEVEL_CONVEX = 3,
        BEVEL_COOL_SLANT = 4,
        BEVEL_CROSS = 5,
        BEVEL_DIVOT = 6,
        BEVEL_HARD_EDGE = 7,
        BEVEL_RELAXED_INSET = 8,
        BEVEL_RIBLET = 9,
        BEVEL_SLOPE = 10,
        BEVEL_SOFT_ROUND = 11,
    };
};

}  // namespace qro_common
