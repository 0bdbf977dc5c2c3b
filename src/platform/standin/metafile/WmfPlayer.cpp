/*
 * Plays a WMF onto a bitmap, record by record. play() sets up the mapping from the header, then
 * cuts the file into records and gives each a reader of its own, so that one read too far or not
 * far enough can't disturb the next. playRecord() deals with changes of state and passes other
 * functions to create() and, if that declines, to draw(). The canvas holds the state that these
 * share, while objects_ and freePlaces_ keep the numbered objects that later records select or
 * delete.
 */
#include "platform/standin/metafile/WmfPlayer.h"

#include <algorithm>
#include <set>
#include <utility>
#include <vector>

#include "platform/standin/metafile/GdiCanvas.h"
#include "platform/standin/metafile/GdiFigures.h"
#include "platform/standin/metafile/RecordReader.h"

namespace {

constexpr uint32_t kPlaceableKey = 0x9AC6CDD7;
constexpr size_t kPlaceableHeaderSize = 22;
constexpr size_t kHeaderSize = 18;
/// Two bytes each, the record's size and its function included.
constexpr uint32_t kSmallestRecord = 3;

enum Function : uint16_t {
    kEnd = 0x0000,
    kSaveState = 0x001E,
    kCreatePalette = 0x00F7,
    kSetBackgroundMode = 0x0102,
    kSetRasterOperation = 0x0104,
    kSetPolygonMode = 0x0106,
    kRestoreState = 0x0127,
    kSelectClipRegion = 0x012C,
    kSelectObject = 0x012D,
    kSetTextAlign = 0x012E,
    kCreateDibPatternBrush = 0x0142,
    kDeleteObject = 0x01F0,
    kCreatePatternBrush = 0x01F9,
    kSetBackgroundColor = 0x0201,
    kSetTextColor = 0x0209,
    kSetWindowOrigin = 0x020B,
    kSetWindowExtent = 0x020C,
    kOffsetWindowOrigin = 0x020F,
    kLineTo = 0x0213,
    kMoveTo = 0x0214,
    kCreatePen = 0x02FA,
    kCreateFont = 0x02FB,
    kCreateBrush = 0x02FC,
    kPolygon = 0x0324,
    kPolyline = 0x0325,
    kScaleWindowExtent = 0x0410,
    kExcludeClipRect = 0x0415,
    kIntersectClipRect = 0x0416,
    kEllipse = 0x0418,
    kRectangle = 0x041B,
    kSetPixel = 0x041F,
    kTextOut = 0x0521,
    kPolyPolygon = 0x0538,
    kRoundRect = 0x061C,
    kPatternBlit = 0x061D,
    kCreateRegion = 0x06FF,
    kArc = 0x0817,
    kPie = 0x081A,
    kChord = 0x0830,
    kBlit = 0x0922,
    kDibBlit = 0x0940,
    kExtTextOut = 0x0A32,
    kStretchBlit = 0x0B23,
    kDibStretchBlit = 0x0B41,
    kSetDibToDevice = 0x0D33,
    kStretchDib = 0x0F43,
};

class WmfPlayer {
public:
    WmfPlayer(std::span<const uint8_t> file, const SkBitmap& target)
        : file_(file),
          canvas_(target),
          size_{static_cast<float>(target.width()), static_cast<float>(target.height())} {}

