/*
 * Turns drawing calls into lines of text and keeps the state that callers can ask back. A drawing
 * method joins its name and arguments into a line and passes it to Record, which stores it with
 * the current paint and the place of the origin. Numbers in a line are the arguments as given,
 * before the transform. Transform methods change the state without a line, clip methods do both,
 * and Save and Restore stack transform and clip together. Text is measured from the font size
 * alone, so that expected values can be worked out by hand.
 */
#include "support/RecordingCanvas.h"

#include "common/graphics/Bitmap.h"
#include "common/graphics/Path.h"
#include "common/graphics/TransformUtil.h"
#include "common/renderer/Stroke.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>

using qro_graphics::Path;
using qro_graphics::PathSegment;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_graphics::Region;
using qro_renderer::Canvas;

namespace {

std::string Format(float value) {
    char buffer[32];
    // Negative zero equals 0 and is replaced by it; otherwise a flipped coordinate could print as
    // "-0" and differ from an expected "0".
    std::snprintf(buffer, sizeof(buffer), "%g", value == 0 ? 0 : value);
    return buffer;
}
// The last two numbers are width and height, not the right and bottom edges.
std::string Format(const Rect& r) {
    return Format(r.x) + ' ' + Format(r.y) + ' ' + Format(r.width) + ' ' + Format(r.height);
}
// Lets Join take text among the numbers.
std::string Format(const std::string& text) {
    return text;
}

// The parts with blanks between them.
template <typename... Parts>
std::string Join(const std::string& first, const Parts&... parts) {
    // Each part adds a blank and its text, so "DrawLine" with 1 and 2 gives "DrawLine 1 2". An
    // empty first part leaves a leading blank, which DrawGlyphs and DrawPath use to extend a line.
    return (first + ... + (' ' + Format(parts)));
}

// Pads to eight digits with alpha first, so 0xFF00 is written as "0000FF00".
std::string FormatColor(unsigned int argb) {
    char buffer[16];
    std::snprintf(buffer, sizeof(buffer), "%08X", argb);
    return buffer;
}

// Shifts bind tighter than the bitwise or, so each lead byte gets the topmost bits and each
// further byte gets six more. U+20AC becomes E2 82 AC. The value is not checked, so a lone
// surrogate comes out as three bytes.
void AppendUtf8(std::string& out, char32_t c) {
    if (c < 0x80) {
        out += static_cast<char>(c);
    } else if (c < 0x800) {
        out += static_cast<char>(0xC0 | c >> 6);
        out += static_cast<char>(0x80 | (c & 0x3F));
    } else if (c < 0x10000) {
        out += static_cast<char>(0xE0 | c >> 12);
        out += static_cast<char>(0x80 | (c >> 6 & 0x3F));
        out += static_cast<char>(0x80 | (c & 0x3F));
    } else {
        out += static_cast<char>(0xF0 | c >> 18);
        out += static_cast<char>(0x80 | (c >> 12 & 0x3F));
        out += static_cast<char>(0x80 | (c >> 6 & 0x3F));
        out += static_cast<char>(0x80 | (c & 0x3F));
    }
}

// The count is in bytes. A negative one gives an empty string and one beyond the end is cut off by
// substr.
std::string Utf8(const std::string& text, int count) {
    return text.substr(0, std::max(count, 0));
}
// Takes exactly count bytes without looking for a terminator, so the caller must have that many.
std::string Utf8(const char* text, int count) {
    return std::string(text, std::max(count, 0));
}
std::string Utf8(const char32_t* text, int count) {
    std::string out;
    for (int i = 0; i < count; ++i)
        AppendUtf8(out, text[i]);
    return out;
}
// The count is in UTF-16 units, so a surrogate pair uses up two of them and yields one character.
std::string Utf8(const char16_t* text, int count) {
    std::string out;
    for (int i = 0; i < count; ++i) {
        char32_t c = text[i];
        // Joins a surrogate pair: D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600. The
        // increment steps over the second unit. A high surrogate in the last place has no partner
        // and is encoded by itself.
        if (c >= 0xD800 && c < 0xDC00 && i + 1 < count)
            c = 0x10000 + ((c - 0xD800) << 10) + (text[++i] - 0xDC00);
        AppendUtf8(out, c);
    }
    return out;
}

// Counts the bytes that are not of the form 10xxxxxx, which is one for each character: C3 A9
// counts as 1. A negative length counts as 0.
int CountCharacters(const char* text, int length) {
    return static_cast<int>(
        std::count_if(text, text + std::max(length, 0), [](char c) { return (c & 0xC0) != 0x80; }));
}

// Where the start-th character of UTF-8 text begins.
const char* Skip(const char* text, int start) {
    // Stops at the terminator, so a start beyond the end gives the end. The limit by strlen keeps
    // a last character with missing bytes from leading past the terminator.
    for (; start > 0 && *text; --start)
        text += std::min<size_t>(Canvas::GetUtf8CharByteCount(static_cast<unsigned char>(*text)),
                                 std::strlen(text));
    return text;
}

// Characters, not bytes, count in the forms with a start.
std::string Utf8(const char* text, int start, int count) {
    // The count is also turned into bytes by Skip. For the bytes C3 A9 31, start 1 and count 1
    // skip two bytes and give "1". The text must end with a zero.
    const char* from = Skip(text, start);
    return std::string(from, Skip(from, count));
}
// Here both numbers are UTF-16 units, so a surrogate pair counts as two.
std::string Utf8(const char16_t* text, int start, int count) {
    return Utf8(text + start, count);
}
std::string Utf8(const char32_t* text, int start, int count) {
    return Utf8(text + start, count);
}

}  // namespace

