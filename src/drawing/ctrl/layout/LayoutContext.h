#pragma once

#include <memory>

#include "base/NonCopyable.h"

namespace qro_drawing {
class IDrawingContainer;
}

namespace qro_drawing_ctrl {

class ShapeTextBoxLayoutBuilder;

// What the layout of a page hands to the layout of its shapes.
class LayoutContext : public qro_base::NonCopyable {
public:
    LayoutContext();
    ~LayoutContext() override;

    // Null when text boxes aren't laid out. The setter takes ownership.
    ShapeTextBoxLayoutBuilder* GetTextBoxLayoutBuilder() const { return textBoxBuilder_.get(); }
    void SetTextBoxLayoutBuilder(ShapeTextBoxLayoutBuilder* builder);

    // The shapes of the story; not owned, may be null.
    const qro_drawing::IDrawingContainer* drawingContainer = nullptr;
    // The area that relative sizes refer to, in twips.
    float referenceWidth = 0;
    float referenceHeight = 0;

private:
    std::unique_ptr<ShapeTextBoxLayoutBuilder> textBoxBuilder_;
};

}  // namespace qro_drawing_ctrl
