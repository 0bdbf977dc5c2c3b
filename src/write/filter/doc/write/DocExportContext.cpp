/*
 * Holds what the writers of one DOC file share and gives them two places to append to: the table
 * stream, gathered in memory, and the data stream, which gets its bytes at once. The constructor
 * settles the lists and whether the picture bullets already stand in the main text, so later
 * lookups only read that result. AddTable and AddData take the position before they append,
 * because it has to tell where the new bytes begin.
 */
#include "write/filter/doc/write/DocExportContext.h"

#include <limits>

#include "base/io/SeekableOutputStream.h"
#include "ctrl/DocumentSession.h"
#include "text/nodes/NodeUtils.h"
#include "write/filter/story/PictureBullets.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

namespace {

// The number of a picture is its place behind the start. Text that was typed in front of them, or
// among them, lies under their bookmark, too.
std::optional<int> FindPictureBullets(qro_write::Document& document) {
    const qro_write::Story& body = *document.GetMainStory();
    const qro_write::BookmarkManager* bookmarks = body.GetBookmarkManager();
    const qro_write::Bookmark* bookmark = bookmarks ? bookmarks->Find(PICTURE_BULLETS) : nullptr;
    if (!bookmark)
        return std::nullopt;
    std::optional<int> start;
    for (const auto& [number, id] : document.GetNumberingManager().GetPictureBullets()) {
        const qro_write::ShapeNode* picture = body.FindShapeNode(id);
        const int place = picture ? qro_text::NodeUtils::GetAbsStart(*picture) : -1;
        // Pictures 0, 1 and 2 at places 5, 6 and 7 all give the start 5; if the last one stood at
        // 8, its start of 6 would end the search without a result. A picture that isn't in the
        // main text has place -1, which makes the start negative.
        const int first = place - static_cast<int>(number);
        if (first < 0 || place >= bookmark->GetRange().GetEnd() || start.value_or(first) != first)
            return std::nullopt;
        start = first;
    }
    return start.value_or(bookmark->GetRange().GetStart());
}

}  // namespace

DocExportContext::DocExportContext(qro_filter::DocumentSession& session,
                                   qro_filter::IBitmapBuilder* bitmapBuilder)
    : session(session),
      bitmapBuilder(bitmapBuilder),
      document(static_cast<qro_write::Document&>(*session.GetDocument())),
      used(document, StyleCollector::LEAVE_OUT_DOUBLES),
      pictureBulletsStart(FindPictureBullets(document)) {
    fib.SetDefaultInfo();
    // Some programs take a table at the very start for a missing one.
    tables_.WriteZeros(sizeof(uint32_t));
    for (const int list : used.GetLists())
        lists.Add(list);
}

std::optional<int> DocExportContext::FindPictureBullet(int number) const {
    if (number < 0)
        return std::nullopt;
    // If the pictures stand in order, the number is already the place. Otherwise only pictures
    // that were added to pictureBullets have one.
    return pictureBulletsStart ? number : pictureBullets.Find(number);
}

void DocExportContext::AddTable(FIB::PAIR pair, std::span<const uint8_t> bytes, size_t toldSize) {
    if (bytes.empty())
        return;
    // The position must be read before the bytes are appended.
    fib.SetPair(pair,
                {static_cast<uint32_t>(tables_.GetPosition()), static_cast<uint32_t>(toldSize)});
    tables_.WriteBytes(bytes);
}

std::optional<uint32_t> DocExportContext::AddData(std::span<const uint8_t> bytes) {
    const unsigned long position = data ? data->Tell() : 0;
    // Modifiers refer to the data by signed numbers.
    if (!data || position > std::numeric_limits<int32_t>::max() ||
        !data->Write(reinterpret_cast<const char*>(bytes.data()), bytes.size()))
        return std::nullopt;
    return static_cast<uint32_t>(position);
}

}  // namespace qro_write_filter
