#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "write/filter/html/write/CssWriter.h"
#include "write/filter/html/write/HtmlLinks.h"
#include "write/filter/html/write/HtmlPictureFiles.h"
#include "write/filter/html/write/HtmlStyleSheet.h"
#include "write/filter/html/write/HtmlWriter.h"
#include "write/model/EquationText.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_filter {
class FilterProgress;
}
namespace qro_text {
class ParagraphNode;
}

namespace qro_write_filter {

// Writes the text of a document as the body of a page. Elements say of their looks what the rules
// of the page don't.
class HtmlBodyWriter {
public:
    // All belong to the caller.
    HtmlBodyWriter(qro_write::Document& document, const CssWriter& css,
                   const HtmlStyleSheet& styles, HtmlPictureFiles& pictures, HtmlWriter& html,
                   const qro_filter::FilterProgress& progress);

    // False when a picture can't be written, or when the user has asked to stop.
    bool WriteContents(const qro_text::CompositeNode& parent);

private:
    bool WriteParagraph(qro_text::ParagraphNode& paragraph);
    // The places in the paragraph that links lead to: each becomes its start.
    void WriteNames(const qro_text::ParagraphNode& paragraph);
    // Paragraphs of one style may leave out the space between them.
    void JoinNeighbours(const qro_text::ParagraphNode& paragraph, int style, CssLook& look) const;
    bool WriteRun(const qro_text::ParagraphNode& paragraph, qro_text::Node& run);
    // The text of a run that has a width. Its font may be another one than that of the run; when it
    // is empty, any font will do.
    void WriteText(const qro_text::Node& run, std::u16string_view text,
                   const std::optional<std::string>& font = {});
    // Symbols in the text as any font shows them, or else in their own.
    void WriteSymbol(const qro_write::SymbolNode& symbol);
    void WriteSymbols(const qro_text::Node& run, std::u16string_view text);
    bool WriteTable(const qro_write::TableNode& table);
    bool WriteRow(const qro_write::TableNode& table, int index);
    bool WriteCell(const qro_write::CellNode& cell, const qro_text::Border& border);

    // Opens and closes links, so that the next text stands in the right one.
    void FollowLink();
    void EndLink();

    qro_write::Document& document_;
    const qro_write::FormatManager& formats_;
    const CssWriter& css_;
    const HtmlStyleSheet& styles_;
    HtmlPictureFiles& pictures_;
    HtmlWriter& html_;
    const qro_filter::FilterProgress& progress_;

    WriteFormatResolveHandler resolvers_;
    qro_write::EquationText equations_;
    HtmlLinks links_;
    std::string openLink_;
    int bookmarkCount_ = 0;  // of those that are written
    CssLook paragraphLook_;  // what text without a look of its own has in the open paragraph
    const CssLook* tableRule_ = nullptr;  // that of the innermost table; null without one
    bool isTableRightToLeft_ = false;
};

}  // namespace qro_write_filter
