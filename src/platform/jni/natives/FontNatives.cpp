/*
 * Starts, stops and questions the engine's shared FontManager on behalf of the host. Starting and
 * building go through begin, which checks the folder and supplies an extracter made with a
 * Java-side object; stopping goes through stopFonts, which open documents can hold off. Queries
 * that work in a lambda read FontManager::instance anew and have an answer ready for when it is
 * null. The plain and ForWrite variants of a call share their work and differ in logging at most.
 */
#include "com_qz_common_font_AndroidFontManager.h"
#include "com_qz_common_font_MainActivity.h"
#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "fonts/metrics/FontMetrics.h"
#include "platform/fonts/AndroidFonts.h"
#include "platform/jni/JavaFontExtracter.h"
#include "platform/jni/Library.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/records/JniFontUtil.h"
#include "write/WriteActionContext.h"

// The fonts, without which nothing can be opened. Until they have been started, questions are
// answered as for a font that nobody knows.

using namespace qro_ni;
using qro_common::FontManager;

namespace {

// Made on first use, on a thread of the host, and kept for the fonts that are started later.
JavaFontExtracter* getExtracter(JNIEnv* env) {
    // A static local is initialised once, and threads that arrive meanwhile wait for it, so there
    // is one extracter. Only the first caller's env is used. The glue object is made first because
    // the extracter is built on it.
    static JavaFontExtracter* extracter = [env] {
        nativeInterfaceFontGlue = new HostObject(env, "com/qz/common/font/AndroidFontExtracter");
        return new JavaFontExtracter(env, *nativeInterfaceFontGlue);
    }();
    return extracter;
}

using Begin = bool (*)(IFontExtracter* host, const std::string& storageFolder);

// Gives false for a null or empty folder, and then && stops before getExtracter, so such a path
// makes no Java object. The function pointer lets building and starting share these checks.
bool begin(JNIEnv* env, jstring path, Begin function) {
    return answer(env, false, [&] {
        const auto folder = readUtf8(env, path);
        return folder && !folder->empty() && function(getExtracter(env), *folder);
    });
}

// Hosts that end an activity may have documents open, which can't be laid out, drawn or saved
// without fonts: they keep theirs.
void stopFonts() {
    const qro_ctrl::ActionContext* documents =
        g_ani.GetActionContext(qro_write_ctrl::WriteActionContext::DOCUMENT_TYPE);
    // Fonts stop when there is no context or it has no sessions. One open session is enough to
    // keep them, and the host isn't told, as both callers return nothing.
    if (!documents || documents->GetDocumentSessions().empty())
        StopAndroidFonts();
}

void logStep(int step) {
    qro_base::Log(qro_base::LogPriority::Error, qro_base::PROFILE_TAG,
                  "jboolean Java_com_qz_common_font_AndroidFontManager_initializeForWrite %d ",
                  step);
}

}  // namespace

void Java_com_qz_common_font_AndroidFontManager_build(JNIEnv* env, jobject, jstring path) {
    // The result of begin is dropped: the host can't learn from this call whether the build
    // worked.
    begin(env, path, BuildAndroidFonts);
}

jboolean Java_com_qz_common_font_AndroidFontManager_initialize(JNIEnv* env, jobject, jstring path) {
    return begin(env, path, StartAndroidFonts);
}

void Java_com_qz_common_font_AndroidFontManager_uninitialize(JNIEnv* env, jobject) {
    perform(env, stopFonts);
}

void Java_com_qz_common_font_AndroidFontManager_buildForWrite(JNIEnv* env, jobject, jstring path) {
    begin(env, path, BuildAndroidFonts);
}

jboolean Java_com_qz_common_font_AndroidFontManager_initializeForWrite(JNIEnv* env, jobject,
                                                                       jstring path) {
    // Has to be read before begin, which may create the manager. A second call while the fonts run
    // finds isNew false and logs nothing, but still returns what begin says.
    const bool isNew = !FontManager::instance;
    const bool isStarted = begin(env, path, StartAndroidFonts);
    if (isNew && isStarted) {
        logStep(1);
        logStep(2);
    }
    return isStarted;
}

