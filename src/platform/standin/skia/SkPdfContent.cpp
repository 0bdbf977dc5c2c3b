#include "platform/standin/skia/SkPdfContent.h"

#include <zlib.h>

#include <charconv>
#include <cmath>
#include <new>
#include <utility>

SkPdfContent& SkPdfContent::number(double value, int places) {
    constexpr double kScales[] = {1, 10, 100, 1e3, 1e4, 1e5, 1e6};
    constexpr double kLargest = 1e9;
    const double scale = kScales[places];
    const double limited = std::isnan(value) ? 0 : std::fmin(std::fmax(value, -kLargest), kLargest);
    long long units = std::llround(limited * scale);
    if (units < 0) {
        bytes_ += '-';
        units = -units;
    }
    const auto whole = static_cast<long long>(scale);
    char digits[24];
    const auto end = std::to_chars(digits, std::end(digits), units / whole).ptr;
    bytes_.append(digits, static_cast<size_t>(end - digits));
    if (long long rest = units % whole; rest != 0) {
        bytes_ += '.';
        for (long long place = whole / 10; rest != 0; place /= 10) {
            bytes_ += static_cast<char>('0' + rest / place);
            rest %= place;
        }
    }
    bytes_ += ' ';
    return *this;
}

SkPdfContent& SkPdfContent::glyph(uint32_t id) {
    char escaped[4];
    char* end = escaped;
    for (const auto byte : {static_cast<char>(id >> 8), static_cast<char>(id)}) {
        if (byte == '(' || byte == ')' || byte == '\\' || byte == '\r') {
            *end++ = '\\';
        }
        *end++ = byte == '\r' ? 'r' : byte;
    }
    bytes_.append(escaped, static_cast<size_t>(end - escaped));
    return *this;
}

SkPdfContent& SkPdfContent::hex(unsigned value, int digits) {
    for (int shift = 4 * (digits - 1); shift >= 0; shift -= 4) {
        bytes_ += "0123456789ABCDEF"[value >> shift & 15];
    }
    return *this;
}

SkPdfContent& SkPdfContent::hexText(std::u32string_view text) {
    for (const char32_t c : text) {
        const bool isCharacter = c <= 0x10FFFF && (c < 0xD800 || c >= 0xE000);
        if (isCharacter && c >= 0x10000) {
            hex(0xD800 + ((c - 0x10000) >> 10), 4);
            hex(0xDC00 + ((c - 0x10000) & 0x3FF), 4);
        } else {
            hex(isCharacter ? c : 0xFFFD, 4);
        }
    }
    return *this;
}

SkPdfPacker::SkPdfPacker() : stream_(std::make_unique<z_stream>()) {
    if (deflateInit(stream_.get(), Z_DEFAULT_COMPRESSION) != Z_OK) {
        throw std::bad_alloc();
    }
}

SkPdfPacker::~SkPdfPacker() {
    deflateEnd(stream_.get());
}

void SkPdfPacker::add(std::string_view bytes) {
    run(bytes, Z_NO_FLUSH);
}

std::string SkPdfPacker::finish() {
    run({}, Z_FINISH);
    return std::move(packed_);
}

void SkPdfPacker::run(std::string_view bytes, int flush) {
    char buffer[16384];
    stream_->next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream_->avail_in = static_cast<uInt>(bytes.size());
    do {
        stream_->next_out = reinterpret_cast<Bytef*>(buffer);
        stream_->avail_out = sizeof buffer;
        deflate(stream_.get(), flush);
        packed_.append(buffer, sizeof buffer - stream_->avail_out);
    } while (stream_->avail_out == 0);
}