// Splits the font size 80 to 20: size 10 gives 8, 2, 0 and 8 and returns 10. The returned value
// loses its fraction, so size 10.5 returns 10 as well.
int RecordingAttribute::GetFontMetricsInt(qro_renderer::FontMetricsInt& metrics) {
    metrics = {GetFontSize() * 0.8f, GetFontSize() * 0.2f, 0, GetFontSize() * 0.8f};
    return static_cast<int>(GetFontSize());
}

float RecordingAttribute::GetStringWidth(const std::string& text) {
    return GetStringWidth(text.data(), static_cast<int>(text.size()));
}

// The length is in bytes but the width goes by characters. At size 10 and text scale 1 a character
// is 5 wide, so C3 A9 31 with length 3 measures 10.
float RecordingAttribute::GetStringWidth(const char* text, int length) {
    return CountCharacters(text, length) * GetCharWidth();
}

// Goes by units without reading the text, so a surrogate pair is as wide as two characters.
float RecordingAttribute::GetStringWidth(const char16_t*, int length) {
    return length * GetCharWidth();
}

float RecordingAttribute::GetStringWidth(const char32_t*, int length) {
    return length * GetCharWidth();
}

float RecordingAttribute::GetStringWidth(const char* text) {
    return GetStringWidth(text, static_cast<int>(std::strlen(text)));
}

// The start is a byte offset here, unlike in the UTF-8 forms of DrawString with a start, which
// count characters.
float RecordingAttribute::GetStringWidth(const char* text, int start, int length) {
    return GetStringWidth(text + start, length);
}

int RecordingAttribute::GetTextWidths(const std::string& text, float* widths) {
    return GetTextWidths(text.data(), static_cast<int>(text.size()), widths);
}

int RecordingAttribute::GetTextWidths(const char* text, float* widths) {
    return GetTextWidths(text, static_cast<int>(std::strlen(text)), widths);
}

// Writes one width for each character, not for each byte, and returns how many. The array must
// have room for them; length entries are enough.
int RecordingAttribute::GetTextWidths(const char* text, int length, float* widths) {
    const int count = CountCharacters(text, length);
    std::fill_n(widths, count, GetCharWidth());
    return count;
}

