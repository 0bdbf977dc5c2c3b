/*
 * Collects the bookmarks of the stories as ranges of text positions and writes the tables of their
 * starts, ends and names. Ranges and names grow in step: a name is added only when RangeTables
 * accepts its range, so one index serves both. The names are written last, in the order that
 * RangeTables gives.
 */
#include "write/filter/doc/write/BookmarkTables.h"

#include <optional>
#include <string>

#include "write/filter/doc/records/FBKF.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/RangeTables.h"
#include "write/filter/doc/write/SttbWriter.h"
#include "write/filter/doc/write/TextPositions.h"
#include "write/filter/story/PictureBullets.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

namespace qro_write_filter {

using qro_write::Bookmark;

namespace {

// Packs the columns of a bookmark, with the limit one behind the last: columns 1 to 3 are stored
// as 1 and 4. The result is 0, without HAS_COLUMNS, if there are no columns, they are reversed, or
// the limit wouldn't fit its field.
uint16_t GetColumns(const Bookmark& bookmark) {
    uint16_t columns = 0;
    const int first = bookmark.GetFirstColumn();
    const int last = bookmark.GetLastColumn();
    if (first < 0 || last < first || last >= (1 << FBKF::COLUMN_LIMIT.count) - 1)
        return columns;
    FBKF::FIRST_COLUMN.Set(columns, static_cast<uint32_t>(first));
    FBKF::COLUMN_LIMIT.Set(columns, static_cast<uint32_t>(last + 1));
    FBKF::HAS_COLUMNS.Set(columns, 1);
    return columns;
}

}  // namespace

void BookmarkTables::Write(DocExportContext& context, const TextPositions& positions) {
    RangeTables ranges;
    std::vector<std::u16string> names;
    const auto pictureCount = static_cast<uint32_t>(context.pictureBullets.GetIndices().size());
    // This entry doesn't come from a story's bookmarks. It covers as many positions from 0 as
    // there are picture bullets.
    if (pictureCount > 0 && ranges.Add(0, pictureCount))
        names.emplace_back(PICTURE_BULLETS);
    for (const qro_write::Story* story : positions.GetStories()) {
        const qro_write::BookmarkManager* manager = story->GetBookmarkManager();
        if (!manager)
            continue;
        for (const Bookmark* bookmark : manager->GetBookmarks()) {
            const bool holdsBullets = bookmark->GetName() == PICTURE_BULLETS;
            // Without a known start of the bullets, their bookmark has no place to begin and is
            // left out.
            if (bookmark->GetKept() || (holdsBullets && !context.pictureBulletsStart))
                continue;
            const qro_text::Node& root = *story->GetRootNode();
            const auto start = positions.Find(root, holdsBullets ? *context.pictureBulletsStart
                                                                 : bookmark->GetRange().GetStart());
            const auto end = positions.Find(root, bookmark->GetRange().GetEnd());
            // A bookmark is dropped if an end has no position in the written text or the ends are
            // reversed.
            if (start && end && *start <= *end && ranges.Add(*start, *end, GetColumns(*bookmark)))
                names.push_back(bookmark->GetName());
        }
    }
    if (names.empty())
        return;

    constexpr uint32_t GAP = 3;
    ranges.Write(context, FIB::PLCF_BKF, FIB::PLCF_BKL, GAP);
    SttbWriter strings;
    // The strings have no positions of their own, so they must follow the order of the ranges, not
    // that in which the bookmarks were found.
    for (const size_t index : ranges.GetOrder())
        strings.Add(names[index]);
    qro_base::ByteWriter table;
    strings.Write(table);
    context.AddTable(FIB::STTBF_BKMK, table.GetBytes());
}

}  // namespace qro_write_filter
