#pragma once

#include <memory>
#include <string>

#include "drawing/model/Image.h"

namespace qro_drawing {

// The size of a file that may hold a picture: one that can be read, and is neither empty nor far
// too large. 0 for any other.
size_t getImageFileSize(const std::string& path);

// Files that a document names have to begin like a picture. What the user chooses may also be of a
// kind that only the device knows.
enum class ImageKind { KNOWN, ANY };

// Reads a picture from a file; null when there is none.
std::unique_ptr<Image> readImageFile(const std::string& path, ImageKind wanted = ImageKind::KNOWN);

}  // namespace qro_drawing