// Takes y as the bottom of the box, which reaches up by the font size. At size 10 and text scale
// 1, "ab" at 0, 20 gives a box at 0, 10 that is 10 wide and 10 high.
void RecordingAttribute::GetTextPath(const char* text, int length, float x, float y, Path& path) {
    path.AddRect(x, y - GetFontSize(), GetStringWidth(text, length), GetFontSize(),
                 qro_graphics::PathType::CLOCKWISE);
}

void RecordingAttribute::GetTextPath(const char16_t* text, int length, float x, float y,
                                     Path& path) {
    GetTextPath(Utf8(text, length).c_str(), length, x, y, path);
}

void RecordingAttribute::GetTextPath(const char32_t* text, int length, float x, float y,
                                     Path& path) {
    GetTextPath(Utf8(text, length).c_str(), length, x, y, path);
}

void RecordingAttribute::GetTextPath(const std::string* text, int length, float x, float y,
                                     Path& path) {
    GetTextPath(text->data(), length, x, y, path);
}

// The paint is read now, so later changes to the attribute do not alter the entry. The origin is
// the point 0, 0 sent through the transform; it shows where on the canvas a call happened, which
// the numbers in its text do not. After a shift by 10, 20 alone it is 10, 20.
void RecordingCanvas::Record(std::string text) {
    const qro_renderer::Attribute& paint = *GetAttribute();
    const Point origin = state_.transform.GetTransformPoint({});
    // The values follow the order of the fields in Call, so a change there has to be repeated
    // here.
    calls_.push_back({std::move(text), paint.GetColor(), paint.GetFontSize(),
                      paint.GetStroke() ? paint.GetStroke()->GetWidth() : 0, origin.x, origin.y});
}

std::vector<std::string> RecordingCanvas::GetTexts(const std::string& name) const {
    std::vector<std::string> texts;
    for (const Call& call : calls_) {
        // Compares only the beginning, so "DrawBitmap" also finds the DrawBitmapRect calls and
        // "DrawSimpleString" also finds DrawSimpleStringPath. A blank after the name narrows it
        // down.
        if (call.text.starts_with(name))
            texts.push_back(call.text);
    }
    return texts;
}

// The current attribute may be of another class, so only its qro_renderer::Attribute part is
// assigned. The copy is still a RecordingAttribute and measures like one. The canvas keeps no
// pointer to it.
qro_renderer::Attribute* RecordingCanvas::CloneAttribute() {
    auto* copy = new RecordingAttribute;
    static_cast<qro_renderer::Attribute&>(*copy) = *GetAttribute();
    return copy;
}

// Stores a copy and goes on with the same state. The result is the depth after saving, so the
// first Save returns 1.
int RecordingCanvas::Save() {
    states_.push_back(state_);
    return GetSaveDepth();
}

// Leaves a line, unlike Save, but otherwise only saves the state. The attribute is not recorded.
int RecordingCanvas::SaveLayer(const Rect& bounds, qro_renderer::Attribute*) {
    Record(Join("SaveLayer", bounds));
    return Save();
}

void RecordingCanvas::Restore() {
    if (states_.empty()) {
        // Lists the unmatched call in place of failing, so a test can find it among the calls.
        // Transform and clip stay as they are.
        Record("Restore without Save");
        return;
    }
    state_ = states_.back();
    states_.pop_back();
}

// Returns the bitmap it was given, with its pixels unchanged, so the result is not a second
// object.
qro_graphics::Bitmap& RecordingCanvas::ConvertBitmapToMultiplyColorBitmap(
    qro_graphics::Bitmap& bitmap, bool) {
    Record("ConvertBitmapToMultiplyColorBitmap");
    return bitmap;
}

