/*
 * JNI entry points through which the Java class WriteInterface reaches WriteNativeInterface for
 * the selection, the caret and the text of one document, named by docId in each call. Simple calls
 * hand a member function and the unchanged arguments to answer, or to perform where Java expects
 * no result. Lambdas take over where something has to be converted: ranges are written into a Java
 * object that the caller supplies, and strings are read, cut or created on the way. Nothing is
 * remembered here between calls; what carries over from one call to the next lives behind
 * WriteNativeInterface.
 */
#include "com_qz_velmoro_write_ni_WriteInterface.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/natives/OpenDocument.h"
#include "platform/jni/records/JniConvertUtil.h"

// The selection, the caret and the text.

using namespace qro_ni;

// The exported name spells out the Java package, class and method, so renaming any of them in Java
// needs the same change here. The jboolean() argument is false, a value of the return type given
// to answer beside the call; jint() is likewise 0 and jstring() null.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_hasSelection(JNIEnv* env, jobject,
                                                                  jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::HasSelection, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isHeaderFooterMode(JNIEnv* env, jobject,
                                                                        jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsHeaderFooterMode, docId);
}

// The coordinates and the event number pass through as Java gave them, without scaling or
// translation at this layer. The int that comes back is not interpreted either, so both ends must
// agree on the numbers.
jint Java_com_qz_velmoro_write_ni_WriteInterface_moveSelection(JNIEnv* env, jobject, jint docId,
                                                               jfloat x, jfloat y, jint event) {
    return answer(env, jint(), &WriteNativeInterface::MoveSelection, docId, x, y, event);
}

// Differs from moveSelection in naming the handle that is dragged and in answering with a boolean
// instead of a number.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_moveSelectionHandler(JNIEnv* env, jobject,
                                                                          jint docId, jfloat x,
                                                                          jfloat y, jint event,
                                                                          jboolean startHandle) {
    return answer(env, jboolean(), &WriteNativeInterface::MoveSelectionHandler, docId, x, y, event,
                  startHandle);
}

