/*
 * Paints sides made of several parallel strips: lines with gaps between them, or the shades of a
 * relief. The thickness of the side is split into part widths, and a Corner at each of its two
 * ends turns the parts of the continuing line into the distance by which a strip is shortened.
 * Strips that still have an area are filled through the painter. They are counted from the left or
 * the top on every side, so the outermost strip is the first on one side and the last on the
 * opposite one, which the corner code has to allow for.
 */
#include "write/ctrl/render/BorderLinePainter.h"

#include <algorithm>
#include <numeric>

#include "base/Saturate.h"
#include "common/colors/Color.h"
#include "common/graphics/GraphicsUtil.h"
#include "write/ctrl/render/RenderingUtils.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;
using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;

namespace {

using Side = BORDER_TYPE::Enum;

constexpr uint32_t BLACK = 0xFF000000;
constexpr uint32_t WHITE = 0xFFFFFFFF;
constexpr uint32_t GRAY = 0xFF808080;
constexpr uint32_t LIGHT_GRAY = 0xFFD3D3D3;

// The colours of a line in relief.
struct Shades {
    uint32_t light;
    uint32_t middle;
    uint32_t dark;
};

struct HslColor {
    // The zeros of the members are set before this body runs, so the conversion overwrites them
    // and not the other way round.
    explicit HslColor(uint32_t argb) {
        qro_graphics::GraphicsUtil::RGB2HSL(
            static_cast<unsigned char>(argb >> 16), static_cast<unsigned char>(argb >> 8),
            static_cast<unsigned char>(argb), hue, saturation, lightness);
    }

    float hue = 0;
    float saturation = 0;
    float lightness = 0;
};

// Negative amounts make it darker.
uint32_t Brighter(uint32_t argb, float amount) {
    const HslColor color(argb);
    unsigned char red = 0;
    unsigned char green = 0;
    unsigned char blue = 0;
    qro_graphics::GraphicsUtil::HSL2RGB(color.hue, color.saturation,
                                        std::clamp(color.lightness + amount, 0.0f, 1.0f), red,
                                        green, blue);
    // The result is opaque whatever alpha argb had, since the HSL values carry none.
    return BLACK | static_cast<uint32_t>(red) << 16 | static_cast<uint32_t>(green) << 8 | blue;
}

Shades GetShades(const qro_common::Color& color, const qro_common::ColorScheme* scheme) {
    constexpr float STEP = 1 / 6.0f;
    constexpr float AUTOMATIC_STEP = 0.4f;
    const uint32_t argb = RenderingUtils::GetColor(scheme, color);
    // Automatic black goes on to the steps below: from lightness 0 the middle rises to 0.4, with
    // about 0.57 and 0.23 beside it.
    if (!color.IsAutomatic() && argb == BLACK)
        return {LIGHT_GRAY, GRAY, BLACK};
    if (argb == WHITE)
        return {WHITE, LIGHT_GRAY, LIGHT_GRAY};

    const float step = color.IsAutomatic() ? AUTOMATIC_STEP : STEP;
    const int percent = qro_base::SaturateToInt(HslColor(argb).lightness * 100 + 0.5f);
    uint32_t middle = argb;
    if (percent >= 50)
        middle = Brighter(argb, -step);
    else if (percent <= 25)
        middle = Brighter(argb, step);
    return {Brighter(middle, STEP), middle, Brighter(middle, -STEP)};
}

bool IsConnectable(const BorderLine* line, const BorderLine* other) {
    return line && other && line->IsConnectable(*other);
}

bool IsTopOrLeft(Side side) {
    return side == BORDER_TYPE::TOP || side == BORDER_TYPE::LEFT;
}

Side GetOpposite(Side side) {
    // Holds for the four sides only, numbered 0 to 3 with opposite ones two apart: 3 gives 5 % 4 =
    // 1.
    return static_cast<Side>((side + 2) % 4);
}

std::vector<int> GetPartWidths(const BorderLine& line, float thickness) {
    using qro_base::SaturateToInt;
    return BorderUtils::GetMultiLineWidth(
        BorderUtils::GetMultiLineRatio(line.GetStyle(), SaturateToInt(line.GetWidth())),
        SaturateToInt(thickness));
}

// The lines that continue those of a side around its corner.
class Corner {
public:
    Corner(const BorderBox& box, Side side, Side end, float thickness) : side_(side) {
        const BorderLine* line = box.lines[side];
        const Rect& next = box.sides[end];
        // A side that is left to the neighbour has no parts to meet here. own_ then stays empty
        // and GetDistance falls back on across_.
        if (box.painted[end] && IsConnectable(line, box.lines[end]))
            own_ = GetPartWidths(*box.lines[end], IsUpright(end) ? next.width : next.height);
        // The box knows the lines of its neighbours but not their rectangles, so the thickness of
        // this side stands for that of the line across.
        if (const BorderLine* across = box.neighbors[side][end]; IsConnectable(line, across))
            across_ = GetPartWidths(*across, thickness);
    }

