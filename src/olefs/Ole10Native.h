#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace qro_olefs {

class OleSource;

// A file that was packed into an embedded object, with the name that it had.

// What the name of a file for the object ends in, without the dot. Nothing when it holds no file.
std::optional<std::string> GetOle10NativeExt(OleSource& object);
// Writes the packed file. False when there is none, or when it couldn't be written.
bool ExtractOle10NatvieActualData(OleSource& object, const std::string& path);

// Packs a file with the name that it had, in UTF-8.
std::vector<uint8_t> PackOle10Native(const std::string& name, std::span<const uint8_t> file);
// Makes packed data into a compound file, as documents embed it. Empty when that fails.
std::vector<uint8_t> MakeOle10NativeFile(std::span<const uint8_t> packed);

}  // namespace qro_olefs
