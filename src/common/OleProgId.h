#pragma once

namespace qro_common {

// The kinds of embedded objects.
struct OLE_PROG_ID {
    enum Enum : int {
        NONE = 0,
        PBRUSH = 1,
        PAINT_PICTURE = 2,
        WORDPAD_DOCUMENT = 3,
        SOUND_REC = 4,
        PACKAGE = 5,
        WVL_DOCUMENT_8 = 6,
        TABRIX_DOCUMENT_8 = 7,
        LUMETH_DOCUMENT_8 = 8,
        EQUATION = 9,
        EXCEL_SHEET_8 = 10,
        EXCEL_SHEET_12 = 11,
        EXCEL_SHEET_MACRO_ENABLED = 12,
        EXCEL_SHEET_BINARY_MACRO_ENABLED = 13,
        EXCEL_CHART_8 = 14,
        EXCEL_OPEN_DOCUMENT_SPREADSHEET = 15,
        MSGRAPH_CHART_8 = 16,
        POWERPOINT_SLIDE_8 = 17,
        POWERPOINT_SHOW_8 = 18,
        POWERPOINT_SLIDE_MACRO_ENABLED = 19,
        POWERPOINT_SHOW_MACRO_ENABLED = 20,
        POWERPOINT_SLIDE_12 = 21,
        POWERPOINT_SHOW_12 = 22,
        POWERPOINT_OPEN_DOCUMENT_PRESENTATION = 23,
        WORD_DOCUMENT_8 = 24,
        WORD_DOCUMENT_MACRO_ENABLED = 25,
        WORD_DOCUMENT_12 = 26,
        WORD_OPEN_DOCUMENT_TEXT = 27,
        WVL_DOCUMENT_9 = 28,
        TABRIX_DOCUMENT_9 = 29,
        LUMETH_DOCUMENT_9 = 30,
        WORD_TEMPLATE_12 = 31,
    };
};

// NONE for a null or unknown name. Case counts.
OLE_PROG_ID::Enum getOleProgId(const char* progId);
// The name to write into a file; empty for NONE and unknown kinds, never null.
const char* getOleProgIdString(OLE_PROG_ID::Enum kind);
// The extension of a file that holds the object, without the dot; null for NONE.
const char* getOleExt(OLE_PROG_ID::Enum kind);
// NONE for null, PACKAGE for every unknown extension. Case counts.
OLE_PROG_ID::Enum getOleProgIdFromExt(const char* extension);

}  // namespace qro_common
