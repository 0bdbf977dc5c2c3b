#pragma once

#include <memory>
#include <vector>

#include "text/nodes/CompositeNode.h"

namespace qro_write_ctrl {

// How the nodes around a place of a story begin and look. When text is cut out, what stood on both
// sides joins: paragraphs, sections and tables that have met. This parts them again.
class NodeSeam {
public:
    NodeSeam() = default;
    // Remembers the nodes that stand at the offset and don't begin before `from`: all others
    // survive a cut that begins there.
    NodeSeam(const qro_text::CompositeNode& root, int offset, int from);

    // Whether nothing could join there.
    bool IsEmpty() const { return levels_.empty(); }

    // The text in front of the offset is back.
    void Restore(qro_text::CompositeNode& root, qro_text::NodeChangeListeners* listeners) const;
    // The text behind the offset now stands at another one, perhaps in nodes that began with other
    // text. They look like its own.
    void RestoreLook(const qro_text::CompositeNode& root, int offset) const;

private:
    // One level of the tree, from the root's child down.
    struct Level {
        int type;
        int start;                                       // offset in the story
        std::unique_ptr<qro_text::CompositeNode> shell;  // a node without content; may be null
    };

    int offset_ = 0;
    std::vector<Level> levels_;
};

}  // namespace qro_write_ctrl
