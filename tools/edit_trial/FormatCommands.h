#pragma once

#include <span>

#include "EditCommands.h"

namespace edit_trial {

// What gives text, tables, pages and shapes another look, and inserts fields.
std::span<const EditCommand> GetFormatCommands();

}  // namespace edit_trial
