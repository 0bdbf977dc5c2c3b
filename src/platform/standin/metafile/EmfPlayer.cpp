/*
 * Plays an enhanced metafile into a bitmap by walking its records and turning them into calls on a
 * GdiCanvas. The header comes first, since it sets the mapping from device pixels to the target.
 * After that a record is offered to one group of handlers after another, from state, objects and
 * clip to points, shapes, text and pictures, until one takes it. The canvas's current state links
 * the records: some change it and later ones draw with it. Created objects wait in a table under
 * their handles until a record names them. Comments with EMF+ data go to a second player with the
 * same target.
 */
#include "platform/standin/metafile/EmfPlayer.h"

#include <algorithm>
#include <array>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "platform/standin/metafile/EmfPlusPlayer.h"
#include "platform/standin/metafile/GdiCanvas.h"
#include "platform/standin/metafile/GdiFigures.h"
#include "platform/standin/metafile/RecordReader.h"

namespace {

/// A record's type and its size.
constexpr size_t kRecordStart = 8;

// Record numbers from the EMF format. The order from kPolyBezier to kPolyPolygon has to match that
// from kPolyBezier16 to kPolyPolygon16, as drawPoints turns the second range into the first by
// subtraction. Numbers that aren't listed get past the handlers and draw nothing.
enum Type : uint32_t {
    kPolyBezier = 2,
    kPolygon = 3,
    kPolyline = 4,
    kPolyBezierTo = 5,
    kPolylineTo = 6,
    kPolyPolyline = 7,
    kPolyPolygon = 8,
    kSetWindowExtent = 9,
    kSetWindowOrigin = 10,
    kSetViewportExtent = 11,
    kSetViewportOrigin = 12,
    kEnd = 14,
    kSetPixel = 15,
    kSetMapMode = 17,
    kSetBackgroundMode = 18,
    kSetPolygonMode = 19,
    kSetRasterOperation = 20,
    kSetTextAlign = 22,
    kSetTextColor = 24,
    kSetBackgroundColor = 25,
    kMoveTo = 27,
    kExcludeClipRect = 29,
    kIntersectClipRect = 30,
    kScaleViewportExtent = 31,
    kScaleWindowExtent = 32,
    kSaveState = 33,
    kRestoreState = 34,
    kSetWorldTransform = 35,
    kModifyWorldTransform = 36,
    kSelectObject = 37,
    kCreatePen = 38,
    kCreateBrush = 39,
    kDeleteObject = 40,
    kEllipse = 42,
    kRectangle = 43,
    kRoundRect = 44,
    kArc = 45,
    kChord = 46,
    kPie = 47,
    kLineTo = 54,
    kArcTo = 55,
    kSetArcDirection = 57,
    kSetMiterLimit = 58,
    kBeginPath = 59,
    kEndPath = 60,
    kCloseFigure = 61,
    kFillPath = 62,
    kStrokeAndFillPath = 63,
    kStrokePath = 64,
    kSelectClipPath = 67,
    kAbortPath = 68,
    kComment = 70,
    kFillRegion = 71,
    kSelectClipRegion = 75,
    kBitBlt = 76,
    kStretchBlt = 77,
    kMaskBlt = 78,
    kSetDibToDevice = 80,
    kStretchDib = 81,
    kCreateFont = 82,
    kExtTextOutBytes = 83,
    kExtTextOutWords = 84,
    kPolyBezier16 = 85,
    kPolygon16 = 86,
    kPolyline16 = 87,
    kPolyBezierTo16 = 88,
    kPolylineTo16 = 89,
    kPolyPolyline16 = 90,
    kPolyPolygon16 = 91,
    kCreateStencilBrush = 93,
    kCreateDibBrush = 94,
    kCreateExtPen = 95,
    kSmallTextOut = 108,
    kAlphaBlend = 114,
    kTransparentBlt = 116,
    kGradientFill = 118,
};

struct Point {
    int32_t x = 0;
    int32_t y = 0;
};

/// The objects that every device has.
GdiObject stockObject(uint32_t index) {
    constexpr uint32_t kBlackPen = 7;
    constexpr uint32_t kNoPen = 8;
    constexpr uint32_t kFirstFont = 10;
    constexpr uint32_t kLastFont = 17;
    constexpr std::array<SkColor, 5> kBrushes{0xFFFFFFFF, 0xFFC0C0C0, 0xFF808080, 0xFF404040,
                                              0xFF000000};
    // 0 to 4 are brushes from white to black, 5 is the empty brush, 6 and 7 are the white and the
    // black pen, and 8 is the pen that draws nothing. The tests rely on lower numbers having
    // returned already.
    if (index < kBrushes.size()) {
        return GdiBrush{.color = kBrushes[index]};
    }
    if (index == kBrushes.size()) {
        return GdiBrush{.style = GdiBrush::kNone};
    }
    if (index <= kBlackPen) {
        return GdiPen{.color = index == kBlackPen ? 0xFF000000 : 0xFFFFFFFF};
    }
    if (index == kNoPen) {
        return GdiPen{.style = GdiPen::kNone};
    }
    // 10 to 17 become the default GdiFont. 9 and numbers above 17 end as a default GdiObject.
    return index >= kFirstFont && index <= kLastFont ? GdiObject(GdiFont()) : GdiObject();
}

/// How a clip changes, as regions and paths tell it.
SkRegion::Op clipOperation(uint32_t mode) {
    // Indexed by GDI's region modes, which run from 1 for intersection to 5 for copy. Entry 0 just
    // fills the gap, and modes above 5 replace the clip as well.
    constexpr std::array kOperations{SkRegion::kReplace_Op,    SkRegion::kIntersect_Op,
                                     SkRegion::kUnion_Op,      SkRegion::kXOR_Op,
                                     SkRegion::kDifference_Op, SkRegion::kReplace_Op};
    return mode < kOperations.size() ? kOperations[mode] : SkRegion::kReplace_Op;
}

class EmfPlayer {
public:
    // The target is kept beside the canvas because playComment hands it to the EMF+ player, which
    // is made later.
    EmfPlayer(std::span<const uint8_t> file, const SkBitmap& target)
        : file_(file),
          target_(target),
          canvas_(target),
          width_(static_cast<float>(target.width())),
          height_(static_cast<float>(target.height())) {}

