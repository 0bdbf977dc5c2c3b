/*
 * Collects what edits have touched and turns it into the first page that has to be laid out again.
 * Add and its helpers lead a change in a text box or a footnote from anchor to anchor up to the
 * body, where body_ grows to span the changes; headers, endnotes and shapes have records of their
 * own. RemoveStaleLayouts then drops cached tables, pages and shape layouts, in an order in which
 * the later steps rely on the earlier ones, and empties the records.
 */
#include "write/ctrl/session/LayoutChanges.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

#include "drawing/model/GroupShape.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/layout/ForgetNodes.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/NoteNumber.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/TableLayoutUpdater.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/annotations/NoteOrder.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_drawing_ctrl::DrawingCacheManager;
using qro_write::DrawingGroupContainer;
using qro_write::Story;

namespace {

// True when the offset lies inside a paragraph and not at its start: for a paragraph at 40, 55
// counts and 40 doesn't. Inside a table it is false, which lets the walk back in FindPageOfBody
// stop there.
bool continuesParagraph(const qro_text::CompositeNode& root, int offset) {
    const qro_text::Node* paragraph = root.GetChildNode(offset, qro_text::NODE_PARAGRAPH);
    return paragraph && qro_text::NodeUtils::GetAbsStart(*paragraph) < offset &&
           !root.GetChildNode(offset, qro_text::NODE_TABLE);
}

// Whether a page that starts there begins with the paragraph at an offset, or with the large letter
// or the heading that stays with it.
bool beginsWithParagraph(const qro_text::CompositeNode& body, int pageStart, int offset) {
    const qro_text::Node* paragraph = body.GetChildNode(offset, qro_text::NODE_PARAGRAPH);
    if (!paragraph)
        return false;
    // Looks back by one paragraph at most. With a page at 100, a heading from 100 to 110 and the
    // paragraph at 110, the one before is found at 109 and starts at 100, so the page counts. A
    // second paragraph between them would make it false.
    const int start = qro_text::NodeUtils::GetAbsStart(*paragraph);
    const qro_text::Node* before =
        start > pageStart ? body.GetChildNode(start - 1, qro_text::NODE_PARAGRAPH) : paragraph;
    return before && qro_text::NodeUtils::GetAbsStart(*before) == pageStart;
}

// The notes behind a change of the body whose marks have to be laid out again.
std::vector<const qro_write::Note*> findRenumberedNotes(const qro_write::Document& document,
                                                        int start) {
    using qro_write::NoteFormat;
    const qro_write::NoteManager& manager = document.GetNoteManager();
    std::vector<const qro_write::Note*> found;
    for (const auto* notes : {&manager.GetFootNotes(), &manager.GetEndNotes()}) {
        const bool areFootnotes = notes == &manager.GetFootNotes();
        qro_write::NoteOrder order;
        for (const qro_write::Note* note : *notes) {
            const qro_text::Node* place = note->GetPlace();
            // Marks before the change keep their numbers, and a custom mark has none to change. A
            // note without a place is passed over.
            if (!place || qro_text::NodeUtils::GetAbsStart(*place) < start ||
                note->GetNoteRefNode()->GetCustomMark())
                continue;
            const auto& section =
                LayoutUtils::GetSectionProperties(static_cast<const qro_write::SectionNode*>(
                    qro_text::NodeUtils::GetParentMatchedType(qro_text::NODE_SECTION, place)));
            const NoteFormat& format = LayoutUtils::GetNoteFormat(
                document, areFootnotes ? section.GetFootnoteFormat() : section.GetEndnoteFormat(),
                areFootnotes);
            // Which page a note comes to isn't known yet.
            const bool dependsOnPage = areFootnotes && format.GetRestart() == NoteFormat::EACH_PAGE;
            // A number that comes out as the text that the note already has leaves the note out,
            // so typing plain text doesn't discard layouts for its sake.
            if (dependsOnPage ||
                MakeNoteNumber(manager, order, format, *note, 0) != note->GetNumberText())
                found.push_back(note);
        }
    }
    return found;
}

// Whether the page ends with rows of the table that stand above this one.
bool endsAbove(const PageLayout& page, const TableLayout& table, int row) {
    // The layouts are compared by address, so a part of another table doesn't count. With row 7, a
    // part that ends in row 4 gives true, one that ends in row 7 false.
    const CrossTableLayoutRef* part = GetCrossTableLayoutRef(page, false, false);
    return part && &part->GetTableLayout() == &table && part->GetLastRow() < row;
}

bool showsAnyOf(const PageLayout& page, const std::set<int>& endnotes) {
    for (int index = 0; index < page.GetChildCount(); ++index) {
        const auto& section = static_cast<const SectionLayout&>(*page.GetChild(index));
        for (const auto& area : section.GetEndNoteLayouts()) {
            if (std::ranges::any_of(area->GetStories(),
                                    [&](int story) { return endnotes.contains(story); }))
                return true;
        }
    }
    return false;
}

}  // namespace