// The line holds the rectangle as given, while the clip is kept in canvas coordinates. Under a
// rotation the clip becomes the upright box around the turned rectangle. The result says whether
// any area is left.
bool RecordingCanvas::ClipRect(const Rect& rect, Region::OP operation) {
    Record(Join("ClipRect", rect));
    // All four corners are needed, because after a rotation or skew any of them can be the
    // outermost.
    Point corners[4] = {{rect.x, rect.y},
                        {rect.x + rect.width, rect.y},
                        {rect.x + rect.width, rect.y + rect.height},
                        {rect.x, rect.y + rect.height}};
    qro_graphics::TransformUtil::Transform(state_.transform, corners, corners, 4);
    // The list form of minmax returns values, not references, so the names stay valid after the
    // temporary list is gone.
    const auto [left, right] =
        std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [top, bottom] =
        std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    Rect& clip = state_.clip;
    // REPLACE may widen the clip again, INTERSECT can only narrow it, and any other operation is
    // recorded but leaves it alone.
    if (operation == Region::REPLACE) {
        clip = Rect(left, top, right - left, bottom - top);
    } else if (operation == Region::INTERSECT) {
        // A clip of 0 0 100 100 and a rectangle of 50 60 100 100 leave 50 60 50 40. Without the
        // lower bound of 0, areas that do not meet would give a negative size.
        const float x = std::max(clip.x, left);
        const float y = std::max(clip.y, top);
        clip = Rect(x, y, std::max(0.0f, std::min(clip.x + clip.width, right) - x),
                    std::max(0.0f, std::min(clip.y + clip.height, bottom) - y));
    }
    return clip.width > 0 && clip.height > 0;
}

// Clips to the bounding box of the path, and the call is listed as ClipRect.
bool RecordingCanvas::ClipPath(const Path& path, Region::OP operation) {
    return ClipRect(path.GetBounds(), operation);
}

// The last argument, whether the arc is joined to the center, is not part of the line.
void RecordingCanvas::DrawArc(const Rect& oval, float startAngle, float sweepAngle, bool) {
    Record(Join("DrawArc", oval, startAngle, sweepAngle));
}

// A null bitmap leaves no line and returns false, so a missing picture can be told from a drawn
// one.
bool RecordingCanvas::DrawBitmap(const qro_graphics::Bitmap* bitmap, float x, float y,
                                 COLOR_CONFIG) {
    if (bitmap)
        Record(Join("DrawBitmap", x, y));
    return bitmap != nullptr;
}

// Only the target is listed; the source rectangle does not show in the line.
bool RecordingCanvas::DrawBitmapRect(const qro_graphics::Bitmap* bitmap, const Rect*,
                                     const Rect& dst) {
    if (bitmap)
        Record(Join("DrawBitmapRect", dst));
    return bitmap != nullptr;
}

// Like the other transform methods it leaves no line. Its effect shows in the origin of later
// calls and in GetTrasnformIndex.
void RecordingCanvas::Translate(float dx, float dy) {
    state_.transform.Translate(dx, dy);
}

void RecordingCanvas::Scale(float sx, float sy) {
    state_.transform.Scale(sx, sy);
}

void RecordingCanvas::Rotate(float degrees) {
    state_.transform.Rotate(degrees);
}

// Moves the origin to the corner of the rectangle before turning, so the rotation is about that
// corner. Later coordinates are relative to it until the state is restored.
bool RecordingCanvas::RotateAxis(const Rect& rect, float degrees) {
    Translate(rect.x, rect.y);
    Rotate(degrees);
    return true;
}

void RecordingCanvas::Skew(float sx, float sy) {
    state_.transform.Skew(sx, sy);
}

// Mirrors about the middle of the rectangle, so it keeps its place. With y 10 and height 20 the
// shift is 2 * 10 + 20 = 40; a point at 10 goes to 40 - 10 = 30 and one at 30 goes to 10. Other
// states change nothing.
void RecordingCanvas::Flip(const Rect& rect, FLIP_STATE state) {
    if (state == FLIP_VERTICAL) {
        Translate(0, 2 * rect.y + rect.height);
        Scale(1, -1);
    } else if (state == FLIP_HORIZONTAL) {
        Translate(2 * rect.x + rect.width, 0);
        Scale(-1, 1);
    }
}

