#include "platform/icu/DetectTextEncoding.h"

#include <unicode/ucnv.h>
#include <unicode/ucsdet.h>
#include <algorithm>
#include <cstddef>
#include <fstream>
#include <iterator>
#include <memory>
#include <string_view>
#include <vector>

namespace qro_ni {

namespace {

constexpr size_t BLOCK_SIZE = 65536;

std::string ReadBlock(std::istream& in) {
    std::string block(BLOCK_SIZE, '\0');
    in.read(block.data(), static_cast<std::streamsize>(block.size()));
    block.resize(static_cast<size_t>(in.gcount()));
    return block;
}

// Whether all bytes of the file are characters of the encoding.
bool IsValid(const std::string& path, const char* encoding) {
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<UConverter, decltype(&ucnv_close)> converter(ucnv_open(encoding, &error),
                                                                       ucnv_close);
    ucnv_setToUCallBack(converter.get(), UCNV_TO_U_CALLBACK_STOP, nullptr, nullptr, nullptr,
                        &error);
    std::ifstream in(path, std::ios::binary);
    std::vector<UChar> units(BLOCK_SIZE);
    while (U_SUCCESS(error) && in) {
        const std::string block = ReadBlock(in);
        const char* source = block.data();
        const char* const end = source + block.size();
        do {
            error = U_ZERO_ERROR;
            UChar* target = units.data();
            ucnv_toUnicode(converter.get(), &target, target + units.size(), &source, end, nullptr,
                           !in, &error);
        } while (error == U_BUFFER_OVERFLOW_ERROR);
    }
    return U_SUCCESS(error);
}

// From the first byte on that is no ASCII: what stands before it tells nothing.
std::string ReadSample(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    while (in) {
        std::string block = ReadBlock(in);
        const auto first = std::ranges::find_if(block, [](char byte) { return byte & 0x80; });
        if (first == block.end())
            continue;
        constexpr ptrdiff_t CONTEXT = 100;
        block.erase(block.begin(), first - std::min(first - block.begin(), CONTEXT));
        return block + ReadBlock(in);
    }
    return {};
}

// How sure the detector has to be, of 100. It easily takes a few Western words for Czech or Turkish
// ones, whose encodings have other letters in some places.
int GetLeastConfidence(std::string_view encoding) {
    constexpr std::string_view NEIGHBOURS[] = {"ISO-8859-2", "ISO-8859-9", "windows-1250",
                                               "windows-1254"};
    return std::ranges::find(NEIGHBOURS, encoding) != std::end(NEIGHBOURS) ? 60 : 30;
}

}  // namespace

std::string DetectTextEncoding(const std::string& path) {
    char head[2] = {};
    std::ifstream(path, std::ios::binary).read(head, sizeof(head));
    const std::string_view mark(head, sizeof(head));
    if (mark == "\xFF\xFE")
        return "UTF-16LE";
    if (mark == "\xFE\xFF")
        return "UTF-16BE";
    if (IsValid(path, "UTF-8"))
        return "UTF-8";

    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<UCharsetDetector, decltype(&ucsdet_close)> detector(ucsdet_open(&error),
                                                                              ucsdet_close);
    const std::string sample = ReadSample(path);
    ucsdet_setText(detector.get(), sample.data(), static_cast<int32_t>(sample.size()), &error);
    int32_t count = 0;
    const UCharsetMatch** matches = ucsdet_detectAll(detector.get(), &count, &error);
    for (int32_t i = 0; U_SUCCESS(error) && i < count; ++i) {
        const char* name = ucsdet_getName(matches[i], &error);
        if (!name || ucsdet_getConfidence(matches[i], &error) < GetLeastConfidence(name))
            continue;
        // Which Windows-1252 contains.
        if (std::string_view(name) == "ISO-8859-1")
            break;
        if (IsValid(path, name))
            return name;
    }
    return "windows-1252";
}

}  // namespace qro_ni
