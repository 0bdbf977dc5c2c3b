#pragma once

#include <cstdint>

#include "base/Clonable.h"

namespace qro_text {

// The fonts of a run for its four script classes. A slot holds a font index of the font manager,
// or a theme font selector when its theme flag is set.
class RunFonts final : public qro_base::Clonable {
public:
    enum SLOT : int { ASCII = 0, EAST_ASIA = 1, H_ANSI = 2, CS = 3 };
    enum HINT : int { HINT_EAST_ASIA = 1, HINT_CS = 2, HINT_DEFAULT = 4 };
    enum THEME_FONT : int { THEME_LATIN = 0, THEME_CS = 1, THEME_EAST_ASIA = 2 };

    RunFonts() = default;
    RunFonts(int ascii, int eastAsia, int hAnsi, int cs, int hint, unsigned char themeFlags)
        : slots_{ascii, eastAsia, hAnsi, cs},
          hint_(static_cast<int8_t>(hint)),
          themeFlags_(themeFlags) {}

    RunFonts* Clone() const override { return new RunFonts(*this); }

    // The one that shows a character.
    static SLOT GetSlot(char16_t character);

    int GetFont(SLOT slot) const { return slots_[slot]; }
    void SetFont(SLOT slot, int font) { slots_[slot] = font; }
    int GetAscii() const { return slots_[ASCII]; }
    void SetAscii(int font) { slots_[ASCII] = font; }
    int GetEastAsia() const { return slots_[EAST_ASIA]; }
    void SetEastAsia(int font) { slots_[EAST_ASIA] = font; }
    int GetHAnsi() const { return slots_[H_ANSI]; }
    void SetHAnsi(int font) { slots_[H_ANSI] = font; }
    int GetCs() const { return slots_[CS]; }
    void SetCs(int font) { slots_[CS] = font; }
    // Which font class wins for ambiguous characters.
    int GetHint() const { return hint_; }
    void SetHint(int hint) { hint_ = static_cast<int8_t>(hint); }

    // Two bits a slot, ASCII lowest: the slot names a theme font; it is the major one.
    unsigned char GetThemeFlags() const { return themeFlags_; }
    void SetThemeFlags(unsigned char flags) { themeFlags_ = flags; }
    bool IsThemeFont(SLOT slot) const { return themeFlags_ >> 2 * slot & 1; }
    bool IsMajorFont(SLOT slot) const { return themeFlags_ >> (2 * slot + 1) & 1; }
    void SetThemeFont(SLOT slot, THEME_FONT font, bool major);

    bool operator==(const RunFonts& other) const;
    bool operator<(const RunFonts& other) const;

private:
    auto Key() const;

    int slots_[4] = {};
    int8_t hint_ = 0;
    uint8_t themeFlags_ = 0;
};

}  // namespace qro_text
