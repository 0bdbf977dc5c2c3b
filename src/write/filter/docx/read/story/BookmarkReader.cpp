#include "write/filter/docx/read/story/BookmarkReader.h"

#include <utility>
#include <vector>

#include "base/characters/NumberText.h"
#include "write/filter/story/StoryText.h"
#include "write/model/Story.h"

namespace qro_write_filter {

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
    StoryBookmark bookmark;
    bookmark.name = *name;
    bookmark.firstColumn = ReadNumber(attributes, u"colFirst");
    bookmark.lastColumn = ReadNumber(attributes, u"colLast");
    bookmark.range.Start(text_);
    if (bookmark.firstColumn >= 0 && bookmark.lastColumn > bookmark.firstColumn) {
        if (qro_text::CompositeNode* row = text_.frames.Find(ContentFrames::ROW))
            bookmark.range.start = {row, text_.GetOffset(*row)};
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
    std::vector<StoryBookmark> bookmarks;
    if (const auto byId = bookmarks_.extract(story.GetId())) {
        for (auto& [id, bookmark] : byId.mapped())
            bookmarks.push_back(std::move(bookmark));
    }
    AddBookmarks(story, bookmarks);
}

}  // namespace qro_write_filter
