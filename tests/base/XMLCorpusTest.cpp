/*
 * Reads every XML entry of the zip packages below a folder twice, once with the engine's parser
 * and once with expat, and expects the same events. OwnEvents and the callbacks in ReadWithExpat
 * both feed an Events object, which turns tags, attributes and text into one normalized string.
 * Expat goes first: what it rejects is counted as malformed and not compared. Comparing two
 * strings then covers order, nesting, names and values at once.
 */
#include "base/xml/XMLParser.h"

#include "base/xml/XMLSource.h"
#include "base/xml/XMLSourceHandler.h"
#include "base/zip/ZipEntry.h"
#include "base/zip/ZipEntryInputStream.h"
#include "base/zip/ZipFile.h"

#include <cstdlib>
#include <expat.h>
#include <filesystem>
#include <gtest/gtest.h>
#include <iostream>

namespace {

using namespace qro_xml;
using qro_base::ZipFile;

// One line for each tag and each run of text inside the root. Whitespace counts as one space,
// because the parsers differ there on purpose.
class Events {
public:
    // Pending text is written first, so it stands before the tag that ended it.
    void Start(std::u16string_view name) {
        EndText();
        Add('<', name);
        depth_++;
    }
    // Continues the line of the tag, so it has to follow Start directly, before any text or other
    // tag: <a, then x and 1, gives "<a x=1".
    void Attribute(std::u16string_view name, std::u16string_view value) {
        Add(' ', name);
        Add('=', value);
    }
    void End(std::u16string_view name) {
        EndText();
        Add('/', name);
        depth_--;
    }
    void Text(std::u16string_view text) {
        // Outside the root the depth is 0 and text is dropped, since the parsers needn't agree on
        // whitespace there.
        if (depth_ > 0) {
            text_ += text;
        }
    }
    const std::u16string& Get() const { return lines_; }

private:
    // Parsers may deliver one run in several pieces, for example around an entity. Writing it only
    // at the next tag makes the pieces one line.
    void EndText() {
        if (!text_.empty()) {
            Add('"', text_);
            text_.clear();
        }
    }

    void Add(char16_t kind, std::u16string_view text) {
        lines_ += kind == u' ' || kind == u'=' ? u"" : u"\n";
        lines_ += kind;
        // Starts anew with each call, so whitespace shrinks within one name, value or run: "a \n
        // b" becomes "a b". Runs split between pieces shrink too, because Text has joined them
        // before.
        bool space = false;
        for (char16_t unit : text) {
            const bool isSpace = unit == u' ' || unit == u'\n' || unit == u'\r' || unit == u'\t';
            if (!isSpace) {
                lines_ += unit;
            } else if (!space) {
                lines_ += u' ';
            }
            space = isSpace;
        }
    }

    std::u16string lines_;
    std::u16string text_;
    int depth_ = 0;
};

class OwnEvents : public XMLSourceHandler {
public:
    using XMLSourceHandler::XMLSourceHandler;

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  std::vector<XMLAttribute*>& attributes) override {
        events.Start(Join(prefix, localName));
        for (const XMLAttribute* attribute : attributes) {
            events.Attribute(Join(attribute->prefix, attribute->localName), attribute->value);
        }
    }
    void EndTag(std::u16string& prefix, std::u16string& localName) override {
        events.End(Join(prefix, localName));
    }
    void Text(std::u16string& text) override { events.Text(text); }

    Events events;

private:
    // Puts the name together as it stands in the document, which is how expat reports it when
    // created without namespace processing.
    static std::u16string Join(const std::u16string& prefix, const std::u16string& localName) {
        return prefix.empty() ? localName : prefix + u":" + localName;
    }
};

// Converts UTF-8 to UTF-16. The input must be well-formed, as the strings from expat are, because
// trailing bytes are taken without a check.
std::u16string Widen(std::string_view utf8) {
    std::u16string text;
    for (size_t i = 0; i < utf8.size();) {
        const unsigned char first = utf8[i++];
        // The first byte tells how many follow. The mask then keeps its payload: 0x1F for one,
        // 0x0F for two, 0x07 for three.
        const int trail = first < 0x80 ? 0 : first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
        unsigned int code = trail ? first & (0x3F >> trail) : first;
        for (int j = 0; j < trail; j++) {
            code = code << 6 | (utf8[i++] & 0x3F);
        }
        if (code >= 0x10000) {
            // 0xD7C0 is 0xD800 less the 0x40 that 0x10000 leaves after the shift. For 0x1F600 this
            // gives 0xD83D, and the rest, 0x200, gives 0xDC00 + 0x200 = 0xDE00.
            text += static_cast<char16_t>(0xD7C0 + (code >> 10));
            code = 0xDC00 + (code & 0x3FF);
        }
        text += static_cast<char16_t>(code);
    }
    return text;
}

