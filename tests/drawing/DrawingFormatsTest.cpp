/*
 * These tests check the format records of drawings and the pools that keep them. A pool gives
 * equal records the same index, so a value that its comparison left out would make two different
 * shapes share one format. The other tests check the mask bits that the setters leave, the reset
 * of image effects, file extensions and adjust values outside their list.
 */
#include <functional>
#include <memory>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/model/FormatManager.h"
#include "drawing/model/geometry/AdjustValue.h"

using namespace qro_drawing;
using qro_common::Color;
using qro_common::ColorValue;

namespace {

// Each change must make a record of its own, and the same change twice must not.
template <typename Record>
void ExpectOwnRecords(qro_common::Storage<Record>& pool,
                      const std::vector<std::function<void(Record&)>>& changes) {
    // The record with default values comes first and has index 0, which the end of each round
    // below relies on.
    EXPECT_EQ(pool.Register(Record()), 0);
    int expected = 1;
    for (const auto& change : changes) {
        Record record;
        change(record);
        // Values take part in the order, not only the mask.
        record.SetMask(0);
        // The first call adds the record and the second has to find it again. A setter whose value
        // the comparison missed would give an older index here.
        EXPECT_EQ(pool.Register(record), expected);
        EXPECT_EQ(pool.Register(record), expected);
        EXPECT_TRUE(*pool.Get(expected) == record);
        EXPECT_FALSE(Record() == record);
        // Reset must bring back all defaults and the empty mask, or this would be a new record.
        record.Reset();
        EXPECT_EQ(pool.Register(record), 0);
        ++expected;
    }
    // This one has default values and differs by its mask alone, yet it gets an index of its own.
    // For InkFormat with its one change the indexes are 0 for the default, 1 for the flags and 2
    // for this.
    Record marked;
    marked.SetMask(1u << 20);
    EXPECT_EQ(pool.Register(marked), expected);
}

}  // namespace

TEST(DrawingFormatsTest, PoolsTellRecordsApartByEveryValue) {
    // The manager is const, but its pools can still take new records.
    const FormatManager formats;
    // Each change must differ from the default and from all before it. That is why index 0 counts
    // as a change for the image, and why both a black and a white duotone are tried.
    ExpectOwnRecords<ImageFormat>(
        formats.GetImageFormats(),
        {[](auto& f) { f.SetRotateWithShape(true); }, [](auto& f) { f.SetImageIndex(0); },
         [](auto& f) { f.SetEffectKind(ImageFormat::GRAYSCALE); },
         [](auto& f) { f.SetImageKind(qro_graphics::ImageFormat::PNG); },
         [](auto& f) { f.SetPresetShapeType(ShapeValue::ELLIPSE); },
         [](auto& f) { f.SetLuminanceBrightness(1); }, [](auto& f) { f.SetLuminanceContrast(1); },
         [](auto& f) { f.SetBrightness(1); }, [](auto& f) { f.SetContrast(1); },
         [](auto& f) { f.SetBiLevelThreshold(1); },
         [](auto& f) { f.SetEffectColor(ColorValue::BLACK); },
         [](auto& f) { f.SetDuotoneColors({ColorValue::BLACK}); },
         [](auto& f) { f.SetDuotoneColors({ColorValue::WHITE}); },
         [](auto& f) {
             // One side alone is changed, so a comparison that stops after the first sides would
             // fail.
             f.SetCrop({0, 0, 0, 0.5f});
         }});
    ExpectOwnRecords<TextFormat>(
        formats.GetTextFormats(),
        {[](auto& f) { f.SetTextId(0); },
         [](auto& f) {
             // The defaults are 72, 144, 72, 144, so this differs by one in the last side.
             f.SetInsets({72, 144, 72, 145});
         },
         [](auto& f) { f.SetAnchor(TextValue::ANCHOR_BOTTOM); }, [](auto& f) { f.SetTextFlow(1); },
         [](auto& f) { f.SetNextTextBox(0); }, [](auto& f) { f.SetTextDirection(1); },
         [](auto& f) { f.SetWrapMode(TextValue::WRAP_NONE); },
         [](auto& f) { f.SetFitShapeToText(true); }, [](auto& f) { f.SetTextRotation(1); },
         [](auto& f) { f.SetDiagramText(true); }, [](auto& f) { f.SetUpright(false); }});
    // "a" and "ab" begin alike, so the length of the text has to count, too.
    ExpectOwnRecords<GeoTextFormat>(
        formats.GetGeoTextFormats(),
        {[](auto& f) { f.SetText(u"a"); }, [](auto& f) { f.SetText(u"ab"); },
         [](auto& f) { f.SetAlignment(0); }, [](auto& f) { f.SetFontSize(1); },
         [](auto& f) { f.SetSpacing(2); }, [](auto& f) { f.SetFontIndex(0); },
         [](auto& f) { f.SetBold(true); }, [](auto& f) { f.SetItalic(true); },
         [](auto& f) { f.SetUnderline(true); }, [](auto& f) { f.SetVertical(true); },
         [](auto& f) { f.SetKern(true); }});
    ExpectOwnRecords<InkFormat>(formats.GetInkFormats(), {[](auto& f) { f.SetFlags(1); }});
}

