#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "drawing/model/DocumentFolder.h"
#include "write/filter/html/read/HtmlTokenizer.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

class ShapeAnchor;

// Brings the pictures of a page into a document.
class HtmlPictures {
public:
    // The path is that of the page. Pictures come only from its folder. Those that can't be read
    // may keep their addresses, for the page when it is saved.
    HtmlPictures(qro_write::Document& document, const std::string& path, bool keepsAddresses);

    // Makes a shape of an "img" tag, and ties it to the anchor. Without a picture it stays an empty
    // frame. False when there is nothing to see or to keep.
    bool Read(const std::vector<HtmlAttribute>& attributes, ShapeAnchor& anchor) const;

private:
    // Null without a picture in a file at the address.
    std::unique_ptr<qro_drawing::Image> ReadFile(std::u16string_view address) const;

    qro_write::Document& document_;
    const qro_drawing::DocumentFolder folder_;
    const bool keepsAddresses_;
};

}  // namespace qro_write_filter
