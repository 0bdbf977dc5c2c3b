#pragma once

#include <atomic>
#include <cstdint>
#include <utility>

/// Counts its owners. An object is born with one reference; whoever drops the last one deletes it.
/// Objects on the stack and a plain `delete` of an object that nobody else holds are fine too.
class SkRefCnt {
public:
    SkRefCnt() = default;
    virtual ~SkRefCnt() = default;
    SkRefCnt(const SkRefCnt&) = delete;
    SkRefCnt& operator=(const SkRefCnt&) = delete;

    void ref() const { count_.fetch_add(1, std::memory_order_relaxed); }
    void unref() const {
        if (count_.fetch_sub(1, std::memory_order_acq_rel) == 1) {
            delete this;
        }
    }
    int32_t getRefCnt() const { return count_.load(std::memory_order_relaxed); }

private:
    mutable std::atomic<int32_t> count_{1};
};

/// Holds one reference of its own to a counted object.
template <typename T>
class SkRefPtr {
public:
    SkRefPtr() = default;
    explicit SkRefPtr(T* object) : object_(object) {
        if (object_) {
            object_->ref();
        }
    }
    SkRefPtr(const SkRefPtr& other) : SkRefPtr(other.object_) {}
    SkRefPtr(SkRefPtr&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    ~SkRefPtr() {
        if (object_) {
            object_->unref();
        }
    }
    SkRefPtr& operator=(SkRefPtr other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    /// Takes over the reference that the caller holds.
    static SkRefPtr Adopt(T* object) {
        SkRefPtr result;
        result.object_ = object;
        return result;
    }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    explicit operator bool() const { return object_ != nullptr; }
    bool operator==(const SkRefPtr& other) const { return object_ == other.object_; }

private:
    T* object_ = nullptr;
};
