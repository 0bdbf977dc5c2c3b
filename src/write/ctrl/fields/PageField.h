#pragma once

#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/fields/NumberField.h"

namespace qro_write_ctrl {

// The number of the page that shows the field.
class PageField final : public NumberField {
public:
    PageField() : NumberField(FieldType::PAGE) {}

    PageField* Clone() const override { return new PageField(*this); }
    uint16_t GetType() const override { return FieldType::PAGE; }
};

}  // namespace qro_write_ctrl
