/*
 * Writes fills and pictures as DrawingML. WriteFill picks the kind of fill, and both picture fills
 * and a shape's own picture go through WriteBlip, which adds the effects and extensions of the
 * image. A picture travels as an index into the image formats, and the format in turn holds the
 * index of the picture itself. The XML refers to pictures, linked addresses and drawings by
 * relationship ids, whose numbers come from the Relations object passed along.
 */
#include "base/xml/XMLWriter.h"
#include "common/shapes/FillFormat.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"
#include "drawing/filter/drawingml/DrawingMLWords.h"
#include "drawing/filter/drawingml/ShapeFormatExporter.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/ImageFormat.h"
#include "drawing/model/ImageManager.h"
#include "openxml/OpenXMLExportRelsManager.h"

namespace qro_drawing_filter {

using qro_common::FillFormat;
using qro_common::GradientFill;
using qro_common::GradientFillValue;
using qro_common::ImageFill;
using qro_common::PatternFill;
using qro_drawing::ImageFormat;
using qro_xml::XMLElement;

namespace {

// Factor for crops and fill rectangles of pictures, which are held as parts of one: 0.25 goes out
// as 25000.
constexpr float FRACTION = 100000;
// Factor for the rectangles of gradients, which are in the units of the file already.
constexpr float AS_STORED = 1;

}  // namespace

// What lacks its pattern, picture or colours shows its first colour.
void ShapeFormatExporter::WriteFill(const FillFormat& fill, Relations* relations) {
    // The schema asks for at least two stops, so a gradient with one or none is written as a plain
    // colour.
    constexpr size_t FEWEST_STOPS = 2;
    const FillFormat::FillType type = fill.GetFillType();
    const GradientFill* gradient = fill.GetGradientFill();
    const PatternFill* pattern = fill.GetPatternFill();
    const ImageFill* image = fill.GetImageFill();
    // Tested before the type, so a fill that is switched off gives a:noFill whatever records it
    // still carries.
    if (!fill.GetFilled()) {
        xml_.Empty("a:noFill");
    } else if (type == FillFormat::GRADIENT && gradient &&
               gradient->GetGradientStops().size() >= FEWEST_STOPS) {
        WriteGradientFill(*gradient);
    } else if (type == FillFormat::PATTERN && pattern &&
               pattern->GetStyle() != qro_common::PatternImageValue::NONE) {
        WritePatternFill(*pattern);
    } else if (type == FillFormat::PICTURE && image && relations &&
               FindImage(image->GetImageFormatIndex())) {
        // The relations may be null, so they are dereferenced only here, after the test. Without
        // them a picture could not get an id, and the fill falls through to its colour.
        WriteImageFill(*image, *relations);
    } else {
        const XMLElement element(xml_, "a:solidFill");
        WriteColor(fill.GetColor());
    }
}

void ShapeFormatExporter::WriteGradientFill(const GradientFill& gradient) {
    const XMLElement element(xml_, "a:gradFill");
    // Both attributes must be written before a:gsLst opens.
    if (gradient.GetTileFlip() != GradientFillValue::FLIP_NONE)
        xml_.Attribute("flip", words::TILE_FLIPS[gradient.GetTileFlip()]);
    xml_.Attribute("rotWithShape", gradient.GetRotateWithShape());
    {
        // The braces close the list here. Without them a:lin or a:path would end up inside a:gsLst
        // instead of after it.
        const XMLElement stops(xml_, "a:gsLst");
        for (const qro_common::GradientStop& stop : gradient.GetGradientStops()) {
            const XMLElement place(xml_, "a:gs", "pos", ToPercentage(stop.GetPosition()));
            WriteColor(stop.GetColor());
        }
    }
    if (gradient.GetGradientType() == GradientFillValue::LINEAR) {
        xml_.Empty("a:lin", "ang", gradient.GetAngle(), "scaled", gradient.GetScaled());
    } else {
        // LINEAR has been dealt with above, and the table holds only the other types: type 1 reads
        // entry 0.
        const XMLElement path(xml_, "a:path", "path",
                              words::GRADIENT_PATHS[gradient.GetGradientType() - 1]);
        WriteSides("a:fillToRect", gradient.GetFillToRect(), AS_STORED);
    }
    // A rectangle equal to the default one says nothing and is left out. It has to follow a:lin or
    // a:path.
    if (gradient.GetTileRect() != qro_graphics::Insets())
        WriteSides("a:tileRect", gradient.GetTileRect(), AS_STORED);
}

void ShapeFormatExporter::WritePatternFill(const PatternFill& pattern) {
    // The table has no entry for NONE, hence the offset: style 1 reads entry 0. WriteFill lets no
    // pattern with the style NONE get here.
    const XMLElement element(xml_, "a:pattFill", "prst", words::PATTERNS[pattern.GetStyle() - 1]);
    {
        // The foreground must close before the background opens. The background needs no braces,
        // since it is destroyed before the a:pattFill around it when the method returns.
        const XMLElement color(xml_, "a:fgClr");
        WriteColor(pattern.GetForeColor());
    }
    const XMLElement color(xml_, "a:bgClr");
    WriteColor(pattern.GetBackColor());
}

// Writes the sides as whole numbers after multiplying them by parts. Sides of zero are left out,
// as zero is the default, but the element itself is written even if it stays empty. With FRACTION,
// a left side of 0.1 and a right side of -0.05 give l=10000 and r=-5000.
void ShapeFormatExporter::WriteSides(std::string_view name, const qro_graphics::Insets& sides,
                                     float parts) {
    const auto write = [&](std::string_view side, float value) {
        if (value != 0)
            xml_.Attribute(side, qro_base::SaturateToInt(std::round(value * parts)));
    };
    const XMLElement element(xml_, name);
    write("l", sides.left);
    write("t", sides.top);
    write("r", sides.right);
    write("b", sides.bottom);
}

// Pictures.

const ImageFormat& ShapeFormatExporter::GetImageFormat(int index) const {
    // Stands for each index outside the pool, so callers always get a valid reference and need no
    // check of their own. It is static because the reference outlives the call.
    static const ImageFormat none;
    const auto& formats = shapes_.GetFormatManager().GetImageFormats();
    return index >= 0 && index < formats.GetSize() ? *formats.Get(index) : none;
}

// Takes two steps, from the image format to its image index and from there to the picture. Callers
// take null to mean that there is no picture to embed.
const qro_drawing::Image* ShapeFormatExporter::FindImage(int imageFormat) const {
    return shapes_.GetImageManager().GetImage(GetImageFormat(imageFormat).GetImageIndex());
}

// An embedded picture wins over a linked one: source counts only if the format leads to no
// picture. With neither, a:blip has no reference but still gets its effects.
void ShapeFormatExporter::WriteBlip(int imageFormat, float alpha, const std::u16string& source,
                                    Relations& relations) {
    const ImageFormat& image = GetImageFormat(imageFormat);
    {
        // The block closes a:blip before the crop, which is its sibling and not its child.
        const XMLElement blip(xml_, "a:blip");
        std::string picture;
        // The id is kept because the layer in WriteImageExtensions refers to the same picture. If
        // AddImage returns 3, both say rId3.
        if (FindImage(imageFormat))
            picture = "rId" + std::to_string(relations.AddImage(imageFormat));
        if (!picture.empty())
            xml_.Attribute("r:embed", picture);
        else if (!source.empty())
            xml_.Attribute("r:link", "rId" + std::to_string(relations.AddAddress(
                                                 Relations::AddressKind::PICTURE, source)));
        if (alpha != 1)
            xml_.Empty("a:alphaModFix", "amt", ToPercentage(alpha));
        WriteImageEffect(image);
        // The extensions come last in a:blip, after the effects. They build on the embedded
        // picture, so a linked one gets none.
        if (!picture.empty())
            WriteImageExtensions(image, picture, relations);
    }
    if (image.HasCrop())
        WriteSides("a:srcRect", image.GetCrop(), FRACTION);
}

void ShapeFormatExporter::WriteImageFill(const ImageFill& fill, Relations& relations) {
    const XMLElement element(xml_, "a:blipFill", "dpi", 0, "rotWithShape",
                             fill.GetRotateWithShape());
    // The transparency is that of the fill here, whereas WriteImage takes it from the image
    // format.
    WriteBlip(fill.GetImageFormatIndex(), fill.GetAlpha(), {}, relations);
    // Stretching and tiling exclude each other, and with another mode neither element is written.
    if (fill.GetMode() == ImageFill::STRETCH) {
        const XMLElement stretch(xml_, "a:stretch");
        WriteSides("a:fillRect", fill.GetFillRect(), FRACTION);
    } else if (fill.GetMode() == ImageFill::TILE) {
        xml_.Empty("a:tile", "tx", fill.GetTileXOffset(), "ty", fill.GetTileYOffset(), "sx",
                   ToPercentage(fill.GetTileXScale()), "sy", ToPercentage(fill.GetTileYScale()),
                   "flip", words::TILE_FLIPS[fill.GetTileFlip()], "algn",
                   words::ALIGNMENTS[fill.GetTileAlignment()]);
    }
}

// Opens no element around a:blip and a:stretch, so the caller must have the parent of both open.
void ShapeFormatExporter::WriteImage(int imageFormat, const std::u16string& source,
                                     Relations& relations) {
    WriteBlip(imageFormat, GetImageFormat(imageFormat).GetAlpha(), source, relations);
    const XMLElement stretch(xml_, "a:stretch");
    // Without sides the rectangle covers the whole shape.
    xml_.Empty("a:fillRect");
}

void ShapeFormatExporter::WriteImageEffect(const ImageFormat& image) {
    if (image.HasEffectColor()) {
        // This is a copy, so the format keeps its own colour. A picture colour is made see-through
        // by changing it to itself with alpha 0: red becomes red that cannot be seen.
        qro_common::Color transparent = image.GetEffectColor();
        transparent.SetAlpha(0);
        const XMLElement change(xml_, "a:clrChange");
        {
            const XMLElement from(xml_, "a:clrFrom");
            WriteColor(image.GetEffectColor());
        }
        const XMLElement to(xml_, "a:clrTo");
        WriteColor(transparent);
    }
    switch (image.GetEffectKind()) {
        case ImageFormat::NONE:
            break;
        case ImageFormat::BI_LEVEL:
            xml_.Empty("a:biLevel", "thresh", ToPercentage(image.GetBiLevelThreshold()));
            break;
        case ImageFormat::GRAYSCALE:
            xml_.Empty("a:grayscl");
            break;
        // Writes nothing yet, because the test after the switch handles this kind together with
        // the luminance values.
        case ImageFormat::LUMINANCE:
            break;
        case ImageFormat::DUOTONE: {
            const XMLElement duotone(xml_, "a:duotone");
            for (const qro_common::Color& color : image.GetDuotoneColors())
                WriteColor(color);
            break;
        }
    }
    // At most one a:lum goes out, and luminance takes precedence over brightness and contrast. The
    // kind LUMINANCE writes it even if both values are zero.
    if (image.GetEffectKind() == ImageFormat::LUMINANCE || image.GetLuminanceBrightness() != 0 ||
        image.GetLuminanceContrast() != 0) {
        xml_.Empty("a:lum", "bright", ToPercentage(image.GetLuminanceBrightness()), "contrast",
                   ToPercentage(image.GetLuminanceContrast()));
    } else if (image.GetBrightness() != 0 || image.GetContrast() != 0) {
        // Other programs take the picture of the layer for one that was adjusted already. They see
        // this, and the reader knows it for a copy.
        xml_.Empty("a:lum", "bright", ToPercentage(image.GetBrightness()), "contrast",
                   ToPercentage(image.GetContrast()));
    }
}

void ShapeFormatExporter::WriteImageExtensions(const ImageFormat& image, const std::string& picture,
                                               Relations& relations) {
    constexpr qro_xml::XMLNamespace DRAWING_2010 = {
        "a14", "http://schemas.microsoft.com/office/drawing/2010/main"};
    constexpr qro_xml::XMLNamespace SVG = {
        "asvg", "http://schemas.microsoft.com/office/drawing/2016/SVG/main"};
    constexpr std::string_view PROPERTIES = "{BEBA8EAE-BF5A-486C-A8C5-ECC9F3942E4B}";
    constexpr std::string_view DRAWING = "{96DAC541-7B7A-43D3-8B79-37D633B846F1}";
    // Encloses both extensions, which are independent of each other: a picture may have either,
    // both or none.
    const qro_xml::XMLOptionalElement extensions(xml_, "a:extLst");
    if (image.GetBrightness() != 0 || image.GetContrast() != 0) {
        const XMLElement extension(xml_, "a:ext", "uri", PROPERTIES);
        const XMLElement properties(xml_, "a14:imgProps");
        // The prefix has to be declared while the start tag of a14:imgProps is still open, so
        // before the layer inside it.
        xml_.Namespace(DRAWING_2010);
        const XMLElement layer(xml_, "a14:imgLayer", "r:embed", picture);
        const XMLElement effect(xml_, "a14:imgEffect");
        xml_.Empty("a14:brightnessContrast", "bright", ToPercentage(image.GetBrightness()),
                   "contrast", ToPercentage(image.GetContrast()));
    }
    // Zero is a valid drawing, and only a negative index means that the picture wasn't made from
    // one.
    if (const int drawing = shapes_.GetImageManager().GetDrawingOf(image.GetImageIndex());
        drawing >= 0) {
        const XMLElement extension(xml_, "a:ext", "uri", DRAWING);
        const XMLElement element(xml_, "asvg:svgBlip");
        xml_.Namespace(SVG);
        // The drawing gets a relationship of its own. The picture in a:blip remains for programs
        // that don't know the extension.
        xml_.Attribute("r:embed", "rId" + std::to_string(relations.AddDrawing(drawing)));
    }
}

}  // namespace qro_drawing_filter
