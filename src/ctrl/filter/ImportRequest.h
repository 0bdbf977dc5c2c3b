#pragma once

#include <string>

namespace qro_filter {

// What a caller says of a file besides its path, which is the session's. All of it may be empty.
struct ImportRequest {
    std::string password;
    std::string encoding;  // of text that doesn't tell its own
};

}  // namespace qro_filter
