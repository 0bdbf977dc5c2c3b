#pragma once

#include <memory>
#include <utility>

namespace qro_base {

// A value that its copies share until one of them changes. All copies belong to one thread.
template <typename T>
class CopyOnWrite {
public:
    CopyOnWrite() : value_(std::make_shared<T>()) {}
    CopyOnWrite(T value) : value_(std::make_shared<T>(std::move(value))) {}

    const T& operator*() const { return *value_; }
    const T* operator->() const { return value_.get(); }

    // Whether neither has changed since one was copied from the other.
    bool IsSharedWith(const CopyOnWrite& other) const { return value_ == other.value_; }

    // To be used at once: the next copy shares the value again.
    T& Change() {
        if (value_.use_count() > 1)
            value_ = std::make_shared<T>(*value_);
        return *value_;
    }

private:
    std::shared_ptr<T> value_;
};

}  // namespace qro_base
