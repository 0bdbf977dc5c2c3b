#include "write/ctrl/editing/formats/FormatContext.h"

#include <algorithm>

#include "drawing/model/GroupShape.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/editing/formats/SelectedText.h"
#include "write/ctrl/editing/formats/ShapeStatusReader.h"
#include "write/ctrl/editing/formats/TextFormatStatus.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/fields/FieldType.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::Document;
using qro_write::Story;

namespace {

int getSize(const Node& node) {
    return static_cast<int>(node.GetSize());
}

// Whose format the text has that is typed behind it.
bool isTextLike(const Node& node) {
    const int type = node.GetNodeType();
    return type == qro_text::NODE_TEXT || type == qro_text::NODE_SYMBOL ||
           type == qro_text::NODE_TAB || type == qro_text::NODE_SOFT_HYPHEN;
}

// The run before the caret, or else the one behind it. What is typed beside an equation is text.
const Node* findRunAtCaret(const Story& story, int position) {
    const qro_text::ParagraphNode* paragraph = GetParagraphNode(story, position);
    if (!paragraph)
        return nullptr;
    const auto isText = [paragraph](int index) {
        const Node& run = *paragraph->GetChildNode(index);
        return isTextLike(run) && run.GetUsage() != Node::USAGE_MATH;
    };
    const int offset = position - qro_text::NodeUtils::GetAbsStart(*paragraph);
    const int last = paragraph->GetChildCount() - 1;
    const int atCaret = std::min(paragraph->GetChildIndex(std::max(offset - 1, 0)), last);
    for (int index = atCaret; index >= 0; --index) {
        if (isText(index))
            return paragraph->GetChildNode(index);
    }
    for (int index = std::max(atCaret, 0); index < last; ++index) {
        if (isText(index))
            return paragraph->GetChildNode(index);
    }
    return paragraph->GetChildNode(last);
}

// The link that a run belongs to, when it ends before the position.
const qro_write::Field* findLinkBefore(const Story& story, const Node& run, int position) {
    const qro_write::Field* field =
        story.GetFieldManager().FindInnerField(qro_text::NodeUtils::GetAbsStart(run));
    const bool isLink = field && field->GetType() == qro_write::FieldType::HYPERLINK;
    return isLink && field->GetEndPos() < position ? field : nullptr;
}

// Links may be coloured and underlined by hand. What is typed behind one takes that from the text
// before it.
void leaveLink(qro_text::RunFormat& format, const qro_text::RunFormat* before) {
    if (before && before->HasColor())
        format.SetColor(before->GetColor());
    else if (format.HasColor())
        format.ClearColor();
    if (before && before->HasUnderlineIndex())
        format.SetUnderlineIndex(before->GetUnderlineIndex());
    else
        format.ClearUnderlineIndex();
}

int getColumnsType(const qro_write::SectionProperties& section) {
    const qro_write::Cols& columns = section.GetCols();
    const qro_write::Col* first = columns.GetCol(0);
    const qro_write::Col* second = columns.GetCol(1);
    const bool isListed = !columns.GetEqualWidth() && first && second;
    const int count = columns.GetCount();
    if (count == 2 && isListed && first->GetWidth() != second->GetWidth())
        return first->GetWidth() < second->GetWidth() ? ColumnsType::LEFT : ColumnsType::RIGHT;
    if (count == 3 && isListed) {
        for (int index = 1; index < columns.GetColCount(); ++index) {
            if (columns.GetCol(static_cast<size_t>(index))->GetWidth() != first->GetWidth())
                return ColumnsType::OTHER;
        }
    }
    return count >= ColumnsType::ONE && count <= ColumnsType::THREE ? count : ColumnsType::OTHER;
}

void readSections(const CompositeNode& body, const Range& range, WriteFormatStatus& status) {
    int position = range.GetLow();
    bool isFirst = true;
    do {
        const Node* node = body.GetChildNode(position, qro_text::NODE_SECTION);
        if (!node)
            return;
        const auto* section =
            static_cast<const qro_write::SectionNode*>(node)->GetSectionProperties();
        const int columns = section ? getColumnsType(*section) : ColumnsType::OTHER;
        const int separator =
            section ? section->GetCols().GetSeparator() : FormatStatusValue::MIXED;
        if (isFirst) {
            status.columns = columns;
            status.separator = separator;
        }
        if (status.columns != columns)
            status.columns = ColumnsType::OTHER;
        if (status.separator != separator)
            status.separator = FormatStatusValue::MIXED;
        isFirst = false;
        position = node->GetStart() + getSize(*node);
    } while (position < range.GetHigh());
}

}  // namespace