    bool play() {
        readHeader();
        while (file_.left() >= kRecordStart && !canvas_.isExhausted()) {
            const uint32_t type = file_.u32();
            const size_t size = file_.u32();
            // A size below 8 can't even cover the type and the size. It would make rest wrap
            // around to a huge number, so playing ends here and keeps what has been drawn.
            if (type == kEnd || size < kRecordStart) {
                break;
            }
            // Offsets count from the record's start.
            const size_t rest = size - kRecordStart;
            // The handlers get a reader of their own over the record's body. However much or
            // little they read from it, the next record starts where the size says: a size of 28
            // leaves a body of 20 bytes.
            RecordReader record(file_.rest(rest));
            playRecord(type, record);
            file_.skip(rest);
        }
        return canvas_.hasDrawn() || (plus_ && plus_->hasDrawn());
    }

private:
    void readHeader() {
        // A copy of the reader, so that seeking to a fixed place in the header doesn't move file_,
        // which steps over the whole header with one skip.
        RecordReader header = file_;
        header.skip(4);
        const size_t size = header.u32();
        const SkRect bounds = readRect(header);
        const SkRect frame = readRect(header);
        constexpr size_t kDeviceStart = 72;
        header.seek(kDeviceStart);
        const SkPoint pixels = readPoint(header);
        const SkPoint millimetres = readPoint(header);
        file_.skip(size);

        // The frame, in hundredths of a millimetre, fills the target.
        constexpr float kFrameUnits = 100;
        // The bounds include their last pixel, hence the 1. They are the fallback when the frame
        // is empty or the device's size isn't positive.
        SkRect area{bounds.left, bounds.top, bounds.right + 1, bounds.bottom + 1};
        if (!frame.isEmpty() && pixels.x > 0 && pixels.y > 0 && millimetres.x > 0 &&
            millimetres.y > 0) {
            // A device of 1920 pixels on 480 millimetres has 4 pixels per millimetre, so unitX is
            // 0.04. A frame that ends at 10000, which is 100 millimetres, then ends at pixel 400.
            const float unitX = pixels.x / millimetres.x / kFrameUnits;
            const float unitY = pixels.y / millimetres.y / kFrameUnits;
            area = {frame.left * unitX, frame.top * unitY, frame.right * unitX,
                    frame.bottom * unitY};
            canvas_.state().mapping.pixelsPerMillimetre = unitX * kFrameUnits;
        }
        if (!area.isEmpty()) {
            SkMatrix& toTarget = canvas_.state().mapping.toTarget;
            // Points are first moved so that the area's corner lies at 0 and then scaled, because
            // preConcat puts its matrix before the one that is there. An area 400 wide is doubled
            // on a target of 800. An empty area leaves the mapping alone, as its width or height
            // can't serve as a divisor.
            toTarget = SkMatrix::Scale(width_ / area.width(), height_ / area.height());
            toTarget.preConcat(SkMatrix::Translate(-area.left, -area.top));
        }
    }

