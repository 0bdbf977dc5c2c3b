/*
 * Turns lists of colour stops into Cairo patterns. The factories go through Create and the
 * constructor, which puts the stops in order, and then fill in the geometry that their kind needs.
 * For painting, createPattern builds a linear or radial pattern from the stops directly, while a
 * sweep, which Cairo has no pattern for, is put together from mesh patches. Colours are filtered,
 * faded and reordered only at that point, so one shader can serve different requests. The pair
 * write and Read stores a shader and rebuilds it through the same Create.
 */
#include "platform/standin/skia/SkGradientShader.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/standin/skia/SkCairo.h"
#include "platform/standin/skia/SkColorFilter.h"
#include "platform/standin/skia/SkPictureFile.h"

namespace {

// Each from 0 to 1, not multiplied by alpha, as Cairo takes colours.
struct Channels {
    double red;
    double green;
    double blue;
    double alpha;
};

// The filter comes first, so that it sees the colour with its channels in their usual order and
// before the request's alpha is applied. Alphas multiply: 128 in the colour and 128 in the request
// give about 0.25.
Channels channelsOf(SkColor color, const SkShader::PatternRequest& request) {
    if (request.filter) {
        color = request.filter->applyToColor(color);
    }
    Channels channels{(color >> 16 & 0xFF) / 255.0, (color >> 8 & 0xFF) / 255.0,
                      (color & 0xFF) / 255.0, (color >> 24) / 255.0 * request.alpha / 255.0};
    if (request.swapsRedBlue) {
        std::swap(channels.red, channels.blue);
    }
    return channels;
}

cairo_extend_t extendFor(SkShader::TileMode mode) {
    switch (mode) {
        case SkShader::kRepeat_TileMode:
            return CAIRO_EXTEND_REPEAT;
        case SkShader::kMirror_TileMode:
            return CAIRO_EXTEND_REFLECT;
        default:
            return CAIRO_EXTEND_PAD;
    }
}

}  // namespace

SkGradientShader::SkGradientShader(Kind kind, const SkColor colors[], const float positions[],
                                   int count, TileMode mode)
    : kind_(kind), mode_(mode) {
    // Positions may not fall, leave 0 to 1 or be NaN, and the last good one replaces those that
    // do: 0.5, 0.2, NaN, 2 become 0.5, 0.5, 0.5, 1.
    float last = 0;
    for (int i = 0; i < count; ++i) {
        // Three colours land on 0, 0.5 and 1. A single colour stays at 0, which also avoids
        // dividing by zero.
        const float even = count > 1 ? static_cast<float>(i) / static_cast<float>(count - 1) : 0;
        const float position = positions ? positions[i] : even;
        last = std::isfinite(position) ? std::clamp(position, last, 1.0f) : last;
        stops_.push_back({last, colors[i]});
    }
    thinOutStops();
}

/// The drawing library looks through all stops for each one that it adds, and nobody sees this
/// many.
void SkGradientShader::thinOutStops() {
    constexpr size_t kMostStops = 256;
    const size_t count = stops_.size();
    if (count <= kMostStops) {
        return;
    }
    for (size_t i = 0; i < kMostStops; ++i) {
        // Works in place because the index read is never below the one written: count - 1 is at
        // least 256 here. The first and last stops survive; of 511 stops every second one is kept.
        stops_[i] = stops_[i * (count - 1) / (kMostStops - 1)];
    }
    stops_.resize(kMostStops);
}

// Every shader of this class is made here, so stops_ has at least one entry. The geometry is left
// at its defaults for the caller to set.
SkGradientShader* SkGradientShader::Create(Kind kind, const SkColor colors[],
                                           const float positions[], int count, TileMode mode) {
    return count > 0 && colors ? new SkGradientShader(kind, colors, positions, count, mode)
                               : nullptr;
}

SkShader* SkGradientShader::CreateLinear(const SkPoint points[2], const SkColor colors[],
                                         const float positions[], int count, TileMode mode) {
    SkGradientShader* shader = Create(Kind::linear, colors, positions, count, mode);
    if (shader) {
        shader->start_ = points[0];
        shader->end_ = points[1];
    }
    return shader;
}

SkShader* SkGradientShader::CreateRadial(const SkPoint& center, float radius,
                                         const SkColor colors[], const float positions[], int count,
                                         TileMode mode) {
    SkGradientShader* shader = Create(Kind::radial, colors, positions, count, mode);
    if (shader) {
        shader->start_ = center;
        // A negative radius becomes 0. NaN passes through std::max in this order of arguments and
        // is turned away in createPattern.
        shader->radius_ = std::max(radius, 0.0f);
    }
    return shader;
}

SkShader* SkGradientShader::CreateSweep(float cx, float cy, const SkColor colors[],
                                        const float positions[], int count) {
    // The mode has no effect on a sweep, as its stops are stretched to cover the full turn.
    SkGradientShader* shader = Create(Kind::sweep, colors, positions, count, kClamp_TileMode);
    if (shader) {
        shader->start_ = {cx, cy};
    }
    return shader;
}

