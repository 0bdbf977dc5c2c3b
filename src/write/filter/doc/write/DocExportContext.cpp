#include "write/filter/doc/write/DocExportContext.h"

#include <limits>

#include "base/io/SeekableOutputStream.h"
#include "ctrl/DocumentSession.h"
#include "write/filter/story/PictureBullets.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

namespace qro_write_filter {

DocExportContext::DocExportContext(qro_filter::DocumentSession& session,
                                   qro_filter::IBitmapBuilder* bitmapBuilder)
    : session(session),
      bitmapBuilder(bitmapBuilder),
      document(static_cast<qro_write::Document&>(*session.GetDocument())),
      used(document) {
    fib.SetDefaultInfo();
    // Some programs take a table at the very start for a missing one.
    tables_.WriteZeros(sizeof(uint32_t));
    for (const int list : used.GetLists())
        lists.Add(list);
}

bool DocExportContext::HasPictureBullets() const {
    const qro_write::BookmarkManager* bookmarks = document.GetMainStory()->GetBookmarkManager();
    return bookmarks && bookmarks->Find(PICTURE_BULLETS);
}

std::optional<int> DocExportContext::FindPictureBullet(int number) const {
    if (number < 0)
        return std::nullopt;
    return HasPictureBullets() ? number : pictureBullets.Find(number);
}

void DocExportContext::AddTable(FIB::PAIR pair, std::span<const uint8_t> bytes, size_t toldSize) {
    if (bytes.empty())
        return;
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
