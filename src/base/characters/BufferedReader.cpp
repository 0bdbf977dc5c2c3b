#include "base/characters/BufferedReader.h"

#include "base/environment/Environment.h"

namespace qro_base {

BufferedReader::BufferedReader(InputStream* in, const std::string& encoding, unsigned long size)
    : BufferedInputStream(in, size),
      decoder_(encoding),
      // Half a character left from the block before makes more units than this one has bytes.
      unitCapacity_(2 * size + 16),
      units_(new char16_t[unitCapacity_]) {
    if (auto* manager = Environment::GetInstance()->GetCharsetConverterManager()) {
        converter_ = manager->Create(encoding);
    }
    ConvertBuffer();
}

BufferedReader& BufferedReader::operator=(const BufferedReader& other) {
    InputStream::operator=(other);
    return *this;
}

BufferedReader::~BufferedReader() = default;

bool BufferedReader::ConvertBuffer() {
    unit_ = unitEnd_ = units_.get();
    const unsigned long size = dataEnd_ - readPointer_;
    const bool flush = size < bufferSize_; // a short block is the last one
    const char* source = readPointer_;
    if (converter_) {
        converter_->ToUTF16(&source, dataEnd_, &unitEnd_, units_.get() + unitCapacity_, flush);
    } else {
        decoder_.Decode(source, dataEnd_, unitEnd_, flush);
    }
    consumed_ = source - readPointer_;
    readPointer_ += consumed_;
    return consumed_ > 0;
}

bool BufferedReader::Close() {
    return BufferedInputStream::Close();
}

unsigned long BufferedReader::Available() {
    const unsigned long handedOut = unit_ - units_.get();
    const unsigned long bytes = BufferedInputStream::Available() + consumed_;
    return bytes > handedOut ? bytes - handedOut : 0;
}

// A block may hold no more than a byte-order mark or the start of a character, so this goes on
// until a unit comes out or the stream ends.
int BufferedReader::ReadFromNextBlock() {
    while (FillBuffer()) {
        ConvertBuffer();
        if (unit_ < unitEnd_) {
            return *unit_++;
        }
    }
    return -1;
}

} // namespace qro_base