// Answers null when the geometry isn't finite, when a sweep would get too large or when the
// pattern can't be placed. Otherwise the new pattern belongs to the caller.
_cairo_pattern* SkGradientShader::createPattern(const PatternRequest& request) const {
    for (const float value : {start_.x, start_.y, end_.x, end_.y, radius_}) {
        if (!std::isfinite(value)) {
            return nullptr;
        }
    }
    cairo_pattern_t* pattern = nullptr;
    if (kind_ == Kind::sweep) {
        pattern = createSweepPattern(request);
    } else {
        pattern =
            kind_ == Kind::linear
                ? cairo_pattern_create_linear(start_.x, start_.y, end_.x, end_.y)
                : cairo_pattern_create_radial(start_.x, start_.y, 0, start_.x, start_.y, radius_);
        for (const Stop& stop : stops_) {
            const Channels color = channelsOf(stop.color, request);
            cairo_pattern_add_color_stop_rgba(pattern, stop.position, color.red, color.green,
                                              color.blue, color.alpha);
        }
        cairo_pattern_set_extend(pattern, extendFor(mode_));
    }
    if (pattern && !placePattern(pattern)) {
        cairo_pattern_destroy(pattern);
        return nullptr;
    }
    return pattern;
}

// Builds the sweep as a fan of triangles around start_, each running from one colour to the next
// along the angle.
_cairo_pattern* SkGradientShader::createSweepPattern(const PatternRequest& request) const {
    // Slices narrow enough for their straight outer edge to stay beyond everything painted.
    constexpr double kWidestSlice = 0.125;
    // Cairo works through every pixel of a slice, seen or not. Nobody sees a turn from this far.
    constexpr double kFarthestPixel = 5000;
    SkMatrix inverse;
    getLocalMatrix().invert(&inverse);
    const SkRect area = inverse.mapRect(request.area);
    // The distance to the farthest corner of the area, and half as much again. The straight outer
    // edge of a slice of an eighth turn comes as near as cos(22.5°), about 0.92 of the reach, so
    // 1.5 * 0.92 = 1.39 still lies beyond that corner.
    const double reach =
        1.5 * std::hypot(std::max(std::abs(area.left - start_.x), std::abs(area.right - start_.x)),
                         std::max(std::abs(area.top - start_.y), std::abs(area.bottom - start_.y)));
    // Written as a negation so that a NaN reach also ends here.
    if (!(reach * request.scale * getLocalMatrix().meanScale() < kFarthestPixel)) {
        return nullptr;
    }

    cairo_pattern_t* pattern = cairo_pattern_create_mesh();
    const auto addSlice = [&](double from, double to, const Channels& first, const Channels& last) {
        const auto lineTo = [&](double turn) {
            const double angle = turn * 2 * std::numbers::pi;
            cairo_mesh_pattern_line_to(pattern, start_.x + reach * std::cos(angle),
                                       start_.y + reach * std::sin(angle));
        };
        // A patch has four corners, but only three points are given: Cairo closes it back to the
        // centre, which thus serves as corners 0 and 3. Corners 0 and 1 get the first colour, 2
        // and 3 the last, so the colour changes with the angle and not with the distance from the
        // centre.
        cairo_mesh_pattern_begin_patch(pattern);
        cairo_mesh_pattern_move_to(pattern, start_.x, start_.y);
        lineTo(from);
        lineTo(to);
        for (unsigned corner = 0; corner < 4; ++corner) {
            const Channels& c = corner < 2 ? first : last;
            cairo_mesh_pattern_set_corner_color_rgba(pattern, corner, c.red, c.green, c.blue,
                                                     c.alpha);
        }
        cairo_mesh_pattern_end_patch(pattern);
    };

    std::vector<Stop> stops = stops_;
    // The end colours fill what the stops leave open: stops at 0.25 and 0.75 become 0, 0.25, 0.75
    // and 1.
    stops.insert(stops.begin(), {0, stops_.front().color});
    stops.push_back({1, stops_.back().color});
    for (size_t i = 0; i + 1 < stops.size(); ++i) {
        const double width = stops[i + 1].position - stops[i].position;
        const Channels a = channelsOf(stops[i].color, request);
        const Channels b = channelsOf(stops[i + 1].color, request);
        const auto mix = [&](double t) {
            return Channels{a.red + (b.red - a.red) * t, a.green + (b.green - a.green) * t,
                            a.blue + (b.blue - a.blue) * t, a.alpha + (b.alpha - a.alpha) * t};
        };
        // A width of 0.5 takes 4 slices. Two stops at the same place take none, which leaves a
        // hard edge between their colours.
        const int slices = static_cast<int>(std::ceil(width / kWidestSlice));
        for (int slice = 0; slice < slices; ++slice) {
            const double from = double(slice) / slices;
            const double to = double(slice + 1) / slices;
            addSlice(stops[i].position + width * from, stops[i].position + width * to, mix(from),
                     mix(to));
        }
    }
    return pattern;
}

// Read takes the fields in this same order, so both must change together. The kind isn't written
// here; Read is told it by its caller.
void SkGradientShader::write(SkPictureWriter& writer) const {
    writer.write(start_);
    writer.write(end_);
    writer.write(radius_);
    writer.write(static_cast<uint32_t>(mode_));
    writer.writeList(stops_);
}

SkShader* SkGradientShader::Read(Kind kind, SkPictureReader& reader) {
    const auto start = reader.read<SkPoint>();
    const auto end = reader.read<SkPoint>();
    const auto radius = reader.read<float>();
    const auto mode = reader.readUpTo<TileMode>(kMirror_TileMode);
    std::vector<SkColor> colors;
    std::vector<float> positions;
    for (const Stop& stop : reader.readList<Stop>()) {
        colors.push_back(stop.color);
        positions.push_back(stop.position);
    }
    // Goes through Create so that stored stops are put in order and thinned out like new ones. An
    // empty list gives null.
    SkGradientShader* shader =
        Create(kind, colors.data(), positions.data(), static_cast<int>(colors.size()), mode);
    if (shader) {
        shader->start_ = start;
        shader->end_ = end;
        shader->radius_ = radius;
    }
    return shader;
}
