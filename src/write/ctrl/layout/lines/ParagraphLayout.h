#pragma once

#include <cstdint>

#include "common/JCValue.h"
#include "ctrl/layout/CompositeLayout.h"
#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/LayoutTypes.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

class LineLayout;
class ParagraphContext;
struct ParagraphRequest;

// A paragraph, or the part of one that stands in one column, cell or note. Its children are lines.
class ParagraphLayout final : public qro_ctrl::CompositeLayout {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    enum Flag : uint32_t {
        COMPLETE = 1u << 0,   // reaches the paragraph's end
        DECORATED = 1u << 1,  // bordered, or laid out around floating objects: never reused
        INVALID = 1u << 2,
        HAS_BORDER = 1u << 3,
        OPENS_BORDER = 1u << 4,   // draws the upper edge
        CLOSES_BORDER = 1u << 5,  // draws the lower edge
        HAS_ANCHORS = 1u << 6,    // of floating objects
        HAS_INLINE_OBJECT = 1u << 7,
        HAS_SPACE_AFTER = 1u << 8,
        HAS_FIRST_LINE = 1u << 9,
        HAS_NUMBERING = 1u << 10,
        RIGHT_TO_LEFT = 1u << 11,
        HAS_SHADE = 1u << 12,
        JOINS_SHADE = 1u << 13,      // with the paragraph before
        CONTINUES_SHADE = 1u << 14,  // into the next paragraph
        VERTICAL = 1u << 15,
        KEEP = 1u << 16,  // with the next one, its lines together, or at the top of a page
        IN_CONTENTS_TABLE = 1u << 17,  // whose entries are hyperlinks
        KEEP_NEXT = 1u << 21,
        KEEP_LINES = 1u << 22,
        WIDOW_CONTROL = 1u << 23,
        LEAVES_ONE_LINE = 1u << 24,  // to the next column
        ENDED_BY_NOTE = 1u << 25     // a note of its last line takes the rest of the column
    };

    explicit ParagraphLayout(qro_text::ParagraphNode& node);
    // Clones the lines.
    ParagraphLayout(const ParagraphLayout& other);

    ParagraphLayout* Clone() const override { return new ParagraphLayout(*this); }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::PARAGRAPH; }
    const char* GetName() const override { return "ParagraphLayout"; }
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return HasFlag(INVALID); }
    void Invalidate() override { SetFlag(INVALID, true); }
    void Validate() override { SetFlag(INVALID, false); }
    // By its extent: text that isn't shown belongs to it, too.
    using CompositeLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& param) override;
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;

    // RESULT_NO_ROOM without a line means that nothing fits.
    LayoutResult Layout(ParagraphContext& context, const ParagraphRequest& request);
    // Places a paragraph again that would get the same lines, and moves the reader behind it. False
    // when it has to be laid out there.
    bool PlaceAgain(ParagraphContext& context, const ParagraphRequest& request);

    qro_text::ParagraphNode& GetParagraphNode() const { return node_; }
    LineLayout* GetLine(int index) const;
    // Of the widest line, without trailing white space unless told otherwise.
    float GetContentWidth(bool includeTrailing) const;

    bool HasFlag(Flag flag) const { return flags_ & flag; }
    void SetFlag(Flag flag, bool value = true) { flags_ = value ? flags_ | flag : flags_ & ~flag; }
    DIRECTION GetDirection() const { return direction_; }
    // What the lines depend on; 0 for a paragraph that can't be placed again.
    uint64_t GetLooks() const { return looks_; }
    void SetLooks(uint64_t looks) { looks_ = looks; }
    // The length of the line that the container offered.
    // As applied.
    float GetSpaceBefore() const { return spaceBefore_; }
    float GetSpaceAfter() const { return spaceAfter_; }

    // The strip behind the lines that selections fill, with the space before and after.
    void SetTextSelectionArea();
    void AdjustTextSelectionArea(float amount);
    // Makes the paragraph thicker behind its last line. Negative amounts take it back.
    void Extend(float amount);
    // Gives up the lines behind the first ones, which stand in another column instead. False when
    // those that stay would stand elsewhere without them.
    bool CutBehind(int lineCount);
    // Answers what the paragraph gave back.
    float RemoveSpaceAfter();

    // The height of a line by the paragraph's rule for its line spacing. A pitch of 0 stands for no
    // document grid.
    static float CalcLineLayoutHeight(const LineLayout& line, DIRECTION direction, int rule,
                                      float value, float pitch, float multiple);

private:
    class LineFlow;

    qro_text::ParagraphNode& node_;
    uint64_t looks_ = 0;
    float availableLength_ = 0;
    float spaceBefore_ = 0;
    float spaceAfter_ = 0;
    uint32_t flags_ = 0;
    DIRECTION direction_ = qro_text::TextDirectionValue::LR_TB;
};

// How much room a line takes on a document grid.
float CalcLineGridHeight(float pitch, float lines, float height);

}  // namespace qro_write_ctrl
