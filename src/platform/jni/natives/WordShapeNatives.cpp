/*
 * Lets the host select, arrange, group, change and remove shapes, and set watermarks, in a text
 * document. Plain calls go through answer to one WriteNativeInterface method. Calls with a shape
 * or watermark record use g_jniConvertUtil, which reads the Java object into a C++ struct before
 * the engine call or writes the engine's struct into it afterwards. getSelectedShapeList instead
 * goes to the open document itself. When the engine has nothing to report, some functions write a
 * default record and others leave the host's record alone, and callers can depend on that
 * difference.
 */
#include "com_qz_velmoro_write_ni_WriteInterface.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/natives/OpenDocument.h"
#include "platform/jni/records/JniConvertUtil.h"
#include "write/ctrl/queries/PointQueries.h"

// The shapes of a text document, and its watermarks.

using namespace qro_ni;

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_selectShape(JNIEnv* env, jobject, jint docId,
                                                                 jfloat x, jfloat y,
                                                                 jboolean multiple) {
    return answer(env, jboolean(), &WriteNativeInterface::SelectShape, docId, x, y, multiple);
}

// The area is a corner and a size, not two corners: x 10 with width 30 reaches to 40. A right edge
// passed as the width would select too much.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_selectIntersectedShapes(JNIEnv* env, jobject,
                                                                             jint docId, jfloat x,
                                                                             jfloat y, jfloat width,
                                                                             jfloat height) {
    return answer(env, jboolean(), &WriteNativeInterface::SelectIntersectedShapes, docId, x, y,
                  width, height);
}

// The two position numbers go on without a range check, as do wrapType and order in the next two
// functions. A new constant on the Java side therefore needs its counterpart in the engine.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_positionShapeWithTextWrapping(
    JNIEnv* env, jobject, jint docId, jint horizontal, jint vertical) {
    return answer(env, jboolean(), &WriteNativeInterface::PositionShapeWithTextWrapping, docId,
                  horizontal, vertical);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeShapeWrapType(JNIEnv* env, jobject,
                                                                         jint docId,
                                                                         jint wrapType) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeShapeWrapType, docId, wrapType);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeShapeZIndex(JNIEnv* env, jobject,
                                                                       jint docId, jint order) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeShapeZIndex, docId, order);
}

// Grouping and ungrouping name no shapes. With docId as the sole argument, the engine acts on what
// it holds for that document. The two canDo questions below take the same argument, so a host can
// ask before it offers the command.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeShapeGrouping(JNIEnv* env, jobject,
                                                                         jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeShapeGrouping, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeShapeUngrouping(JNIEnv* env, jobject,
                                                                           jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeShapeUngrouping, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canDoGroupingShapes(JNIEnv* env, jobject,
                                                                         jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::CanDoGroupingShapes, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canDoUngroupingShapes(JNIEnv* env, jobject,
                                                                           jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::CanDoUngroupingShapes, docId);
}

// Unlike the grouping calls above, this asks about one shape by its id.
jint Java_com_qz_velmoro_write_ni_WriteInterface_getKindOfGroupShape(JNIEnv* env, jobject,
                                                                     jint docId, jint shapeId) {
    return answer(env, jint(), &WriteNativeInterface::GetKindOfGroupShape, docId, shapeId);
}

// The story comes before the shape. storyId, shapeId and count are jints in a row, so a swapped
// pair would compile and address something else. removeScribbleShape takes the same arguments in
// the same order.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_removeShape(JNIEnv* env, jobject, jint docId,
                                                                 jint storyId, jint shapeId,
                                                                 jint count,
                                                                 jboolean bringIntoView) {
    return answer(env, jboolean(), &WriteNativeInterface::RemoveShape, docId, storyId, shapeId,
                  count, bringIntoView);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_removeScribbleShape(JNIEnv* env, jobject,
                                                                         jint docId, jint storyId,
                                                                         jint shapeId, jint count,
                                                                         jboolean bringIntoView) {
    return answer(env, jboolean(), &WriteNativeInterface::RemoveScribbleShape, docId, storyId,
                  shapeId, count, bringIntoView);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canInsertTextbox(JNIEnv* env, jobject,
                                                                      jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::CanInsertTextbox, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeTextBoxVAlign(JNIEnv* env, jobject,
                                                                         jint docId,
                                                                         jint alignment) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeTextBoxVAlign, docId, alignment);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeTextBoxTextFlow(JNIEnv* env, jobject,
                                                                           jint docId,
                                                                           jint textFlow) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeTextBoxTextFlow, docId, textFlow);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_removeWaterMark(JNIEnv* env, jobject,
                                                                     jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::RemoveWaterMark, docId);
}