// Both edges are passed on in the order given. They are not swapped or limited here, so whatever
// rule holds for them is applied by SetRange.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_setRange(JNIEnv* env, jobject, jint docId,
                                                              jint start, jint end) {
    return answer(env, jboolean(), &WriteNativeInterface::SetRange, docId, start, end);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getStoryLength(JNIEnv* env, jobject, jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetStoryLength, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_moveToDotOrMark(JNIEnv* env, jobject,
                                                                     jint docId, jboolean toDot) {
    return answer(env, jboolean(), &WriteNativeInterface::MoveToDotOrMark, docId, toDot);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getSelectionType(JNIEnv* env, jobject,
                                                                  jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetSelectionType, docId);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getStoryType(JNIEnv* env, jobject, jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetStoryType, docId);
}

// The place of the caret is asked through separate queries, this one and the two that follow. Each
// is a call of its own, and nothing here makes their answers exclude one another.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isCaretInBody(JNIEnv* env, jobject,
                                                                   jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsCaretInBody, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isCaretInNote(JNIEnv* env, jobject,
                                                                   jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsCaretInNote, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isCaretInTable(JNIEnv* env, jobject,
                                                                    jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsCaretInTable, docId);
}

// Asks about a point, whereas getSelectionType takes nothing but the document.
jint Java_com_qz_velmoro_write_ni_WriteInterface_checkSelectionType(JNIEnv* env, jobject,
                                                                    jint docId, jfloat x,
                                                                    jfloat y) {
    return answer(env, jint(), &WriteNativeInterface::CheckSelectionType, docId, x, y);
}

// With no result to hand back, this goes through perform, which takes no value of a return type.
void Java_com_qz_velmoro_write_ni_WriteInterface_moveToSelectionWordStart(JNIEnv* env, jobject,
                                                                          jint docId) {
    perform(env, &WriteNativeInterface::MoveToSelectionWordStart, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_selectNextWord(JNIEnv* env, jobject,
                                                                    jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::SelectNextWord, docId);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_removeSelection(JNIEnv* env, jobject, jint docId) {
    perform(env, &WriteNativeInterface::RemoveSelection, docId);
}

// The three modifiers have the same type and stand side by side, so exchanging two of them still
// compiles. Keep the order control, alt, shift the same in Java, here and in ProcessSpecialKey.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_processSpecialKey(
    JNIEnv* env, jobject, jint docId, jint key, jboolean control, jboolean alt, jboolean shift) {
    return answer(env, jboolean(), &WriteNativeInterface::ProcessSpecialKey, docId, key, control,
                  alt, shift);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeRangeForInputOnShape(JNIEnv* env,
                                                                                jobject,
                                                                                jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeRangeForInputOnShape, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isFocusedTextBox(JNIEnv* env, jobject,
                                                                      jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsFocusedTextBox, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isModificableForSelectedText(JNIEnv* env,
                                                                                  jobject,
                                                                                  jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsModificableForSelectedText, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canUndo(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::CanUndo, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canRedo(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::CanRedo, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_hasClipContents(JNIEnv* env, jobject,
                                                                     jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::HasClipContents, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_hasClipFormat(JNIEnv* env, jobject,
                                                                   jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::HasClipFormat, docId);
}

// A range has two edges but a native method returns one value, so the caller passes in a Java
// object to be filled. The lambda is needed because the engine's answer must go through WriteRange
// instead of straight back to Java.
void Java_com_qz_velmoro_write_ni_WriteInterface_getRange(JNIEnv* env, jobject, jint docId,
                                                          jobject range) {
    perform(env, [&](WriteNativeInterface& word) {
        g_jniConvertUtil.WriteRange(env, word.GetRange(docId), range);
    });
}

// Takes the same path as getRange and differs just in the question put to the engine.
void Java_com_qz_velmoro_write_ni_WriteInterface_getInformedRange(JNIEnv* env, jobject, jint docId,
                                                                  jobject range) {
    perform(env, [&](WriteNativeInterface& word) {
        g_jniConvertUtil.WriteRange(env, word.GetInformedRange(docId), range);
    });
}

// An open document without blanks there answers -1 and -1.
void Java_com_qz_velmoro_write_ni_WriteInterface_getWhitespaceRange(JNIEnv* env, jobject,
                                                                    jint docId, jint start,
                                                                    jint end, jobject range) {
    // There are three outcomes: no edges at all for a document that is not open, -1 and -1 for an
    // open one without blanks, and otherwise the blanks found. If the engine finds 5 and 8, those
    // two numbers are passed on.
    perform(env, [&](WriteNativeInterface& word) {
        // Stays empty unless the document is open, which keeps that case apart from the pair -1
        // and -1.
        std::optional<RangeEdges> edges;
        if (OpenDocument(docId)) {
            const auto blanks = word.GetWhitespaceRange(docId, start, end);
            // Both branches build a RangeEdges so that the conditional has a single type.
            edges = blanks ? RangeEdges(blanks->first, blanks->second) : RangeEdges(-1, -1);
        }
        // Runs in all three cases, also with empty edges, so WriteRange is what decides how a
        // document that is not open shows up in the Java object.
        g_jniConvertUtil.WriteRange(env, edges, range);
    });
}

// Unlike the getters above, this one tells the caller whether the object was filled: false means
// that the engine gave no edges or that writing them did not succeed.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_adjustDeleteRange(JNIEnv* env, jobject,
                                                                       jint docId, jint start,
                                                                       jint end, jobject range) {
    // The return type is spelled out because the && below yields bool, while Java expects a
    // jboolean, which is an unsigned 8-bit number.
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        const auto edges = word.AdjustDeleteRange(docId, start, end);
        // The edges are tested first, so without them nothing is dereferenced and the Java object
        // is left alone. The range record is written directly because the result of Write is
        // needed here.
        return edges && g_jniConvertUtil.range.Write(env, {edges->first, edges->second}, range);
    });
}

// The character travels as a jint and not as a 16-bit jchar, so the type also has room for code
// points above 0xFFFF and for negative answers.
jint Java_com_qz_velmoro_write_ni_WriteInterface_getChar(JNIEnv* env, jobject, jint docId,
                                                         jint offset) {
    return answer(env, jint(), &WriteNativeInterface::GetChar, docId, offset);
}

// The last argument is a length and not an end as in setRange. To ask for what lies between 10 and
// 15, a caller passes 10 and 5.
jstring Java_com_qz_velmoro_write_ni_WriteInterface_getText(JNIEnv* env, jobject, jint docId,
                                                            jint start, jint length) {
    return answer(env, jstring(), &WriteNativeInterface::GetText, docId, start, length);
}

jstring Java_com_qz_velmoro_write_ni_WriteInterface_getTextInBody(JNIEnv* env, jobject, jint docId,
                                                                  jint start, jint length) {
    return answer(env, jstring(), &WriteNativeInterface::GetTextInBody, docId, start, length);
}

// Needs no offsets, since the engine works from the selection it holds for the document.
jstring Java_com_qz_velmoro_write_ni_WriteInterface_getSelectedText(JNIEnv* env, jobject,
                                                                    jint docId) {
    return answer(env, jstring(), &WriteNativeInterface::GetSelectedText, docId);
}

// The text that was copied; other kinds are empty.
jstring Java_com_qz_velmoro_write_ni_WriteInterface_getClipContents(JNIEnv* env, jobject,
                                                                    jint docId, jint mimeType) {
    // A kind other than TEXT does not reach GetClipContents; Java then gets a string made from
    // empty text instead of null. Release hands the bare jstring out of the object that newText
    // returns, as a native method has to return a plain reference.
    return answer(env, jstring(), [&](WriteNativeInterface& word) {
        constexpr jint TEXT = 1;
        return newText(env, mimeType == TEXT ? word.GetClipContents(docId) : std::u16string())
            .Release();
    });
}

// The length says how much of the text is meant.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_replaceText(JNIEnv* env, jobject, jint docId,
                                                                 jint start, jint end, jstring text,
                                                                 jint length, jint breakKind,
                                                                 jboolean composing,
                                                                 jboolean collapse) {
    // The text is checked and cut before ReplaceText is called, so a refused call leaves the
    // document as it was.
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        auto given = readText(env, text);
        // A negative length has to be refused before the cast below. As a size_t, -1 becomes the
        // largest value, the minimum would pick the full size, and the whole text would be
        // inserted.
        if (!given || length < 0)
            return false;
        // The minimum keeps resize from growing the string and filling it with null characters.
        // For a text of 5 units, a length of 3 keeps the first 3, and a length of 9 keeps all 5.
        given->resize(std::min(given->size(), static_cast<size_t>(length)));
        return word.ReplaceText(docId, start, end, *given, breakKind, composing, collapse);
    });
}
