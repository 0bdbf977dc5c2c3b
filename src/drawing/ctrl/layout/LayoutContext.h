#pragma once

#include <memory>

#include "base/NonCopyable.h"

namespace qro_drawing {
class IDrawingContainer;
class Shape;
}  // namespace qro_drawing

namespace qro_drawing_ctrl {

class FormatResolveHandler;
class ShapeLayout;
class ShapeTextBoxLayoutBuilder;

// The layouts of shapes that are there already. Linked text boxes find each other through them.
class IShapeLayouts {
public:
    virtual ~IShapeLayouts() = default;

    // Null when there is none.
    virtual ShapeLayout* FindShapeLayout(const qro_drawing::Shape& shape) const = 0;
    // The layout belongs to that of the shape's group.
    virtual void AddMemberLayout(const qro_drawing::Shape& shape, ShapeLayout& layout) = 0;
};

// What the layout of a page hands to the layout of its shapes.
class LayoutContext : public qro_base::NonCopyable {
public:
    LayoutContext();
    ~LayoutContext() override;

    // Knows what the shape that is being laid out looks like. Without one, shapes get a place and a
    // size only. The setter takes ownership.
    FormatResolveHandler* GetFormatResolveHandler() const { return formats_.get(); }
    void SetFormatResolveHandler(FormatResolveHandler* formats);
    // Null when text boxes aren't laid out. The setter takes ownership.
    ShapeTextBoxLayoutBuilder* GetTextBoxLayoutBuilder() const { return textBoxBuilder_.get(); }
    void SetTextBoxLayoutBuilder(ShapeTextBoxLayoutBuilder* builder);

    // The shapes of the story; not owned, may be null.
    const qro_drawing::IDrawingContainer* drawingContainer = nullptr;
    // Not owned, may be null.
    IShapeLayouts* shapeLayouts = nullptr;
    // The area that relative sizes refer to, in twips.
    float referenceWidth = 0;
    float referenceHeight = 0;

private:
    std::unique_ptr<FormatResolveHandler> formats_;
    std::unique_ptr<ShapeTextBoxLayoutBuilder> textBoxBuilder_;
};

}  // namespace qro_drawing_ctrl
