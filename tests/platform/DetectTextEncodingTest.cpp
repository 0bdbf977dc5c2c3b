/*
 * Checks that text files without any mark of their encoding open as readable text. Each sample is
 * encoded as an old program would have saved it, written to a file and detected under a chosen
 * phone language, and then decoded with the encoding that was found. The decoded text is compared,
 * not the name of the encoding, so a related encoding passes if it reads the same bytes alike.
 */
#include "platform/icu/DetectTextEncoding.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "platform/StartUp.h"
#include "support/TemporaryFolder.h"

namespace {

using qro_base::Environment;

// The start of letters and notes, as old programs saved them.
constexpr std::u16string_view TURKISH =
    u"Sayın Yılmaz,\r\nGeçen hafta gönderdiğiniz mektup için teşekkür ederim. Toplantımızı "
    u"önümüzdeki salı günü saat onda yapabiliriz. Lütfen bana uygun olup olmadığını bildirin. "
    u"Çocuklarınıza selamlarımı iletin.\r\nSaygılarımla,\r\nAyşe Öztürk";
constexpr std::u16string_view UKRAINIAN =
    u"Шановна пані Олено!\r\nДякую за Ваш лист. Ми приїдемо до Києва наступного тижня.";
constexpr std::u16string_view THAI =
    u"เรียน คุณสมชาย\r\nขอบคุณสำหรับจดหมายของคุณเมื่อสัปดาห์ที่แล้ว เราจะพบกันในวันอังคารหน้า";
constexpr std::u16string_view CZECH =
    u"Vážený pane Nováku,\r\nděkuji za Váš dopis z minulého týdne. Rádi bychom se s Vámi setkali.";
constexpr std::u16string_view LITHUANIAN =
    u"Gerbiamas pone Petrauskai,\r\nDėkojame už Jūsų laišką. Prašome pranešti, ar Jums tinka.";
// The first letter tells two Greek encodings apart: it is 0xA2 in windows-1253 but 0xB6 in ISO
// 8859-7. The note below has no such letter.
constexpr std::u16string_view GREEK = u"Άγιος Νικόλαος,\r\nθα έρθω αύριο στις δέκα.";
constexpr std::u16string_view GREEK_NOTE = u"Αγαπητέ Γιώργο,\nσε περιμένω το Σάββατο στις 8.";
constexpr std::u16string_view POLISH = u"Kup chleb i mąkę.\r\nZadzwoń do cioci.";
// In KOI8-R and windows-1251 the bytes from 0xC0 up are all Cyrillic letters, with capitals and
// small letters in opposite halves. A wrong guess therefore still gives letters, and only the
// words show the mistake.
constexpr std::u16string_view RUSSIAN = u"Купи молоко и хлеб.\r\nПозвони маме вечером.";
constexpr std::u16string_view GERMAN = u"Grüße aus Köln.\r\nWir kommen am Dienstag.";
// Nearly all bytes above ASCII are dots and the ruled line, which say nothing about the language.
constexpr std::u16string_view MENU =
    u"Köttbullar ·················· 95\r\nÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄ\r\nÖl ················ 45";
// The vowel points are characters of their own, so marks stand between the letters of almost every
// word.
constexpr std::u16string_view POINTED_HEBREW = u"בְּרֵאשִׁית בָּרָא אֱלֹהִים אֵת הַשָּׁמַיִם וְאֵת הָאָרֶץ";
// The curly apostrophe is 0x92 in windows-1252, where ISO 8859-1 has only a control character.
constexpr std::u16string_view FRENCH = u"Chère Hélène,\r\nj’arrive mardi à dix heures. Ça va ?";

class DetectTextEncoding : public testing::Test {
protected:
    // Must come before the fixture's first use of the converters and the locale.
    static void SetUpTestSuite() { qro_ni::StartUp(); }
    // The environment is shared by the whole process, so a language left behind would reach later
    // tests.
    ~DetectTextEncoding() override { environment_.SetSystemLocale(qro_base::Locale::DEFAULT); }

