/*
 * Passes the search calls of the Java class on to the engine's WriteNativeInterface, each for the
 * document named by its id. Calls without a text hand a member function to perform or answer, and
 * calls with a text use a lambda that first turns the Java string into UTF-16. The search itself
 * lives in the engine: find sets it going, and the calls for moving, counting and replacing carry
 * no search text of their own. A null string is read as an empty one throughout.
 */
#include "com_qz_velmoro_write_ni_WriteInterface.h"
#include "platform/jni/natives/Forward.h"

// Find and replace.

using namespace qro_ni;

void Java_com_qz_velmoro_write_ni_WriteInterface_resetFindContext(JNIEnv* env, jobject,
                                                                  jint docId) {
    perform(env, &WriteNativeInterface::ResetFindContext, docId);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_goToFindStartRange(JNIEnv* env, jobject,
                                                                    jint docId) {
    perform(env, &WriteNativeInterface::GoToFindStartRange, docId);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_resetFindItemVisitedInfo(JNIEnv* env, jobject,
                                                                          jint docId) {
    perform(env, &WriteNativeInterface::ResetFindItemVisitedInfo, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isAllFindItemVisited(JNIEnv* env, jobject,
                                                                          jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsAllFindItemVisited, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isInLastFindItem(JNIEnv* env, jobject,
                                                                      jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsInLastFindItem, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isInFirstFindItem(JNIEnv* env, jobject,
                                                                       jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsInFirstFindItem, docId);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getFindTotalCount(JNIEnv* env, jobject,
                                                                   jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetFindTotalCount, docId);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_find(JNIEnv* env, jobject, jint docId,
                                                      jstring text, jboolean matchCase,
                                                      jboolean wholeWord, jint mode) {
    perform(env, [&](WriteNativeInterface& word) {
        // Null and empty become the same value here, so the one check below covers both.
        const std::u16string wanted = readText(env, text).value_or(u"");
        // With an empty text the engine isn't called at all, so the call leaves an earlier search
        // alone.
        if (!wanted.empty())
            word.Find(docId, wanted, matchCase, wholeWord, mode);
    });
}

// The mode has no part in it. There is no last search for an empty text.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isFindInfoChanged(JNIEnv* env, jobject,
                                                                       jint docId, jstring text,
                                                                       jboolean matchCase,
                                                                       jboolean wholeWord, jint) {
    // The default is true here, while the other questions about the search start from false or
    // zero.
    return answer(env, jboolean(true), [&](WriteNativeInterface& word) -> jboolean {
        const std::u16string wanted = readText(env, text).value_or(u"");
        // An empty text answers true before the engine is asked. This agrees with find, which
        // never passes an empty text on. For other texts, the engine decides from the text and
        // both flags.
        return wanted.empty() || word.IsFindInfoChanged(docId, wanted, matchCase, wholeWord);
    });
}

// Without a text, these delete what was found.

void Java_com_qz_velmoro_write_ni_WriteInterface_replace(JNIEnv* env, jobject, jint docId,
                                                         jstring text, jint mode) {
    perform(env, [&](WriteNativeInterface& word) {
        // Unlike find, there is no check for an empty text, because here it is a valid
        // replacement.
        word.Replace(docId, readText(env, text).value_or(u""), mode);
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_replaceSelectedWord(JNIEnv* env, jobject,
                                                                     jint docId, jstring text) {
    perform(env, [&](WriteNativeInterface& word) {
        word.ReplaceSelectedWord(docId, readText(env, text).value_or(u""));
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_replaceAll(JNIEnv* env, jobject, jint docId,
                                                            jstring text) {
    perform(env, [&](WriteNativeInterface& word) {
        // What to look for isn't an argument, so the outcome depends on the search that the engine
        // already holds for this document.
        word.ReplaceAll(docId, readText(env, text).value_or(u""));
    });
}
