#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "platform/standin/metafile/GdiObjects.h"

/// A character of a record's text and the number of units that it takes there, each of which has a
/// width of its own.
struct GdiLetter {
    char32_t character;
    size_t units;
};

/// Text in the encoding of a font's character set.
std::vector<GdiLetter> GdiDecodeBytes(std::span<const uint8_t> text, const GdiFont& font);
/// UTF-16, little-endian.
std::vector<GdiLetter> GdiDecodeWords(std::span<const uint8_t> text, const GdiFont& font);
/// The code by which a font of symbols knows a decoded character; 0 for one that it hasn't.
uint8_t GdiSymbolCode(char32_t character, const GdiFont& font);
/// What comes before the first 0, in UTF-8.
std::string GdiToName(std::span<const GdiLetter> letters);
