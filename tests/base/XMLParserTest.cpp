/*
 * Checks the XML parser, the choice of encoding and the decoding reader with small documents whose
 * outcome is written beside them. EventWriter turns the handler's calls into one line of text, and
 * ReadEvents runs a document from memory through source, handler and parser to get that line. The
 * later tests take files and zip entries as sources, because encoding, cut-off and repeated
 * reading depend on the source. BufferedReader is tested last and on its own, through Decode, with
 * block sizes that split characters at every place.
 */
#include "base/xml/XMLParser.h"

#include "base/characters/BufferedReader.h"
#include "base/io/FileInputStream.h"
#include "base/io/MemoryInputStream.h"
#include "base/xml/XMLSource.h"
#include "base/xml/XMLSourceHandler.h"
#include "base/zip/ZipEntryOutputStream.h"
#include "base/zip/ZipFile.h"
#include "support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

using namespace qro_xml;
using qro_base::BufferedReader;
using test_support::TemporaryFolder;

// The text of UTF-16 units, with those beyond ASCII written as \x1234.
std::string Print(const std::u16string& text) {
    std::string result;
    for (char16_t unit : text) {
        // The longest result, such as \xD83D, has six characters and a terminator. A character
        // beyond 0xFFFF is printed as its two surrogates.
        char code[8];
        std::snprintf(code, sizeof code, unit < 128 ? "%c" : "\\x%04X", unit);
        result += code;
    }
    return result;
}

// Writes the events in one line: {x=u} for a namespace, <p:a b=1> for a start tag, </p:a> for an
// end tag, [text] for text.
class EventWriter : public XMLSourceHandler {
public:
    using XMLSourceHandler::XMLSourceHandler;

    // The parentheses show whether the document was begun and properly ended; a missing ")" means
    // the parser stopped early.
    void StartDocument() override { events += "("; }
    void EndDocument() override { events += ")"; }
    void StartTag(std::u16string& prefix, std::u16string& localName,
                  std::vector<XMLAttribute*>& attributes) override {
        events += "<" + Name(prefix, localName);
        // A reference to the pointer, because the handler may take an attribute out of the list.
        for (XMLAttribute*& attribute : attributes) {
            events += " " + Name(attribute->prefix, attribute->localName) + "=" +
                      Print(attribute->value);
            if (attribute->localName == u"keep") {
                // The slot becomes null as the attribute moves to its new owner, so it has one
                // owner only. The parser has to accept such a gap, also with further attributes
                // behind it.
                kept.reset(std::exchange(attribute, nullptr));
            }
        }
        events += ">";
    }
    void EndTag(std::u16string& prefix, std::u16string& localName) override {
        events += "</" + Name(prefix, localName) + ">";
        // Set at every end tag and true only after "stop". The parser then delivers neither the
        // following events nor the end of the document.
        parser_.stopRequested = localName == u"stop";
    }
    void Text(std::u16string& text) override { events += "[" + Print(text) + "]"; }

    std::string events;
    std::unique_ptr<XMLAttribute> kept;

private:
    static std::string Name(const std::u16string& prefix, const std::u16string& localName) {
        return prefix.empty() ? Print(localName) : Print(prefix) + ":" + Print(localName);
    }
};

// Returns "no reader" if Handle fails, so any other result also proves that parsing was started.
// Only in the failing case is the stream deleted here.
std::string ReadEvents(std::string_view document) {
    auto* in = new qro_base::MemoryInputStream(document.data(), document.size());
    XMLSource source(in);
    EventWriter handler(source);
    if (!handler.Handle()) {
        delete in;
        return "no reader";
    }
    return handler.events;
}

struct Case {
    const char* document;
    const char* events;
};

