/*
 * Gives Java access to the parts of a document that refer to other places or stand beside the
 * text. Most calls pass their arguments straight to a member function of WriteNativeInterface. The
 * rest read Java strings themselves, because null and empty mean different things from one call to
 * the next, or build Java lists, arrays and records from the engine's results. Inserting and
 * updating a link share one helper for each kind of target, with a flag to tell the two apart.
 */
#include "com_qz_velmoro_write_ni_WriteInterface.h"
#include "platform/jni/HostArrays.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/natives/OpenDocument.h"
#include "platform/jni/records/JniConvertUtil.h"

// Tables of contents, links, bookmarks, comments, notes, and headers and footers.

using namespace qro_ni;

void Java_com_qz_velmoro_write_ni_WriteInterface_insertTOC(
    JNIEnv* env, jobject, jint docId, jboolean showPageNumbers, jboolean rightAlignPageNumbers,
    jint maxLevel, jboolean includeOutlineLevels, jint tabLeaderType) {
    perform(env, &WriteNativeInterface::InsertTOC, docId, showPageNumbers, rightAlignPageNumbers,
            maxLevel, includeOutlineLevels, tabLeaderType);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_updateTOC(JNIEnv* env, jobject, jint docId,
                                                           jboolean onlyPageNumbers) {
    perform(env, &WriteNativeInterface::UpdateTOC, docId, onlyPageNumbers);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_removeTOC(JNIEnv* env, jobject, jint docId,
                                                           jboolean atSelection) {
    perform(env, &WriteNativeInterface::RemoveTOC, docId, atSelection);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_selectTOC(JNIEnv* env, jobject, jint docId,
                                                           jboolean atSelection) {
    perform(env, &WriteNativeInterface::SelectTOC, docId, atSelection);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isTOCExist(JNIEnv* env, jobject, jint docId,
                                                                jboolean atSelection) {
    return answer(env, jboolean(), &WriteNativeInterface::IsTOCExist, docId, atSelection);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isTOCEntryExist(JNIEnv* env, jobject,
                                                                     jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsTOCEntryExist, docId);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_changeParagraphOutlineLevel(JNIEnv* env, jobject,
                                                                             jint docId,
                                                                             jint level) {
    perform(env, &WriteNativeInterface::ChangeParagraphOutlineLevel, docId, level);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_findHyperlinkFormatAndInsert(JNIEnv* env,
                                                                                  jobject,
                                                                                  jint docId,
                                                                                  jint end) {
    return answer(env, jboolean(), &WriteNativeInterface::FindHyperlinkFormatAndInsert, docId, end);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_goToBookmark(JNIEnv* env, jobject, jint docId,
                                                              jstring name) {
    // The Java string is handed over as it is. The link functions further down read theirs
    // themselves, since they treat a missing name and a missing text differently.
    perform(env, &WriteNativeInterface::GoToBookmark, docId, name);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_modifyComment(JNIEnv* env, jobject, jint docId,
                                                               jint index, jstring text) {
    perform(env, &WriteNativeInterface::ModifyComment, docId, index, text);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_deleteComment(JNIEnv* env, jobject, jint docId,
                                                               jint index) {
    perform(env, &WriteNativeInterface::DeleteComment, docId, index);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isComment(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsComment, docId);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getCommentIndex(JNIEnv* env, jobject, jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetCommentIndex, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertFootnote(JNIEnv* env, jobject,
                                                                    jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertFootnote, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertEndnote(JNIEnv* env, jobject,
                                                                   jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertEndnote, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeNotes(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeNotes, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_enableHeaderFooter(JNIEnv* env, jobject,
                                                                        jint docId, jboolean enable,
                                                                        jboolean header) {
    return answer(env, jboolean(), &WriteNativeInterface::EnableHeaderFooter, docId, enable,
                  header);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeHeaderFooterOption(JNIEnv* env, jobject,
                                                                              jint docId,
                                                                              jint option,
                                                                              jboolean on) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeHeaderFooterOption, docId, option,
                  on);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getHeaderFooterOptionStatus(JNIEnv* env, jobject,
                                                                             jint docId,
                                                                             jint option) {
    return answer(env, jint(), &WriteNativeInterface::GetHeaderFooterOptionStatus, docId, option);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_getCurrentTOCInfo(JNIEnv* env, jobject,
                                                                       jint docId, jobject info) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        // Starts with its default values, which remain wherever the engine fills nothing in.
        qro_write_ctrl::TOCInfo contents;
        const bool isThere = word.GetCurrentTOCInfo(docId, contents);
        // Written before the answer is known to Java, and also when there is no table. The
        // object's old values are lost either way, so the caller has to look at the answer before
        // using them.
        g_jniConvertUtil.contents.Write(env, contents, info);
        return isThere;
    });
}

namespace {

// Serves both insertBookmarkHyperlink and updateBookmarkHyperlink, which differ only in
// updateExisting. A change made here affects both.
void linkToBookmark(JNIEnv* env, jint docId, jboolean keepText, jstring bookmark, jstring text,
                    bool updateExisting) {
    perform(env, [&](WriteNativeInterface& word) {
        // Tests whether there is a string, not whether it holds anything. With null for the
        // bookmark nothing happens, while an empty name goes on to the engine.
        if (const auto name = readText(env, bookmark)) {
            // A missing link text isn't a reason to stop: it becomes an empty one, and the link is
            // still passed on. So Java may leave out the text but not the bookmark.
            word.InsertBookmarkHyperlink(docId, keepText, *name, readText(env, text).value_or(u""),
                                         updateExisting);
        }
    });
}

// The counterpart for titles. Besides its name, a title is given by a story and a position in it,
// and these go to the engine unchecked by this function.
void linkToTitle(JNIEnv* env, jint docId, jint storyId, jint pos, jboolean keepText, jstring title,
                 jstring text, bool updateExisting) {
    perform(env, [&](WriteNativeInterface& word) {
        // The same rule as for bookmarks: null for the title ends the call without a change, and
        // null for the text is read as empty.
        if (const auto name = readText(env, title)) {
            word.InsertTitleHyperlink(docId, storyId, pos, keepText, *name,
                                      readText(env, text).value_or(u""), updateExisting);
        }
    });
}

}  // namespace

void Java_com_qz_velmoro_write_ni_WriteInterface_insertBookmarkHyperlink(
    JNIEnv* env, jobject, jint docId, jboolean keepText, jstring bookmark, jstring text) {
    // False asks for a new link.
    linkToBookmark(env, docId, keepText, bookmark, text, false);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_updateBookmarkHyperlink(
    JNIEnv* env, jobject, jint docId, jboolean keepText, jstring bookmark, jstring text) {
    // True asks for the existing link to be changed, with the same arguments as for a new one.
    linkToBookmark(env, docId, keepText, bookmark, text, true);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_insertTitleHyperlink(JNIEnv* env, jobject,
                                                                      jint docId, jint storyId,
                                                                      jint pos, jboolean keepText,
                                                                      jstring title, jstring text) {
    linkToTitle(env, docId, storyId, pos, keepText, title, text, false);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_updateTitleHyperlink(JNIEnv* env, jobject,
                                                                      jint docId, jint storyId,
                                                                      jint pos, jboolean keepText,
                                                                      jstring title, jstring text) {
    linkToTitle(env, docId, storyId, pos, keepText, title, text, true);
}

jobject Java_com_qz_velmoro_write_ni_WriteInterface_makePageHyperlinkInfo(JNIEnv* env, jobject,
                                                                          jint docId, jint page,
                                                                          jstring folder) {
    return answer(env, jobject(), [&](WriteNativeInterface& word) {
        // A missing folder is read as an empty path, and the pages are still listed.
        std::string path = readUtf8(env, folder).value_or("");
        // The engine gets the folder with a slash at its end, so that a file name can follow
        // directly. "a/b" becomes "a/b/", and "a/b/" stays as it is. An empty path is left empty,
        // because a lone slash would turn it into the root folder.
        if (!path.empty() && !path.ends_with('/'))
            path += '/';
        // Page links have their own function for creating the Java object, where the titles below
        // use the Create of a record converter.
        const auto toHostLink = [&](const auto& link) {
            return g_jniConvertUtil.CreatePageHyperlink(env, link);
        };
        // Collect calls the converter for the entries and builds the Java list. Release then hands
        // over the reference, which the wrapper would otherwise drop before Java gets it.
        return g_jniConvertUtil.list
            .Collect(env, word.MakePageHyperlinkInfos(docId, page, path), toHostLink)
            .Release();
    });
}

jobject Java_com_qz_velmoro_write_ni_WriteInterface_makeTitleParagraphInfo(JNIEnv* env, jobject,
                                                                           jint docId) {
    return answer(env, jobject(), [&](WriteNativeInterface& word) {
        const auto toHostTitle = [&](const auto& title) {
            return g_jniConvertUtil.title.Create(env, title);
        };
        // There is no check for an open document here, so for an unknown id the result rests on
        // what the engine returns.
        return g_jniConvertUtil.list.Collect(env, word.FindTitleParagraphInfos(docId), toHostTitle)
            .Release();
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_insertBookmark(JNIEnv* env, jobject, jint docId,
                                                                jstring name) {
    perform(env, &WriteNativeInterface::InsertBookmark, docId, name);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_deleteBookmark(JNIEnv* env, jobject, jint docId,
                                                                jstring name) {
    perform(env, &WriteNativeInterface::DeleteBookmark, docId, name);
}

jobjectArray Java_com_qz_velmoro_write_ni_WriteInterface_getBookmarkNames(JNIEnv* env, jobject,
                                                                          jint docId, jboolean sort,
                                                                          jboolean includeHidden) {
    return answer(env, jobjectArray(), [&](WriteNativeInterface& word) -> jobjectArray {
        // The OpenDocument is a temporary that ends with this condition. It answers just whether
        // the id leads to a document, and the engine then works with the id again. Null therefore
        // means no document, while a document without bookmarks goes on to the conversion below.
        if (!OpenDocument(docId))
            return nullptr;
        return newTexts(env, word.GetBookmarkNames(docId, sort, includeHidden)).Release();
    });
}

jobjectArray Java_com_qz_velmoro_write_ni_WriteInterface_getCommentNames(JNIEnv* env, jobject,
                                                                         jint docId) {
    return answer(env, jobjectArray(), [&](WriteNativeInterface& word) {
        // Unlike getBookmarkNames, this asks the engine straight away and has no null of its own
        // for a document that isn't open.
        return newTexts(env, word.GetCommentNames(docId)).Release();
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_insertComment(JNIEnv* env, jobject, jint docId,
                                                               jstring author, jstring initial,
                                                               jstring text) {
    perform(env, [&](WriteNativeInterface& word) {
        // For the author and the initials, null and empty are made equal, as neither is accepted
        // below.
        const std::u16string name = readText(env, author).value_or(u"");
        const std::u16string initials = readText(env, initial).value_or(u"");
        // Stays optional, because here the difference counts: an empty comment is allowed, a
        // missing one isn't.
        const auto comment = readText(env, text);
        // All three conditions must hold, or nothing is inserted. Author "Ann" with initials "A"
        // and an empty text makes a comment; the same author with empty initials makes none. Java
        // gets no sign of the refusal, so it has to check its input beforehand.
        if (!name.empty() && !initials.empty() && comment)
            word.InsertComment(docId, name, initials, *comment);
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_getCommentInfo(JNIEnv* env, jobject,
                                                                    jint docId, jint index,
                                                                    jobject info) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        // Leaves before the object is touched, so with an unknown document the caller's values
        // survive.
        if (!OpenDocument(docId))
            return false;
        qro_write::CommentInfo comment;
        const bool isThere = word.GetCommentInfo(docId, index, comment);
        // From here on the object is overwritten even if there is no comment at this index. It
        // then receives what the engine left in a record that began with default values, and only
        // the answer shows that it doesn't describe a comment.
        g_jniConvertUtil.comment.Write(env, comment, info);
        return isThere;
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_applyPageNumber(JNIEnv* env, jobject, jint docId,
                                                                 jboolean inHeader,
                                                                 jint numberFormat, jboolean show,
                                                                 jint alignment) {
    perform(env, &WriteNativeInterface::ApplyPageNumber, docId, inHeader, numberFormat, show,
            alignment);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_insertOleData(JNIEnv* env, jobject, jint docId,
                                                               jstring objectFile, jint kind,
                                                               jstring pictureFile, jint cx,
                                                               jint cy) {
    perform(env, [&](WriteNativeInterface& word) {
        // Missing paths become empty ones, and the engine is called in every case. Whether an
        // object can do without its file or its picture is thus left to the engine.
        word.InsertOleData(docId, readUtf8(env, objectFile).value_or(""), kind,
                           readUtf8(env, pictureFile).value_or(""), cx, cy);
    });
}

// The path comes without an extension, which is the answer.
jstring Java_com_qz_velmoro_write_ni_WriteInterface_saveSelectedOleInfo(JNIEnv* env, jobject,
                                                                        jint docId, jstring path) {
    return answer(env, jstring(), [&](WriteNativeInterface& word) -> jstring {
        const auto file = readUtf8(env, path);
        // Without a path there is nowhere to write to, so the engine isn't called and the answer
        // is null.
        if (!file)
            return nullptr;
        // If the engine has no result, an empty text is returned instead of null. Java can thus
        // tell three cases apart: null for a missing path, an empty text when nothing came of the
        // writing, and the extension when it worked.
        return newText(env, word.WriteSelectedOleData(docId, *file).value_or(u"")).Release();
    });
}
