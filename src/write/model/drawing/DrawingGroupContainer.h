#pragma once

#include <memory>
#include <vector>

#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/ShapeIdManager.h"
#include "write/model/drawing/DrawingContainer.h"

namespace qro_write {

// All drawings of a document, and the ids, formats and pictures that their shapes share.
class DrawingGroupContainer final : public qro_drawing::IDrawingGroupContainer {
public:
    // The shapes of the body and its notes and comments, those of headers and footers, and the
    // pictures that serve as bullets.
    enum CONTAINER : int { BODY = 0, HEADER_FOOTER = 1, BULLETS = 2 };

    DrawingGroupContainer();
    DrawingGroupContainer(const DrawingGroupContainer&) = delete;
    DrawingGroupContainer& operator=(const DrawingGroupContainer&) = delete;
    ~DrawingGroupContainer() override;

    // Drawings without shapes yet, over the same formats and pictures.
    std::unique_ptr<DrawingGroupContainer> CreateEmpty() const;

    // The index is 0, 1 or 2.
    const DrawingContainer* GetDrawingContainer(int index) const override;
    DrawingContainer* GetDrawingContainer(int index) override;
    // -1 for a container of another document.
    int GetDrawingContainerIndex(const qro_drawing::IDrawingContainer* container) const override;

    const qro_drawing::ShapeIdManager& GetShapeIdManager() const override {
        return shapeIdManager_;
    }
    qro_drawing::ShapeIdManager& GetShapeIdManager() override { return shapeIdManager_; }
    const qro_drawing::FormatManager& GetFormatManager() const override { return *formatManager_; }
    qro_drawing::FormatManager& GetFormatManager() override { return *formatManager_; }
    const qro_drawing::ImageManager& GetImageManager() const override { return *imageManager_; }
    qro_drawing::ImageManager& GetImageManager() override { return *imageManager_; }

    // The shape in whatever drawing it is; null when there is none.
    qro_drawing::Shape* FindShape(int shapeId) const override;

    // What new shapes look like.
    int GetDefaultLineFormatIndex() override;
    int GetDefaultFillFormatIndex(qro_drawing::ShapeValue::ShapeType type) override;
    int GetDefaultTextFormatIndex() override;

private:
    qro_drawing::ShapeIdManager shapeIdManager_;
    std::shared_ptr<qro_drawing::FormatManager> formatManager_;
    std::shared_ptr<qro_drawing::ImageManager> imageManager_;
    std::vector<std::unique_ptr<DrawingContainer>> containers_;
    int defaultLineFormatIndex_ = -1;
    int defaultFillFormatIndex_ = -1;
    int defaultNoFillFormatIndex_ = -1;
    int defaultTextFormatIndex_ = -1;
};

}  // namespace qro_write
