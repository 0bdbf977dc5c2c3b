#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "math/model/MathRunFormat.h"
#include "text/formats/Border.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "write/filter/docx/read/DocxElementTable.h"
#include "write/model/KeptElement.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/Margins.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/Tabs.h"

namespace qro_write {
class Document;
class FormatManager;
}  // namespace qro_write
namespace qro_xml {
class XMLHandler;
}

namespace qro_write_filter {

class DocxFilterContext;

// Reads the properties of runs, paragraphs, tables, rows and cells for the readers of styles, lists
// and stories. They differ in a few elements only.
class DocxFormatReader {
public:
    enum READER : int { STYLES, LISTS, STORIES };

    // The element that is open and decides what shared properties belong to.
    enum SCOPE : int {
        NO_SCOPE = 0,
        RUN_SCOPE = 1,
        PARAGRAPH_SCOPE = 2,
        TABLE_SCOPE = 3,
        TABLE_EXCEPTION_SCOPE = 4,
        CONDITIONAL_SCOPE = 5,      // "tblStylePr"
        LIST_DEFINITION_SCOPE = 6,  // "abstractNum"
        ROW_SCOPE = 7,
        CELL_SCOPE = 8,
        SECTION_SCOPE = 9,
        STYLE_SCOPE = 10,
        LEVEL_OVERRIDE_SCOPE = 11,  // "lvlOverride"
        LEVEL_SCOPE = 12,           // "lvl"
        LIST_SCOPE = 13,            // "num"
    };

    // What "top", "left", "bottom" and "right" stand for.
    enum SIDE_MODE : int { NO_SIDES = 0, BORDER_SIDES = 1, MARGIN_SIDES = 2 };

    // The formats being read. The end of their element puts them into a pool.
    struct Formats {
        qro_text::RunFormat run;
        qro_math::MathRunFormat mathRun;
        qro_text::ParagraphFormat paragraph;
        qro_write::TableFormat table;
        qro_write::RowFormat row;
        qro_write::CellFormat cell;
    };

    using Element = DocxElementTable<DocxFormatReader>::Element;

    // The rows that a reader adds to its table with DocxElementTable::Add.
    static std::span<const Element> GetRunElements();
    static std::span<const Element> GetParagraphElements();
    static std::span<const Element> GetBorderElements();  // "bdr", "pBdr" and "shd"
    static std::span<const Element> GetSideElements();    // the sides of borders and margins
    static std::span<const Element>
    GetTableElements();  // tables, rows and cells, their borders too

    DocxFormatReader(const DocxFormatReader&) = delete;
    DocxFormatReader& operator=(const DocxFormatReader&) = delete;

    SCOPE GetScope() const { return scopes_.empty() ? NO_SCOPE : scopes_.back(); }
    void PushScope(SCOPE scope) { scopes_.push_back(scope); }
    // Does nothing and answers false unless this scope is the innermost one: an end tag without its
    // start has no effect.
    bool PopScope(SCOPE scope);
    Formats& GetOpenFormats() { return formats_; }

protected:
    // The handler is the reader itself: it knows the attributes.
    DocxFormatReader(READER reader, qro_xml::XMLHandler& handler, qro_write::Document& document,
                     DocxFilterContext& context);
    virtual ~DocxFormatReader();

    // Registers attribute names with the handler, by the numbers of DocxConstants. Those that
    // properties have are registered from the start.
    void RegisterAttributes(std::span<const int> ids);
    // The number of the attribute, 0 when the handler doesn't know it.
    int GetAttributeId(const qro_xml::XMLAttribute& attribute) const;

    // The style that the element names. One that isn't there leaves the text as it is without.
    std::optional<int> FindStyle(const XMLAttributes& attributes) const;

    // The index of the font, which the document keeps with its name.
    int RegisterFont(const std::u16string& name);

    // The index of the open run format's fonts, but with those that the element names beside fonts
    // of the theme.
    int RegisterNamedFonts(const XMLAttributes& attributes);

    // Flags of runs and paragraphs: on without attributes, else as the value says.
    template <auto Set>
    void StartRunFlag(std::u16string&, std::u16string&, XMLAttributes& attributes) {
        std::invoke(Set, formats_.run, GetOnOff(attributes));
    }
    template <auto Set>
    void StartParagraphFlag(std::u16string&, std::u16string&, XMLAttributes& attributes) {
        std::invoke(Set, formats_.paragraph, GetOnOff(attributes));
    }

