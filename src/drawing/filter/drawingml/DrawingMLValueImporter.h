#pragma once

#include <string>

#include "common/colors/ColorValue.h"
#include "common/shapes/GradientFillValue.h"
#include "common/shapes/LineValue.h"
#include "common/shapes/PatternImageValue.h"
#include "common/shapes/RectAlignmentValue.h"
#include "common/shapes/Scene3DValue.h"
#include "common/shapes/Sp3DValue.h"
#include "drawing/model/ShapeValue.h"
#include "drawing/model/TextValue.h"
#include "drawing/model/geometry/Formula.h"
#include "text/formats/TextDirectionValue.h"

namespace qro_drawing_filter {

// Turns the words of DrawingML attribute values into the codes of the drawing model. Words compare
// exactly; an unknown word gives 0, and as a shape the rectangle.
struct DrawingMLValueImporter {
    using Text = const std::u16string&;

    static qro_drawing::ShapeValue::ShapeType GetPrst(Text value);
    // The guides that every shape has, and the operators of guide formulas.
    static qro_drawing::Argument::Type GetArg(Text name);
    static qro_drawing::Formula::Type GetFmla(Text name);

    static qro_common::ColorValue::PresetColor GetPrstClr(Text value);
    static qro_common::ColorValue::SchemeColor GetClrScheme(Text value);

    static qro_common::LineValue::DashStyle GetPrstDash(Text value);
    static qro_common::LineValue::CompoundStyle GetLineCompound(Text value);
    static qro_common::LineValue::ArrowHead GetLineEndType(Text value);
    static qro_common::LineValue::ArrowLength GetLineEndLength(Text value);
    static qro_common::LineValue::ArrowWidth GetLineEndWidth(Text value);
    static qro_common::LineValue::CapStyle GetLineCap(Text value);

    static qro_common::RectAlignmentValue::Alignment GetAlignment(Text value);
    static qro_common::GradientFillValue::TileFilp GetTileFlip(Text value);
    static qro_common::GradientFillValue::GradientType GetgradientPath(Text value);
    static qro_common::PatternImageValue::STYLE GetPatternPrst(Text value);

    // Where East Asian text flows normally, its lines are those of a vertical text laid down.
    static qro_text::TextDirectionValue::DIRECTION GetTextFlow(Text value, bool eastAsianFlow);
    static qro_drawing::TextValue::AnchorType GetTextAnchor(Text value);
    static qro_drawing::TextValue::WrapMode GetTextWrapMode(Text value);

    static qro_common::Scene3DValue::CameraStyle GetPresetCameraType(Text value);
    static qro_common::Scene3DValue::LightRigDirectionStyle GetLightRigDirectionType(Text value);
    static qro_common::Scene3DValue::LightRigStyle GetLightRigType(Text value);
    static qro_common::Sp3DValue::MaterialStyle GetPresetMaterialType(Text value);
    static qro_common::Sp3DValue::BevelStyle GetBevelPresetType(Text value);
};

}  // namespace qro_drawing_filter
