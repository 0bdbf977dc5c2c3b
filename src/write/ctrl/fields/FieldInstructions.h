#pragma once

#include "write/model/Forward.h"
#include "write/model/fields/FieldInstruction.h"

namespace qro_write_ctrl {

// What the text of a field tells it to show. Unlike the type of the field, that is known also when
// nobody has updated it yet.
qro_write::FieldInstruction readFieldInstruction(qro_write::Document& document, int storyId,
                                                 const qro_write::Field& field);

}  // namespace qro_write_ctrl
