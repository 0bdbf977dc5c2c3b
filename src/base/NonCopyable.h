#pragma once

namespace qro_base {

// Root of services and managers, which exist once and are never copied.
class NonCopyable {
public:
    NonCopyable() = default;
    NonCopyable(const NonCopyable&) = delete;
    NonCopyable& operator=(const NonCopyable&) = delete;
    virtual ~NonCopyable() = default;
};

} // namespace qro_base
