/*
 * Puts the lines that have a width, or that say there is none, into the pool of lines and their
 * indexes into a border, which is registered only if a side was set.
 */
#include "write/filter/doc/read/BorderLines.h"

#include "text/formats/Border.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

int RegisterBorder(const qro_write::FormatManager& formats, const BorderLines& lines) {
    qro_text::Border border;
    for (const auto& [side, line] : lines) {
        if (line.GetWidth() > 0 || line.GetStyle() == qro_text::BORDER_STYLE::NONE)
            border.SetBorderIndex(static_cast<qro_text::BORDER_TYPE::Enum>(side),
                                  formats.GetBorderLines().Register(line));
    }
    return border.IsEmpty() ? -1 : formats.GetBorders().Register(border);
}

}  // namespace qro_write_filter
