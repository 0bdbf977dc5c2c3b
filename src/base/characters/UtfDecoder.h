#pragma once

#include <string_view>

namespace qro_base {

// Turns UTF-8 or UTF-16 bytes into UTF-16 units piece by piece, without any platform service.
// What can't be decoded becomes U+FFFD.
class UtfDecoder {
public:
    // "utf-16", "utf-16le" and "utf-16be" in any spelling; every other name means UTF-8.
    explicit UtfDecoder(std::string_view encoding);

    // Decodes from source to target, moving both past what was consumed and produced. It needs room
    // for one unit per byte and two more. Half a character waits for the next call unless flush is
    // set.
    void Decode(const char*& source, const char* sourceEnd, char16_t*& target, bool flush);

    // How many pieces so far couldn't be decoded.
    unsigned long GetFaultCount() const { return faultCount_; }

private:
    enum class Form { Utf8, Utf16Marked, Utf16LittleEndian, Utf16BigEndian };

    void DecodeUtf8(unsigned char byte, char16_t*& target);
    void DecodeUtf16(unsigned char byte, char16_t*& target);
    void Replace(char16_t*& target);

    Form form_;
    unsigned int pending_ = 0; // the bits or the byte gathered so far
    int missing_ = 0;          // bytes that the current character still needs
    unsigned long faultCount_ = 0;
    unsigned char lowest_ = 0x80;
    unsigned char highest_ = 0xBF; // range of the next trail byte
};

} // namespace qro_base
