#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace qro_olefs {

class OleFileSystem;
class StorageEntry;

// Copies all that a storage holds into a storage of a new compound file: streams and storages, with
// their names, bytes and class ids. False when a stream can't be read whole; what could be read is
// there then. Whether all was written shows when the new file is saved. Of the storage's own
// entries, those with one of the names are left out.
bool CopyStorage(OleFileSystem& from, const StorageEntry& storage, OleFileSystem& to,
                 StorageEntry& target, std::span<const std::string_view> except = {});

// The storage as a compound file of its own, which is how documents keep embedded objects.
std::vector<uint8_t> MakeFileOfStorage(OleFileSystem& from, const StorageEntry& storage,
                                       std::span<const std::string_view> except = {});

}  // namespace qro_olefs
