/*
 * Answers questions about pages, layout and caret, and converts between places on the screen and
 * places in the text. Plain numbers and flags come straight from the engine. Rectangles and ranges
 * are written into an object that Java passes in, and the returned flag says whether there was
 * something to report. Where the engine gives a bare rectangle, writeIfAny usually decides this by
 * its size; where it gives an optional result, its presence decides.
 */
#include "com_qz_velmoro_write_ni_WriteInterface.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/natives/OpenDocument.h"
#include "platform/jni/records/JniConvertUtil.h"
#include "write/ctrl/navigation/ChangeDisplayFormattingMarks.h"

// The pages of a text document.

using namespace qro_ni;

void Java_com_qz_velmoro_write_ni_WriteInterface_layout(JNIEnv* env, jobject, jint docId,
                                                        jboolean async, jint pageBudget) {
    perform(env, &WriteNativeInterface::Layout, docId, async, pageBudget);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_changePage(JNIEnv* env, jobject, jint docId,
                                                            jint page) {
    perform(env, &WriteNativeInterface::ChangePage, docId, page);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getCurrentPage(JNIEnv* env, jobject, jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetCurrentPage, docId);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getTotalPageCount(JNIEnv* env, jobject,
                                                                   jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetTotalPageCount, docId);
}

jfloat Java_com_qz_velmoro_write_ni_WriteInterface_getContainerLayoutHeight(JNIEnv* env, jobject,
                                                                            jint docId) {
    return answer(env, jfloat(), &WriteNativeInterface::GetContainerLayoutHeight, docId);
}

jfloat Java_com_qz_velmoro_write_ni_WriteInterface_getFittedZoomAtScreen(JNIEnv* env, jobject,
                                                                         jint docId) {
    return answer(env, jfloat(), &WriteNativeInterface::GetFittedZoomAtScreen, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_hasCaret(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::HasCaret, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isTopFirstLine(JNIEnv* env, jobject,
                                                                    jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsTopFirstLine, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isTopLastLine(JNIEnv* env, jobject,
                                                                   jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsTopLastLine, docId);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getLineContentWidth(JNIEnv* env, jobject,
                                                                     jint docId, jint offset) {
    return answer(env, jint(), &WriteNativeInterface::GetLineContentWidth, docId, offset);
}

namespace {

// A rectangle without an area stands for what isn't there.
jboolean writeIfAny(JNIEnv* env, const qro_graphics::Rect& rectangle, jobject bounds) {
    // Both sides must be greater than zero. A rectangle of 600 by 0 gives false, and the Java
    // object isn't touched, because the write comes last in the chain. A failed write gives false
    // as well, so true means that the bounds can be used.
    return rectangle.width > 0 && rectangle.height > 0 &&
           g_jniConvertUtil.bounds.Write(env, rectangle, bounds);
}

// Adds one Java object for each rectangle, in the engine's order and without a check of the size.
// The list belongs to the caller and isn't emptied first, so entries from an earlier call remain
// in it.
void addBounds(JNIEnv* env, const std::vector<qro_graphics::Rect>& rectangles, jobject list) {
    for (const qro_graphics::Rect& rectangle : rectangles) {
        // Declared inside the loop, so each local reference is dropped at the end of its turn.
        // Held until the return to Java, the references would pile up with the number of pages,
        // and JNI has limited room for them. The list keeps its own reference to the object.
        const LocalRef<> bounds = g_jniConvertUtil.bounds.Create(env, rectangle);
        g_jniConvertUtil.list.Add(env, list, bounds.Get());
    }
}

}  // namespace

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_getPageBounds(JNIEnv* env, jobject, jint docId,
                                                                   jint page, jobject bounds) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) {
        return writeIfAny(env, word.GetPageBounds(docId, page), bounds);
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_getLayoutBounds(JNIEnv* env, jobject,
                                                                     jint docId, jobject bounds) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) {
        return writeIfAny(env, word.GetLayoutBounds(docId), bounds);
    });
}

// Unlike the one before, it also tells of an empty layout.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_getContentLayoutBounds(JNIEnv* env, jobject,
                                                                            jint docId,
                                                                            jobject bounds) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        // Written whatever the size, with the page count alone deciding the answer. A layout that
        // has pages but no height thus gives true here and false from getLayoutBounds. When the
        // answer is false, the object has still been overwritten.
        g_jniConvertUtil.bounds.Write(env, word.GetLayoutBounds(docId), bounds);
        return word.GetTotalPageCount(docId) > 0;
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_getPageBoundsListInScreen(JNIEnv* env, jobject,
                                                                           jint docId, jobject list,
                                                                           jboolean unclipped) {
    perform(env, [&](WriteNativeInterface& word) {
        addBounds(env, word.GetPageBoundsListInScreen(docId, unclipped), list);
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_modelToScreen(JNIEnv* env, jobject, jint docId,
                                                                   jboolean atStart,
                                                                   jobject bounds) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) {
        // A result without an area counts as no place, and the object then keeps its old values.
        return writeIfAny(env, word.ModelToScreen(docId, atStart), bounds);
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_getAdjustedCaretLoaction(
    JNIEnv* env, jobject, jint docId, jfloat x, jfloat y, jboolean enterTextBoxes, jobject bounds) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        // The result can be missing, and that is the only test. A place without any width is still
        // written, where writeIfAny would refuse it.
        const auto place = word.GetAdjustedCaretLocation(docId, x, y, enterTextBoxes);
        return place && g_jniConvertUtil.bounds.Write(env, *place, bounds);
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_screenToModel(JNIEnv* env, jobject, jint docId,
                                                                   jfloat x, jfloat y,
                                                                   jobject range) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        // If the point leads to no text, the range object stays as it was and the answer is false.
        const auto found = word.ScreenToModel(docId, x, y);
        return found && g_jniConvertUtil.range.Write(env, *found, range);
    });
}

// In units of UTF-16.
jint Java_com_qz_velmoro_write_ni_WriteInterface_getCharSizeOnCaret(JNIEnv* env, jobject,
                                                                    jint docId, jboolean forward) {
    return answer(env, jint(), [&](WriteNativeInterface& word) -> jint {
        // Code points up to this one fit into a single unit of UTF-16. Those above it take a
        // surrogate pair, which makes two units.
        constexpr char32_t LAST_OF_ONE_UNIT = 0xFFFF;
        const auto character = word.GetCharOnCaret(docId, forward);
        // The comparison adds 0 or 1. The letter A, 0x41, gives 1 + 0 = 1, and an emoji such as
        // 0x1F600 gives 1 + 1 = 2. Without a character at the caret the answer is 0. Java strings
        // count in the same units, so the result can serve as a step in them.
        return character ? 1 + (*character > LAST_OF_ONE_UNIT) : 0;
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_setDisplayFormattingMarks(JNIEnv* env, jobject,
                                                                           jint docId, jint marks) {
    perform(env, [&] {
        // The document is declared in the condition and so stays open for the whole call below. If
        // the id leads to no document, nothing happens, and Java isn't told.
        if (const OpenDocument document(docId); document)
            qro_write_ctrl::setFormattingMarks(*document, marks);
    });
}
