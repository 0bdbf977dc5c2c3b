#include "platform/standin/skia/SkPdfPage.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "platform/standin/skia/SkBitmapPlace.h"
#include "platform/standin/skia/SkCairo.h"
#include "platform/standin/skia/SkGlyphClusters.h"
#include "platform/standin/skia/SkPdfFile.h"
#include "platform/standin/skia/SkPdfPacker.h"

namespace {

constexpr float kHairline = 0.5f;
constexpr float kWidestLine = 1e6f;
constexpr int kMatrixPlaces = 6;

/// Shaders and modes. Colour filters only change the colour.
bool needsMoreThanOperators(const SkPaint& paint) {
    const SkXfermode* mode = paint.getXfermode();
    const bool covers = !mode || mode->mode() == SkXfermode::kSrcOver_Mode ||
                        (mode->mode() == SkXfermode::kSrc_Mode && paint.getAlpha() == 255);
    return paint.getShader() || !covers;
}

SkColor colorOf(const SkPaint& paint) {
    return paint.getColorFilter() ? paint.getColorFilter()->applyToColor(paint.getColor())
                                  : paint.getColor();
}

bool isInside(const SkRect& box, const SkClip& clip) {
    const SkRect& area = clip.bounds();
    return clip.isRect() && box.left >= area.left && box.right <= area.right &&
           box.top >= area.top && box.bottom <= area.bottom;
}

/// Whether a line keeps its width whichever way it runs.
bool keepsCircles(const SkMatrix& m) {
    const float tolerance = 1e-4f * m.meanScale();
    const auto isNear = [=](float a, float b) { return std::abs(a - b) <= tolerance; };
    return (isNear(m.get(0), m.get(4)) && isNear(m.get(1), -m.get(3))) ||
           (isNear(m.get(0), -m.get(4)) && isNear(m.get(1), m.get(3)));
}

/// In dots, of what fills the rectangle.
SkISize printedSize(const SkRect& rect, const SkMatrix& m) {
    constexpr float kDotsPerPoint = 300 / 72.0f;
    const auto toDots = [](float points) {
        return static_cast<int32_t>(std::clamp(std::ceil(points * kDotsPerPoint), 1.0f, 32767.0f));
    };
    return {toDots(rect.width() * std::hypot(m.get(0), m.get(3))),
            toDots(rect.height() * std::hypot(m.get(1), m.get(4)))};
}

float sizeOf(const SkMatrix& em) {
    return std::hypot(em.get(1), em.get(4));
}

}  // namespace

SkPdfPage::SkPdfPage(const SkISize& size, const SkMatrix& transform,
                     std::shared_ptr<SkPdfImages> images)
    : size_(size),
      paper_{0, 0, static_cast<float>(size.width), static_cast<float>(size.height)},
      clip_(paper_),
      images_(std::move(images)) {
    if (!transform.isIdentity()) {
        addTransform(transform);
    }
    content_.line("q");
}

size_t SkPdfPage::finish() {
    if (!isFinished_) {
        isFinished_ = true;
        drawKept();
        endText();
        content_.line("Q");
        SkPdfPacker packer;
        packer.add(content_.bytes());
        packed_ = packer.finish();
        content_ = {};
    }
    size_t size = packed_.size();
    for (const auto& picture : pictures_) {
        size += picture->originalSize();
    }
    return size;
}

void SkPdfPage::packPictures() const {
    for (const auto& picture : pictures_) {
        picture->encode();
    }
}

std::string SkPdfPage::writeWith(const std::string& fonts, SkPdfFile& file) const {
    const int content = file.reserve();
    file.writeStream(content, "/Filter /FlateDecode", packed_);
    SkPdfContent resources;
    const auto addKind = [&](std::string_view name, const std::string& entries) {
        if (!entries.empty()) {
            resources.text(" /").text(name).text(" << ").text(entries).text(">>");
        }
    };
    addKind("Font", fonts);
    std::string forms;
    for (size_t i = 0; i < pictures_.size(); ++i) {
        forms +=
            "/I" + std::to_string(i) + ' ' + std::to_string(pictures_[i]->write(file)) + " 0 R ";
    }
    for (size_t i = 0; i < fragments_.size(); ++i) {
        if (const int form = fragments_[i].write(file); form != 0) {
            forms += "/X" + std::to_string(i) + ' ' + std::to_string(form) + " 0 R ";
        }
    }
    addKind("XObject", forms);
    SkPdfContent alphas;
    for (const unsigned alpha : alphas_) {
        alphas.text("/A").number(alpha, 0).text("<< /ca ").number(alpha / 255.0, 4);
        alphas.text("/CA ").number(alpha / 255.0, 4).text(">> ");
    }
    addKind("ExtGState", alphas.bytes());
    return "/MediaBox [ 0 0 " + std::to_string(size_.width) + ' ' + std::to_string(size_.height) +
           " ] /Contents " + std::to_string(content) + " 0 R /Resources <<" + resources.bytes() +
           " >>";
}

