#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"
#include "write/filter/doc/read/PieceTable.h"
#include "write/filter/doc/read/PropertyPages.h"

namespace qro_write_filter {

class DocReader;

// The text of a DOC file with its direct formats, by character positions. These count through all
// parts of the text, in the order of FIB::TEXT.
class DocText : public qro_base::NonCopyable {
public:
    // Characters with the same properties.
    struct Run {
        int start = 0;
        // A character for each position from the start on; 0 stands for none.
        std::u16string text;
        // For Chpx.
        std::vector<uint8_t> properties;

        int GetEnd() const { return start + static_cast<int>(text.size()); }
    };

    explicit DocText(const DocReader& reader);

    // Whether all of the text is there. What there is can be read in any case.
    bool IsComplete() const { return isComplete_; }
    bool IsEmpty() const { return pieces_.GetPieces().empty(); }

    // The position of the first of some characters between two positions; the end without one.
    int Find(std::u16string_view characters, int start, int end);
    // The next run from a position on, up to an end. Its text is empty when there is none.
    Run ReadRun(int start, int end);
    // The properties of the paragraph whose mark stands there, for Papx.
    std::vector<uint8_t> ReadParagraphProperties(int mark);

private:
    // Some text of the piece from the position on. Good until the next call.
    std::u16string_view GetText(const PieceTable::Piece& piece, int position);

    const DocReader& reader_;
    PieceTable pieces_;
    PropertyPages runs_;
    PropertyPages paragraphs_;
    bool isComplete_ = false;
    // The text that was read last.
    int blockStart_ = 0;
    std::u16string block_;
};

}  // namespace qro_write_filter
