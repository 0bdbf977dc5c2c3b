/*
 * Reads the bookmarks from parallel tables of names, starts and ends, and keeps them sorted by
 * start. Read must come first; AddTo then searches the sorted list for those within a piece of
 * text and hands them to its story, once each. FindRange looks up positions by name, whether or
 * not a bookmark was added.
 */
#include "write/filter/doc/read/DocBookmarks.h"

#include <algorithm>
#include <utility>

#include "write/filter/doc/read/DocReader.h"
#include "write/filter/doc/read/DocStoryReader.h"
#include "write/filter/doc/read/PositionTable.h"
#include "write/filter/doc/read/StringTable.h"
#include "write/filter/doc/records/FBKF.h"

namespace qro_write_filter {

void DocBookmarks::Read(const DocReader& reader) {
    const std::vector<uint8_t> nameTable = reader.ReadTable(FIB::STTBF_BKMK);
    const std::vector<StringTable::Entry> names = StringTable::Read(nameTable);
    const PositionTable starts(reader.ReadTable(FIB::PLCF_BKF), sizeof(FBKF));
    const PositionTable ends(reader.ReadTable(FIB::PLCF_BKL), 0);

    for (size_t index = 0; index < std::min(names.size(), starts.GetCount()); ++index) {
        // Names and starts share an index, but the end stands elsewhere: ibkl is its place in the
        // table of ends. A bookmark without an end there is dropped.
        FBKF record;
        starts.GetRecord(index).Read(record);
        if (record.ibkl >= ends.GetCount())
            continue;
        Bookmark bookmark = {names[index].text, starts.GetPosition(index),
                             ends.GetPosition(record.ibkl)};
        const int columnLimit = static_cast<int>(FBKF::COLUMN_LIMIT.Get(record.bkc));
        const int firstColumn = static_cast<int>(FBKF::FIRST_COLUMN.Get(record.bkc));
        // The limit is exclusive: a first column of 1 and a limit of 3 give the columns 1 to 2.
        if (FBKF::HAS_COLUMNS.Get(record.bkc) && firstColumn < columnLimit) {
            bookmark.firstColumn = firstColumn;
            bookmark.lastColumn = columnLimit - 1;
        }
        bookmarks_.push_back(std::move(bookmark));
    }
    std::ranges::stable_sort(bookmarks_, {}, &Bookmark::start);
}

void DocBookmarks::AddTo(DocStoryReader& story, int start, int end) {
    const auto first = std::ranges::lower_bound(bookmarks_, start, {}, &Bookmark::start);
    const auto limit = std::ranges::lower_bound(bookmarks_, end, {}, &Bookmark::start);
    for (auto bookmark = first; bookmark < limit; ++bookmark) {
        // The mark is set last, so a bookmark that reaches beyond this text stays available for a
        // later call.
        if (bookmark->end < bookmark->start || bookmark->end > end ||
            std::exchange(bookmark->isAdded, true))
            continue;
        story.GetBuilder().AddBookmark(bookmark->name,
                                       story.FindRange(bookmark->start, bookmark->end),
                                       bookmark->firstColumn, bookmark->lastColumn);
    }
}

std::optional<std::pair<int, int>> DocBookmarks::FindRange(std::u16string_view name) const {
    const auto found = std::ranges::find(bookmarks_, name, &Bookmark::name);
    if (found == bookmarks_.end())
        return std::nullopt;
    return std::pair(found->start, found->end);
}

}  // namespace qro_write_filter
