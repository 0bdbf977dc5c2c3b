#pragma once

#include <string>

#include "platform/standin/skia/SkRefCnt.h"
#include "platform/standin/skia/SkTypeface.h"

/// Finds the typefaces of the system by their names. Safe to use from several threads.
class FontFinder {
public:
    struct Request {
        std::string name;
        bool isBold = false;
        bool isItalic = false;

        auto operator<=>(const Request&) const = default;
    };

    /// Fonts that the system itself may not know.
    static void SetExtraFonts(const char* const* paths, const char* const* names, int count);

    /// The closest typeface; none only on a system without fonts.
    static SkRefPtr<SkTypeface> Find(const Request& request);
    /// One that can show the character, or none.
    static SkRefPtr<SkTypeface> FindFor(char32_t character, const Request& request);
};
