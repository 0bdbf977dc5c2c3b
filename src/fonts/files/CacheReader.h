#pragma once

namespace qro_base {
class InputStream;
}

namespace qro_common {

// Reads the little-endian numbers of the font cache and remembers when the data ends too early;
// everything read from then on is 0.
class CacheReader {
public:
    explicit CacheReader(qro_base::InputStream& stream) : stream_(stream) {}

    bool IsGood() const { return good_; }

    unsigned char ReadUInt8();
    unsigned short ReadUInt16();
    unsigned int ReadUInt32();

private:
    qro_base::InputStream& stream_;
    bool good_ = true;
};

}  // namespace qro_common
