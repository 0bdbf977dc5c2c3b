/*
 * Carries the values of a page dialog over to the selected sections, but only those that differ
 * from what the active section shows. The place of the gutter belongs to the whole document and
 * comes first; orientation, paper and margins follow in each selected section. They are compared
 * with `shown`, a copy made before the first change, so what counts as new doesn't shift while
 * sections are being changed.
 */
#include "write/ctrl/editing/pages/ChangePageInfo.h"

#include <utility>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/pages/PageProperties.h"
#include "write/ctrl/editing/pages/SectionChanges.h"
#include "write/ctrl/editing/pages/SectionColumns.h"
#include "write/ctrl/queries/ViewQueries.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_write::SectionProperties;

namespace {

// The comparison is exact, which works because an untouched value comes back as the same whole
// number. 1440.0 against 1440 is not new, 1440.5 is.
bool isNew(float given, int shown) {
    return given != static_cast<float>(shown);
}

// It takes room from the lines of all sections, or gives it back.
void moveGutter(EditScope& scope, bool toTop) {
    WriteDocumentSession& session = scope.GetSession();
    qro_write::DocProperties settings = session.GetDocument()->GetDocProperties();
    settings.SetGutterAtTop(toTop);
    ApplyNewDocProperties(session, settings, &scope.GetEdit());
    const int size =
        static_cast<int>(session.GetDocument()->GetMainStory()->GetRootNode()->GetSize());
    // Edit calls this only when the setting changes, so !toTop is where the gutter was. The
    // columns are fitted from the old line length to the new one, in the whole body and not just
    // in the selection.
    ChangeSections(scope, {0, size}, [toTop](SectionProperties& section) {
        return FitColumns(section.GetCols(), GetLineLength(section, !toTop),
                          GetLineLength(section, toTop));
    });
}

}  // namespace

bool ChangePageInfo::Edit(EditScope& scope, float width, float height, bool portrait, float top,
                          float left, float bottom, float right, float header, float footer,
                          float gutter, bool gutterAtTop) {
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    const std::optional<TextStretch> part = FindSelectedBody(session);
    // Put this way round, the test refuses NaN as well as 0 and negative sizes.
    if (!part || !(width > 0 && height > 0))
        return false;
    const SectionProperties* active = getActiveSectionProperties(session);
    const SectionProperties shown = active ? *active : SectionProperties();
    if (session.GetDocument()->GetDocProperties().GetGutterAtTop() != gutterAtTop)
        moveGutter(scope, gutterAtTop);

    // Paper is the same whichever way it lies, and each section has its own way.
    if (!portrait)
        std::swap(width, height);
    // Width and height are now those of the upright sheet, so a shown page that lies is read
    // crosswise. A given 15840 by 12240, lying, has become 12240 by 15840; against an upright page
    // of that size it is no new paper, only a turn.
    const bool isUpright = shown.GetPortrait();
    const bool isNewPaper =
        isNew(width, isUpright ? shown.GetPageWidth() : shown.GetPageHeight()) ||
        isNew(height, isUpright ? shown.GetPageHeight() : shown.GetPageWidth());
    const bool areNewMargins =
        isNew(top, shown.GetTopMargin()) || isNew(left, shown.GetLeftMargin()) ||
        isNew(bottom, shown.GetBottomMargin()) || isNew(right, shown.GetRightMargin()) ||
        isNew(header, shown.GetHeaderDistance()) || isNew(footer, shown.GetFooterDistance()) ||
        isNew(gutter, shown.GetGutter());
    const bool turns = portrait != isUpright;
    // A moved gutter is already dealt with here, so this still counts as success.
    if (!isNewPaper && !areNewMargins && !turns)
        return true;
    return ChangePages(scope, *part, [&](SectionProperties& section) {
        // Taken before the turn. If one margin is new, all seven are set again, and the others go
        // back to what this section had, whatever the turn did to them.
        const SectionProperties own = section;
        if (turns)
            SetPageOrientation(section, portrait);
        if (isNewPaper)
            SetPageSize(section, width, height);
        if (!areNewMargins)
            return true;
        // If 1440 was shown and 1440 comes back, a section with 720 keeps its 720. If 1000 comes
        // back, all selected sections get 1000.
        const auto choose = [](float given, int before, int kept) {
            return isNew(given, before) ? given : static_cast<float>(kept);
        };
        return SetPageMargins(section, choose(top, shown.GetTopMargin(), own.GetTopMargin()),
                              choose(left, shown.GetLeftMargin(), own.GetLeftMargin()),
                              choose(bottom, shown.GetBottomMargin(), own.GetBottomMargin()),
                              choose(right, shown.GetRightMargin(), own.GetRightMargin()),
                              choose(header, shown.GetHeaderDistance(), own.GetHeaderDistance()),
                              choose(footer, shown.GetFooterDistance(), own.GetFooterDistance()),
                              choose(gutter, shown.GetGutter(), own.GetGutter()));
    });
}

}  // namespace qro_write_ctrl
