#pragma once

namespace qro_write_ctrl {

class EditField;

// Makes the fields that can work out their results.
class FieldFactory {
public:
    // Null for a type that shows what the file gave. The caller owns the field.
    static EditField* Create(int type);
};

}  // namespace qro_write_ctrl
