/*
 * Makes a shape from two numbers of the host and puts it at the selection. ShapeRequest unpacks
 * the first number for both CanEdit and Edit. Edit creates the shape in the drawing that belongs
 * to the selection, lets ShapeDresser give it formats if it has arrows or is a text box, then
 * finds its place, fits it into the text there and hands it to insertNewShape. Formats live in
 * pools of the document, and the shape holds only their indexes.
 */
#include "write/ctrl/editing/shapes/InsertAutoShape.h"

#include "ctrl/actions/EventCodes.h"
#include "drawing/ctrl/ChartManager.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/geometry/GeometryFactory.h"
#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/editing/shapes/ShapeInsertion.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_common::ColorValue;
using qro_common::LineValue;
using qro_drawing::Shape;
using qro_drawing::ShapeValue;

namespace {

// What the host packs into one number.
struct ShapeRequest {
    // Bit 31 is the sign of an int, so the flags are tested on an unsigned copy. The mask then
    // clears both: 0x80000014 has a start arrow, no end arrow and the type 0x14, which is 20.
    explicit ShapeRequest(int packed)
        : startArrow(static_cast<unsigned int>(packed) & 1u << 31),
          endArrow(static_cast<unsigned int>(packed) & 1u << 30),
          type(static_cast<ShapeValue::ShapeType>(packed & 0x3FFFFFFF)) {}

    bool startArrow;
    bool endArrow;
    ShapeValue::ShapeType type;
};

// The formats of new shapes, for one document.
class ShapeDresser {
public:
    explicit ShapeDresser(qro_write::Document& document)
        : drawings_(document.GetDrawingGroupContainer()), formats_(drawings_.GetFormatManager()) {}

    void AddArrows(Shape& shape, const ShapeRequest& request) const {
        auto& lines = formats_.GetLineFormats();
        qro_common::LineFormat line;
        // An index below 0 means that the shape has no line format, and the arrow heads go on a
        // default one. Otherwise a copy is changed and registered, which leaves the format in the
        // pool as it is for others that use its index.
        if (shape.GetLineFormatIndex() >= 0)
            line = *lines.Get(shape.GetLineFormatIndex());
        if (request.startArrow)
            line.SetStartArrowHead(LineValue::ARROW_HEAD_TRIANGLE);
        if (request.endArrow)
            line.SetEndArrowHead(LineValue::ARROW_HEAD_TRIANGLE);
        shape.SetLineFormatIndex(lines.Register(line));
    }

    // White with a thin black frame, and as high as its text.
    void MakeTextBox(Shape& shape, int textDirection) const {
        // In twips, so three quarters of a point.
        constexpr float LINE_WIDTH = 15;
        qro_common::LineFormat line;
        line.GetFillFormat().SetColor(ColorValue::BLACK);
        line.SetWidth(LINE_WIDTH);
        shape.SetLineFormatIndex(formats_.GetLineFormats().Register(line));

        qro_common::FillFormat fill;
        fill.SetFillType(qro_common::FillFormat::SOLID);
        fill.SetColor(ColorValue::WHITE);
        shape.SetFillFormatIndex(formats_.GetFillFormats().Register(fill));

        auto& texts = formats_.GetTextFormats();
        // Starts from a copy of the default text format of the document, so that whatever isn't
        // set here stays as it is there.
        qro_drawing::TextFormat text = *texts.Get(drawings_.GetDefaultTextFormatIndex());
        text.SetFitShapeToText(true);
        // CanEdit has already kept the direction between LR_TB and TB_LR_V, and LR_TB needs no
        // entry of its own.
        if (textDirection != qro_text::TextDirectionValue::LR_TB)
            text.SetTextFlow(static_cast<uint8_t>(textDirection));
        shape.SetTextFormatIndex(texts.Register(text));
    }

private:
    qro_write::DrawingGroupContainer& drawings_;
    qro_drawing::FormatManager& formats_;
};

}  // namespace

bool InsertAutoShape::CanEdit(const WriteDocumentSession& /*session*/, int type, int extra) {
    const ShapeRequest request(type);
    // The second number is checked only for text boxes. For a chart it is the host's own number,
    // of which nothing can be said here.
    if (request.type == ShapeValue::TEXT_BOX && (extra < qro_text::TextDirectionValue::LR_TB ||
                                                 extra > qro_text::TextDirectionValue::TB_LR_V))
        return false;
    // Only the host can make the chart of its frame.
    if (request.type == ShapeValue::HOST_CONTROL)
        return qro_drawing_ctrl::ChartManager::instance != nullptr;
    return qro_drawing::GeometryFactory::FindPreset(request.type, false) != nullptr;
}

size_t InsertAutoShape::GetNeededMemory(int type, int /*extra*/) {
    // 5 << 20 is 5,242,880 bytes, a flat estimate that doesn't depend on the chart.
    constexpr size_t CHART_MEMORY = 5 << 20;
    return type == ShapeValue::HOST_CONTROL ? CHART_MEMORY : 0;
}

bool InsertAutoShape::Edit(EditScope& scope, int type, int extra) {
    WriteDocumentSession& session = scope.GetSession();
    const ShapeRequest request(type);
    auto* drawing = GetDrawingContainer(*session.GetDocument(), session.GetSelection());
    std::unique_ptr<Shape> shape(drawing->Create(request.type, true, true));
    const ShapeDresser dresser(*session.GetDocument());
    if (request.startArrow || request.endArrow)
        dresser.AddArrows(*shape, request);
    else if (request.type == ShapeValue::TEXT_BOX)
        dresser.MakeTextBox(*shape, extra);

    qro_write::ShapePosition position;
    // Taken from the same drawing that created the shape, since the order counts within one
    // drawing.
    position.SetZOrder(drawing->IncreaseLastZIndex());
    const bool isChart = request.type == ShapeValue::HOST_CONTROL;
    // Charts and picture frames keep the wrap type that a new ShapePosition has.
    if (!isChart && request.type != ShapeValue::PICTURE_FRAME)
        position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    // The event pairs the id of the shape with the host's number for the chart. It has to be
    // queued here, because the shape is moved away in the last line.
    if (isChart)
        scope.NotifyLater(qro_ctrl::EventCode::CHART_INSERTED, shape->GetShapeId(), extra);
    // The order matters: the fitting needs the place, and insertNewShape takes over the shape,
    // which can't be touched afterwards.
    const ShapePlace place = findPlaceAtSelection(session, *shape, position);
    fitIntoText(session, place, *shape);
    return insertNewShape(scope, std::move(shape), place);
}

}  // namespace qro_write_ctrl
