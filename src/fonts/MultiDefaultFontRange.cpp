/*
 * Looks up, renumbers and streams the fonts of a subset by passing each task on to its blocks.
 */
#include "fonts/MultiDefaultFontRange.h"

#include "fonts/SingleDefaultFontRange.h"

namespace qro_common {

short MultiDefaultFontRange::Get(unsigned int codePoint) const {
    const DefaultFontRange* block = blocks_.Find(codePoint);
    // A block that no font covers is null and gives -1.
    return block ? block->Get(codePoint) : -1;
}

void MultiDefaultFontRange::ReplaceFontIndexes(const std::vector<int>& replacements) {
    for (int block = 0; block < blocks_.GetCount(); ++block) {
        if (DefaultFontRange* range = blocks_.Get(block))
            range->ReplaceFontIndexes(replacements);
    }
}

bool MultiDefaultFontRange::Read(qro_base::InputStream& stream) {
    // The factory ignores its argument: whatever it is, the block becomes a single range.
    return blocks_.Read(
        stream, [](unsigned char) { return std::make_unique<SingleDefaultFontRange>(-1, -1); });
}

bool MultiDefaultFontRange::Write(qro_base::OutputStream& stream) const {
    return blocks_.Write(stream);
}

}  // namespace qro_common
