#pragma once

#include "ctrl/layout/TextLayout.h"

namespace qro_write_ctrl {

// Text in a line of a document. It keeps no places of single characters: whoever needs them
// measures the text again.
class WriteTextLayout final : public qro_text_ctrl::TextLayout {
public:
    explicit WriteTextLayout(qro_text::ParagraphNode& node) : TextLayout(node) {}
    // Shares the node.
    WriteTextLayout(const WriteTextLayout&) = default;

    WriteTextLayout* Clone() const override { return new WriteTextLayout(*this); }
    int GetPos() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::TEXT; }
    const char* GetName() const override { return "WriteTextLayout"; }
    // Whether it is the number of a list item, or the space behind that.
    bool IsNumberingBlock() const override;
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;
};

}  // namespace qro_write_ctrl
