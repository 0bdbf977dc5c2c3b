#pragma once

#include "base/NonCopyable.h"
#include "math/filter/OMathConstants.h"
#include "math/filter/OMathValueImporter.h"

namespace qro_math_filter {

// What the readers of equations share in one import.
class OMathFilterContext : public qro_base::NonCopyable {
public:
    OMathConstants constants;
    OMathValueImporter valueImporter;
};

}  // namespace qro_math_filter
