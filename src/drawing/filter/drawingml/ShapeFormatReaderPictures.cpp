/*
 * Reads pictures, both those that are shapes in their own right and those that fill a shape.
 * StartBlipFill opens an image format in either case, and for a fill also an image fill and the
 * fill around it. Child elements then set the image, crop, tiling and effects, and EndBlipFill
 * either ties the three records together or passes the image on alone. Which records are open thus
 * tells the two uses apart for the handlers between.
 */
#include "drawing/filter/drawingml/ShapeFormatReader.h"

#include <utility>

#include "drawing/filter/drawingml/DrawingMLValueImporter.h"
#include "drawing/filter/drawingml/PropertyReader.h"

namespace qro_drawing_filter {

using qro_common::FillFormat;
using qro_common::ImageFill;
using qro_drawing::ImageFormat;
using qro_graphics::Insets;
using qro_xml::XMLAttribute;
using Words = DrawingMLValueImporter;

namespace {

// The sides as fractions.
Insets ReadInsets(const qro_xml::XMLAttributes& attributes) {
    // A side that isn't named counts as 0, so an element without attributes cuts off nothing.
    const auto read = [&](std::u16string_view name) {
        const std::u16string* value = XMLAttribute::FindValue(attributes, name);
        return value ? ReadFraction(*value) : 0;
    };
    return {read(u"t"), read(u"l"), read(u"b"), read(u"r")};
}

// The exporter says an adjustment a second time, for programs that don't know the first way.
void DropCopiedLuminance(ImageFormat& image) {
    // Both values have to match to count as a copy. If only one does, the luminance is an
    // adjustment of its own and stays.
    if (image.GetLuminanceBrightness() != image.GetBrightness() ||
        image.GetLuminanceContrast() != image.GetContrast())
        return;
    image.ClearLuminanceBrightness();
    image.ClearLuminanceContrast();
    // Only the kind that StartLum sets for luminance is cleared. A duotone or grayscale that
    // stands beside the copied values remains.
    if (image.GetEffectKind() == ImageFormat::LUMINANCE)
        image.ClearEffectKind();
}

}  // namespace

void ShapeFormatReader::StartBlipFill(const Attributes& attributes) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"rotWithShape");
    // Without the attribute the picture turns with the shape.
    const bool rotates = !value || ParseOnOffValue(*value);
    work_.image.emplace().SetRotateWithShape(rotates);
    // A picture shape needs only the image format. The image fill left empty here is what makes
    // the handlers for stretch and tile do nothing for it.
    if (!IsOwnPicture()) {
        OpenFill(FillFormat::PICTURE);
        work_.imageFill.emplace().SetRotateWithShape(rotates);
    }
}

void ShapeFormatReader::EndBlipFill() {
    if (work_.fill && work_.imageFill && work_.image) {
        // The image has to be registered before the fill is complete, since the image fill refers
        // to it by its index in the pool.
        work_.imageFill->SetImageFormatIndex(formats_.GetImageFormats().Register(*work_.image));
        work_.fill->SetImageId(work_.image->GetImageIndex());
        work_.fill->SetImageFill(*work_.imageFill);
        // Both records are cleared here because CloseFill empties only work_.fill. An image fill
        // left behind would make the next picture shape look like a fill.
        work_.imageFill.reset();
        work_.image.reset();
        CloseFill();
    } else {
        // A picture shape has no fill around it, so its image format goes to the shape itself.
        Finish(work_.image, formats_.GetImageFormats(), &qro_drawing::Shape::SetImageFormatIndex);
    }
}

void ShapeFormatReader::StartBlip(const Attributes& attributes) {
    if (!work_.image)
        return;
    // A picture stored in the document goes before a linked one, so the link is looked at only
    // when embed is missing.
    if (const std::u16string* id = XMLAttribute::FindValue(attributes, u"embed"))
        work_.image->SetImageIndex(FindImage(*id));
    else if (const std::u16string* link = XMLAttribute::FindValue(attributes, u"link"))
        TakeLinkedPicture(*link);
}

// Stands in the picture that was made from the drawing.
void ShapeFormatReader::StartSvgBlip(const Attributes& attributes) {
    const std::u16string* id = XMLAttribute::FindValue(attributes, u"embed");
    // Needs the picture from StartBlip to have been found, since the drawing is tied to its index.
    // A negative index means there is none.
    if (id && work_.image && work_.image->GetImageIndex() >= 0)
        TakeDrawingOf(work_.image->GetImageIndex(), *id);
}

void ShapeFormatReader::StartSrcRect(const Attributes& attributes) {
    // The crop belongs to the image format, so it applies to picture shapes and fills alike. The
    // rectangle in StartFillRect belongs to the fill alone.
    if (work_.image)
        work_.image->SetCrop(ReadInsets(attributes));
}

void ShapeFormatReader::StartStretch(const Attributes&) {
    if (work_.imageFill)
        work_.imageFill->SetMode(ImageFill::STRETCH);
}