void RecordingCanvas::DrawColor(unsigned int argb) {
    // Recorded before the next line changes the attribute, so the entry shows the paint as the
    // caller left it.
    Record("DrawColor " + FormatColor(argb));
    GetAttribute()->SetSecondColor(argb);
    // Only the ARGB_8888 format is filled, since the loop below writes four bytes for each pixel.
    if (!bitmap_ || bitmap_->GetConfig() != qro_graphics::BitmapType::ARGB_8888)
        return;
    // The bytes in memory run red, green, blue, alpha: 0x80FF4020 becomes FF 40 20 80.
    const unsigned char pixel[] = {
        static_cast<unsigned char>(argb >> 16), static_cast<unsigned char>(argb >> 8),
        static_cast<unsigned char>(argb), static_cast<unsigned char>(argb >> 24)};
    auto* bytes = static_cast<unsigned char*>(bitmap_->GetPixels());
    // Widened before multiplying, so that a large bitmap does not overflow. Row bytes include
    // padding, which is filled too; the pattern stays in step from row to row when they are a
    // multiple of 4. The clip plays no part, and old pixels are replaced, not blended.
    const size_t size = size_t{bitmap_->GetRowBytes()} * bitmap_->GetHeight();
    for (size_t i = 0; i < size; ++i)
        bytes[i] = pixel[i % 4];
}

void RecordingCanvas::DrawChar(char16_t character, float x, float y) {
    Record(Join("DrawChar", Utf8(&character, 1), x, y));
}

void RecordingCanvas::DrawChar(char32_t character, float x, float y) {
    Record(Join("DrawChar", Utf8(&character, 1), x, y));
}

// Each glyph adds its id and position after the text. With ids from FindGlyph, "ab" may read
// "DrawGlyphs ab 97 0 20 98 5 20". The id goes through to_string because %g would round a number
// of more than six digits.
void RecordingCanvas::DrawGlyphs(std::span<const PlacedGlyph> glyphs, std::u32string_view text) {
    std::string call = Join("DrawGlyphs", Utf8(text.data(), static_cast<int>(text.size())));
    for (const PlacedGlyph& glyph : glyphs)
        call += Join("", std::to_string(glyph.id), glyph.x, glyph.y);
    Record(std::move(call));
}

// A null path is listed as the bare name, just like a path without segments.
void RecordingCanvas::DrawPath(const Path* path) {
    std::string text = "DrawPath";
    if (path) {
        for (const PathSegment* segment : path->GetSegments()) {
            const bool isCurve =
                segment->type == PathSegment::QUAD || segment->type == PathSegment::CUBIC;
            switch (segment->type) {
                case PathSegment::MOVE:
                    text += " M";
                    break;
                case PathSegment::LINE:
                    text += " L";
                    break;
                case PathSegment::QUAD:
                    text += " Q";
                    break;
                case PathSegment::CUBIC:
                    text += " C";
                    break;
                case PathSegment::CLOSE:
                    text += " Z";
                    // Goes on to the next segment of the outer loop; a break would lead to the
                    // loop that writes points.
                    continue;
                default:
                    continue;
            }
            // A curve is listed without its first point, so a CUBIC segment with four points shows
            // three. Moves and lines show all of theirs.
            for (size_t i = isCurve ? 1 : 0; i < segment->points.size(); ++i)
                text += Join("", segment->points[i].x, segment->points[i].y);
        }
    }
    Record(std::move(text));
}

// Indexes from 9 on give 0 in place of reading past the matrix.
float RecordingCanvas::GetTrasnformIndex(unsigned int index) {
    return index < 9 ? state_.transform.GetMatrix()[index] : 0;
}

// The points come in by reference but are left unchanged, and the style is not listed.
void RecordingCanvas::DrawArrowHead(float& x1, float& y1, float& x2, float& y2,
                                    const qro_renderer::ArrowStyle*) {
    Record(Join("DrawArrowHead", x1, y1, x2, y2));
}

// Puts the origin on the first point and turns the x axis towards the second, which then lies at
// length, 0. From 0, 0 to 3, 4 the length is 5 and the angle about 53.13 degrees. Equal points
// give length 0 and no turn.
bool RecordingCanvas::RotateAxis(float x1, float y1, float x2, float y2, float& length) {
    length = std::hypot(x2 - x1, y2 - y1);
    Translate(x1, y1);
    // The factor is 180 / pi: atan2 returns radians and Rotate takes degrees.
    Rotate(std::atan2(y2 - y1, x2 - x1) * 57.29578f);
    return true;
}

