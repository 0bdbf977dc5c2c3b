/*
 * Merges one run's formatting into another and gives the records an equality and an order. Update
 * treats the fields by how they are stored: indexes count as set when they aren't negative, while
 * plain values, toggles and flags go by the mask. Fields are listed by hand in Update and in Key,
 * so a new one must be added to both, or merging drops it and records that differ in it compare
 * equal.
 */
#include "text/formats/RunFormat.h"

#include <functional>
#include <tuple>

namespace qro_text {

namespace {

// Update walks this list, so a toggle that is left out is never merged.
constexpr RunFormat::PROPERTY TOGGLES[] = {
    RunFormat::BOLD,   RunFormat::BOLD_CS,    RunFormat::ITALIC,  RunFormat::ITALIC_CS,
    RunFormat::CAPS,   RunFormat::SMALL_CAPS, RunFormat::STRIKE,  RunFormat::OUTLINE,
    RunFormat::SHADOW, RunFormat::EMBOSS,     RunFormat::IMPRINT, RunFormat::VANISH,
};

}  // namespace

void RunFormat::SetToggle(PROPERTY property, int toggle) {
    const int shift = ToggleShift(property);
    // Masking to two bits keeps a larger number out of the neighbouring toggles. ITALIC has shift
    // 4, so TOGGLE_INVERTED sets 0x30.
    toggles_ = (toggles_ & ~(3u << shift)) | (static_cast<uint32_t>(toggle) & 3u) << shift;
    Mark(property);
}

void RunFormat::Update(const RunFormat& source, bool overwrite) {
    const auto takeIndex = [&](int RunFormat::*index) {
        if (source.*index >= 0 && (overwrite || this->*index < 0))
            this->*index = source.*index;
    };
    takeIndex(&RunFormat::styleIndex_);
    takeIndex(&RunFormat::runFontsIndex_);
    takeIndex(&RunFormat::underlineIndex_);
    takeIndex(&RunFormat::borderIndex_);
    takeIndex(&RunFormat::shadeIndex_);
    takeIndex(&RunFormat::fitTextIndex_);
    takeIndex(&RunFormat::runLanguageIndex_);
    takeIndex(&RunFormat::asianLayoutIndex_);
    takeIndex(&RunFormat::textEffectsIndex_);

    const auto isTaken = [&](PROPERTY property) {
        return source.IsMarked(property) && (overwrite || !IsMarked(property));
    };
    // Copies the field and marks it together, as a value without its mask bit would count as
    // unset.
    const auto take = [&](PROPERTY property, auto RunFormat::*value) {
        if (isTaken(property)) {
            this->*value = source.*value;
            Mark(property);
        }
    };
    take(COLOR, &RunFormat::color_);
    take(SIZE, &RunFormat::size_);
    take(SIZE_CS, &RunFormat::sizeCs_);
    take(SPACING, &RunFormat::spacing_);
    take(WIDTH, &RunFormat::width_);
    take(KERN, &RunFormat::kern_);
    take(POSITION, &RunFormat::position_);
    take(HIGHLIGHT_COLOR, &RunFormat::hightlightColor_);
    take(EFFECT, &RunFormat::effect_);
    take(EM, &RunFormat::em_);
    take(VERT_ALIGN, &RunFormat::vertAlign_);
    take(NEED_FONT_FIXUP, &RunFormat::needFontFixup_);
    take(LIGATURES, &RunFormat::ligatures_);
    take(NUMBER_FORM, &RunFormat::numberForm_);
    take(NUMBER_SPACING, &RunFormat::numberSpacing_);

    // The merged record has no styles below it to inherit from or to invert.
    for (PROPERTY toggle : TOGGLES) {
        // Only TOGGLE_ON stays on; inherited and inverted toggles are stored as off.
        if (isTaken(toggle))
            SetToggle(toggle, source.GetToggle(toggle) == TOGGLE_ON ? TOGGLE_ON : TOGGLE_OFF);
    }

    // Flags share one word, so they go through their setters instead of a member pointer.
    if (isTaken(DOUBLE_STRIKE))
        SetDoubleStrike(source.GetDoubleStrike());
    if (isTaken(NO_PROOF))
        SetNoProof(source.GetNoProof());
    if (isTaken(SNAP_TO_GRID))
        SetSnapToGrid(source.GetSnapToGrid());
    if (isTaken(WEB_HIDDEN))
        SetWebHidden(source.GetWebHidden());
    if (isTaken(RTL)) {
        // Text that doesn't read from right to left doesn't carry the property at all.
        SetRtl(source.GetRtl());
        // With `overwrite`, a source that says off therefore removes both the value and the mark
        // of a record that was on.
        if (!GetRtl())
            Unmark(RTL);
    }
    if (isTaken(CS))
        SetCs(source.GetCs());
    if (isTaken(HYPEN))
        SetHypen(source.GetHypen());
    if (isTaken(SPEC_VANISH))
        SetSpecVanish(source.GetSpecVanish());
    if (isTaken(FLD_VANISH))
        SetFldVanish(source.GetFldVanish());
}

auto RunFormat::Key() const {
    // The colour is held by reference, so the key must not outlive the record.
    return std::make_tuple(
        GetMask(), flags_, toggles_, styleIndex_, runFontsIndex_, underlineIndex_, borderIndex_,
        shadeIndex_, fitTextIndex_, runLanguageIndex_, asianLayoutIndex_, textEffectsIndex_,
        std::cref(color_), spacing_, size_, sizeCs_, width_, kern_, position_, hightlightColor_,
        effect_, em_, vertAlign_, needFontFixup_, ligatures_, numberForm_, numberSpacing_);
}

bool RunFormat::operator==(const RunFormat& other) const {
    return Key() == other.Key();
}

bool RunFormat::operator<(const RunFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_text
