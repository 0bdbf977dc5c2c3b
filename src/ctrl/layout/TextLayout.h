#pragma once

#include <cstdint>

#include "ctrl/layout/LineBlockItemLayout.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_text_ctrl {

// A piece of a line with text of one direction and script.
class TextLayout : public LineBlockItemLayout {
public:
    enum Flag : uint16_t {
        HAS_NOTE = 1 << 0,
        RIGHT_TO_LEFT = 1 << 1,
        COMPLEX_SCRIPT = 1 << 2,
        REVERSED = 1 << 3,       // the characters stand from right to left
        OWNS_NODE = 1 << 4,      // the text is that of a list number, made for this line
        DIVIDES_WORD = 1 << 5,   // at its end, where the optional hyphen shows
        FIRST_LOGICAL = 1 << 6,  // in its line block
        LAST_LOGICAL = 1 << 7,
        HAS_INLINE_SHAPE = 1 << 8
    };

    int GetSize() const override { return size_; }
    qro_text::Node* GetNode() const override { return node_; }
    int GetVisibleSize() const override { return visibleSize_; }
    float GetAscent() const override { return ascent_; }
    float GetDescent() const override { return descent_; }
    bool HasNote() const override { return HasFlag(HAS_NOTE); }
    bool IsRTL() const override { return HasFlag(RIGHT_TO_LEFT); }
    bool IsReverse() const override { return HasFlag(REVERSED); }
    bool IsNodeOwner() const override { return HasFlag(OWNS_NODE); }
    bool IsCS() const override { return HasFlag(COMPLEX_SCRIPT); }
    bool IsFirstLogicalLayout() const override { return HasFlag(FIRST_LOGICAL); }
    void SetFirstLogicalLayout(bool first) override { SetFlag(FIRST_LOGICAL, first); }
    bool IsLastLogicalLayout() const override { return HasFlag(LAST_LOGICAL); }
    void SetLastLogicalLayout(bool last) override { SetFlag(LAST_LOGICAL, last); }
    void SetNode(qro_text::Node* node) override {
        node_ = static_cast<qro_text::ParagraphNode*>(node);
    }

    qro_text::ParagraphNode& GetParagraphNode() const { return *node_; }
    bool HasFlag(Flag flag) const { return flags_ & flag; }
    void SetFlag(Flag flag, bool value = true) {
        flags_ = static_cast<uint16_t>(value ? flags_ | flag : flags_ & ~flag);
    }
    // Of the first character, in the paragraph.
    int GetStart() const { return start_; }
    void SetStart(int start) { start_ = start; }
    // In UTF-16 units.
    void SetSize(int size) { size_ = size; }
    void SetVisibleSize(int size) { visibleSize_ = size; }
    void SetAscent(float ascent) { ascent_ = ascent; }
    void SetDescent(float descent) { descent_ = descent; }
    // The script type of shaped text, -1 for other text.
    int GetFace() const { return face_; }
    void SetFace(int face) { face_ = static_cast<int8_t>(face); }

protected:
    explicit TextLayout(qro_text::ParagraphNode& node) : node_(&node) {}
    TextLayout(const TextLayout&) = default;

private:
    qro_text::ParagraphNode* node_;
    float ascent_ = 0;
    float descent_ = 0;
    int start_ = 0;
    int size_ = 0;
    int visibleSize_ = 0;
    uint16_t flags_ = 0;
    int8_t face_ = -1;
};

}  // namespace qro_text_ctrl
