#pragma once

#include <optional>
#include <string>

namespace qro_olefs {

class OleSource;

// A file that was packed into an embedded object, with the name that it had.

// What the name of a file for the object ends in, without the dot. Nothing when it holds no file.
std::optional<std::string> GetOle10NativeExt(OleSource& object);
// Writes the packed file. False when there is none, or when it couldn't be written.
bool ExtractOle10NatvieActualData(OleSource& object, const std::string& path);

}  // namespace qro_olefs
