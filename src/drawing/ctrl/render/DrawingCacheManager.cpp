/*
 * Keeps bitmaps in a map, with a list of its keys in order of use and a running total of bytes;
 * the three must change together. Create begins an entry as BUILDING, SetCache makes it STORED and
 * Done VALID. If Invalidate comes in between, the entry is OUTDATED, Done makes it INVALID, and
 * Create can begin again.
 */
#include "drawing/ctrl/render/DrawingCacheManager.h"

#include "base/environment/SpareMemory.h"
#include "common/graphics/Bitmap.h"
#include "drawing/ctrl/render/DecodedPictures.h"

namespace qro_drawing_ctrl {

namespace {

int64_t getSize(const qro_graphics::Bitmap* bitmap) {
    return bitmap ? int64_t{bitmap->GetRowBytes()} * bitmap->GetHeight() : 0;
}

// Pictures that go when memory is short, with all else that a view keeps.
class SparePictures final : public DecodedPictures {
public:
    // Forget runs first and its answer is joined last, so that release is called in either case.
    // The memory_ member is destroyed before the pictures of the base class, which its callback
    // uses.
    explicit SparePictures(const qro_base::SpareMemory::Release& release)
        : memory_([this, release](bool keepsCurrent) {
              const bool forgot = Forget();
              return release(keepsCurrent) || forgot;
          }) {}

    void MarkAsUsed() { memory_.MarkAsUsed(); }

private:
    qro_base::SpareMemory memory_;
};

}  // namespace

// The callback uses the mutex, the entries and the total. decodedPictures_ is declared after them,
// so it is made last and destroyed first.
DrawingCacheManager::DrawingCacheManager()
    : decodedPictures_(std::make_unique<SparePictures>([this](bool keepsCurrent) {
          // About what a screen shows.
          constexpr int64_t SHOWN_SIZE = 40 << 20;
          const std::unique_lock lock(mutex_, std::try_to_lock);
          if (!lock)
              return false;
          const int64_t size = size_;
          // Oldest first, down to 40 MB or to nothing. The loop ends once no bytes are left, so
          // entries without a bitmap may remain.
          while (!uses_.empty() && size_ > (keepsCurrent ? SHOWN_SIZE : 0))
              Erase(entries_.find(uses_.front()));
          return size_ < size;
      })) {}
DrawingCacheManager::~DrawingCacheManager() = default;

DrawingCacheManager::State DrawingCacheManager::GetStatus(int shapeId, Type type) const {
    const std::lock_guard lock(mutex_);
    const Cache* cache = GetCache(shapeId, type);
    return cache ? cache->state : NONE;
}

// Takes no lock, as GetStatus calls it with the mutex held, and that can't be locked twice.
const DrawingCacheManager::Cache* DrawingCacheManager::GetCache(int shapeId, Type type) const {
    const auto found = entries_.find({type, shapeId});
    return found != entries_.end() ? &found->second.cache : nullptr;
}

void DrawingCacheManager::Create(int shapeId, Type type) {
    const std::lock_guard lock(mutex_);
    const auto found = entries_.find({type, shapeId});
    if (found == entries_.end())
        Add({type, shapeId}, BUILDING);
    else if (found->second.cache.state == INVALID)
        found->second.cache.state = BUILDING;
}

bool DrawingCacheManager::SetCache(int shapeId, Type type, qro_graphics::Bitmap* bitmap,
                                   const qro_graphics::Point* offset) {
    const std::lock_guard lock(mutex_);
    const auto found = entries_.find({type, shapeId});
    if (found == entries_.end())
        return false;
    Cache& cache = found->second.cache;
    // An outdated entry still takes its bitmap but keeps its state, so that Done makes it invalid.
    if (cache.state != BUILDING && cache.state != OUTDATED)
        return false;
    // Resetting to the bitmap already held would delete it.
    if (cache.bitmap.get() != bitmap) {
        size_ += getSize(bitmap) - getSize(cache.bitmap.get());
        cache.bitmap.reset(bitmap);
    }
    if (offset)
        cache.offset = *offset;
    if (cache.state == BUILDING)
        cache.state = STORED;
    AdjustCacheSize(found->first);
    static_cast<SparePictures&>(*decodedPictures_).MarkAsUsed();
    return true;
}

void DrawingCacheManager::Done(int shapeId, Type type) {
    const std::lock_guard lock(mutex_);
    const auto found = entries_.find({type, shapeId});
    if (found == entries_.end())
        return;
    State& state = found->second.cache.state;
    if (state == STORED)
        state = VALID;
    else if (state == OUTDATED)
        state = INVALID;
}

void DrawingCacheManager::AdjustPriority(int shapeId, Type type) {
    const std::lock_guard lock(mutex_);
    static_cast<SparePictures&>(*decodedPictures_).MarkAsUsed();
    const auto found = entries_.find({type, shapeId});
    if (found != entries_.end())
        uses_.splice(uses_.end(), uses_, found->second.use);
}

bool DrawingCacheManager::Invalidate(int shapeId, Type type, bool pending) {
    const std::lock_guard lock(mutex_);
    const auto found = entries_.find({type, shapeId});
    State& state = found != entries_.end() ? found->second.cache.state
                                           : Add({type, shapeId}, NONE).cache.state;
    // With pending set, even a valid entry becomes outdated, since its source is still changing;
    // the answer carries this on to what is made from it.
    if (state == BUILDING || state == STORED || state == OUTDATED)
        pending = true;
    state = pending ? OUTDATED : INVALID;
    return pending;
}

void DrawingCacheManager::Delete(int shapeId, Type type) {
    const std::lock_guard lock(mutex_);
    const auto found = entries_.find({type, shapeId});
    if (found != entries_.end())
        Erase(found);
}

DrawingCacheManager::Entry& DrawingCacheManager::Add(const Key& key, State state) {
    // The key must be new, or its former place would stay in the list.
    Entry& entry = entries_[key];
    entry.cache.state = state;
    entry.use = uses_.insert(uses_.end(), key);
    return entry;
}

void DrawingCacheManager::Erase(Entries::iterator entry) {
    // The size and the place in the list are read from the entry, so it goes last.
    size_ -= getSize(entry->second.cache.bitmap.get());
    uses_.erase(entry->second.use);
    entries_.erase(entry);
}

void DrawingCacheManager::AdjustCacheSize(const Key& kept) {
    for (auto use = uses_.begin(); size_ > MAX_CACHE_SIZE && use != uses_.end();) {
        // Copied and stepped past first, as Erase removes this node. States aren't looked at: an
        // entry still being made may go, and SetCache then answers false.
        const Key key = *use++;
        if (key != kept)
            Erase(entries_.find(key));
    }
}

}  // namespace qro_drawing_ctrl
