#include "drawing/filter/drawingml/ImageFileHandler.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "base/characters/Utf8.h"
#include "drawing/filter/drawingml/DrawingMLFilterContext.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/Image.h"
#include "drawing/model/ImageManager.h"
#include "openxml/OpenXMLImportUtils.h"

namespace qro_drawing_filter {

void ImageFileHandler::Handle() {
    using qro_graphics::ImageFormat;
    constexpr std::string_view WORD_FOLDER = "word/";

    const std::vector<uint8_t> bytes =
        qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(package_, partPath_);
    auto data = std::make_unique<char[]>(bytes.size());
    std::copy(bytes.begin(), bytes.end(), data.get());
    const auto kind = ImageFormat::GetSignature(data.get(), bytes.size());
    auto image = std::make_unique<qro_drawing::Image>(data.release(), bytes.size(), kind, nullptr);

    int index = -1;
    if (!context_.container.GetImageManager().AddImage(image.get(), index))
        image.release();

    std::string_view name = partPath_;
    if (name.starts_with(WORD_FOLDER))
        name.remove_prefix(WORD_FOLDER.size());
    context_.images.emplace(qro_base::ToUtf16(name), index);
}

}  // namespace qro_drawing_filter
