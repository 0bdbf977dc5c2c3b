#include "write/filter/docx/write/story/StoryMarkers.h"

#include <algorithm>
#include <tuple>

#include "base/xml/XMLWriter.h"
#include "text/nodes/Annotation.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/model/annotations/Bookmark.h"

namespace qro_write_filter {

using qro_text::Annotation;

void StoryMarkers::Add(const std::vector<const Annotation*>& annotations) {
    for (const Annotation* annotation : annotations) {
        const qro_text::NodeRange& range = annotation->GetRange();
        if (!range.GetStartNodePos())
            continue;
        const int start = range.GetStart();
        starts_.push_back({start, start, annotation});
        ends_.push_back({std::max(range.GetEnd(), start), start, annotation});
    }
    const auto isBefore = [](const Marker& left, const Marker& right) {
        return std::tie(left.position, left.start) < std::tie(right.position, right.start);
    };
    std::ranges::stable_sort(starts_, isBefore);
    std::ranges::stable_sort(ends_, isBefore);
}

void StoryMarkers::WriteUpTo(int position) {
    while (startCount_ < starts_.size() && starts_[startCount_].position <= position)
        Write(starts_[startCount_++], true);
    while (endCount_ < ends_.size() && ends_[endCount_].position <= position)
        Write(ends_[endCount_++], false);
}

void StoryMarkers::WriteEndsUpTo(int position, int from) {
    while (endCount_ < ends_.size() && ends_[endCount_].position <= position &&
           ends_[endCount_].start < position && ends_[endCount_].start >= from)
        Write(ends_[endCount_++], false);
}

int StoryMarkers::GetNextPosition() const {
    const int start = startCount_ < starts_.size() ? starts_[startCount_].position : STORY_END;
    const int end = endCount_ < ends_.size() ? ends_[endCount_].position : STORY_END;
    return std::min(start, end);
}

void StoryMarkers::Write(const Marker& marker, bool isStart) {
    const int id = context_->GetAnnotationId(*marker.annotation);
    if (marker.annotation->GetType() == Annotation::COMMENT) {
        xml_->Empty(isStart ? "w:commentRangeStart" : "w:commentRangeEnd", "w:id", id);
        return;
    }
    const auto& bookmark = static_cast<const qro_write::Bookmark&>(*marker.annotation);
    if (bookmark.GetKept() && bookmark.GetKept()->kind == qro_write::KeptRange::SUB_DOCUMENT) {
        if (isStart) {
            xml_->Empty("w:subDoc", "r:id",
                        "rId" + std::to_string(context_->AddInsertedFile(*bookmark.GetKept())));
        }
        return;
    }
    if (!isStart) {
        xml_->Empty(bookmark.GetKept() ? "w:permEnd" : "w:bookmarkEnd", "w:id", id);
        return;
    }
    if (const qro_write::KeptRange* permission = bookmark.GetKept().get()) {
        const qro_xml::XMLElement element(*xml_, "w:permStart", "w:id", id);
        for (const auto& [name, value] : permission->properties.front().attributes) {
            if (name != "id")
                xml_->Attribute("w:" + name, std::u16string_view(value));
        }
        return;
    }
    const qro_xml::XMLElement element(*xml_, "w:bookmarkStart", "w:id", id);
    if (bookmark.GetFirstColumn() != -1)
        xml_->Attribute("w:colFirst", bookmark.GetFirstColumn());
    if (bookmark.GetLastColumn() != -1)
        xml_->Attribute("w:colLast", bookmark.GetLastColumn());
    xml_->Attribute("w:name", bookmark.GetName());
}

}  // namespace qro_write_filter
