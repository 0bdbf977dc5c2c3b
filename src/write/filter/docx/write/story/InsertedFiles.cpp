#include "write/filter/docx/write/story/InsertedFiles.h"

#include <algorithm>
#include <string>
#include <tuple>

#include "base/xml/XMLWriter.h"
#include "text/nodes/Node.h"
#include "text/nodes/NodeUtils.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/KeptElementExporter.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

namespace qro_write_filter {

using qro_write::Bookmark;
using qro_write::KeptRange;

void InsertedFiles::Add(const qro_write::Story& story) {
    const qro_write::BookmarkManager* manager = story.GetBookmarkManager();
    if (!manager)
        return;
    std::vector<const Bookmark*> bookmarks;
    for (const Bookmark* bookmark : manager->GetBookmarks()) {
        const KeptRange* kept = bookmark->GetKept().get();
        if (kept && kept->StandsBetweenParagraphs() && bookmark->GetRange().GetStartNodePos())
            bookmarks.push_back(bookmark);
    }
    const auto getOrder = [](const Bookmark* bookmark) {
        return std::tuple(bookmark->GetKept()->kind, bookmark->GetRange().GetStart(),
                          bookmark->GetName());
    };
    std::ranges::sort(bookmarks, [&](const Bookmark* left, const Bookmark* right) {
        return getOrder(left) < getOrder(right);
    });
    for (const Bookmark* bookmark : bookmarks)
        places_.push_back({bookmark->GetRange().GetStart(), bookmark->GetKept().get()});
}

// Whatever was written in front of the paragraph's first letter has joined it.
void InsertedFiles::WriteBefore(const qro_text::Node& node) {
    const int start = qro_text::NodeUtils::GetAbsStart(node);
    const int end = start + static_cast<int>(node.GetSize());
    const bool isParagraph = node.GetNodeType() == qro_text::NODE_PARAGRAPH;
    for (; next_ < places_.size(); ++next_) {
        const Place& place = places_[next_];
        const bool isHere = place.position <= start || (isParagraph && place.position < end);
        if (!isHere || place.kept->kind == KeptRange::FILE_BEHIND)
            break;
        Write(*place.kept);
    }
}

void InsertedFiles::WriteRest() {
    while (next_ < places_.size())
        Write(*places_[next_++].kept);
}

void InsertedFiles::Write(const KeptRange& kept) {
    const int number = context_->AddInsertedFile(kept);
    const qro_xml::XMLElement element(*xml_, "w:altChunk", "r:id", "rId" + std::to_string(number));
    ExportKeptElements(*xml_, kept.properties);
}

}  // namespace qro_write_filter
