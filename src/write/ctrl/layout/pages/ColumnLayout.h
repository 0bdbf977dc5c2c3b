#pragma once

#include "ctrl/layout/CompositeLayout.h"
#include "write/ctrl/layout/LayoutTypes.h"

namespace qro_write_ctrl {

class IWriteParagraphReader;
class LayoutContext;

// A column of text on a page. Its children are paragraphs and references to tables in the order of
// the text, and the floating tables and frames that stand between them; those belong to the page.
class ColumnLayout final : public qro_ctrl::CompositeLayout {
public:
    explicit ColumnLayout(qro_text::Node& node);
    ~ColumnLayout() override;

    ColumnLayout* Clone() const override { return nullptr; }
    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::COLUMN; }
    const char* GetName() const override { return "ColumnLayout"; }
    qro_text::Node* GetNode() const override { return &node_; }
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;

    // Spare the floating tables and frames, which leave the list only.
    void RemoveChildren(int from) override;
    void RemoveAll() override;

    LayoutResult Layout(LayoutContext& context, IWriteParagraphReader& reader, bool singleColumn,
                        int startPosition, float x, float y, float width, float height);

    // Also tells the context that the page isn't empty any more.
    void AddChild(LayoutContext& context, qro_ctrl::AbstractLayout* child);
    // The nearest child behind or before the index that doesn't float; null when there is none.
    qro_ctrl::AbstractLayout* GetNextChild(int index, bool forward) const;
    bool IsLastParagraphLayoutRTL() const;
    // Where a column without more room should rather end, so that its last paragraphs keep their
    // lines together or stay with the next one as they ask; -1 when it may end where it does.
    int FindKeptEnd() const;
    // Where the first line begins that reaches below a height. -1 for none, when it is the first of
    // the column, and when what stands there is no line of a paragraph.
    int FindLineBelow(float height) const;
    // Gives up the text from the position on, as if the column had been laid out only so far. False
    // when more depends on that text than its lines: then the column has to be laid out again.
    bool CutAt(int end);
    // Of the column's first character, also when it holds none.
    int GetStartPosition() const { return startPosition_; }

private:
    class Flow;

    // The paragraph above the child, with only floating objects between; -1 when there is none.
    int FindParagraphAbove(int index) const;
    bool IsDropCap(int index) const;
    // Where text that moves on with the paragraph begins: its drop cap belongs to it.
    int GetParagraphStart(int index) const;

    qro_text::Node& node_;
    int startPosition_ = -1;
    int hiddenBefore_ = 0;  // text in front of the first child that isn't shown
    int hiddenAfter_ = 0;   // at the end of the story
    bool invalid_ = false;
};

}  // namespace qro_write_ctrl
