#include "write/ctrl/actions/DocumentActions.h"

#include "write/ctrl/WriteActionHandler.h"

namespace qro_write_ctrl {

void registerDocumentActions(WriteActionHandler& /*handler*/) {}

}  // namespace qro_write_ctrl