FormatContext::FormatContext() = default;
FormatContext::~FormatContext() = default;

void FormatContext::Refresh(const Document& document, const WriteSelection& selection) {
    RefreshRunFormatNode(document, selection);
    RefreshFormatStatus(document, selection);
}

void FormatContext::SetCaretFormat(const qro_text::RunFormat& format) {
    caretFormat_ = std::make_unique<qro_text::RunFormat>(format);
    chosenAt_.reset();
}

void FormatContext::ChooseCaretFormat(const qro_text::RunFormat& format, int storyId,
                                      int position) {
    SetCaretFormat(format);
    chosenAt_ = {storyId, position};
}

bool FormatContext::IsCaretFormatChosen(int storyId, int start, int end) const {
    return chosenAt_ && chosenAt_->storyId == storyId && chosenAt_->position >= start &&
           chosenAt_->position <= end;
}

void FormatContext::MoveChoice(int storyId, int from, int to) {
    if (IsCaretFormatChosen(storyId, from, from))
        chosenAt_->position = to;
}

bool FormatContext::HasText(const qro_text::ParagraphNode& paragraph) {
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        if (isTextLike(*paragraph.GetChildNode(index)))
            return true;
    }
    return false;
}

std::optional<qro_text::RunFormat> FormatContext::FindFormatAtCaret(const Document& document,
                                                                    const Story& story,
                                                                    int position) {
    const Node* run = findRunAtCaret(story, position);
    if (!run || run->GetFormatIndex() < 0)
        return std::nullopt;
    const auto& formats = document.GetFormatManager().GetRunFormats();
    qro_text::RunFormat format = *formats.Get(run->GetFormatIndex());
    const Node* before = run;
    int place = position;
    while (const qro_write::Field* link =
               before ? findLinkBefore(story, *before, place) : nullptr) {
        place = link->GetBeginPos();
        before = findRunAtCaret(story, place);
        if (before && qro_text::NodeUtils::GetAbsStart(*before) >= place)
            before = nullptr;
    }
    if (before != run)
        leaveLink(format, before && before->GetFormatIndex() >= 0
                              ? formats.Get(before->GetFormatIndex())
                              : nullptr);
    return format;
}

void FormatContext::RefreshRunFormatNode(const Document& document,
                                         const WriteSelection& selection) {
    const Range* focus = selection.GetFocusRange();
    // Behind a selected picture, typing goes on.
    const bool goesOn =
        focus && (focus->IsEmpty() || selection.GetType() == WriteSelection::SHAPES);
    if (goesOn && IsCaretFormatChosen(focus->storyId, focus->GetHigh(), focus->GetHigh()))
        return;
    caretFormat_.reset();
    chosenAt_.reset();
    const Story* story = focus ? document.GetStory(focus->storyId) : nullptr;
    const int size = story ? getSize(*story->GetRootNode()) : 0;
    if (size == 0)
        return;
    // What is typed over cells goes into the first one, and not where the selection ends.
    const Node* cell = findFirstShownCell(selection, document);
    const int start = cell ? qro_text::NodeUtils::GetAbsStart(*cell) : focus->GetLow();
    const int position = std::clamp(start, 0, size - 1);
    if (focus->IsEmpty() || cell) {
        if (const auto format = FindFormatAtCaret(document, *story, position))
            SetCaretFormat(*format);
        return;
    }
    const Node* run = story->GetRootNode()->GetChildNode(position, qro_text::NODE_NONE);
    if (run && run->GetFormatIndex() >= 0)
        SetCaretFormat(*document.GetFormatManager().GetRunFormats().Get(run->GetFormatIndex()));
}