void ShapeFormatReader::StartFillRect(const Attributes& attributes) {
    if (work_.imageFill)
        work_.imageFill->SetFillRect(ReadInsets(attributes));
}

void ShapeFormatReader::StartTile(const Attributes& attributes) {
    if (!work_.imageFill)
        return;
    // The element itself selects tiling, even when it has no attributes.
    work_.imageFill->SetMode(ImageFill::TILE);
    const PropertyReader read(attributes, *work_.imageFill);
    read.Number(u"tx", &ImageFill::SetTileXOffset);
    read.Number(u"ty", &ImageFill::SetTileYOffset);
    read.Fraction(u"sx", &ImageFill::SetTileXScale);
    read.Fraction(u"sy", &ImageFill::SetTileYScale);
    read.Word(u"flip", &ImageFill::SetTileFlip, &Words::GetTileFlip);
    read.Word(u"algn", &ImageFill::SetTileAlignment, &Words::GetAlignment);
}

// Changes to the picture.

void ShapeFormatReader::StartDuotone(const Attributes&) {
    work_.colorTarget = ColorTarget::DUOTONE;
    // StoreColor only appends, so colours from an earlier duotone would otherwise come first in
    // this one.
    work_.duotoneColors.clear();
}

void ShapeFormatReader::EndDuotone() {
    work_.colorTarget = ColorTarget::NONE;
    if (!work_.image)
        return;
    work_.image->SetEffectKind(ImageFormat::DUOTONE);
    work_.image->SetDuotoneColors(std::exchange(work_.duotoneColors, {}));
}

void ShapeFormatReader::StartGrayScl(const Attributes&) {
    if (work_.image)
        work_.image->SetEffectKind(ImageFormat::GRAYSCALE);
}

void ShapeFormatReader::StartBiLevel(const Attributes& attributes) {
    if (!work_.image)
        return;
    // The kind of effect is set even if the threshold is missing.
    work_.image->SetEffectKind(ImageFormat::BI_LEVEL);
    PropertyReader(attributes, *work_.image).Fraction(u"thresh", &ImageFormat::SetBiLevelThreshold);
}

void ShapeFormatReader::StartLum(const Attributes& attributes) {
    if (!work_.image || attributes.empty())
        return;
    // Of two effects this one only changes how light the other is.
    if (work_.image->GetEffectKind() == ImageFormat::NONE)
        work_.image->SetEffectKind(ImageFormat::LUMINANCE);
    const PropertyReader read(attributes, *work_.image);
    read.Fraction(u"bright", &ImageFormat::SetLuminanceBrightness);
    read.Fraction(u"contrast", &ImageFormat::SetLuminanceContrast);
}

void ShapeFormatReader::StartAlphaModFix(const Attributes& attributes) {
    // The fill is asked first because a picture fill has both records open. The opacity then goes
    // to the fill and the image format keeps its own, so that it isn't applied twice.
    if (work_.imageFill)
        PropertyReader(attributes, *work_.imageFill).Fraction(u"amt", &ImageFill::SetAlpha);
    else if (work_.image)
        PropertyReader(attributes, *work_.image).Fraction(u"amt", &ImageFormat::SetAlpha);
}

// Pictures have a place for a colour that is made transparent, not for one that becomes another.
void ShapeFormatReader::EndClrChange() {
    // The replacement has to be fully transparent, alpha 0. Any other change of colour is dropped.
    const bool isCleared = work_.clearedColor && work_.clearedColor->second.GetAlpha() == 0;
    if (work_.image && isCleared)
        work_.image->SetEffectColor(work_.clearedColor->first);
    work_.clearedColor.reset();
}

// The layer names the picture from before its effects. One that the shape doesn't show itself has
// them already.
void ShapeFormatReader::StartImgLayer(const Attributes& attributes) {
    const std::u16string* id = XMLAttribute::FindValue(attributes, u"embed");
    // True when the layer names a picture that isn't the one shown. With image 3 shown and a layer
    // that leads to image 5, the shown one has the effects in it; if both lead to 3, they still
    // have to be applied. A layer without embed counts as not applied.
    work_.hasEffectsApplied = id && !(work_.image && work_.image->GetImageIndex() >= 0 &&
                                      work_.image->GetImageIndex() == FindImage(*id));
}

void ShapeFormatReader::EndImgLayer() {
    // The flag holds for one layer only, so that it doesn't suppress the adjustments of the next
    // picture.
    work_.hasEffectsApplied = false;
}

void ShapeFormatReader::StartBrightnessContrast(const Attributes& attributes) {
    // Adjusting a picture that already has its effects would apply them twice.
    if (!work_.image || work_.hasEffectsApplied)
        return;
    const PropertyReader read(attributes, *work_.image);
    read.Fraction(u"bright", &ImageFormat::SetBrightness);
    read.Fraction(u"contrast", &ImageFormat::SetContrast);
    // Has to follow the two reads, since it compares the values just set with those that StartLum
    // may have left.
    DropCopiedLuminance(*work_.image);
}

}  // namespace qro_drawing_filter
