#pragma once

#include <string>

namespace qro_ni {

class IFontExtracter;

// Installs the font manager of the phone from its cache in the storage folder, unless there is one.
// False when the cache is missing or out of date; BuildAndroidFonts then makes a new one. The host
// may be missing, but must outlive the managers.
bool StartAndroidFonts(IFontExtracter* host, const std::string& storageFolder);

// Scans the font folders when they have changed. What is installed stays as it is. Where the
// storage has no room for the cache, the next start takes what was found.
bool BuildAndroidFonts(IFontExtracter* host, const std::string& storageFolder);

// Only while no document is open.
void StopAndroidFonts();

}  // namespace qro_ni
