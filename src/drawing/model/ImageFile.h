#pragma once

#include <memory>
#include <string>

#include "drawing/model/Image.h"

namespace qro_drawing {

// The size of a file that may hold a picture: one that can be read, and is neither empty nor far
// too large. 0 for any other.
size_t getImageFileSize(const std::string& path);

// Those that documents can hold, which the first bytes tell, or also files that only the device may
// be able to read.
enum class ImageKind { KNOWN, ANY };

// Reads a picture from a file; null when there is none.
std::unique_ptr<Image> readImageFile(const std::string& path, ImageKind wanted = ImageKind::KNOWN);

}  // namespace qro_drawing
