/*
 * Exercises image decoding, image encoding and PDF writing through files built in memory. Pictures
 * come from a gradient painter or from headers put together byte by byte, go through the encoder
 * or straight to the decoder, and are then compared pixel by pixel. Damaged, cut off and falsely
 * labelled files check that failure is reported and leaves the caller's bitmap alone. The PDF
 * tests search the finished document for the bytes of a JPEG file, so they depend on such files
 * being stored unpacked. Tests share no state; what they have in common are the helpers in the
 * unnamed namespace.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>
#include <vector>

#include <jpeglib.h>
#include <png.h>
#include <zlib.h>

#include "platform/standin/skia/SkCanvas.h"
#include "platform/standin/skia/SkImageDecoder.h"
#include "platform/standin/skia/SkImageEncoder.h"
#include "platform/standin/skia/SkPDFDocument.h"
#include "platform/standin/skia/SkStream.h"

namespace {

using namespace std::string_literals;

// Red grows to the right and green downwards, so a flipped, shifted or swapped result differs from
// the original. The divisor is the full width, so 255 is not reached: at width 20 the last column
// has 255 * 19 / 20 = 242. Every pixel is opaque, so premultiplying leaves its channels as they
// are.
SkBitmap picture(int width, int height) {
    SkBitmap bitmap;
    bitmap.setConfig(SkBitmap::kARGB_8888_Config, width, height);
    EXPECT_TRUE(bitmap.allocPixels());
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const auto red = static_cast<uint32_t>(255 * x / width);
            const auto green = static_cast<uint32_t>(255 * y / height);
            bitmap.setPixel(x, y, SkPreMultiplyColor(0xFF000040 | red << 16 | green << 8));
        }
    }
    return bitmap;
}

// A failed encoding only marks the test as failed; the helper still returns what the stream holds.
// Building the string from pointer and size keeps the zero bytes that binary files contain.
std::string encode(const SkBitmap& bitmap, SkImageEncoder::Type type, int quality = 95) {
    SkDynamicMemoryWStream stream;
    EXPECT_TRUE(SkImageEncoder::EncodeStream(&stream, bitmap, type, quality));
    return {reinterpret_cast<const char*>(stream.getData()), stream.getSize()};
}

// Callers often pass a temporary string and read the pixels after it is gone, so a bitmap decoded
// this way must not depend on the caller's bytes. PhotographsKeepTheFileThatTheyShare passes an
// owner of the file as well and therefore calls the decoder directly.
bool decode(const std::string& file, SkBitmap* bitmap, SkImageDecoder::Format* format = nullptr,
            SkImageDecoder::Mode mode = SkImageDecoder::kDecodePixels_Mode) {
    return SkImageDecoder::DecodeMemory(file.data(), file.size(), bitmap, SkBitmap::kNo_Config,
                                        mode, format);
}

// The low byte comes first, as BMP, ICO and the TIFF variant marked "II" want it. For example,
// 0x7C00 becomes 00 7C.
std::string u16(int value) {
    return {static_cast<char>(value & 0xFF), static_cast<char>(value >> 8 & 0xFF)};
}

// Negative values keep their two's complement form, which the BMP test needs for a height of -2:
// it becomes FE FF FF FF.
std::string u32(int value) {
    return u16(value & 0xFFFF) + u16(value >> 16 & 0xFFFF);
}

/// The file and info headers of a picture with a colour table of black, red, green and blue.
std::string bmp(int width, int height, int bits, int compression, const std::string& data) {
    // Each entry is blue, green, red and an unused byte, so the second one is red. The s suffix
    // matters: without it the text would end at the first zero byte.
    const std::string colors =
        "\0\0\0\0"s
        "\0\0\xFF\0"s
        "\0\xFF\0\0"s
        "\xFF\0\0\0"s;
    const std::string table = bits <= 8 ? colors : "";
    // The pixels begin after 14 bytes of file header, 40 bytes of info header and the table: at 54
    // without a table, at 54 + 16 = 70 with one. The file size and the picture size are left at 0,
    // so a decoder has to do without them.
    return "BM" + u32(0) + u32(0) + u32(54 + static_cast<int>(table.size())) + u32(40) +
           u32(width) + u32(height) + u16(1) + u16(bits) + u32(compression) + u32(0) + u32(0) +
           u32(0) + u32(bits <= 8 ? 4 : 0) + u32(0) + table + data;
}

TEST(SkImageTest, PngKeepsPixelsAndTransparency) {
    SkBitmap original = picture(33, 17);
    // One pixel is half transparent and one has no alpha at all. The bytes are compared exactly,
    // so dividing colours by alpha for the file and multiplying them again on reading must give
    // back the same premultiplied values.
    original.setPixel(3, 4, SkPreMultiplyColor(0x80FF8000));
    original.setPixel(5, 4, 0);
    SkBitmap read;
    SkImageDecoder::Format format = SkImageDecoder::kUnknown_Format;
    ASSERT_TRUE(decode(encode(original, SkImageEncoder::kPNG_Type), &read, &format));
    EXPECT_EQ(format, SkImageDecoder::kPNG_Format);
    ASSERT_EQ(read.getSize(), original.getSize());
    EXPECT_EQ(std::memcmp(read.getPixels(), original.getPixels(), read.getSize()), 0);
}

TEST(SkImageTest, PngOf16BitsHasTheSameColors) {
    // Each channel repeats its byte, as in 0xC8C8 = 0xC8 * 257. Dropping the low byte and scaling
    // from 65535 to 255 both give 0xC8, so the expected colour doesn't depend on how the decoder
    // narrows the samples.
    constexpr uint8_t kRow[] = {0xC8, 0xC8, 0x14, 0x14, 0x28, 0x28, 0xFF, 0xFF};
    std::string file;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    // Without captures the lambda converts to the plain function pointer that libpng takes. The
    // target string therefore travels as the I/O pointer.
    const auto append = [](png_structp writer, png_bytep bytes, size_t size) {
        static_cast<std::string*>(png_get_io_ptr(writer))
            ->append(reinterpret_cast<const char*>(bytes), size);
    };
    png_set_write_fn(png, &file, append, nullptr);
    png_set_IHDR(png, info, 1, 1, 16, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    png_write_row(png, kRow);
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);

    SkBitmap read;
    ASSERT_TRUE(decode(file, &read));
    EXPECT_EQ(read.getPixel(0, 0), SkPreMultiplyColor(0xFFC81428));
}

TEST(SkImageTest, JpegComesCloseAndStandsOnWhite) {
    SkBitmap original = picture(64, 48);
    // The picture becomes fully transparent before its left half is painted red. JPEG has no
    // alpha, so the right half shows which background the encoder puts behind transparent pixels.
    SkCanvas(original).drawColor(0, SkXfermode::kClear_Mode);
    SkPaint red;
    red.setColor(0xFFFF0000);
    SkCanvas(original).drawRect({0, 0, 32, 48}, red);
    SkBitmap read;
    SkImageDecoder::Format format = SkImageDecoder::kUnknown_Format;
    ASSERT_TRUE(decode(encode(original, SkImageEncoder::kJPEG_Type), &read, &format));
    EXPECT_EQ(format, SkImageDecoder::kJPEG_Format);
    // The expected values are packed pixels with red in the lowest byte, so 0xFF0000FF is opaque
    // red. Both columns lie well away from the edge at x = 32, where JPEG would blur the colours.
    for (const auto& [x, expected] : {std::pair{10, 0xFF0000FFu}, std::pair{50, 0xFFFFFFFFu}}) {
        // Comparing byte by byte applies the tolerance of 3 to each channel; comparing whole
        // numbers would let a small error in a high channel look huge.
        for (int shift = 0; shift < 32; shift += 8) {
            EXPECT_NEAR(int(read.getPixel(x, 20) >> shift & 0xFF), int(expected >> shift & 0xFF),
                        3);
        }
    }
}

TEST(SkImageTest, ReadsSizesWithoutPixels) {
    for (const auto type : {SkImageEncoder::kPNG_Type, SkImageEncoder::kJPEG_Type}) {
        SkBitmap read;
        ASSERT_TRUE(decode(encode(picture(40, 30), type), &read, nullptr,
                           SkImageDecoder::kDecodeBounds_Mode));
        EXPECT_EQ(read.width(), 40);
        EXPECT_EQ(read.height(), 30);
        EXPECT_EQ(read.config(), SkBitmap::kARGB_8888_Config);
        // Reading the bounds sets size and config but must not allocate pixels.
        EXPECT_TRUE(read.isNull());
    }
}

TEST(SkImageTest, ReadsGif) {
    // Four by two pixels on a screen of five by two: red, green, transparent, green in both rows.
    const std::string gif =
        "GIF89a\x05\0\x02\0\x81\0\0"s
        "\xFF\0\0"s
        "\0\xFF\0"s
        "\0\0\xFF"s
        "\0\0\0"s
        "\x21\xF9\x04\x01\0\0\x02\0"s
        "\x2C\x01\0\0\0\x04\0\x02\0\0"s
        "\x02\x05\x44\xA8\x10\xA1\x52\0"s
        "\x3B"s;
    SkBitmap read;
    SkImageDecoder::Format format = SkImageDecoder::kUnknown_Format;
    ASSERT_TRUE(decode(gif, &read, &format));
    EXPECT_EQ(format, SkImageDecoder::kGIF_Format);
    ASSERT_EQ(read.width(), 5);
    // The frame starts one column to the right of the screen's edge, so column 0 belongs to no
    // frame and stays transparent. The frame's own columns 0 to 3 are therefore checked at x = 1
    // to 4.
    EXPECT_EQ(read.getPixel(0, 0), 0u) << "outside the frame";
    for (int y = 0; y < 2; ++y) {
        EXPECT_EQ(read.getPixel(1, y), 0xFF0000FF);
        EXPECT_EQ(read.getPixel(2, y), 0xFF00FF00);
        EXPECT_EQ(read.getPixel(3, y), 0u) << "transparent";
        EXPECT_EQ(read.getPixel(4, y), 0xFF00FF00);
    }
}

TEST(SkImageTest, ReadsBmpOfAllDepths) {
    constexpr SkPMColor red = 0xFF0000FF;
    constexpr SkPMColor green = 0xFF00FF00;
    constexpr SkPMColor blue = 0xFFFF0000;
    // Three by two pixels: red, green, blue above black.
    const std::string black(12, '\0');
    // BMP stores the lowest row first, so the black row leads, except where the height of -2 says
    // that rows come from the top. Rows are padded to four bytes: three pixels of 24 bits take 9
    // bytes and are stored as 12, three of 16 bits take 6 and are stored as 8. Each case must
    // decode to the same picture.
    const struct {
        const char* name;
        std::string file;
    } cases[] = {
        {"4 bits", bmp(3, 2, 4, 0,
                       "\0\0\0\0"s
                       "\x12\x30\0\0"s)},
        {"8 bits", bmp(3, 2, 8, 0,
                       "\0\0\0\0"s
                       "\x01\x02\x03\0"s)},
        {"8 bits from the top", bmp(3, -2, 8, 0,
                                    "\x01\x02\x03\0"s
                                    "\0\0\0\0"s)},
        {"8 bits in runs", bmp(3, 2, 8, 1,
                               "\x03\0\0\0"s
                               "\0\x03\x01\x02\x03\0\0\x01"s)},
        {"4 bits in runs", bmp(3, 2, 4, 2,
                               "\x03\0\0\0"s
                               "\0\x03\x12\x30\0\x01"s)},
        {"16 bits",
         bmp(3, 2, 16, 0, "\0\0\0\0\0\0\0\0"s + u16(0x7C00) + u16(0x3E0) + u16(0x1F) + "\0\0"s)},
        {"24 bits", bmp(3, 2, 24, 0, black + "\0\0\xFF\0\xFF\0\xFF\0\0\0\0\0"s)},
        {"32 bits", bmp(3, 2, 32, 0, black + u32(0xFF0000) + u32(0xFF00) + u32(0xFF))},
    };
    for (const auto& test : cases) {
        SkBitmap read;
        ASSERT_TRUE(decode(test.file, &read)) << test.name;
        ASSERT_EQ(read.height(), 2) << test.name;
        EXPECT_EQ(read.getPixel(0, 0), red) << test.name;
        EXPECT_EQ(read.getPixel(1, 0), green) << test.name;
        EXPECT_EQ(read.getPixel(2, 0), blue) << test.name;
        // The first row alone wouldn't show that the second one was read properly, for instance
        // from a wrong offset.
        EXPECT_EQ(read.getPixel(1, 1), 0xFF000000) << test.name;
    }
}

TEST(SkImageTest, ReadsRarerFormats) {
    constexpr SkPMColor red = 0xFF0000FF;
    constexpr SkPMColor white = 0xFFFFFFFF;
    constexpr SkPMColor black = 0xFF000000;
    // Two by two pixels, red and white above black and red.
    const std::string rows =
        "\xFF\0\0\xFF\xFF\xFF"s
        "\0\0\0\xFF\0\0"s;
    // A directory entry takes 2 + 2 + 4 + 4 = 12 bytes. TIFF puts a short value into the first two
    // bytes of the value field, and with the low byte first u32 does just that, so one helper
    // serves both types used here.
    const auto field = [](int tag, int type, int count, int value) {
        return u16(tag) + u16(type) + u32(count) + u32(value);
    };
    // The header takes 8 bytes and the pixels 12, so the directory begins at 20. The entries for
    // the strip's place (273) and its byte count (279) repeat these numbers, and the entries stand
    // in ascending order of their tags, as TIFF demands.
    const std::string tiff = "II*\0"s + u32(20) + rows + u16(8) + field(256, 3, 1, 2) +
                             field(257, 3, 1, 2) + field(258, 3, 1, 8) + field(262, 3, 1, 2) +
                             field(273, 4, 1, 8) + field(277, 3, 1, 3) + field(278, 3, 1, 2) +
                             field(279, 4, 1, 12) + u32(0);
    // The directory lists two pictures, of 1 by 1 and of 2 by 2 pixels, and takes 6 + 2 * 16 = 38
    // bytes, which is where the given picture begins. The small entry has no data of its own; the
    // test passes only if the decoder picks the larger one.
    const auto ico = [](const std::string& picture) {
        return "\0\0\1\0\2\0"s + "\1\1\0\0\1\0\1\0"s + u32(4) + u32(0) + "\2\2\0\0\1\0\x18\0"s +
               u32(static_cast<int>(picture.size())) + u32(38) + picture;
    };
    // The height is 4 for a picture of two rows because icons count the rows of the mask too. With
    // the bit depth and 24 zero bytes that follow, the header reaches its 40 bytes.
    const std::string header = u32(40) + u32(2) + u32(4) + u16(1);
    const std::string none(24, '\0');
    // Colour rows come from the bottom up, each 6 bytes padded to 8, then the mask in the same
    // order with four bytes a row. Its one set bit hides the lower left pixel, which is why a 0 is
    // expected there.
    const std::string masked = header + u16(24) + none +
                               "\0\0\0\0\0\xFF\0\0"s
                               "\0\0\xFF\xFF\xFF\xFF\0\0"s
                               "\x80\0\0\0"s
                               "\0\0\0\0"s;
    // The alpha byte of each pixel decides here. The lower left pixel has an alpha of 0 and must
    // come out transparent, and no mask rows follow.
    const std::string blended = header + u16(32) + none + u32(0) +
                                u32(static_cast<int>(0xFFFF0000)) +
                                u32(static_cast<int>(0xFFFF0000)) + u32(-1);
    // Only the allocated bitmap is of use; the loop below replaces all four of its pixels.
    SkBitmap small = picture(2, 2);
    const SkPMColor colors[] = {red, white, 0, red};
    for (int i = 0; i < 4; ++i) {
        small.setPixel(i % 2, i / 2, colors[i]);
    }
    const struct {
        const char* name;
        std::string file;
        SkImageDecoder::Format format;
        SkPMColor pixels[4];
    } cases[] = {
        {"TIFF", tiff, SkImageDecoder::kTIFF_Format, {red, white, black, red}},
        {"an icon with a mask", ico(masked), SkImageDecoder::kICO_Format, {red, white, 0, red}},
        {"an icon with alpha", ico(blended), SkImageDecoder::kICO_Format, {red, white, 0, red}},
        {"an icon that is a PNG file",
         ico(encode(small, SkImageEncoder::kPNG_Type)),
         SkImageDecoder::kICO_Format,
         {red, white, 0, red}},
        {"WBMP", "\0\0\2\2\x40\x80"s, SkImageDecoder::kWBMP_Format, {black, white, white, black}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        SkBitmap read;
        SkImageDecoder::Format format = SkImageDecoder::kUnknown_Format;
        // The bounds come first and the pixels then go into the same bitmap, so a decoder must
        // also be able to fill one that already has a size.
        ASSERT_TRUE(decode(test.file, &read, &format, SkImageDecoder::kDecodeBounds_Mode));
        ASSERT_EQ(std::pair(read.width(), read.height()), std::pair(2, 2));
        ASSERT_TRUE(decode(test.file, &read, &format));
        EXPECT_EQ(format, test.format);
        for (int i = 0; i < 4; ++i) {
            EXPECT_EQ(read.getPixel(i % 2, i / 2), test.pixels[i]) << i;
        }
        // Each shorter beginning of the file is tried, from the empty one up. The results are
        // ignored because some beginnings may still give a picture; what counts is that each call
        // returns.
        for (size_t length = 0; length < test.file.size(); ++length) {
            decode(test.file.substr(0, length), &read);
        }
    }
}

// Cut off or scrambled, a file may fail or show what it has, but nothing worse.
TEST(SkImageTest, SurvivesBrokenFiles) {
    const std::string files[] = {
        encode(picture(20, 20), SkImageEncoder::kPNG_Type),
        encode(picture(20, 20), SkImageEncoder::kJPEG_Type),
        bmp(3, 2, 8, 1,
            "\x03\0\0\0"s
            "\0\x03\x01\x02\x03\0\0\x01"s),
        bmp(3, 2, 16, 3, "\0\0"s),
    };
    // A fixed start makes the noise the same on each run, so a failure can be repeated. The
    // unsigned arithmetic below wraps around, which C++ defines.
    uint32_t noise = 1;
    for (const std::string& file : files) {
        for (size_t length = 0; length < file.size(); length += 7) {
            SkBitmap read;
            decode(file.substr(0, length), &read);
            std::string scrambled = file;
            for (int i = 0; i < 4; ++i) {
                noise = noise * 1664525 + 1013904223;
                // The place comes from the upper half of the number, as the low bits of such a
                // generator repeat quickly. Limiting it to the first 200 bytes aims the damage at
                // headers and tables. The string can't be empty here, since the loop around it
                // runs only while length is below the file's size.
                scrambled[noise / 65536 % std::min<size_t>(scrambled.size(), 200)] =
                    static_cast<char>(noise >> 24);
            }
            decode(scrambled, &read);
        }
    }
    SkBitmap kept = picture(2, 2);
    // A failed decoding must leave the bitmap as it was. The encoder check further down relies on
    // this too: kept is still a proper picture there, so only the type can be the reason for the
    // refusal.
    EXPECT_FALSE(decode("no picture at all", &kept));
    EXPECT_EQ(kept.width(), 2);
    EXPECT_FALSE(SkImageDecoder::DecodeFile("/no/such/file", &kept, SkBitmap::kNo_Config,
                                            SkImageDecoder::kDecodePixels_Mode));
    SkDynamicMemoryWStream stream;
    EXPECT_FALSE(SkImageEncoder::EncodeStream(&stream, SkBitmap(), SkImageEncoder::kPNG_Type, 90));
    EXPECT_FALSE(
        SkImageEncoder::EncodeStream(&stream, kept, static_cast<SkImageEncoder::Type>(1), 90));
    // Both refusals must come before anything is written, or a caller would be left with a piece
    // of a file.
    EXPECT_EQ(stream.getSize(), 0u);
}

/// A JPEG file whose header tells another size than it has pixels for.
std::string claimSize(std::string jpeg, int width, int height) {
    // Behind the two marker bytes come two for the length and one for the precision, hence the 5.
    // The marker must be present, so only baseline files fit.
    size_t place = jpeg.find("\xFF\xC0") + 5;
    // JPEG stores the height before the width and the high byte first: 30000 is 0x7530 and is
    // written as 75 30.
    for (const int side : {height, width}) {
        jpeg[place++] = static_cast<char>(side >> 8);
        jpeg[place++] = static_cast<char>(side);
    }
    return jpeg;
}

/// A single grey, which packs to nearly nothing.
std::string greyPng(int width, int height) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = PNG_FORMAT_GRAY;
    // The value 99 is 0x63, which LargePicturesComeSmallerOrNotAtAll expects in each channel of
    // its last pixel.
    const std::vector<uint8_t> pixels(static_cast<size_t>(width) * static_cast<size_t>(height), 99);
    // This is an upper bound for the file's size. The writer replaces it with the real length, to
    // which the string is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string file(size, '\0');
    EXPECT_TRUE(
        png_image_write_to_memory(&image, file.data(), &size, 0, pixels.data(), 0, nullptr));
    file.resize(size);
    return file;
}

// However large a picture is, or says that it is, it takes no more memory than a phone has.
TEST(SkImageTest, LargePicturesComeSmallerOrNotAtAll) {
    const std::string jpeg = encode(picture(20, 20), SkImageEncoder::kJPEG_Type);
    struct Case {
        std::string file;
        int width;
        int reduction;  // 0 when it is refused
    };
    // At four bytes a pixel, 12000 by 1900 would take about 91 MB; halving both sides leaves 6000
    // by 950 and about 23 MB. The last two cases are refused for the size they claim, although
    // hardly any data stands behind it. Their bounds can still be read.
    const Case cases[] = {
        {greyPng(300, 20), 300, 1},
        {greyPng(12000, 1900), 12000, 2},
        {claimSize(jpeg, 300, 200), 300, 1},
        {claimSize(jpeg, 30000, 800), 30000, 2},
        {claimSize(jpeg, 60000, 60000), 60000, 0},
        {bmp(12000, 12000, 8, 0, ""), 12000, 0},
    };
    for (const Case& test : cases) {
        const auto size = [&] { return testing::Message() << test.width << '/' << test.reduction; };
        SkBitmap header;
        ASSERT_TRUE(decode(test.file, &header, nullptr, SkImageDecoder::kDecodeBounds_Mode));
        EXPECT_EQ(header.width(), test.width);
        SkBitmap pixels;
        // The forecast is made from the file alone and must match what decoding then takes. For a
        // refused file both are 0, as the bitmap stays empty.
        const size_t memory = SkImageDecoder::MemoryFor(test.file.data(), test.file.size());
        EXPECT_EQ(decode(test.file, &pixels), test.reduction > 0) << size();
        EXPECT_EQ(memory, pixels.getSize()) << size();
        EXPECT_EQ(pixels.width() * test.reduction, test.reduction > 0 ? test.width : 0) << size();
    }
    SkBitmap grey;
    // The corner at (5999, 949) is the last pixel of the halved picture, so this shows that the
    // reduced rows are filled to their end. Averaging equal greys doesn't change them.
    ASSERT_TRUE(decode(cases[1].file, &grey));
    EXPECT_EQ(grey.getPixel(5999, 949), 0xFF636363);
}

/// A grey JPEG file that becomes sharper with each scan, the last of which comes many times.
std::string progressiveJpeg(int repeated) {
    jpeg_error_mgr errors{};
    jpeg_compress_struct codec{};
    codec.err = jpeg_std_error(&errors);
    jpeg_create_compress(&codec);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    // As bytes starts out null, libjpeg allocates the buffer itself. Destroying the codec doesn't
    // release it, so it is copied into the string and freed here. Pointer and size are final only
    // after jpeg_finish_compress.
    jpeg_mem_dest(&codec, &bytes, &size);
    codec.image_width = codec.image_height = 16;
    codec.input_components = 1;
    codec.in_color_space = JCS_GRAYSCALE;
    // The defaults depend on the input colour space, so that is set first. The progression in turn
    // builds on the components that the defaults set up.
    jpeg_set_defaults(&codec);
    jpeg_simple_progression(&codec);
    jpeg_start_compress(&codec, TRUE);
    std::vector<uint8_t> row(16, 99);
    for (JSAMPROW pixels = row.data(); codec.next_scanline < codec.image_height;) {
        jpeg_write_scanlines(&codec, &pixels, 1);
    }
    jpeg_finish_compress(&codec);
    jpeg_destroy_compress(&codec);
    std::string file(reinterpret_cast<const char*>(bytes), size);
    std::free(bytes);
    // The text from the last scan marker onwards includes the two bytes that end the file. They
    // are cut from the file and from each copy, and added once at the end; otherwise a decoder
    // would stop before the repeated scans. With 0 repeats the file comes out unchanged.
    const std::string last = file.substr(file.rfind("\xFF\xDA"), file.npos);
    file.resize(file.size() - 2);
    for (; repeated > 0; --repeated) {
        file += last.substr(0, last.size() - 2);
    }
    return file + "\xFF\xD9";
}

// Each scan goes over all pixels, and packed, thousands of them take no room.
TEST(SkImageTest, GivesUpOnEndlessScans) {
    SkBitmap read;
    // The limit must lie between the two numbers of repeats: 50 further scans still have to be
    // accepted, 1000 must be refused.
    EXPECT_TRUE(decode(progressiveJpeg(0), &read));
    EXPECT_TRUE(decode(progressiveJpeg(50), &read));
    EXPECT_FALSE(decode(progressiveJpeg(1000), &read));
}

// A photograph goes into a PDF as the file it came in, and only once, unless somebody drew on it.
TEST(SkImageTest, PdfKeepsJpegFiles) {
    const std::string jpeg = encode(picture(300, 200), SkImageEncoder::kJPEG_Type);
    SkBitmap photograph;
    ASSERT_TRUE(decode(jpeg, &photograph));
    const SkIRect whole{0, 0, 300, 200};
    // Three pages draw the same bitmap, so a count of 1 in the result shows both that the file was
    // stored byte for byte and that the pages share it.
    const auto write = [](const SkBitmap& bitmap, const SkIRect& part) {
        SkDynamicMemoryWStream stream;
        SkPDFDocument document(&stream);
        for (int page = 0; page < 3; ++page) {
            const auto device = SkRefPtr<SkPDFDevice>::Adopt(
                new SkPDFDevice({300, 200}, {300, 200}, SkMatrix(), &document));
            SkCanvas(device.get()).drawBitmapRect(bitmap, &part, {0, 0, 300, 200}, nullptr);
            document.appendPage(device.get());
        }
        EXPECT_TRUE(document.finish());
        return std::string(reinterpret_cast<const char*>(stream.getData()), stream.getSize());
    };
    const auto countIn = [&](const std::string& pdf) {
        int count = 0;
        for (size_t at = pdf.find(jpeg); at != std::string::npos; at = pdf.find(jpeg, at + 1)) {
            ++count;
        }
        return count;
    };
    EXPECT_EQ(countIn(write(photograph, whole)), 1);

    // When nobody will draw on it, the document keeps the file alone. A part of it needs pixels.
    const SkIRect part{0, 0, 200, 200};
    // The size written for the ordinary bitmap serves as the measure for the immutable one. If the
    // document kept only the file and lost the way to the pixels, the second size would differ.
    const size_t partSize = write(photograph, part).size();
    // The copy is made immutable so that the photograph itself can still be drawn on at the end of
    // the test.
    SkBitmap kept = photograph.copy();
    kept.setImmutable();
    EXPECT_EQ(countIn(write(kept, whole)), 1);
    EXPECT_EQ(write(kept, part).size(), partSize);

    // The file tells the size, even where there are fewer pixels.
    const std::string large = claimSize(jpeg, 30000, 800);
    SkBitmap reduced;
    ASSERT_TRUE(decode(large, &reduced));
    // The bitmap is smaller than the file claims, 15000 pixels wide instead of 30000, yet the
    // document must give the size in the file's header, since the file is what it stores.
    const std::string pdf = write(reduced, {0, 0, reduced.width(), reduced.height()});
    EXPECT_NE(pdf.find("/Width 30000 /Height 800"), std::string::npos);

    // One changed pixel is enough to make the file outdated. Storing it now would lose the
    // drawing.
    photograph.setPixel(10, 10, 0xFFFFFFFF);
    EXPECT_EQ(countIn(write(photograph, whole)), 0);
}

// A page with ten photographs is drawn while somebody waits to type: nothing copies their files.
TEST(SkImageTest, PhotographsKeepTheFileThatTheyShare) {
    auto file =
        std::make_shared<const std::string>(encode(picture(300, 200), SkImageEncoder::kJPEG_Type));
    // A weak pointer watches the file without keeping it alive.
    const std::weak_ptr<const std::string> kept = file;
    SkBitmap photograph;
    ASSERT_TRUE(SkImageDecoder::DecodeMemory(file->data(), file->size(), &photograph,
                                             SkBitmap::kNo_Config,
                                             SkImageDecoder::kDecodePixels_Mode, nullptr, file));
    // From here on only the bitmap can hold the file. That it expires right after the bitmap's
    // reset shows that nothing else has kept a reference.
    file.reset();
    EXPECT_FALSE(kept.expired());
    EXPECT_NE(photograph.getPixel(100, 100), 0u);
    photograph.reset();
    EXPECT_TRUE(kept.expired());
}

/// A PDF file with a single picture on a page of ten inches, printed at 3,000 dots in a row.
std::string writePdf(const SkBitmap& bitmap, const SkIRect& part) {
    SkDynamicMemoryWStream stream;
    SkPDFDocument document(&stream);
    const auto page = SkRefPtr<SkPDFDevice>::Adopt(
        new SkPDFDevice({720, 720}, {720, 720}, SkMatrix(), &document));
    // The part is stretched over the whole page whatever its shape, so its resolution depends only
    // on its size in pixels. Parts of up to 3,000 pixels a side need no reduction.
    SkCanvas(page.get()).drawBitmapRect(bitmap, &part, {0, 0, 720, 720}, nullptr);
    document.appendPage(page.get());
    EXPECT_TRUE(document.finish());
    return {reinterpret_cast<const char*>(stream.getData()), stream.getSize()};
}

/// The only JPEG file in a PDF file.
std::string findJpeg(const std::string& pdf) {
    // Without a JPEG file the result is empty. Otherwise it ends before the line break that
    // precedes "endstream", which isn't part of the data.
    const size_t start = pdf.find("\xFF\xD8\xFF");
    const size_t end = pdf.find("\nendstream", start);
    return start == std::string::npos ? "" : pdf.substr(start, end - start);
}

std::string segment(char marker, const std::string& data) {
    // The length counts its own two bytes but not the marker: "NAME" with the marker FE becomes FF
    // FE 00 06 and then the four letters.
    const size_t size = data.size() + 2;
    return std::string{'\xFF', marker, static_cast<char>(size >> 8), static_cast<char>(size)} +
           data;
}

// A photograph tells where it was taken, and some phones store a film behind it. Whoever sends a
// PDF means only what it shows.
TEST(SkImageTest, PdfHoldsOnlyWhatAPhotographShows) {
    const std::string jpeg = encode(picture(300, 200), SkImageEncoder::kJPEG_Type);
    const size_t format = 2;  // where the segment that names the format begins
    ASSERT_EQ(jpeg.substr(format, 4), "\xFF\xE0\0\x10"s);
    // The format's segment takes 2 bytes of marker and 16 of length and content. All that follows
    // belongs to this string, not just the tables but also the picture data and the end marker.
    const std::string tables = jpeg.substr(format + 18);
    const std::string profile = segment('\xE2', "ICC_PROFILE\0\1\1colours"s);
    const std::string preview = segment('\xE0', "JFIF\0\1\1\0\0\1\0\1\1\1SEE"s);
    // The colour profile and the "MPF" segment share a marker, so the writer has to look at the
    // content to keep the one and drop the other. The second picture follows the end marker of the
    // first.
    const std::string full = "\xFF\xD8" + preview + segment('\xE1', "Exif\0\0PLACE"s) +
                             segment('\xE2', "MPF\0MORE"s) + profile + segment('\xFE', "NAME") +
                             tables + "FILM" + jpeg;
    SkBitmap photograph;
    ASSERT_TRUE(decode(full, &photograph));
    const std::string stored = findJpeg(writePdf(photograph, {0, 0, 300, 200}));
    // The profile stays because colours depend on it. The preview goes while its segment remains,
    // in the same form that the encoder writes.
    EXPECT_EQ(stored, jpeg.substr(0, format + 18) + profile + tables);

    // The part that is shown is a file of its own, and as many pixels as are printed.
    struct Case {
        const char* name;
        std::string file;
        SkIRect part;
        SkISize size;
    };
    const std::string large = encode(picture(6000, 100), SkImageEncoder::kJPEG_Type);
    // The first part has fewer pixels than the page has dots and keeps its size. The second is
    // 5990 wide and shrinks to 3000, while its 100 rows are few enough to stay. The last file has
    // no end and must be written anew even though the whole of it is shown.
    const Case cases[] = {
        {"a part", jpeg, {150, 0, 300, 200}, {150, 200}},
        {"a large part", large, {0, 0, 5990, 100}, {3000, 100}},
        {"a file that was cut off",
         jpeg.substr(0, jpeg.size() * 2 / 3),
         {0, 0, 300, 200},
         {300, 200}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        ASSERT_TRUE(decode(test.file, &photograph));
        const std::string part = findJpeg(writePdf(photograph, test.part));
        EXPECT_TRUE(part.ends_with("\xFF\xD9"));
        SkBitmap shown;
        ASSERT_TRUE(decode(part, &shown));
        EXPECT_EQ(std::pair(shown.width(), shown.height()),
                  std::pair(test.size.width, test.size.height));
        const SkPMColor first = photograph.getPixel(test.part.left, 2);
        // The tolerance is wider than in the JPEG test above because the pixels are packed once
        // more and may have been reduced too.
        for (int shift = 0; shift < 32; shift += 8)
            EXPECT_NEAR(int(shown.getPixel(0, 2) >> shift & 0xFF), int(first >> shift & 0xFF), 6);
    }

    // Soft edges stay soft.
    ASSERT_TRUE(decode(jpeg, &photograph));
    // A row with a quarter of the full alpha turns the photograph into a picture with
    // transparency, which a PDF holds as a separate mask.
    for (int x = 0; x < 300; ++x)
        photograph.setPixel(x, 0, SkPreMultiplyColor(0x40FF0000));
    EXPECT_NE(writePdf(photograph, {0, 0, 300, 200}).find("/SMask"), std::string::npos);
}

// Readers smooth pictures. Black behind what is transparent would give them a dark edge.
TEST(SkImageTest, TransparentPixelsOfPdfHaveTheColorsBesideThem) {
    SkBitmap logo;
    logo.setConfig(SkBitmap::kARGB_8888_Config, 8, 1);
    ASSERT_TRUE(logo.allocPixels());
    for (int x = 0; x < 8; ++x)
        logo.setPixel(x, 0, 0);
    logo.setPixel(0, 0, SkPreMultiplyColor(0xFF00FF00));  // isn't shown
    logo.setPixel(2, 0, SkPreMultiplyColor(0xFFFF0000));
    logo.setPixel(6, 0, SkPreMultiplyColor(0xFF0000FF));
    const std::string pdf = writePdf(logo, {1, 0, 8, 1});
    // The 7 skips "stream" and its line break. Searching from the colour space on finds the data
    // of the colours and not that of the mask.
    const size_t start = pdf.find("stream\n", pdf.find("/ColorSpace /DeviceRGB")) + 7;
    std::vector<Bytef> colors(7 * 3);
    // It goes in as the room in the buffer, 21 bytes for seven pixels, and comes back as the
    // number unpacked. The rest of the PDF behind the packed data does no harm, as zlib stops
    // where its stream ends.
    uLongf size = colors.size();
    ASSERT_EQ(uncompress(colors.data(), &size, reinterpret_cast<const Bytef*>(&pdf[start]),
                         pdf.size() - start),
              Z_OK);
    const std::vector<Bytef> red{255, 0, 0};
    const std::vector<Bytef> blue{0, 0, 255};
    const std::vector<Bytef> mean{128, 0, 128};
    std::vector<Bytef> expected;
    // Shown are columns 1 to 7, with red in column 2 and blue in column 6. Transparent pixels take
    // the nearer colour, and column 4, equally far from both, takes the mean, where 127.5 is
    // rounded to 128. Green in column 0 lies outside the part and must not leak into column 1.
    for (const auto& color : {red, red, red, mean, blue, blue, blue})
        expected.insert(expected.end(), color.begin(), color.end());
    EXPECT_EQ(colors, expected);
}

// Pixels are made when somebody asks for them; only then does a file show that it has none.
TEST(SkImageTest, PhotographsThatCannotBeDecodedShowNothing) {
    std::string jpeg = encode(picture(30, 20), SkImageEncoder::kJPEG_Type);
    // Removes each quantization table, two marker bytes and the length that follows them. The
    // header still tells the size, but pixels can't be computed without the tables.
    for (size_t table = jpeg.find("\xFF\xDB"); table != std::string::npos;
         table = jpeg.find("\xFF\xDB"))
        jpeg.erase(table, 2 + static_cast<size_t>(jpeg[table + 2] * 256 + jpeg[table + 3]));
    SkBitmap photograph;
    ASSERT_TRUE(decode(jpeg, &photograph));
    EXPECT_EQ(photograph.width(), 30);
    EXPECT_EQ(photograph.readPixels(), nullptr);
    EXPECT_EQ(photograph.getPixel(3, 3), 0u);
    SkBitmap canvas = picture(30, 20);
    const SkPMColor before = canvas.getPixel(3, 3);
    // Drawing such a photograph must leave the canvas as it was and not paint black or clear it.
    SkCanvas(canvas).drawBitmap(photograph, 0, 0);
    EXPECT_EQ(canvas.getPixel(3, 3), before);
    SkDynamicMemoryWStream stream;
    EXPECT_FALSE(SkImageEncoder::EncodeStream(&stream, photograph, SkImageEncoder::kPNG_Type, 90));
    EXPECT_FALSE(writePdf(photograph, {0, 0, 10, 10}).empty());
}

TEST(SkImageTest, PdfWithoutPagesAndFullDisks) {
    SkDynamicMemoryWStream stream;
    EXPECT_TRUE(SkPDFDocument(&stream).finish());
    const std::string pdf(reinterpret_cast<const char*>(stream.getData()), stream.getSize());
    EXPECT_TRUE(pdf.starts_with("%PDF-")) << pdf;

    const auto device = SkRefPtr<SkPDFDevice>::Adopt(new SkPDFDevice({9, 9}, {9, 9}, SkMatrix()));
    // On Linux this device opens like a file, but writing to it fails for lack of space. The
    // stream is thus valid at first, and finish has to report the error.
    SkFILEWStream full("/dev/full");
    ASSERT_TRUE(full.isValid());
    SkPDFDocument document(&full);
    document.appendPage(device.get());
    EXPECT_FALSE(document.finish());
}

}  // namespace
