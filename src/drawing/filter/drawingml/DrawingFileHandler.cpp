#include "drawing/filter/drawingml/DrawingFileHandler.h"

#include <string_view>

#include "base/AKHashMap.h"
#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "base/characters/Utf8.h"
#include "base/xml/XMLSource.h"
#include "drawing/filter/drawingml/DrawingMLFilterContext.h"
#include "drawing/model/Shape.h"

namespace qro_drawing_filter {

namespace {

using Handler = DrawingFileHandler;
using StartOperation = void (Handler::*)(std::u16string&, std::u16string&, qro_xml::XMLAttributes&);
using EndOperation = void (Handler::*)(std::u16string&, std::u16string&);

struct Element {
    std::u16string_view name;
    StartOperation start;
    EndOperation end = nullptr;
};

#define QRO_START(name, Name) {u"" #name, &Handler::Start##Name},
#define QRO_BOTH(name, Name) {u"" #name, &Handler::Start##Name, &Handler::End##Name},

constexpr Element ELEMENTS[] = {
    // clang-format off
    QRO_DRAWINGML_ELEMENTS(QRO_BOTH)
    QRO_DRAWINGML_EMPTY_ELEMENTS(QRO_START)
    QRO_BOTH(chart, Chart)
    QRO_BOTH(fill, Fill)
    QRO_BOTH(grpSp, GrpSp)
    QRO_BOTH(path, Path)
    QRO_BOTH(pic, Pic)
    QRO_BOTH(schemeClr, SchemeClr)
    QRO_BOTH(sp, Sp)
    QRO_BOTH(spTree, SpTree)
    QRO_BOTH(srgbClr, SrgbClr)
    QRO_BOTH(ln, Ln)
    QRO_BOTH(solidFill, SolidFill)
    QRO_BOTH(gradFill, GradFill)
    QRO_BOTH(blipFill, BlipFill)
    QRO_BOTH(bodyPr, BodyPr)
    // The text of the shapes.
    QRO_BOTH(txBody, TxBody)
    QRO_BOTH(lstStyle, LstStyle)
    {u"p", &Handler::StarP, &Handler::EndP},
    QRO_BOTH(pPr, Ppr)
    QRO_BOTH(endParaRPr, EndParaRPr)
    QRO_BOTH(rPr, Rpr)
    QRO_START(defPPr, DefPpr)
    QRO_START(lvl1pPr, Lvl1pPr)
    QRO_START(lvl2pPr, Lvl2pPr)
    QRO_START(lvl3pPr, Lvl3pPr)
    QRO_START(lvl4pPr, Lvl4pPr)
    QRO_START(lvl5pPr, Lvl5pPr)
    QRO_START(lvl6pPr, Lvl6pPr)
    QRO_START(lvl7pPr, Lvl7pPr)
    QRO_START(lvl8pPr, Lvl8pPr)
    QRO_START(lvl9pPr, Lvl9pPr)
    QRO_START(br, Br)
    QRO_START(fld, Fld)
    QRO_START(r, R)
    QRO_START(spcPct, SpcPct)
    QRO_START(spcPts, SpcPts)
    QRO_START(buChar, BuChar)
    {u"lnSpc", nullptr, &Handler::EndLnSpc},
    {u"spcAft", nullptr, &Handler::EndSpcAft},
    {u"spcBef", nullptr, &Handler::EndSpcBef},
    {u"drawing", nullptr, &Handler::EndDrawing},
    // clang-format on
};

#undef QRO_START
#undef QRO_BOTH

using ElementMap = qro_base::AKHashMap<char16_t, const Element*>;

// Filled once; readers on all threads look up in it.
const ElementMap& GetElements() {
    static const ElementMap* const elements = [] {
        auto* map = new ElementMap(std::size(ELEMENTS));
        for (const Element& element : ELEMENTS)
            map->Insert(element.name, &element);
        return map;
    }();
    return *elements;
}

const Element* FindElement(const std::u16string& localName) {
    const auto* node = GetElements().FindNode(localName);
    return node ? node->value : nullptr;
}

}  // namespace

DrawingFileHandler::DrawingFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                                       DrawingMLFilterContext& context)
    : OpenXMLSourceHandler(package, source, nullptr), DrawingMLHandler(context) {
    SetRelationships(OpenXMLSourceHandler::GetRelationships());
    for (int id = DrawingMLConstants::ATTR_SZ; id <= DrawingMLConstants::ATTR_BASELINE; ++id) {
        DrawingMLHandler::PutAttrId(context.constants.GetAttr(static_cast<unsigned short>(id)), id);
    }
}

void DrawingFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                  Attributes& attributes) {
    const Element* element = FindElement(localName);
    if (element && element->start)
        (this->*element->start)(prefix, localName, attributes);
}

void DrawingFileHandler::EndTag(std::u16string& prefix, std::u16string& localName) {
    const Element* element = FindElement(localName);
    if (element && element->end)
        (this->*element->end)(prefix, localName);
}

void DrawingFileHandler::StartSpcPct(std::u16string&, std::u16string&, Attributes& attributes) {
    if (attributes.empty())
        return;
    const double value = qro_base::atof_utf16(attributes.front()->value.c_str());
    spacingPercentage_ = qro_base::SaturateCast<unsigned int>(value);
}

// After the end of the shape tree its group is still the current shape.
void DrawingFileHandler::EndDrawing(std::u16string&, std::u16string&) {
    constexpr std::string_view WORD_FOLDER = "word/";
    if (!currentShape_)
        return;
    std::string_view name = source_.GetPath();
    if (name.starts_with(WORD_FOLDER))
        name.remove_prefix(WORD_FOLDER.size());
    context_.diagramDrawings.emplace(qro_base::ToUtf16(name), currentShape_->GetShapeId());
}

}  // namespace qro_drawing_filter
