#pragma once

namespace qro_ctrl {

// What an action event tells. The host knows the events by the same numbers.
struct EventCode {
    enum Enum : int {
        IMPORT_STARTED = 0,
        IMPORT_PROGRESS = 1,
        IMPORT_ENDED = 2,  // the filter's end status
        CLOSING = 3,
        DRAWING_ENDED = 4,
        MOVED_BY = 5,  // horizontal and vertical distance, floats
        MOVED_TO = 6,
        VIEW_SIZE_CHANGED = 7,  // width, height
        ZOOM_CHANGED = 8,
        PAGE_CHANGED = 12,
        LAYOUT_STARTED = 17,
        LAYOUT_PROGRESS = 18,       // pages so far, state of the builder
        LAYOUT_ENDED = 19,          // pages, state of the builder (0: stopped, pages are missing)
        VISIBLE_PAGE_CHANGED = 20,  // page index
        SELECTION_CHANGED = 21,
        CONTENT_LAID_OUT = 22,
        EXPORT_STARTED = 23,
        EXPORT_PROGRESS = 24,
        EXPORT_ENDED = 25,
        SHAPE_IMAGE_DRAWN = 27,
        FIND_STARTED = 28,    // 1 for a new search, 0 for a continued one
        FIND_RESULT = 29,     // order of the current match, total of matches
        CHART_INSERTED = 30,  // shape id, chart value
        CHART_PASTED = 31,    // shape id in the pasted content, new shape id
        CHART_IMAGES_STARTED = 32,
        CHART_IMAGES_ENDED = 33,
        TABLE_CHANGED = 34,            // two values
        UNDO_REDO_ENDED = 35,          // 0 undo or 1 redo, id of the last action undone or redone
        COPY_ENDED = 36,               // two values
        SHAPE_INSERTED = 37,           // story id, shape id
        SHAPE_CHANGED = 38,            // two values
        SHAPES_GROUPED = 39,           // two values
        SHAPES_UNGROUPED = 40,         // two values
        SHAPE_SELECTION_CHANGED = 41,  // two values
        PASTE_ENDED = 42,
        HYPERLINK_REMOVED = 43,
        SESSION_CREATED = 44,
        MEMORY_SHORT = 45,
        REPLACE_RESULT = 46,       // one value
        REPLACE_RESULT_COUNT = 47  // two values
    };
};

}  // namespace qro_ctrl
