#pragma once

#include <array>
#include <optional>

#include "base/Clonable.h"
#include "write/model/styles/NumberingDef.h"

namespace qro_write {

// A list: its paragraphs count on together. It may replace levels of its definition.
class NumberingIns final : public qro_base::Clonable {
public:
    // The serial number, from the numbering manager, keeps lists of one definition apart. -1 and -1
    // make a blank list.
    NumberingIns(int definitionIndex, int serialNumber)
        : definitionIndex_(definitionIndex), serialNumber_(serialNumber) {
        levelOverrides_.fill(-1);
    }

    NumberingIns* Clone() const override { return new NumberingIns(*this); }

    auto operator<=>(const NumberingIns&) const = default;

    int GetDefinitionIndex() const { return definitionIndex_; }
    void SetDefinitionIndex(int index) { definitionIndex_ = index; }
    int GetSerialNumber() const { return serialNumber_; }
    void SetSerialNumber(int number) { serialNumber_ = number; }

    // The level format that takes the place of the definition's, -1 for none. Levels outside 0 to 8
    // have no overrides, and setting one does nothing.
    int GetLevelOverride(int level) const {
        return NumberingDef::IsLevel(level) ? levelOverrides_[level] : -1;
    }
    void SetLevelOverride(int level, int levelFormatIndex) {
        if (NumberingDef::IsLevel(level))
            levelOverrides_[level] = levelFormatIndex;
    }
    // The number with which the level starts in this list.
    std::optional<int> GetStartOverride(int level) const {
        return NumberingDef::IsLevel(level) ? startOverrides_[level] : std::nullopt;
    }
    void SetStartOverride(int level, std::optional<int> start) {
        if (NumberingDef::IsLevel(level))
            startOverrides_[level] = start;
    }

private:
    int definitionIndex_;
    int serialNumber_;
    std::array<int, NumberingDef::LEVEL_COUNT> levelOverrides_;
    std::array<std::optional<int>, NumberingDef::LEVEL_COUNT> startOverrides_;
};

} // namespace qro_write
