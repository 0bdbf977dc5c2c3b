/*
 * Passes the host's requests about documents and files to the engine. Strings from Java may be
 * null, so each method that reads one itself decides between giving up, as for a path, and going
 * on with an empty text, as for a password or folder. Getters hand answer a value to fall back on,
 * such as zero, false or -1. Fonts must be started before a document can be opened.
 */
#include "com_qz_ni_NativeInterface.h"
#include "fonts/FontManager.h"
#include "platform/icu/DetectTextEncoding.h"
#include "platform/jni/HostArrays.h"
#include "platform/jni/HostColor.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/natives/OpenDocument.h"
#include "write/Password.h"

// Documents and files. Every native method of the host is declared by the header that is made from
// its Java class, and named after it.

using namespace qro_ni;

void Java_com_qz_ni_NativeInterface_open(JNIEnv* env, jobject, jint, jstring path, jstring password,
                                         jint fileType, jstring encoding, jstring folder,
                                         jboolean async) {
    perform(env, [&] {
        // The path is needed and so are the fonts; without either the call ends here, and as open
        // returns nothing, the host gets no sign of it from this method.
        const auto file = readUtf8(env, path);
        if (!file || !qro_common::FontManager::instance)
            return;  // every document has fonts
        std::string textEncoding = readUtf8(env, encoding).value_or("");
        // Null and empty encodings are treated alike: both ask DetectTextEncoding, while a name
        // such as "UTF-8" is passed on unchanged.
        if (textEncoding.empty())
            textEncoding = DetectTextEncoding(*file);
        // Module 0 is used whatever number the host passed. The converted password and folder are
        // temporaries that live until Open returns, so even an asynchronous open can't keep these
        // pointers for later.
        g_ani.Open(0, file->c_str(), readUtf8(env, password).value_or("").c_str(), fileType,
                   textEncoding.c_str(), readUtf8(env, folder).value_or("").c_str(), async);
    });
}

void Java_com_qz_ni_NativeInterface_close(JNIEnv* env, jobject, jint moduleType, jint docId) {
    perform(env, &NativeInterface::Close, moduleType, docId);
}

jint Java_com_qz_ni_NativeInterface_getDocumentOpenCount(JNIEnv* env, jobject) {
    return answer(env, jint(), &NativeInterface::GetDocumentOpenCount);
}

jint Java_com_qz_ni_NativeInterface_getDocumentBackgroundColor(JNIEnv* env, jobject,
                                                               jint moduleType, jint docId) {
    // The conversion is outside answer, so the fallback 0 goes through toHostColor as well. The
    // view's background colour further down is passed in both directions without it.
    return toHostColor(answer(env, jint(), &NativeInterface::GetDocumentColor, moduleType, docId));
}

jint Java_com_qz_ni_NativeInterface_getFileType(JNIEnv* env, jobject, jint moduleType,
                                                jstring path) {
    return answer(env, jint(), [&]() -> jint {
        // The question goes to the module itself and not through g_ani; 0 is the answer when there
        // is no such module or the path is null.
        ModuleNativeInterface* module = findModule(moduleType);
        const auto file = readUtf8(env, path);
        return module && file ? module->GetFileType(file->c_str()) : 0;
    });
}

