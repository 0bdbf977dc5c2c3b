#pragma once

#include <vector>

namespace qro_drawing {
class IDrawingContainer;
class Shape;
}  // namespace qro_drawing

namespace qro_drawing_filter {

// The shapes that a reader has begun and not ended, innermost last. They belong to the drawing
// container from their start on.
class ShapeStack {
public:
    // Makes a shape in the container and, when it stands in a group, in that. Groups deeper than
    // drawings may nest are none: their shapes go into the group around them.
    void Push(qro_drawing::IDrawingContainer& container, bool group);
    // Afterwards the group around the shape is the current one. A shape that stands in none stays
    // the current one.
    void Pop();

    // The shape being read, or the one that ended last.
    qro_drawing::Shape* GetCurrent() const { return frame_.current; }
    void SetCurrent(qro_drawing::Shape* shape) { frame_.current = shape; }
    // The innermost open shape, or null.
    qro_drawing::Shape* GetTop() const {
        return frame_.shapes.empty() ? nullptr : frame_.shapes.back();
    }

    // Set the open shapes aside for those in the text of a shape, and take them up again.
    void Save();
    void Restore();
    void Clear();

private:
    struct Frame {
        std::vector<qro_drawing::Shape*> shapes;
        qro_drawing::Shape* current = nullptr;
    };

    Frame frame_;
    std::vector<Frame> savedFrames_;
};

}  // namespace qro_drawing_filter
