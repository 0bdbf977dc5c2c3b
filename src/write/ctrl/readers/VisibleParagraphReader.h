#pragma once

#include "write/ctrl/readers/AbstractParagraphReader.h"

namespace qro_write_ctrl {

// Reads what is shown from front to back.
class VisibleParagraphReader final : public AbstractParagraphReader {
public:
    VisibleParagraphReader(qro_write_filter::WriteFormatResolveHandler& resolver, bool skipHidden)
        : AbstractParagraphReader(resolver, skipHidden, FORWARD) {}

    bool ReadRun(int& runStart, int& runLength, int& nodeType, bool& formatChanged) override;

    // The character that Read will answer. Only after an Init that led into a paragraph.
    char16_t PeekCharacter() const;
    // What stands behind the character that was read last, shown or not; 0 at the paragraph's end.
    char16_t PeekNext() const;
    // The nearest letter before that character in its paragraph, else the nearest one behind it; 0
    // when none is near.
    char16_t FindLetter() const;
    // Of the character that was read last, from the start of its paragraph.
    int GetLastOffset() const { return offset_ - 1; }
    bool IsLastLetter() const;
    // Whether the nearest letter before or behind it runs from right to left.
    bool IsBesideRightToLeftLetter() const;

protected:
    // What a field shows behind its code is passed over.
    bool MoveOn() override;
    bool HandleFieldMark(const qro_write::Field& field, bool codeShown) override;

private:
    // From an offset on, forward or backward.
    char16_t FindLetter(int offset, int step) const;
    // From the begin of a field whose code isn't shown.
    void SkipCode(const qro_write::Field& field);
    // The same, but for what the instruction of a field without a result shows. Whether the reader
    // stands at that now.
    bool MoveToShownCode(const qro_write::Field& field);
};

}  // namespace qro_write_ctrl
