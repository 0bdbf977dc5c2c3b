/*
 * Splits a block of EMF+ records into single ones and plays each on a GdiCanvas. A record passes
 * along a chain of handlers, for state, transforms, clips, figures, pictures and text, until one
 * of them takes its type. Object records fill a numbered table, and later records name their pens,
 * brushes, fonts, paths and bitmaps by those numbers, so an object has to come before its use.
 * Transforms, the clip and the selected tools live in the canvas, while the table, half-collected
 * pieces and the numbers of open saves stay here from one call of play to the next.
 */
#include "platform/standin/metafile/EmfPlusPlayer.h"

#include <algorithm>
#include <array>

#include "platform/standin/metafile/GdiFigures.h"
#include "platform/standin/metafile/GdiText.h"

namespace {

// Types that aren't listed pass through all the handlers and draw nothing.
enum Type : uint32_t {
    kHeader = 0x4001,
    kObject = 0x4008,
    kClear = 0x4009,
    kFillRects = 0x400A,
    kDrawRects = 0x400B,
    kFillPolygon = 0x400C,
    kDrawLines = 0x400D,
    kFillEllipse = 0x400E,
    kDrawEllipse = 0x400F,
    kFillPie = 0x4010,
    kDrawPie = 0x4011,
    kDrawArc = 0x4012,
    kFillRegion = 0x4013,
    kFillPath = 0x4014,
    kDrawPath = 0x4015,
    kDrawBeziers = 0x4019,
    kDrawImage = 0x401A,
    kDrawImagePoints = 0x401B,
    kDrawString = 0x401C,
    kSave = 0x4025,
    kRestore = 0x4026,
    kBeginPlainContainer = 0x4028,
    kEndContainer = 0x4029,
    kSetWorldTransform = 0x402A,
    kResetWorldTransform = 0x402B,
    kMultiplyWorldTransform = 0x402C,
    kTranslateWorldTransform = 0x402D,
    kScaleWorldTransform = 0x402E,
    kRotateWorldTransform = 0x402F,
    kSetPageTransform = 0x4030,
    kResetClip = 0x4031,
    kSetClipRect = 0x4032,
    kSetClipPath = 0x4033,
    kSetClipRegion = 0x4034,
    kDrawDriverString = 0x4036,
};

/// The low byte of a record's flags numbers an object.
enum Flags : uint32_t {
    // The same bit can mean different things: 0x2000 and 0x8000 each have two names here, and the
    // type of the record decides which one counts.
    kNumberMask = 0xFF,
    kIsStepped = 0x800,
    kIsLast = 0x2000,  // a transform that comes after the others
    kIsClosed = 0x2000,
    kIsShort = 0x4000,
    kIsColor = 0x8000,  // instead of the number of a brush
    kIsPiece = 0x8000,
};

SkPath ovalOf(const SkRect& frame) {
    SkPath path;
    path.addOval(frame);
    return path;
}

}  // namespace

EmfPlusPlayer::EmfPlusPlayer(const SkBitmap& target, const SkMatrix& toTarget)
    : canvas_(target), toTarget_(toTarget) {
    // The player also keeps this matrix for itself, because page transforms overwrite the one in
    // the state and each of them starts again from the first.
    canvas_.state().mapping.toTarget = toTarget;
    // Without an opaque background the gaps of hatched brushes stay transparent.
    canvas_.state().isOpaque = false;
}

// A record begins with 12 bytes: type and flags of two bytes each, then its whole size and the
// size of its data, of four bytes each. With a size of 28 and a data size of 10, the handlers get
// 10 bytes and the reader moves on by 16. The loop also ends when the canvas has used up its work.
void EmfPlusPlayer::play(std::span<const uint8_t> records) {
    constexpr size_t kStartSize = 12;
    RecordReader reader(records);
    while (reader.left() >= kStartSize && !canvas_.isExhausted()) {
        const uint32_t type = reader.u16();
        const uint32_t flags = reader.u16();
        const size_t size = reader.u32();
        const size_t dataSize = reader.u32();
        // A smaller size would wrap around in the subtractions below.
        if (size < kStartSize) {
            return;
        }
        // The smaller of the two sizes counts, so that a handler can't read on into the next
        // record.
        Record record{type, flags,
                      RecordReader(reader.rest(std::min(dataSize, size - kStartSize)))};
        reader.skip(size - kStartSize);
        playRecord(record);
    }
}

