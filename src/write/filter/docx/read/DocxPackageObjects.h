#pragma once

#include <string>
#include <string_view>

namespace qro_base {
class ZipFile;
}

namespace qro_write_filter {

// What the target of a relationship names.
struct DocxTarget {
    // The folder is that of the main part, with its slash.
    DocxTarget(qro_base::ZipFile& package, const std::string& folder, std::u16string_view target);

    std::string name;  // below the folder, "media/image1.png" for example
    std::string part;  // the whole name of the part
};

}  // namespace qro_write_filter
