#include "drawing/filter/drawingml/DrawingMLValueImporter.h"

#include <algorithm>
#include <iterator>

#include "drawing/filter/drawingml/DrawingMLWords.h"

namespace qro_drawing_filter {

using namespace words;
using qro_common::Sp3DValue;

namespace {

template <typename Value, size_t COUNT>
Value Find(const Word<Value> (&words)[COUNT], std::u16string_view text, Value otherwise = {}) {
    const auto found = std::ranges::find(words, text, &Word<Value>::text);
    return found != std::end(words) ? found->value : otherwise;
}

// The place of the word in the list is its value, counted from `first`.
template <typename Value, size_t COUNT>
Value FindPlace(const std::u16string_view (&words)[COUNT], std::u16string_view text,
                int first = 0) {
    const auto found = std::ranges::find(words, text);
    return static_cast<Value>(found != std::end(words) ? found - words + first : 0);
}

bool IsCapital(char16_t unit) {
    return unit >= u'A' && unit <= u'Z';
}

// The long name of a preset colour, in the spelling of the list: "ltSlateGrey" is "lightSlateGray".
std::u16string CompleteColorName(std::u16string name) {
    static constexpr std::u16string_view PREFIXES[][2] = {
        {u"dk", u"dark"}, {u"lt", u"light"}, {u"med", u"medium"}};
    for (const auto& [abbreviation, prefix] : PREFIXES) {
        if (name.starts_with(abbreviation) && name.size() > abbreviation.size() &&
            IsCapital(name[abbreviation.size()])) {
            name.replace(0, abbreviation.size(), prefix);
            break;
        }
    }
    if (name.ends_with(u"rey"))
        name[name.size() - 2] = u'a';
    return name;
}

}  // namespace

using Importer = DrawingMLValueImporter;

ShapeValue::ShapeType Importer::GetPrst(Text value) {
    using ShapeType = ShapeValue::ShapeType;
    if (const auto shape = Find(SHAPES, value))
        return shape;
    if (const auto shape = FindPlace<ShapeType>(TEXTS, value, ShapeValue::TEXT_PLAIN_TEXT))
        return shape;
    const auto shape = FindPlace<ShapeType>(SIMPLE_TEXTS, value, FIRST_SIMPLE_TEXT);
    return shape ? shape : ShapeValue::RECT;
}

Argument::Type Importer::GetArg(Text name) {
    return Find(GUIDES, name);
}

Formula::Type Importer::GetFmla(Text name) {
    return Find(OPERATORS, name);
}

ColorValue::PresetColor Importer::GetPrstClr(Text value) {
    return FindPlace<ColorValue::PresetColor>(PRESET_COLORS, CompleteColorName(value));
}

ColorValue::SchemeColor Importer::GetClrScheme(Text value) {
    return Find(SCHEME_COLORS, value);
}

LineValue::DashStyle Importer::GetPrstDash(Text value) {
    return FindPlace<LineValue::DashStyle>(LINE_DASHES, value);
}

LineValue::CompoundStyle Importer::GetLineCompound(Text value) {
    return FindPlace<LineValue::CompoundStyle>(LINE_COMPOUNDS, value);
}

LineValue::ArrowHead Importer::GetLineEndType(Text value) {
    return FindPlace<LineValue::ArrowHead>(LINE_ENDS, value);
}

LineValue::ArrowLength Importer::GetLineEndLength(Text value) {
    return FindPlace<LineValue::ArrowLength>(LINE_END_SIZES, value);
}

LineValue::ArrowWidth Importer::GetLineEndWidth(Text value) {
    return FindPlace<LineValue::ArrowWidth>(LINE_END_SIZES, value);
}

LineValue::CapStyle Importer::GetLineCap(Text value) {
    return FindPlace<LineValue::CapStyle>(LINE_CAPS, value);
}

RectAlignmentValue::Alignment Importer::GetAlignment(Text value) {
    return FindPlace<RectAlignmentValue::Alignment>(ALIGNMENTS, value);
}

GradientFillValue::TileFilp Importer::GetTileFlip(Text value) {
    return FindPlace<GradientFillValue::TileFilp>(TILE_FLIPS, value);
}

GradientFillValue::GradientType Importer::GetgradientPath(Text value) {
    return FindPlace<GradientFillValue::GradientType>(GRADIENT_PATHS, value, 1);
}

PatternImageValue::STYLE Importer::GetPatternPrst(Text value) {
    const auto pattern = FindPlace<PatternImageValue::STYLE>(words::PATTERNS, value, 1);
    return pattern ? pattern : Find(OTHER_PATTERNS, value);
}

TextDirectionValue::DIRECTION Importer::GetTextFlow(Text value, bool eastAsianFlow) {
    const TextDirectionValue::DIRECTION flow = Find(TEXT_FLOWS, value);
    return flow == TextDirectionValue::LR_TB && eastAsianFlow ? TextDirectionValue::LR_TB_V : flow;
}

TextValue::AnchorType Importer::GetTextAnchor(Text value) {
    return Find(TEXT_ANCHORS, value);
}

TextValue::WrapMode Importer::GetTextWrapMode(Text value) {
    return Find(TEXT_WRAPS, value);
}

Scene3DValue::CameraStyle Importer::GetPresetCameraType(Text value) {
    return FindPlace<Scene3DValue::CameraStyle>(CAMERAS, value, 1);
}

Scene3DValue::LightRigDirectionStyle Importer::GetLightRigDirectionType(Text value) {
    return FindPlace<Scene3DValue::LightRigDirectionStyle>(LIGHT_RIG_DIRECTIONS, value);
}

Scene3DValue::LightRigStyle Importer::GetLightRigType(Text value) {
    return FindPlace<Scene3DValue::LightRigStyle>(LIGHT_RIGS, value);
}

Sp3DValue::MaterialStyle Importer::GetPresetMaterialType(Text value) {
    return FindPlace<Sp3DValue::MaterialStyle>(MATERIALS, value);
}

Sp3DValue::BevelStyle Importer::GetBevelPresetType(Text value) {
    return FindPlace<Sp3DValue::BevelStyle>(BEVELS, value);
}

}  // namespace qro_drawing_filter
