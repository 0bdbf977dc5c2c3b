/*
 * Passes view commands of the Java host, such as zooming, scrolling and moving the caret, on to
 * the engine and brings positions, scroll data and bounds back. Plain commands are forwarded as
 * member pointers through perform, and queries with a result through answer, which also takes a
 * default of the result type. Where a record has to cross over, a lambda fetches it from the
 * engine and g_jniConvertUtil either creates a Java object from it or writes it into one that the
 * caller supplies.
 */
#include "com_qz_ni_NativeInterface.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/natives/OpenDocument.h"
#include "platform/jni/records/JniConvertUtil.h"

// The view of a document, and its position in it.

using namespace qro_ni;

void Java_com_qz_ni_NativeInterface_changeZoom(JNIEnv* env, jobject, jint moduleType, jint docId,
                                               jfloat zoom) {
    perform(env, &NativeInterface::ChangeZoom, moduleType, docId, zoom);
}

jfloat Java_com_qz_ni_NativeInterface_getZoom(JNIEnv* env, jobject, jint moduleType, jint docId) {
    // The default is 1 and not jfloat(), which would be 0: a host that multiplies or divides by
    // the zoom can carry on with 1.
    return answer(env, jfloat(1), &NativeInterface::GetZoom, moduleType, docId);
}

jobject Java_com_qz_ni_NativeInterface_getPosition(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId) {
    return answer(env, jobject(), [&]() -> jobject {
        // Has to be a named object: it then lives until the lambda ends and spans both the lookup
        // and the conversion of what the pointer refers to. A temporary would be gone before
        // GetPosition runs.
        const OpenDocument document(docId);
        const qro_common::Position* position = g_ani.GetPosition(moduleType, docId);
        // Release() takes the new reference out of its wrapper, so that it can be returned to
        // Java. Without a position the host gets null.
        return position ? g_jniConvertUtil.position.Create(env, *position).Release() : nullptr;
    });
}

jboolean Java_com_qz_ni_NativeInterface_getPosition2(JNIEnv* env, jobject, jint moduleType,
                                                     jint docId, jobject out) {
    // Fills the caller's object where getPosition creates a new one, which spares an allocation
    // when the host asks often.
    return answer(env, jboolean(), [&]() -> jboolean {
        const OpenDocument document(docId);
        const qro_common::Position* position = g_ani.GetPosition(moduleType, docId);
        // Without a position Write isn't reached, so out keeps its old contents and the host gets
        // false.
        return position && g_jniConvertUtil.position.Write(env, *position, out);
    });
}

// Takes neither a module type nor a document, so the size isn't tied to one document as the zoom
// and the moves are.
void Java_com_qz_ni_NativeInterface_onSizeChanged(JNIEnv* env, jobject, jint width, jint height) {
    perform(env, &NativeInterface::OnSizeChanged, width, height);
}

void Java_com_qz_ni_NativeInterface_moveBy(JNIEnv* env, jobject, jint moduleType, jint docId,
                                           jfloat dx, jfloat dy) {
    perform(env, &NativeInterface::MoveBy, moduleType, docId, dx, dy);
}

void Java_com_qz_ni_NativeInterface_moveTo(JNIEnv* env, jobject, jint moduleType, jint docId,
                                           jfloat x, jfloat y) {
    perform(env, &NativeInterface::MoveTo, moduleType, docId, x, y);
}

void Java_com_qz_ni_NativeInterface_informPosition(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId, jfloat x, jfloat y, jboolean first,
                                                   jboolean second, jboolean third) {
    perform(env, &NativeInterface::InformPosition, moduleType, docId, x, y, first, second, third);
}

void Java_com_qz_ni_NativeInterface_selectPosition(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId) {
    perform(env, &NativeInterface::SelectPosition, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_navigate(JNIEnv* env, jobject, jint moduleType, jint docId,
                                             jint target, jboolean extend, jboolean byWord) {
    perform(env, &NativeInterface::Navigate, moduleType, docId, target, extend, byWord);
}

void Java_com_qz_ni_NativeInterface_goToWhatNumber(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId, jint what, jint number, jint mode) {
    perform(env, &NativeInterface::GoToWhatNumber, moduleType, docId, what, number, mode);
}

void Java_com_qz_ni_NativeInterface_setCaretBlink(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                  jboolean blink) {
    // A member of ModuleNativeInterface, not of NativeInterface as in the commands above, so
    // moduleType has to lead to a module first.
    perform(env, &ModuleNativeInterface::SetCaretBlink, moduleType, docId, blink);
}

jboolean Java_com_qz_ni_NativeInterface_isCaretVisible(JNIEnv* env, jobject, jint moduleType,
                                                       jint docId) {
    return answer(env, jboolean(), &ModuleNativeInterface::IsCaretVisible, moduleType, docId);
}

jboolean Java_com_qz_ni_NativeInterface_getScrollInfo(JNIEnv* env, jobject, jint, jint docId,
                                                      jobject out) {
    // The module type from the host is left unnamed and has no effect: the lambda asks for
    // WriteNativeInterface, so the scroll data comes from there whatever the host passes.
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        const OpenDocument document(docId);
        const qro_common::ScrollInfo* scroll = word.GetScrollInfo(docId);
        return scroll && g_jniConvertUtil.scroll.Write(env, *scroll, out);
    });
}

void Java_com_qz_ni_NativeInterface_getCaretBounds(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId, jobject out) {
    perform(env, [&] {
        // With no module for the type, out stays as it was, and since nothing is returned the host
        // can't tell. A host that needs to know can preset the object with values of its own.
        if (ModuleNativeInterface* module = findModule(moduleType))
            g_jniConvertUtil.bounds.Write(env, module->GetCaretBounds(docId), out);
    });
}

void Java_com_qz_ni_NativeInterface_getModifiedBounds(JNIEnv* env, jobject, jint moduleType,
                                                      jint docId, jobject out) {
    perform(env, [&] {
        // Follows the same rule as getCaretBounds: an unknown module type leaves out unchanged.
        // The bounds go straight into Write, so even a temporary result lives until the copy to
        // Java is done.
        if (ModuleNativeInterface* module = findModule(moduleType))
            g_jniConvertUtil.bounds.Write(env, module->GetModifiedBounds(docId), out);
    });
}
