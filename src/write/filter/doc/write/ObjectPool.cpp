/*
 * Gathers pointers to embedded objects, then writes each into a numbered storage below one pool
 * storage. Data that opens as a compound file is copied entry by entry; other data is wrapped as a
 * package. The numbers that Add gives out match the storage names in Write, so the order of the
 * objects must not change between them.
 */
#include "write/filter/doc/write/ObjectPool.h"

#include <memory>
#include <string>

#include "common/OleData.h"
#include "olefs/CopyStorage.h"
#include "olefs/MemoryOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleOutputStream.h"
#include "olefs/StreamEntry.h"
#include "write/filter/doc/ObjectClass.h"
#include "write/filter/doc/PackageStream.h"

namespace qro_write_filter {

using qro_olefs::OleFileSystem;
using qro_olefs::StorageEntry;

namespace {

void WriteStream(OleFileSystem& file, StorageEntry& storage, const char* name,
                 const std::vector<uint8_t>& bytes) {
    const std::unique_ptr<qro_olefs::OleOutputStream> out(
        file.CreateStreamEntry(storage, name)->CreateOutputStream(file));
    out->Write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    out->Close();
}

// A file that is no compound file, which would say itself what it is.
void WriteFile(const qro_common::OleData& object, OleFileSystem& file, StorageEntry& pool,
               const std::string& name) {
    // Without it, other programs take the object for a mere picture.
    constexpr char OLE_STREAM[] = "\1Ole";
    const std::vector<uint8_t> embedded = {1, 0, 0, 2, 0, 0, 0, 0, 0, 0,
                                           0, 0, 0, 0, 0, 0, 0, 0, 0, 0};
    // Raw data has no root entry to take a class id from, so the object's kind decides it.
    StorageEntry& storage = *file.CreateStorageEntry(pool, name, GetObjectClass(object.GetKind()));
    WriteStream(file, storage, OLE_STREAM, embedded);
    WriteStream(file, storage, PACKAGE_STREAM, object.GetData());
}

}  // namespace

uint32_t ObjectPool::Add(const qro_common::OleData& object) {
    objects_.push_back(&object);
    // The size after adding makes the numbers start at 1. The same object added twice gets two
    // numbers and two storages.
    return static_cast<uint32_t>(objects_.size());
}

// Whether all was written shows when the file is saved.
void ObjectPool::Write(OleFileSystem& file, StorageEntry& root) const {
    // Without objects, the file gets no pool storage at all.
    if (objects_.empty())
        return;
    StorageEntry& pool = *file.CreateStorageEntry(root, STORAGE);
    for (size_t index = 0; index < objects_.size(); ++index) {
        // Index 0 becomes "_1", the object for which Add answered 1.
        const std::string name = '_' + std::to_string(index + 1);
        const std::vector<uint8_t>& data = objects_[index]->GetData();
        qro_olefs::MemoryOleSource source(data);
        OleFileSystem object(&source);
        // The copied storage takes over the class id of the object's own root, which names the
        // kind of object it holds.
        if (object.isValid)
            CopyStorage(object, *object.root, file,
                        *file.CreateStorageEntry(pool, name, object.root->classId));
        else
            WriteFile(*objects_[index], file, pool, name);
    }
}

}  // namespace qro_write_filter
