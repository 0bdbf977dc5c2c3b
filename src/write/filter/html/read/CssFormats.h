#pragma once

#include "write/filter/html/read/CssReader.h"
#include "write/model/Forward.h"

namespace qro_text {
class BorderLine;
class ParagraphFormat;
class RunFormat;
}  // namespace qro_text
namespace qro_write {
class CellFormat;
class RowFormat;
class TableFormat;
}  // namespace qro_write

namespace qro_write_filter {

// Gives formats the looks that CSS declares. Each kind of format knows some properties, and leaves
// the others to the rest. What can't be read changes nothing.
class CssFormats {
public:
    explicit CssFormats(const qro_write::FormatManager& formats) : formats_(formats) {}

    void ApplyCSSToRunFormat(const CssDeclarations& declarations,
                             qro_text::RunFormat& format) const;
    void ApplyCSSToParagraphFormat(const CssDeclarations& declarations,
                                   qro_text::ParagraphFormat& format) const;
    void ApplyCSSToTableFormat(const CssDeclarations& declarations,
                               qro_write::TableFormat& format) const;
    void ApplyCSSToRowFormat(const CssDeclarations& declarations,
                             qro_write::RowFormat& format) const;
    void ApplyCSSToCellFormat(const CssDeclarations& declarations,
                              qro_write::CellFormat& format) const;

    // The index of a single line under the text.
    int GetUnderlineIndex() const;

private:
    class Borders;

    void ApplyDecoration(std::u16string_view value, qro_text::RunFormat& format) const;
    void ApplyFont(std::u16string_view families, qro_text::RunFormat& format) const;
    // -1 for none.
    int GetShadeIndex(std::u16string_view background) const;

    const qro_write::FormatManager& formats_;
};

}  // namespace qro_write_filter
