#pragma once

#include <functional>
#include <string>

namespace qro_write_filter {

// The encoding of an HTML file: that of its byte-order mark, or what it says about itself. Others
// are UTF-8 where nearly all their bytes can be, or else in the requested encoding, which may be empty. It may
// have to read all of the file, and is asked there whether to stop; the answer means nothing then.
std::string findHtmlEncoding(const std::string& path, const std::string& requested,
                             const std::function<bool()>& isStopped = {});

}  // namespace qro_write_filter
