/*
 * Turns the bytes of one EMF+ object into a brush, pen, path, region, bitmap, font or text format.
 * EmfPlusReadObject wraps the bytes in a RecordReader and picks a reader by kind; readPen ends
 * with readBrush, and readRegion may go on to readPath, which gets its points from
 * EmfPlusReadPoints. The readers share one cursor, so fields must be taken in stored order and
 * unused ones still have to be read or skipped. Counts of points and dashes are cut to what the
 * remaining bytes could hold before memory is set aside. Lengths with a unit become pixels at 96
 * to the inch.
 */
#include "platform/standin/metafile/EmfPlusObjects.h"

#include <algorithm>
#include <array>

#include "platform/standin/metafile/GdiState.h"
#include "platform/standin/metafile/GdiText.h"
#include "platform/standin/skia/SkImageDecoder.h"

namespace {

/// Larger pictures than this don't come in metafiles, though their headers may say so.
constexpr double kMostPixels = 1 << 26;

// C++ leaves the order of call arguments open, so the first three values are read into locals and
// just one read stays inside the call.
SkRect readRect(RecordReader& record) {
    const float x = record.f32();
    const float y = record.f32();
    const float width = record.f32();
    return SkRect::MakeXYWH(x, y, width, record.f32());
}

// Keeps two colours and the line between them. Whatever follows the matrix stays unread, which
// does no harm to readPen because the brush is the last thing it reads.
GdiBrush readGradient(RecordReader& record) {
    constexpr uint32_t kHasMatrix = 2;
    const uint32_t flags = record.u32();
    record.skip(4);
    const SkRect frame = readRect(record);
    GdiBrush brush{.style = GdiBrush::kGradient, .color = record.u32()};
    brush.endColor = record.u32();
    record.skip(8);
    const SkMatrix matrix = (flags & kHasMatrix) != 0 ? GdiReadMatrix(record) : SkMatrix();
    // The colours run along the top edge of the frame, from left to right, and the matrix may turn
    // or stretch that line.
    brush.ends = {matrix.mapPoint({frame.left, frame.top}),
                  matrix.mapPoint({frame.right, frame.top})};
    return brush;
}

GdiBrush readBrush(RecordReader& record) {
    enum Type : uint32_t { kSolid = 0, kHatch = 1, kPathGradient = 3, kLinearGradient = 4 };
    record.skip(4);
    switch (record.u32()) {
        case kSolid:
            return {.color = record.u32()};
        case kHatch: {
            const uint32_t hatch = record.u32();
            // The hatch is stored ahead of the colour but initialised after it, so it has to be
            // read on its own first.
            return {.style = GdiBrush::kHatched, .color = record.u32(), .hatch = hatch};
        }
        case kPathGradient:
            // The colour of the middle stands for all.
            record.skip(8);
            return {.color = record.u32()};
        case kLinearGradient:
            return readGradient(record);
        default:
            // Types not listed above become kNone, which readPen tests for.
            return {.style = GdiBrush::kNone};
    }
}

// Optional parts are stored in the order of their bits, lowest first, and the brush comes after
// them. Leaving out or moving one read would make everything behind it come from the wrong place.
GdiPen readPen(RecordReader& record) {
    enum Part : uint32_t {
        kMatrix = 0x1,
        kStartCap = 0x2,
        kEndCap = 0x4,
        kJoin = 0x8,
        kMiterLimit = 0x10,
        kLine = 0x20,
        kDashCap = 0x40,
        kDashOffset = 0x80,
        kDashes = 0x100,
        kAlignment = 0x200,
        kCompound = 0x400,
        kCustomStartCap = 0x800,
        kCustomEndCap = 0x1000,
    };
    constexpr size_t kMatrixSize = 24;
    constexpr uint32_t kRoundCap = 2;
    constexpr uint32_t kUserDashes = 5;
    record.skip(8);
    const uint32_t parts = record.u32();
    const uint32_t unit = record.u32();
    GdiPen pen{.width = record.f32() * EmfPlusPixelsPerUnit(unit)};
    // Gives 0 for an absent part without moving the cursor, so 0 also serves as the default cap,
    // join and line.
    const auto read = [&](Part part) { return (parts & part) != 0 ? record.u32() : 0; };
    record.skip((parts & kMatrix) != 0 ? kMatrixSize : 0);
    const uint32_t cap = read(kStartCap);
    read(kEndCap);
    const uint32_t join = read(kJoin);
    read(kMiterLimit);
    const uint32_t line = read(kLine);
    read(kDashCap);
    read(kDashOffset);
    if ((parts & kDashes) != 0) {
        // The count comes from the data, so the bytes left limit it before the vector grows.
        pen.dashes.resize(std::min<size_t>(record.u32(), record.left() / sizeof(float)));
        // Dashes are stored as multiples of the pen width: with a width of 2 pixels a dash of 3
        // becomes 6.
        std::generate(pen.dashes.begin(), pen.dashes.end(),
                      [&] { return record.f32() * pen.width; });
    }
    read(kAlignment);
    // The part starts with a count of floats. The two custom caps start with a length in bytes
    // instead, and an absent part skips nothing.
    record.skip(size_t{read(kCompound)} * sizeof(float));
    record.skip(read(kCustomStartCap));
    record.skip(read(kCustomEndCap));

    constexpr std::array<uint32_t, 3> kJoins{GdiPen::kMiterJoin, GdiPen::kBevelJoin, 0};
    // Line styles below 5 are used as they are; 5 and above mean that pen.dashes holds the
    // pattern.
    pen.style = line < kUserDashes ? line : uint32_t{GdiPen::kUserDashes};
    // Round caps and joins have no bits of their own in a GDI pen style, hence the 0 here and in
    // kJoins. The start cap decides for both ends, and caps other than flat and round become
    // square.
    pen.style |= cap == 0 ? GdiPen::kFlatCap : cap == kRoundCap ? 0 : GdiPen::kSquareCap;
    pen.style |= join < kJoins.size() ? kJoins[join] : uint32_t{GdiPen::kMiterJoin};
    const GdiBrush brush = readBrush(record);
    // A pen has a single colour, so a gradient brush leaves just its first one, and kNone gives a
    // fully transparent 0.
    pen.color = brush.style == GdiBrush::kNone ? 0 : brush.color;
    return pen;
}

/// The way of each point into the path, with runs of equal ones stored once.
std::vector<uint8_t> readPointTypes(RecordReader& record, size_t count, bool areRuns) {
    constexpr uint8_t kLongestRun = 0x3F;
    std::vector<uint8_t> types;
    types.reserve(count);
    while (types.size() < count && record.left() > 0) {
        // A run is two bytes, the length in the low six bits and then the type: 0x05 0x01 gives
        // five points of type 1. A run of length zero adds nothing but still uses up its bytes, so
        // the loop ends.
        const size_t run = areRuns ? record.u8() & kLongestRun : 1;
        // Cutting the run keeps the types from outnumbering the points, which readPath indexes
        // with the same i.
        types.insert(types.end(), std::min(run, count - types.size()), record.u8());
    }
    return types;
}

SkPath readPath(RecordReader& record) {
    enum Flags : uint32_t { kSteps = 0x800, kRuns = 0x1000, kShorts = 0x4000 };
    enum Type : uint8_t { kStart = 0, kCurve = 3, kMask = 0x7, kLast = 0x80 };
    record.skip(4);
    const size_t count = record.u32();
    const uint32_t flags = record.u32();
    // Steps win when both flags are set. Fewer points than count come back if the record is too
    // short for them.
    const std::vector<SkPoint> points =
        EmfPlusReadPoints(record, count,
                          (flags & kSteps) != 0    ? EmfPlusPoints::steps
                          : (flags & kShorts) != 0 ? EmfPlusPoints::shorts
                                                   : EmfPlusPoints::floats);
    const std::vector<uint8_t> types = readPointTypes(record, points.size(), (flags & kRuns) != 0);
    SkPath path;
    // Goes by the types because there may be fewer of them than points.
    for (size_t i = 0; i < types.size(); ++i) {
        const SkPoint point = points[i];
        const int type = types[i] & kMask;
        // The first point has to start a figure, whatever its type says.
        if (type == kStart || path.isEmpty()) {
            path.moveTo(point.x, point.y);
        } else if (type == kCurve && i + 2 < types.size()) {
            // A curve uses three points, two controls and the end. When fewer are left, they are
            // joined by straight lines.
            path.cubicTo(point.x, point.y, points[i + 1].x, points[i + 1].y, points[i + 2].x,
                         points[i + 2].y);
            // Moves on to the end point, whose type carries the closing flag: with types 0, 3, 3,
            // 0x83 the curve is added at i = 1 and the path closed at i = 3.
            i += 2;
        } else {
            path.lineTo(point.x, point.y);
        }
        if ((types[i] & kLast) != 0) {
            path.close();
        }
    }
    return path;
}

/// Parts that are put together from others count as everything.
EmfPlusRegion readRegion(RecordReader& record) {
    enum Type : uint32_t { kRect = 0x10000000, kPath = 0x10000001, kEmpty = 0x10000002 };
    record.skip(8);
    SkPath path;
    switch (record.u32()) {
        case kRect:
            path.addRect(readRect(record));
            return {path};
        case kPath:
            record.skip(4);
            return {readPath(record)};
        case kEmpty:
            // An empty path covers nothing, whereas the value without a path below stands for
            // everything.
            return {path};
        default:
            return {};
    }
}

/// Rows of pixels as they are.
SkBitmap readPixels(RecordReader& record, int32_t width, int32_t height, int32_t stride,
                    uint32_t format) {
    enum Format : uint32_t {
        kRgb24 = 0x00021808,
        kRgb32 = 0x00022009,
        kArgb = 0x0026200A,
        kMultiplied = 0x000E200B,
    };
    if (format != kRgb24 && format != kRgb32 && format != kArgb && format != kMultiplied) {
        return {};
    }
    SkBitmap bitmap;
    bitmap.setConfig(SkBitmap::kARGB_8888_Config, width, height);
    if (!bitmap.allocPixels()) {
        return {};
    }
    for (int y = 0; y < height; ++y) {
        // Each row has its own reader while the record moves on by the whole stride, so padding
        // can't shift the next row. Three kRgb24 pixels take 9 bytes, and a stride of 12 passes
        // over the other 3.
        RecordReader row(record.rest(static_cast<size_t>(stride)));
        record.skip(static_cast<size_t>(stride));
        for (int x = 0; x < width; ++x) {
            const uint32_t blue = row.u8();
            const uint32_t green = row.u8();
            const uint32_t red = row.u8();
            // The fourth byte of kRgb32 is read to stay in step, then replaced by 0xFF below.
            const uint32_t alpha = format == kRgb24 ? 0xFF : row.u8();
            const SkColor color =
                (format == kRgb32 ? 0xFF : alpha) << 24 | red << 16 | green << 8 | blue;
            // Colours that are already multiplied are just repacked, with red in the lowest byte,
            // since multiplying them again would darken them.
            bitmap.setPixel(x, y,
                            format == kMultiplied ? alpha << 24 | blue << 16 | green << 8 | red
                                                  : SkPreMultiplyColor(color));
        }
    }
    return bitmap;
}

SkBitmap readImage(RecordReader& record) {
    constexpr uint32_t kBitmap = 1;
    constexpr uint32_t kPixels = 0;
    record.skip(4);
    if (record.u32() != kBitmap) {
        return {};
    }
    const int32_t width = record.i32();
    const int32_t height = record.i32();
    const int32_t stride = record.i32();
    const uint32_t format = record.u32();
    if (record.u32() == kPixels) {
        // The product is taken in doubles because two large 32-bit values would overflow an int.
        // Sizes or strides of zero or less give an empty bitmap.
        const bool isWhole =
            width > 0 && height > 0 && stride > 0 &&
            double{static_cast<double>(stride)} * height <= static_cast<double>(record.left());
        // Each pixel takes three bytes at least.
        return isWhole && width <= stride / 3 ? readPixels(record, width, height, stride, format)
                                              : SkBitmap();
    }
    // A file of its own.
    const std::span<const uint8_t> file = record.rest();
    SkBitmap bitmap;
    // The first pass reads only the size, so a picture that claims too much is turned down before
    // its pixels are allocated. 8192 by 8192 is exactly kMostPixels and still passes.
    if (!SkImageDecoder::DecodeMemory(file.data(), file.size(), &bitmap, SkBitmap::kNo_Config,
                                      SkImageDecoder::kDecodeBounds_Mode) ||
        static_cast<double>(bitmap.width()) * bitmap.height() > kMostPixels) {
        return {};
    }
    SkImageDecoder::DecodeMemory(file.data(), file.size(), &bitmap, SkBitmap::kNo_Config,
                                 SkImageDecoder::kDecodePixels_Mode);
    return bitmap;
}

GdiFont readFont(RecordReader& record) {
    enum Style : uint32_t { kBold = 1, kItalic = 2, kUnderline = 4, kStrikeOut = 8 };
    constexpr int32_t kBoldWeight = 700;
    record.skip(4);
    const float size = record.f32();
    // As in GDI, a negative height measures the characters and not their cells. Size 12 in unit 3
    // gives -12 * 96 / 72 = -16.
    GdiFont font{.height = -size * EmfPlusPixelsPerUnit(record.u32())};
    const uint32_t style = record.u32();
    font.weight = (style & kBold) != 0 ? kBoldWeight : font.weight;
    font.italic = (style & kItalic) != 0;
    font.underline = (style & kUnderline) != 0;
    font.strikeOut = (style & kStrikeOut) != 0;
    record.skip(4);
    const size_t length = record.u32();
    // The length counts 16-bit units, so the name takes twice as many bytes.
    font.name = GdiToName(GdiDecodeWords(record.rest(length * 2), GdiFont()));
    return font;
}

// Passes over three words and keeps the two after them.
EmfPlusTextFormat readTextFormat(RecordReader& record) {
    record.skip(12);
    const uint32_t across = record.u32();
    return {across, record.u32()};
}

}  // namespace

