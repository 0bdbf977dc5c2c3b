#pragma once

#include <array>
#include <optional>
#include <string>
#include <utility>

namespace qro_write {

// The texts of a mail merge, each of which may be missing. Kept with the settings.
class MailMergeProperties {
public:
    static constexpr int TEXT_COUNT = 16;

    // Null when the text is missing.
    const std::u16string* GetText(int index) const {
        const std::optional<std::u16string>& text = texts_.at(index);
        return text ? &*text : nullptr;
    }
    void SetText(int index, std::u16string text) { texts_.at(index) = std::move(text); }
    void ClearText(int index) { texts_.at(index).reset(); }

private:
    std::array<std::optional<std::u16string>, TEXT_COUNT> texts_;
};

} // namespace qro_write
