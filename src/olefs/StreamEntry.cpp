#include "olefs/StreamEntry.h"

#include <memory>

#include "olefs/OleFileSystem.h"
#include "olefs/OleInputStream.h"
#include "olefs/OleOutputStream.h"

namespace qro_olefs {

std::vector<uint8_t> StreamEntry::ReadAll(OleFileSystem& fileSystem) const {
    const std::unique_ptr<OleInputStream> in(CreateInputStream(fileSystem));
    std::vector<uint8_t> bytes(in->Available());
    bytes.resize(in->Read(reinterpret_cast<char*>(bytes.data()), bytes.size()));
    return bytes;
}

OleInputStream* StreamEntry::CreateInputStream(OleFileSystem& fileSystem) const {
    return new OleInputStream(fileSystem, size, startSector);
}

OleOutputStream* StreamEntry::CreateOutputStream(OleFileSystem& fileSystem) {
    return new OleOutputStream(fileSystem.GetWriter(), *this);
}

}  // namespace qro_olefs
