#include "com_qz_ni_NativeInterface.h"
#include "platform/jni/natives/Forward.h"
#include "platform/jni/records/JniConvertUtil.h"

// Formats of characters and paragraphs, and hyperlinks.

using namespace qro_ni;

void Java_com_qz_ni_NativeInterface_changeBold(JNIEnv* env, jobject, jint moduleType, jint docId,
                                               jboolean on) {
    perform(env, &NativeInterface::ChangeBold, moduleType, docId, on);
}

void Java_com_qz_ni_NativeInterface_changeItalic(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                 jboolean on) {
    perform(env, &NativeInterface::ChangeItalic, moduleType, docId, on);
}

void Java_com_qz_ni_NativeInterface_changeUnderline(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jint kind, jboolean automaticColor,
                                                    jint color) {
    perform(env, &NativeInterface::ChangeUnderline, moduleType, docId, kind, automaticColor, color);
}

void Java_com_qz_ni_NativeInterface_changeVertAlign(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jint align) {
    perform(env, &NativeInterface::ChangeVertAlign, moduleType, docId, align);
}

void Java_com_qz_ni_NativeInterface_changeAllCaps(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                  jboolean on) {
    perform(env, &NativeInterface::ChangeAllCaps, moduleType, docId, on);
}

void Java_com_qz_ni_NativeInterface_changeSmallCaps(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jboolean on) {
    perform(env, &NativeInterface::ChangeSmallCaps, moduleType, docId, on);
}

void Java_com_qz_ni_NativeInterface_changeStrike(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                 jboolean on) {
    perform(env, &NativeInterface::ChangeStrike, moduleType, docId, on);
}

void Java_com_qz_ni_NativeInterface_changeDoubleStrike(JNIEnv* env, jobject, jint moduleType,
                                                       jint docId, jboolean on) {
    perform(env, &NativeInterface::ChangeDoubleStrike, moduleType, docId, on);
}

void Java_com_qz_ni_NativeInterface_changeOutline(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                  jboolean on) {
    perform(env, &NativeInterface::ChangeOutline, moduleType, docId, on);
}

void Java_com_qz_ni_NativeInterface_changeShadow(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                 jboolean on) {
    perform(env, &NativeInterface::ChangeShadow, moduleType, docId, on);
}

void Java_com_qz_ni_NativeInterface_changeEmboss(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                 jboolean on) {
    perform(env, &NativeInterface::ChangeEmboss, moduleType, docId, on);
}

void Java_com_qz_ni_NativeInterface_changeImprint(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                  jboolean on) {
    perform(env, &NativeInterface::ChangeImprint, moduleType, docId, on);
}

void Java_com_qz_ni_NativeInterface_changeEmphasis(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId, jint mark) {
    perform(env, &NativeInterface::ChangeEmphasis, moduleType, docId, mark);
}

void Java_com_qz_ni_NativeInterface_changeFontColor(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jboolean automatic, jint color) {
    perform(env, &NativeInterface::ChangeFontColor, moduleType, docId, automatic, color);
}

void Java_com_qz_ni_NativeInterface_changeHighlightColor(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId, jint paletteIndex) {
    perform(env, &NativeInterface::ChangeHighlightColor, moduleType, docId, paletteIndex);
}

void Java_com_qz_ni_NativeInterface_changeFontName(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId, jstring name) {
    perform(env, &NativeInterface::ChangeFontName, moduleType, docId, name);
}

void Java_com_qz_ni_NativeInterface_increaseFontSize(JNIEnv* env, jobject, jint moduleType,
                                                     jint docId, jint maximum) {
    perform(env, &NativeInterface::IncreaseFontSize, moduleType, docId, maximum);
}

void Java_com_qz_ni_NativeInterface_decreaseFontSize(JNIEnv* env, jobject, jint moduleType,
                                                     jint docId, jint minimum) {
    perform(env, &NativeInterface::DecreaseFontSize, moduleType, docId, minimum);
}

void Java_com_qz_ni_NativeInterface_changeFontSize(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId, jfloat size) {
    perform(env, &NativeInterface::ChangeFontSize, moduleType, docId, size);
}

void Java_com_qz_ni_NativeInterface_increaseFontSpacing(JNIEnv* env, jobject, jint moduleType,
                                                        jint docId, jint maximum) {
    perform(env, &NativeInterface::IncreaseFontSpacing, moduleType, docId, maximum);
}

void Java_com_qz_ni_NativeInterface_decreaseFontSpacing(JNIEnv* env, jobject, jint moduleType,
                                                        jint docId, jint minimum) {
    perform(env, &NativeInterface::DecreaseFontSpacing, moduleType, docId, minimum);
}

void Java_com_qz_ni_NativeInterface_changeFontSpacing(JNIEnv* env, jobject, jint moduleType,
                                                      jint docId, jfloat spacing) {
    perform(env, &NativeInterface::ChangeFontSpacing, moduleType, docId, spacing);
}

void Java_com_qz_ni_NativeInterface_increaseFontPosition(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId, jint maximum) {
    perform(env, &NativeInterface::IncreaseFontPosition, moduleType, docId, maximum);
}

void Java_com_qz_ni_NativeInterface_decreaseFontPosition(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId, jint minimum) {
    perform(env, &NativeInterface::DecreaseFontPosition, moduleType, docId, minimum);
}