void Java_com_qz_common_font_AndroidFontManager_uninitializeForWrite(JNIEnv* env, jobject) {
    perform(env, stopFonts);
}

jboolean Java_com_qz_common_font_AndroidFontManager_isFontUpdated(JNIEnv* env, jobject) {
    return answer(env, jboolean(), &FontManager::IsModified);
}

jboolean Java_com_qz_common_font_AndroidFontManager_updateFont(JNIEnv* env, jobject) {
    return answer(env, jboolean(), &FontManager::Initialize, true);
}

void Java_com_qz_common_font_AndroidFontManager_updateUILangCode(JNIEnv* env, jobject) {
    perform(env, &FontManager::UpdateUILangCode);
}

jint Java_com_qz_common_font_AndroidFontManager_getFontIndex(JNIEnv* env, jobject, jstring name) {
    // The fallback -1 can't be taken for the font at index 0.
    return answer(env, jint(-1), &FontManager::GetFontIndex, name);
}

jstring Java_com_qz_common_font_AndroidFontManager_getFontFilePath(JNIEnv* env, jobject,
                                                                   jint fontIndex, jboolean bold,
                                                                   jboolean italic) {
    return answer(env, jstring(), [&]() -> jstring {
        const FontManager* fonts = FontManager::instance;
        // Two things may be missing, the manager and the file for this index and style; either
        // gives null. The string isn't freed here, and only a Java copy of it leaves.
        const std::string* path =
            fonts ? fonts->ResolveFontFilePath(fontIndex, bold, italic) : nullptr;
        return path ? newText(env, *path).Release() : nullptr;
    });
}

jobject Java_com_qz_common_font_AndroidFontManager_confirmVisibleChar(JNIEnv* env, jobject,
                                                                      jint fontIndex,
                                                                      jint codePoint, jboolean bold,
                                                                      jboolean italic) {
    return answer(env, jobject(), [&] {
        // Starts out as the question itself, so without fonts the host gets back the same index
        // and code point, not null.
        VisibleCharacter character = {fontIndex, static_cast<unsigned int>(codePoint)};
        if (FontManager* fonts = FontManager::instance)
            fonts->ConfirmVisibleChar(character.fontIndex, character.codePoint, bold, italic);
        return g_jniFontUtil.visibleCharacter.Create(env, character).Release();
    });
}

jfloat Java_com_qz_common_font_AndroidFontManager_getCharAdvanceRatio(JNIEnv* env, jobject,
                                                                      jint fontIndex,
                                                                      jint codePoint, jboolean bold,
                                                                      jboolean italic) {
    return answer(env, jfloat(), [&] {
        FontManager* fonts = FontManager::instance;
        // Without fonts the ratio is 0, so a width scaled by it is 0 as well.
        return fonts ? fonts->GetCharAdvanceRatio(fontIndex, static_cast<unsigned int>(codePoint),
                                                  bold, italic)
                     : 0;
    });
}

jint Java_com_qz_common_font_AndroidFontManager_getFontEmSquareFUnit(JNIEnv* env, jobject,
                                                                     jint fontIndex, jboolean bold,
                                                                     jboolean italic) {
    return answer(env, jint(), [&]() -> jint {
        const FontManager* fonts = FontManager::instance;
        const qro_common::FontInfo* font =
            fonts ? fonts->GetFontInfo(fontIndex, bold, italic) : nullptr;
        // The manager, the font and its metrics may each be missing, and each case gives 0, so a
        // caller that divides by the em size has to test for 0 first.
        return font && font->metrics ? font->metrics->unitsPerEm : 0;
    });
}

// Applications declare it, but it has nothing to do.
void Java_com_qz_common_font_MainActivity_testFont(JNIEnv*, jobject) {}
