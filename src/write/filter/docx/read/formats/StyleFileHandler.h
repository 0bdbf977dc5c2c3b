#pragma once

#include <map>
#include <string>

#include "base/xml/XMLSourceHandler.h"
#include "write/filter/BuiltInStyleNames.h"
#include "write/filter/docx/read/KeepElement.h"
#include "write/filter/docx/read/formats/DocxFormatReader.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"
#include "write/model/styles/TableStyleOverride.h"
#include "write/model/styles/TableStyleOverrides.h"

namespace qro_write_filter {

// Reads the styles and the defaults below them.
class StyleFileHandler final : public qro_xml::XMLSourceHandler, public DocxFormatReader {
public:
    StyleFileHandler(qro_xml::XMLSource& source, qro_write::Document& document,
                     DocxFilterContext& context);

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  XMLAttributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    void Text(std::u16string&) override {}

protected:
    QRO_DOCX_START(UnsupportedTag);
    QRO_DOCX_START(TextEffect);
    QRO_DOCX_END(Styles);
    QRO_DOCX_START(LatentStyles);
    QRO_DOCX_START(DocDefaults);
    QRO_DOCX_END(DocDefaults);
    QRO_DOCX_START(RprDefault);
    QRO_DOCX_END(RprDefault);
    QRO_DOCX_START(RFonts) override;
    QRO_DOCX_START(PprDefault);
    QRO_DOCX_END(PprDefault);

    QRO_DOCX_START(Style);
    QRO_DOCX_END(Style);
    QRO_DOCX_START(Name);
    QRO_DOCX_START(Aliases);
    QRO_DOCX_START(Link);
    QRO_DOCX_START(BasedOn);
    QRO_DOCX_START(Next);
    QRO_DOCX_START(UIPriority);
    template <auto Set>
    void StartStyleFlag(std::u16string&, std::u16string&, XMLAttributes& attributes) {
        (style_.*Set)(GetOnOff(attributes));
    }
    // Of a style or of a row.
    QRO_DOCX_START(Hidden);
    QRO_DOCX_START(TableStylePr);
    QRO_DOCX_END(TableStylePr);

    QRO_DOCX_START(RPr);
    QRO_DOCX_END(RPr);
    QRO_DOCX_START(PPr);
    QRO_DOCX_END(PPr);
    QRO_DOCX_START(TblPr);
    QRO_DOCX_END(TblPr);
    QRO_DOCX_START(TrPr);
    QRO_DOCX_END(TrPr);
    QRO_DOCX_START(TcPr);
    QRO_DOCX_END(TcPr);
    QRO_DOCX_START(NumPr);
    QRO_DOCX_START(Ilvl);
    QRO_DOCX_START(NumId);

private:
    // References by "styleId" to styles that come later, empty for none.
    struct Deferred {
        std::u16string basedOn;
        std::u16string next;
    };

    // The index of the style; an id that isn't known yet gives -1 and is kept.
    int FindOrDefer(const XMLAttributes& attributes, std::u16string& deferred) const;
    // Where a finished format goes: into the style, or into the part of a table that is open in it.
    void StoreFormat(int index, void (qro_write::Style::*ofStyle)(int),
                     void (qro_write::TableStyleOverride::*ofPart)(int));

    DocxElementTable<StyleFileHandler> elements_;
    qro_write::StyleManager& styleManager_;

    ElementKeeper latentStyles_;
    bool inDocDefaults_ = false;
    // They stand in where the theme has no font; -1 for none.
    int defaultFontsIndex_ = -1;
    // Formats that the defaults leave for the next paragraph properties, -1 for none.
    int pendingRunFormatIndex_ = -1;
    int pendingParagraphFormatIndex_ = -1;

    qro_write::Style style_;
    // The list of the style being read.
    bool hasNumbering_ = false;
    int numId_ = -1;
    int listLevel_ = 0;
    // The conditional formats of a table style: the one being read, and all of the style.
    int conditionalType_ = -1;
    qro_write::TableStyleOverride conditionalFormat_;
    qro_write::TableStyleOverrides conditionalFormats_;

    BuiltInStyleNames builtInNames_;
    Deferred deferred_;
    std::map<int, Deferred> deferredStyles_;  // by style index, until the end of the part
};

}  // namespace qro_write_filter
