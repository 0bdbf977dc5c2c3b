/*
 * Finds the output format for a path by its ending, whose ASCII capitals are made small before the
 * table is searched.
 */
#include "host/Formats.h"

#include <algorithm>

namespace qro_host {

const OutputFormat* FindOutputFormat(const std::string& path) {
    const size_t dot = path.find_last_of("./");
    // With "a.b/c" the slash is found last, so the dot of a folder never counts.
    if (dot == std::string::npos || path[dot] == '/')
        return nullptr;
    std::string ending = path.substr(dot + 1);
    for (char& c : ending) {
        if (c >= 'A' && c <= 'Z')
            c = static_cast<char>(c - 'A' + 'a');
    }
    const auto* found = std::ranges::find(OUTPUT_FORMATS, ending, &OutputFormat::ending);
    return found != std::end(OUTPUT_FORMATS) ? found : nullptr;
}

}  // namespace qro_host
