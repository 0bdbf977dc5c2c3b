#pragma once

#include <optional>

#include "base/xml/XMLAttribute.h"
#include "common/colors/Color.h"

namespace qro_drawing_filter {

// The colours that the elements of shapes and themes give, without their transforms.

qro_common::Color ReadScrgbColor(const qro_xml::XMLAttributes& attributes);
qro_common::Color ReadHslColor(const qro_xml::XMLAttributes& attributes);
// These two give none when they don't say which.
std::optional<qro_common::Color> ReadPresetColor(const qro_xml::XMLAttributes& attributes);
std::optional<qro_common::Color> ReadSystemColor(const qro_xml::XMLAttributes& attributes);

}  // namespace qro_drawing_filter
