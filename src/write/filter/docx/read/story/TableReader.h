/*
 * Turns table elements into nodes and gives these their grid, position and formats. Each handler
 * answers one start or end tag, and they rely on being called in the order of the file.
 */
#pragma once

#include <memory>

#include "write/filter/docx/read/formats/DocxFormatReader.h"
#include "write/filter/story/StoryTables.h"

namespace qro_write {
class FormatManager;
class TableGrid;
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

    // For callers that need the table parts now open; the reader keeps ownership.
    StoryTables& GetTables() { return tables_; }

private:
    StoryTables tables_;
    DocxFormatReader& properties_;
    // Owned by properties_, which must outlive this reader.
    DocxFormatReader::Formats& formats_;
    const DocxFilterContext& context_;
    const qro_write::FormatManager& formatManager_;

    // Null outside a grid element, which is how StartGridCol knows to ignore a column.
    std::unique_ptr<qro_write::TableGrid> grid_;  // while it is read
};

}  // namespace qro_write_filter
