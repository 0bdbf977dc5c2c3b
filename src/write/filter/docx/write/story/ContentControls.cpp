#include "write/filter/docx/write/story/ContentControls.h"

#include <algorithm>
#include <limits>
#include <tuple>

#include "base/xml/XMLWriter.h"
#include "text/nodes/CompositeNode.h"
#include "text/nodes/NodeUtils.h"
#include "write/filter/docx/write/KeptElementExporter.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

namespace qro_write_filter {

using qro_text::NodeUtils;
using qro_write::KeptRange;

void ContentControls::Add(const qro_write::Story& story) {
    story_ = &story;
    const qro_write::BookmarkManager* bookmarks = story.GetBookmarkManager();
    if (!bookmarks)
        return;
    for (const qro_write::Bookmark* bookmark : bookmarks->GetBookmarks()) {
        const qro_text::NodeRange& range = bookmark->GetRange();
        if (bookmark->GetKept() && bookmark->GetKept()->IsControl() && range.GetStartNodePos())
            queues_[bookmark->GetKept()->kind].controls.push_back(
                {range.GetStart(), range.GetEnd(), bookmark});
    }
    for (Queue& queue : queues_) {
        controlCount_ += queue.controls.size();
        std::ranges::sort(queue.controls, [](const Control& left, const Control& right) {
            return std::tie(left.start, right.end, left.bookmark->GetName()) <
                   std::tie(right.start, left.end, right.bookmark->GetName());
        });
    }
}

void ContentControls::Open(const Control& control, int end) {
    const qro_write::KeptRange& kept = *control.bookmark->GetKept();
    ++writtenCount_;
    xml_->Start("w:sdt");
    ExportKeptElements(*xml_, kept.GetPropertiesFor(*story_, control.start, control.end));
    xml_->Start("w:sdtContent");
    openEnds_.push_back(end);
}

void ContentControls::CloseTo(size_t depth) {
    for (; openEnds_.size() > depth; openEnds_.pop_back()) {
        xml_->End();
        xml_->End();
    }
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
        // One that is smaller than a table, row or cell stands around something in it.
        const bool isPassed = control.end <= start && control.start < start;
        const bool isInside = !isParagraph && !isPassed && control.end < end;
        if (control.start >= end || isInside)
            break;
        if (!isPassed)
            Open(control,
                 openEnds_.empty() ? control.end : std::min(control.end, openEnds_.back()));
    }
    if (isParagraph)
        outerDepth_ = openEnds_.size();
}

void ContentControls::EndNode(const qro_text::Node& node) {
    if (!openEnds_.empty())
        CloseEnded(NodeUtils::GetAbsStart(node) + static_cast<int>(node.GetSize()), 0);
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