// Nothing is drawn until a header comes whose lowest flag bit is clear, and a later header decides
// anew. The handlers before drawText return true when the type is theirs, even if the record held
// nothing usable, and that ends the chain.
void EmfPlusPlayer::playRecord(Record& record) {
    constexpr uint32_t kHasOrdinaryRecords = 1;
    if (record.type == kHeader) {
        isActive_ = (record.flags & kHasOrdinaryRecords) == 0;
    } else if (isActive_ && !setState(record) && !changeTransform(record) && !changeClip(record) &&
               !drawFigure(record) && !drawPicture(record)) {
        drawText(record);
    }
}

bool EmfPlusPlayer::setState(Record& record) {
    switch (record.type) {
        case kObject:
            keepObject(record);
            return true;
        case kSave:
        case kBeginPlainContainer:
            save(record.data.u32());
            return true;
        case kRestore:
        case kEndContainer:
            restore(record.data.u32());
            return true;
        default:
            return false;
    }
}

// Flags of 0x0305 mean kind 3 under number 5. An object that arrives whole replaces what its
// number held and throws away any pieces collected so far.
void EmfPlusPlayer::keepObject(Record& record) {
    constexpr uint32_t kKindMask = 0x7F;
    const uint32_t kind = record.flags >> 8 & kKindMask;
    const uint32_t number = record.flags & kNumberMask;
    if ((record.flags & kIsPiece) == 0) {
        objects_[number] = EmfPlusReadObject(kind, record.data.rest());
        pieces_.clear();
        return;
    }
    // Each piece begins with the size of the whole object. For a size of 100, a piece of 60 bytes
    // waits, and another of 40 completes the object, which is stored with the kind and number of
    // that last record.
    const size_t size = record.data.u32();
    const std::span<const uint8_t> piece = record.data.rest();
    pieces_.insert(pieces_.end(), piece.begin(), piece.end());
    if (pieces_.size() >= size) {
        objects_[number] = EmfPlusReadObject(kind, pieces_);
        pieces_.clear();
    }
}

// Null both for a number that was never filled and for one that holds another kind of object, so
// callers need just one check. The pointer is good until an object record reuses the number.
template <typename Object>
const Object* EmfPlusPlayer::find(uint32_t number) const {
    const auto object = objects_.find(number & kNumberMask);
    return object != objects_.end() ? std::get_if<Object>(&object->second) : nullptr;
}

void EmfPlusPlayer::save(uint32_t number) {
    // The canvas has the same limit for its own stack. The two must stay equal, since restore
    // takes a position in one stack for the position in the other.
    constexpr size_t kMostSaves = 1000;
    if (saved_.size() < kMostSaves) {
        saved_.push_back(number);
        canvas_.save();
    }
}

// Looks for the latest save with this number and drops it with all that came after it. With saves
// 5, 7 and 9, restoring 7 leaves only 5; the canvas then gets index 2, which counts from 1 at the
// bottom and is the entry made for 7. A number that isn't open changes nothing.
void EmfPlusPlayer::restore(uint32_t number) {
    const auto found = std::find(saved_.rbegin(), saved_.rend(), number);
    if (found != saved_.rend()) {
        // A reverse iterator's base lies one past its element, so the step back makes the found
        // save go as well.
        saved_.erase(std::prev(found.base()), saved_.end());
        canvas_.restore(static_cast<int32_t>(saved_.size()) + 1);
    }
}

// Concatenating behind applies the matrix after the present world transform, in front applies it
// before. For a translation by 10 in a world scaled by 2, the shift comes out as 10 or as 20.
void EmfPlusPlayer::transform(const SkMatrix& matrix, bool isLast) {
    SkMatrix& world = canvas_.state().mapping.world;
    if (isLast) {
        world.postConcat(matrix);
    } else {
        world.preConcat(matrix);
    }
}

