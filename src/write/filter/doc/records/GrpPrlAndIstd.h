#pragma once

#include <cstdint>
#include <vector>

namespace qro_base {
class ByteWriter;
}

namespace qro_write_filter {

// The style and the properties of a paragraph.
struct GrpPrlAndIstd {
    uint16_t istd = 0;
    std::vector<uint8_t> grpprl;

    // Puts the properties into the Data stream and leaves one that tells where they are. For
    // paragraphs that have more of them than a page of properties holds.
    void MoveToDataStream(qro_base::ByteWriter& dataStream);

    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter
