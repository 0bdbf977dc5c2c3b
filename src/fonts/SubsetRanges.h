#pragma once

#include <array>
#include <memory>

#include "base/io/OutputStream.h"
#include "fonts/FontUSBType.h"
#include "fonts/files/CacheReader.h"

namespace qro_common {

// One range for each Unicode subset, null where it is empty.
template <typename Range>
class SubsetRanges {
public:
    // These throw std::out_of_range for a subset above 127.
    Range* Get(unsigned char subset) const { return ranges_.at(subset).get(); }

    // Takes ownership.
    void Set(unsigned char subset, Range* range) {
        auto& held = ranges_.at(subset);
        if (held.get() != range)
            held.reset(range);
    }

    // Null for a character that fonts are not described by.
    Range* Find(unsigned int codePoint) const {
        const unsigned char subset = FontUSBType::GetUSBType(codePoint);
        return FontUSBType::IsMeasured(subset) ? ranges_[subset].get() : nullptr;
    }

    // The range of the character's own block, made when it is missing. Null for a character that
    // fonts are not described by.
    template <typename Single, typename Multi>
    Single* Obtain(unsigned int codePoint) {
        FontUSBType::CodePointUSBInfo info;
        FontUSBType::GetCodePointUSBInfo(codePoint, info);
        if (!FontUSBType::IsMeasured(info.subset))
            return nullptr;
        auto& range = ranges_[info.subset];
        if (info.blockIndex < 0) {
            if (!range)
                range = std::make_unique<Single>(info.first, info.last);
            return dynamic_cast<Single*>(range.get());
        }
        if (!range)
            range = std::make_unique<Multi>(info.blockCount);
        auto* multi = dynamic_cast<Multi*>(range.get());
        if (!multi)
            return nullptr;
        auto& blocks = multi->GetBlocks();
        if (!blocks.Get(info.blockIndex))
            blocks.Set(info.blockIndex, new Single(info.first, info.last));
        return dynamic_cast<Single*>(blocks.Get(info.blockIndex));
    }

    void RemoveAll() {
        for (auto& range : ranges_)
            range.reset();
    }

    // makeRange gives an empty range for a stored type byte, null for a type that no range has.
    // False when no subset has a type, or, with nothing kept, when the data is damaged.
    template <typename MakeRange>
    bool Read(qro_base::InputStream& stream, MakeRange makeRange) {
        RemoveAll();
        CacheReader reader(stream);
        bool anyType = false;
        for (auto& range : ranges_) {
            const unsigned char type = reader.ReadUInt8();
            anyType |= type != Range::NONE;
            range = makeRange(type);
            if (!reader.IsGood() || (range && !range->Read(stream))) {
                RemoveAll();
                return false;
            }
        }
        return anyType;
    }

    bool Write(qro_base::OutputStream& stream) const {
        for (const auto& range : ranges_) {
            if (!(range ? range->Write(stream) : stream.Write(static_cast<char>(Range::NONE))))
                return false;
        }
        return true;
    }

private:
    std::array<std::unique_ptr<Range>, FontUSBType::SUBSET_COUNT> ranges_;
};

}  // namespace qro_common
