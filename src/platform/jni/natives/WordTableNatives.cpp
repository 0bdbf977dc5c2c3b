/*
 * Passes the host's table commands to the engine: inserting, deleting, merging, splitting,
 * styling, selecting, dragging handles, and reading or setting formats. Commands with a result go
 * through answer and those without one through perform. Format calls use the table and cell
 * converters of g_jniConvertUtil to move values between a Java object and a C++ struct. A drag is
 * spread over several calls: positions reach the engine through checkTableHandler and
 * updateTableHandler, and the three resizing calls then work from what the engine holds. No
 * command carries a table id, so which table is meant depends on the document's state or on a
 * point.
 */
#include "com_qz_velmoro_write_ni_WriteInterface.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/records/JniConvertUtil.h"

// Tables.

using namespace qro_ni;

// Rows come before columns here, the other way round from splitCells. As perform gives nothing
// back, the host isn't told whether a table was inserted; canInsertTable is the question to ask
// beforehand.
void Java_com_qz_velmoro_write_ni_WriteInterface_insertTable(JNIEnv* env, jobject, jint docId,
                                                             jint rows, jint columns) {
    perform(env, &WriteNativeInterface::InsertTable, docId, rows, columns);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_deleteTable(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::DeleteTable, docId);
}

// No row index is passed, so the place follows from the engine's state for docId. The same holds
// for the other row and column inserts and for the deletes below; a host that wants another place
// has to move there first.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertRowAbove(JNIEnv* env, jobject,
                                                                    jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertRowAbove, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertRowBelow(JNIEnv* env, jobject,
                                                                    jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertRowBelow, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertColumnLeft(JNIEnv* env, jobject,
                                                                      jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertColumnLeft, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertColumnRight(JNIEnv* env, jobject,
                                                                       jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertColumnRight, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_deleteRow(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::DeleteRow, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_deleteColumn(JNIEnv* env, jobject,
                                                                  jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::DeleteColumn, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_mergeCells(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::MergeCells, docId);
}

// Columns come before rows. The numbers 2 and 3 mean two columns and three rows here, but two rows
// and three columns in insertTable. Both are jints, so the compiler won't catch a swap.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_splitCells(JNIEnv* env, jobject, jint docId,
                                                                jint columns, jint rows) {
    return answer(env, jboolean(), &WriteNativeInterface::SplitCells, docId, columns, rows);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_distributeTableRows(JNIEnv* env, jobject,
                                                                         jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::DistributeTableRows, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_distributeTableColumns(JNIEnv* env, jobject,
                                                                            jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::DistributeTableColumns, docId);
}

// Goes through perform, so unlike the neighbouring commands it has no result by which the host
// could see a refusal. changeTableStyle is the same.
void Java_com_qz_velmoro_write_ni_WriteInterface_changeTableDirection(JNIEnv* env, jobject,
                                                                      jint docId,
                                                                      jboolean rightToLeft) {
    perform(env, &WriteNativeInterface::ChangeTableDirection, docId, rightToLeft);
}

// The name is handed to perform as a jstring, with no conversion and no check here that such a
// style exists.
void Java_com_qz_velmoro_write_ni_WriteInterface_changeTableStyle(JNIEnv* env, jobject, jint docId,
                                                                  jstring styleName) {
    perform(env, &WriteNativeInterface::ChangeTableStyle, docId, styleName);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeTableStyleOption(JNIEnv* env, jobject,
                                                                            jint docId,
                                                                            jint option) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeTableStyleOption, docId, option);
}

// A Java int is signed, so a color with the top bit set arrives as a negative number: 0xFF000000
// is -16777216. It goes on as it is, and a test such as color < 0 would be wrong for such values.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeCellShadeColor(JNIEnv* env, jobject,
                                                                          jint docId, jint color) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeCellShadeColor, docId, color);
}

// width is a float between two ints, and numbers convert silently, so the order lineStyle, width,
// color, borders has to be kept when an argument is added.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeCellBorder(JNIEnv* env, jobject,
                                                                      jint docId, jint lineStyle,
                                                                      jfloat width, jint color,
                                                                      jint borders) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeCellBorder, docId, lineStyle, width,
                  color, borders);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeCellAlignment(JNIEnv* env, jobject,
                                                                         jint docId,
                                                                         jint alignment) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeCellAlignment, docId, alignment);
}

