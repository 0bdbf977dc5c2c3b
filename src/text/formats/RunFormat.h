#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/colors/Color.h"

namespace qro_text {

// The direct character formatting of a run. What its mask leaves clear comes from the styles.
class RunFormat : public qro_base::Clonable, public qro_common::Existent64 {
public:
    // The mask bits.
    enum PROPERTY : int {
        COLOR = 0,
        SPACING = 1,
        SIZE = 2,
        SIZE_CS = 3,
        WIDTH = 4,
        KERN = 5,
        POSITION = 6,
        HIGHLIGHT_COLOR = 7,
        EFFECT = 8,
        EM = 9,
        BOLD = 10,
        BOLD_CS = 11,
        ITALIC = 12,
        ITALIC_CS = 13,
        CAPS = 14,
        SMALL_CAPS = 15,
        STRIKE = 16,
        DOUBLE_STRIKE = 17,
        OUTLINE = 18,
        SHADOW = 19,
        EMBOSS = 20,
        IMPRINT = 21,
        NO_PROOF = 22,
        SNAP_TO_GRID = 23,
        VANISH = 24,
        WEB_HIDDEN = 25,
        RTL = 26,
        CS = 27,
        HYPEN = 28,
        SPEC_VANISH = 29,
        FLD_VANISH = 30,
        VERT_ALIGN = 31,
        NEED_FONT_FIXUP = 32,
        LIGATURES = 33,
        NUMBER_FORM = 34,
        NUMBER_SPACING = 35,
    };

    enum TOGGLE : int {
        TOGGLE_OFF = 0,
        TOGGLE_ON = 1,
        TOGGLE_INHERITED = 2,
        TOGGLE_INVERTED = 3,
    };

    enum VERT_ALIGN_TYPE : int { BASELINE = 0, SUPERSCRIPT = 1, SUBSCRIPT = 2 };

    RunFormat() = default;
    RunFormat(const RunFormat&) = default;
    RunFormat& operator=(const RunFormat&) = default;

    RunFormat* Clone() const override { return new RunFormat(*this); }
    // The interning order: the mask first, then every value, set or not.
    virtual bool operator<(const RunFormat& other) const;
    virtual bool operator==(const RunFormat& other) const;
    virtual void Reset() { *this = RunFormat(); }
    // Takes over what the source sets; with `overwrite` also where this record sets it itself.
    virtual void Update(const RunFormat& source, bool overwrite);

    // clang-format off
    QRO_FORMAT_INDEX(StyleIndex, styleIndex_)
    QRO_FORMAT_INDEX(RunFontsIndex, runFontsIndex_)
    QRO_FORMAT_INDEX(UnderlineIndex, underlineIndex_)
    QRO_FORMAT_INDEX(BorderIndex, borderIndex_)
    QRO_FORMAT_INDEX(ShadeIndex, shadeIndex_)
    QRO_FORMAT_INDEX(FitTextIndex, fitTextIndex_)
    QRO_FORMAT_INDEX(RunLanguageIndex, runLanguageIndex_)
    QRO_FORMAT_INDEX(AsianLayoutIndex, asianLayoutIndex_)
    QRO_FORMAT_INDEX(TextEffectsIndex, textEffectsIndex_)

