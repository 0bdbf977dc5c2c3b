/*
 * Gives charts and embedded objects their file names and ties them to relationship numbers of one
 * part. The counters and the table of charts lie in the shared OpenXMLExportFiles, so names go on
 * from part to part, while relationship numbers belong to each manager.
 */
#include "openxml/OpenXMLExportRelsManager.h"

#include <algorithm>
#include <iterator>
#include <string_view>

namespace qro_filter_import_openxml {

namespace {

using ProgId = qro_common::OLE_PROG_ID;

// The member pointer selects the counter to raise, and through it the table for the target.
struct EmbeddedFile {
    ProgId::Enum kind;
    std::string_view name;  // its number follows
    std::string_view extension;
    int OpenXMLExportFiles::*lastNumber;
};

// Kinds with the same counter share one sequence: a workbook numbered 1 is followed by a document
// numbered 2.
constexpr auto PACKAGE = &OpenXMLExportFiles::lastPackage;
constexpr auto LEGACY = &OpenXMLExportFiles::lastLegacyDocument;

constexpr EmbeddedFile EMBEDDED_FILES[] = {
    {ProgId::EXCEL_SHEET_8, "Microsoft_Excel_97-2003_____", ".xls", LEGACY},
    {ProgId::EXCEL_SHEET_12, "Microsoft_Excel_____", ".xlsx", PACKAGE},
    {ProgId::EXCEL_SHEET_MACRO_ENABLED, "Microsoft_Excel____________", ".xlsm", PACKAGE},
    {ProgId::EXCEL_SHEET_BINARY_MACRO_ENABLED, "Microsoft_Excel__________", ".xlsb", PACKAGE},
    {ProgId::EXCEL_CHART_8, "Microsoft_Excel___", ".xls", LEGACY},
    {ProgId::POWERPOINT_SHOW_8, "Microsoft_PowerPoint_97-2003_______", ".ppt", LEGACY},
    {ProgId::POWERPOINT_SLIDE_MACRO_ENABLED, "Microsoft_PowerPoint____________", ".sldm", PACKAGE},
    {ProgId::POWERPOINT_SHOW_MACRO_ENABLED, "Microsoft_PowerPoint______________", ".pptm", PACKAGE},
    {ProgId::POWERPOINT_SLIDE_12, "Microsoft_PowerPoint_____", ".sldx", PACKAGE},
    {ProgId::POWERPOINT_SHOW_12, "MMicrosoft_PowerPoint_______", ".pptx", PACKAGE},
    {ProgId::WORD_DOCUMENT_8, "Microsoft_Word_97_-_2003___", ".doc", LEGACY},
    {ProgId::WORD_DOCUMENT_MACRO_ENABLED, "Microsoft_Word__________", ".docm", PACKAGE},
    {ProgId::WORD_DOCUMENT_12, "Microsoft_Word___", ".docx", PACKAGE},
};
// Stands in for any kind that has no row above.
constexpr EmbeddedFile OTHER_OBJECT = {ProgId::NONE, "oleObject", ".bin",
                                       &OpenXMLExportFiles::lastOleObject};

}  // namespace

int OpenXMLExportRelsManager::AddChart(int shapeId) {
    // The entry stays even when the chart can't be saved, so writeChart runs at most once for a
    // shape, whichever part asks.
    const auto [entry, isNew] = files_.charts.try_emplace(shapeId);
    OpenXMLExportFiles::Chart& chart = entry->second;
    if (isNew && files_.writeChart) {
        // A number is used up only on success. With lastChart at 2, a chart is tried as 3; if it
        // fails, the next new one is tried as 3 again.
        chart = {files_.lastChart + 1, files_.writeChart(shapeId, files_.lastChart + 1)};
        if (!chart.path.empty())
            ++files_.lastChart;
    }
    return chart.path.empty() ? 0 : Add(charts_, shapeId);
}

// TakeNumber has to come first, as the target is filed under lastNumber_. A number that already
// has a target in that table keeps it.
std::string OpenXMLExportRelsManager::AddOleRelation(ProgId::Enum kind) {
    const auto* row = std::ranges::find(EMBEDDED_FILES, kind, &EmbeddedFile::kind);
    const EmbeddedFile& file = row != std::end(EMBEDDED_FILES) ? *row : OTHER_OBJECT;

    std::string target = "embeddings/";
    // Raised before use, so the first Word document becomes "embeddings/Microsoft_Word___1.docx"
    // if no other package came before.
    target.append(file.name).append(std::to_string(++(files_.*file.lastNumber)));
    target.append(file.extension);
    (file.lastNumber == PACKAGE ? packages_ : oleObjects_).try_emplace(lastNumber_, target);
    return target;
}

}  // namespace qro_filter_import_openxml
