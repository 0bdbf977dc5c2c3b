#include "write/filter/docx/write/styles/NumberingFileExporter.h"

#include <algorithm>
#include <map>
#include <string>

#include "base/xml/XMLWriter.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/model/Shape.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/write/DocxExportConstants.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/WriteRelationManager.h"
#include "write/filter/docx/write/formats/FormatFileExporter.h"
#include "write/filter/docx/write/styles/StyleIds.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

using qro_text::NumberingFormat;
using qro_write::NumberingDef;
using qro_write::NumberingIns;
using qro_xml::XMLElement;
using qro_xml::XMLHex;
using value_names::GetWord;

NumberingFileExporter::NumberingFileExporter(const qro_write::Document& document,
                                             const DocxExportContext& context,
                                             const StyleIds& styleIds, FormatFileExporter& formats,
                                             qro_xml::XMLWriter& xml)
    : numbering_(document.GetNumberingManager()),
      drawings_(document.GetDrawingGroupContainer()),
      context_(context),
      styleIds_(styleIds),
      formats_(formats),
      xml_(xml) {}

void NumberingFileExporter::InitNamespace() {
    xml_.Namespace(DocxExportConstants::NS_MarkupCompatibility);
    xml_.Namespace(DocxExportConstants::NS_WordprocessingML2010);
    xml_.Attribute("mc:Ignorable", "w14");
    xml_.Namespace(DocxExportConstants::NS_Office);
    xml_.Namespace(DocxExportConstants::NS_Relationships);
    xml_.Namespace(DocxExportConstants::NS_Vml);
    xml_.Namespace(DocxExportConstants::NS_WordprocessingML2006);
}

void NumberingFileExporter::StartDocument() {
    xml_.StartDocument();
    xml_.Start("w:numbering");
    InitNamespace();
}

void NumberingFileExporter::ExportPart() {
    StartDocument();
    for (const auto& [id, shapeId] : numbering_.GetPictureBullets()) {
        if (const qro_drawing::Shape* picture = FindPicture(static_cast<int>(id)))
            ExportPictureBullet(id, *picture);
    }
    const std::map<int, int>& listIds = context_.GetNumberingIds();
    std::map<int, int> definitionIds;
    for (const int index : numbering_.GetKeptDefinitions())
        definitionIds[index] = 0;
    for (const auto& [index, id] : listIds)
        definitionIds[numbering_.GetNumberingInstances().Get(index)->GetDefinitionIndex()] = 0;
    int lastId = 0;
    for (auto& [index, id] : definitionIds) {
        id = lastId++;
        // A list without a definition has no numbers, but a place in the part.
        const NumberingDef* definition = Find(numbering_.GetNumberingDefs(), index);
        ExportNumberingDef(definition ? *definition : NumberingDef(), id);
    }
    for (const auto& [index, id] : listIds) {
        const NumberingIns& list = *numbering_.GetNumberingInstances().Get(index);
        ExportNumberingIns(list, id, definitionIds[list.GetDefinitionIndex()]);
    }
    EndDocument();
}

void NumberingFileExporter::EndDocument() {
    xml_.EndDocument();
}

const qro_drawing::Shape* NumberingFileExporter::FindPicture(int bullet) const {
    const auto& bullets = numbering_.GetPictureBullets();
    const auto found = bullets.find(static_cast<unsigned int>(bullet));
    const qro_drawing::Shape* shape =
        found != bullets.end() ? drawings_.FindShape(found->second) : nullptr;
    return shape && shape->HasImageFormatIndex() ? shape : nullptr;
}

void NumberingFileExporter::ExportPictureBullet(unsigned int id,
                                                const qro_drawing::Shape& picture) {
    using qro_drawing_filter::FormatPoints;
    const int image = context_.relations->AddImage(picture.GetImageFormatIndex());
    const XMLElement element(xml_, "w:numPicBullet", "w:numPicBulletId", id);
    const XMLElement pict(xml_, "w:pict");
    const XMLElement shape(xml_, "v:shape", "id", "_x0000_i" + std::to_string(id), "o:spt",
                           static_cast<int>(qro_drawing::ShapeValue::PICTURE_FRAME), "style",
                           "width:" + FormatPoints(picture.GetBounds().width) +
                               ";height:" + FormatPoints(picture.GetBounds().height),
                           "o:bullet", "t");
    xml_.Empty("v:imagedata", "r:id", "rId" + std::to_string(image));
}

