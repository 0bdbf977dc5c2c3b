#pragma once

#include "base/characters/UtfDecoder.h"
#include "base/io/BufferedInputStream.h"

#include <memory>
#include <string>

namespace qro_base {

class ICharsetConverter;

// Hands out the text of a byte stream, which it owns, as UTF-16 units. Without a converter for the
// encoding it decodes UTF-8 and UTF-16 by itself.
class BufferedReader : public BufferedInputStream {
public:
    BufferedReader(InputStream* in, const std::string& encoding, unsigned long size);
    BufferedReader& operator=(const BufferedReader& other);
    ~BufferedReader() override;

    // The next UTF-16 unit as 0 to 65535, or -1 at the end of the text.
    int Read() override { return ReadUnit(); }

    // The same without the virtual call, for readers that walk whole documents.
    int ReadUnit() { return unit_ < unitEnd_ ? *unit_++ : ReadFromNextBlock(); }

    // These pass by the decoder: they copy undecoded bytes.
    using BufferedInputStream::Read;

    // Decodes the bytes in the buffer; false when there were none.
    bool ConvertBuffer();

    bool Close() override;

    // Units still to come: exact for single-byte encodings, else an estimate.
    unsigned long Available() override;

private:
    int ReadFromNextBlock();

    std::unique_ptr<ICharsetConverter> converter_; // null: the decoder does the work
    UtfDecoder decoder_;
    unsigned long unitCapacity_;
    std::unique_ptr<char16_t[]> units_;
    char16_t* unit_ = nullptr;
    char16_t* unitEnd_ = nullptr;
    unsigned long consumed_ = 0; // bytes behind the units in the buffer
};

} // namespace qro_base
