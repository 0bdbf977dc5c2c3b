#pragma once

#include <vector>

#include "write/ctrl/readers/VisibleParagraphReader.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

// Walks all paragraphs of a story in document order, those in the cells of tables included.
class StoryReader : public qro_base::NonCopyable {
public:
    // The document's body for a negative id.
    StoryReader(qro_write::Document& document, int storyId, bool skipHidden);
    StoryReader(qro_write::Document& document, qro_text::CompositeNode* root, bool skipHidden);

    // Goes on to what is read next, into tables and out of their cells. False at the end of the
    // story.
    bool CheckState();

    void SetForceFieldResult(bool forceFieldResult) {
        reader_.SetForceFieldResult(forceFieldResult);
    }

protected:
    // Goes to the text at a position, or behind the row that ends there. False when none follows.
    bool MoveTo(int position);

    qro_text::CompositeNode* const root_;  // null for a story that doesn't exist
    qro_write_filter::WriteFormatResolveHandler resolver_;
    VisibleParagraphReader reader_;

private:
    // Goes down from a node to the paragraph at the position.
    bool MoveToNextTop(qro_text::CompositeNode& from);
    // Goes from the end of a cell to what follows.
    bool LeaveTop();
    void Enter(qro_text::CompositeNode& node);
    void Leave();
    qro_text::CompositeNode& GetTop() const;
    qro_text::Node* GetChildAtPosition(const qro_text::CompositeNode& node) const;

    // The tables, rows and cells around the reader, from the outside in. They are pushed on the
    // resolver, below what the reader pushes.
    std::vector<qro_text::CompositeNode*> entered_;
    int position_ = 0;
};

}  // namespace qro_write_ctrl
