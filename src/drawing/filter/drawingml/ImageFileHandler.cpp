/*
 * Reads an image part, wraps its bytes in an Image and files the index from the image manager
 * under the part's target name.
 */
#include "drawing/filter/drawingml/ImageFileHandler.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

#include "drawing/filter/drawingml/DrawingMLFilterContext.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/Image.h"
#include "drawing/model/ImageManager.h"
#include "openxml/OpenXMLImportUtils.h"
#include "openxml/PackageParts.h"

namespace qro_drawing_filter {

void ImageFileHandler::Handle() {
    using qro_graphics::ImageFormat;

    const std::vector<uint8_t> bytes =
        qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(package_, partPath_);
    // A vector can't give up its buffer, so the bytes are copied into an array that can be
    // released to the image.
    auto data = std::make_unique<char[]>(bytes.size());
    std::copy(bytes.begin(), bytes.end(), data.get());
    const auto kind = ImageFormat::GetSignature(data.get(), bytes.size());
    // The signature has to be read before this, since release leaves data null.
    auto image = std::make_unique<qro_drawing::Image>(data.release(), bytes.size(), kind, nullptr);

    const int index = context_.container.GetImageManager().AddImage(std::move(image));
    using qro_filter_import_openxml::PackageParts;
    context_.images.emplace(PackageParts::GetTargetName(partPath_), index);
}

}  // namespace qro_drawing_filter
