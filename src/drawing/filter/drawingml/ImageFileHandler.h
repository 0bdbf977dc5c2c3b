#pragma once

#include <string>

#include "base/NonCopyable.h"

namespace qro_base {
class ZipFile;
}

namespace qro_drawing_filter {

class DrawingMLFilterContext;

// Loads one image part of a package into the document's image manager, and files its index under
// the name of the part.
class ImageFileHandler : public qro_base::NonCopyable {
public:
    ImageFileHandler(qro_base::ZipFile& package, const std::string& partPath,
                     DrawingMLFilterContext& context)
        : package_(package), partPath_(partPath), context_(context) {}

    void Handle();

private:
    qro_base::ZipFile& package_;
    std::string partPath_;
    DrawingMLFilterContext& context_;
};

}  // namespace qro_drawing_filter