bool EmfPlusPlayer::changeTransform(Record& record) {
    GdiMapping& mapping = canvas_.state().mapping;
    const bool isLast = (record.flags & kIsLast) != 0;
    switch (record.type) {
        case kSetWorldTransform:
            mapping.world = GdiReadMatrix(record.data);
            return true;
        case kResetWorldTransform:
            mapping.world = SkMatrix();
            return true;
        case kMultiplyWorldTransform:
            transform(GdiReadMatrix(record.data), isLast);
            return true;
        case kTranslateWorldTransform:
        case kScaleWorldTransform: {
            // Reading on separate lines fixes the order, x before y, which the arguments of one
            // call wouldn't.
            const float x = record.data.f32();
            const float y = record.data.f32();
            transform(record.type == kScaleWorldTransform ? SkMatrix::Scale(x, y)
                                                          : SkMatrix::Translate(x, y),
                      isLast);
            return true;
        }
        case kRotateWorldTransform: {
            SkMatrix rotation;
            rotation.setRotate(record.data.f32());
            transform(rotation, isLast);
            return true;
        }
        case kSetPageTransform: {
            const float scale =
                record.data.f32() * EmfPlusPixelsPerUnit(record.flags & kNumberMask);
            // Starts from the kept matrix, so that a second page transform replaces the first
            // instead of multiplying with it. The world transform isn't touched.
            mapping.toTarget = toTarget_;
            mapping.toTarget.preConcat(SkMatrix::Scale(scale, scale));
            return true;
        }
        default:
            return false;
    }
}

// Bits 8 to 11 of the flags choose the operation: 0x0100 intersects, and numbers past the table
// replace. The path is recorded instead of drawn, which maps it to pixels, and clipToPath ends the
// recording, so that figures afterwards are drawn again.
void EmfPlusPlayer::clip(const SkPath& path, uint32_t flags) {
    constexpr std::array kOperations{SkRegion::kReplace_Op, SkRegion::kIntersect_Op,
                                     SkRegion::kUnion_Op, SkRegion::kXOR_Op,
                                     SkRegion::kDifference_Op};
    const uint32_t operation = flags >> 8 & 0xF;
    canvas_.beginPath();
    canvas_.drawFigure(path, false);
    canvas_.clipToPath(operation < kOperations.size() ? kOperations[operation]
                                                      : SkRegion::kReplace_Op);
}

bool EmfPlusPlayer::changeClip(Record& record) {
    switch (record.type) {
        case kResetClip:
            canvas_.resetClip();
            return true;
        case kSetClipRect: {
            SkPath path;
            path.addRect(readFrame(record));
            clip(path, record.flags);
            return true;
        }
        case kSetClipPath:
            if (const auto* path = find<SkPath>(record.flags)) {
                clip(*path, record.flags);
            }
            return true;
        case kSetClipRegion:
            if (const auto* region = find<EmfPlusRegion>(record.flags)) {
                // A region without a path covers everything, so it opens the clip to the whole
                // target.
                if (region->path) {
                    clip(*region->path, record.flags);
                } else {
                    canvas_.resetClip();
                }
            }
            return true;
        default:
            return false;
    }
}

// With the colour flag the value is itself the colour. Otherwise it is a number in the table, and
// if no brush is there the result has the style that paints nothing.
GdiBrush EmfPlusPlayer::findBrush(uint32_t brush, uint32_t flags) const {
    if ((flags & kIsColor) != 0) {
        return {.color = brush};
    }
    const auto* found = find<GdiBrush>(brush);
    return found ? *found : GdiBrush{.style = GdiBrush::kNone};
}

void EmfPlusPlayer::fill(const SkPath& path, uint32_t brush, uint32_t flags) {
    canvas_.fillWith(findBrush(brush, flags), path);
}

// The pen stays selected in the canvas afterwards. Without a pen under that number nothing is
// drawn.
void EmfPlusPlayer::stroke(const SkPath& path, uint32_t pen) {
    if (const auto* found = find<GdiPen>(pen)) {
        canvas_.select(*found);
        canvas_.drawFigure(path, false);
    }
}

// The second point holds width and height, not a corner: (10, 20) and (30, 40) reach to (40, 60).
// Clip rectangles are read as floats whatever the flag says. Data that is too short gives an empty
// rectangle.
SkRect EmfPlusPlayer::readFrame(Record& record) const {
    const bool isShort = (record.flags & kIsShort) != 0 && record.type != kSetClipRect;
    const std::vector<SkPoint> corner =
        EmfPlusReadPoints(record.data, 2, isShort ? EmfPlusPoints::shorts : EmfPlusPoints::floats);
    return corner.size() < 2 ? SkRect()
                             : SkRect::MakeXYWH(corner[0].x, corner[0].y, corner[1].x, corner[1].y);
}

