/*
 * Tests the ICU-backed services that InstallICUServices puts into the shared Environment: charset
 * converters, character directions, calendar, and date and number formatting. The fixture installs
 * them before each test, and the tests fetch each service through environment_. Because the
 * Environment, ICU's default locale and ICU's default time zone outlive a test, whatever a test
 * changes there has to be put back. The last test is apart from this and checks the limits of
 * NativeMemoryChecker.
 */
#include "base/environment/Environment.h"
#include "platform/NativeMemoryChecker.h"
#include "platform/icu/InstallICUServices.h"

#include <gtest/gtest.h>
#include <unicode/timezone.h>
#include <unicode/uloc.h>

#include <set>

namespace {

using qro_base::Environment;
using qro_base::ICalendar;

class ICUServicesTest : public testing::Test {
protected:
    void SetUp() override { qro_ni::InstallICUServices(*environment_); }
    // The tests of date and number formats change the system locale. Resetting it here works even
    // when a test stops at a failed assertion.
    void TearDown() override { environment_->SetSystemLocale(qro_base::Locale::DEFAULT); }

    Environment* environment_ = Environment::GetInstance();
};

TEST_F(ICUServicesTest, windowsEncodingsOpen) {
    // ICU has no tables for these.
    const std::set<std::string> missing = {"johab",    "Johab",      "MacArabic",  "MacHebrew",
                                           "MacThai",  "MacRomania", "MacIceland", "MacCroatian"};
    qro_base::CharsetConverterManager& manager = *environment_->GetCharsetConverterManager();
    std::set<std::string> names;
    // The two loops name each 16-bit code page and each 8-bit charset; the set keeps a name once,
    // however many numbers lead to it.
    for (int codePage = 0; codePage <= 0xFFFF; ++codePage)
        names.insert(manager.GetEncodingFromWindowsCodePage(codePage));
    for (int charset = 0; charset <= 255; ++charset)
        names.insert(manager.GetEncodingFromWindowsCharset(charset));
    // The comparison works both ways: an unlisted name that doesn't open fails, and so does a
    // listed name that does.
    for (const std::string& name : names)
        EXPECT_EQ(manager.Get(name) == nullptr, missing.contains(name)) << name;

    EXPECT_STREQ(manager.GetEncodingFromWindowsCodePage(949), "ms949");
    EXPECT_STREQ(manager.GetEncodingFromWindowsCodePage(874), "windows-874");
    EXPECT_STREQ(manager.GetEncodingFromWindowsCodePage(950), "Big5");
    EXPECT_STREQ(manager.GetEncodingFromWindowsCodePage(12345), "Cp1252");
    EXPECT_STREQ(manager.GetEncodingFromWindowsCharset(204), "Cp1251");
    EXPECT_EQ(manager.Get("no such encoding"), nullptr);
    // Get returns the same shared converter again, unlike Create, whose converters keep their own
    // state.
    EXPECT_EQ(manager.Get("UTF-8"), manager.Get("UTF-8"));
}

TEST_F(ICUServicesTest, convertsWholeTexts) {
    qro_base::ICharsetConverter& korean = *environment_->GetCharsetConverterManager()->Get("ms949");
    const char bytes[] = "\xB0\xA1 b";
    size_t length = 0;
    // The caller owns the array and frees it with delete[]. The next line reads it up to its
    // terminating zero, so the converter must write one beyond the counted length of 3.
    std::unique_ptr<char16_t[]> text(korean.ToUTF16(bytes, 4, length));
    EXPECT_EQ(std::u16string(text.get()), u"\uAC00 b");
    EXPECT_EQ(length, 3u);
    text.reset(korean.ToUTF16(bytes, 0));
    EXPECT_EQ(text[0], u'\0');
    EXPECT_EQ(korean.ToUTF16(nullptr, 4), nullptr);

    // The result is the length needed; what fits is written and nothing beyond it.
    char narrow[4] = {'x', 'x', 'x', 'x'};
    // The text needs 2 + 1 + 1 = 4 bytes and 3 fit, so the last x stays.
    EXPECT_EQ(korean.FromUTF16(u"\uAC00 b", 3, narrow, 3), 4);
    EXPECT_EQ(std::string(narrow, 4), "\xB0\xA1 x");
    char16_t wide[3] = {};
    EXPECT_EQ(korean.ToUTF16(bytes, 4, wide, 2), 3);
    EXPECT_EQ(wide[2], u'\0');
    // Without a target, or with one of size 0, the result is 0 and not the length needed.
    EXPECT_EQ(korean.ToUTF16(bytes, 4, nullptr, 2), 0);
    EXPECT_EQ(korean.FromUTF16(u"a", 1, narrow, 0), 0);
}

TEST_F(ICUServicesTest, streamsKeepHalfACharacterToThemselves) {
    qro_base::CharsetConverterManager& manager = *environment_->GetCharsetConverterManager();
    const auto first = manager.Create("GBK");
    const auto second = manager.Create("GBK");
    const auto feed = [](qro_base::ICharsetConverter& converter, std::string_view bytes) {
        char16_t out[8];
        char16_t* end = out;
        const char* next = bytes.data();
        EXPECT_TRUE(converter.ToUTF16(&next, next + bytes.size(), &end, out + 8, false));
        return std::u16string(out, end);
    };
    // C4 E3 is one GBK character. The first converter gives a and holds C4 back, the second is fed
    // in between, and E3 then completes U+4F60 in the first.
    EXPECT_EQ(feed(*first, "a\xC4"), u"a");
    EXPECT_EQ(feed(*second, "b"), u"b");
    EXPECT_EQ(feed(*first, "\xE3"), u"\u4F60");
    EXPECT_EQ(manager.Create("no such encoding"), nullptr);
}

TEST_F(ICUServicesTest, characterDirections) {
    using qro_common::LangCode;
    qro_base::ICharacterAttributes& attributes = *environment_->GetCharacterAttributes();
    // 0 stands for left to right, 1 for right to left, 2 for neutral. Digits count as 0, even the
    // Arabic-Indic U+0661.
    const std::pair<char16_t, int> cases[] = {{u'A', 0},      {u'1', 0}, {u'\u0661', 0},
                                              {u'\u0627', 1}, {u'\u05D0', 1}, {u' ', 2}, {u'%', 2}};
    for (const auto& [ch, direction] : cases)
        EXPECT_EQ(attributes.GetCharDirection(ch), direction) << int{ch};
    // 1037 is 0x40D, whose low byte is 13, the language Hebrew; with either number the neutral
    // percent sign becomes 0.
    EXPECT_EQ(attributes.GetCharDirection(LangCode::LANGUAGE_CODE{13}, u'%'), 0);
    EXPECT_EQ(attributes.GetCharDirection(LangCode::LANGUAGE_CODE{1037}, u'%'), 0);
    EXPECT_EQ(attributes.GetCharDirection(LangCode::LANGUAGE_CODE{1033}, u'%'), 2);
    EXPECT_EQ(attributes.GetMirrorChar(u'('), u')');
    EXPECT_EQ(attributes.GetMirrorChar(u'a'), u'a');
}

TEST_F(ICUServicesTest, calendarCountsInGmt) {
    const std::unique_ptr<ICalendar> calendar(environment_->GetCalendarFactory()->Create());
    constexpr int64_t YEAR_2000 = 946684800000;
    calendar->ClearAllField();
    // SetDateTime counts months from 0, SetDateField from 1, so 0 here and 1 below both mean
    // January.
    calendar->SetDateTime(2000, 0, 1, 0, 0, 0);
    EXPECT_EQ(calendar->GetMillis(), YEAR_2000);
    // Seconds and milliseconds aren't set below; they are zero because of this call.
    calendar->ClearAllField();
    calendar->SetDateField(ICalendar::YEAR, 2000);
    calendar->SetDateField(ICalendar::MONTH, 1);
    calendar->SetDateField(ICalendar::DAY_OF_MONTH, 1);
    calendar->SetDateField(ICalendar::HOUR_OF_DAY, 0);
    calendar->SetDateField(ICalendar::MINUTE, 0);
    EXPECT_EQ(calendar->GetMillis(), YEAR_2000);
    EXPECT_EQ(calendar->GetDateField(ICalendar::MONTH), 1);
    EXPECT_EQ(calendar->GetDateField(ICalendar::DATE), 1);
    EXPECT_EQ(calendar->GetDateField(ICalendar::DAY_OF_WEEK), 6);
    EXPECT_EQ(calendar->GetDateField(ICalendar::AM_PM), 0);

    calendar->SetDateField(ICalendar::FIELD_COUNT, 1);
    EXPECT_EQ(calendar->GetMillis(), YEAR_2000);
    EXPECT_EQ(calendar->GetDateField(static_cast<ICalendar::CalendarDateFields>(25)), -1);
    calendar->SetDateField(ICalendar::MONTH, 0);  // read as the month after December
    EXPECT_EQ(calendar->GetDateField(ICalendar::YEAR), 2001);
}

TEST_F(ICUServicesTest, formatsDates) {
    constexpr int64_t NEW_YEAR_IN_SEOUL = 1704036600000;  // 2023-12-31 15:30 GMT
    const auto format = [&](const char16_t* pattern, const char16_t* language, bool local,
                            int64_t millis = NEW_YEAR_IN_SEOUL) {
        // The mark shows that Format appends and keeps what is there.
        std::u16string out = u">";
        environment_->GetDateFormatter()->Format(out, millis, pattern, language, local);
        return out;
    };
    // The default zone belongs to the whole process. adoptDefault takes over the new zone, while
    // setDefault at the end copies oldZone. An ASSERT in between could skip that and leave later
    // tests in Seoul.
    const std::unique_ptr<icu::TimeZone> oldZone(icu::TimeZone::createDefault());
    icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone("Asia/Seoul"));

