#pragma once

#include <algorithm>
#include <string_view>

#include "text/nodes/ParagraphNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SoftHyphenNode.h"

namespace qro_write {

// Appends text from outside the document. The characters that only say where a word may be divided
// become nodes, as they would show as hyphens otherwise. `append` is called with all that is
// between them.
template <typename Append>
void appendHyphenatedText(qro_text::ParagraphNode& paragraph, std::u16string_view text,
                          int runFormatIndex, const Append& append) {
    while (!text.empty()) {
        const size_t length = std::min(text.find(SoftHyphenNode::GetPlainCharacter()), text.size());
        if (length > 0)
            append(text.substr(0, length));
        if (length == text.size())
            return;
        NodeUtils::AppendSoftHyphenNode(paragraph, nullptr, runFormatIndex);
        text.remove_prefix(length + 1);
    }
}

}  // namespace qro_write
