/*
 * Ties the ids of the page commands to the classes that carry them out. Commands that need no more
 * than one setter share the template ChangePageProperty, which has ChangePages run the setter on
 * the selected sections; the others have classes of their own.
 */
#include "write/ctrl/editing/pages/PageActions.h"

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/pages/ApplyPageNumber.h"
#include "write/ctrl/editing/pages/ChangeColumnProperties.h"
#include "write/ctrl/editing/pages/ChangeHeaderFooterOption.h"
#include "write/ctrl/editing/pages/ChangePageBorder.h"
#include "write/ctrl/editing/pages/ChangePageInfo.h"
#include "write/ctrl/editing/pages/PageProperties.h"
#include "write/ctrl/editing/pages/SectionChanges.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_write_ctrl {

namespace {

// A command that only sets something in the properties of the selected sections.
template <auto set, typename... Arguments>
class ChangePageProperty final : public EditAction<Arguments...> {
public:
    using EditAction<Arguments...>::EditAction;

    // The template's arguments have to match what the setter takes after the section, because they
    // are passed on as they come. The setter's answer goes back to ChangePages. Without a selected
    // stretch of the body no setter runs, and the command answers false.
    bool Edit(EditScope& scope, Arguments... arguments) override {
        scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
        const std::optional<TextStretch> part = FindSelectedBody(scope.GetSession());
        return part && ChangePages(scope, *part, [&](qro_write::SectionProperties& section) {
                   return std::invoke(set, section, arguments...);
               });
    }
};

// Gives SetTextDirection the form the template needs: the section first, and a bool as the answer.
// That is true even if the direction was the same before.
bool setTextFlow(qro_write::SectionProperties& section, int direction) {
    section.SetTextDirection(direction);
    return true;
}

}  // namespace

void registerPageActions(WriteActionHandler& handler) {
    handler.Register<ChangePageInfo>(ActionId::CHANGE_PAGE_INFO);
    handler.Register<ChangePageProperty<&SetPageSize, float, float>>(ActionId::CHANGE_PAGE_SIZE);
    // The seven lengths are top, left, bottom, right, header, footer and gutter, in this order.
    handler.Register<
        ChangePageProperty<&SetPageMargins, float, float, float, float, float, float, float>>(
        ActionId::CHANGE_PAGE_MARGIN);
    handler.Register<ChangePageProperty<&SetPageOrientation, bool>>(
        ActionId::CHANGE_PAGE_ORIENTATION);
    handler.Register<ChangePageProperty<&setTextFlow, int>>(ActionId::CHANGE_TEXT_FLOW);
    handler.Register<ChangePageBorder>(ActionId::CHANGE_PAGE_BORDER);
    handler.Register<ChangeHeaderFooterOption>(ActionId::CHANGE_HEADER_FOOTER_OPTION);
    handler.Register<ChangeColumnProperties>(ActionId::CHANGE_COLUMN_PROPERTIES);
    handler.Register<ApplyPageNumber>(ActionId::APPLY_PAGE_NUMBER);
}

}  // namespace qro_write_ctrl
