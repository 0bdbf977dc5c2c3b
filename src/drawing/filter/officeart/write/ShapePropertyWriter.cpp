/*
 * Turns shapes of the drawing model into Office drawing properties, which gather in the
 * OfficeArtProperties that the caller passes in. WriteProperties is the full way: it looks up the
 * formats, settles whether a turned text box is stored without its turn, and writes identity,
 * paint, picture, outline, shadow and text. The type that WriteOutline answers decides whether
 * text is written at all. WriteDrawnPicture is the short way for a picture that has its effects
 * already, and WriteAnchor adds what concerns the place of a floating shape.
 */
#include "drawing/filter/officeart/write/ShapePropertyWriter.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <optional>

#include "base/Saturate.h"
#include "base/characters/Utf8.h"
#include "drawing/filter/PictureGain.h"
#include "drawing/filter/ShapeTurn.h"
#include "drawing/filter/Watermark.h"
#include "drawing/filter/drawingml/DrawingMLExporter.h"
#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "drawing/filter/officeart/OfficeArtCodes.h"
#include "drawing/filter/officeart/OfficeArtLink.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/filter/officeart/write/PropertySource.h"
#include "drawing/filter/officeart/write/ShapeOutlineWriter.h"
#include "drawing/filter/officeart/write/ShapePaintWriter.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/ShapeFormats.h"
#include "fonts/FontManager.h"

