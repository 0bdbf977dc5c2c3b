#include "platform/host/HostFontInfoFileExtracter.h"

#include <initializer_list>

#include "base/io/File.h"
#include "base/io/OutputStream.h"
#include "base/io/ReplaceFile.h"
#include "fonts/files/FontSettings.h"

namespace qro_host {

namespace {

// For ASCII, high ANSI, East Asian and complex scripts, and the last resort.
constexpr char DEFAULT_FONTS[] = R"(Liberation Sans

Liberation Sans

Noto Sans CJK JP
Liberation Sans

Noto Sans Arabic
Liberation Sans

Liberation Sans
)";

// By Unicode subset, in increasing order.
constexpr char SCRIPT_DEFAULT_FONTS[] = R"(1
Liberation Sans
3
Noto Sans
4
Noto Sans
6
Noto Sans
10
Noto Sans Armenian
11
Noto Sans Hebrew
12
Noto Sans Vai
13
Noto Sans Arabic
14
Noto Sans NKo
15
Noto Sans Devanagari
16
Noto Sans Bengali
17
Noto Sans Gurmukhi
18
Noto Sans Gujarati
19
Noto Sans Oriya
20
Noto Sans Tamil
21
Noto Sans Telugu
22
Noto Sans Kannada
23
Noto Sans Malayalam
24
Noto Sans Thai
25
Noto Sans Lao
26
Noto Sans Georgian
27
Noto Sans Balinese
28
Noto Sans CJK KR
29
Noto Sans
31
Liberation Sans
37
Noto Sans Math
38
Noto Sans Math
52
Noto Sans CJK KR
53
Noto Sans PhagsPa
56
Noto Sans CJK KR
63
Noto Sans Arabic
67
Noto Sans Arabic
70
Noto Serif Tibetan
71
Noto Sans Syriac
72
Noto Sans Thaana
73
Noto Sans Sinhala
74
Noto Sans Myanmar
75
Noto Sans Ethiopic
76
Noto Sans Cherokee
80
Noto Sans Khmer
81
Noto Sans Mongolian
84
Noto Sans Tagalog
89
Noto Sans Math
93
Noto Sans Limbu
94
Noto Sans Tai Le
95
Noto Sans New Tai Lue
96
Noto Sans Buginese
100
Noto Sans Syloti Nagri
112
Noto Sans Sundanese
113
Noto Sans Lepcha
114
Noto Sans Ol Chiki
115
Noto Sans Saurashtra
116
Noto Sans Kayah Li
117
Noto Sans Rejang
118
Noto Sans Cham
123
Noto Sans Javanese
124
Noto Sans Meetei Mayek
125
Noto Sans Tai Tham
126
Noto Sans Batak
)";

// Free fonts for those that documents name: the first ones with the same widths, the others of the
// same kind. The first of several gives the height of lines: free East Asian fonts are much taller
// than most of those that they stand in for. The last ones have the letters of more languages.
struct StandIn {
    // One to three font names in order of preference, with line breaks between them but none after
    // the last: ListFontChains adds the end.
    const char* fonts;
    // Points to arrays that live as long as STAND_INS does. A StandIn built inside a function and
    // returned from it would be left with a dangling list.
    std::initializer_list<const char*> names;
};

