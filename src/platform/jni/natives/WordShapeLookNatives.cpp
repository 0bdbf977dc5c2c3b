/*
 * Carries the host's questions about gradients, picture effects, image source rectangles, bevels
 * and charts over JNI to WriteNativeInterface. Apart from three empty chart functions, a call
 * names its document by docId and goes through answer, which gets the environment, a zero value of
 * the Java return type, the engine method and its arguments. Nothing is stored here, so one call
 * affects another only through what the engine holds. The Java_ names follow JNI's lookup scheme,
 * so a renamed Java package, class or method needs the same change here.
 */
#include "com_qz_velmoro_write_ni_WriteInterface.h"
#include "platform/jni/HostArrays.h"
#include "platform/jni/natives/Forward.h"

// How the selected shapes, pictures and charts look.

using namespace qro_ni;

// The three getShapeGradient functions name one shape by shapeId. The getGradient functions
// further down pass no shape, so there the engine has to settle which one is meant. To describe
// one gradient, index, type and angle must be asked with the same forLine.
jint Java_com_qz_velmoro_write_ni_WriteInterface_getShapeGradientIndex(JNIEnv* env, jobject,
                                                                       jint docId, jint shapeId,
                                                                       jboolean forLine) {
    // jint() is a value-initialised jint, so 0. Its type has to fit what the Java method returns,
    // here as in the calls below, where it is false, 0.0 or null.
    return answer(env, jint(), &WriteNativeInterface::GetShapeGradientIndex, docId, shapeId,
                  forLine);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getShapeGradientType(JNIEnv* env, jobject,
                                                                      jint docId, jint shapeId,
                                                                      jboolean forLine) {
    return answer(env, jint(), &WriteNativeInterface::GetShapeGradientType, docId, shapeId,
                  forLine);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getShapeGradientAngle(JNIEnv* env, jobject,
                                                                       jint docId, jint shapeId,
                                                                       jboolean forLine) {
    return answer(env, jint(), &WriteNativeInterface::GetShapeGradientAngle, docId, shapeId,
                  forLine);
}

// Of the six gradient questions only this one takes a type, and it goes between docId and forLine.
// A jint and a jboolean convert into each other, so a swapped pair can slip past the compiler.
jint Java_com_qz_velmoro_write_ni_WriteInterface_getGradientIndex(JNIEnv* env, jobject, jint docId,
                                                                  jint type, jboolean forLine) {
    return answer(env, jint(), &WriteNativeInterface::GetGradientIndex, docId, type, forLine);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getGradientType(JNIEnv* env, jobject, jint docId,
                                                                 jboolean forLine) {
    return answer(env, jint(), &WriteNativeInterface::GetGradientType, docId, forLine);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getGradientAngle(JNIEnv* env, jobject, jint docId,
                                                                  jboolean forLine) {
    return answer(env, jint(), &WriteNativeInterface::GetGradientAngle, docId, forLine);
}

// Grayscale, bi-level, sepia and no effect are separate yes-or-no questions, while the duotone is
// a number. A host that wants to show the current effect has to make several calls.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isGrayscale(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsGrayscale, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isBiLevel(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsBiLevel, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isSepia(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsSepia, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isImageEffectsNone(JNIEnv* env, jobject,
                                                                        jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsImageEffectsNone, docId);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getDuotoneIndex(JNIEnv* env, jobject, jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetDuotoneIndex, docId);
}

// getBrightness returns a bare jfloat with no room for this flag, so the host has to ask for both.
// Contrast is split the same way.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isDontcareBrightness(JNIEnv* env, jobject,
                                                                          jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsDontcareBrightness, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isDontcareContrast(JNIEnv* env, jobject,
                                                                        jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsDontcareContrast, docId);
}

jfloat Java_com_qz_velmoro_write_ni_WriteInterface_getBrightness(JNIEnv* env, jobject, jint docId) {
    return answer(env, jfloat(), &WriteNativeInterface::GetBrightness, docId);
}

jfloat Java_com_qz_velmoro_write_ni_WriteInterface_getContrast(JNIEnv* env, jobject, jint docId) {
    return answer(env, jfloat(), &WriteNativeInterface::GetContrast, docId);
}

// Gives one number for one edge, so a whole rectangle takes a call per edge. In
// getImageSourceRectangle the shape drops out and the second number is the edge, not a shape id.
jfloat Java_com_qz_velmoro_write_ni_WriteInterface_getShapeImageSourceRectangle(JNIEnv* env,
                                                                                jobject, jint docId,
                                                                                jint shapeId,
                                                                                jint edge) {
    return answer(env, jfloat(), &WriteNativeInterface::GetShapeImageSourceRectangle, docId,
                  shapeId, edge);
}

jfloat Java_com_qz_velmoro_write_ni_WriteInterface_getImageSourceRectangle(JNIEnv* env, jobject,
                                                                           jint docId, jint edge) {
    return answer(env, jfloat(), &WriteNativeInterface::GetImageSourceRectangle, docId, edge);
}

// This is asked per edge too, so the edges of one rectangle can get different answers. It belongs
// to getImageSourceRectangle, as it takes no shape id either.
jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isDontcareImageSourceRectangle(JNIEnv* env,
                                                                                    jobject,
                                                                                    jint docId,
                                                                                    jint edge) {
    return answer(env, jboolean(), &WriteNativeInterface::IsDontcareImageSourceRectangle, docId,
                  edge);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getTopBevelIndex(JNIEnv* env, jobject,
                                                                  jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetTopBevelIndex, docId);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getBottomBevelIndex(JNIEnv* env, jobject,
                                                                     jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetBottomBevelIndex, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_is3DShape(JNIEnv* env, jobject, jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::Is3DShape, docId);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_isContained3DShape(JNIEnv* env, jobject,
                                                                        jint docId) {
    return answer(env, jboolean(), &WriteNativeInterface::IsContained3DShape, docId);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getChartColorIndex(JNIEnv* env, jobject,
                                                                    jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetChartColorIndex, docId);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getChartStyleIndex(JNIEnv* env, jobject,
                                                                    jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetChartStyleIndex, docId);
}

jint Java_com_qz_velmoro_write_ni_WriteInterface_getChartTypeIndex(JNIEnv* env, jobject,
                                                                   jint docId) {
    return answer(env, jint(), &WriteNativeInterface::GetChartTypeIndex, docId);
}

jintArray Java_com_qz_velmoro_write_ni_WriteInterface_getChartFormIndexes(JNIEnv* env, jobject,
                                                                          jint docId) {
    // A lambda stands in for the method pointer because the engine's list of ints still has to
    // become a Java array, which needs env.
    return answer(env, jintArray(), [&](WriteNativeInterface& word) -> jintArray {
        const std::list<int> indexes = word.GetChartFormIndexes(docId);
        // An empty list becomes null and not an array of length 0, so Java code must test for null
        // before it reads the length: no indexes give null, 3 and 7 give an int[2]. Release hands
        // the local reference to the caller; otherwise its holder would drop it at the end of this
        // statement and Java would get a dead one.
        return indexes.empty() ? nullptr : newNumbers(env, indexes).Release();
    });
}

// The host has other ways to these properties of its charts.

void Java_com_qz_velmoro_write_ni_WriteInterface_getChartDataLabel(JNIEnv*, jobject) {}
// The body is empty, but the symbol has to exist: Java throws UnsatisfiedLinkError when a native
// method can't be resolved. With no docId and no result, a call has no effect.
void Java_com_qz_velmoro_write_ni_WriteInterface_getChartAxis(JNIEnv*, jobject) {}
void Java_com_qz_velmoro_write_ni_WriteInterface_getChartLegend(JNIEnv*, jobject) {}
