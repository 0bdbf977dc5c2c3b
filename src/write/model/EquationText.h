#pragma once

#include <optional>
#include <string>

#include "write/model/EquationSigns.h"

namespace qro_text {
class Node;
class ParagraphNode;
}  // namespace qro_text

namespace qro_write {

class FormatManager;

// Equations where only plain text is written, as one types them in a line: "1/2", "10^3",
// "(a+b)/c".
class EquationText {
public:
    explicit EquationText(const FormatManager& formats) : formats_(formats) {}

    // To be told of every node of a story, in their order.
    void Follow(qro_text::Node& node);
    // Appends the text of the run that was told of last. It needn't be that of an equation.
    void Append(const qro_text::ParagraphNode& paragraph, const qro_text::Node& run,
                std::u16string& text);

private:
    // Those that stand in front of the position.
    void AppendSigns(int position, std::u16string& text);
    void Append(char16_t character, std::u16string& text);

    const FormatManager& formats_;
    std::optional<EquationSigns> equation_;  // that was entered last
    size_t nextSign_ = 0;
    char16_t lastCharacter_ = 0;
    bool isSeparated_ = false;  // from what comes next
};

}  // namespace qro_write
