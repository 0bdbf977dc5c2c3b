#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "base/NonCopyable.h"
#include "common/graphics/Insets.h"
#include "common/shapes/PatternImageValue.h"
#include "drawing/model/Image.h"

namespace qro_base {
class ByteWriter;
class SeekableOutputStream;
}  // namespace qro_base
namespace qro_drawing {
class ImageManager;
}

namespace qro_drawing_filter {

// Collects the pictures of binary drawings, and writes each once.
class BlipStoreWriter : public qro_base::NonCopyable {
public:
    // The image manager must outlive this.
    explicit BlipStoreWriter(const qro_drawing::ImageManager& images) : images_(images) {}

    // The numbers by which shapes name them, from 1 on. Nothing for what can't be stored.
    std::optional<int32_t> AddImage(int index);
    // What the crop leaves of the picture, for shapes that can't tell their crop.
    std::optional<int32_t> AddCroppedImage(int index, const qro_graphics::Insets& crop);
    std::optional<int32_t> AddPattern(qro_common::PatternImageValue::STYLE pattern);
    std::optional<int32_t> AddDrawnImage(std::unique_ptr<qro_drawing::Image> image);

    // The container with an entry for each picture, if there are any. The pictures themselves go to
    // the other stream. False when that can't be written.
    bool Write(qro_base::ByteWriter& drawings, qro_base::SeekableOutputStream& pictures) const;
    // An entry that holds its picture, for a shape that stands in a line. Writes nothing for one
    // that can't be stored.
    static void WriteInline(const qro_drawing::Image& image, qro_base::ByteWriter& writer);

private:
    struct Blip {
        explicit Blip(const qro_drawing::Image* image) : image(image) {}
        explicit Blip(
            std::unique_ptr<qro_drawing::Image> made,
            qro_common::PatternImageValue::STYLE pattern = qro_common::PatternImageValue::NONE)
            : image(made.get()), made(std::move(made)), pattern(pattern) {}

        const qro_drawing::Image* image;
        std::unique_ptr<qro_drawing::Image> made;  // unless the document has the image
        qro_common::PatternImageValue::STYLE pattern = qro_common::PatternImageValue::NONE;
    };

    // Without an image when there is none that can be stored.
    static Blip MakeBlip(const qro_drawing::Image* image);
    std::optional<int32_t> Add(Blip blip);
    // What the entry of a picture says of its record.
    struct Place {
        uint32_t offset = 0;
        uint32_t size = 0;
        uint32_t referenceCount = 0;
    };
    static void WriteEntry(const Blip& blip, const Place& place, std::span<const uint8_t> embedded,
                           qro_base::ByteWriter& writer);

    const qro_drawing::ImageManager& images_;
    std::vector<Blip> blips_;
    std::map<int, std::optional<int32_t>> numbersByImage_;
    std::map<std::pair<int, qro_graphics::Insets>, std::optional<int32_t>> croppedNumbers_;
    std::map<qro_common::PatternImageValue::STYLE, std::optional<int32_t>> numbersByPattern_;
};

}  // namespace qro_drawing_filter