SkOpList& SkPdfPage::keep() {
    return kept_ ? *kept_ : kept_.emplace();
}

void SkPdfPage::drawKept() {
    if (!kept_ || layers_ > 0) {
        return;
    }
    fragments_.emplace_back(*kept_, size_);
    kept_.reset();
    restart();
    content_.text("/X").number(static_cast<double>(fragments_.size() - 1), 0).line("Do");
}

/// Starts again with the settings of a new page.
void SkPdfPage::restart() {
    endText();
    content_.line("Q q");
    clip_ = SkClip(paper_);
    settings_ = {};
}

/// Sets the clip only where it cuts something off.
void SkPdfPage::useClip(const SkClip& clip, const SkRect& reach) {
    SkRect visible = reach;
    visible.intersect(paper_);
    if (clip_ == clip || (isInside(visible, clip_) && isInside(visible, clip))) {
        return;
    }
    restart();
    if (isInside(paper_, clip)) {
        return;
    }
    const SkPath path = clip.path();
    addPath(path);
    content_.line((path.getFillType() & 1) != 0 ? "W* n" : "W n");
    clip_ = clip;
}

void SkPdfPage::useColor(SkColor color, SkColor* current, std::string_view gray,
                         std::string_view rgb) {
    if (const unsigned alpha = color >> 24; alpha != settings_.alpha) {
        endString();
        settings_.alpha = alpha;
        alphas_.insert(alpha);
        content_.text("/A").number(alpha, 0).line("gs");
    }
    if (((color ^ *current) & 0xFFFFFF) == 0) {
        return;
    }
    endString();
    *current = color;
    const unsigned channels[] = {color >> 16 & 0xFF, color >> 8 & 0xFF, color & 0xFF};
    const bool isGray = channels[0] == channels[1] && channels[1] == channels[2];
    for (const unsigned channel : std::span(channels).first(isGray ? 1 : 3)) {
        content_.number(channel / 255.0, 4);
    }
    content_.line(isGray ? gray : rgb);
}

void SkPdfPage::useFill(const SkPaint& paint) {
    useColor(colorOf(paint), &settings_.fill, "g", "rg");
}

void SkPdfPage::useStroke(const SkPaint& paint, float width) {
    useColor(colorOf(paint), &settings_.stroke, "G", "RG");
    if (settings_.lineWidth != width) {
        endString();
        settings_.lineWidth = width;
        content_.number(width, kMatrixPlaces).line("w");
    }
    if (settings_.cap != paint.getStrokeCap()) {
        endString();
        settings_.cap = paint.getStrokeCap();
        content_.number(settings_.cap, 0).line("J");
    }
    if (settings_.join != paint.getStrokeJoin()) {
        endString();
        settings_.join = paint.getStrokeJoin();
        content_.number(settings_.join, 0).line("j");
    }
    const float miter = std::max(paint.getStrokeMiter(), 1.0f);
    if (settings_.miter != miter && settings_.join == SkPaint::kMiter_Join) {
        endString();
        settings_.miter = miter;
        content_.number(miter).line("M");
    }
}

void SkPdfPage::drawPaint(const State& state, const SkPaint& paint) {
    if (layers_ > 0 || needsMoreThanOperators(paint)) {
        keep().drawPaint(state, paint);
        return;
    }
    SkPath area;
    area.addRect(state.clip.bounds());
    fillPath({SkMatrix(), state.clip}, area, paint);
}

void SkPdfPage::drawPath(const State& state, const SkPath& path, const SkPaint& paint) {
    if (state.clip.isEmpty()) {
        return;
    }
    const bool fills = paint.getStyle() != SkPaint::kStroke_Style;
    // A line of no width adds nothing to an area that is filled as well.
    const bool strokes =
        !fills || (paint.getStyle() == SkPaint::kStrokeAndFill_Style && paint.getStrokeWidth() > 0);
    const bool showsOverlap = fills && strokes && paint.getAlpha() < 255;
    if (layers_ > 0 || needsMoreThanOperators(paint) || showsOverlap) {
        keep().drawPath(state, path, paint);
        return;
    }
    if (fills) {
        fillPath(state, path, paint);
    }
    if (strokes) {
        strokePath(state, path, paint);
    }
}

void SkPdfPage::fillPath(const State& state, const SkPath& path, const SkPaint& paint) {
    SkPath mapped = SkMapToReach(path, state.matrix, true);
    if (path.isInverseFillType()) {
        mapped = SkInvertPath(mapped, state.clip.bounds());
    }
    if (mapped.isEmpty()) {
        return;
    }
    drawKept();
    endText();
    useClip(state.clip, mapped.getBounds());
    useFill(paint);
    addPath(mapped);
    const bool isEvenOdd = path.isInverseFillType() || (path.getFillType() & 1) != 0;
    content_.line(isEvenOdd ? "f*" : "f");
}

void SkPdfPage::strokePath(const State& state, const SkPath& path, const SkPaint& paint) {
    if (!state.matrix.invert(nullptr)) {
        return;
    }
    SkPath changed;
    const SkPathEffect::Result result =
        paint.getPathEffect()
            ? paint.getPathEffect()->filterPath(path, state.matrix.meanScale(), &changed)
            : SkPathEffect::Result::unchanged;
    if (result == SkPathEffect::Result::fill) {
        fillPath(state, changed, paint);
    } else {
        strokeOutline(state, result == SkPathEffect::Result::stroke ? changed : path, paint);
    }
}

void SkPdfPage::strokeOutline(const State& state, const SkPath& path, const SkPaint& paint) {
    const SkPath mapped = SkMapToReach(path, state.matrix, false);
    if (mapped.isEmpty()) {
        return;
    }
    drawKept();
    endText();
    useClip(state.clip, paint.drawnBounds(path.getBounds(), state.matrix));
    const float scale = state.matrix.meanScale();
    const float width = std::min(paint.getStrokeWidth() * scale, kWidestLine);
    if (!(width > 0) || keepsCircles(state.matrix)) {
        useStroke(paint, width > 0 ? width : kHairline);
        addPath(mapped);
        content_.line("S");
        return;
    }
    // The pen is stretched as everything else.
    useStroke(paint, paint.getStrokeWidth());
    SkMatrix inverse;
    state.matrix.invert(&inverse);
    SkPath local;
    mapped.transform(inverse, &local);
    content_.text("q ");
    addTransform(state.matrix);
    addPath(local);
    content_.line("S Q");
}

void SkPdfPage::addMatrix(const std::array<float, 6>& values) {
    for (const float value : values) {
        content_.number(value, kMatrixPlaces);
    }
}

/// For a matrix that maps points as the canvas counts them, from the top of the page.
void SkPdfPage::addTransform(const SkMatrix& m) {
    const float height = paper_.bottom;
    addMatrix({m.get(0), -m.get(3), -m.get(1), m.get(4), m.get(1) * height + m.get(2),
               height - m.get(4) * height - m.get(5)});
    content_.line("cm");
}

void SkPdfPage::addPoint(const SkPoint& point) {
    content_.number(point.x).number(paper_.bottom - point.y);
}

void SkPdfPage::addPath(const SkPath& path) {
    const SkPoint* p = path.points().data();
    SkPoint last;
    for (const SkPath::Verb verb : path.verbs()) {
        switch (verb) {
            case SkPath::kMove_Verb:
                addPoint(last = *p++);
                content_.line("m");
                break;
            case SkPath::kLine_Verb:
                addPoint(last = *p++);
                content_.line("l");
                break;
            case SkPath::kQuad_Verb: {
                const auto towards = [&p](const SkPoint& end) {
                    return SkPoint{end.x + 2 * (p[0].x - end.x) / 3,
                                   end.y + 2 * (p[0].y - end.y) / 3};
                };
                addPoint(towards(last));
                addPoint(towards(p[1]));
                addPoint(last = p[1]);
                content_.line("c");
                p += 2;
                break;
            }
            case SkPath::kCubic_Verb:
                addPoint(p[0]);
                addPoint(p[1]);
                addPoint(last = p[2]);
                content_.line("c");
                p += 3;
                break;
            case SkPath::kClose_Verb:
                content_.line("h");
                break;
        }
    }
}

