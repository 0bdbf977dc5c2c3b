/*
 * Draws figures with GDI's pens, brushes and clips on a bitmap through a Skia canvas. Coordinates
 * are mapped to pixels here, and the matrix of the Skia canvas is reset before drawing, so that
 * nothing is mapped twice. Between beginPath and endPath figures are collected in path_ instead of
 * drawn; drawPath or clipToPath then uses the path up. Work is estimated and charged through spend
 * before it is done, and figures that come after the limit are left out, which bounds the time
 * that a picture can take.
 */
#include "platform/standin/metafile/GdiCanvas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

#include "platform/standin/skia/SkDashPathEffect.h"
#include "platform/standin/skia/SkGradientShader.h"

namespace {

constexpr size_t kMostSaves = 1000;
constexpr int kHatchSize = 8;
/// What a figure costs beside its pixels.
constexpr double kFigureWork = 2000;

// The hatch number picks one of six patterns: lines across, upright, falling, rising, and the two
// crosses. In the tile of 8 by 8 the straight lines run through row or column 4. An unknown number
// has no lines and gives a tile of plain background.
bool isHatched(uint32_t hatch, int x, int y) {
    const bool isAcross = y == kHatchSize / 2;
    const bool isUpright = x == kHatchSize / 2;
    const bool isFalling = x == y;
    const bool isRising = x == kHatchSize - 1 - y;
    const std::array lines{
        isAcross, isUpright, isFalling, isRising, isAcross || isUpright, isFalling || isRising};
    return hatch < lines.size() && lines[hatch];
}

SkBitmap createHatch(uint32_t hatch, SkColor line, SkColor background) {
    SkBitmap tile;
    tile.setConfig(SkBitmap::kARGB_8888_Config, kHatchSize, kHatchSize);
    tile.allocPixels();
    for (int y = 0; y < kHatchSize; ++y) {
        for (int x = 0; x < kHatchSize; ++x) {
            tile.setPixel(x, y, SkPreMultiplyColor(isHatched(hatch, x, y) ? line : background));
        }
    }
    return tile;
}

/// Black and white become two other colours.
void recolor(const SkBitmap& stencil, SkColor black, SkColor white) {
    // Writes into the pixels of the given bitmap, although the reference is const.
    for (int y = 0; y < stencil.height(); ++y) {
        for (int x = 0; x < stencil.width(); ++x) {
            // One channel is enough to tell black from white; values below 128 count as black.
            const bool isBlack = (stencil.getPixel(x, y) & 0xFF) < 128;
            stencil.setPixel(x, y, SkPreMultiplyColor(isBlack ? black : white));
        }
    }
}

/// Lines and gaps in widths of the pen.
std::vector<float> dashesOf(const GdiPen& pen) {
    // An empty list means an unbroken line, for which stroke sets no path effect.
    switch (pen.style & GdiPen::kLineMask) {
        case GdiPen::kDash:
            return {3, 1};
        case GdiPen::kDot:
        case GdiPen::kEveryOtherPixel:
            return {1, 1};
        case GdiPen::kDashDot:
            return {3, 1, 1, 1};
        case GdiPen::kDashDotDot:
            return {3, 1, 1, 1, 1, 1};
        default:
            return {};
    }
}

SkPaint::Cap capOf(uint32_t style) {
    switch (style & GdiPen::kCapMask) {
        case GdiPen::kSquareCap:
            return SkPaint::kSquare_Cap;
        case GdiPen::kFlatCap:
            return SkPaint::kButt_Cap;
        default:
            return SkPaint::kRound_Cap;
    }
}

SkPaint::Join joinOf(uint32_t style) {
    switch (style & GdiPen::kJoinMask) {
        case GdiPen::kBevelJoin:
            return SkPaint::kBevel_Join;
        case GdiPen::kMiterJoin:
            return SkPaint::kMiter_Join;
        default:
            return SkPaint::kRound_Join;
    }
}

SkPath pathOf(const SkRect& rect) {
    SkPath path;
    path.addRect(rect);
    return path;
}

// An estimate from the straight distances between successive points, control points and jumps
// between contours included. A length of 80 with dashes of 30 and gaps of 10 makes two periods of
// two entries, so 2 dashes. The list must not be empty, or the period would be zero.
double countDashes(const SkPath& path, const std::vector<float>& dashes) {
    double length = 0;
    for (size_t i = 1; i < path.points().size(); ++i) {
        const SkPoint& from = path.points()[i - 1];
        const SkPoint& to = path.points()[i];
        length += std::hypot(double{to.x} - from.x, double{to.y} - from.y);
    }
    const double period = std::accumulate(dashes.begin(), dashes.end(), 0.0);
    return length / period * static_cast<double>(dashes.size()) / 2;
}

}  // namespace

