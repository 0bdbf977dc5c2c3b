#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/NonCopyable.h"
#include "common/shapes/LineValue.h"
#include "drawing/model/ShapeValue.h"
#include "drawing/model/TextValue.h"

namespace qro_drawing_filter {

// Turns the words of VML attributes and style properties into the codes of the model. Words compare
// exactly, but for those of dashes; an unknown word gives 0.
class VMLValueImporter : public qro_base::NonCopyable {
public:
    // The codes of qro_write::AnchorValue; 255 for "absolute", which is no alignment.
    static int GetXAlign(const std::u16string& value);
    static int GetYAlign(const std::u16string& value);
    static int GetHAnchor(const std::u16string& value);
    static int GetVAnchor(const std::u16string& value);
    // A qro_write::ShapePositionValue::WrapType.
    static int GetWrapType(const std::u16string& value);

    // The type that the name of a shape type stands for.
    static qro_drawing::ShapeValue::ShapeType GetId(std::u16string_view name);
    // And its name; empty for a type without one.
    static std::u16string GetName(qro_drawing::ShapeValue::ShapeType type);
    // A qro_drawing::Formula::Type.
    static int GetFmla(const std::u16string& value);

    // 0xRRGGBB, or NO_COLOR for an unknown name.
    static uint32_t GetColor(std::u16string_view name);
    static constexpr uint32_t NO_COLOR = 0xFFFFFFFF;
    enum FillWord : int {
        GRADIENT = 0,
        GRADIENT_RADIAL = 1,
        GRADIENT_CENTER = 2,
        GRADIENT_UNSCALED = 3,
        SOLID = 4,
        BACKGROUND = 5,
        TILE = 6,
        PATTERN = 7,
        FRAME = 8,
    };
    static FillWord GetFillType(const std::u16string& value);
    static qro_common::LineValue::DashStyle GetDashStyle(const std::u16string& value);
    static qro_common::LineValue::CompoundStyle GetLineStyle(const std::u16string& value);
    static qro_common::LineValue::ArrowHead GetArrowStyle(const std::u16string& value);

    // A qro_text::TextDirectionValue::DIRECTION.
    static uint8_t GetTextFlow(const std::u16string& value);
    static qro_drawing::TextValue::AnchorType GetTextAnchor(const std::u16string& value);
};

}  // namespace qro_drawing_filter
