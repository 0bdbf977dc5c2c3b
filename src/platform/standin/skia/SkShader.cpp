/*
 * Turns a bitmap into a cairo pattern and holds the matrix handling that shaders inherit.
 * createPattern goes backwards from what will be painted: the inverted local matrix maps that area
 * to bitmap pixels, axisFor picks the run of pixels each direction needs, and unfold draws them
 * into a new tile where cairo's own extend modes can't do the job. The same inverse, shifted if
 * the tile starts elsewhere, then becomes the pattern's matrix. Shaders, snapshots and patterns
 * are returned as new objects that the caller owns.
 */
#include "platform/standin/skia/SkShader.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "platform/standin/skia/SkCairo.h"
#include "platform/standin/skia/SkPictureFile.h"

namespace {

// Holds clamped directions only, as their length follows the painted area and not the bitmap.
constexpr int kLongestTile = 4096;

class BitmapShader : public SkShader {
public:
    BitmapShader(const SkBitmap& bitmap, TileMode tileX, TileMode tileY)
        : bitmap_(bitmap), tileX_(tileX), tileY_(tileY) {}

    // An immutable 8888 bitmap can be handed on as it is, since its pixels won't change; any other
    // is converted into a copy. The constructor doesn't take the local matrix, so it has to be set
    // separately.
    SkShader* createSnapshot() const override {
        const bool isKept =
            bitmap_.isImmutable() && bitmap_.config() == SkBitmap::kARGB_8888_Config;
        auto* copy = new BitmapShader(isKept ? bitmap_ : bitmap_.copyTo8888(), tileX_, tileY_);
        copy->setLocalMatrix(getLocalMatrix());
        return copy;
    }