GdiCanvas::GdiCanvas(const SkBitmap& target) : target_(target), canvas_(target) {}

// Objects of other kinds leave the state as it is.
void GdiCanvas::select(const GdiObject& object) {
    if (const auto* pen = std::get_if<GdiPen>(&object)) {
        state_.pen = *pen;
    } else if (const auto* brush = std::get_if<GdiBrush>(&object)) {
        state_.brush = *brush;
    } else if (const auto* font = std::get_if<GdiFont>(&object)) {
        state_.font = *font;
    }
}

// The clip itself is kept by the Skia canvas, whose save count is stored beside the state. Beyond
// the limit a save is ignored.
void GdiCanvas::save() {
    if (saved_.size() < kMostSaves) {
        saved_.push_back({state_, canvas_.save(), clipWork_});
    }
}

// Positive indices count from 1 at the oldest save, negative ones back from the latest: with three
// saves, 1 is the first and -1 the third. Zero and indices out of range do nothing. The wanted
// entry goes together with all later ones.
void GdiCanvas::restore(int32_t index) {
    const int64_t count = static_cast<int64_t>(saved_.size());
    // The wider type keeps the sums from overflowing for extreme indices.
    const int64_t wanted = index < 0 ? count + index : int64_t{index} - 1;
    if (wanted < 0 || wanted >= count) {
        return;
    }
    Saved& saved = saved_[static_cast<size_t>(wanted)];
    state_ = std::move(saved.state);
    // The cost of the clip returns with the clip, but the work already spent is not given back.
    clipWork_ = saved.clipWork;
    canvas_.restoreToCount(saved.canvasState);
    saved_.resize(static_cast<size_t>(wanted));
}

SkPath GdiCanvas::toPixels(const SkPath& path) const {
    SkPath pixels;
    path.transform(state_.mapping.matrix(), &pixels);
    pixels.setFillType(state_.fillsByWinding ? SkPath::kWinding_FillType
                                             : SkPath::kEvenOdd_FillType);
    return pixels;
}

// Gives nothing if the mapping turns or skews, since the result is then no upright rectangle.
std::optional<SkRect> GdiCanvas::toWholePixels(const SkRect& rect) const {
    const SkMatrix matrix = state_.mapping.matrix();
    if (!matrix.mapsRectsToRects()) {
        return std::nullopt;
    }
    SkRect pixels = matrix.mapRect(rect.sorted());
    pixels = {std::round(pixels.left), std::round(pixels.top), std::round(pixels.right),
              std::round(pixels.bottom)};
    // Keeps thin rectangles visible: edges at 10.2 and 10.4 both round to 10, and the right one
    // moves to 11.
    pixels.right = std::max(pixels.right, pixels.left + 1);
    pixels.bottom = std::max(pixels.bottom, pixels.top + 1);
    return pixels;
}

// Each charge includes a fixed part and the cost of the current clip, so a complicated clip makes
// all later figures dearer. The work is added even when the answer is no.
bool GdiCanvas::spend(double work) {
    work_ += kFigureWork + clipWork_ + work;
    return !isExhausted();
}

