#pragma once

#include <map>
#include <memory>
#include <shared_mutex>
#include <vector>

#include "drawing/model/Image.h"

namespace qro_drawing {

// The pictures of a document, each kept once. A picture's index stays valid as long as the manager.
// Any thread may add and look up pictures at any time.
class ImageManager {
public:
    // True when an equal picture is there already: `index` is then its index, and the given one
    // stays the caller's. Otherwise adopts the picture.
    bool AddImage(Image* image, int& index);
    // The same for a picture that nobody else needs. Answers its index, or that of the equal one.
    int AddImage(std::unique_ptr<Image> image);

    int GetImageCount() const;
    // Null for an index that holds no picture.
    Image* GetImage(int index) const;

    // The drawing that newer programs show in place of a picture, which was made from it. It is a
    // picture of the manager as well, that nothing here can decode; -1 for none.
    int GetDrawingOf(int picture) const;
    void SetDrawingOf(int picture, int drawing);

private:
    mutable std::shared_mutex mutex_;
    std::vector<std::unique_ptr<Image>> images_;
    std::map<int, int> drawings_;  // by the pictures made from them
};

}  // namespace qro_drawing
