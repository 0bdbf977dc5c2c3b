#pragma once

#include <string>

namespace qro_ctrl {
class NativeInterface;
}

namespace qro_ni {

// Keeps pages of an open document as files that can be drawn again without it. Both answer whether
// everything was written; what can't be leaves a file that was there as it was.
class WritePictureUtil {
public:
    virtual ~WritePictureUtil() = default;

    // The size is in pixels.
    bool SaveAsPicturePage(qro_ctrl::NativeInterface& interface, int docId, const std::string& path,
                           unsigned int page, float width, float height);
    // A file for each page, numbered from 0. The folder ends with its separator.
    bool SaveAsPicture(qro_ctrl::NativeInterface& interface, int docId, const std::string& folder);
};

}  // namespace qro_ni