TEST(XMLParserTest, ReportsDocuments) {
    // Text is joined across entities but split at tags, comments, instructions and the start of a
    // CDATA section; what follows the section's end joins its content. References are replaced
    // once, so &amp;lt; gives &lt;, while unknown or impossible ones such as &nbsp; and &#xD800;
    // vanish. The dashes that open a comment can't close it too, so <!---> leaves it open until
    // the next -->. Namespace declarations don't appear among the attributes.
    const Case cases[] = {
        {"<a:b x=\"1\" xmlns:a=\"u\">t&amp;u<c/></a:b>", "(<a:b x=1>[t&u]<c></c></a:b>)"},
        {"<?xml version=\"1.0\"?>\r\n<a></a>", "([  ]<a></a>)"},
        {"<a> </a>", "(<a>[ ]</a>)"},
        {"<p:q:r y:z = \"1\"\n xmlns='d' w=\"a>\tb\" ></p:q:r >",
         "(<p:q:r y:z=1 w=a>\tb></p:q:r>)"},
        {"<a x='\"' y=\"'\"/>", "(<a x=\" y='></a>)"},
        {"<a x='&lt;&quot;&#x41;'/>", "(<a x=<\"A></a>)"},
        {"<a>&amp;lt;&#65;&#8217;&#x1F600;&#x1f600;</a>",
         "(<a>[&lt;A\\x2019\\xD83D\\xDE00\\xD83D\\xDE00]</a>)"},
        {"<a>b&nbsp;&LT;&#0;&#1;&#xD800;&#x110000;&#99999999999;&#x;&#1a;c</a>", "(<a>[bc]</a>)"},
        {"<a>a<![CDATA[b&<>\n]]]]>c<x/></a>", "(<a>[a][b&<>\n]]c]<x></x></a>)"},
        {"<a><![CDATA[]]></a>", "(<a></a>)"},
        {"<a>a<!--x-->b<!-- <w:p/> > -- &; -->c<!---> ' -->d</a>", "(<a>[a][b][c][d]</a>)"},
        {"<a>a<?x?>b<?x <y> ?>c</a>", "(<a>[a][b][c]</a>)"},
        {"<!DOCTYPE a><a/>", "(<a></a>)"},
        {"<!DOCTYPE a PUBLIC \"-//x>[\" 'y'><a/>", "(<a></a>)"},
        {"<!DOCTYPE a [<!ENTITY e \"]>'\"> <!-- it's ]> --><?p ]>\" ?><!ELEMENT a ANY>] ><a/>",
         "(<a></a>)"},
        {"<a><stop/><b/></a>", "(<a><stop></stop>)"},
        {"<a><stop>t</stop>t<b/></a>", "(<a><stop>[t]</stop>)"},
        {"<a keep=\"1\" b=\"2\"/>", "(<a keep=1 b=2></a>)"},
        {"<\xED\x95\x9C>\xF0\x9F\x98\x80</\xED\x95\x9C>",
         "(<\\xD55C>[\\xD83D\\xDE00]</\\xD55C>)"}};
    for (const Case& test : cases) {
        EXPECT_EQ(ReadEvents(test.document), test.events) << test.document;
    }
}

TEST(XMLParserTest, EndsMalformedDocumentsQuietly) {
    // Each of these is put behind a sound beginning, at a place where the root is still open.
    const char* const endings[] = {
        "<1a>",   "<a:1>",     "< a>",       "</ a>",    "<a$>",     "<a x y=\"1\">", "<a x>",
        "<a b=1>", "<a b=\"<\">", "<a <b>",  "&;<b/>",   "& <b/>",   "&a/;<b/>",      "<!x>",
        "<!-x>",  "<![CDAT[",  "<!DOC",      "<!--",     "<?x",      "<b c=\"",       "text",
        "<!DOCTYPE a ["};
    for (const char* ending : endings) {
        // Events before the fault stay, the faulty piece yields none, and the ")" is missing. Even
        // plain "text" is withheld, as no markup follows to finish it.
        EXPECT_EQ(ReadEvents(std::string("<r><s/>") + ending), "(<r><s></s>)") << ending;
    }
}

TEST(XMLParserTest, TellsWhetherADocumentWasCutOff) {
    // What counts is whether the root was closed: a stray "<" behind </a> is no cut, but a broken
    // tag inside an open root is.
    const struct {
        const char* document;
        bool truncated;
    } cases[] = {
        {"<?xml version=\"1.0\"?><a/>", false}, {"<a></a><", false},
        {"<?xml version=\"1.0\"?><a b=", true}, {"<a><b></b>", true}, {"<a><b</a>", true},
    };
    for (const auto& test : cases) {
        TemporaryFolder folder;
        XMLSource source(folder.Write("a.xml", test.document).c_str());
        EventWriter handler(source);
        XMLParser parser(handler, true);
        // Parse succeeds for a cut-off document as well, so callers have to ask IsTruncated.
        EXPECT_TRUE(parser.Parse(source));
        EXPECT_EQ(parser.IsTruncated(), test.truncated) << test.document;
    }
}

