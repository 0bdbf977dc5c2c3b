#pragma once

#include "write/ctrl/readers/AbstractParagraphReader.h"

namespace qro_write_ctrl {

// Reads what is shown from back to front.
class ReverseParagraphReader final : public AbstractParagraphReader {
public:
    using AbstractParagraphReader::AbstractParagraphReader;

    bool Read(qro_text_ctrl::CharInfo& info, int& nodeType, bool& formatChanged) override;
    bool ReadRun(int& runStart, int& runLength, int& nodeType, bool& formatChanged) override;
    int CheckState() override;

protected:
    bool MoveToVisibleRunNode() override;
    bool HandleInitFieldState(qro_write::FieldNode& node) override;
    bool IsRunEnd() const override;
    void ResetRunOffset() override;
    void MoveToRunEnd() override;

private:
    // Goes on before a mark of the field, or before the current one when that can't be reached.
    void JumpBefore(qro_text::Node* mark);
};

}  // namespace qro_write_ctrl
