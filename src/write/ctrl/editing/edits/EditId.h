/*
 * Numbers the kinds of undo units, so that code holding a unit can tell its kind from GetId.
 */
#pragma once

namespace qro_write_ctrl {

// What the GetId of an undo unit answers.
struct EditId {
    // Values are written out and have gaps, such as 10 and 20, so adding an entry shifts no other.
    // Being unscoped, they convert to the int that GetId returns without a cast.
    enum Enum : int {
        ADD_CLIENT_TEXTBOX = 1,
        CHANGE_NOTE = 2,
        INSERT_FIELD = 3,
        INSERT_NODE = 4,
        INSERT_SHAPE = 5,
        ARRANGE_CELLS = 6,
        MOVE_NODE = 7,
        NODE_FORMAT = 8,
        NUMBERING_INS = 9,
        REMOVE_NODE = 11,
        REMOVE_SHAPE = 12,
        SECTION_PROPERTIES = 13,
        SELECTION_UNDO = 14,
        SHAPE = 17,
        SHAPE_GROUP = 18,
        SHAPE_ORDER = 19,
        TABLE_GRID = 21,
        TABLE_POSITION = 22,
        TOGGLE_FIELD = 23,
        DOC_PROPERTIES = 24,
        INSERT_BOOKMARK = 26,
        DELETE_BOOKMARK = 27,
        MODIFY_COMMENT = 28,
        DELETE_FIELD = 29,
        UNLINK_TEXT_BOX = 35,
        DOCUMENT_VIEWPORT = 38,
        NUMBERING_DEF = 39,
        RUN_TEXTS = 40,
        REPLACE_LETTERS = 41
    };
};

}  // namespace qro_write_ctrl
