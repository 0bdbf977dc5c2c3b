/*
 * Ties each kind of package file to the relationship type and the content type that a DOCX package
 * declares for it. The kinds are plain enum codes, the strings stand in one constexpr table, and
 * the lookup joins the two by using the code as an index. Nothing is searched, so the order of the
 * codes and that of the rows are one rule, which static assertions check at compile time. A new
 * kind therefore needs an entry in both, at the same place.
 */
#pragma once

#include <algorithm>
#include <iterator>
#include <string_view>

namespace qro_write_filter {

// What a file of a DOCX package is for.
struct DocxPartType {
    // The numeric value is the row number in DOCX_PART_TYPES, counted from 0, so a code can't be
    // moved or given a value of its own without its row following. THEME, for example, is 6 and
    // has the seventh row.
    enum Code : int {
        DOCUMENT,
        STYLES,
        SETTINGS,
        FONT_TABLE,
        WEB_SETTINGS,
        NUMBERING,
        THEME,
        HEADER,
        FOOTER,
        FOOTNOTES,
        ENDNOTES,
        COMMENTS,
        COMMENT_THREADS,
        CHART,
        CORE_PROPERTIES,
        APPLICATION_PROPERTIES,
        CUSTOM_PROPERTIES,
        CUSTOM_XML,
        CUSTOM_XML_PROPERTIES,
        IMAGE,
        HYPERLINK,
        PACKAGE,
        OLE_OBJECT,
        FONT,
        TEMPLATE,
        SUB_DOCUMENT,
        INSERTED_FILE,
        BUILDING_BLOCKS,
        // Stays last, so that its value is the number of kinds before it, 28 here, which the size
        // of the table is checked against. It has no row and must not be looked up.
        COUNT
    };

    // Repeats the position of the row. The lookup doesn't read it; it is there for the order check
    // below the table.
    Code code;
    // The type behind "http://schemas.openxmlformats.org/", or all of it.
    std::string_view relationship;
    // The table fills this and the relationship from string literals, so views taken from its rows
    // stay valid for the whole run.
    std::string_view contentType;  // empty where the extension of the name says it

    // The code must be below COUNT. The result refers to the constant table, so the caller doesn't
    // own it.
    static const DocxPartType& Get(Code code);
};

// clang-format off
inline constexpr DocxPartType DOCX_PART_TYPES[] = {
    {DocxPartType::DOCUMENT, "officeDocument/2006/relationships/officeDocument",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"},
    {DocxPartType::STYLES, "officeDocument/2006/relationships/styles",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.styles+xml"},
    {DocxPartType::SETTINGS, "officeDocument/2006/relationships/settings",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.settings+xml"},
    {DocxPartType::FONT_TABLE, "officeDocument/2006/relationships/fontTable",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.fontTable+xml"},
    {DocxPartType::WEB_SETTINGS, "officeDocument/2006/relationships/webSettings",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.webSettings+xml"},
    {DocxPartType::NUMBERING, "officeDocument/2006/relationships/numbering",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.numbering+xml"},
    {DocxPartType::THEME, "officeDocument/2006/relationships/theme",
     "application/vnd.openxmlformats-officedocument.theme+xml"},
    {DocxPartType::HEADER, "officeDocument/2006/relationships/header",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.header+xml"},
    {DocxPartType::FOOTER, "officeDocument/2006/relationships/footer",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.footer+xml"},
    {DocxPartType::FOOTNOTES, "officeDocument/2006/relationships/footnotes",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.footnotes+xml"},
    {DocxPartType::ENDNOTES, "officeDocument/2006/relationships/endnotes",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.endnotes+xml"},
    {DocxPartType::COMMENTS, "officeDocument/2006/relationships/comments",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.comments+xml"},
    {DocxPartType::COMMENT_THREADS,
     "http://schemas.microsoft.com/office/2011/relationships/commentsExtended",
     "application/vnd.openxmlformats-officedocument.wordprocessingml.commentsExtended+xml"},
    {DocxPartType::CHART, "officeDocument/2006/relationships/chart",
     "application/vnd.openxmlformats-officedocument.drawingml.chart+xml"},
    {DocxPartType::CORE_PROPERTIES, "package/2006/relationships/metadata/core-properties",
     "application/vnd.openxmlformats-package.core-properties+xml"},
    {DocxPartType::APPLICATION_PROPERTIES, "officeDocument/2006/relationships/extended-properties",
     "application/vnd.openxmlformats-officedocument.extended-properties+xml"},
    {DocxPartType::CUSTOM_PROPERTIES, "officeDocument/2006/relationships/custom-properties",
     "application/vnd.openxmlformats-officedocument.custom-properties+xml"},
    {DocxPartType::CUSTOM_XML, "officeDocument/2006/relationships/customXml", ""},
    {DocxPartType::CUSTOM_XML_PROPERTIES, "officeDocument/2006/relationships/customXmlProps",
     "application/vnd.openxmlformats-officedocument.customXmlProperties+xml"},
    {DocxPartType::IMAGE, "officeDocument/2006/relationships/image", ""},
    {DocxPartType::HYPERLINK, "officeDocument/2006/relationships/hyperlink", ""},
    {DocxPartType::PACKAGE, "officeDocument/2006/relationships/package", ""},
    {DocxPartType::OLE_OBJECT, "officeDocument/2006/relationships/oleObject", ""},
    {DocxPartType::FONT, "officeDocument/2006/relationships/font", ""},
    {DocxPartType::TEMPLATE, "officeDocument/2006/relationships/attachedTemplate", ""},
    {DocxPartType::SUB_DOCUMENT, "officeDocument/2006/relationships/subDocument", ""},
    {DocxPartType::INSERTED_FILE, "officeDocument/2006/relationships/aFChunk", ""},
    {DocxPartType::BUILDING_BLOCKS, "officeDocument/2006/relationships/glossaryDocument", ""},
};
// clang-format on
static_assert(std::size(DOCX_PART_TYPES) == DocxPartType::COUNT);
// The size check alone would let two swapped rows through, and a lookup would then give the
// strings of another kind without an error. With HEADER placed before THEME the codes would run 7,
// 6, and the build stops here.
static_assert(std::ranges::is_sorted(DOCX_PART_TYPES, {}, &DocxPartType::code));

// Defined after the table because the struct has to be complete before rows of it can exist.
inline const DocxPartType& DocxPartType::Get(Code code) {
    return DOCX_PART_TYPES[code];
}

}  // namespace qro_write_filter
