#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_common {

class FontTable;

// Reads the font-chain file: blocks of names, a font and then the fonts to fall back to. A block
// counts only with a blank line after it.
class FontChainReader : public qro_base::NonCopyable {
public:
    using Chains = std::map<int, std::vector<int>>;

    // The storage folder ends in "/"; it is created when missing.
    explicit FontChainReader(const std::string& storageFolder);

    // Adds the chains of fonts that have none yet. Names that the table lacks are registered there.
    void Read(FontTable& table, Chains& chains);

private:
    // Consumes one line; an empty one ends the block.
    void BuildFontChain(const std::string& line, FontTable& table, Chains& chains);

    std::string storageFolder_;
    std::vector<int> currentChain_;
};

}  // namespace qro_common
