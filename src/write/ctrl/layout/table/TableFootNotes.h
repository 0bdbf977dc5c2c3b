#pragma once

#include <vector>

#include "text/formats/TextDirectionValue.h"
#include "write/model/Forward.h"

namespace qro_ctrl {
class AbstractLayout;
}

namespace qro_write_ctrl {

class CrossTableLayoutRef;
class IWriteParagraphReader;
class LayoutContext;

// The footnotes to which a table refers. A table is laid out before its rows have a page, so that
// the column places the notes, together with the rows.
class TableFootNotes {
public:
    // The width is that of the column.
    TableFootNotes(LayoutContext& context, float width);

    // Fills the part of a table with rows that have room together with their notes.
    void Reference(CrossTableLayoutRef& part, IWriteParagraphReader& reader, float room) const;
    // By how much the notes to which a table or a part of it refers would raise the note area.
    float Measure(const qro_ctrl::AbstractLayout& table) const;
    // Places them, within the room that is left below the table. The rest waits for the next page.
    // Serves text frames, too.
    void Place(const qro_ctrl::AbstractLayout& table, float room) const;

private:
    using NoteList = std::vector<qro_write::Note*>;

    NoteList Find(const qro_ctrl::AbstractLayout& table) const;

    LayoutContext& context_;
    const float width_;
    const qro_text::TextDirectionValue::DIRECTION direction_;
};

}  // namespace qro_write_ctrl