    bool play() {
        GdiMapping& mapping = canvas_.state().mapping;
        // The window, wherever it lies and however it is measured, fills the target.
        mapping.mode = GdiMapping::kFreeScales;
        // With window and viewport alike, one unit is one pixel until the header or a record sets
        // another window.
        mapping.viewportExtent = size_;
        mapping.windowExtent = size_;
        if (file_.u32() == kPlaceableKey) {
            file_.skip(2);
            const float left = file_.i16();
            const float top = file_.i16();
            mapping.windowOrigin = {left, top};
            // Right is read before bottom, as braces keep their order. A box from -100 to 900
            // gives an extent of 1000, so on a target 500 pixels wide each unit is half a pixel
            // and -100 lands at 0.
            mapping.windowExtent = {file_.i16() - left, file_.i16() - top};
            // Passes over the rest of this header. Its units per inch don't matter here, because
            // the window is stretched to the target anyway.
            file_.seek(kPlaceableHeaderSize);
        } else {
            // The four bytes tested for the key belong to the ordinary header, so reading starts
            // over.
            file_.seek(0);
        }
        file_.skip(kHeaderSize);

        // Fewer than six bytes can't hold a record's size and function.
        while (file_.left() >= kSmallestRecord * 2 && !canvas_.isExhausted()) {
            // The size counts words and includes these first three: 5 leaves 4 bytes of arguments.
            // Raising smaller sizes to 3 keeps the subtraction below from wrapping around.
            const uint32_t size = std::max(file_.read<uint32_t>(), kSmallestRecord);
            const uint16_t function = file_.u16();
            const size_t rest = (size_t{size} - kSmallestRecord) * 2;
            if (function == kEnd) {
                break;
            }
            // If the file ends early, the record gets what there is and its missing fields read as
            // 0.
            playRecord(function, RecordReader(file_.rest(rest)));
            file_.skip(rest);
        }
        // Success depends on what was drawn, so a file that stops without kEnd can still succeed.
        return canvas_.hasDrawn();
    }

private:
    static SkPoint readPoint(RecordReader& record) {
        const float x = record.i16();
        return {x, static_cast<float>(record.i16())};
    }
    /// Most records hold what they were called with from the last argument to the first.
    static SkPoint readTurnedPoint(RecordReader& record) {
        const float y = record.i16();
        return {static_cast<float>(record.i16()), y};
    }
    // The words are bottom, right, top and left. The result isn't sorted, so its edges may be the
    // wrong way round.
    static SkRect readTurnedRect(RecordReader& record) {
        const SkPoint end = readTurnedPoint(record);
        const SkPoint start = readTurnedPoint(record);
        return {start.x, start.y, end.x, end.y};
    }
    /// A height and a width, then the corner.
    static SkRect readTurnedFrame(RecordReader& record) {
        const SkPoint size = readTurnedPoint(record);
        const SkPoint corner = readTurnedPoint(record);
        return SkRect::MakeXYWH(corner.x, corner.y, size.x, size.y);
    }
    static std::vector<SkPoint> readPoints(RecordReader& record, size_t count) {
        // A point takes four bytes, so the count is held to what the record can contain: 100
        // points with 40 bytes left become 10. This also bounds the memory that a wrong count can
        // ask for.
        std::vector<SkPoint> points(std::min(count, record.left() / 4));
        std::generate(points.begin(), points.end(), [&] { return readPoint(record); });
        return points;
    }