// False when the document isn't well-formed.
bool ReadWithExpat(const std::string& document, Events& events) {
    XML_Parser parser = XML_ParserCreate(nullptr);
    XML_SetUserData(parser, &events);
    // Expat takes plain function pointers, so the lambdas can't capture anything and get the
    // events through the user data.
    XML_SetElementHandler(
        parser,
        [](void* data, const XML_Char* name, const XML_Char** attributes) {
            auto& events = *static_cast<Events*>(data);
            events.Start(Widen(name));
            // Names and values alternate, and a null name ends the list.
            for (; *attributes; attributes += 2) {
                // Without namespace processing expat reports declarations as attributes; the
                // engine's parser keeps them out of its attribute list.
                if (!std::string_view(attributes[0]).starts_with("xmlns")) {
                    events.Attribute(Widen(attributes[0]), Widen(attributes[1]));
                }
            }
        },
        [](void* data, const XML_Char* name) { static_cast<Events*>(data)->End(Widen(name)); });
    XML_SetCharacterDataHandler(parser, [](void* data, const XML_Char* text, int length) {
        static_cast<Events*>(data)->Text(Widen({text, static_cast<size_t>(length)}));
    });
    const bool valid = XML_Parse(parser, document.data(), static_cast<int>(document.size()),
                                 XML_TRUE) == XML_STATUS_OK;
    XML_ParserFree(parser);
    return valid;
}

std::string ReadEntry(ZipFile& package, const char* name) {
    qro_base::ZipEntryInputStream in(package, name);
    std::string content;
    char block[32768];
    // The end may come as 0 or with all bits set. Subtracting 1 makes both huge, since 0 wraps
    // around, while 1 to 32768 become 0 to 32767 and pass.
    for (unsigned long count; (count = in.Read(block, sizeof block)) - 1 < sizeof block;) {
        content.append(block, count);
    }
    in.Close();
    return content;
}

bool IsXML(const std::string& name) {
    return name.ends_with(".xml") || name.ends_with(".rels") || name.ends_with(".vml");
}

// Compares every XML part of the documents in a folder with what an independent parser reads;
// ENGINE_CORPUS may name a larger folder.
TEST(XMLCorpusTest, ReadsWhatExpatReads) {
    const char* named = std::getenv("ENGINE_CORPUS");
    const char* corpus = named ? named : "doc";
    int packages = 0;
    int parts = 0;
    int malformed = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(corpus)) {
        if (!file.is_regular_file()) {
            continue;
        }
        // Each parser reads through a ZipFile of its own, opened with a different flag, so neither
        // depends on what the other has read.
        ZipFile package(file.path().c_str(), true);
        ZipFile other(file.path().c_str(), false);
        // A file without entries adds nothing here, and the loop below has nothing to do for it.
        packages += !package.GetEntries().empty();
        for (const qro_base::ZipEntry* entry : package.GetEntries()) {
            const std::string& name = entry->GetName();
            Events expected;
            if (!IsXML(name)) {
                continue;
            }
            if (!ReadWithExpat(ReadEntry(other, name.c_str()), expected)) {
                std::cout << "malformed: " << file.path().string() << " " << name << std::endl;
                malformed++;
                continue;
            }
            parts++;
            XMLSource source(package, name.c_str());
            OwnEvents own(source);
            EXPECT_TRUE(own.Handle()) << file.path() << " " << name;
            // EXPECT_EQ would print both event strings in full on a difference; this names only
            // the file and the entry.
            EXPECT_TRUE(own.events.Get() == expected.Get()) << file.path() << " " << name;
        }
    }
    std::cout << packages << " packages, " << parts << " equal or reported parts, " << malformed
              << " malformed parts" << std::endl;
    // A folder without a single comparable part would otherwise pass with nothing tested.
    EXPECT_GT(parts, 0);
}

} // namespace
