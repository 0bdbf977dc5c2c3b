package com.qz.ni;

/** What the engine tells: the values are whole numbers except for event 5. */
public class NativeEvent {
    // The codes, and what the two values are.
    public static final int IMPORT_STARTED = 0;
    public static final int IMPORT_PROGRESS = 1;
    public static final int IMPORT_ENDED = 2;  // one of the ends below
    public static final int CLOSING = 3;
    public static final int DRAWING_ENDED = 4;
    public static final int MOVED_BY = 5;  // horizontal and vertical distance
    public static final int MOVED_TO = 6;
    public static final int VIEW_SIZE_CHANGED = 7;  // width, height
    public static final int ZOOM_CHANGED = 8;
    public static final int PAGE_CHANGED = 12;
    public static final int LAYOUT_STARTED = 17;
    public static final int LAYOUT_PROGRESS = 18;  // pages so far, state
    public static final int LAYOUT_ENDED = 19;  // pages, state: 0 when some are missing
    public static final int VISIBLE_PAGE_CHANGED = 20;  // page, counted from 0
    public static final int SELECTION_CHANGED = 21;
    public static final int CONTENT_LAID_OUT = 22;
    public static final int EXPORT_STARTED = 23;
    public static final int EXPORT_PROGRESS = 24;
    public static final int EXPORT_ENDED = 25;
    public static final int SHAPE_IMAGE_DRAWN = 27;
    public static final int FIND_STARTED = 28;  // 1 for a new search, 0 for a continued one
    public static final int FIND_RESULT = 29;  // which match, of how many
    public static final int CHART_INSERTED = 30;  // shape, chart
    public static final int CHART_PASTED = 31;  // shape that was copied, new shape
    public static final int CHART_IMAGES_STARTED = 32;
    public static final int CHART_IMAGES_ENDED = 33;
    public static final int TABLE_CHANGED = 34;
    public static final int UNDO_REDO_ENDED = 35;  // 0 for undo or 1 for redo, last command
    public static final int COPY_ENDED = 36;
    public static final int SHAPE_INSERTED = 37;  // story, shape
    public static final int SHAPE_CHANGED = 38;
    public static final int SHAPES_GROUPED = 39;
    public static final int SHAPES_UNGROUPED = 40;
    public static final int SHAPE_SELECTION_CHANGED = 41;
    public static final int PASTE_ENDED = 42;
    public static final int HYPERLINK_REMOVED = 43;
    public static final int SESSION_CREATED = 44;
    public static final int MEMORY_SHORT = 45;
    public static final int REPLACE_RESULT = 46;
    public static final int REPLACE_RESULT_COUNT = 47;

    // How an import ends.
    public static final int SUCCESS = 0;
    public static final int UNREADABLE = 2;
    public static final int BAD_CONTENT = 3;
    public static final int PASSWORD_MISSING = 4;
    public static final int PASSWORD_WRONG = 5;
    public static final int OLD_FORMAT = 7;  // a DOC file that is older than Word 97
    public static final int STOPPED = 13;

    public final int code;
    public final int docId;
    public final double first;
    public final double second;

    public NativeEvent(int code, int docId, double first, double second) {
        this.code = code;
        this.docId = docId;
        this.first = first;
        this.second = second;
    }

    @Override
    public String toString() {
        return "event " + code + " of document " + docId + " (" + first + ", " + second + ")";
    }
}