    void playRecord(uint16_t function, RecordReader record) {
        GdiState& state = canvas_.state();
        GdiMapping& mapping = state.mapping;
        switch (function) {
            case kSaveState:
                canvas_.save();
                break;
            case kRestoreState:
                // Read as signed, so that -1 reaches the canvas as -1 and not as 65535.
                canvas_.restore(record.i16());
                break;
            case kSetBackgroundMode:
                // 1 is the transparent mode; other values count as opaque.
                state.isOpaque = record.u16() != 1;
                break;
            case kSetRasterOperation:
                state.rasterOperation = record.u16();
                break;
            case kSetPolygonMode:
                // 2 is the winding rule; other values mean the alternating one.
                state.fillsByWinding = record.u16() == 2;
                break;
            case kSetTextAlign:
                state.textAlign = record.u16();
                break;
            case kSetBackgroundColor:
                state.backgroundColor = GdiColor(record.u32());
                break;
            case kSetTextColor:
                state.textColor = GdiColor(record.u32());
                break;
            case kSetWindowOrigin:
                mapping.windowOrigin = readTurnedPoint(record);
                break;
            case kSetWindowExtent:
                // An extent of 0 is stored as it is; GdiMapping::scale() then uses a factor of 1
                // for that axis.
                mapping.windowExtent = readTurnedPoint(record);
                break;
            case kOffsetWindowOrigin: {
                const SkPoint offset = readTurnedPoint(record);
                mapping.windowOrigin.x += offset.x;
                mapping.windowOrigin.y += offset.y;
                break;
            }
            case kScaleWindowExtent:
                scaleWindow(record);
                break;
            case kSelectClipRegion:
                // Regions aren't kept, so what one leaves out shows.
                canvas_.resetClip();
                break;
            case kExcludeClipRect:
                canvas_.clipRect(readTurnedRect(record), SkRegion::kDifference_Op);
                break;
            case kIntersectClipRect:
                canvas_.clipRect(readTurnedRect(record), SkRegion::kIntersect_Op);
                break;
            case kSelectObject:
                // An index beyond the objects made so far is ignored, and the current selection
                // stays.
                if (const size_t index = record.u16(); index < objects_.size()) {
                    canvas_.select(objects_[index]);
                }
                break;
            case kDeleteObject:
                if (const size_t index = record.u16(); index < objects_.size()) {
                    // The place is emptied but not removed, as that would renumber the objects
                    // after it. Deleting it twice does no harm, since the set holds an index once.
                    objects_[index] = GdiObject();
                    freePlaces_.insert(index);
                }
                break;
            default:
                // create() returns false for functions that make no object, and only those go on
                // to draw().
                if (!create(function, record)) {
                    draw(function, record);
                }
        }
    }

    void scaleWindow(RecordReader& record) {
        SkPoint& extent = canvas_.state().mapping.windowExtent;
        // Both y values come before those of x, and each divisor before its factor. An extent of
        // 100 with the words 2, 3 becomes 150; a divisor of 0 leaves it alone.
        for (float* side : {&extent.y, &extent.x}) {
            const float divisor = record.i16();
            const float factor = record.i16();
            *side *= divisor == 0 ? 1 : factor / divisor;
        }
    }

    /// Every object takes the first free place, also those that nothing is drawn with.
    bool create(uint16_t function, RecordReader& record) {
        GdiObject object;
        switch (function) {
            case kCreatePen: {
                // The initialisers run in the order written, so the style is read before the
                // width. The width is stored as a point, whose second half is skipped next.
                GdiPen pen{.style = record.u16(), .width = static_cast<float>(record.i16())};
                record.skip(2);
                pen.color = GdiColor(record.u32());
                object = pen;
                break;
            }
            case kCreateBrush: {
                GdiBrush brush{.style = record.u16(), .color = GdiColor(record.u32())};
                brush.hatch = record.u16();
                object = brush;
                break;
            }
            case kCreateFont:
                object = readFont(record);
                break;
            case kCreateDibPatternBrush:
                record.skip(4);
                object = GdiBrush{.style = GdiBrush::kDibPattern,
                                  .pattern = Dib::FromPacked(record.rest())};
                break;
            // These leave the object empty, but it still takes a number. Without that, later
            // records would select the wrong objects.
            case kCreatePatternBrush:
            case kCreatePalette:
            case kCreateRegion:
                break;
            default:
                return false;
        }
        // Records name objects by 16-bit indexes, so a place beyond these couldn't be reached.
        // When they are used up, a new object is dropped, though its record counts as handled.
        constexpr size_t kMostObjects = 0x10000;
        if (!freePlaces_.empty()) {
            // The set is sorted, so its first entry is the lowest free place. After places 2 and 1
            // of four are deleted, the next objects get 1, then 2, then 4.
            objects_[freePlaces_.extract(freePlaces_.begin()).value()] = std::move(object);
        } else if (objects_.size() < kMostObjects) {
            objects_.push_back(std::move(object));
        }
        return true;
    }

