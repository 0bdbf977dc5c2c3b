#pragma once

#include <string>

namespace qro_ni {

// The encoding of a text file, by its first bytes, by what its bytes may mean and by the language
// of the phone. Text in the encoding that it answers loses no character.
std::string DetectTextEncoding(const std::string& path);

}  // namespace qro_ni
