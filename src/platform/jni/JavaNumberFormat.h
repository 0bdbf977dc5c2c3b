#pragma once

#include <jni.h>

#include "common/NumberFormat.h"

namespace qro_ni {

class HostObject;

// Formats numbers as the host does.
class JavaNumberFormat : public qro_common::NumberFormat {
public:
    // The host's NumberFormat, which must outlive this.
    JavaNumberFormat(JNIEnv* env, const HostObject& host);

    bool IsValid() const { return format_ && parse_; }

    char* Parse(const std::u16string& text, int& length) override;
    std::u16string* Format(const char* data, int length, double value) override;

private:
    const HostObject& host_;
    const jmethodID format_;
    const jmethodID parse_;
};

}  // namespace qro_ni
