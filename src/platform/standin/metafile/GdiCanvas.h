#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "platform/standin/metafile/GdiObjects.h"
#include "platform/standin/metafile/GdiState.h"
#include "platform/standin/metafile/GdiText.h"
#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkCanvas.h"
#include "platform/standin/skia/SkPath.h"

/// Draws as the records of a metafile ask. Coordinates are in the metafile's own units; whatever is
/// drawn is mapped to the pixels of the target at once, as are clips and recorded paths.
class GdiCanvas {
public:
    /// How the brush, a picture and what is there already become a pixel: a bit for each of their
    /// eight combinations.
    enum TernaryOperation : uint8_t {
        kBlackness = 0x00,
        kSourceCopy = 0xCC,
        kPatternCopy = 0xF0,
        kWhiteness = 0xFF,
    };

    static uint8_t OperationOf(uint32_t code) { return static_cast<uint8_t>(code >> 16); }

    struct Text {
        enum Options : uint32_t {
            kOpaque = 0x2,
            kClipped = 0x4,
            kGlyphs = 0x10,
            kPairs = 0x2000,
        };

        std::vector<GdiLetter> letters;
        /// The advances of the units; their own widths serve when there are too few.
        std::vector<float> advances;
        SkPoint at;
        uint32_t options = 0;
        SkRect frame;
    };

    struct Picture {
        Dib dib;
        /// In pixels of the picture; all of it when empty.
        SkRect source;
        /// From the corner where the picture starts to the one where it ends, so it may be
        /// mirrored.
        SkRect target;
        uint8_t operation = kSourceCopy;
    };

    explicit GdiCanvas(const SkBitmap& target);

    GdiState& state() { return state_; }
    void select(const GdiObject& object);
    void save();
    /// Positive numbers count from the first save, negative ones back from the last.
    void restore(int32_t index);
    bool hasDrawn() const { return work_ > 0; }
    /// Whether the picture has cost so much that the rest is left out.
    bool isExhausted() const { return work_ > kMostWork; }

    void drawFigure(const SkPath& path, bool isFilled);
    /// Goes on from the current position, where the path starts, and leaves it at the path's end.
    void drawFrom(const SkPath& path);
    void moveTo(SkPoint point);
    /// Covers whole pixels, so that neighbours meet without a seam.
    void fillRect(const SkRect& rect, const GdiBrush& brush);
    void fillGradient(const SkRect& rect, SkColor start, SkColor end, bool isVertical);
    /// Covers the path with another brush than the selected one.
    void fillWith(const GdiBrush& brush, const SkPath& path);
    void drawText(const Text& text);
    /// Without a bitmap only the brush and what is there already count.
    void drawPicture(const Picture& picture);
    /// On top, as far as the picture's own alpha and the one for all of it let it show.
    void blendPicture(const Picture& picture, uint8_t alpha, bool hasOwnAlpha);
    /// Pixels of one colour don't show.
    void drawCutOut(const Picture& picture, SkColor hole);
    /// Only where the mask isn't black. The point is the place in the mask of the corner where the
    /// picture starts.
    void drawMasked(const Picture& picture, const Dib& mask, SkPoint start);
    /// A part of a bitmap, between the corners at its upper left, upper right and lower left.
    void drawBitmap(const SkBitmap& bitmap, const SkRect& part,
                    const std::array<SkPoint, 3>& corners);
    /// Covers everything that isn't clipped away.
    void clear(SkColor color);

    void beginPath();
    void endPath();
    void closeFigure();
    void abortPath();
    void drawPath(bool isFilled, bool isStroked);

    void clipRect(const SkRect& rect, SkRegion::Op operation);
    void clipToPath(SkRegion::Op operation);
    /// In pixels of the device that the metafile was made for.
    void clipDeviceRects(std::span<const SkRect> rects, SkRegion::Op operation);
    void resetClip();

private:
    /// In pixels that are filled with a colour; some seconds on a phone.
    static constexpr double kMostWork = 4e9;

    struct Saved {
        GdiState state;
        int canvasState;
        double clipWork;
    };

    SkPath toPixels(const SkPath& path) const;
    /// The rectangle between the edges of pixels, at least one of which it covers. None when it
    /// isn't upright.
    std::optional<SkRect> toWholePixels(const SkRect& rect) const;

    /// Counts the work that is about to be done; false when it is too much.
    bool spend(double work);
    bool spendOn(const SkPath& pixels);
    /// For a change of the clip, which takes time in each row that its lines cross.
    bool spendOnClip(const SkPath& change, double rowWork);
    double visibleArea(const SkPath& pixels) const;
    /// How many rows the lines of a path cross, each for itself.
    double countRows(const SkPath& pixels) const;

    /// Adds to the recorded path. One that is too long for the picture ends here.
    void record(const SkPath& pixels);
    void fill(const SkPath& pixels, const GdiBrush& brush);
    void stroke(const SkPath& pixels);
    void clip(const SkPath& pixels, SkRegion::Op operation);
    std::optional<SkPaint> brushPaint(const GdiBrush& brush) const;
    std::optional<SkPaint> penPaint() const;
    /// The lengths of its lines and gaps in pixels; none for a solid one.
    std::vector<float> penDashes(float width) const;
    SkRefPtr<SkShader> gradientShader(std::array<SkPoint, 2> ends, SkColor start,
                                      SkColor end) const;
    std::optional<SkColor> inkOf(SkColor color) const;

    /// The picture, when there is room and time for it.
    SkBitmap decode(const Picture& picture, bool hasAlpha);
    /// From the pixels of a picture to those of the target.
    SkMatrix placeOf(const Picture& picture, const SkRect& source) const;
    void place(SkCanvas* canvas, const SkBitmap& bitmap, const Picture& picture,
               const SkPaint& paint) const;
    void combine(const SkBitmap& bitmap, const Picture& picture);

    /// How text lies on the page: a paint, and the way from the text's own units to pixels.
    struct TextStyle {
        SkPaint paint;
        SkMatrix matrix;
        float ascent = 0;
        float descent = 0;
    };
    TextStyle textStyle() const;
    SkRefPtr<SkTypeface> typefaceFor(char32_t* character) const;
    void drawLetters(const Text& text, const TextStyle& style, std::span<const float> places);

    SkBitmap target_;
    SkCanvas canvas_;
    GdiState state_;
    std::vector<Saved> saved_;
    SkPath path_;
    bool recordsPath_ = false;
    double work_ = 0;
    double clipWork_ = 0;
};
