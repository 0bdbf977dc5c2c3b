/*
 * Applies the property table of a shape to the model. ApplyProperties runs the readers in a fixed
 * order: rotation, names and locks for any shape, then paint, shadow, picture, text and outline
 * for an AutoShape. The readers pass their results on through one ShapeFormats object, in which
 * later steps look up or clear what earlier ones have set. A format for pictures or text is made
 * only when the file has properties for it, so the others stay absent and not merely empty.
 * ReadAnchor is separate and fills the anchor that the caller brings.
 */
#include "drawing/filter/officeart/read/ShapeProperties.h"

#include <algorithm>
#include <cmath>

#include "base/Saturate.h"
#include "base/characters/Utf8.h"
#include "drawing/filter/PictureGain.h"
#include "drawing/filter/Watermark.h"
#include "drawing/filter/officeart/BlipStore.h"
#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "drawing/filter/officeart/OfficeArtCodes.h"
#include "drawing/filter/officeart/OfficeArtLink.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/filter/officeart/read/OfficeArtArray.h"
#include "drawing/filter/officeart/read/OfficeArtColor.h"
#include "drawing/filter/officeart/read/PropertySetter.h"
#include "drawing/filter/officeart/read/ShapeOutline.h"
#include "drawing/filter/officeart/read/ShapePaint.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/ShapeFormats.h"
#include "fonts/FontManager.h"

