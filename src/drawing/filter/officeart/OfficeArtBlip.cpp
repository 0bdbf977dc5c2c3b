/*
 * Turns picture records of binary drawings into images that are files of their own, and such
 * images back into records. One table ties together the format of a file, its type in the store
 * and the type of its record. On the way in, metafiles are inflated, and bitmaps and plain
 * metafiles get the file header that records lack before MakeImage looks at the signature. On the
 * way out, Write takes those headers off again. Patterns travel as small bitmaps with a tag in
 * front.
 */
#include "drawing/filter/officeart/OfficeArtBlip.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "base/Saturate.h"
#include "base/io/Deflate.h"
#include "common/graphics/Bitmap.h"
#include "common/renderer/PatternImageManager.h"

namespace qro_drawing_filter {

using qro_base::ByteReader;
using qro_base::ByteWriter;
using qro_common::PatternImageValue;
using qro_drawing::Image;
using FileFormat = qro_graphics::ImageFormat;
using Record = OfficeArtRecord;

namespace {

using Bytes = std::span<const uint8_t>;

struct Kind {
    FileFormat::IFORMAT format;
    OfficeArtBlip::Type type;
    Record::Type record;
    // That tells of one digest. The next higher one tells of two.
    uint16_t instance;
};
// Searches take the first match. Both JPEG rows share format and type, so new pictures use the
// first one, and the CMYK row serves for recognising records. PICT has no format, which is why
// GetType turns NONE away before it searches. UNKNOWN in the TIFF row makes GetType refuse files
// that Read does take.
constexpr Kind KINDS[] = {
    {FileFormat::EMF, OfficeArtBlip::EMF, Record::BLIP_EMF, 0x3D4},
    {FileFormat::WMF, OfficeArtBlip::WMF, Record::BLIP_WMF, 0x216},
    {FileFormat::NONE, OfficeArtBlip::PICT, Record::BLIP_PICT, 0x542},
    {FileFormat::JPEG, OfficeArtBlip::JPEG, Record::BLIP_JPEG, 0x46A},
    {FileFormat::PNG, OfficeArtBlip::PNG, Record::BLIP_PNG, 0x6E0},
    {FileFormat::BMP, OfficeArtBlip::DIB, Record::BLIP_DIB, 0x7A8},
    {FileFormat::TIFF, OfficeArtBlip::UNKNOWN, Record::BLIP_TIFF, 0x6E4},
    {FileFormat::JPEG, OfficeArtBlip::JPEG, Record::BLIP_JPEG_CMYK, 0x6E2},
};

constexpr size_t DIGEST_SIZE = sizeof(Image::Digest);
// Lies beyond the tags of patterns, which end at 0xF3, so reading it back gives no pattern.
constexpr uint8_t NO_TAG = 0xFF;
constexpr int EMU_PER_INCH = 914400;

Bytes GetBytes(const Image& image) {
    return {reinterpret_cast<const uint8_t*>(image.GetData()), image.GetSize()};
}

// Null for bytes that no reader of pictures knows.
std::unique_ptr<Image> MakeImage(Bytes header, Bytes data) {
    // Header and data are copied into one new block, so both may be temporaries of the caller. The
    // block is released to the image once the signature is known; before that, an early return
    // frees it.
    const size_t size = header.size() + data.size();
    auto bytes = std::make_unique<char[]>(size);
    std::ranges::copy(data, std::ranges::copy(header, bytes.get()).out);
    const FileFormat::IFORMAT format = FileFormat::GetSignature(bytes.get(), size);
    if (format == FileFormat::NONE)
        return nullptr;
    return std::make_unique<Image>(bytes.release(), size, format, nullptr);
}

// The tags of pattern bitmaps count the patterns of a palette by rows, the model by columns.
constexpr int FIRST_PATTERN_TAG = 0xC4;
constexpr int PALETTE_COLUMNS = 8;
constexpr int PALETTE_ROWS = 6;

PatternImageValue::STYLE GetPattern(uint8_t tag) {
    // Tag 0xCD is place 9, the second row and second column of eight. Counted down columns of six
    // that is 1 * 6 + 1 = 7, and styles start at 1, so it is style 8.
    const int place = tag - FIRST_PATTERN_TAG;
    if (place < 0 || place >= PALETTE_COLUMNS * PALETTE_ROWS)
        return PatternImageValue::NONE;
    return static_cast<PatternImageValue::STYLE>(1 + place % PALETTE_COLUMNS * PALETTE_ROWS +
                                                 place / PALETTE_COLUMNS);
}

uint8_t GetTag(PatternImageValue::STYLE pattern) {
    if (pattern == PatternImageValue::NONE)
        return NO_TAG;
    // Undoes GetPattern: style 8 is place 7, column 1 and row 1, which gives 1 * 8 + 1 = 9 and so
    // tag 0xCD. Styles from 1 to 48 survive the way there and back.
    const int place = pattern - 1;
    return static_cast<uint8_t>(FIRST_PATTERN_TAG + place % PALETTE_ROWS * PALETTE_COLUMNS +
                                place / PALETTE_ROWS);
}

// Files of bitmaps begin with a header that drawings leave out.
constexpr size_t BITMAP_FILE_HEADER_SIZE = 14;
constexpr uint32_t BITMAP_INFO_SIZE = 40;

void WriteBitmapFileHeader(size_t size, uint32_t pixels, ByteWriter& writer) {
    writer.WriteUInt8('B');
    writer.WriteUInt8('M');
    // Both arguments leave these 14 bytes out, whereas the file counts its size and the place of
    // the pixels from its very beginning.
    writer.WriteUInt32(static_cast<uint32_t>(BITMAP_FILE_HEADER_SIZE + size));
    writer.WriteUInt32(0);
    writer.WriteUInt32(static_cast<uint32_t>(BITMAP_FILE_HEADER_SIZE) + pixels);
}

// Between the headers and the pixels lie the colours of a palette, or the masks of the channels.
uint32_t GetPixelOffset(Bytes bitmap) {
    constexpr uint32_t OLD_HEADER_SIZE = 12;
    constexpr uint16_t MOST_PALETTE_BITS = 8;
    constexpr uint32_t BIT_FIELDS = 3;
    ByteReader reader(bitmap);
    const uint32_t headerSize = reader.ReadUInt32();
    // The old header has sides of two bytes instead of four and names neither compression nor a
    // number of colours.
    const bool isOld = headerSize == OLD_HEADER_SIZE;
    reader.Skip(isOld ? 6 : 10);  // the size, and the number of planes
    const uint16_t bits = reader.ReadUInt16();
    const uint32_t compression = isOld ? 0 : reader.ReadUInt32();
    reader.Skip(12);
    uint32_t colors = isOld ? 0 : reader.ReadUInt32();
    // A count of 0 stands for the full palette. With a header of 40 bytes and 1 bit for a pixel
    // that makes 2 colours, so the pixels begin at 40 + 2 * 4 = 48, or at 62 in the file.
    if (bits <= MOST_PALETTE_BITS)
        colors = colors == 0 ? 1u << bits : std::min(colors, 1u << bits);
    // Longer headers contain the masks, so headerSize covers them already.
    const uint32_t masks = compression == BIT_FIELDS && headerSize == BITMAP_INFO_SIZE ? 12 : 0;
    return headerSize + masks + colors * (isOld ? 3 : 4);
}

// How large a metafile is: in its own units, and on paper.
struct MetafileHeader {
    struct Side {
        int32_t begin = 0;
        int32_t end = 0;
        int32_t size = 0;  // in EMU

