#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

#include "common/colors/Color.h"

namespace qro_write_ctrl {

// The built-in paragraph and character styles. Lengths are twips; what a style leaves unset comes
// from the one that it is based on.
struct BuiltInStyle {
    enum BASE : int { NO_STYLE, NORMAL, DEFAULT_PARAGRAPH_FONT };

    struct Run {
        bool majorFonts = false;  // the theme's fonts for headings
        float size = 0;           // in points; 0 is unset, as are the zeros below
        bool bold = false;
        bool italic = false;
        bool smallCaps = false;
        bool underline = false;
        std::optional<qro_common::Color> color = {};
        bool explicitAlpha = false;  // the colour says that it is opaque
        int16_t spacing = 0;
        uint16_t kern = 0;  // in quarter points
    };

    struct Paragraph {
        std::optional<uint16_t> before = {};
        std::optional<uint16_t> after = {};
        bool singleLine = false;
        bool keep = false;  // its lines together, and with the next paragraph
        bool contextualSpacing = false;
        std::optional<uint8_t> outlineLevel = {};
        int left = 0;
        int right = 0;
        float bottomBorder = 0;  // the width of the line
    };

    std::u16string_view name;
    std::u16string_view styleId;
    std::u16string_view uiName;
    int type;  // a Style::TYPE
    BASE basedOn = NO_STYLE;
    BASE next = NO_STYLE;
    std::u16string_view link = {};
    int flags;  // the bits of Style::FLAG
    std::optional<Run> run = {};
    std::optional<Paragraph> paragraph = {};
};

// Those of a new document, in the order of its style table.
std::span<const BuiltInStyle> GetDefaultStyles();
// All that there are.
std::span<const BuiltInStyle> GetBuiltInStyles();

}  // namespace qro_write_ctrl
