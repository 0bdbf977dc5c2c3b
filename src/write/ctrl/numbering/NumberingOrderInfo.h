#pragma once

#include <optional>
#include <set>
#include <vector>

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

// The paragraphs that count at one level of a list definition, in text order. A paragraph of a
// deeper level also counts here when it has nothing above it.
class NumberingOrderInfo {
public:
    // Where a list starts the level with a number of its own.
    struct StartOverride {
        int instanceIndex;
        qro_text::ParagraphNode* anchor;
        int value;
    };

    // Paragraphs come in text order and leave in reverse.
    void Register(qro_text::ParagraphNode& paragraph, int instanceIndex,
                  std::optional<int> startOverride);
    // Does nothing unless the paragraph is the last one.
    void Deregister(const qro_text::ParagraphNode& paragraph);

    int GetParagraphNodeCount() const { return static_cast<int>(paragraphs_.size()); }
    // Null past the end.
    qro_text::ParagraphNode* GetParagraphNodeByIndex(int index) const;
    // -1 for a paragraph that doesn't count here.
    int GetIndexOf(const qro_text::ParagraphNode& paragraph) const;

    // The last paragraph that starts at or before the position; null when there is none.
    qro_text::ParagraphNode* GetParagraphNode(int position) const;
    // How many paragraphs start at or before the position.
    int GetChildOrder(int position) const;
    // The last override at or before the position, of whichever list; null when there is none.
    const StartOverride* FindStartOverride(int position) const;

private:
    std::vector<qro_text::ParagraphNode*> paragraphs_;
    std::vector<StartOverride> startOverrides_;  // by their anchors, in text order
    std::set<int> overridingInstances_;
};

}  // namespace qro_write_ctrl
