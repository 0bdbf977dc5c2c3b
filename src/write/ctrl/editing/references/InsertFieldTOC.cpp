/*
 * Builds a table of contents from the headings of the body and puts it in the place of the
 * selection, wrapped in a TOC field. The entries, their pages and the format of the paragraph are
 * read while the old text still stands; then the table is composed apart from the document, the
 * selection is removed and the content inserted. After that the field is registered and handed to
 * the body, and updated once more because its own length shifts what follows.
 */
#include "write/ctrl/editing/references/InsertFieldTOC.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "base/characters/Utf8.h"
#include "ctrl/actions/EventCodes.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/editing/references/FieldUpdate.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldError.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/fields/FieldUpdater.h"
#include "write/ctrl/fields/TOCField.h"
#include "write/ctrl/fields/TOCParagraphs.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/AllPages.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

// Levels count from 0 here, but from 1 in TOCInfo and in the instruction, so the deepest one
// becomes 9 there.
constexpr int DEEPEST_LEVEL = 8;

std::u16string makeInstruction(const TOCInfo& info) {
    std::u16string instruction = u" TOC \\o ";
    // A deepestLevel of 2 arrives as maxLevel 3 and gives "1-3". For 8 it arrives as 9, which is
    // above the constant, so \o stands without a range.
    if (info.maxLevel <= DEEPEST_LEVEL)
        instruction += u"\"1-" + qro_base::ToUtf16(std::to_string(info.maxLevel)) + u"\" ";
    if (!info.showPageNumbers)
        instruction += u"\\n ";
    // A blank as separator between entry and page number takes the place of the aligned tab.
    if (!info.rightAlignPageNumbers)
        instruction += u"\\p \" \" ";
    instruction += u"\\h ";
    if (info.includeOutlineLevels)
        instruction += u"\\u ";
    return instruction;
}

// The whole table, with its field around it. What follows goes on behind it.
void fillTable(TOCParagraphs& table, TOCField& field, const TOCInfo& info, int paragraphFormat,
               bool beginsParagraph, const std::vector<TOCEntryInfo>& entries) {
    constexpr int NO_FORMAT = -1;
    table.BeginParagraph(paragraphFormat);
    appendFieldBegin(table.GetParagraph(), field, makeInstruction(info), NO_FORMAT);
    if (entries.empty()) {
        qro_text::NodeUtils::AppendTextNode(
            table.GetParagraph(), *FieldContext::GetErrorMessage(FieldError::NO_CONTENTS_ENTRIES),
            nullptr, NO_FORMAT);
    } else {
        // The first entry shares the paragraph of the field's begin if the table starts at a
        // paragraph's start. Otherwise it gets one of its own, so that it doesn't run on from the
        // text before the caret. Two entries thus take three paragraphs or four, counting the last
        // one, which holds the field's end.
        for (const TOCEntryInfo& entry : entries) {
            if (&entry != &entries.front() || !beginsParagraph)
                table.BeginParagraph(paragraphFormat);
            table.AppendEntry(entry);
        }
        table.BeginParagraph(paragraphFormat);
    }
    appendFieldEnd(table.GetParagraph(), field, NO_FORMAT);
}

}  // namespace

// Edit relies on these checks: the focus range must be there, and deepestLevel from 0 to 8 keeps
// maxLevel between 1 and 9.
bool InsertFieldTOC::CanEdit(const WriteDocumentSession& session, int type, bool /*mergeFormat*/,
                             bool /*showPages*/, bool /*alignPages*/, int deepestLevel,
                             bool /*useOutlineLevels*/, int /*tabLeader*/) {
    qro_write::Document& document = *const_cast<WriteDocumentSession&>(session).GetDocument();
    return type == FieldType::TOC && deepestLevel >= 0 && deepestLevel <= DEEPEST_LEVEL &&
           session.GetSelection().GetType() == WriteSelection::TEXT &&
           document.GetStory(session.GetSelection().GetFocusRange()->storyId) ==
               document.GetMainStory();
}

bool InsertFieldTOC::Edit(EditScope& scope, int /*type*/, bool /*mergeFormat*/, bool showPages,
                          bool alignPages, int deepestLevel, bool useOutlineLevels, int tabLeader) {
    WriteDocumentSession& session = scope.GetSession();
    qro_write::Document& document = *session.GetDocument();
    qro_write::Story& body = *document.GetMainStory();
    TOCInfo info;
    info.maxLevel = deepestLevel + 1;
    info.showPageNumbers = showPages;
    info.rightAlignPageNumbers = alignPages;
    info.includeOutlineLevels = useOutlineLevels;
    info.tabLeaderType = tabLeader;

    leaveComposedWord(session.GetSelection());
    // Comes before the search for entries and FindPage, as page numbers need pages that are laid
    // out.
    layOutAllPages(session);
    std::vector<TOCEntryInfo> entries =
        findTOCEntryInfo(session, 0, static_cast<int>(body.GetRootNode()->GetSize()),
                         {0, deepestLevel, useOutlineLevels});
    // The selection may begin at the very end of the body, where no paragraph stands; the lookup
    // then falls back to the last position.
    const int low = session.GetSelection().GetFocusRange()->GetLow();
    const qro_text::ParagraphNode* paragraph =
        GetParagraphNode(body, std::min(low, static_cast<int>(body.GetRootNode()->GetSize()) - 1));
    if (!paragraph)
        return false;
    FieldContext context(session, body.GetId());
    context.edit = &scope.GetEdit();
    context.RememberPages();
    context.SetPageNumber(context.FindPage(low));
    insertTOCBookmarks(context, entries);
    TOCParagraphs table(context, info);
    auto field = std::make_unique<TOCField>();
    // Format and start of the paragraph are taken now, since the removal below can change or drop
    // its node.
    fillTable(table, *field, info, paragraph->GetFormatIndex(),
              low == qro_text::NodeUtils::GetAbsStart(*paragraph), entries);

    const int start = removeSelectedText(scope, body);
    if (start < 0 || !insertContentsTo(session, body.GetId(), start, table.TakeContent(),
                                       &scope.GetEdit(), BookmarksAtStart::FOLLOW))
        return false;
    table.RegisterFields(body);
    // The reference outlives the move: giveBackField takes the pointer, but the field object stays
    // the same.
    TOCField& contents = *field;
    giveBackField(body, std::move(field));
    FieldUpdater(document).Inform(body.GetId(), contents);
    // The table has moved the headings behind it.
    updateFields(scope, body.GetId(), {contents.GetBeginPos(), contents.GetEndPos()}, true);
    // Set after the update, which can change the length of the table and so the position of its
    // end.
    session.GetSelection().SetCaret(body.GetId(), contents.GetEndPos() + 1);
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    return true;
}

}  // namespace qro_write_ctrl
