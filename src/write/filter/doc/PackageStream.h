#pragma once

namespace qro_write_filter {

// Where the storage of an embedded object keeps a file that is no compound file itself.
inline constexpr char PACKAGE_STREAM[] = "Package";

}  // namespace qro_write_filter
