#pragma once

#include <vector>

#include "write/ctrl/readers/VisibleParagraphReader.h"
#include "write/model/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

// Walks all paragraphs of a story in document order, those in the cells of tables included. It has
// a format resolver of its own, which answers for the run that was read last.
class StoryReader : public qro_base::NonCopyable {
public:
    // The document's body for a negative id.
    StoryReader(qro_write::Document& document, int storyId, bool skipHidden);
    StoryReader(qro_write::Document& document, qro_text::CompositeNode* root, bool skipHidden);

    // Goes on to the next character or run, into tables and out of their cells. False at the end of
    // the story.
    bool CheckState();

    void SetForceFieldResult(bool forceFieldResult) {
        reader_.SetForceFieldResult(forceFieldResult);
    }
    // Null at the end, and for a story that doesn't exist.
    qro_text::ParagraphNode* GetParagraphNode() const { return reader_.GetParagraphNode(); }
    qro_text::Node* GetRunNode() const { return reader_.GetRunNode(); }

    qro_write_filter::WriteFormatResolveHandler& GetFormatResolver() { return resolver_; }
    qro_write_filter::ParagraphFormatResolver& GetParagraphResolver() {
        return resolver_.GetParagraphResolver();
    }
    qro_write_filter::RunFormatResolver& GetRunResolver() { return resolver_.GetRunResolver(); }

protected:
    // Goes to the text at the position, or behind the end of a row that stands there. False when
    // nothing follows.
    bool MoveTo(int position);

    qro_text::CompositeNode* const root_;  // null for a story that doesn't exist
    int position_ = 0;                     // where reading goes on

private:
    // Goes down to the position from a node that is entered, or from the root.
    bool MoveToNextTop(qro_text::CompositeNode& from);
    bool LeaveCell();
    void Enter(qro_text::CompositeNode& node);
    void Leave();
    qro_text::CompositeNode& GetTop() const;

    qro_write_filter::WriteFormatResolveHandler resolver_;
    // The tables, rows and cells around the reader, from the outside in. All are pushed on the
    // resolver, below what the reader pushes.
    std::vector<qro_text::CompositeNode*> entered_;

protected:
    VisibleParagraphReader reader_;
};

}  // namespace qro_write_ctrl