    // The fields skipped are ones that GdiFont has no place for, but they must be passed over for
    // the later ones to be read correctly.
    static GdiFont readFont(RecordReader& record) {
        GdiFont font{.height = static_cast<float>(record.i16())};
        record.skip(2);
        font.escapement = record.i16();
        record.skip(2);
        font.weight = record.i16();
        font.italic = record.u8() != 0;
        font.underline = record.u8() != 0;
        font.strikeOut = record.u8() != 0;
        font.charset = record.u8();
        record.skip(4);
        constexpr size_t kLongestName = 32;
        // The charset has to be read before this, since it decides how the name is decoded. The
        // font has no name yet, so even with the charset of symbols no table applies and the name
        // stays in plain letters.
        font.name = GdiToName(GdiDecodeBytes(record.rest(kLongestName), font));
        return font;
    }

    void draw(uint16_t function, RecordReader& record) {
        switch (function) {
            case kMoveTo:
                canvas_.moveTo(readTurnedPoint(record));
                break;
            case kLineTo: {
                // The record holds just the end; the line starts at the position kept in the
                // state.
                const SkPoint line[] = {canvas_.state().position, readTurnedPoint(record)};
                canvas_.drawFrom(GdiPolygon(line, false));
                break;
            }
            case kPolygon:
            case kPolyline: {
                const size_t count = record.u16();
                // Only the polygon is closed and treated as an area; a polyline stays open.
                canvas_.drawFigure(GdiPolygon(readPoints(record, count), function == kPolygon),
                                   function == kPolygon);
                break;
            }
            case kPolyPolygon:
                drawPolygons(record);
                break;
            case kRectangle:
            case kEllipse:
            case kRoundRect:
                drawBox(function, record);
                break;
            case kArc:
            case kPie:
            case kChord: {
                GdiArc arc;
                // The ends come before the frame, the last one first. isClockwise keeps its
                // default, so these arcs run counterclockwise.
                arc.end = readTurnedPoint(record);
                arc.start = readTurnedPoint(record);
                arc.frame = readTurnedRect(record);
                canvas_.drawFigure(GdiPathOf(arc, function == kArc   ? GdiArcKind::arc
                                                  : function == kPie ? GdiArcKind::pie
                                                                     : GdiArcKind::chord),
                                   function != kArc);
                break;
            }
            case kSetPixel: {
                // The colour comes before the point. The pixel is drawn as a square one unit wide,
                // so its size on the target follows the mapping.
                const SkColor color = GdiColor(record.u32());
                const SkPoint at = readTurnedPoint(record);
                canvas_.fillRect({at.x, at.y, at.x + 1, at.y + 1}, {.color = color});
                break;
            }
            case kTextOut:
            case kExtTextOut:
                drawText(function, record);
                break;
            default:
                drawPicture(function, record);
        }
    }

    void drawPolygons(RecordReader& record) {
        // The counts of the polygons come together, ahead of the points of the first one, so they
        // must be read in full before any point is.
        std::vector<size_t> counts(std::min<size_t>(record.u16(), record.left() / 2));
        std::generate(counts.begin(), counts.end(), [&] { return record.u16(); });
        // The polygons share one path and are drawn in one go, which lets one of them cut a hole
        // in another.
        SkPath path;
        for (const size_t count : counts) {
            path.addPath(GdiPolygon(readPoints(record, count), true));
        }
        canvas_.drawFigure(path, true);
    }

    void drawBox(uint16_t function, RecordReader& record) {
        // Only the rounded rectangle has this pair, ahead of its frame. It is the full width and
        // height of the corner's ellipse, so 20 by 10 gives radii of 10 and 5 below.
        const SkPoint corner = function == kRoundRect ? readTurnedPoint(record) : SkPoint();
        const SkRect frame = readTurnedRect(record).sorted();
        SkPath path;
        if (function == kEllipse) {
            path.addOval(frame);
        } else if (function == kRoundRect) {
            path.addRoundRect(frame, corner.x / 2, corner.y / 2);
        } else {
            path.addRect(frame);
        }
        canvas_.drawFigure(path, true);
    }

