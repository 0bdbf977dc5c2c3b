#include "text/nodes/PlainText.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"

namespace qro_text {

void appendPlainText(ParagraphNode& paragraph, std::u16string_view text, int runFormatIndex) {
    while (!text.empty()) {
        const size_t length = std::min(text.find_first_of(u"\t\n"), text.size());
        if (length > 0) {
            NodeUtils::AppendTextNode(paragraph, text.substr(0, length), nullptr, runFormatIndex);
            text.remove_prefix(length);
            continue;
        }
        if (text.front() == u'\t')
            NodeUtils::AppendTabNode(paragraph, nullptr, runFormatIndex);
        else
            NodeUtils::AppendLineBreakNode(paragraph, nullptr, NodeValue::CLEAR_NONE,
                                           runFormatIndex);
        text.remove_prefix(1);
    }
}

std::u16string unifyLineEnds(std::u16string_view text) {
    std::u16string unified;
    for (size_t index = 0; index < text.size(); ++index) {
        if (text[index] != u'\r')
            unified += text[index];
        else if (index + 1 == text.size() || text[index + 1] != u'\n')
            unified += u'\n';
    }
    return unified;
}

}  // namespace qro_text
