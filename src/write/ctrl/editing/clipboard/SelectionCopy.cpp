#include "write/ctrl/editing/clipboard/SelectionCopy.h"

#include <algorithm>
#include <vector>

#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/actions/DocumentAction.h"
#include "write/ctrl/editing/clipboard/AnchorCopy.h"
#include "write/ctrl/editing/clipboard/CellCopy.h"
#include "write/ctrl/editing/clipboard/ClipDataFiles.h"
#include "write/ctrl/editing/clipboard/CopiedSections.h"
#include "write/ctrl/editing/clipboard/NoteMarks.h"
#include "write/ctrl/editing/edits/CutCheck.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;

namespace {

constexpr size_t BYTES_PER_CHARACTER = 80;

bool isBlock(const Node& node) {
    return node.GetNodeType() == qro_text::NODE_PARAGRAPH ||
           node.GetNodeType() == qro_text::NODE_TABLE;
}

bool isWholeSection(const CompositeNode& copy) {
    if (copy.GetNodeType() != qro_text::NODE_BODY || copy.GetChildCount() != 1)
        return false;
    const auto& section = static_cast<const qro_write::SectionNode&>(*copy.GetChildNode(0));
    const qro_write::SectionProperties* page = section.GetSectionProperties();
    return qro_write::NodeUtils::IsSectionComplete(section) && !(page && areNoPages(*page));
}

// Paragraphs and tables without what held them. Whole sections stay what they are, and so do parts
// of several.
std::unique_ptr<CompositeNode> wrapContent(std::unique_ptr<CompositeNode> copy) {
    if (isWholeSection(*copy))
        return copy;
    CompositeNode* holder = copy.get();
    while (!isBlock(*holder) && holder->GetChildCount() == 1 && !isBlock(*holder->GetChildNode(0)))
        holder = static_cast<CompositeNode*>(holder->GetChildNode(0));
    if (!isBlock(*holder) && !isBlock(*holder->GetChildNode(0)))
        return copy;
    auto content = std::make_unique<qro_text::ContentNode>(2, 0);
    if (isBlock(*holder)) {
        content->AppendChildNode(copy.release());
        return content;
    }
    moveChildren(*holder, *content);
    return content;
}

// Only the tables that the content begins with may have lost rows above.
void beginMergesAtStart(const qro_write::Document& document, const CompositeNode& content) {
    const CompositeNode* node = &content;
    while (node->GetNodeType() != qro_text::NODE_PARAGRAPH && node->GetChildCount() > 0) {
        if (node->GetNodeType() == qro_text::NODE_ROW)
            beginMerges(document, *node);
        node = static_cast<const CompositeNode*>(node->GetChildNode(0));
    }
}

// Takes in no less than a cut would remove.
void fitCopiedText(Range& range, qro_write::Document& document, const CompositeNode& root) {
    const int size = static_cast<int>(root.GetSize());
    if (range.GetLow() == 0 && range.GetHigh() >= size)
        return;
    keepCharactersWhole(range, document);
    CheckField(range, document);
    if (!CanCut(root, range.GetLow(), std::min(range.GetHigh(), size - 1)))
        fitDeletedRange(range, document);
}

// One behind the other in a single paragraph.
std::unique_ptr<ClipContents> copyShapes(const qro_write::Document& document,
                                         const qro_write::Story& story,
                                         const WriteSelection::Ranges& ranges) {
    auto* paragraph = qro_write::NodeUtils::CreateParagraphNode(false, -1, -1);
    auto content = std::make_unique<qro_text::ContentNode>(2, 0);
    std::vector<int> positions;
    for (const auto& range : ranges) {
        const qro_write::ShapeNode* node = GetShapeNode(story, range->GetLow());
        if (!node)
            continue;
        qro_write::NodeUtils::AppendShapeNode(*paragraph, nullptr, node->GetFormatIndex(),
                                              node->GetShapeId(), &node->GetShapePosition());
        positions.push_back(range->GetLow());
    }
    content->AppendChildNode(paragraph);
    if (positions.empty())
        return nullptr;
    auto clip = std::make_unique<ClipContents>(ClipContents::TEXT, false);
    clip->SetContent(std::move(content));
    AnchorCopy anchors(document, story, *clip);
    for (size_t index = 0; index < positions.size(); ++index)
        anchors.Copy(positions[index], 1, static_cast<int>(index));
    if (clip->HasFloatingDrawings())
        clip->SetType(ClipContents::FLOATING_SHAPES);
    return clip;
}

}  // namespace

