#pragma once

#include <memory>
#include <utility>

namespace qro_base {

// Owns one object that may be missing, and copies the object when it is copied itself.
template <typename T>
class ClonedPointer {
public:
    ClonedPointer() = default;
    explicit ClonedPointer(T* adopted) : object_(adopted) {}
    ClonedPointer(const ClonedPointer& other) : object_(CloneOf(other.object_.get())) {}
    ClonedPointer(ClonedPointer&& other) noexcept = default;
    ClonedPointer& operator=(ClonedPointer other) noexcept {
        object_ = std::move(other.object_);
        return *this;
    }

    // Adopts the object, which may be null. Adopting what it already owns changes nothing.
    void Reset(T* adopted) {
        if (adopted != object_.get())
            object_.reset(adopted);
    }

    T* Get() const { return object_.get(); }

private:
    static T* CloneOf(const T* source) {
        if (!source)
            return nullptr;
        if constexpr (requires { source->Clone(); })
            return static_cast<T*>(source->Clone());
        else
            return new T(*source);
    }

    std::unique_ptr<T> object_;
};

}  // namespace qro_base
