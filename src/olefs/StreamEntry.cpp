#include "olefs/StreamEntry.h"

#include "olefs/OleFileSystem.h"
#include "olefs/OleInputStream.h"
#include "olefs/OleOutputStream.h"

namespace qro_olefs {

OleInputStream* StreamEntry::CreateInputStream(OleFileSystem& fileSystem) const {
    return new OleInputStream(fileSystem, size, startSector);
}

OleOutputStream* StreamEntry::CreateOutputStream(OleFileSystem& fileSystem) {
    return new OleOutputStream(fileSystem.GetWriter(), *this);
}

}  // namespace qro_olefs
