/*
 * Puts a page, column or section break behind the selection and leaves the caret behind it. Edit
 * settles the position and the run format while the story is still unchanged, has a BreakMaker
 * build the nodes, and inserts them through the edit of the scope. Section breaks go through
 * InsertSectionBreak, which can be called on its own too and so makes the checks that it needs
 * itself. What comes after the insertion works on offsets of the changed story: the paragraph at
 * the caret may stop being a heading, its mark may take over the look, and the caret moves.
 */
#include "write/ctrl/editing/text/InsertBreak.h"

#include <memory>
#include <utility>

#include "ctrl/actions/EventCodes.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/InsertedLook.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/lists/ListEditing.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/CompatibilityProperties.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_text::ContentNode;
using qro_text::ParagraphNode;
using qro_write::NodeUtils;
using qro_write::SectionNode;

namespace {

using Content = std::unique_ptr<ContentNode>;

bool hasTextBefore(const ParagraphNode& paragraph, int position) {
    return NodeUtils::GetAbsStart(paragraph) < position;
}

// Its mark is no text.
bool hasTextBehind(const ParagraphNode& paragraph, int position) {
    // With a start of 10 and a size of 6 the mark stands at 15. At 14 the test is 15 < 16, so a
    // letter is still to come; at 15 it is 16 < 16, and only the mark is left.
    return position + 1 < NodeUtils::GetAbsStart(paragraph) + static_cast<int>(paragraph.GetSize());
}

// Makes breaks with the looks of a place.
class BreakMaker {
public:
    // The position has to lie in a paragraph, as the result of GetParagraphNode is dereferenced
    // unchecked; both callers test it first. Use a maker before its content is inserted: it refers
    // to the paragraph of that time, and what it knows of the text around the position dates from
    // then.
    BreakMaker(const qro_write::Document& document, const qro_write::Story& story, int position,
               int runFormat)
        : paragraph_(*GetParagraphNode(story, position)),
          hasTextBefore_(hasTextBefore(paragraph_, position)),
          hasTextBehind_(hasTextBehind(paragraph_, position)),
          unnumberedFormat_(FindUnnumberedFormat(document, story, position)),
          runFormat_(runFormat) {}

    // Gives one paragraph or two: a closed one for the text before, if markBefore is set, and the
    // one with the break, which markBehind closes. Without markBehind the text behind the position
    // goes on in the paragraph of the break.
    Content MakePageBreak(bool markBefore, bool markBehind) const {
        auto content = std::make_unique<ContentNode>(2, 0);
        if (markBefore)
            content->AppendChildNode(MakeParagraph(true, hasTextBefore_));
        // The break shares its paragraph with the text on a side where no mark comes between. At
        // the end of a list item, no mark before makes this true, and the paragraph keeps its
        // number. With marks on both sides the break stands alone and gets the unnumbered format.
        const bool joinsText = (!markBefore && hasTextBefore_) || (!markBehind && hasTextBehind_);
        ParagraphNode* paragraph = MakeParagraph(false, joinsText);
        NodeUtils::AppendPageBreakNode(*paragraph, nullptr, runFormat_, true);
        if (markBehind)
            NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, runFormat_);
        content->AppendChildNode(paragraph);
        return content;
    }

    // No mark is added, so the break becomes a character within the paragraph, which keeps its
    // format even where it has no text.
    Content MakeColumnBreak() const {
        auto content = std::make_unique<ContentNode>(1, 0);
        ParagraphNode* paragraph = MakeParagraph(false, true);
        NodeUtils::AppendColumnBreakNode(*paragraph, nullptr, runFormat_);
        content->AppendChildNode(paragraph);
        return content;
    }

    Content MakeSectionBreak(const SectionNode& section) const {
        auto content = std::make_unique<ContentNode>(1, 0);
        ParagraphNode* paragraph = MakeParagraph(false, true);
        NodeUtils::AppendSectionBreakNode(*paragraph, nullptr, runFormat_);
        auto* copy = new SectionNode(section.GetSectionProperties(), 1, 0);
        copy->AppendChildNode(paragraph);
        content->AppendChildNode(copy);
        return content;
    }

private:
    // Only what has text is an item of a list.
    ParagraphNode* MakeParagraph(bool closed, bool hasText) const {
        return NodeUtils::CreateParagraphNode(
            closed, runFormat_, hasText ? paragraph_.GetFormatIndex() : unnumberedFormat_);
    }

    // Declared before the two flags because members are set up in the order of their declaration,
    // and both flags are computed from it.
    const ParagraphNode& paragraph_;
    const bool hasTextBefore_;
    const bool hasTextBehind_;
    const int unnumberedFormat_;
    const int runFormat_;
};

SectionNode* findSection(const qro_write::Story& story, int position) {
    return static_cast<SectionNode*>(GetNode(story, qro_text::NODE_SECTION, position, true));
}

