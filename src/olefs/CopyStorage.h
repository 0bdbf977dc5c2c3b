#pragma once

#include <cstdint>
#include <vector>

namespace qro_olefs {

class Entry;
class OleFileSystem;
class StorageEntry;

// Copies all that a storage holds into a storage of a new compound file: streams and storages, with
// their names, bytes and class ids. False when a stream can't be read whole; what could be read is
// there then. Whether all was written shows when the new file is saved.
bool CopyStorage(OleFileSystem& from, const StorageEntry& storage, OleFileSystem& to,
                 StorageEntry& target);

// Copies one entry, with all that it holds, into a storage of a new compound file.
bool CopyEntry(OleFileSystem& from, const Entry& entry, OleFileSystem& to, StorageEntry& parent);

// The storage as a compound file of its own, which is how documents keep embedded objects.
std::vector<uint8_t> MakeFileOfStorage(OleFileSystem& from, const StorageEntry& storage);

}  // namespace qro_olefs