void Java_com_qz_ni_NativeInterface_requestStopFiltering(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId) {
    perform(env, &NativeInterface::RequestStopFiltering, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_stopBackgroundJob(JNIEnv* env, jobject, jint moduleType,
                                                      jint docId) {
    perform(env, &NativeInterface::StopBackgroundJob, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_pauseBackgroundJob(JNIEnv* env, jobject, jint moduleType,
                                                       jint docId) {
    perform(env, &NativeInterface::PauseBackgroundJob, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_resumeBackgroundJob(JNIEnv* env, jobject, jint moduleType,
                                                        jint docId) {
    perform(env, &NativeInterface::ResumeBackgroundJob, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_setMode(JNIEnv* env, jobject, jint moduleType, jint docId,
                                            jint mode) {
    perform(env, &NativeInterface::SetMode, moduleType, docId, mode);
}

jboolean Java_com_qz_ni_NativeInterface_canDocumentBePreviewed(JNIEnv* env, jobject,
                                                               jint moduleType, jint docId) {
    return answer(env, jboolean(), &NativeInterface::CanDocumentBePreviewed, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_setDocumentViewBackgroundColor(JNIEnv* env, jobject,
                                                                   jint moduleType, jint docId,
                                                                   jint color) {
    perform(env, &NativeInterface::SetDocumentViewBackgroundColor, moduleType, docId, color);
}

jint Java_com_qz_ni_NativeInterface_getDocumentViewBackgroundColor(JNIEnv* env, jobject,
                                                                   jint moduleType, jint docId) {
    return answer(env, jint(), &NativeInterface::GetDocumentViewBackgroundColor, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_setDisplaySelection(JNIEnv* env, jobject, jint moduleType,
                                                        jint docId, jboolean show) {
    perform(env, &NativeInterface::SetDisplaySelection, moduleType, docId, show);
}

void Java_com_qz_ni_NativeInterface_setDisplayCaret(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jboolean show) {
    perform(env, &NativeInterface::SetDisplayCaret, moduleType, docId, show);
}

void Java_com_qz_ni_NativeInterface_setDisplayComment(JNIEnv* env, jobject, jint moduleType,
                                                      jint docId, jboolean show) {
    perform(env, &NativeInterface::SetDisplayComment, moduleType, docId, show);
}

void Java_com_qz_ni_NativeInterface_changeDisplayFormattingMarks(JNIEnv* env, jobject,
                                                                 jint moduleType, jint docId,
                                                                 jint marks) {
    perform(env, &NativeInterface::ChangeDisplayFormattingMarks, moduleType, docId, marks);
}

void Java_com_qz_ni_NativeInterface_setInputLanguage(JNIEnv* env, jobject, jstring tag) {
    // No module or document is named, so this call does not tie the language to one document.
    perform(env, &NativeInterface::SetInputLanguage, tag);
}

jboolean Java_com_qz_ni_NativeInterface_isOverwriteMode(JNIEnv* env, jobject) {
    return answer(env, jboolean(), &NativeInterface::IsOverwriteMode);
}

void Java_com_qz_ni_NativeInterface_save(JNIEnv* env, jobject, jint moduleType, jint docId,
                                         jstring path, jint format) {
    perform(env, [&] {
        // A null path skips the save without a word to the host.
        if (const auto file = readUtf8(env, path))
            g_ani.Save(moduleType, docId, file->c_str(), format);
    });
}

jboolean Java_com_qz_ni_NativeInterface_isLargeFile(JNIEnv* env, jobject, jint moduleType,
                                                    jstring path, jint fileType, jint level) {
    return answer(env, jboolean(), [&]() -> jboolean {
        const auto file = readUtf8(env, path);
        // A null path is answered false before the engine is asked, so false does not prove that
        // the file is small.
        return file && g_ani.IsLargeFile(moduleType, file->c_str(), fileType, level);
    });
}

jboolean Java_com_qz_ni_NativeInterface_password(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                 jstring password, jint mode) {
    return answer(env, jboolean(), [&]() -> jboolean {
        // The password is read as UTF-16 here, while open passes UTF-8. Null becomes an empty text
        // and the call still goes on; mode selects what is done, and hasWritePassword below uses
        // the same method with a mode of its own.
        return g_ani.Password(moduleType, docId, readText(env, password).value_or(u""), mode);
    });
}

// The module is always the word processor.
jint Java_com_qz_ni_NativeInterface_getMode(JNIEnv* env, jobject, jint, jint docId) {
    // The fallback -1 keeps a query that got no answer apart from a mode of 0, which jint() would
    // not.
    return answer(env, jint(-1), &NativeInterface::GetMode, 0, docId);
}

jboolean Java_com_qz_ni_NativeInterface_hasWritePassword(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId) {
    return answer(env, jboolean(), [&]() -> jboolean {
        // Modules other than 0 are answered false without a call, since && stops at the first
        // false operand.
        return moduleType == 0 &&
               g_ani.Password(moduleType, docId, u"", qro_write_ctrl::Password::HAS_WRITE_PASSWORD);
    });
}

jobjectArray Java_com_qz_ni_NativeInterface_getFontNames(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId, jint kind) {
    return answer(env, jobjectArray(), [&] {
        // The vector holds bare pointers and frees none of the names. They need to stay valid only
        // until newTexts has made Java strings from them.
        std::vector<const char*> names;
        g_ani.GetFontNames(moduleType, docId, kind, names);
        return newTexts(env, names).Release();
    });
}