// The type is written as its number, and " two" ends the line only for a double wave.
void RecordingCanvas::DrawLineWave(qro_renderer::StrokeType::TYPE type, float x, float y,
                                   float width, float height, float weight, bool twoWaves) {
    Record(Join("DrawLineWave", static_cast<float>(type), x, y, width, height, weight) +
           (twoWaves ? " two" : ""));
}

// Save has to come first, so that PopClip brings back the wider clip. The result is true even when
// the clip is now empty.
bool RecordingCanvas::PushClip(const Rect& rect) {
    Save();
    ClipRect(rect, Region::INTERSECT);
    return true;
}

bool RecordingCanvas::PushClip(float x, float y, float width, float height) {
    return PushClip(Rect(x, y, width, height));
}

bool RecordingCanvas::PushClip(float x, float y, float width, float height, Region::OP operation) {
    Save();
    ClipRect(Rect(x, y, width, height), operation);
    return true;
}

// Turns the clip back into the coordinates of the caller: a clip of 0 0 100 100 under a scale of 2
// gives 0 0 50 50. For an empty clip it returns false and leaves bounds untouched.
bool RecordingCanvas::GetClipBounds(Rect& bounds) {
    const Rect& clip = state_.clip;
    if (clip.width <= 0 || clip.height <= 0)
        return false;
    Point corners[2] = {{clip.x, clip.y}, {clip.x + clip.width, clip.y + clip.height}};
    qro_graphics::TransformUtil::Inverse(state_.transform, corners, corners, 2);
    // A flip swaps the corners, so the smaller coordinate and the absolute difference are taken.
    bounds = Rect(std::min(corners[0].x, corners[1].x), std::min(corners[0].y, corners[1].y),
                  std::fabs(corners[1].x - corners[0].x), std::fabs(corners[1].y - corners[0].y));
    return true;
}

// The overloads write the same form of line, so a test need not know which kind of string was
// passed. The count is in bytes here, and the last argument is not listed.
void RecordingCanvas::DrawString(const std::string& text, int count, float x, float y, bool) {
    Record(Join("DrawString", Utf8(text, count), x, y));
}

void RecordingCanvas::DrawString(const char* text, int count, float x, float y, bool) {
    Record(Join("DrawString", Utf8(text, count), x, y));
}

void RecordingCanvas::DrawString(const char16_t* text, int count, float x, float y, bool) {
    Record(Join("DrawString", Utf8(text, count), x, y));
}

void RecordingCanvas::DrawString(const char32_t* text, int count, float x, float y, bool) {
    Record(Join("DrawString", Utf8(text, count), x, y));
}

// Start and count are characters here, while the UTF-8 forms without a start count bytes.
void RecordingCanvas::DrawString(const char* text, int start, int count, float x, float y, bool) {
    Record(Join("DrawString", Utf8(text, start, count), x, y));
}

void RecordingCanvas::DrawString(const char16_t* text, int start, int count, float x, float y,
                                 bool) {
    Record(Join("DrawString", Utf8(text, start, count), x, y));
}

void RecordingCanvas::DrawString(const char32_t* text, int start, int count, float x, float y,
                                 bool) {
    Record(Join("DrawString", Utf8(text, start, count), x, y));
}

// Differs from DrawString only in the name that is listed, so a test can tell which method a
// renderer chose.
void RecordingCanvas::DrawSimpleString(const std::string& text, int count, float x, float y) {
    Record(Join("DrawSimpleString", Utf8(text, count), x, y));
}

void RecordingCanvas::DrawSimpleString(const char* text, int count, float x, float y) {
    Record(Join("DrawSimpleString", Utf8(text, count), x, y));
}

void RecordingCanvas::DrawSimpleString(const char16_t* text, int count, float x, float y) {
    Record(Join("DrawSimpleString", Utf8(text, count), x, y));
}

