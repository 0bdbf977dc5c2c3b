#include "drawing/filter/drawingml/DrawingMLHandler.h"

#include <utility>

#include "drawing/filter/drawingml/DrawingMLFilterContext.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/IDrawingContainer.h"

namespace qro_drawing_filter {

using qro_drawing::AutoShape;
using qro_drawing::GroupShape;
using qro_drawing::Shape;

namespace {

// The attributes of shapes. A reader of text bodies adds those of runs and paragraphs.
bool IsShapeAttribute(int id) {
    return id <= DrawingMLConstants::ATTR_SZ || id == DrawingMLConstants::ATTR_U ||
           id >= DrawingMLConstants::ATTR_PENCIL_SIZE;
}

}  // namespace

DrawingMLHandler::DrawingMLHandler(DrawingMLFilterContext& context) : context_(context) {
    for (int id = 1; id <= DrawingMLConstants::ATTR_TYPEFACE; ++id) {
        if (IsShapeAttribute(id))
            PutAttrId(context.constants.GetAttr(static_cast<unsigned short>(id)), id);
    }
}

DrawingMLHandler::~DrawingMLHandler() = default;

void DrawingMLHandler::Reset() {
    drawingContainer_ = nullptr;
    relationships_ = nullptr;
    shapes_.clear();
    currentShape_ = nullptr;
    savedFrames_.clear();
}

Shape* DrawingMLHandler::GetTopShape() const {
    return shapes_.empty() ? nullptr : shapes_.back();
}

void DrawingMLHandler::PushShape(bool group) {
    if (!drawingContainer_)
        return;
    if (group && shapes_.size() >= GroupShape::MAX_GROUP_NESTING) {
        currentShape_ = shapes_.back();
        shapes_.push_back(currentShape_);
        return;
    }
    currentShape_ = group ? static_cast<Shape*>(new GroupShape) : new AutoShape;
    currentShape_->SetShapeId(drawingContainer_->IncreaseLastShapeId());
    Shape* top = GetTopShape();
    drawingContainer_->AddShape(currentShape_, top && top->AsGroupShape() ? top : nullptr);
    shapes_.push_back(currentShape_);
}

void DrawingMLHandler::PoPShape() {
    if (!currentShape_ || shapes_.empty())
        return;
    shapes_.pop_back();
    Shape* top = GetTopShape();
    if (top && top->AsGroupShape())
        currentShape_ = top;
}

void DrawingMLHandler::Save() {
    savedFrames_.push_back({std::exchange(shapes_, {}), std::exchange(currentShape_, nullptr)});
}

void DrawingMLHandler::Restore() {
    if (savedFrames_.empty())
        return;
    shapes_ = std::move(savedFrames_.back().shapes);
    currentShape_ = savedFrames_.back().currentShape;
    savedFrames_.pop_back();
}

void DrawingMLHandler::StartSp(std::u16string&, std::u16string&, Attributes&) {
    PushShape(false);
}

void DrawingMLHandler::EndSp(std::u16string&, std::u16string&) {
    PoPShape();
}

void DrawingMLHandler::StartGrpSp(std::u16string&, std::u16string&, Attributes&) {
    PushShape(true);
}

void DrawingMLHandler::EndGrpSp(std::u16string&, std::u16string&) {
    PoPShape();
}

void DrawingMLHandler::StartPic(std::u16string&, std::u16string&, Attributes&) {
    PushShape(false);
}

void DrawingMLHandler::EndPic(std::u16string&, std::u16string&) {
    PoPShape();
}

void DrawingMLHandler::StartChart(std::u16string&, std::u16string&, Attributes&) {
    PushShape(false);
}

void DrawingMLHandler::EndChart(std::u16string&, std::u16string&) {
    PoPShape();
}

// The drawing of a diagram was read from a part of its own. The shape is known by that part's name,
// which differs from the name of the diagram's data in the kind of part only.
void DrawingMLHandler::StartRelIds(std::u16string&, std::u16string&, Attributes& attributes) {
    constexpr std::u16string_view DATA = u"diagrams/data";
    if (!relationships_ || !drawingContainer_)
        return;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        if (GetAttrId(attribute->localName) != DrawingMLConstants::ATTR_DM)
            continue;
        const auto target = relationships_->find(attribute->value);
        if (target == relationships_->end() || !target->second.starts_with(DATA))
            continue;
        const auto drawing =
            context_.diagramDrawings.find(u"diagrams/drawing" + target->second.substr(DATA.size()));
        if (drawing != context_.diagramDrawings.end())
            currentShape_ = drawingContainer_->FindShape(drawing->second);
    }
}

}  // namespace qro_drawing_filter