// Steps win if both the stepped and the short flag are set.
std::vector<SkPoint> EmfPlusPlayer::readPoints(Record& record) const {
    const size_t count = record.data.u32();
    return EmfPlusReadPoints(record.data, count,
                             (record.flags & kIsStepped) != 0 ? EmfPlusPoints::steps
                             : (record.flags & kIsShort) != 0 ? EmfPlusPoints::shorts
                                                              : EmfPlusPoints::floats);
}

// The angles stand before the frame in the data, so they are read first.
SkPath EmfPlusPlayer::readArc(Record& record, bool isPie) const {
    const float start = record.data.f32();
    const float sweep = record.data.f32();
    const SkRect frame = readFrame(record);
    SkPath path;
    if (isPie) {
        path.moveTo((frame.left + frame.right) / 2, (frame.top + frame.bottom) / 2);
    }
    // For a pie the arc continues from the centre, which adds the first radius, and closing adds
    // the second. A plain arc starts a contour of its own.
    path.arcTo(frame, start, sweep, !isPie);
    if (isPie) {
        path.close();
    }
    return path;
}

// In the fill records for shapes the brush comes first in the data, while outlines name their pen
// in the flags. Records that draw a stored path need the flags for the path, so their pen or brush
// is in the data.
bool EmfPlusPlayer::drawFigure(Record& record) {
    const uint32_t flags = record.flags;
    switch (record.type) {
        case kClear:
            canvas_.clear(record.data.u32());
            return true;
        case kFillRects:
        case kDrawRects: {
            const uint32_t brush = record.type == kFillRects ? record.data.u32() : 0;
            const size_t count = record.data.u32();
            SkPath path;
            // The count comes from the record and may be far too large, so the end of the data
            // stops the loop too. All rectangles share a path and are paid for as one figure.
            for (size_t i = 0; i < count && record.data.left() > 0; ++i) {
                path.addRect(readFrame(record));
            }
            record.type == kFillRects ? fill(path, brush, flags) : stroke(path, flags);
            return true;
        }
        case kFillPolygon: {
            // Read on its own line, since the order in which a call's arguments are evaluated
            // isn't fixed and the points follow the brush.
            const uint32_t brush = record.data.u32();
            fill(GdiPolygon(readPoints(record), true), brush, flags);
            return true;
        }
        case kDrawLines:
            stroke(GdiPolygon(readPoints(record), (flags & kIsClosed) != 0), flags);
            return true;
        case kDrawBeziers:
            stroke(GdiCurves(readPoints(record)), flags);
            return true;
        case kFillEllipse: {
            const uint32_t brush = record.data.u32();
            fill(ovalOf(readFrame(record)), brush, flags);
            return true;
        }
        case kDrawEllipse:
            stroke(ovalOf(readFrame(record)), flags);
            return true;
        case kFillPie: {
            const uint32_t brush = record.data.u32();
            fill(readArc(record, true), brush, flags);
            return true;
        }
        case kDrawPie:
        case kDrawArc:
            stroke(readArc(record, record.type == kDrawPie), flags);
            return true;
        case kFillRegion:
            if (const auto* region = find<EmfPlusRegion>(flags); region && region->path) {
                fill(*region->path, record.data.u32(), flags);
            }
            return true;
        case kFillPath:
            if (const auto* path = find<SkPath>(flags)) {
                fill(*path, record.data.u32(), flags);
            }
            return true;
        case kDrawPath:
            if (const auto* path = find<SkPath>(flags)) {
                stroke(*path, record.data.u32());
            }
            return true;
        default:
            return false;
    }
}

bool EmfPlusPlayer::drawPicture(Record& record) {
    if (record.type != kDrawImage && record.type != kDrawImagePoints) {
        return false;
    }
    record.data.skip(8);
    // The part of the bitmap to show, as position and size.
    const std::vector<SkPoint> part = EmfPlusReadPoints(record.data, 2, EmfPlusPoints::floats);
    // The corners at the upper left, the upper right and the lower left.
    std::vector<SkPoint> corners;
    if (record.type == kDrawImagePoints) {
        corners = readPoints(record);
    } else {
        // A frame at (10, 20) of 30 by 40 gives (10, 20), (40, 20) and (10, 60). Three corners are
        // enough for a parallelogram, so both record types end in the same call.
        const SkRect frame = readFrame(record);
        corners = {{frame.left, frame.top}, {frame.right, frame.top}, {frame.left, frame.bottom}};
    }
    const auto* bitmap = find<SkBitmap>(record.flags);
    if (bitmap && part.size() == 2 && corners.size() == 3) {
        canvas_.drawBitmap(*bitmap, SkRect::MakeXYWH(part[0].x, part[0].y, part[1].x, part[1].y),
                           {corners[0], corners[1], corners[2]});
    }
    return true;
}

