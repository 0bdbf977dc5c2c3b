/*
 * Flattens the tokens of short HTML strings into one line of UTF-8 and compares it with the
 * expected line. Tokenize pulls tokens until Next returns false, and a table of cases covers
 * markup, skipped content, input that breaks off and character references. A second test feeds
 * oversized tags and a huge style sheet, and counts characters to see where they are cut.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "base/characters/BufferedReader.h"
#include "base/characters/Utf8.h"
#include "base/io/MemoryInputStream.h"
#include "write/filter/html/read/HtmlTokenizer.h"

namespace {

using qro_write_filter::HtmlToken;
using qro_write_filter::HtmlTokenizer;

// Tags stand in brackets, each attribute behind a bar. "&nbsp;" becomes an underscore.
std::string Tokenize(std::string_view html) {
    qro_base::BufferedReader reader(new qro_base::MemoryInputStream(html.data(), html.size()),
                                    "UTF-8", 64);
    HtmlTokenizer tokenizer(reader);
    HtmlToken token;
    std::u16string result;
    while (tokenizer.Next(token)) {
        // Runs of text are joined without a mark, so a case can't tell whether the tokenizer
        // delivered one run or several.
        if (token.kind == HtmlToken::TEXT) {
            result += token.text;
            continue;
        }
        result += token.kind == HtmlToken::START_TAG ? u"[" : u"[/";
        result += token.name;
        for (const auto& [name, value] : token.attributes)
            result += u'|' + name + u'=' + value;
        result += u']';
    }
    // Named blanks in text arrive as KEPT_BLANK. The cases expect &#160;, and &nbsp; inside an
    // attribute, to be a plain U+00A0 instead.
    std::replace(result.begin(), result.end(), HtmlTokenizer::KEPT_BLANK, u'_');
    return qro_base::ToUtf8(result);
}

TEST(HtmlTokenizer, cutsAnyTextIntoTagsAndText) {
    struct Case {
        std::string_view html;
        std::string_view tokens;
    };
    // In 'x'' the extra quote starts a new attribute named ', hence '= in the result. A doctype
    // ends at its first >, even within quotes, so y"> is left over as text.
    constexpr Case CASES[] = {
        {"\xEF\xBB\xBFHi <B>there</b >", "Hi [b]there[/b]"},
        {"<a HREF = 'x \"y\"' b=\"it's\" c=1/2 d e/>", "[a|href=x \"y\"|b=it's|c=1/2|d=|e=]"},
        {"<a href='x''>y</a>", "[a|href=x|'=]y[/a]"},
        {"a < b <2 <> </> </3>c", "a < b <2 <>  c"},
        {"<p a='1' <b>x", "[p|a=1|<b=]x"},
        // What isn't text.
        {"a<!-- <b> -- > -->b<!-->c<!--->d<!--x--!>e", "abcde"},
        {"<!DOCTYPE html \"x>y\"><?xml v='1'?>a<![if !x]>b<![endif]>", "y\">ab"},
        {"a<script>if (a<b) '</p>' // it's\n</script >b", "a[script][/script]b"},
        {"<script><!-- '<script></script>' --></script>a", "[script][/script]a"},
        {"<title>a<b></TITLE><style>p > a {}</style>c", "[title][/title][style]p > a {}[/style]c"},
        {"a</script>b</title>c", "a[/script]b[/title]c"},
        {"<title/>a<script src='b'/>c<style />d<iframe src=e/>f</iframe>",
         "acd[iframe|src=e/][/iframe]"},
        // What the file breaks off.
        {"a<!-- b", "a"},
        {"a<b c='d", "a"},
        {"a<", "a<"},
        {"a</", "a</"},
        {"a<title>b", "a[title]"},
        {"<style>p{}", "[style]p{}"},
        {"<title>a<style>b<body c>d", "[title][body|c=]d"},
        {"<style>a<BODY>b", "[style]a[body]b"},
        // References.
        {"&lt;&eacute;&Eacute;&alefsym;&apos;&nbsp;&#160;", "<é\xC3\x89ℵ'_\xC2\xA0"},
        {"&#8217;&#x1F600;&#146;&#65.&#0;&#xD800;&#99999999999;",
         "’😀’A.\xEF\xBF\xBD\xEF\xBF\xBD\xEF\xBF\xBD"},
        {"&copy 2&copy2 AT&T &foo; &; &#x; &#; &euro &",
         "© 2&copy2 AT&T &foo; &; &#x; &#; &euro &"},
        {"<a b='?x=1&copy=2&amp;y&nbsp;'>", "[a|b=?x=1&copy=2&y\xC2\xA0]"},
    };
    for (const Case& c : CASES)
        EXPECT_EQ(Tokenize(c.html), c.tokens) << c.html;
}

// Or one tag could fill the memory of a phone.
TEST(HtmlTokenizer, cutsWhatNoHonestPageHas) {
    std::string attributes;
    for (int index = 0; index < 2000; ++index)
        attributes += " a";
    const std::string tags = "<b" + attributes + ">c<b a='" + std::string(2 << 20, 'x') + "'>c";
    const std::string text = Tokenize(tags);
    // 1000 of the 2000 attributes stay, although they share one name, and the second tag adds its
    // own: 1001 bars. Its value is halved from 2 << 20, and the text behind both tags still
    // arrives.
    EXPECT_EQ(std::ranges::count(text, '|'), 1001);
    EXPECT_EQ(std::ranges::count(text, 'x'), 1 << 20);
    EXPECT_EQ(std::ranges::count(text, 'c'), 2);

    // The sheet is cut from 5 << 20 to 4 << 20 characters, but its end tag must still be found, or
    // the tag behind it would be lost.
    const std::string sheet = Tokenize("<style>" + std::string(5 << 20, 'x') + "</style><b>c");
    EXPECT_EQ(std::ranges::count(sheet, 'x'), 4 << 20);
    EXPECT_TRUE(sheet.ends_with("x[/style][b]c"));
}

}  // namespace