TEST(XMLParserTest, WhitespaceAloneCanWaitForText) {
    TemporaryFolder folder;
    const std::string path = folder.Write("a.xml", "<a> <b> x</b> </a>");
    XMLSource source(path.c_str());
    EventWriter handler(source);
    EXPECT_TRUE(XMLParser(handler, true).Parse(source));
    // The space after <a> is held back and joins " x" inside <b>, which makes two spaces. The one
    // before </a> meets no more text and is dropped. In ReportsDocuments, by contrast, "<a> </a>"
    // yields its space.
    EXPECT_EQ(handler.events, "(<a><b>[  x]</b></a>)");
}

TEST(XMLParserTest, NamesItsStates) {
    EXPECT_STREQ(XMLParser::GetStateString(0), "TEXT");
    EXPECT_STREQ(XMLParser::GetStateString(7), "START_ELEMENT");
    EXPECT_STREQ(XMLParser::GetStateString(10), "ATTRIBUTE_VALUE");
    EXPECT_STREQ(XMLParser::GetStateString(11), "NONE");
}

TEST(XMLHandlerTest, NumbersAttributeNames) {
    TemporaryFolder folder;
    XMLSource source(folder.GetPath("missing").c_str());
    EventWriter handler(source);
    // Without a readable source Handle fails before StartDocument, so not even "(" is written.
    EXPECT_FALSE(handler.Handle());
    EXPECT_EQ(handler.events, "");
    // 0 stands for an unknown name, so it can't serve as a number of its own. Putting a name again
    // replaces its number.
    EXPECT_EQ(handler.GetAttrId(u"val"), 0);
    handler.PutAttrId(u"val", 7);
    handler.PutAttrId(u"val", 9);
    EXPECT_EQ(handler.GetAttrId(u"val"), 9);
}

TEST(XMLHandlerTest, DoublesDirectorySeparators) {
    EXPECT_EQ(convertDirectorySeparators(u"http://a/b"), nullptr);
    // The result may be null, as above, and otherwise is a new string that the caller owns. Five
    // characters become seven here.
    const std::unique_ptr<std::u16string> text(convertDirectorySeparators(u"C:\\a\\"));
    EXPECT_EQ(*text, u"C:\\\\a\\\\");
}

// Makes UTF-16 bytes of ASCII text only, as the other byte is always zero: 'a' becomes 61 00, or
// 00 61 for big-endian.
std::string Widen(std::string_view text, bool bigEndian) {
    std::string bytes;
    for (char c : text) {
        bytes += bigEndian ? '\0' : c;
        bytes += bigEndian ? c : '\0';
    }
    return bytes;
}

TEST(XMLSourceTest, SettlesTheEncodingFromTheHead) {
    const std::string head = "<?xml version=\"1.0\" ";
    const std::string wide = head + "encoding=\"utf-16\"?><a>b</a>";
    const std::string body = "?><a>b</a>";
    // A declared name that is accepted keeps its spelling, hence "UTF-8", while the fallback is
    // "utf-8". The bytes outweigh the declaration: UTF-16 declared in a document of single bytes
    // is ignored. A byte order mark gives "utf-16" even without a declaration; without the mark,
    // wide little-endian text gives "utf-16le". The 60 spaces move the closing quotation mark to
    // byte 106, too far for the name to be used.
    const std::pair<std::string, const char*> documents[] = {
        {head + "encoding=\"UTF-8\"" + body, "UTF-8"},
        {head + "encoding='x'" + body, "utf-8"},
        {head + "encoding=\"\"" + body, "utf-8"},
        {"<a>b</a>", "utf-8"},
        {head + "encoding=\"UTF-16\"" + body, "utf-8"},
        {head + std::string(60, ' ') + "encoding=\"closed too late\"" + body, "utf-8"},
        {"\xFF\xFE" + Widen(wide, false), "utf-16"},
        {"\xFE\xFF" + Widen(wide, true), "utf-16"},
        {"\xFF\xFE" + Widen("<a>b</a>", false), "utf-16"},
        {Widen(wide, false), "utf-16le"}};
    TemporaryFolder folder;
    for (const auto& [document, encoding] : documents) {
        const std::string path = folder.Write("a.xml", document);
        XMLSource source(path.c_str());
        EXPECT_EQ(source.GetEncoding(), encoding);
        EventWriter handler(source);
        for (int i = 0; i < 2; i++) { // every reader starts at the first byte
            handler.events.clear();
            EXPECT_TRUE(handler.Handle());
            // A byte order mark must not show up as text before the root.
            EXPECT_EQ(handler.events, "(<a>[b]</a>)") << document;
        }
    }
    EXPECT_FALSE(XMLSource(folder.Write("empty", "").c_str()).IsValid());
    EXPECT_FALSE(XMLSource(folder.GetPath().c_str()).IsValid());
}

