/*
 * Puts the pictures of a metafile on the target. A Dib is decoded first, which is charged to the
 * canvas's work and gives a null bitmap when refused; then placeOf finds the way from picture
 * pixels to target pixels and place draws through it. Operations that need the brush or what is
 * already there go through combine, which works out each pixel in a layer and draws that. Since
 * placeOf already includes the state's mapping, the matrix of canvas_ has to be reset before a
 * picture is placed on it.
 */
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <utility>

#include "platform/standin/metafile/GdiCanvas.h"

namespace {

/// Larger pictures than this don't come in metafiles, though their headers may say so.
constexpr double kMostPixels = 1 << 26;

// The upper four bits are the results where the brush's bit is set, the lower four those where it
// isn't. 0xCC has C in both halves and ignores the brush; 0xF0 has F and 0 and needs it.
bool usesBrush(uint8_t operation) {
    return operation >> 4 != (operation & 0x0F);
}

// Odd bits are the results where the target's bit is set, even ones where it isn't. 0x88 gives
// 0x44 against 0, so the target counts; 0xCC gives 0x44 twice, so it doesn't.
bool usesTarget(uint8_t operation) {
    return (operation >> 1 & 0x55) != (operation & 0x55);
}

/// Bit by bit.
uint32_t combinePixels(uint8_t operation, uint32_t brush, uint32_t source, uint32_t target) {
    uint32_t result = 0;
    for (int i = 0; i < 8; ++i) {
        // Bit i stands for the places where brush, source and target match the bits 4, 2 and 1 of
        // i. For 0x88 these are i = 3 and i = 7, which together make source & target, whatever the
        // brush.
        if (operation >> i & 1) {
            result |=
                (i & 4 ? brush : ~brush) & (i & 2 ? source : ~source) & (i & 1 ? target : ~target);
        }
    }
    return result;
}

/// What shows of a pixel that lies on white paper.
SkPMColor onPaper(SkPMColor pixel) {
    // Premultiplied channels don't exceed the alpha, so adding the rest up to 255 can't carry into
    // the next channel: 0x80400000 gets 0x7F on each colour and becomes 0xFFBF7F7F.
    const uint32_t paper = 255 - (pixel >> 24);
    return (pixel + paper * 0x010101) | 0xFF000000;
}

}  // namespace

SkBitmap GdiCanvas::decode(const Picture& picture, bool hasAlpha) {
    const SkISize size = picture.dib.size();
    // A double, because width times height from a header may not fit an int. Empty and oversized
    // pictures are turned away before spend is asked, so they cost nothing.
    const double area = double{static_cast<double>(size.width)} * size.height;
    if (picture.dib.isEmpty() || area > kMostPixels || !spend(area * 8)) {
        return {};
    }
    return hasAlpha ? picture.dib.decodeWithAlpha() : picture.dib.decode();
}

SkMatrix GdiCanvas::placeOf(const Picture& picture, const SkRect& source) const {
    // The last matrix concatenated acts first: the corner moves to zero, then comes the scale,
    // then the new corner. From 0..10 to 20..40, 5 becomes 5 * 2 + 20 = 30. A rectangle that runs
    // backwards gives a negative scale and so mirrors.
    const auto between = [](const SkRect& from, const SkRect& to) {
        SkMatrix matrix = SkMatrix::Translate(to.left, to.top);
        matrix.preConcat(SkMatrix::Scale(to.width() / from.width(), to.height() / from.height()));
        matrix.preConcat(SkMatrix::Translate(-from.left, -from.top));
        return matrix;
    };
    SkMatrix matrix = state_.mapping.matrix();
    const std::optional<SkRect> whole = toWholePixels(picture.target);
    // A turned or slanted picture can't be fitted to whole pixels, so it goes through the exact
    // mapping.
    if (!whole || matrix.get(1) != 0) {
        matrix.preConcat(between(source, picture.target));
        return matrix;
    }
    SkRect target = *whole;
    // The whole pixels no longer tell which way the picture runs. A negative width under a
    // negative scale isn't mirrored, hence the sign of the product.
    if (picture.target.width() * matrix.get(0) < 0) {
        std::swap(target.left, target.right);
    }
    if (picture.target.height() * matrix.get(4) < 0) {
        std::swap(target.top, target.bottom);
    }
    return between(source, target);
}

