/*
 * Lets Backspace, Enter and Tab change the list level of the paragraph that the caret is at the
 * start of, or take it out of its list. The key functions first ask findListItem; when it gives
 * null, they answer false and the key is free for other uses. A change of level is sent to the
 * action handler as a command, while leaving a list is done here in an edit scope.
 */
#include "write/ctrl/editing/text/ListKeys.h"

#include "ctrl/actions/ActionHandler.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/readers/ParagraphFormatReader.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::ParagraphNode;
using qro_write::NumberingRef;

namespace {

// Null unless the caret is exactly at the first offset of the paragraph. setNumberingRef and
// climbFromEmptyListItem use the result unchecked, so they may run only after findListItem has
// found an item.
ParagraphNode* findParagraph(WriteDocumentSession& session) {
    const Range& caret = *session.GetSelection().GetFocusRange();
    ParagraphNode* paragraph =
        GetParagraphNode(*session.GetDocument()->GetStory(caret.storyId), caret.start);
    const bool isAtStart = paragraph && qro_text::NodeUtils::GetAbsStart(*paragraph) == caret.start;
    return isAtStart ? paragraph : nullptr;
}

// The list and the level of the paragraph that the caret stands at the start of; null for none.
const NumberingRef* findListItem(WriteDocumentSession& session) {
    const Range& caret = *session.GetSelection().GetFocusRange();
    ParagraphFormatReader reader(*session.GetDocument(), caret.storyId, false);
    if (!findParagraph(session) || !reader.Init(caret.start))
        return nullptr;
    // The resolver also counts a list that comes from the style, not just one set on the paragraph
    // itself. The second test in endListItem depends on that.
    auto& references = session.GetDocument()->GetNumberingManager().GetNumberingRefs();
    const int index = reader.GetParagraphResolver().GetNumberingRefIndex(references);
    return index >= 0 ? references.Get(index) : nullptr;
}

void setNumberingRef(EditScope& scope, int index) {
    ParagraphNode& paragraph = *findParagraph(scope.GetSession());
    auto& formats = scope.GetSession().GetDocument()->GetFormatManager().GetParagraphFormats();
    const int old = paragraph.GetFormatIndex();
    // Starts from the paragraph's own format, so that its other settings stay; an index of -1
    // means that it has none. The changed copy is registered as a format, and other paragraphs
    // with the old index keep theirs.
    qro_text::ParagraphFormat format = old >= 0 ? *formats.Get(old) : qro_text::ParagraphFormat();
    format.SetNumberingRefIndex(index);
    ApplyNewFormat(scope.GetSession(), paragraph, formats.Register(format), &scope.GetEdit());
}

// The same as the command of the host.
bool changeLevel(const ActionRequest& request, unsigned int actionId) {
    const int id = static_cast<int>(request.session.GetDocumentId());
    qro_common::Params params;
    params.AddInt32(&id);
    return request.context.GetActionHandler()->handle(actionId, &params, request.listeners);
}

}  // namespace

bool endListItem(const ActionRequest& request) {
    WriteDocumentSession& session = request.session;
    if (!findListItem(session))
        return false;
    EditScope scope(session, ActionId::REPLACE_TEXT);
    // Enough when the paragraph's own reference made it an item. If the style still makes it one,
    // the second call lays a reference without an instance or a level over that.
    setNumberingRef(scope, -1);
    // What remains comes from the style.
    if (findListItem(session))
        setNumberingRef(scope,
                        session.GetDocument()->GetNumberingManager().GetNumberingRefs().Register(
                            NumberingRef(-1, -1, true)));
    scope.GetOptions().toDotOrMark = true;
    scope.Finish(request.listeners);
    return true;
}

bool climbFromEmptyListItem(const ActionRequest& request) {
    const NumberingRef* item = findListItem(request.session);
    // More than 1 means that there is text besides the mark, and then Enter isn't used up here.
    if (!item || findParagraph(request.session)->GetSize() > 1)
        return false;
    // From level 2 the first two strokes lead to 1 and 0, and the third ends the item.
    return item->GetLevel() > 0 ? changeLevel(request, ActionId::OUTDENT) : endListItem(request);
}

bool climbListItem(const ActionRequest& request) {
    const NumberingRef* item = findListItem(request.session);
    if (item && item->GetLevel() > 0)
        changeLevel(request, ActionId::OUTDENT);
    // Tells whether there was an item, not whether its level changed. On level 0 the key is used
    // up as well, so that no tab is typed.
    return item;
}

bool descendListItem(const ActionRequest& request) {
    const NumberingRef* item = findListItem(request.session);
    if (!item)
        return false;
    const int level = item->GetLevel() + 1;
    // On the last level the answer is false, and Tab then types a tab.
    if (!qro_write::NumberingDef::IsLevel(level))
        return false;
    const qro_write::Document& document = *request.session.GetDocument();
    // The level below is registered to get an index that GetNumberingLevelIndex can be asked
    // about. A negative answer from that means there is no step down, though the number is a valid
    // level.
    const int below = document.GetNumberingManager().GetNumberingRefs().Register(
        NumberingRef(item->GetInstanceIndex(), level));
    return qro_write::GetNumberingLevelIndex(below, document) >= 0 &&
           changeLevel(request, ActionId::INDENT);
}

}  // namespace qro_write_ctrl
