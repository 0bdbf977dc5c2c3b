#pragma once

#include <string_view>

#include "base/xml/XMLWriter.h"

namespace qro_write_filter {

// The names that the writers of DOCX parts share.
struct DocxExportConstants {
    using Namespace = qro_xml::XMLNamespace;

    // clang-format off
    // What the document part names has its name from here.
    static constexpr std::string_view DOCUMENT_FOLDER = "word/";
    static constexpr std::string_view PART_DOCUMENT = "word/document.xml";
    static constexpr std::string_view PART_STYLES = "word/styles.xml";
    static constexpr std::string_view PART_THEME = "word/theme/theme1.xml";
    static constexpr std::string_view PART_SETTINGS = "word/settings.xml";
    static constexpr std::string_view PART_ENDNOTES = "word/endnotes.xml";
    static constexpr std::string_view PART_FOOTNOTES = "word/footnotes.xml";
    static constexpr std::string_view PART_NUMBERING = "word/numbering.xml";
    static constexpr std::string_view PART_FONT_TABLE = "word/fontTable.xml";
    static constexpr std::string_view PART_WEB_SETTINGS = "word/webSettings.xml";
    static constexpr std::string_view PART_COMMENTS = "word/comments.xml";
    static constexpr std::string_view PART_COMMENT_THREADS = "word/commentsExtended.xml";
    static constexpr std::string_view PART_DOC_PROPS_CORE = "docProps/core.xml";
    static constexpr std::string_view PART_DOC_PROPS_APP = "docProps/app.xml";
    static constexpr std::string_view PART_DOC_PROPS_CUSTOM = "docProps/custom.xml";

    static constexpr Namespace NS_WordprocessingCanvas =
        {"wpc", "http://schemas.microsoft.com/office/word/2010/wordprocessingCanvas"};
    static constexpr Namespace NS_MarkupCompatibility =
        {"mc", "http://schemas.openxmlformats.org/markup-compatibility/2006"};
    static constexpr Namespace NS_Office = {"o", "urn:schemas-microsoft-com:office:office"};
    static constexpr Namespace NS_Relationships =
        {"r", "http://schemas.openxmlformats.org/officeDocument/2006/relationships"};
    static constexpr Namespace NS_Math =
        {"m", "http://schemas.openxmlformats.org/officeDocument/2006/math"};
    static constexpr Namespace NS_Vml = {"v", "urn:schemas-microsoft-com:vml"};
    static constexpr Namespace NS_WordprocessingDrawing2010 =
        {"wp14", "http://schemas.microsoft.com/office/word/2010/wordprocessingDrawing"};
    static constexpr Namespace NS_WordprocessingDrawing2006 =
        {"wp", "http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing"};
    static constexpr Namespace NS_Word = {"w10", "urn:schemas-microsoft-com:office:word"};
    static constexpr Namespace NS_WordprocessingML2006 =
        {"w", "http://schemas.openxmlformats.org/wordprocessingml/2006/main"};
    static constexpr Namespace NS_WordprocessingML2010 =
        {"w14", "http://schemas.microsoft.com/office/word/2010/wordml"};
    static constexpr Namespace NS_WordprocessingML2012 =
        {"w15", "http://schemas.microsoft.com/office/word/2012/wordml"};
    static constexpr Namespace NS_WordprocessingMLGroup =
        {"wpg", "http://schemas.microsoft.com/office/word/2010/wordprocessingGroup"};
    static constexpr Namespace NS_WordprocessingMLInk =
        {"wpi", "http://schemas.microsoft.com/office/word/2010/wordprocessingInk"};
    static constexpr Namespace NS_WordML =
        {"wne", "http://schemas.microsoft.com/office/word/2006/wordml"};
    static constexpr Namespace NS_WordprocessingMLShape =
        {"wps", "http://schemas.microsoft.com/office/word/2010/wordprocessingShape"};
    static constexpr Namespace NS_Package_Relationships =
        {"", "http://schemas.openxmlformats.org/package/2006/relationships"};
    static constexpr Namespace NS_SchemaLibrary =
        {"sl", "http://schemas.openxmlformats.org/schemaLibrary/2006/main"};
    // clang-format on

    // What every part with a story declares on its root element.
    static constexpr Namespace STORY_NAMESPACES[] = {
        NS_WordprocessingCanvas,
        NS_MarkupCompatibility,
        NS_Office,
        NS_Relationships,
        NS_Math,
        NS_Vml,
        NS_WordprocessingDrawing2010,
        NS_WordprocessingDrawing2006,
        NS_Word,
        NS_WordprocessingML2006,
        NS_WordprocessingML2010,
        NS_WordprocessingML2012,
        NS_WordprocessingMLGroup,
        NS_WordprocessingMLInk,
        NS_WordML,
        NS_WordprocessingMLShape,
    };
    // The value of mc:Ignorable there: programs that don't know these may pass them over.
    static constexpr std::string_view IGNORABLE = "w14 w15 wp14 wne";
};

}  // namespace qro_write_filter
