/*
 * Gathers the data and measures of a picture and decides at the end of its group where the picture
 * goes. The words fill one Side for the width and one for the height, while the data pile up as
 * raw bytes. At the end the bytes become an image of the document, which completes missing
 * lengths, and its index goes to the shape property being read, to the shape around, or into a
 * frame of its own in the text.
 */
#include "write/filter/rtf/drawings/PictureDestination.h"

#include <algorithm>
#include <utility>

#include "drawing/filter/officeart/OfficeArtBlip.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/drawings/ShapeProperty.h"
#include "write/filter/rtf/styles/ListTextDestination.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_filter {

using qro_drawing::Image;
using qro_drawing_filter::OfficeArtId;

namespace {

// The same on every screen, or pages would differ.
constexpr float TWIPS_PER_PIXEL = 15;
// \picw and \pich measure metafiles in hundredths of a millimetre.
constexpr float TWIPS_PER_UNIT = 1440.0f / 2540;

}  // namespace

std::unique_ptr<Destination> PictureDestination::Make(RTFContext& context, const ControlWord&) {
    return context.FindDestination<ListTextDestination>()
               ? nullptr
               : std::make_unique<PictureDestination>(context);
}

// This object is a ShapeOwner itself, with frame_ as its shape, so the shape around it is looked
// up once at the start and kept.
PictureDestination::PictureDestination(RTFContext& context)
    : DataDestination(context), outerShape_(ShapeOwner::FindShape(context)) {
    frame_.Set(RTFShape::TYPE, qro_drawing::ShapeValue::PICTURE_FRAME);
}

// Stores lengths in twips: \picw2540 becomes 1440, while goals and crops are taken as they are.
// Scales are percentages: 50 becomes 0.5, and 0 or less counts as 1.
void PictureDestination::OnWord(const ControlWord& word) {
    const auto value = static_cast<float>(word.value);
    // Others than these are mistakes.
    const auto getScale = [&] { return word.value > 0 ? value / 100 : 1; };
    switch (word.word) {
        case RTFWord::PICW:
            width_.own = value * TWIPS_PER_UNIT;
            break;
        case RTFWord::PICH:
            height_.own = value * TWIPS_PER_UNIT;
            break;
        case RTFWord::PICWGOAL:
            width_.goal = value;
            break;
        case RTFWord::PICHGOAL:
            height_.goal = value;
            break;
        case RTFWord::PICSCALEX:
            width_.scale = getScale();
            break;
        case RTFWord::PICSCALEY:
            height_.scale = getScale();
            break;
        case RTFWord::PICCROPL:
            width_.cropBefore = value;
            break;
        case RTFWord::PICCROPR:
            width_.cropBehind = value;
            break;
        case RTFWord::PICCROPT:
            height_.cropBefore = value;
            break;
        case RTFWord::PICCROPB:
            height_.cropBehind = value;
            break;
        default:
            break;
    }
}

void PictureDestination::OnEnd() {
    const int image = AddImage();
    // Asked before outerShape_, since a property's value lies inside a shape too. The other way
    // round, a picture meant for another property would become the one that the shape shows.
    if (auto* property = GetContext().FindDestination<ShapeProperty>())
        property->SetPicture(image);
    else if (outerShape_)
        outerShape_->SetPicture(OfficeArtId::PIB, image);
    else
        PlaceFrame(image);
}

// Null without data. What no reader of pictures knows is kept all the same.
std::unique_ptr<Image> PictureDestination::MakeImage() const {
    using qro_drawing_filter::OfficeArtBlip;
    // The length is given because a string_view made from the literal alone would end at the first
    // zero byte.
    constexpr std::string_view BITMAP_INFO("\x28\0\0\0", 4);
    if (data_.empty())
        return nullptr;
    if (data_.starts_with(BITMAP_INFO)) {
        if (auto bitmap = OfficeArtBlip::ReadBitmap(
                {reinterpret_cast<const uint8_t*>(data_.data()), data_.size()})) {
            return bitmap;
        }
    }
    // Also reached by data that begin like a bitmap but can't be read as one.
    auto bytes = std::make_unique<char[]>(data_.size());
    std::ranges::copy(data_, bytes.get());
    const auto kind = qro_graphics::ImageFormat::GetSignature(data_.data(), data_.size());
    return std::make_unique<Image>(bytes.release(), data_.size(), kind, nullptr);
}

int PictureDestination::AddImage() {
    std::unique_ptr<Image> image = MakeImage();
    if (!image)
        return -1;
    CompleteSides(*image);
    return GetContext().GetDocument().GetDrawingGroupContainer().GetImageManager().AddImage(
        std::move(image));
}

// Goals from the file win, side by side. A picture of 100 by 40 pixels without goals gets 1500 by
// 600 twips; with a width goal of 3000 it gets 3000 by 600. Only if the picture doesn't tell its
// size do \picw and \pich count.
void PictureDestination::CompleteSides(const Image& image) {
    if (width_.goal > 0 && height_.goal > 0)
        return;
    if (const auto size = qro_drawing::getPictureSize(image)) {
        width_.own = static_cast<float>(size->width) * TWIPS_PER_PIXEL;
        height_.own = static_cast<float>(size->height) * TWIPS_PER_PIXEL;
    }
    for (Side* side : {&width_, &height_}) {
        if (side->goal <= 0)
            side->goal = side->own;
    }
}

void PictureDestination::PlaceFrame(int image) {
    const auto crop = [&](const Side& side, OfficeArtId before, OfficeArtId behind) {
        if (!side.IsCropped() || side.goal <= 0)
            return;
        // Crops are stored as parts of the uncropped side: 500 twips of a goal of 2000 give 0.25.
        // A goal of 0 has been turned away above, as it can't be divided by.
        frame_.GetProperties().SetFixed(before, side.cropBefore / side.goal);
        frame_.GetProperties().SetFixed(behind, side.cropBehind / side.goal);
    };
    crop(width_, OfficeArtId::CROP_FROM_LEFT, OfficeArtId::CROP_FROM_RIGHT);
    crop(height_, OfficeArtId::CROP_FROM_TOP, OfficeArtId::CROP_FROM_BOTTOM);
    frame_.SetSize(width_.GetLength(), height_.GetLength());
    // Without an image the frame is still placed, with the size that the file gave.
    if (image >= 0)
        frame_.SetPicture(OfficeArtId::PIB, image);
    frame_.Place(GetContext());
}

// A goal of 3000 with 500 cropped at both ends and a scale of 0.5 gives 1000. Crops wider than the
// goal give 0, not a negative length.
float PictureDestination::Side::GetLength() const {
    constexpr float LONGEST = INT16_MAX;
    return std::clamp((goal - cropBefore - cropBehind) * scale, 0.0f, LONGEST);
}

}  // namespace qro_write_filter