void LayoutChanges::Add(int storyId, int start, int end) {
    const Story* story = session_.GetDocument()->GetStory(storyId);
    if (!story)
        return;
    // Tables are forgotten at once, whatever the story; pages wait for RemoveStaleLayouts, so that
    // several changes can share one pass.
    ForgetTables(session_, *story->GetRootNode(), start, end);
    switch (story->GetType()) {
        case qro_text::NODE_BODY:
            // The range spans the changes so far: 50 to 60 and then 20 to 30 gives 20 to 60. The
            // text between them counts as changed too.
            body_ = {std::min(body_ ? body_->start : start, start),
                     std::max(body_ ? body_->end : end, end)};
            break;
        case qro_text::NODE_HEADER:
        case qro_text::NODE_FOOTER:
            headersFooters_ = true;
            // A header can repeat on pages throughout the document, so the position tells no first
            // page, and layout starts again at page 0.
            everything_ = true;
            break;
        case qro_text::NODE_TEXTBOX:
            AddTextBox(*story);
            break;
        case qro_text::NODE_FOOTNOTE_STORY:
        case qro_text::NODE_ENDNOTE_STORY:
            AddNote(*story);
            break;
        default:
            break;
    }
}

void LayoutChanges::AddTextBox(const Story& story) {
    const auto& root = static_cast<const qro_text::TextBoxNode&>(*story.GetRootNode());
    const qro_write::ShapeNode* anchor = root.GetShapeNode();
    if (!anchor)
        return;
    const qro_write::DrawingContainer* drawing =
        GetDrawingContainer(*session_.GetDocument(), story.GetId());
    if (const Shape* shape = drawing->FindShape(anchor->GetShapeId())) {
        AddShape(*shape);
        session_.GetDrawingCacheRequester().InvalidateCache(shape, DrawingCacheManager::REFLECTION,
                                                            true, true);
    }
    AddAnchor(anchor);
}

void LayoutChanges::AddNote(const Story& story) {
    const qro_write::NoteManager& notes = session_.GetDocument()->GetNoteManager();
    // A footnote is handled as a change at its mark. An endnote may stand far from its mark, so
    // its story is recorded and FindPageOfEndnotes looks for the page that shows it.
    if (const qro_write::Note* footnote = notes.GetFootNote(story.GetId()))
        AddAnchor(footnote->GetNoteRefNode());
    else if (notes.GetEndNote(story.GetId()))
        endnotes_.insert(story.GetId());
}

void LayoutChanges::AddAnchor(const qro_text::Node* anchor) {
    const Story* story =
        anchor ? session_.GetDocument()->GetStory(*qro_text::NodeUtils::GetRootNode(*anchor))
               : nullptr;
    if (!story)
        return;
    // The anchor counts as one character: at 120 it adds 120 to 121 in its own story. If that
    // story is a text box or a footnote, Add comes back here with the next anchor further out.
    const int position = qro_text::NodeUtils::GetAbsStart(*anchor);
    Add(story->GetId(), position, position + 1);
}

void LayoutChanges::AddShape(const Shape& shape) {
    // Parents, children and linked boxes add one another, so a shape that is already recorded must
    // end the recursion.
    if (!shapes_.insert(&shape).second)
        return;
    if (shape.GetParent())
        AddShape(*shape.GetParent());
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            AddShape(*group->GetChild(index));
    }
    const qro_write::Document& document = *session_.GetDocument();
    for (int index : {DrawingGroupContainer::BODY, DrawingGroupContainer::HEADER_FOOTER}) {
        const auto* drawing = document.GetDrawingGroupContainer().GetDrawingContainer(index);
        // The id alone doesn't settle which container the shape belongs to, so the pointers are
        // compared before its links are looked up there.
        if (drawing->FindShape(shape.GetShapeId()) != &shape)
            continue;
        // Text flows through linked boxes wherever they stand.
        for (int linked : {shape.GetPreviousLinkedTextBox(), shape.GetNextLinkedTextBox()}) {
            if (const Shape* box = drawing->FindShape(linked))
                AddShape(*box);
        }
    }
    for (const auto& [storyId, story] : document.GetStories()) {
        if (const qro_write::ShapeNode* anchor = story->FindShapeNode(shape.GetShapeId()))
            AddAnchor(anchor);
    }
}

void LayoutChanges::AddEverything() {
    everything_ = true;
    WriteDocumentView& view = *session_.GetDocumentView();
    // Table layouts go now, while shapes are just recorded: RemoveShapeLayouts removes their
    // layouts later.
    view.GetTableLayouts().RemoveAll();
    view.GetTabsCacheManager().Reset();
    for (const auto& [shape, layout] : view.GetShapeLayouts().GetAll())
        shapes_.insert(shape);
}

