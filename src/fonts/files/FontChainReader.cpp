/*
 * Collects font indexes line by line in currentChain_ and stores them as a chain when an empty
 * line arrives. The chain is keyed by its first font and holds the others in file order: the lines
 * A, B, C and a blank one give A the fallbacks B and C.
 */
#include "fonts/files/FontChainReader.h"

#include <memory>

#include "base/io/File.h"
#include "fonts/FontInfo.h"
#include "fonts/FontTable.h"
#include "fonts/files/FontSettings.h"
#include "fonts/files/SettingLines.h"

namespace qro_common {

FontChainReader::FontChainReader(const std::string& storageFolder)
    : storageFolder_(storageFolder) {}

void FontChainReader::Read(FontTable& table, Chains& chains) {
    qro_base::confirmFilePathExists(storageFolder_.c_str());
    auto lines = ReadSettingLines(storageFolder_ + getFontInfoStorageName() + getFontChainName());
    if (!lines)
        return;
    // Nothing after the last line feed is no line, and so doesn't end a block.
    if (IsBlankLine(lines->back()))
        lines->pop_back();
    for (const std::string& line : *lines)
        BuildFontChain(IsBlankLine(line) ? std::string() : line, table, chains);
    // Drops a block that no blank line ended, so that it can't run into the next Read.
    currentChain_.clear();
}

void FontChainReader::BuildFontChain(const std::string& line, FontTable& table, Chains& chains) {
    if (IsCommentLine(line))
        return;
    if (!line.empty()) {
        int fontIndex = table.GetFontIndex(line);
        if (fontIndex < 0)
            fontIndex = table.RegisterName(line);
        currentChain_.push_back(fontIndex);
        return;
    }
    // A font alone in its block has no fallbacks and gets no entry. try_emplace leaves a chain
    // that the font already has untouched.
    if (currentChain_.size() > 1)
        chains.try_emplace(currentChain_.front(), currentChain_.begin() + 1, currentChain_.end());
    currentChain_.clear();
}

}  // namespace qro_common
