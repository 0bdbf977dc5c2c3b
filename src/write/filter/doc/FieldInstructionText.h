#pragma once

#include <string>

#include "write/model/Forward.h"

namespace qro_write_filter {

// The instruction of a field as its story has it, which must be complete. One that is very long is
// cut off.
std::u16string ReadInstruction(const qro_write::Field& field);

}  // namespace qro_write_filter
