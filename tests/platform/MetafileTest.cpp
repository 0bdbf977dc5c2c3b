#include <gtest/gtest.h>

#include <cstdint>
#include <cstring>
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

#include "platform/standin/metafile/Winmf.h"

namespace {

using qro_winmf::Winmf;

constexpr int kSide = 100;
constexpr uint32_t kClear = 0;
constexpr uint32_t kRed = 0xFF0000FF;
constexpr uint32_t kGreen = 0xFF00FF00;
constexpr uint32_t kBlue = 0xFFFF0000;
constexpr uint32_t kBlack = 0xFF000000;
constexpr uint32_t kWhite = 0xFFFFFFFF;

template <typename Number>
std::string bytes(Number number) {
    return {reinterpret_cast<const char*>(&number), sizeof number};
}

std::string ints(std::initializer_list<int64_t> values) {
    std::string result;
    for (const int64_t value : values) {
        result += bytes(static_cast<uint32_t>(value));
    }
    return result;
}

std::string shorts(std::initializer_list<int> values) {
    std::string result;
    for (const int value : values) {
        result += bytes(static_cast<int16_t>(value));
    }
    return result;
}

/// Numbers of EMF records.
enum Record : uint32_t {
    polygon = 3,
    setWindowExtent = 9,
    setViewportExtent = 11,
    setMapMode = 17,
    setBackgroundMode = 18,
    setTextAlign = 22,
    excludeClipRect = 29,
    intersectClipRect = 30,
    saveState = 33,
    restoreState = 34,
    setWorldTransform = 35,
    selectObject = 37,
    createBrush = 39,
    ellipse = 42,
    rectangle = 43,
    beginPath = 59,
    endPath = 60,
    fillPath = 62,
    selectClipPath = 67,
    selectClipRegion = 75,
    bitBlt = 76,
    stretchDib = 81,
    extTextOut = 84,
    polygon16 = 86,
};

std::string record(uint32_t type, const std::string& data = {}) {
    return ints({type, 8 + static_cast<int64_t>(data.size())}) + data;
}

/// A picture of 100 by 100 pixels, drawn without outlines.
std::string emf(const std::string& records) {
    constexpr int64_t noPen = 0x80000008;
    const std::string header = ints({0, 0, kSide - 1, kSide - 1, 0, 0, 10000, 10000}) + " EMF" +
                               ints({0x10000, 0, 0, 0, 0, 0, 0, kSide, kSide, 100, 100});
    return record(1, header) + record(selectObject, ints({noPen})) + records + record(14);
}

std::string useBrush(uint32_t color) {
    return record(createBrush, ints({1, 0, color & 0xFFFFFF, 0})) + record(selectObject, ints({1}));
}

std::string fill(uint32_t color, std::initializer_list<int64_t> box) {
    return useBrush(color) + record(rectangle, ints(box));
}

/// Two by two pixels, blue and white below red and green, over a part of the picture.
std::string drawDib(std::initializer_list<int64_t> source, std::initializer_list<int64_t> target,
                    uint32_t operation, const std::string& pixels) {
    const std::vector<int64_t> to(target);
    const std::string info = ints({40, 2, 2}) + shorts({1, 24}) + ints({0, 0, 0, 0, 0, 0});
    return record(stretchDib, ints({0, 0, 0, 0, to[0], to[1]}) + ints(source) +
                                  ints({80, 40, 120, 16, 0, operation, to[2], to[3]}) + info +
                                  pixels);
}
const std::string kFourColors(
    "\xFF\0\0\xFF\xFF\xFF\0\0"
    "\0\0\xFF\0\xFF\0\0\0",
    16);

class Drawing {
public:
    explicit Drawing(const std::string& file, int side = kSide)
        : side_(side),
          picture_(Winmf::DecodeWinmfFromMemory(file.data(), file.size(), side, side)) {}

