#pragma once

#include "platform/jni/HostObject.h"

// The host's objects, each made once, when it is first needed. They are never deleted: the host's
// goodbye only empties them, until it loads the engine again. Null before.
extern qro_ni::HostObject* nativeInterfaceGlue;
extern qro_ni::HostObject* nativeInterfaceFontGlue;
extern qro_ni::HostObject* nativeInterfaceChartManagerGlue;
extern qro_ni::HostObject* numberFormatGlue;

// Whether the engine has started.
extern bool g_loaded;
