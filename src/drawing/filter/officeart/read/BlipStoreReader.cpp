/*
 * Collects the pictures of a drawing store in the image manager and finds them again by number.
 * Read adds one element to blips_ for each entry or bare picture record, in the order of the
 * store, so picture n is element n - 1 and lookups work only after it has run. An entry either
 * embeds its picture or names an offset in a separate stream, whose record is fetched through
 * readStream_ and remembered in places_. Decoding goes through Add in each case, and an image of
 * -1 stands for no picture.
 */
#include "drawing/filter/officeart/read/BlipStoreReader.h"

#include <iterator>
#include <optional>

#include "drawing/filter/PatternPicture.h"
#include "drawing/filter/officeart/OfficeArtBlip.h"
#include "drawing/model/ImageManager.h"

namespace qro_drawing_filter {

using qro_base::ByteReader;
using qro_common::PatternImageValue;
using Record = OfficeArtRecord;

namespace {

// What an entry of the store says of its picture.
struct Entry {
    uint32_t referenceCount = 0;
    uint32_t offset = 0;
    // The picture itself, unless it lies in the other stream.
    std::optional<Record> embedded;

    explicit Entry(const Record& record) {
        constexpr size_t REFERENCE_COUNT = 24;
        constexpr uint8_t NO_NAME = 0xFF;
        ByteReader reader(record.data);
        reader.Skip(REFERENCE_COUNT);
        reader.Read(referenceCount, offset);
        reader.ReadUInt8();
        const uint8_t nameSize = reader.ReadUInt8();
        reader.ReadUInt16();
        // The name lies before the embedded picture: one of 10 bytes is passed over, while a size
        // of 0xFF counts as 0 bytes.
        reader.Skip(nameSize == NO_NAME ? 0 : nameSize);
        embedded = Record::Read(reader);
        // Another kind of record doesn't count as a picture, so that ReadEntry falls back to the
        // offset.
        if (embedded && !OfficeArtBlip::IsBlip(embedded->type))
            embedded.reset();
    }
};

}  // namespace

void BlipStoreReader::Read(const Record& container) {
    ByteReader reader(container.data);
    while (const std::optional<Record> record = Record::Read(reader)) {
        if (record->type == Record::FBSE)
            blips_.push_back(ReadEntry(*record));
        else if (OfficeArtBlip::IsBlip(record->type))
            blips_.push_back(Add(*record));
    }
}

int BlipStoreReader::ReadInline(const Record& entry) {
    if (OfficeArtBlip::IsBlip(entry.type))
        return Add(entry).image;
    const std::optional<Record> embedded =
        entry.type == Record::FBSE ? Entry(entry).embedded : std::nullopt;
    return embedded ? Add(*embedded).image : -1;
}

int BlipStoreReader::GetImage(int number) const {
    // Number 0 wraps round to the largest size_t and negative numbers become huge too, so the one
    // comparison below turns them all away.
    const size_t index = static_cast<size_t>(number) - 1;
    return index < blips_.size() ? blips_[index].image : -1;
}

PatternImageValue::STYLE BlipStoreReader::GetPattern(int number) const {
    const int image = GetImage(number);
    if (image < 0)
        return PatternImageValue::NONE;
    // The image isn't negative, which proves that the index is in range.
    const PatternImageValue::STYLE pattern = blips_[static_cast<size_t>(number) - 1].pattern;
    // Some writers don't say which pattern it is.
    return pattern != PatternImageValue::NONE
               ? pattern
               : FindPattern(images_.GetImage(image)).value_or(PatternImageValue::NONE);
}

BlipStoreReader::Blip BlipStoreReader::ReadEntry(const Record& record) {
    constexpr uint32_t NOWHERE = 0xFFFFFFFF;
    const Entry entry(record);
    if (entry.embedded)
        return Add(*entry.embedded);
    const bool isUsed = entry.referenceCount > 0 && entry.offset != NOWHERE;
    return isUsed ? ReadFromStream(entry.offset) : Blip();
}

BlipStoreReader::Blip BlipStoreReader::ReadFromStream(uint64_t offset) {
    // The saved places are sorted and don't overlap, so only the neighbours of the offset need a
    // check. With a place from 100 to 200, an offset of 150 is refused, and so is a record from 50
    // to 120, but one that begins at 200 is read.
    const auto next = places_.lower_bound(offset);
    if (next != places_.end() && next->first == offset)
        return next->second.blip;
    const std::vector<uint8_t> header = readStream_(offset, Record::HEADER_SIZE);
    ByteReader reader(header);
    reader.ReadUInt32();
    const uint64_t end = offset + Record::HEADER_SIZE + reader.ReadUInt32();
    // Pictures that lie in one another would fill the memory with copies of the stream.
    const bool isInAnother = next != places_.begin() && std::prev(next)->second.end > offset;
    const bool holdsAnother = next != places_.end() && end > next->first;
    if (!reader.IsIntact() || isInAnother || holdsAnother)
        return {};
    const std::vector<uint8_t> bytes = readStream_(offset, end - offset);
    ByteReader picture(bytes);
    const std::optional<Record> record = Record::Read(picture);
    const Blip blip = record && OfficeArtBlip::IsBlip(record->type) ? Add(*record) : Blip();
    // A picture that couldn't be decoded is kept as well, so the next entry with this offset
    // doesn't read the stream again.
    places_[offset] = {end, blip};
    return blip;
}

BlipStoreReader::Blip BlipStoreReader::Add(const Record& record) {
    OfficeArtBlip blip = OfficeArtBlip::Read(record);
    if (!blip.image)
        return {};
    return {images_.AddImage(std::move(blip.image)), blip.pattern};
}

}  // namespace qro_drawing_filter
