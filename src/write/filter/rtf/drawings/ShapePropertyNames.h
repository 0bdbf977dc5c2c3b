/*
 * Translates the names of shape properties into the identifiers of binary drawings. Each row of a
 * constant table joins a name with the kind of its value and its place, and FindShapeProperty
 * finds the row by binary search. The kind then decides how the value is read: SetShapeProperty
 * takes numbers, switches, texts and arrays, while ShapeProperty deals with pictures. The search
 * relies on the order of the rows, which is checked when the code is built.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <iterator>
#include <string_view>

#include "drawing/filter/officeart/OfficeArtProperties.h"

namespace qro_write_filter {

// A name behind \sn, and the property of binary drawings that it stands for.
struct ShapePropertyName {
    // What stands behind \sv.
    enum Kind : uint8_t {
        // Read by ParseShapeNumber and entered without any change of unit.
        NUMBER,
        // Only the number 1 turns it on. "0", "2" and an empty text turn it off.
        SWITCH,
        // Entered as it stands, unless it is empty.
        TEXT,
        // Each pair becomes two 32-bit numbers, 8 bytes in all.
        POINTS,  // an array of pairs of numbers
        // Just the low 16 bits are kept, so 65537 becomes 1.
        CODES,   // an array of 16-bit numbers
        // The value is an image index from ShapeProperty::OnEnd. SetShapeProperty passes over a
        // text behind such a name.
        PICTURE,
    };

    // Owns no text, so a row has to be made from a literal or something else that outlives it.
    std::u16string_view name;
    // Selects the branch in SetShapeProperty; a new kind needs one there.
    Kind kind;
    qro_drawing_filter::OfficeArtFlag place;

    // For all kinds but SWITCH. The 0 fills the part of the place that only SetFlag needs, so a
    // switch made this way would lack its flag.
    constexpr ShapePropertyName(std::u16string_view text, Kind valueKind,
                                qro_drawing_filter::OfficeArtId id)
        : name(text), kind(valueKind), place{id, 0} {}
    // The flag brings its identifier along, and the kind follows from it.
    constexpr ShapePropertyName(std::u16string_view text,
                                const qro_drawing_filter::OfficeArtFlag& flag)
        : name(text), kind(SWITCH), place(flag) {}
};

namespace shape_property_names {

using Id = qro_drawing_filter::OfficeArtId;
using Name = ShapePropertyName;
namespace flags = qro_drawing_filter::officeart_flags;

// The values that adjust a preset outline are numbered from 1 on.
constexpr Id AdjustId(int number) {
    // The identifiers follow one another: number 1 is ADJUST_VALUE itself and number 10 lies 9
    // above it. The name of the first has no digit, just adjustValue.
    return static_cast<Id>(static_cast<int>(Id::ADJUST_VALUE) + number - 1);
}

// All that shapes are made of, in the order of the names.
constexpr ShapePropertyName ROWS[] = {
    {u"WrapText", Name::NUMBER, Id::WRAP_TEXT},
    {u"adjust10Value", Name::NUMBER, AdjustId(10)},
    {u"adjust2Value", Name::NUMBER, AdjustId(2)},
    {u"adjust3Value", Name::NUMBER, AdjustId(3)},
    {u"adjust4Value", Name::NUMBER, AdjustId(4)},
    {u"adjust5Value", Name::NUMBER, AdjustId(5)},
    {u"adjust6Value", Name::NUMBER, AdjustId(6)},
    {u"adjust7Value", Name::NUMBER, AdjustId(7)},
    {u"adjust8Value", Name::NUMBER, AdjustId(8)},
    {u"adjust9Value", Name::NUMBER, AdjustId(9)},
    {u"adjustValue", Name::NUMBER, Id::ADJUST_VALUE},
    {u"anchorText", Name::NUMBER, Id::ANCHOR_TEXT},
    {u"borderTopColor", Name::NUMBER, Id::BORDER_TOP_COLOR},
    {u"cropFromBottom", Name::NUMBER, Id::CROP_FROM_BOTTOM},
    {u"cropFromLeft", Name::NUMBER, Id::CROP_FROM_LEFT},
    {u"cropFromRight", Name::NUMBER, Id::CROP_FROM_RIGHT},
    {u"cropFromTop", Name::NUMBER, Id::CROP_FROM_TOP},
    {u"dxTextLeft", Name::NUMBER, Id::DX_TEXT_LEFT},
    {u"dxTextRight", Name::NUMBER, Id::DX_TEXT_RIGHT},
    {u"dxWrapDistLeft", Name::NUMBER, Id::DX_WRAP_DIST_LEFT},
    {u"dxWrapDistRight", Name::NUMBER, Id::DX_WRAP_DIST_RIGHT},
    {u"dyTextBottom", Name::NUMBER, Id::DY_TEXT_BOTTOM},
    {u"dyTextTop", Name::NUMBER, Id::DY_TEXT_TOP},
    {u"dyWrapDistBottom", Name::NUMBER, Id::DY_WRAP_DIST_BOTTOM},
    {u"dyWrapDistTop", Name::NUMBER, Id::DY_WRAP_DIST_TOP},
    {u"fAllowOverlap", flags::ALLOW_OVERLAP},
    {u"fBehindDocument", flags::BEHIND_DOCUMENT},
    {u"fFilled", flags::FILLED},
    {u"fFitShapeToText", flags::FIT_SHAPE_TO_TEXT},
    {u"fHidden", flags::HIDDEN},
    {u"fLayoutInCell", flags::LAYOUT_IN_CELL},
    {u"fLine", flags::LINE},
    {u"fLockAgainstGrouping", flags::LOCK_AGAINST_GROUPING},
    {u"fLockAspectRatio", flags::LOCK_ASPECT_RATIO},
    {u"fLockRotation", flags::LOCK_ROTATION},
    {u"fPseudoInline", flags::PSEUDO_INLINE},
    {u"fShadow", flags::SHADOW},
    {u"fillAngle", Name::NUMBER, Id::FILL_ANGLE},
    {u"fillBackColor", Name::NUMBER, Id::FILL_BACK_COLOR},
    {u"fillBackOpacity", Name::NUMBER, Id::FILL_BACK_OPACITY},
    {u"fillBlip", Name::PICTURE, Id::FILL_BLIP},
    {u"fillColor", Name::NUMBER, Id::FILL_COLOR},
    {u"fillFocus", Name::NUMBER, Id::FILL_FOCUS},
    {u"fillOpacity", Name::NUMBER, Id::FILL_OPACITY},
    {u"fillShadeColors", Name::POINTS, Id::FILL_SHADE_COLORS},
    {u"fillToBottom", Name::NUMBER, Id::FILL_TO_BOTTOM},
    {u"fillToLeft", Name::NUMBER, Id::FILL_TO_LEFT},
    {u"fillToRight", Name::NUMBER, Id::FILL_TO_RIGHT},
    {u"fillToTop", Name::NUMBER, Id::FILL_TO_TOP},
    {u"fillType", Name::NUMBER, Id::FILL_TYPE},
    {u"geoBottom", Name::NUMBER, Id::GEO_BOTTOM},
    {u"geoLeft", Name::NUMBER, Id::GEO_LEFT},
    {u"geoRight", Name::NUMBER, Id::GEO_RIGHT},
    {u"geoTop", Name::NUMBER, Id::GEO_TOP},
    {u"gtextAlign", Name::NUMBER, Id::GTEXT_ALIGN},
    {u"gtextFBold", flags::GTEXT_BOLD},
    {u"gtextFItalic", flags::GTEXT_ITALIC},
    {u"gtextFKern", flags::GTEXT_KERN},
    {u"gtextFShrinkFit", flags::GTEXT_SHRINK_FIT},
    {u"gtextFVertical", flags::GTEXT_VERTICAL},
    {u"gtextFont", Name::TEXT, Id::GTEXT_FONT},
    {u"gtextItalic", flags::GTEXT_ITALIC},
    {u"gtextSize", Name::NUMBER, Id::GTEXT_SIZE},
    {u"gtextSpacing", Name::NUMBER, Id::GTEXT_SPACING},
    {u"gtextUNICODE", Name::TEXT, Id::GTEXT_UNICODE},
    {u"hspNext", Name::NUMBER, Id::HSP_NEXT},
    {u"lTxid", Name::NUMBER, Id::L_TXID},
    {u"lineBackColor", Name::NUMBER, Id::LINE_BACK_COLOR},
    {u"lineColor", Name::NUMBER, Id::LINE_COLOR},
    {u"lineDashing", Name::NUMBER, Id::LINE_DASHING},
    {u"lineEndArrowLength", Name::NUMBER, Id::LINE_END_ARROW_LENGTH},
    {u"lineEndArrowWidth", Name::NUMBER, Id::LINE_END_ARROW_WIDTH},
    {u"lineEndArrowhead", Name::NUMBER, Id::LINE_END_ARROWHEAD},
    {u"lineEndCapStyle", Name::NUMBER, Id::LINE_END_CAP_STYLE},
    {u"lineFillBlip", Name::PICTURE, Id::LINE_FILL_BLIP},
    {u"lineJoinStyle", Name::NUMBER, Id::LINE_JOIN_STYLE},
    {u"lineMiterLimit", Name::NUMBER, Id::LINE_MITER_LIMIT},
    {u"lineOpacity", Name::NUMBER, Id::LINE_OPACITY},
    {u"lineStartArrowLength", Name::NUMBER, Id::LINE_START_ARROW_LENGTH},
    {u"lineStartArrowWidth", Name::NUMBER, Id::LINE_START_ARROW_WIDTH},
    {u"lineStartArrowhead", Name::NUMBER, Id::LINE_START_ARROWHEAD},
    {u"lineStyle", Name::NUMBER, Id::LINE_STYLE},
    {u"lineType", Name::NUMBER, Id::LINE_TYPE},
    {u"lineWidth", Name::NUMBER, Id::LINE_WIDTH},
    {u"pSegmentInfo", Name::CODES, Id::P_SEGMENT_INFO},
    {u"pVerticies", Name::POINTS, Id::P_VERTICES},
    {u"pWrapPolygonVertices", Name::POINTS, Id::P_WRAP_POLYGON_VERTICES},
    {u"pib", Name::PICTURE, Id::PIB},
    {u"pictureBiLevel", flags::PICTURE_BI_LEVEL},
    {u"pictureBrightness", Name::NUMBER, Id::PICTURE_BRIGHTNESS},
    {u"pictureContrast", Name::NUMBER, Id::PICTURE_CONTRAST},
    {u"pictureGray", flags::PICTURE_GRAY},
    {u"pictureTransparent", Name::NUMBER, Id::PICTURE_TRANSPARENT},
    {u"posh", Name::NUMBER, Id::POSH},
    {u"posrelh", Name::NUMBER, Id::POSRELH},
    {u"posrelv", Name::NUMBER, Id::POSRELV},
    {u"posv", Name::NUMBER, Id::POSV},
    {u"rotation", Name::NUMBER, Id::ROTATION},
    {u"shadowColor", Name::NUMBER, Id::SHADOW_COLOR},
    {u"shadowOffsetX", Name::NUMBER, Id::SHADOW_OFFSET_X},
    {u"shadowOffsetY", Name::NUMBER, Id::SHADOW_OFFSET_Y},
    {u"shadowOpacity", Name::NUMBER, Id::SHADOW_OPACITY},
    {u"shadowOriginX", Name::NUMBER, Id::SHADOW_ORIGIN_X},
    {u"shadowOriginY", Name::NUMBER, Id::SHADOW_ORIGIN_Y},
    {u"shadowScaleXToX", Name::NUMBER, Id::SHADOW_SCALE_X_TO_X},
    {u"shadowScaleXToY", Name::NUMBER, Id::SHADOW_SCALE_X_TO_Y},
    {u"shadowScaleYToX", Name::NUMBER, Id::SHADOW_SCALE_Y_TO_X},
    {u"shadowScaleYToY", Name::NUMBER, Id::SHADOW_SCALE_Y_TO_Y},
    {u"txdir", Name::NUMBER, Id::TXDIR},
    {u"txflTextFlow", Name::NUMBER, Id::TXFL_TEXT_FLOW},
    {u"wzDescription", Name::TEXT, Id::WZ_DESCRIPTION},
    {u"wzName", Name::TEXT, Id::WZ_NAME},
};

// The binary search would miss names without this order. Code units are compared, so capitals come
// before small letters, which puts WrapText first, and digits count one by one, which puts
// adjust10Value before adjust2Value. A row in the wrong place stops the build, but a name that
// stands twice doesn't; only its first row would be found.
static_assert(std::ranges::is_sorted(ROWS, std::ranges::less(), &ShapePropertyName::name));

}  // namespace shape_property_names

// Null for a name that no shape is made of.
inline const ShapePropertyName* FindShapeProperty(std::u16string_view name) {
    using shape_property_names::ROWS;
    // This gives the first row that isn't less than the name, which needn't be the name itself:
    // "adjust1Value" leads to the row of adjust2Value.
    const auto* row = std::ranges::lower_bound(ROWS, name, {}, &ShapePropertyName::name);
    // The end has to be ruled out first, as a name behind all others, such as "zoom", leaves no
    // row to look at.
    return row != std::end(ROWS) && row->name == name ? row : nullptr;
}

}  // namespace qro_write_filter
