/*
 * Reads a small font table with the handler and checks both places where the result goes: the
 * document's maps of names, families and charsets, and the FontInfo that the shared FontManager
 * keeps for each font. The maps are keyed by the manager's font index, so the indexes are looked
 * up only after the handler has run.
 */
#include "write/filter/docx/read/formats/FontTableFileHandler.h"

#include <gtest/gtest.h>

#include "base/io/MemoryInputStream.h"
#include "base/xml/XMLSource.h"
#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"
#include "support/StoryPart.h"
#include "support/TestFonts.h"

namespace {

using qro_common::FontInfo;
using qro_common::FontManager;
using test_support::StoryPart;

TEST(FontTableFileHandlerTest, RegistersFonts) {
    test_support::StartTestFonts();
    StoryPart part;
    // Odd entries stand among the good ones: a charset outside a font, a second pitch, a font
    // listed twice and one without a name. None of them may change what is checked below.
    const std::string text = StoryPart::Wrap(
        "w:fonts",
        "<w:charset w:val=\"80\"/><w:font w:name=\"Table Font A\"><w:altName w:val=\"A\"/>"
        "<w:panose1 w:val=\"020B0604020202020204\"/>"
        "<w:charset w:characterSet=\"shift_jis\" w:val=\"81\"/><w:family w:val=\"swiss\"/>"
        "<w:notTrueType/><w:pitch w:val=\"fixed\"/><w:pitch w:val=\"Variable\"/>"
        "<w:sig w:usb0=\"E0002AFF\" w:csb1=\"3\"/></w:font>"
        "<w:font w:name=\"Table Font B\"><w:panose1 w:val=\"02F\"/><w:notTrueType w:val=\"true\"/>"
        "</w:font><w:font w:name=\"Table Font A\"><w:family w:val=\"roman\"/></w:font>"
        "<w:font><w:family w:val=\"auto\"/></w:font></w:font>");
    qro_xml::XMLSource source(new qro_base::MemoryInputStream(text.data(), text.size()));
    EXPECT_TRUE(
        qro_write_filter::FontTableFileHandler(part.document, source, part.context).Handle());

    const FontManager& manager = *FontManager::instance;
    const int a = manager.GetFontIndex("Table Font A");
    const int b = manager.GetFontIndex("Table Font B");
    using Texts = std::map<int, std::string>;
    EXPECT_EQ(part.document.GetFonts(), (Texts{{a, "Table Font A"}, {b, "Table Font B"}}));
    EXPECT_EQ(part.document.GetFamilies(), (Texts{{a, "swiss"}}));
    // The value is read as hexadecimal, and a font that names no charset gets 0.
    EXPECT_EQ(part.document.GetCharsets(), (std::map<int, int>{{a, 0x81}, {b, 0}}));

    const FontInfo* font = manager.GetFontInfo(a, false, false);
    ASSERT_TRUE(font && font->panose && font->signature);
    EXPECT_EQ(font->panose->digits, (std::array<uint8_t, 10>{2, 11, 6, 4, 2, 2, 2, 2, 2, 4}));
    EXPECT_EQ(font->signature->usb[0], 0xE0002AFF);
    EXPECT_EQ(font->signature->csb, (std::array<uint32_t, 2>{0, 3}));
    EXPECT_EQ(font->alternativeName, "A");
    EXPECT_EQ(font->pitch, FontInfo::PITCH_FIXED);
    EXPECT_FALSE(font->notTrueType);

    font = manager.GetFontInfo(b, false, false);
    ASSERT_TRUE(font && font->panose);
    // "02F" has an odd number of digits: 02 gives 2, the lone F fills the upper half of the next
    // byte as 0xF0, and the other eight bytes stay 0.
    EXPECT_EQ(font->panose->digits, (std::array<uint8_t, 10>{2, 0xF0}));
    EXPECT_TRUE(font->notTrueType);
}

}  // namespace
