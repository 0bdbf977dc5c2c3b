#include "write/ctrl/editing/clipboard/ClipboardActions.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/clipboard/CopyContents.h"
#include "write/ctrl/editing/clipboard/CutContents.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"

namespace qro_write_ctrl {

void registerClipboardActions(WriteActionHandler& handler) {
    handler.Register<CopyContents>(ActionId::COPY_CONTENTS);
    handler.Register<CutContents>(ActionId::CUT_CONTENTS);
    handler.Register<PasteContents>(ActionId::PASTE_CONTENTS);
}

}  // namespace qro_write_ctrl
