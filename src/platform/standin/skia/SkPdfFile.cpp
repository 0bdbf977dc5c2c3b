/*
 * Writes a PDF file front to back while noting where each object begins. Numbers come from
 * reserve, write and writeStream may then fill them in any order, and finish puts the table of
 * offsets at the end.
 */
#include "platform/standin/skia/SkPdfFile.h"

#include <algorithm>
#include <cinttypes>
#include <cstdio>
#include <string>

#include "platform/standin/skia/SkStream.h"

SkPdfFile::SkPdfFile(SkWStream* stream) : stream_(stream) {
    // Bytes beyond ASCII tell programs that the file isn't text.
    put("%PDF-1.5\n%\xB5\xED\xAE\xFB\n");
}

int SkPdfFile::reserve(int count) {
    // Numbers start at 1, because object 0 heads the list of free ones; number n has its place at
    // n - 1.
    const auto first = static_cast<int>(places_.size()) + 1;
    places_.resize(places_.size() + static_cast<size_t>(count));
    return first;
}

void SkPdfFile::put(std::string_view bytes) {
    // After a failure nothing more goes out, but calls may go on and finish reports it.
    isGood_ = isGood_ && stream_->write(bytes.data(), bytes.size());
    size_ += bytes.size();
}

void SkPdfFile::begin(int number) {
    places_[static_cast<size_t>(number) - 1] = size_;
    put(std::to_string(number) + " 0 obj\n");
}

void SkPdfFile::write(int number, std::string_view object) {
    begin(number);
    put(object);
    put("\nendobj\n");
}

void SkPdfFile::writeStream(int number, std::string_view entries,
                            std::span<const std::string_view> parts) {
    // The dictionary comes before the bytes, so their length must be known first.
    size_t size = 0;
    for (const std::string_view part : parts) {
        size += part.size();
    }
    begin(number);
    put("<< ");
    put(entries);
    put(" /Length " + std::to_string(size) + " >>\nstream\n");
    std::ranges::for_each(parts, [this](std::string_view part) { put(part); });
    put("\nendstream\nendobj\n");
}

bool SkPdfFile::finish(int catalog) {
    const uint64_t table = size_;
    const std::string count = std::to_string(places_.size() + 1);
    std::string end = "xref\n0 " + count + "\n0000000000 65535 f \n";
    for (const uint64_t place : places_) {
        char entry[32];
        // Readers compute positions in the table, so each entry has to be exactly 20 bytes.
        std::snprintf(entry, sizeof entry, "%010" PRIu64 " 00000 n \n", place);
        end += entry;
    }
    end += "trailer\n<< /Size " + count + " /Root " + std::to_string(catalog) +
           " 0 R >>\nstartxref\n" + std::to_string(table) + "\n%%EOF\n";
    put(end);
    isGood_ = stream_->flush() && isGood_;
    return isGood_;
}
