#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

namespace qro_base {
class ByteReader;
class ByteWriter;
}  // namespace qro_base

namespace qro_write_filter {

// What belongs to the reference mark of a comment.
struct ATRDPre10 {
    static constexpr size_t SIZE = 30;
    static constexpr size_t MAX_INITIALS = 9;

    std::u16string initials;  // writing cuts them to 9 units
    uint16_t ibst = 0;        // the index of the author
    uint16_t bitsNotUsed = 0;
    uint16_t grfNotUsed = 0;
    // The ATNBE::lTag of the bookmark around the commented text, -1 when there is none.
    int32_t lTagBkmk = 0;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter
