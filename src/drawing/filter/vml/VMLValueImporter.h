#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/NonCopyable.h"
#include "drawing/model/TextValue.h"

namespace qro_drawing_filter {

// Turns the words of VML attributes and style properties into the codes of the model. Words compare
// exactly; an unknown word gives 0.
class VMLValueImporter : public qro_base::NonCopyable {
public:
    // The codes of qro_write::AnchorValue; 255 for "absolute", which is no alignment.
    int GetXAlign(const std::u16string& value) const;
    int GetYAlign(const std::u16string& value) const;
    int GetHAnchor(const std::u16string& value) const;
    int GetVAnchor(const std::u16string& value) const;
    // A qro_write::ShapePositionValue::WrapType.
    int GetWrapType(const std::u16string& value) const;
    qro_drawing::TextValue::AnchorType GetTextAnchor(const std::u16string& value) const;
    // 0xRRGGBB, or NO_COLOR for an unknown name.
    uint32_t GetColor(std::u16string_view name) const;
    static constexpr uint32_t NO_COLOR = 0xFFFFFFFF;
};

}  // namespace qro_drawing_filter
