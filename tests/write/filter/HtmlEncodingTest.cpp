/*
 * Checks which encoding findHtmlEncoding picks and which sign wins over which. A byte order mark
 * comes before a declaration, a usable declaration before the bytes, bytes that read as UTF-8
 * before the requested encoding, and that before windows-1252. Each page is written to a file
 * first, as the function takes a path.
 */
#include "write/filter/html/read/HtmlEncoding.h"

#include <gtest/gtest.h>

#include <string>

#include "platform/StartUp.h"
#include "support/TemporaryFolder.h"

namespace {

TEST(HtmlEncoding, isWhatTheFileSaysWhenThatCanBe) {
    qro_ni::StartUp();
    // The script is long and quotes a tag that must not count. Its single apostrophe is never
    // closed, which must not hide the real tag after it.
    const std::string script = "<script>" + std::string(50000, 'x') + "'<meta charset=a></script>";
    // A declared name comes back as the name of the converter and not as the page spells it:
    // euc-kr gives ms949, and ISO-8859-1 gives windows-1252.
    const struct {
        std::string page;
        std::string encoding;
    } cases[] = {
        {"", "UTF-8"},
        {"<p>", "UTF-8"},
        {"\xEF\xBB\xBF<meta charset=windows-1251>", "UTF-8"},
        {std::string("\xFF\xFE<\0", 4), "UTF-16LE"},
        {"<META CHARSET=' KOI8-R;'>", "koi8-r"},
        {"<meta http-equiv=\"Content-Type\" content=\"text/html; charset = ISO-8859-1\">",
         "windows-1252"},
        {"<meta name=charset><meta charset=Shift_JIS>", "windows-31j"},
        {"<!-- <meta charset=koi8-r> --><meta charset=euc-kr>", "ms949"},
        {"<?xml version='1.0' encoding=\"ISO-8859-1\"?><html>", "windows-1252"},
        {"<?xml encoding='koi8-r'?><meta charset=euc-kr>", "ms949"},
        // Late, but not in what the page quotes.
        {"<head>" + script + "<style>p {}</style><meta charset=koi8-r>", "koi8-r"},
        {"text <meta charset=koi8-r>", "koi8-r"},
        {"<p>" + std::string(5000, 'x') + "<meta charset=koi8-r>", "UTF-8"},
        // The tag could be read, so the file isn't in these.
        {"<meta charset=utf-16>", "UTF-8"},
        {"<meta charset=unicode>", "UTF-8"},
        {"<meta charset=ibm420>", "UTF-8"},
        {"<meta charset=nonsense>", "UTF-8"},
        {"<p charset=koi8-r>", "UTF-8"},
    };
    const test_support::TemporaryFolder folder;
    for (const auto& [page, encoding] : cases) {
        // No case expects koi8-u, so a page that wrongly falls back to the request is noticed.
        EXPECT_EQ(qro_write_filter::findHtmlEncoding(folder.Write("a.html", page), "koi8-u"),
                  encoding)
            << page.substr(0, 200);
    }
}

TEST(HtmlEncoding, followsTheBytesAndThenTheRequest) {
    qro_ni::StartUp();
    const std::string longText(100000, 'x');
    // In the last case 32767 letters put the first byte of the character at the end of a block of
    // 32768 and the second into the next. "\x9F" ends its literal early because the "e" after it
    // would count as another hexadecimal digit.
    const struct {
        std::string page;
        std::string requested;
        std::string encoding;
    } cases[] = {
        {"caf\xE9", "", "windows-1252"},
        {"caf\xE9", "nonsense", "windows-1252"},
        {longText + "caf\xE9", "windows-1250", "windows-1250"},
        {"caf\xC3\xA9", "windows-1250", "UTF-8"},
        {"caf\xC3\xA9 \xEF\xBF\xBD" + longText, "windows-1250", "UTF-8"},
        // A line that another program added.
        {"Gr\xC3\xBC\xC3\x9F"
         "e aus K\xC3\xB6ln, M\xFCller",
         "windows-1250", "UTF-8"},
        {"<meta charset=utf-8>caf\xE9", "windows-1250", "utf-8"},
        // A character on the border between two blocks.
        {longText.substr(0, 32767) + "\xC3\xA9", "windows-1250", "UTF-8"},
    };
    const test_support::TemporaryFolder folder;
    for (const auto& [page, requested, encoding] : cases) {
        EXPECT_EQ(qro_write_filter::findHtmlEncoding(folder.Write("a.html", page), requested),
                  encoding)
            << page.substr(0, 200);
    }
}

TEST(HtmlEncoding, asksInsideLongPagesWhetherToStop) {
    qro_ni::StartUp();
    const test_support::TemporaryFolder folder;
    // The comment is never closed, so the search would go through all three million characters if
    // nobody stopped it.
    const std::string path = folder.Write("a.html", "<!--" + std::string(3'000'000, 'x'));
    int questions = 0;
    qro_write_filter::findHtmlEncoding(path, "", [&questions] { return ++questions > 10; });
    EXPECT_GT(questions, 10);
    // The eleventh answer is the first yes. The limit leaves room for a few more questions, but
    // not for reading on to the end.
    EXPECT_LT(questions, 20);
}

}  // namespace
