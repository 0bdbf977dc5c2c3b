/*
 * Learns the kind of an embedded object from the first argument of its field, unless the object
 * already has a kind or there is no argument.
 */
#include "write/ctrl/fields/EmbedField.h"

#include "base/characters/Utf8.h"
#include "common/OleData.h"

namespace qro_write_ctrl {

void EmbedField::Inform(const FieldArguments& arguments, const FieldSwitches&) {
    auto* object = static_cast<qro_common::OleData*>(GetData(EMBED));
    if (object && object->GetKind() == qro_common::OLE_PROG_ID::NONE && !arguments.empty())
        object->SetKind(qro_common::getOleProgId(qro_base::ToUtf8(arguments.front()).c_str()));
}

}  // namespace qro_write_ctrl
