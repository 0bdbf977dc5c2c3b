/*
 * Declares a canvas that notes what is drawn on it, a text attribute with predictable widths, and
 * a factory for code that makes its own canvases. A test passes in a RecordingCanvas, lets the
 * code draw and then reads the entries through GetCalls or GetTexts. Record adds an entry for each
 * listed call and takes the paint from GetAttribute and the origin from the current State. The
 * bitmap and the attribute that are set from outside are held as plain pointers and not deleted
 * here, so they must stay alive while the canvas uses them.
 */
#pragma once

#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasFactory.h"
#include "platform/graphics/SkiaAttribute.h"

#include <string>
#include <vector>

// Measures every character as half the font size wide. Renderers keep their attributes when they
// draw parts of a page onto bitmaps, so the canvases of the platform have to take it as well.
class RecordingAttribute : public qro_ni::SkiaAttribute {
public:
    // Derives the metrics from the font size, so they do not depend on installed fonts.
    int GetFontMetricsInt(qro_renderer::FontMetricsInt& metrics) override;

    // Every form multiplies a count by GetCharWidth. Lengths are bytes for UTF-8, of which only
    // characters count, and units for the wider types.
    float GetStringWidth(const std::string& text) override;
    float GetStringWidth(const char* text, int length) override;
    float GetStringWidth(const char16_t* text, int length) override;
    float GetStringWidth(const char32_t* text, int length) override;
    float GetStringWidth(const char* text) override;
    float GetStringWidth(const char* text, int start, int length) override;
    // These forms fill one width for each character and return the number; the caller provides the
    // array.
    int GetTextWidths(const std::string& text, float* widths) override;
    int GetTextWidths(const char* text, float* widths) override;
    int GetTextWidths(const char* text, int length, float* widths) override;

    // The box of the text.
    void GetTextPath(const char* text, int length, float x, float y,
                     qro_graphics::Path& path) override;
    void GetTextPath(const char16_t* text, int length, float x, float y,
                     qro_graphics::Path& path) override;
    void GetTextPath(const char32_t* text, int length, float x, float y,
                     qro_graphics::Path& path) override;
    void GetTextPath(const std::string* text, int length, float x, float y,
                     qro_graphics::Path& path) override;

private:
    // Includes the horizontal text scale: size 12 gives 6 at scale 1 and 3 at scale 0.5.
    float GetCharWidth() const { return GetFontSize() * GetTextScaleX() / 2; }
};

// A canvas that lists its calls in place of drawing, for example "FillRect 0 0 10.5 20" or
// "DrawChar A 10 20". It follows the transform and the clip, and a DrawColor fills the bitmap.
class RecordingCanvas : public qro_renderer::Canvas {
public:
    // One recorded call. Record fills the fields by position, so their order matters.
    struct Call {
        // The name of the method and its arguments with blanks between them, in the coordinates of
        // the caller.
        std::string text;
        // The paint at that time; the stroke width is 0 without a stroke.
        unsigned int color = 0;
        float fontSize = 0;
        float strokeWidth = 0;
        // Where the origin was on the canvas.
        float originX = 0;
        float originY = 0;
    };

    // Without a bitmap the canvas still records; DrawColor then has nothing to fill.
    explicit RecordingCanvas(qro_graphics::Bitmap* bitmap = nullptr)
        : Canvas(bitmap), bitmap_(bitmap) {}

    // Refers to the live list: later drawing adds to it and ClearCalls empties it, so copy what
    // has to last.
    const std::vector<Call>& GetCalls() const { return calls_; }
    // The calls that start with the name, or all of them, as text.
    std::vector<std::string> GetTexts(const std::string& name = "") const;
    // Drops only the entries. Transform, clip, attribute and saved states remain, so a test can
    // skip the calls of its setup and go on.
    void ClearCalls() { calls_.clear(); }
    // 0 when everything that was saved has been restored.
    int GetSaveDepth() const { return static_cast<int>(states_.size()); }
    // The clip in canvas coordinates; a square with sides of 100000 about the origin at first.
    void SetClip(const qro_graphics::Rect& clip) { state_.clip = clip; }

