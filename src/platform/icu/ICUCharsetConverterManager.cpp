/*
 * Finds the encoding for a Windows code page or font charset, and makes converters by name. The
 * two tables only yield names, which a caller can then pass to Get or Create. Get keeps one shared
 * converter for each name, while Create makes a new one that belongs to the caller, as a stream
 * needs. Both try the name as given and then with a prefix.
 */
#include "platform/icu/ICUCharsetConverterManager.h"

#include "platform/icu/ICUCharsetConverter.h"

namespace qro_ni {

namespace {

struct Encoding {
    int number;
    const char* name;
};

// The names must be ones that ICU knows, with or without the "x-" that Create tries. Several
// numbers may share a name, such as 932 and 10001.
constexpr Encoding CODE_PAGES[] = {
    {37, "cp037"},
    {437, "ibm-437"},
    {850, "ibm-850"},
    // ICU's "Cp874" lacks the quotation marks of Windows.
    {874, "windows-874"},
    {932, "SJIS"},
    {936, "GBK"},
    {949, "ms949"},
    {950, "Big5"},
    {1200, "UTF-16"},
    {1201, "UTF-16BE"},
    {1250, "windows-1250"},
    {1251, "windows-1251"},
    {1252, "windows-1252"},
    {1253, "windows-1253"},
    {1254, "windows-1254"},
    {1255, "windows-1255"},
    {1256, "windows-1256"},
    {1257, "windows-1257"},
    {1258, "windows-1258"},
    {1361, "johab"},
    {10000, "MacRoman"},
    {10001, "SJIS"},
    {10002, "Big5"},
    {10003, "EUC-KR"},
    {10004, "MacArabic"},
    {10005, "MacHebrew"},
    {10006, "MacGreek"},
    {10007, "MacCyrillic"},
    {10008, "EUC_CN"},
    {10010, "MacRomania"},
    {10017, "MacUkraine"},
    {10021, "MacThai"},
    {10029, "MacCentralEurope"},
    {10079, "MacIceland"},
    {10081, "MacTurkish"},
    {10082, "MacCroatian"},
    {20127, "US-ASCII"},
    {20866, "KOI8-R"},
    {28591, "ISO-8859-1"},
    {28592, "ISO-8859-2"},
    {28593, "ISO-8859-3"},
    {28594, "ISO-8859-4"},
    {28595, "ISO-8859-5"},
    {28596, "ISO-8859-6"},
    {28597, "ISO-8859-7"},
    {28598, "ISO-8859-8"},
    {28599, "ISO-8859-9"},
    {50220, "ISO-2022-JP"},
    {50221, "ISO-2022-JP"},
    {50222, "ISO-2022-JP"},
    {50225, "ISO-2022-KR"},
    {51932, "EUC-JP"},
    {51949, "EUC-KR"},
    {52936, "GB2312"},
    {54936, "GB18030"},
    {65000, "US-ASCII"},
    {65001, "UTF-8"},
};

// Here the numbers are charsets of fonts, not code pages, so the same number must not be looked up
// in the other table.
constexpr Encoding FONT_CHARSETS[] = {
    {0, "Cp1252"},
    {2, "ISO-8859-1"},
    // These are the same alphabets on a Macintosh.
    {77, "MacRoman"},
    {78, "SJIS"},
    {79, "EUC-KR"},
    {80, "EUC_CN"},
    {81, "Big5"},
    {83, "MacHebrew"},
    {84, "MacArabic"},
    {85, "MacGreek"},
    {86, "MacTurkish"},
    {87, "MacThai"},
    {88, "MacCentralEurope"},
    {89, "MacCyrillic"},
    {78, "SJIS"},
    {79, "EUC-KR"},
    {80, "EUC_CN"},
    {81, "Big5"},
    {83, "MacHebrew"},
    {84, "MacArabic"},
    {85, "MacGreek"},
    {86, "MacTurkish"},
    {87, "MacThai"},
    {88, "MacCentralEurope"},
    {89, "MacCyrillic"},
    {128, "Cp932"},
    // Not "euc-kr", which has only part of the letters.
    {129, "ms949"},
    {130, "Johab"},
    {134, "Cp936"},
    {136, "Big5"},
    {161, "Cp1253"},
    {162, "Cp1254"},
    {163, "Cp1258"},
    {177, "Cp1255"},
    {178, "Cp1256"},
    {186, "Cp1257"},
    {204, "Cp1251"},
    {222, "windows-874"},
    {238, "Cp1250"},
    {254, "ibm-437"},
    {255, "ibm-437"},
};

// The first entry with the number wins. The size comes from the array itself, so entries can be
// added without changing a count. The names are literals and stay valid throughout.
template <size_t N>
const char* nameOf(const Encoding (&encodings)[N], int number, const char* otherwise) {
    for (const Encoding& encoding : encodings) {
        if (encoding.number == number)
            return encoding.name;
    }
    return otherwise;
}

}  // namespace

// The converter belongs to the map and must not be deleted by the caller. Names are compared
// exactly, so two aliases of one encoding get a converter each.
qro_base::ICharsetConverter* ICUCharsetConverterManager::Get(const std::string& name) {
    // Held while the converter is made too, so that two threads asking for a new name get the same
    // one.
    const std::lock_guard lock(mutex_);
    if (const auto found = converters_.find(name); found != converters_.end())
        return found->second.get();
    auto converter = Create(name);
    // Failures are not stored, and an unknown name is tried again at the next call.
    if (!converter)
        return nullptr;
    return converters_.emplace(name, std::move(converter)).first->second.get();
}

// Charset 204 gives "Cp1251"; 1 is not in the table and gives the Western default.
const char* ICUCharsetConverterManager::GetEncodingFromWindowsCharset(int charset) {
    return nameOf(FONT_CHARSETS, charset, "CP1252");
}

const char* ICUCharsetConverterManager::GetEncodingFromWindowsCodePage(int codePage) {
    return nameOf(CODE_PAGES, codePage, "Cp1252");
}

// Null when ICU knows neither form. For "MacGreek" the second try is "x-MacGreek".
std::unique_ptr<qro_base::ICharsetConverter> ICUCharsetConverterManager::Create(
    const std::string& name) {
    // ICU knows some Macintosh encodings only with the prefix.
    for (const std::string& candidate : {name, "x-" + name}) {
        auto converter = std::make_unique<ICUCharsetConverter>(candidate.c_str());
        // The constructor reports a failure only in this way.
        if (converter->IsValid())
            return converter;
    }
    return nullptr;
}

}  // namespace qro_ni
