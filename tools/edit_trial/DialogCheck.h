#pragma once

#include <string>

namespace edit_trial {

class Editor;

// Opens every dialog for formats at several places of a document that nobody has edited, and
// confirms it as it was read. Names the first one that changed something; empty when none did.
std::string findDialogFault(Editor& editor);

}  // namespace edit_trial
