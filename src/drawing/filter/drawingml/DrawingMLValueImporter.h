#pragma once

#include <string>

#include "base/NonCopyable.h"
#include "common/colors/ColorValue.h"

namespace qro_drawing_filter {

// Turns the words of DrawingML attribute values into the codes of the drawing model. Words compare
// exactly; an unknown word gives 0.
class DrawingMLValueImporter : public qro_base::NonCopyable {
public:
    qro_common::ColorValue::SchemeColor GetClrScheme(const std::u16string& value) const;
};

}  // namespace qro_drawing_filter
