/*
 * Works out the new direct format of a run from what it shows now and what a change asks for.
 * MergeRunFormat starts with a copy of the direct format, and the merge helpers write into it
 * where the resolved look differs from the wanted one, so properties that already fit add nothing.
 * Relative steps are turned into values here, within the limits. A style comes last, since it may
 * clear what the helpers have just written.
 */
#include "write/ctrl/editing/formats/RunFormatMerge.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>

#include "text/formats/RunFormat.h"
#include "write/model/Document.h"
#include "write/model/resolvers/ShownFont.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::RunFormat;
using qro_write_filter::RunFormatResolver;
using Limits = FormatModifier::Limits;

namespace {

// One on/off property: where the change and the result keep it, how to ask the run whether it
// shows, and which others cannot stand beside it.
struct Toggle {
    RunFormat::PROPERTY property;
    bool (RunFormatResolver::*isOn)() const;
    // Which others it puts an end to, as mask bits.
    uint64_t excluded = 0;
};

// The property values serve as bit positions, so those used here have to be below 64. Values 3 and
// 5, for instance, would give the mask 0x28.
constexpr uint64_t bits(std::initializer_list<RunFormat::PROPERTY> properties) {
    uint64_t mask = 0;
    for (RunFormat::PROPERTY property : properties)
        mask |= uint64_t{1} << property;
    return mask;
}

// Exclusions are listed on both sides: CAPS names SMALL_CAPS and the other way round. A new pair
// needs both entries, or the result depends on which one is turned on last.
constexpr Toggle TOGGLES[] = {
    {RunFormat::STRIKE, &RunFormatResolver::IsStrike},
    {RunFormat::CAPS, &RunFormatResolver::IsCaps, bits({RunFormat::SMALL_CAPS})},
    {RunFormat::SMALL_CAPS, &RunFormatResolver::IsSmallCaps, bits({RunFormat::CAPS})},
    {RunFormat::OUTLINE, &RunFormatResolver::IsOutline,
     bits({RunFormat::EMBOSS, RunFormat::IMPRINT})},
    {RunFormat::SHADOW, &RunFormatResolver::IsShadow,
     bits({RunFormat::EMBOSS, RunFormat::IMPRINT})},
    {RunFormat::EMBOSS, &RunFormatResolver::IsEmboss,
     bits({RunFormat::OUTLINE, RunFormat::SHADOW, RunFormat::IMPRINT})},
    {RunFormat::IMPRINT, &RunFormatResolver::IsImprint,
     bits({RunFormat::OUTLINE, RunFormat::SHADOW, RunFormat::EMBOSS})},
};

// Compares with the resolved look, not with the direct format, so a property that comes from a
// style can be turned off by a direct one.
void mergeToggles(const RunFormatResolver& run, const RunFormat& change, RunFormat& result) {
    for (const Toggle& toggle : TOGGLES) {
        const bool wanted = change.GetToggle(toggle.property) == RunFormat::TOGGLE_ON;
        if (!change.IsMarked(toggle.property) || wanted == (run.*toggle.isOn)())
            continue;
        result.SetToggle(toggle.property, wanted);
        for (const Toggle& other : TOGGLES) {
            // Others are turned off only when this one is turned on and they show in the run.
            // EMBOSS on a run with a shadow sets EMBOSS on and SHADOW off, and leaves OUTLINE
            // unwritten if it does not show.
            if (wanted && toggle.excluded >> other.property & 1 && (run.*other.isOn)())
                result.SetToggle(other.property, RunFormat::TOGGLE_OFF);
        }
    }
}

// One step up or down. What lies beyond the limit already stays.
template <typename T>
T stepUp(T value, T stepped, T maximum) {
    // The inner call holds the step to the maximum, the outer one keeps a value that is already
    // above it. With a maximum of 40, 30 stepped to 50 gives 40, while 60 stays 60.
    return std::max(value, std::min(stepped, maximum));
}
template <typename T>
T stepDown(T value, T stepped, T minimum) {
    // The mirror of stepUp: a value already below the minimum is not raised to it.
    return std::min(value, std::max(stepped, minimum));
}

// The wanted size is either a marker for a step or the size itself, which is returned without
// regard to the limits. Steps end on whole sizes: up from 10.5 gives 11. Down, the added half
// makes 10.5 go to 10 and not to 9, while 10 goes to 9.
float findSize(float current, float wanted, const Limits& limits) {
    constexpr float HALF = 0.5f;
    if (wanted == FormatModifier::INCREASE_FONT_SIZE)
        return stepUp(current, std::trunc(current) + 1, limits.maximumSize);
    if (wanted == FormatModifier::DECREASE_FONT_SIZE)
        return stepDown(current, std::trunc(current + HALF) - 1, limits.minimumSize);
    return wanted;
}

// For all scripts: text in others may come into the run.
void mergeFont(const RunFormatResolver& run, const RunFormat& change, const Limits& limits,
               RunFormat& result) {
    const qro_write_filter::ShownFont font(run);
    // The branch is entered when the wanted state differs from the shown one, so the opposite of
    // the shown state is the wanted one.
    if (change.HasBold() && (change.GetBold() == RunFormat::TOGGLE_ON) != font.bold) {
        result.SetBold(!font.bold);
        result.SetBoldCs(!font.bold);
    }
    if (change.HasItalic() && (change.GetItalic() == RunFormat::TOGGLE_ON) != font.italic) {
        result.SetItalic(!font.italic);
        result.SetItalicCs(!font.italic);
    }
    // The shown size decides whether anything changes, but the two stored sizes step from their
    // own values. Sizes of 10 and 12 become 11 and 13 and keep their distance.
    if (change.HasSize() && findSize(font.size, change.GetSize(), limits) != font.size) {
        result.SetSize(findSize(run.GetSize(), change.GetSize(), limits));
        result.SetSizeCs(findSize(run.GetSizeCs(), change.GetSize(), limits));
    }
}

// 20 twips are one point.
constexpr int TWIPS_PER_STEP = 20;

// Like findSize, takes a marker or a plain value. A step adds or takes away a point without
// rounding: 30 becomes 50, or 10.
int findSpacing(int current, int wanted, const Limits& limits) {
    if (wanted == FormatModifier::INCREASE_FONT_SPACING)
        return stepUp(current, current + TWIPS_PER_STEP, limits.maximumSpacing);
    if (wanted == FormatModifier::DECREASE_FONT_SPACING)
        return stepDown(current, current - TWIPS_PER_STEP, limits.minimumSpacing);
    return wanted;
}

int findPosition(int current, int wanted, const Limits& limits) {
    if (wanted == FormatModifier::INCREASE_FONT_POSITION)
        return stepUp(current, current + TWIPS_PER_STEP, limits.maximumPosition);
    if (wanted == FormatModifier::DECREASE_FONT_POSITION)
        return stepDown(current, current - TWIPS_PER_STEP, limits.minimumPosition);
    return wanted;
}

// Width goes by single units, not by twips.
int findWidth(int current, int wanted, const Limits& limits) {
    if (wanted == FormatModifier::INCREASE_FONT_WIDTH)
        return stepUp(current, current + 1, limits.maximumWidth);
    if (wanted == FormatModifier::DECREASE_FONT_WIDTH)
        return stepDown(current, current - 1, limits.minimumWidth);
    return wanted;
}

// Each measure is resolved to its final value before the comparison, so a step that the limit
// stops writes nothing. The values are narrowed to 16 bits when stored, and the limits have to fit
// that.
void mergeMeasures(const RunFormatResolver& run, const RunFormat& change, const Limits& limits,
                   RunFormat& result) {
    if (change.HasSpacing()) {
        const int spacing = findSpacing(run.GetSpacing(), change.GetSpacing(), limits);
        if (spacing != run.GetSpacing())
            result.SetSpacing(static_cast<int16_t>(spacing));
    }
    if (change.HasPosition()) {
        const int position = findPosition(run.GetPosition(), change.GetPosition(), limits);
        if (position != run.GetPosition())
            result.SetPosition(static_cast<int16_t>(position));
    }
    if (change.HasWidth()) {
        const int width = findWidth(run.GetWidth(), change.GetWidth(), limits);
        if (width != run.GetWidth())
            result.SetWidth(static_cast<uint16_t>(width));
    }
}

// Plain values without steps or exclusions: each is copied if the change has it and the run shows
// another.
void mergeLooks(const RunFormatResolver& run, const RunFormat& change, RunFormat& result) {
    if (change.HasDoubleStrike() && change.GetDoubleStrike() != run.IsDoubleStrike())
        result.SetDoubleStrike(change.GetDoubleStrike());
    if (change.HasUnderlineIndex() && change.GetUnderlineIndex() != run.GetUnderlineIndex())
        result.SetUnderlineIndex(change.GetUnderlineIndex());
    if (change.HasVertAlign() && change.GetVertAlign() != run.GetVertAlign())
        result.SetVertAlign(change.GetVertAlign());
    if (change.HasHightlightColor() && change.GetHightlightColor() != run.GetHightlightColor())
        result.SetHightlightColor(change.GetHightlightColor());
    if (change.HasEm() && change.GetEm() != run.GetEm())
        result.SetEm(change.GetEm());
    if (change.HasColor() && !change.GetColor().LooksLike(run.GetColor())) {
        const qro_common::Color& color = change.GetColor();
        // An automatic colour is kept as it is, since it has no fixed value; others are reduced to
        // their RGB value.
        result.SetColor(color.IsAutomatic() ? color
                                            : qro_common::Color(color.GetRGB(nullptr, nullptr)));
    }
}

}  // namespace

