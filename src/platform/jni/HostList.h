#pragma once

#include <jni.h>

#include "platform/jni/HostReferences.h"

namespace qro_ni {

// The host's lists, which are all of the class java.util.ArrayList.
class HostList {
public:
    // While the library is loaded.
    void Find(JNIEnv* env);

    LocalRef<> Create(JNIEnv* env) const;
    void Add(JNIEnv* env, jobject list, jobject item) const;

    // A new list of what the function makes of each item; null for none.
    template <typename Items, typename Function>
    LocalRef<> Collect(JNIEnv* env, const Items& items, const Function& function) const {
        LocalRef<> list;
        for (const auto& item : items) {
            if (!list)
                list = Create(env);
            const LocalRef<> object = function(item);
            Add(env, list.Get(), object.Get());
        }
        return list;
    }

private:
    GlobalRef<jclass> class_;
    jmethodID constructor_ = nullptr;
    jmethodID add_ = nullptr;
};

}  // namespace qro_ni
