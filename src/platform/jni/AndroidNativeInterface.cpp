/*
 * Defines the one global engine object that its header declares.
 */
#include "platform/jni/AndroidNativeInterface.h"

[[clang::no_destroy]] qro_ni::AndroidNativeInterface g_ani;
