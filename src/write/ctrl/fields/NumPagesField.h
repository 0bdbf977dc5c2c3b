#pragma once

#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/fields/NumberField.h"

namespace qro_write_ctrl {

// The number of pages in the document.
class NumPagesField final : public NumberField {
public:
    NumPagesField() : NumberField(FieldType::NUMPAGES) {}

    NumPagesField* Clone() const override { return new NumPagesField(*this); }
    uint16_t GetType() const override { return FieldType::NUMPAGES; }
};

}  // namespace qro_write_ctrl
