#include "write/ctrl/fields/FieldFactory.h"

#include "write/ctrl/fields/NumPagesField.h"
#include "write/ctrl/fields/NumberField.h"
#include "write/ctrl/fields/PageField.h"

namespace qro_write_ctrl {

EditField* FieldFactory::Create(int type) {
    switch (type) {
        case FieldType::PAGE:
            return new PageField;
        case FieldType::NUMPAGES:
            return new NumPagesField;
        case FieldType::REVNUM:
        case FieldType::SECTION:
        case FieldType::SECTIONPAGES:
            return new NumberField(type);
        default:
            return nullptr;
    }
}

}  // namespace qro_write_ctrl