namespace qro_drawing_filter {

using qro_common::FillFormat;
using qro_drawing::AutoShape;
using qro_drawing::GeoTextFormat;
using qro_drawing::ImageFormat;
using qro_drawing::Shape;
using qro_drawing::ShapeFormats;
using qro_drawing::ShapeValue;
using qro_drawing::TextFormat;
using qro_drawing::TextValue;
using qro_text::TextDirectionValue;
using Id = OfficeArtId;

namespace {

// Whether it looks the same when it is turned about and its sides change places.
bool IsPlainBox(const AutoShape& shape, const FillFormat* fill) {
    const ShapeValue::ShapeType type = shape.GetShapeType();
    // Mirroring, or a fill such as a gradient, would look different once the turn is dropped. A
    // missing fill counts like one that is switched off.
    return (type == ShapeValue::RECT || type == ShapeValue::TEXT_BOX) &&
           !shape.GetFlipHorizontal() && !shape.GetFlipVertical() &&
           (!fill || !fill->GetFilled() || fill->GetFillType() == FillFormat::SOLID);
}

// Text turns with its shape, but some programs show that of files upright. A plain box that lies on
// its side is stored without its turn, as large as it is seen, and this tells how its text is seen.
// Nothing for others.
std::optional<TextFormat> TurnText(const AutoShape& shape, const ShapeFormats& formats) {
    // A quarter of a turn after another. Files have no text that is upside down.
    constexpr int UPSIDE_DOWN = -1;
    // The place in this list is the number of clockwise quarters from level text, so quarters can
    // be added to it, wrapping at four.
    constexpr int FLOWS[] = {TextDirectionValue::LR_TB, TextDirectionValue::TB_RL, UPSIDE_DOWN,
                             TextDirectionValue::BT_LR};
    // Adding 4 lifts small negative turns: -90 gives -1 + 4 = 3, the same as 270, where 3 + 4 = 7
    // leaves 3.
    const float quarters = std::fmod(shape.GetRotation() / 90 + 4, 4.0f);
    const TextFormat* const text = formats.Get<TextFormat>();
    if ((quarters != 1 && quarters != 3) || !shape.GetClientTextbox() || !text ||
        text->GetUpright() || text->GetTextRotation() != 0 ||
        !IsPlainBox(shape, formats.Get<FillFormat>()))
        return std::nullopt;
    const auto* const own = std::ranges::find(FLOWS, text->GetTextFlow());
    // Level text in a box turned by 90 goes from place 0 to 1, TB_RL. BT_LR at place 3 comes to 4,
    // which wraps to 0, LR_TB. A flow that isn't listed is handled like upside-down text, and the
    // box then keeps its turn.
    const int flow = own != std::end(FLOWS)
                         ? FLOWS[(own - FLOWS + static_cast<int>(quarters)) % std::size(FLOWS)]
                         : UPSIDE_DOWN;
    if (flow == UPSIDE_DOWN)
        return std::nullopt;
    TextFormat turned = *text;
    turned.SetTextFlow(static_cast<uint8_t>(flow));
    const auto [top, left, bottom, right] = text->GetInsets();
    // The margins go round with the box. After one quarter the old left margin is at the top and
    // the old bottom one at the left; after three the old right one is at the top.
    turned.SetInsets(quarters == 1 ? qro_graphics::Insets(left, bottom, right, top)
                                   : qro_graphics::Insets(right, top, left, bottom));
    return turned;
}

void WriteText(const TextFormat& format, const AutoShape& shape, OfficeArtProperties& properties) {
    const qro_graphics::Insets insets = DrawingMLExporter::GetTextInsets(format, shape);
    properties.SetEmu(Id::DX_TEXT_LEFT, insets.left);
    properties.SetEmu(Id::DY_TEXT_TOP, insets.top);
    properties.SetEmu(Id::DX_TEXT_RIGHT, insets.right);
    properties.SetEmu(Id::DY_TEXT_BOTTOM, insets.bottom);
    properties.Set(Id::WRAP_TEXT, format.GetWrapMode());
    if (format.GetAnchor() <= TextValue::ANCHOR_BOTTOM_CENTERED_BASELINE)
        properties.Set(Id::ANCHOR_TEXT, format.GetAnchor());
    // Files don't tell in which order upright columns follow each other.
    auto flow = static_cast<TextDirectionValue::DIRECTION>(format.GetTextFlow());
    if (flow == TextDirectionValue::TB_LR_V)
        flow = TextDirectionValue::TB_RL_V;
    properties.Set(Id::TXFL_TEXT_FLOW, officeart_codes::GetCode(officeart_codes::TEXT_FLOWS, flow));
    properties.Set(Id::TXDIR, format.GetTextDirection());
    properties.SetFlag(officeart_flags::FIT_SHAPE_TO_TEXT, format.GetFitShapeToText());
    // TurnText passes over upright text, so a box that is stored without its turn gets this flag
    // as well.
    if (!format.GetUpright())
        properties.SetFlag(officeart_flags::ROTATE_TEXT, true);
}

void WriteGeoText(const GeoTextFormat& format, OfficeArtProperties& properties) {
    constexpr float TWIPS_PER_POINT = 20;
    // Letters that are stretched and shrunk to fill the shape.
    constexpr auto USUAL_FLAGS = static_cast<int32_t>(0xD740D700);
    properties.SetText(Id::GTEXT_UNICODE, format.GetText());
    properties.Set(Id::GTEXT_ALIGN, format.GetAlignment());
    // Sizes are held in twentieths of a point, so 720 is written as 36. Without a size the
    // property is left out.
    if (format.HasFontSize())
        properties.SetFixed(Id::GTEXT_SIZE, format.GetFontSize() / TWIPS_PER_POINT);
    properties.SetFixed(Id::GTEXT_SPACING, format.GetSpacing());
    const qro_common::FontManager* const fonts = qro_common::FontManager::instance;
    // There may be no font manager, or no name for this index. The font is then left out and the
    // rest is still written.
    const std::string* const font = fonts ? fonts->GetFontName(format.GetFontIndex()) : nullptr;
    if (font)
        properties.SetText(Id::GTEXT_FONT, qro_base::ToUtf16(*font));
    // Goes in before the single flags, which are added to it. Those that are off aren't written
    // and leave this value alone.
    properties.Set(Id::GTEXT_FLAGS, USUAL_FLAGS);
    const auto write = [&](const OfficeArtFlag& flag, bool isOn) {
        if (isOn)
            properties.SetFlag(flag, true);
    };
    write(officeart_flags::GTEXT_BOLD, format.GetBold());
    write(officeart_flags::GTEXT_ITALIC, format.GetItalic());
    write(officeart_flags::GTEXT_UNDERLINE, format.GetUnderline());
    write(officeart_flags::GTEXT_VERTICAL, format.GetVertical());
}

// Pictures may be adjusted twice, and the file has one place for both.
void WriteAdjustment(const ImageFormat& format, OfficeArtProperties& properties) {
    const bool isRecolored = format.GetEffectKind() == ImageFormat::LUMINANCE;
    const float brightness =
        format.GetBrightness() + (isRecolored ? format.GetLuminanceBrightness() : 0);
    const float gain = ConvertContrastToGain(format.GetContrast()) *
                       (isRecolored ? ConvertContrastToGain(format.GetLuminanceContrast()) : 1);
    // An untouched picture gets neither property. With the luminance effect both are written, even
    // if the two brightnesses cancel out.
    if (!isRecolored && brightness == 0 && format.GetContrast() == 0)
        return;
    properties.SetFixed(Id::PICTURE_CONTRAST, gain);
    // The file holds half of the model's value: 0.2 with a luminance brightness of 0.1 makes 0.3,
    // which is stored as 0.15.
    properties.SetFixed(Id::PICTURE_BRIGHTNESS, brightness / 2);
}

void WritePicture(const ImageFormat& format, OfficeArtProperties& properties) {
    const qro_graphics::Insets& crop = format.GetCrop();
    const auto writeCrop = [&](Id id, float part) {
        if (part != 0)
            properties.SetFixed(id, part);
    };
    writeCrop(Id::CROP_FROM_TOP, crop.top);
    writeCrop(Id::CROP_FROM_BOTTOM, crop.bottom);
    writeCrop(Id::CROP_FROM_LEFT, crop.left);
    writeCrop(Id::CROP_FROM_RIGHT, crop.right);
    if (format.HasEffectColor()) {
        const qro_common::ColorValue::Rgb color = format.GetEffectColor().GetRGB(nullptr, nullptr);
        // Red takes the lowest byte: red 0x12, green 0x34 and blue 0x56 make 0x563412.
        properties.Set(Id::PICTURE_TRANSPARENT, color.red | color.green << 8 | color.blue << 16);
    }
    WriteAdjustment(format, properties);
    // Luminance needs no flag here, since WriteAdjustment has put it into contrast and brightness.
    switch (format.GetEffectKind()) {
        case ImageFormat::GRAYSCALE:
            properties.SetFlag(officeart_flags::PICTURE_GRAY, true);
            break;
        case ImageFormat::BI_LEVEL:
            properties.SetFlag(officeart_flags::PICTURE_BI_LEVEL, true);
            break;
        default:
            break;
    }
}

void WriteIdentity(const Shape& shape, OfficeArtProperties& properties) {
    if (shape.GetLockAspectRatio())
        properties.SetFlag(officeart_flags::LOCK_ASPECT_RATIO, true);
    const AutoShape* const autoShape = shape.AsAutoShape();
    if (autoShape && autoShape->GetWatermark())
        properties.SetText(Id::WZ_NAME, GetWatermarkName(*autoShape));
    const auto& description = qro_drawing::ShapeDescription::Get(shape);
    if (!description.text.empty())
        properties.SetText(Id::WZ_DESCRIPTION, description.text);
    // The tooltip depends on the link: without one, neither it nor the button flag is written.
    if (!description.link.empty()) {
        properties.SetData(Id::PIHL_SHAPE, MakeLink(description.link));
        properties.SetFlag(officeart_flags::IS_BUTTON, true);
        if (!description.tooltip.empty())
            properties.SetText(Id::WZ_TOOLTIP, description.tooltip);
    }
}

// Gives the bytes of an array property: a head of three 16-bit numbers, then the x and y of each
// point as 32-bit ones. Three points take 6 + 3 * 8 = 30 bytes.
std::vector<uint8_t> MakeArray(const std::vector<qro_graphics::Point>& points) {
    constexpr uint16_t POINT_SIZE = 8;
    qro_base::ByteWriter array;
    const auto count = static_cast<uint16_t>(points.size());
    // The number of points, then the number there is room for, which is the same here.
    array.WriteUInt16(count);
    array.WriteUInt16(count);
    array.WriteUInt16(POINT_SIZE);
    for (uint16_t i = 0; i < count; ++i) {
        array.WriteInt32(qro_base::SaturateToInt(points[i].x));
        array.WriteInt32(qro_base::SaturateToInt(points[i].y));
    }
    return array.TakeBytes();
}

}  // namespace

ShapeValue::ShapeType WriteProperties(Shape& shape, const PropertySource& source,
                                      OfficeArtProperties& properties) {
    const ShapeFormats formats(shape, source.formats);
    AutoShape* const autoShape = shape.AsAutoShape();
    const std::optional<TextFormat> turnedText =
        autoShape ? TurnText(*autoShape, formats) : std::nullopt;
    const float rotation = ShapeTurn::Get(shape).rotation;
    // A box with turned text is stored as it is seen, so a rotation on top would turn it twice.
    if (rotation != 0 && !turnedText)
        properties.SetFixed(Id::ROTATION, rotation);
    WriteIdentity(shape, properties);
    // Whatever isn't an AutoShape, such as a group, ends here with just its turn and its identity.
    if (!autoShape)
        return ShapeValue::CUSTOM;
    // An inline shape moves with its text, so its position is locked. Its rotation is locked only
    // if the shape doesn't allow turning, and that flag is written either way.
    if (source.IsInline()) {
        properties.SetFlag(officeart_flags::LOCK_POSITION, true);
        properties.SetFlag(officeart_flags::LOCK_ROTATION, !shape.IsRotateOK());
    }
    WriteFill(*autoShape, source, properties);
    WriteLine(*autoShape, source, properties);
    const ImageFormat* const picture = formats.Get<ImageFormat>();
    if (picture)
        WritePicture(*picture, properties);
    if (const auto* text = formats.Get<GeoTextFormat>())
        WriteGeoText(*text, properties);
    ShapeValue::ShapeType type = WriteOutline(*autoShape, properties);
    // The frame of a chart or of a control shows a picture like any other.
    if (type == ShapeValue::HOST_CONTROL && picture)
        type = ShapeValue::PICTURE_FRAME;
    WriteShadow(*autoShape, source, properties);
    // Picture frames take no text. The shadow is written before this, so that they still get
    // theirs.
    if (type == ShapeValue::PICTURE_FRAME)
        return type;
    if (const TextFormat* text = turnedText ? &*turnedText : formats.Get<TextFormat>())
        WriteText(*text, *autoShape, properties);
    return type;
}

void WriteDrawnPicture(const Shape& shape, OfficeArtProperties& properties) {
    WriteIdentity(shape, properties);
    // The flags are written as false rather than left out, because the format takes a shape to be
    // filled and outlined by default.
    properties.SetFlag(officeart_flags::FILLED, false);
    properties.SetFlag(officeart_flags::LINE, false);
}

void WriteAnchor(const OfficeArtAnchor& anchor, OfficeArtProperties& properties) {
    // A newly made anchor holds the usual distances, and a side is written only where it departs
    // from them. Changing the defaults of OfficeArtAnchor therefore changes what is left out here.
    const OfficeArtAnchor standard;
    const auto writeDistance = [&](Id id, float distance, float usual) {
        if (distance != usual)
            properties.SetEmu(id, distance);
    };
    const qro_graphics::Insets& usual = standard.wrapDistance;
    writeDistance(Id::DX_WRAP_DIST_LEFT, anchor.wrapDistance.left, usual.left);
    writeDistance(Id::DY_WRAP_DIST_TOP, anchor.wrapDistance.top, usual.top);
    writeDistance(Id::DX_WRAP_DIST_RIGHT, anchor.wrapDistance.right, usual.right);
    writeDistance(Id::DY_WRAP_DIST_BOTTOM, anchor.wrapDistance.bottom, usual.bottom);
    if (!anchor.wrapPolygon.empty())
        properties.SetData(Id::P_WRAP_POLYGON_VERTICES, MakeArray(anchor.wrapPolygon));
    properties.Set(Id::POSH, anchor.horizontalAlignment);
    properties.Set(Id::POSRELH, anchor.horizontalRelation);
    properties.Set(Id::POSV, anchor.verticalAlignment);
    properties.Set(Id::POSRELV, anchor.verticalRelation);
    properties.SetFlag(officeart_flags::ALLOW_OVERLAP, anchor.allowsOverlap);
    properties.SetFlag(officeart_flags::LAYOUT_IN_CELL, anchor.isLaidOutInCell);
    properties.SetFlag(officeart_flags::PSEUDO_INLINE, anchor.isPseudoInline);
    // This flag and the hidden one are written only when they are on, while the three before them
    // are written with either value.
    if (anchor.isBehindText)
        properties.SetFlag(officeart_flags::BEHIND_DOCUMENT, true);
    if (anchor.isHidden)
        properties.SetFlag(officeart_flags::HIDDEN, true);
}

}  // namespace qro_drawing_filter
