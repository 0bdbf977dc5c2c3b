/*
 * Passes the start and end of VML elements to member functions through a table, and keeps track of
 * the shapes that are open. Each open shape has one entry in the shape stack and one in the work
 * state, which collects its line and fill; the two must grow and shrink together. At the end of a
 * shape the collected paint is registered with the format manager, and the shape gets its index.
 * Save and Restore put both aside so that another picture can be read in between.
 */
#include "drawing/filter/vml/VMLHandler.h"

#include <utility>

#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"

namespace qro_drawing_filter {

using qro_drawing::AutoShape;
using qro_drawing::Shape;

const VMLHandler::Element* VMLHandler::Find(std::u16string_view localName) {
    using Handler = VMLHandler;
    // Rows without an end function leave that member null, which EndElement checks before it
    // calls.
    static constexpr Element ELEMENTS[] = {
        {u"shapetype", &Handler::StartShapeType, &Handler::EndShapeType},
        {u"shape", &Handler::StartShape, &Handler::PopShape},
        {u"group", &Handler::StartGroup, &Handler::PopShape},
        {u"rect", &Handler::StartRect, &Handler::PopShape},
        {u"roundrect", &Handler::StartRoundRect, &Handler::PopShape},
        {u"oval", &Handler::StartOval, &Handler::PopShape},
        {u"line", &Handler::StartLine, &Handler::PopShape},
        {u"polyline", &Handler::StartPolyLine, &Handler::PopShape},
        {u"curve", &Handler::StartCurve, &Handler::PopShape},
        {u"arc", &Handler::StartArc, &Handler::PopShape},
        {u"image", &Handler::StartNamedShape, &Handler::PopShape},

        {u"formulas", &Handler::StartFormulas},
        {u"f", &Handler::StartF},
        {u"path", &Handler::StartPath},
        {u"lock", &Handler::StartLock},
        {u"wrap", &Handler::StartWrap},

        {u"fill", &Handler::StartFill, &Handler::EndFill},
        {u"stroke", &Handler::StartStroke},
        {u"bordertop", &Handler::StartBorderTop},
        {u"shadow", &Handler::StartShadow},
        {u"imagedata", &Handler::StartImageData},

        {u"textbox", &Handler::StartTextBox},
        {u"textpath", &Handler::StartTextPath},
    };
    return FindElement(ELEMENTS, localName);
}

VMLHandler::VMLHandler(VMLFilterContext& context, VMLLayoutHandler& layoutHandler)
    : context_(context),
      layoutHandler_(layoutHandler),
      formats_(context.container.GetFormatManager()),
      css_(101) {
    for (int id = 0; id < VMLConstants::CSS_COUNT; ++id)
        css_.Insert(context.constants.GetCss(static_cast<unsigned short>(id)), id);
}

void VMLHandler::StartElement(std::u16string_view localName, qro_xml::XMLAttributes& attributes) {
    if (const Element* element = Find(localName))
        (this->*element->start)(attributes);
}

void VMLHandler::EndElement(std::u16string_view localName) {
    const Element* element = Find(localName);
    if (element && element->end)
        (this->*element->end)();
}

// The maps of shapes by "id" stay too, since they cover all parts.
void VMLHandler::Reset() {
    drawingContainer_ = nullptr;
    relationships_ = nullptr;
    shapes_.Clear();
    work_ = {};
    savedWork_.clear();
}

void VMLHandler::Save() {
    shapes_.Save();
    // The fresh work state has no open shape, no shape type and fill depth 0, so what is read next
    // can't add paint to the outer shapes.
    savedWork_.push_back(std::exchange(work_, {}));
}

void VMLHandler::Restore() {
    // Without a matching Save neither stack may change, or the two would get out of step.
    if (savedWork_.empty())
        return;
    shapes_.Restore();
    work_ = std::move(savedWork_.back());
    savedWork_.pop_back();
}

void VMLHandler::PushShape(bool group) {
    // Neither stack grows here, so the matching PopShape finds no shape on top and returns as
    // well.
    if (!drawingContainer_)
        return;
    shapes_.Push(*drawingContainer_, group);
    work_.shapes.emplace_back();
}

// The paint is complete only now. A group that is nested too deeply is the one around it, and ends
// with that.
void VMLHandler::PopShape() {
    Shape* shape = shapes_.GetTop();
    if (!shape)
        return;
    // Taken out first, because the paint is still needed after both entries are gone.
    const VMLShapeInfo info = std::move(work_.shapes.back());
    work_.shapes.pop_back();
    shapes_.Pop();
    // When the same shape is still on top, the paint of the inner group is dropped; the shape gets
    // that of the outer group at the end of that one.
    if (shapes_.GetTop() == shape)
        return;
    if (info.stroked && info.line)
        shape->SetLineFormatIndex(formats_.GetLineFormats().Register(*info.line));
    if (info.filled && info.fill)
        shape->SetFillFormatIndex(formats_.GetFillFormats().Register(*info.fill));
}

VMLShapeInfo* VMLHandler::GetShapeInfo() {
    // A shape type goes before any open shape, so that its elements don't change the shape around
    // it.
    if (work_.shapeType)
        return work_.shapeType;
    return work_.shapes.empty() ? nullptr : &work_.shapes.back();
}

Shape* VMLHandler::GetOpenShape() const {
    return work_.shapeType ? nullptr : shapes_.GetTop();
}

AutoShape* VMLHandler::GetCustomShape() const {
    Shape* open = GetOpenShape();
    AutoShape* shape = open ? open->AsAutoShape() : nullptr;
    const bool isCustom = shape && shape->GetShapeType() == qro_drawing::ShapeValue::CUSTOM;
    return isCustom && shape->GetGeometry() ? shape : nullptr;
}

int VMLHandler::FindImage(const Attributes& attributes) const {
    // Goes from relationship to part name to index, for example from "rId4" to "media/image1.png"
    // to 2. A gap at any step gives -1.
    const std::u16string* id = qro_xml::XMLAttribute::FindValue(attributes, u"id");
    if (!id || !relationships_)
        return -1;
    const auto part = relationships_->find(*id);
    if (part == relationships_->end())
        return -1;
    const auto image = context_.images.find(part->second);
    return image != context_.images.end() ? image->second : -1;
}

}  // namespace qro_drawing_filter
