#pragma once

#include "write/ctrl/readers/VisibleParagraphReader.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

// The characters of a part of a story, hidden ones too. Tables are passed over; a part that starts
// in a cell ends with it.
class TextReader : public qro_base::NonCopyable {
public:
    explicit TextReader(qro_write::Document& document);

    // The end is exclusive; a negative id means the body. Forcing shows the results of fields that
    // are switched to their code. False when there is no such story or nothing at the start.
    bool Init(int storyId, int start, int end, bool forceFieldResult);

    // The next character; those that stand for binary data are left out. False at the end, and
    // between two tables.
    bool Read(char16_t& code);
    // The next character of any kind, behind however many tables. False at the end.
    bool Read(char16_t& code, int& nodeType);

private:
    bool ReadCharacter(char16_t& code, int& nodeType);
    // False at the end, or at another table.
    bool PassTable();

    qro_write::Document& document_;
    int end_ = -1;
    qro_write_filter::WriteFormatResolveHandler resolver_;
    VisibleParagraphReader reader_;
};

}  // namespace qro_write_ctrl
