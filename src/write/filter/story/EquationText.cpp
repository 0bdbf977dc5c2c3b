/*
 * Copies the text of runs without the signs that only serve the layout of an equation. Follow must
 * see each node before Append is called for it, since it notes whether the node begins with the
 * sign of an empty argument and which stretches of the paragraph may hold alignment signs. Append
 * then leaves these out.
 */
#include "write/filter/story/EquationText.h"

#include <algorithm>
#include <utility>

#include "math/model/MathRunContainerNode.h"
#include "math/model/MathRunFormat.h"
#include "math/model/MathTextNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_math::MathContent;

void EquationText::Follow(qro_text::Node& node) {
    const auto* argument = dynamic_cast<const qro_math::MathRunContainerNode*>(&node);
    // The flag moves on by one node: an empty argument sets it for the node that follows, and that
    // node clears it again unless it is an empty argument too.
    hidesFirst_ = std::exchange(hidesNext_, argument && argument->GetIsEmpty());
    // The stretches are positions in one paragraph and mean nothing in the next.
    if (node.GetNodeType() == qro_text::NODE_PARAGRAPH)
        alignedTexts_.clear();
    else if (node.GetNodeType() == qro_text::NODE_RUN_MATH_EQARR)
        EnterArray(node);
}

void EquationText::Append(const qro_text::ParagraphNode& paragraph, const qro_text::Node& run,
                          std::u16string& text) {
    // The flag counts as 0 or 1. A run that holds nothing but the hidden sign ends up with start
    // equal to end and adds no text.
    const int start = run.GetStart() + hidesFirst_;
    const int end = run.GetStart() + static_cast<int>(run.GetSize());
    if (start >= end)
        return;
    if (MayBeAligned(run)) {
        for (int position = start; position < end; ++position) {
            if (!IsAlignment(paragraph, position))
                text += paragraph.GetText()[position];
        }
        return;
    }
    const size_t size = text.size();
    text.resize(size + static_cast<size_t>(end - start));
    paragraph.GetText().CopyTo(start, end - start, text.data() + size);
}

// Looks two levels down, at the rows and their parts. Only parts that are plain text are kept, so
// an ampersand inside a nested fraction, say, stays text. The array must be a direct child of its
// paragraph, as the cast isn't checked.
void EquationText::EnterArray(qro_text::Node& array) {
    const auto& paragraph = static_cast<const qro_text::ParagraphNode&>(*array.GetParent());
    const MathContent::Item item =
        MathContent::GetItem(paragraph, static_cast<qro_math::MathContainerNode&>(array));
    for (const MathContent::Item& row : MathContent::GetItems(paragraph, item)) {
        if (!row.container)
            continue;
        for (const MathContent::Item& part : MathContent::GetItems(paragraph, row)) {
            if (!part.container)
                alignedTexts_.push_back(part);
        }
    }
}

bool EquationText::MayBeAligned(const qro_text::Node& run) {
    // Runs come in order, so a stretch that ends at or before this one can't matter any more: 5 to
    // 9 goes when a run starts at 9.
    std::erase_if(alignedTexts_, [&](const auto& text) { return text.end <= run.GetStart(); });
    if (alignedTexts_.empty() || run.GetUsage() != qro_text::Node::USAGE_MATH)
        return false;
    const int index = static_cast<const qro_math::MathTextNode&>(run).GetMathRunFormatIndex();
    const qro_math::MathRunFormat* format =
        index < 0 ? nullptr : formats_.GetMathRunFormats().Get(index);
    // In literal or normal text an ampersand is an ordinary character. A run without a format
    // counts as mathematics.
    return !format || !(format->GetLiteral() || format->GetNormalText());
}

bool EquationText::IsAlignment(const qro_text::ParagraphNode& paragraph, int position) const {
    return paragraph.GetText()[position] == u'&' &&
           std::ranges::any_of(alignedTexts_, [position](const auto& text) {
               return text.start <= position && position < text.end;
           });
}

}  // namespace qro_write_filter
