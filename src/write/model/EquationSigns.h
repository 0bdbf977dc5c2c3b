#pragma once

#include <set>
#include <vector>

#include "math/model/MathContent.h"

namespace qro_text {
class ParagraphNode;
}
namespace qro_math {
class MathContainerNode;
}

namespace qro_write {

class FormatManager;

// What an equation needs to say the same in one line of text: "1/2" in place of a number above
// another one. Positions count from the paragraph's start.
class EquationSigns {
public:
    // Stands where two numbers or words would become one: a blank goes between them, and nothing
    // between others.
    static constexpr char16_t SEPARATOR = 1;

    // Stands in front of the character at its position.
    struct Sign {
        int position;
        char16_t character;
    };

    // The equation may be a group of them.
    EquationSigns(const FormatManager& formats, const qro_text::ParagraphNode& paragraph,
                  qro_math::MathContainerNode& equation);

    // Where the equation ends.
    int GetEnd() const { return end_; }
    // In their order.
    const std::vector<Sign>& GetSigns() const { return signs_; }
    // Whether the character only stands for an empty argument, aligns rows or isn't shown.
    bool IsHidden(int position) const { return hidden_.contains(position); }

private:
    using Item = qro_math::MathContent::Item;
    // Which texts stand in a place of their own without brackets around them.
    enum Place { BASE, NUMERATOR, SUBSCRIPT, TIGHT };

    void AddStructure(const Item& structure);
    void AddDelimiters(const Item& delimiters);
    void AddOperator(const Item& structure);
    void AddFraction(const Item& fraction);
    void AddRoot(const Item& root);
    void AddRows(const Item& rows);
    void AddScripts(const Item& structure);
    void AddAccent(const Item& structure);
    void AddArgument(const Item& argument);
    void AddArgument(const Item& argument, Place place);
    void AddInBrackets(const Item& argument, char16_t opening, char16_t closing);
    void Add(int position, char32_t character);

    std::vector<Item> GetArguments(const Item& structure) const;
    bool IsEmpty(const Item& argument) const;
    bool NeedsBrackets(const Item& argument, Place place) const;
    void HideAlignment(const Item& row);

    const FormatManager& formats_;
    const qro_text::ParagraphNode& paragraph_;
    int end_;
    std::vector<Sign> signs_;
    std::set<int> hidden_;
};

}  // namespace qro_write
