/*
 * Translates between the kinds of embedded objects, their program ids and file extensions. One
 * table, indexed by the kind, gives the id to write and the extension, and is searched in order to
 * get from an id to its kind. A second table maps extensions to kinds, because several extensions
 * can share a kind while the first table holds just one for each. The texts returned are literals,
 * so callers must not free them.
 */
#include "common/OleProgId.h"

#include <cstddef>
#include <iterator>
#include <string_view>

namespace qro_common {

namespace {

// An entry doesn't name its kind: its position is the kind, so inserting one in the middle shifts
// all that follow.
struct ProgIdEntry {
    const char* read;
    // Kept apart from the name that is read, since the two can differ: EQUATION is read as
    // "Equation.8" and written as "Equation.3".
    const char* written;
    const char* extension;
};

// In the order of the enumeration.
constexpr ProgIdEntry PROG_IDS[] = {
    {nullptr, "", nullptr},
    {"PBrush", "PBrush", "bin"},
    {"Paint.Picture", "Paint.Picture", "bin"},
    {"WordPad.Document.1", "WordPad.Document.1", "doc"},
    {"SoundRec", "SoundRec", "bin"},
    {"Package", "Package", "bin"},
    {"Wvl.Document.8", "Wvl.Document.8", "wvl"},
    {"Tabrix.Document.8", "Tabrix.Document.8", "tbrx"},
    {"Lumeth.Document.8", "Lumeth.Document.8", "lmth"},
    {"Equation.8", "Equation.3", "bin"},
    {"Excel.Sheet.8", "Excel.Sheet.8", "xls"},
    {"Excel.Sheet.12", "Excel.Sheet.12", "xlsx"},
    {"Excel.SheetMacroEnabled.12", "Excel.SheetMacroEnabled.12", "xlsx"},
    {"Excel.SheetBinaryMacroEnabled.12", "Excel.SheetBinaryMacroEnabled.12", "xlsb"},
    {"Excel.Chart.8", "Excel.Chart.8", "xls"},
    {"Excel.OpenDocumentSpreadsheet.12", "Excel.OpenDocumentSpreadsheet.12", "xlsx"},
    {"MSGraph.Chart.8", "MSGraph.Chart.8", "xls"},
    {"PowerPoint.Slide.8", "PowerPoint.Slide.8", "ppt"},
    {"PowerPoint.Show.8", "PowerPoint.Show.8", "ppt"},
    {"PowerPoint.SlideMacroEnabled.12", "PowerPoint.SlideMacroEnabled.12", "pptm"},
    {"PowerPoint.ShowMacroEnabled.12", "PowerPoint.ShowMacroEnabled.12", "pptm"},
    {"PowerPoint.Slide.12", "PowerPoint.Slide.12", "pptx"},
    {"PowerPoint.Show.12", "PowerPoint.Show.12", "pptx"},
    {"PowerPoint.OpenDocumentPresentation.12", "PowerPoint.OpenDocumentPresentation.12", "pptx"},
    {"Word.Document.8", "Word.Document.8", "doc"},
    {"Word.DocumentMacroEnabled.12", "Word.DocumentMacroEnabled.12", "docm"},
    {"Word.Document.12", "Word.Document.12", "docx"},
    {"Word.OpenDocumentText.12", "Word.OpenDocumentText.12", "docx"},
    {"Wvl.Document.9", "Wvl.Document.9", "wvl"},
    {"Tabrix.Document.9", "Tabrix.Document.9", "tbrx"},
    {"Lumeth.Document.9", "Lumeth.Document.9", "lmth"},
    {"Word.Template.12", "Word.Template.12", "dotx"},
};

struct ExtensionEntry {
    std::string_view extension;
    OLE_PROG_ID::Enum kind;
};

// Not the reverse of the extensions above: "rtf" gives WORD_DOCUMENT_8, for which getOleExt
// answers "doc".
constexpr ExtensionEntry EXTENSIONS[] = {
    {"doc", OLE_PROG_ID::WORD_DOCUMENT_8},
    {"dot", OLE_PROG_ID::WORD_DOCUMENT_8},
    {"rtf", OLE_PROG_ID::WORD_DOCUMENT_8},
    {"docx", OLE_PROG_ID::WORD_DOCUMENT_12},
    {"vrdt", OLE_PROG_ID::WORD_DOCUMENT_12},
    {"ppt", OLE_PROG_ID::POWERPOINT_SHOW_8},
    {"pptx", OLE_PROG_ID::POWERPOINT_SHOW_12},
    {"potx", OLE_PROG_ID::POWERPOINT_SHOW_12},
    {"xls", OLE_PROG_ID::EXCEL_SHEET_8},
    {"xlt", OLE_PROG_ID::EXCEL_SHEET_8},
    {"xlsx", OLE_PROG_ID::EXCEL_SHEET_12},
    {"xltx", OLE_PROG_ID::EXCEL_SHEET_12},
    {"xlsm", OLE_PROG_ID::EXCEL_SHEET_MACRO_ENABLED},
    {"xltm", OLE_PROG_ID::EXCEL_SHEET_MACRO_ENABLED},
    {"csv", OLE_PROG_ID::EXCEL_SHEET_MACRO_ENABLED},
    {"bmp", OLE_PROG_ID::PBRUSH},
    {"wvl", OLE_PROG_ID::WVL_DOCUMENT_8},
    {"wvt", OLE_PROG_ID::WVL_DOCUMENT_8},
    {"tbrx", OLE_PROG_ID::TABRIX_DOCUMENT_8},
    {"lmth", OLE_PROG_ID::LUMETH_DOCUMENT_8},
    {"dotx", OLE_PROG_ID::WORD_TEMPLATE_12},
};

// Kinds outside the table, such as -1 or 32, get the entry of NONE, so its empty name and null
// extension also answer for them.
const ProgIdEntry& FindEntry(OLE_PROG_ID::Enum kind) {
    const bool known = kind >= 0 && static_cast<size_t>(kind) < std::size(PROG_IDS);
    return PROG_IDS[known ? kind : OLE_PROG_ID::NONE];
}

}  // namespace

OLE_PROG_ID::Enum getOleProgId(const char* progId) {
    if (!progId)
        return OLE_PROG_ID::NONE;
    // Starts at 1 because the entry of NONE has a null name, and comparing a view with null would
    // read through it.
    for (size_t kind = 1; kind < std::size(PROG_IDS); ++kind) {
        if (std::string_view(progId) == PROG_IDS[kind].read)
            return static_cast<OLE_PROG_ID::Enum>(kind);
    }
    return OLE_PROG_ID::NONE;
}

const char* getOleProgIdString(OLE_PROG_ID::Enum kind) {
    return FindEntry(kind).written;
}

// Null comes out for kinds outside the table as well, so callers must check before using the
// result as text.
const char* getOleExt(OLE_PROG_ID::Enum kind) {
    return FindEntry(kind).extension;
}

OLE_PROG_ID::Enum getOleProgIdFromExt(const char* extension) {
    if (!extension)
        return OLE_PROG_ID::NONE;
    for (const ExtensionEntry& entry : EXTENSIONS) {
        if (entry.extension == extension)
            return entry.kind;
    }
    // An empty extension ends here too, as it isn't null and matches no entry.
    return OLE_PROG_ID::PACKAGE;
}

}  // namespace qro_common
