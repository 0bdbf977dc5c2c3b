#pragma once

#include <string_view>

namespace qro_text {

class ParagraphNode;

// Appends any text. Its tabs and line breaks become nodes of their own, as files need them.
void appendPlainText(ParagraphNode& paragraph, std::u16string_view text, int runFormatIndex);

}  // namespace qro_text