    static SkPoint readPoint(RecordReader& record) {
        const auto x = static_cast<float>(record.i32());
        return {x, static_cast<float>(record.i32())};
    }
    static SkPoint readSmallPoint(RecordReader& record) {
        const auto x = static_cast<float>(record.i16());
        return {x, static_cast<float>(record.i16())};
    }
    static SkRect readRect(RecordReader& record) {
        const SkPoint start = readPoint(record);
        const SkPoint end = readPoint(record);
        return {start.x, start.y, end.x, end.y};
    }
    // Reads a corner and a size, where readRect reads two corners: 10, 20, 30, 40 ends at 40, 60
    // here.
    static SkRect readFrame(RecordReader& record) {
        const SkPoint start = readPoint(record);
        const SkPoint size = readPoint(record);
        return SkRect::MakeXYWH(start.x, start.y, size.x, size.y);
    }
    static std::vector<SkPoint> readPoints(RecordReader& record, size_t count, bool isSmall) {
        // The count comes from the file, so it is limited to what the remaining bytes can hold
        // before memory is set aside. With 80 bytes left that is 10 large points or 20 small ones.
        std::vector<SkPoint> points(std::min(count, record.left() / (isSmall ? 4 : 8)));
        std::generate(points.begin(), points.end(),
                      [&] { return isSmall ? readSmallPoint(record) : readPoint(record); });
        return points;
    }
    /// The bitmap whose header and pixels lie somewhere in the record.
    static Dib readDib(RecordReader& record) {
        // Offsets count from the record's start, but the reader begins after the type and the
        // size, so 8 is taken off: 108 becomes 100. An offset below 8, such as 0, stands for a
        // part that isn't there and gives an empty span.
        const auto readPart = [&] {
            const size_t start = record.u32();
            const size_t size = record.u32();
            return start < kRecordStart ? std::span<const uint8_t>()
                                        : record.part(start - kRecordStart, size);
        };
        // The fields for the header come before those for the pixels, so this has to be read
        // first.
        const std::span<const uint8_t> info = readPart();
        return {info, readPart()};
    }

    void playComment(RecordReader& record) {
        constexpr uint32_t kPlus = 0x2B464D45;  // "EMF+"
        const size_t size = record.u32();
        if (record.u32() != kPlus) {
            return;
        }
        // Made at the first EMF+ comment and then kept, so that later comments carry on with the
        // same player.
        if (!plus_) {
            plus_.emplace(target_, canvas_.state().mapping.toTarget);
        }
        // The size includes the four bytes of the signature, which have been read: 20 leaves 16
        // bytes of data. The min keeps a size below 4 from wrapping around.
        plus_->play(record.rest(size - std::min<size_t>(size, 4)));
    }

    void playRecord(uint32_t type, RecordReader& record) {
        if (type == kComment) {
            playComment(record);
        } else if (!setState(type, record) && !changeObjects(type, record) &&
                   !changeClip(type, record) && !drawPoints(type, record) &&
                   !drawShape(type, record) && !drawText(type, record)) {
            drawPicture(type, record);
        }
    }

    bool setState(uint32_t type, RecordReader& record) {
        GdiState& state = canvas_.state();
        GdiMapping& mapping = state.mapping;
        switch (type) {
            case kSetWindowExtent:
                mapping.windowExtent = readPoint(record);
                return true;
            case kSetWindowOrigin:
                mapping.windowOrigin = readPoint(record);
                return true;
            case kSetViewportExtent:
                mapping.viewportExtent = readPoint(record);
                return true;
            case kSetViewportOrigin:
                mapping.viewportOrigin = readPoint(record);
                return true;
            case kScaleWindowExtent:
                scale(&mapping.windowExtent, record);
                return true;
            case kScaleViewportExtent:
                scale(&mapping.viewportExtent, record);
                return true;
            case kSetMapMode:
                mapping.mode = record.u32();
                return true;
            case kSetWorldTransform:
                mapping.world = GdiReadMatrix(record);
                return true;
            case kModifyWorldTransform:
                modifyWorld(record);
                return true;
            case kSetBackgroundMode:
                // 1 is GDI's transparent mode; other values count as opaque.
                state.isOpaque = record.u32() != 1;
                return true;
            case kSetPolygonMode:
                // 2 is GDI's winding mode; 1, the alternate one, makes this false.
                state.fillsByWinding = record.u32() == 2;
                return true;
            case kSetRasterOperation:
                state.rasterOperation = record.u32();
                return true;
            case kSetTextAlign:
                state.textAlign = record.u32();
                return true;
            case kSetTextColor:
                state.textColor = GdiColor(record.u32());
                return true;
            case kSetBackgroundColor:
                state.backgroundColor = GdiColor(record.u32());
                return true;
            case kSetArcDirection:
                state.arcsRunClockwise = record.u32() == 2;
                return true;
            case kSetMiterLimit:
                state.miterLimit = static_cast<float>(record.u32());
                return true;
            case kSaveState:
                canvas_.save();
                return true;
            case kRestoreState:
                // Signed, because GDI counts back from the newest saved state with negative
                // numbers: -1 is the one saved last.
                canvas_.restore(record.i32());
                return true;
            default:
                return false;
        }
    }

