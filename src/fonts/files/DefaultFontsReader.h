#pragma once

#include <optional>
#include <string>
#include <vector>

namespace qro_common {

class FontTable;

// Reads the default-fonts file: groups of names, of which the first installed font counts.
class DefaultFontsReader {
public:
    // The storage folder ends in "/"; it is created when missing.
    explicit DefaultFontsReader(const std::string& storageFolder);

    const std::string& GetPath() const { return path_; }
    bool IsFileExists() const;

    // One font index for each of the first five groups with an installed font; none without a file.
    std::optional<std::vector<int>> Read(const FontTable& table) const;

private:
    std::string path_;
};

}  // namespace qro_common
