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

#include "base/characters/Utf8Check.h"
#include "base/environment/Environment.h"

namespace qro_ni {

namespace {

constexpr size_t BLOCK_SIZE = 65536;

std::string ReadBlock(std::istream& in) {
    std::string block(BLOCK_SIZE, '\0');
    in.read(block.data(), static_cast<std::streamsize>(block.size()));
    block.resize(static_cast<size_t>(in.gcount()));
    return block;
}

bool IsUtf8(const std::string& path) {
    qro_base::Utf8Check check;
    std::ifstream in(path, std::ios::binary);
    while (in) {
        const std::string block = ReadBlock(in);
        check.Read(block, !in);
    }
    return check.IsUtf8();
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

// What the detector calls ISO encodings is nearly always that of Windows, which has more
// characters.
struct WindowsEncoding {
    std::string_view detected;
    const char* windows;
    // The bytes of letters that stand elsewhere in the encoding of Windows.
    std::string_view movedLetters;
};

constexpr WindowsEncoding WINDOWS_ENCODINGS[] = {
    {"ISO-8859-1", "windows-1252", {}},
    {"ISO-8859-2", "windows-1250", "\xA6\xA9\xAB\xAC\xAE\xB1\xB6\xBB\xBC\xBE"},
    {"ISO-8859-7", "windows-1253", "\xB6"},
    {"ISO-8859-8", "windows-1255", {}},
    {"ISO-8859-8-I", "windows-1255", {}},
    {"ISO-8859-9", "windows-1254", {}},
    {"EUC-KR", "ms949", {}},
};

constexpr std::string_view WESTERN = "windows-1252";
constexpr std::string_view THAI = "windows-874";
constexpr std::string_view EAST_ASIAN[] = {"Shift_JIS", "GB18030", "Big5", "ms949", "EUC-JP"};

// The encoding that old programs use in a language. All others are written in the Western one.
struct LanguageEncoding {
    std::string_view encoding;
    std::string_view languages;
};

constexpr LanguageEncoding LANGUAGE_ENCODINGS[] = {
    {THAI, "th"},
    {"Shift_JIS", "ja"},
    {"GB18030", "zh"},
    {"ms949", "ko"},
    {"windows-1250", "bs cs hr hu pl ro sk sl sq"},
    {"windows-1251", "be bg kk ky mk mn ru sr tg tt uk"},
    {"windows-1253", "el"},
    {"windows-1254", "az tr"},
    {"windows-1255", "he iw"},
    {"windows-1256", "ar fa ur"},
    {"windows-1257", "et lt lv"},
    {"windows-1258", "vi"},
};

template <size_t N>
constexpr bool Contains(const std::string_view (&names)[N], std::string_view name) {
    return std::ranges::find(names, name) != std::end(names);
}

std::string_view GetEncodingOfPhone() {
    const qro_base::Locale& locale = qro_base::Environment::GetInstance()->GetSystemLocale();
    const std::string& language = locale.GetLanguage();
    constexpr std::string_view TRADITIONAL[] = {"TW", "HK", "MO", "Hant"};
    if (language == "zh" && Contains(TRADITIONAL, locale.GetCountry()))
        return "Big5";
    for (const LanguageEncoding& entry : LANGUAGE_ENCODINGS) {
        if (language.size() == 2 && entry.languages.find(language) != std::string_view::npos)
            return entry.encoding;
    }
    return WESTERN;
}

// The detector doesn't know Thai. Its vowels and tones above and below the line always stand on a
// consonant, and its digits don't follow letters, as some of the Hebrew letters in their place do.
// Only East Asian text can look like that as well.
bool LooksThai(std::string_view sample) {
    constexpr int FEWEST_MARKS = 4;
    constexpr int MARKS_FOR_A_STRAY = 10;
    const auto isBetween = [](char c, int first, int last) {
        const int byte = static_cast<unsigned char>(c);
        return byte >= first && byte <= last;
    };
    const auto isMark = [&](char c) {
        return isBetween(c, 0xD1, 0xD1) || isBetween(c, 0xD4, 0xDA) || isBetween(c, 0xE7, 0xEE);
    };
    int marks = 0;
    int strays = 0;
    char previous = 0;
    for (const char c : sample) {
        if (isMark(c)) {
            ++marks;
            strays += !isMark(previous) && !isBetween(previous, 0xA1, 0xCE);
        } else if (isBetween(c, 0xEF, 0xFE)) {
            strays += isBetween(previous, 0xA1, 0xEE);
        }
        previous = c;
    }
    return marks >= FEWEST_MARKS && strays * MARKS_FOR_A_STRAY <= marks;
}

struct Guess {
    std::string encoding;
    std::string_view family;  // the encoding of Windows for the same languages
    int confidence;           // of 100
};

Guess MakeGuess(std::string_view name, int confidence, std::string_view sample) {
    for (const WindowsEncoding& entry : WINDOWS_ENCODINGS) {
        if (entry.detected != name)
            continue;
        const bool isMoved = sample.find_first_of(entry.movedLetters) != std::string_view::npos;
        return {isMoved ? std::string(name) : entry.windows, entry.windows, confidence};
    }
    return {std::string(name), name, confidence};
}

// The best one first.
std::vector<Guess> FindGuesses(const std::string& sample) {
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<UCharsetDetector, decltype(&ucsdet_close)> detector(ucsdet_open(&error),
                                                                              ucsdet_close);
    // The tags of web pages, which look English, don't count. It leaves other text as it is.
    ucsdet_enableInputFilter(detector.get(), true);
    ucsdet_setText(detector.get(), sample.data(), static_cast<int32_t>(sample.size()), &error);
    int32_t count = 0;
    const UCharsetMatch** matches = ucsdet_detectAll(detector.get(), &count, &error);
    std::vector<Guess> guesses;
    for (int32_t i = 0; U_SUCCESS(error) && i < count; ++i) {
        if (const char* name = ucsdet_getName(matches[i], &error))
            guesses.push_back(MakeGuess(name, ucsdet_getConfidence(matches[i], &error), sample));
    }
    return guesses;
}

int GetConfidence(const std::vector<Guess>& all, std::string_view family) {
    const auto found = std::ranges::find(all, family, &Guess::family);
    return found != all.end() ? found->confidence : 0;
}

// Whether the detector is sure enough. The figures come from thousands of short texts in 37
// languages.
bool IsCredible(const Guess& guess, const std::vector<Guess>& all, std::string_view ofPhone) {
    constexpr std::string_view LATIN[] = {"windows-1250", "windows-1254", "windows-1257",
                                          "windows-1258"};
    constexpr std::string_view OTHER_ALPHABETS[] = {"windows-1251", "windows-1253", "windows-1255",
                                                    "windows-1256", "KOI8-R"};
    if (guess.family == ofPhone)
        return true;
    // Letters of these languages are easily taken for Western ones.
    if (guess.family == WESTERN)
        return guess.confidence >= (Contains(LATIN, ofPhone) ? 50 : 17);
    // A short Greek letter can look a little more like Russian than like Greek.
    if (Contains(OTHER_ALPHABETS, guess.family))
        return guess.confidence >= 15 && (!Contains(OTHER_ALPHABETS, ofPhone) ||
                                          2 * guess.confidence >= 3 * GetConfidence(all, ofPhone));
    // Thai looks like Chinese, up to a point.
    if (Contains(EAST_ASIAN, guess.family))
        return guess.confidence >= 70;
    if (!Contains(LATIN, guess.family))
        return guess.confidence >= 30;
    // A few Western words look like Czech or Turkish ones, so these have to be clearly ahead.
    return guess.confidence >= 60 || (&guess == &all.front() && guess.confidence >= 40 &&
                                      5 * guess.confidence >= 8 * GetConfidence(all, WESTERN));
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
    if (IsUtf8(path))
        return "UTF-8";

    const std::string_view ofPhone = GetEncodingOfPhone();
    const std::string sample = ReadSample(path);
    const std::vector<Guess> guesses = FindGuesses(sample);
    const bool isThai =
        !Contains(EAST_ASIAN, ofPhone) && LooksThai(sample) && IsValid(path, THAI.data());
    for (const Guess& guess : guesses) {
        if (isThai && !Contains(EAST_ASIAN, guess.family))
            continue;
        if (IsCredible(guess, guesses, ofPhone) && IsValid(path, guess.encoding.c_str()))
            return guess.encoding;
    }
    if (isThai)
        return std::string(THAI);
    return std::string(IsValid(path, std::string(ofPhone).c_str()) ? ofPhone : WESTERN);
}

}  // namespace qro_ni
