#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "common/colors/Color.h"
#include "text/formats/BorderLine.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// A colour in the description of a table style.
struct TableColor {
    enum SOURCE : uint8_t { UNSET, AUTOMATIC, RGB, SCHEME, VARIANT };

    static constexpr TableColor Rgb(uint32_t rgb) { return {RGB, rgb}; }
    constexpr TableColor Tint(uint8_t share) const { return {source, value, share}; }

    SOURCE source = UNSET;
    uint32_t value = 0;  // 0xRRGGBB, or the slot of the colour scheme
    uint8_t tint = 0;    // of 255; 0 is none
};

struct TableLine {
    qro_text::BORDER_STYLE::Enum style = qro_text::BORDER_STYLE::NONE;  // NONE is unset
    uint8_t width = 0;                                                  // in twips
    TableColor color = {TableColor::AUTOMATIC};
};

// Top, left, bottom, right, inside horizontal, inside vertical, as in BORDER_TYPE.
using TableLines = std::array<TableLine, 6>;

struct TableShade {
    int pattern;  // a Shade::PATTERN
    TableColor patternColor;
    TableColor fill;
};

struct TableRun {
    std::optional<bool> bold = {};
    bool upright = false;  // never italic
    TableColor color = {};
    bool majorFonts = false;  // the theme's fonts for headings
};

// Puts the formats of a table style into the document's pools and answers their indices, -1 for
// formats that set nothing.
class TableStyleBuilder {
public:
    // The slot of the colour scheme that is the style's own colour.
    TableStyleBuilder(const qro_write::Document& document, qro_common::ColorValue::SchemeColor slot)
        : document_(document), slot_(slot) {}

    int AddBorder(const TableLines& lines) const;
    int AddRunFormat(const TableRun& run) const;
    int AddCellFormat(const TableLines& lines, const std::optional<TableShade>& shade) const;
    // Single lines with nothing behind the paragraph, and nothing before it either if wanted.
    int AddDenseParagraphFormat(bool noSpaceBefore) const;

    // A built-in table style, based on the default one.
    qro_write::Style CreateStyle(std::u16string name, std::u16string styleId) const;

private:
    qro_common::Color GetColor(const TableColor& color) const;

    const qro_write::Document& document_;
    qro_common::ColorValue::SchemeColor slot_;
};

}  // namespace qro_write_ctrl
