#pragma once

#include <limits>

#include "common/GapBuffer.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/Forward.h"

namespace qro_write_filter {
class WriteFormatResolveHandler;
}

namespace qro_write_ctrl {

// Walks over what is shown, in one direction. Keeps its place, and the run and paragraph there
// pushed on the format resolver. Neither is pushed anew while the format stays the same: resolving
// one walks all its styles.
//
// The destructor pops nothing. Clear the reader before the document changes, before the resolver
// serves anything else, and before the resolver goes on without the reader.
class AbstractParagraphReader : public IWriteParagraphReader {
public:
    void Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top) override;
    bool Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top, int pos) override;
    bool Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top, int pos,
              int count) override;
    bool Init(int pos) override;
    bool Init(int pos, int count) override;

    bool Read(qro_text_ctrl::CharInfo& info, int& nodeType, bool& formatChanged) override;
    int CheckState() override;

    int GetStart() const override { return start_; }
    int GetPos() const override;
    int GetState() const override { return state_; }
    void Clear() override;
    qro_text::ParagraphNode* GetParagraphNode() const override { return paragraph_; }
    qro_text::Node* GetRunNode() const override { return run_; }
    qro_write::TableNode* GetTableNode() const override { return table_; }
    bool IsSkipHidden() const override { return skipHidden_; }
    bool IsEnd() const override { return state_ == STATE_END; }
    qro_text::CompositeNode* GetRoot() const override { return root_; }
    qro_text::CompositeNode* GetTop() const override { return top_; }
    // Copies of a story are read like any other.
    void SetInstanceMode(bool) override {}
    void SetForceFieldResult(bool forceFieldResult) override {
        forceFieldResult_ = forceFieldResult;
    }

    // The walk stops at the position, or at the first place behind it, shown or not.
    void SetEnd(int pos) { end_ = pos; }

    // From the start of the story, for a node below the top node.
    int GetAbsStartFromTop(const qro_text::Node& node) const;
    // Another number whenever the resolver stands at another format than before.
    unsigned int GetFormatCount() const { return formatCount_; }
    // Whether not all of its rows are hidden.
    bool IsTableVisible(const qro_write::TableNode& table) const;

protected:
    enum Step : int { FORWARD = 1, BACKWARD = -1 };

    AbstractParagraphReader(qro_write_filter::WriteFormatResolveHandler& resolver, bool skipHidden,
                            Step step);

    // Leaves a run that was read. False at a table and at the end.
    virtual bool MoveOn() { return MoveToVisibleRunNode(); }
    // Goes from the current run to the next one that is shown. False at a table and at the end.
    bool MoveToVisibleRunNode();
    // Makes a run current: at the first character that would be read, or behind the last one.
    void MoveToRunNode(qro_text::Node& run, bool atEnd);
    // Whether the mark of a field, which the walk has come to, is shown. If not, goes past what the
    // field hides from there on.
    virtual bool HandleFieldMark(const qro_write::Field& field, bool codeShown) = 0;
    // For a position on a mark of a field: whether the reader has to move on from where this leaves
    // it, because the mark isn't shown.
    virtual bool HandleInitFieldState(const qro_write::Field& field, bool codeShown) {
        return !HandleFieldMark(field, codeShown);
    }
    bool IsRunEnd() const;
    void ResetRunOffset();
    void MoveToRunEnd();

    // Whether the current run is hidden text that the reader leaves out.
    bool IsRunHidden() const { return vanished_; }
    // The whole of the current run.
    void ReadWholeRun(int& runStart, int& runLength, int& nodeType, bool& formatChanged);

    // The field of the current run, null when that is no mark of a field.
    const qro_write::Field* GetField() const;
    bool IsCodeShown(const qro_write::Field& field) const;
    // Whether the walk may jump to a mark. Files have fields that end in another cell or before
    // they begin: jumping there would leave the top node, or never end.
    bool CanJumpTo(const qro_text::Node* mark) const;

    qro_text::CompositeNode* root_ = nullptr;
    qro_text::CompositeNode* top_ = nullptr;
    qro_text::ParagraphNode* paragraph_ = nullptr;  // pushed, or one of the same format is
    qro_text::Node* run_ = nullptr;                 // likewise
    qro_write::TableNode* table_ = nullptr;
    int state_ = STATE_READY;
    int paragraphStart_ = 0;
    int offset_ = 0;  // of the next character, in the paragraph

private:
    // Makes the paragraph and the run at the position current, or finds a table there.
    int Locate(int pos);
    // Whether the position lies in the current run, and that is shown.
    bool IsInShownRun(int pos) const;
    // Whether the reader has to move on from the run at which it was positioned.
    bool IsInitRunHidden();
    // Goes to the next run, shown or not. False at a table and at the end.
    bool MoveToNeighbourRun();
    // The next paragraph from the child of the container on. Null at a visible table and at the end
    // of the top node, as the state then tells.
    qro_text::ParagraphNode* FindParagraphNode(qro_text::CompositeNode& container, int index);
    void ReadCharacter(qro_text_ctrl::CharInfo& info, int& nodeType, bool& formatChanged);
    void SetParagraph(qro_text::ParagraphNode& paragraph);
    void SetRun(int index);
    void PushRun(qro_text::Node& run);
    void ReleaseRun();
    // Pops what is pushed.
    void Release();

    qro_write_filter::WriteFormatResolveHandler& resolver_;
    qro_text::CompositeNode* container_ = nullptr;  // of the paragraph
    int paragraphIndex_ = -1;                       // in the container
    int runIndex_ = -1;                             // in the paragraph
    int start_ = 0;
    int end_ = std::numeric_limits<int>::max();
    int topStart_ = 0;
    int paragraphFormat_ = -1;
    int runFormat_ = -1;
    unsigned int formatCount_ = 0;
    bool vanished_ = false;      // the format of the run hides it from this reader
    bool formatChanged_ = true;  // since the last read
    const bool skipHidden_;
    const Step step_;
    bool forceFieldResult_ = false;
};

}  // namespace qro_write_ctrl
