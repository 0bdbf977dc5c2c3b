#include "write/ctrl/editing/pages/ChangePageInfo.h"

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/pages/PageProperties.h"
#include "write/ctrl/editing/pages/SectionChanges.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

bool ChangePageInfo::Edit(EditScope& scope, float width, float height, bool portrait, float top,
                          float left, float bottom, float right, float header, float footer,
                          float gutter, bool gutterAtTop) {
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    const std::optional<TextStretch> part = FindSelectedBody(session);
    if (!part)
        return false;
    qro_write::DocProperties settings = session.GetDocument()->GetDocProperties();
    if (settings.GetGutterAtTop() != gutterAtTop) {
        settings.SetGutterAtTop(gutterAtTop);
        ApplyNewDocProperties(session, settings, &scope.GetEdit());
    }
    return ChangeSections(scope, *part, [&](qro_write::SectionProperties& section) {
        section.SetPortrait(portrait);
        return SetPageSides(section, width, height) &&
               SetPageMargins(section, top, left, bottom, right, header, footer, gutter);
    });
}

}  // namespace qro_write_ctrl