void RecordingCanvas::DrawSimpleString(const char32_t* text, int count, float x, float y) {
    Record(Join("DrawSimpleString", Utf8(text, count), x, y));
}

void RecordingCanvas::DrawSimpleString(const char* text, int start, int count, float x, float y) {
    Record(Join("DrawSimpleString", Utf8(text, start, count), x, y));
}

void RecordingCanvas::DrawSimpleString(const char16_t* text, int start, int count, float x,
                                       float y) {
    Record(Join("DrawSimpleString", Utf8(text, start, count), x, y));
}

void RecordingCanvas::DrawSimpleString(const char32_t* text, int start, int count, float x,
                                       float y) {
    Record(Join("DrawSimpleString", Utf8(text, start, count), x, y));
}

// The count still cuts the text, as in the other string methods.
void RecordingCanvas::DrawWholeString(const std::string& text, int count, float x, float y) {
    Record(Join("DrawWholeString", Utf8(text, count), x, y));
}

void RecordingCanvas::DrawWholeString(const char* text, int count, float x, float y) {
    Record(Join("DrawWholeString", Utf8(text, count), x, y));
}

void RecordingCanvas::DrawWholeString(const char16_t* text, int count, float x, float y) {
    Record(Join("DrawWholeString", Utf8(text, count), x, y));
}

void RecordingCanvas::DrawWholeString(const char32_t* text, int count, float x, float y) {
    Record(Join("DrawWholeString", Utf8(text, count), x, y));
}

void RecordingCanvas::DrawWholeString(const char* text, int start, int count, float x, float y) {
    Record(Join("DrawWholeString", Utf8(text, start, count), x, y));
}

void RecordingCanvas::DrawWholeString(const char16_t* text, int start, int count, float x,
                                      float y) {
    Record(Join("DrawWholeString", Utf8(text, start, count), x, y));
}

void RecordingCanvas::DrawWholeString(const char32_t* text, int start, int count, float x,
                                      float y) {
    Record(Join("DrawWholeString", Utf8(text, start, count), x, y));
}

// The stroke width in the line is the argument; the one in the entry comes from the paint, and the
// two can differ.
void RecordingCanvas::DrawOutLine(const std::string& text, int count, float x, float y,
                                  float strokeWidth) {
    Record(Join("DrawOutLine", Utf8(text, count), x, y, strokeWidth));
}

void RecordingCanvas::DrawOutLine(const char* text, int count, float x, float y,
                                  float strokeWidth) {
    Record(Join("DrawOutLine", Utf8(text, count), x, y, strokeWidth));
}

void RecordingCanvas::DrawOutLine(const char16_t* text, int count, float x, float y,
                                  float strokeWidth) {
    Record(Join("DrawOutLine", Utf8(text, count), x, y, strokeWidth));
}

void RecordingCanvas::DrawOutLine(const char32_t* text, int count, float x, float y,
                                  float strokeWidth) {
    Record(Join("DrawOutLine", Utf8(text, count), x, y, strokeWidth));
}

void RecordingCanvas::DrawOutLine(const char* text, int start, int count, float x, float y,
                                  float strokeWidth) {
    Record(Join("DrawOutLine", Utf8(text, start, count), x, y, strokeWidth));
}

void RecordingCanvas::DrawOutLine(const char16_t* text, int start, int count, float x, float y,
                                  float strokeWidth) {
    Record(Join("DrawOutLine", Utf8(text, start, count), x, y, strokeWidth));
}

void RecordingCanvas::DrawOutLine(const char32_t* text, int start, int count, float x, float y,
                                  float strokeWidth) {
    Record(Join("DrawOutLine", Utf8(text, start, count), x, y, strokeWidth));
}

// The shadow color ends the line as eight hex digits. The color of the entry is that of the paint.
void RecordingCanvas::DrawShadow(const std::string& text, int count, float x, float y, float offset,
                                 unsigned int argb) {
    Record(Join("DrawShadow", Utf8(text, count), x, y, offset, FormatColor(argb)));
}