// The flags number the font, and the brush gives only its colour. The remaining fields are read in
// the order in which they are stored.
void EmfPlusPlayer::drawText(Record& record) {
    const auto* font = find<GdiFont>(record.flags);
    if (!font || (record.type != kDrawString && record.type != kDrawDriverString)) {
        return;
    }
    canvas_.select(*font);
    canvas_.state().textColor = findBrush(record.data.u32(), record.flags).color;
    if (record.type == kDrawDriverString) {
        drawPlacedText(record);
        return;
    }
    const auto* format = find<EmfPlusTextFormat>(record.data.u32());
    const EmfPlusTextFormat place = format ? *format : EmfPlusTextFormat();
    const size_t length = record.data.u32();
    const std::vector<SkPoint> corner = EmfPlusReadPoints(record.data, 2, EmfPlusPoints::floats);
    if (corner.size() < 2) {
        return;
    }
    // Text keeps a sixth of its size from the sides of its frame.
    const float gap = -font->height / 6;
    const SkPoint size = corner[1];
    constexpr std::array<uint32_t, 3> kAligns{0, GdiState::kCenter, GdiState::kRight};
    // The sums count on a negative font height. With a height of -12 and a frame of 100 by 40 the
    // gap is 2, the places across are 2, 50 and 98, and those down are 0, 14 and 28.
    const std::array across{gap, size.x / 2, size.x - gap};
    const std::array down{0.f, (size.y + font->height) / 2, size.y + font->height};
    // An alignment past the last one counts as far, which keeps the index inside the arrays.
    const size_t column = std::min<size_t>(place.across, across.size() - 1);
    const size_t row = std::min<size_t>(place.down, down.size() - 1);
    canvas_.state().textAlign = kAligns[column];
    GdiCanvas::Text text;
    text.letters = GdiDecodeWords(record.data.rest(length * 2), *font);
    text.at = {corner[0].x + across[column], corner[0].y + down[row]};
    canvas_.drawText(text);
}

/// Each letter stands at a place of its own, or all of them follow the first.
void EmfPlusPlayer::drawPlacedText(Record& record) {
    enum Options : uint32_t { kCharacters = 1, kFollowing = 4 };
    const uint32_t options = record.data.u32();
    const bool hasMatrix = record.data.u32() != 0;
    const size_t count = record.data.u32();
    // The words take two bytes per unit, and the places start right behind them.
    const std::span<const uint8_t> words = record.data.rest(count * 2);
    record.data.skip(words.size());
    const bool isFollowing = (options & kFollowing) != 0;
    const std::vector<SkPoint> places =
        EmfPlusReadPoints(record.data, isFollowing ? 1 : count, EmfPlusPoints::floats);
    // Without this option the words aren't characters, so there is nothing to decode.
    if ((options & kCharacters) == 0 || places.empty()) {
        return;
    }
    // The record's own matrix holds for this text alone, so the world transform is put back at the
    // end.
    const SkMatrix world = canvas_.state().mapping.world;
    if (hasMatrix) {
        transform(GdiReadMatrix(record.data), false);
    }
    canvas_.state().textAlign = GdiState::kBaseline;
    size_t unit = 0;
    GdiCanvas::Text text;
    // Places are counted in units, not in letters: after a letter of two units the next one stands
    // at places[2]. Following letters are collected and drawn in one go after the loop.
    for (const GdiLetter& letter : GdiDecodeWords(words, canvas_.state().font)) {
        text.letters.push_back(letter);
        if (!isFollowing && unit < places.size()) {
            text.at = places[unit];
            canvas_.drawText(text);
            text.letters.clear();
        }
        unit += letter.units;
    }
    if (isFollowing) {
        text.at = places.front();
        canvas_.drawText(text);
    }
    canvas_.state().mapping.world = world;
}
