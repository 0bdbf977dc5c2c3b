/*
 * These tests build OfficeArt picture records by hand or with a BlipStoreWriter, read them with a
 * BlipStoreReader and compare the pictures that arrive. A store names its pictures by an offset
 * into a separate stream, so the fixture gives the reader a callback that serves bytes out of
 * stream_, while what it reads lands in images_. Single pictures go through ReadInline, which
 * gives an index for images_, and whole stores go through Read, after which numbers that start at
 * 1 lead to images or patterns. The later tests feed the reader wrong offsets, false lengths and
 * changed bytes.
 */
#include <gtest/gtest.h>

#include "base/io/Deflate.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapEncoder.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/BitmapInfo.h"
#include "drawing/filter/officeart/OfficeArtBlip.h"
#include "drawing/filter/officeart/read/BlipStoreReader.h"
#include "drawing/filter/officeart/write/BlipStoreWriter.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "platform/StartUp.h"
#include "support/TestOutputStream.h"

namespace {

using namespace qro_drawing;
using namespace qro_drawing_filter;
using namespace std::string_literals;
using qro_base::ByteWriter;
using qro_common::PatternImageValue;
using qro_graphics::ImageFormat;
using Record = OfficeArtRecord;
using Scope = OfficeArtRecordScope;
using test_support::TestOutputStream;

// The records below begin with one or two digests of this length, and the tests fill the first
// with zeros.
constexpr size_t DIGEST_SIZE = 16;

// A missing image becomes the word "none", so one table can expect both pictures and failures.
std::string GetBytes(const Image* image) {
    return image ? std::string(image->GetData(), image->GetSize()) : "none";
}

// The kind comes from the first bytes alone, so a text such as "unknown" makes an image of no
// known kind. The array is given up to the new Image.
std::unique_ptr<Image> MakeImage(const std::string& bytes) {
    auto data = std::make_unique<char[]>(bytes.size());
    std::ranges::copy(bytes, data.get());
    const ImageFormat::IFORMAT kind = ImageFormat::GetSignature(bytes.data(), bytes.size());
    return std::make_unique<Image>(data.release(), bytes.size(), kind, nullptr);
}

void WriteString(ByteWriter& writer, const std::string& bytes) {
    writer.WriteBytes({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
}

// A metafile of some records, without a header that tells its size.
std::string MakePlainMetafile() {
    // The s suffix keeps the zero bytes, as a plain literal would end at the first of them. The
    // result has 6 + 40 = 46 bytes.
    return "\x01\x00\x09\x00\x00\x03"s + std::string(40, '\0');
}

std::string MakeEnhancedMetafile() {
    ByteWriter writer;
    // Ten numbers of four bytes put the signature that follows at offset 40; with the zeros the
    // metafile has 40 + 4 + 200 = 244 bytes.
    for (const int32_t number : {1, 88, 0, 0, 99, 49, 0, 0, 2540, 1270})
        writer.WriteInt32(number);
    WriteString(writer, " EMF");
    writer.WriteZeros(200);
    return {writer.GetBytes().begin(), writer.GetBytes().end()};
}

class BlipStoreTest : public testing::Test {
protected:
    // GoogleTest calls this once before the first test of the suite, not before each one.
    static void SetUpTestSuite() { qro_ni::StartUp(); }

    // The callback looks at stream_ when it is called, so a test must fill stream_ before it reads
    // a store, and the reader must not outlive the fixture.
    BlipStoreReader MakeReader() {
        return BlipStoreReader(images_, [this](uint64_t offset, size_t length) {
            readBytes_ += length;
            // substr throws for an offset beyond the end, hence the check. A length that is too
            // large is merely cut at the end of the stream.
            const std::string bytes =
                offset < stream_.size() ? stream_.substr(offset, length) : std::string();
            return std::vector<uint8_t>(bytes.begin(), bytes.end());
        });
    }
    // The optional is dereferenced unchecked, so the writer must hold a complete record. The tests
    // end their record scopes in blocks of their own before they call this.
    static Record ReadRecord(const ByteWriter& writer) {
        qro_base::ByteReader reader(writer.GetBytes());
        return *Record::Read(reader);
    }

    ImageManager images_;
    std::string stream_;
    size_t readBytes_ = 0;
};

// The instance tells how much stands before the picture, and the bytes of the picture decide
// whether it is one: data without a known signature, or no data, gives no image.
TEST_F(BlipStoreTest, ReadsEveryKindOfPicture) {
    const std::string jpeg = "\xFF\xD8\xFFpicture"s;
    const std::string png = "\x89PNG picture"s;
    const struct {
        Record::Type type;
        uint16_t instance;
        std::string data;
        std::string expected;
    } cases[] = {
        {Record::BLIP_JPEG, 0x46A, jpeg, jpeg},
        {Record::BLIP_JPEG, 0x46B, std::string(DIGEST_SIZE, 'd') + "t" + jpeg, jpeg},
        {Record::BLIP_JPEG_CMYK, 0x6E2, jpeg, jpeg},
        {Record::BLIP_PNG, 0x6E0, png, png},
        {Record::BLIP_TIFF, 0x6E4, "II*\0"s, "II*\0"s},
        {Record::BLIP_PNG, 0x6E0, "no picture", "none"},
        {Record::BLIP_PNG, 0x6E0, "", "none"},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.instance);
        ByteWriter writer;
        {
            const Scope record(writer, expected.type, 0, expected.instance);
            // An odd instance means a second digest. For 0x46B the 16 zeros are the first one and
            // the data bring 16 times 'd' and one more byte, so 33 bytes precede the picture. For
            // 0x46A the 17 zeros are one digest and that byte.
            const bool hasTwoDigests = (expected.instance & 1) != 0;
            writer.WriteZeros(hasTwoDigests ? DIGEST_SIZE : DIGEST_SIZE + 1);
            WriteString(writer, expected.data);
        }
        // A failed read goes straight on to GetImage, whose null then becomes "none".
        const int index = MakeReader().ReadInline(ReadRecord(writer));
        EXPECT_EQ(GetBytes(images_.GetImage(index)), expected.expected);
    }
}

// The stored metafile has no size of its own, so the reader must put a header before it that is
// made from the size in the record. Packed and plain data must end as the same image.
TEST_F(BlipStoreTest, GivesMetafilesTheSizeThatTheDrawingKeeps) {
    for (const bool isDeflated : {true, false}) {
        const std::string metafile = MakePlainMetafile();
        const std::vector<uint8_t> plain(metafile.begin(), metafile.end());
        const std::vector<uint8_t> data = isDeflated ? qro_base::Deflate(plain) : plain;
        ByteWriter writer;
        {
            const Scope record(writer, Record::BLIP_WMF, 0, 0x216);
            writer.WriteZeros(DIGEST_SIZE);
            writer.WriteUInt32(0xFFFFFFFF);  // believed by nobody
            // Two inches by one, of 1000 units each.
            for (const int32_t number : {0, 0, 2000, 1000, 2 * 914400, 914400})
                writer.WriteInt32(number);
            writer.WriteUInt32(static_cast<uint32_t>(data.size()));
            // This byte tells whether the data are deflated: 0 if they are, 0xFE if they stand as
            // they are.
            writer.WriteUInt8(isDeflated ? 0 : 0xFE);
            writer.WriteUInt8(0xFE);
            writer.WriteBytes(data);
        }
        const Image* image = images_.GetImage(MakeReader().ReadInline(ReadRecord(writer)));
        ASSERT_TRUE(image);
        EXPECT_EQ(image->GetKind(), ImageFormat::WMF);
        // The added header has 22 bytes: 4 for the key, 8 numbers of 2 bytes and 2 for the
        // checksum. The metafile follows unchanged.
        EXPECT_EQ(GetBytes(image).substr(22), metafile);
        const std::optional<PixelSize> size = getPictureSize(*image);
        ASSERT_TRUE(size);
        // At 914400 units an inch the picture is two inches by one, which at 96 pixels an inch
        // makes 192 by 96.
        EXPECT_EQ(size->width, 192);
        EXPECT_EQ(size->height, 96);
    }
    // Both rounds gave the same bytes, and the manager keeps equal images once.
    EXPECT_EQ(images_.GetImageCount(), 1);
}

TEST_F(BlipStoreTest, GivesBackWhatWasWritten) {
    std::unique_ptr<qro_graphics::Bitmap> bitmap(
        qro_graphics::BitmapFactory::instance->Create(3, 2, qro_graphics::BitmapType::ARGB_8888));
    // 3 by 2 pixels of 4 bytes each are 24 bytes.
    std::fill_n(static_cast<char*>(bitmap->GetPixels()), 24, '\xFF');
    const std::string png = GetBytes(encodePicture(*bitmap).get());
    // 24 bits for each of two pixels.
    const std::string bmp =
        "BM\x3E\0\0\0\0\0\0\0\x36\0\0\0\x28\0\0\0\x02\0\0\0\x01\0\0\0\x01\0\x18"s +
        std::string(25, '\0') + "\0\0\xFF\0\xFF\0\0\0"s;
    ByteWriter placeable;
    placeable.WriteUInt32(0x9AC6CDD7);
    for (const int16_t number : {0, 10, 20, 110, 70, 100, 0, 0})
        placeable.WriteInt16(number);
    // The checksum is the exclusive or of the ten 16-bit words before it. 0xCDD7 and 0x9AC6 give
    // 0x5711, and the numbers 10, 20, 110, 70 and 100 turn that into 0x5743.
    placeable.WriteUInt16(0x5743);
    const std::string wmf =
        std::string(placeable.GetBytes().begin(), placeable.GetBytes().end()) + MakePlainMetafile();
    // The order matters below: the first four come back byte for byte, while the last one, a
    // bitmap, is recoded.
    const std::string files[] = {png, "\xFF\xD8\xFF jpeg"s, MakeEnhancedMetafile(), wmf, bmp};

    ImageManager written;
    BlipStoreWriter writer(written);
    // Numbers in the store start at 1, so each new picture gets the count of images so far.
    for (const std::string& file : files)
        EXPECT_EQ(writer.AddImage(written.AddImage(MakeImage(file))), written.GetImageCount());
    EXPECT_EQ(writer.AddImage(1), 2) << "once for all shapes";
    // Neither an index without an image nor an image of unknown kind takes up a number, so the
    // patterns can start at 6 after the five pictures.
    EXPECT_EQ(writer.AddImage(99), std::nullopt);
    EXPECT_EQ(writer.AddImage(written.AddImage(MakeImage("unknown"))), std::nullopt);
    constexpr int FIRST_PATTERN = 6;
    for (int style = PatternImageValue::PCT5; style <= PatternImageValue::SOLID_DMND; ++style)
        EXPECT_EQ(writer.AddPattern(static_cast<PatternImageValue::STYLE>(style)),
                  FIRST_PATTERN + style - 1);
    EXPECT_EQ(writer.AddPattern(PatternImageValue::NONE), std::nullopt);

    // The stream has text already, so the offsets in the store have to count from the start of the
    // stream and not from the first picture.
    TestOutputStream stream("text before them");
    ByteWriter store;
    ASSERT_TRUE(writer.Write(store, stream));
    stream_ = stream.GetBytes();
    BlipStoreReader reader = MakeReader();
    reader.Read(ReadRecord(store));
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(GetBytes(images_.GetImage(reader.GetImage(i + 1))), files[i]) << i;
    // The bitmap comes back as PNG, so its kind and width are compared instead of its bytes.
    const Image* recoded = images_.GetImage(reader.GetImage(5));
    ASSERT_TRUE(recoded);
    EXPECT_EQ(recoded->GetKind(), ImageFormat::PNG);
    EXPECT_EQ(getPictureSize(*recoded)->width, 2);
    for (int style = PatternImageValue::PCT5; style <= PatternImageValue::SOLID_DMND; ++style)
        EXPECT_EQ(reader.GetPattern(FIRST_PATTERN + style - 1), style);
    // A pattern can also be fetched as a picture, eight pixels wide, whereas an ordinary picture
    // such as number 1 has no pattern style.
    EXPECT_EQ(getPictureSize(*images_.GetImage(reader.GetImage(FIRST_PATTERN)))->width, 8);
    EXPECT_EQ(reader.GetPattern(1), PatternImageValue::NONE);
    // Numbers outside the store give -1. INT_MIN is among them because taking 1 from it would
    // overflow.
    for (const int number : {0, -1, 1000, INT_MIN})
        EXPECT_EQ(reader.GetImage(number), -1);

    // Write must report that a stream with a limit of 100 couldn't take the pictures.
    TestOutputStream full({}, 100);
    EXPECT_FALSE(writer.Write(store, full));
}

// Shapes refer to pictures by their place in the store, so an entry without a usable picture must
// still count. Here numbers 1 and 6 are found and the four between them are not.
TEST_F(BlipStoreTest, KeepsTheNumbersOfMissingPictures) {
    ByteWriter picture;
    {
        const Scope record(picture, Record::BLIP_PNG, 0, 0x6E0);
        picture.WriteZeros(DIGEST_SIZE + 1);
        WriteString(picture, "\x89PNG");
    }
    stream_.assign(picture.GetBytes().begin(), picture.GetBytes().end());
    // In turn: a good entry, one without references, two offsets beyond the stream, one that
    // points into the middle of a record, and a second entry for the first picture.
    const struct {
        uint32_t referenceCount;
        uint32_t offset;
        bool isFound;
    } entries[] = {{1, 0, true},           {0, 0, false}, {1, 0xFFFFFFFF, false},
                   {1, 0x7FFFFFFF, false}, {1, 3, false}, {2, 0, true}};
    ByteWriter store;
    {
        const Scope container(store, Record::B_STORE_CONTAINER);
        for (const auto& entry : entries) {
            const Scope record(store, Record::FBSE, 2, OfficeArtBlip::PNG);
            // The reference count stands 24 bytes into the entry and the offset 28, in a body of
            // 36 bytes.
            store.WriteZeros(24);
            store.WriteUInt32(entry.referenceCount);
            store.WriteUInt32(entry.offset);
            store.WriteZeros(4);
        }
    }
    BlipStoreReader reader = MakeReader();
    reader.Read(ReadRecord(store));
    for (size_t i = 0; i < std::size(entries); ++i)
        EXPECT_EQ(reader.GetImage(static_cast<int>(i) + 1) >= 0, entries[i].isFound) << i;
}

TEST_F(BlipStoreTest, SurvivesDamagedPictures) {
    // Each picture claims all of the stream behind it.
    constexpr uint32_t COUNT = 20000;
    ByteWriter pictures;
    ByteWriter store;
    {
        const Scope container(store, Record::B_STORE_CONTAINER);
        for (uint32_t i = 0; i < COUNT; ++i) {
            // The header is written by hand, because it has to claim a false length. The low half
            // holds the instance 0x6E0 above four bits of version 0, the high half holds the type.
            pictures.WriteUInt32(0x6E00 | uint32_t{Record::BLIP_PNG} << 16);
            pictures.WriteUInt32(0x7FFFFFFF);
            pictures.WriteZeros(DIGEST_SIZE + 1);
            WriteString(pictures, "\x89PNG");
            const Scope record(store, Record::FBSE, 2, OfficeArtBlip::PNG);
            store.WriteZeros(24);
            store.WriteUInt32(1);
            // A picture takes 8 bytes of header, 17 before the data and 4 of data, so the next one
            // starts 29 bytes later. If each were read to the end of the stream, that would be
            // about 5.8 GB in all.
            store.WriteUInt32(i * 29);
            store.WriteZeros(4);
        }
    }
    stream_.assign(pictures.GetBytes().begin(), pictures.GetBytes().end());
    BlipStoreReader reader = MakeReader();
    reader.Read(ReadRecord(store));
    // The stretches that the entries claim all differ in length, so a reader that kept them whole
    // would leave many different images here.
    EXPECT_EQ(images_.GetImageCount(), 1);

    // Data that grow without end.
    const std::vector<uint8_t> bomb = qro_base::Deflate(std::vector<uint8_t>(size_t{200} << 20));
    ByteWriter metafile;
    {
        // The same layout as for the WMF above: a digest, 4 bytes of length and six numbers of 4,
        // then the length of the data and two bytes, of which the first says that they are
        // deflated. The 200 MiB of zeros shrink to a small fraction when packed.
        const Scope record(metafile, Record::BLIP_EMF, 0, 0x3D4);
        metafile.WriteZeros(DIGEST_SIZE + 28);
        metafile.WriteUInt32(0xFFFFFFFF);
        metafile.WriteZeros(2);
        metafile.WriteBytes(bomb);
    }
    EXPECT_EQ(reader.ReadInline(ReadRecord(metafile)), -1);

    // Cut anywhere, and with any byte changed.
    ByteWriter entry;
    BlipStoreWriter::WriteInline(*MakeImage(MakeEnhancedMetafile()), entry);
    std::vector<uint8_t> bytes(entry.GetBytes().begin(), entry.GetBytes().end());
    // The results aren't compared, as damaged bytes may still make some picture; reading them just
    // must not crash or hang.
    for (size_t i = 0; i < bytes.size(); ++i) {
        qro_base::ByteReader cut(std::span(bytes).first(i));
        if (const std::optional<Record> record = Record::Read(cut))
            reader.ReadInline(*record);
        // The exclusive or with 0xFF flips all bits of the byte, and the second one below restores
        // it before the next round.
        bytes[i] ^= 0xFF;
        qro_base::ByteReader changed(bytes);
        reader.ReadInline(*Record::Read(changed));
        bytes[i] ^= 0xFF;
    }
    // After all rounds the bytes are whole again, and the same reader must still read them.
    qro_base::ByteReader whole(bytes);
    EXPECT_EQ(GetBytes(images_.GetImage(reader.ReadInline(*Record::Read(whole)))),
              MakeEnhancedMetafile());
}

}  // namespace
