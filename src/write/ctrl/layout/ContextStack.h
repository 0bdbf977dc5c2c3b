#pragma once

#include <utility>
#include <vector>

namespace qro_write_ctrl {

// A stack of a layout pass. What is pushed stays for the life of the scope that Push answers;
// nothing else pops it.
template <typename T>
class ContextStack {
public:
    class Scope {
    public:
        Scope(ContextStack& stack, T value) : stack_(stack) {
            stack_.values_.push_back(std::move(value));
        }
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;
        ~Scope() { stack_.values_.pop_back(); }

    private:
        ContextStack& stack_;
    };

    ContextStack() = default;
    ContextStack(const ContextStack&) = delete;
    ContextStack& operator=(const ContextStack&) = delete;

    [[nodiscard]] Scope Push(T value) { return Scope(*this, std::move(value)); }

    bool IsEmpty() const { return values_.empty(); }
    // The value pushed last, or the fallback of an empty stack.
    T Top(T fallback = {}) const { return values_.empty() ? fallback : values_.back(); }
    // The innermost one last.
    const std::vector<T>& GetValues() const { return values_; }

private:
    std::vector<T> values_;
};

}  // namespace qro_write_ctrl