void RecordingCanvas::DrawShadow(const char* text, int count, float x, float y, float offset,
                                 unsigned int argb) {
    Record(Join("DrawShadow", Utf8(text, count), x, y, offset, FormatColor(argb)));
}

void RecordingCanvas::DrawShadow(const char16_t* text, int count, float x, float y, float offset,
                                 unsigned int argb) {
    Record(Join("DrawShadow", Utf8(text, count), x, y, offset, FormatColor(argb)));
}

void RecordingCanvas::DrawShadow(const char32_t* text, int count, float x, float y, float offset,
                                 unsigned int argb) {
    Record(Join("DrawShadow", Utf8(text, count), x, y, offset, FormatColor(argb)));
}

void RecordingCanvas::DrawShadow(const char* text, int start, int count, float x, float y,
                                 float offset, unsigned int argb) {
    Record(Join("DrawShadow", Utf8(text, start, count), x, y, offset, FormatColor(argb)));
}

void RecordingCanvas::DrawShadow(const char16_t* text, int start, int count, float x, float y,
                                 float offset, unsigned int argb) {
    Record(Join("DrawShadow", Utf8(text, start, count), x, y, offset, FormatColor(argb)));
}

void RecordingCanvas::DrawShadow(const char32_t* text, int start, int count, float x, float y,
                                 float offset, unsigned int argb) {
    Record(Join("DrawShadow", Utf8(text, start, count), x, y, offset, FormatColor(argb)));
}

// Has no count, so the text is listed in full.
void RecordingCanvas::DrawSimpleStringPath(const std::string& text, float x, float y) {
    Record(Join("DrawSimpleStringPath", text, x, y));
}

void RecordingCanvas::DrawSimpleStringPath(const char* text, int count, float x, float y) {
    Record(Join("DrawSimpleStringPath", Utf8(text, count), x, y));
}

// The start moves the pointer by bytes, and the count is in bytes as well.
void RecordingCanvas::DrawSimpleStringPath(const char* text, int start, int count, float x,
                                           float y) {
    Record(Join("DrawSimpleStringPath", Utf8(text + start, count), x, y));
}

void RecordingCanvas::DrawOval(const Rect& rect) {
    Record(Join("DrawOval", rect));
}

void RecordingCanvas::DrawLine(float x1, float y1, float x2, float y2) {
    Record(Join("DrawLine", x1, y1, x2, y2));
}

// Gives the same line as the form with a Rect, so either can be used without changing what a test
// expects.
void RecordingCanvas::DrawRect(float x, float y, float width, float height) {
    Record(Join("DrawRect", x, y, width, height));
}

void RecordingCanvas::DrawRect(const Rect& rect) {
    Record(Join("DrawRect", rect));
}

void RecordingCanvas::DrawRoundRect(float x, float y, float width, float height, float rx,
                                    float ry) {
    Record(Join("DrawRoundRect", x, y, width, height, rx, ry));
}

void RecordingCanvas::DrawRoundRect(const Rect& rect, float rx, float ry) {
    Record(Join("DrawRoundRect", rect, rx, ry));
}

void RecordingCanvas::DrawCircle(float cx, float cy, float radius) {
    Record(Join("DrawCircle", cx, cy, radius));
}

// Shares its argument order with DrawRect; only the name tells filling from outlining.
void RecordingCanvas::FillRect(float x, float y, float width, float height) {
    Record(Join("FillRect", x, y, width, height));
}

void RecordingCanvas::FillRect(const Rect& rect) {
    Record(Join("FillRect", rect));
}

// The two radii follow the size, so a line has six numbers.
void RecordingCanvas::FillRoundRect(float x, float y, float width, float height, float rx,
                                    float ry) {
    Record(Join("FillRoundRect", x, y, width, height, rx, ry));
}

void RecordingCanvas::FillRoundRect(const Rect& rect, float rx, float ry) {
    Record(Join("FillRoundRect", rect, rx, ry));
}

void RecordingCanvas::FillCircle(float cx, float cy, float radius) {
    Record(Join("FillCircle", cx, cy, radius));
}
