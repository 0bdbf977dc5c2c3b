/*
 * Cuts a span out of a story's node tree, holds it, and puts it back there or somewhere else. Take
 * checks the range, and the constructor notes the container, both seams, the annotation places and
 * the watermark sections before it extracts the nodes; PutBack uses these notes to rebuild the
 * original place. A null nodes_ means the text is in a story, which PutBack, PutInto and TakeAgain
 * check early on. PutInto and TakeAgain work as a pair and leave storyId_, start_ and the seams
 * alone, so that PutBack still finds the original place afterwards.
 */
#include "write/ctrl/editing/edits/DetachedSpan.h"

#include <algorithm>
#include <utility>

#include "math/ctrl/MathUtils.h"
#include "text/nodes/ContentNode.h"
#include "write/ctrl/editing/edits/ContentInsertion.h"
#include "write/ctrl/editing/edits/CutCheck.h"
#include "write/ctrl/layout/ForgetNodes.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_ctrl {

using qro_math_ctrl::MathUtils;
using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::NodeUtils;
using qro_write::Story;

namespace {

bool isParagraph(const Node& node) {
    return node.GetNodeType() == qro_text::NODE_PARAGRAPH;
}

// The innermost node that holds more than the span. It survives the cut, and so do the nodes around
// and before it.
const CompositeNode& findContainer(const CompositeNode& root, int start, int length) {
    const CompositeNode* node = &root;
    while (!isParagraph(*node)) {
        const Node* child = node->GetChildNode(node->GetChildIndex(start));
        // From here start counts from the child. With start 12 and length 3, a child at 10 of size
        // 5 gives 2, and 2 + 3 fits without filling it, so the search goes on inside; start 10
        // with length 5 would fill the child and stop at its parent.
        start -= child->GetStart();
        const int size = static_cast<int>(child->GetSize());
        if (child->IsLeaf() || start + length > size || (start == 0 && length == size))
            break;
        node = static_cast<const CompositeNode*>(child);
    }
    return *node;
}

// Offsets are noted rather than nodes, since a section node may be gone after the cut, while
// PutBack can look its offset up again.
std::vector<int> getWatermarkStarts(const qro_write::Document& document) {
    std::vector<int> starts;
    for (const qro_write::SectionNode* section : document.GetWatermarkSections())
        starts.push_back(section->GetStart());
    return starts;
}

// The document lists sections by their addresses. Some of them have left or joined others.
void forgetLostWatermarks(qro_write::Document& document) {
    const CompositeNode& body = *document.GetMainStory()->GetRootNode();
    // Only addresses are compared. A listed section may have been deleted by now, so nothing may
    // be read from it.
    std::erase_if(document.GetWatermarkSections(), [&body](const qro_write::SectionNode* section) {
        for (int index = 0; index < body.GetChildCount(); ++index) {
            if (body.GetChildNode(index) == section)
                return false;
        }
        return true;
    });
}

void setWatermarkStarts(qro_write::Document& document, const std::vector<int>& starts) {
    const CompositeNode& body = *document.GetMainStory()->GetRootNode();
    document.GetWatermarkSections().clear();
    for (int start : starts) {
        // A section counts only if it begins exactly at the noted offset, not if it merely
        // contains it.
        Node* section = body.GetChildNode(body.GetChildIndex(start));
        if (section && section->GetStart() == start)
            document.GetWatermarkSections().push_back(
                static_cast<qro_write::SectionNode*>(section));
    }
}

}  // namespace

const AnnotationPlaces DetachedSpan::NOTHING_KEPT;

