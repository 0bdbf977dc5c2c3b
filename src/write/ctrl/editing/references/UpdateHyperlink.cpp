#include "write/ctrl/editing/references/UpdateHyperlink.h"

#include "write/ctrl/editing/references/HyperlinkPlacement.h"

namespace qro_write_ctrl {

bool UpdateHyperlink::Edit(EditScope& scope, bool keepText, const std::u16string& target,
                           const std::u16string& /*tip*/, const std::u16string& text) {
    return changeSelectedHyperlink(scope, {{.address = addScheme(target)}, keepText, text});
}

}  // namespace qro_write_ctrl