void SkPdfPage::drawBitmap(const State& state, const SkBitmap& bitmap, const SkIRect& source,
                           const SkRect& destination, const SkPaint& paint) {
    if (layers_ > 0 || needsMoreThanOperators(paint) || paint.getColorFilter()) {
        keep().drawBitmap(state, bitmap, source, destination, paint);
        return;
    }
    const SkBitmapPlace place{state.matrix, source, destination};
    if (state.clip.isEmpty() || !place.isDrawable()) {
        return;
    }
    drawKept();
    endText();
    useClip(state.clip, state.matrix.mapRect(destination));
    SkPaint opacity;
    opacity.setColor((settings_.fill & 0xFFFFFF) | paint.getAlpha() << 24);
    useFill(opacity);
    const auto picture = images_->find(
        bitmap, {source, printedSize(destination, state.matrix), place.isSmoothed(paint)});
    const auto known = std::find(pictures_.begin(), pictures_.end(), picture);
    const auto number = static_cast<double>(known - pictures_.begin());
    if (known == pictures_.end()) {
        pictures_.push_back(picture);
    }
    // A picture fills a square of one unit, from the bottom up.
    const float values[9] = {destination.width(),
                             0,
                             destination.left,
                             0,
                             -destination.height(),
                             destination.bottom,
                             0,
                             0,
                             1};
    SkMatrix square;
    square.set9(values);
    square.postConcat(state.matrix);
    content_.text("q ");
    addMatrix({square.get(0), -square.get(3), square.get(1), -square.get(4), square.get(2),
               paper_.bottom - square.get(5)});
    content_.text("cm /I").number(number, 0).line("Do Q");
}

void SkPdfPage::beginLayer(const State& state) {
    keep().beginLayer(state);
    ++layers_;
}

void SkPdfPage::endLayer(const State& state, const SkPaint& paint) {
    keep().endLayer(state, paint);
    --layers_;
}

void SkPdfPage::drawGlyphs(const State& state, const SkGlyphRun& run, const SkPaint& paint) {
    // Readers give up on larger text.
    constexpr float kLargestSize = 10000;
    const SkTypeface* face = paint.effectiveTypeface();
    if (!face || state.clip.isEmpty()) {
        return;
    }
    SkMatrix em = state.matrix;
    em.preConcat(paint.textMatrix());
    em.postConcat(SkMatrix::Translate(-em.get(2), -em.get(5)));
    if (layers_ > 0 || needsMoreThanOperators(paint) || !face->hasPlainOutlines() ||
        !(sizeOf(em) < kLargestSize)) {
        keep().drawGlyphs(state, run, paint);
        return;
    }
    // A pen that the letters' own operators don't know.
    const bool isHollow = paint.getStyle() == SkPaint::kStroke_Style;
    if (isHollow && (paint.getPathEffect() || !keepsCircles(state.matrix))) {
        drawPath(state, paint.outlineOf(run), paint);
        return;
    }
    if (!em.invert(nullptr)) {
        return;
    }
    drawKept();
    SkPdfGlyphs& glyphs = glyphsOf(*face);
    const bool strokes = paint.getStyle() != SkPaint::kFill_Style;
    const float pen = strokes ? std::max(paint.getStrokeWidth(), 0.0f) : 0;
    float line = (isHollow ? pen : std::max(paint.fakeBoldWidth(), pen)) * state.matrix.meanScale();
    if (isHollow && line == 0) {
        line = kHairline;
    }
    useClip(state.clip, reachOf(run, glyphs, em, state.matrix, line));
    useTextPaint(paint, line);
    beginText(glyphs, em);
    SkForEachCluster(run, *face,
                     [&](const SkGlyphCluster& cluster) { showCluster(cluster, state.matrix); });
}

/// What the glyphs of a run may cover of the page.
SkRect SkPdfPage::reachOf(const SkGlyphRun& run, SkPdfGlyphs& glyphs, const SkMatrix& em,
                          const SkMatrix& matrix, float margin) {
    const bool isUpright = em.get(1) == 0 && em.get(3) == 0 && em.get(0) > 0 && em.get(4) > 0;
    constexpr float kFar = std::numeric_limits<float>::max();
    SkRect reach{kFar, kFar, -kFar, -kFar};
    for (const SkGlyph& glyph : run.glyphs) {
        const SkRect& bounds = glyphs.use(glyph.id).bounds;
        const SkRect box = isUpright ? SkRect{bounds.left * em.get(0), bounds.top * em.get(4),
                                              bounds.right * em.get(0), bounds.bottom * em.get(4)}
                                     : em.mapRect(bounds);
        const SkPoint origin = matrix.mapPoint({glyph.x, glyph.y});
        reach = {std::min(reach.left, origin.x + box.left), std::min(reach.top, origin.y + box.top),
                 std::max(reach.right, origin.x + box.right),
                 std::max(reach.bottom, origin.y + box.bottom)};
    }
    reach.outset(margin, margin);
    return reach;
}

