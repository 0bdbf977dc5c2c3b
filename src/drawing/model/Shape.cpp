/*
 * Casts a shape to its concrete kind and takes over lists that callers made with new. Each list
 * setter first puts the raw pointer into a unique_ptr, so the list itself is freed on every
 * return.
 */
#include "drawing/model/Shape.h"

#include <memory>

#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/geometry/Argument.h"

namespace qro_drawing {

// The header only declares Argument, so these are defined here, where its own header is included.
Shape::Shape() = default;
Shape::Shape(const Shape& other) = default;
Shape::~Shape() = default;

AutoShape* Shape::AsAutoShape() {
    // The cast isn't checked: a class may answer AUTO_SHAPE only if it derives from AutoShape.
    return GetTypeInfo() == AUTO_SHAPE ? static_cast<AutoShape*>(this) : nullptr;
}

const AutoShape* Shape::AsAutoShape() const {
    return GetTypeInfo() == AUTO_SHAPE ? static_cast<const AutoShape*>(this) : nullptr;
}

GroupShape* Shape::AsGroupShape() {
    return GetTypeInfo() == GROUP_SHAPE ? static_cast<GroupShape*>(this) : nullptr;
}

const GroupShape* Shape::AsGroupShape() const {
    return GetTypeInfo() == GROUP_SHAPE ? static_cast<const GroupShape*>(this) : nullptr;
}

void Shape::SetConnectLocations(std::vector<Argument*>* locations) {
    const std::unique_ptr<std::vector<Argument*>> adopted(locations);
    connectLocations_.clear();
    if (!adopted)
        return;
    connectLocations_.reserve(adopted->size());
    for (Argument* location : *adopted)
        connectLocations_.emplace_back(location);
}

void Shape::SetConnectAngles(std::vector<int>* angles) {
    const std::unique_ptr<std::vector<int>> adopted(angles);
    connectAngles_ = adopted ? *adopted : std::vector<int>();
}

void Shape::SetWrapPolygonVertices(std::vector<qro_graphics::Point*>* vertices) {
    const std::unique_ptr<std::vector<qro_graphics::Point*>> adopted(vertices);
    wrapPolygonVertices_.clear();
    if (!adopted)
        return;
    for (qro_graphics::Point* vertex : *adopted) {
        // The point is copied by value and then deleted, so no entry may be null or appear in the
        // list twice.
        wrapPolygonVertices_.push_back(*vertex);
        delete vertex;
    }
}

}  // namespace qro_drawing
