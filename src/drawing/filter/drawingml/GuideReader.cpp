/*
 * Turns the text of geometry guides into formula objects whose arguments point to other guides by
 * position instead of by name. AddAdjustValue and AddFormula number the names in the order of the
 * calls, and HandleArgument looks them up in those two maps while HandleFormula builds its result.
 * Names must therefore be added in the order of the lists that the positions refer to.
 */
#include "drawing/filter/drawingml/GuideReader.h"

#include <algorithm>
#include <vector>

#include "base/characters/NumberText.h"
#include "drawing/filter/drawingml/DrawingMLValueImporter.h"

namespace qro_drawing_filter {

using qro_drawing::Argument;
using qro_drawing::Formula;

namespace {

// Runs of spaces give no empty words: " 3  w" becomes "3" and "w".
std::vector<std::u16string> CutAtSpaces(std::u16string_view text) {
    std::vector<std::u16string> words;
    while (!text.empty()) {
        const size_t end = std::min(text.find(u' '), text.size());
        if (end > 0)
            words.emplace_back(text.substr(0, end));
        // The last word has no space behind it, so end + 1 would pass the size, which
        // remove_prefix doesn't allow.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return words;
}

}  // namespace

// The count also rises for a repeated name, so places stay in step with the list: after a, b, a
// the name a stands for 2 and b for 1.
void GuideReader::AddAdjustValue(const std::u16string& name) {
    adjustValues_.insert_or_assign(name, adjustValueCount_++);
}

void GuideReader::AddFormula(const std::u16string& name) {
    formulas_.insert_or_assign(name, formulaCount_++);
}

void GuideReader::Clear() {
    *this = {};
}

std::optional<size_t> GuideReader::FindAdjustValue(const std::u16string& name) const {
    const auto found = adjustValues_.find(name);
    if (found == adjustValues_.end())
        return std::nullopt;
    return static_cast<size_t>(found->second);
}

std::optional<int> GuideReader::HandleAdjustValue(std::u16string_view formula) {
    // Without a space, find gives npos and the whole text is the operation, which leaves no words
    // behind it.
    const std::u16string operation(formula.substr(0, formula.find(u' ')));
    if (DrawingMLValueImporter::GetFmla(operation) != Formula::VAL)
        return 0;
    const std::vector<std::u16string> words = CutAtSpaces(formula.substr(operation.size()));
    if (words.empty())
        return std::nullopt;
    // The last word counts: "val 10 20" gives 20.
    return qro_base::atoi_utf16(words.back().c_str());
}

std::unique_ptr<Formula> GuideReader::HandleFormula(std::u16string_view text) const {
    const std::u16string operation(text.substr(0, text.find(u' ')));
    std::unique_ptr<Formula> formula(
        Formula::Create(DrawingMLValueImporter::GetFmla(operation), false));
    if (!formula)
        return nullptr;
    for (const std::u16string& word : CutAtSpaces(text.substr(operation.size())))
        formula->AddArgument(HandleArgument(word).release());
    return formula;
}

// The order decides between equal names: a measure hides an adjust value, and an adjust value
// hides a formula. Only what matches none of them is read as a number.
std::unique_ptr<Argument> GuideReader::HandleArgument(const std::u16string& name) const {
    if (Argument* const measure = Argument::Create(DrawingMLValueImporter::GetArg(name)))
        return std::unique_ptr<Argument>(measure);
    if (const auto value = adjustValues_.find(name); value != adjustValues_.end())
        return std::make_unique<qro_drawing::AdjustIndex>(value->second);
    if (const auto formula = formulas_.find(name); formula != formulas_.end())
        return std::make_unique<qro_drawing::FormulaIndex>(formula->second);
    return std::make_unique<qro_drawing::Value>(qro_base::atoi_utf16(name.c_str()));
}

}  // namespace qro_drawing_filter
