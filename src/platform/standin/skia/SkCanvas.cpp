/*
 * Keeps a stack of matrix, clip and layer settings, and passes drawings on to a sink together with
 * the topmost matrix and clip. Simple shapes become paths, and what surely falls outside the clip
 * is dropped before it reaches the sink. Saving copies the top state, restoring pops it and, for a
 * layer, has the sink put the finished layer onto what is below. The bottom state stays for the
 * canvas's whole life. Without a sink the canvas still tracks its state but draws nothing.
 */
#include "platform/standin/skia/SkCanvas.h"

#include <algorithm>

#include "platform/standin/skia/SkDrawSink.h"
#include "platform/standin/skia/SkOpList.h"
#include "platform/standin/skia/SkPDFDevice.h"
#include "platform/standin/skia/SkPdfPage.h"
#include "platform/standin/skia/SkPicture.h"
#include "platform/standin/skia/SkRasterSink.h"

namespace {

SkRect areaOf(int width, int height) {
    return {0, 0, static_cast<float>(width), static_cast<float>(height)};
}

}  // namespace

SkCanvas::SkCanvas() : SkCanvas(nullptr, SkRect()) {}

SkCanvas::SkCanvas(const SkBitmap& bitmap)
    : SkCanvas(SkRasterSink::Create(bitmap), areaOf(bitmap.width(), bitmap.height())) {}

SkCanvas::SkCanvas(SkPDFDevice* device)
    : SkCanvas(device->content(),
               areaOf(device->contentSize().width, device->contentSize().height)) {}

SkCanvas::SkCanvas(std::shared_ptr<SkDrawSink> sink, const SkRect& area) : sink_(std::move(sink)) {
    // The limit starts as the whole area; clip operations receive it along with each new shape.
    states_.push_back({.matrix = {}, .clip = SkClip(area), .limit = area, .layerPaint = {}});
}

SkCanvas::~SkCanvas() {
    // Layers that were left open still belong to the picture.
    restoreToCount(1);
}

// Returns the count from before the push, so handing it to `restoreToCount` undoes this save and
// whatever was saved after it.
int SkCanvas::save(int flags) {
    const int count = getSaveCount();
    State state = states_.back();
    state.flags = flags;
    state.isLayer = false;
    states_.push_back(std::move(state));
    return count;
}

int SkCanvas::saveLayer(const SkRect* bounds, const SkPaint* paint, int) {
    const int count = save();
    if (!sink_) {
        return count;
    }
    State& state = states_.back();
    if (bounds) {
        clipRect(*bounds);
    }
    // Within the layer, clip operations are limited to what the clip covers at its start. The
    // reference stays valid, because `clipRect` changes the top state but pushes none.
    state.limit = state.clip.bounds();
    state.isLayer = true;
    // The paint is needed only when the layer ends, and the caller's may be gone by then, hence
    // the copy.
    state.layerPaint = paint ? *paint : SkPaint();
    sink_->beginLayer({state.matrix, state.clip});
    return count;
}

void SkCanvas::restore() {
    // One restore too many is ignored, so there is always a state for the other methods to use.
    if (states_.size() < 2) {
        return;
    }
    State ended = std::move(states_.back());
    states_.pop_back();
    State& state = states_.back();
    // The layer goes down under the outer matrix and clip. Flags play no part, as a layer's own
    // changes to both end with it.
    if (ended.isLayer) {
        sink_->endLayer({state.matrix, state.clip}, ended.layerPaint);
        return;
    }
    // What the flags didn't ask to save outlives the restore: after a save of the matrix alone, a
    // clip narrowed since then is carried down to the outer state.
    if ((ended.flags & kMatrix_SaveFlag) == 0) {
        state.matrix = ended.matrix;
    }
    if ((ended.flags & kClip_SaveFlag) == 0) {
        state.clip = ended.clip;
    }
}

void SkCanvas::restoreToCount(int count) {
    // A count below 1 has to be raised, since `restore` keeps the last state and the loop would
    // never end.
    while (getSaveCount() > std::max(count, 1)) {
        restore();
    }
}

bool SkCanvas::translate(float dx, float dy) {
    return concat(SkMatrix::Translate(dx, dy));
}

