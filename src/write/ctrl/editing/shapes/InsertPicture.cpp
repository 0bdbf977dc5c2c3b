/*
 * Reads a picture file and inserts it at the selection in a given size. CanEdit looks only at the
 * measures and the size of the file, so a file that can't be decoded is noticed in Edit, which
 * gives up before it has made a shape.
 */
#include "write/ctrl/editing/shapes/InsertPicture.h"

#include <utility>

#include "base/environment/Environment.h"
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
    constexpr size_t TWIPS_PER_INCH = 1440;
    const size_t resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    // Multiplies first, so that only the end result is rounded down: 2880 twips at 96 pixels per
    // inch are 192 pixels.
    const auto toPixels = [=](int twips) {
        return static_cast<size_t>(twips) * resolution / TWIPS_PER_INCH;
    };
    // Twice the file plus the pixels as shown: 2880 by 1440 twips at 96 per inch add 192 * 96 * 4
    // = 73,728 bytes.
    return qro_drawing::getImageFileSize(path) * 2 +
           toPixels(width) * toPixels(height) * BYTES_PER_PIXEL;
}

bool InsertPicture::Edit(EditScope& scope, const std::string& path, int width, int height) {
    WriteDocumentSession& session = scope.GetSession();
    std::unique_ptr<qro_drawing::Image> picture = qro_drawing::readPictureFile(path);
    if (!picture)
        return false;
    std::unique_ptr<qro_drawing::Shape> shape =
        createPictureShape(session, std::move(picture), width, height);
    const ShapePlace place = findPlaceAtSelection(session, *shape, {});
    fitIntoText(session, place, *shape);
    return insertNewShape(scope, std::move(shape), place);
}

}  // namespace qro_write_ctrl