double GdiCanvas::visibleArea(const SkPath& pixels) const {
    SkRect bounds = pixels.getBounds();
    // Flat lines have bounds without area. With the margin a horizontal line of 100 pixels counts
    // as 102 by 2, if it lies inside the target.
    bounds.outset(1, 1);
    const SkRect all{0, 0, static_cast<float>(target_.width()),
                     static_cast<float>(target_.height())};
    return bounds.intersect(all) ? double{bounds.width()} * bounds.height() : 0;
}

// Adds up the rows between successive points, one more for each point, starting from row 0.
// Heights of 0, 10 and 10 give 1 + 11 + 1 = 13. A step counts for at most the height of the
// target, and one that isn't a number fails the comparison and counts for the full height, too.
double GdiCanvas::countRows(const SkPath& pixels) const {
    const auto height = static_cast<double>(target_.height());
    double rows = 0;
    float last = 0;
    for (const SkPoint& point : pixels.points()) {
        const double crossed = std::abs(double{point.y} - last);
        rows += crossed < height ? crossed + 1 : height;
        last = point.y;
    }
    return rows;
}

bool GdiCanvas::spendOn(const SkPath& pixels) {
    // A line costs something in every row that it crosses, and more beside many others.
    constexpr int kFewPoints = 50;
    const double rowWork = pixels.countPoints() > kFewPoints ? 300 : 100;
    return spend(visibleArea(pixels) + countRows(pixels) * rowWork);
}

// Small clips cost just the fixed charge. Above 600 points, old clip and change together, the rows
// of both are paid for.
bool GdiCanvas::spendOnClip(const SkPath& change, double rowWork) {
    constexpr int kFewPoints = 600;
    const SkPath clip = canvas_.clip().path();
    const bool isSlow = clip.countPoints() + change.countPoints() > kFewPoints;
    return spend(isSlow ? (countRows(clip) + countRows(change)) * rowWork : 0);
}

// While a path is recorded nothing is painted or stroked. Otherwise the fill comes first, so that
// the outline lies on top of it.
void GdiCanvas::drawFigure(const SkPath& path, bool isFilled) {
    const SkPath pixels = toPixels(path);
    if (recordsPath_) {
        record(pixels);
    } else if (spendOn(pixels)) {
        if (isFilled) {
            fill(pixels, state_.brush);
        }
        stroke(pixels);
    }
}

void GdiCanvas::record(const SkPath& pixels) {
    // However small its letters and figures are, each point takes memory, and time to fill.
    constexpr int kMostPoints = 250'000;
    constexpr double kPointWork = 1000;
    // A figure that would pass the limit is left out whole, not cut.
    if (path_.countPoints() + pixels.countPoints() <= kMostPoints &&
        spend(pixels.countPoints() * kPointWork)) {
        path_.addPath(pixels);
    }
}

// The position stays in the coordinates of the picture, while the recorded point is mapped at
// once, so a later change of the mapping doesn't move it.
void GdiCanvas::moveTo(SkPoint point) {
    state_.position = point;
    if (recordsPath_) {
        const SkPoint pixel = state_.mapping.matrix().mapPoint(point);
        path_.moveTo(pixel.x, pixel.y);
    }
}

// Draws a path and leaves the position at its end. If the recorded path ends in the very pixel
// position where this one begins, the segments are appended without a new start, so that both stay
// one contour that closes and joins as a whole.
void GdiCanvas::drawFrom(const SkPath& path) {
    path.getLastPt(&state_.position);
    SkPoint last;
    path_.getLastPt(&last);
    const SkPath pixels = toPixels(path);
    if (!recordsPath_ || path_.isEmpty() || pixels.points().empty() ||
        last != pixels.points().front()) {
        drawFigure(path, false);
        return;
    }
    // Skips the starting point, which is already there. After it a cubic uses three points, and
    // any other verb is taken for a line with one.
    const SkPoint* p = pixels.points().data() + 1;
    for (size_t i = 1; i < pixels.verbs().size(); ++i) {
        if (pixels.verbs()[i] == SkPath::kCubic_Verb) {
            path_.cubicTo(p[0].x, p[0].y, p[1].x, p[1].y, p[2].x, p[2].y);
            p += 3;
        } else {
            path_.lineTo(p->x, p->y);
            ++p;
        }
    }
}

