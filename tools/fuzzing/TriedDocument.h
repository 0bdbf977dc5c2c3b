#pragma once

#include <string>

namespace fuzzing {

// Opens the document, lays it out, draws it, edits it, saves it in one of the formats, and opens
// what was saved. The seed decides about edits and format. Ends the program when a saved document
// can't be opened again.
void TryDocument(const std::string& path, const std::string& folder, unsigned int seed);

}  // namespace fuzzing
