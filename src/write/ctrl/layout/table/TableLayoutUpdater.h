#pragma once

#include "write/ctrl/layout/table/TableLayout.h"

namespace qro_write_ctrl {

class PagedSession;

// Keeps the layout of a table when text in one of its cells changes: only the rows that show the
// cell are laid out again.
class TableLayoutUpdater {
public:
    explicit TableLayoutUpdater(TableLayout& table) : table_(table) {}

    // Notes a change of the text in the stretch, which counts from the table's start. False when
    // other rows may look different, too: the layout is of no use then.
    bool NoteChange(int start, int end);
    // Whether the stale rows leave the columns as wide as they are.
    bool KeepsColumns(PagedSession& session) const;
    // Lays the stale rows out, if there are any. The table has to be pushed, and no page may show
    // them.
    void Update(LayoutContext& context, bool skipHidden);

private:
    TableLayout& table_;
};

}  // namespace qro_write_ctrl
