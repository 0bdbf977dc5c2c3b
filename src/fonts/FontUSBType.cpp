#include "fonts/FontUSBType.h"

#include <algorithm>
#include <array>
#include <span>

namespace qro_common {

namespace {

struct UnicodeBlock {
    unsigned char subset;
    int first;
    int last;
};

// By subset. The order of the blocks within a subset is part of the font cache's format. The
// numbers are those of the OpenType OS/2 table, version 4, except for 56, 90 and those from 123 on,
// which are our own for scripts that have none there: the last one has pictographs and all letters
// that belong to no other subset.
constexpr UnicodeBlock BLOCKS[] = {
    {0, 0x0000, 0x007F},       // Basic Latin
    {1, 0x0080, 0x00FF},       // Latin-1 Supplement
    {2, 0x0100, 0x017F},       // Latin Extended-A
    {3, 0x0180, 0x024F},       // Latin Extended-B
    {4, 0x0250, 0x02AF},       // IPA Extensions
    {4, 0x1D00, 0x1D7F},       // Phonetic Extensions
    {4, 0x1D80, 0x1DBF},       // Phonetic Extensions Supplement
    {5, 0x02B0, 0x02FF},       // Spacing Modifier Letters
    {5, 0xA700, 0xA71F},       // Modifier Tone Letters
    {6, 0x0300, 0x036F},       // Combining Diacritical Marks
    {6, 0x1DC0, 0x1DFF},       // Combining Diacritical Marks Supplement
    {6, 0x1AB0, 0x1AFF},       // Combining Diacritical Marks Extended
    {7, 0x0370, 0x03FF},       // Greek and Coptic
    {8, 0x2C80, 0x2CFF},       // Coptic
    {8, 0x102E0, 0x102FF},     // Coptic Epact Numbers
    {9, 0x0400, 0x04FF},       // Cyrillic
    {9, 0x0500, 0x052F},       // Cyrillic Supplement
    {9, 0x2DE0, 0x2DFF},       // Cyrillic Extended-A
    {9, 0xA640, 0xA69F},       // Cyrillic Extended-B
    {9, 0x1C80, 0x1C8F},       // Cyrillic Extended-C
    {9, 0x1E030, 0x1E08F},     // Cyrillic Extended-D
    {10, 0x0530, 0x058F},      // Armenian
    {11, 0x0590, 0x05FF},      // Hebrew
    {12, 0xA500, 0xA63F},      // Vai
    {13, 0x0600, 0x06FF},      // Arabic
    {13, 0x0750, 0x077F},      // Arabic Supplement
    {13, 0x0870, 0x089F},      // Arabic Extended-B
    {13, 0x08A0, 0x08FF},      // Arabic Extended-A
    {13, 0x10E60, 0x10E7F},    // Rumi Numeral Symbols
    {13, 0x10EC0, 0x10EFF},    // Arabic Extended-C
    {13, 0x1EE00, 0x1EEFF},    // Arabic Mathematical Alphabetic Symbols
    {14, 0x07C0, 0x07FF},      // NKo
    {15, 0x0900, 0x097F},      // Devanagari
    {15, 0x1CD0, 0x1CFF},      // Vedic Extensions
    {15, 0xA830, 0xA83F},      // Common Indic Number Forms
    {15, 0xA8E0, 0xA8FF},      // Devanagari Extended
    {15, 0x11B00, 0x11B5F},    // Devanagari Extended-A
    {16, 0x0980, 0x09FF},      // Bengali
    {17, 0x0A00, 0x0A7F},      // Gurmukhi
    {18, 0x0A80, 0x0AFF},      // Gujarati
    {19, 0x0B00, 0x0B7F},      // Oriya
    {20, 0x0B80, 0x0BFF},      // Tamil
    {20, 0x11FC0, 0x11FFF},    // Tamil Supplement
    {21, 0x0C00, 0x0C7F},      // Telugu
    {22, 0x0C80, 0x0CFF},      // Kannada
    {23, 0x0D00, 0x0D7F},      // Malayalam
    {24, 0x0E00, 0x0E7F},      // Thai
    {25, 0x0E80, 0x0EFF},      // Lao
    {26, 0x10A0, 0x10FF},      // Georgian
    {26, 0x2D00, 0x2D2F},      // Georgian Supplement
    {26, 0x1C90, 0x1CBF},      // Georgian Extended
    {27, 0x1B00, 0x1B7F},      // Balinese
    {28, 0x1100, 0x11FF},      // Hangul Jamo
    {29, 0x1E00, 0x1EFF},      // Latin Extended Additional
    {29, 0x2C60, 0x2C7F},      // Latin Extended-C
    {29, 0xA720, 0xA7FF},      // Latin Extended-D
    {29, 0xAB30, 0xAB6F},      // Latin Extended-E
    {29, 0x10780, 0x107BF},    // Latin Extended-F
    {29, 0x1DF00, 0x1DFFF},    // Latin Extended-G
    {30, 0x1F00, 0x1FFF},      // Greek Extended
    {31, 0x2000, 0x206F},      // General Punctuation
    {31, 0x2E00, 0x2E7F},      // Supplemental Punctuation
    {32, 0x2070, 0x209F},      // Superscripts And Subscripts
    {33, 0x20A0, 0x20CF},      // Currency Symbols
    {34, 0x20D0, 0x20FF},      // Combining Diacritical Marks For Symbols
    {35, 0x2100, 0x214F},      // Letterlike Symbols
    {36, 0x2150, 0x218F},      // Number Forms
    {37, 0x2190, 0x21FF},      // Arrows
    {37, 0x27F0, 0x27FF},      // Supplemental Arrows-A
    {37, 0x2900, 0x297F},      // Supplemental Arrows-B
    {37, 0x2B00, 0x2BFF},      // Miscellaneous Symbols and Arrows
    {38, 0x2200, 0x22FF},      // Mathematical Operators
    {38, 0x2A00, 0x2AFF},      // Supplemental Mathematical Operators
    {38, 0x27C0, 0x27EF},      // Miscellaneous Mathematical Symbols-A
    {38, 0x2980, 0x29FF},      // Miscellaneous Mathematical Symbols-B
    {39, 0x2300, 0x23FF},      // Miscellaneous Technical
    {40, 0x2400, 0x243F},      // Control Pictures
    {41, 0x2440, 0x245F},      // Optical Character Recognition
    {42, 0x2460, 0x24FF},      // Enclosed Alphanumerics
    {43, 0x2500, 0x257F},      // Box Drawing
    {44, 0x2580, 0x259F},      // Block Elements
    {45, 0x25A0, 0x25FF},      // Geometric Shapes
    {46, 0x2600, 0x26FF},      // Miscellaneous Symbols
    {47, 0x2700, 0x27BF},      // Dingbats
    {48, 0x3000, 0x303F},      // CJK Symbols And Punctuation
    {49, 0x3040, 0x309F},      // Hiragana
    {50, 0x30A0, 0x30FF},      // Katakana
    {50, 0x31F0, 0x31FF},      // Katakana Phonetic Extensions
    {50, 0x1AFF0, 0x1AFFF},    // Kana Extended-B
    {50, 0x1B000, 0x1B0FF},    // Kana Supplement
    {50, 0x1B100, 0x1B12F},    // Kana Extended-A
    {50, 0x1B130, 0x1B16F},    // Small Kana Extension
    {51, 0x3100, 0x312F},      // Bopomofo
    {51, 0x31A0, 0x31BF},      // Bopomofo Extended
    {52, 0x3130, 0x318F},      // Hangul Compatibility Jamo
    {53, 0xA840, 0xA87F},      // Phags-pa
    {54, 0x3200, 0x32FF},      // Enclosed CJK Letters And Months
    {55, 0x3300, 0x33FF},      // CJK Compatibility
    {56, 0xA960, 0xA97C},      // Hangul Jamo Extended-A
    {56, 0xAC00, 0xD7AF},      // Hangul Syllables
    {56, 0xD7B0, 0xD7FB},      // Hangul Jamo Extended-B
    {57, 0xD800, 0xDFFF},      // Non-Plane 0 *
    {58, 0x10900, 0x1091F},    // Phoenician
    {59, 0x4E00, 0x9FFF},      // CJK Unified Ideographs
    {59, 0x2E80, 0x2EFF},      // CJK Radicals Supplement
    {59, 0x2F00, 0x2FDF},      // Kangxi Radicals
    {59, 0x2FF0, 0x2FFF},      // Ideographic Description Characters
    {59, 0x3400, 0x4DBF},      // CJK Unified Ideographs Extension A
    {59, 0x20000, 0x2A6DF},    // CJK Unified Ideographs Extension B
    {59, 0x3190, 0x319F},      // Kanbun
    {59, 0x2A700, 0x2B73F},    // CJK Unified Ideographs Extension C
    {59, 0x2B740, 0x2B81F},    // CJK Unified Ideographs Extension D
    {59, 0x2B820, 0x2CEAF},    // CJK Unified Ideographs Extension E
    {59, 0x2CEB0, 0x2EBEF},    // CJK Unified Ideographs Extension F
    {59, 0x2EBF0, 0x2EE5F},    // CJK Unified Ideographs Extension I
    {59, 0x30000, 0x3134F},    // CJK Unified Ideographs Extension G
    {59, 0x31350, 0x323AF},    // CJK Unified Ideographs Extension H
    {60, 0xE000, 0xF8FF},      // Private Use Area (plane 0)
    {61, 0x31C0, 0x31EF},      // CJK Strokes
    {61, 0xF900, 0xFAFF},      // CJK Compatibility Ideographs
    {61, 0x2F800, 0x2FA1F},    // CJK Compatibility Ideographs Supplement
    {62, 0xFB00, 0xFB4F},      // Alphabetic Presentation Forms
    {63, 0xFB50, 0xFDFF},      // Arabic Presentation Forms-A
    {64, 0xFE20, 0xFE2F},      // Combining Half Marks
    {65, 0xFE10, 0xFE1F},      // Vertical Forms
    {65, 0xFE30, 0xFE4F},      // CJK Compatibility Forms
    {66, 0xFE50, 0xFE6F},      // Small Form Variants
    {67, 0xFE70, 0xFEFF},      // Arabic Presentation Forms-B
    {68, 0xFF00, 0xFFEF},      // Halfwidth And Fullwidth Forms
    {69, 0xFFF0, 0xFFFF},      // Specials
    {70, 0x0F00, 0x0FFF},      // Tibetan
    {71, 0x0700, 0x074F},      // Syriac
    {71, 0x0860, 0x086F},      // Syriac Supplement
    {72, 0x0780, 0x07BF},      // Thaana
    {73, 0x0D80, 0x0DFF},      // Sinhala
    {73, 0x111E0, 0x111FF},    // Sinhala Archaic Numbers
    {74, 0x1000, 0x109F},      // Myanmar
    {74, 0xA9E0, 0xA9FF},      // Myanmar Extended-B
    {74, 0xAA60, 0xAA7F},      // Myanmar Extended-A
    {75, 0x1200, 0x137F},      // Ethiopic
    {75, 0x1380, 0x139F},      // Ethiopic Supplement
    {75, 0x2D80, 0x2DDF},      // Ethiopic Extended
    {75, 0xAB00, 0xAB2F},      // Ethiopic Extended-A
    {75, 0x1E7E0, 0x1E7FF},    // Ethiopic Extended-B
    {76, 0x13A0, 0x13FF},      // Cherokee
    {76, 0xAB70, 0xABBF},      // Cherokee Supplement
    {77, 0x1400, 0x167F},      // Unified Canadian Aboriginal Syllabics
    {77, 0x18B0, 0x18FF},      // Unified Canadian Aboriginal Syllabics Extended
    {77, 0x11AB0, 0x11ABF},    // Unified Canadian Aboriginal Syllabics Extended-A
    {78, 0x1680, 0x169F},      // Ogham
    {79, 0x16A0, 0x16FF},      // Runic
    {80, 0x1780, 0x17FF},      // Khmer
    {80, 0x19E0, 0x19FF},      // Khmer Symbols
    {81, 0x1800, 0x18AF},      // Mongolian
    {81, 0x11660, 0x1167F},    // Mongolian Supplement
    {82, 0x2800, 0x28FF},      // Braille Patterns
    {83, 0xA000, 0xA48F},      // Yi Syllables
    {83, 0xA490, 0xA4CF},      // Yi Radicals
    {84, 0x1700, 0x171F},      // Tagalog
    {84, 0x1720, 0x173F},      // Hanunoo
    {84, 0x1740, 0x175F},      // Buhid
    {84, 0x1760, 0x177F},      // Tagbanwa
    {85, 0x10300, 0x1032F},    // Old Italic
    {86, 0x10330, 0x1034F},    // Gothic
    {87, 0x10400, 0x1044F},    // Deseret
    {88, 0x1D000, 0x1D0FF},    // Byzantine Musical Symbols
    {88, 0x1D100, 0x1D1FF},    // Musical Symbols
    {88, 0x1D200, 0x1D24F},    // Ancient Greek Musical Notation
    {88, 0x1CF00, 0x1CFCF},    // Znamenny Musical Notation
    {89, 0x1D400, 0x1D7FF},    // Mathematical Alphanumeric Symbols
    {90, 0xFF000, 0xFFFFD},    // Private Use Plane 15
    {90, 0x100000, 0x10FFFD},  // Private Use Plane 16
    {91, 0xFE00, 0xFE0F},      // Variation Selectors
    {91, 0xE0100, 0xE01EF},    // Variation Selectors Supplement
    {92, 0xE0000, 0xE007F},    // Tags
    {93, 0x1900, 0x194F},      // Limbu
    {94, 0x1950, 0x197F},      // Tai Le
    {95, 0x1980, 0x19DF},      // New Tai Lue
    {96, 0x1A00, 0x1A1F},      // Buginese
    {97, 0x2C00, 0x2C5F},      // Glagolitic
    {97, 0x1E000, 0x1E02F},    // Glagolitic Supplement
    {98, 0x2D30, 0x2D7F},      // Tifinagh
    {99, 0x4DC0, 0x4DFF},      // Yijing Hexagram Symbols
    {100, 0xA800, 0xA82F},     // Syloti Nagri
    {101, 0x10000, 0x1007F},   // Linear B Syllabary
    {101, 0x10080, 0x100FF},   // Linear B Ideograms
    {101, 0x10100, 0x1013F},   // Aegean Numbers
    {102, 0x10140, 0x1018F},   // Ancient Greek Numbers
    {103, 0x10380, 0x1039F},   // Ugaritic
    {104, 0x103A0, 0x103DF},   // Old Persian
    {105, 0x10450, 0x1047F},   // Shavian
    {106, 0x10480, 0x104AF},   // Osmanya
    {107, 0x10800, 0x1083F},   // Cypriot Syllabary
    {108, 0x10A00, 0x10A5F},   // Kharoshthi
    {109, 0x1D300, 0x1D35F},   // Tai Xuan Jing Symbols
    {110, 0x12000, 0x123FF},   // Cuneiform
    {110, 0x12400, 0x1247F},   // Cuneiform Numbers and Punctuation
    {110, 0x12480, 0x1254F},   // Early Dynastic Cuneiform
    {111, 0x1D360, 0x1D37F},   // Counting Rod Numerals
    {112, 0x1B80, 0x1BBF},     // Sundanese
    {112, 0x1CC0, 0x1CCF},     // Sundanese Supplement
    {113, 0x1C00, 0x1C4F},     // Lepcha
    {114, 0x1C50, 0x1C7F},     // Ol Chiki
    {115, 0xA880, 0xA8DF},     // Saurashtra
    {116, 0xA900, 0xA92F},     // Kayah Li
    {117, 0xA930, 0xA95F},     // Rejang
    {118, 0xAA00, 0xAA5F},     // Cham
    {119, 0x10190, 0x101CF},   // Ancient Symbols
    {120, 0x101D0, 0x101FF},   // Phaistos Disc
    {121, 0x102A0, 0x102DF},   // Carian
    {121, 0x10280, 0x1029F},   // Lycian
    {121, 0x10920, 0x1093F},   // Lydian
    {122, 0x1F030, 0x1F09F},   // Domino Tiles
    {122, 0x1F000, 0x1F02F},   // Mahjong Tiles
    {123, 0xA980, 0xA9DF},     // Javanese
    {124, 0xAAE0, 0xAAFF},     // Meetei Mayek Extensions
    {124, 0xABC0, 0xABFF},     // Meetei Mayek
    {125, 0x1A20, 0x1AAF},     // Tai Tham
    {126, 0x1BC0, 0x1BFF},     // Batak
    {127, 0x1F0A0, 0x1FAFF},   // Playing Cards to Symbols and Pictographs Extended-A
    {127, 0x0800, 0x083F},     // Samaritan
    {127, 0x0840, 0x085F},     // Mandaic
    {127, 0xA4D0, 0xA4FF},     // Lisu
    {127, 0xA6A0, 0xA6FF},     // Bamum
    {127, 0xAA80, 0xAADF},     // Tai Viet
    {127, 0x10350, 0x1037F},   // Old Permic
    {127, 0x104B0, 0x104FF},   // Osage
    {127, 0x10500, 0x1052F},   // Elbasan
    {127, 0x10530, 0x1056F},   // Caucasian Albanian
    {127, 0x10570, 0x105BF},   // Vithkuqi
    {127, 0x10600, 0x1077F},   // Linear A
    {127, 0x10840, 0x1085F},   // Imperial Aramaic
    {127, 0x10860, 0x1087F},   // Palmyrene
    {127, 0x10880, 0x108AF},   // Nabataean
    {127, 0x108E0, 0x108FF},   // Hatran
    {127, 0x10980, 0x1099F},   // Meroitic Hieroglyphs
    {127, 0x109A0, 0x109FF},   // Meroitic Cursive
    {127, 0x10A60, 0x10A7F},   // Old South Arabian
    {127, 0x10A80, 0x10A9F},   // Old North Arabian
    {127, 0x10AC0, 0x10AFF},   // Manichaean
    {127, 0x10B00, 0x10B3F},   // Avestan
    {127, 0x10B40, 0x10B5F},   // Inscriptional Parthian
    {127, 0x10B60, 0x10B7F},   // Inscriptional Pahlavi
    {127, 0x10B80, 0x10BAF},   // Psalter Pahlavi
    {127, 0x10C00, 0x10C4F},   // Old Turkic
    {127, 0x10C80, 0x10CFF},   // Old Hungarian
    {127, 0x10D00, 0x10D3F},   // Hanifi Rohingya
    {127, 0x10E80, 0x10EBF},   // Yezidi
    {127, 0x10F00, 0x10F2F},   // Old Sogdian
    {127, 0x10F30, 0x10F6F},   // Sogdian
    {127, 0x10F70, 0x10FAF},   // Old Uyghur
    {127, 0x10FB0, 0x10FDF},   // Chorasmian
    {127, 0x10FE0, 0x10FFF},   // Elymaic
    {127, 0x11000, 0x1107F},   // Brahmi
    {127, 0x11080, 0x110CF},   // Kaithi
    {127, 0x110D0, 0x110FF},   // Sora Sompeng
    {127, 0x11100, 0x1114F},   // Chakma
    {127, 0x11150, 0x1117F},   // Mahajani
    {127, 0x11180, 0x111DF},   // Sharada
    {127, 0x11200, 0x1124F},   // Khojki
    {127, 0x11280, 0x112AF},   // Multani
    {127, 0x112B0, 0x112FF},   // Khudawadi
    {127, 0x11300, 0x1137F},   // Grantha
    {127, 0x11400, 0x1147F},   // Newa
    {127, 0x11480, 0x114DF},   // Tirhuta
    {127, 0x11580, 0x115FF},   // Siddham
    {127, 0x11600, 0x1165F},   // Modi
    {127, 0x11680, 0x116CF},   // Takri
    {127, 0x11700, 0x1174F},   // Ahom
    {127, 0x11800, 0x1184F},   // Dogra
    {127, 0x118A0, 0x118FF},   // Warang Citi
    {127, 0x11900, 0x1195F},   // Dives Akuru
    {127, 0x119A0, 0x119FF},   // Nandinagari
    {127, 0x11A00, 0x11A4F},   // Zanabazar Square
    {127, 0x11A50, 0x11AAF},   // Soyombo
    {127, 0x11AC0, 0x11AFF},   // Pau Cin Hau
    {127, 0x11C00, 0x11C6F},   // Bhaiksuki
    {127, 0x11C70, 0x11CBF},   // Marchen
    {127, 0x11D00, 0x11D5F},   // Masaram Gondi
    {127, 0x11D60, 0x11DAF},   // Gunjala Gondi
    {127, 0x11EE0, 0x11EFF},   // Makasar
    {127, 0x11F00, 0x11F5F},   // Kawi
    {127, 0x11FB0, 0x11FBF},   // Lisu Supplement
    {127, 0x12F90, 0x12FFF},   // Cypro-Minoan
    {127, 0x13000, 0x1342F},   // Egyptian Hieroglyphs
    {127, 0x13430, 0x1343F},   // Egyptian Hieroglyph Format Controls
    {127, 0x14400, 0x1467F},   // Anatolian Hieroglyphs
    {127, 0x16800, 0x16A3F},   // Bamum Supplement
    {127, 0x16A40, 0x16A6F},   // Mro
    {127, 0x16A70, 0x16ACF},   // Tangsa
    {127, 0x16AD0, 0x16AFF},   // Bassa Vah
    {127, 0x16B00, 0x16B8F},   // Pahawh Hmong
    {127, 0x16E40, 0x16E9F},   // Medefaidrin
    {127, 0x16F00, 0x16F9F},   // Miao
    {127, 0x16FE0, 0x16FFF},   // Ideographic Symbols and Punctuation
    {127, 0x17000, 0x187FF},   // Tangut
    {127, 0x18800, 0x18AFF},   // Tangut Components
    {127, 0x18B00, 0x18CFF},   // Khitan Small Script
    {127, 0x18D00, 0x18D7F},   // Tangut Supplement
    {127, 0x1B170, 0x1B2FF},   // Nushu
    {127, 0x1BC00, 0x1BC9F},   // Duployan
    {127, 0x1BCA0, 0x1BCAF},   // Shorthand Format Controls
    {127, 0x1D2C0, 0x1D2DF},   // Kaktovik Numerals
    {127, 0x1D2E0, 0x1D2FF},   // Mayan Numerals
    {127, 0x1D800, 0x1DAAF},   // Sutton SignWriting
    {127, 0x1E100, 0x1E14F},   // Nyiakeng Puachue Hmong
    {127, 0x1E290, 0x1E2BF},   // Toto
    {127, 0x1E2C0, 0x1E2FF},   // Wancho
    {127, 0x1E4D0, 0x1E4FF},   // Nag Mundari
    {127, 0x1E800, 0x1E8DF},   // Mende Kikakui
    {127, 0x1E900, 0x1E95F},   // Adlam
    {127, 0x1EC70, 0x1ECBF},   // Indic Siyaq Numbers
    {127, 0x1ED00, 0x1ED4F},   // Ottoman Siyaq Numbers
    {127, 0x1FB00, 0x1FBFF},   // Symbols for Legacy Computing
};

// Where the blocks of each subset begin in BLOCKS, with one more entry for the end.
constexpr auto SUBSET_STARTS = [] {
    std::array<unsigned short, FontUSBType::SUBSET_COUNT + 1> starts{};
    for (const UnicodeBlock& block : BLOCKS)
        ++starts[block.subset + 1];
    for (size_t subset = 1; subset < starts.size(); ++subset)
        starts[subset] += starts[subset - 1];
    return starts;
}();

// The subset of every code point up to U+FFFF.
constexpr auto USB_TYPES = [] {
    std::array<unsigned char, 0x10000> types{};
    types.fill(FontUSBType::NONE);
    for (const UnicodeBlock& block : BLOCKS) {
        if (block.last < 0x10000)
            std::fill(types.begin() + block.first, types.begin() + block.last + 1, block.subset);
    }
    return types;
}();

constexpr std::span<const UnicodeBlock> BlocksOf(unsigned char subset) {
    return std::span(BLOCKS).subspan(SUBSET_STARTS[subset],
                                     SUBSET_STARTS[subset + 1] - SUBSET_STARTS[subset]);
}

bool Contains(const UnicodeBlock& block, unsigned int codePoint) {
    return codePoint >= static_cast<unsigned int>(block.first) &&
           codePoint <= static_cast<unsigned int>(block.last);
}

}  // namespace

unsigned char FontUSBType::GetUSBType(unsigned int codePoint) {
    if (codePoint < USB_TYPES.size())
        return USB_TYPES[codePoint];
    for (const UnicodeBlock& block : BLOCKS) {
        if (Contains(block, codePoint))
            return block.subset;
    }
    return NONE;
}

int FontUSBType::GetFirstCodePoint(int subset) {
    if (subset < 0 || subset >= SUBSET_COUNT)
        return -1;
    const auto blocks = BlocksOf(static_cast<unsigned char>(subset));
    return blocks.empty() ? -1 : blocks.front().first;
}

void FontUSBType::GetCodePointUSBInfo(unsigned int codePoint, CodePointUSBInfo& info) {
    info.subset = GetUSBType(codePoint);
    if (info.subset == NONE)
        return;
    const auto blocks = BlocksOf(info.subset);
    const auto block =
        std::find_if(blocks.begin(), blocks.end(),
                     [&](const UnicodeBlock& candidate) { return Contains(candidate, codePoint); });
    const bool single = blocks.size() == 1;
    info.blockIndex = single ? -1 : static_cast<signed char>(block - blocks.begin());
    info.first = block->first;
    info.last = block->last;
    info.blockCount = single ? 0 : static_cast<int>(blocks.size());
}

}  // namespace qro_common