void GdiCanvas::fill(const SkPath& pixels, const GdiBrush& brush) {
    constexpr double kPatternWork = 6;
    // Brushes that aren't solid pay for the visible area again, at six times the rate.
    if (brush.style != GdiBrush::kSolid && !spend(visibleArea(pixels) * kPatternWork)) {
        return;
    }
    if (const std::optional<SkPaint> paint = brushPaint(brush)) {
        canvas_.resetMatrix();
        canvas_.drawPath(pixels, *paint);
    }
}

void GdiCanvas::stroke(const SkPath& pixels) {
    constexpr double kDashWork = 1500;
    std::optional<SkPaint> paint = penPaint();
    if (!paint) {
        return;
    }
    const std::vector<float> dashes = penDashes(paint->getStrokeWidth());
    if (!dashes.empty()) {
        // Each dash becomes a piece of its own, so a long line with short dashes costs far more
        // than its area tells.
        if (!spend(countDashes(pixels, dashes) * kDashWork)) {
            return;
        }
        const auto effect = SkRefPtr<SkPathEffect>::Adopt(
            new SkDashPathEffect(dashes.data(), static_cast<int>(dashes.size()), 0));
        paint->setPathEffect(effect.get());
        // Round or square caps would lengthen each dash and eat into the gaps.
        paint->setStrokeCap(SkPaint::kButt_Cap);
    }
    canvas_.resetMatrix();
    canvas_.drawPath(pixels, *paint);
}

// Takes its brush from the caller and leaves the selected one alone. It paints at once even while
// a path is being recorded.
void GdiCanvas::fillWith(const GdiBrush& brush, const SkPath& path) {
    const SkPath pixels = toPixels(path);
    if (spendOn(pixels)) {
        fill(pixels, brush);
    }
}

void GdiCanvas::fillRect(const SkRect& rect, const GdiBrush& brush) {
    const std::optional<SkRect> pixels = toWholePixels(rect);
    // Whole pixels give the rectangle sharp edges; under a turned mapping its outline is used as
    // it falls.
    const SkPath path = pixels ? pathOf(*pixels) : toPixels(pathOf(rect));
    if (spendOn(path)) {
        fill(path, brush);
    }
}

void GdiCanvas::fillGradient(const SkRect& rect, SkColor start, SkColor end, bool isVertical) {
    const SkPath path = toPixels(pathOf(rect));
    if (!spendOn(path)) {
        return;
    }
    // The colours run from the upper left corner down the left side or along the top.
    const SkPoint last =
        isVertical ? SkPoint{rect.left, rect.bottom} : SkPoint{rect.right, rect.top};
    SkPaint paint;
    paint.setShader(gradientShader({SkPoint{rect.left, rect.top}, last}, start, end).get());
    canvas_.resetMatrix();
    canvas_.drawPath(path, paint);
}

SkRefPtr<SkShader> GdiCanvas::gradientShader(std::array<SkPoint, 2> ends, SkColor start,
                                             SkColor end) const {
    const SkMatrix matrix = state_.mapping.matrix();
    // The ends are mapped like the path, because the shader is used with the matrix reset. Beyond
    // them the clamp goes on with the nearest colour.
    for (SkPoint& point : ends) {
        point = matrix.mapPoint(point);
    }
    const SkColor colors[] = {start, end};
    return SkRefPtr<SkShader>::Adopt(
        SkGradientShader::CreateLinear(ends.data(), colors, nullptr, 2, SkShader::kClamp_TileMode));
}

