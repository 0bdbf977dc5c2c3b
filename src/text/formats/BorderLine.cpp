/*
 * Compares border lines, for ordering them and for deciding whether two may join. Both comparison
 * operators go through Key, which puts a weighted style first, while IsConnectable looks at width
 * and style alone.
 */
#include "text/formats/BorderLine.h"

#include <algorithm>
#include <iterator>
#include <tuple>
#include <utility>

#include "common/FormatProperty.h"

namespace qro_text {

namespace {

// How many strokes a style counts for, by style.
constexpr int STYLE_WEIGHTS[] = {0, 1, 1, 2, 1, 1, 1, 1, 3, 2, 2, 3, 2,
                                 2, 3, 2, 2, 3, 1, 2, 1, 1, 3, 3, 2, 2};

int GetWeightedStyle(int style) {
    // Styles beyond the table, such as the picture borders, keep their own number. DOUBLE gives 3
    // * 2 = 6 and so sorts after DASHED with 5 * 1 = 5.
    const bool weighted = style >= 0 && style < static_cast<int>(std::size(STYLE_WEIGHTS));
    return weighted ? style * STYLE_WEIGHTS[style] : style;
}

// Styles that are each other's mirror image.
constexpr std::pair<int, int> MIRRORED_STYLES[] = {
    {BORDER_STYLE::THIN_THICK_SMALL_GAP, BORDER_STYLE::THICK_THIN_SMALL_GAP},
    {BORDER_STYLE::THIN_THICK_MEDIUM_GAP, BORDER_STYLE::THICK_THIN_MEDIUM_GAP},
    {BORDER_STYLE::THIN_THICK_LARGE_GAP, BORDER_STYLE::THICK_THIN_LARGE_GAP},
    {BORDER_STYLE::THREE_D_EMBOSS, BORDER_STYLE::THREE_D_ENGRAVE},
};

}  // namespace

void BorderLine::Set(BORDER_STYLE::Enum style, float width, short space, bool automatic,
                     qro_common::ColorValue::Rgb rgb, bool frame, bool shadow, bool extra) {
    style_ = style;
    // Goes through the setter so that no NaN is stored: it equals nothing, not even itself, and
    // would upset the order.
    SetWidth(width);
    space_ = space;
    color_ = automatic ? qro_common::Color() : qro_common::Color(rgb);
    frame_ = frame;
    shadow_ = shadow;
    extra_ = extra;
}

void BorderLine::SetWidth(float width) {
    width_ = qro_common::WithoutNaN(width);
}

bool BorderLine::IsConnectable(const BorderLine& other) const {
    if (width_ != other.width_)
        return false;
    // Puts the smaller style first, as the table's pairs do: 10 and 9 are looked up as (9, 10).
    // The explicit pair copies the values; auto would keep references to expired temporaries.
    const std::pair<int, int> styles = std::minmax<int>(style_, other.style_);
    return style_ == other.style_ ||
           std::ranges::find(MIRRORED_STYLES, styles) != std::end(MIRRORED_STYLES);
}

auto BorderLine::Key() const {
    // The plain style breaks ties in weight: THIN_THICK_SMALL_GAP gives 9 * 2 = 18, and WAVE 18 *
    // 1 = 18.
    return std::make_tuple(GetWeightedStyle(style_), static_cast<int>(style_), std::cref(color_),
                           width_, space_, frame_, shadow_);
}

bool BorderLine::operator==(const BorderLine& other) const {
    return Key() == other.Key();
}

bool BorderLine::operator<(const BorderLine& other) const {
    return Key() < other.Key();
}

}  // namespace qro_text
