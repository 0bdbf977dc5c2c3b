#pragma once

#include <utility>
#include <vector>

#include "common/Storage.h"
#include "write/model/Forward.h"

namespace qro_text {
class CompositeNode;
class Node;
}  // namespace qro_text

namespace qro_write_ctrl {

class Range;
class WriteSelection;

// Answer what the cells of a table cover. A row counts its grid columns from the ones that it
// leaves free at its start, and ends with a child that is no cell.

// How a cell is merged with those above and below it: a CellFormat::MERGE. What closes a row is
// merged with nothing.
int GetVmerge(const qro_text::Node& cell,
              const qro_common::Storage<qro_write::CellFormat>& formats);
// Whether it goes on with the cell above.
bool CheckContinueCell(const qro_text::Node& cell,
                       const qro_common::Storage<qro_write::CellFormat>& formats);

// The grid column with which a cell starts, and the one behind its last.
int GetGridIndex(const qro_write::CellNode& cell, const qro_write::Document& document);
std::pair<int, int> GetGridIndexRangeOfCell(const qro_write::CellNode& cell,
                                            const qro_write::Document& document);
// The index of the child that covers a grid column. Behind the last cell that is what closes the
// row, or with `pastEnd` the number of children.
int GetCellIndex(const qro_write::RowNode& row, int column, bool pastEnd,
                 const qro_write::Document& document);
// The cells that stand in any of the columns.
std::vector<qro_write::CellNode*> GetCellsBetweenRange(const qro_write::RowNode& row,
                                                       int firstColumn, int endColumn,
                                                       const qro_write::Document& document);

// How many rows a cell covers together with the cells below or above it that continue a merge.
int CountVmergeBelow(const qro_write::CellNode& cell, const qro_write::Document& document);
int CountVmergeAbove(const qro_write::CellNode& cell, const qro_write::Document& document);
// The cell with which the vertical merge of a cell starts, or the cell itself. Null for a merge
// that starts nowhere, as some files have it.
qro_write::CellNode* GetRestartCellNode(qro_write::CellNode& cell,
                                        const qro_write::Document& document);
// The nearest cell that covers the first column of a cell in the rows above or below, null when
// there is none. Cells that continue a merge are passed over unless they are accepted.
qro_write::CellNode* GetUpperCellNode(const qro_write::CellNode& cell,
                                      const qro_write::Document& document, bool acceptContinue);
qro_write::CellNode* GetLowerCellNode(const qro_write::CellNode& cell,
                                      const qro_write::Document& document, bool acceptContinue);

// The table that is selected, or that the selection lies in; null for none.
qro_write::TableNode* GetTableNode(const WriteSelection& selection,
                                   const qro_write::Document& document);
// Whether a table that comes to an offset needs a paragraph before it: it can't stand inside one, and
// would grow together with a table right before it.
bool NeedsParagraphBeforeTable(const qro_write::Story& story, int offset);
// Whether a range covers just what stands between two tables. `adjacent` is set where that is no
// more than one character.
bool CheckBetweenTables(const qro_text::CompositeNode& root, const Range& range, bool& adjacent);

}  // namespace qro_write_ctrl
