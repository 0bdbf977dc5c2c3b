#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "write/filter/html/read/HtmlTokenizer.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class Image;
}

namespace qro_write_filter {

class ShapeAnchor;

// Brings the pictures of a page into a document.
class HtmlPictures {
public:
    // Names without a folder are those of files in this one, which ends with a slash.
    HtmlPictures(qro_write::Document& document, std::string folder);

    // Makes a shape of an "img" tag, and ties it to the anchor. Without a picture it stays an empty
    // frame. False when there is nothing to see, not even a frame.
    bool Read(const std::vector<HtmlAttribute>& attributes, ShapeAnchor& anchor) const;

private:
    // Null without a picture in a file at the address.
    std::unique_ptr<qro_drawing::Image> ReadFile(std::u16string_view address) const;
    // Empty for a picture that isn't in a file; nothing is fetched from elsewhere.
    std::string FindFile(std::u16string_view address) const;

    qro_write::Document& document_;
    const std::string folder_;
};

}  // namespace qro_write_filter