RunFormat MergeRunFormat(const qro_write::Document& document, const RunFormatResolver& run,
                         const RunFormat& direct, const RunFormat& change, const Limits& limits) {
    RunFormat result = direct;
    auto& fonts = document.GetFormatManager().GetRunFonts();
    if (change.HasRunFontsIndex() && change.GetRunFontsIndex() != run.GetFontIndex(fonts))
        result.SetRunFontsIndex(change.GetRunFontsIndex());
    mergeFont(run, change, limits, result);
    mergeToggles(run, change, result);
    mergeLooks(run, change, result);
    mergeMeasures(run, change, limits, result);
    // This has to follow the merges: a style with a run format of its own also removes what they
    // wrote, apart from what RemoveRunFormat keeps. The index is set after that, as
    // RemoveRunFormat may have put the old style back.
    if (change.HasStyleIndex()) {
        const qro_write::Style* style = document.GetStyleManager().GetStyle(change.GetStyleIndex());
        if (style && style->HasRunFormatIndex())
            result = RemoveRunFormat(document, result);
        result.SetStyleIndex(change.GetStyleIndex());
    }
    return result;
}

// Builds up from an empty format instead of clearing the given one, so a property not named here
// is dropped.
RunFormat RemoveRunFormat(const qro_write::Document& document, const RunFormat& format) {
    RunFormat rest;
    // A linked style is the look of another paragraph.
    const qro_write::Style* style = document.GetStyleManager().GetStyle(format.GetStyleIndex());
    if (style && style->GetLink().empty())
        rest.SetStyleIndex(format.GetStyleIndex());
    rest.SetRunLanguageIndex(format.GetRunLanguageIndex());
    if (format.HasHightlightColor())
        rest.SetHightlightColor(format.GetHightlightColor());
    if (format.HasVertAlign())
        rest.SetVertAlign(format.GetVertAlign());
    if (format.HasPosition())
        rest.SetPosition(format.GetPosition());
    KeepDirection(format, rest);
    return rest;
}

// Clearing first matters when the direct format has no direction: the other one must then not keep
// its own.
void KeepDirection(const RunFormat& direct, RunFormat& format) {
    format.ClearRtl();
    if (direct.HasRtl())
        format.SetRtl(direct.GetRtl());
}

}  // namespace qro_write_ctrl
