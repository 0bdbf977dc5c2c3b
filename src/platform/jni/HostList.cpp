/*
 * Makes Java lists and fills them, with a class and method ids that have to be looked up once
 * beforehand.
 */
#include "platform/jni/HostList.h"

#include "platform/jni/HostCall.h"

namespace qro_ni {

void HostList::Find(JNIEnv* env) {
    const LocalRef<jclass> type = findClass(env, "java/util/ArrayList");
    constructor_ = findMethod(env, type.Get(), "<init>", "()V");
    add_ = findMethod(env, type.Get(), "add", "(Ljava/lang/Object;)Z");
    class_ = GlobalRef(env, type.Get());
}

LocalRef<> HostList::Create(JNIEnv* env) const {
    LocalRef<> list(env, env->NewObject(class_.Get(), constructor_));
    clearException(env);
    return list;
}

void HostList::Add(JNIEnv* env, jobject list, jobject item) const {
    // A null item is left out, so a collected list can be shorter than its source.
    if (list && item)
        callHost<bool>(env, list, add_, item);
}

}  // namespace qro_ni
