/*
 * Turns the start and end marks of bookmarks and permissions into ranges in the story that is
 * open, and hands them over once that story has ended. A start mark files a StoryBookmark under
 * the story's id and its own id, the end mark finds it there and closes its range, and Register
 * takes out all that the story has. Both kinds share End and Register but have maps of their own,
 * so a bookmark and a permission with the same id don't clash.
 */
#include "write/filter/docx/read/story/BookmarkReader.h"

#include <utility>
#include <vector>

#include "base/characters/NumberText.h"
#include "write/filter/docx/read/KeepElement.h"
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
    // Columns 1 to 3 move the start from the place in the text to the row's own node. Equal
    // columns, or -1 for a missing one, leave it where it is.
    if (bookmark.firstColumn >= 0 && bookmark.lastColumn > bookmark.firstColumn) {
        if (qro_text::CompositeNode* row = text_.frames.Find(ContentFrames::ROW))
            bookmark.range.start = {row, text_.GetOffset(*row)};
    }
    // With emplace the first start of an id in a story wins, and a repeated one is dropped.
    bookmarks_[story->GetId()].emplace(id, std::move(bookmark));
}

void BookmarkReader::StartBookmarkEnd(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    End(bookmarks_, attributes);
}

void BookmarkReader::StartPermStart(std::u16string&, std::u16string& localName,
                                    XMLAttributes& attributes) {
    const qro_write::Story* story = text_.GetStory();
    // The id only has to be present: unlike with bookmarks, a negative number is taken too.
    if (!story || !FindValue(attributes, u"id"))
        return;
    StoryBookmark permission;
    permission.name = qro_write::makeKeptName();
    permission.kept = std::make_shared<qro_write::KeptRange>();
    KeepElement(0, localName, attributes, permission.kept->properties);
    permission.range.Start(text_);
    permissions_[story->GetId()].emplace(ReadNumber(attributes, u"id"), std::move(permission));
}

void BookmarkReader::StartPermEnd(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    End(permissions_, attributes);
}

void BookmarkReader::End(Bookmarks& all, const XMLAttributes& attributes) {
    const qro_write::Story* story = text_.GetStory();
    if (!story)
        return;
    auto& bookmarks = all[story->GetId()];
    // An end mark in another story than its start finds nothing here and changes no range.
    const auto found = bookmarks.find(ReadNumber(attributes, u"id"));
    if (found != bookmarks.end())
        found->second.range.End(text_);
}

void BookmarkReader::Register(qro_write::Story& story) {
    std::vector<StoryBookmark> bookmarks;
    for (Bookmarks* all : {&bookmarks_, &permissions_}) {
        // Extracting removes the story's entry, so its marks can't be added twice.
        if (const auto byId = all->extract(story.GetId())) {
            for (auto& [id, bookmark] : byId.mapped())
                bookmarks.push_back(std::move(bookmark));
        }
    }
    AddBookmarks(story, bookmarks);
}

}  // namespace qro_write_filter
