/*
 * Keeps pictures in a list ordered by use, under one mutex: finding an entry moves it to the
 * front, and adding one drops entries from the back while their bytes or their count exceed the
 * limits.
 */
#include "drawing/ctrl/render/DecodedPictures.h"

#include <algorithm>

namespace qro_drawing_ctrl {

namespace {

size_t GetSize(const PictureLoader::Picture& picture) {
    return size_t{picture.bitmap->GetRowBytes()} * picture.bitmap->GetHeight();
}

}  // namespace

DecodedPictures::Picture DecodedPictures::Find(const Key& key) {
    const std::lock_guard lock(mutex_);
    return FindLocked(key);
}

DecodedPictures::Picture DecodedPictures::FindLocked(const Key& key) {
    const auto known = std::find_if(pictures_.begin(), pictures_.end(),
                                    [&](const auto& entry) { return entry.first == key; });
    if (known == pictures_.end())
        return {};
    pictures_.splice(pictures_.begin(), pictures_, known);
    return known->second;
}

DecodedPictures::Picture DecodedPictures::Add(const Key& key, const Picture& picture) {
    const std::lock_guard lock(mutex_);
    // Two threads may both have missed and decoded the same picture; the one stored first is kept
    // and shared.
    if (const Picture known = FindLocked(key); known.bitmap)
        return known;
    pictures_.emplace_front(key, picture);
    size_ += GetSize(picture);
    // The newest entry stays even if it alone is over the limit.
    while ((size_ > MAX_SIZE || pictures_.size() > MAX_COUNT) && pictures_.size() > 1) {
        size_ -= GetSize(pictures_.back().second);
        pictures_.pop_back();
    }
    return picture;
}

bool DecodedPictures::Forget() {
    // Gives up rather than wait for a thread that is busy here.
    const std::unique_lock lock(mutex_, std::try_to_lock);
    if (!lock || pictures_.empty())
        return false;
    pictures_.clear();
    size_ = 0;
    return true;
}

}  // namespace qro_drawing_ctrl
