#include "drawing/filter/drawingml/DrawingMLHandler.h"

#include <unordered_map>

#include "drawing/filter/drawingml/DrawingMLFilterContext.h"
#include "drawing/model/IDrawingContainer.h"

namespace qro_drawing_filter {

namespace {

// The attributes of shapes. A reader of text bodies adds those of runs and paragraphs.
bool IsShapeAttribute(int id) {
    return id <= DrawingMLConstants::ATTR_SZ || id == DrawingMLConstants::ATTR_U ||
           id >= DrawingMLConstants::ATTR_PENCIL_SIZE;
}

struct Operations {
    void (DrawingMLHandler::*start)(std::u16string&, std::u16string&, qro_xml::XMLAttributes&);
    void (DrawingMLHandler::*end)(std::u16string&, std::u16string&) = nullptr;
};

using ElementMap = std::unordered_map<std::u16string_view, Operations>;

// Filled once; readers on all threads look up in it.
const ElementMap& GetElements() {
    using Handler = DrawingMLHandler;
#define QRO_START(name, Name) {u"" #name, {&Handler::Start##Name}},
#define QRO_BOTH(name, Name) {u"" #name, {&Handler::Start##Name, &Handler::End##Name}},
    // Of two rows with one name the first one counts.
    static const ElementMap ELEMENTS = {
        // clang-format off
        QRO_BOTH(sp, Sp)
        QRO_BOTH(grpSp, GrpSp)
        QRO_BOTH(spTree, SpTree)
        QRO_BOTH(pic, Pic)
        QRO_BOTH(chart, Chart)
        QRO_START(relIds, RelIds)
        // The same in texts.
        QRO_BOTH(wsp, Sp)
        QRO_BOTH(wgp, GrpSp)
        QRO_BOTH(wpc, GrpSp)
        QRO_BOTH(lockedCanvas, GrpSp)
        // Derived readers have ends of their own for some of these.
        QRO_BOTH(ln, Ln)
        QRO_BOTH(fill, Fill)
        QRO_BOTH(solidFill, SolidFill)
        QRO_BOTH(gradFill, GradFill)
        QRO_BOTH(blipFill, BlipFill)
        QRO_BOTH(bodyPr, BodyPr)
        QRO_BOTH(path, Path)
        QRO_BOTH(rect, Rect)
        QRO_BOTH(srgbClr, SrgbClr)
        QRO_BOTH(schemeClr, SchemeClr)
        QRO_DRAWINGML_SHAPE_ELEMENTS(QRO_BOTH)
        QRO_DRAWINGML_ELEMENTS(QRO_BOTH)
        QRO_DRAWINGML_EMPTY_ELEMENTS(QRO_START)
        // clang-format on
    };
#undef QRO_START
#undef QRO_BOTH
    return ELEMENTS;
}

}  // namespace

DrawingMLHandler::DrawingMLHandler(DrawingMLFilterContext& context) : context_(context) {
    for (int id = 1; id <= DrawingMLConstants::ATTR_TYPEFACE; ++id) {
        if (IsShapeAttribute(id))
            PutAttrId(context.constants.GetAttr(static_cast<unsigned short>(id)), id);
    }
}

DrawingMLHandler::~DrawingMLHandler() = default;

void DrawingMLHandler::StartElement(std::u16string_view localName, Attributes& attributes) {
    const auto found = GetElements().find(localName);
    if (found == GetElements().end() || !found->second.start)
        return;
    std::u16string prefix;
    std::u16string name(localName);
    (this->*found->second.start)(prefix, name, attributes);
}

void DrawingMLHandler::EndElement(std::u16string_view localName) {
    const auto found = GetElements().find(localName);
    if (found == GetElements().end() || !found->second.end)
        return;
    std::u16string prefix;
    std::u16string name(localName);
    (this->*found->second.end)(prefix, name);
}

void DrawingMLHandler::Reset() {
    drawingContainer_ = nullptr;
    relationships_ = nullptr;
    shapes_.Clear();
}

void DrawingMLHandler::PushShape(bool group) {
    if (drawingContainer_)
        shapes_.Push(*drawingContainer_, group);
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
            SetCurrentShape(drawingContainer_->FindShape(drawing->second));
    }
}

}  // namespace qro_drawing_filter
