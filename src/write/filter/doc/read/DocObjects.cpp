/*
 * Fetches embedded objects from the object pool of the file, where each has a storage named by its
 * number. Read gives the object's data as a separate file together with its kind, and ReadPicture
 * gives the image and size that the storage keeps for showing it. The two don't depend on each
 * other, but both start from FindStorage, and both answer with nothing when the storage is
 * missing.
 */
#include "write/filter/doc/read/DocObjects.h"

#include <algorithm>
#include <string>

#include "base/characters/Utf8.h"
#include "base/io/ByteReader.h"
#include "common/OleData.h"
#include "drawing/filter/officeart/OfficeArtBlip.h"
#include "olefs/CopyStorage.h"
#include "olefs/OleInputStream.h"
#include "olefs/StreamEntry.h"
#include "write/filter/doc/ObjectClass.h"
#include "write/filter/doc/PackageStream.h"
#include "write/filter/doc/read/DocReader.h"

namespace qro_write_filter {

namespace {

// Null when the file doesn't have it.
const qro_olefs::StorageEntry* FindStorage(const DocReader& reader, uint32_t number) {
    const qro_olefs::StorageEntry* pool = reader.GetObjectPool();
    // Object 123 is the child named _123. A stream of that name doesn't count, which also makes
    // the cast below valid.
    const qro_olefs::Entry* entry = pool ? pool->FindChild('_' + std::to_string(number)) : nullptr;
    return entry && !entry->IsStream() ? static_cast<const qro_olefs::StorageEntry*>(entry)
                                       : nullptr;
}

// Documents of newer programs are there as they are. What comes with them only says so.
std::vector<uint8_t> ReadFile(qro_olefs::OleFileSystem& file,
                              const qro_olefs::StorageEntry& storage) {
    const qro_olefs::StreamEntry* package = storage.FindStream(PACKAGE_STREAM);
    // Without a package stream the object consists of the storage itself, so a file is made out of
    // that.
    if (!package)
        return qro_olefs::MakeFileOfStorage(file, storage);
    const std::unique_ptr<qro_olefs::OleInputStream> in(package->CreateInputStream(file));
    // The buffer is never larger than the whole file, whatever length the stream claims, and is
    // then cut to what could really be read.
    std::vector<uint8_t> bytes(std::min<uint64_t>(in->Available(), file.GetSize()));
    bytes.resize(in->Read(reinterpret_cast<char*>(bytes.data()), bytes.size()));
    return bytes;
}

}  // namespace

std::unique_ptr<qro_common::OleData> DocObjects::Read(DocReader& reader, uint32_t number) {
    const qro_olefs::StorageEntry* storage = FindStorage(reader, number);
    std::vector<uint8_t> file =
        storage ? ReadFile(reader.GetFileSystem(), *storage) : std::vector<uint8_t>();
    // Covers both a missing storage and one that yields no bytes. After this, storage can't be
    // null, which the use of its class id relies on.
    if (file.empty())
        return nullptr;
    auto object = std::make_unique<qro_common::OleData>();
    object->SetData(std::move(file));
    // Some programs name themselves nowhere else.
    object->SetKind(GetObjectKind(storage->classId));
    // The program's name is derived from the kind, so the kind has to be set first.
    object->SetProgId(qro_base::ToUtf16(qro_common::getOleProgIdString(object->GetKind())));
    return object;
}

std::optional<DocObjects::Picture> DocObjects::ReadPicture(DocReader& reader, uint32_t number) {
    constexpr float TWIPS_PER_INCH = 1440;
    constexpr float UNITS_PER_INCH = 2540;  // hundredths of a millimetre
    const qro_olefs::StorageEntry* storage = FindStorage(reader, number);
    if (!storage)
        return std::nullopt;
    // That of Windows, and that of the Macintosh.
    const qro_olefs::StreamEntry* stream = storage->FindStream("\3META");
    // The second name is tried only when the first is missing; a file with both shows the first.
    if (!stream)
        stream = storage->FindStream("\3PICT");
    if (!stream)
        return std::nullopt;
    const std::vector<uint8_t> bytes = stream->ReadAll(reader.GetFileSystem());
    qro_base::ByteReader in(bytes);
    in.Skip(sizeof(uint16_t));  // how the picture is scaled
    const auto readLength = [&in] {
        // A length of 2540 becomes 1440 twips, and 1270 becomes 720. Negative lengths count as 0.
        return std::max<float>(in.ReadInt16(), 0) * TWIPS_PER_INCH / UNITS_PER_INCH;
    };
    Picture picture;
    // Each call moves the reader on, so width has to be read before height.
    picture.width = readLength();
    picture.height = readLength();
    in.Skip(sizeof(uint16_t));  // a handle
    // The image is all that is left of the stream. It may turn out null, but the picture is still
    // returned for its size.
    picture.image = qro_drawing_filter::OfficeArtBlip::ReadFile(in.ReadBytes(in.GetLeft()));
    return picture;
}

}  // namespace qro_write_filter
