#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

struct z_stream_s;

/// Writes what stands in PDF files: numbers, strings, and the operators of pages.
class SkPdfContent {
public:
    /// Rounded to so many decimal places; what is no number becomes 0.
    SkPdfContent& number(double value, int places = 3);
    /// Two bytes of a string between its brackets.
    SkPdfContent& glyph(uint32_t id);
    SkPdfContent& text(std::string_view text) {
        bytes_ += text;
        return *this;
    }
    SkPdfContent& line(std::string_view text) {
        bytes_ += text;
        bytes_ += '\n';
        return *this;
    }
    /// UTF-16 in hexadecimal digits.
    SkPdfContent& hexText(std::u32string_view text);
    SkPdfContent& hex(unsigned value, int digits);

    const std::string& bytes() const { return bytes_; }
    void clear() { bytes_.clear(); }

private:
    std::string bytes_;
};

/// Packs the bytes of a stream with the filter FlateDecode.
class SkPdfPacker {
public:
    SkPdfPacker();
    ~SkPdfPacker();
    SkPdfPacker(const SkPdfPacker&) = delete;
    SkPdfPacker& operator=(const SkPdfPacker&) = delete;

    void add(std::string_view bytes);
    /// The packed bytes. Nothing may be added afterwards.
    std::string finish();

private:
    void run(std::string_view bytes, int flush);

    std::unique_ptr<z_stream_s> stream_;
    std::string packed_;
};