    // Runs.
    QRO_DOCX_START(Cs);
    QRO_DOCX_START(SnapToGrid);
    QRO_DOCX_START(Sz);
    QRO_DOCX_START(SzCs);
    QRO_DOCX_START(Kern);
    QRO_DOCX_START(Position);
    QRO_DOCX_START(W);
    QRO_DOCX_START(Spacing);
    QRO_DOCX_START(Color);
    QRO_DOCX_START(Highlight);
    QRO_DOCX_START(Effect);
    QRO_DOCX_START(Em);
    QRO_DOCX_START(VertAlign);
    QRO_DOCX_START(U);
    virtual QRO_DOCX_START(RFonts);
    QRO_DOCX_START(Lang);
    QRO_DOCX_START(FitText);
    QRO_DOCX_START(EastAsianLayout);
    QRO_DOCX_START(RStyle);
    // What text has from other vocabularies in its properties: a font and a colour from DrawingML,
    // and how the font shapes letters and digits. False for an element that is about something
    // else, with all that is in it.
    bool ReadTextEffect(const std::u16string& name, const XMLAttributes& attributes);
    // Readers call these at the start and end of every element, for the effects that other programs
    // draw: they are kept with all that is in them. `isRead` is false for what is passed over.
    void KeepTextEffect(bool isRead, const std::u16string& prefix, const std::u16string& localName,
                        const XMLAttributes& attributes);
    void EndTextEffect();

    // Paragraphs.
    virtual QRO_DOCX_START(Bidi);
    QRO_DOCX_START(Jc);
    QRO_DOCX_START(TextAlignment);
    virtual QRO_DOCX_START(TextDirection);
    QRO_DOCX_START(OutlineLvl);
    QRO_DOCX_START(Ind);
    QRO_DOCX_START(Tabs);
    QRO_DOCX_END(Tabs);
    QRO_DOCX_START(Tab);
    QRO_DOCX_START(FramePr);
    QRO_DOCX_START(PStyle);

    // Borders and shading.
    QRO_DOCX_START(Bdr);
    QRO_DOCX_START(Shd);
    QRO_DOCX_START(PBdr);
    QRO_DOCX_END(PBdr);
    QRO_DOCX_START(Top);
    QRO_DOCX_START(Left);
    QRO_DOCX_START(Bottom);
    QRO_DOCX_START(Right);
    QRO_DOCX_START(Between);
    QRO_DOCX_START(Bar);
    QRO_DOCX_START(InsideH);
    QRO_DOCX_START(InsideV);
    QRO_DOCX_START(Tl2br);
    QRO_DOCX_START(Tr2bl);
    // Reads a line into the pool and answers its index.
    int CreateBorderLine(const XMLAttributes& attributes);
    // The same, into a side of the border being read.
    void CreateBorder(qro_text::BORDER_TYPE::Enum side, const XMLAttributes& attributes);

    // Tables, rows and cells.
    QRO_DOCX_START(BidiVisual);
    QRO_DOCX_START(TblCaption);
    QRO_DOCX_START(TblDescription);
    QRO_DOCX_START(TblBorders);
    QRO_DOCX_END(TblBorders);
    QRO_DOCX_START(TblCellMar);
    QRO_DOCX_END(TblCellMar);
    QRO_DOCX_START(TblCellSpacing);
    QRO_DOCX_START(TblInd);
    QRO_DOCX_START(TblLayout);
    QRO_DOCX_START(TblOverlap);
    QRO_DOCX_START(TblStyle);
    QRO_DOCX_START(TblStyleColBandSize);
    QRO_DOCX_START(TblStyleRowBandSize);
    QRO_DOCX_START(TblW);
    QRO_DOCX_START(CantSplit);
    QRO_DOCX_START(GridAfter);
    QRO_DOCX_START(GridBefore);
    QRO_DOCX_START(TblHeader);
    QRO_DOCX_START(TrHeight);
    QRO_DOCX_START(WAfter);
    QRO_DOCX_START(WBefore);
    QRO_DOCX_START(GridSpan);
    QRO_DOCX_START(HMerge);
    QRO_DOCX_START(VMerge);
    QRO_DOCX_START(NoWrap);
    QRO_DOCX_START(TcFitText);
    QRO_DOCX_START(TcBorders);
    QRO_DOCX_END(TcBorders);
    QRO_DOCX_START(TcMar);
    QRO_DOCX_END(TcMar);
    QRO_DOCX_START(TcW);
    virtual QRO_DOCX_START(VAlign);
    qro_write::TableWidth ReadTableWidth(const XMLAttributes& attributes) const;
    // The width of a side of cell margins.
    float GetMargin(const XMLAttributes& attributes) const;

    const READER reader_;
    qro_xml::XMLHandler& handler_;
    qro_write::Document& document_;
    DocxFilterContext& context_;
    qro_write::FormatManager& formatManager_;

    Formats formats_;
    // What the elements inside a border, margin or tabs element fill.
    SIDE_MODE sideMode_ = NO_SIDES;
    qro_text::Border border_;
    qro_write::Margins margins_;
    qro_write::Tabs tabs_;

private:
    std::vector<SCOPE> scopes_;
    // The effect being read, and how many elements of it are open.
    qro_write::KeptElements effect_;
    int openEffects_ = 0;
};

}  // namespace qro_write_filter
