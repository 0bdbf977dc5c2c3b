/*
 * Feeds the format detection with short byte strings, both complete and cut off, and checks which
 * format it reports. Each string is copied into a buffer of exactly its own length first.
 */
#include "common/graphics/ImageFormat.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

using qro_graphics::ImageFormat;

namespace {

std::string Padded(std::string head, size_t size) {
    head.resize(size, '\0');
    return head;
}

TEST(ImageFormat, KnowsPicturesByTheirFirstBytes) {
    using namespace std::string_literals;
    // The EMF mark sits at offset 40, behind a run of zeros, and data of 48 bytes is still refused
    // while 49 is enough.
    const std::string emf = std::string(40, '\0') + " EMF";
    const struct {
        // Strings with zero bytes inside need the s suffix, because a plain literal would end at
        // the first zero.
        std::string data;
        ImageFormat::IFORMAT format;
    } cases[] = {
        {"BM", ImageFormat::BMP},
        {"B", ImageFormat::NONE},
        {"", ImageFormat::NONE},
        {"GIF", ImageFormat::GIF},
        {"\xFF\xD8\xFF\xE0\0\x10JFIF\0"s, ImageFormat::JPEG},
        {"\xFF\xD8"s, ImageFormat::NONE},
        {"\xFF\xD8\xFF\xE1\0\x10"
         "Exif\0"s,
         ImageFormat::JPEG},
        {"\x89PNG", ImageFormat::PNG},
        {"II*", ImageFormat::TIFF},
        {"MM\0*"s, ImageFormat::NONE},
        {Padded("\xD7\xCD\xC6\x9A", 21), ImageFormat::WMF},
        {Padded("\xD7\xCD\xC6\x9A", 20), ImageFormat::NONE},
        {Padded("\x01\0\x09\0\0\x03"s, 21), ImageFormat::WMF},
        {Padded("\x01\0\x09\0\0\x02"s, 21), ImageFormat::NONE},
        {Padded(emf, 48), ImageFormat::NONE},
        {Padded(emf, 49), ImageFormat::EMF},
        {Padded(std::string(40, '\0') + "FME ", 49), ImageFormat::EMF},
    };
    for (const auto& c : cases) {
        // An exact heap copy shows any read beyond the end.
        const std::unique_ptr<char[]> copy(new char[c.data.size()]);
        std::copy(c.data.begin(), c.data.end(), copy.get());
        // The length is passed separately, as the copy has no terminating zero.
        EXPECT_EQ(ImageFormat::GetSignature(copy.get(), c.data.size()), c.format)
            << testing::PrintToString(c.data);
    }
}

}  // namespace
