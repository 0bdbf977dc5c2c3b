/*
 * Inserts and removes watermark anchors in header stories and keeps the caret in step with them.
 * Each anchor takes one position, so ShiftCaret adds up the moves and the destructor applies the
 * sum once, after the last change. Sections can share a header, which is why headers are gathered
 * in sets and inserted_ lets each get one watermark at most. InsertInSection leaves older
 * watermarks in place, so a caller that replaces them runs RemoveAll first.
 */
#include "write/ctrl/editing/shapes/WaterMarkEditing.h"

#include <algorithm>

#include "ctrl/actions/EventCodes.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/edits/ShapeAnchoring.h"
#include "write/ctrl/editing/pages/HeaderFooterStories.h"
#include "write/ctrl/editing/pages/SectionChanges.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/layout/pages/HeaderFooterChoice.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/WaterMarks.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::AutoShape;
using qro_write::AnchorValue;
using qro_write::SectionProperties;

namespace {

// Getter and setter of the same kind, so that a header missed through one is stored through the
// other.
struct HeaderKind {
    int (SectionProperties::*get)() const;
    void (SectionProperties::*set)(int storyId);
};
constexpr HeaderKind HEADER_KINDS[] = {
    {&SectionProperties::GetFirstHeader, &SectionProperties::SetFirstHeader},
    {&SectionProperties::GetDefaultHeader, &SectionProperties::SetDefaultHeader},
    {&SectionProperties::GetEvenHeader, &SectionProperties::SetEvenHeader},
};

// Story -1 is the main text. The children of its root are the sections, so a section index is a
// child index.
const qro_write::BodyNode& getBody(const qro_write::Document& document) {
    return static_cast<const qro_write::BodyNode&>(*document.GetStory(-1)->GetRootNode());
}

// The first paragraph that stands in no table. In a cell, its margins would be those of the cell.
int findTextBelowTables(const qro_write::Story& header) {
    // Each table found moves the position on by its size: tables of 12 and 8 at the start give 0,
    // 12, then 20. If nothing is left behind them, the start of the header has to do.
    int position = 0;
    while (const qro_text::Node* table = GetNode(header, qro_text::NODE_TABLE, position, true))
        position += static_cast<int>(table->GetSize());
    return position < static_cast<int>(header.GetRootNode()->GetSize()) ? position : 0;
}

// In the middle of the text area, behind the text.
qro_write::ShapePosition makePosition(qro_write::DrawingContainer& drawing) {
    qro_write::ShapePosition position;
    position.SetWrapType(qro_write::ShapePositionValue::BEHIND_TEXT);
    position.SetHorizontalRelativeFrom(AnchorValue::MARGIN);
    position.SetXAlignment(AnchorValue::X_CENTER);
    position.SetVerticalRelativeFrom(AnchorValue::MARGIN);
    position.SetYAlignment(AnchorValue::Y_CENTER);
    // Takes a new z index from the container on each call, so a position serves one shape.
    position.SetZOrder(drawing.IncreaseLastZIndex());
    return position;
}

}  // namespace

// The outermost story is found now, since the focused one may be gone at the end.
// FindOutermostStory uses the session and the document, so their members have to be declared
// before its result.
WaterMarkEditing::WaterMarkEditing(EditScope& scope)
    : scope_(scope),
      session_(scope.GetSession()),
      document_(*session_.GetDocument()),
      outermostStoryId_(FindOutermostStory()) {}

// Works on a copy of the focus, because putCaret changes the selection. If the story is still
// there, no shift is due and no selected shape has vanished, the selection stays as it was, with
// its extent.
WaterMarkEditing::~WaterMarkEditing() {
    const Range focus = *session_.GetSelection().GetFocusRange();
    // The selection still says shapes, but none of their anchors can be found.
    const bool wasSelected = session_.GetSelection().GetType() == WriteSelection::SHAPES &&
                             getSelectedAnchors(session_).empty();
    if (!document_.GetStory(focus.storyId))
        putCaret(session_, outermostStoryId_, 0);  // it stood in the text of a watermark
    else if (caretShift_ != 0 || wasSelected)
        putCaret(session_, focus.storyId, focus.GetHigh() + caretShift_);
    scope_.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
}

void WaterMarkEditing::ShiftCaret(int storyId, int position, int shift) {
    const Range& focus = *session_.GetSelection().GetFocusRange();
    // Compares with the place the caret has reached by now, not with the old one. With the caret
    // at 5, an insertion at 5 counts (5 < 6) and moves it to 6, but a removal at 5 doesn't (5 <
    // 5), as that anchor stood behind it.
    if (storyId == focus.storyId && position < focus.GetHigh() + caretShift_ + std::max(shift, 0))
        caretShift_ += shift;
}

int WaterMarkEditing::FindOutermostStory() const {
    const qro_write::Story* story =
        document_.GetStory(session_.GetSelection().GetFocusRange()->storyId);
    // The text of a shape belongs to the story that anchors it, and shapes can be nested, so this
    // climbs to the top.
    while (story && story->GetOwnerStory())
        story = story->GetOwnerStory();
    return story ? story->GetId() : -1;
}

