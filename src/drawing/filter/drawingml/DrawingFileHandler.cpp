/*
 * Sorts the tags of a diagram's drawing part by their local name. Those in the table of text
 * elements go to the operations named there, the others to DrawingMLHandler, which builds the
 * shapes. At the end of the drawing the id of the group is stored in the context, under the target
 * name of the part, where the diagram can be matched with it.
 */
#include "drawing/filter/drawingml/DrawingFileHandler.h"

#include <algorithm>
#include <iterator>
#include <string_view>

#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "base/xml/XMLSource.h"
#include "drawing/filter/drawingml/DrawingMLFilterContext.h"
#include "drawing/model/Shape.h"
#include "openxml/PackageParts.h"

namespace qro_drawing_filter {

namespace {

using Handler = DrawingFileHandler;
using StartOperation = void (Handler::*)(std::u16string&, std::u16string&, qro_xml::XMLAttributes&);
using EndOperation = void (Handler::*)(std::u16string&, std::u16string&);

// Either operation may be null. Such a tag is dropped and doesn't reach DrawingMLHandler, because
// having a row is what makes an element count as text.
struct TextElement {
    std::u16string_view name;
    // Calls through these pointers are still virtual, so they reach the overrides of a derived
    // reader.
    StartOperation start;
    EndOperation end = nullptr;
};

// The text of the shapes. The rest is DrawingMLHandler's.
constexpr TextElement TEXT_ELEMENTS[] = {
    {u"txBody", &Handler::StartTxBody, &Handler::EndTxBody},
    {u"lstStyle", &Handler::StartLstStyle, &Handler::EndLstStyle},
    {u"p", &Handler::StarP, &Handler::EndP},
    {u"pPr", &Handler::StartPpr, &Handler::EndPpr},
    {u"endParaRPr", &Handler::StartEndParaRPr, &Handler::EndEndParaRPr},
    {u"rPr", &Handler::StartRpr, &Handler::EndRpr},
    {u"defPPr", &Handler::StartDefPpr},
    {u"lvl1pPr", &Handler::StartLvl1pPr},
    {u"lvl2pPr", &Handler::StartLvl2pPr},
    {u"lvl3pPr", &Handler::StartLvl3pPr},
    {u"lvl4pPr", &Handler::StartLvl4pPr},
    {u"lvl5pPr", &Handler::StartLvl5pPr},
    {u"lvl6pPr", &Handler::StartLvl6pPr},
    {u"lvl7pPr", &Handler::StartLvl7pPr},
    {u"lvl8pPr", &Handler::StartLvl8pPr},
    {u"lvl9pPr", &Handler::StartLvl9pPr},
    {u"br", &Handler::StartBr},
    {u"fld", &Handler::StartFld},
    {u"r", &Handler::StartR},
    {u"spcPct", &Handler::StartSpcPct},
    {u"spcPts", &Handler::StartSpcPts},
    {u"buChar", &Handler::StartBuChar},
    {u"lnSpc", nullptr, &Handler::EndLnSpc},
    {u"spcAft", nullptr, &Handler::EndSpcAft},
    {u"spcBef", nullptr, &Handler::EndSpcBef},
    {u"drawing", nullptr, &Handler::EndDrawing},
};

const TextElement* FindTextElement(std::u16string_view localName) {
    const auto found = std::ranges::find(TEXT_ELEMENTS, localName, &TextElement::name);
    return found != std::end(TEXT_ELEMENTS) ? found : nullptr;
}

}  // namespace

DrawingFileHandler::DrawingFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                                       DrawingMLFilterContext& context)
    : OpenXMLSourceHandler(package, source, nullptr), DrawingMLHandler(context) {
    // Done in the body, when both bases have been built, since the relationships come from
    // OpenXMLSourceHandler.
    SetRelationships(OpenXMLSourceHandler::GetRelationships());
}

void DrawingFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                  Attributes& attributes) {
    // The prefix plays no part in the choice, so elements of different namespaces with the same
    // local name are treated alike.
    const TextElement* element = FindTextElement(localName);
    if (!element)
        StartElement(localName, attributes);
    else if (element->start)
        (this->*element->start)(prefix, localName, attributes);
}

void DrawingFileHandler::EndTag(std::u16string& prefix, std::u16string& localName) {
    // Must use the same table as StartTag, or DrawingMLHandler would see an end without its start,
    // or a start without its end.
    const TextElement* element = FindTextElement(localName);
    if (!element)
        EndElement(localName);
    else if (element->end)
        (this->*element->end)(prefix, localName);
}

void DrawingFileHandler::StartSpcPct(std::u16string&, std::u16string&, Attributes& attributes) {
    // Without attributes the value of the previous element stays in place.
    if (attributes.empty())
        return;
    // Takes the first attribute whatever its name is, and keeps the number in the unit of the
    // file: 90000 stays 90000.
    const double value = qro_base::atof_utf16(attributes.front()->value.c_str());
    spacingPercentage_ = qro_base::SaturateCast<unsigned int>(value);
}

// After the end of the shape tree its group is still the current shape.
void DrawingFileHandler::EndDrawing(std::u16string&, std::u16string&) {
    using qro_filter_import_openxml::PackageParts;
    // A drawing without any shape leaves no entry.
    if (GetCurrentShape()) {
        context_.diagramDrawings.emplace(PackageParts::GetTargetName(source_.GetPath()),
                                         GetCurrentShape()->GetShapeId());
    }
}

}  // namespace qro_drawing_filter
