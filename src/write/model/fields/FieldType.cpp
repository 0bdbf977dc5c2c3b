#include "write/model/fields/FieldType.h"

#include <algorithm>

#include "base/characters/CharacterType.h"

namespace qro_write {

namespace {

struct Keyword {
    int type;
    std::u16string_view name;
};

constexpr Keyword KEYWORDS[] = {
    {3, u"advance"},
    {4, u"addressblock"},
    {5, u"ask"},
    {6, u"author"},
    {7, u"autonum"},
    {8, u"autonumlgl"},
    {9, u"autonumout"},
    {10, u"autotext"},
    {11, u"autotextlist"},
    {12, u"barcode"},
    {14, u"bibliography"},
    {15, u"comments"},
    {16, u"compare"},
    {17, u"createdate"},
    {18, u"citation"},
    {20, u"database"},
    {21, u"date"},
    {25, u"docproperty"},
    {26, u"docvariable"},
    {27, u"edittime"},
    {28, u"embed"},
    {30, u"eq"},
    {31, u"filename"},
    {32, u"filesize"},
    {33, u"fillin"},
    {34, u"greetingline"},
    {35, u"formcheckbox"},
    {36, u"formdropdown"},
    {37, u"formtext"},
    {40, u"gotobutton"},
    {41, u"hyperlink"},
    {42, u"if"},
    {45, u"includepicture"},
    {46, u"includetext"},
    {47, u"index"},
    {48, u"info"},
    {49, u"keywords"},
    {50, u"lastsavedby"},
    {51, u"link"},
    {52, u"listnum"},
    {53, u"macrobutton"},
    {54, u"mergefield"},
    {55, u"mergerec"},
    {56, u"mergeseq"},
    {57, u"next"},
    {58, u"nextif"},
    {59, u"noteref"},
    {60, u"numchars"},
    {61, u"numpages"},
    {62, u"numwords"},
    {64, u"page"},
    {65, u"pageref"},
    {66, u"print"},
    {67, u"printdate"},
    {69, u"quote"},
    {70, u"rd"},
    {71, u"ref"},
    {72, u"revnum"},
    {73, u"savedate"},
    {74, u"section"},
    {75, u"sectionpages"},
    {76, u"seq"},
    {77, u"set"},
    {78, u"skipif"},
    {79, u"styleref"},
    {80, u"subject"},
    {82, u"symbol"},
    {83, u"ta"},
    {84, u"tc"},
    {85, u"template"},
    {86, u"time"},
    {87, u"title"},
    {88, u"toa"},
    {89, u"toc"},
    {90, u"useraddress"},
    {91, u"userinitials"},
    {92, u"username"},
    {93, u"xe"},
    {94, u"="},
    {95, u"shape"},
};

}  // namespace

int convertToFieldType(std::u16string_view keyword) {
    std::u16string lower(keyword);
    for (char16_t& c : lower)
        c = qro_base::CharacterType::ToLowerCase(c);
    const auto* found = std::find_if(std::begin(KEYWORDS), std::end(KEYWORDS),
                                     [&](const Keyword& entry) { return entry.name == lower; });
    return found != std::end(KEYWORDS) ? found->type : FieldType::NONE;
}

std::u16string convertToFieldKeyword(int type) {
    const auto* found = std::find_if(std::begin(KEYWORDS), std::end(KEYWORDS),
                                     [&](const Keyword& entry) { return entry.type == type; });
    std::u16string keyword(found != std::end(KEYWORDS) ? found->name : std::u16string_view());
    for (char16_t& c : keyword)
        c = qro_base::CharacterType::ToUpperCase(c);
    return keyword;
}

bool isDateField(int type) {
    switch (type) {
        case FieldType::CREATEDATE:
        case FieldType::DATE:
        case FieldType::PRINTDATE:
        case FieldType::SAVEDATE:
        case FieldType::TIME:
            return true;
        default:
            return false;
    }
}

}  // namespace qro_write
