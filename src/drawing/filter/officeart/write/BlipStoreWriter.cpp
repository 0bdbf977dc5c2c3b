#include "drawing/filter/officeart/write/BlipStoreWriter.h"

#include "base/io/SeekableOutputStream.h"
#include "drawing/filter/officeart/OfficeArtBlip.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"

namespace qro_drawing_filter {

using qro_base::ByteWriter;
using qro_common::PatternImageValue;
using qro_drawing::Image;

BlipStoreWriter::Blip BlipStoreWriter::MakeBlip(const Image* image) {
    if (!image || OfficeArtBlip::GetType(*image) != OfficeArtBlip::UNKNOWN)
        return Blip(image);
    const std::unique_ptr<qro_graphics::Bitmap> bitmap = qro_drawing::decodePicture(*image);
    return Blip(bitmap ? qro_drawing::encodePicture(*bitmap) : nullptr);
}

std::optional<int32_t> BlipStoreWriter::Add(Blip blip) {
    if (!blip.image)
        return std::nullopt;
    blips_.push_back(std::move(blip));
    return static_cast<int32_t>(blips_.size());
}

std::optional<int32_t> BlipStoreWriter::AddImage(int index) {
    const auto [entry, isNew] = numbersByImage_.try_emplace(index);
    if (isNew)
        entry->second = Add(MakeBlip(images_.GetImage(index)));
    return entry->second;
}

std::optional<int32_t> BlipStoreWriter::AddCroppedImage(int index,
                                                        const qro_graphics::Insets& crop) {
    if (crop == qro_graphics::Insets())
        return AddImage(index);
    const auto [entry, isNew] = croppedNumbers_.try_emplace({index, crop});
    const Image* const whole = isNew ? images_.GetImage(index) : nullptr;
    if (whole)
        entry->second = Add(Blip(qro_drawing::cropPicture(*whole, crop)));
    return entry->second;
}

std::optional<int32_t> BlipStoreWriter::AddPattern(PatternImageValue::STYLE pattern) {
    const auto [entry, isNew] = numbersByPattern_.try_emplace(pattern);
    if (isNew && pattern != PatternImageValue::NONE)
        entry->second = Add(Blip(OfficeArtBlip::MakePattern(pattern).image, pattern));
    return entry->second;
}

std::optional<int32_t> BlipStoreWriter::AddDrawnImage(std::unique_ptr<Image> image) {
    return Add(Blip(std::move(image)));
}

void BlipStoreWriter::WriteEntry(const Blip& blip, const Place& place,
                                 std::span<const uint8_t> embedded, ByteWriter& writer) {
    constexpr uint8_t VERSION = 2;
    constexpr uint16_t TAG = 0x00FF;
    const OfficeArtBlip::Type type = blip.pattern == PatternImageValue::NONE
                                         ? OfficeArtBlip::GetType(*blip.image)
                                         : OfficeArtBlip::DIB;
    const OfficeArtRecordScope entry(writer, OfficeArtRecord::FBSE, VERSION, type);
    writer.WriteUInt8(type);
    writer.WriteUInt8(type);
    writer.WriteBytes(blip.image->GetDigest());
    writer.WriteUInt16(TAG);
    writer.WriteUInt32(place.size);
    writer.WriteUInt32(place.referenceCount);
    writer.WriteUInt32(place.offset);
    writer.WriteUInt32(0);  // no name
    writer.WriteBytes(embedded);
}

bool BlipStoreWriter::Write(ByteWriter& drawings, qro_base::SeekableOutputStream& pictures) const {
    if (blips_.empty())
        return true;
    const auto count = static_cast<uint32_t>(blips_.size());
    const OfficeArtRecordScope container(drawings, OfficeArtRecord::B_STORE_CONTAINER,
                                         OfficeArtRecord::CONTAINER_VERSION,
                                         static_cast<uint16_t>(count));
    for (const Blip& blip : blips_) {
        const auto offset = static_cast<uint32_t>(pictures.Tell());
        ByteWriter picture;
        OfficeArtBlip::Write(*blip.image, blip.pattern, picture);
        const std::span<const uint8_t> bytes = picture.GetBytes();
        if (!pictures.Write(reinterpret_cast<const char*>(bytes.data()), bytes.size()))
            return false;
        WriteEntry(blip, {offset, static_cast<uint32_t>(bytes.size()), count}, {}, drawings);
    }
    return true;
}

void BlipStoreWriter::WriteInline(const Image& image, ByteWriter& writer) {
    constexpr uint32_t REFERENCE_COUNT = 2;
    const Blip blip = MakeBlip(&image);
    if (!blip.image)
        return;
    ByteWriter picture;
    OfficeArtBlip::Write(*blip.image, blip.pattern, picture);
    const Place place{static_cast<uint32_t>(writer.GetPosition()),
                      static_cast<uint32_t>(picture.GetPosition()), REFERENCE_COUNT};
    WriteEntry(blip, place, picture.GetBytes(), writer);
}

}  // namespace qro_drawing_filter
