/*
 * Works out the character properties of a run that need more than the uppermost value: toggles,
 * fonts, colour and languages. Toggles are settled by the direct format, then by the document's
 * default, then by the groups of styles. Fonts are collected slot by slot from the top of the
 * stack down, with -1 for a slot that is still open, and then from ever more general fallbacks.
 * Fonts and languages end up in a pool passed in by the caller, and the answer is their index
 * there.
 */
#include "write/model/resolvers/RunFormatResolver.h"

#include "fonts/FontManager.h"

namespace qro_write_filter {

namespace {

using qro_common::Color;
using qro_common::ColorValue;
using qro_common::FontScheme;
using qro_common::RunLanguage;
using qro_text::RunFonts;

// The helpers below all walk this list. A slot missing here would be neither filled nor noticed by
// HasAllFonts.
constexpr RunFonts::SLOT FONT_SLOTS[] = {RunFonts::ASCII, RunFonts::EAST_ASIA, RunFonts::H_ANSI,
                                         RunFonts::CS};

// The document's own fonts. A slot that refers to the theme is left open, because these fonts stand
// in where the theme has none.
RunFonts GetDefaultRunFonts(const qro_write::Document& document) {
    RunFonts fonts(-1, -1, -1, -1, -1, 0);
    const int index = document.GetDefaultRunFontsIndex();
    if (index < 0)
        return fonts;
    const RunFonts& defaults = *document.GetFormatManager().GetRunFonts().Get(index);
    for (const RunFonts::SLOT slot : FONT_SLOTS) {
        if (!defaults.IsThemeFont(slot))
            fonts.SetFont(slot, defaults.GetFont(slot));
    }
    fonts.SetHint(defaults.GetHint());
    return fonts;
}

RunFonts::THEME_FONT GetThemeFont(RunFonts::SLOT slot) {
    switch (slot) {
    case RunFonts::EAST_ASIA:
        return RunFonts::THEME_EAST_ASIA;
    case RunFonts::CS:
        return RunFonts::THEME_CS;
    default:
        return RunFonts::THEME_LATIN;
    }
}

// The character type by which the font manager knows its default font for a slot.
int GetCharType(RunFonts::SLOT slot) {
    switch (slot) {
    case RunFonts::EAST_ASIA:
        return 1;
    case RunFonts::H_ANSI:
        return 4;
    case RunFonts::CS:
        return 5;
    default:
        return 0;
    }
}

// Asks only for slots that are still below 0, so what an earlier call has filled stays. A callback
// that answers -1 leaves the slot to the next call, which makes the order of the calls the order
// of precedence.
template <typename FontOfSlot>
void FillOpenSlots(RunFonts& fonts, FontOfSlot&& fontOfSlot) {
    for (const RunFonts::SLOT slot : FONT_SLOTS) {
        if (fonts.GetFont(slot) < 0)
            fonts.SetFont(slot, fontOfSlot(slot));
    }
}

bool HasAllFonts(const RunFonts& fonts) {
    for (const RunFonts::SLOT slot : FONT_SLOTS) {
        if (fonts.GetFont(slot) < 0)
            return false;
    }
    return true;
}

} // namespace

// The default run format and the default fonts are looked up once, here. A resolver made before
// the document gets or changes them goes on with the old state.
RunFormatResolver::RunFormatResolver(const qro_write::Document& document)
    : FormatResolver(document),
      hasDefaultRunFormat_(document.GetDefaultRunFormatIndex() >= 0),
      themeFontLanguages_(document.GetThemeManager().GetThemeFontLanguages()),
      defaultRunFonts_(GetDefaultRunFonts(document)) {}

bool RunFormatResolver::GetToggleValue(ToggleGetter getter, int property, bool unset) const {
    // Only the last format of group 0, its uppermost, can decide directly. The check of the
    // default further down takes the lowest format of the whole stack for the document's default,
    // so when the document has one it must have been pushed first, or a style would be read in its
    // place.
    if (GetGroupCount() > 0 && !GetGroup(0).empty()) {
        if (const auto direct = GetAbsoluteToggle(GetGroup(0).back(), property, getter))
            return *direct;
    }
    // A default that is off is as good as none: styles may switch the property on.
    if (hasDefaultRunFormat_ && !GetFormats().empty() &&
        GetAbsoluteToggle(GetFormats().front(), property, getter).value_or(false)) {
        return true;
    }
    return ResolveToggle(property, hasDefaultRunFormat_ ? 1 : 0, unset, [&](Formats group) {
        return GetStyleToggleValue(getter, property, group, unset);
    });
}

// A direct format or a derived style may keep or switch what the styles below it say.
bool RunFormatResolver::GetStyleToggleValue(ToggleGetter getter, int property, Formats group,
                                            bool unset) {
    // Remembers whether the inverting formats passed so far add up to a switch, which is applied
    // to the first on or off below them. Inverted above on gives false, inverted above off gives
    // true, and two inverted above on give true again.
    bool isInverted = false;
    for (auto format = group.rbegin(); format != group.rend(); ++format) {
        if (!*format || !(*format)->IsMarked(property))
            continue;
        switch (((*format)->*getter)()) {
        case Format::TOGGLE_OFF:
            return isInverted;
        case Format::TOGGLE_ON:
            return !isInverted;
        case Format::TOGGLE_INVERTED:
            isInverted = !isInverted;
            break;
        // Other values settle nothing, and the walk goes on to the next lower format.
        default:
            break;
        }
    }
    // No format said on or off, so the inversions apply to unset: with unset false, one of them
    // gives true and two give false.
    return unset != isInverted;
}

bool RunFormatResolver::IsToggleExists(ToggleGetter getter, int property) const {
    for (const Format* format : FromTop()) {
        // Relies on the order of the toggle values, where those from TOGGLE_INHERITED on depend on
        // lower formats. The search goes through the whole stack, so such a value counts even
        // below a format that says on or off.
        if (format && format->IsMarked(property) &&
            (format->*getter)() >= Format::TOGGLE_INHERITED)
            return true;
    }
    return false;
}

bool RunFormatResolver::IsToggleExists(unsigned int property) const {
    switch (property) {
    case Format::BOLD:
        return IsToggleExists(&Format::GetBold, Format::BOLD);
    case Format::BOLD_CS:
        return IsToggleExists(&Format::GetBoldCs, Format::BOLD_CS);
    case Format::ITALIC:
        return IsToggleExists(&Format::GetItalic, Format::ITALIC);
    case Format::ITALIC_CS:
        return IsToggleExists(&Format::GetItalicCs, Format::ITALIC_CS);
    case Format::CAPS:
        return IsToggleExists(&Format::GetCaps, Format::CAPS);
    case Format::SMALL_CAPS:
        return IsToggleExists(&Format::GetSmallCaps, Format::SMALL_CAPS);
    case Format::STRIKE:
        return IsToggleExists(&Format::GetStrike, Format::STRIKE);
    case Format::OUTLINE:
        return IsToggleExists(&Format::GetOutline, Format::OUTLINE);
    case Format::SHADOW:
        return IsToggleExists(&Format::GetShadow, Format::SHADOW);
    case Format::EMBOSS:
        return IsToggleExists(&Format::GetEmboss, Format::EMBOSS);
    case Format::IMPRINT:
        return IsToggleExists(&Format::GetImprint, Format::IMPRINT);
    case Format::VANISH:
        return IsToggleExists(&Format::GetVanish, Format::VANISH);
    default:
        return false;
    }
}

int RunFormatResolver::resolveFontIndex(bool themeFont, bool majorFont, int value) const {
    if (!themeFont)
        return value;
    // With -1 the slot stays open in GetFontIndex, and a lower format or a fallback can still fill
    // it.
    if (!fontScheme_)
        return -1;

    // Kept apart from the chosen set, because the last resort at the end takes the minor fonts
    // even when a major one is asked for.
    const FontScheme::Fonts& minor = fontScheme_->GetMinorFonts();
    const FontScheme::Fonts& fonts = majorFont ? fontScheme_->GetMajorFonts() : minor;
    int font = -1;
    int language = 0;
    int defaultFont = -1;
    int lastLanguage = 0; // that of the minor font which is left when all else fails
    switch (value) {
    case RunFonts::THEME_LATIN:
        font = fonts.latin;
        language = themeFontLanguages_.GetLatin();
        // ASCII and H_ANSI share the Latin theme font, and the document's H_ANSI font stands in
        // for both.
        defaultFont = defaultRunFonts_.GetHAnsi();
        lastLanguage = 0x0476; // Latin
        break;
    case RunFonts::THEME_CS:
        font = fonts.complexScript;
        language = themeFontLanguages_.GetComplexScript();
        defaultFont = defaultRunFonts_.GetCs();
        lastLanguage = 0x0401; // Arabic
        break;
    case RunFonts::THEME_EAST_ASIA:
        font = fonts.eastAsian;
        language = themeFontLanguages_.GetEastAsian();
        defaultFont = defaultRunFonts_.GetEastAsia();
        lastLanguage = 0x0412; // Korean
        break;
    default:
        return -1;
    }
    // Four sources in turn: the theme's own font, its font for the script of the theme language,
    // the document's default, and the minor font for the fixed language. If an East Asian slot
    // finds nothing in the first two and the default is 7, the answer is 7; with a default of -1
    // the minor font for 0x0412 is asked for.
    if (font == -1)
        font = fonts.GetScriptFont(language);
    if (font == -1)
        font = defaultFont;
    return font == -1 ? minor.GetScriptFont(lastLanguage) : font;
}

int RunFormatResolver::GetFontIndex(qro_common::Storage<RunFonts>& runFonts) const {
    RunFonts resolved(-1, -1, -1, -1, -1, 0);
    for (const Format* format : FromTop()) {
        if (!format || !format->HasRunFontsIndex())
            continue;
        const RunFonts& fonts = *runFonts.Get(format->GetRunFontsIndex());
        // References to the theme are resolved format by format, so one that leads nowhere does
        // not block a real font in a lower format.
        FillOpenSlots(resolved, [&](RunFonts::SLOT slot) {
            return resolveFontIndex(fonts.IsThemeFont(slot), fonts.IsMajorFont(slot),
                                    fonts.GetFont(slot));
        });
        if (resolved.GetHint() < 0)
            resolved.SetHint(fonts.GetHint());
        // The hint is collected apart from the slots and may come from another format, so full
        // slots alone do not end the loop.
        if (resolved.GetHint() >= 0 && HasAllFonts(resolved))
            break;
    }
    if (HasAllFonts(resolved))
        return runFonts.Register(resolved);

    // The document's own fonts come before the theme's minor fonts, and the font manager is asked
    // last. Changing the order of these calls changes which font wins.
    FillOpenSlots(resolved,
                  [&](RunFonts::SLOT slot) { return defaultRunFonts_.GetFont(slot); });
    FillOpenSlots(resolved, [&](RunFonts::SLOT slot) {
        return resolveFontIndex(true, false, GetThemeFont(slot));
    });
    // Without a font manager, slots that nothing has filled go into the pool as -1.
    if (const qro_common::FontManager* manager = qro_common::FontManager::instance) {
        FillOpenSlots(resolved, [&](RunFonts::SLOT slot) {
            return manager->GetDefaultFontIndexByCharType(GetCharType(slot));
        });
    }
    if (resolved.GetHint() < 0)
        resolved.SetHint(defaultRunFonts_.GetHint());
    if (resolved.GetHint() < 0)
        resolved.SetHint(RunFonts::HINT_DEFAULT);
    return runFonts.Register(resolved);
}

const Color& RunFormatResolver::GetColor() const {
    // Static because the method answers a reference, which must still hold after the return.
    static const Color automatic;
    const Format* format = FindFormat(Format::COLOR);
    return format ? format->GetColor() : automatic;
}

bool RunFormatResolver::ResolveColor(Color& color) const {
    color = GetColor();
    // Without a colour scheme the scheme colour is handed out unresolved, and the result is still
    // true if a format sets it. When no format does, the result is false but the caller's colour
    // has been overwritten with the automatic one.
    if (colorScheme_ && color.GetKind() == Color::SCHEME) {
        const uint32_t slot = color.GetValue();
        // A placeholder has no colour of its own here, and the first accent colour takes its
        // place.
        color = colorScheme_->GetColor(slot == ColorValue::PLACEHOLDER ? ColorValue::ACCENT1
                                                                       : static_cast<int>(slot));
    }
    return Exists(Format::COLOR);
}

int RunFormatResolver::GetRunLanguageIndex(qro_common::Storage<RunLanguage>& languages) const {
    RunLanguage resolved;
    for (const Format* format : FromTop()) {
        if (!format || !format->HasRunLanguageIndex())
            continue;
        resolved.Inherit(*languages.Get(format->GetRunLanguageIndex()));
    }
    // Languages that came out empty are not registered, even if a format does have a language
    // index.
    return resolved == RunLanguage() ? -1 : languages.Register(resolved);
}

} // namespace qro_write_filter
