#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "drawing/model/geometry/Formula.h"

namespace qro_drawing_filter {

// Reads the guides of a geometry: adjust values, and formulas that refer to these and to each other
// by name. A name stands for what has been added before it is read; of equal names the last counts.
class GuideReader {
public:
    // Add the name of the next adjust value, or of the next formula.
    void AddAdjustValue(const std::u16string& name);
    void AddFormula(const std::u16string& name);
    void Clear();
    // The place of that adjust value in its list; nothing for a name that hasn't been added.
    std::optional<size_t> FindAdjustValue(const std::u16string& name) const;

    // The number behind "val", which adjust values have; 0 for another formula, and nothing when no
    // number follows.
    static std::optional<int> HandleAdjustValue(std::u16string_view formula);
    // Null for an unknown operator.
    std::unique_ptr<qro_drawing::Formula> HandleFormula(std::u16string_view text) const;
    // A measure of every shape, a name that has been added, or a number.
    std::unique_ptr<qro_drawing::Argument> HandleArgument(const std::u16string& name) const;

private:
    // A name's place in its list.
    using Names = std::unordered_map<std::u16string, int>;

    Names adjustValues_;
    Names formulas_;
    int adjustValueCount_ = 0;
    int formulaCount_ = 0;
};

}  // namespace qro_drawing_filter
