#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "base/NonCopyable.h"
#include "drawing/filter/officeart/BlipStore.h"

namespace qro_drawing {
class ImageManager;
}

namespace qro_drawing_filter {

// Reads the pictures of binary drawings into the image manager of a document.
class BlipStoreReader final : public BlipStore, public qro_base::NonCopyable {
public:
    // Reads bytes of the stream that keeps the pictures of the store, as far as they are there.
    using ReadStream = std::function<std::vector<uint8_t>(uint64_t offset, size_t length)>;

    // The image manager must outlive this.
    BlipStoreReader(qro_drawing::ImageManager& images, ReadStream readStream)
        : images_(images), readStream_(std::move(readStream)) {}

    void Read(const OfficeArtRecord& container) override;
    int ReadInline(const OfficeArtRecord& entry) override;

    int GetImage(int number) const override;
    qro_common::PatternImageValue::STYLE GetPattern(int number) const override;

private:
    struct Blip {
        int image = -1;
        qro_common::PatternImageValue::STYLE pattern = qro_common::PatternImageValue::NONE;
    };
    // Where the stream holds a picture.
    struct Place {
        uint64_t end = 0;
        Blip blip;
    };

    Blip ReadEntry(const OfficeArtRecord& entry);
    Blip ReadFromStream(uint64_t offset);
    Blip Add(const OfficeArtRecord& record);

    qro_drawing::ImageManager& images_;
    ReadStream readStream_;
    // In the order of the store: unused entries, and those that can't be read, keep their numbers.
    std::vector<Blip> blips_;
    std::map<uint64_t, Place> places_;
};

}  // namespace qro_drawing_filter
