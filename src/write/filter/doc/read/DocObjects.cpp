#include "write/filter/doc/read/DocObjects.h"

#include <string>

#include "common/OleData.h"
#include "olefs/CopyStorage.h"
#include "olefs/StorageEntry.h"
#include "write/filter/doc/read/DocReader.h"

namespace qro_write_filter {

std::unique_ptr<qro_common::OleData> DocObjects::Read(DocReader& reader, uint32_t number) {
    const qro_olefs::StorageEntry* pool = reader.GetObjectPool();
    const qro_olefs::Entry* entry = pool ? pool->FindChild('_' + std::to_string(number)) : nullptr;
    if (!entry || entry->IsStream())
        return nullptr;
    std::vector<uint8_t> file = qro_olefs::MakeFileOfStorage(
        reader.GetFileSystem(), static_cast<const qro_olefs::StorageEntry&>(*entry));
    if (file.empty())
        return nullptr;
    auto object = std::make_unique<qro_common::OleData>();
    object->SetData(std::move(file));
    return object;
}

}  // namespace qro_write_filter
