/*
 * Pairs words with numeric codes in tables that are searched in two directions. Readers look for a
 * word and take its code, so several words may share one. GetWord looks for a code and returns its
 * first word, so the order of entries with equal codes decides what is written. The codes are
 * plain integers that readers cast to enumerations, so a changed number changes the meaning
 * without any type check.
 */
#pragma once

#include <span>
#include <string_view>

// The words of VML attributes and styles, for readers and writers. Of several words for one code
// the first is the usual one.
namespace qro_drawing_filter::vml_words {

struct Entry {
    std::u16string_view word;
    int code;
};

// The codes differ from those of Y_ALIGNMENTS: "center" is 1 here and 2 there, so neither table
// can stand in for the other.
inline constexpr Entry X_ALIGNMENTS[] = {
    {u"left", 0},   {u"center", 1},  {u"right", 2},
    {u"inside", 3}, {u"outside", 4}, {u"absolute", 255},
};

inline constexpr Entry Y_ALIGNMENTS[] = {
    {u"inline", 0}, {u"top", 1},     {u"center", 2},     {u"bottom", 3},
    {u"inside", 4}, {u"outside", 5}, {u"absolute", 255},
};

// Code 0 has four words, and "column" must stay before "text", "line" and "paragraph" for GetWord
// to choose it. In the same way 5 gives "left-margin-area" and 7 "right-margin-area".
inline constexpr Entry HORIZONTAL_ANCHORS[] = {
    {u"char", 1},
    {u"column", 0},
    {u"text", 0},
    {u"page", 3},
    {u"margin", 2},
    {u"line", 0},
    {u"paragraph", 0},
    {u"inner-margin-area", 4},
    {u"outer-margin-area", 6},
    {u"left-margin-area", 5},
    {u"right-margin-area", 7},
    {u"bottom-margin-area", 7},
    {u"top-margin-area", 5},
};

// Here "text" and "paragraph" are 11 and "line" is 10, where HORIZONTAL_ANCHORS has 0 for them.
// For 11 GetWord gives "text", the first of three.
inline constexpr Entry VERTICAL_ANCHORS[] = {
    {u"text", 11},
    {u"char", 11},
    {u"column", 0},
    {u"page", 3},
    {u"margin", 2},
    {u"line", 10},
    {u"paragraph", 11},
    {u"inner-margin-area", 4},
    {u"outer-margin-area", 6},
    {u"bottom-margin-area", 8},
    {u"top-margin-area", 9},
    {u"left-margin-area", 9},
    {u"right-margin-area", 8},
};

inline constexpr Entry WRAP_TYPES[] = {
    {u"none", 0},    {u"square", 1},  {u"tight", 2},        {u"behind", 3},
    {u"infront", 4}, {u"through", 5}, {u"topAndBottom", 6},
};

inline constexpr Entry COLORS[] = {
    {u"black", 0x000000},  {u"silver", 0xC0C0C0}, {u"gray", 0x808080},   {u"white", 0xFFFFFF},
    {u"maroon", 0x800000}, {u"red", 0xFF0000},    {u"purple", 0x800080}, {u"fuchsia", 0xFF00FF},
    {u"green", 0x008000},  {u"lime", 0x00FF00},   {u"olive", 0x808000},  {u"yellow", 0xFFFF00},
    {u"navy", 0x000080},   {u"blue", 0x0000FF},   {u"teal", 0x008080},   {u"aqua", 0x00FFFF},
};

// The codes are those of VMLValueImporter::FillWord, which GetFillType casts them to. No code
// repeats, so the order is free.
inline constexpr Entry FILLS[] = {
    {u"gradient", 0}, {u"gradientRadial", 1}, {u"gradientCenter", 2},
    {u"solid", 4},    {u"background", 5},     {u"gradientUnscaled", 3},
    {u"tile", 6},     {u"pattern", 7},        {u"frame", 8},
};

// "shortDot" must stay before "1 1": both read as 2, but GetWord gives only the first.
inline constexpr Entry DASHES[] = {
    {u"solid", 0},
    {u"dot", 5},
    {u"dash", 6},
    {u"longdash", 7},
    {u"dashDot", 8},
    {u"longDashDot", 9},
    {u"longDashDotDot", 10},
    {u"shortDash", 1},
    {u"shortDot", 2},
    {u"1 1", 2},
    {u"shortDashDot", 3},
    {u"shortDashDotDot", 4},
};

inline constexpr Entry LINES[] = {
    {u"single", 0},    {u"thinThin", 1},         {u"thickThin", 2},
    {u"thinThick", 3}, {u"thickBetweenThin", 4},
};

inline constexpr Entry ARROWS[] = {
    {u"none", 0}, {u"open", 1}, {u"classic", 2}, {u"diamond", 3}, {u"oval", 4}, {u"block", 5},
};

// No word has 0 or 3, so a looked-up 0 means an unknown formula, and GetWord finds nothing for 3.
inline constexpr Entry FORMULAS[] = {
    {u"val", 1},       {u"sum", 2},       {u"prod", 4},     {u"mid", 5},    {u"abs", 6},
    {u"min", 7},       {u"max", 8},       {u"if", 9},       {u"sqrt", 10},  {u"mod", 11},
    {u"sin", 12},      {u"cos", 13},      {u"tan", 14},     {u"atan2", 15}, {u"sinatan2", 16},
    {u"cosatan2", 17}, {u"sumangle", 18}, {u"ellipse", 19},
};

inline constexpr Entry TEXT_FLOWS[] = {
    {u"horizontal", 0},
    {u"vertical", 1},
    {u"horizontal-ideographic", 3},
    {u"vertical-ideographic", 4},
};

inline constexpr Entry TEXT_ANCHORS[] = {{u"top", 0}, {u"middle", 1}, {u"bottom", 2}};

// The usual word for the code; empty when it has none.
constexpr std::u16string_view GetWord(std::span<const Entry> entries, int code) {
    for (const Entry& entry : entries) {
        if (entry.code == code)
            return entry.word;
    }
    return {};
}

}  // namespace qro_drawing_filter::vml_words
