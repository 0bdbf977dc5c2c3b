#pragma once

#include <jni.h>

class SkCanvas;

namespace qro_ni {

// The platform's canvas behind an `android.graphics.Canvas`; null when there is none.
SkCanvas* findNativeCanvas(JNIEnv* env, jobject canvas);

}  // namespace qro_ni