std::unique_ptr<DetachedSpan> DetachedSpan::Take(WriteDocumentSession& session, int storyId,
                                                 int start, int length,
                                                 const AnnotationPlaces* kept) {
    Story* story = session.GetDocument()->GetStory(storyId);
    // Once negative values are ruled out, size minus start can't overflow, as start + length
    // could. With size 10 and start 8, a length of 3 exceeds the 2 that are left and gives null.
    if (!story || length <= 0 || start < 0 ||
        length > static_cast<int>(story->GetRootNode()->GetSize()) - start ||
        !CanCut(*story->GetRootNode(), start, start + length))
        return nullptr;
    return std::unique_ptr<DetachedSpan>(new DetachedSpan(session, *story, start, length, kept));
}

DetachedSpan::DetachedSpan(WriteDocumentSession& session, Story& story, int start, int length,
                           const AnnotationPlaces* kept)
    : session_(session), storyId_(story.GetId()), start_(start), length_(length) {
    qro_write::Document& document = *session.GetDocument();
    CompositeNode& root = *story.GetRootNode();
    const int end = start + length;
    // These notes describe the uncut tree, so they must be complete before Extract changes it.
    container_ = NodePath(findContainer(root, start, length));
    front_ = NodeSeam(root, start, start);
    behind_ = NodeSeam(root, end, start);
    places_ = AnnotationPlaces(document, story, start, end);
    watermarks_ = getWatermarkStarts(document);

    ForgetTables(session, root, start, end);
    // A neighbour may join the other one and be deleted.
    const int before = std::max(start - 1, 0);
    // Numbering is dropped for the old extent and registered for what remains. A cut of 5 at 20
    // deregisters 19 to 25 and registers 19 to 20 after the extraction.
    ParagraphNumberingHandler numbering(session);
    numbering.Deregister(storyId_, before, end);
    anchors_ = std::make_unique<DetachedAnchors>(session, story, start, length, kept);

    qro_text::NodeChangeListeners listeners;
    MakeNodeChangeListener(document, story, listeners);
    // Needs the span still in the tree. PutBack hands the depth to the matching update for
    // insertion.
    equationDepth_ = MathUtils::UpdateMathContainerForDeletion(root, start, length);
    int depth = 0;
    nodes_.reset(root.Extract(start, length, depth, &listeners));
    places_.CloseGap(document, story, start, length);
    forgetLostWatermarks(document);
    numbering.Register(storyId_, before, start);
    session.GetLayoutChanges().Add(storyId_, start, start);
}

DetachedSpan::~DetachedSpan() = default;

// Part of a paragraph may have been a whole one elsewhere, or the other way about.
void DetachedSpan::MatchContainer(const CompositeNode& container) {
    // InsertContents puts in the children of nodes_, so these must be of the kind the container
    // holds. A paragraph bound for a higher node gets a wrapper; one bound for a paragraph loses
    // its wrapper. EmptyChildren comes before the reset, or the paragraph would be deleted along
    // with its old parent.
    if (isParagraph(*nodes_) && !isParagraph(container)) {
        auto content = std::make_unique<qro_text::ContentNode>(1, -1);
        content->AppendChildNode(nodes_.release());
        nodes_ = std::move(content);
    } else if (!isParagraph(*nodes_) && isParagraph(container)) {
        auto* paragraph = static_cast<CompositeNode*>(nodes_->GetChildNode(0));
        nodes_->EmptyChildren();
        paragraph->SetParent(nullptr);
        nodes_.reset(paragraph);
    }
}

