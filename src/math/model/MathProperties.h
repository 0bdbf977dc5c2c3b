#pragma once

#include <cstdint>
#include <string>

#include "base/NonCopyable.h"

namespace qro_math {

// The settings of all equations of a document; lengths are twips. The codes are those of the
// equation file format.
class MathProperties : public qro_base::NonCopyable {
public:
    std::u16string mathFont = u"Cambria Math";
    uint8_t binaryBreak = 0;
    uint8_t binarySubtractionBreak = 0;
    uint8_t defaultJustification = 0;
    bool displayDefault = true;
    bool smallFraction = false;
    // Between the equations of a paragraph, and between the lines of one equation.
    int32_t interEquationSpacing = 0;
    int32_t intraEquationSpacing = 0;
    // Where limits stand: 0 under and over the operator, 1 beside it.
    uint8_t integralLimitLocation = 1;
    uint8_t naryLimitLocation = 0;
    // Before and after a paragraph of equations.
    int32_t preSpacing = 0;
    int32_t postSpacing = 0;
    int32_t leftMargin = 0;
    int32_t rightMargin = 0;
    // Of the lines after the first, unless these stand at the right.
    int32_t wrapIndent = 1440;
    bool wrapRight = false;
};

}  // namespace qro_math
