#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "drawing/model/Image.h"

namespace qro_drawing {

// The folder of a document, from which alone it may take files. Documents come from strangers: one
// that could name any file would carry the user's own pictures away with its next copy.
class DocumentFolder {
public:
    // A document without a file has no folder, and takes nothing.
    explicit DocumentFolder(const std::string& documentPath);

    // The picture in a file that the document names, by its path or from the folder on. Null unless
    // the file really lies in the folder or below it, wherever links lead.
    std::unique_ptr<Image> ReadPicture(const std::string& name) const;

private:
    std::filesystem::path folder_;  // without links; empty for none
};

}  // namespace qro_drawing
