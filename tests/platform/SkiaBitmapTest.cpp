/*
 * Checks bitmaps from their creation through copying, handing over pixels, encoding, decoding and
 * conversion. The fixture calls StartUp first, and the tests then reach the factory, the encoder
 * and the decoder through their shared instances. Bitmaps come back as raw pointers that the
 * caller owns, so the tests wrap them at once. To decode, a test creates an empty bitmap of type
 * NONE and lets the decoder fill it.
 */
#include "platform/graphics/SkiaBitmap.h"

#include <gtest/gtest.h>

#include <numeric>

#include "common/graphics/BitmapDecoder.h"
#include "common/graphics/BitmapEncoder.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/BitmapInfo.h"
#include "common/graphics/Rect.h"
#include "platform/StartUp.h"
#include "platform/graphics/ImageIO.h"
#include "support/TemporaryFolder.h"

namespace {

using qro_graphics::Bitmap;
using qro_graphics::BitmapDecoder;
using qro_graphics::BitmapFactory;
using qro_graphics::BitmapInfo;
using qro_graphics::BitmapType;
using qro_graphics::ImageFormat;
using BitmapPointer = std::unique_ptr<Bitmap>;

class SkiaBitmapTest : public testing::Test {
protected:
    SkiaBitmapTest() { qro_ni::StartUp(); }

