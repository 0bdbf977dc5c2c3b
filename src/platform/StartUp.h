#pragma once

#include <string>

namespace qro_ni {

// Gives the engine what it needs from its platform: the services of the environment, and the
// factories of paths, regions, bitmaps and canvases. To be called before anything else; later calls
// change nothing.
void StartUp();

// The same for a program that runs without a host: also starts the fonts, which keep their files in
// the storage folder, and a number format. False when there are no fonts.
bool StartUp(const std::string& storageFolder);

}  // namespace qro_ni
