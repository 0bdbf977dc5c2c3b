#include "write/filter/doc/read/DocObjects.h"

#include <algorithm>
#include <string>

#include "common/OleData.h"
#include "olefs/CopyStorage.h"
#include "olefs/OleInputStream.h"
#include "olefs/StreamEntry.h"
#include "write/filter/doc/PackageStream.h"
#include "write/filter/doc/read/DocReader.h"

namespace qro_write_filter {

namespace {

// Documents of newer programs are there as they are. What comes with them only says so.
std::vector<uint8_t> ReadFile(qro_olefs::OleFileSystem& file,
                              const qro_olefs::StorageEntry& storage) {
    const qro_olefs::StreamEntry* package = storage.FindStream(PACKAGE_STREAM);
    if (!package)
        return qro_olefs::MakeFileOfStorage(file, storage);
    const std::unique_ptr<qro_olefs::OleInputStream> in(package->CreateInputStream(file));
    std::vector<uint8_t> bytes(std::min<uint64_t>(in->Available(), file.GetSize()));
    bytes.resize(in->Read(reinterpret_cast<char*>(bytes.data()), bytes.size()));
    return bytes;
}

}  // namespace

std::unique_ptr<qro_common::OleData> DocObjects::Read(DocReader& reader, uint32_t number) {
    const qro_olefs::StorageEntry* pool = reader.GetObjectPool();
    const qro_olefs::Entry* entry = pool ? pool->FindChild('_' + std::to_string(number)) : nullptr;
    if (!entry || entry->IsStream())
        return nullptr;
    std::vector<uint8_t> file =
        ReadFile(reader.GetFileSystem(), static_cast<const qro_olefs::StorageEntry&>(*entry));
    if (file.empty())
        return nullptr;
    auto object = std::make_unique<qro_common::OleData>();
    object->SetData(std::move(file));
    return object;
}

}  // namespace qro_write_filter
