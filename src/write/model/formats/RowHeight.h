/*
 * Pairs a height with the rule for reading it, and gives such pairs an order.
 */
#pragma once

#include <compare>
#include <cstdint>

namespace qro_write {

// The height of a table row, in twips.
class RowHeight {
public:
    enum RULE : int { AUTOMATIC = 0, AT_LEAST = 1, EXACT = 2 };

    RowHeight() = default;
    RowHeight(int rule, int value) : rule_(static_cast<uint8_t>(rule)), value_(value) {}

    int GetRule() const { return rule_; }
    void SetRule(int rule) { rule_ = static_cast<uint8_t>(rule); }
    int GetValue() const { return value_; }
    void SetValue(int value) { value_ = value; }

    // The rule is declared first, so it decides before the value: AT_LEAST with 500 sorts below
    // EXACT with 100.
    auto operator<=>(const RowHeight&) const = default;

private:
    uint8_t rule_ = AUTOMATIC;
    int32_t value_ = 0;
};

} // namespace qro_write