// Goes the way of any other fill, so the clip and the raster operation apply to it.
void GdiCanvas::clear(SkColor color) {
    const SkPath all =
        pathOf({0, 0, static_cast<float>(target_.width()), static_cast<float>(target_.height())});
    if (spendOn(all)) {
        fill(all, {.color = color});
    }
}

// Black and white override the colour, and nothing tells the caller not to draw. Other operations
// use the colour as it is.
std::optional<SkColor> GdiCanvas::inkOf(SkColor color) const {
    switch (state_.rasterOperation) {
        case GdiState::kBlack:
            return 0xFF000000;
        case GdiState::kWhite:
            return 0xFFFFFFFF;
        case GdiState::kNothing:
            return std::nullopt;
        default:
            return color;
    }
}

// Gives nothing when there is nothing to paint: no ink, an empty brush or a pattern that can't be
// decoded.
std::optional<SkPaint> GdiCanvas::brushPaint(const GdiBrush& brush) const {
    const std::optional<SkColor> ink = inkOf(brush.color);
    if (!ink || brush.style == GdiBrush::kNone) {
        return std::nullopt;
    }
    SkPaint paint;
    paint.setAntiAlias(true);
    paint.setColor(*ink);
    SkBitmap tile;
    if (brush.style == GdiBrush::kGradient) {
        paint.setShader(gradientShader(brush.ends, *ink, brush.endColor).get());
    } else if (brush.style == GdiBrush::kHatched) {
        // Zero is fully transparent, so without an opaque background only the lines show.
        tile = createHatch(brush.hatch, *ink, state_.isOpaque ? state_.backgroundColor : 0);
    } else if (brush.style == GdiBrush::kPattern || brush.style == GdiBrush::kDibPattern) {
        tile = brush.pattern.decode();
        if (tile.isNull()) {
            return std::nullopt;
        }
        if (brush.isStencil) {
            // The stencil's black takes the colour of the text, its white that of the background.
            recolor(tile, state_.textColor, state_.backgroundColor);
        }
    }
    if (!tile.isNull()) {
        const auto shader = SkRefPtr<SkShader>::Adopt(SkShader::CreateBitmapShader(
            tile, SkShader::kRepeat_TileMode, SkShader::kRepeat_TileMode));
        // Only the way to the target scales the tile, not the world transform. If the target is
        // twice as large, a hatch repeats every 16 pixels instead of every 8.
        const float scale = state_.mapping.toTarget.meanScale();
        shader->setLocalMatrix(SkMatrix::Scale(scale, scale));
        paint.setShader(shader.get());
    }
    return paint;
}

std::optional<SkPaint> GdiCanvas::penPaint() const {
    const GdiPen& pen = state_.pen;
    const std::optional<SkColor> ink = inkOf(pen.color);
    if (!ink || (pen.style & GdiPen::kLineMask) == GdiPen::kNone) {
        return std::nullopt;
    }
    const float scale = state_.mapping.matrix().meanScale();
    SkPaint paint;
    paint.setAntiAlias(true);
    paint.setStyle(SkPaint::kStroke_Style);
    paint.setColor(*ink);
    // A line is at least one pixel wide: a width of 2 at a scale of 0.25 would be half a pixel and
    // becomes 1.
    paint.setStrokeWidth(std::max(pen.width * scale, 1.f));
    paint.setStrokeCap(capOf(pen.style));
    paint.setStrokeJoin(joinOf(pen.style));
    paint.setStrokeMiter(state_.miterLimit);
    return paint;
}