    EXPECT_EQ(format(u"yyyy-MM-dd HH:mm", u"", false), u">2023-12-31 15:30");
    EXPECT_EQ(format(u"yyyy-MM-dd HH:mm", u"en-US", true), u">2024-01-01 00:30");
    EXPECT_EQ(format(u"EEEE", u"de-DE", true), u">Montag");
    // Korean patterns with an era count years from 2333 BC: 2024 + 2333 = 4357. Without G the year
    // stays 2024.
    EXPECT_EQ(format(u"GGGG yyyy-MM-dd", u"ko-KR", true), u">단기 4357-01-01");
    EXPECT_EQ(format(u"GG yy", u"ko-KR", true), u">단기 57");
    EXPECT_EQ(format(u"yyyy", u"ko-KR", true), u">2024");
    // The Gregorian year is required, not the Thai 2567, for example; the digits may be local
    // ones.
    for (const char16_t* language : {u"th-TH", u"ar-SA", u"fa-IR"}) {
        const std::u16string date = format(u"yyyy-MM-dd", language, true);
        EXPECT_TRUE(date == u">2024-01-01" || date == u">٢٠٢٤-٠١-٠١" || date == u">۲۰۲۴-۰۱-۰۱")
            << testing::PrintToString(date);
    }
    EXPECT_NE(format(u"yyyy", u"", false, 0), u">1970");
    environment_->SetSystemLocale(qro_base::Locale::KOREAN);
    EXPECT_EQ(format(u"EEEE", u"", true), u">월요일");
    const std::u16string literal(300, u'-');
    EXPECT_EQ(format((u"''" + literal).c_str(), u"", false), u">'" + literal);