    QRO_FORMAT_PROPERTY(COLOR, qro_common::Color, Color, color_, qro_common::Color())
    // Sizes are points, spacing and position twips, the width is percent.
    QRO_FORMAT_PROPERTY(SIZE, float, Size, size_, 0)
    QRO_FORMAT_PROPERTY(SIZE_CS, float, SizeCs, sizeCs_, 0)
    QRO_FORMAT_PROPERTY(SPACING, int16_t, Spacing, spacing_, 0)
    QRO_FORMAT_PROPERTY(WIDTH, uint16_t, Width, width_, 100)
    QRO_FORMAT_PROPERTY(KERN, uint16_t, Kern, kern_, 0)
    QRO_FORMAT_PROPERTY(POSITION, int16_t, Position, position_, 0)
    QRO_FORMAT_PROPERTY(HIGHLIGHT_COLOR, uint8_t, HightlightColor, hightlightColor_, 0)
    QRO_FORMAT_PROPERTY(EFFECT, uint8_t, Effect, effect_, 0)
    QRO_FORMAT_PROPERTY(EM, uint8_t, Em, em_, 0)
    QRO_FORMAT_PROPERTY(VERT_ALIGN, uint8_t, VertAlign, vertAlign_, 0)
    QRO_FORMAT_PROPERTY(NEED_FONT_FIXUP, uint8_t, NeedFontFixup, needFontFixup_, 0)
    // How fonts shape letters and digits, for other programs: the places of the words in DOCX files.
    QRO_FORMAT_PROPERTY(LIGATURES, uint8_t, Ligatures, ligatures_, 0)
    QRO_FORMAT_PROPERTY(NUMBER_FORM, uint8_t, NumberForm, numberForm_, 0)
    QRO_FORMAT_PROPERTY(NUMBER_SPACING, uint8_t, NumberSpacing, numberSpacing_, 0)

    QRO_FORMAT_FLAG(DOUBLE_STRIKE, DoubleStrike, 0)
    QRO_FORMAT_FLAG(NO_PROOF, NoProof, 1)
    QRO_FORMAT_FLAG(SNAP_TO_GRID, SnapToGrid, 2)
    QRO_FORMAT_FLAG(WEB_HIDDEN, WebHidden, 3)
    QRO_FORMAT_FLAG(RTL, Rtl, 4)
    QRO_FORMAT_FLAG(CS, Cs, 5)
    QRO_FORMAT_FLAG(HYPEN, Hypen, 6)
    QRO_FORMAT_FLAG(SPEC_VANISH, SpecVanish, 7)
    QRO_FORMAT_FLAG(FLD_VANISH, FldVanish, 8)

// A TOGGLE; a bool stands for off and on.
#define QRO_RUN_TOGGLE(Name, property) \
public: \
    int Get##Name() const { return GetToggle(property); } \
    void Set##Name(int toggle) { SetToggle(property, toggle); } \
    bool Has##Name() const { return IsMarked(property); } \
    void Clear##Name() { \
        SetToggle(property, TOGGLE_OFF); \
        Unmark(property); \
    }

    QRO_RUN_TOGGLE(Bold, BOLD)
    QRO_RUN_TOGGLE(BoldCs, BOLD_CS)
    QRO_RUN_TOGGLE(Italic, ITALIC)
    QRO_RUN_TOGGLE(ItalicCs, ITALIC_CS)
    QRO_RUN_TOGGLE(Caps, CAPS)
    QRO_RUN_TOGGLE(SmallCaps, SMALL_CAPS)
    QRO_RUN_TOGGLE(Strike, STRIKE)
    QRO_RUN_TOGGLE(Outline, OUTLINE)
    QRO_RUN_TOGGLE(Shadow, SHADOW)
    QRO_RUN_TOGGLE(Emboss, EMBOSS)
    QRO_RUN_TOGGLE(Imprint, IMPRINT)
    QRO_RUN_TOGGLE(Vanish, VANISH)
#undef QRO_RUN_TOGGLE
    // clang-format on

    // The toggle of one of the twelve toggle properties.
    int GetToggle(PROPERTY property) const {
        return toggles_ >> ToggleShift(property) & 3;
    }
    void SetToggle(PROPERTY property, int toggle);

private:
    // Only SnapToGrid.
    static constexpr uint32_t INITIAL_FLAGS = 1u << 2;

    // Two bits a toggle, in mask order; the flags that stand between them in the mask are left out.
    static constexpr int ToggleShift(PROPERTY property) {
        const int flagsBefore = property > IMPRINT ? 3 : property > STRIKE ? 1 : 0;
        return 2 * (property - BOLD - flagsBefore);
    }
    auto Key() const;

    uint32_t flags_ = INITIAL_FLAGS;
    uint32_t toggles_ = 0;
};

}  // namespace qro_text
