#include "write/filter/doc/write/ObjectPool.h"

#include <algorithm>
#include <iterator>
#include <memory>
#include <string>

#include "common/OleData.h"
#include "olefs/CopyStorage.h"
#include "olefs/MemoryOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleOutputStream.h"
#include "olefs/StreamEntry.h"
#include "write/filter/doc/PackageStream.h"

namespace qro_write_filter {

using qro_olefs::OleFileSystem;
using qro_olefs::StorageEntry;

namespace {

struct ObjectClass {
    qro_common::OLE_PROG_ID::Enum kind;
    StorageEntry::ClassId id;
};

// It tells other programs what opens the object. These files are no compound files, which would
// name their class themselves.
constexpr ObjectClass CLASSES[] = {
    {qro_common::OLE_PROG_ID::EXCEL_SHEET_12,
     {0x30, 0x08, 0x02, 0, 0, 0, 0, 0, 0xC0, 0, 0, 0, 0, 0, 0, 0x46}},
    {qro_common::OLE_PROG_ID::POWERPOINT_SHOW_12,
     {0xF4, 0x55, 0x4F, 0xCF, 0x87, 0x8F, 0x47, 0x4D, 0x80, 0xBB, 0x58, 0x08, 0x16, 0x4B, 0xB3,
      0xF8}},
    {qro_common::OLE_PROG_ID::WORD_DOCUMENT_12,
     {0x9B, 0x4C, 0x75, 0xF4, 0xF5, 0x64, 0x40, 0x4B, 0x8A, 0xF4, 0x67, 0x97, 0x32, 0xAC, 0x06,
      0x07}},
};

StorageEntry::ClassId GetClassId(qro_common::OLE_PROG_ID::Enum kind) {
    const auto* found = std::ranges::find(CLASSES, kind, &ObjectClass::kind);
    return found == std::end(CLASSES) ? StorageEntry::ClassId() : found->id;
}

void WriteStream(OleFileSystem& file, StorageEntry& storage, const char* name,
                 const std::vector<uint8_t>& bytes) {
    const std::unique_ptr<qro_olefs::OleOutputStream> out(
        file.CreateStreamEntry(storage, name)->CreateOutputStream(file));
    out->Write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    out->Close();
}

}  // namespace

uint32_t ObjectPool::Add(const qro_common::OleData& object) {
    objects_.push_back(&object);
    return static_cast<uint32_t>(objects_.size());
}

// Whether all was written shows when the file is saved.
void ObjectPool::Write(OleFileSystem& file, StorageEntry& root) const {
    if (objects_.empty())
        return;
    StorageEntry& pool = *file.CreateStorageEntry(root, STORAGE);
    for (size_t index = 0; index < objects_.size(); ++index) {
        const std::string name = '_' + std::to_string(index + 1);
        const std::vector<uint8_t>& data = objects_[index]->GetData();
        qro_olefs::MemoryOleSource source(data);
        OleFileSystem object(&source);
        if (object.isValid)
            CopyStorage(object, *object.root, file,
                        *file.CreateStorageEntry(pool, name, object.root->classId));
        else
            WriteStream(
                file, *file.CreateStorageEntry(pool, name, GetClassId(objects_[index]->GetKind())),
                PACKAGE_STREAM, data);
    }
}

}  // namespace qro_write_filter