void GdiCanvas::place(SkCanvas* canvas, const SkBitmap& bitmap, const Picture& picture,
                      const SkPaint& paint) const {
    const SkRect all{0, 0, static_cast<float>(bitmap.width()), static_cast<float>(bitmap.height())};
    const SkRect source = picture.source.isEmpty() ? all : picture.source;
    // A fractional source such as 0.5..2.5 is drawn from the pixels 0..3, but the matrix is still
    // made from the exact source, so the scale and position stay right.
    const SkIRect pixels = source.roundOut();
    canvas->save();
    canvas->concat(placeOf(picture, source));
    canvas->drawBitmapRect(bitmap, &pixels, SkRect::Make(pixels), &paint);
    canvas->restore();
}

void GdiCanvas::drawPicture(const Picture& picture) {
    const uint8_t operation = picture.operation;
    canvas_.resetMatrix();
    if (operation == kPatternCopy) {
        fillRect(picture.target, state_.brush);
    } else if (operation == kBlackness || operation == kWhiteness) {
        fillRect(picture.target, {.color = operation == kBlackness ? 0xFF000000 : 0xFFFFFFFF});
    } else if (const SkBitmap bitmap = decode(picture, false);
               bitmap.isNull() != picture.dib.isEmpty()) {
        // Null for a picture that isn't empty means that decoding was refused or failed. An empty
        // one goes on with a null bitmap, for operations that do without a source.
        return;
    } else if (usesBrush(operation) || usesTarget(operation)) {
        combine(bitmap, picture);
    } else if (!bitmap.isNull()) {
        SkPaint paint;
        paint.setFilterLevel(1);
        place(&canvas_, bitmap, picture, paint);
    }
}

void GdiCanvas::combine(const SkBitmap& bitmap, const Picture& picture) {
    const SkRect all{0, 0, static_cast<float>(target_.width()),
                     static_cast<float>(target_.height())};
    SkRect area = toWholePixels(picture.target)
                      .value_or(state_.mapping.matrix().mapRect(picture.target.sorted()));
    // Cutting the area to the target bounds the layer's size and keeps the reads from target_
    // inside it.
    if (!area.intersect(all) || !spend(double{area.width()} * area.height() * 10)) {
        return;
    }
    const SkIRect pixels = area.roundOut();
    SkBitmap layer;
    layer.setConfig(SkBitmap::kARGB_8888_Config, pixels.width(), pixels.height());
    if (!layer.allocPixels()) {
        return;
    }
    SkCanvas canvas(layer);
    if (bitmap.isNull()) {
        // Opaque black rather than 0, because the loop below leaves out pixels whose source is 0.
        canvas.drawColor(0xFF000000);
    } else {
        // Moves the target's pixels to the layer's own corner, so that placeOf serves here
        // unchanged.
        canvas.translate(static_cast<float>(-pixels.left), static_cast<float>(-pixels.top));
        place(&canvas, bitmap, picture, SkPaint());
    }
    const SkPMColor brush =
        SkPreMultiplyColor(state_.brush.style == GdiBrush::kNone ? 0xFFFFFFFF : state_.brush.color);
    for (int y = 0; y < layer.height(); ++y) {
        for (int x = 0; x < layer.width(); ++x) {
            const SkPMColor source = layer.getPixel(x, y);
            const SkPMColor there = onPaper(target_.getPixel(pixels.left + x, pixels.top + y));
            // The operation works on the alpha bits too: 0x66, source xor target, would turn two
            // opaque pixels into a clear one, so the alpha is set again.
            const SkPMColor result =
                combinePixels(picture.operation, brush, source, there) | 0xFF000000;
            // Where nothing changes, the paper stays as clear as it is.
            layer.setPixel(x, y, source == 0 || result == there ? 0 : result);
        }
    }
    // Drawn through the canvas instead of written to target_, so the clip holds. The pixel
    // position needs the matrix that drawPicture has reset.
    canvas_.drawBitmap(layer, static_cast<float>(pixels.left), static_cast<float>(pixels.top));
}