TEST(XMLSourceTest, ReadsPackageEntries) {
    TemporaryFolder folder;
    const std::string path = folder.GetPath("package");
    {
        // The block ends the output stream's life before the package is opened for reading.
        qro_base::ZipEntryOutputStream out(path.c_str());
        out.PutNextEntry(qro_base::ZipEntry("word/a.xml"));
        out.Write("<a/>", 4);
        out.CloseEntry();
        out.PutNextEntry(qro_base::ZipEntry("empty.xml"));
        out.CloseEntry();
    }
    qro_base::ZipFile package(path.c_str(), true);
    XMLSource source(package, "word/a.xml");
    EventWriter handler(source);
    // The second call reads the entry from its start again, and its events are appended because
    // nothing clears them.
    EXPECT_TRUE(handler.Handle() && handler.Handle());
    EXPECT_EQ(handler.events, "(<a></a>)(<a></a>)");
    // An entry without content is as invalid as a missing one, just like an empty file.
    EXPECT_FALSE(XMLSource(package, "empty.xml").IsValid());
    EXPECT_FALSE(XMLSource(package, "missing.xml").IsValid());
    qro_base::ZipFile noPackage("/", true);
    EXPECT_FALSE(XMLSource(noPackage, "word/a.xml").IsValid());
}

std::u16string Decode(const std::string& bytes, const char* encoding, unsigned long bufferSize) {
    BufferedReader reader(new qro_base::MemoryInputStream(bytes.data(), bytes.size()), encoding,
                          bufferSize);
    std::u16string text;
    // Units reach 0xFFFF and are positive as int, so -1 is free to mark the end.
    for (int unit = reader.Read(); unit >= 0; unit = reader.Read()) {
        text += static_cast<char16_t>(unit);
    }
    return text;
}

TEST(BufferedReaderTest, DecodesAcrossBlocksOfAnySize) {
    // Plain "utf-16" uses up a byte order mark to choose the order and takes big-endian without
    // one. Encodings with a fixed order, and UTF-8, keep the mark as U+FEFF. A sequence cut off by
    // the end gives one U+FFFD, but the overlong C0 AF gives two and the encoded surrogate ED A0
    // 80 three. A lone last byte in UTF-16 gives one as well.
    const struct {
        const char* encoding;
        std::string bytes;
        std::u16string text;
    } cases[] = {
        {"utf-8", "aé한😀b", u"aé한😀b"},
        {"UTF-8", "\xEF\xBB\xBF" "a", u"\xFEFF" u"a"},
        {"unknown", "a한", u"a한"},
        // Overlong, surrogate, too large, stray and cut-off sequences.
        {"utf8", "\xC0\xAF|\xED\xA0\x80|\xF5|\x80|\xE2\x82|\xF0\x9F\x98",
         u"\xFFFD\xFFFD|\xFFFD\xFFFD\xFFFD|\xFFFD|\xFFFD|\xFFFD|\xFFFD"},
        {"utf-16", std::string("\xFF\xFE" "a\0\x3D\xD8\x00\xDE", 8), u"a😀"},
        {"UTF-16", std::string("\xFE\xFF\0a", 4), u"a"},
        {"utf-16", std::string("\0a\0b", 4), u"ab"},
        {"UTF-16LE", std::string("\xFF\xFE" "a\0b", 5), u"\xFEFF" u"a\xFFFD"},
        {"utf-16be", std::string("\0a", 2), u"a"}};
    for (const auto& test : cases) {
        // Size 1 splits every sequence between blocks, and one more than the length holds all
        // bytes in a single block. The text must not depend on it.
        for (unsigned long size = 1; size <= test.bytes.size() + 1; size++) {
            EXPECT_EQ(Decode(test.bytes, test.encoding, size), test.text)
                << test.encoding << " " << Print(test.text) << " " << size;
        }
    }
}

TEST(BufferedReaderTest, CountsWhatIsLeft) {
    TemporaryFolder folder;
    const std::string path = folder.Write("text", std::string(100, 'a'));
    // With 32 bytes buffered, the count has to include both the buffer and the file: after the
    // first read, 31 and 68 make 99. One unit is one byte here, since the text is ASCII.
    BufferedReader reader(new qro_base::FileInputStream(path, false), "utf-8", 32);
    for (unsigned long left = 100; left > 0; left--) {
        EXPECT_EQ(reader.Available(), left);
        reader.Read();
    }
    EXPECT_EQ(reader.Available(), 0u);
    EXPECT_EQ(reader.Read(), -1);
}

} // namespace
