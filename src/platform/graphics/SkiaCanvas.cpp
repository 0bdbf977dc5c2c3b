/*
 * Draws shapes and bitmaps on an SkCanvas and manages its transform and clip. canvas_ points
 * either to a caller's canvas or to the one held by ownCanvas_, so drawing needs no null check.
 * Shapes take their paint from the attribute last set, or from a default one, and several of them
 * fix the paint's style through a guard first. Save, SaveLayer and PushClip each need a matching
 * Restore or PopClip, since transforms and clips otherwise stay in force for later drawing.
 */
#include "platform/graphics/SkiaCanvas.h"

#include <cmath>
#include <numbers>

#include "common/graphics/TransformUtil.h"
#include "common/renderer/Stroke.h"
#include "platform/graphics/SkiaBitmap.h"
#include "platform/graphics/SkiaConvert.h"
#include "platform/graphics/SkiaPaintGuard.h"
#include "platform/graphics/SkiaPath.h"

namespace qro_ni {

using qro_graphics::Bitmap;
using qro_graphics::Rect;
using qro_graphics::Region;
using qro_renderer::Attribute;
using qro_renderer::Stroke;
using qro_renderer::StrokeType;

namespace {

// The cast works because both enums number the operations from DIFFERENCE up to REPLACE alike; a
// change to either order would break it. Values outside that range become a replace.
SkRegion::Op ConvertOperation(Region::OP operation) {
    const bool known = operation >= Region::DIFFERENCE && operation < Region::REPLACE;
    return known ? static_cast<SkRegion::Op>(operation) : SkRegion::kReplace_Op;
}

// Draws nothing when there is no bitmap.
SkiaRef<SkCanvas> CreateSkCanvas(const Bitmap* bitmap) {
    const SkBitmap* pixels =
        bitmap ? static_cast<const SkiaBitmap*>(bitmap)->GetSkBitmap() : nullptr;
    return SkiaRef<SkCanvas>(pixels ? new SkCanvas(*pixels) : new SkCanvas);
}

// A negative distance shrinks the rectangle: edges at 10 and 20 move to 12 and 18 for -2, and to 8
// and 22 for 2.
SkRect Grow(SkRect rect, float distance) {
    return {rect.left - distance, rect.top - distance, rect.right + distance,
            rect.bottom + distance};
}

}  // namespace

SkiaCanvas::SkiaCanvas(qro_common::FontManager& fontManager, SkCanvas* canvas, bool, float opacity)
    : Canvas(fontManager, opacity) {
    SetSkCanvas(canvas);
}

// canvas_ is read from ownCanvas_, which works because the class declares ownCanvas_ first. The
// bitmap is merely pointed to.
SkiaCanvas::SkiaCanvas(qro_common::FontManager& fontManager, Bitmap* bitmap, float opacity, bool,
                       bool)
    : Canvas(fontManager, opacity),
      ownCanvas_(CreateSkCanvas(bitmap)),
      canvas_(ownCanvas_.get()),
      bitmap_(bitmap) {}

SkiaCanvas::SkiaCanvas(Bitmap* bitmap, bool)
    : Canvas(bitmap),
      ownCanvas_(CreateSkCanvas(bitmap)),
      canvas_(ownCanvas_.get()),
      bitmap_(bitmap) {}

SkiaCanvas::SkiaCanvas(qro_common::FontManager& fontManager, bool flag)
    : SkiaCanvas(fontManager, static_cast<SkCanvas*>(nullptr), flag, 1) {}

SkiaCanvas::~SkiaCanvas() = default;

// Null doesn't leave the canvas without a target: it gets an own SkCanvas that draws nowhere. A
// caller's canvas replaces and releases the own one.
void SkiaCanvas::SetSkCanvas(SkCanvas* canvas) {
    ownCanvas_ = canvas ? nullptr : CreateSkCanvas(nullptr);
    canvas_ = canvas ? canvas : ownCanvas_.get();
}

// The attribute isn't adopted and must live as long as it is set. Null brings back the default
// attribute, and Current() then updates that one with the canvas's opacity.
void SkiaCanvas::SetAttribute(Attribute* attribute) {
    attribute_ = static_cast<SkiaAttribute*>(attribute);
    Current().UpdatePaint(GetOpacity());
}

// Matrix and clip are saved together, so a later Restore also undoes translations and rotations
// made since.
int SkiaCanvas::Save() {
    return canvas_->save(SkCanvas::kMatrixClip_SaveFlag);
}

// Drawing goes to a layer until Restore, which puts it on the canvas with the attribute's paint,
// or plainly when the attribute is null.
int SkiaCanvas::SaveLayer(const Rect& bounds, Attribute* attribute) {
    const SkRect area = ConvertRect(bounds);
    const SkPaint* paint =
        attribute ? &static_cast<SkiaAttribute*>(attribute)->GetSkPaint() : nullptr;
    return canvas_->saveLayer(&area, paint, SkCanvas::kARGB_ClipLayer_SaveFlag);
}

void SkiaCanvas::Restore() {
    canvas_->restore();
}

bool SkiaCanvas::ClipRect(const Rect& rect, Region::OP operation) {
    return canvas_->clipRect(ConvertRect(rect), ConvertOperation(operation), false);
}

bool SkiaCanvas::ClipPath(const qro_graphics::Path& path, Region::OP operation) {
    return canvas_->clipPath(static_cast<const SkiaPath&>(path).GetSkPath(),
                             ConvertOperation(operation), false);
}

bool SkiaCanvas::PushClip(const Rect& rect) {
    return PushClip(rect.x, rect.y, rect.width, rect.height);
}

bool SkiaCanvas::PushClip(float x, float y, float width, float height) {
    return PushClip(x, y, width, height, Region::INTERSECT);
}

// The result is true even when the clip leaves nothing to draw on, because the state has been
// saved in either case and needs its PopClip.
bool SkiaCanvas::PushClip(float x, float y, float width, float height, Region::OP operation) {
    Save();
    ClipRect({x, y, width, height}, operation);
    return true;
}

// The bounds are left untouched when this returns false.
bool SkiaCanvas::GetClipBounds(Rect& bounds) {
    SkRect found;
    if (!canvas_->getClipBounds(&found))
        return false;
    bounds = ConvertRect(found);
    return true;
}

void SkiaCanvas::Translate(float dx, float dy) {
    canvas_->translate(dx, dy);
}

void SkiaCanvas::Scale(float sx, float sy) {
    canvas_->scale(sx, sy);
}

void SkiaCanvas::Rotate(float degrees) {
    canvas_->rotate(degrees);
}

// Moves the origin to the rectangle's corner before turning, so the corner is the pivot and later
// drawing must use coordinates relative to it.
bool SkiaCanvas::RotateAxis(const Rect& rect, float degrees) {
    return canvas_->translate(rect.x, rect.y) && canvas_->rotate(degrees);
}

// Lays the x axis along the line from the first point to the second. From (10, 10) to (10, 30) the
// origin moves to (10, 10), the turn is 90 degrees and length is 20, so the line then runs from x
// = 0 to x = 20. The length isn't set on failure.
bool SkiaCanvas::RotateAxis(float x1, float y1, float x2, float y2, float& length) {
    const float angle = std::atan2(y2 - y1, x2 - x1);
    const auto degrees = static_cast<float>(angle * 180 / std::numbers::pi);
    if (!canvas_->translate(x1, y1) || !canvas_->rotate(degrees))
        return false;
    length = std::hypot(x2 - x1, y2 - y1);
    return true;
}

void SkiaCanvas::Skew(float sx, float sy) {
    canvas_->skew(sx, sy);
}

// Mirrors about the rectangle's middle, so that it stays in place. With y = 10 and height 20, a
// vertical flip maps y to 40 - y: 10 and 30 change places. The translation comes after the scale
// and is therefore itself mirrored; the other order would need the opposite sign.
void SkiaCanvas::Flip(const Rect& rect, FLIP_STATE state) {
    if (state == FLIP_VERTICAL) {
        canvas_->scale(1, -1);
        canvas_->translate(0, -(2 * rect.y + rect.height));
    } else if (state == FLIP_HORIZONTAL) {
        canvas_->scale(-1, 1);
        canvas_->translate(-(2 * rect.x + rect.width), 0);
    }
}

float SkiaCanvas::GetTrasnformIndex(unsigned int index) {
    return canvas_->getTotalMatrix().get(static_cast<int>(index));
}

Bitmap& SkiaCanvas::ConvertBitmapToMultiplyColorBitmap(Bitmap& bitmap, bool swapRedBlue) {
    if (bitmap.GetConfig() != qro_graphics::BitmapType::ARGB_8888 || !bitmap.GetPixels())
        return bitmap;
    // Counts whole rows with their padding: 40 bytes a row and 5 rows give 50 pixels of 4 bytes.
    // The product is formed in size_t so that large bitmaps don't overflow 32 bits.
    const size_t count = size_t{bitmap.GetRowBytes()} * bitmap.GetHeight() / 4;
    // The pixels change in place, and the bitmap returned is the one passed in.
    PremultiplyPixels({static_cast<uint32_t*>(bitmap.GetPixels()), count}, swapRedBlue);
    return bitmap;
}

bool SkiaCanvas::DrawBitmap(const Bitmap* bitmap, float x, float y, COLOR_CONFIG) {
    const SkBitmap* pixels =
        bitmap ? static_cast<const SkiaBitmap*>(bitmap)->GetSkBitmap() : nullptr;
    if (!pixels)
        return false;
    // The pixels stay locked just for the drawing; each lock needs its unlock.
    pixels->lockPixels();
    canvas_->drawBitmap(*pixels, x, y, BitmapPaint());
    pixels->unlockPixels();
    return true;
}

bool SkiaCanvas::DrawBitmapRect(const Bitmap* bitmap, const Rect* src, const Rect& dst) {
    const SkBitmap* pixels =
        bitmap ? static_cast<const SkiaBitmap*>(bitmap)->GetSkBitmap() : nullptr;
    if (!pixels)
        return false;
    // Fractions of the source rectangle are cut off. Without one, a null pointer selects the whole
    // bitmap.
    const SkIRect source = src ? TruncateRect(*src) : SkIRect();
    pixels->lockPixels();
    canvas_->drawBitmapRect(*pixels, src ? &source : nullptr, ConvertRect(dst), BitmapPaint());
    pixels->unlockPixels();
    return true;
}

// The colour also stays behind as the attribute's second colour. It is blended over what is there,
// so a translucent one doesn't erase.
void SkiaCanvas::DrawColor(unsigned int argb) {
    Current().SetSecondColor(argb);
    canvas_->drawColor(argb, SkXfermode::kSrcOver_Mode);
}

// Arcs and ovals use the paint's style as it stands; circles and rectangles set stroke or fill
// themselves.
void SkiaCanvas::DrawArc(const Rect& oval, float startAngle, float sweepAngle, bool useCenter) {
    canvas_->drawArc(ConvertRect(oval), startAngle, sweepAngle, useCenter, Paint());
}

void SkiaCanvas::DrawOval(const Rect& rect) {
    canvas_->drawOval(ConvertRect(rect), Paint());
}

void SkiaCanvas::DrawCircle(float cx, float cy, float radius) {
    // Written as a negation so that NaN is turned away along with zero and negative radii.
    if (!(radius > 0))
        return;
    const SkiaPaintGuard guard(Paint(), SkPaint::kStroke_Style);
    canvas_->drawCircle(cx, cy, radius, Paint());
}

void SkiaCanvas::FillCircle(float cx, float cy, float radius) {
    const SkiaPaintGuard guard(Paint(), SkPaint::kFill_Style);
    canvas_->drawCircle(cx, cy, radius, Paint());
}

void SkiaCanvas::DrawRoundRect(const Rect& rect, float rx, float ry) {
    const SkiaPaintGuard guard(Paint(), SkPaint::kStroke_Style);
    canvas_->drawRoundRect(ConvertRect(rect), rx, ry, Paint());
}

void SkiaCanvas::DrawRoundRect(float x, float y, float width, float height, float rx, float ry) {
    DrawRoundRect({x, y, width, height}, rx, ry);
}

void SkiaCanvas::FillRoundRect(const Rect& rect, float rx, float ry) {
    if (Current().GetDrawingMode() != Attribute::AS_PATH)
        return;
    const SkiaPaintGuard guard(Paint(), SkPaint::kFill_Style);
    SkPath figure;
    figure.addRoundRect(ConvertRect(rect), rx, ry);
    DrawFigure(figure);
}

void SkiaCanvas::FillRoundRect(float x, float y, float width, float height, float rx, float ry) {
    FillRoundRect({x, y, width, height}, rx, ry);
}

// Only the AS_PATH mode goes through DrawFigure and can show the attribute's pattern. DIRECT uses
// the paint alone, and other modes draw nothing.
void SkiaCanvas::FillRect(const Rect& rect) {
    const SkiaPaintGuard guard(Paint(), SkPaint::kFill_Style);
    if (Current().GetDrawingMode() == Attribute::AS_PATH) {
        SkPath figure;
        figure.addRect(ConvertRect(rect));
        DrawFigure(figure);
    } else if (Current().GetDrawingMode() == Attribute::DIRECT) {
        canvas_->drawRect(ConvertRect(rect), Paint());
    }
}

void SkiaCanvas::FillRect(float x, float y, float width, float height) {
    FillRect({x, y, width, height});
}

void SkiaCanvas::DrawRect(float x, float y, float width, float height) {
    DrawRect({x, y, width, height});
}

// The tests rely on the order of StrokeType: values up to NO_LINE draw nothing, and those from
// WAVE on are waves. A missing stroke counts as NO_LINE. Types without a case of their own are
// drawn as one rectangle with the paint.
void SkiaCanvas::DrawRect(const Rect& rect) {
    Stroke* stroke = Current().GetStroke();
    const StrokeType::TYPE type = stroke ? stroke->GetDashType() : StrokeType::NO_LINE;
    if (type <= StrokeType::NO_LINE)
        return;
    const SkiaPaintGuard guard(Paint(), SkPaint::kStroke_Style);
    if (type >= StrokeType::WAVE)
        DrawWaveRect(rect, *stroke);
    else if (type == StrokeType::THICK_THIN)
        DrawThickThinRect(ConvertRect(rect));
    else if (type == StrokeType::THIN_THICK)
        DrawThinThickRect(ConvertRect(rect));
    else if (type == StrokeType::DOUBLE)
        DrawDoubleRect(rect);
    else
        canvas_->drawRect(ConvertRect(rect), Paint());
}

// The stroke belongs to the attribute, so its width is halved just for the four lines and then put
// back. For a width of 4 and a rectangle from (0, 0) to (100, 50), the lines lie at y = -2 and y =
// 48, and at x = 102 and x = 2.
void SkiaCanvas::DrawWaveRect(const Rect& rect, Stroke& stroke) {
    const float width = stroke.GetWidth();
    const float half = width / 2;
    const float right = rect.x + rect.width;
    const float bottom = rect.y + rect.height;
    stroke.SetWidth(half);
    DrawLine(rect.x + half, rect.y - half, right, rect.y - half);
    DrawLine(rect.x + half, bottom - half, right, bottom - half);
    DrawLine(right + half, rect.y, right + half, bottom);
    DrawLine(rect.x + half, rect.y, rect.x + half, bottom);
    stroke.SetWidth(width);
}

// With a stroke 6 wide, the thick line is 4 wide and reaches from 3 outside the edge to 1 inside;
// the thin one is 1 wide and lies between 1.5 and 2.5 inside. The path keeps the first rectangle,
// so the second drawing passes over it again, within the thick band.
void SkiaCanvas::DrawThickThinRect(const SkRect& rect) {
    const float unit = Paint().getStrokeWidth() / 6;
    SkPath lines;
    lines.addRect(Grow(rect, unit));
    Paint().setStrokeWidth(4 * unit);
    canvas_->drawPath(lines, Paint());
    lines.addRect(Grow(rect, -2 * unit));
    Paint().setStrokeWidth(unit);
    canvas_->drawPath(lines, Paint());
}

void SkiaCanvas::DrawThinThickRect(const SkRect& rect) {
    const float unit = Paint().getStrokeWidth() / 6;
    Paint().setStrokeWidth(unit);
    SkPath lines;
    for (const float distance : {2 * unit, 0.0f, -2 * unit}) {
        lines.addRect(Grow(rect, distance));
        canvas_->drawPath(lines, Paint());
    }
}

void SkiaCanvas::DrawDoubleRect(const Rect& rect) {
    const float width = Paint().getStrokeWidth() / 3;
    Paint().setStrokeWidth(width);
    for (const float change : {-width / 100, width / 100}) {
        qro_graphics::AffineTransform transform;
        transform.SetToScale(1 + change, 1 + change, rect.x + rect.width / 2,
                             rect.y + rect.height / 2);
        Rect scaled;
        qro_graphics::TransformUtil::Transform(transform, scaled, rect);
        canvas_->drawRect(ConvertRect(scaled), Paint());
    }
}

}  // namespace qro_ni
