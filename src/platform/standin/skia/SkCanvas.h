#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkClip.h"
#include "platform/standin/skia/SkGlyph.h"
#include "platform/standin/skia/SkMatrix.h"
#include "platform/standin/skia/SkPaint.h"
#include "platform/standin/skia/SkPath.h"
#include "platform/standin/skia/SkRect.h"
#include "platform/standin/skia/SkRefCnt.h"
#include "platform/standin/skia/SkRegion.h"
#include "platform/standin/skia/SkXfermode.h"

class SkDrawSink;
class SkPDFDevice;
class SkPicture;

/// Draws into pixels, a PDF page or a recorded picture. Keeps the matrix and the clip, and a stack
/// of them. What is drawn is in the pixels when a call returns.
class SkCanvas : public SkRefCnt {
public:
    enum SaveFlags : int {
        kMatrix_SaveFlag = 0x01,
        kClip_SaveFlag = 0x02,
        kMatrixClip_SaveFlag = 0x03,
        kARGB_ClipLayer_SaveFlag = 0x1F,
    };

    /// Draws nothing; good for its matrix.
    SkCanvas();
    /// The pixels are shared with the bitmap and must outlive the canvas when they are borrowed.
    explicit SkCanvas(const SkBitmap& bitmap);
    /// The device must outlive the canvas or be referenced elsewhere.
    explicit SkCanvas(SkPDFDevice* device);
    SkCanvas(std::shared_ptr<SkDrawSink> sink, const SkRect& area);
    ~SkCanvas() override;

    /// These return the number of saves before the call.
    int save(int flags = kMatrixClip_SaveFlag);
    /// What is drawn until the matching restore is then painted in one piece, with the paint's
    /// alpha, mode and filter.
    int saveLayer(const SkRect* bounds, const SkPaint* paint, int flags = kARGB_ClipLayer_SaveFlag);
    /// More restores than saves do nothing.
    void restore();
    int getSaveCount() const { return static_cast<int>(states_.size()); }
    void restoreToCount(int count);

    bool translate(float dx, float dy);
    bool scale(float sx, float sy);
    bool rotate(float degrees);
    bool skew(float sx, float sy);
    bool concat(const SkMatrix& matrix);
    void setMatrix(const SkMatrix& matrix);
    void resetMatrix() { setMatrix(SkMatrix()); }
    const SkMatrix& getTotalMatrix() const { return states_.back().matrix; }

    /// These answer whether anything can still be drawn.
    bool clipRect(const SkRect& rect, SkRegion::Op op = SkRegion::kIntersect_Op,
                  bool antiAlias = false);
    bool clipPath(const SkPath& path, SkRegion::Op op = SkRegion::kIntersect_Op,
                  bool antiAlias = false);
    /// False, and an empty rectangle, when nothing can be drawn.
    bool getClipBounds(SkRect* bounds) const;
    /// In pixels, whatever the matrix is.
    const SkClip& clip() const { return states_.back().clip; }

    void drawColor(SkColor color, SkXfermode::Mode mode = SkXfermode::kSrcOver_Mode);
    void drawPaint(const SkPaint& paint);
    void drawLine(float x1, float y1, float x2, float y2, const SkPaint& paint);
    void drawRect(const SkRect& rect, const SkPaint& paint);
    void drawOval(const SkRect& oval, const SkPaint& paint);
    void drawCircle(float x, float y, float radius, const SkPaint& paint);
    /// Degrees, clockwise from the right; with `useCenter` a slice of the pie.
    void drawArc(const SkRect& oval, float startAngle, float sweepAngle, bool useCenter,
                 const SkPaint& paint);
    void drawRoundRect(const SkRect& rect, float rx, float ry, const SkPaint& paint);
    void drawPath(const SkPath& path, const SkPaint& paint);
    void drawBitmap(const SkBitmap& bitmap, float x, float y, const SkPaint* paint = nullptr);
    /// Without a source rectangle the whole bitmap.
    void drawBitmapRect(const SkBitmap& bitmap, const SkIRect* source, const SkRect& destination,
                        const SkPaint* paint = nullptr);
    void drawPicture(const SkPicture& picture);
    /// `byteLength` as `SkPaint::measureText` takes it.
    void drawText(const void* text, size_t byteLength, float x, float y, const SkPaint& paint);
    /// Glyphs of the paint's typeface that are already chosen and placed.
    void drawGlyphs(const SkGlyphRun& run, const SkPaint& paint);

private:
    struct State {
        SkMatrix matrix;
        SkClip clip;
        /// How far a clip may grow again: the device, or the layer that is being drawn.
        SkRect limit;
        SkPaint layerPaint;
        int flags = kMatrixClip_SaveFlag;
        bool isLayer = false;
    };

    bool canDraw() const;
    /// Whether something with these bounds can leave a trace.
    bool isVisible(const SkRect& bounds, const SkPaint& paint) const;

    std::shared_ptr<SkDrawSink> sink_;
    std::vector<State> states_;
    SkGlyphRun run_;
};
