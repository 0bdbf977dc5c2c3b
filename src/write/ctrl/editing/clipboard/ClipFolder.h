#pragma once

#include <string>

namespace qro_write_ctrl {

// Where the host wants what was copied, for other documents and programs. Ends in a slash; empty
// when there is no such folder.
std::string getClipFolderPath();

// Formatted text, for any program.
std::string getClipPagePath();
std::string getClipTextPath();
// A selected shape.
std::string getClipPicturePath();
// All that was copied, for other documents. Its name tells with which page it was written: when
// another program has left a page there since, that is what counts. It also tells whether cells
// were copied: for a file, they are a table like any other.
std::string findClipDocumentPath(bool hasCells);

// While new files are written, those of the last copy wait under other names. In the end either the
// new ones stay or the old ones come back.
void setClipFilesAside();
void settleClipFiles(bool isComplete);

}  // namespace qro_write_ctrl
