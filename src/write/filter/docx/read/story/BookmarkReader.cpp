#include "write/filter/docx/read/story/BookmarkReader.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "base/characters/NumberText.h"
#include "text/nodes/NodeUtils.h"
#include "write/filter/story/StoryText.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

namespace qro_write_filter {

using qro_text::CompositeNode;

namespace {

int ReadNumber(const XMLAttributes& attributes, const char16_t* name) {
    const std::u16string* value = FindValue(attributes, name);
    return value ? qro_base::atoi_utf16(value->c_str()) : -1;
}

}  // namespace

void BookmarkReader::StartBookmarkStart(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    const qro_write::Story* story = text_.GetStory();
    const std::u16string* name = FindValue(attributes, u"name");
    const int id = ReadNumber(attributes, u"id");
    if (!story || !name || id < 0)
        return;
    Bookmark bookmark;
    bookmark.name = *name;
    bookmark.firstColumn = ReadNumber(attributes, u"colFirst");
    bookmark.lastColumn = ReadNumber(attributes, u"colLast");
    bookmark.range.Start(text_);
    if (bookmark.firstColumn >= 0 && bookmark.lastColumn > bookmark.firstColumn) {
        if (CompositeNode* row = text_.frames.Find(ContentFrames::ROW)) {
            bookmark.range.startNode = row;
            bookmark.range.startOffset = text_.GetOffset(*row);
        }
    }
    bookmarks_[story->GetId()].emplace(id, std::move(bookmark));
}

void BookmarkReader::StartBookmarkEnd(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const qro_write::Story* story = text_.GetStory();
    if (!story)
        return;
    auto& bookmarks = bookmarks_[story->GetId()];
    const auto found = bookmarks.find(ReadNumber(attributes, u"id"));
    if (found != bookmarks.end())
        found->second.range.End(text_);
}

void BookmarkReader::Register(qro_write::Story& story) {
    const auto bookmarks = bookmarks_.extract(story.GetId());
    CompositeNode& root = *story.GetRootNode();
    const int last = static_cast<int>(root.GetSize()) - 1;
    if (bookmarks.empty() || last < 0)
        return;
    for (const auto& [id, info] : bookmarks.mapped()) {
        const auto place = info.range.Locate();
        if (!place)
            continue;
        auto bookmark = std::make_unique<qro_write::Bookmark>(info.name);
        qro_text::NodeUtils::MakeNodeRange(root, std::min(place->first, last),
                                           std::min(place->second, last), bookmark->GetRange());
        bookmark->SetFirstColumn(info.firstColumn);
        bookmark->SetLastColumn(info.lastColumn);
        story.ConfirmBookmarkManager().AddBookmark(bookmark.release());
    }
    if (story.GetBookmarkManager())
        story.GetBookmarkManager()->UpdateBookmarks();
}

}  // namespace qro_write_filter
