/*
 * Builds locales from codes or from a tag and fills in the language's default country where none
 * is given. Create splits the tag and goes through the string constructor, so a tag without a
 * country gets the default, too.
 */
#include "base/environment/Locale.h"

#include "base/characters/Tokenize.h"
#include "common/LangCode.h"

#include <algorithm>
#include <iterator>

namespace qro_base {

namespace {

std::string defaultCountryOf(const std::string& language) {
    // The lookup gives null for a language without a default country.
    const char* country = qro_common::LangCode::GetCountryName(language.c_str());
    return country ? country : "";
}

}  // namespace

const Locale Locale::ENGLISH("en", "US");
const Locale Locale::KOREAN("ko", "KR");
const Locale Locale::KOREA("ko", "KR");
const Locale Locale::JAPAN("ja", "JP");
// Copies ENGLISH, which must therefore be defined above it.
const Locale Locale::DEFAULT = Locale::ENGLISH;

// Codes end at the first NUL byte.
Locale::Locale(std::string language, std::string country)
    : language_(language.c_str()),
      country_(country.empty() ? defaultCountryOf(language_) : country.c_str()) {}

Locale::Locale(const char* language, const char* country)
    : language_(language), country_(country ? country : defaultCountryOf(language_)) {}

Locale* Locale::Create(const char* tag) {
    std::vector<std::string> tokens;
    tokenize<char>(tag, "_-", tokens);
    // tokenize gives at least one piece, even for an empty tag, so tokens[0] exists. "ko_KR" gives
    // "ko" and "KR".
    return new Locale(tokens[0], tokens.size() > 1 ? tokens[1] : std::string());
}

bool Locale::IsLanguageForRTL() const {
    static constexpr const char* LANGUAGES[] = {"ar", "AR", "he", "HE", "ur", "UR", "fa", "FA"};
    return std::find(std::begin(LANGUAGES), std::end(LANGUAGES), language_) != std::end(LANGUAGES);
}

}  // namespace qro_base