    static void scale(SkPoint* extent, RecordReader& record) {
        // The record holds a factor and a divisor for x, then the same for y. An extent of 100
        // with 3 and 2 becomes 150. A divisor of 0 leaves the side as it is.
        for (float* side : {&extent->x, &extent->y}) {
            const auto factor = static_cast<float>(record.i32());
            const auto divisor = static_cast<float>(record.i32());
            *side *= divisor == 0 ? 1 : factor / divisor;
        }
    }

    void modifyWorld(RecordReader& record) {
        enum Mode : uint32_t { kReset = 1, kFirst = 2, kLast = 3, kReplace = 4 };
        // The matrix lies before the mode in the record, so it is read even for a reset, which
        // doesn't use it.
        const SkMatrix matrix = GdiReadMatrix(record);
        SkMatrix& world = canvas_.state().mapping.world;
        switch (record.u32()) {
            case kReset:
                world.reset();
                break;
            case kFirst:
                // The new matrix works on points before the old one does; kLast is the other way
                // round. If the world doubles and the matrix moves by 10, then 5 becomes 30 here
                // and 20 with kLast.
                world.preConcat(matrix);
                break;
            case kLast:
                world.postConcat(matrix);
                break;
            case kReplace:
                world = matrix;
                break;
        }
    }

    bool changeObjects(uint32_t type, RecordReader& record) {
        constexpr uint32_t kStockObject = 0x80000000;
        const auto isCreated = [](uint32_t type) {
            return type == kCreatePen || type == kCreateBrush || type == kCreateFont ||
                   type == kCreateStencilBrush || type == kCreateDibBrush || type == kCreateExtPen;
        };
        if (type != kSelectObject && type != kDeleteObject && !isCreated(type)) {
            return false;
        }
        // Selecting, deleting and creating records have the handle as their first field, so
        // readObject goes on after it.
        const uint32_t handle = record.u32();
        if (type == kDeleteObject) {
            objects_.erase(handle);
        } else if (isCreated(type)) {
            constexpr uint32_t kMostObjects = 0x10000;
            // Larger handles are ignored, which limits the table to 65536 objects. A handle that
            // is in use gets the new object in place of the old one.
            if (handle < kMostObjects) {
                objects_[handle] = readObject(type, record);
            }
        } else if (handle & kStockObject) {
            // The highest bit marks a stock object and the rest is its index: 0x80000007 is the
            // black pen. These are never looked up in the table.
            canvas_.select(stockObject(handle & ~kStockObject));
        } else if (const auto object = objects_.find(handle); object != objects_.end()) {
            canvas_.select(object->second);
        }
        return true;
    }

    static GdiObject readObject(uint32_t type, RecordReader& record) {
        switch (type) {
            case kCreatePen: {
                // Braced initializers run from left to right, so the style is read before the
                // width, as the record has them. The width is stored as a point, and the skip
                // below passes its unused y.
                GdiPen pen{.style = record.u32(), .width = static_cast<float>(record.i32())};
                record.skip(4);
                pen.color = GdiColor(record.u32());
                return pen;
            }
            case kCreateBrush: {
                GdiBrush brush{.style = record.u32(), .color = GdiColor(record.u32())};
                brush.hatch = record.u32();
                return brush;
            }
            case kCreateFont:
                return readFont(record);
            case kCreateExtPen:
                return readExtPen(record);
            // Both kinds of pattern brush come here, as changeObjects lets no other type through.
            // The skipped field says how the colour table is meant. The pattern refers to the
            // metafile's bytes and doesn't own them.
            default: {
                record.skip(4);
                return GdiBrush{.style = GdiBrush::kDibPattern,
                                .pattern = readDib(record),
                                .isStencil = type == kCreateStencilBrush};
            }
        }
    }

