#pragma once

#include <array>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/standin/skia/SkClip.h"
#include "platform/standin/skia/SkDrawSink.h"
#include "platform/standin/skia/SkOpList.h"
#include "platform/standin/skia/SkPaint.h"
#include "platform/standin/skia/SkPdfContent.h"
#include "platform/standin/skia/SkPdfFont.h"
#include "platform/standin/skia/SkPdfFragment.h"
#include "platform/standin/skia/SkPdfImage.h"

struct SkGlyphCluster;

/// Turns drawing calls into the content of a PDF page. Depends on no other page, so that several
/// threads may draw pages of one file.
class SkPdfPage : public SkDrawSink {
public:
    /// The transform maps what is drawn to the page.
    SkPdfPage(const SkISize& size, const SkMatrix& transform, std::shared_ptr<SkPdfImages> images);

    void drawPaint(const State& state, const SkPaint& paint) override;
    void drawPath(const State& state, const SkPath& path, const SkPaint& paint) override;
    void drawGlyphs(const State& state, const SkGlyphRun& run, const SkPaint& paint) override;
    void drawBitmap(const State& state, const SkBitmap& bitmap, const SkIRect& source,
                    const SkRect& destination, const SkPaint& paint) override;
    void beginLayer(const State& state) override;
    void endLayer(const State& state, const SkPaint& paint) override;

    /// Packs the content, after which nothing may be drawn. Returns the size of what is kept.
    size_t finish();
    /// Takes much longer than all the rest. Several threads may do it for pages that share some.
    void packPictures() const;

    /// Writes the content and what it needs; returns the entries of the page. The function gives
    /// the number of the font that shows the glyphs.
    template <typename FindFont>
    std::string write(SkPdfFile& file, FindFont findFont) {
        std::string fonts;
        for (size_t i = 0; i < glyphs_.size(); ++i) {
            fonts +=
                "/F" + std::to_string(i) + ' ' + std::to_string(findFont(*glyphs_[i])) + " 0 R ";
        }
        return writeWith(fonts, file);
    }

private:
    /// The numbers of the file format.
    enum class TextMode { fill = 0, stroke = 1, both = 2 };
    /// What the operators before have set. Begins as every page does.
    struct Settings {
        SkColor fill = 0xFF000000;
        SkColor stroke = 0xFF000000;
        unsigned alpha = 255;
        float lineWidth = 1;
        SkPaint::Cap cap = SkPaint::kButt_Cap;
        SkPaint::Join join = SkPaint::kMiter_Join;
        float miter = 10;
        TextMode textMode = TextMode::fill;
    };
    /// The text that is being written. Its matrix maps ems to points, y downwards, and moves
    /// nothing.
    struct Text {
        SkPdfGlyphs* glyphs = nullptr;
        SkMatrix em;
        SkMatrix toThousandths;  ///< of an em, from points
        SkPoint origin;
        double pen = 0;  ///< behind the last glyph, in thousandths of an em
        bool isPlaced = false;
        bool isInString = false;
    };
    std::string writeWith(const std::string& fonts, SkPdfFile& file) const;

    /// Drawing that operators can't express. It is drawn in one piece before the next operator.
    SkOpList& keep();
    void drawKept();

    void useClip(const SkClip& clip, const SkRect& reach);
    void restart();
    void useColor(SkColor color, SkColor* current, std::string_view gray, std::string_view rgb);
    void useFill(const SkPaint& paint);
    void useStroke(const SkPaint& paint, float width);

    void fillPath(const State& state, const SkPath& path, const SkPaint& paint);
    void strokePath(const State& state, const SkPath& path, const SkPaint& paint);
    void strokeOutline(const State& state, const SkPath& path, const SkPaint& paint);
    void addPath(const SkPath& path);
    void addPoint(const SkPoint& point);
    void addMatrix(const std::array<float, 6>& values);
    void addTransform(const SkMatrix& matrix);

    SkPdfGlyphs& glyphsOf(const SkTypeface& face);
    static SkRect reachOf(const SkGlyphRun& run, SkPdfGlyphs& glyphs, const SkMatrix& em,
                          const SkMatrix& matrix, float margin);
    /// `bold` is the width of the line around glyphs, 0 for none.
    void useTextPaint(const SkPaint& paint, float line);
    void showCluster(const SkGlyphCluster& cluster, const SkMatrix& matrix);
    void showGlyph(uint32_t id, const SkPoint& place);
    void beginText(SkPdfGlyphs& glyphs, const SkMatrix& em);
    void placeText(const SkPoint& origin);
    void endString();
    void endText();

    SkISize size_;
    SkRect paper_;
    SkPdfContent content_;
    std::string packed_;
    bool isFinished_ = false;

    SkClip clip_;
    Settings settings_;
    std::optional<Text> text_;

    std::optional<SkOpList> kept_;
    int layers_ = 0;

    std::vector<std::unique_ptr<SkPdfGlyphs>> glyphs_;
    std::vector<std::shared_ptr<SkPdfImage>> pictures_;
    std::vector<SkPdfFragment> fragments_;
    std::set<unsigned> alphas_;
    std::shared_ptr<SkPdfImages> images_;
};
