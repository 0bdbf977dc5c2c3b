#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

/// How many pixels a blur of this radius needs on each side of a picture, up to a limit.
int BlurReach(float radius, int most);

/// One channel of a picture. Outside there is 0.
class Plane {
public:
    Plane(int width, int height);

    int width() const { return width_; }
    int height() const { return height_; }
    uint8_t* row(int y) { return values_.data() + start(y); }
    const uint8_t* row(int y) const { return values_.data() + start(y); }
    uint8_t at(int x, int y) const {
        return x >= 0 && y >= 0 && x < width_ && y < height_ ? row(y)[x] : 0;
    }
    /// Between the centres of four pixels.
    float sample(float x, float y) const;

    /// Spreads every pixel as far as the reach, most of it close by. Looks the same in all
    /// directions.
    void blur(int reach);

private:
    size_t start(int y) const { return static_cast<size_t>(y) * static_cast<size_t>(width_); }
    void averageRows(int radius);
    void averageColumns(int radius);

    int width_;
    int height_;
    std::vector<uint8_t> values_;
};
