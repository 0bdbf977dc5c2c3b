#pragma once

#include <string>

#include "base/NonCopyable.h"
#include "common/colors/ColorValue.h"
#include "drawing/model/geometry/Formula.h"

namespace qro_drawing_filter {

// Turns the words of DrawingML attribute values into the codes of the drawing model. Words compare
// exactly; an unknown word gives 0.
class DrawingMLValueImporter : public qro_base::NonCopyable {
public:
    qro_common::ColorValue::SchemeColor GetClrScheme(const std::u16string& value) const;
    // The guides that every shape has, and the operators of guide formulas.
    qro_drawing::Argument::Type GetArg(const std::u16string& name) const;
    qro_drawing::Formula::Type GetFmla(const std::u16string& name) const;
};

}  // namespace qro_drawing_filter