    // The two records differ in order. kExtTextOut has the point, length, options, perhaps a
    // frame, the text and its advances; kTextOut has the length, the text and then the point.
    void drawText(uint16_t function, RecordReader& record) {
        GdiCanvas::Text text;
        size_t length = 0;
        if (function == kExtTextOut) {
            text.at = readTurnedPoint(record);
            length = record.u16();
            text.options = record.u16();
            // The frame is stored only with one of these options. Reading it without them would
            // swallow the first eight bytes of the text. Its corners are in plain order, x before
            // y.
            if (text.options & (GdiCanvas::Text::kOpaque | GdiCanvas::Text::kClipped)) {
                const SkPoint start = readPoint(record);
                const SkPoint end = readPoint(record);
                text.frame = {start.x, start.y, end.x, end.y};
            }
        } else {
            length = record.u16();
        }
        // Decoding depends on the font selected at this moment. rest() doesn't move the reader, so
        // the text is skipped separately.
        text.letters = GdiDecodeBytes(record.rest(length), canvas_.state().font);
        // Text is padded to whole words: 5 bytes take up 6. Without the extra one, what follows
        // would be read a byte too early.
        record.skip(length + length % 2);
        if (function == kExtTextOut) {
            // There is one advance for each byte of text, not for each letter. A record may leave
            // them out, and then the list is empty.
            text.advances.resize(std::min(length, record.left() / 2));
            std::generate(text.advances.begin(), text.advances.end(), [&] { return record.i16(); });
        } else {
            text.at = readTurnedPoint(record);
        }
        canvas_.drawText(text);
    }

    void drawPicture(uint16_t function, RecordReader& record) {
        const bool isStretched =
            function == kStretchBlit || function == kDibStretchBlit || function == kStretchDib;
        const bool isPart =
            function == kBlit || function == kDibBlit || function == kSetDibToDevice;
        // Functions that no other method knows end up here and are ignored.
        if (!isStretched && !isPart && function != kPatternBlit) {
            return;
        }
        GdiCanvas::Picture picture;
        if (function == kSetDibToDevice) {
            // This record has no raster operation, so the picture keeps its default one. Three
            // words come before its source.
            record.skip(6);
        } else {
            picture.operation = GdiCanvas::OperationOf(record.u32());
            record.skip(function == kStretchDib ? 2 : 0);
        }
        // Stretched pictures give a source with a size of its own, while the others give at most a
        // corner and take their size from the target.
        const SkRect stretched = isStretched ? readTurnedFrame(record) : SkRect();
        const SkPoint start = isPart ? readTurnedPoint(record) : SkPoint();
        // Records without a bitmap have a word that says nothing.
        constexpr size_t kFrameSize = 8;
        // What is left tells the layout: 8 bytes are the target alone, 10 are the empty word and
        // the target, and more means that a bitmap follows the target. This must be measured
        // before anything else is read.
        const bool hasBitmap = record.left() > kFrameSize + 2;
        record.skip(record.left() == kFrameSize + 2 ? 2 : 0);
        picture.target = readTurnedFrame(record);
        // Without a bitmap these two go on, since such an operation can work with the brush and
        // the target alone.
        if (hasBitmap && (function == kBlit || function == kStretchBlit)) {
            // Its pixels are those of a device that nobody has any more.
            return;
        }
        picture.dib = Dib::FromPacked(record.rest());
        picture.source = isStretched ? stretched
                                     : SkRect::MakeXYWH(start.x, start.y, picture.target.width(),
                                                        picture.target.height());
        // These two go through the bitmap to have their source measured from the top, so `dib`
        // must be set before this.
        if (function == kStretchDib || function == kSetDibToDevice) {
            picture.source = picture.dib.fromTop(picture.source);
        }
        canvas_.drawPicture(picture);
    }

    RecordReader file_;
    GdiCanvas canvas_;
    SkPoint size_;
    std::vector<GdiObject> objects_;
    std::set<size_t> freePlaces_;
};

}  // namespace

bool PlayWmf(std::span<const uint8_t> file, const SkBitmap& target) {
    // The player lives for this one call, so no objects or state pass from one metafile to the
    // next.
    return WmfPlayer(file, target).play();
}