bool WaterMarkEditing::RemoveAll() {
    bool isChanged = false;
    for (const int storyId : GetHeaders()) {
        // Searches again after each removal, as the old node is gone and positions have moved. A
        // removal that fails has to end the loop, or the same watermark would be found forever.
        while (const qro_write::ShapeNode* anchor = findWaterMark(document_, storyId)) {
            const int position = qro_text::NodeUtils::GetAbsStart(*anchor);
            if (!RemoveNodes(session_, storyId, position, 1, &scope_.GetEdit()))
                break;
            ShiftCaret(storyId, position, -1);
            isChanged = true;
        }
    }
    return isChanged;
}

bool WaterMarkEditing::InsertInSection(int sectionIndex, const MakeShape& makeShape) {
    const qro_write::BodyNode& body = getBody(document_);
    const auto& section =
        static_cast<const qro_write::SectionNode&>(*body.GetChildNode(sectionIndex));
    bool isChanged = false;
    for (const HeaderKind& kind : HEADER_KINDS) {
        // A negative id means that pages of this kind find no header for the section.
        int storyId = findHeaderFooter(document_, sectionIndex, kind.get);
        if (storyId < 0) {
            storyId = addHeaderFooter(scope_, qro_text::NODE_HEADER,
                                      std::unique_ptr<qro_text::ParagraphNode>(
                                          qro_text::NodeUtils::CreateParagraphNode(true, -1, -1)));
            // The properties are read afresh on each pass. When two kinds are missing, the second
            // copy thus includes the header just set for the first.
            SectionProperties properties;
            if (section.GetSectionProperties())
                properties = *section.GetSectionProperties();
            (properties.*kind.set)(storyId);
            ApplyNewSectionProperties(session_, section, properties, &scope_.GetEdit());
        }
        // Several kinds or sections may lead to one story; only the first of them inserts. The
        // header is noted before the insertion, so one that fails isn't tried again.
        if (inserted_.insert(storyId).second)
            isChanged |= Insert(storyId, makeShape());
    }
    return isChanged;
}

bool WaterMarkEditing::Insert(int storyId, std::unique_ptr<AutoShape> shape) {
    qro_write::DrawingContainer& drawing = *GetDrawingContainer(document_, storyId);
    const qro_drawing::ShapeBounds& bounds = shape->GetBounds();
    shape->SetShapeId(drawing.IncreaseLastShapeId());
    shape->SetWatermark(true);
    // Just the size is taken over, with its origin at 0, 0; the place comes from the alignment in
    // makePosition.
    shape->SetClientBounds(new qro_write::WriteShapeBounds({0, 0, bounds.width, bounds.height}));
    const int position = findTextBelowTables(*document_.GetStory(storyId));
    if (!insertShape(session_, storyId, position, std::move(shape), makePosition(drawing),
                     &scope_.GetEdit()))
        return false;
    // Counted only after success, or the caret would move for an anchor that isn't there.
    ShiftCaret(storyId, position, 1);
    return true;
}

int WaterMarkEditing::GetSectionCount() const {
    return getBody(document_).GetChildCount();
}

std::vector<int> WaterMarkEditing::GetSelectedSections() const {
    const WriteSelection& selection = session_.GetSelection();
    const Range& focus = *selection.GetFocusRange();
    TextStretch part{focus.GetLow(), focus.GetHigh()};
    // Positions in a header or a note mean nothing in the main text, so the start of the page
    // stands in for them, or 0 if there is no page.
    if (document_.GetStory(focus.storyId) != document_.GetStory(-1)) {
        const PageLayout* page = session_.GetDocumentView()->GetPageFlowLayout()->GetPage(
            std::max(selection.GetAdjacentPageIndex(), 0));
        part.start = part.end = page ? page->GetStartPosition() : 0;
    }
    part = ReachToPageStart(session_, part);
    const qro_write::BodyNode& body = getBody(document_);
    std::vector<int> sections;
    for (int index = 0; index < body.GetChildCount(); ++index) {
        const qro_text::Node& section = *body.GetChildNode(index);
        const int end = section.GetStart() + static_cast<int>(section.GetSize());
        // Both stretches exclude their end, and a bare caret counts as one position. With sections
        // 0 to 50 and 50 to 80, a caret at 50 picks the second only: 50 > 50 fails for the first,
        // while 80 > 50 and 50 < 51 hold for the second.
        if (end > part.start && section.GetStart() < std::max(part.end, part.start + 1))
            sections.push_back(index);
    }
    return sections;
}

std::set<int> WaterMarkEditing::GetHeaders() const {
    const qro_write::BodyNode& body = getBody(document_);
    std::set<int> headers;
    for (int index = 0; index < body.GetChildCount(); ++index) {
        for (const HeaderKind& kind : HEADER_KINDS)
            headers.insert(findHeaderFooter(document_, index, kind.get));
    }
    // Kinds without a header have put -1 into the set, once at most.
    headers.erase(-1);
    return headers;
}

}  // namespace qro_write_ctrl
