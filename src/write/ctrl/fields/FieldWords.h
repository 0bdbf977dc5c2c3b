#pragma once

#include "write/model/fields/FieldSwitch.h"
#include "write/model/fields/FieldType.h"

namespace qro_write_ctrl {

// What the model calls the parts of an instruction, the field engine calls so, too.
using qro_write::convertToFieldKeyword;
using qro_write::convertToFieldType;
using qro_write::FieldArguments;
using qro_write::FieldSwitch;
using qro_write::FieldSwitches;
using qro_write::FieldType;
using qro_write::findSwitch;

}  // namespace qro_write_ctrl
