#include "write/filter/rtf/drawings/PictureDestination.h"

#include <algorithm>
#include <utility>

#include "base/UnitConverter.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/drawings/ShapeProperty.h"
#include "write/filter/rtf/styles/ListTextDestination.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_filter {

using qro_drawing_filter::OfficeArtId;

std::unique_ptr<Destination> PictureDestination::Make(RTFContext& context, const ControlWord&) {
    return context.FindDestination<ListTextDestination>()
               ? nullptr
               : std::make_unique<PictureDestination>(context);
}

PictureDestination::PictureDestination(RTFContext& context)
    : DataDestination(context), outerShape_(ShapeOwner::FindShape(context)) {
    frame_.Set(RTFShape::TYPE, qro_drawing::ShapeValue::PICTURE_FRAME);
}

void PictureDestination::OnWord(const ControlWord& word) {
    const auto value = static_cast<float>(word.value);
    // Others than these are mistakes.
    const auto getScale = [&] { return word.value > 0 ? value / 100 : 1; };
    switch (word.word) {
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
    if (auto* property = GetContext().FindDestination<ShapeProperty>())
        property->SetPicture(image);
    else if (outerShape_)
        outerShape_->SetPicture(OfficeArtId::PIB, image);
    else
        PlaceFrame(image);
}

int PictureDestination::AddImage() {
    if (data_.empty())
        return -1;
    const size_t size = data_.size();
    auto bytes = std::make_unique<char[]>(size);
    std::ranges::copy(std::exchange(data_, {}), bytes.get());
    const auto kind = qro_graphics::ImageFormat::GetSignature(bytes.get(), size);
    auto image = std::make_unique<qro_drawing::Image>(bytes.release(), size, kind, nullptr);
    CompleteSides(*image);
    return GetContext().GetDocument().GetDrawingGroupContainer().GetImageManager().AddImage(
        std::move(image));
}

void PictureDestination::CompleteSides(const qro_drawing::Image& image) {
    if (width_.goal > 0 && height_.goal > 0)
        return;
    const auto size = qro_drawing::getPictureSize(image);
    if (!size)
        return;
    const auto complete = [](Side& side, int pixels) {
        using qro_base::UnitConverter;
        if (side.goal <= 0)
            side.goal = UnitConverter::ToTwips(static_cast<float>(pixels), UnitConverter::PIXEL);
    };
    complete(width_, size->width);
    complete(height_, size->height);
}

void PictureDestination::PlaceFrame(int image) {
    const auto crop = [&](const Side& side, OfficeArtId before, OfficeArtId behind) {
        if (!side.IsCropped() || side.goal <= 0)
            return;
        frame_.GetProperties().SetFixed(before, side.cropBefore / side.goal);
        frame_.GetProperties().SetFixed(behind, side.cropBehind / side.goal);
    };
    crop(width_, OfficeArtId::CROP_FROM_LEFT, OfficeArtId::CROP_FROM_RIGHT);
    crop(height_, OfficeArtId::CROP_FROM_TOP, OfficeArtId::CROP_FROM_BOTTOM);
    frame_.SetSize(width_.GetLength(), height_.GetLength());
    if (image >= 0)
        frame_.SetPicture(OfficeArtId::PIB, image);
    frame_.Place(GetContext());
}

float PictureDestination::Side::GetLength() const {
    constexpr float LONGEST = INT16_MAX;
    return std::clamp((goal - cropBefore - cropBehind) * scale, 0.0f, LONGEST);
}

}  // namespace qro_write_filter