void GdiCanvas::blendPicture(const Picture& picture, uint8_t alpha, bool hasOwnAlpha) {
    const SkBitmap bitmap = decode(picture, hasOwnAlpha);
    SkPaint paint;
    paint.setFilterLevel(1);
    // Multiplies with the picture's own alpha: 128 on a pixel of 128 leaves about 64.
    paint.setAlpha(alpha);
    canvas_.resetMatrix();
    place(&canvas_, bitmap, picture, paint);
}

void GdiCanvas::drawCutOut(const Picture& picture, SkColor hole) {
    const SkBitmap bitmap = decode(picture, false);
    // Brought to the form of the bitmap's pixels, as the comparison is exact: a colour one step
    // away stays visible.
    const SkPMColor empty = SkPreMultiplyColor(hole);
    for (int y = 0; y < bitmap.height(); ++y) {
        for (int x = 0; x < bitmap.width(); ++x) {
            if (bitmap.getPixel(x, y) == empty) {
                bitmap.setPixel(x, y, 0);
            }
        }
    }
    canvas_.resetMatrix();
    place(&canvas_, bitmap, picture, SkPaint());
}

void GdiCanvas::drawMasked(const Picture& picture, const Dib& mask, SkPoint start) {
    const SkBitmap bitmap = decode(picture, false);
    const SkBitmap shown = decode({.dib = mask}, false);
    // Leads from a picture pixel to its mask pixel. With a source from 10 and a start at 3 it is
    // -7, so pixel 12 looks at 5 in the mask. Places outside the mask count as black, and a mask
    // that couldn't be decoded hides everything.
    const SkPoint offset{start.x - picture.source.left, start.y - picture.source.top};
    const auto isShown = [&](float x, float y) {
        return x >= 0 && y >= 0 && x < static_cast<float>(shown.width()) &&
               y < static_cast<float>(shown.height()) &&
               (shown.getPixel(static_cast<int>(x), static_cast<int>(y)) & 0xFFFFFF) != 0;
    };
    for (int y = 0; y < bitmap.height(); ++y) {
        for (int x = 0; x < bitmap.width(); ++x) {
            if (!isShown(static_cast<float>(x) + offset.x, static_cast<float>(y) + offset.y)) {
                bitmap.setPixel(x, y, 0);
            }
        }
    }
    canvas_.resetMatrix();
    place(&canvas_, bitmap, picture, SkPaint());
}

void GdiCanvas::drawBitmap(const SkBitmap& bitmap, const SkRect& part,
                           const std::array<SkPoint, 3>& corners) {
    const SkIRect pixels = part.roundOut();
    // The test for an empty part also keeps the divisions below from dividing by zero.
    if (bitmap.isNull() || part.isEmpty() ||
        !spend(static_cast<double>(bitmap.width()) * bitmap.height())) {
        return;
    }
    const auto& [start, right, below] = corners;
    // Row by row, the steps for one pixel to the right and one down, then the start. A part of 10
    // by 20 with corners (100, 50), (120, 50) and (100, 90) has steps of 2, so its pixel (5, 10)
    // lands at (110, 70).
    const float toTarget[] = {(right.x - start.x) / part.width(),
                              (below.x - start.x) / part.height(),
                              start.x,
                              (right.y - start.y) / part.width(),
                              (below.y - start.y) / part.height(),
                              start.y,
                              0,
                              0,
                              1};
    SkMatrix matrix;
    matrix.set9(toTarget);
    matrix.preConcat(SkMatrix::Translate(-part.left, -part.top));
    SkPaint paint;
    paint.setFilterLevel(1);
    canvas_.resetMatrix();
    canvas_.save();
    // The corners are in the metafile's units, so the mapping acts after the matrix made from
    // them.
    canvas_.concat(state_.mapping.matrix());
    canvas_.concat(matrix);
    canvas_.drawBitmapRect(bitmap, &pixels, SkRect::Make(pixels), &paint);
    canvas_.restore();
}
