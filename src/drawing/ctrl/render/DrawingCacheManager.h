#pragma once

#include <cstdint>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <utility>

#include "base/NonCopyable.h"
#include "common/graphics/Point.h"

namespace qro_graphics {
class Bitmap;
}

namespace qro_drawing_ctrl {

class DecodedPictures;

// The pictures and effects of shapes that a view has drawn, kept as bitmaps by shape id. One thread
// makes them while others draw them. What was used least recently goes when there are too many.
class DrawingCacheManager : public qro_base::NonCopyable {
public:
    // What a bitmap shows, in the order in which one is made from the other.
    enum Type : int { IMAGE = 0, FOREGROUND = 1, OUTER_SHADOW = 2, REFLECTION = 3 };

    enum State : int {
        NONE = 0,
        BUILDING = 1,
        STORED = 2,  // there is a bitmap, but the shape isn't finished
        VALID = 3,
        OUTDATED = 4,  // already, while it is being made
        INVALID = 5
    };

    struct Cache {
        State state = NONE;
        std::unique_ptr<qro_graphics::Bitmap> bitmap;  // null until there is one
        qro_graphics::Point offset;                    // of an effect, from the shape
    };

    // In bytes: of all bitmaps, and of a single picture, which is made smaller to fit.
    static constexpr int MAX_CACHE_SIZE = 200 << 20;
    static constexpr float BASE_CACHE_SIZE = 20 << 20;

    DrawingCacheManager();
    ~DrawingCacheManager() override;

    State GetStatus(int shapeId, Type type) const;
    // Null when there is none. Hold the mutex as long as the entry is used.
    const Cache* GetCache(int shapeId, Type type) const;
    std::mutex& GetMutex() const { return mutex_; }

    // Making a bitmap: an entry that is new or invalid is begun, gets its bitmap, and is done when
    // the whole shape is.

    void Create(int shapeId, Type type);
    // Takes ownership, unless it answers false: then the entry doesn't wait for a bitmap.
    bool SetCache(int shapeId, Type type, qro_graphics::Bitmap* bitmap,
                  const qro_graphics::Point* offset);
    void Done(int shapeId, Type type);

    // Marks an entry as used.
    void AdjustPriority(int shapeId, Type type);
    // Lets the bitmap be made again. `pending` tells that another bitmap, from which this one is
    // made, is being made now; the answer tells the same for those that are made from this one.
    bool Invalidate(int shapeId, Type type, bool pending);
    void Delete(int shapeId, Type type);

    // What pages have in common when they are drawn for output.
    DecodedPictures& GetDecodedPictures() const { return *decodedPictures_; }

private:
    using Key = std::pair<Type, int>;
    struct Entry {
        Cache cache;
        std::list<Key>::iterator use;
    };
    using Entries = std::map<Key, Entry>;

    Entry& Add(const Key& key, State state);
    void Erase(Entries::iterator entry);
    void AdjustCacheSize(const Key& kept);

    mutable std::mutex mutex_;
    Entries entries_;
    std::list<Key> uses_;  // the latest one last
    int64_t size_ = 0;     // of all bitmaps, in bytes
    const std::unique_ptr<DecodedPictures> decodedPictures_;
};

}  // namespace qro_drawing_ctrl
