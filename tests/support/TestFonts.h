#pragma once

namespace test_support {

// Starts the font service with the host's fonts, once for the process. Call it at the head of every
// test that measures or draws text. The font-info cache is shared by all test programs of the user,
// so only the first one ever scans the fonts; each gets a storage folder of its own, which goes
// away when the program exits.
void StartTestFonts();

}  // namespace test_support