SkPdfGlyphs& SkPdfPage::glyphsOf(const SkTypeface& face) {
    const auto known = std::ranges::find_if(
        glyphs_, [&face](const auto& glyphs) { return &glyphs->face() == &face; });
    return known != glyphs_.end() ? **known
                                  : *glyphs_.emplace_back(std::make_unique<SkPdfGlyphs>(face));
}

void SkPdfPage::useTextPaint(const SkPaint& paint, float line) {
    const bool isHollow = paint.getStyle() == SkPaint::kStroke_Style;
    if (!isHollow) {
        useFill(paint);
    }
    if (line > 0) {
        SkPaint pen = paint;
        if (!isHollow) {
            pen.setStrokeJoin(SkPaint::kRound_Join);
        }
        useStroke(pen, line);
    }
    const TextMode mode = isHollow ? TextMode::stroke : line > 0 ? TextMode::both : TextMode::fill;
    if (settings_.textMode != mode) {
        endString();
        settings_.textMode = mode;
        content_.number(static_cast<int>(mode), 0).line("Tr");
    }
}

void SkPdfPage::showCluster(const SkGlyphCluster& cluster, const SkMatrix& matrix) {
    // The file tells the text of single glyphs once for all pages.
    const bool tellsText = cluster.glyphs.size() != 1 ||
                           !text_->glyphs->use(cluster.glyphs.front().id).standsFor(cluster.text);
    if (tellsText) {
        endString();
        content_.text("/Span << /ActualText <FEFF").hexText(cluster.text).line("> >> BDC");
    }
    for (const SkGlyph& glyph : cluster.glyphs) {
        showGlyph(glyph.id, matrix.mapPoint({glyph.x, glyph.y}));
    }
    if (tellsText) {
        endString();
        content_.line("EMC");
    }
}

void SkPdfPage::beginText(SkPdfGlyphs& glyphs, const SkMatrix& em) {
    if (text_ && text_->glyphs == &glyphs && text_->em == em) {
        return;
    }
    endString();
    if (!text_) {
        content_.line("BT");
    }
    const auto isSame = [&](const auto& known) { return known.get() == &glyphs; };
    const auto number = std::ranges::find_if(glyphs_, isSame) - glyphs_.begin();
    content_.text("/F")
        .number(static_cast<double>(number), 0)
        .number(sizeOf(em), kMatrixPlaces)
        .line("Tf");
    text_ = Text{.glyphs = &glyphs, .em = em, .toThousandths = {}, .origin = {}, .pen = 0};
    em.invert(&text_->toThousandths);
    text_->toThousandths.postConcat(SkMatrix::Scale(1000, 1000));
}

void SkPdfPage::showGlyph(uint32_t id, const SkPoint& place) {
    constexpr double kTolerance = 2;
    constexpr double kFarthest = 30000;
    Text& text = *text_;
    const SkMatrix& m = text.toThousandths;
    const double dx = double{place.x} - text.origin.x;
    const double dy = double{place.y} - text.origin.y;
    const double across = m.get(3) * dx + m.get(4) * dy;
    const double gap = m.get(0) * dx + m.get(1) * dy - text.pen;
    if (!text.isPlaced || std::abs(across) > kTolerance || std::abs(gap) > kFarthest) {
        endString();
        placeText(place);
    } else if (std::abs(gap) > kTolerance) {
        const double moved = std::round(gap);
        content_.text(text.isInString ? ")" : "[").number(-moved, 0).text("(");
        text.isInString = true;
        text.pen += moved;
    }
    if (!text.isInString) {
        content_.text("[(");
        text.isInString = true;
    }
    content_.glyph(id);
    text.pen += text.glyphs->use(id).width;
}

void SkPdfPage::placeText(const SkPoint& origin) {
    const SkMatrix& em = text_->em;
    const float size = sizeOf(em);
    addMatrix({em.get(0) / size, -em.get(3) / size, -em.get(1) / size, em.get(4) / size, origin.x,
               paper_.bottom - origin.y});
    content_.line("Tm");
    text_->origin = origin;
    text_->pen = 0;
    text_->isPlaced = true;
}

void SkPdfPage::endString() {
    if (text_ && text_->isInString) {
        content_.line(")]TJ");
        text_->isInString = false;
    }
}

void SkPdfPage::endText() {
    endString();
    if (text_) {
        content_.line("ET");
        text_.reset();
    }
}
