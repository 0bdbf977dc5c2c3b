#pragma once

#include "ctrl/NativeInterface.h"

namespace qro_ni {

// The engine as the host's native methods know it, with the word processor as its one module.
class AndroidNativeInterface : public qro_ctrl::NativeInterface {
public:
    qro_base::IResourceLoader* CreateResourceLoader() override { return nullptr; }
};

}  // namespace qro_ni

// Never destroyed, as threads of the engine may outlive the host.
extern qro_ni::AndroidNativeInterface g_ani;
