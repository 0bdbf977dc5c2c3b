/*
 * Stands in for a drawing where code needs little more than to look up shapes by id. Adding,
 * removing and finding share one map of plain pointers, so a shape must outlive its entry. The
 * other calls answer null or 0 or do nothing.
 */
#pragma once

#include <map>

#include "drawing/model/IDrawingContainer.h"
#include "drawing/model/Shape.h"

// A drawing that only knows shapes by id. It owns none of them.
class TestDrawing final : public qro_drawing::IDrawingContainer {
public:
    void AddShape(qro_drawing::Shape* shape, qro_drawing::Shape*) override {
        // The id is read once, here, so it must be set before and not changed while the shape is
        // listed. A second shape with the same id replaces the first.
        shapes_[shape->GetShapeId()] = shape;
    }
    qro_drawing::Shape* RemoveShape(int shapeId) override {
        // Looked up before the entry goes. An unknown id gives null and leaves the map as it was.
        qro_drawing::Shape* shape = FindShape(shapeId);
        shapes_.erase(shapeId);
        return shape;
    }
    int GetSize() const override { return static_cast<int>(shapes_.size()); }
    const std::map<int, qro_drawing::Shape*>& GetShapeMap() const override { return shapes_; }
    qro_drawing::Shape* FindShape(int shapeId) const override {
        const auto found = shapes_.find(shapeId);
        return found != shapes_.end() ? found->second : nullptr;
    }

    const qro_drawing::IDrawingGroupContainer* GetDrawingGroupContainer() const override {
        return nullptr;
    }
    qro_drawing::IDrawingGroupContainer* GetDrawingGroupContainer() override { return nullptr; }
    qro_drawing::SolverContainer* GetSolverContainer() override { return nullptr; }
    // Does not count, so tests give shapes distinct ids themselves.
    int IncreaseLastShapeId() override { return 0; }
    int GetLastShapeId() const override { return 0; }
    int GetFirstZIndex() const override { return 0; }
    int DecreaseFirstZIndex() override { return 0; }
    int GetLastZIndex() const override { return 0; }
    int IncreaseLastZIndex() override { return 0; }
    void AdjustZIndex(int) override {}
    qro_drawing::AutoShape* Create(qro_drawing::ShapeValue::ShapeType, bool, bool) override {
        return nullptr;
    }
    qro_drawing::ClientBounds* CreateClientBounds(const qro_graphics::Rect&) const override {
        return nullptr;
    }
    qro_drawing::ClientTextbox* CreateClientTextbox(qro_drawing::Shape*) const override {
        return nullptr;
    }
    qro_drawing::Shape* GetBackground() const override { return nullptr; }
    void SetBackground(qro_drawing::Shape*) override {}
    int GetIndex() const override { return 0; }

private:
    std::map<int, qro_drawing::Shape*> shapes_;
};
