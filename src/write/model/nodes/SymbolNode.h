#pragma once

#include "text/nodes/Node.h"

namespace qro_write {

// A character of a symbol font.
class SymbolNode final : public qro_text::Node {
public:
    // The font is an index into the run fonts.
    SymbolNode(int fontIndex, char16_t character, int formatIndex)
        : Node(formatIndex), fontIndex_(fontIndex), character_(character) {}

    SymbolNode* Clone() const override { return new SymbolNode(*this); }
    SymbolNode* Create() const override { return new SymbolNode(-1, 0, GetFormatIndex()); }
    int GetNodeType() const override { return qro_text::NODE_SYMBOL; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}

    int GetFontIndex() const { return fontIndex_; }
    void SetFontIndex(int fontIndex) { fontIndex_ = fontIndex; }
    char16_t GetCharacter() const { return character_; }
    void SetCharacter(char16_t character) { character_ = character; }

    // The character that stands for a symbol in the paragraph's text.
    static constexpr char16_t GetSymbolNodeCharacter() { return 40; }

private:
    int fontIndex_;
    char16_t character_;
};

}  // namespace qro_write