    // Keeps the pointer without a copy, so later changes to the attribute show in later calls.
    // Null goes back to the built-in attribute.
    void SetAttribute(qro_renderer::Attribute* attribute) override { attribute_ = attribute; }
    // Does not return null, which lets Record and DrawColor use the result without a check.
    qro_renderer::Attribute* GetAttribute() override {
        return attribute_ ? attribute_ : &defaultAttribute_;
    }
    // Each call makes a new object that the canvas does not keep track of.
    qro_renderer::Attribute* CreateAttribute() override { return new RecordingAttribute; }
    qro_renderer::Attribute* CloneAttribute() override;

    // Saves transform and clip but not the attribute, so Restore does not bring back an earlier
    // paint.
    int Save() override;
    int SaveLayer(const qro_graphics::Rect& bounds, qro_renderer::Attribute* attribute) override;
    void Restore() override;

    qro_graphics::Bitmap& ConvertBitmapToMultiplyColorBitmap(qro_graphics::Bitmap& bitmap,
                                                             bool swapRedBlue) override;
    // Returns false when no area is left, which a renderer can use to skip drawing.
    bool ClipRect(const qro_graphics::Rect& rect, qro_graphics::Region::OP operation) override;
    bool ClipPath(const qro_graphics::Path& path, qro_graphics::Region::OP operation) override;
    qro_graphics::Bitmap* GetBitmap() override { return bitmap_; }

    void DrawArc(const qro_graphics::Rect& oval, float startAngle, float sweepAngle,
                 bool useCenter) override;
    bool DrawBitmap(const qro_graphics::Bitmap* bitmap, float x, float y,
                    COLOR_CONFIG config) override;
    bool DrawBitmapRect(const qro_graphics::Bitmap* bitmap, const qro_graphics::Rect* src,
                        const qro_graphics::Rect& dst) override;

    // The transform methods are not listed; a test sees them through the origin of later calls.
    void Translate(float dx, float dy) override;
    void Scale(float sx, float sy) override;
    void Rotate(float degrees) override;
    bool RotateAxis(const qro_graphics::Rect& rect, float degrees) override;
    void Skew(float sx, float sy) override;
    void Flip(const qro_graphics::Rect& rect, FLIP_STATE state) override;
    // Also passes the color on to the current attribute as its second color.
    void DrawColor(unsigned int argb) override;

    void DrawString(const std::string&, int, float, float, bool) override;
    void DrawString(const char*, int, float, float, bool) override;
    void DrawString(const char16_t*, int, float, float, bool) override;
    void DrawString(const char32_t*, int, float, float, bool) override;
    void DrawString(const char*, int, int, float, float, bool) override;
    void DrawString(const char16_t*, int, int, float, float, bool) override;
    void DrawString(const char32_t*, int, int, float, float, bool) override;
    void DrawChar(char16_t character, float x, float y) override;
    void DrawChar(char32_t character, float x, float y) override;
    // The code point serves as the glyph id, so 'A' is 65 and ids in a DrawGlyphs line can be read
    // without a font.
    unsigned int FindGlyph(char32_t character) override { return character; }
    void DrawGlyphs(std::span<const PlacedGlyph> glyphs, std::u32string_view text) override;

    // Lists the segments: M, L, Q, C and Z with their points.
    void DrawPath(const qro_graphics::Path* path) override;
    void DrawOval(const qro_graphics::Rect& rect) override;
    // Reads one of the nine matrix values, with indexes 0 to 8.
    float GetTrasnformIndex(unsigned int index) override;

    void DrawSimpleString(const std::string&, int, float, float) override;
    void DrawSimpleString(const char*, int, float, float) override;
    void DrawSimpleString(const char16_t*, int, float, float) override;
    void DrawSimpleString(const char32_t*, int, float, float) override;
    void DrawSimpleString(const char*, int, int, float, float) override;
    void DrawSimpleString(const char16_t*, int, int, float, float) override;
    void DrawSimpleString(const char32_t*, int, int, float, float) override;

    void DrawWholeString(const std::string&, int, float, float) override;
    void DrawWholeString(const char*, int, float, float) override;
    void DrawWholeString(const char16_t*, int, float, float) override;
    void DrawWholeString(const char32_t*, int, float, float) override;
    void DrawWholeString(const char*, int, int, float, float) override;
    void DrawWholeString(const char16_t*, int, int, float, float) override;
    void DrawWholeString(const char32_t*, int, int, float, float) override;

    void DrawSimpleStringPath(const std::string&, float, float) override;
    void DrawSimpleStringPath(const char*, int, float, float) override;
    void DrawSimpleStringPath(const char*, int, int, float, float) override;