// Behind what is selected, and in front of the story's last mark.
int findPosition(const WriteSelection& selection, const qro_write::Story& story) {
    const Range& focus = *selection.GetFocusRange();
    // For these types it is the place right behind the first selected character: 8 for a shape at
    // 7.
    if (selection.GetType() != WriteSelection::TEXT)
        return focus.GetLow() + 1;
    return focus.GetHigh() - CheckEOR(*story.GetRootNode(), focus.GetHigh());
}

int getSectionType(int kind) {
    using qro_write::SectionProperties;
    switch (kind) {
        case BREAK_SPEC::NEXT_COLUMN_SECTION:
            return SectionProperties::NEXT_COLUMN;
        case BREAK_SPEC::SAME_PAGE_SECTION:
            return SectionProperties::CONTINUOUS;
        case BREAK_SPEC::EVEN_PAGE_SECTION:
            return SectionProperties::EVEN_PAGE;
        case BREAK_SPEC::ODD_PAGE_SECTION:
            return SectionProperties::ODD_PAGE;
        // NEXT_PAGE_SECTION ends up here, and so does a number above 6, which Edit lets through as
        // a section.
        default:
            return SectionProperties::NEXT_PAGE;
    }
}

}  // namespace

bool InsertSectionBreak(WriteDocumentSession& session, const qro_write::Story& story, int position,
                        int sectionType, qro_ctrl::CompoundEdit* edit) {
    // The checks come before the insertion, so a refusal leaves the text as it was.
    const SectionNode* section = findSection(story, position);
    // Pages belong to the body alone, and the caret may have left it since the host asked.
    if (!GetParagraphNode(story, position) || !section || !section->GetSectionProperties())
        return false;
    const BreakMaker maker(*session.GetDocument(), story, position,
                           findInsertedLook(session, story, position));
    // The type can be set only once this has succeeded: the break then stands at position, and the
    // section that begins behind it is found at position + 1.
    if (!insertContentsTo(session, story.GetId(), position, maker.MakeSectionBreak(*section), edit,
                          BookmarksAtStart::FOLLOW))
        return false;
    // Undoing takes this section away again.
    findSection(story, position + 1)->GetSectionProperties()->SetSectionType(sectionType);
    return true;
}

bool InsertBreak::Edit(EditScope& scope, int kind, std::optional<bool> markBefore) {
    WriteDocumentSession& session = scope.GetSession();
    WriteSelection& selection = session.GetSelection();
    const qro_write::Story& story =
        *session.GetDocument()->GetStory(selection.GetFocusRange()->storyId);
    const int position = findPosition(selection, story);
    const ParagraphNode* paragraph = GetParagraphNode(story, position);
    if (!paragraph || GetNode(story, qro_text::NODE_TABLE, position, true))
        return false;
    // Has to be known before the insertion, which changes the bounds of the paragraph. It is true
    // between the last letter and the mark, and false in an empty paragraph.
    const bool endsText =
        hasTextBefore(*paragraph, position) && !hasTextBehind(*paragraph, position);
    const int look = findInsertedLook(session, story, position);
    // Right for a section break, which is one character; the other branch measures its content.
    int end = position + 1;
    // Relies on the order of BREAK_SPEC, where the sections have the numbers from 2 on. Below
    // that, whatever isn't COLUMN makes a page break.
    if (kind >= BREAK_SPEC::NEXT_PAGE_SECTION) {
        if (!InsertSectionBreak(session, story, position, getSectionType(kind), &scope.GetEdit()))
            return false;
    } else {
        const BreakMaker maker(*session.GetDocument(), story, position, look);
        // At the start of a story there is nothing to close, so markBefore has no effect there. A
        // host that leaves it out gets no mark.
        Content content =
            kind == BREAK_SPEC::COLUMN
                ? maker.MakeColumnBreak()
                : maker.MakePageBreak(
                      position > 0 && markBefore.value_or(false),
                      !session.GetDocument()->GetDocProperties().SplitsPageBreakAndMark());
        // Measured before the content is moved away, since the pointer is null afterwards. A page
        // break and the mark behind it make 2.
        end = position + static_cast<int>(content->GetSize());
        if (!insertContentsTo(session, story.GetId(), position, std::move(content),
                              &scope.GetEdit(), BookmarksAtStart::FOLLOW))
            return false;
    }
    // Holds only when the caret has come into a new paragraph. If the old one starts at 10 and the
    // break goes in at 15, a page break with its mark puts the caret at 17, in a paragraph that
    // starts there, and 17 >= 15. A column break leaves it in the paragraph from 10, which stays
    // what it is.
    if (endsText && NodeUtils::GetAbsStart(*GetParagraphNode(story, end)) >= position)
        LeaveHeading(scope, story, end);
    continueLook(session, story, end, look, &scope.GetEdit());
    // A format that was chosen at the caret is tied to the old position, so it has to move along
    // to hold for what is typed next.
    session.GetFormatContext().MoveChoice(story.GetId(), position, end);
    selectRange(selection, Range(story.GetId(), end, end, Range::FORWARD, Range::FORWARD, -1, -1));
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    return true;
}

}  // namespace qro_write_ctrl
