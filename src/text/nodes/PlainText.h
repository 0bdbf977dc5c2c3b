#pragma once

#include <string>
#include <string_view>

namespace qro_text {

class ParagraphNode;

// Appends any text. Its tabs and line breaks become nodes of their own, as files need them.
void appendPlainText(ParagraphNode& paragraph, std::u16string_view text, int runFormatIndex);

// With a line feed for every end of a line, whichever way it is written.
std::u16string unifyLineEnds(std::u16string_view text);

}  // namespace qro_text