    void DrawArrowHead(float& x1, float& y1, float& x2, float& y2,
                       const qro_renderer::ArrowStyle* style) override;
    // Sets length to the distance between the points; the rotation stays in force until the state
    // is restored.
    bool RotateAxis(float x1, float y1, float x2, float y2, float& length) override;
    void DrawLineWave(qro_renderer::StrokeType::TYPE type, float x, float y, float width,
                      float height, float weight, bool twoWaves) override;
    void DrawLine(float x1, float y1, float x2, float y2) override;

    void DrawRect(float x, float y, float width, float height) override;
    void DrawRect(const qro_graphics::Rect& rect) override;
    void FillRect(float x, float y, float width, float height) override;
    void FillRect(const qro_graphics::Rect& rect) override;
    void DrawRoundRect(float x, float y, float width, float height, float rx, float ry) override;
    void FillRoundRect(float x, float y, float width, float height, float rx, float ry) override;
    void DrawRoundRect(const qro_graphics::Rect& rect, float rx, float ry) override;
    void FillRoundRect(const qro_graphics::Rect& rect, float rx, float ry) override;
    void DrawCircle(float cx, float cy, float radius) override;
    void FillCircle(float cx, float cy, float radius) override;

    // Each PushClip saves one state and needs one PopClip.
    bool PushClip(const qro_graphics::Rect& rect) override;
    bool PushClip(float x, float y, float width, float height) override;
    bool PushClip(float x, float y, float width, float height,
                  qro_graphics::Region::OP operation) override;
    // Restores the whole state, so transforms made since the matching PushClip are undone as well.
    // One call too many is listed as "Restore without Save".
    void PopClip() override { Restore(); }

    void DrawOutLine(const std::string&, int, float, float, float) override;
    void DrawOutLine(const char*, int, float, float, float) override;
    void DrawOutLine(const char*, int, int, float, float, float) override;
    void DrawOutLine(const char16_t*, int, float, float, float) override;
    void DrawOutLine(const char16_t*, int, int, float, float, float) override;
    void DrawOutLine(const char32_t*, int, float, float, float) override;
    void DrawOutLine(const char32_t*, int, int, float, float, float) override;

    void DrawShadow(const std::string&, int, float, float, float, unsigned int) override;
    void DrawShadow(const char*, int, float, float, float, unsigned int) override;
    void DrawShadow(const char*, int, int, float, float, float, unsigned int) override;
    void DrawShadow(const char16_t*, int, float, float, float, unsigned int) override;
    void DrawShadow(const char32_t*, int, float, float, float, unsigned int) override;
    void DrawShadow(const char16_t*, int, int, float, float, float, unsigned int) override;
    void DrawShadow(const char32_t*, int, int, float, float, float, unsigned int) override;

    // Gives the clip in the coordinates of the caller, whereas SetClip takes canvas coordinates.
    bool GetClipBounds(qro_graphics::Rect& bounds) override;

private:
    // What Save copies and Restore brings back; a field added here is saved along with the others.
    struct State {
        qro_graphics::AffineTransform transform;
        // Wide enough that a first INTERSECT within 50000 of the origin gives just the rectangle
        // passed in.
        qro_graphics::Rect clip{-50000, -50000, 100000, 100000};
    };

    void Record(std::string text);

    qro_graphics::Bitmap* bitmap_;
    // Null means that defaultAttribute_ is in use.
    qro_renderer::Attribute* attribute_ = nullptr;
    // Lives as long as the canvas, so settings made on it through GetAttribute last from call to
    // call.
    RecordingAttribute defaultAttribute_;
    State state_;
    // The latest saved state is at the back; the current one is in state_ and not in this list.
    std::vector<State> states_;
    std::vector<Call> calls_;
};

// Lets code that asks a factory for canvases draw on recording ones, so that it runs without a
// real drawing surface.
class RecordingCanvasFactory : public qro_renderer::CanvasFactory {
public:
    // The font manager and the last two arguments have no effect, since text is measured without
    // fonts.
    qro_renderer::Canvas* CreateCanvas(qro_common::FontManager&, qro_graphics::Bitmap* bitmap,
                                       float, bool) override {
        return CreateCanvas(bitmap);
    }
    // The factory keeps no pointer to the canvas, so its calls can be read only through the one
    // returned here.
    qro_renderer::Canvas* CreateCanvas(qro_graphics::Bitmap* bitmap) override {
        return new RecordingCanvas(bitmap);
    }
};
