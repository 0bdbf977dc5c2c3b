#pragma once

#include "drawing/model/ShapeValue.h"

namespace qro_drawing {

class FormatManager;
class IDrawingContainer;
class ImageManager;
class Shape;
class ShapeIdManager;

// All drawings of a document, and the ids, formats and pictures that their shapes share.
class IDrawingGroupContainer {
public:
    virtual ~IDrawingGroupContainer() = default;

    virtual const IDrawingContainer* GetDrawingContainer(int index) const = 0;
    virtual IDrawingContainer* GetDrawingContainer(int index) = 0;

    virtual const ShapeIdManager& GetShapeIdManager() const = 0;
    virtual ShapeIdManager& GetShapeIdManager() = 0;
    virtual const FormatManager& GetFormatManager() const = 0;
    virtual FormatManager& GetFormatManager() = 0;
    virtual const ImageManager& GetImageManager() const = 0;
    virtual ImageManager& GetImageManager() = 0;

    // -1 for a drawing of another document.
    virtual int GetDrawingContainerIndex(const IDrawingContainer* container) const = 0;
    // The shape in whatever drawing it is; null when there is none.
    virtual Shape* FindShape(int shapeId) const = 0;

    // What new shapes look like.
    virtual int GetDefaultLineFormatIndex() = 0;
    virtual int GetDefaultFillFormatIndex(ShapeValue::ShapeType type) = 0;
    virtual int GetDefaultTextFormatIndex() = 0;
};

}  // namespace qro_drawing
