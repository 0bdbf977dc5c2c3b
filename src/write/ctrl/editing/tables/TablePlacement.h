#pragma once

#include <optional>

#include "write/model/formats/TablePosition.h"

namespace qro_write {
class TableNode;
}

namespace qro_write_ctrl {

struct TableHandler;
class WriteDocumentSession;

// Where a dragged table stands from now on: beside the text.
struct TablePlacement {
    qro_write::TablePosition position;
    // The paragraph that it belongs to, if that isn't the one behind it any more.
    std::optional<int> paragraph;
};

// Finds it for the grip that was dragged. The pages still have to show the table as it was.
TablePlacement placeTable(WriteDocumentSession& session, const qro_write::TableNode& table,
                          const TableHandler& handler);

}  // namespace qro_write_ctrl
