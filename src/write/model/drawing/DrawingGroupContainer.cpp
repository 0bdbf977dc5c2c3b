#include "write/model/drawing/DrawingGroupContainer.h"

#include <algorithm>

namespace qro_write {

using qro_common::ColorValue;
using qro_drawing::ShapeValue;

namespace {

constexpr int CONTAINER_COUNT = 3;
constexpr ColorValue::Rgb DEFAULT_LINE_COLOR(58, 112, 177);
constexpr ColorValue::Rgb DEFAULT_FILL_COLOR(137, 177, 225);

// Arcs, connectors, brackets and braces are bare lines.
bool IsFilledByDefault(ShapeValue::ShapeType type) {
    const auto isBetween = [type](int first, int last) { return first <= type && type <= last; };
    return type != ShapeValue::ARC &&
           !isBetween(ShapeValue::STRAIGHT_CONNECTOR1, ShapeValue::CURVED_CONNECTOR5) &&
           !isBetween(ShapeValue::LEFT_BRACKET, ShapeValue::RIGHT_BRACE) &&
           !isBetween(ShapeValue::BRACKET_PAIR, ShapeValue::BRACE_PAIR);
}

}  // namespace

DrawingGroupContainer::DrawingGroupContainer()
    : formatManager_(std::make_shared<qro_drawing::FormatManager>()),
      imageManager_(std::make_shared<qro_drawing::ImageManager>()) {
    for (int index = 0; index < CONTAINER_COUNT; ++index) {
        auto container = std::make_unique<DrawingContainer>(*this, index);
        // Clusters count from 1.
        shapeIdManager_.SetDrawingContainer(index + 1, container.get());
        // The first id of a cluster stays unused.
        container->IncreaseLastShapeId();
        containers_.push_back(std::move(container));
    }
}

DrawingGroupContainer::~DrawingGroupContainer() = default;

std::unique_ptr<DrawingGroupContainer> DrawingGroupContainer::CreateEmpty() const {
    auto drawings = std::make_unique<DrawingGroupContainer>();
    drawings->formatManager_ = formatManager_;
    drawings->imageManager_ = imageManager_;
    return drawings;
}

const DrawingContainer* DrawingGroupContainer::GetDrawingContainer(int index) const {
    return containers_.at(index).get();
}

DrawingContainer* DrawingGroupContainer::GetDrawingContainer(int index) {
    return containers_.at(index).get();
}

int DrawingGroupContainer::GetDrawingContainerIndex(
    const qro_drawing::IDrawingContainer* container) const {
    const auto found =
        std::find_if(containers_.begin(), containers_.end(),
                     [container](const auto& listed) { return listed.get() == container; });
    return found != containers_.end() ? static_cast<int>(found - containers_.begin()) : -1;
}

qro_drawing::Shape* DrawingGroupContainer::FindShape(int shapeId) const {
    const qro_drawing::IDrawingContainer* owner =
        shapeIdManager_.GetDrawingContainer(shapeIdManager_.GetClusterNumber(shapeId));
    return owner ? owner->FindShape(shapeId) : nullptr;
}

int DrawingGroupContainer::GetDefaultLineFormatIndex() {
    if (defaultLineFormatIndex_ < 0) {
        qro_common::LineFormat format;
        format.GetFillFormat().SetColor(DEFAULT_LINE_COLOR);
        defaultLineFormatIndex_ = formatManager_->GetLineFormats().Register(format);
    }
    return defaultLineFormatIndex_;
}

int DrawingGroupContainer::GetDefaultFillFormatIndex(ShapeValue::ShapeType type) {
    const bool filled = IsFilledByDefault(type);
    int& index = filled ? defaultFillFormatIndex_ : defaultNoFillFormatIndex_;
    if (index < 0) {
        qro_common::FillFormat format;
        if (filled)
            format.SetColor(DEFAULT_FILL_COLOR);
        else
            format.SetFilled(false);
        index = formatManager_->GetFillFormats().Register(format);
    }
    return index;
}

int DrawingGroupContainer::GetDefaultTextFormatIndex() {
    if (defaultTextFormatIndex_ < 0) {
        qro_drawing::TextFormat format;
        format.SetInsets(format.GetInsets());
        format.SetUpright(false);
        defaultTextFormatIndex_ = formatManager_->GetTextFormats().Register(format);
    }
    return defaultTextFormatIndex_;
}

}  // namespace qro_write
