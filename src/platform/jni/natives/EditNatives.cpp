/*
 * Forwards editing, clipboard and undo calls, most simply by naming the engine's method. Two calls
 * do more: pasting packs its arguments into Params, with a shape that depends on kind, and the
 * list of undoable steps is turned into Java objects while its native copy is freed. The latter
 * uses g_jniConvertUtil, which JNI_OnLoad has to have initialised.
 */
#include "com_qz_ni_NativeInterface.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/records/JniConvertUtil.h"

// Editing, the clipboard, and undo.

using namespace qro_ni;

void Java_com_qz_ni_NativeInterface_insertText(JNIEnv* env, jobject, jint moduleType, jint docId,
                                               jstring text) {
    perform(env, &NativeInterface::InsertText, moduleType, docId, text);
}

void Java_com_qz_ni_NativeInterface_removeText(JNIEnv* env, jobject, jint moduleType, jint docId) {
    perform(env, &NativeInterface::RemoveText, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_copyContents(JNIEnv* env, jobject, jint moduleType,
                                                 jint docId) {
    perform(env, &NativeInterface::CopyContents, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_cutContents(JNIEnv* env, jobject, jint moduleType, jint docId) {
    perform(env, &NativeInterface::CutContents, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_copyFormat(JNIEnv* env, jobject, jint moduleType, jint docId) {
    perform(env, &NativeInterface::CopyFormat, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_pasteFormat(JNIEnv* env, jobject, jint moduleType, jint docId) {
    perform(env, &NativeInterface::PasteFormat, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_selectWord(JNIEnv* env, jobject, jint moduleType, jint docId) {
    perform(env, &NativeInterface::SelectWord, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_selectParagraph(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId) {
    perform(env, &NativeInterface::SelectParagraph, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_selectAll(JNIEnv* env, jobject, jint moduleType, jint docId) {
    perform(env, &NativeInterface::SelectAll, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_indent(JNIEnv* env, jobject, jint moduleType, jint docId) {
    perform(env, &NativeInterface::Indent, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_outdent(JNIEnv* env, jobject, jint moduleType, jint docId) {
    perform(env, &NativeInterface::Outdent, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_changeMargin(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                 jint left, jint right, jint firstLine) {
    perform(env, &NativeInterface::ChangeMargin, moduleType, docId, left, right, firstLine);
}

void Java_com_qz_ni_NativeInterface_undo(JNIEnv* env, jobject, jint moduleType, jint docId,
                                         jint count, jboolean moveCaret) {
    perform(env, &NativeInterface::Undo, moduleType, docId, count, moveCaret);
}

void Java_com_qz_ni_NativeInterface_redo(JNIEnv* env, jobject, jint moduleType, jint docId,
                                         jint count, jboolean moveCaret) {
    perform(env, &NativeInterface::Redo, moduleType, docId, count, moveCaret);
}

jint Java_com_qz_ni_NativeInterface_getUndoCount(JNIEnv* env, jobject, jint moduleType,
                                                 jint docId) {
    return answer(env, jint(), &NativeInterface::GetUndoCount, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_setUndoMode(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                jboolean mode) {
    perform(env, &NativeInterface::SetUndoMode, moduleType, docId, mode);
}

void Java_com_qz_ni_NativeInterface_setPreviewUndoMode(JNIEnv* env, jobject, jint moduleType,
                                                       jint docId) {
    perform(env, &NativeInterface::SetPreviewUndoMode, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_setMainUndoMode(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jboolean keep) {
    perform(env, &NativeInterface::SetMainUndoMode, moduleType, docId, keep);
}

jboolean Java_com_qz_ni_NativeInterface_isPreviewUndoMode(JNIEnv* env, jobject, jint moduleType,
                                                          jint docId) {
    return answer(env, jboolean(), &NativeInterface::IsPreviewUndoMode, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_pasteContents(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                  jint kind, jstring text) {
    perform(env, [&] {
        // packParams receives the address of this local, not its value, so the variable has to
        // live until PasteContents has returned.
        const int source = kind;
        // Null counts as an empty text, so a non-zero kind can still be packed, with length 0.
        const std::u16string given = readText(env, text).value_or(u"");
        // Counted in UTF-16 units, not characters: "abc" gives 3, and one emoji outside the basic
        // plane gives 2.
        const int length = static_cast<int>(given.size());
        qro_common::Params params = qro_ctrl::packParams(docId, &source);
        // Kind 0 sends two values, the document and the source. For any other kind the text and
        // its length follow: kind 1 with "abc" packs docId, the address of source, "abc" and 3.
        // The reader of the params has to look at the source before it expects the last two.
        if (kind != 0)
            params = qro_ctrl::packParams(docId, &source, given, length);
        g_ani.PasteContents(moduleType, params);
    });
}

jobject Java_com_qz_ni_NativeInterface_getUndoableActionEditList(JNIEnv* env, jobject,
                                                                 jint moduleType, jint docId) {
    return answer(env, jobject(), [&]() -> jobject {
        // The caller owns the vector, and also the strings its pairs point to; this unique_ptr
        // frees only the vector, so the names are left to toHostStep.
        const std::unique_ptr<std::vector<std::pair<int, const std::u16string*>>> steps(
            g_ani.GetUndoableActionEditList(moduleType, docId));
        // No list gives null, which differs from a list without steps: that one still goes to
        // Collect.
        if (!steps)
            return nullptr;
        const auto toHostStep = [&](const auto& step) {
            // Takes over the name, though step is const, and deletes it once the Java object is
            // made. The lambda must run just once for a step, as a second run would use and delete
            // a freed string.
            const std::unique_ptr<const std::u16string> name(step.second);
            // A step without a name keeps its number and passes nullopt, so the missing name isn't
            // turned into an empty text here.
            return g_jniConvertUtil.undo.Create(
                env, {step.first, name ? std::optional(*name) : std::nullopt});
        };
        return g_jniConvertUtil.list.Collect(env, *steps, toHostStep).Release();
    });
}
