/*
 * Checks that an ImageManager keeps one picture for each digest, tells the index under which it is
 * held and takes over only pictures that are new to it.
 */
#include <cstring>
#include <memory>
#include <string_view>

#include <gtest/gtest.h>

#include "drawing/model/ImageManager.h"

using namespace qro_drawing;
using Kind = qro_graphics::ImageFormat;

namespace {

// The bytes are copied into an array that is passed on as a raw pointer and not freed here.
std::unique_ptr<Image> NewImage(std::string_view bytes, Kind::IFORMAT kind = Kind::PNG,
                                const unsigned char* digest = nullptr) {
    char* data = new char[bytes.size()];
    std::memcpy(data, bytes.data(), bytes.size());
    return std::make_unique<Image>(data, bytes.size(), kind, digest);
}

}  // namespace

TEST(ImageManagerTest, KeepsEqualPicturesOnce) {
    ImageManager manager;
    int index = -1;
    std::unique_ptr<Image> cat = NewImage("abc");
    // The digest of "abc" in RFC 1320.
    const Image::Digest digest = {0xa4, 0x48, 0x01, 0x7a, 0xaf, 0x21, 0xd8, 0x52,
                                  0x5f, 0xc1, 0x0a, 0xe8, 0x7a, 0xa6, 0x72, 0x9d};
    EXPECT_EQ(cat->GetDigest(), digest);
    // Taken before release() empties cat, to compare it later with what the manager returns.
    const Image* held = cat.get();
    // The result false means that the picture was new and now belongs to the manager.
    EXPECT_FALSE(manager.AddImage(cat.release(), index));
    EXPECT_EQ(index, 0);
    EXPECT_FALSE(manager.AddImage(NewImage("dog").release(), index));
    EXPECT_EQ(index, 1);

    // These stay with their makers: the same bytes, and other bytes said to be the same.
    EXPECT_TRUE(manager.AddImage(NewImage("abc", Kind::JPEG).get(), index));
    EXPECT_EQ(index, 0);
    // Reset, so that the 0 below can only come from the next call.
    index = -1;
    EXPECT_TRUE(manager.AddImage(NewImage("bird", Kind::PNG, digest.data()).get(), index));
    EXPECT_EQ(index, 0);

    EXPECT_EQ(manager.GetImageCount(), 2);
    EXPECT_EQ(manager.GetImage(0), held);
    EXPECT_EQ(std::string_view(held->GetData(), held->GetSize()), "abc");
    EXPECT_EQ(held->GetKind(), Kind::PNG);
    EXPECT_EQ(manager.GetImage(-1), nullptr);
    EXPECT_EQ(manager.GetImage(2), nullptr);
}
