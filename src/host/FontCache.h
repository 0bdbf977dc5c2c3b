#pragma once

#include <string>

namespace qro_host {

// Starts the engine with its font service. What the service has learnt about the fonts is kept for
// the next start in the user's cache folder, or else in the given one. False without fonts.
bool StartFonts(const std::string& folder);

}  // namespace qro_host
