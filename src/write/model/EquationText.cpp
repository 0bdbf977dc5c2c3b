/*
 * Writes runs as plain text and weaves in the signs of the equation they belong to. Follow builds
 * the EquationSigns when an equation is entered, and Append then merges them with the run's
 * characters. nextSign_ only moves forward within an equation, so runs have to come in document
 * order. The last character and a pending separator carry over from run to run.
 */
#include "write/model/EquationText.h"

#include <utility>

#include "base/characters/CharacterType.h"
#include "math/model/MathContainerNode.h"
#include "math/model/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_write {

namespace {

bool IsPartOfWord(char16_t character) {
    using qro_base::CharacterType;
    return CharacterType::charTypes[character] & (CharacterType::LETTER | CharacterType::DIGIT);
}

}  // namespace

void EquationText::Follow(qro_text::Node& node) {
    const int type = node.GetNodeType();
    if (type == qro_text::NODE_PARAGRAPH)
        equation_.reset();
    if (!qro_math::NodeUtils::IsContainerType(type)) {
        if (type != qro_text::NODE_TEXT)
            lastCharacter_ = 0;
        return;
    }
    // Containers inside the current equation are covered by its signs already. With an end of 20,
    // one at 9 is skipped and one at 20 starts anew.
    if (equation_ && node.GetStart() < equation_->GetEnd())
        return;
    equation_.emplace(formats_, static_cast<const qro_text::ParagraphNode&>(*node.GetParent()),
                      static_cast<qro_math::MathContainerNode&>(node));
    nextSign_ = 0;
}

void EquationText::Append(const qro_text::ParagraphNode& paragraph, const qro_text::Node& run,
                          std::u16string& text) {
    const int start = run.GetStart();
    const int end = start + static_cast<int>(run.GetSize());
    if (start >= end || qro_math::NodeUtils::IsContainerType(run.GetNodeType()))
        return;
    if (!equation_) {
        const size_t size = text.size();
        text.resize(size + static_cast<size_t>(end - start));
        paragraph.GetText().CopyTo(start, end - start, text.data() + size);
        lastCharacter_ = text.back();
        return;
    }
    // Catches up on signs of the containers passed since the last run, which write no text
    // themselves.
    AppendSigns(start, text);
    for (int position = start; position < end; ++position) {
        if (!equation_->IsHidden(position))
            Append(paragraph.GetText()[position], text);
        // Nothing may follow in which those at the end could stand.
        AppendSigns(position + 1, text);
    }
}

void EquationText::AppendSigns(int position, std::u16string& text) {
    const std::vector<EquationSigns::Sign>& signs = equation_->GetSigns();
    for (; nextSign_ < signs.size() && signs[nextSign_].position <= position; ++nextSign_) {
        const char16_t character = signs[nextSign_].character;
        if (character == EquationSigns::SEPARATOR)
            isSeparated_ = true;
        else if (character != u' ' || lastCharacter_ != u' ')
            Append(character, text);
    }
}

// A separator acts on the next character only: 2 and 1 become "2 1", while 2 and a plus sign stay
// "2+".
void EquationText::Append(char16_t character, std::u16string& text) {
    if (std::exchange(isSeparated_, false) && IsPartOfWord(lastCharacter_) &&
        IsPartOfWord(character))
        text += u' ';
    text += character;
    lastCharacter_ = character;
}

}  // namespace qro_write
