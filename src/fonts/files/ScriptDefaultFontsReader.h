#pragma once

#include <string>
#include <vector>

namespace qro_common {

class FontTable;

// Reads the script-default-fonts file: names under Unicode subset numbers, in increasing order. The
// first installed font under a number is the subset's.
class ScriptDefaultFontsReader {
public:
    // The folder of the path is created when missing.
    explicit ScriptDefaultFontsReader(const std::string& path);

    bool IsFileExists() const;

    // One font index for each of the 128 subsets, -1 for none. Belongs to the reader.
    const std::vector<int>& Read(const FontTable& table);

private:
    std::string path_;
    std::vector<int> scriptDefaults_;
};

}  // namespace qro_common
