#pragma once

#include <string>

#include "ctrl/NativeInterface.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace edit_trial {

// Saves the document as DOCX into the folder, reads that file, and names what it lacks or has too
// much. Empty when nothing is.
std::string findLoss(qro_ctrl::NativeInterface& engine,
                     qro_write_ctrl::WriteDocumentSession& session, const std::string& folder);

}  // namespace edit_trial