    // Every byte differs from its neighbours.
    static BitmapPointer CreatePicture(unsigned int width, unsigned int height,
                                       BitmapType::CONFIG config) {
        BitmapPointer bitmap(BitmapFactory::instance->Create(width, height, config));
        auto* bytes = static_cast<unsigned char*>(bitmap->GetPixels());
        // The values wrap around after 255, so the byte at offset n holds n modulo 256. The size_t
        // keeps the product from overflowing 32 bits.
        std::iota(bytes, bytes + size_t{bitmap->GetRowBytes()} * height, 0);
        return bitmap;
    }
    static unsigned char GetByte(const Bitmap& bitmap, unsigned int row, unsigned int column) {
        // The column counts bytes, not pixels, so callers multiply by the pixel size.
        return static_cast<unsigned char*>(bitmap.GetPixels())[row * bitmap.GetRowBytes() + column];
    }
};

TEST_F(SkiaBitmapTest, CreatesAndCopies) {
    BitmapFactory& factory = *BitmapFactory::instance;
    const BitmapPointer blank(factory.Create(3, 2, BitmapType::ARGB_8888));
    ASSERT_TRUE(blank);
    EXPECT_EQ(blank->GetRowBytes(), 12u);
    // The 24 bytes are both rows of 12; the column simply runs on past the end of row 0.
    for (unsigned int i = 0; i < 24; ++i)
        EXPECT_EQ(GetByte(*blank, 0, i), 0);
    // In 32 bits, this width times 4 bytes would wrap around to 0 and look like a tiny row.
    EXPECT_EQ(factory.Create(0x80000000, 2, BitmapType::ARGB_8888), nullptr);
    // Each side is harmless alone, but 60000 * 60000 * 4 is 14.4 billion bytes, more than 32 bits
    // can count.
    EXPECT_EQ(factory.Create(60000, 60000, BitmapType::ARGB_8888), nullptr);

    for (const auto& [config, pixelSize] :
         {std::pair(BitmapType::ARGB_8888, 4u), std::pair(BitmapType::RGB_565, 2u),
          std::pair(BitmapType::ALPHA_8, 1u)}) {
        const BitmapPointer picture = CreatePicture(10, 10, config);
        const BitmapPointer copy(factory.Clone(picture.get()));
        ASSERT_TRUE(copy);
        EXPECT_EQ(GetByte(*copy, 9, 10 * pixelSize - 1), GetByte(*picture, 9, 10 * pixelSize - 1));
        // The width of 4.9 is cut down to 4 whole pixels.
        const BitmapPointer part(factory.Clone(picture.get(), {2, 3, 4.9f, 5}));
        ASSERT_TRUE(part);
        EXPECT_EQ(part->GetWidth(), 4u);
        EXPECT_EQ(part->GetConfig(), config);
        EXPECT_EQ(GetByte(*part, 0, 0), GetByte(*picture, 3, 2 * pixelSize));
        // The last byte of the part: row 4 is row 3 + 4 = 7 of the picture, and its columns end at
        // pixel 2 + 4 = 6.
        EXPECT_EQ(GetByte(*part, 4, 4 * pixelSize - 1), GetByte(*picture, 7, 6 * pixelSize - 1));
    }
    const BitmapPointer picture = CreatePicture(10, 10, BitmapType::ARGB_8888);
    EXPECT_EQ(factory.Clone(picture.get(), {0, 0, 10, 10}), nullptr) << "it reaches the edge";
    // A part that begins outside the picture is refused, not cut to fit.
    EXPECT_EQ(factory.Clone(picture.get(), {-1, 0, 5, 5}), nullptr);
}

TEST_F(SkiaBitmapTest, HandsOverItsPixels) {
    const BitmapPointer source = CreatePicture(4, 4, BitmapType::ARGB_8888);
    const BitmapPointer target(BitmapFactory::instance->Create(0, 0, BitmapType::NONE));
    ASSERT_TRUE(target) << "for a decoder to fill";
    EXPECT_FALSE(target->IsValid());
    // This moves the pixels: the target takes them over and the source is left invalid.
    target->SetBitmap(source.get());
    EXPECT_EQ(target->GetWidth(), 4u);
    EXPECT_EQ(GetByte(*target, 0, 5), 5);
    EXPECT_FALSE(source->IsValid());

    auto* pixels = new unsigned char[2 * 3 * 4]();
    // The cast relies on the factory creating SkiaBitmap objects.
    auto& owner = static_cast<qro_ni::SkiaBitmap&>(*source);
    // The bitmap takes over the array, so the test must not delete it. It holds 2 x 3 pixels of 4
    // bytes.
    owner.SetOwnedPixels(pixels, 2, 3);
    target->SetBitmap(source.get());
    // The same address shows that the pixels were moved on without being copied.
    EXPECT_EQ(target->GetPixels(), pixels);
    // These pixels are replaced straight away, so the bitmap has to let go of them when it
    // receives the next line's object.
    owner.SetOwnedPixels(new unsigned char[4], 1, 1);
    owner.SetBitmap(new SkBitmap);
}

TEST_F(SkiaBitmapTest, EncodesAndDecodes) {
    const BitmapPointer picture(BitmapFactory::instance->Create(20, 10, BitmapType::ARGB_8888));
    // In memory the bytes are FF 00 00 FF, red first and alpha last, on a little-endian machine.
    // The count is 20 * 10 pixels.
    std::fill_n(static_cast<unsigned int*>(picture->GetPixels()), 200, 0xFF0000FF);
    qro_graphics::BitmapEncoder& encoder = *qro_graphics::BitmapEncoder::instance;
    BitmapDecoder& decoder = *BitmapDecoder::instance;

    for (const auto format : {ImageFormat::PNG, ImageFormat::JPEG}) {
        BitmapInfo file;
        ASSERT_TRUE(encoder.EncodeImageFromMemory(picture.get(), format, file, 90));
        // The encoder allocates the data and the caller has to free it with delete[].
        const std::unique_ptr<char[]> data(file.data);
        BitmapInfo header;
        const ImageFormat found =
            decoder.DecodeImageHeaderFromMemory(data.get(), file.size, &header);
        EXPECT_TRUE(found.IsSuccess());
        EXPECT_EQ(found.GetFormat(), format);
        EXPECT_EQ(header.width, 20u);
        EXPECT_EQ(header.height, 10u);
        EXPECT_EQ(header.config, BitmapType::ARGB_8888);

        const BitmapPointer decoded(BitmapFactory::instance->Create(0, 0, BitmapType::NONE));
        EXPECT_TRUE(
            decoder.DecodeImageFromMemory(decoded.get(), data.get(), file.size).IsSuccess());
        ASSERT_EQ(decoded->GetWidth(), 20u);
        // JPEG changes colours slightly, so the bytes are compared with limits instead of exact
        // values.
        EXPECT_GT(GetByte(*decoded, 5, 0), 250) << "red";
        EXPECT_LT(GetByte(*decoded, 5, 2), 5);
        // Only the first 20 bytes are passed, which is too little for either format.
        EXPECT_FALSE(decoder.DecodeImageFromMemory(decoded.get(), data.get(), 20).IsSuccess());
        EXPECT_EQ(decoded->GetWidth(), 20u) << "a failure leaves the bitmap as it was";
    }
    BitmapInfo file;
    EXPECT_FALSE(encoder.EncodeImageFromMemory(picture.get(), ImageFormat::BMP, file, 90));
    // A refused format leaves no data behind that the caller would have to free.
    EXPECT_EQ(file.data, nullptr);

    const test_support::TemporaryFolder folder;
    const std::string path = folder.GetPath("picture.png");
    EXPECT_TRUE(qro_ni::ImageIO::SaveImageFile(path, picture.get(), ImageFormat::PNG));
    // The folder "no" doesn't exist, and saving doesn't create it.
    EXPECT_FALSE(qro_ni::ImageIO::SaveImageFile(folder.GetPath("no/picture.png"), picture.get(),
                                                ImageFormat::PNG));
    EXPECT_EQ(decoder.DecodeImageHeaderFromFile(path.c_str(), &file).GetFormat(), ImageFormat::PNG);
}

TEST_F(SkiaBitmapTest, ConvertsPixels) {
    const BitmapPointer picture(BitmapFactory::instance->Create(3, 3, BitmapType::RGB_565));
    // Index 4 is the middle of the 3 x 3 pixels, and F800 sets the five red bits alone.
    static_cast<uint16_t*>(picture->GetPixels())[4] = 0xF800;
    const std::unique_ptr<unsigned int[]> tile(picture->CreatePatternBitmapByGif());
    ASSERT_TRUE(tile);
    EXPECT_EQ(tile[0], 0xFF000000);
    // The tile is 8 pixels wide, so 9 is row 1, column 1, the red middle. The full five bits
    // become FF.
    EXPECT_EQ(tile[9], 0xFFFF0000);
    // The tile's last pixel lies outside the small picture and stays transparent, unlike the
    // opaque black of pixel 0.
    EXPECT_EQ(tile[63], 0u);

    BitmapDecoder::instance->ChangeDecodeImageToARGBImage(picture.get());
    EXPECT_EQ(picture->GetConfig(), BitmapType::ARGB_8888);
    // The bitmap is converted in place: the red pixel now starts at byte 4 of its row, with red
    // first.
    EXPECT_EQ(GetByte(*picture, 1, 4), 255);
}

TEST_F(SkiaBitmapTest, KnowsTheSizeOfMetafiles) {
    // A frame of 50.8 x 25.4 mm.
    int32_t emf[12] = {1, 108, 0, 0, 0, 0, 100, 200, 100 + 5080, 200 + 2540, 0x464D4520};
    int width = 0;
    int height = 0;
    // The frame doesn't start at zero, so its edges have to be subtracted: 5080 hundredths of a
    // millimetre are 2 inches, or 192 pixels at 96 to the inch.
    BitmapDecoder::instance->GetWinmfOrgSizeFromMemory(reinterpret_cast<char*>(emf), sizeof emf,
                                                       width, height);
    EXPECT_EQ(width, 192);
    EXPECT_EQ(height, 96);

    const uint16_t wmf[11] = {0xCDD7, 0x9AC6, 0, 0, 0, 2880, 1440, 1440};
    // Here the size comes in units of which the header tells how many make an inch: 2880 / 1440 is
    // 2 inches, again 192 pixels.
    BitmapDecoder::instance->GetWinmfOrgSizeFromMemory(reinterpret_cast<const char*>(wmf),
                                                       sizeof wmf, width, height);
    EXPECT_EQ(width, 192);
    EXPECT_EQ(height, 96);
}

}  // namespace
