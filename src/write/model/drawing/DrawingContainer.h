#pragma once

#include <map>
#include <shared_mutex>
#include <vector>

#include "drawing/model/IDrawingContainer.h"
#include "drawing/model/SolverContainer.h"

namespace qro_write {

// The shapes of one drawing, and the range in which floating shapes are stacked. While layout adds
// and removes copies of shapes in headers, other threads may look up shapes by id.
class DrawingContainer final : public qro_drawing::IDrawingContainer {
public:
    DrawingContainer(qro_drawing::IDrawingGroupContainer& group, int index)
        : group_(group), index_(index) {}
    DrawingContainer(const DrawingContainer&) = delete;
    DrawingContainer& operator=(const DrawingContainer&) = delete;
    ~DrawingContainer() override;

    const qro_drawing::IDrawingGroupContainer* GetDrawingGroupContainer() const override {
        return &group_;
    }
    qro_drawing::IDrawingGroupContainer* GetDrawingGroupContainer() override { return &group_; }
    qro_drawing::SolverContainer* GetSolverContainer() override { return &solverContainer_; }

    // The id for a new shape.
    int IncreaseLastShapeId() override;
    int GetLastShapeId() const override;

    int GetFirstZIndex() const override { return firstZIndex_; }
    // A place below all shapes.
    int DecreaseFirstZIndex() override { return firstZIndex_ -= Z_INDEX_STEP + 1; }
    int GetLastZIndex() const override { return lastZIndex_; }
    // A place above all shapes.
    int IncreaseLastZIndex() override { return lastZIndex_ += Z_INDEX_STEP; }
    // Widens the range to a shape's place.
    void AdjustZIndex(int z) override;

    // Adopts the shape, or hands it to the parent when that is a group.
    void AddShape(qro_drawing::Shape* shape, qro_drawing::Shape* parent) override;
    // The shape is then the caller's; null when there is none.
    qro_drawing::Shape* RemoveShape(int shapeId) override;
    // The number of shapes that are in no group.
    int GetSize() const override { return static_cast<int>(shapes_.size()); }
    const std::vector<qro_drawing::Shape*>& GetShapes() const { return shapes_; }
    // All shapes by id, those in groups included. Not while another thread lays the document out.
    const std::map<int, qro_drawing::Shape*>& GetShapeMap() const override { return shapeMap_; }
    qro_drawing::Shape* FindShape(int shapeId) const override;

    // The shape is the caller's until it is added. `presetSize` also gives it the default formats.
    qro_drawing::AutoShape* Create(qro_drawing::ShapeValue::ShapeType type, bool assignId,
                                   bool presetSize) override;
    // Readers and actions make these records themselves.
    qro_drawing::ClientBounds* CreateClientBounds(const qro_graphics::Rect&) const override {
        return nullptr;
    }
    qro_drawing::ClientTextbox* CreateClientTextbox(qro_drawing::Shape*) const override {
        return nullptr;
    }
    // A text document's drawings have no background shape.
    qro_drawing::Shape* GetBackground() const override { return nullptr; }
    void SetBackground(qro_drawing::Shape*) override {}
    int GetIndex() const override { return index_; }

private:
    // Expects the lock to be held.
    qro_drawing::Shape* FindShapeOfId(int shapeId) const;

    static constexpr int FIRST_Z_INDEX = 0xF000400;
    static constexpr int Z_INDEX_STEP = 1024;

    qro_drawing::IDrawingGroupContainer& group_;
    qro_drawing::SolverContainer solverContainer_;
    mutable std::shared_mutex shapesMutex_;  // guards the tables below
    std::vector<qro_drawing::Shape*> shapes_;
    std::map<int, qro_drawing::Shape*> shapeMap_;
    int index_;
    int firstZIndex_ = FIRST_Z_INDEX;
    int lastZIndex_ = FIRST_Z_INDEX;
};

}  // namespace qro_write
