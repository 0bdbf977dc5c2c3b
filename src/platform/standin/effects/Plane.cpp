/*
 * Blurs and samples one channel of 8-bit values. A blur is three rounds of a moving average, along
 * the rows and then down the columns, with running sums so that the cost per pixel doesn't grow
 * with the radius. Values outside the plane count as 0, so the edges fade.
 */
#include "platform/standin/effects/Plane.h"

#include <algorithm>
#include <cmath>

namespace {

/// Divides sums of pixels by the length of the window that they were taken from.
class Average {
public:
    // The factor is 2^32 divided by the window's length, which saves a division per pixel. Radius
    // 1 has a window of 3: a sum of 5 gives 1.67, and the half that is added before the shift
    // rounds it to 2.
    explicit Average(int radius) : factor_((uint64_t{1} << 32) / (2 * uint64_t(radius) + 1) + 1) {}
    uint8_t of(uint32_t sum) const {
        return static_cast<uint8_t>((sum * factor_ + (uint64_t{1} << 31)) >> 32);
    }

private:
    uint64_t factor_;
};

}  // namespace

int BlurReach(float radius, int most) {
    // Also 0 for NaN.
    return radius > 0 ? static_cast<int>(std::ceil(std::min(radius, static_cast<float>(most)))) : 0;
}

Plane::Plane(int width, int height)
    : width_(std::max(width, 0)),
      height_(std::max(height, 0)),
      values_(static_cast<size_t>(width_) * static_cast<size_t>(height_)) {}

float Plane::sample(float x, float y) const {
    // Also false for NaN.
    if (!(x > -1 && y > -1 && x < static_cast<float>(width_) && y < static_cast<float>(height_))) {
        return 0;
    }
    // Casting to int is fine after the range check. Between -1 and 0 the left column is -1, where
    // at answers 0.
    const float left = std::floor(x);
    const float top = std::floor(y);
    const int column = static_cast<int>(left);
    const int line = static_cast<int>(top);
    const auto mix = [part = x - left](float from, float to) { return from + (to - from) * part; };
    const float above = mix(at(column, line), at(column + 1, line));
    const float below = mix(at(column, line + 1), at(column + 1, line + 1));
    return above + (below - above) * (y - top);
}

void Plane::blur(int reach) {
    // Three averages in a row come close to a bell curve.
    for (int pass = 0; pass < 3; ++pass) {
        // The three radii add up to the reach: 7 splits into 2, 2 and 3.
        if (const int part = (reach + pass) / 3; part > 0 && !values_.empty()) {
            averageRows(part);
            averageColumns(part);
        }
    }
}

void Plane::averageRows(int radius) {
    const Average average(radius);
    std::vector<uint8_t> source(static_cast<size_t>(width_));
    for (int y = 0; y < height_; ++y) {
        uint8_t* pixels = row(y);
        // The window still needs old values after they are overwritten, hence the copy.
        std::copy_n(pixels, width_, source.begin());
        const auto value = [&](int x) { return source[static_cast<size_t>(x)]; };
        uint32_t sum = 0;
        for (int x = 0; x < std::min(radius, width_); ++x) {
            sum += value(x);
        }
        for (int x = 0; x < width_; ++x) {
            // With radius 1, the row 30, 60, 90 starts with a sum of 30 and becomes 30, 60, 50.
            // The divisor stays 3 at the ends.
            sum += x + radius < width_ ? value(x + radius) : 0u;
            sum -= x > radius ? value(x - radius - 1) : 0u;
            pixels[x] = average.of(sum);
        }
    }
}

void Plane::averageColumns(int radius) {
    const Average average(radius);
    const Plane source = *this;
    // One running sum per column, so that the plane is walked row by row.
    std::vector<uint32_t> sums(static_cast<size_t>(width_));
    const auto add = [&](int y) {
        std::transform(sums.begin(), sums.end(), source.row(y), sums.begin(), std::plus<>());
    };
    const auto subtract = [&](int y) {
        std::transform(sums.begin(), sums.end(), source.row(y), sums.begin(), std::minus<>());
    };
    for (int y = 0; y < std::min(radius, height_); ++y) {
        add(y);
    }
    for (int y = 0; y < height_; ++y) {
        if (y + radius < height_) {
            add(y + radius);
        }
        if (y > radius) {
            subtract(y - radius - 1);
        }
        std::transform(sums.begin(), sums.end(), row(y),
                       [&](uint32_t sum) { return average.of(sum); });
    }
}
