#pragma once

#include <span>

#include "EditCommands.h"

namespace edit_trial {

// What takes away, joins and moves whole sections, and then looks at the headers, footers and paper
// of all pages: those of sections that stay, and of those that are put elsewhere. Documents with a
// single section stay as they are.
std::span<const EditCommand> GetSectionCommands();

}  // namespace edit_trial
