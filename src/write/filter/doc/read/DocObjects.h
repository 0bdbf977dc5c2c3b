#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "drawing/model/Image.h"

namespace qro_common {
class OleData;
}

namespace qro_write_filter {

class DocReader;

class DocObjects {
public:
    struct Picture {
        // Null when no reader of pictures knows it.
        std::unique_ptr<qro_drawing::Image> image;
        // In twips.
        float width = 0;
        float height = 0;
    };

    // The embedded object with this number, as a file of its own. Null when the file doesn't
    // have it.
    static std::unique_ptr<qro_common::OleData> Read(DocReader& reader, uint32_t number);
    // What shows this object, if the file keeps it there and not in the text.
    static std::optional<Picture> ReadPicture(DocReader& reader, uint32_t number);
};

}  // namespace qro_write_filter
