#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>

#include "fonts/FontKeys.h"

namespace qro_common {

// Remembers one 32-bit answer for a character in one style of a font. It takes no lock, so that
// measuring a character costs one memory access; in return a new answer may push out an old one.
class CharacterCache {
public:
    CharacterCache();

    std::optional<uint32_t> Get(const CharKey& key) const {
        if (!IsCacheable(key))
            return std::nullopt;
        const uint64_t entry = entries_[EntryOf(key)].load(std::memory_order_relaxed);
        if (entry >> 32 != TagOf(key))
            return std::nullopt;
        return static_cast<uint32_t>(entry);
    }

    void Set(const CharKey& key, uint32_t value) {
        if (IsCacheable(key)) {
            entries_[EntryOf(key)].store(uint64_t{TagOf(key)} << 32 | value,
                                         std::memory_order_relaxed);
        }
    }

    void Clear();

private:
    // An entry is found by the low 16 bits of the character; its tag holds the rest of the key.
    static constexpr uint32_t ENTRY_COUNT = 0x10000;
    static constexpr uint32_t LAST_CHARACTER = 0x10FFFF;
    static constexpr int MAX_FONT = (1 << 25) - 2;
    static constexpr uint64_t EMPTY = ~uint64_t{0};  // the tag of no character

    static bool IsCacheable(const CharKey& key) {
        return key.codePoint <= LAST_CHARACTER && key.fontIndex >= -1 && key.fontIndex <= MAX_FONT;
    }
    static uint32_t StyledFontOf(const CharKey& key) {
        return static_cast<uint32_t>(key.fontIndex + 1) << 2 | (key.bold ? 2 : 0) |
               (key.italic ? 1 : 0);
    }
    static uint32_t TagOf(const CharKey& key) {
        return StyledFontOf(key) << 5 | key.codePoint >> 16;
    }
    // Keeps the characters of a script side by side and those of different fonts apart.
    static uint32_t EntryOf(const CharKey& key) {
        constexpr uint32_t FONT_DISTANCE = 0x5280;  // an odd multiple of 128
        return (key.codePoint + StyledFontOf(key) * FONT_DISTANCE) % ENTRY_COUNT;
    }

    std::unique_ptr<std::atomic<uint64_t>[]> entries_;
};

}  // namespace qro_common
