#include "write/ctrl/editing/shapes/InsertPicture.h"

#include <utility>

#include "drawing/model/ImageFile.h"
#include "drawing/model/PictureFiles.h"
#include "write/ctrl/editing/shapes/PictureShape.h"
#include "write/ctrl/editing/shapes/ShapeInsertion.h"

namespace qro_write_ctrl {

bool InsertPicture::CanEdit(const WriteDocumentSession& /*session*/, const std::string& path,
                            int width, int height) {
    return width > 0 && height > 0 && qro_drawing::getImageFileSize(path) > 0;
}

size_t InsertPicture::GetNeededMemory(const std::string& path, int width, int height) {
    constexpr size_t BYTES_PER_PIXEL = 4;
    return qro_drawing::getImageFileSize(path) * 2 +
           static_cast<size_t>(width) * static_cast<size_t>(height) * BYTES_PER_PIXEL;
}

bool InsertPicture::Edit(EditScope& scope, const std::string& path, int width, int height) {
    WriteDocumentSession& session = scope.GetSession();
    std::unique_ptr<qro_drawing::Image> picture =
        qro_drawing::readImageFile(path, qro_drawing::ImageKind::ANY);
    if (!picture)
        return false;
    std::unique_ptr<qro_drawing::Shape> shape =
        createPictureShape(session, qro_drawing::makeKnownKind(std::move(picture)), width, height);
    const ShapePlace place = findPlaceAtSelection(session, *shape, {});
    return insertNewShape(scope, std::move(shape), place);
}

}  // namespace qro_write_ctrl
