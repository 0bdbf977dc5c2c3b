#pragma once

#include <memory>

#include "platform/standin/skia/SkRefCnt.h"

namespace qro_ni {

struct SkiaUnref {
    void operator()(const SkRefCnt* object) const { object->unref(); }
};

// Owns one reference to a counted object of the drawing library. Takes over the reference that a
// new object is born with.
template <typename T>
using SkiaRef = std::unique_ptr<T, SkiaUnref>;

// One more reference to an object that others hold, or null.
template <typename T>
SkiaRef<T> ShareSkiaRef(T* object) {
    if (object)
        object->ref();
    return SkiaRef<T>(object);
}

}  // namespace qro_ni
