#pragma once

#include "common/OleProgId.h"
#include "olefs/StorageEntry.h"

namespace qro_write_filter {

// The class of an embedded object's storage tells other programs what opens it. All zeros, or NONE,
// for kinds and classes that aren't known.
qro_olefs::StorageEntry::ClassId GetObjectClass(qro_common::OLE_PROG_ID::Enum kind);
qro_common::OLE_PROG_ID::Enum GetObjectKind(const qro_olefs::StorageEntry::ClassId& id);

}  // namespace qro_write_filter
