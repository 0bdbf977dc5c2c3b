#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <utility>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"

namespace qro_write {

// A list definition: the level formats of a list, or a link to the numbering style that has them.
class NumberingDef final : public qro_base::Clonable, public qro_common::Existent32 {
public:
    // The mask bits; only these two properties have one.
    enum PROPERTY : int { IDENTIFIER = 0, TEMPLATE_CODE = 1 };
    enum MULTI_LEVEL_TYPE : int { SINGLE_LEVEL = 0, MULTILEVEL = 1, HYBRID_MULTILEVEL = 2 };
    static constexpr int LEVEL_COUNT = 9;

    NumberingDef() { levels_.fill(-1); }
    NumberingDef(const NumberingDef&) = default;
    NumberingDef& operator=(const NumberingDef&) = default;

    NumberingDef* Clone() const override { return new NumberingDef(*this); }
    void Reset() { *this = NumberingDef(); }

    auto operator<=>(const NumberingDef&) const = default;

    int GetMultiLevelType() const { return multiLevelType_; }
    void SetMultiLevelType(int type) { multiLevelType_ = static_cast<uint8_t>(type); }

    // clang-format off
    // The numbering style that this definition defines.
    QRO_FORMAT_INDEX(StyleLink, styleLink_)
    // The numbering style whose list takes the place of this definition's missing levels.
    QRO_FORMAT_INDEX(NumberingStyleLink, numberingStyleLink_)

    QRO_FORMAT_PROPERTY(IDENTIFIER, uint32_t, Identifier, identifier_, 0)
    QRO_FORMAT_PROPERTY(TEMPLATE_CODE, uint32_t, TemplateCode, templateCode_, 0)
    // clang-format on

public:
    // Indices of level formats, -1 for a level that isn't defined here, and for one outside 0 to 8.
    int GetLevel(int level) const { return IsLevel(level) ? levels_[level] : -1; }
    // Does nothing for a level outside 0 to 8.
    void SetLevel(int level, int index) {
        if (IsLevel(level))
            levels_[level] = index;
    }
    static constexpr bool IsLevel(int level) { return level >= 0 && level < LEVEL_COUNT; }

    const std::u16string& GetName() const { return name_; }
    void SetName(std::u16string name) { name_ = std::move(name); }

private:
    uint8_t multiLevelType_ = SINGLE_LEVEL;
    std::array<int, LEVEL_COUNT> levels_;
    std::u16string name_;
};

} // namespace qro_write
