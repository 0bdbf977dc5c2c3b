#include "com_qz_ni_NativeInterface.h"
#include "platform/jni/HostColor.h"
#include "platform/jni/natives/Forward.h"

// Shapes, pictures and their effects.

using namespace qro_ni;

void Java_com_qz_ni_NativeInterface_insertPicture(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                  jstring path, jint width, jint height) {
    perform(env, &NativeInterface::InsertPicture, moduleType, docId, path, width, height);
}

void Java_com_qz_ni_NativeInterface_changePicture(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                  jstring path) {
    perform(env, &NativeInterface::ChangePicture, moduleType, docId, path);
}

void Java_com_qz_ni_NativeInterface_insertScribbleShapeEx(JNIEnv* env, jobject, jint moduleType,
                                                          jint docId, jfloat x, jfloat y,
                                                          jstring points, jint capStyle,
                                                          jint shapeType, jfloat rotation,
                                                          jboolean flip, jboolean startArrow,
                                                          jboolean endArrow, jint arrowKind) {
    perform(env, &NativeInterface::InsertScribbleShapeEx, moduleType, docId, x, y, points, capStyle,
            shapeType, rotation, flip, startArrow, endArrow, arrowKind);
}

void Java_com_qz_ni_NativeInterface_alignShape(JNIEnv* env, jobject, jint moduleType, jint docId,
                                               jint alignment, jint relativeTo) {
    perform(env, &NativeInterface::AlignShape, moduleType, docId, alignment, relativeTo);
}

void Java_com_qz_ni_NativeInterface_distributeShape(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jint kind) {
    perform(env, &NativeInterface::DistributeShape, moduleType, docId, kind);
}