bool SkCanvas::scale(float sx, float sy) {
    return concat(SkMatrix::Scale(sx, sy));
}

bool SkCanvas::rotate(float degrees) {
    SkMatrix matrix;
    matrix.setRotate(degrees);
    return concat(matrix);
}

bool SkCanvas::skew(float sx, float sy) {
    SkMatrix matrix;
    matrix.setSkew(sx, sy);
    return concat(matrix);
}

bool SkCanvas::concat(const SkMatrix& matrix) {
    // The newest change acts on points first. After translate(10, 0) and scale(2, 2), x = 5 ends
    // up at 2 * 5 + 10 = 20.
    states_.back().matrix.preConcat(matrix);
    return true;
}

void SkCanvas::setMatrix(const SkMatrix& matrix) {
    states_.back().matrix = matrix;
}

bool SkCanvas::clipRect(const SkRect& rect, SkRegion::Op op, bool antiAlias) {
    State& state = states_.back();
    // A turned or skewed rectangle is no longer upright, so it has to clip as a path.
    if (!state.matrix.mapsRectsToRects()) {
        SkPath path;
        path.addRect(rect);
        return clipPath(path, op, antiAlias);
    }
    // An empty rectangle skips the mapping but still takes part in the operation, because
    // intersecting with nothing has to change the clip too.
    const SkRect mapped = rect.isEmpty() ? SkRect() : state.matrix.mapRect(rect);
    state.clip.op(mapped, op, state.limit);
    return !state.clip.isEmpty();
}

bool SkCanvas::clipPath(const SkPath& path, SkRegion::Op op, bool) {
    State& state = states_.back();
    SkPath mapped;
    path.transform(state.matrix, &mapped);
    state.clip.op(mapped, op, state.limit);
    return !state.clip.isEmpty();
}

bool SkCanvas::getClipBounds(SkRect* bounds) const {
    const State& state = states_.back();
    SkMatrix inverse;
    // Without an inverse there is no way back to local units. Otherwise, at scale 2, a clip from 0
    // to 100 is reported as 0 to 50.
    if (state.clip.isEmpty() || !state.matrix.invert(&inverse)) {
        *bounds = {};
        return false;
    }
    *bounds = inverse.mapRect(state.clip.bounds());
    return true;
}

bool SkCanvas::canDraw() const {
    return sink_ && !states_.back().clip.isEmpty();
}

bool SkCanvas::isVisible(const SkRect& bounds, const SkPaint& paint) const {
    if (!canDraw()) {
        return false;
    }
    SkRect reach = paint.drawnBounds(bounds, getTotalMatrix());
    // An effect may draw outside the bounds of its path, so such paints count as visible whatever
    // the bounds. The test uses the clip's bounds, so it may let through what a ragged clip then
    // hides.
    return paint.getPathEffect() || reach.intersect(states_.back().clip.bounds());
}

void SkCanvas::drawColor(SkColor color, SkXfermode::Mode mode) {
    SkPaint paint;
    paint.setColor(color);
    // The paint holds its own reference to the mode, so the one from `Create` is given up. Without
    // a mode object the paint draws in the default way.
    if (SkXfermode* xfermode = SkXfermode::Create(mode)) {
        paint.setXfermode(xfermode);
        xfermode->unref();
    }
    drawPaint(paint);
}

void SkCanvas::drawPaint(const SkPaint& paint) {
    if (canDraw()) {
        sink_->drawPaint({getTotalMatrix(), states_.back().clip}, paint);
    }
}

void SkCanvas::drawLine(float x1, float y1, float x2, float y2, const SkPaint& paint) {
    SkPath path;
    path.moveTo(x1, y1);
    path.lineTo(x2, y2);
    SkPaint pen = paint;
    // A line has no area, so a paint set to fill would show nothing.
    pen.setStyle(SkPaint::kStroke_Style);
    drawPath(path, pen);
}

void SkCanvas::drawRect(const SkRect& rect, const SkPaint& paint) {
    SkPath path;
    path.addRect(rect);
    drawPath(path, paint);
}

void SkCanvas::drawOval(const SkRect& oval, const SkPaint& paint) {
    SkPath path;
    path.addOval(oval);
    drawPath(path, paint);
}