    // The text of a file as it opens on a phone of that language.
    std::string Open(const std::string& bytes, const char* language) {
        // Has to be set before the detection, which is given nothing but the path.
        environment_.SetSystemLocale({language, ""});
        const std::string encoding = qro_ni::DetectTextEncoding(folder_.Write("letter.txt", bytes));
        const auto converter = environment_.GetCharsetConverterManager()->Create(encoding);
        // One unit for each byte is enough: single-byte encodings give one, and UTF-8 gives two
        // only for a sequence of four bytes.
        std::vector<char16_t> text(bytes.size() + 1);
        const int64_t size =
            converter->ToUTF16(bytes.data(), bytes.size(), text.data(), text.size());
        return qro_base::ToUtf8({text.data(), static_cast<size_t>(size)});
    }
    std::string Encode(std::u16string_view text, const char* encoding) {
        const auto converter = environment_.GetCharsetConverterManager()->Create(encoding);
        // No UTF-16 unit needs more than three bytes, even in UTF-8; the string is then cut to the
        // length the converter reports.
        std::string bytes(3 * text.size(), ' ');
        bytes.resize(static_cast<size_t>(
            converter->FromUTF16(text.data(), text.size(), bytes.data(), bytes.size())));
        return bytes;
    }

    Environment& environment_ = *Environment::GetInstance();
    test_support::TemporaryFolder folder_;
};

TEST_F(DetectTextEncoding, ReadsLettersOfOldPrograms) {
    // The first ten letters match the language of the phone. The others do not, so that language
    // may help a guess but must not outweigh what the bytes say.
    const struct {
        std::u16string_view text;
        const char* encoding;
        const char* language;  // of the phone
    } cases[] = {
        {TURKISH, "windows-1254", "tr"},
        {UKRAINIAN, "windows-1251", "uk"},
        {THAI, "windows-874", "th"},
        {CZECH, "windows-1250", "cs"},
        {LITHUANIAN, "windows-1257", "lt"},
        {GREEK, "windows-1253", "el"},
        {GREEK_NOTE, "windows-1253", "el"},
        {POLISH, "windows-1250", "pl"},
        {RUSSIAN, "KOI8-R", "ru"},
        {GERMAN, "windows-1252", "de"},
        // Letters from abroad.
        {TURKISH, "windows-1254", "en"},
        {UKRAINIAN, "windows-1251", "en"},
        {RUSSIAN, "KOI8-R", "en"},
        {THAI, "windows-874", "en"},
        {THAI, "windows-874", "pl"},
        {THAI.substr(0, 50), "windows-874", "ru"},
        {MENU, "windows-1252", "en"},
        {POINTED_HEBREW, "windows-1255", "en"},
        {GERMAN, "windows-1252", "pl"},
        {FRENCH, "windows-1252", "ru"},
        {GERMAN, "windows-1252", "th"},
        {FRENCH, "windows-1252", "zh"},
    };
    for (const auto& [text, encoding, language] : cases) {
        EXPECT_EQ(Open(Encode(text, encoding), language), qro_base::ToUtf8(text))
            << encoding << " on a phone in " << language;
    }
}

TEST_F(DetectTextEncoding, ReadsPagesByTheirWordsNotTheirTags) {
    // The Latin words in the tags far outnumber the few Russian ones, so counting them would make
    // this a Western page, above all on an English phone.
    const std::u16string page =
        u"<h1>Счёт на оплату</h1><table border=1 width=100% bordercolor=black>"
        u"<tr bgcolor=gray><td align=center>Товар<td align=right>Цена"
        u"<tr class=row><td align=center>Чайник<td align=right>1200"
        u"<tr class=sum><td align=center>Итого<td align=right>1200</table>";
    EXPECT_EQ(Open(Encode(page, "windows-1251"), "en"), qro_base::ToUtf8(page));
}

TEST_F(DetectTextEncoding, KeepsUtf8InSpiteOfAFewOtherBytes) {
    std::string lines;
    for (int i = 0; i < 40; ++i)
        lines += "Grüße\r\n";
    // Eighty well-formed letters stand against two stray bytes, so the file stays UTF-8. The
    // strays are read as in windows-1252, where 0xFC is ü and 0x80 is the euro sign.
    EXPECT_EQ(Open(lines + "M\xFCller \x80", "en"), lines + "Müller €");
    // Cut off inside a letter.
    EXPECT_EQ(Open("Grüße aus Köln und Z\xC3", "en"), "Grüße aus Köln und ZÃ");
    // With no well-formed UTF-8 letter at all, the whole file is read as windows-1252.
    EXPECT_EQ(Open("M\xFCller", "en"), "Müller");
    EXPECT_EQ(Open("caf\xE9", "en"), "café");
}

}  // namespace
