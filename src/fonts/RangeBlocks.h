/*
 * Keeps an owned range for each block of a Unicode subset, so that a lookup goes from code point
 * to block number to range. Set and Read fill the blocks, and Write puts out a type byte, the
 * block count, the number of filled blocks and then each filled block's number and range. Read
 * starts at the block count, so its caller must have consumed the type byte.
 */
#pragma once

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "base/io/OutputStream.h"
#include "fonts/FontUSBType.h"
#include "fonts/files/CacheReader.h"

namespace qro_common {

// The ranges of a Unicode subset that has several blocks, by block; null for an empty block.
template <typename Range>
class RangeBlocks {
public:
    // A negative count becomes 0, since as a vector size it would turn into a huge number.
    explicit RangeBlocks(int count) : ranges_(std::max(count, 0)) {}

    int GetCount() const { return static_cast<int>(ranges_.size()); }

    Range* Get(int block) const {
        return block >= 0 && block < GetCount() ? ranges_[block].get() : nullptr;
    }

    // Takes ownership; a range for a block that doesn't exist is deleted.
    void Set(int block, Range* range) {
        // Setting the range that the block already holds does nothing; reset would delete it and
        // keep the dangling pointer.
        if (block < 0 || block >= GetCount())
            delete range;
        else if (ranges_[block].get() != range)
            ranges_[block].reset(range);
    }

    Range* Find(unsigned int codePoint) const {
        FontUSBType::CodePointUSBInfo info;
        FontUSBType::GetCodePointUSBInfo(codePoint, info);
        // Get answers null for a block index outside the vector, so a negative one needs no check
        // here.
        return Get(info.blockIndex);
    }

    void RemoveAll() {
        for (auto& range : ranges_)
            range.reset();
    }

    // makeRange gives an empty range for a stored type byte. Leaves no block on failure.
    template <typename MakeRange>
    bool Read(qro_base::InputStream& stream, MakeRange makeRange) {
        ranges_.clear();
        CacheReader reader(stream);
        // Filled apart from ranges_, so that a failure halfway destroys the blocks read so far.
        std::vector<std::unique_ptr<Range>> ranges(reader.ReadUInt8());
        const int filled = reader.ReadUInt8();
        for (int i = 0; i < filled; ++i) {
            const size_t block = reader.ReadUInt8();
            const unsigned char type = reader.ReadUInt8();
            // Checked before the block number is used as an index: with 3 blocks, a stored 3 ends
            // the read.
            if (!reader.IsGood() || block >= ranges.size())
                return false;
            ranges[block] = makeRange(type);
            if (!ranges[block]->Read(stream))
                return false;
        }
        ranges_ = std::move(ranges);
        return reader.IsGood();
    }

    bool Write(qro_base::OutputStream& stream) const {
        const auto filled = ranges_.size() - std::count(ranges_.begin(), ranges_.end(), nullptr);
        bool written = stream.Write(static_cast<char>(Range::MULTI)) &&
                       stream.Write(static_cast<char>(ranges_.size())) &&
                       stream.Write(static_cast<char>(filled));
        for (size_t block = 0; block < ranges_.size() && written; ++block) {
            if (ranges_[block])
                written = stream.Write(static_cast<char>(block)) && ranges_[block]->Write(stream);
        }
        return written;
    }

private:
    std::vector<std::unique_ptr<Range>> ranges_;
};

}  // namespace qro_common
