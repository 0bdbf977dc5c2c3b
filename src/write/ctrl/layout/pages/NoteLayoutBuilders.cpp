/*
 * Builds areas of notes one note at a time and remembers what has to go on later. Layout opens an
 * area when there is none, has LayoutStory fill it in a layout context of its own, and records in
 * carry_ where the note stopped and which table is open. When a footnote area is taken, its
 * numbered notes are added to the count of the page. The footnote builder also finds notes by the
 * node they belong to, in maps that it makes at first use.
 */
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"

#include <algorithm>

#include "base/ScopedValue.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

NoteLayoutBuilder::NoteLayoutBuilder(LayoutContext& context) : context_(context) {}

NoteLayoutBuilder::~NoteLayoutBuilder() = default;

void NoteLayoutBuilder::Clear() {
    carry_ = {};
    area_.reset();
}

bool NoteLayoutBuilder::Layout(const qro_write::Note& note, DIRECTION direction, int startPosition,
                               float width, float height) {
    const auto& waiting = carry_.notes;
    const bool isCarried = std::find(waiting.begin(), waiting.end(), &note) != waiting.end();
    if (!isCarried && !waiting.empty())
        return false;  // notes keep the order of their references
    // The open table belongs to a carried note, and a new one mustn't go on with it.
    if (!isCarried)
        carry_.table = nullptr;
    const qro_write::Story* story =
        note.GetId() >= 0 ? context_.GetDocument().GetStory(note.GetId()) : nullptr;
    // A note without a story counts as done, or it would wait on page after page and hold up those
    // behind it.
    if (!story)
        return true;

    if (!area_) {
        area_ = CreateArea(direction);
        // The short separator is for an area that opens with the start of a note. One that opens
        // with the rest of a note, or with an open table, gets the full length.
        area_->LayoutSeparator(
            context_, startPosition == 0 && !carry_.table,
            qro_text::TextDirectionValue::IsVertical(direction) ? height : width);
    }
    const int count = area_->GetChildCount();
    const bool isComplete = LayoutStory(*story, startPosition, width, height) != RESULT_NO_ROOM;
    // The result alone doesn't tell this: a note can stop before its first line, and it can be
    // complete with nothing to show.
    const bool isPlaced = area_->GetChildCount() > count;
    if (isPlaced)
        area_->AddStory(story->GetId());
    // A carried note has its reference in an earlier column, so it doesn't count for this one.
    if (isPlaced && !isCarried)
        OnNotePlaced(note);

    carry_.rightToLeft = false;
    if (isComplete) {
        carry_.resumePosition = 0;
    } else if (isPlaced) {
        const qro_ctrl::AbstractLayout* last = area_->GetChild(area_->GetChildCount() - 1);
        // A last piece at 40 with a size of 25 lets the note go on at 65. When a table is open,
        // ContinueTable sets the position behind it by itself.
        carry_.resumePosition = last->GetPos() + last->GetSize();
        carry_.rightToLeft =
            last->GetType() == qro_ctrl::LayoutType::PARAGRAPH &&
            static_cast<const ParagraphLayout*>(last)->HasFlag(ParagraphLayout::RIGHT_TO_LEFT);
    } else {
        // Nothing was placed, so the next attempt starts from the same position.
        carry_.resumePosition = startPosition;
    }
    // A separator without notes isn't kept. The next note opens a new area.
    if (!area_->HasChildLayout())
        area_.reset();
    return isComplete;
}

LayoutResult NoteLayoutBuilder::LayoutStory(const qro_write::Story& story, int startPosition,
                                            float width, float height) {
    // The context and the reader are made once and serve for later notes too, so what depends on
    // the caller or the note is set again below on each call.
    if (!ownContext_) {
        ownContext_ = std::make_unique<LayoutContext>(context_.GetSession(), context_.mode);
        ownContext_->breaksIgnored = true;
        reader_.reset(qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(
            ownContext_->GetFormatResolver(), true));
    }
    LayoutContext& own = *ownContext_;
    own.AdoptSettings(context_);
    own.stopAfterLine = context_.stopAfterLine;
    own.lastParagraphRtl = carry_.rightToLeft;
    own.columnWidth = width;
    own.pendingCrossTable = carry_.table;

    // The shapes of a note are those of the text that refers to it.
    const auto callerRoot = own.rootNodes.Push(context_.rootNodes.Top());
    const auto root = own.rootNodes.Push(story.GetRootNode());
    const auto storyId = own.PushStoryId(story.GetId());
    // Declared before the value that holds its push, so it is still there when the pointer leaves
    // the stack.
    AnchorInfo anchorInfo;
    anchorInfo.columnWidth = width;
    // The note's text starts at 0, so the page loses what lies left of the column: a width of
    // 12000, a column at 5000 and an origin of 1000 leave 8000.
    if (const AnchorInfo* caller = context_.anchors.Top())
        anchorInfo.pageWidth = caller->pageWidth - (caller->columnX - caller->originX);
    const auto anchor = own.anchors.Push(&anchorInfo);
    const auto direction = own.textDirections.Push(qro_text::TextDirectionValue::LR_TB);
    const auto origin = own.origins.Push({0, 0});

    reader_->Init(*story.GetRootNode(), *story.GetRootNode());
    const LayoutResult result = area_->Layout(own, *reader_, startPosition, width, height);
    // Null when the table came to its end, otherwise the part with which the next call has to go
    // on.
    carry_.table = own.pendingCrossTable;
    context_.forceStopped |= own.forceStopped;
    return result;
}

