#include "platform/standin/skia/SkPdfFragment.h"

#include <cairo-pdf.h>

#include <algorithm>
#include <cctype>
#include <charconv>

#include "platform/standin/skia/SkOpList.h"
#include "platform/standin/skia/SkPdfFile.h"
#include "platform/standin/skia/SkPdfSink.h"

namespace {

cairo_status_t append(void* file, const unsigned char* data, unsigned length) {
    static_cast<std::string*>(file)->append(reinterpret_cast<const char*>(data), length);
    return CAIRO_STATUS_SUCCESS;
}

std::string draw(const SkOpList& drawing, const SkISize& size) {
    std::string file;
    cairo_surface_t* surface =
        cairo_pdf_surface_create_for_stream(append, &file, size.width, size.height);
    cairo_pdf_surface_restrict_to_version(surface, CAIRO_PDF_VERSION_1_4);
    {
        const SkRect paper{0, 0, static_cast<float>(size.width), static_cast<float>(size.height)};
        SkPdfSink sink(surface);
        drawing.replay(sink, SkMatrix(), SkClip(paper));
        sink.finishPage();
    }
    cairo_surface_finish(surface);
    const bool isDrawn = cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS;
    cairo_surface_destroy(surface);
    return isDrawn ? file : "";
}

size_t readNumber(std::string_view text) {
    size_t number = 0;
    const size_t start = std::min(text.find_first_not_of(" \n"), text.size());
    std::from_chars(text.data() + start, text.data() + text.size(), number);
    return number;
}

/// Where the objects begin, by their numbers from 1.
std::vector<size_t> readPlaces(std::string_view file) {
    constexpr std::string_view kStart = "startxref";
    constexpr size_t kEntrySize = 20;
    const size_t start = file.rfind(kStart);
    const size_t table =
        start == file.npos ? file.npos : readNumber(file.substr(start + kStart.size()));
    if (table >= file.size()) {
        return {};
    }
    // "xref", then the first number and the count.
    const size_t counts = file.find('\n', table) + 1;
    const size_t count = readNumber(file.substr(std::min(file.find(' ', counts), file.size())));
    const size_t entries = file.find('\n', counts) + 1;
    std::vector<size_t> places;
    for (size_t i = 1; i < count && entries + (i + 1) * kEntrySize <= file.size(); ++i) {
        places.push_back(readNumber(file.substr(entries + i * kEntrySize, 10)));
    }
    return places;
}

/// Replaces every number that refers to an object, as in "12 0 R", by what the function answers.
template <typename Function>
std::string moveReferences(std::string_view text, Function move) {
    std::string moved;
    size_t copied = 0;
    for (size_t at = text.find(" 0 R"); at != text.npos; at = text.find(" 0 R", at + 1)) {
        size_t start = at;
        while (start > copied && std::isdigit(static_cast<unsigned char>(text[start - 1]))) {
            --start;
        }
        moved += text.substr(copied, start - copied);
        moved += std::to_string(move(readNumber(text.substr(start, at - start))));
        copied = at;
    }
    moved += text.substr(copied);
    return moved;
}

/// The number behind a name such as "/Contents", of an object that is referred to.
size_t findReference(std::string_view entries, std::string_view name) {
    const size_t at = entries.find(name);
    return at == entries.npos ? 0 : readNumber(entries.substr(at + name.size()));
}

}  // namespace

SkPdfFragment::SkPdfFragment(const SkOpList& drawing, const SkISize& pageSize)
    : pageSize_(pageSize) {
    const std::string file = draw(drawing, pageSize);
    const std::vector<size_t> places = readPlaces(file);
    std::vector<size_t> ends = places;
    ends.push_back(std::min(file.rfind("xref\n", file.rfind("startxref")), file.size()));
    std::sort(ends.begin(), ends.end());
    objects_.reserve(places.size());
    for (const size_t place : places) {
        const size_t end = *std::upper_bound(ends.begin(), ends.end() - 1, place);
        objects_.push_back(readObject(std::string_view(file).substr(place, end - place)));
    }
}

SkPdfFragment::Object SkPdfFragment::readObject(std::string_view text) {
    constexpr std::string_view kBegin = " obj\n";
    constexpr std::string_view kStream = "stream\n";
    const size_t begin = std::min(text.find(kBegin) + kBegin.size(), text.size());
    const size_t end = std::max(text.rfind("endobj"), begin);
    const size_t stream = text.find(kStream, begin);
    if (stream >= end) {
        return {std::string(text.substr(begin, end - begin)), ""};
    }
    const size_t first = stream + kStream.size();
    const size_t last = std::max(text.rfind("\nendstream", end), first);
    return {std::string(text.substr(begin, stream - begin)),
            std::string(text.substr(first, last - first))};
}

int SkPdfFragment::write(SkPdfFile& file) const {
    const auto page = std::ranges::find_if(objects_, [](const Object& object) {
        return object.entries.find("/Type /Page ") != std::string::npos;
    });
    if (page == objects_.end()) {
        return 0;
    }
    // What the content doesn't lead to, such as the page itself, stays behind.
    std::vector<int> numbers(objects_.size() + 1);
    std::vector<size_t> waiting;
    const auto move = [&](size_t number) {
        if (number == 0 || number >= numbers.size()) {
            return 0;
        }
        if (numbers[number] == 0) {
            numbers[number] = file.reserve();
            waiting.push_back(number);
        }
        return numbers[number];
    };
    const size_t content = findReference(page->entries, "/Contents");
    const int form = move(content);
    const int resources = move(findReference(page->entries, "/Resources"));
    while (!waiting.empty()) {
        const size_t number = waiting.back();
        waiting.pop_back();
        const Object& object = objects_[number - 1];
        std::string entries = moveReferences(object.entries, move);
        if (number == content) {
            entries.insert(entries.find("<<") + 2, " /Type /XObject /Subtype /Form /BBox [ 0 0 " +
                                                       std::to_string(pageSize_.width) + ' ' +
                                                       std::to_string(pageSize_.height) +
                                                       " ] /Resources " +
                                                       std::to_string(resources) + " 0 R\n  ");
        }
        if (!object.stream.empty()) {
            entries += "stream\n" + object.stream + "\nendstream";
        }
        file.write(numbers[number], entries);
    }
    return form;
}
