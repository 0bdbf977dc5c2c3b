#include "write/ctrl/queries/EmbeddedObjects.h"

#include "base/io/FileOutputStream.h"
#include "common/OleData.h"
#include "olefs/MemoryOleSource.h"
#include "olefs/Ole10Native.h"

namespace qro_write_ctrl {

using qro_common::OLE_PROG_ID;
using qro_common::OleData;

namespace {

// Whether a file was packed as it is.
bool isPacked(const OleData& object) {
    return object.GetKind() == OLE_PROG_ID::SOUND_REC || object.GetKind() == OLE_PROG_ID::PACKAGE;
}

}  // namespace

std::optional<std::string> getEmbeddedObjectExtension(const OleData& object) {
    if (object.GetData().empty())
        return std::nullopt;
    if (isPacked(object)) {
        qro_olefs::MemoryOleSource source(object.GetData());
        return qro_olefs::GetOle10NativeExt(source);
    }
    switch (object.GetKind()) {
        case OLE_PROG_ID::PBRUSH:
        case OLE_PROG_ID::PAINT_PICTURE:
        case OLE_PROG_ID::EQUATION:
        case OLE_PROG_ID::WORD_TEMPLATE_12:
            return std::nullopt;
        default:
            break;
    }
    const char* extension = qro_common::getOleExt(object.GetKind());
    return extension ? std::optional<std::string>(extension) : std::nullopt;
}

bool writeEmbeddedObject(const OleData& object, const std::string& path) {
    if (isPacked(object)) {
        qro_olefs::MemoryOleSource source(object.GetData());
        return qro_olefs::ExtractOle10NatvieActualData(source, path);
    }
    qro_base::FileOutputStream out(path, "w");
    return out.IsOpen() &&
           out.Write(reinterpret_cast<const char*>(object.GetData().data()),
                     object.GetData().size()) &&
           out.Close();
}

}  // namespace qro_write_ctrl
