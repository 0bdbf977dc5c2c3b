/*
 * Ties each table action id to the class that carries it out, in one call on the handler. The
 * classes come in two kinds: some are edits themselves, such as the deletions, while others, such
 * as SplitCells, check the selection first and then run an edit of their own. An id and its class
 * are paired only here, so a wrong pair would still compile and run the wrong action.
 */
#include "write/ctrl/editing/tables/TableActions.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/tables/ChangeCellAlignment.h"
#include "write/ctrl/editing/tables/ChangeCellBorder.h"
#include "write/ctrl/editing/tables/ChangeCellShadeColor.h"
#include "write/ctrl/editing/tables/ChangeTableBounds.h"
#include "write/ctrl/editing/tables/ChangeTableCellOptions.h"
#include "write/ctrl/editing/tables/ChangeTableDirection.h"
#include "write/ctrl/editing/tables/ChangeTableProperties.h"
#include "write/ctrl/editing/tables/ChangeTableStyle.h"
#include "write/ctrl/editing/tables/ChangeTableStyleOption.h"
#include "write/ctrl/editing/tables/InsertTable.h"
#include "write/ctrl/editing/tables/MergeCells.h"
#include "write/ctrl/editing/tables/ResizeTableBorder.h"
#include "write/ctrl/editing/tables/SelectTable.h"
#include "write/ctrl/editing/tables/SplitCells.h"
#include "write/ctrl/editing/tables/TableDeletion.h"
#include "write/ctrl/editing/tables/TableDistribution.h"
#include "write/ctrl/editing/tables/TableInsertion.h"

namespace qro_write_ctrl {

void registerTableActions(WriteActionHandler& handler) {
    handler.Register<InsertTable>(ActionId::INSERT_TABLE);
    handler.Register<InsertRowAbove>(ActionId::INSERT_ROW_ABOVE);
    handler.Register<InsertRowBelow>(ActionId::INSERT_ROW_BELOW);
    handler.Register<InsertColumnLeft>(ActionId::INSERT_COLUMN_LEFT);
    handler.Register<InsertColumnRight>(ActionId::INSERT_COLUMN_RIGHT);
    // The three deletions are one template with different methods of TableStructureModifier as its
    // argument.
    handler.Register<DeleteRow>(ActionId::DELETE_ROW);
    handler.Register<DeleteColumn>(ActionId::DELETE_COLUMN);
    handler.Register<DeleteTable>(ActionId::DELETE_TABLE);
    handler.Register<MergeCells>(ActionId::MERGE_CELLS);
    // Passes its own id on to the edit it runs and, on a refusal, to the host.
    handler.Register<SplitCells>(ActionId::SPLIT_CELLS);
    handler.Register<SelectTable>(ActionId::SELECT_TABLE);
    // The two distributions share their checks and differ in the function that their constructors
    // hand to the base class.
    handler.Register<DistributeTableRows>(ActionId::DISTRIBUTE_TABLE_ROWS);
    handler.Register<DistributeTableColumns>(ActionId::DISTRIBUTE_TABLE_COLUMNS);
    handler.Register<ChangeCellAlignment>(ActionId::CHANGE_CELL_ALIGNMENT);
    handler.Register<ChangeCellBorder>(ActionId::CHANGE_CELL_BORDER);
    handler.Register<ChangeCellShadeColor>(ActionId::CHANGE_CELL_SHADE_COLOR);
    handler.Register<ChangeTableDirection>(ActionId::CHANGE_TABLE_DIRECTION);
    // One class serves two ids, for the options of the table and of the cell, so a change to it
    // affects both actions.
    handler.Register<ChangeTableCellOptions>(ActionId::CHANGE_TABLE_OPTIONS);
    handler.Register<ChangeTableCellOptions>(ActionId::CHANGE_CELL_OPTIONS);
    handler.Register<ChangeTableProperties>(ActionId::CHANGE_TABLE_PROPERTIES);
    handler.Register<ChangeTableStyle>(ActionId::CHANGE_TABLE_STYLE);
    handler.Register<ChangeTableStyleOption>(ActionId::CHANGE_TABLE_STYLE_OPTION);
    handler.Register<ChangeTableBounds>(ActionId::CHANGE_TABLE_BOUNDS);
    // Rows and columns have separate classes here, since one moves the rows below and the other
    // takes room from the column beside it.
    handler.Register<ResizeTableRowHeight>(ActionId::RESIZE_TABLE_ROW_HEIGHT);
    handler.Register<ResizeTableColumnWidth>(ActionId::RESIZE_TABLE_COLUMN_WIDTH);
}

}  // namespace qro_write_ctrl
