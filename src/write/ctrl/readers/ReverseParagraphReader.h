#pragma once

#include "write/ctrl/readers/AbstractParagraphReader.h"

namespace qro_write_ctrl {

// Reads what is shown from back to front.
class ReverseParagraphReader final : public AbstractParagraphReader {
public:
    ReverseParagraphReader(qro_write_filter::WriteFormatResolveHandler& resolver, bool skipHidden)
        : AbstractParagraphReader(resolver, skipHidden, BACKWARD) {}

    bool ReadRun(int& runStart, int& runLength, int& nodeType, bool& formatChanged) override;

protected:
    bool HandleFieldMark(const qro_write::Field& field, bool codeShown) override;
    bool HandleInitFieldState(const qro_write::Field& field, bool codeShown) override;

private:
    // Goes on before a mark of the field, or before the current one when that can't be reached.
    void JumpBefore(qro_text::Node* mark);
};

}  // namespace qro_write_ctrl
