#pragma once

#include <string>

namespace qro_base {

// A language and a country, such as "en" and "US". Case is kept and counts.
class Locale {
public:
    static const Locale ENGLISH;
    static const Locale KOREAN;
    static const Locale KOREA;
    static const Locale JAPAN;
    static const Locale DEFAULT;

    // An empty country becomes the default country of the language, if it has one.
    Locale(std::string language, std::string country);
    // Here only a null country does; an empty one stays empty. The language must not be null.
    Locale(const char* language, const char* country);

    // Parses a tag such as "ko_KR" or "ko-KR". The caller deletes the result.
    static Locale* Create(const char* tag);

    const std::string& GetLanguage() const { return language_; }
    const std::string& GetCountry() const { return country_; }

    bool operator==(const Locale& other) const = default;
    // Compares the language only.
    bool operator==(const char* language) const { return language_ == language; }

    bool IsLanguageForRTL() const;

private:
    std::string language_;
    std::string country_;
};

}  // namespace qro_base
