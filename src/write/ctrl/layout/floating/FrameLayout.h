#pragma once

#include "ctrl/layout/CompositeLayout.h"
#include "text/formats/TextDirectionValue.h"

namespace qro_write {
class Frame;
}

namespace qro_write_ctrl {

// The paragraphs and tables of a text frame or a drop cap.
class FrameLayout final : public qro_ctrl::CompositeLayout {
public:
    // The position is that of the frame's first character. The record belongs to the document.
    FrameLayout(int startPosition, const qro_write::Frame& frame,
                qro_text::TextDirectionValue::DIRECTION direction, float paperWidth);

    FrameLayout* Clone() const override { return nullptr; }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::FRAME; }
    const char* GetName() const override { return "FrameLayout"; }
    bool IsChildrenStacked() override { return stacked_; }
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;

    int GetStartPosition() const { return startPosition_; }
    const qro_write::Frame& GetFrame() const { return frame_; }
    // The width that the document asks for, as far as the paper has it; 0 when the text decides.
    float GetFixedWidth() const { return fixedWidth_; }
    // Whether a FloatingFrameLayout has taken it.
    bool GetFloating() const { return floating_; }
    void SetFloating(bool floating) { floating_ = floating; }

    // Size the frame by its rules and contents. A drop cap keeps its height.
    void UpdateFrameLayout(float availableWidth);
    void UpdateFrameWidth(float availableWidth);
    void UpdateFrameHeight();
    // As narrow as its text, if that is a single line.
    void AdjustWidthToContents(float availableWidth);
    // Shades and borders end with the frame, though its paragraphs were laid out in another width.
    void NarrowParagraphs(float layoutWidth);

private:
    int startPosition_;
    const qro_write::Frame& frame_;
    float fixedWidth_;
    bool stacked_;
    bool floating_ = false;
};

}  // namespace qro_write_ctrl
