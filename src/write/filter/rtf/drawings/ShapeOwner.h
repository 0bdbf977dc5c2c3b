#pragma once

namespace qro_write_filter {

class RTFContext;
class RTFShape;

// A destination that reads a shape. The \sp groups in it are about that shape, whatever stands
// between them, such as \picprop.
class ShapeOwner {
public:
    // The shape that is being read; null outside shapes, and in their texts.
    static RTFShape* FindShape(const RTFContext& context);

    virtual ~ShapeOwner() = default;

    // Null for the text of a shape, in which shapes begin anew.
    virtual RTFShape* GetShape() = 0;
};

}  // namespace qro_write_filter
