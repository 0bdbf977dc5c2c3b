/*
 * Base of the layouts that hold a shape's text: it keeps the story's node and id, the direction,
 * the insets and a flag for whether the layout is out of date. Subclasses supply the copying and
 * the width of the content, and ShapeTextBoxLayoutBuilder hands the finished layout out.
 */
#pragma once

#include "common/graphics/Insets.h"
#include "ctrl/layout/CompositeLayout.h"
#include "text/formats/TextDirectionValue.h"

namespace qro_drawing_ctrl {

// The text of a shape.
class ShapeTextBoxLayout : public qro_ctrl::CompositeLayout {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    ShapeTextBoxLayout* Clone() const override = 0;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::SHAPE_TEXT_BOX; }
    const char* GetName() const override { return "ShapeTextBoxLayout"; }
    // The root of the text's story.
    qro_text::Node* GetNode() const override { return node_; }
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }
    // Without the insets: TextBoxLayout adds left and right itself when it fits a shape to its
    // text.
    virtual float GetContentWidth() const = 0;

    int GetStoryId() const { return storyId_; }
    DIRECTION GetTextDirection() const { return direction_; }
    void SetTextDirection(DIRECTION direction) { direction_ = direction; }
    // Between the rectangle and the text, in twips.
    const qro_graphics::Insets& GetInsets() const { return insets_; }
    // Just stores the value, as SetTextDirection does; neither marks the layout invalid.
    void SetInsets(const qro_graphics::Insets& insets) { insets_ = insets; }

protected:
    ShapeTextBoxLayout(int storyId, qro_text::Node* node)
        : CompositeLayout(1), node_(node), storyId_(storyId) {}
    // For Clone in subclasses. The copy points to the same node.
    ShapeTextBoxLayout(const ShapeTextBoxLayout&) = default;

private:
    // Not owned; the node has to outlive the layout and its copies.
    qro_text::Node* node_;
    int storyId_;
    DIRECTION direction_ = qro_text::TextDirectionValue::LR_TB;
    qro_graphics::Insets insets_;
    bool invalid_ = false;
};

}  // namespace qro_drawing_ctrl