// The table is indexed by unit: the first three count as pixels, then come points, inches, 1/300
// inch and millimetres. An unknown unit leaves lengths unscaled.
float EmfPlusPixelsPerUnit(uint32_t unit) {
    constexpr std::array kPixels{1.f, 1.f, 1.f, 96 / 72.f, 96.f, 96 / 300.f, 96 / 25.4f};
    return unit < kPixels.size() ? kPixels[unit] : 1;
}

std::vector<SkPoint> EmfPlusReadPoints(RecordReader& record, size_t count, EmfPlusPoints kind) {
    // A pair of steps takes at least 2 bytes, so for steps this gives an upper limit and not the
    // exact number that fits.
    const size_t size = kind == EmfPlusPoints::floats ? 8 : kind == EmfPlusPoints::shorts ? 4 : 2;
    std::vector<SkPoint> points(std::min(count, record.left() / size));
    // Seven bits, or fifteen when the first one is set.
    const auto readStep = [&] {
        const int first = record.u8();
        // 0x81 0x02 gives 1 << 8 | 2 = 258.
        const int value = (first & 0x80) != 0 ? (first & 0x7F) << 8 | record.u8() : first;
        const int sign = (first & 0x80) != 0 ? 0x4000 : 0x40;
        // Extends the sign from the top bit of the value: 0x7F becomes 0x3F - 0x40 = -1. One byte
        // covers -64 to 63, two cover -16384 to 16383.
        return static_cast<float>((value ^ sign) - sign);
    };
    SkPoint last;
    for (SkPoint& point : points) {
        if (kind == EmfPlusPoints::floats) {
            point.x = record.f32();
            point.y = record.f32();
        } else if (kind == EmfPlusPoints::shorts) {
            point.x = static_cast<float>(record.i16());
            point.y = static_cast<float>(record.i16());
        } else {
            // A step counts from the point before, so last changes only after both coordinates are
            // read.
            point.x = last.x + readStep();
            point.y = last.y + readStep();
            last = point;
        }
    }
    return points;
}

// An unknown kind gives a default object, and bytes left over after a reader is done are ignored.
EmfPlusObject EmfPlusReadObject(uint32_t kind, std::span<const uint8_t> bytes) {
    enum Kind : uint32_t {
        kBrush = 1,
        kPen = 2,
        kPath = 3,
        kRegion = 4,
        kImage = 5,
        kFont = 6,
        kTextFormat = 7,
    };
    RecordReader record(bytes);
    switch (kind) {
        case kBrush:
            return readBrush(record);
        case kPen:
            return readPen(record);
        case kPath:
            return readPath(record);
        case kRegion:
            return readRegion(record);
        case kImage:
            return readImage(record);
        case kFont:
            return readFont(record);
        case kTextFormat:
            return readTextFormat(record);
        default:
            return {};
    }
}