// Adds behind those already waiting, which keeps the order. A negative index takes all notes, and
// one past the end takes none.
void NoteLayoutBuilder::MoveToUnfinished(const NoteList& notes, int from) {
    if (from < static_cast<int>(notes.size()))
        carry_.notes.insert(carry_.notes.end(), notes.begin() + std::max(from, 0), notes.end());
}

void NoteLayoutBuilder::ClearUnfinished(int count) {
    // A count beyond the list leaves it as it is and doesn't empty it.
    if (count > 0 && count <= static_cast<int>(carry_.notes.size()))
        carry_.notes.erase(carry_.notes.begin(), carry_.notes.begin() + count);
}

void FootNoteLayoutBuilder::Clear() {
    NoteLayoutBuilder::Clear();
    lineNotes_.clear();
}

std::unique_ptr<NoteLayout> FootNoteLayoutBuilder::CreateArea(DIRECTION direction) const {
    return std::make_unique<FootNoteLayout>(direction);
}

void FootNoteLayoutBuilder::OnNotePlaced(const qro_write::Note& note) {
    auto* area = static_cast<FootNoteLayout*>(GetArea());
    area->SetNoteCount(area->GetNoteCount() + note.IsNumbered());
}

int FootNoteLayoutBuilder::GetColumnsCount() const {
    // The stored count holds only for the page it was made on, so a new page starts at 0 without
    // being told.
    return carry_.pageNumber == context_.pageNumber ? carry_.pageCount : 0;
}

std::unique_ptr<FootNoteLayout> FootNoteLayoutBuilder::TakeArea() {
    std::unique_ptr<FootNoteLayout> area = ReleaseArea<FootNoteLayout>();
    if (area) {
        // Has to come before the page number is set, or the count of the last page would be added.
        // Areas with 2 and 3 numbered notes make 5 on one page, but the second makes 3 on the
        // next.
        carry_.pageCount = GetColumnsCount() + area->GetNoteCount();
        carry_.pageNumber = context_.pageNumber;
    }
    return area;
}

bool FootNoteLayoutBuilder::IsBeneathText() const {
    return GetNoteFormat() && GetNoteFormat()->GetPosition() != qro_write::NoteFormat::PAGE_BOTTOM;
}

// Adds up the areas already taken on this page, the one still being filled and the notes of the
// line at hand.
int FootNoteLayoutBuilder::GetPageCount() const {
    const auto* area = static_cast<const FootNoteLayout*>(GetArea());
    return GetColumnsCount() + (area ? area->GetNoteCount() : 0) +
           static_cast<int>(std::ranges::count_if(lineNotes_, &qro_write::Note::IsNumbered));
}

const NoteLayoutBuilder::NoteList& FootNoteLayoutBuilder::GetShapeNotes(
    const qro_text::Node& anchor) {
    if (!shapeNotes_) {
        shapeNotes_.emplace();
        const qro_write::NoteManager& manager = context_.GetDocument().GetNoteManager();
        for (const NoteList* notes : {&manager.GetFootNotes(), &manager.GetEndNotes()}) {
            for (qro_write::Note* note : *notes) {
                const qro_text::Node* place = note->GetPlace();
                // Notes whose place is their own reference node are left out, so the map holds
                // only those that stand for another node.
                if (place != note->GetNoteRefNode())
                    (*shapeNotes_)[place].push_back(note);
            }
        }
    }
    // Lives on after the call, so that a reference can be returned when nothing is found.
    static const NoteList none;
    const auto found = shapeNotes_->find(&anchor);
    return found != shapeNotes_->end() ? found->second : none;
}

const std::vector<FootNoteLayoutBuilder::PlacedNote>& FootNoteLayoutBuilder::GetPlacedNotes(
    const qro_text::Node& root) {
    if (!placedNotes_) {
        placedNotes_.emplace();
        for (qro_write::Note* note : context_.GetDocument().GetNoteManager().GetFootNotes()) {
            if (const qro_text::Node* place = note->GetPlace())
                (*placedNotes_)[qro_text::NodeUtils::GetRootNode(*place)].push_back(
                    {qro_text::NodeUtils::GetAbsStart(*place), note});
        }
        // Stable, so that notes at the same position keep the order in which the manager lists
        // them.
        for (auto& [story, notes] : *placedNotes_)
            std::ranges::stable_sort(notes, {}, &PlacedNote::position);
    }
    static const std::vector<PlacedNote> none;
    const auto found = placedNotes_->find(&root);
    return found != placedNotes_->end() ? found->second : none;
}

void EndNoteLayoutBuilder::Clear() {
    NoteLayoutBuilder::Clear();
    sectionNotes_.clear();
}

std::unique_ptr<NoteLayout> EndNoteLayoutBuilder::CreateArea(DIRECTION direction) const {
    return std::make_unique<EndNoteLayout>(direction);
}

}  // namespace qro_write_ctrl
