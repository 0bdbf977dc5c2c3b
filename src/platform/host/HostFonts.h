#pragma once

#include <string>
#include <vector>

namespace qro_host {

// The folders into which Debian's font packages install, those that exist.
std::vector<std::string> GetHostFontFolders();

// Starts the font service from its cache in the storage folder and publishes it. A missing or stale
// cache is built first, which takes a few seconds. True at once when a service is running.
bool StartHostFonts(const std::string& storageFolder,
                    const std::vector<std::string>& folders = GetHostFontFolders());

// Ends the service. Nothing may use fonts meanwhile or afterwards.
void StopHostFonts();

}  // namespace qro_host