void Java_com_qz_ni_NativeInterface_changeFontPosition(JNIEnv* env, jobject, jint moduleType,
                                                       jint docId, jfloat position) {
    perform(env, &NativeInterface::ChangeFontPosition, moduleType, docId, position);
}

void Java_com_qz_ni_NativeInterface_increaseFontWidth(JNIEnv* env, jobject, jint moduleType,
                                                      jint docId, jint maximum) {
    perform(env, &NativeInterface::IncreaseFontWidth, moduleType, docId, maximum);
}

void Java_com_qz_ni_NativeInterface_decreaseFontWidth(JNIEnv* env, jobject, jint moduleType,
                                                      jint docId, jint minimum) {
    perform(env, &NativeInterface::DecreaseFontWidth, moduleType, docId, minimum);
}

void Java_com_qz_ni_NativeInterface_changeFontWidth(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jfloat width) {
    perform(env, &NativeInterface::ChangeFontWidth, moduleType, docId, width);
}

void Java_com_qz_ni_NativeInterface_changeParagraphAlign(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId, jint align) {
    perform(env, &NativeInterface::ChangeParagraphAlign, moduleType, docId, align);
}

void Java_com_qz_ni_NativeInterface_changeParagraphDirection(JNIEnv* env, jobject, jint moduleType,
                                                             jint docId, jboolean rightToLeft) {
    perform(env, &NativeInterface::ChangeParagraphDirection, moduleType, docId, rightToLeft);
}

void Java_com_qz_ni_NativeInterface_changeParagraphSpacingAfter(JNIEnv* env, jobject,
                                                                jint moduleType, jint docId,
                                                                jint spacing, jint lines,
                                                                jint automatic) {
    perform(env, &NativeInterface::ChangeParagraphSpacingAfter, moduleType, docId, spacing, lines,
            automatic);
}

void Java_com_qz_ni_NativeInterface_changeParagraphSpacingBefore(JNIEnv* env, jobject,
                                                                 jint moduleType, jint docId,
                                                                 jint spacing, jint lines,
                                                                 jint automatic) {
    perform(env, &NativeInterface::ChangeParagraphSpacingBefore, moduleType, docId, spacing, lines,
            automatic);
}

void Java_com_qz_ni_NativeInterface_changeParagraphSpacingLine(JNIEnv* env, jobject,
                                                               jint moduleType, jint docId,
                                                               jint spacing, jint rule) {
    perform(env, &NativeInterface::ChangeParagraphSpacingLine, moduleType, docId, spacing, rule);
}

void Java_com_qz_ni_NativeInterface_changeSectionDirection(JNIEnv* env, jobject, jint, jint docId,
                                                           jboolean rightToLeft) {
    perform(env, &WriteNativeInterface::ChangeSectionDirection, docId, rightToLeft);
}

jboolean Java_com_qz_ni_NativeInterface_isHyperlink(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId) {
    return answer(env, jboolean(), &ModuleNativeInterface::IsHyperlink, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_visitHyperlink(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId) {
    perform(env, &ModuleNativeInterface::VisitHyperlink, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_deleteHyperlink(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId) {
    perform(env, &ModuleNativeInterface::DeleteHyperlink, moduleType, docId);
}

// The module is always the word processor.
jboolean Java_com_qz_ni_NativeInterface_checkHyperlink(JNIEnv* env, jobject, jint, jint docId,
                                                       jfloat x, jfloat y) {
    return answer(env, jboolean(), &WriteNativeInterface::CheckHyperlink, docId, x, y);
}

jobject Java_com_qz_ni_NativeInterface_getHyperlinkInfo(JNIEnv* env, jobject, jint moduleType,
                                                        jint docId, jboolean readText) {
    return answer(env, jobject(), [&]() -> jobject {
        ModuleNativeInterface* module = findModule(moduleType);
        if (!module)
            return nullptr;
        qro_common::HyperlinkInfo info;
        module->GetHyperlinkInfo(docId, readText, info);
        return g_jniConvertUtil.hyperlink.Create(env, info).Release();
    });
}

namespace {

using ChangeHyperlink = bool (ModuleNativeInterface::*)(int docId, bool keep,
                                                        const std::u16string& target,
                                                        const std::u16string& tooltip,
                                                        const std::u16string& text);

void changeHyperlink(JNIEnv* env, ChangeHyperlink change, jint moduleType, jint docId,
                     jboolean keep, jstring target, jstring tooltip, jstring text) {
    perform(env, [&] {
        ModuleNativeInterface* module = findModule(moduleType);
        const auto place = readText(env, target);
        if (module && place) {
            (module->*change)(docId, keep, *place, readText(env, tooltip).value_or(u""),
                              readText(env, text).value_or(u""));
        }
    });
}

}  // namespace

void Java_com_qz_ni_NativeInterface_insertHyperlink(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jboolean keepSelection,
                                                    jstring target, jstring tooltip, jstring text) {
    changeHyperlink(env, &ModuleNativeInterface::InsertHyperlinkInfo, moduleType, docId,
                    keepSelection, target, tooltip, text);
}

void Java_com_qz_ni_NativeInterface_updateHyperlink(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jboolean keepText, jstring target,
                                                    jstring tooltip, jstring text) {
    changeHyperlink(env, &ModuleNativeInterface::UpdateHyperlinkInfo, moduleType, docId, keepText,
                    target, tooltip, text);
}