    // How far a part keeps back from the end of the side, so that it meets its own continuation.
    // The outer parts rather belong to the frame of the neighbour.
    int GetDistance(int index, int count, bool atStart) const {
        // Take a top side with parts 1, 1, 1 and an equal left side. Part 0 passes nothing and
        // runs to the edge, while part 2 passes two parts and starts 2 pixels in. If the neighbour
        // above has such a left line too, part 0 counts from the other direction and also starts 2
        // pixels in.
        const bool outer = IsTopOrLeft(side_) == (index < count / 2);
        const bool useAcross = own_.empty() || (outer && !across_.empty());
        const std::vector<int>& widths = useAcross ? across_ : own_;
        if (widths.empty())
            return 0;
        const bool fromOutside = IsTopOrLeft(useAcross ? GetOpposite(side_) : side_);
        // Reaches count - 1, so the continuing line must have at least that many parts.
        const int passed = fromOutside ? index : count - 1 - index;
        return atStart ? std::accumulate(widths.begin(), widths.begin() + passed, 0)
                       : std::accumulate(widths.end() - passed, widths.end(), 0);
    }

private:
    static bool IsUpright(Side side) {
        return side == BORDER_TYPE::LEFT || side == BORDER_TYPE::RIGHT;
    }

    const Side side_;
    std::vector<int> own_;
    std::vector<int> across_;
};

}  // namespace

void BorderLinePainter::PaintMultiLineBorder(const BorderBox& box, Side side) {
    const BorderLine& line = *box.lines[side];
    const Rect& rect = box.sides[side];
    const bool upright = side == BORDER_TYPE::LEFT || side == BORDER_TYPE::RIGHT;
    const float thickness = upright ? rect.width : rect.height;
    const std::vector<int> widths = GetPartWidths(line, thickness);
    const int count = static_cast<int>(widths.size());
    const Corner start(box, side, upright ? BORDER_TYPE::TOP : BORDER_TYPE::LEFT, thickness);
    const Corner end(box, side, upright ? BORDER_TYPE::BOTTOM : BORDER_TYPE::RIGHT, thickness);

    const bool embossed = line.GetStyle() == BORDER_STYLE::THREE_D_EMBOSS;
    const bool relief = embossed || line.GetStyle() == BORDER_STYLE::THREE_D_ENGRAVE;
    const Shades shades = relief ? GetShades(line.GetColor(), scheme_) : Shades();
    const auto getPartColor = [&](int index) {
        // Odd parts are the gaps. They are filled as well, so no background shows between the
        // lines.
        if (!relief)
            return index % 2 == 0 ? GetColor(line) : WHITE;
        if (index == 1)
            return shades.middle;
        // Emboss goes from light to dark and engrave from dark to light, counted from the left or
        // the top on all four sides.
        return embossed == (index == 0) ? shades.light : shades.dark;
    };

    float offset = 0;
    for (int index = 0; index < count; ++index) {
        const auto width = static_cast<float>(std::max(widths[index], 0));
        const auto before = static_cast<float>(start.GetDistance(index, count, true));
        const auto after = static_cast<float>(end.GetDistance(index, count, false));
        const Rect part =
            upright ? Rect(rect.x + offset, rect.y + before, width, rect.height - before - after)
                    : Rect(rect.x + before, rect.y + offset, rect.width - before - after, width);
        if (part.width > 0 && part.height > 0)
            Fill(part, getPartColor(index));
        // Skipped parts count too, or those after them would move out of place.
        offset += width;
    }
}

}  // namespace qro_write_ctrl