void Java_com_qz_ni_NativeInterface_addTextInShape(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId) {
    perform(env, &NativeInterface::AddTextInShape, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_editTextInShape(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId) {
    perform(env, &NativeInterface::EditTextInShape, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_changeShapeFillColor(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId, jint color) {
    perform(env, &NativeInterface::ChangeShapeFillColor, moduleType, docId, color);
}

void Java_com_qz_ni_NativeInterface_changeShapeFillGradientByIndexEx(JNIEnv* env, jobject,
                                                                     jint moduleType, jint docId,
                                                                     jint gradientType,
                                                                     jint preset) {
    perform(env, &NativeInterface::ChangeShapeFillGradientByIndexEx, moduleType, docId,
            gradientType, preset);
}

void Java_com_qz_ni_NativeInterface_changeShapeFillGradientStopsByIndex(JNIEnv* env, jobject,
                                                                        jint moduleType, jint docId,
                                                                        jint index) {
    perform(env, &NativeInterface::ChangeShapeFillGradientStopsByIndex, moduleType, docId, index);
}

void Java_com_qz_ni_NativeInterface_changeShapeFillImage(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId, jstring path) {
    perform(env, &NativeInterface::ChangeShapeFillImage, moduleType, docId, path);
}

void Java_com_qz_ni_NativeInterface_clearShapeFill(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId) {
    perform(env, &NativeInterface::ClearShapeFill, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_changeShapeLineColor(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId, jint color) {
    perform(env, &NativeInterface::ChangeShapeLineColor, moduleType, docId, color);
}

void Java_com_qz_ni_NativeInterface_changeShapeLineWidth(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId, jfloat width) {
    perform(env, &NativeInterface::ChangeShapeLineWidth, moduleType, docId, width);
}

void Java_com_qz_ni_NativeInterface_changeShapeLineStyle(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId, jint dash, jint cap,
                                                         jint join) {
    perform(env, &NativeInterface::ChangeShapeLineStyle, moduleType, docId, dash, cap, join);
}

void Java_com_qz_ni_NativeInterface_changeShapeLineEnd(JNIEnv* env, jobject, jint moduleType,
                                                       jint docId, jint startArrow, jint endArrow) {
    perform(env, &NativeInterface::ChangeShapeLineEnd, moduleType, docId, startArrow, endArrow);
}

void Java_com_qz_ni_NativeInterface_changeShapeLineStartArrow(JNIEnv* env, jobject, jint moduleType,
                                                              jint docId, jint arrow, jint length,
                                                              jint width) {
    perform(env, &NativeInterface::ChangeShapeLineStartArrow, moduleType, docId, arrow, length,
            width);
}

void Java_com_qz_ni_NativeInterface_changeShapeLineEndArrow(JNIEnv* env, jobject, jint moduleType,
                                                            jint docId, jint arrow, jint length,
                                                            jint width) {
    perform(env, &NativeInterface::ChangeShapeLineEndArrow, moduleType, docId, arrow, length,
            width);
}

void Java_com_qz_ni_NativeInterface_changeShapeLinePairArrow(JNIEnv* env, jobject, jint moduleType,
                                                             jint docId, jint startArrow,
                                                             jint startLength, jint startWidth,
                                                             jint endArrow, jint endLength,
                                                             jint endWidth) {
    perform(env, &NativeInterface::ChangeShapeLinePairArrow, moduleType, docId, startArrow,
            startLength, startWidth, endArrow, endLength, endWidth);
}

void Java_com_qz_ni_NativeInterface_clearShapeLine(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId) {
    perform(env, &NativeInterface::ClearShapeLine, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_changeShapeLineGradientByIndex(JNIEnv* env, jobject,
                                                                   jint moduleType, jint docId,
                                                                   jint gradientType, jint preset) {
    perform(env, &NativeInterface::ChangeShapeLineGradientByIndex, moduleType, docId, gradientType,
            preset);
}

void Java_com_qz_ni_NativeInterface_changeShapeLineGradientStopsByIndex(JNIEnv* env, jobject,
                                                                        jint moduleType, jint docId,
                                                                        jint index) {
    perform(env, &NativeInterface::ChangeShapeLineGradientStopsByIndex, moduleType, docId, index);
}

void Java_com_qz_ni_NativeInterface_changeShapeStyle(JNIEnv* env, jobject, jint moduleType,
                                                     jint docId, jint style) {
    perform(env, &NativeInterface::ChangeShapeStyle, moduleType, docId, style);
}

void Java_com_qz_ni_NativeInterface_changeShapePresetStyle(JNIEnv* env, jobject, jint moduleType,
                                                           jint docId, jint preset) {
    perform(env, &NativeInterface::ChangeShapePresetStyle, moduleType, docId, preset);
}

void Java_com_qz_ni_NativeInterface_changeShapeLockAspectRatio(JNIEnv* env, jobject,
                                                               jint moduleType, jint docId,
                                                               jboolean lock) {
    perform(env, &NativeInterface::ChangeShapeLockAspectRatio, moduleType, docId, lock);
}

void Java_com_qz_ni_NativeInterface_changeImageStyle(JNIEnv* env, jobject, jint moduleType,
                                                     jint docId, jint style) {
    perform(env, &NativeInterface::ChangeImageStyle, moduleType, docId, style);
}

void Java_com_qz_ni_NativeInterface_compressPictures(JNIEnv* env, jobject, jint moduleType,
                                                     jint docId, jboolean removeCropped,
                                                     jboolean reduceResolution, jboolean all) {
    perform(env, &NativeInterface::CompressPictures, moduleType, docId, removeCropped,
            reduceResolution, all);
}

void Java_com_qz_ni_NativeInterface_changeShapeInnerShadowByIndex(JNIEnv* env, jobject,
                                                                  jint moduleType, jint docId,
                                                                  jint preset) {
    perform(env, &NativeInterface::ChangeShapeInnerShadowByIndex, moduleType, docId, preset);
}

void Java_com_qz_ni_NativeInterface_changeShapeOuterShadowByIndex(JNIEnv* env, jobject,
                                                                  jint moduleType, jint docId,
                                                                  jint preset) {
    perform(env, &NativeInterface::ChangeShapeOuterShadowByIndex, moduleType, docId, preset);
}

void Java_com_qz_ni_NativeInterface_changeShapeGlowByIndex(JNIEnv* env, jobject, jint moduleType,
                                                           jint docId, jint preset) {
    perform(env, &NativeInterface::ChangeShapeGlowByIndex, moduleType, docId, preset);
}

void Java_com_qz_ni_NativeInterface_changeShapeReflectionByIndex(JNIEnv* env, jobject,
                                                                 jint moduleType, jint docId,
                                                                 jint preset) {
    perform(env, &NativeInterface::ChangeShapeReflectionByIndex, moduleType, docId, preset);
}

void Java_com_qz_ni_NativeInterface_changeShapeSoftEdgeByIndex(JNIEnv* env, jobject,
                                                               jint moduleType, jint docId,
                                                               jint preset) {
    perform(env, &NativeInterface::ChangeShapeSoftEdgeByIndex, moduleType, docId, preset);
}

void Java_com_qz_ni_NativeInterface_changeShapeTopBevelByIndex(JNIEnv* env, jobject,
                                                               jint moduleType, jint docId,
                                                               jint preset) {
    perform(env, &NativeInterface::ChangeShapeTopBevelByIndex, moduleType, docId, preset);
}

void Java_com_qz_ni_NativeInterface_changeShapeBottomBevelByIndex(JNIEnv* env, jobject,
                                                                  jint moduleType, jint docId,
                                                                  jint preset) {
    perform(env, &NativeInterface::ChangeShapeBottomBevelByIndex, moduleType, docId, preset);
}

void Java_com_qz_ni_NativeInterface_clearShapeInnerShadow(JNIEnv* env, jobject, jint moduleType,
                                                          jint docId) {
    perform(env, &NativeInterface::ClearShapeInnerShadow, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_clearShapeOuterShadow(JNIEnv* env, jobject, jint moduleType,
                                                          jint docId) {
    perform(env, &NativeInterface::ClearShapeOuterShadow, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_clearShapeGlow(JNIEnv* env, jobject, jint moduleType,
                                                   jint docId) {
    perform(env, &NativeInterface::ClearShapeGlow, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_clearShapeReflection(JNIEnv* env, jobject, jint moduleType,
                                                         jint docId) {
    perform(env, &NativeInterface::ClearShapeReflection, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_clearShapeSoftEdge(JNIEnv* env, jobject, jint moduleType,
                                                       jint docId) {
    perform(env, &NativeInterface::ClearShapeSoftEdge, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_clearShapeBevel(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId) {
    perform(env, &NativeInterface::ClearShapeBevel, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_changeImageEffect(JNIEnv* env, jobject, jint moduleType,
                                                      jint docId, jint effect, jint value) {
    perform(env, &NativeInterface::ChangeImageEffect, moduleType, docId, effect, value);
}

void Java_com_qz_ni_NativeInterface_changeImageEffectsGrayscale(JNIEnv* env, jobject,
                                                                jint moduleType, jint docId) {
    perform(env, &NativeInterface::ChangeImageEffectsGrayscale, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_changeImageEffectsBiLevelDefault(JNIEnv* env, jobject,
                                                                     jint moduleType, jint docId) {
    perform(env, &NativeInterface::ChangeImageEffectsBiLevelDefault, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_changeImageEffectsSepia(JNIEnv* env, jobject, jint moduleType,
                                                            jint docId) {
    perform(env, &NativeInterface::ChangeImageEffectsSepia, moduleType, docId);
}

void Java_com_qz_ni_NativeInterface_changeImageEffectsDuotone(JNIEnv* env, jobject, jint moduleType,
                                                              jint docId, jint color1,
                                                              jint color2) {
    perform(env, &NativeInterface::ChangeImageEffectsDuotone, moduleType, docId, color1, color2);
}

void Java_com_qz_ni_NativeInterface_changeImageEffectsDuotoneByIndex(JNIEnv* env, jobject,
                                                                     jint moduleType, jint docId,
                                                                     jint preset) {
    perform(env, &NativeInterface::ChangeImageEffectsDuotoneByIndex, moduleType, docId, preset);
}

void Java_com_qz_ni_NativeInterface_clearImageEffects(JNIEnv* env, jobject, jint moduleType,
                                                      jint docId) {
    perform(env, &NativeInterface::ClearImageEffects, moduleType, docId);
}

// The host's units are points, degrees and percent.

namespace {

int64_t toEmu(jfloat points) {
    constexpr float EMU_PER_POINT = 12700;
    return qro_base::SaturateCast<int64_t>(points * EMU_PER_POINT);
}

// In 60000ths.
int toAngle(jint degrees) {
    return qro_base::SaturateToInt(degrees * 60000.0);
}

float toRatio(jint percent) {
    return static_cast<float>(percent) / 100;
}

}  // namespace

void Java_com_qz_ni_NativeInterface_insertAutoShape(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jint shapeType) {
    perform(env, &NativeInterface::InsertAutoShape, moduleType, docId, shapeType, 0);
}

void Java_com_qz_ni_NativeInterface_insertTextbox(JNIEnv* env, jobject, jint moduleType, jint docId,
                                                  jint textDirection) {
    constexpr jint TEXT_BOX = 202;
    perform(env, &NativeInterface::InsertAutoShape, moduleType, docId, TEXT_BOX, textDirection);
}

void Java_com_qz_ni_NativeInterface_insertScribbleShape(JNIEnv* env, jobject, jint moduleType,
                                                        jint docId, jfloat x, jfloat y,
                                                        jstring points, jint capStyle, jboolean) {
    perform(env, &NativeInterface::InsertScribbleShape, moduleType, docId, x, y, points, capStyle);
}

void Java_com_qz_ni_NativeInterface_changeShapeFillGradientByIndex(JNIEnv* env, jobject,
                                                                   jint moduleType, jint docId,
                                                                   jint gradientType, jint stops,
                                                                   jint angle) {
    perform(env, &NativeInterface::ChangeShapeFillGradient, moduleType, docId, gradientType,
            toAngle(angle), true, 0, true, stops);
}

void Java_com_qz_ni_NativeInterface_changeShapeFillLinearGradient(JNIEnv* env, jobject,
                                                                  jint moduleType, jint docId,
                                                                  jint angle, jboolean scaled) {
    perform(env, &NativeInterface::ChangeShapeFillLinearGradient, moduleType, docId, toAngle(angle),
            scaled);
}

void Java_com_qz_ni_NativeInterface_changeShapeLineLinearGradient(JNIEnv* env, jobject,
                                                                  jint moduleType, jint docId,
                                                                  jint angle, jboolean scaled) {
    perform(env, &NativeInterface::ChangeShapeLineLinearGradient, moduleType, docId, toAngle(angle),
            scaled);
}

void Java_com_qz_ni_NativeInterface_changeImageSourceRectangle(JNIEnv* env, jobject,
                                                               jint moduleType, jint docId,
                                                               jfloat top, jfloat left,
                                                               jfloat bottom, jfloat right,
                                                               jboolean keepOutOfUndo) {
    perform(env, &NativeInterface::ChangeImageSourceRectangle, moduleType, docId, top, left, bottom,
            right, keepOutOfUndo);
}

void Java_com_qz_ni_NativeInterface_changeShapeInnerShadow(JNIEnv* env, jobject, jint moduleType,
                                                           jint docId, jint color, jfloat blur,
                                                           jfloat distance, jint direction) {
    perform(env, [&] {
        g_ani.ChangeShapeInnerShadow(moduleType, docId, toEngineColor(color), toEmu(blur),
                                     toEmu(distance), toAngle(direction));
    });
}

void Java_com_qz_ni_NativeInterface_changeShapeOuterShadow(JNIEnv* env, jobject, jint moduleType,
                                                           jint docId, jint color, jfloat blur,
                                                           jfloat distance, jint direction,
                                                           jint verticalScale, jint horizontalSkew,
                                                           jint alignment,
                                                           jboolean rotateWithShape) {
    using qro_common::RectAlignmentValue;
    perform(env, [&] {
        if (alignment < RectAlignmentValue::TL || alignment > RectAlignmentValue::BR)
            return;
        g_ani.ChangeShapeOuterShadow(
            moduleType, docId, toEngineColor(color), toEmu(blur), toEmu(distance),
            toAngle(direction), toRatio(verticalScale), toAngle(horizontalSkew),
            static_cast<RectAlignmentValue::Alignment>(alignment), rotateWithShape);
    });
}

void Java_com_qz_ni_NativeInterface_changeShapeGlow(JNIEnv* env, jobject, jint moduleType,
                                                    jint docId, jint color, jfloat radius) {
    perform(env,
            [&] { g_ani.ChangeShapeGlow(moduleType, docId, toEngineColor(color), toEmu(radius)); });
}

void Java_com_qz_ni_NativeInterface_changeShapeReflection(JNIEnv* env, jobject, jint moduleType,
                                                          jint docId, jfloat distance,
                                                          jint endAlpha, jint endPosition) {
    perform(env, &NativeInterface::ChangeShapeReflection, moduleType, docId, toRatio(endAlpha),
            toRatio(endPosition), toEmu(distance));
}

void Java_com_qz_ni_NativeInterface_changeShapeSoftEdge(JNIEnv* env, jobject, jint moduleType,
                                                        jint docId, jfloat radius) {
    perform(env, &NativeInterface::ChangeShapeSoftEdge, moduleType, docId, toEmu(radius));
}

void Java_com_qz_ni_NativeInterface_changeImageEffectsBiLevel(JNIEnv* env, jobject, jint moduleType,
                                                              jint docId, jint threshold) {
    perform(env, &NativeInterface::ChangeImageEffectsBiLevel, moduleType, docId,
            toRatio(threshold));
}

void Java_com_qz_ni_NativeInterface_changeImageEffectsLuminance(JNIEnv* env, jobject,
                                                                jint moduleType, jint docId,
                                                                jint brightness, jint contrast) {
    perform(env, &NativeInterface::ChangeImageEffectsLuminance, moduleType, docId,
            toRatio(brightness), toRatio(contrast));
}
