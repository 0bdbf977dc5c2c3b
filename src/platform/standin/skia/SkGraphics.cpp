/*
 * Answers with fixed values: version 2.0.0, and compression is available.
 */
#include "platform/standin/skia/SkGraphics.h"

void SkGraphics::GetVersion(int32_t* major, int32_t* minor, int32_t* patch) {
    *major = 2;
    *minor = 0;
    *patch = 0;
}

bool SkFlate::HaveFlate() {
    return true;
}