    bool success() const { return picture_.success; }
    Winmf::Kind kind() const { return picture_.kind; }
    uint32_t at(int x, int y) const {
        uint32_t pixel;
        std::memcpy(&pixel, picture_.pixels.get() + (y * side_ + x) * 4, sizeof pixel);
        return pixel;
    }
    /// How many pixels of a part aren't clear.
    int inked(int left, int top, int right, int bottom) const {
        int count = 0;
        for (int y = top; y < bottom; ++y) {
            for (int x = left; x < right; ++x) {
                count += at(x, y) != kClear;
            }
        }
        return count;
    }

private:
    int side_;
    Winmf::Picture picture_;
};

TEST(MetafileTest, DrawsEmfRecords) {
    constexpr uint32_t copy = 0xCC0020;
    constexpr uint32_t keepBlack = 0x8800C6;
    constexpr uint32_t keepWhite = 0xEE0086;
    const std::string mask(
        "\0\0\0\xFF\xFF\xFF\0\0"
        "\xFF\xFF\xFF\0\0\0\0\0",
        16);
    const std::string masked(
        "\0\0\xFF\0\0\0\0\0"
        "\0\0\0\0\xFF\0\0\0",
        16);
    const struct {
        const char* name;
        std::string records;
        std::vector<std::pair<std::pair<int, int>, uint32_t>> pixels;
    } cases[] = {
        {"a box on a clear ground",
         fill(kRed, {10, 10, 50, 50}),
         {{{30, 30}, kRed}, {{60, 30}, kClear}, {{5, 5}, kClear}}},
        {"units of its own, upwards",
         record(setMapMode, ints({8})) + record(setWindowExtent, ints({10, -10})) +
             record(setViewportExtent, ints({100, 100})) + fill(kRed, {1, -5, 5, -1}),
         {{{30, 30}, kRed}, {{70, 30}, kClear}, {{30, 70}, kClear}}},
        {"a world that is moved",
         record(setWorldTransform,
                bytes(1.f) + bytes(0.f) + bytes(0.f) + bytes(1.f) + bytes(50.f) + bytes(0.f)) +
             fill(kRed, {0, 0, 20, 20}),
         {{{60, 10}, kRed}, {{10, 10}, kClear}}},
        {"a path with a hole",
         useBrush(kBlue) + record(beginPath) + record(rectangle, ints({10, 10, 90, 90})) +
             record(rectangle, ints({30, 30, 70, 70})) + record(endPath) +
             record(fillPath, ints({0, 0, 0, 0})),
         {{{20, 50}, kBlue}, {{50, 50}, kClear}}},
        {"clips that come and go",
         record(saveState) + record(intersectClipRect, ints({0, 0, 50, 100})) +
             record(excludeClipRect, ints({0, 0, 20, 100})) + fill(kRed, {0, 0, 100, 30}) +
             record(restoreState, ints({-1})) + fill(kGreen, {0, 40, 100, 60}) +
             record(intersectClipRect, ints({0, 0, 10, 10})) +
             record(selectClipRegion, ints({0, 5})) + fill(kBlue, {0, 70, 100, 100}),
         {{{10, 10}, kClear},
          {{30, 10}, kRed},
          {{70, 10}, kClear},
          {{70, 50}, kGreen},
          {{70, 80}, kBlue}}},
        {"a clip along a path",
         record(beginPath) + record(ellipse, ints({0, 0, 100, 100})) + record(endPath) +
             record(selectClipPath, ints({5})) + fill(kRed, {0, 0, 100, 100}),
         {{{50, 50}, kRed}, {{3, 3}, kClear}}},
        {"a bitmap the right way up",
         drawDib({0, 0, 2, 2}, {0, 0, 100, 100}, copy, kFourColors),
         {{{10, 10}, kRed}, {{90, 10}, kGreen}, {{10, 90}, kBlue}, {{90, 90}, kWhite}}},
        {"a mirrored bitmap",
         drawDib({0, 0, 2, 2}, {100, 0, -100, 100}, copy, kFourColors),
         {{{10, 10}, kGreen}, {{90, 10}, kRed}, {{10, 90}, kWhite}, {{90, 90}, kBlue}}},
        {"the lower half of a bitmap",
         drawDib({0, 0, 2, 1}, {0, 0, 100, 100}, copy, kFourColors),
         {{{10, 10}, kBlue}, {{90, 90}, kWhite}}},
        {"a mask that is cut out and then filled",
         fill(kBlue, {0, 50, 50, 100}) + drawDib({0, 0, 2, 2}, {0, 0, 100, 100}, keepBlack, mask) +
             drawDib({0, 0, 2, 2}, {0, 0, 100, 100}, keepWhite, masked),
         {{{10, 10}, kClear}, {{90, 10}, kGreen}, {{10, 90}, kRed}, {{90, 90}, kClear}}},
        {"a blit of the brush",
         useBrush(kGreen) + record(bitBlt, ints({0, 0, 0, 0, 20, 20, 30, 0, 0xF00021, 0, 0}) +
                                               std::string(48, '\0')),
         {{{30, 20}, kGreen}, {{60, 20}, kClear}}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        const Drawing drawing(emf(test.records));
        ASSERT_TRUE(drawing.success());
        EXPECT_EQ(drawing.kind(), Winmf::EMF);
        for (const auto& [place, color] : test.pixels) {
            EXPECT_EQ(drawing.at(place.first, place.second), color)
                << "at " << place.first << ", " << place.second;
        }
    }
}

TEST(MetafileTest, PlacesText) {
    const auto draw = [](int align, const std::u16string& text, std::vector<int64_t> advances) {
        const auto length = static_cast<int64_t>(text.size());
        std::string data =
            ints({0, 0, 0, 0, 1, 0, 0, 50, 50, length, 76, 0, 0, 0, 0, 0, 76 + length * 2}) +
            std::string(reinterpret_cast<const char*>(text.data()), text.size() * 2);
        for (const int64_t advance : advances) {
            data += ints({advance});
        }
        return Drawing(emf(record(setBackgroundMode, ints({1})) +
                           record(setTextAlign, ints({align})) + record(extTextOut, data)));
    };
    constexpr int baseline = 24;
    const Drawing left = draw(baseline, u"HH", {20, 20});
    EXPECT_GT(left.inked(50, 30, 65, 50), 0);
    EXPECT_EQ(left.inked(65, 30, 70, 50), 0) << "the second letter stands where it is told";
    EXPECT_GT(left.inked(70, 30, 85, 50), 0);
    EXPECT_EQ(left.inked(0, 51, 100, 100), 0);

    const Drawing right = draw(baseline | 2, u"HH", {20, 20});
    EXPECT_GT(right.inked(10, 30, 25, 50), 0);
    EXPECT_EQ(right.inked(50, 0, 100, 100), 0);
}

TEST(MetafileTest, DrawsWmfRecords) {
    const auto wmfRecord = [](int function, const std::string& data) {
        return ints({3 + static_cast<int64_t>(data.size()) / 2}) + shorts({function}) + data;
    };
    const auto brush = [&](int red, int green) {
        return wmfRecord(0x02FC, shorts({0, red | green << 8, 0, 0}));
    };
    constexpr int selectObject = 0x012D;
    constexpr int deleteObject = 0x01F0;
    constexpr int rectangle = 0x041B;
    // Ten units wide and high, from -5 on. A new object takes the place of a deleted one.
    const std::string file =
        "\xD7\xCD\xC6\x9A" + shorts({0, -5, -5, 5, 5, 10, 0, 0, 0}) +
        shorts({1, 9, 0x300, 0, 0, 2, 0, 0, 0}) + wmfRecord(0x02FA, shorts({5, 0, 0, 0, 0})) +
        wmfRecord(selectObject, shorts({0})) + brush(255, 0) + brush(0, 0) +
        wmfRecord(deleteObject, shorts({1})) + brush(0, 255) +
        wmfRecord(selectObject, shorts({1})) + wmfRecord(rectangle, shorts({0, 0, -5, -5})) +
        wmfRecord(selectObject, shorts({2})) +
        wmfRecord(0x0324, shorts({4, 0, 0, 5, 0, 5, 5, 0, 5})) + wmfRecord(0, "");
    const Drawing drawing(file);
    ASSERT_TRUE(drawing.success());
    EXPECT_EQ(drawing.kind(), Winmf::WMF);
    EXPECT_EQ(drawing.at(20, 20), kGreen);
    EXPECT_EQ(drawing.at(80, 80), kBlack);
    EXPECT_EQ(drawing.at(80, 20), kClear);
}

TEST(MetafileTest, DamagedPicturesEndCleanly) {
    const std::string first = fill(kRed, {0, 0, 50, 50});
    const std::string second = drawDib({0, 0, 2, 2}, {50, 50, 50, 50}, 0xCC0020, kFourColors);
    const std::string file = emf(first + second);
    for (size_t size = 0; size < file.size(); size += 3) {
        const Drawing cut(file.substr(0, size));
        if (size > emf(first).size()) {
            EXPECT_EQ(cut.at(10, 10), kRed) << "what comes before the damage is drawn";
        }
    }
    EXPECT_FALSE(Drawing(file, 0).success());
    EXPECT_FALSE(Drawing(file, 32767).success()) << "more memory than a picture may have";

    // Records that are longer than the file, and one that never ends.
    EXPECT_EQ(Drawing(emf(first + ints({rectangle, 0xFFFFFFFF}))).at(10, 10), kRed);
    EXPECT_EQ(Drawing(emf(first + ints({rectangle, 0}))).at(10, 10), kRed);
    // Counts and sizes that aren't true.
    const std::string hugeInfo =
        ints({40, 30000, 30000}) + shorts({1, 24}) + ints({0, 0, 0, 0, 0, 0});
    const std::string lies =
        record(polygon, ints({0, 0, 0, 0, 0xFFFFFFFF, 1, 1})) +
        record(stretchDib,
               ints({0, 0, 0, 0, 0, 0, 0, 0, 9, 9, 80, 40, 120, 0xFFFFFFF0, 0, 0xCC0020, 9, 9}) +
                   hugeInfo);
    EXPECT_EQ(Drawing(emf(lies + first)).at(10, 10), kRed);
}

TEST(MetafileTest, StopsAtPicturesThatTakeForever) {
    constexpr int kLines = 60000;
    std::string points;
    for (int i = 0; i < kLines; ++i) {
        points += shorts({i % kSide, i % 2 * kSide * 10});
    }
    const std::string scribble = record(polygon16, ints({0, 0, 0, 0, kLines}) + points);
    std::string scribbles;
    for (int i = 0; i < 20; ++i) {
        scribbles += scribble;
    }
    const Drawing drawing(emf(fill(kRed, {0, 0, 50, 50}) + scribbles + fill(kBlue, {0, 0, 50, 50})),
                          1000);
    EXPECT_TRUE(drawing.success());
    EXPECT_EQ(drawing.at(1, 1), kRed) << "the last box comes too late";
}

}  // namespace