        // Worked out in double, since the difference of two 32-bit edges may not fit into 32 bits.
        double GetExtent() const { return static_cast<double>(end) - begin; }
    };

    Side x;
    Side y;
};

// The header that gives plain metafiles a size, which drawings keep in their own way.
namespace placeable {

constexpr uint32_t KEY = 0x9AC6CDD7;
constexpr size_t SIZE = 22;

// Readers check it.
uint16_t GetChecksum(Bytes header) {
    constexpr size_t WORD_COUNT = 10;
    ByteReader reader(header);
    uint16_t sum = 0;
    for (size_t i = 0; i < WORD_COUNT; ++i)
        sum ^= reader.ReadUInt16();
    return sum;
}

// Empty when the edges span nothing or the width on paper is missing, as no resolution follows
// from that; the metafile then goes without this header. The header has one resolution for both
// directions, and the width sets it.
std::vector<uint8_t> Make(const MetafileHeader& header) {
    const double width = header.x.GetExtent();
    if (width <= 0 || header.y.GetExtent() <= 0 || header.x.size <= 0)
        return {};
    ByteWriter writer;
    writer.WriteUInt32(KEY);
    writer.WriteUInt16(0);
    for (const int32_t edge : {header.x.begin, header.y.begin, header.x.end, header.y.end})
        writer.WriteInt16(static_cast<int16_t>(std::clamp<int32_t>(edge, INT16_MIN, INT16_MAX)));
    // 1440 units on 914400 EMU, which is one inch, give 1440 units per inch.
    const double unitsPerInch = std::round(width * EMU_PER_INCH / header.x.size);
    writer.WriteUInt16(std::max<uint16_t>(qro_base::SaturateCast<uint16_t>(unitsPerInch), 1));
    writer.WriteUInt32(0);
    // Comes last, because it covers the 20 bytes written so far.
    writer.WriteUInt16(GetChecksum(writer.GetBytes()));
    return writer.TakeBytes();
}

// Takes the header off. Metafiles without one have no size of their own.
MetafileHeader Take(Bytes& data) {
    ByteReader reader(data);
    if (reader.ReadUInt32() != KEY || data.size() < SIZE)
        return {};
    reader.Skip(sizeof(uint16_t));
    MetafileHeader header;
    header.x.begin = reader.ReadInt16();
    header.y.begin = reader.ReadInt16();
    header.x.end = reader.ReadInt16();
    header.y.end = reader.ReadInt16();
    const int unitsPerInch = std::max<int>(reader.ReadUInt16(), 1);
    for (MetafileHeader::Side* side : {&header.x, &header.y})
        side->size =
            qro_base::SaturateToInt(std::abs(side->GetExtent()) * EMU_PER_INCH / unitsPerInch);
    // Moves the caller's span past the header, so that what gets deflated later starts at the
    // metafile proper.
    data = data.subspan(SIZE);
    return header;
}

}  // namespace placeable

// Skips the type and size of the first record, then takes the bounds and the frame. The frame
// gives the size on paper: 2540 units are 25.4 mm, or 914400 EMU.
MetafileHeader ReadEnhancedHeader(Bytes data) {
    constexpr int EMU_PER_UNIT = 360;  // a hundredth of a millimetre
    constexpr size_t BOUNDS = 8;
    ByteReader reader(data);
    reader.Skip(BOUNDS);
    MetafileHeader header;
    reader.Read(header.x.begin, header.y.begin, header.x.end, header.y.end);
    MetafileHeader frame;
    reader.Read(frame.x.begin, frame.y.begin, frame.x.end, frame.y.end);
    header.x.size = qro_base::SaturateToInt(frame.x.GetExtent() * EMU_PER_UNIT);
    header.y.size = qro_base::SaturateToInt(frame.y.GetExtent() * EMU_PER_UNIT);
    return header;
}

// The reader must stand behind the digests. 34 bytes of fixed fields come before the picture, in
// the order in which WriteMetafile puts them.
std::unique_ptr<Image> ReadMetafile(ByteReader reader, bool isPlain) {
    // Far more than any drawing needs.
    constexpr size_t MOST_BYTES = size_t{1} << 27;
    constexpr uint8_t DEFLATED = 0;
    reader.ReadUInt32();  // the size of the file, which it tells itself
    MetafileHeader header;
    reader.Read(header.x.begin, header.y.begin, header.x.end, header.y.end, header.x.size,
                header.y.size);
    const uint32_t size = reader.ReadUInt32();
    const bool isDeflated = reader.ReadUInt8() == DEFLATED;
    reader.ReadUInt8();  // no filter is known
    const Bytes saved = reader.ReadBytes(size);
    // Has to live as long as data, which points into it when the picture was deflated.
    const std::vector<uint8_t> inflated =
        isDeflated ? qro_base::Inflate(saved, MOST_BYTES) : std::vector<uint8_t>();
    const Bytes data = isDeflated ? Bytes(inflated) : saved;
    // A plain metafile that brings its header along keeps it and gets no second one.
    const bool lacksHeader = isPlain && ByteReader(data).ReadUInt32() != placeable::KEY;
    return MakeImage(lacksHeader ? placeable::Make(header) : std::vector<uint8_t>(), data);
}

void WriteMetafile(const Image& image, bool isPlain, ByteWriter& writer) {
    constexpr uint8_t DEFLATED = 0;
    constexpr uint8_t NO_FILTER = 0xFE;
    Bytes data = GetBytes(image);
    // Must come before deflating: Take shortens data, and the sizes and bytes written below are
    // those of the rest. An enhanced metafile keeps its header, which is merely read.
    const MetafileHeader header = isPlain ? placeable::Take(data) : ReadEnhancedHeader(data);
    const std::vector<uint8_t> deflated = qro_base::Deflate(data);
    writer.WriteUInt32(static_cast<uint32_t>(data.size()));
    writer.Write(header.x.begin, header.y.begin, header.x.end, header.y.end, header.x.size,
                 header.y.size);
    writer.WriteUInt32(static_cast<uint32_t>(deflated.size()));
    writer.WriteUInt8(DEFLATED);
    writer.WriteUInt8(NO_FILTER);
    writer.WriteBytes(deflated);
}

}  // namespace

// Worth asking before Read, whose default branch treats a type that it doesn't name as a file
// behind a tag.
bool OfficeArtBlip::IsBlip(uint16_t recordType) {
    return std::ranges::find(KINDS, recordType, &Kind::record) != std::end(KINDS);
}

OfficeArtBlip OfficeArtBlip::Read(const Record& record) {
    ByteReader reader(record.data);
    // The instances in the table are even, so the lowest bit tells: 0x46A has one digest, 0x46B
    // has two.
    const bool hasTwoDigests = (record.instance & 1) != 0;
    // They aren't believed: the image counts its own.
    reader.Skip(hasTwoDigests ? 2 * DIGEST_SIZE : DIGEST_SIZE);
    OfficeArtBlip blip;
    switch (record.type) {
        case Record::BLIP_EMF:
        case Record::BLIP_PICT:
            blip.image = ReadMetafile(reader, false);
            break;
        case Record::BLIP_WMF:
            blip.image = ReadMetafile(reader, true);
            break;
        case Record::BLIP_DIB:
            blip.pattern = GetPattern(reader.ReadUInt8());
            blip.image = ReadBitmap(reader.ReadBytes(reader.GetLeft()));
            break;
        default:
            reader.ReadUInt8();
            blip.image = ReadFile(reader.ReadBytes(reader.GetLeft()));
            break;
    }
    return blip;
}

std::unique_ptr<Image> OfficeArtBlip::ReadFile(Bytes file) {
    return MakeImage({}, file);
}

std::unique_ptr<Image> OfficeArtBlip::ReadBitmap(Bytes bitmap) {
    ByteWriter header;
    WriteBitmapFileHeader(bitmap.size(), GetPixelOffset(bitmap), header);
    return MakeImage(header.GetBytes(), bitmap);
}

OfficeArtBlip OfficeArtBlip::MakePattern(PatternImageValue::STYLE pattern) {
    constexpr uint32_t SIDE = 8;
    constexpr uint32_t BLACK = 0xFF000000;
    constexpr uint32_t WHITE = 0xFFFFFFFF;
    constexpr uint32_t ROW_SIZE = 4;
    const qro_graphics::Bitmap* const tile =
        qro_renderer::PatternImageManager::GetInstance().Get(pattern, WHITE, BLACK);
    if (!tile)
        return {};
    ByteWriter bitmap;
    bitmap.WriteUInt32(BITMAP_INFO_SIZE);
    bitmap.WriteUInt32(SIDE);
    bitmap.WriteUInt32(SIDE);
    bitmap.WriteUInt16(1);  // plane
    bitmap.WriteUInt16(1);  // bit for a pixel
    bitmap.WriteUInt32(0);
    bitmap.WriteUInt32(SIDE * ROW_SIZE);
    // Among these zeros is the number of colours, which GetPixelOffset takes as the full palette
    // of two.
    bitmap.WriteZeros(BITMAP_INFO_SIZE - bitmap.GetPosition());
    // The mask removes the alpha, as the fourth byte of a palette's colour is reserved.
    bitmap.WriteUInt32(BLACK & ~BLACK);
    bitmap.WriteUInt32(WHITE & ~BLACK);
    // From the bottom to the top. Black pixels get the colour of the fill.
    for (uint32_t y = SIDE; y-- > 0;) {
        // The leftmost pixel ends up in the highest bit: a row that is white at its left end alone
        // becomes 0x80. Its first byte is enough to tell black from white.
        const auto* pixel =
            static_cast<const uint8_t*>(tile->GetPixels()) + size_t{y} * tile->GetRowBytes();
        uint8_t row = 0;
        for (uint32_t x = 0; x < SIDE; ++x, pixel += 4)
            row = static_cast<uint8_t>(row << 1 | (pixel[0] != 0));
        bitmap.WriteUInt8(row);
        bitmap.WriteZeros(ROW_SIZE - 1);
    }
    return {ReadBitmap(bitmap.GetBytes()), pattern};
}

OfficeArtBlip::Type OfficeArtBlip::GetType(const Image& image) {
    const FileFormat::IFORMAT format = FileFormat::GetSignature(image.GetData(), image.GetSize());
    // Others than patterns aren't stored as bitmaps, which not every program can show.
    if (format == FileFormat::NONE || format == FileFormat::BMP)
        return UNKNOWN;
    const auto* kind = std::ranges::find(KINDS, format, &Kind::format);
    return kind == std::end(KINDS) ? UNKNOWN : kind->type;
}

void OfficeArtBlip::Write(const Image& image, PatternImageValue::STYLE pattern,
                          ByteWriter& writer) {
    const Type type = pattern == PatternImageValue::NONE ? GetType(image) : DIB;
    // UNKNOWN has a row as well, that of TIFF, so the search doesn't stop a picture of unknown
    // type; the caller has to.
    const Kind& kind = *std::ranges::find(KINDS, type, &Kind::type);
    const OfficeArtRecordScope record(writer, kind.record, 0, kind.instance);
    writer.WriteBytes(image.GetDigest());
    if (type == EMF || type == WMF) {
        WriteMetafile(image, type == WMF, writer);
        return;
    }
    writer.WriteUInt8(GetTag(pattern));
    // A pattern loses the file header that ReadBitmap gave it; other files go in whole.
    writer.WriteBytes(GetBytes(image).subspan(type == DIB ? BITMAP_FILE_HEADER_SIZE : 0));
}

}  // namespace qro_drawing_filter
