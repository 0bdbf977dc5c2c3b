/*
 * Ties the ids of the navigation actions to the classes that carry them out, so that a handler can
 * run them by id. A new navigation action needs its header included here and a line of its own
 * below. The classes shown derive from DocumentAction with the argument types of their `Run`, and
 * an id stands for that list of arguments too.
 */
#include "write/ctrl/navigation/NavigationActions.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/navigation/ChangeDisplayFormattingMarks.h"
#include "write/ctrl/navigation/ChangePage.h"
#include "write/ctrl/navigation/ChangeZoom.h"
#include "write/ctrl/navigation/EnableHeaderFooter.h"
#include "write/ctrl/navigation/Find.h"
#include "write/ctrl/navigation/GoTo.h"
#include "write/ctrl/navigation/InformPosition.h"
#include "write/ctrl/navigation/MoveBy.h"
#include "write/ctrl/navigation/MoveSelection.h"
#include "write/ctrl/navigation/MoveSelectionHandler.h"
#include "write/ctrl/navigation/MoveTo.h"
#include "write/ctrl/navigation/MoveToSelectionWordStart.h"
#include "write/ctrl/navigation/Navigate.h"
#include "write/ctrl/navigation/RemoveSelection.h"
#include "write/ctrl/navigation/Select.h"
#include "write/ctrl/navigation/SelectNextWord.h"
#include "write/ctrl/navigation/SelectPosition.h"

namespace qro_write_ctrl {

void registerNavigationActions(WriteActionHandler& handler) {
    // These two take the same pair of floats, once as a distance and once as a point. Their types
    // don't tell them apart, so only the id decides which meaning the numbers have.
    handler.Register<MoveBy>(ActionId::MOVE_BY);
    handler.Register<MoveTo>(ActionId::MOVE_TO);
    handler.Register<ChangePage>(ActionId::CHANGE_PAGE);
    handler.Register<ChangeZoom>(ActionId::CHANGE_ZOOM);
    handler.Register<InformPosition>(ActionId::INFORM_POSITION);
    handler.Register<SelectPosition>(ActionId::SELECT_POSITION);
    // One class serves three ids. It asks `GetId()` which range to look for, so a further id
    // registered for it needs a case of its own there, or it ends up with the whole story.
    handler.Register<Select>(ActionId::SELECT_WORD);
    handler.Register<Select>(ActionId::SELECT_PARAGRAPH);
    handler.Register<Select>(ActionId::SELECT_ALL);
    handler.Register<MoveSelection>(ActionId::MOVE_SELECTION);
    handler.Register<MoveSelectionHandler>(ActionId::MOVE_SELECTION_HANDLER);
    handler.Register<Navigate>(ActionId::NAVIGATE);
    handler.Register<GoTo>(ActionId::GO_TO);
    handler.Register<EnableHeaderFooter>(ActionId::ENABLE_HEADER_FOOTER);
    handler.Register<Find>(ActionId::FIND);
    handler.Register<MoveToSelectionWordStart>(ActionId::MOVE_TO_SELECTION_WORD_START);
    handler.Register<SelectNextWord>(ActionId::SELECT_NEXT_WORD);
    handler.Register<RemoveSelection>(ActionId::REMOVE_SELECTION);
    handler.Register<ChangeDisplayFormattingMarks>(ActionId::CHANGE_DISPLAY_FORMATTING_MARKS);
}

}  // namespace qro_write_ctrl
