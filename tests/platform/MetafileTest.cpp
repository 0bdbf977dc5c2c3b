/*
 * Builds small EMF, EMF+ and WMF files as strings and checks what Winmf paints from them. Helpers
 * such as ints, shorts and floats turn numbers into file bytes; record, plus and wmfRecord put
 * type and size before them, and emf encloses EMF records in a header and an end. Drawing decodes
 * such a file in its constructor and lets a test read pixels or count the inked ones. The later
 * tests feed it damaged, endless or tangled pictures, which must still come to an end. The test
 * that adds fonts to FontFinder takes them back.
 */
#include <gtest/gtest.h>
#include <hb.h>

#include <cstdint>
#include <cstring>
#include <ctime>
#include <initializer_list>
#include <random>
#include <string>
#include <utility>
#include <vector>

#include "platform/standin/metafile/FontFinder.h"
#include "platform/standin/metafile/Winmf.h"
#include "support/TemporaryFolder.h"

namespace {

using namespace std::string_literals;
using qro_winmf::Winmf;

constexpr int kSide = 100;
constexpr uint32_t kClear = 0;
// Pixels hold red in the lowest byte, as the colors of EMF records do, so these constants serve
// for brushes too. EMF+ colors have red and blue the other way round.
constexpr uint32_t kRed = 0xFF0000FF;
constexpr uint32_t kGreen = 0xFF00FF00;
constexpr uint32_t kBlue = 0xFFFF0000;
constexpr uint32_t kBlack = 0xFF000000;
constexpr uint32_t kWhite = 0xFFFFFFFF;

template <typename Number>
std::string bytes(Number number) {
    // The bytes are copied in the order of the host, which must be little-endian, as metafiles
    // are.
    return {reinterpret_cast<const char*>(&number), sizeof number};
}

// The wide type lets negative numbers and unsigned ones up to 0xFFFFFFFF stand in one list; the
// cast keeps the low 32 bits, so -10 becomes 0xFFFFFFF6.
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
    maskBlit = 78,
    stretchDib = 81,
    createFont = 82,
    extTextOut = 84,
    polygon16 = 86,
    createExtendedPen = 95,
};

std::string record(uint32_t type, const std::string& data = {}) {
    // The size counts the 8 bytes of type and size as well.
    return ints({type, 8 + static_cast<int64_t>(data.size())}) + data;
}

/// A picture of 100 by 100 pixels, drawn without outlines.
std::string emf(const std::string& records) {
    constexpr int64_t noPen = 0x80000008;
    // The device is 100 pixels and 100 millimetres wide and the frame 10000 hundredths of a
    // millimetre, so one unit is one pixel of a Drawing of side 100. The header's fields for file
    // size and number of records are left 0.
    const std::string header = ints({0, 0, kSide - 1, kSide - 1, 0, 0, 10000, 10000}) + " EMF" +
                               ints({0x10000, 0, 0, 0, 0, 0, 0, kSide, kSide, 100, 100});
    return record(1, header) + record(selectObject, ints({noPen})) + records + record(14);
}

std::string useBrush(uint32_t color) {
    // Each brush becomes object 1 again, so other objects of a test, such as a font or a pen, take
    // number 2.
    return record(createBrush, ints({1, 0, color & 0xFFFFFF, 0})) + record(selectObject, ints({1}));
}

std::string fill(uint32_t color, std::initializer_list<int64_t> box) {
    return useBrush(color) + record(rectangle, ints(box));
}

/// The header of two by two pixels.
const std::string kDibInfo = ints({40, 2, 2}) + shorts({1, 24}) + ints({0, 0, 0, 0, 0, 0});

