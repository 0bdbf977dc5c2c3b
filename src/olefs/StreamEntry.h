#pragma once

#include <vector>

#include "olefs/Entry.h"

namespace qro_olefs {

class OleFileSystem;
class OleInputStream;
class OleOutputStream;

class StreamEntry final : public Entry {
public:
    StreamEntry(uint32_t id, std::string name, uint32_t startSector, uint64_t size)
        : Entry(id, std::move(name), startSector, size) {}

    bool IsStream() const override { return true; }

    // The bytes, as far as they are there.
    std::vector<uint8_t> ReadAll(OleFileSystem& fileSystem) const;
    // A new stream over the entry's bytes. The caller deletes it before the file system.
    OleInputStream* CreateInputStream(OleFileSystem& fileSystem) const;
    // A new stream that writes the entry's bytes into a new compound file, once. The caller closes
    // and deletes it before the file is saved.
    OleOutputStream* CreateOutputStream(OleFileSystem& fileSystem);
};

}  // namespace qro_olefs