int LayoutChanges::RemoveStaleLayouts() {
    WriteDocumentView& view = *session_.GetDocumentView();
    PageFlowLayout* pageFlow = view.GetPageFlowLayout();
    int first = -1;
    // Without pages or changes no page is removed and the result is -1. The records are emptied
    // all the same.
    if (pageFlow && !IsEmpty()) {
        ForgetNumberedTables();
        if (body_) {
            ForgetNotedTables();
            // This can record shapes and move the start of body_, so it has to run before the
            // first page is sought and before IsWithinParagraph decides.
            AddNumberedTextBoxes();
        }
        // FindPageOfBody takes a table whose layout is still cached as one that keeps its columns,
        // so the tables that don't must be gone first.
        ForgetWidenedTables();
        first = everything_ ? 0 : FindFirstStalePage();
        if (IsWithinParagraph())
            pageFlow->RemoveChangedPages(first);
        else
            pageFlow->RemoveChildren(first);
        // Not earlier, since FindPageOfBody reads the stale rows to skip pages.
        ClearStaleRows();
        RemoveShapeLayouts();
    }
    // Their lists name fields that may be gone.
    if (headersFooters_)
        session_.GetHeaderFooterInstanceManager()->RemoveAllHeaderFooterPageStatus();
    body_.reset();
    endnotes_.clear();
    shapes_.clear();
    headersFooters_ = false;
    everything_ = false;
    return first;
}

bool LayoutChanges::IsWithinParagraph() const {
    if (everything_ || headersFooters_ || !shapes_.empty() || !endnotes_.empty() || !body_)
        return false;
    const qro_text::CompositeNode& body = *session_.GetDocument()->GetMainStory()->GetRootNode();
    const qro_text::Node* paragraph = body.GetChildNode(body_->start, qro_text::NODE_PARAGRAPH);
    // A paragraph at 100 with a size of 20 takes an end of 120, but not one of 121.
    return paragraph && body_->end <= qro_text::NodeUtils::GetAbsStart(*paragraph) +
                                          static_cast<int>(paragraph->GetSize());
}

// Behind a change, lists may have other numbers.
void LayoutChanges::ForgetNumberedTables() const {
    qro_write::Document& document = *session_.GetDocument();
    const qro_text::Node* body = document.GetMainStory()->GetRootNode();
    TableLayoutCache& layouts = session_.GetDocumentView()->GetTableLayouts();
    std::map<const qro_text::Node*, bool> renumbered;  // by the root of the story
    for (const auto& [table, layout] : layouts.GetAll()) {
        if (!layout->GetHasNumbering())
            continue;
        const qro_text::Node* root = qro_text::NodeUtils::GetRootNode(*table);
        // TakeChange is called for the first numbered table of a story and its answer kept for the
        // others, so that the tables of one story are judged alike.
        const auto [place, isNew] = renumbered.try_emplace(root, false);
        const Story* story = isNew && root ? document.GetStory(*root) : nullptr;
        // Pages show copies of headers, which count for themselves.
        if (story)
            place->second = session_.GetNumberingContext(story->GetId())->TakeChange() ||
                            (headersFooters_ && root != body);
        const int end =
            qro_text::NodeUtils::GetAbsStart(*table) + static_cast<int>(table->GetSize());
        // Positions are compared for tables of the body alone. With a change at 30, a table that
        // ends at 30 stays and one that ends at 31 goes.
        if (place->second && (root != body || !body_ || end > body_->start))
            layouts.Remove(table);
    }
}

// The same for the marks of notes.
void LayoutChanges::ForgetNotedTables() const {
    qro_write::Document& document = *session_.GetDocument();
    for (const qro_write::Note* note : findRenumberedNotes(document, body_->start)) {
        if (note->GetPlace() == note->GetNoteRefNode())
            ForgetTables(session_, *document.GetMainStory()->GetRootNode(), note->GetPos(),
                         note->GetPos());
    }
}

// The same for notes in text boxes.
void LayoutChanges::AddNumberedTextBoxes() {
    // The notes are found once, before the loop, with the start of that moment, so AddAnchor may
    // widen body_ meanwhile.
    for (const qro_write::Note* note : findRenumberedNotes(*session_.GetDocument(), body_->start)) {
        if (note->GetPlace() != note->GetNoteRefNode())
            AddAnchor(note->GetNoteRefNode());
    }
}

// A word may need a wider column now, or no longer.
void LayoutChanges::ForgetWidenedTables() const {
    TableLayoutCache& layouts = session_.GetDocumentView()->GetTableLayouts();
    for (const auto& [table, layout] : layouts.GetAll()) {
        // Changed rows don't cost a table its layout as long as the columns keep. The kept layout
        // lets FindPageOfBody begin in the middle of the table.
        if (!layout->GetStaleRows().IsEmpty() &&
            !TableLayoutUpdater(*layout).KeepsColumns(session_))
            layouts.Remove(table);
    }
}