/// Two by two pixels, blue and white below red and green, over a part of the picture.
std::string drawDib(std::initializer_list<int64_t> source, std::initializer_list<int64_t> target,
                    uint32_t operation, const std::string& pixels) {
    const std::vector<int64_t> to(target);
    // Source and target are x, y, width and height, the target's size standing at the end of the
    // record's numbers. Offsets count from the start of the record: 8 + 18 * 4 = 80 for the
    // bitmap's header, 80 + 40 = 120 for its pixels. The 16 bytes are two rows of 2 * 3 = 6 bytes,
    // each filled up to 8.
    return record(stretchDib, ints({0, 0, 0, 0, to[0], to[1]}) + ints(source) +
                                  ints({80, 40, 120, 16, 0, operation, to[2], to[3]}) + kDibInfo +
                                  pixels);
}
// The lower row comes first, each pixel as blue, green, red. The length has to be given, since the
// text would end at its first zero byte.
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
    // The range isn't checked: x and y must lie within the side, and the picture must have pixels.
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
    // keepBlack combines source and target with AND, so white leaves the target and black clears
    // it; keepWhite uses OR, so black leaves the target.
    constexpr uint32_t copy = 0xCC0020;
    constexpr uint32_t keepBlack = 0x8800C6;
    constexpr uint32_t keepWhite = 0xEE0086;
    // Lower row black, white; upper row white, black. The picture in masked has red and green
    // where this is black, so the cut must remove the blue box first or red would mix with it.
    const std::string mask(
        "\0\0\0\xFF\xFF\xFF\0\0"
        "\xFF\xFF\xFF\0\0\0\0\0",
        16);
    const std::string masked(
        "\0\0\xFF\0\0\0\0\0"
        "\0\0\0\0\xFF\0\0\0",
        16);
    // In the upwards case a unit is 100 / 10 = 10 pixels and y is turned over, so the box from -5
    // to -1 covers rows 10 to 50. The clips leave columns 20 to 50 until the state is restored,
    // and a region of 0 bytes with mode 5 drops the clip. A source of height 1 is the lowest row
    // of the bitmap. The blit through a mask draws where the mask is white. The blit of the brush
    // has height 0, yet row 20 must be painted.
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
        {"a blit through a mask",
         record(setMapMode, ints({8})) + record(setWindowExtent, ints({2, 2})) +
             record(setViewportExtent, ints({100, 100})) +
             record(maskBlit, ints({0, 0, 0, 0, 0, 0, 2, 2, 0xAACC0020, 0, 0}) +
                                  std::string(32, '\0') +
                                  ints({128, 40, 168, 16, 0, 0, 0, 184, 40, 224, 16}) + kDibInfo +
                                  kFourColors + kDibInfo + mask),
         {{{25, 25}, kRed}, {{75, 25}, kClear}, {{25, 75}, kClear}, {{75, 75}, kWhite}}},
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

/// Numbers of EMF+ records, and of the kinds of objects, which stand above an object's own number.
enum PlusRecord : int {
    plusHeader = 0x4001,
    plusObject = 0x4008,
    plusFillRects = 0x400A,
    plusFillPath = 0x4014,
    plusDrawLines = 0x400D,
    plusDrawImage = 0x401A,
    plusDrawString = 0x401C,
    plusSave = 0x4025,
    plusRestore = 0x4026,
    plusScaleWorld = 0x402E,
    plusSetClipRect = 0x4032,
};
enum PlusKind : int {
    plusBrush = 0x100,
    plusPen = 0x200,
    plusPath = 0x300,
    plusImage = 0x500,
    plusFont = 0x600,
};

std::string plus(int type, int flags, const std::string& data = {}) {
    const auto size = static_cast<int64_t>(data.size());
    // The head takes 12 bytes: two shorts, the whole size and the size of the data.
    return shorts({type, flags}) + ints({12 + size, size}) + data;
}

std::string floats(std::initializer_list<float> values) {
    std::string result;
    for (const float value : values) {
        result += bytes(value);
    }
    return result;
}

std::string plusComment(const std::string& records) {
    return record(70, ints({4 + static_cast<int64_t>(records.size())}) + "EMF+" + records);
}

std::string plusFill(uint32_t argb, std::initializer_list<float> box) {
    // With this flag the first number is a color, otherwise the number of a brush object, as for
    // the gradient below.
    constexpr int isColor = 0x8000;
    return plus(plusFillRects, isColor, ints({argb, 1}) + floats(box));
}

