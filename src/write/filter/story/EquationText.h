#pragma once

#include <string>
#include <vector>

#include "math/model/MathContent.h"

namespace qro_text {
class Node;
class ParagraphNode;
}  // namespace qro_text
namespace qro_write {
class FormatManager;
}

namespace qro_write_filter {

// What can be read of equations where only plain text is written: signs that align their rows, and
// those that stand for an empty argument, are no text.
class EquationText {
public:
    explicit EquationText(const qro_write::FormatManager& formats) : formats_(formats) {}

    // To be told of every node of a story, in their order.
    void Follow(qro_text::Node& node);
    // Appends the text of the run that was told of last. It needn't be that of an equation.
    void Append(const qro_text::ParagraphNode& paragraph, const qro_text::Node& run,
                std::u16string& text);

private:
    void EnterArray(qro_text::Node& array);
    // Whether the run can have signs for alignment.
    bool MayBeAligned(const qro_text::Node& run);
    bool IsAlignment(const qro_text::ParagraphNode& paragraph, int position) const;

    const qro_write::FormatManager& formats_;
    std::vector<qro_math::MathContent::Item> alignedTexts_;
    // Whether the sign of an empty argument comes next, and whether the node begins with it.
    bool hidesNext_ = false;
    bool hidesFirst_ = false;
};

}  // namespace qro_write_filter
