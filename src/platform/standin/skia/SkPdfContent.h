#pragma once

#include <cstdint>
#include <string>
#include <string_view>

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
