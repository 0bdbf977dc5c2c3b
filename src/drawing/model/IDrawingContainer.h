#pragma once

#include <map>

#include "common/graphics/Rect.h"
#include "drawing/model/ShapeValue.h"

namespace qro_drawing {

class AutoShape;
class ClientBounds;
class ClientTextbox;
class IDrawingGroupContainer;
class Shape;
class SolverContainer;

// One drawing of a document: it owns its shapes and knows in which order they are stacked.
class IDrawingContainer {
public:
    virtual ~IDrawingContainer() = default;

    virtual const IDrawingGroupContainer* GetDrawingGroupContainer() const = 0;
    virtual IDrawingGroupContainer* GetDrawingGroupContainer() = 0;
    virtual SolverContainer* GetSolverContainer() = 0;

    // The id for a new shape.
    virtual int IncreaseLastShapeId() = 0;
    virtual int GetLastShapeId() const = 0;

    // The lowest and the highest place in the stack; changing them gives a place of one's own.
    virtual int GetFirstZIndex() const = 0;
    virtual int DecreaseFirstZIndex() = 0;
    virtual int GetLastZIndex() const = 0;
    virtual int IncreaseLastZIndex() = 0;
    virtual void AdjustZIndex(int z) = 0;

    // Adopts the shape. A group as parent gets it as its last child.
    virtual void AddShape(Shape* shape, Shape* parent) = 0;
    // The shape is then the caller's; null when there is none.
    virtual Shape* RemoveShape(int shapeId) = 0;
    // The number of shapes that are in no group.
    virtual int GetSize() const = 0;
    // All shapes by id, those in groups included.
    virtual const std::map<int, Shape*>& GetShapeMap() const = 0;
    // Null when there is none.
    virtual Shape* FindShape(int shapeId) const = 0;

    // These make objects that are the caller's.
    virtual AutoShape* Create(ShapeValue::ShapeType type, bool assignId, bool presetSize) = 0;
    virtual ClientBounds* CreateClientBounds(const qro_graphics::Rect& bounds) const = 0;
    virtual ClientTextbox* CreateClientTextbox(Shape* shape) const = 0;

    virtual Shape* GetBackground() const = 0;
    virtual void SetBackground(Shape* shape) = 0;

    // The place among the drawings of the document.
    virtual int GetIndex() const = 0;
};

}  // namespace qro_drawing
