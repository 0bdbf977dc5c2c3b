#pragma once

#include <map>
#include <memory>
#include <vector>

#include "write/filter/docx/read/formats/DocxFormatReader.h"
#include "write/filter/story/ContentFrames.h"

namespace qro_write {
class FormatManager;
class TableGrid;
class TableNode;
}  // namespace qro_write

namespace qro_write_filter {

class DocxFilterContext;
class StoryText;

// Reads tables. The properties that styles have too are the format reader's.
class TableReader {
public:
    TableReader(StoryText& text, DocxFormatReader& properties, const qro_write::Document& document,
                const DocxFilterContext& context);
    ~TableReader();

    QRO_DOCX_START(Tbl);
    QRO_DOCX_END(Tbl);
    QRO_DOCX_START(Tr);
    QRO_DOCX_END(Tr);
    QRO_DOCX_START(Tc);
    QRO_DOCX_END(Tc);
    QRO_DOCX_START(TblGrid);
    QRO_DOCX_END(TblGrid);
    QRO_DOCX_START(GridCol);
    QRO_DOCX_START(TblPr);
    QRO_DOCX_END(TblPr);
    QRO_DOCX_START(TblPrEx);
    QRO_DOCX_END(TblPrEx);
    QRO_DOCX_START(TrPr);
    QRO_DOCX_END(TrPr);
    QRO_DOCX_START(TcPr);
    QRO_DOCX_END(TcPr);
    QRO_DOCX_START(TblLook);
    QRO_DOCX_START(TblPpr);
    QRO_DOCX_START(CnfStyle);
    QRO_DOCX_START(Hidden);
    QRO_DOCX_START(HideMark);

    // Whether the text of a table is read that is none in the document.
    bool IsFlattening() const { return flattenedTables_ > 0; }

    // Gives the tables of a story that is complete the columns that had to wait for its pages.
    void UpdateInvalidTableGrid(const qro_write::Story& story);

private:
    // The innermost container, when it is a part of a table of this kind; else null.
    qro_text::CompositeNode* GetPart(ContentFrames::KIND kind) const;
    // Ends a part of a table and puts it into the one around it. Null when none ends.
    qro_text::CompositeNode* ClosePart(ContentFrames::KIND kind, int spare);
    void CorrectTableGridInfo(qro_write::TableNode& table);

    StoryText& text_;
    DocxFormatReader& properties_;
    DocxFormatReader::Formats& formats_;
    const DocxFilterContext& context_;
    const qro_write::FormatManager& formatManager_;

    std::unique_ptr<qro_write::TableGrid> grid_;  // while it is read
    // Open tables that can't stand where they do, or lie deeper than a document may nest them:
    // their text goes into what is around them.
    int flattenedTables_ = 0;
    // By story id: tables whose columns can only be told when the page is known.
    std::map<int, std::vector<qro_write::TableNode*>> invalidTables_;
};

}  // namespace qro_write_filter