void LayoutChanges::ClearStaleRows() const {
    for (const auto& [table, layout] : session_.GetDocumentView()->GetTableLayouts().GetAll())
        layout->ClearStaleRows();
}

int LayoutChanges::FindFirstStalePage() const {
    if (endnotes_.empty())
        return FindPageOfBody();
    return body_ ? std::min(FindPageOfBody(), FindPageOfEndnotes()) : FindPageOfEndnotes();
}

int LayoutChanges::FindPageOfEndnotes() const {
    const PageFlowLayout& pageFlow = *session_.GetDocumentView()->GetPageFlowLayout();
    // The result is the last page that isn't blank before the first one with such an endnote: if
    // page 5 shows it and page 4 is blank, 3. When no page shows one, it is the last page that
    // isn't blank.
    int before = 0;
    for (int index = 0; const PageLayout* page = pageFlow.GetPage(index); ++index) {
        if (showsAnyOf(*page, endnotes_))
            return before;
        if (!page->HasFlag(PageLayout::BLANK))
            before = index;
    }
    return before;
}

// The text before a change may move as well: a paragraph that keeps to the next one, lines that now
// fit on the page before, or text around a frame that follows it. All of this begins on the page
// before, or where its first paragraph does.
int LayoutChanges::FindPageOfBody() const {
    const qro_text::CompositeNode& body = *session_.GetDocument()->GetMainStory()->GetRootNode();
    // A change at the very end is moved onto the last character: in a body of 200, 200 becomes
    // 199. An empty body gives 0.
    int start = std::clamp(body_->start, 0, std::max(static_cast<int>(body.GetSize()) - 1, 0));
    // The columns of a table may all change their widths, unless its layout stays.
    const auto* table =
        static_cast<const qro_write::TableNode*>(body.GetChildNode(start, qro_text::NODE_TABLE));
    const TableLayout* kept =
        table ? session_.GetDocumentView()->GetTableLayouts().Find(table) : nullptr;
    if (table)
        start = qro_text::NodeUtils::GetAbsStart(*table);

    const PageFlowLayout& pageFlow = *session_.GetDocumentView()->GetPageFlowLayout();
    int changed = 0;
    int before = 0;
    // With pages that start at 0, 100, 200 and 300 and a change at 250, changed ends as 2 and
    // before as 1. A change at 200 gives 1 and 0, as the loop stops at a page that starts there.
    // Blank pages count for neither.
    for (int index = 0; index < pageFlow.GetChildCount(); ++index) {
        const PageLayout& page = *pageFlow.GetPage(index);
        if (page.HasFlag(PageLayout::BLANK))
            continue;
        if (page.GetStartPosition() >= start)
            break;
        before = std::exchange(changed, index);
    }
    // Pages that end above the first stale row can stay. If that is row 40, and the table ends
    // page 3 with row 15, page 4 with row 38 and page 5 with row 60, changed moves from 3 to 5 and
    // before becomes 4.
    while (kept && changed + 1 < pageFlow.GetChildCount() &&
           endsAbove(*pageFlow.GetPage(changed), *kept, kept->GetStaleRows().first))
        before = changed++;
    // Changed further down, a paragraph that began a page may fit on the one before.
    if (!table && before > 0 &&
        beginsWithParagraph(body, pageFlow.GetPage(before)->GetStartPosition(), start))
        --before;
    // Layout begins again on a page that isn't blank and doesn't start in the middle of a
    // paragraph, or on page 0. From page 5, a paragraph that begins halfway down page 2 thus leads
    // back to page 2.
    while (before > 0 && (pageFlow.GetPage(before)->HasFlag(PageLayout::BLANK) ||
                          continuesParagraph(body, pageFlow.GetPage(before)->GetStartPosition())))
        --before;
    return before;
}

void LayoutChanges::RemoveShapeLayouts() {
    // Layouts are kept under the address of the shape, and a deleted shape may have left one. Such
    // an address is compared with those in the document, but not followed.
    std::set<const Shape*> present;
    for (int index : {DrawingGroupContainer::BODY, DrawingGroupContainer::HEADER_FOOTER}) {
        const auto* drawing =
            session_.GetDocument()->GetDrawingGroupContainer().GetDrawingContainer(index);
        for (const auto& [shapeId, shape] : drawing->GetShapeMap())
            present.insert(shape);
    }
    ShapeLayoutCache& layouts = session_.GetDocumentView()->GetShapeLayouts();
    for (const auto& [shape, layout] : layouts.GetAll()) {
        if (shapes_.contains(shape) || !present.contains(shape))
            layouts.Remove(shape);
    }
}

}  // namespace qro_write_ctrl