void FormatContext::RefreshFormatStatus(const Document& document, const WriteSelection& selection) {
    status_ = WriteFormatStatus();
    tableFormatIndex_ = -1;
    const Range* focus = selection.GetFocusRange();
    const Story* story = focus ? document.GetStory(focus->storyId) : nullptr;
    if (!story)
        return;
    if (selection.GetType() == WriteSelection::SHAPES)
        ReadShapes(document, selection);
    else
        ReadText(document, selection, *story);
    const CompositeNode& root = *story->GetRootNode();
    if (const Node* table = root.GetChildNode(focus->GetLow(), qro_text::NODE_TABLE))
        tableFormatIndex_ = table->GetFormatIndex();
}

void FormatContext::ReadShapes(const Document& document, const WriteSelection& selection) {
    ShapeStatusReader looks(document);
    TextFormatStatus text(document);
    for (const qro_drawing::Shape* shape : GetSelectedShapes(document, selection))
        looks.Add(*shape);
    for (const Range& box : GetSelectedText(document, selection))
        text.Add(box.storyId, box.GetLow(), box.GetHigh());
    status_.shape = looks.GetStatus();
    text.Get(status_.run, status_.paragraph);
    // Of a picture in line with the text, only the paragraph has formats.
    const std::vector<Range> pictures = GetSelectedInLine(document, selection);
    if (pictures.empty() || !GetSelectedText(document, selection).empty())
        return;
    TextFormatStatus surroundings(document);
    for (const Range& picture : pictures)
        surroundings.Add(picture.storyId, picture.GetLow(), picture.GetHigh());
    RunFormatStatus ignored;
    surroundings.Get(ignored, status_.paragraph);
}

void FormatContext::ReadText(const Document& document, const WriteSelection& selection,
                             const Story& story) {
    const Range& focus = *selection.GetFocusRange();
    const WriteSelection::Ranges* ranges = selection.GetRanges(focus.storyId);
    int start = ranges ? (*ranges->begin())->GetLow() : focus.GetLow();
    int end = ranges ? (*ranges->rbegin())->GetHigh() : focus.GetHigh();
    if (selection.GetComposing())
        start = end;
    const int last = std::max(getSize(*story.GetRootNode()) - 1, 0);
    const bool isCaret = start == end;
    if (isCaret && !selection.GetComposing()) {
        // The format before the caret is the one that typing goes on with.
        const qro_text::ParagraphNode* paragraph = GetParagraphNode(story, std::min(start, last));
        if (paragraph && start > qro_text::NodeUtils::GetAbsStart(*paragraph))
            start = end = start - 1;
    }
    TextFormatStatus text(document);
    if (ranges && ranges->size() > 1) {
        // Other cells may lie between those that are selected.
        for (const auto& range : *ranges)
            text.Add(story.GetId(), std::min(range->GetLow(), last), range->GetHigh());
    } else {
        text.Add(story.GetId(), std::min(start, last), end, isCaret ? caretFormat_.get() : nullptr);
    }
    text.Get(status_.run, status_.paragraph);

    if (const qro_drawing::Shape* shape = findShapeOfText(document, story)) {
        ShapeStatusReader looks(document);
        looks.Add(*shape);
        status_.shape = looks.GetStatus();
    }
    if (story.GetType() == qro_text::NODE_BODY)
        readSections(*story.GetRootNode(), focus, status_);
}

}  // namespace qro_write_ctrl