    static GdiPen readExtPen(RecordReader& record) {
        constexpr uint32_t kGeometric = 0x10000;
        // Passes the offsets and sizes of a pattern bitmap, which aren't used for pens.
        record.skip(16);
        GdiPen pen{.style = record.u32(), .width = static_cast<float>(record.u32())};
        // Pens that aren't geometric are cosmetic. Their width is set to 0 whatever the record
        // says.
        if ((pen.style & kGeometric) == 0) {
            pen.width = 0;
        }
        // An extended pen also has a brush style. With an empty brush there is nothing to paint
        // the line with, so the pen becomes one that doesn't draw.
        if (record.u32() == GdiBrush::kNone) {
            pen.style = GdiPen::kNone;
        }
        pen.color = GdiColor(record.u32());
        record.skip(4);
        constexpr size_t kMostDashes = 16;
        // The list is evaluated in order, so left counts the bytes behind the number of dashes.
        // The smallest of the three wins: 20 dashes with 40 bytes left give 10, and 16 is the
        // limit.
        pen.dashes.resize(std::min<size_t>({record.u32(), record.left() / 4, kMostDashes}));
        std::generate(pen.dashes.begin(), pen.dashes.end(),
                      [&] { return static_cast<float>(record.u32()); });
        return pen;
    }

    static GdiFont readFont(RecordReader& record) {
        GdiFont font{.height = static_cast<float>(record.i32())};
        // Skips the width here and the orientation below, fields of a Windows font description
        // that aren't used.
        record.skip(4);
        font.escapement = record.i32();
        record.skip(4);
        font.weight = record.i32();
        font.italic = record.u8() != 0;
        font.underline = record.u8() != 0;
        font.strikeOut = record.u8() != 0;
        font.charset = record.u8();
        record.skip(4);
        constexpr size_t kLongestName = 64;
        // The name fills up to 32 words of 2 bytes. The font is passed along for the decoding, so
        // its other fields are set before this.
        font.name = GdiToName(GdiDecodeWords(record.rest(kLongestName), font));
        return font;
    }

    bool changeClip(uint32_t type, RecordReader& record) {
        switch (type) {
            case kExcludeClipRect:
                canvas_.clipRect(readRect(record), SkRegion::kDifference_Op);
                return true;
            case kIntersectClipRect:
                canvas_.clipRect(readRect(record), SkRegion::kIntersect_Op);
                return true;
            case kSelectClipPath:
                canvas_.clipToPath(clipOperation(record.u32()));
                return true;
            case kSelectClipRegion: {
                const uint32_t size = record.u32();
                const SkRegion::Op operation = clipOperation(record.u32());
                // An empty region means no clip at all, whatever the operation is. Otherwise the
                // rectangles go to clipDeviceRects, since regions are stored in device units,
                // unlike the rectangles of the two cases above.
                if (size == 0) {
                    canvas_.resetClip();
                } else {
                    canvas_.clipDeviceRects(readRegion(record), operation);
                }
                return true;
            }
            default:
                return false;
        }
    }

    static std::vector<SkRect> readRegion(RecordReader& record) {
        // A region starts with a header of 32 bytes: 8 are skipped, 4 hold the count, and 20 more
        // with its size and bounds are skipped. The rectangles follow at 16 bytes each.
        record.skip(8);
        const size_t count = record.u32();
        record.skip(20);
        std::vector<SkRect> rects(std::min(count, record.left() / 16));
        std::generate(rects.begin(), rects.end(), [&] { return readRect(record); });
        return rects;
    }

    /// Lines, polygons and curves, with coordinates of 32 or 16 bits.
    bool drawPoints(uint32_t type, RecordReader& record) {
        const bool isSmall = type >= kPolyBezier16 && type <= kPolyPolygon16;
        // Gives small and large records the same kind, so that one set of tests serves both: 88,
        // kPolyBezierTo16, becomes 88 - 85 + 2 = 5, kPolyBezierTo.
        const uint32_t kind = isSmall ? type - kPolyBezier16 + kPolyBezier : type;
        if (kind < kPolyBezier || kind > kPolyPolygon) {
            return false;
        }
        constexpr size_t kBoundsSize = 16;
        record.skip(kBoundsSize);
        if (kind == kPolyPolyline || kind == kPolyPolygon) {
            drawSeveral(kind == kPolyPolygon, isSmall, record);
            return true;
        }
        const size_t count = record.u32();
        std::vector<SkPoint> points = readPoints(record, count, isSmall);
        if (kind == kPolyBezierTo || kind == kPolylineTo) {
            // These two carry on from the current position, which isn't in the record, so it
            // becomes the first point. They go to drawFrom, the others to drawFigure.
            points.insert(points.begin(), canvas_.state().position);
            canvas_.drawFrom(kind == kPolylineTo ? GdiPolygon(points, false) : GdiCurves(points));
        } else if (kind == kPolyBezier) {
            canvas_.drawFigure(GdiCurves(points), false);
        } else {
            canvas_.drawFigure(GdiPolygon(points, kind == kPolygon), kind == kPolygon);
        }
        return true;
    }

