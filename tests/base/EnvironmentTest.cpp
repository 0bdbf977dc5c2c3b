/*
 * Checks how locales are made from tags and compared, how text is split into tokens, and which
 * state an Environment keeps. An Environment starts with defaults, takes over the strings that it
 * is given by pointer, and derives the identifier and the direction of the keyboard layout from
 * the input language. The tests change objects of their own, so the shared instance stays as it
 * is.
 */
#include "base/environment/Environment.h"
#include "base/characters/Tokenize.h"

#include <gtest/gtest.h>

namespace {

using qro_base::Environment;
using qro_base::Locale;

std::string describe(const Locale& locale) {
    return locale.GetLanguage() + "/" + locale.GetCountry();
}

TEST(LocaleTest, parsesTags) {
    // The expected text is language/country. A missing country is looked up by the language, which
    // gives US for en and nothing for xx. A leading separator is dropped, so the US of "_US"
    // becomes the language; a third part is ignored, and capitals stay as they are.
    const std::pair<const char*, const char*> cases[] = {
        {"ko_KR", "ko/KR"}, {"ko-KR", "ko/KR"}, {"en", "en/US"},   {"", "/"},
        {"en_", "en/US"},   {"_US", "US/"},     {"EN_us", "EN/us"}, {"en_US_POSIX", "en/US"},
        {"xx", "xx/"},
    };
    for (const auto& [tag, expected] : cases) {
        const std::unique_ptr<Locale> locale(Locale::Create(tag));
        EXPECT_EQ(describe(*locale), expected) << tag;
    }
}

TEST(LocaleTest, looksUpADefaultCountryOnlyWhenAsked) {
    // An empty C string means no country, and a null pointer asks for the default one. With
    // std::string there is no null, so there the empty string asks.
    EXPECT_EQ(describe(Locale("en", "")), "en/");
    EXPECT_EQ(describe(Locale("en", nullptr)), "en/US");
    EXPECT_EQ(describe(Locale(std::string("en"), std::string())), "en/US");
    // Both strings have four characters but end at their zero: "en" and "GB" are left.
    EXPECT_EQ(describe(Locale(std::string("en\0x", 4), std::string("GB\0x", 4))), "en/GB");
}

TEST(LocaleTest, comparesAndKnowsItsDirection) {
    EXPECT_EQ(Locale::KOREAN, Locale::KOREA);
    EXPECT_EQ(Locale::DEFAULT, Locale::ENGLISH);
    // Languages are compared with their capitals, so KO isn't ko.
    EXPECT_NE(Locale("KO", "KR"), Locale::KOREAN);
    EXPECT_TRUE(Locale::ENGLISH == "en");
    EXPECT_TRUE(Locale::ENGLISH != "en_US");
    // Codes of two letters match in small letters or in capitals, but not mixed as in "Ar".
    for (const char* language : {"ar", "HE", "ur", "FA"})
        EXPECT_TRUE(Locale(language, "").IsLanguageForRTL()) << language;
    for (const char* language : {"Ar", "ara", "", "yi"})
        EXPECT_FALSE(Locale(language, "").IsLanguageForRTL()) << language;
}

TEST(TokenizeTest, dropsLeadingAndRepeatedDelimitersOnly) {
    // Each character of "_," separates on its own. Separators before a token are skipped, but one
    // at the end is followed by an empty token, so "en_" gives two. There is a token even for an
    // empty text.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"en_US", {"en", "US"}}, {"en__US", {"en", "US"}}, {"_en", {"en"}},
        {"en_", {"en", ""}},     {"", {""}},               {"_", {""}},
        {"a,b_c", {"a", "b", "c"}},
    };
    for (const auto& [text, expected] : cases) {
        std::vector<std::string> tokens;
        qro_base::tokenize<char>(text, "_,", tokens);
        EXPECT_EQ(tokens, expected) << text;
    }
}

TEST(EnvironmentTest, startsWithDefaults) {
    Environment environment;
    EXPECT_EQ(environment.GetScreenResolution(), 97);
    EXPECT_EQ(environment.GetSystemLocale(), Locale::ENGLISH);
    EXPECT_EQ(environment.GetCharsetConverterManager(), nullptr);
    EXPECT_EQ(environment.GetFileStoragePath(), nullptr);
    EXPECT_FALSE(environment.GetSupportBidi());
    environment.SetScreenResolution(160);
    // Setting the screen resolution leaves the default as it was.
    EXPECT_EQ(environment.GetDefaultDPI(), 97);
    EXPECT_EQ(Environment::GetInstance(), Environment::GetInstance());
}

TEST(EnvironmentTest, adoptsWhatItIsGivenOnce) {
    Environment environment;
    environment.SetFileStoragePath(new std::string("/first/"));
    auto* second = new std::string("/second/");
    environment.SetFileStoragePath(second);
    // Passing the pointer that it already holds must not free the string, or the read below would
    // touch freed memory.
    environment.SetFileStoragePath(second);
    EXPECT_EQ(*environment.GetFileStoragePath(), "/second/");
}

TEST(EnvironmentTest, inputLanguageGivesIdAndDirection) {
    Environment environment;
    const auto expectInput = [&](const char* language, uint32_t id, bool rightToLeft) {
        EXPECT_EQ(environment.GetInputLanguage(), language);
        EXPECT_EQ(environment.GetKeyboardLayoutInfo()->languageId, id) << language;
        EXPECT_EQ(environment.GetKeyboardLayoutInfo()->rightToLeft, rightToLeft) << language;
    };
    environment.SetInputLanguageCode(0x0401);
    expectInput("ar", 0x0401, true);
    // An unknown identifier keeps the language but clears the layout, so the two no longer belong
    // together.
    environment.SetInputLanguageCode(0x1234);
    expectInput("ar", 0, false);
    environment.SetInputLanguageCode(0x0409);
    expectInput("en", 0x0409, false);
    environment.SetInputLanguage("ar");
    expectInput("ar", 0x0401, true);
    environment.SetInputLanguage("he");
    expectInput("he", 0x040D, true);
    // The lookup knows the bare language only; with a country the text is kept as it is and the
    // layout is cleared.
    environment.SetInputLanguage("ar_SA");
    expectInput("ar_SA", 0, false);
    environment.SetInputLanguage("");
    expectInput("", 0, false);
}

}  // namespace
