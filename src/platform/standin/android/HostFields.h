/*
 * Reads and writes the fields of one Java object through JNI, looking each up by name and type at
 * every call. The constructor takes a local reference to the class for these lookups and the
 * destructor gives it back, so an instance must stay on the thread of its env.
 */
#pragma once

#include <jni.h>

namespace standin {

/// The fields of an object that the phone's own classes have, by their names.
class HostFields {
public:
    HostFields(JNIEnv* env, jobject object)
        : env_(env), object_(object), class_(env->GetObjectClass(object)) {}
    ~HostFields() { env_->DeleteLocalRef(class_); }
    HostFields(const HostFields&) = delete;
    HostFields& operator=(const HostFields&) = delete;

    jint GetInt(const char* name) const { return env_->GetIntField(object_, Find(name, "I")); }
    void SetInt(const char* name, jint value) const {
        env_->SetIntField(object_, Find(name, "I"), value);
    }
    bool GetBool(const char* name) const { return env_->GetBooleanField(object_, Find(name, "Z")); }
    void SetBool(const char* name, bool value) const {
        env_->SetBooleanField(object_, Find(name, "Z"), value);
    }
    /// The memory of a direct buffer.
    void* GetMemory(const char* name) const {
        jobject buffer = env_->GetObjectField(object_, Find(name, "Ljava/nio/ByteBuffer;"));
        void* memory = env_->GetDirectBufferAddress(buffer);
        // The object's field still refers to the buffer, so the address stays good without this
        // local reference.
        env_->DeleteLocalRef(buffer);
        return memory;
    }

private:
    // The signature must match the declared type: a mismatch, like an unknown name, gives null and
    // leaves a Java exception pending.
    jfieldID Find(const char* name, const char* signature) const {
        return env_->GetFieldID(class_, name, signature);
    }

    JNIEnv* const env_;
    const jobject object_;
    const jclass class_;
};

}  // namespace standin
