/*
 * Looks up Windows language ids and tags in two constant tables with nearly the same entries: one
 * sorted by tag for the way from text to id, and one derived from it at compile time and sorted by
 * id for the way back. A third table supplies a country when the caller names just a language.
 * Lookups are binary searches, so an entry added out of order can make itself or its neighbours
 * impossible to find. Nothing changes at run time, and the pointers handed out lead to string
 * literals, so callers must not free them.
 */
#include "common/LangCode.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <string>
#include <string_view>

namespace qro_common {

namespace {

// One pairing of tag and id. Copying it copies the view and not the text, so the table sorted by
// id still points to the same literals.
struct Language {
    std::string_view tag;  // a literal, so that data() is terminated
    uint16_t lcid;
};

// The country is whatever follows the hyphen of a tag, and not always a plain country code: "es"
// has "ES_tradnl", which makes "es-ES_tradnl". It is a bare pointer because GetCountryName hands
// it out as it is, while the language is a view so that findIn compares it by content.
struct Country {
    std::string_view language;
    const char* country;
};

// The Windows language ids, mostly under their standard tags, sorted by tag.
constexpr Language LANGUAGES[] = {
    {"045F", 0x045F}, {"0466", 0x0466}, {"0467", 0x0467}, {"0469", 0x0469},
    {"0471", 0x0471}, {"0475", 0x0475}, {"0859", 0x0859}, {"CHR", 0x045C},
    {"FR-CI", 0x300C}, {"GD", 0x043C}, {"GN", 0x0474}, {"JI", 0x043D},
    {"KS", 0x0460}, {"LA", 0x0476}, {"MNI", 0x0458}, {"MY", 0x0455},
    {"OM", 0x0472}, {"SD", 0x0459}, {"SO", 0x0477}, {"TS", 0x0431},
    {"VEN", 0x0433}, {"af", 0x0036}, {"af-ZA", 0x0436}, {"am-ET", 0x045E},
    {"ar", 0x0001}, {"ar-AE", 0x3801}, {"ar-BH", 0x3C01}, {"ar-DZ", 0x1401},
    {"ar-EG", 0x0C01}, {"ar-IQ", 0x0801}, {"ar-JO", 0x2C01}, {"ar-KW", 0x3401},
    {"ar-LB", 0x3001}, {"ar-LY", 0x1001}, {"ar-MA", 0x1801}, {"ar-OM", 0x2001},
    {"ar-QA", 0x4001}, {"ar-SA", 0x0401}, {"ar-SY", 0x2801}, {"ar-TN", 0x1C01},
    {"ar-YE", 0x2401}, {"arn-CL", 0x047A}, {"as-IN", 0x044D}, {"az", 0x002C},
    {"az-Cyrl-AZ", 0x082C}, {"az-Latn-AZ", 0x042C}, {"ba-RU", 0x046D}, {"be", 0x0023},
    {"be-BY", 0x0423}, {"bg", 0x0002}, {"bg-BG", 0x0402}, {"bn-BD", 0x0845},
    {"bn-IN", 0x0445}, {"bo-CN", 0x0451}, {"br-FR", 0x047E}, {"bs-Cyrl-BA", 0x201A},
    {"bs-Latn-BA", 0x141A}, {"ca", 0x0003}, {"ca-ES", 0x0403}, {"co-FR", 0x0483},
    {"cs", 0x0005}, {"cs-CZ", 0x0405}, {"cy-GB", 0x0452}, {"da", 0x0006},
    {"da-DK", 0x0406}, {"de", 0x0007}, {"de-AT", 0x0C07}, {"de-CH", 0x0807},
    {"de-DE", 0x0407}, {"de-LI", 0x1407}, {"de-LU", 0x1007}, {"div", 0x0065},
    {"div-MV", 0x0465}, {"el", 0x0008}, {"el-GR", 0x0408}, {"en", 0x0009},
    {"en-029", 0x2409}, {"en-AU", 0x0C09}, {"en-BZ", 0x2809}, {"en-CA", 0x1009},
    {"en-GB", 0x0809}, {"en-IE", 0x1809}, {"en-IN", 0x4009}, {"en-JM", 0x2009},
    {"en-MY", 0x4409}, {"en-NZ", 0x1409}, {"en-PH", 0x3409}, {"en-SG", 0x4809},
    {"en-TT", 0x2C09}, {"en-US", 0x0409}, {"en-ZA", 0x1C09}, {"en-ZW", 0x3009},
    {"es", 0x000A}, {"es-AR", 0x2C0A}, {"es-BO", 0x400A}, {"es-CL", 0x340A},
    {"es-CO", 0x240A}, {"es-CR", 0x140A}, {"es-DO", 0x1C0A}, {"es-EC", 0x300A},
    {"es-ES", 0x0C0A}, {"es-ES_tradnl", 0x040A}, {"es-GT", 0x100A}, {"es-HN", 0x480A},
    {"es-MX", 0x080A}, {"es-NI", 0x4C0A}, {"es-PA", 0x180A}, {"es-PE", 0x280A},
    {"es-PR", 0x500A}, {"es-PY", 0x3C0A}, {"es-SV", 0x440A}, {"es-US", 0x540A},
    {"es-UY", 0x380A}, {"es-VE", 0x200A}, {"et", 0x0025}, {"et-EE", 0x0425},
    {"eu", 0x002D}, {"eu-ES", 0x042D}, {"fa", 0x0029}, {"fa-IR", 0x0429},
    {"fi", 0x000B}, {"fi-FI", 0x040B}, {"fil-PH", 0x0464}, {"fo", 0x0038},
    {"fo-FO", 0x0438}, {"fr", 0x000C}, {"fr-BE", 0x080C}, {"fr-CA", 0x0C0C},
    {"fr-CD", 0x240C}, {"fr-CH", 0x100C}, {"fr-CM", 0x2C0C}, {"fr-FR", 0x040C},
    {"fr-LU", 0x140C}, {"fr-MC", 0x180C}, {"fr-ML", 0x340C}, {"fr-RE", 0x200C},
    {"fr-SN", 0x280C}, {"fr-WINDIES", 0x1C0C}, {"fy-NL", 0x0462}, {"ga-IE", 0x083C},
    {"gl", 0x0056}, {"gl-ES", 0x0456}, {"gsw-FR", 0x0484}, {"gu-IN", 0x0447},
    {"ha-Latn-NG", 0x0468}, {"he", 0x000D}, {"he-IL", 0x040D}, {"hi", 0x0039},
    {"hi-IN", 0x0439}, {"hr", 0x001A}, {"hr-BA", 0x101A}, {"hr-HR", 0x041A},
    {"hu", 0x000E}, {"hu-HU", 0x040E}, {"hy", 0x002B}, {"hy-AM", 0x042B},
    {"id", 0x0021}, {"id-ID", 0x0421}, {"ig-NG", 0x0470}, {"ii-CN", 0x0478},
    {"is", 0x000F}, {"is-IS", 0x040F}, {"it", 0x0010}, {"it-CH", 0x0810},
    {"it-IT", 0x0410}, {"iu-Cans-CA", 0x045D}, {"iu-Latn-CA", 0x085D}, {"ja", 0x0011},
    {"ja-JP", 0x0411}, {"ka", 0x0037}, {"ka-GE", 0x0437}, {"kh-KH", 0x0453},
    {"kk", 0x003F}, {"kk-KZ", 0x043F}, {"kl-GL", 0x046F}, {"kn", 0x004B},
    {"kn-IN", 0x044B}, {"ko", 0x0012}, {"ko-KR", 0x0412}, {"kok", 0x0057},
    {"kok-IN", 0x0457}, {"ky", 0x0040}, {"ky-KG", 0x0440}, {"lb-LU", 0x046E},
    {"lo-LA", 0x0454}, {"lt", 0x0027}, {"lt-LT", 0x0427}, {"lv", 0x0026},
    {"lv-LV", 0x0426}, {"mi-NZ", 0x0481}, {"mk", 0x002F}, {"mk-MK", 0x042F},
    {"ml-IN", 0x044C}, {"mn", 0x0050}, {"mn-MN", 0x0450}, {"mn-Mong-CN", 0x0850},
    {"moh-CA", 0x047C}, {"mr", 0x004E}, {"mr-IN", 0x044E}, {"ms", 0x003E},
    {"ms-BN", 0x083E}, {"ms-MY", 0x043E}, {"mt-MT", 0x043A}, {"nb-NO", 0x0414},
    {"ne-NP", 0x0461}, {"nl", 0x0013}, {"nl-BE", 0x0813}, {"nl-NL", 0x0413},
    {"nn-NO", 0x0814}, {"no", 0x0014}, {"nso-ZA", 0x046C}, {"oc-FR", 0x0482},
    {"or-IN", 0x0448}, {"pa", 0x0046}, {"pa-IN", 0x0446}, {"pl", 0x0015},
    {"pl-PL", 0x0415}, {"prs-AF", 0x048C}, {"ps-AF", 0x0463}, {"pt", 0x0016},
    {"pt-BR", 0x0416}, {"pt-PT", 0x0816}, {"qut-GT", 0x0486}, {"quz-BO", 0x046B},
    {"quz-EC", 0x086B}, {"quz-PE", 0x0C6B}, {"rm-CH", 0x0417}, {"ro", 0x0018},
    {"ro-MO", 0x0818}, {"ro-RO", 0x0418}, {"ru", 0x0019}, {"ru-MO", 0x0819},
    {"ru-RU", 0x0419}, {"rw-RW", 0x0487}, {"sa", 0x004F}, {"sa-IN", 0x044F},
    {"sah-RU", 0x0485}, {"se-FI", 0x0C3B}, {"se-NO", 0x043B}, {"se-SE", 0x083B},
    {"si-LK", 0x045B}, {"sk", 0x001B}, {"sk-SK", 0x041B}, {"sl", 0x0024},
    {"sl-SI", 0x0424}, {"sma-NO", 0x183B}, {"sma-SE", 0x1C3B}, {"smj-NO", 0x103B},
    {"smj-SE", 0x143B}, {"smn-FI", 0x243B}, {"sms-FI", 0x203B}, {"sq", 0x001C},
    {"sq-AL", 0x041C}, {"sr", 0x7C1A}, {"sr-Cyrl-BA", 0x1C1A}, {"sr-Cyrl-SP", 0x0C1A},
    {"sr-Latn-BA", 0x181A}, {"sr-Latn-SP", 0x081A}, {"sv", 0x001D}, {"sv-FI", 0x081D},
    {"sv-SE", 0x041D}, {"sw", 0x0041}, {"sw-KE", 0x0441}, {"syr", 0x005A},
    {"syr-SY", 0x045A}, {"ta", 0x0049}, {"ta-IN", 0x0449}, {"te", 0x004A},
    {"te-IN", 0x044A}, {"tg-Cyrl-TJ", 0x0428}, {"th", 0x001E}, {"th-TH", 0x041E},
    {"ti-ER", 0x0873}, {"ti-ET", 0x0473}, {"tk-TM", 0x0442}, {"tn-ZA", 0x0432},
    {"tr", 0x001F}, {"tr-TR", 0x041F}, {"tt", 0x0044}, {"tt-RU", 0x0444},
    {"tzm-Latn-DZ", 0x085F}, {"ug-CN", 0x0480}, {"uk", 0x0022}, {"uk-UA", 0x0422},
    {"ur", 0x0020}, {"ur-PK", 0x0420}, {"uz", 0x0043}, {"uz-Cyrl-UZ", 0x0843},
    {"uz-Latn-UZ", 0x0443}, {"vi", 0x002A}, {"vi-VN", 0x042A}, {"wee-DE", 0x082E},
    {"wen-DE", 0x042E}, {"wo-SN", 0x0488}, {"xh-ZA", 0x0434}, {"yo-NG", 0x046A},
    {"zh-CN", 0x0804}, {"zh-HK", 0x0C04}, {"zh-Hans", 0x0004}, {"zh-Hant", 0x7C04},
    {"zh-MO", 0x1404}, {"zh-SG", 0x1004}, {"zh-TW", 0x0404}, {"zu-ZA", 0x0435},
};

// The default country of a language, sorted by language.
constexpr Country COUNTRIES[] = {
    {"af", "ZA"}, {"ar", "SA"}, {"bg", "BG"}, {"bn", "IN"}, {"bo", "CN"}, {"ca", "ES"},
    {"cy", "GB"}, {"da", "DK"}, {"de", "AT"}, {"el", "GR"}, {"en", "US"}, {"es", "ES_tradnl"},
    {"eu", "ES"}, {"fr", "FR"}, {"gu", "IN"}, {"he", "IL"}, {"hi", "IN"}, {"hr", "HR"},
    {"hu", "HU"}, {"hy", "AM"}, {"id", "ID"}, {"ii", "CN"}, {"is", "IS"}, {"it", "IT"},
    {"ja", "JP"}, {"kh", "KH"}, {"kk", "KZ"}, {"kn", "IN"}, {"ko", "KR"}, {"lo", "LA"},
    {"mr", "IN"}, {"ms", "MY"}, {"ne", "NP"}, {"or", "IN"}, {"pa", "IN"}, {"pl", "PL"},
    {"pt", "BR"}, {"ro", "RO"}, {"ru", "RU"}, {"si", "LK"}, {"sk", "SK"}, {"sl", "SI"},
    {"sq", "AL"}, {"sv", "SE"}, {"syr", "SY"}, {"tr", "TR"}, {"uk", "UA"}, {"ur", "PK"},
    {"vi", "VN"}, {"xh", "ZA"}, {"yo", "NG"}, {"zh", "CN"}, {"zu", "ZA"},
};

// Yiddish has an id by its old code, but the id leads to no tag.
constexpr std::string_view TAG_WITHOUT_WAY_BACK = "JI";

// Copies the tag table without the Yiddish entry and sorts the copy by id. LANGUAGES itself keeps
// its order, which the lookup by tag relies on.
constexpr auto makeLanguagesById() {
    // The length takes off one for the single entry that the filter drops, and both must change
    // together. With a slot left over, its id 0 and null tag would sort to the front, and
    // GetLang(0) would return null instead of an empty text.
    std::array<Language, std::size(LANGUAGES) - 1> languages{};
    std::copy_if(std::begin(LANGUAGES), std::end(LANGUAGES), languages.begin(),
                 [](const Language& language) { return language.tag != TAG_WITHOUT_WAY_BACK; });
    // The order by tag doesn't give ascending ids: "sr" comes before "sr-Cyrl-BA", but its id
    // 0x7C1A is above 0x1C1A.
    std::sort(languages.begin(), languages.end(),
              [](const Language& a, const Language& b) { return a.lcid < b.lcid; });
    return languages;
}

// Being constexpr, this needs no initialisation at start-up. If the filter let through more
// entries than fit, the write past the array would stop the build instead of damaging memory.
constexpr auto LANGUAGES_BY_ID = makeLanguagesById();

// The entry of a sorted table whose field equals the key, or null.
template <typename Table, typename Key, typename Entry>
const Entry* findIn(const Table& table, const Key& key, Key Entry::*field) {
    // Tags compare by character code, so digits come first, then capitals, then small letters:
    // "0466", "GN", "af". A hyphen is below every letter, which puts "ko-KR" before "kok". New
    // entries must follow this order.
    const auto found =
        std::lower_bound(std::begin(table), std::end(table), key,
                         [field](const Entry& entry, const Key& k) { return entry.*field < k; });
    // The search gives the first entry that isn't below the key, which is just a candidate:
    // "en-XX" lands on "en-ZA" and must be turned down. The end has to be ruled out before the
    // entry is read.
    return found != std::end(table) && (*found).*field == key ? &*found : nullptr;
}

}  // namespace

// The tag must not be null, since its length is measured here. It has to match an entry in full:
// "en-FR" gives 0 although "en" gives 0x0009.
uint16_t LangCode::GetLangCode(const char* tag) {
    const Language* language = findIn(LANGUAGES, std::string_view(tag), &Language::tag);
    return language ? language->lcid : 0;
}

uint16_t LangCode::GetLangCode(const char* language, const char* country) {
    // Comes first because both the country lookup and the joined text below need a real string.
    if (!language)
        return 0;
    // For "de" this picks "AT", so the tag becomes "de-AT" and the id 0x0C07. An empty country
    // doesn't ask for the default; it would give "de-", which no entry has.
    if (!country)
        country = GetCountryName(language);
    // Still null means that the language has no default country, as with "cs", so the bare
    // language is looked up and gives 0x0005.
    if (!country)
        return GetLangCode(language);
    // The joined string lasts until the call has returned, which is enough because the result is a
    // number.
    return GetLangCode((std::string(language) + "-" + country).c_str());
}

// Expects the bare language code, not null; a whole tag such as "en-US" matches nothing here and
// gives null.
const char* LangCode::GetCountryName(const char* language) {
    const Country* country = findIn(COUNTRIES, std::string_view(language), &Country::language);
    return country ? country->country : nullptr;
}

const char* LangCode::GetLang(uint16_t lcid) {
    // 0x043D is absent from this table, so the id that GetLangCode gives for "JI" comes back as an
    // empty text.
    const Language* language = findIn(LANGUAGES_BY_ID, lcid, &Language::lcid);
    return language ? language->tag.data() : "";
}

}  // namespace qro_common