// Names go into the file exactly as spelled here, so a font known by a Latin and a native name,
// such as SimHei and 黑体, needs both. No name occurs twice, as that would write two entries for it.
// Fonts that stand in for others, such as Carlito, are names as well, for documents that ask for
// them directly.
const StandIn STAND_INS[] = {
    {"Carlito\nNoto Sans",
     {"Calibri", "Calibri Light", "Candara", "Corbel", "Aptos", "Aptos Display"}},
    {"Caladea\nLiberation Serif\nNoto Serif", {"Cambria", "Cambria Math", "Constantia"}},
    {"Liberation Sans\nNoto Sans",
     {"Arial", "Helvetica", "Helvetica Neue", "Tahoma", "Arial Unicode MS"}},
    {"Liberation Sans Narrow\nNoto Sans", {"Arial Narrow"}},
    {"Liberation Serif\nNoto Serif",
     {"Times New Roman", "Times", "Georgia", "Garamond", "Palatino Linotype", "Palatino",
      "Book Antiqua", "Bookman Old Style", "Baskerville Old Face", "Bell MT", "Californian FB",
      "Century", "Century Schoolbook", "Goudy Old Style", "High Tower Text", "Lucida Bright",
      "Perpetua", "Sylfaen"}},
    {"Liberation Mono\nDejaVu Sans Mono",
     {"Courier New", "Courier", "Consolas", "Lucida Console", "Lucida Sans Typewriter", "Menlo",
      "Monaco", "Andale Mono", "Cascadia Code", "Cascadia Mono", "Source Code Pro", "Monospace"}},
    {"Noto Sans", {"Carlito", "Liberation Sans", "Liberation Sans Narrow"}},
    {"Noto Serif", {"Caladea", "Liberation Serif"}},
    {"DejaVu Sans Mono", {"Liberation Mono"}},
    {"DejaVu Sans", {"Verdana", "Lucida Sans Unicode", "Lucida Grande"}},
    {"Liberation Serif\nNoto Serif CJK SC",
     {"SimSun", "NSimSun", "FangSong", "KaiTi", "STSong", "宋体", "仿宋", "楷体"}},
    {"Liberation Sans\nNoto Sans CJK SC",
     {"SimHei", "DengXian", "DengXian Light", "黑体", "等线", "等线 Light"}},
    {"Noto Sans CJK SC", {"Microsoft YaHei", "微软雅黑"}},
    {"Liberation Serif\nNoto Serif CJK TC", {"MingLiU", "PMingLiU", "細明體", "新細明體"}},
    {"Noto Sans CJK TC", {"Microsoft JhengHei", "微軟正黑體"}},
    {"Liberation Serif\nNoto Serif CJK JP",
     {"MS Mincho", "MS PMincho", "Yu Mincho", "ＭＳ 明朝", "ＭＳ Ｐ明朝", "游明朝"}},
    {"Liberation Sans\nNoto Sans CJK JP",
     {"MS Gothic", "MS PGothic", "MS UI Gothic", "ＭＳ ゴシック", "ＭＳ Ｐゴシック"}},
    {"Noto Sans CJK JP", {"Meiryo", "Yu Gothic", "メイリオ", "游ゴシック"}},
    {"Liberation Serif\nNoto Serif CJK KR",
     {"Batang", "BatangChe", "Gungsuh", "바탕", "바탕체", "궁서"}},
    {"Liberation Sans\nNoto Sans CJK KR",
     {"Gulim", "GulimChe", "Dotum", "DotumChe", "굴림", "굴림체", "돋움", "돋움체"}},
    {"Noto Sans CJK KR", {"Malgun Gothic", "맑은 고딕"}},
};

// Writes one entry for each name: the name, its fonts line by line, then a blank line. Cambria
// gives "Cambria", "Caladea", "Liberation Serif", "Noto Serif" and a blank line, which is what
// marks the end, as the number of fonts varies.
std::string ListFontChains() {
    std::string text;
    for (const StandIn& standIn : STAND_INS) {
        for (const char* name : standIn.names)
            text += std::string(name) + '\n' + standIn.fonts + "\n\n";
    }
    return text;
}

}  // namespace

HostFontInfoFileExtracter::HostFontInfoFileExtracter(const std::string& storageFolder)
    : storageFolder_(storageFolder) {}

// Joins the path without adding separators, so the storage folder and the font info name must each
// bring their own slash.
bool HostFontInfoFileExtracter::Place(const char* name, const std::string& text) const {
    const std::string folder = storageFolder_ + qro_common::getFontInfoStorageName();
    // The folder comes first: when it can't be confirmed, nothing is written.
    return qro_base::confirmFilePathExists(folder.c_str()) &&
           qro_base::ReplaceCacheFile(folder + name, [&](qro_base::OutputStream& stream) {
               // A failed write is handed to ReplaceCacheFile as the result of the callback. The
               // size leaves out the terminating null.
               return stream.Write(text.data(), text.size());
           });
}

bool HostFontInfoFileExtracter::ExtractFontChain() {
    return Place(qro_common::getFontChainName(), ListFontChains());
}

// Blank lines divide this text into groups, one for each use that the constant's comment lists.
// The East Asian group holds two fonts, Noto Sans CJK JP and then Liberation Sans.
bool HostFontInfoFileExtracter::ExtractDefaultFontsList() {
    return Place(qro_common::getDefaultFontsName(), DEFAULT_FONTS);
}

// Entries here are pairs of lines without blank ones between them: 13, then Noto Sans Arabic. A
// stray line would shift all pairs after it.
bool HostFontInfoFileExtracter::ExtractScriptDefaultFontsList() {
    return Place(qro_common::getScriptDefaultFontsName(), SCRIPT_DEFAULT_FONTS);
}

}  // namespace qro_host
