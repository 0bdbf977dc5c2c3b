/*
 * Resolves the borders of a cell from its stack of formats, either one side alone or all sides
 * merged into a pool entry.
 */
#include "write/model/resolvers/CellFormatResolver.h"

namespace qro_write_filter {

int CellFormatResolver::ResolveBorderLine(
    qro_text::BORDER_TYPE::Enum side, const qro_common::Storage<qro_text::Border>& borders) const {
    for (const Format* format : FromTop()) {
        if (!format || format->GetBorderIndex() < 0)
            continue;
        // Borders that leave this side open don't end the search, as a lower format may have a
        // line there.
        const int line = borders.Get(format->GetBorderIndex())->GetBorderIndex(side);
        if (line >= 0)
            return line;
    }
    return -1;
}

int CellFormatResolver::ResolveBorder(qro_common::Storage<qro_text::Border>& borders) const {
    const std::optional<qro_text::Border> border = MergeBorders();
    return border ? borders.Register(*border) : -1;
}

}  // namespace qro_write_filter