std::unique_ptr<ClipContents> copyText(const qro_write::Document& document,
                                       const qro_write::Story& story, int start, int end) {
    std::unique_ptr<CompositeNode> copy(story.GetRootNode()->Copy(start, end - start));
    if (!copy || copy->GetSize() == 0)
        return nullptr;
    auto clip = std::make_unique<ClipContents>(ClipContents::TEXT, false);
    clip->SetContent(wrapContent(std::move(copy)));
    if (clip->HoldsSections()) {
        const CompositeNode& body = *story.GetRootNode();
        const int section = body.GetChildIndex(start);
        clip->SetBeginsWithSection(body.GetChildNode(section)->GetStart() == start);
        copyHeaders(document, section, *clip);
    }
    beginMergesAtStart(document, *clip->GetContent());
    partNoteMarks(story, *clip->GetContent());
    AnchorCopy anchors(document, story, *clip);
    anchors.Copy(start, end - start, 0);
    anchors.CopyBookmarks(start, end - start, 0);
    if (static_cast<int>(clip->GetShapeNodes().size()) == end - start &&
        clip->HasFloatingDrawings())
        clip->SetType(ClipContents::FLOATING_SHAPES);
    return clip;
}

std::unique_ptr<ClipContents> copySelection(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    qro_write::Document& document = *session.GetDocument();
    Range range = *selection.GetFocusRange();
    const qro_write::Story* story = document.GetStory(range.storyId);
    const WriteSelection::Ranges* ranges = selection.GetRanges(range.storyId);
    if (selection.GetType() == WriteSelection::CELLS)
        return copyCells(document, selection);
    if (!story || !ranges)
        return nullptr;
    if (ranges->size() > 1)
        return selection.GetType() == WriteSelection::SHAPES ? copyShapes(document, *story, *ranges)
                                                             : nullptr;
    // Keyboards may set another range while a shape is selected.
    const bool hasShape = selection.GetType() == WriteSelection::SHAPES &&
                          range.GetHigh() - range.GetLow() == 1 &&
                          GetShapeNode(*story, range.GetLow());
    if (selection.GetType() == WriteSelection::TEXT ||
        (selection.GetType() == WriteSelection::SHAPES && !hasShape))
        fitCopiedText(range, document, *story->GetRootNode());
    else
        CheckField(range, document);
    // The data of an embedded object belongs to the field that shows it.
    if (hasShape)
        expandIfRangeFitFieldResult(story->GetFieldManager(), range);
    const int end = std::min(range.GetHigh(), static_cast<int>(story->GetRootNode()->GetSize()));
    if (range.GetLow() >= end)
        return nullptr;
    if (auto cells = copyCells(document, *story, range.GetLow(), end))
        return cells;
    auto clip = copyText(document, *story, range.GetLow(), end);
    if (clip && selection.GetType() == WriteSelection::TABLE)
        clip->SetType(ClipContents::TABLE);
    return clip;
}

bool copyToClipboard(const ActionRequest& request) {
    WriteDocumentSession& session = request.session;
    const WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    if (!focus || focus->IsEmpty() || selection.GetAllRanges().size() > 1 ||
        !session.GetDocumentView()->GetPageFlowLayout())
        return false;
    const auto length = static_cast<size_t>(focus->GetHigh() - focus->GetLow());
    if (!request.HasMemory(length * BYTES_PER_CHARACTER))
        return false;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        std::unique_ptr<ClipContents> clip = copySelection(session);
        if (!clip)
            return false;
        clip->PartLinkedTextBoxes();
        session.SetClipContents(std::move(clip));
    }
    return saveClipData(request.context, session);
}

}  // namespace qro_write_ctrl
