#pragma once

#include <compare>
#include <cstdint>

namespace qro_text {

// The regions of a table style that a paragraph, row or cell belongs to.
class CnfStyle {
public:
    enum CONDITION : int {
        FIRST_ROW = 0,
        LAST_ROW = 1,
        FIRST_COLUMN = 2,
        LAST_COLUMN = 3,
        ODD_VERTICAL_BAND = 4,
        EVEN_VERTICAL_BAND = 5,
        ODD_HORIZONTAL_BAND = 6,
        EVEN_HORIZONTAL_BAND = 7,
        FIRST_ROW_LAST_COLUMN = 8,
        FIRST_ROW_FIRST_COLUMN = 9,
        LAST_ROW_LAST_COLUMN = 10,
        LAST_ROW_FIRST_COLUMN = 11,
    };

    CnfStyle() = default;
    explicit CnfStyle(uint16_t conditions) : conditions_(conditions) {}
    virtual ~CnfStyle() = default;
    CnfStyle(const CnfStyle&) = default;
    CnfStyle& operator=(const CnfStyle&) = default;

    // One bit for each condition.
    uint16_t GetConditions() const { return conditions_; }
    void SetConditions(uint16_t conditions) { conditions_ = conditions; }
    bool HasCondition(CONDITION condition) const { return conditions_ >> condition & 1; }

    auto operator<=>(const CnfStyle&) const = default;

private:
    uint16_t conditions_ = 0;
};

}  // namespace qro_text