    // Dates that are stored in files don't follow the device's calendar and digits.
    const std::string oldLocale = uloc_getDefault();
    UErrorCode status = U_ZERO_ERROR;
    for (const char* locale : {"th_TH", "ar_EG", "fa_IR"}) {
        uloc_setDefault(locale, &status);
        EXPECT_EQ(format(u"yyyy-MM-dd", u"", false), u">2023-12-31") << locale;
    }
    uloc_setDefault(oldLocale.c_str(), &status);
    icu::TimeZone::setDefault(*oldZone);
}

TEST_F(ICUServicesTest, formatsNumbersByTheirPicture) {
    const auto format = [&](double value, const char16_t* pattern) {
        std::u16string out = u">";
        environment_->GetNumberFormatter()->Format(out, value, pattern);
        return out;
    };
    EXPECT_EQ(format(1234.5, u"#,##0.00"), u">1,234.50");
    // ICU by default rounds halves to even, which would give 2.
    EXPECT_EQ(format(2.5, u"0"), u">3");
    EXPECT_EQ(format(7, u"000 'pieces'"), u">007 pieces");
    EXPECT_EQ(format(7, u"0.0.0"), u">0.0.0");  // no valid pattern
    EXPECT_EQ(format(1, (u"0" + std::u16string(300, u'-')).c_str()),
              u">1" + std::u16string(300, u'-'));
    environment_->SetSystemLocale(qro_base::Locale("de", "DE"));
    EXPECT_EQ(format(1234.5, u"#,##0.00"), u">1.234,50");
}

TEST(NativeMemoryCheckerTest, keepsToItsBudget) {
    qro_ni::NativeMemoryChecker checker;
    EXPECT_TRUE(checker.CanAlloc(0));
    EXPECT_FALSE(checker.CanAlloc(qro_ni::NativeMemoryChecker::DEFAULT_BUDGET));
    // This is the largest size, to which nothing can be added without wrapping around to a small
    // sum.
    EXPECT_FALSE(checker.CanAlloc(~size_t{0}));
    EXPECT_FALSE(qro_ni::NativeMemoryChecker(0).CanAlloc(0));
}

}  // namespace
