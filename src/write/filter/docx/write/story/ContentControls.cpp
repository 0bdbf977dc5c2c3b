#include "write/filter/docx/write/story/ContentControls.h"

#include <algorithm>
#include <limits>
#include <map>
#include <string_view>
#include <tuple>

#include "base/xml/XMLWriter.h"
#include "drawing/model/Shape.h"
#include "text/nodes/CompositeNode.h"
#include "text/nodes/NodeUtils.h"
#include "write/filter/docx/write/KeptElementExporter.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_text::NodeUtils;
using qro_write::KeptRange;

namespace {

// What such controls stand in.
int GetContainerType(KeptRange::Kind kind) {
    switch (kind) {
        case KeptRange::ROW_CONTROL:
            return qro_text::NODE_TABLE;
        case KeptRange::CELL_CONTROL:
            return qro_text::NODE_ROW;
        default:
            return qro_text::NODE_CELL;
    }
}

bool Has(const KeptRange& control, std::string_view name) {
    return std::ranges::any_of(control.properties, [name](const qro_write::KeptElement& element) {
        return element.depth == 1 && element.name == name;
    });
}

// Some programs drop the words in front of these from controls that hold plain text, and from the
// first paragraph of those around whole paragraphs.
bool HoldsMarks(const qro_write::Document& document, const qro_write::Story& story, int start,
                int end) {
    while (start < end) {
        const qro_text::Node* node =
            story.GetRootNode()->GetChildNode(start, qro_text::NODE_NONE, false);
        if (!node)
            return false;
        switch (node->GetNodeType()) {
            case qro_text::NODE_COMMENT_REF:
            case qro_text::NODE_FOOTNOTE_REF:
            case qro_text::NODE_ENDNOTE_REF:
                return true;
            case qro_text::NODE_SHAPE: {
                const qro_drawing::Shape* shape = document.GetDrawingGroupContainer().FindShape(
                    static_cast<const qro_write::ShapeNode&>(*node).GetShapeId());
                if (shape && shape->GetClientTextbox())
                    return true;
                break;
            }
            default:
                break;
        }
        start =
            std::max(start + 1, NodeUtils::GetAbsStart(*node) + static_cast<int>(node->GetSize()));
    }
    return false;
}

// Whether that happens to a control. Nothing gets lost from parts of documents, such as covers.
bool IsAroundParagraphs(const KeptRange& control) {
    return (control.kind == KeptRange::BLOCK_CONTROL || control.kind == KeptRange::CELL_CONTROL) &&
           !Has(control, "docPartObj") && !Has(control, "docPartList");
}

int GetParagraphEnd(const qro_write::Story& story, int position) {
    const qro_text::Node* paragraph =
        story.GetRootNode()->GetChildNode(position, qro_text::NODE_PARAGRAPH, false);
    return paragraph ? NodeUtils::GetAbsStart(*paragraph) + static_cast<int>(paragraph->GetSize())
                     : position;
}

// Whether a range has all its place in one node of the type, below the given one.
bool FitsIntoDescendant(const qro_text::Node& node, int type, int start, int end) {
    const qro_text::Node* inner = &node;
    int innerStart = NodeUtils::GetAbsStart(node);
    while (!inner->IsLeaf()) {
        const auto& composite = static_cast<const qro_text::CompositeNode&>(*inner);
        inner = composite.GetChildNode(composite.GetChildIndex(start - innerStart));
        if (!inner)
            return false;
        innerStart += inner->GetStart();
        if (end > innerStart + static_cast<int>(inner->GetSize()))
            return false;
        if (inner->GetNodeType() == type)
            return true;
    }
    return false;
}

}  // namespace

void ContentControls::Add(const qro_write::Document& document, const qro_write::Story& story) {
    story_ = &story;
    const qro_write::BookmarkManager* bookmarks = story.GetBookmarkManager();
    if (!bookmarks)
        return;
    std::map<int, int> unsafeTexts;
    for (const qro_write::Bookmark* bookmark : bookmarks->GetBookmarks()) {
        const qro_text::NodeRange& range = bookmark->GetRange();
        const KeptRange* kept = bookmark->GetKept().get();
        if (!kept || !kept->IsControl() || !range.GetStartNodePos())
            continue;
        const int start = range.GetStart();
        const int end = range.GetEnd();
        const bool isPlainText = Has(*kept, "text") && !HoldsMarks(document, story, start, end);
        queues_[kept->kind].controls.push_back({start, end, bookmark, isPlainText});
        if (!IsAroundParagraphs(*kept))
            continue;
        const int paragraphEnd = GetParagraphEnd(story, start);
        if (HoldsMarks(document, story, start, paragraphEnd))
            unsafeTexts.emplace(start, paragraphEnd);
    }
    for (Queue& queue : queues_) {
        controlCount_ += queue.controls.size();
        std::ranges::sort(queue.controls, [](const Control& left, const Control& right) {
            return std::tie(left.start, right.end, left.bookmark->GetName()) <
                   std::tie(right.start, left.end, right.bookmark->GetName());
        });
    }
    // The words are safe in a control of their own.
    std::vector<Control>& inner = queues_[KeptRange::TEXT_CONTROL].controls;
    for (const auto& [start, end] : unsafeTexts) {
        const auto next = std::ranges::lower_bound(inner, start, {}, &Control::start);
        if (next == inner.end() || next->start > start)
            inner.insert(next, {start, end, nullptr});
    }
}

void ContentControls::Open(const Control& control, int end) {
    xml_->Start("w:sdt");
    if (!control.bookmark) {
        xml_->Empty("w:sdtPr");
    } else {
        ++writtenCount_;
        const KeptRange& kept = *control.bookmark->GetKept();
        qro_write::KeptElements properties =
            kept.GetPropertiesFor(*story_, control.start, control.end);
        if (!control.isPlainText) {
            std::erase_if(properties, [](const qro_write::KeptElement& element) {
                return element.depth == 1 && element.name == "text";
            });
        }
        ExportKeptElements(*xml_, properties);
    }
    xml_->Start("w:sdtContent");
    openEnds_.push_back(end);
}

void ContentControls::CloseTo(size_t depth) {
    for (; openEnds_.size() > depth; openEnds_.pop_back()) {
        xml_->End();
        xml_->End();
    }
}

void ContentControls::EndContainer(size_t outerDepth) {
    CloseTo(containerDepth_);
    containerDepth_ = outerDepth;
}

// Inner ones end first.
void ContentControls::CloseEnded(int position, size_t depth) {
    size_t left = openEnds_.size();
    while (left > depth && openEnds_[left - 1] <= position)
        --left;
    CloseTo(left);
}

void ContentControls::StartNode(KeptRange::Kind kind, const qro_text::Node& node) {
    Queue& queue = queues_[kind];
    const int start = NodeUtils::GetAbsStart(node);
    const int end = start + static_cast<int>(node.GetSize());
    const bool isParagraph = node.GetNodeType() == qro_text::NODE_PARAGRAPH;
    for (; queue.next < queue.controls.size(); ++queue.next) {
        const Control& control = queue.controls[queue.next];
        const bool isPassed = control.end <= start && control.start < start;
        // It may be smaller than what it stands around: a table grows at its ends.
        const bool isInside = !isPassed && FitsIntoDescendant(node, GetContainerType(kind),
                                                              control.start, control.end);
        if (control.start >= end || isInside)
            break;
        if (!isPassed)
            Open(control, openEnds_.size() > containerDepth_
                              ? std::min(control.end, openEnds_.back())
                              : control.end);
    }
    if (isParagraph)
        outerDepth_ = openEnds_.size();
}

void ContentControls::EndNode(const qro_text::Node& node) {
    if (openEnds_.size() > containerDepth_)
        CloseEnded(NodeUtils::GetAbsStart(node) + static_cast<int>(node.GetSize()),
                   containerDepth_);
}

void ContentControls::WriteUpTo(int position) {
    CloseEnded(position, outerDepth_);
    Queue& queue = queues_[KeptRange::TEXT_CONTROL];
    for (; queue.next < queue.controls.size() && queue.controls[queue.next].start <= position;
         ++queue.next) {
        const Control& control = queue.controls[queue.next];
        const bool isPassed = control.end <= position && control.start < position;
        if (isPassed)
            continue;
        Open(control, openEnds_.size() > outerDepth_ ? std::min(control.end, openEnds_.back())
                                                     : control.end);
        CloseEnded(position, outerDepth_);
    }
}

int ContentControls::GetNextPosition() const {
    const Queue& queue = queues_[KeptRange::TEXT_CONTROL];
    const int start = queue.next < queue.controls.size() ? queue.controls[queue.next].start
                                                         : std::numeric_limits<int>::max();
    return openEnds_.size() > outerDepth_ ? std::min(start, openEnds_.back()) : start;
}

}  // namespace qro_write_filter