// Records come from the engine in pixels of the view, and go to it in twips.

jint Java_com_qz_velmoro_write_ni_WriteInterface_checkShape(JNIEnv* env, jobject, jint docId,
                                                            jfloat x, jfloat y, jobject info) {
    // The result is 1 when there is a shape for the point and 0 when there is none, and info is
    // written in both cases. The host should go by the number and not by whether the record has
    // changed.
    return answer(env, jint(), [&](WriteNativeInterface& word) -> jint {
        const auto shape = word.CheckShape(docId, x, y);
        // Without a shape a default ShapeInfo is written, so a record that the host reuses doesn't
        // keep the shape of an earlier hit. value_or copies and leaves the optional as it was, so
        // has_value still holds below.
        g_jniConvertUtil.shape.Write(env, shape.value_or(qro_write_ctrl::ShapeInfo()), info);
        return shape.has_value();
    });
}

// Nothing is returned, so the host can tell that there is no selected shape only from the default
// ShapeInfo that is written then.
void Java_com_qz_velmoro_write_ni_WriteInterface_getSelectedShapeInfo(JNIEnv* env, jobject,
                                                                      jint docId, jobject info) {
    perform(env, [&](WriteNativeInterface& word) {
        g_jniConvertUtil.shape.Write(
            env, word.GetSelectedShapeInfo(docId).value_or(qro_write_ctrl::ShapeInfo()), info);
    });
}

// The record names the shape. It stays as it is for one that isn't selected.
void Java_com_qz_velmoro_write_ni_WriteInterface_updateSelectedShapeInfo(JNIEnv* env, jobject,
                                                                         jint docId, jobject info) {
    perform(env, [&](WriteNativeInterface& word) {
        // Of this struct only the id is used. The other values the host has put into the record
        // don't go to the engine; on success they are replaced by what the engine reports for that
        // shape.
        qro_write_ctrl::ShapeInfo wanted;
        // Without a readable record there is no id to ask for, so this leaves before the engine is
        // called.
        if (!g_jniConvertUtil.shape.Read(env, info, wanted))
            return;
        if (const auto shape = word.UpdateSelectedShapeInfo(docId, wanted.id))
            g_jniConvertUtil.shape.Write(env, *shape, info);
    });
}

// Writes only when the engine has a copied shape; otherwise info keeps its old content, unlike in
// getSelectedShapeInfo. As nothing is returned, a host that must tell the two cases apart has to
// preset the record and look at it afterwards.
void Java_com_qz_velmoro_write_ni_WriteInterface_getCopiedShapeInfo(JNIEnv* env, jobject,
                                                                    jint docId, jobject info) {
    perform(env, [&](WriteNativeInterface& word) {
        if (const auto shape = word.GetCopiedShapeInfo(docId))
            g_jniConvertUtil.shape.Write(env, *shape, info);
    });
}

jobject Java_com_qz_velmoro_write_ni_WriteInterface_getSelectedShapeList(JNIEnv* env, jobject,
                                                                         jint docId) {
    // This lambda takes no WriteNativeInterface, because the list comes from a query function that
    // works on the document.
    return answer(env, jobject(), [&]() -> jobject {
        // Declared for the whole lambda, so that the document is still there while the query below
        // reads from it.
        const OpenDocument document(docId);
        // The order counts: a document that isn't there has to be ruled out before its view is
        // asked for. Without a page flow layout the result is null as well, so Java code must be
        // ready for null and not just for an empty list.
        if (!document || !document->GetDocumentView()->GetPageFlowLayout())
            return nullptr;
        // Makes the Java object for one shape of the query's result, through the same converter
        // that fills the records above.
        const auto toHostShape = [&](const auto& shape) {
            return g_jniConvertUtil.shape.Create(env, shape);
        };
        // Release passes the list's local reference to the caller. Without it the holder would
        // drop the reference before Java gets it.
        return g_jniConvertUtil.list
            .Collect(env, qro_write_ctrl::getSelectedShapeInfos(*document), toHostShape)
            .Release();
    });
}

