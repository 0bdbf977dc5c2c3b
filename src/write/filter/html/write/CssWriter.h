#pragma once

#include <string>

#include "common/colors/Color.h"
#include "write/filter/html/write/CssLook.h"
#include "write/model/Forward.h"
#include "write/model/formats/Margins.h"

namespace qro_text {
class Border;
}

namespace qro_write_filter {

class CellFormatResolver;
class ParagraphFormatResolver;
class RowFormatResolver;
class RunFormatResolver;
class TableFormatResolver;

// Says in CSS what formats look like.
class CssWriter {
public:
    // All that shows, or only what the uppermost formats on the resolver set.
    enum SCOPE { ALL, OWN };

    explicit CssWriter(const qro_write::Document& document);

    // The font is that for the character, as a run has one for each kind of writing.
    void AddText(const RunFormatResolver& formats, char16_t character, SCOPE scope,
                 CssLook& look) const;
    // The one for the character among run fonts; empty when there is none.
    std::string MakeFont(int runFontsIndex, char16_t character) const;
    void AddParagraph(const ParagraphFormatResolver& formats, SCOPE scope, CssLook& look) const;
    // The node is null for a style.
    void AddTable(const TableFormatResolver& formats, const qro_write::TableNode* table,
                  CssLook& look) const;
    void AddRow(const RowFormatResolver& formats, CssLook& look) const;
    // With the lines around the cell and the space inside them, which may be those of the table.
    void AddCell(const CellFormatResolver& formats, const qro_text::Border& border,
                 const qro_write::Margins& margins, CssLook& look) const;

    // The side of the page where the table stands, as a code of HTML_ALIGNMENTS.
    static int GetAlignment(const TableFormatResolver& formats);

    static std::string MakeNumber(float number);
    static std::string MakeLength(float twips);
    static std::string MakeMillimetres(float twips);
    // Without the unit, as attributes count them.
    static std::string MakePixels(float twips);

private:
    std::string MakeColor(const qro_common::Color& color,
                          qro_common::ColorValue::Rgb automatic) const;
    // "none" where nothing is painted.
    std::string MakeBackground(int shadeIndex) const;
    std::string MakeLine(int lineIndex) const;
    // May hold a second declaration.
    static std::string MakeLineHeight(const ParagraphFormatResolver& formats);
    // One declaration for lines that are the same all around.
    void AddBorder(const qro_text::Border& border, bool isSameAround, CssLook& look) const;

    const qro_write::FormatManager& formats_;
    const qro_common::ColorScheme* const colorScheme_;
};

}  // namespace qro_write_filter
