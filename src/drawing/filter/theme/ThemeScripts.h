#pragma once

#include <string_view>

namespace qro_drawing_filter {

// The scripts for which a theme names fonts of their own, and the identifiers under which font
// schemes keep them.
struct ThemeScript {
    std::u16string_view code;
    int id;
};

constexpr ThemeScript THEME_SCRIPTS[] = {
    {u"Jpan", 0x411}, {u"Hang", 0x412}, {u"Hans", 0x804}, {u"Hant", 0x404}, {u"Arab", 0x401},
    {u"Hebr", 0x40D}, {u"Thai", 0x41E}, {u"Ethi", 0x473}, {u"Beng", 0x445}, {u"Gujr", 0x447},
    {u"Khmr", 0x453}, {u"Knda", 0x44B}, {u"Guru", 0x474}, {u"Cans", 0x403}, {u"Cher", 0x45C},
    {u"Yiii", 0x478}, {u"Tibt", 0x451}, {u"Thaa", 0x41F}, {u"Deva", 0x465}, {u"Telu", 0x44A},
    {u"Taml", 0x449}, {u"Syrc", 0x45A}, {u"Orya", 0x448}, {u"Mlym", 0x44C}, {u"Laoo", 0x454},
    {u"Sinh", 0x459}, {u"Mong", 0x450}, {u"Viet", 0x42A}, {u"Uigh", 0x422}, {u"Geor", 0x437},
};

}  // namespace qro_drawing_filter
