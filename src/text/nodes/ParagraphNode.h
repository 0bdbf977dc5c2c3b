#pragma once

#include "text/nodes/CompositeNode.h"

namespace qro_text {

// A paragraph: its text, and the runs that cover it. Text runs stand for their characters, every
// other run for placeholder characters. Runs and text are always equally long.
class ParagraphNode final : public CompositeNode {
public:
    ParagraphNode(size_t charCapacity, size_t childCapacity, int formatIndex);

    ParagraphNode* Clone() const override { return new ParagraphNode(*this); }
    ParagraphNode* Create() const override;
    int GetNodeType() const override { return NODE_PARAGRAPH; }
    bool IsChild(const Node* node) const override;
    bool IsContainable(const Node* node) const override;
    // Only a paragraph without a mark that closes it absorbs the next one.
    bool CanJoin(const Node* next) const override;
    void Join(Node* next, NodeChangeListeners* listeners) override;
    void JoinMyLeft(Node* left, NodeChangeListeners* listeners) override;
    void Split(int position, Node* right, NodeChangeListeners* listeners) override;

    // Appends a run, or lets the last one absorb it, and grows the ancestors with it. The run's
    // characters are the caller's to append to the text.
    bool AppendSelf(Node* node, NodeChangeListeners* listeners) override;
    bool InsertSelf(int childIndex, int position, Node* node,
                    NodeChangeListeners* listeners) override;
    void InsertInner(int position, CompositeNode* other, NodeChangeListeners* listeners) override;
    ParagraphNode* Extract(int start, int length, int& depth,
                           NodeChangeListeners* listeners) override;
    ParagraphNode* Copy(int start, int length) const override;
    void FillContents(std::u16string& text, uint64_t start, uint64_t& remaining) const override;

    qro_common::GapBuffer<char16_t>& GetText() { return text_; }
    const qro_common::GapBuffer<char16_t>& GetText() const { return text_; }

    // 0 for a child at the paragraph's start, 2 for one at its end, 1 for any other.
    int GetPosition(const Node& child) const;

    // Merge runs of another paragraph into this one at a position that is the start of a run. The
    // source's text already stands there. The source still lists the runs: the caller empties its
    // list. InsertRun takes a source of one run, _InsertRuns any number, and InsertRunsDirectly
    // serves a paragraph of one run.
    void InsertRun(ParagraphNode& source, int position, NodeChangeListeners* listeners = nullptr);
    void _InsertRuns(ParagraphNode& source, int first, int count, int position,
                     NodeChangeListeners* listeners = nullptr);
    void InsertRuns(ParagraphNode& source, int first, int count, int position,
                    NodeChangeListeners* listeners = nullptr);
    void InsertRunsDirectly(ParagraphNode& source, int first, int count, int position,
                            NodeChangeListeners* listeners = nullptr);

    // Makes a run start at the position; false when nothing had to be, or could be, cut.
    bool SplitRun(int position, NodeChangeListeners* listeners);
    // Removes text only; the runs are the caller's to keep in step.
    void DeleteText(int start, int count);
    // Merges the text run at the index with neighbours of its format.
    void ConfirmTextRunJoin(int index, NodeChangeListeners* listeners = nullptr);

private:
    qro_common::GapBuffer<char16_t> text_;
};

} // namespace qro_text