void SkCanvas::drawCircle(float x, float y, float radius, const SkPaint& paint) {
    SkPath path;
    path.addCircle(x, y, radius);
    drawPath(path, paint);
}

void SkCanvas::drawArc(const SkRect& oval, float startAngle, float sweepAngle, bool useCenter,
                       const SkPaint& paint) {
    SkPath path;
    if (useCenter) {
        path.moveTo((oval.left + oval.right) / 2, (oval.top + oval.bottom) / 2);
    }
    // For a slice, the arc is joined to the centre by a line and `close` leads back there.
    // Otherwise the arc starts a figure of its own and stays open.
    path.arcTo(oval, startAngle, sweepAngle, !useCenter);
    if (useCenter) {
        path.close();
    }
    drawPath(path, paint);
}

void SkCanvas::drawRoundRect(const SkRect& rect, float rx, float ry, const SkPaint& paint) {
    SkPath path;
    path.addRoundRect(rect, rx, ry);
    drawPath(path, paint);
}

void SkCanvas::drawPath(const SkPath& path, const SkPaint& paint) {
    // An inverse path paints what lies outside its bounds, so these can't rule it out, and even an
    // empty one has something to paint.
    if (path.isInverseFillType() ? canDraw()
                                 : !path.isEmpty() && isVisible(path.getBounds(), paint)) {
        sink_->drawPath({getTotalMatrix(), states_.back().clip}, path, paint);
    }
}

void SkCanvas::drawBitmap(const SkBitmap& bitmap, float x, float y, const SkPaint* paint) {
    drawBitmapRect(bitmap, nullptr,
                   SkRect::MakeXYWH(x, y, static_cast<float>(bitmap.width()),
                                    static_cast<float>(bitmap.height())),
                   paint);
}

void SkCanvas::drawBitmapRect(const SkBitmap& bitmap, const SkIRect* source,
                              const SkRect& destination, const SkPaint* paint) {
    const SkPaint opaque;
    const SkPaint& used = paint ? *paint : opaque;
    const SkIRect all{0, 0, bitmap.width(), bitmap.height()};
    const SkIRect wanted = source ? *source : all;
    if (bitmap.isNull() || wanted.isEmpty() || destination.isEmpty()) {
        return;
    }
    // What the bitmap doesn't have takes its room, empty.
    SkIRect part = wanted;
    SkRect target = destination;
    if (!part.intersect(all)) {
        return;
    }
    if (part != wanted) {
        // The target shrinks by the share that is missing, so the rest keeps its scale. If 50 to
        // 150 is wanted of a bitmap 100 wide and shown at 0 to 200, the scale is 2, the part 50 to
        // 100, and the target 0 to 100.
        const float scaleX = destination.width() / static_cast<float>(wanted.width());
        const float scaleY = destination.height() / static_cast<float>(wanted.height());
        target.left += static_cast<float>(part.left - wanted.left) * scaleX;
        target.top += static_cast<float>(part.top - wanted.top) * scaleY;
        target.right -= static_cast<float>(wanted.right - part.right) * scaleX;
        target.bottom -= static_cast<float>(wanted.bottom - part.bottom) * scaleY;
    }
    if (isVisible(target, used)) {
        sink_->drawBitmap({getTotalMatrix(), states_.back().clip}, bitmap, part, target, used);
    }
}

void SkCanvas::drawPicture(const SkPicture& picture) {
    if (canDraw()) {
        // Replays straight into the sink, starting from the current matrix and clip, so this
        // canvas's own stack isn't touched.
        picture.content()->replay(*sink_, getTotalMatrix(), states_.back().clip);
    }
}

void SkCanvas::drawText(const void* text, size_t byteLength, float x, float y,
                        const SkPaint& paint) {
    if (!canDraw()) {
        return;
    }
    // The run is kept between calls, so the glyphs and text of the last one have to go first.
    run_.glyphs.clear();
    run_.text.clear();
    paint.addGlyphs(text, byteLength, x, y, &run_);
    drawGlyphs(run_, paint);
}

void SkCanvas::drawGlyphs(const SkGlyphRun& run, const SkPaint& paint) {
    if (canDraw() && !run.glyphs.empty()) {
        sink_->drawGlyphs({getTotalMatrix(), states_.back().clip}, run, paint);
    }
}
