#pragma once

#include <list>
#include <mutex>
#include <utility>
#include <vector>

#include "base/NonCopyable.h"
#include "drawing/ctrl/render/PictureLoader.h"

namespace qro_drawing_ctrl {

// The pictures that were drawn last, so that one on every page is decoded once, and gets its
// effects once. Any thread may ask.
class DecodedPictures : public qro_base::NonCopyable {
public:
    using Picture = PictureLoader::Picture;

    struct Key {
        const qro_drawing::Image* image;
        // That recolours it; null when the picture is as its file has it.
        const qro_drawing::ImageFormat* format;
        // What stands for the placeholder colour in it.
        unsigned int placeholder;
        // Of a metafile.
        int width;
        int height;
        // Not made smaller.
        bool isWhole;
        // Of a layer of a shape with effects: all that it shows.
        std::vector<double> layer = {};

        friend bool operator==(const Key&, const Key&) = default;
    };

    // Without a bitmap when it isn't known.
    Picture Find(const Key& key);
    // Answers the picture that another thread was faster with, if any.
    Picture Add(const Key& key, const Picture& picture);
    // False when there was none, or when another thread is at them.
    bool Forget();

private:
    static constexpr size_t MAX_SIZE = 48 << 20;  // in bytes
    static constexpr size_t MAX_COUNT = 1000;  // as each is looked at for the one that is asked for

    Picture FindLocked(const Key& key);

    std::mutex mutex_;
    std::list<std::pair<Key, Picture>> pictures_;  // the latest one first
    size_t size_ = 0;
};

}  // namespace qro_drawing_ctrl