    void drawSeveral(bool areClosed, bool areSmall, RecordReader& record) {
        std::vector<size_t> counts(std::min<size_t>(record.u32(), record.left() / 4));
        // Passes the total number of points, as the counts that follow add up to it.
        record.skip(4);
        std::generate(counts.begin(), counts.end(), [&] { return record.u32(); });
        SkPath path;
        for (const size_t count : counts) {
            // The points of all figures lie in one row, so counts of 3 and 4 take the first three
            // and then the next four. They are gathered in one path and drawn together, so that
            // the fill mode can see where polygons overlap.
            path.addPath(GdiPolygon(readPoints(record, count, areSmall), areClosed));
        }
        canvas_.drawFigure(path, areClosed);
    }

    bool drawShape(uint32_t type, RecordReader& record) {
        switch (type) {
            case kMoveTo:
                canvas_.moveTo(readPoint(record));
                return true;
            case kLineTo: {
                const SkPoint line[] = {canvas_.state().position, readPoint(record)};
                canvas_.drawFrom(GdiPolygon(line, false));
                return true;
            }
            case kRectangle:
            case kEllipse:
            case kRoundRect:
                drawBox(type, record);
                return true;
            case kArc:
            case kArcTo:
            case kChord:
            case kPie:
                drawArc(type, record);
                return true;
            case kSetPixel: {
                const SkPoint at = readPoint(record);
                // The colour follows the point in the record, so the point has to be read in a
                // statement of its own before this. A pixel is drawn as a square of one unit.
                canvas_.fillRect({at.x, at.y, at.x + 1, at.y + 1},
                                 {.color = GdiColor(record.u32())});
                return true;
            }
            case kBeginPath:
                canvas_.beginPath();
                return true;
            case kEndPath:
                canvas_.endPath();
                return true;
            case kCloseFigure:
                canvas_.closeFigure();
                return true;
            case kAbortPath:
                canvas_.abortPath();
                return true;
            case kFillPath:
            case kStrokePath:
            case kStrokeAndFillPath:
                // The two flags ask for filling and for stroking. kFillPath gives true and false,
                // kStrokePath false and true, and kStrokeAndFillPath true twice.
                canvas_.drawPath(type != kStrokePath, type != kFillPath);
                return true;
            case kFillRegion:
                fillRegion(record);
                return true;
            case kGradientFill:
                fillGradients(record);
                return true;
            default:
                return false;
        }
    }

    void drawBox(uint32_t type, RecordReader& record) {
        // The corners may come in any order, so the frame is sorted before a path is built from
        // it.
        const SkRect frame = readRect(record).sorted();
        SkPath path;
        if (type == kEllipse) {
            path.addOval(frame);
        } else if (type == kRoundRect) {
            const SkPoint corner = readPoint(record);
            // The record has the full width and height of the corner's ellipse, the path wants
            // radii: 20 by 10 becomes 10 and 5.
            path.addRoundRect(frame, corner.x / 2, corner.y / 2);
        } else {
            path.addRect(frame);
        }
        canvas_.drawFigure(path, true);
    }

    void drawArc(uint32_t type, RecordReader& record) {
        GdiArc arc{.frame = readRect(record)};
        arc.start = readPoint(record);
        arc.end = readPoint(record);
        // The direction isn't part of the record. It comes from the last kSetArcDirection that is
        // in force.
        arc.isClockwise = canvas_.state().arcsRunClockwise;
        if (type == kArcTo) {
            // This kind of arc belongs to the line being drawn, so its path starts at the current
            // position and goes to drawFrom, like that of kLineTo.
            const SkPoint position = canvas_.state().position;
            SkPath path;
            path.moveTo(position.x, position.y);
            arc.addTo(&path, false);
            canvas_.drawFrom(path);
            return;
        }
        const GdiArcKind kind = type == kArc     ? GdiArcKind::arc
                                : type == kChord ? GdiArcKind::chord
                                                 : GdiArcKind::pie;
        // An open arc isn't an area; chords and pies are passed as closed figures.
        canvas_.drawFigure(GdiPathOf(arc, kind), type != kArc);
    }

