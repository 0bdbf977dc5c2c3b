/*
 * Carries the host's chart calls to the engine, with moduleType and docId picking the module and
 * the document. Calls whose arguments can go on as they are name a NativeInterface method to
 * perform or, when there is a result, to answer; the rest do their work in a lambda. Chart data
 * crosses as a String[][] and is held here as rows of text cells. Definitions take their C linkage
 * from the generated header, so a changed name or parameter list no longer matches what the
 * virtual machine looks up.
 */
#include "com_qz_ni_NativeInterface.h"
#include "platform/jni/HostArrays.h"
#include "platform/jni/natives/Forward.h"

// Charts, which the host itself keeps.

using namespace qro_ni;

void Java_com_qz_ni_NativeInterface_insertChart(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                jint chart) {
    perform(env, &NativeInterface::InsertChart, moduleType, docId, chart);
}

void Java_com_qz_ni_NativeInterface_updateChart(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                jint chart) {
    perform(env, &NativeInterface::UpdateChart, moduleType, docId, chart);
}

void Java_com_qz_ni_NativeInterface_changeChartFormat(JNIEnv* env, jobject, jint moduleType,
                                                      jint docId) {
    perform(env, &NativeInterface::ChangeChartFormat, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_changeChartType(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jint first, jint second) {
    perform(env, &NativeInterface::ChangeChartType, moduleType, docId, first, second);
}

void Java_com_qz_ni_NativeInterface_switchChartRowColumnData(JNIEnv* env, jobject, jint moduleType,
                                                             jint docId) {
    perform(env, &NativeInterface::SwitchChartRowColumnData, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_changeChartElement(JNIEnv* env, jobject, jint moduleType,
                                                       jint docId, jint element) {
    perform(env, &NativeInterface::ChangeChartElement, moduleType, docId, element);
}

void Java_com_qz_ni_NativeInterface_changeChartColor(JNIEnv* env, jobject, jint moduleType,
                                                     jint docId, jint first, jint second) {
    perform(env, &NativeInterface::ChangeChartColor, moduleType, docId, first, second);
}

void Java_com_qz_ni_NativeInterface_changeChartLayout(JNIEnv* env, jobject, jint moduleType,
                                                      jint docId, jint layout) {
    perform(env, &NativeInterface::ChangeChartLayout, moduleType, docId, layout);
}

void Java_com_qz_ni_NativeInterface_changeChartStyle(JNIEnv* env, jobject, jint moduleType,
                                                     jint docId, jint style) {
    perform(env, &NativeInterface::ChangeChartStyle, moduleType, docId, style);
}

jint Java_com_qz_ni_NativeInterface_getChartElementStatus(JNIEnv* env, jobject, jint moduleType,
                                                          jint docId, jint element) {
    return answer(env, jint(), &NativeInterface::GetChartElementStatus, moduleType, docId, element);
}

jobjectArray Java_com_qz_ni_NativeInterface_getChartData(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId) {
    return answer(env, jobjectArray(), [&]() -> jobjectArray {
        NativeInterface::ChartData rows;
        // A failed query and a chart without rows both give null, not an empty array. The check
        // for empty rows also makes rows.front() below valid.
        if (!g_ani.GetChartData(moduleType, docId, rows) || rows.empty())
            return nullptr;
        // The element class is String[], so the array made from it is a String[][] whose rows
        // start as null.
        const LocalRef<jclass> type = findClass(env, "[Ljava/lang/String;");
        LocalRef table(env,
                       env->NewObjectArray(static_cast<jsize>(rows.size()), type.Get(), nullptr));
        // NewObjectArray gives null with an exception pending when memory runs out; it is cleared
        // here and the host gets null.
        if (clearException(env) || !table)
            return nullptr;
        for (size_t i = 0; i < rows.size(); ++i) {
            // The first row sets the width: if it has 3 cells, a row of 2 gains one empty cell and
            // a row of 5 loses its last two.
            rows[i].resize(rows.front().size());  // the host's table is a rectangle
            // The new row is held only by a temporary, so its local reference need not outlast
            // this statement; the table keeps the row alive.
            env->SetObjectArrayElement(table.Get(), static_cast<jsize>(i),
                                       newTexts(env, rows[i]).Get());
        }
        // Release takes the reference out of the wrapper, so it is still valid when the host
        // receives it.
        return table.Release();
    });
}

void Java_com_qz_ni_NativeInterface_setChartData(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                 jobjectArray data) {
    perform(env, [&] {
        // GetArrayLength needs a real array, so null ends the call before the engine is asked.
        if (!data)
            return;
        NativeInterface::ChartData rows(static_cast<size_t>(env->GetArrayLength(data)));
        for (size_t i = 0; i < rows.size(); ++i) {
            const LocalRef row(env, static_cast<jobjectArray>(
                                        env->GetObjectArrayElement(data, static_cast<jsize>(i))));
            // A null row counts as zero columns and stays in the list as an empty row, so the rows
            // after it keep their index. Rows may differ in length here, unlike in getChartData.
            const jsize columns = row ? env->GetArrayLength(row.Get()) : 0;
            for (jsize column = 0; column < columns; ++column) {
                const LocalRef cell(
                    env, static_cast<jstring>(env->GetObjectArrayElement(row.Get(), column)));
                // A null cell becomes an empty text instead of being skipped, which holds the
                // columns in place: {"a", null, "c"} arrives as "a", "", "c".
                rows[i].push_back(readUtf8(env, cell.Get()).value_or(""));
            }
        }
        g_ani.SetChartData(moduleType, docId, rows);
    });
}

jint Java_com_qz_ni_NativeInterface_getChartQuickLayoutTileImage(JNIEnv* env, jobject,
                                                                 jint moduleType, jint docId,
                                                                 jobject tile, jint first,
                                                                 jint second, jint third) {
    // A lambda is used because env and the tile are themselves arguments of the engine's method.
    // tile is a local reference, valid only on this thread and until this call returns.
    return answer(env, jint(), [&]() -> jint {
        return g_ani.GetChartQuickLayoutTileImage(moduleType, docId, env, tile, first, second,
                                                  third);
    });
}

jint Java_com_qz_ni_NativeInterface_getChartSeriesChangeColorTileImage(JNIEnv* env, jobject,
                                                                       jint moduleType, jint docId,
                                                                       jobject tile, jint first,
                                                                       jint second, jint third,
                                                                       jint fourth) {
    return answer(env, jint(), [&]() -> jint {
        return g_ani.GetChartSeriesChangeColorTileImage(moduleType, docId, env, tile, first, second,
                                                        third, fourth);
    });
}

jint Java_com_qz_ni_NativeInterface_getChartStyleTileImage(JNIEnv* env, jobject, jint moduleType,
                                                           jint docId, jobject tile, jint first,
                                                           jint second, jint third) {
    return answer(env, jint(), [&]() -> jint {
        return g_ani.GetChartStyleTileImage(moduleType, docId, env, tile, first, second, third);
    });
}

// The host copies its charts itself, and has other ways to their properties.

void Java_com_qz_ni_NativeInterface_cloneChartData(JNIEnv*, jobject, jint, jint, jint) {}
// An empty body still has to exist: a Java call to a native method without one raises
// UnsatisfiedLinkError.
void Java_com_qz_ni_NativeInterface_getChartTitleProperty(JNIEnv*, jobject, jint, jint) {}
void Java_com_qz_ni_NativeInterface_setChartTitleProperty(JNIEnv*, jobject, jint, jint) {}
void Java_com_qz_ni_NativeInterface_setChartDataLabel(JNIEnv*, jobject, jint, jint) {}
void Java_com_qz_ni_NativeInterface_setChartAxis(JNIEnv*, jobject, jint, jint) {}
void Java_com_qz_ni_NativeInterface_setChartLegend(JNIEnv*, jobject, jint, jint) {}
