#pragma once

#include <cstddef>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_drawing_ctrl {

// The formats of one kind that the pushed shapes have, the latest on top. A property is answered by
// a format that sets it. The formats stay the pool's.
template <typename T>
class FormatResolver : public qro_base::NonCopyable {
public:
    using Format = T;

    void Append(const T& format) { formats_.push_back(&format); }
    bool IsEmpty() const { return formats_.empty(); }

    // How many formats the shape that is being pushed has appended; popping it takes them off.
    virtual void PushFormatCount(size_t count) { counts_.push_back(count); }
    virtual void PopFormats() {
        formats_.resize(formats_.size() - counts_.back());
        counts_.pop_back();
    }

protected:
    // From the topmost format that sets the property.
    template <typename Value, typename Default>
    Value Resolve(bool (T::*has)() const, Value (T::*get)() const, const Default& initial) const {
        for (auto format = formats_.rbegin(); format != formats_.rend(); ++format) {
            if (((*format)->*has)())
                return ((*format)->*get)();
        }
        return static_cast<Value>(initial);
    }
    // Only from the topmost format.
    template <typename Value, typename Default>
    Value ResolveTop(bool (T::*has)() const, Value (T::*get)() const,
                     const Default& initial) const {
        return !formats_.empty() && (formats_.back()->*has)() ? (formats_.back()->*get)()
                                                              : static_cast<Value>(initial);
    }

    const std::vector<const T*>& GetFormats() const { return formats_; }

private:
    std::vector<const T*> formats_;
    std::vector<size_t> counts_;
};

}  // namespace qro_drawing_ctrl
