#pragma once

#include <string>
#include <string_view>

namespace qro_write_filter {

// Where the picture is that a page names. Empty for one that isn't in a file; nothing is fetched
// from elsewhere. Names without a folder are those of the page's one.
std::string findHtmlPictureFile(std::u16string_view address, const std::string& folder);

}  // namespace qro_write_filter