// The last number has no name and isn't passed on, so shape 5 with 0 and shape 5 with 9 get the
// same answer. It remains in the signature because that has to match the Java declaration.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isShapeSelected(JNIEnv* env, jobject,
                                                                     jint docId, jint shapeId,
                                                                     jint) {
    return answer(env, jboolean(), &WriteNativeInterface::IsShapeSelected, docId, shapeId);
}

namespace {

// Calls the function with what the shape was and what it shall be.
template <typename Function>
jboolean changeShape(JNIEnv* env, jobject before, jobject after, const Function& change) {
    // Shared by the three calls below that carry a drag phase. The function is captured by
    // reference, so it is good only while changeShape runs.
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        // The first is the old state and the second the new one. Both come in as jobject, so the
        // compiler won't notice a swapped before and after.
        qro_write_ctrl::ShapeInfo infos[2];
        // The && chain sets the order: read before, read after, then make the change. If one of
        // the records can't be read, the result is false and the change isn't attempted with a
        // half-filled pair.
        return g_jniConvertUtil.shape.Read(env, before, infos[0]) &&
               g_jniConvertUtil.shape.Read(env, after, infos[1]) &&
               change(word, infos[0], infos[1]);
    });
}

}  // namespace

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeShapeInlinePosition(
    JNIEnv* env, jobject, jint docId, jint dragPhase, jobject before, jobject after) {
    return changeShape(env, before, after, [&](auto& word, const auto& from, const auto& to) {
        // The cast keeps 0, 1 or 2 as they are, but -1 would arrive as 4294967295, so a negative
        // phase doesn't look negative to the engine.
        return word.ChangeShapeInlinePosition(docId, static_cast<unsigned int>(dragPhase), from,
                                              to);
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeShapeBounds(
    JNIEnv* env, jobject, jint docId, jint dragPhase, jobject before, jobject after,
    jboolean keepOutOfUndo, jboolean pictureChanged, jboolean significant) {
    return changeShape(env, before, after, [&](auto& word, const auto& from, const auto& to) {
        // The three flags follow the two records in the order keepOutOfUndo, pictureChanged,
        // significant, and so they do in changeShapeRotation. They are alike in type, so a mix-up
        // would compile.
        return word.ChangeShapeBounds(docId, static_cast<unsigned int>(dragPhase), from, to,
                                      keepOutOfUndo, pictureChanged, significant);
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeShapeRotation(
    JNIEnv* env, jobject, jint docId, jint dragPhase, jobject before, jobject after,
    jboolean keepOutOfUndo, jboolean pictureChanged, jboolean significant) {
    return changeShape(env, before, after, [&](auto& word, const auto& from, const auto& to) {
        return word.ChangeShapeRotation(docId, static_cast<unsigned int>(dragPhase), from, to,
                                        keepOutOfUndo, pictureChanged, significant);
    });
}

// text and fontName are handed to answer as jstrings, while insertPictureWaterMark below converts
// its path itself.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertTextWaterMark(
    JNIEnv* env, jobject, jint docId, jstring text, jstring fontName, jint fontSize, jint color,
    jboolean semiTransparent, jboolean rotated) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertTextWaterMark, docId, text,
                  fontName, fontSize, color, semiTransparent, rotated);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertPictureWaterMark(
    JNIEnv* env, jobject, jint docId, jstring path, jint scale, jboolean washout) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        // file owns the converted path and the engine gets a pointer into it, so it has to outlive
        // the call. The pointer is good only until this lambda returns.
        const auto file = readUtf8(env, path);
        // When there is no converted path, the engine is still called, with a null pointer, and
        // its answer is what the host sees.
        return word.InsertPictureWaterMark(docId, file ? &*file : nullptr, scale, washout);
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_getWaterMarkInfo(JNIEnv* env, jobject, jint docId,
                                                                  jobject info) {
    perform(env, [&](WriteNativeInterface& word) {
        // Without a watermark the record stays as the host passed it, as in getCopiedShapeInfo. A
        // reused record can therefore still describe an earlier watermark.
        if (const auto watermark = word.GetWaterMarkInfo(docId))
            g_jniConvertUtil.watermark.Write(env, *watermark, info);
    });
}
