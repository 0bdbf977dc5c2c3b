#pragma once

#include <span>
#include <string_view>

#include "base/NonCopyable.h"
#include "common/Storage.h"
#include "text/formats/Border.h"
#include "text/formats/TextDirectionValue.h"
#include "write/model/resolvers/RunFormatResolver.h"

namespace qro_common {
class Color;
class RunLanguage;
}  // namespace qro_common
namespace qro_text {
class BorderLine;
class CnfStyle;
class ParagraphFormat;
class RunFonts;
class Underline;
}  // namespace qro_text
namespace qro_write {
class AsianLayout;
class Cols;
class Document;
class FormatManager;
class Frame;
class Margins;
class SectionProperties;
class Shade;
class TableFormat;
class TableLook;
class TablePosition;
class TableWidth;
}  // namespace qro_write
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

class DocxExportContext;
class StyleIds;

using qro_common::Find;

// Writes formats as the property elements of WordprocessingML, with their children in the order of
// the standard: other programs drop what comes out of turn. An index that its pool doesn't have
// writes nothing.
class FormatFileExporter : public qro_base::NonCopyable {
public:
    FormatFileExporter(const qro_write::Document& document, DocxExportContext& context,
                       const StyleIds& styleIds, qro_xml::XMLWriter& xml);

    // What the document gives to paragraphs without formats, -1 for nothing.
    int GetDefaultParagraphFormatIndex() const { return defaultParagraphFormatIndex_; }

    // The word for the alignment of paragraphs, list numbers and tables.
    static std::u16string_view GetJustification(int code);

    void ExportRunFormat(int runFormatIndex);
    // The same for a style that the document got here. Where no theme is saved, it names the fonts
    // itself.
    void ExportInstalledRunFormat(int runFormatIndex);
    // The format of text without formats. It names a font for each script, if the document has one.
    void ExportDefaultRunFormat();

    // The mark's run format and the section's properties stand inside those of the paragraph; -1
    // and null for none.
    void ExportParagraphFormat(int paragraphFormatIndex, int markRunFormatIndex = -1,
                               const qro_write::SectionProperties* section = nullptr);

    // The position is that of a floating table, or null.
    void ExportTableFormat(int tableFormatIndex, const qro_write::TablePosition* position);
    // What a row has in place of its table's format.
    void ExportTableFormatEx(int tableFormatIndex);
    // Others hide all of a row that says so, and here visible text keeps it.
    void ExportRowFormat(int rowFormatIndex, bool canBeHidden = true);
    // The direction is for a format that has none.
    void ExportCellFormat(int cellFormatIndex, qro_text::TextDirectionValue::DIRECTION direction =
                                                   qro_text::TextDirectionValue::LR_TB);

    // Sections are written in the order of the document: one takes its headers and footers from the
    // one before it where they are the same.
    void ExportSectionProperties(const qro_write::SectionProperties& section);

    // While a style's group is open, run formats that depend on what they inherit resolve against
    // the style and those that it is based on. The direct format stands above them, if given.
    class StyleGroup {
    public:
        StyleGroup(FormatFileExporter& formats, int styleIndex,
                   const qro_text::RunFormat* direct = nullptr);
        StyleGroup(const StyleGroup&) = delete;
        StyleGroup& operator=(const StyleGroup&) = delete;
        ~StyleGroup() { resolver_.PopGroup(); }

    private:
        RunFormatResolver& resolver_;
    };

private:
    // The stories of the header or footer that the section before had, by kind of page.
    struct HeaderStories {
        int even = -1;
        int others = -1;
    };
    struct HeaderKind;

    // An element that is on or off; nothing when it isn't set.
    void ExportFlag(std::string_view name, bool isSet, bool isOn);
    void ExportWord(std::string_view name, bool isSet, std::u16string_view word);
    // "auto", or red, green and blue. The theme's colours are resolved.
    // Also writes what the document calls the colour, in attributes that begin like `themeName`.
    void ColorAttribute(std::string_view name, const qro_common::Color& color,
                        std::string_view themeName = "w:themeColor");
    // Other programs would show the colour of that name in place of this one.
    bool IsThemeColor(const qro_common::Color& color) const;

    // Where the theme has no font, the one to stand in for it is named beside, if there is one.
    void ExportRunProperties(const qro_text::RunFormat& format, const qro_text::RunFonts* fonts,
                             const qro_text::RunFonts* standIns = nullptr);
    void ExportRunFonts(const qro_text::RunFonts& fonts, const qro_text::RunFonts* standIns);
    bool HasThemeFont(int font, bool isMajor) const;
    void ExportToggles(const qro_text::RunFormat& format, int first, int last);
    // What stands behind the forms of digits, or else what stands before them.
    void ExportTextEffects(const qro_text::RunFormat& format, bool areLetters);
    void ExportAsianLayout(const qro_write::AsianLayout& layout);
    void ExportLanguage(const qro_common::RunLanguage& language);
    void ExportUnderline(const qro_text::Underline& underline);

    void ExportIndent(const qro_text::ParagraphFormat& format);
    void ExportSpacing(const qro_text::ParagraphFormat& format);
    void ExportTabs(int tabsIndex);
    void ExportNumbering(int referenceIndex);
    void ExportFramePr(const qro_write::Frame& frame);

    void ExportBorder(std::string_view name, const qro_text::BorderLine& line);
    // The sides that the border sets, in the order of the table.
    struct Side {
        std::string_view name;
        qro_text::BORDER_TYPE::Enum side;
    };
    void ExportBorders(std::string_view name, int borderIndex, std::span<const Side> sides);
    void ExportSides(const qro_text::Border& border, std::span<const Side> sides);
    void ExportShade(int shadeIndex);

    void ExportTableProperties(const qro_write::TableFormat& format);
    void ExportTablePosition(const qro_write::TablePosition& position);
    void ExportLook(const qro_write::TableLook& look);
    void ExportWidth(std::string_view name, const qro_write::TableWidth& width);
    void ExportTwips(std::string_view name, int length);
    void ExportMargins(std::string_view name, const qro_write::Margins& margins);
    void ExportCnfStyle(const qro_text::CnfStyle& style);

    void ExportHeaders(const qro_write::SectionProperties& section, const HeaderKind& kind,
                       HeaderStories& previous);
    void ExportHeaderReference(const HeaderKind& kind, std::string_view type, int storyId);
    void ExportNotes(std::string_view name, int noteFormatIndex, bool footnotes);
    void ExportPageBorders(const qro_write::SectionProperties& section);
    void ExportLineNumbers(const qro_write::SectionProperties& section);
    void ExportPageNumbers(const qro_write::SectionProperties& section);
    void ExportColumns(const qro_write::Cols& columns);
    void ExportGrid(const qro_write::SectionProperties& section);

    const qro_write::Document& document_;
    const qro_write::FormatManager& formats_;
    DocxExportContext& context_;
    const StyleIds& styleIds_;
    qro_xml::XMLWriter& xml_;
    RunFormatResolver resolver_;
    const int defaultRunFormatIndex_;
    const int defaultParagraphFormatIndex_;
    HeaderStories headers_;
    HeaderStories footers_;
};

}  // namespace qro_write_filter