    _cairo_pattern* createPattern(const PatternRequest& request) const override {
        if (bitmap_.isNull() || bitmap_.empty()) {
            return nullptr;
        }
        SkMatrix inverse;
        if (!invertLocalMatrix(&inverse)) {
            return nullptr;
        }
        // Rounded outwards so that bitmap pixels touched only in part by the area still count.
        const SkIRect area = inverse.mapRect(request.area).roundOut();
        const Axis x = axisFor(tileX_, bitmap_.width(), area.left, area.right);
        const Axis y = axisFor(tileY_, bitmap_.height(), area.top, area.bottom);

        // Cairo can pad both directions or repeat both, so those two cases use the bitmap itself.
        // A mix such as clamp across and repeat down, or any mirroring, needs a tile that looks
        // right when simply repeated.
        SkBitmap tile = bitmap_;
        const bool clampsBoth = tileX_ == kClamp_TileMode && tileY_ == kClamp_TileMode;
        if (!clampsBoth && (tileX_ != kRepeat_TileMode || tileY_ != kRepeat_TileMode)) {
            tile = unfold(x, y);
        }
        cairo_surface_t* surface =
            SkCreateCairoSurface(tile, {0, 0, tile.width(), tile.height()}, request.swapsRedBlue,
                                 request.alpha, request.filter);
        if (!surface) {
            return nullptr;
        }
        // The pattern keeps its own reference to the surface, so ours can go at once.
        cairo_pattern_t* pattern = cairo_pattern_create_for_surface(surface);
        cairo_surface_destroy(surface);
        cairo_pattern_set_extend(pattern, clampsBoth ? CAIRO_EXTEND_PAD : CAIRO_EXTEND_REPEAT);
        cairo_pattern_set_filter(pattern,
                                 request.smooth ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
        cairo_matrix_t matrix = SkToCairo(inverse);
        // Column 0 of an unfolded tile shows bitmap column x.start, so the start is taken off
        // after the inverse has been applied. With a start of -5, bitmap position -5 lands on tile
        // column 0. Repeated and mirrored directions start at 0 and don't move.
        if (!clampsBoth && (tileX_ == kClamp_TileMode || tileY_ == kClamp_TileMode)) {
            cairo_matrix_t shift;
            cairo_matrix_init_translate(&shift, -x.start, -y.start);
            cairo_matrix_multiply(&matrix, &matrix, &shift);
        }
        cairo_pattern_set_matrix(pattern, &matrix);
        return pattern;
    }

    Kind kind() const override { return Kind::bitmap; }
    // ReadBitmapShader reads in this order, so both must change together.
    void write(SkPictureWriter& writer) const override {
        writer.write(static_cast<uint32_t>(tileX_));
        writer.write(static_cast<uint32_t>(tileY_));
        writer.writeBitmap(bitmap_);
    }

private:
    /// The pixels from `start` on that repeat without end, or at least cover what is painted.
    struct Axis {
        TileMode mode;
        int size;
        int start;
        int length;

        // Gives the bitmap pixel for a tile pixel. Mirroring a size of 3 turns positions 0 to 5
        // into 0, 1, 2, 2, 1, 0.
        int source(int at) const {
            const int position = start + at;
            if (mode == kClamp_TileMode) {
                return std::clamp(position, 0, size - 1);
            }
            return position < size ? position : 2 * size - 1 - position;
        }
    };

    // A clamped direction painted from -5 to 20 gives start -5 and length 25. The length is at
    // least 1, so an empty area still yields a tile.
    static Axis axisFor(TileMode mode, int size, int from, int to) {
        if (mode == kClamp_TileMode) {
            return {mode, size, from, std::clamp(to - from, 1, kLongestTile)};
        }
        return {mode, size, 0, mode == kMirror_TileMode ? 2 * size : size};
    }

    /// Cairo knows one mode for both directions: repeat. The others are drawn out here.
    SkBitmap unfold(const Axis& x, const Axis& y) const {
        SkBitmap tile;
        tile.setConfig(SkBitmap::kARGB_8888_Config, x.length, y.length);
        if (!tile.allocPixels()) {
            return bitmap_;
        }
        for (int row = 0; row < y.length; ++row) {
            for (int column = 0; column < x.length; ++column) {
                tile.setPixel(column, row, bitmap_.getPixel(x.source(column), y.source(row)));
            }
        }
        return tile;
    }

    SkBitmap bitmap_;
    TileMode tileX_;
    TileMode tileY_;
};

}  // namespace

SkShader* SkShader::CreateBitmapShader(const SkBitmap& bitmap, TileMode tileX, TileMode tileY) {
    return new BitmapShader(bitmap, tileX, tileY);
}

// The modes are read in statements of their own because C++ leaves the order of evaluating
// arguments open.
SkShader* SkShader::ReadBitmapShader(SkPictureReader& reader) {
    const auto tileX = reader.readUpTo<TileMode>(kMirror_TileMode);
    const auto tileY = reader.readUpTo<TileMode>(kMirror_TileMode);
    return CreateBitmapShader(reader.readBitmap(), tileX, tileY);
}

bool SkShader::invertLocalMatrix(SkMatrix* inverse) const {
    // Nobody sees a finer pattern, but cairo would count its repetitions.
    constexpr float kFinest = 1e-6f;
    // Measures how long a unit step along x and along y becomes. The inverse may be left unwritten
    // when this answers false.
    const SkMatrix& m = localMatrix_;
    return std::hypot(m.get(0), m.get(3)) > kFinest && std::hypot(m.get(1), m.get(4)) > kFinest &&
           m.invert(inverse);
}

// Cairo wants the matrix from the drawing to the pattern, hence the inverse. On false the pattern
// keeps the matrix it had.
bool SkShader::placePattern(_cairo_pattern* pattern) const {
    SkMatrix inverse;
    if (!invertLocalMatrix(&inverse)) {
        return false;
    }
    const cairo_matrix_t matrix = SkToCairo(inverse);
    cairo_pattern_set_matrix(pattern, &matrix);
    return true;
}
