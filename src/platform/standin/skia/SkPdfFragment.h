#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/standin/skia/SkRect.h"

class SkOpList;
class SkPdfFile;

/// Drawing that takes more than plain operators, such as gradients and layers. Cairo writes it as a
/// page of its own, whose objects then move into the file.
class SkPdfFragment {
public:
    SkPdfFragment(const SkOpList& drawing, const SkISize& pageSize);

    /// The number of a form that fills a page of the same size; 0 when drawing failed.
    int write(SkPdfFile& file) const;

private:
    struct Object {
        std::string entries;  ///< up to its stream
        std::string stream;
    };

    static Object readObject(std::string_view text);

    /// By their numbers, from 1.
    std::vector<Object> objects_;
    SkISize pageSize_;
};
