#include "platform/host/HostFontInfoFileExtracter.h"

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
constexpr char SCRIPT_DEFAULT_FONTS[] = R"(10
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
28
Noto Sans CJK KR
52
Noto Sans CJK KR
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
)";

// Free fonts with the widths of those that documents name.
constexpr char FONT_CHAINS[] = R"(Calibri
Carlito

Cambria
Caladea

Arial
Liberation Sans

Times New Roman
Liberation Serif

Courier New
Liberation Mono

)";

}  // namespace

HostFontInfoFileExtracter::HostFontInfoFileExtracter(const std::string& storageFolder)
    : storageFolder_(storageFolder) {}

bool HostFontInfoFileExtracter::Place(const char* name, const std::string& text) const {
    const std::string folder = storageFolder_ + qro_common::getFontInfoStorageName();
    return qro_base::confirmFilePathExists(folder.c_str()) &&
           qro_base::ReplaceFile(folder + name, [&](qro_base::OutputStream& stream) {
               return stream.Write(text.data(), text.size());
           });
}

bool HostFontInfoFileExtracter::ExtractFontChain() {
    return Place(qro_common::getFontChainName(), FONT_CHAINS);
}

bool HostFontInfoFileExtracter::ExtractDefaultFontsList() {
    return Place(qro_common::getDefaultFontsName(), DEFAULT_FONTS);
}

bool HostFontInfoFileExtracter::ExtractScriptDefaultFontsList() {
    return Place(qro_common::getScriptDefaultFontsName(), SCRIPT_DEFAULT_FONTS);
}

}  // namespace qro_host