// Returns a number and not a yes or no, as selectCell does too, so the Java side mustn't treat it
// as a boolean. Coordinates have to be passed even when useSelection is set.
jint Java_com_qz_velmoro_write_ni_WriteInterface_selectTable(JNIEnv* env, jobject, jint docId,
                                                             jfloat x, jfloat y,
                                                             jboolean useSelection) {
    return answer(env, jint(), &WriteNativeInterface::SelectTable, docId, x, y, useSelection);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_selectCell(JNIEnv* env, jobject, jint docId,
                                                            jfloat x, jfloat y,
                                                            jboolean useSelection) {
    return answer(env, jint(), &WriteNativeInterface::SelectCell, docId, x, y, useSelection);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canInsertTable(JNIEnv* env, jobject,
                                                                    jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::CanInsertTable, docId);
}

// The limit is passed to the engine and not compared here, so the yes or no already takes it into
// account. canInsertCols works alike, while canInsertTable has no limit.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canInsertRows(JNIEnv* env, jobject, jint docId,
                                                                   jint limit) {
    return answer(env, jboolean(), &WriteNativeInterface::CanInsertRows, docId, limit);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canInsertCols(JNIEnv* env, jobject, jint docId,
                                                                   jint limit) {
    return answer(env, jboolean(), &WriteNativeInterface::CanInsertCols, docId, limit);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canEditTable(JNIEnv* env, jobject,
                                                                  jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::CanEditTable, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canCellsBeMerged(JNIEnv* env, jobject,
                                                                      jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::CanCellsBeMerged, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canCellsBeSplitted(JNIEnv* env, jobject,
                                                                        jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::CanCellsBeSplitted, docId);
}

// Looks up a handle for a point and returns a number for it. The point goes on as the host gave
// it, without a conversion here.
jint Java_com_qz_velmoro_write_ni_WriteInterface_checkTableHandler(JNIEnv* env, jobject, jint docId,
                                                                   jfloat x, jfloat y) {
    return answer(env, jint(), &WriteNativeInterface::CheckTableHandler, docId, x, y);
}

// Takes the same kind of point as checkTableHandler but returns nothing. The three calls below
// drop their coordinates, so a position that should count has to be sent here before one of them
// is made.
void Java_com_qz_velmoro_write_ni_WriteInterface_updateTableHandler(JNIEnv* env, jobject,
                                                                    jint docId, jfloat x,
                                                                    jfloat y) {
    perform(env, &WriteNativeInterface::UpdateTableHandler, docId, x, y);
}

// These three take the handle that is being dragged, wherever it is.

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeTableBounds(JNIEnv* env, jobject,
                                                                       jint docId, jfloat, jfloat,
                                                                       jboolean) {
    // The two floats and the flag have no names and go nowhere: 10, 20, true does the same as 0,
    // 0, false. They remain because the signature has to match the Java declaration.
    return answer(env, jboolean(), &WriteNativeInterface::ChangeTableBounds, docId);
}

// As in changeTableBounds only docId is passed on, so the new height comes from the engine's own
// drag state and not from this call. resizeTableColumnWidth gets its width in the same way.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_resizeTableRowHeight(JNIEnv* env, jobject,
                                                                          jint docId, jfloat,
                                                                          jfloat, jboolean) {
    return answer(env, jboolean(), &WriteNativeInterface::ResizeTableRowHeight, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_resizeTableColumnWidth(JNIEnv* env, jobject,
                                                                            jint docId, jfloat,
                                                                            jfloat, jboolean) {
    return answer(env, jboolean(), &WriteNativeInterface::ResizeTableColumnWidth, docId);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_getTableHandlerBoundsList(JNIEnv* env, jobject,
                                                                           jint docId,
                                                                           jint handleType,
                                                                           jobject list) {
    perform(env, [&](WriteNativeInterface& word) {
        // Nothing here empties the host's list, so the rectangles are added to what is in it
        // already: a list of 2 with 3 handles ends up with 5. Without handles it stays as it was.
        for (const qro_graphics::Rect& place : word.GetTableHandlerBoundsList(docId, handleType)) {
            // The reference lives for one pass of the loop and is dropped before the next one is
            // made. Kept until the native method returns, the references of a long list could fill
            // the JVM's local reference table.
            const LocalRef<> bounds = g_jniConvertUtil.bounds.Create(env, place);
            // The Java list refers to the object itself from here on, so dropping the local
            // reference afterwards doesn't lose it.
            g_jniConvertUtil.list.Add(env, list, bounds.Get());
        }
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_getTableFormatStatus(JNIEnv* env, jobject,
                                                                      jint docId, jobject status) {
    perform(env, [&](WriteNativeInterface& word) {
        qro_write_ctrl::TableFormatStatus unknown;
        // This has to come before the Write below, as both use the same status object and Write
        // would replace the style name that is wanted here.
        g_jniConvertUtil.table.Read(env, status, unknown);
        // Outside of a table, the host keeps the name of the style.
        unknown = {.tableStyle = unknown.tableStyle, .width = -1, .widthType = -1, .indent = -1};
        // The struct above is built anew, so fields that aren't named there get their defaults
        // instead of what the host sent. A status with style Grid and width 500 comes back,
        // outside of a table, with Grid and -1 for width, widthType and indent. Inside a table the
        // engine's values are written, the style name included.
        g_jniConvertUtil.table.Write(env, word.GetTableFormatStatus(docId).value_or(unknown),
                                     status);
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_getCellFormatStatus(JNIEnv* env, jobject,
                                                                     jint docId, jobject status) {
    // Written when the engine has no cell format to report. The six fields named here are -1,
    // which sets them apart from a plain 0, and the others keep their defaults. The initialisers
    // have to stay in the order in which the struct declares its fields, and constexpr requires
    // CellFormatStatus to remain a literal type.
    constexpr qro_write_ctrl::CellFormatStatus UNKNOWN = {.tcMarTop = -1,
                                                          .tcMarLeft = -1,
                                                          .tcMarBottom = -1,
                                                          .tcMarRight = -1,
                                                          .noWrap = -1,
                                                          .tcFitText = -1};
    perform(env, [&](WriteNativeInterface& word) {
        // No Read comes first here, so unlike in getTableFormatStatus nothing of the host's old
        // record is carried into the fallback.
        g_jniConvertUtil.cell.Write(env, word.GetCellFormatStatus(docId).value_or(UNKNOWN), status);
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeTableProperties(JNIEnv* env, jobject,
                                                                           jint docId,
                                                                           jobject status) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        qro_write_ctrl::TableFormatStatus wanted;
        // The engine is asked only once the record has been read. False can therefore mean an
        // unreadable record as well as a refusal by the engine, and the host can't tell which.
        return g_jniConvertUtil.table.Read(env, status, wanted) &&
               word.ChangeTableProperties(docId, wanted);
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeTableCellOptions(
    JNIEnv* env, jobject, jint docId, jboolean forTable, jobject tableStatus, jobject cellStatus) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        qro_write_ctrl::TableFormatStatus table;
        qro_write_ctrl::CellFormatStatus cell;
        // The flag decides which record counts. Only that one is read, so what the other holds
        // makes no difference to the call.
        if (forTable) {
            // The engine gets the flag and exactly one pointer that isn't null: true goes with the
            // table, false with the cell. The two must agree, so change both branches together.
            // The pointer leads to a local struct and is good only during the call.
            return g_jniConvertUtil.table.Read(env, tableStatus, table) &&
                   word.ChangeTableCellOptions(docId, true, &table, nullptr);
        }
        // Reached only when the options are for cells, since the branch above returns in both of
        // its outcomes. A table record that can't be read gives false there and doesn't fall
        // through to the cell record.
        return g_jniConvertUtil.cell.Read(env, cellStatus, cell) &&
               word.ChangeTableCellOptions(docId, false, nullptr, &cell);
    });
}
