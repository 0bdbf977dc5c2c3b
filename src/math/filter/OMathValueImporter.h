#pragma once

#include <string>

#include "base/NonCopyable.h"

namespace qro_math_filter {

// Turns the words of equation properties into the codes of the math model. Words compare exactly;
// an unknown word gives 0.
class OMathValueImporter : public qro_base::NonCopyable {
public:
    int GetFractionType(const std::u16string& value) const;
    int GetLimitLocationType(const std::u16string& value) const;
    int GetPositionType(const std::u16string& value) const;
    int GetBaseJustificationType(const std::u16string& value) const;
    int GetColumnJustificationType(const std::u16string& value) const;
    int GetBreakOnBinaryOperatorsType(const std::u16string& value) const;
    int GetBreakOnBinarySubtractionType(const std::u16string& value) const;
    int GetDefaultJustificationType(const std::u16string& value) const;
    int GetDelimiterShapeType(const std::u16string& value) const;
    int GetScriptType(const std::u16string& value) const;
    int GetStyleType(const std::u16string& value) const;
};

}  // namespace qro_math_filter