    void fillRegion(RecordReader& record) {
        constexpr size_t kBoundsSize = 16;
        // Passes the bounds and the region's size. The handle of the brush comes next, then the
        // region itself.
        record.skip(kBoundsSize + 4);
        const auto object = objects_.find(record.u32());
        // The brush is taken from the table by its handle and doesn't get selected. If the handle
        // is unknown or names a pen or a font, the pointer is null and nothing is filled.
        const auto* brush =
            object != objects_.end() ? std::get_if<GdiBrush>(&object->second) : nullptr;
        for (const SkRect& rect : readRegion(record)) {
            if (brush) {
                canvas_.fillRect(rect, *brush);
            }
        }
    }

    void fillGradients(RecordReader& record) {
        enum Mode : uint32_t { kAcross = 0, kDown = 1, kTriangles = 2 };
        struct Corner {
            SkPoint at;
            SkColor color;
        };
        constexpr size_t kBoundsSize = 16;
        constexpr size_t kCornerSize = 16;
        record.skip(kBoundsSize);
        const size_t cornerCount = record.u32();
        const size_t figureCount = record.u32();
        const uint32_t mode = record.u32();
        std::vector<Corner> corners(std::min(cornerCount, record.left() / kCornerSize));
        for (Corner& corner : corners) {
            corner.at = readPoint(record);
            // Starts with full alpha and pushes in the high bytes of red, green and blue. The
            // words 0xFF00, 0x8000 and 0 give 0xFFFF8000. The fourth word, alpha, is skipped.
            corner.color = 0xFF;
            for (int i = 0; i < 3; ++i) {
                corner.color = corner.color << 8 | record.u16() >> 8;
            }
            record.skip(2);
        }
        const auto readCorner = [&] {
            const size_t index = record.u32();
            // Figures name their corners by index. One that is out of range gives a corner at the
            // origin with colour 0 instead of a read behind the vector.
            return index < corners.size() ? corners[index] : Corner{};
        };
        // The number of figures comes from the file, so the loop also ends when the record runs
        // out of bytes or the canvas is exhausted.
        for (size_t i = 0; i < figureCount && record.left() > 0 && !canvas_.isExhausted(); ++i) {
            const Corner first = readCorner();
            const Corner second = readCorner();
            if (mode == kTriangles) {
                // A triangle has three indices, a rectangle two, so the third is read in this
                // branch alone. Reading it elsewhere would shift the figures that follow.
                const SkPoint points[] = {first.at, second.at, readCorner().at};
                canvas_.fillWith({.color = first.color}, GdiPolygon(points, true));
            } else {
                canvas_.fillGradient({first.at.x, first.at.y, second.at.x, second.at.y},
                                     first.color, second.color, mode == kDown);
            }
        }
    }

    bool drawText(uint32_t type, RecordReader& record) {
        if (type == kSmallTextOut) {
            drawSmallText(record);
            return true;
        }
        if (type != kExtTextOutBytes && type != kExtTextOutWords) {
            return false;
        }
        // Bounds, the graphics mode and two scales.
        record.skip(28);
        GdiCanvas::Text text;
        text.at = readPoint(record);
        // The fields from here on have a fixed order. The letters and their advances lie elsewhere
        // in the record, at offsets from its start.
        const size_t count = record.u32();
        const size_t start = record.u32();
        text.options = record.u32();
        text.frame = readRect(record);
        const size_t advancesStart = record.u32();
        const bool areWords = type == kExtTextOutWords;
        // Offsets below 8 would point into the type and the size, and subtracting would wrap
        // around. The text then stays without letters, and the same goes for the advances below.
        if (start >= kRecordStart) {
            text.letters =
                decode(record.part(start - kRecordStart, count * (areWords ? 2 : 1)), areWords);
        }
        if (advancesStart >= kRecordStart) {
            // The record doesn't say how long the advances are, so this takes everything up to its
            // end, and the resize cuts it down to one per letter.
            RecordReader advances(record.part(advancesStart - kRecordStart, SIZE_MAX));
            const bool arePairs = (text.options & GdiCanvas::Text::kPairs) != 0;
            // With pairs every letter has an x and a y, 8 bytes together, and the y is skipped.
            // Five letters with 24 bytes left get 3 advances.
            text.advances.resize(std::min(count, advances.left() / (arePairs ? 8 : 4)));
            for (float& advance : text.advances) {
                advance = static_cast<float>(advances.i32());
                advances.skip(arePairs ? 4 : 0);
            }
        }
        canvas_.drawText(text);
        return true;
    }