// The pen's own dashes are lengths in the picture and follow the mapping. The standard ones are
// multiples of the line's width, or of 3 pixels for thinner lines: a dash of 3 and 1 at width 1
// becomes 9 and 3, at width 5 it becomes 15 and 5.
std::vector<float> GdiCanvas::penDashes(float width) const {
    constexpr float kShortestDash = 3;
    const GdiPen& pen = state_.pen;
    const bool hasOwnDashes = (pen.style & GdiPen::kLineMask) == GdiPen::kUserDashes;
    std::vector<float> dashes = hasOwnDashes ? pen.dashes : dashesOf(pen);
    const float unit =
        hasOwnDashes ? state_.mapping.matrix().meanScale() : std::max(width, kShortestDash);
    // The lower limit of half a pixel also keeps the period above zero, by which countDashes
    // divides.
    std::transform(dashes.begin(), dashes.end(), dashes.begin(),
                   [&](float length) { return std::max(length * unit, 0.5f); });
    return dashes;
}

void GdiCanvas::beginPath() {
    path_.reset();
    recordsPath_ = true;
}

// Only stops the recording. The path waits for drawPath or clipToPath.
void GdiCanvas::endPath() {
    recordsPath_ = false;
}

void GdiCanvas::closeFigure() {
    path_.close();
}

void GdiCanvas::abortPath() {
    path_.reset();
    recordsPath_ = false;
}

void GdiCanvas::drawPath(bool isFilled, bool isStroked) {
    // Set here because the rule in force now decides, not the one from the time of recording.
    path_.setFillType(state_.fillsByWinding ? SkPath::kWinding_FillType
                                            : SkPath::kEvenOdd_FillType);
    if (spendOn(path_)) {
        if (isFilled) {
            fill(path_, state_.brush);
        }
        if (isStroked) {
            stroke(path_);
        }
    }
    // The path is used up even if it was too costly to draw.
    abortPath();
}

void GdiCanvas::clipRect(const SkRect& rect, SkRegion::Op operation) {
    constexpr double kCuttingWork = 20;
    const SkMatrix matrix = state_.mapping.matrix();
    // An upright rectangle that only narrows the clip goes to Skia as a rectangle and adds nothing
    // to clipWork_. Everything else takes the way through a path.
    if (operation == SkRegion::kIntersect_Op && matrix.mapsRectsToRects()) {
        if (!spendOnClip({}, kCuttingWork)) {
            return;
        }
        canvas_.resetMatrix();
        canvas_.clipRect(matrix.mapRect(rect.sorted()));
    } else {
        clip(toPixels(pathOf(rect.sorted())), operation);
    }
}

void GdiCanvas::clipToPath(SkRegion::Op operation) {
    clip(path_, operation);
    abortPath();
}

void GdiCanvas::clipDeviceRects(std::span<const SkRect> rects, SkRegion::Op operation) {
    SkPath path;
    for (const SkRect& rect : rects) {
        path.addRect(rect);
    }
    // These rectangles are in pixels of the device already, so the world transform is passed over.
    path.transform(state_.mapping.toTarget);
    clip(path, operation);
}

void GdiCanvas::resetClip() {
    clip(pathOf({0, 0, static_cast<float>(target_.width()), static_cast<float>(target_.height())}),
         SkRegion::kReplace_Op);
}

void GdiCanvas::clip(const SkPath& pixels, SkRegion::Op operation) {
    // Clips that are put together from many pieces slow down all that follows.
    constexpr double kPointWork = 750;
    constexpr double kJoiningWork = 500;
    const double added = static_cast<double>(pixels.points().size()) * kPointWork;
    const bool isNew = operation == SkRegion::kReplace_Op;
    // Replacing starts the count anew, other operations add to it. A path of 100 points adds
    // 75,000 to each charge that follows, beginning with the one below.
    clipWork_ = isNew ? added : clipWork_ + added;
    // A replaced clip needn't be joined with the old one, so its shape doesn't cost anything
    // extra.
    if (isNew ? !spend(0) : !spendOnClip(pixels, kJoiningWork)) {
        return;
    }
    canvas_.resetMatrix();
    canvas_.clipPath(pixels, operation);
}
