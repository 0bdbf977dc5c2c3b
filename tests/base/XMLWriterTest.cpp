/*
 * Checks the exact characters an XMLWriter sends to its stream. Each test hands a lambda to the
 * Write helper, which runs it on a writer over a string, ends the document and returns the
 * collected text. Elements are opened by hand or by scope objects that end them on destruction, so
 * the braces in a test decide where a closing tag falls.
 */
#include "base/xml/XMLWriter.h"

#include <gtest/gtest.h>

#include "base/io/OutputStream.h"

namespace {

using qro_xml::XMLElement;
using qro_xml::XMLHex;
using qro_xml::XMLOptionalElement;
using qro_xml::XMLWriter;

class StringStream : public qro_base::OutputStream {
public:
    bool Write(char byte) override { return Write(&byte, 1); }
    bool Write(const char* buffer, unsigned long length) override {
        text.append(buffer, length);
        return true;
    }
    bool Close() override { return true; }

    std::string text;
};

// EndDocument has to run before the text is read, because it closes what the caller left open: the
// first test never ends open or w:document.
template <class Function>
std::string Write(Function write) {
    StringStream out;
    XMLWriter xml(out);
    write(xml);
    xml.EndDocument();
    return out.text;
}

TEST(XMLWriterTest, WritesElementsWithTheirAttributes) {
    const std::string text = Write([](XMLWriter& xml) {
        xml.StartDocument();
        xml.Start("w:document");
        xml.Namespace({"w", "urn:w"});
        xml.Namespace({"", "urn:d"});
        {
            XMLElement paragraph(xml, "w:p", "w:id", XMLHex{0xAB1, 8});
            // An empty optional leaves its attribute out, so w:right is missing from the result,
            // while false is still written, as 0.
            xml.Empty("w:ind", "w:left", -720, "w:right", std::optional<int>(), "w:hanging",
                      std::optional<int>(3), "w:on", true, "w:off", false);
            xml.Empty("s", "huge", 1270000.0f, "small", 0.1f, "odd", std::nan(""));
            xml.Start("t");
            xml.Text(u"x");
            xml.Text("");
            xml.Integer(-5);
            xml.Raw("<b/>");
            xml.End();
        }
        xml.Start("open");
    });
    EXPECT_EQ(text,
              R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>)"
              R"(<w:document xmlns:w="urn:w" xmlns="urn:d"><w:p w:id="00000AB1">)"
              R"(<w:ind w:left="-720" w:hanging="3" w:on="1" w:off="0"/>)"
              R"(<s huge="1270000" small="0.1" odd="0"/><t>x-5<b/></t></w:p><open/></w:document>)");
}

TEST(XMLWriterTest, EscapesTextAndDropsWhatXmlForbids) {
    using namespace std::string_literals;
    // Without the s suffix the string would end at the \0 in its middle. A lone half of a
    // surrogate pair becomes U+FFFD, a whole pair one character.
    const std::u16string text =
        u"<a> & \"b\" 'c'\r\n\t\0\x01\x0B\x1F\x7F\xFFFE\xFFFF\xFFFD \xD800x\xDC00 \xD83D\xDE00\xE9"s;
    const std::string escaped = "&lt;a&gt; &amp; &quot;b&quot; &apos;c&apos;&#13;";
    const std::string rest = "\x7F\uFFFD \uFFFDx\uFFFD \U0001F600\u00E9";
    // Newline and tab are escaped only in the attribute, where a parser would turn them into
    // spaces. A carriage return is escaped in both places, since a parser would read it as a
    // newline.
    EXPECT_EQ(Write([&](XMLWriter& xml) {
                  xml.Start("t", "v", text);
                  xml.Text(text);
              }),
              "<t v=\"" + escaped + "&#10;&#9;" + rest + "\">" + escaped + "\n\t" + rest + "</t>");
}

TEST(XMLWriterTest, TakesBackElementsThatStayedEmpty) {
    const auto write = [](bool attribute, bool content) {
        return Write([=](XMLWriter& xml) {
            XMLElement cell(xml, "tc");
            XMLOptionalElement properties(xml, "tcPr");
            {
                // Both end before vAlign is written, so that it lands in tcPr. An attribute on top
                // is enough to keep the optional elements around it too.
                XMLOptionalElement borders(xml, "borders");
                XMLOptionalElement top(xml, "top");
                if (attribute)
                    xml.Attribute("color", "auto");
            }
            if (content)
                xml.Empty("vAlign");
        });
    };
    EXPECT_EQ(write(false, false), "<tc/>");
    EXPECT_EQ(write(false, true), "<tc><tcPr><vAlign/></tcPr></tc>");
    EXPECT_EQ(write(true, false),
              R"(<tc><tcPr><borders><top color="auto"/></borders></tcPr></tc>)");
}

TEST(XMLWriterTest, WritesLongDocumentsWhole) {
    const std::string row = "<r><p/><c>0123456789</c></r>";
    std::string expected = "<a>";
    const std::string text = Write([&](XMLWriter& xml) {
        xml.Start("a");
        for (int i = 0; i < 20000; ++i, expected += row) {
            XMLElement element(xml, "r");
            { XMLOptionalElement none(xml, "none"); }
            xml.Empty("p");
            XMLElement content(xml, "c");
            xml.Text("0123456789");
        }
    });
    // Compared as a bool so that a failure doesn't print two strings of 560,007 characters (20,000
    // rows of 28, plus 7 for the outer tags).
    EXPECT_TRUE(text == expected + "</a>");
}

}  // namespace