    void drawSmallText(RecordReader& record) {
        constexpr uint32_t kNoFrame = 0x100;
        constexpr uint32_t kBytes = 0x200;
        GdiCanvas::Text text;
        text.at = readPoint(record);
        const size_t count = record.u32();
        text.options = record.u32();
        // Passes the graphics mode and two scales, as in the longer text records.
        record.skip(12);
        // The frame is left out of the record when this flag is set, and the letters follow at
        // once. Reading it regardless would swallow their first 16 bytes.
        if ((text.options & kNoFrame) == 0) {
            text.frame = readRect(record);
        }
        const bool areWords = (text.options & kBytes) == 0;
        text.letters = decode(record.rest(count * (areWords ? 2 : 1)), areWords);
        canvas_.drawText(text);
    }

    std::vector<GdiLetter> decode(std::span<const uint8_t> text, bool areWords) {
        // Text is decoded with the font that is selected at this moment, so the order of the
        // records matters for the letters too, not just for how they look.
        const GdiFont& font = canvas_.state().font;
        return areWords ? GdiDecodeWords(text, font) : GdiDecodeBytes(text, font);
    }

    void drawPicture(uint32_t type, RecordReader& record) {
        constexpr size_t kBoundsSize = 16;
        constexpr size_t kMatrixAndColorSize = 28;
        record.skip(kBoundsSize);
        GdiCanvas::Picture picture;
        if (type == kSetDibToDevice || type == kStretchDib) {
            const SkPoint at = readPoint(record);
            const SkRect source = readFrame(record);
            picture.dib = readDib(record);
            // These two records count the source from the first row that is stored, often the
            // lowest. fromTop needs the bitmap's header for that, so the bitmap is read first.
            picture.source = picture.dib.fromTop(source);
            record.skip(4);
            // kSetDibToDevice has no size for the target and so keeps that of the source;
            // kStretchDib brings its own below.
            picture.target = SkRect::MakeXYWH(at.x, at.y, source.width(), source.height());
            if (type == kStretchDib) {
                picture.operation = GdiCanvas::OperationOf(record.u32());
                const SkPoint size = readPoint(record);
                picture.target = SkRect::MakeXYWH(at.x, at.y, size.x, size.y);
            }
            canvas_.drawPicture(picture);
            return;
        }
        if (type != kBitBlt && type != kStretchBlt && type != kMaskBlt && type != kAlphaBlend &&
            type != kTransparentBlt) {
            return;
        }
        picture.target = readFrame(record);
        // One field with three meanings: a raster operation for the plain and masked copies,
        // alphas for kAlphaBlend, and the colour to leave out for kTransparentBlt.
        const uint32_t operation = record.u32();
        const SkPoint at = readPoint(record);
        // Passes the source's matrix, its background colour and the use of its colour table.
        record.skip(kMatrixAndColorSize + 4);
        picture.dib = readDib(record);
        // Plain and masked copies don't scale, so their source is as large as the target and no
        // size is stored. Reading one for kMaskBlt would use up the mask's start point.
        const SkPoint size = type == kBitBlt || type == kMaskBlt
                                 ? SkPoint{picture.target.width(), picture.target.height()}
                                 : readPoint(record);
        picture.source = SkRect::MakeXYWH(at.x, at.y, size.x, size.y);
        if (type == kMaskBlt) {
            const SkPoint start = readPoint(record);
            record.skip(4);
            const Dib mask = readDib(record);
            picture.operation = GdiCanvas::OperationOf(operation);
            // Without a mask this is a plain copy with the same operation.
            mask.isEmpty() ? canvas_.drawPicture(picture)
                           : canvas_.drawMasked(picture, mask, start);
        } else if (type == kAlphaBlend) {
            constexpr uint32_t kHasOwnAlpha = 1;
            // The third byte is an alpha for the whole picture, and the highest tells whether
            // pixels have their own: 0x01800000 means alpha 128 on top of the pixels' alpha.
            canvas_.blendPicture(picture, static_cast<uint8_t>(operation >> 16),
                                 operation >> 24 == kHasOwnAlpha);
        } else if (type == kTransparentBlt) {
            canvas_.drawCutOut(picture, GdiColor(operation));
        } else {
            picture.operation = GdiCanvas::OperationOf(operation);
            canvas_.drawPicture(picture);
        }
    }

    RecordReader file_;
    SkBitmap target_;
    GdiCanvas canvas_;
    // Empty until the first EMF+ comment, so play tests it before asking whether it has drawn.
    std::optional<EmfPlusPlayer> plus_;
    float width_;
    float height_;
    // The created objects by handle. Pattern brushes in here point into the metafile's bytes.
    std::map<uint32_t, GdiObject> objects_;
};

}  // namespace

// The bytes must stay in place until this returns, as the player reads them without a copy. The
// answer is true when at least one of the two players has drawn something.
bool PlayEmf(std::span<const uint8_t> file, const SkBitmap& target) {
    return EmfPlayer(file, target).play();
}
