#pragma once

#include "write/ctrl/readers/AbstractParagraphReader.h"

namespace qro_write_ctrl {

// Reads what is shown from front to back.
class VisibleParagraphReader final : public AbstractParagraphReader {
public:
    using AbstractParagraphReader::AbstractParagraphReader;

    bool Read(qro_text_ctrl::CharInfo& info, int& nodeType, bool& formatChanged) override;
    bool ReadRun(int& runStart, int& runLength, int& nodeType, bool& formatChanged) override;
    int CheckState() override;

    // The character that Read will answer. Only after an Init that led into a paragraph.
    char16_t PeekCharacter() const;

protected:
    bool MoveToVisibleRunNode() override;
    bool HandleInitFieldState(qro_write::FieldNode& node) override;
    bool IsRunEnd() const override;
    void ResetRunOffset() override;
    void MoveToRunEnd() override;

private:
    // Leaves a run that was read. What a field shows behind its code is passed over.
    bool MoveOn();
    // From the begin of a field whose code isn't shown.
    void SkipCode(const qro_write::Field& field);
};

}  // namespace qro_write_ctrl