namespace qro_drawing_filter {

using qro_common::ColorValue;
using qro_drawing::AutoShape;
using qro_drawing::GeoTextFormat;
using qro_drawing::ImageFormat;
using qro_drawing::Shape;
using qro_drawing::ShapeFormats;
using qro_drawing::TextFormat;
using qro_drawing::TextValue;
using Id = OfficeArtId;

namespace {

// Walks the numbers between the two ids, both included. Callers rely on the order of the
// enumerators, so a new id inside such a range takes part in the test.
bool HasAny(const OfficeArtProperties& properties, Id first, Id last) {
    for (auto id = static_cast<int>(first); id <= static_cast<int>(last); ++id) {
        if (properties.Has(static_cast<Id>(id)))
            return true;
    }
    return false;
}

// Shapes are turned the other way round once they are mirrored.
void ReadRotation(const OfficeArtProperties& properties, Shape& shape) {
    constexpr float TURN = 360;
    float rotation = properties.GetFixed(Id::ROTATION).value_or(0);
    // The remainder keeps its sign, so a second step lifts it into the turn: -450 becomes -90 and
    // then 270.
    if (rotation < 0)
        rotation = std::fmod(rotation, TURN);
    if (rotation < 0)
        rotation += TURN;
    // Mirroring along both axes keeps the sense of rotation, so only a single flip counts, and 270
    // then becomes 90. Zero is left out because it would turn into 360. The flips must be set on
    // the shape before its properties are applied.
    if (rotation != 0 && shape.GetFlipHorizontal() != shape.GetFlipVertical())
        rotation = TURN - rotation;
    shape.SetRotation(rotation);
}

// The address of a picture that isn't in the file. Others only tell where they came from.
std::optional<std::u16string> GetPictureSource(const OfficeArtProperties& properties) {
    const bool isLinked = properties.Get(Id::PIB_FLAGS).value_or(0) & officeart_codes::LINKED;
    // An embedded picture takes precedence: when there is a picture number, no address is
    // returned, even if the link flag is set.
    return isLinked && !properties.Has(Id::PIB) ? properties.GetText(Id::PIB_NAME) : std::nullopt;
}

void ReadPicture(const OfficeArtProperties& properties, const Blips& blips,
                 const ShapeFormats& formats) {
    // Nothing is set for a shape without picture properties, so it has no image format at all. A
    // linked picture passes this test and gets a format without an image.
    if (!HasAny(properties, Id::CROP_FROM_TOP, Id::PIB) &&
        !HasAny(properties, Id::PICTURE_TRANSPARENT, Id::PICTURE_BRIGHTNESS) &&
        !GetPictureSource(properties))
        return;
    ImageFormat format;
    if (const std::optional<int32_t> number = properties.Get(Id::PIB))
        format.SetImageIndex(blips.GetImage(*number));
    // One cropped side is enough to set all four; the sides that are missing are cropped by 0.
    if (HasAny(properties, Id::CROP_FROM_TOP, Id::CROP_FROM_RIGHT)) {
        const auto read = [&](Id id) { return properties.GetFixed(id).value_or(0); };
        format.SetCrop({read(Id::CROP_FROM_TOP), read(Id::CROP_FROM_LEFT),
                        read(Id::CROP_FROM_BOTTOM), read(Id::CROP_FROM_RIGHT)});
    }
    if (const std::optional<int32_t> color = properties.Get(Id::PICTURE_TRANSPARENT))
        format.SetEffectColor(OfficeArtColor(*color).GetRgb());
    if (const std::optional<float> gain = properties.GetFixed(Id::PICTURE_CONTRAST)) {
        // The kinds of effect exclude each other, and a later step overwrites an earlier one.
        // Luminance is the weakest, then come grey, two levels, and two colours at last.
        format.SetEffectKind(ImageFormat::LUMINANCE);
        format.SetLuminanceContrast(ConvertGainToContrast(*gain));
    }
    if (const std::optional<float> brightness = properties.GetFixed(Id::PICTURE_BRIGHTNESS)) {
        format.SetEffectKind(ImageFormat::LUMINANCE);
        // The model's scale is twice that of the file, so 0.25 becomes 0.5.
        format.SetLuminanceBrightness(*brightness * 2);
    }
    if (properties.GetFlag(officeart_flags::PICTURE_GRAY).value_or(false))
        format.SetEffectKind(ImageFormat::GRAYSCALE);
    if (properties.GetFlag(officeart_flags::PICTURE_BI_LEVEL).value_or(false))
        format.SetEffectKind(ImageFormat::BI_LEVEL);
    // An undefined colour means that nothing is recoloured, and the effect chosen so far remains.
    if (const std::optional<int32_t> recolor = properties.Get(Id::PICTURE_RECOLOR);
        recolor && !OfficeArtColor(*recolor).IsUndefined()) {
        format.SetEffectKind(ImageFormat::DUOTONE);
        format.SetDuotoneColors({OfficeArtColor(*recolor).GetRgb(), ColorValue::WHITE});
        // Beside the two colours, brightness and contrast are an adjustment of their own.
        format.SetBrightness(format.GetLuminanceBrightness() / 2);
        // Halving takes back the doubling of the brightness: 0.25 in the file was 0.5 and is 0.25
        // again. The luminance values are then set to zero, so that the adjustment isn't made
        // twice.
        format.SetContrast(format.GetLuminanceContrast() / 2);
        format.SetLuminanceBrightness(0);
        format.SetLuminanceContrast(0);
    } else if (format.HasEffectKind() && format.GetEffectKind() != ImageFormat::LUMINANCE) {
        // What has no colours is adjusted all the same.
        if (format.HasLuminanceBrightness())
            format.SetBrightness(format.GetLuminanceBrightness());
        if (format.HasLuminanceContrast())
            format.SetContrast(format.GetLuminanceContrast());
        // The values have moved to the plain adjustment. Cleared, they count as absent, which the
        // tests with Has depend on.
        format.ClearLuminanceBrightness();
        format.ClearLuminanceContrast();
    }
    formats.Set(format);
}

// Text is centred by its paragraphs and has no baseline to stand on.
TextValue::AnchorType GetNearestAnchor(TextValue::AnchorType anchor) {
    // The anchor's number is the index, so the table needs an entry for each code up to
    // ANCHOR_BOTTOM_CENTERED_BASELINE, the last one that ReadText lets through. The fourth to
    // sixth entries are centred anchors, which fall back to top, middle and bottom.
    static constexpr TextValue::AnchorType NEAREST[] = {
        TextValue::ANCHOR_TOP,    TextValue::ANCHOR_MIDDLE, TextValue::ANCHOR_BOTTOM,
        TextValue::ANCHOR_TOP,    TextValue::ANCHOR_MIDDLE, TextValue::ANCHOR_BOTTOM,
        TextValue::ANCHOR_TOP,    TextValue::ANCHOR_BOTTOM, TextValue::ANCHOR_TOP,
        TextValue::ANCHOR_BOTTOM,
    };
    return NEAREST[anchor];
}

void ReadText(const OfficeArtProperties& properties, const ShapeFormats& formats) {
    constexpr uint8_t LAST_DIRECTION = 2;
    // The flags are tested apart, because their id lies outside the range of the others.
    if (!HasAny(properties, Id::L_TXID, Id::TXDIR) && !properties.Has(Id::TEXT_FLAGS))
        return;
    TextFormat format;
    if (const std::optional<int32_t> text = properties.Get(Id::L_TXID))
        format.SetTextId(*text);
    // The four insets are set together. A file that gives only the left one gets the standard for
    // the other three.
    if (HasAny(properties, Id::DX_TEXT_LEFT, Id::DY_TEXT_BOTTOM)) {
        const qro_graphics::Insets standard = TextFormat::DEFAULT_INSETS;
        format.SetInsets({properties.GetEmu(Id::DY_TEXT_TOP).value_or(standard.top),
                          properties.GetEmu(Id::DX_TEXT_LEFT).value_or(standard.left),
                          properties.GetEmu(Id::DY_TEXT_BOTTOM).value_or(standard.bottom),
                          properties.GetEmu(Id::DX_TEXT_RIGHT).value_or(standard.right)});
    }
    PropertySetter(properties, format)
        .SetCode(Id::WRAP_TEXT, &TextFormat::SetWrapMode, TextValue::WRAP_THROUGH)
        .SetCode(Id::ANCHOR_TEXT, &TextFormat::SetAnchor,
                 TextValue::ANCHOR_BOTTOM_CENTERED_BASELINE)
        .SetCode(Id::TXDIR, &TextFormat::SetTextDirection, LAST_DIRECTION);
    // Only an anchor that SetCode has accepted is there to be mapped; a code out of range never
    // reaches the table.
    if (format.HasAnchor())
        format.SetAnchor(GetNearestAnchor(format.GetAnchor()));
    if (const std::optional<int32_t> flow = properties.Get(Id::TXFL_TEXT_FLOW))
        format.SetTextFlow(officeart_codes::GetValue(officeart_codes::TEXT_FLOWS, *flow));
    // Just the number is kept. The shape that it names may not have been read yet, so it can't be
    // looked up here.
    if (const std::optional<int32_t> next = properties.Get(Id::HSP_NEXT))
        format.SetNextTextBox(*next);
    if (properties.GetFlag(officeart_flags::FIT_SHAPE_TO_TEXT).value_or(false))
        format.SetFitShapeToText(true);
    // The two settings are opposites: text that turns with its shape isn't upright. Without the
    // flag the format says nothing about it.
    if (properties.GetFlag(officeart_flags::ROTATE_TEXT).value_or(false))
        format.SetUpright(false);
    formats.Set(format);
}

void ReadGeoText(const OfficeArtProperties& properties, const ShapeFormats& formats) {
    constexpr float TWIPS_PER_POINT = 20;
    constexpr uint16_t LAST_ALIGNMENT = 5;
    // The flags alone don't make such a text. One of the properties in this range has to be there.
    if (!HasAny(properties, Id::GTEXT_UNICODE, Id::GTEXT_FONT))
        return;
    GeoTextFormat format;
    if (const std::optional<std::u16string> text = properties.GetText(Id::GTEXT_UNICODE))
        format.SetText(*text);
    PropertySetter(properties, format)
        .SetCode(Id::GTEXT_ALIGN, &GeoTextFormat::SetAlignment, LAST_ALIGNMENT);
    // Sizes are stored in points and kept in twips: 36 points become 720.
    if (const std::optional<float> size = properties.GetFixed(Id::GTEXT_SIZE))
        format.SetFontSize(*size * TWIPS_PER_POINT);
    if (const std::optional<float> spacing = properties.GetFixed(Id::GTEXT_SPACING))
        format.SetSpacing(*spacing);
    const std::optional<std::u16string> font = properties.GetText(Id::GTEXT_FONT);
    // Fonts are referred to by their index in the font manager. When there is no manager, the name
    // is dropped and the format has no font index.
    if (font && qro_common::FontManager::instance)
        format.SetFontIndex(static_cast<int16_t>(
            qro_common::FontManager::instance->Register(qro_base::ToUtf8(*font))));
    // A flag that is missing counts as off. The setters below are called only for those that are
    // on, so the others stay unset in the format.
    const auto isOn = [&](const OfficeArtFlag& flag) {
        return properties.GetFlag(flag).value_or(false);
    };
    if (isOn(officeart_flags::GTEXT_VERTICAL))
        format.SetVertical(true);
    if (isOn(officeart_flags::GTEXT_BOLD))
        format.SetBold(true);
    if (isOn(officeart_flags::GTEXT_ITALIC))
        format.SetItalic(true);
    if (isOn(officeart_flags::GTEXT_UNDERLINE))
        format.SetUnderline(true);
    if (isOn(officeart_flags::GTEXT_KERN))
        format.SetKern(true);
    if (isOn(officeart_flags::GTEXT_SHRINK_FIT))
        format.SetTrimmed(true);
    // Such a shape shows its text in place of a picture.
    formats.Clear<ImageFormat>();
    formats.Set(format);
}

// A group has no outline that could be painted.
void ReadPaint(const OfficeArtProperties& properties, const Blips& blips,
               const qro_drawing::FormatManager& pools, const AutoShape& shape,
               const ShapeFormats& formats) {
    qro_common::LineFormat line = ReadLine(properties, shape.GetShapeType(), blips);
    // A defined border colour takes the place of the line colour that ReadLine found. It is tested
    // for being undefined because the property can be present without naming a colour.
    if (const std::optional<int32_t> border = properties.Get(Id::BORDER_TOP_COLOR);
        border && !OfficeArtColor(*border).IsUndefined())
        line.GetFillFormat().SetColor(OfficeArtColor(*border).GetRgb());
    formats.Set(line);
    formats.Set(ReadFill(properties, shape.GetShapeType(), blips, pools));
}

void ReadNames(const OfficeArtProperties& properties, Shape& shape) {
    // The name itself isn't stored here; it only serves to recognise a watermark.
    const std::optional<std::u16string> name = properties.GetText(Id::WZ_NAME);
    if (name && IsWatermarkName(*name))
        shape.SetWatermark(true);
    if (const std::optional<std::u16string> text = properties.GetText(Id::WZ_DESCRIPTION))
        qro_drawing::ShapeDescription::Set(shape, nullptr, &*text);
    // A tooltip counts only together with a link. Data that yield no address leave the shape
    // without either.
    if (const std::u16string link = ReadLink(properties.GetData(Id::PIHL_SHAPE)); !link.empty())
        qro_drawing::ShapeDescription::SetLink(
            shape, link, properties.GetText(Id::WZ_TOOLTIP).value_or(u""));
    if (const std::optional<std::u16string> source = GetPictureSource(properties))
        qro_drawing::ShapeDescription::SetSource(shape, *source);
}

}  // namespace

// The flips of the shape must be set beforehand, since ReadRotation depends on them. Flags that
// are missing or off leave the locks as they are, so this can switch a lock on but not off.
void ApplyProperties(const OfficeArtProperties& properties, const Blips& blips,
                     const qro_drawing::FormatManager& formats, Shape& shape) {
    const ShapeFormats shapeFormats(shape, formats);
    ReadRotation(properties, shape);
    ReadNames(properties, shape);
    if (properties.GetFlag(officeart_flags::LOCK_ASPECT_RATIO).value_or(false))
        shape.SetLockAspectRatio(true);
    if (properties.GetFlag(officeart_flags::LOCK_AGAINST_GROUPING).value_or(false))
        shape.SetLockAgainstGrouping(true);
    AutoShape* const autoShape = shape.AsAutoShape();
    // Groups and other shapes that aren't AutoShapes end here. They have been turned, named and
    // locked, but get no formats or outline.
    if (!autoShape)
        return;
    if (properties.GetFlag(officeart_flags::LOCK_ROTATION).value_or(false))
        autoShape->SetRotateOK(false);
    // The preset's type decides what is painted, before the shape's own points make it another.
    ReadPaint(properties, blips, formats, *autoShape, shapeFormats);
    // ReadPaint has just set a fill, so there is one to point to. Its colour is the final one,
    // opacity included, from which the shadow's may be derived.
    const qro_common::FillFormat* fill = shapeFormats.Get<qro_common::FillFormat>();
    if (const auto shadow = ReadShadow(properties, fill->GetColor()))
        shapeFormats.Set(*shadow);
    ReadPicture(properties, blips, shapeFormats);
    ReadText(properties, shapeFormats);
    // Has to follow ReadPicture, because it clears the image format that ReadPicture may have set.
    ReadGeoText(properties, shapeFormats);
    ReadOutline(properties, *autoShape);
}

// Alignments, relations and distances that the file leaves out keep the values already in the
// anchor, so the caller can fill in its own defaults first.
void ReadAnchor(const OfficeArtProperties& properties, OfficeArtAnchor& anchor) {
    anchor.horizontalAlignment = properties.Get(Id::POSH).value_or(anchor.horizontalAlignment);
    anchor.verticalAlignment = properties.Get(Id::POSV).value_or(anchor.verticalAlignment);
    anchor.horizontalRelation = properties.Get(Id::POSRELH).value_or(anchor.horizontalRelation);
    anchor.verticalRelation = properties.Get(Id::POSRELV).value_or(anchor.verticalRelation);
    qro_graphics::Insets& distance = anchor.wrapDistance;
    distance.left = properties.GetEmu(Id::DX_WRAP_DIST_LEFT).value_or(distance.left);
    distance.top = properties.GetEmu(Id::DY_WRAP_DIST_TOP).value_or(distance.top);
    distance.right = properties.GetEmu(Id::DX_WRAP_DIST_RIGHT).value_or(distance.right);
    distance.bottom = properties.GetEmu(Id::DY_WRAP_DIST_BOTTOM).value_or(distance.bottom);
    // The points are appended to those in the anchor, so it should come with an empty polygon.
    // They stay in the units of the file.
    for (const OfficeArtPoint& point : ReadPoints(properties.GetData(Id::P_WRAP_POLYGON_VERTICES)))
        anchor.wrapPolygon.emplace_back(static_cast<float>(point.x), static_cast<float>(point.y));
    // The number is stored as signed but used as unsigned, so -1 becomes 4294967295.
    if (const std::optional<int32_t> object = properties.Get(Id::PICTURE_ID))
        anchor.object = static_cast<uint32_t>(*object);
    // This flag and the ones for text in front and pseudo inline are assigned in any case,
    // whatever the anchor held. Overlap and layout in cells differ: they keep the anchor's value
    // when the file is silent.
    anchor.isHidden = properties.IsOn(officeart_flags::HIDDEN);
    anchor.isBehindText = properties.IsOn(officeart_flags::BEHIND_DOCUMENT);
    anchor.allowsOverlap =
        properties.GetFlag(officeart_flags::ALLOW_OVERLAP).value_or(anchor.allowsOverlap);
    anchor.isLaidOutInCell =
        properties.GetFlag(officeart_flags::LAYOUT_IN_CELL).value_or(anchor.isLaidOutInCell);
    anchor.isPseudoInline = properties.IsOn(officeart_flags::PSEUDO_INLINE);
}

}  // namespace qro_drawing_filter
