/*
 * Lists pictures without duplicates and maps some of them to drawings, under one lock that lookups
 * share and changes hold alone. Pictures are only appended, so indexes don't shift.
 */
#include "drawing/model/ImageManager.h"

#include <algorithm>
#include <mutex>

namespace qro_drawing {

bool ImageManager::AddImage(Image* image, int& index) {
    const std::unique_lock lock(mutex_);
    // Search and append stay under one lock, or two threads could both add the same picture.
    const auto equal = std::find_if(images_.begin(), images_.end(),
                                    [image](const auto& listed) { return *listed == *image; });
    // Right for a new picture too: with 3 listed and none equal, this is 3, where it is appended.
    index = static_cast<int>(equal - images_.begin());
    if (equal != images_.end())
        return true;
    images_.emplace_back(image);
    return false;
}

int ImageManager::AddImage(std::unique_ptr<Image> image) {
    int index = -1;
    // An equal picture is already listed, so the given one is deleted on return.
    if (!AddImage(image.get(), index))
        static_cast<void>(image.release());
    return index;
}

int ImageManager::GetImageCount() const {
    const std::shared_lock lock(mutex_);
    return static_cast<int>(images_.size());
}

Image* ImageManager::GetImage(int index) const {
    const std::shared_lock lock(mutex_);
    return index >= 0 && index < static_cast<int>(images_.size()) ? images_[index].get() : nullptr;
}

int ImageManager::GetDrawingOf(int picture) const {
    const std::shared_lock lock(mutex_);
    const auto found = drawings_.find(picture);
    return found != drawings_.end() ? found->second : -1;
}

void ImageManager::SetDrawingOf(int picture, int drawing) {
    const std::unique_lock lock(mutex_);
    drawings_[picture] = drawing;
}

}  // namespace qro_drawing