void DetachedSpan::PutBack() {
    Story* story = session_.GetDocument()->GetStory(storyId_);
    if (!story || !nodes_)
        return;
    CompositeNode& root = *story->GetRootNode();
    // A neighbour may be parted, or go on in what comes back.
    const int before = std::max(start_ - 1, 0);
    ParagraphNumberingHandler numbering(session_);
    numbering.Deregister(storyId_, before, start_);
    CompositeNode& container = container_.Follow(root);
    // Tables beside whole paragraphs may join them, and one of them is deleted.
    ForgetTables(session_, root, isParagraph(container) ? start_ : start_ - 1, start_);

    qro_text::NodeChangeListeners listeners;
    MakeNodeChangeListener(*session_.GetDocument(), *story, listeners);
    MatchContainer(container);
    // The position counts from the container: with start_ at 120 and the container at 100, the
    // nodes go in at 20. The seams follow, and only then anchors and places, which need the text
    // at its old offsets.
    container.InsertContents(start_ - NodeUtils::GetAbsStart(container), *nodes_, &listeners, true);
    nodes_.reset();
    front_.Restore(root, &listeners);
    behind_.Restore(root, &listeners);
    MathUtils::UpdateMathContainerForInsertion(root, start_, length_, equationDepth_);

    anchors_->GiveBack(*story);
    places_.Restore(*session_.GetDocument(), *story);
    // Has to wait until the seams have parted the sections again, since only a section that begins
    // at a noted offset is listed.
    if (story->GetType() == qro_text::NODE_BODY && !watermarks_.empty())
        setWatermarkStarts(*session_.GetDocument(), watermarks_);
    numbering.Register(storyId_, before, start_ + length_);
    session_.GetLayoutChanges().Add(storyId_, start_, start_ + length_);
}

bool DetachedSpan::IsPlainText() const {
    if (!nodes_ || !isParagraph(*nodes_) || equationDepth_ > 0 || !anchors_->IsEmpty())
        return false;
    for (int index = 0; index < nodes_->GetChildCount(); ++index) {
        if (nodes_->GetChildNode(index)->GetNodeType() != qro_text::NODE_TEXT)
            return false;
    }
    return true;
}

// Merges successive small cuts. If this one began at 10, a next cut of 1 at 9 ends where this one
// starts and goes in front, moving start_ to 9; a next cut at 10 had moved up behind it and is
// appended at length_, which therefore grows only after the insertion.
bool DetachedSpan::TakeOver(DetachedSpan& next) {
    const auto isSimple = [](const DetachedSpan& span) {
        return span.IsPlainText() && span.front_.IsEmpty() && span.behind_.IsEmpty() &&
               span.places_.IsEmpty();
    };
    const bool isBefore = next.start_ + next.length_ == start_;
    if (next.storyId_ != storyId_ || (!isBefore && next.start_ != start_) || !isSimple(*this) ||
        !isSimple(next) || !(next.container_ == container_))
        return false;
    nodes_->InsertContents(isBefore ? 0 : length_, *next.nodes_, nullptr);
    start_ = next.start_;
    length_ += next.length_;
    return true;
}

bool DetachedSpan::PutInto(int storyId, int start) {
    const qro_write::Document& document = *session_.GetDocument();
    Story* story = document.GetStory(storyId);
    if (!story || !nodes_)
        return false;
    // Taken before the insertion, as it must describe the place without the text; TakeAgain
    // restores from it.
    InsertionPoint before(document, *story, start, start);
    if (!InsertContent(session_, *story, start, nodes_))
        return false;
    anchors_->GiveBack(*story);
    before.GetAnnotations().OpenGap(document, *story, start, length_, false);
    places_.Follow(document, *story, start_, length_, start);
    if (story->GetId() == storyId_)
        places_.CoverTextLeft(document, *story, start_, length_, start);
    elsewhere_ = {story->GetId(), start, std::move(before)};
    return true;
}

void DetachedSpan::TakeAgain() {
    if (nodes_)
        return;
    const AnnotationPlaces& kept = elsewhere_.before.GetAnnotations();
    // The temporary span gives up only its nodes and anchors. Its own container, seams and places
    // describe the other location and are dropped with it. If the cut is refused, nodes_ stays
    // null and a later PutBack does nothing.
    const auto taken = Take(session_, elsewhere_.storyId, elsewhere_.start, length_, &kept);
    if (!taken)
        return;
    const Story& story = *session_.GetDocument()->GetStory(elsewhere_.storyId);
    elsewhere_.before.Restore(session_, story);
    nodes_ = std::move(taken->nodes_);
    anchors_ = std::move(taken->anchors_);
}

}  // namespace qro_write_ctrl