TEST(MetafileTest, DrawsEmfPlusRecords) {
    // EMF+ colors are ARGB, so red is the number that kBlue has among the pixels.
    constexpr uint32_t red = 0xFFFF0000;
    constexpr uint32_t green = 0xFF00FF00;
    constexpr int isPiece = 0x8000;
    const std::string gradient =
        ints({0, 4, 0, 0}) + floats({0, 0, 100, 100}) + ints({0xFF000000, 0xFFFFFFFF, 0, 0});
    // 12 bytes of head, 12 of points and 3 of point types make the 27 that each piece names as the
    // whole size. The cut after 10 bytes falls inside the head, so the pieces must be joined
    // before the path is read.
    const std::string triangle =
        ints({0, 3, 0x4000}) + shorts({0, 0, 100, 0, 0, 100}) + std::string("\0\1\x81", 3);
    const std::string pixels = ints({0, 1, 2, 1, 8, 0x26200A, 0, 0xFFFF0000, 0xFF0000FF});
    const std::string pen = ints({0, 0, 0, 0}) + floats({20}) + ints({0, 0, green});
    // Half transparent red is stored multiplied, as 0x80000080. Under a scale of 10 the clip of 2
    // units ends at pixel 20, so the red box of 50 pixels is cut there; after plusRestore with the
    // same number 7, the green box covers 50 to 55 unscaled. The pen is 20 wide and covers rows 40
    // to 60.
    const struct {
        const char* name;
        std::string records;
        std::vector<std::pair<std::pair<int, int>, uint32_t>> pixels;
    } cases[] = {
        {"a translucent box",
         plusFill(0x80FF0000, {10, 10, 40, 40}),
         {{{30, 30}, 0x80000080}, {{60, 30}, kClear}}},
        {"a scale and a clip that end",
         plus(plusSave, 0, ints({7})) + plus(plusScaleWorld, 0, floats({10, 10})) +
             plus(plusSetClipRect, 0x100, floats({0, 0, 2, 2})) + plusFill(red, {0, 0, 5, 5}) +
             plus(plusRestore, 0, ints({7})) + plusFill(green, {50, 50, 5, 5}),
         {{{10, 10}, kRed}, {{30, 30}, kClear}, {{52, 52}, kGreen}, {{60, 60}, kClear}}},
        {"a path that comes in two pieces",
         plus(plusObject, isPiece | plusPath | 3, ints({27}) + triangle.substr(0, 10)) +
             plus(plusObject, isPiece | plusPath | 3, ints({27}) + triangle.substr(10)) +
             plus(plusFillPath, isPiece | 3, ints({red})),
         {{{20, 20}, kRed}, {{80, 80}, kClear}}},
        {"a line",
         plus(plusObject, plusPen | 1, pen) +
             plus(plusDrawLines, 0x4001, ints({2}) + shorts({0, 50, 100, 50})),
         {{{50, 45}, kGreen}, {{50, 55}, kGreen}, {{50, 65}, kClear}}},
        {"half of a picture",
         plus(plusObject, plusImage | 2, pixels) +
             plus(plusDrawImage, 2, ints({0, 2}) + floats({1, 0, 1, 1, 0, 0, 50, 50})),
         {{{25, 25}, kBlue}, {{75, 25}, kClear}}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        // The header is in a comment of its own, so the state of EMF+ has to last from one comment
        // to the next.
        const Drawing drawing(emf(plusComment(plus(plusHeader, 0)) + plusComment(test.records)));
        ASSERT_TRUE(drawing.success());
        for (const auto& [place, color] : test.pixels) {
            EXPECT_EQ(drawing.at(place.first, place.second), color)
                << "at " << place.first << ", " << place.second;
        }
    }

    const Drawing shaded(
        emf(plusComment(plus(plusHeader, 0) + plus(plusObject, plusBrush, gradient) +
                        plus(plusFillRects, 0, ints({0, 1}) + floats({0, 0, 100, 100})))));
    EXPECT_LT(shaded.at(10, 50) & 0xFF, 50u);
    EXPECT_GT(shaded.at(90, 50) & 0xFF, 200u);

    const std::string font = ints({0}) + floats({20}) + ints({2, 0, 0, 0});
    const Drawing text(emf(
        plusComment(plus(plusHeader, 0) + plus(plusObject, plusFont | 4, font) +
                    plus(plusDrawString, 0x8004,
                         ints({red, 9, 1}) + floats({40, 40, 60, 60}) + std::string("H\0", 2)))));
    EXPECT_GT(text.inked(40, 40, 70, 70), 0);
    EXPECT_EQ(text.inked(0, 0, 40, 100), 0);

    // Flag 1 in the header says that the file holds the picture twice, in EMF+ and in plain
    // records; the plain ones are then drawn and the red box is not.
    const Drawing twice(emf(plusComment(plus(plusHeader, 1) + plusFill(red, {0, 0, 50, 50})) +
                            fill(kGreen, {50, 50, 100, 100})));
    EXPECT_EQ(twice.at(10, 10), kClear) << "ordinary records say it again";
    EXPECT_EQ(twice.at(80, 80), kGreen);
}

TEST(MetafileTest, PlacesText) {
    const auto draw = [](int align, const std::u16string& text, std::vector<int64_t> advances) {
        const auto length = static_cast<int64_t>(text.size());
        // 17 numbers after the 8 bytes of head put the text at 8 + 17 * 4 = 76; the advances
        // follow its 2 bytes per letter.
        std::string data =
            ints({0, 0, 0, 0, 1, 0, 0, 50, 50, length, 76, 0, 0, 0, 0, 0, 76 + length * 2}) +
            std::string(reinterpret_cast<const char*>(text.data()), text.size() * 2);
        for (const int64_t advance : advances) {
            data += ints({advance});
        }
        // Mode 1 is transparent. An opaque ground behind the letters would count as ink.
        return Drawing(emf(record(setBackgroundMode, ints({1})) +
                           record(setTextAlign, ints({align})) + record(extTextOut, data)));
    };
    constexpr int baseline = 24;
    const Drawing left = draw(baseline, u"HH", {20, 20});
    EXPECT_GT(left.inked(50, 30, 65, 50), 0);
    EXPECT_EQ(left.inked(65, 30, 70, 50), 0) << "the second letter stands where it is told";
    EXPECT_GT(left.inked(70, 30, 85, 50), 0);
    EXPECT_EQ(left.inked(0, 51, 100, 100), 0);

    // Right alignment ends the text at 50, so two advances of 20 make it start at 10.
    const Drawing right = draw(baseline | 2, u"HH", {20, 20});
    EXPECT_GT(right.inked(10, 30, 25, 50), 0);
    EXPECT_EQ(right.inked(50, 0, 100, 100), 0);
}

/// A copy of a font that shows a character for one code, and nothing else, as fonts of symbols do.
std::string makeSymbolFont(char32_t character, uint8_t code) {
    const SkRefPtr<SkTypeface> original = FontFinder::FindFor(character, {"DejaVu Sans"});
    EXPECT_TRUE(original);
    hb_blob_t* file = hb_blob_create_from_file(original->path().c_str());
    hb_face_t* face = hb_face_create(file, static_cast<unsigned>(original->faceIndex()));
    hb_face_t* symbols = hb_face_builder_create();
    // The tables are taken as they are except cmap, which maps codes to glyphs and is made anew
    // below. The builder keeps its own reference, so the one held here is released.
    for (const char* name :
         {"head", "hhea", "hmtx", "maxp", "loca", "glyf", "name", "post", "OS/2"}) {
        const hb_tag_t tag = hb_tag_from_string(name, 4);
        hb_blob_t* table = hb_face_reference_table(face, tag);
        hb_face_builder_add_table(symbols, tag, table);
        hb_blob_destroy(table);
    }
    // One table for the platform 3, encoding 0, in format 4, with one range and the last one.
    const int letter = 0xF000 + code;
    const int glyph = static_cast<int>(original->glyphOf(character));
    std::string codes;
    // A glyph is the code plus its range's delta, modulo 65536: letter + (glyph - letter) = glyph,
    // and for the closing range 0xFFFF + 1 = 0, the missing glyph. The 32 is the length in bytes
    // of the 16 numbers from the second 4 on, where the format begins.
    for (
        const int value :
        {0, 1, 3, 0, 0, 12, 4, 32, 0, 4, 4, 1, 0, letter, 0xFFFF, 0, letter, 0xFFFF, glyph - letter,
         1, 0, 0}) {
        // Fonts are big-endian, unlike the metafiles above.
        codes += {static_cast<char>(value >> 8), static_cast<char>(value)};
    }
    // READONLY makes no copy, so codes must live until the font has been put together.
    hb_blob_t* table = hb_blob_create(codes.data(), static_cast<unsigned>(codes.size()),
                                      HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_builder_add_table(symbols, HB_TAG('c', 'm', 'a', 'p'), table);
    hb_blob_t* made = hb_face_reference_blob(symbols);
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(made, &size);
    // Copied before made is destroyed, as bytes points into it.
    std::string font(bytes, size);
    for (hb_blob_t* blob : {made, table, file}) {
        hb_blob_destroy(blob);
    }
    hb_face_destroy(symbols);
    hb_face_destroy(face);
    return font;
}

/// One letter of a font of symbols, whose baseline begins at (20, 80).
std::string drawSymbol(std::u16string fontName, char code) {
    // The number packs italic, underline, strikeout and charset, a byte each; charset 2 for
    // symbols is the highest byte.
    constexpr int64_t symbolCharset = int64_t{2} << 24;
    fontName.resize(32);
    const std::string font =
        ints({2, -60, 0, 0, 0, 400, symbolCharset, 0}) +
        std::string(reinterpret_cast<const char*>(fontName.data()), fontName.size() * 2);
    // The code and the zero after it are one UTF-16 character; two more zeros fill up to 4 bytes.
    const std::string letter =
        ints({0, 0, 0, 0, 1, 0, 0, 20, 80, 1, 76, 0, 0, 0, 0, 0, 78}) + code + std::string(3, '\0');
    return emf(record(createFont, font) + record(selectObject, ints({2})) +
               record(setBackgroundMode, ints({1})) + record(setTextAlign, ints({24})) +
               record(extTextOut, letter));
}

// Equations of old documents have their Greek letters in the font Symbol. What it calls 0xB4 is a
// letter of Unicode that has the code of another one there.
TEST(MetafileTest, FontsOfSymbolsShowTheirOwnLetters) {
    const test_support::TemporaryFolder folder;
    for (const char code : {'a', '\xB4'}) {
        const std::string name = "symbols" + std::to_string(code) + ".ttf";
        folder.Write(name, makeSymbolFont(U'\u25A0', static_cast<uint8_t>(code)));
        const std::string path = folder.GetPath(name);
        const char* const paths[] = {path.c_str()};
        const char* const names[] = {"Symbol"};
        FontFinder::SetExtraFonts(paths, names, 1);
        const Drawing drawing(drawSymbol(u"Symbol", code));
        // The list isn't tied to a Drawing, so it is emptied for later tests; this picture has
        // been decoded already.
        FontFinder::SetExtraFonts(nullptr, nullptr, 0);
        EXPECT_EQ(drawing.at(45, 55), kBlack) << "a square";
        EXPECT_EQ(drawing.inked(40, 50, 50, 60), 100);
    }
}

// The font itself is hardly ever there.
TEST(MetafileTest, OtherFontsShowTheSymbolsOfWingdings) {
    // In Wingdings the letter n is a black square, U+25A0, which other fonts have under that
    // number.
    const Drawing drawing(drawSymbol(u"Wingdings", 'n'));
    EXPECT_EQ(drawing.at(45, 55), kBlack) << "a square";
    EXPECT_EQ(drawing.inked(40, 50, 50, 60), 100);
}

TEST(MetafileTest, DrawsWmfRecords) {
    const auto wmfRecord = [](int function, const std::string& data) {
        // WMF counts a record in words of 2 bytes: 3 for size and function, then the data.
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
    // The pen is object 0, red 1 and black 2; red is deleted and green takes 1. A unit is 10
    // pixels. The rectangle, stored as bottom, right, top, left, covers pixels 0 to 50 in green,
    // and the polygon 50 to 100 in black.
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
        // emf(first) ends with a record of 8 bytes, so a longer cut surely holds the whole red
        // box.
        if (size > emf(first).size()) {
            EXPECT_EQ(cut.at(10, 10), kRed) << "what comes before the damage is drawn";
        }
    }
    const std::string plusPicture = ints({0, 1, 2, 1, 8, 0x26200A, 0, 0xFFFF0000, 0xFF0000FF});
    const std::string plusFile = emf(plusComment(
        plus(plusHeader, 0) + plus(plusObject, plusImage, plusPicture) +
        plus(plusDrawImage, 0, ints({0, 2}) + floats({0, 0, 2, 1, 0, 0, 50, 50})) +
        plus(plusObject, plusPath, ints({0, 0xFFFFFFF, 0x5000}) + std::string(20, '\x7F'))));
    for (size_t size = 0; size < plusFile.size(); ++size) {
        const Drawing cut(plusFile.substr(0, size));
    }
    EXPECT_FALSE(Drawing(file, 0).success());
    EXPECT_FALSE(Drawing(file, 32767).success()) << "more memory than a picture may have";

    // Records that are longer than the file, and one that never ends.
    EXPECT_EQ(Drawing(emf(first + ints({rectangle, 0xFFFFFFFF}))).at(10, 10), kRed);
    // A reader that moves on by this size of 0 would stay at the same record forever.
    EXPECT_EQ(Drawing(emf(first + ints({rectangle, 0}))).at(10, 10), kRed);
    // Counts and sizes that aren't true.
    const std::string hugeInfo =
        ints({40, 30000, 30000}) + shorts({1, 24}) + ints({0, 0, 0, 0, 0, 0});
    // 0xFFFFFFF0 + 120 wraps around to 104 in 32 bits and would seem to lie within the file. Since
    // the red box follows, bad records must be skipped and not end the picture.
    const std::string lies =
        record(polygon, ints({0, 0, 0, 0, 0xFFFFFFFF, 1, 1})) +
        record(stretchDib,
               ints({0, 0, 0, 0, 0, 0, 0, 0, 9, 9, 80, 40, 120, 0xFFFFFFF0, 0, 0xCC0020, 9, 9}) +
                   hugeInfo);
    EXPECT_EQ(Drawing(emf(lies + first)).at(10, 10), kRed);
}

TEST(MetafileTest, StopsAtPicturesThatTakeForever) {
    const auto scribble = [](int lines, int height) {
        std::string points;
        for (int i = 0; i < lines; ++i) {
            // Consecutive points jump between 0 and height, so the lines run up and down; 20
            // figures of 60000 points make 1.2 million.
            points += shorts({i % kSide, i % 2 * height});
        }
        return record(polygon16, ints({0, 0, 0, 0, lines}) + points);
    };
    const auto repeat = [](const std::string& figure, int times) {
        std::string figures;
        for (int i = 0; i < times; ++i) {
            figures += figure;
        }
        return figures;
    };
    constexpr int64_t ownDashes = 0x10007;
    // Both dashes have length 0, so stepping from dash to dash never gets ahead on a line.
    const std::string dashedPen =
        record(createExtendedPen, ints({2, 0, 0, 0, 0, ownDashes, 0, 0, 0, 0, 2, 0, 0})) +
        record(selectObject, ints({2}));
    for (const std::string& figures :
         {repeat(scribble(60000, kSide * 10), 20), dashedPen + repeat(scribble(10, kSide), 300)}) {
        const Drawing drawing(
            emf(fill(kRed, {0, 0, 50, 50}) + figures + fill(kBlue, {0, 0, 50, 50})), 1000);
        EXPECT_TRUE(drawing.success());
        EXPECT_NE(drawing.at(1, 1), kBlue) << "the last box comes too late";
    }
}

// Mode 1 intersects with the clip so far, so repeated calls narrow it further.
std::string clipTo(const std::string& figures) {
    constexpr int kIntersect = 1;
    return record(beginPath) + figures + record(endPath) +
           record(selectClipPath, ints({kIntersect}));
}

TEST(MetafileTest, JoinsClipsOfManyLines) {
    std::string everyOther;
    std::string twoOfFour;
    for (int x = 0; x < kSide; x += 2) {
        for (const int y : {0, 30, 60}) {
            everyOther += record(rectangle, ints({x, y, x + 1, y + 30}));
        }
    }
    for (int x = 0; x < kSide; x += 4) {
        twoOfFour += record(rectangle, ints({x, 0, x + 2, 90}));
    }
    const Drawing stripes(
        emf(clipTo(everyOther) + clipTo(twoOfFour) + fill(kRed, {0, 0, kSide, kSide})), 1000);
    for (int x = 0; x < kSide; ++x) {
        // Even columns and the first two of every four have in common those with x % 4 == 0. A
        // unit is 10 pixels here, so x * 10 + 5 is the middle of a column, and row 955 lies below
        // the stripes, which end at 900.
        EXPECT_EQ(stripes.at(x * 10 + 5, 455), x % 4 == 0 ? kRed : kClear) << x;
        EXPECT_EQ(stripes.at(x * 10 + 5, 955), kClear) << x;
    }
}

TEST(MetafileTest, TangledClipsTakeNoMoreThanSeconds) {
    constexpr int kPoints = 3500;
    // The fixed seed gives the same points in each run.
    std::mt19937 random(1);
    std::string clips;
    for (int i = 0; i < 30; ++i) {
        std::string points;
        for (int point = 0; point < 2 * kPoints; ++point) {
            points += shorts({static_cast<int>(random() % kSide)});
        }
        clips += clipTo(record(polygon16, ints({0, 0, 0, 0, kPoints}) + points));
    }
    const std::clock_t start = std::clock();
    EXPECT_TRUE(Drawing(emf(clips), 1000).success());
    // clock counts processor time, not time passed, and the division drops fractions, so anything
    // below 15 seconds passes.
    EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 15);
}

}  // namespace
