#include "olefs/StreamEntry.h"

#include "olefs/OleInputStream.h"

namespace qro_olefs {

OleInputStream* StreamEntry::CreateInputStream(OleFileSystem& fileSystem) const {
    return new OleInputStream(fileSystem, size, startSector);
}

}  // namespace qro_olefs
