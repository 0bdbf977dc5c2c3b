#pragma once

#include <cstdint>

#include "ctrl/layout/AbstractLayout.h"

namespace qro_text_ctrl {

// A piece of a line block: text in one direction, a list label or an equation.
class LineBlockItemLayout : public qro_ctrl::AbstractLayout {
public:
    LineBlockItemLayout() = default;

    LineBlockItemLayout* Clone() const override = 0;

    // The number of characters that are drawn.
    virtual int GetVisibleSize() const = 0;
    virtual float GetAscent() const = 0;
    virtual float GetDescent() const = 0;
    virtual bool HasNote() const = 0;
    virtual bool IsRTL() const = 0;
    virtual bool IsReverse() const = 0;
    // Whether the node was made for this line, as that of a list label is, and belongs to it.
    virtual bool IsNodeOwner() const = 0;
    virtual bool IsCS() const = 0;
    virtual bool IsNumberingBlock() const = 0;
    virtual bool IsFirstLogicalLayout() const = 0;
    virtual void SetFirstLogicalLayout(bool first) = 0;
    virtual bool IsLastLogicalLayout() const = 0;
    virtual void SetLastLogicalLayout(bool last) = 0;

    // Turns to another node. Only items that can own their node need it.
    virtual void SetNode(qro_text::Node* /*node*/) {}

    // The places where justification may widen the item.
    int GetAlignCount() const { return alignCount_; }
    void SetAlignCount(int count) { alignCount_ = count; }

protected:
    LineBlockItemLayout(const LineBlockItemLayout&) = default;

private:
    int alignCount_ = 0;
};

}  // namespace qro_text_ctrl
