/*
 * Moves formats, lists, page settings and document properties between Java objects and the engine.
 * Simple changes go straight to a member function of WriteNativeInterface, while records pass
 * through the converters in g_jniConvertUtil, with Write and Create for the way to Java and Read
 * for the way back. Conversions that depend on the document, such as those of run formats, styles
 * and page setup, first open it by its id and do nothing, or answer null or false, if that fails.
 * The function names bind to Java by their spelling, so a rename must happen on both sides.
 */
#include "com_qz_velmoro_write_ni_WriteInterface.h"
#include "platform/jni/HostArrays.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/natives/OpenDocument.h"
#include "platform/jni/records/JniConvertUtil.h"
#include "write/ctrl/queries/DocumentInformation.h"

// Formats, lists, columns, page setup and the properties of a document.

using namespace qro_ni;

void Java_com_qz_velmoro_write_ni_WriteInterface_changeParagraphStyle(JNIEnv* env, jobject,
                                                                      jint docId, jstring name) {
    perform(env, &WriteNativeInterface::ChangeParagraphStyle, docId, name);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_changeParagraphDropCap(JNIEnv* env, jobject,
                                                                        jint docId, jint kind) {
    perform(env, &WriteNativeInterface::ChangeParagraphDropCap, docId, kind);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_canApplyDropCap(JNIEnv* env, jobject,
                                                                     jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::CanApplyDropCap, docId);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_changeColumns(JNIEnv* env, jobject, jint docId,
                                                               jint count) {
    perform(env, &WriteNativeInterface::ChangeColumns, docId, count);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_changeColumnsSeperater(JNIEnv* env, jobject,
                                                                        jint docId,
                                                                        jboolean separator) {
    perform(env, &WriteNativeInterface::ChangeColumnsSeperater, docId, separator);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_changeColumnProperties(JNIEnv* env, jobject,
                                                                        jint docId, jint preset,
                                                                        jboolean separator,
                                                                        jint applyTo,
                                                                        jboolean newColumn) {
    perform(env, &WriteNativeInterface::ChangeColumnProperties, docId, preset, separator, applyTo,
            newColumn);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changePageSize(JNIEnv* env, jobject,
                                                                    jint docId, jfloat width,
                                                                    jfloat height) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangePageSize, docId, width, height);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changePageOrientation(JNIEnv* env, jobject,
                                                                           jint docId,
                                                                           jboolean portrait) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangePageOrientation, docId, portrait);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changeTextFlow(JNIEnv* env, jobject,
                                                                    jint docId, jint textFlow) {
    return answer(env, jboolean(), &WriteNativeInterface::ChangeTextFlow, docId, textFlow);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertColumnBreak(JNIEnv* env, jobject,
                                                                       jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertColumnBreak, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertNextPageSectionBreak(JNIEnv* env,
                                                                                jobject,
                                                                                jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertNextPageSectionBreak, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertSamePageSectionBreak(JNIEnv* env,
                                                                                jobject,
                                                                                jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertSamePageSectionBreak, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertEvenPageSectionBreak(JNIEnv* env,
                                                                                jobject,
                                                                                jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertEvenPageSectionBreak, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertOddPageSectionBreak(JNIEnv* env, jobject,
                                                                               jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertOddPageSectionBreak, docId);
}

void Java_com_qz_velmoro_write_ni_WriteInterface_setDocInfo(JNIEnv* env, jobject, jint docId,
                                                            jint key, jstring value) {
    perform(env, &WriteNativeInterface::SetDocInfo, docId, key, value);
}

namespace {

// Writes what the engine knows of the formats at the selection.
template <typename Function>
void writeStatus(JNIEnv* env, jint docId, const Function& write) {
    // Shared by the three calls that report formats. They differ just in the callback, which picks
    // the part of the status to convert and the converter to use. The OpenDocument is declared
    // outside the callback and lives until it has returned, so the document reference stays usable
    // during the conversion.
    perform(env, [&](WriteNativeInterface& word) {
        const OpenDocument document(docId);
        // The status is refreshed only once the document has been found. The pointer is null if it
        // wasn't, or if the engine has no status to give.
        const qro_write_ctrl::WriteFormatStatus* status =
            document ? word.RefreshFormatStatus(docId) : nullptr;
        // Without a status nothing is written, and the Java object keeps the values it came with.
        // As these calls return nothing, Java can't tell this case from a successful one.
        if (status)
            write(*document->GetDocument(), *status);
    });
}

}  // namespace

void Java_com_qz_velmoro_write_ni_WriteInterface_updateFormatStatus(JNIEnv* env, jobject,
                                                                    jint docId, jobject status) {
    writeStatus(env, docId, [&](const auto& document, const auto& found) {
        // The record is built from two parts: the run format, which has to be converted with the
        // help of the document, and the engine's whole status for the rest. The false is the
        // opposite of what getRunFormatStatus passes, so the run values of the two calls needn't
        // agree.
        g_jniConvertUtil.format.Write(env, {toHostRunFormat(document, found.run, false), found},
                                      status);
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_getRunFormatStatus(JNIEnv* env, jobject,
                                                                    jint docId, jobject status) {
    writeStatus(env, docId, [&](const auto& document, const auto& found) {
        // Writes the run part alone, through the converter that changeRunFormat also reads with,
        // so an object filled here has the form that call expects.
        g_jniConvertUtil.run.Write(env, toHostRunFormat(document, found.run, true), status);
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_getParagraphFormatStatus(JNIEnv* env, jobject,
                                                                          jint docId,
                                                                          jobject status) {
    // Paragraph values are written as the engine holds them. The document isn't needed for that,
    // so its parameter stays unnamed.
    writeStatus(env, docId, [&](const auto&, const auto& found) {
        g_jniConvertUtil.paragraph.Write(env, found.paragraph, status);
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_changeRunFormat(JNIEnv* env, jobject, jint docId,
                                                                 jobject status) {
    perform(env, [&](WriteNativeInterface& word) {
        // Reading the Java object comes first. If that fails, the function leaves before the
        // document is opened, and nothing changes.
        HostRunFormat format;
        if (!g_jniConvertUtil.run.Read(env, status, format))
            return;
        // Declared outside the if statement below because it has to outlive the OpenDocument. The
        // conversion needs the document, but the change takes just the id, and by then the
        // OpenDocument has gone out of scope.
        std::optional<qro_write_ctrl::RunFormatStatus> wanted;
        if (const OpenDocument document(docId); document)
            wanted = toEngineRunFormat(*document->GetDocument(), format);
        // Empty if the document wasn't found, in which case the engine isn't asked to change
        // anything.
        if (wanted)
            word.ChangeRunFormat(docId, *wanted);
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_changeParagraphFormat(JNIEnv* env, jobject,
                                                                       jint docId, jobject status) {
    perform(env, [&](WriteNativeInterface& word) {
        // Needs no step through the document, unlike the run format, because the converter fills
        // the engine's own type. The change is made only if the whole read reports success, so a
        // half-filled status doesn't reach the engine.
        qro_write_ctrl::ParagraphFormatStatus wanted;
        if (g_jniConvertUtil.paragraph.Read(env, status, wanted))
            word.ChangeParagraphFormat(docId, wanted);
    });
}

jobject Java_com_qz_velmoro_write_ni_WriteInterface_getStyleList(JNIEnv* env, jobject, jint docId) {
    return answer(env, jobject(), [&](WriteNativeInterface& word) -> jobject {
        const OpenDocument document(docId);
        // A document without a page flow layout is treated like one that isn't open. Both give
        // null, which Java must tell apart from a list without entries.
        if (!document || !document->GetDocumentView()->GetPageFlowLayout())
            return nullptr;
        // Numbers the entries in the order in which they are converted. The lambda holds the
        // counter by reference and raises it after use, so the first style gets 0, the second 1
        // and the third 2.
        int index = 0;
        const auto toHostEntry = [&](const qro_write::Style* style) {
            return g_jniConvertUtil.style.Create(
                env, toHostStyle(*document->GetDocument(), *style, index++));
        };
        // Release gives up the wrapper's hold on the local reference. Without it, the wrapper
        // would drop the reference on leaving, before Java could receive the list.
        return g_jniConvertUtil.list.Collect(env, word.GetStyleList(docId), toHostEntry).Release();
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_applyList(JNIEnv* env, jobject, jint docId,
                                                           jint listCode, jstring levelText,
                                                           jstring fontName) {
    perform(env, [&](WriteNativeInterface& word) {
        // Both texts stay optional, so that a null from Java remains different from an empty
        // string. The engine gets a null pointer for the first and a pointer to an empty string
        // for the second.
        const auto text = readUtf8(env, levelText);
        const auto font = readUtf8(env, fontName);
        // Java has no unsigned 32-bit integer, so a code with its top bit set arrives as a
        // negative number. The cast restores it: -1 becomes 4294967295. The two pointers lead into
        // locals of this lambda and are good only until it returns.
        word.ApplyList(docId, static_cast<unsigned int>(listCode), text ? &*text : nullptr,
                       font ? &*font : nullptr);
    });
}

namespace {

// One body for the getters that give a list of codes. The element type is deduced from the member
// function passed in, so getters with different code types can share it, as long as they take just
// the document id and newNumbers accepts their elements.
template <typename Code>
jintArray getCodes(JNIEnv* env, std::vector<Code> (WriteNativeInterface::*get)(int), jint docId) {
    return answer(env, jintArray(), [&](WriteNativeInterface& word) {
        return newNumbers(env, (word.*get)(docId)).Release();
    });
}

}  // namespace

jintArray Java_com_qz_velmoro_write_ni_WriteInterface_getBulletedNumberingList(JNIEnv* env, jobject,
                                                                               jint docId) {
    return getCodes(env, &WriteNativeInterface::GetBulletedNumberingList, docId);
}

jintArray Java_com_qz_velmoro_write_ni_WriteInterface_getNumberedNumberingList(JNIEnv* env, jobject,
                                                                               jint docId) {
    return getCodes(env, &WriteNativeInterface::GetNumberedNumberingList, docId);
}

jintArray Java_com_qz_velmoro_write_ni_WriteInterface_getMultiLevelNumberingList(JNIEnv* env,
                                                                                 jobject,
                                                                                 jint docId) {
    return getCodes(env, &WriteNativeInterface::GetMultiLevelNumberingList, docId);
}

jintArray Java_com_qz_velmoro_write_ni_WriteInterface_getChangeColumnApplyToList(JNIEnv* env,
                                                                                 jobject,
                                                                                 jint docId) {
    return getCodes(env, &WriteNativeInterface::GetChangeColumnApplyToList, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_getPageInfo(JNIEnv* env, jobject, jint docId,
                                                                 jobject info) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        const OpenDocument document(docId);
        // The section is looked up only in a document that was found, so a section that isn't null
        // also means that the document can be used below.
        const qro_write::SectionProperties* section =
            document ? word.GetActiveSectionProperties(docId) : nullptr;
        // The check of the pointer has to come first, since the conversion dereferences it. True
        // means that there was an active section and that its values were written to the object.
        return section && g_jniConvertUtil.page.Write(
                              env, toHostPageSetup(*document->GetDocument(), *section), info);
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changePageInfo(JNIEnv* env, jobject,
                                                                    jint docId, jobject info) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        // Java's record can hold more than the engine takes here: just the page part of the setup
        // is passed on. If the read fails, the engine isn't called and the answer is false.
        HostPageSetup setup;
        return g_jniConvertUtil.page.Read(env, info, setup) &&
               word.ChangePageInfo(docId, setup.page);
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changePageMargin(
    JNIEnv* env, jobject, jint docId, jfloat top, jfloat left, jfloat bottom, jfloat right,
    jfloat header, jfloat footer, jfloat gutter) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        // The braces fill the margins by position, in the order top, left, bottom, right, header,
        // footer, gutter. All seven are floats, so the compiler wouldn't notice two that changed
        // places.
        return word.ChangePageMargin(docId, {top, left, bottom, right, header, footer, gutter});
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertPageBreak(JNIEnv* env, jobject,
                                                                     jint docId) {
    // Shares its engine function with insertPageBreakFromKeypad. The last argument is the whole
    // difference between them: false here, true there.
    return answer(env, jboolean(), &WriteNativeInterface::InsertPageBreak, docId, false);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_insertPageBreakFromKeypad(JNIEnv* env, jobject,
                                                                               jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::InsertPageBreak, docId, true);
}

// The third and the fourth number have no effect.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_changePageBorder(JNIEnv* env, jobject,
                                                                      jint docId, jint extent,
                                                                      jint display, jint, jint,
                                                                      jint kind, jint style,
                                                                      jfloat width, jint color) {
    // The two unnamed parameters have to stay in the signature, as it must match the Java
    // declaration. Without them, kind and the values after it would be taken from the wrong
    // places.
    return answer(env, jboolean(), &WriteNativeInterface::ChangePageBorder, docId, extent, display,
                  kind, style, width, color);
}

jstring Java_com_qz_velmoro_write_ni_WriteInterface_getDocInfo(JNIEnv* env, jobject, jint docId,
                                                               jint key) {
    return answer(env, jstring(), &WriteNativeInterface::GetDocInfo, docId, key);
}

jintArray Java_com_qz_velmoro_write_ni_WriteInterface_getThemeColors(JNIEnv* env, jobject,
                                                                     jint docId) {
    // Takes no WriteNativeInterface, because the colors are read from the open document itself.
    return answer(env, jintArray(), [&]() -> jintArray {
        const OpenDocument document(docId);
        // Null says that the document isn't open. For an open one, the array holds whatever colors
        // were found.
        return document ? newNumbers(env, qro_write_ctrl::getThemeColors(*document)).Release()
                        : nullptr;
    });
}