void NumberingFileExporter::ExportNumberingDef(const NumberingDef& definition, int id) {
    const auto write = [this](std::string_view name, std::u16string_view value) {
        if (!value.empty())
            xml_.Empty(name, "w:val", value);
    };
    const XMLElement element(xml_, "w:abstractNum", "w:abstractNumId", id);
    if (definition.GetIdentifier() != 0)
        xml_.Empty("w:nsid", "w:val", XMLHex{definition.GetIdentifier(), 8});
    write("w:multiLevelType",
          GetWord(value_names::MULTI_LEVEL_TYPE, definition.GetMultiLevelType()));
    if (definition.GetTemplateCode() != 0)
        xml_.Empty("w:tmpl", "w:val", XMLHex{definition.GetTemplateCode(), 8});
    write("w:name", definition.GetName());
    write("w:styleLink", styleIds_.Get(definition.GetStyleLink()));
    write("w:numStyleLink", styleIds_.Get(definition.GetNumberingStyleLink()));
    for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
        if (const auto* format = Find(numbering_.GetNumberingFormats(), definition.GetLevel(level)))
            ExportNumberingLevel(*format, level, definition.GetMultiLevelType());
    }
}

void NumberingFileExporter::ExportNumberingLevel(const NumberingFormat& format, int level,
                                                 int listType) {
    const XMLElement element(xml_, "w:lvl", "w:ilvl", level);
    if (listType != NumberingDef::MULTILEVEL && format.GetTemplateCode() != 0)
        xml_.Attribute("w:tplc", XMLHex{format.GetTemplateCode(), 8});
    if (format.GetTentative())
        xml_.Attribute("w:tentative", true);
    if (format.GetStart() > 0)
        xml_.Empty("w:start", "w:val", format.GetStart());
    ExportNumberFormat(format);
    if (format.GetRestartLimit() >= 0 && format.GetRestartLimit() != level)
        xml_.Empty("w:lvlRestart", "w:val", format.GetRestartLimit());
    if (const std::u16string& style = styleIds_.Get(format.GetStyleIndex()); !style.empty())
        xml_.Empty("w:pStyle", "w:val", style);
    if (format.GetLegal())
        xml_.Empty("w:isLgl");
    if (format.GetSuffix() != NumberingFormat::SUFFIX_TAB)
        xml_.Empty("w:suff", "w:val", GetWord(value_names::LEVEL_SUFFIX, format.GetSuffix()));
    if (!format.GetLevelText().empty())
        xml_.Empty("w:lvlText", "w:val", format.GetLevelText());
    if (FindPicture(format.GetPictureBulletId()))
        xml_.Empty("w:lvlPicBulletId", "w:val", format.GetPictureBulletId());
    const NumberingFormat::Legacy& legacy = format.GetLegacy();
    if (legacy.GetLegacy() || legacy.GetLegacySpace() > 0 || legacy.GetLegacyIndent() > 0) {
        xml_.Empty("w:legacy", "w:legacy", legacy.GetLegacy(), "w:legacySpace",
                   std::max<int>(legacy.GetLegacySpace(), 0), "w:legacyIndent",
                   legacy.GetLegacyIndent());
    }
    xml_.Empty("w:lvlJc", "w:val", FormatFileExporter::GetJustification(format.GetJustification()));
    formats_.ExportParagraphFormat(format.GetParagraphFormatIndex());
    formats_.ExportRunFormat(format.GetRunFormatIndex());
}

void NumberingFileExporter::ExportNumberFormat(const NumberingFormat& format) {
    const std::u16string_view word = GetWord(value_names::NUM_FORMAT, format.GetNumberFormat());
    if (format.GetNumberPattern().empty()) {
        if (format.GetNumberFormat() != NumberingFormat::FORMAT_DECIMAL && !word.empty())
            xml_.Empty("w:numFmt", "w:val", word);
        return;
    }
    const XMLElement alternates(xml_, "mc:AlternateContent");
    {
        const XMLElement choice(xml_, "mc:Choice", "Requires", "w14");
        xml_.Empty("w:numFmt", "w:val", "custom", "w:format", format.GetNumberPattern());
    }
    const XMLElement fallback(xml_, "mc:Fallback");
    xml_.Empty("w:numFmt", "w:val", word);
}

void NumberingFileExporter::ExportNumberingIns(const NumberingIns& list, int id, int definitionId) {
    const NumberingDef* definition = Find(numbering_.GetNumberingDefs(), list.GetDefinitionIndex());
    const XMLElement element(xml_, "w:num", "w:numId", id);
    xml_.Empty("w:abstractNumId", "w:val", definitionId);
    for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
        const auto* format = Find(numbering_.GetNumberingFormats(), list.GetLevelOverride(level));
        const std::optional<int> start = list.GetStartOverride(level);
        if (!format && !start)
            continue;
        const XMLElement override(xml_, "w:lvlOverride", "w:ilvl", level);
        if (start)
            xml_.Empty("w:startOverride", "w:val", *start);
        if (format)
            ExportNumberingLevel(*format, level, definition ? definition->GetMultiLevelType() : 0);
    }
}

}  // namespace qro_write_filter
