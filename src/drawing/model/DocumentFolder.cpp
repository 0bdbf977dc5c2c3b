#include "drawing/model/DocumentFolder.h"

#include <algorithm>
#include <system_error>

#include "drawing/model/ImageFile.h"
#include "drawing/model/PictureFiles.h"

namespace qro_drawing {

DocumentFolder::DocumentFolder(const std::string& documentPath) {
    if (documentPath.empty())
        return;
    std::error_code error;
    // The dot stands for the folder of a bare file name.
    folder_ = canonical(std::filesystem::path(documentPath).parent_path() / ".", error);
}

std::unique_ptr<Image> DocumentFolder::ReadPicture(const std::string& name) const {
    if (folder_.empty())
        return nullptr;
    std::error_code error;
    const std::filesystem::path file = canonical(folder_ / name, error);
    // Compared by whole names: "/doc2" doesn't lie in "/doc".
    const bool liesInFolder =
        std::mismatch(folder_.begin(), folder_.end(), file.begin(), file.end()).first ==
        folder_.end();
    return liesInFolder ? takeForeignPicture(readImageFile(file.string(), ImageKind::ANY))
                        : nullptr;
}

}  // namespace qro_drawing
