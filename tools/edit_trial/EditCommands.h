#pragma once

#include <span>

#include "Editor.h"

namespace edit_trial {

// What a trial does at a random selection. It may as well do nothing there.
struct EditCommand {
    const char* name;
    bool (*run)(Editor& editor);
};

std::span<const EditCommand> GetEditCommands();

}  // namespace edit_trial
