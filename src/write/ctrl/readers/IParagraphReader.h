#pragma once

#include "base/NonCopyable.h"
#include "text/shaping/CharInfo.h"

namespace qro_text {
class CompositeNode;
class Node;
class ParagraphNode;
}  // namespace qro_text

namespace qro_text_ctrl {

// Walks what is shown of a story and hands out its characters or runs. While it stands on a run,
// the run and its paragraph are pushed on the format resolver that it was made with, so that the
// resolver answers for what was read last.
//
// A reader belongs to one thread. Clear it before its resolver serves anything else.
class IParagraphReader : public qro_base::NonCopyable {
public:
    enum State : int {
        STATE_READY = 0,    // not positioned yet
        STATE_CLEARED = 1,  // or at a position that holds nothing to read
        STATE_TABLE = 2,    // the caller handles it, and positions the reader behind it
        STATE_PARAGRAPH = 3,
        STATE_END = 4  // of the top node; for a reader that goes backward its start
    };

    // Where to read: the story's root, and the node below which paragraphs are looked for, which is
    // the root itself or a cell.
    virtual void Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top) = 0;
    // These also go to a position in the story, and tell whether a paragraph or a table is there.
    // The count limits how many characters are shaped together; -1 for no limit.
    virtual bool Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top, int pos) = 0;
    virtual bool Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top, int pos,
                      int count) = 0;
    virtual bool Init(int pos) = 0;
    virtual bool Init(int pos, int count) = 0;

    // The next character, and whether the run format differs from that of the one before it. False
    // at a table and at the end: the state tells which.
    virtual bool Read(CharInfo& info, int& nodeType, bool& formatChanged) = 0;
    // The whole of the current run. Alternates with CheckState, which moves on.
    virtual bool ReadRun(int& runStart, int& runLength, int& nodeType, bool& formatChanged) = 0;
    // Moves on from a run that was read to its end, and answers the state.
    virtual int CheckState() = 0;

    // Where the reader was positioned last.
    virtual int GetStart() const = 0;
    // Of the next character; -1 at the end.
    virtual int GetPos() const = 0;
    virtual int GetState() const = 0;
    virtual void Clear() = 0;
    // Null outside a paragraph.
    virtual qro_text::ParagraphNode* GetParagraphNode() const = 0;
    virtual qro_text::Node* GetRunNode() const = 0;
    virtual bool IsSkipHidden() const = 0;
    virtual bool IsEnd() const = 0;
    virtual qro_text::CompositeNode* GetRoot() const = 0;
    virtual qro_text::CompositeNode* GetTop() const = 0;
    virtual void SetInstanceMode(bool instanceMode) = 0;
    // Shows the results of all fields, also of those that are switched to their code.
    virtual void SetForceFieldResult(bool forceFieldResult) = 0;

    bool numberLabel = false;   // a list number is being read
    bool rtlParagraph = false;  // as the resolved paragraph format says
};

}  // namespace qro_text_ctrl
