#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>

#include "common/shapes/PatternImageValue.h"
#include "drawing/filter/officeart/OfficeArtRecord.h"
#include "drawing/model/Image.h"

namespace qro_drawing_filter {

// A picture as binary drawings store it: compressed, or without the header of its file.
struct OfficeArtBlip {
    // How entries of the store name the kinds of pictures.
    enum Type : uint8_t { UNKNOWN = 1, EMF = 2, WMF = 3, PICT = 4, JPEG = 5, PNG = 6, DIB = 7 };

    // As a file of its own; null when the record holds none that can be read.
    std::unique_ptr<qro_drawing::Image> image;
    // The preset pattern that a bitmap stands for, or none.
    qro_common::PatternImageValue::STYLE pattern = qro_common::PatternImageValue::NONE;

    static bool IsBlip(uint16_t recordType);
    static OfficeArtBlip Read(const OfficeArtRecord& record);

    // A picture file as it is; null for one that no reader of pictures knows.
    static std::unique_ptr<qro_drawing::Image> ReadFile(std::span<const uint8_t> file);
    // A bitmap without the header of its file, as other formats hold them, too.
    static std::unique_ptr<qro_drawing::Image> ReadBitmap(std::span<const uint8_t> bitmap);

    // The eight by eight pixels that fill a shape again and again. Without an image when the
    // pattern can't be made.
    static OfficeArtBlip MakePattern(qro_common::PatternImageValue::STYLE pattern);
    // UNKNOWN for files that drawings can't hold.
    static Type GetType(const qro_drawing::Image& image);
    // The record. The image has a known type; a pattern is one that was made here.
    static void Write(const qro_drawing::Image& image, qro_common::PatternImageValue::STYLE pattern,
                      qro_base::ByteWriter& writer);
};

}  // namespace qro_drawing_filter
