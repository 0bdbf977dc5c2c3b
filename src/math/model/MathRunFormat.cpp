/*
 * Packs the seven properties of a mathematical run into one 32-bit word, while the inherited mask
 * records which of them are set. Reading, writing and merging go through the FIELDS table, whose
 * order must match the PROPERTY enum.
 */
#include "math/model/MathRunFormat.h"

#include <tuple>

namespace qro_math {

namespace {

struct BitField {
    int shift;
    uint32_t mask;
};

// By property.
constexpr BitField FIELDS[MathRunFormat::PROPERTY_COUNT] = {
    {0, 1}, {1, 1}, {2, 1}, {3, 1}, {4, 15}, {8, 15}, {12, 255},
};

}  // namespace

bool MathRunFormat::operator<(const MathRunFormat& other) const {
    return std::make_tuple(values_, GetMask()) < std::make_tuple(other.values_, other.GetMask());
}

bool MathRunFormat::operator==(const MathRunFormat& other) const {
    return values_ == other.values_ && GetMask() == other.GetMask();
}

int MathRunFormat::GetProperty(PROPERTY property) const {
    const BitField& field = FIELDS[property];
    return static_cast<int>(values_ >> field.shift & field.mask);
}

void MathRunFormat::SetProperty(PROPERTY property, int value) {
    const BitField& field = FIELDS[property];
    // Empties the field first, since the new bits are only or-ed in. A value that is too wide
    // loses its upper bits: script 17 is stored as 1.
    values_ &= ~(field.mask << field.shift);
    values_ |= (static_cast<uint32_t>(value) & field.mask) << field.shift;
    Mark(property);
}

void MathRunFormat::ClearProperty(PROPERTY property) {
    // Zeroing comes first because SetProperty marks the property. Without it, a leftover value
    // would make two formats with equal masks compare as different.
    SetProperty(property, 0);
    Unmark(property);
}

void MathRunFormat::Update(const MathRunFormat& source, bool overwrite) {
    for (int i = 0; i < PROPERTY_COUNT; ++i) {
        const auto property = static_cast<PROPERTY>(i);
        if (source.IsMarked(property) && (overwrite || !IsMarked(property)))
            SetProperty(property, source.GetProperty(property));
    }
}

}  // namespace qro_math
