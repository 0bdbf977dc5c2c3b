#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "write/model/Forward.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write {

// Where a text comes to stand.
struct TextSurroundings {
    std::u16string before = {};  // the end of what the paragraph has in front of it
    std::u16string behind = {};  // the start of what follows
    bool rightToLeft = false;    // the paragraph
    // How the characters on both sides are marked. Text that goes on with a word follows it, also
    // where a file has marked that against its letters.
    std::optional<bool> markBefore = {};
    std::optional<bool> markBehind = {};
    // Brackets that were opened before are marked anew when something closes them.
    bool settlesBrackets = false;
};

// An offset counts from the start of the paragraph.
TextSurroundings findSurroundings(const qro_text::ParagraphNode& paragraph, int offset,
                                  bool rightToLeft);

// Whether a character goes on with the number in front of it, or with the sign there.
bool continuesNumber(std::u16string_view text, size_t index);

// The places of the brackets that are opened before an index and closed behind it.
std::vector<size_t> findBracketsAround(std::u16string_view text, size_t index);

// The places from an index on that may turn round with the words in front of it: numbers, blanks
// and punctuation up to the next letter, and behind a bracket that is closed again.
std::vector<size_t> findPlacesTurnedBy(std::u16string_view text, size_t index);

// A piece of a text that runs in one direction, from the end of the piece before it.
struct DirectedPiece {
    size_t end;
    bool rightToLeft;
};

// Cuts a text where its direction changes. Pages show the pieces as they are marked, so what has no
// direction of its own must get the right one: numbers go with the text before them, punctuation
// and blanks between two texts that run against each other or at the ends of a paragraph with that,
// and brackets together.
std::vector<DirectedPiece> cutByDirection(std::u16string_view text, const TextSurroundings& place);

// Appends text from outside the document, in runs that look like a format and are marked with their
// direction. Its tabs, line breaks and optional hyphens become nodes.
void appendDirectedText(qro_text::ParagraphNode& paragraph, std::u16string_view text,
                        int runFormatIndex, const FormatManager& formats,
                        const TextSurroundings& place);
// The same beside text in that format, or in the place of it.
void appendDirectedText(qro_text::ParagraphNode& paragraph, std::u16string_view text,
                        int runFormatIndex, const FormatManager& formats);

}  // namespace qro_write
