#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>

#include "openxml/OpenXMLSourceHandler.h"
#include "text/formats/NumberingFormat.h"
#include "write/filter/docx/read/formats/DocxFormatReader.h"
#include "write/filter/story/ShapeAnchor.h"
#include "write/model/styles/NumberingDef.h"
#include "write/model/styles/NumberingIns.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

// Reads the list definitions and the lists.
class NumberingFileHandler final : public qro_filter_import_openxml::OpenXMLSourceHandler,
                                   public DocxFormatReader {
public:
    NumberingFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                         qro_filter_import_openxml::RelationshipMap* relationships,
                         qro_write::Document& document, DocxFilterContext& context);

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  XMLAttributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    void Text(std::u16string&) override {}

protected:
    QRO_DOCX_START(UnsupportedTag);
    // The effects of text, and pictures that serve as bullets.
    QRO_DOCX_START(DrawingML);
    QRO_DOCX_END(DrawingML);

    QRO_DOCX_START(NumPicBullet);
    QRO_DOCX_END(NumPicBullet);
    QRO_DOCX_START(Extent);
    QRO_DOCX_START(Picture);
    QRO_DOCX_END(Picture);

    // List definitions.
    QRO_DOCX_START(AbstractNum);
    QRO_DOCX_END(AbstractNum);
    QRO_DOCX_START(MultiLevelType);
    QRO_DOCX_START(Tmpl);
    QRO_DOCX_START(Name);
    QRO_DOCX_START(Nsid);
    QRO_DOCX_START(NumStyleLink);
    QRO_DOCX_START(StyleLink);

    // Levels.
    QRO_DOCX_START(Lvl);
    QRO_DOCX_END(Lvl);
    QRO_DOCX_START(IsLgl);
    QRO_DOCX_START(Legacy);
    QRO_DOCX_START(LvlJc);
    QRO_DOCX_START(LvlPicBulletId);
    QRO_DOCX_START(LvlRestart);
    QRO_DOCX_START(LvlText);
    QRO_DOCX_START(NumFmt);
    QRO_DOCX_START(Start);
    QRO_DOCX_START(Suff);
    // The paragraph style that the level belongs to.
    QRO_DOCX_START(PStyle);
    QRO_DOCX_START(PPr);
    QRO_DOCX_END(PPr);
    QRO_DOCX_START(RPr);
    QRO_DOCX_END(RPr);

    // Lists.
    QRO_DOCX_START(Num);
    QRO_DOCX_END(Num);
    QRO_DOCX_START(AbstractNumId);
    QRO_DOCX_START(LvlOverride);
    QRO_DOCX_END(LvlOverride);
    QRO_DOCX_START(StartOverride);

private:
    int RegisterDefinition();

    DocxElementTable<NumberingFileHandler> elements_;
    qro_write::NumberingManager& numberingManager_;

    // Null outside a picture bullet.
    std::unique_ptr<ShapeAnchor> pictureAnchor_;
    unsigned int pictureId_ = 0;

    int level_ = 0;
    // "abstractNumId" in a definition, "numId" in a list.
    int listId_ = 0;
    std::map<int, int> definitions_;  // from "abstractNumId" to the index of the definition
    std::set<int> definitionIndices_;
    uint32_t lastIdentifier_ = 0;  // of those that had to be given one
    qro_text::NumberingFormat levelFormat_;
    qro_write::NumberingDef definition_;
    qro_write::NumberingIns instance_{-1, -1};
};

}  // namespace qro_write_filter
