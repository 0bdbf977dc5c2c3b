#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

class SkWStream;

/// Writes the objects of a PDF file, each as soon as it is known.
class SkPdfFile {
public:
    /// The stream must outlive the file.
    explicit SkPdfFile(SkWStream* stream);

    /// Gives out the numbers of new objects; returns the first one.
    int reserve(int count = 1);
    void write(int number, std::string_view object);
    /// The entries of the dictionary come without its brackets and the length.
    void writeStream(int number, std::string_view entries, std::string_view bytes) {
        writeStream(number, entries, std::span(&bytes, 1));
    }
    /// The same for bytes that lie apart.
    void writeStream(int number, std::string_view entries, std::span<const std::string_view> parts);
    /// Every object that was reserved must have been written.
    bool finish(int catalog);

    /// False once the stream has refused something.
    bool isGood() const { return isGood_; }

private:
    void put(std::string_view bytes);
    void begin(int number);

    SkWStream* stream_;
    uint64_t size_ = 0;
    /// Where the objects begin; 0 for one that isn't written yet.
    std::vector<uint64_t> places_;
    bool isGood_ = true;
};