// Each setter marks its own bit, and these bits have fixed places, so they mustn't move when
// fields are added or reordered.
TEST(DrawingFormatsTest, MasksHaveTheBitsOfTheFile) {
    ImageFormat image;
    image.SetImageIndex(1);
    image.SetImageKind(qro_graphics::ImageFormat::PNG);
    image.SetEffectColor(ColorValue::BLACK);
    // Setting a value marks it even if it equals the default, as with this empty crop and with the
    // insets below.
    image.SetCrop({});
    EXPECT_EQ(image.GetMask(), 0x2u | 0x8u | 0x400u | 0x1000u);
    TextFormat text;
    text.SetInsets(text.GetInsets());
    text.SetUpright(false);
    EXPECT_EQ(text.GetMask(), 0x2u | 0x400u);
    EXPECT_EQ(text.GetInsets(), qro_graphics::Insets(72, 144, 72, 144));
    GeoTextFormat geoText;
    geoText.SetBold(true);
    geoText.SetKern(true);
    EXPECT_EQ(geoText.GetMask(), 0x20u | 0x200u);
}

// The expected record is copied before any effect is set, so what the reset has to keep is the
// rotation flag, the image index and the crop.
TEST(DrawingFormatsTest, ResetImageEffectsKeepsThePictureAndItsCrop) {
    ImageFormat format;
    format.SetRotateWithShape(true);
    format.SetImageIndex(3);
    format.SetCrop({0.1f, 0.2f, 0.3f, 0.4f});
    ImageFormat expected = format;
    // The kind is set to NONE through its setter, and that is the state which the reset must
    // reach.
    expected.SetEffectKind(ImageFormat::NONE);

    // All effect fields get a value other than their default, so one that the reset forgets shows
    // in the comparison.
    format.SetEffectKind(ImageFormat::DUOTONE);
    format.SetLuminanceBrightness(0.5f);
    format.SetLuminanceContrast(0.5f);
    format.SetBrightness(0.5f);
    format.SetContrast(0.5f);
    format.SetBiLevelThreshold(0.1f);
    format.SetEffectColor(ColorValue::WHITE);
    format.SetDuotoneColors({ColorValue::BLACK, ColorValue::WHITE});
    EXPECT_NE(format, expected);
    format.ResetImageEffects();
    EXPECT_EQ(format, expected);
}

// A picture of no known kind is given the extension of PNG.
TEST(DrawingFormatsTest, ImageExtensionFollowsTheKind) {
    using Kind = qro_graphics::ImageFormat;
    const std::pair<Kind::IFORMAT, const char*> CASES[] = {
        {Kind::BMP, "bmp"},   {Kind::GIF, "gif"}, {Kind::JPEG, "jpeg"}, {Kind::PNG, "png"},
        {Kind::TIFF, "tiff"}, {Kind::WMF, "wmf"}, {Kind::EMF, "emf"},   {Kind::NONE, "png"}};
    for (const auto& [kind, extension] : CASES) {
        ImageFormat format;
        format.SetImageKind(kind);
        EXPECT_STREQ(format.GetImageExtension(), extension);
    }
}

// With one value in the list, both -1 and 1 lie outside, and the answer is 0 instead of a read
// beyond the list.
TEST(DrawingFormatsTest, AdjustValuesOutsideTheListAreZero) {
    AdjustValue values;
    values.AddValue(10800);
    EXPECT_EQ(values.GetValue(0), 10800);
    EXPECT_EQ(values.GetValue(-1), 0);
    EXPECT_EQ(values.GetValue(1), 0);
}
