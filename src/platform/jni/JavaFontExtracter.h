#pragma once

#include <jni.h>

#include <string>

#include "platform/fonts/IFontExtracter.h"

namespace qro_ni {

class HostObject;

// Asks the host to unpack its fonts, on any thread.
class JavaFontExtracter : public IFontExtracter {
public:
    // The host's AndroidFontExtracter, which must outlive this.
    JavaFontExtracter(JNIEnv* env, const HostObject& host);

    bool Extract(const std::string& fontFolder) override;
    bool CopyFontInfo(const std::string& storageFolder) override;

private:
    bool Call(jmethodID method, const std::string& folder) const;

    const HostObject& host_;
    const jmethodID extract_;
    const jmethodID copyFontInfo_;
};

}  // namespace qro_ni
