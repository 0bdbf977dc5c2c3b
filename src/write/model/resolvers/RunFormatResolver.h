#pragma once

#include "common/RunLanguage.h"
#include "common/colors/Color.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "write/model/resolvers/FormatResolver.h"

namespace qro_write_filter {

// The effective character properties of a run. The document's default run format, if it has one, is
// expected as the lowest group.
class RunFormatResolver final : public FormatResolver<qro_text::RunFormat> {
public:
    using ToggleGetter = int (qro_text::RunFormat::*)() const;

    explicit RunFormatResolver(const qro_write::Document& document);

    // clang-format off
    QRO_RESOLVED(int, Spacing, SPACING, 0)
    // Points, for complex scripts too.
    QRO_RESOLVED(float, Size, SIZE, 10)
    QRO_RESOLVED(float, SizeCs, SIZE_CS, 11)
    QRO_RESOLVED(int, Width, WIDTH, 100)
    QRO_RESOLVED(int, Kern, KERN, 2)
    QRO_RESOLVED(int, Position, POSITION, 0)
    QRO_RESOLVED(int, HightlightColor, HIGHLIGHT_COLOR, 0)
    QRO_RESOLVED(int, Effect, EFFECT, 0)
    QRO_RESOLVED(int, Em, EM, 0)
    QRO_RESOLVED(int, VertAlign, VERT_ALIGN, Format::BASELINE)
    QRO_RESOLVED(int, Ligatures, LIGATURES, 0)
    QRO_RESOLVED(int, NumberForm, NUMBER_FORM, 0)
    QRO_RESOLVED(int, NumberSpacing, NUMBER_SPACING, 0)
    // -1 when no format sets it.
    QRO_RESOLVED(int8_t, NeedFontFixup, NEED_FONT_FIXUP, 0xFF)

    QRO_RESOLVED_FLAG(DoubleStrike, DOUBLE_STRIKE, false)
    QRO_RESOLVED_FLAG(NoProof, NO_PROOF, false)
    QRO_RESOLVED_FLAG(SnapToGrid, SNAP_TO_GRID, true)
    QRO_RESOLVED_FLAG(WebHidden, WEB_HIDDEN, false)
    QRO_RESOLVED_FLAG(Rtl, RTL, false)
    QRO_RESOLVED_FLAG(Cs, CS, false)
    QRO_RESOLVED_FLAG(Hypen, HYPEN, false)
    QRO_RESOLVED_FLAG(SpecVanish, SPEC_VANISH, false)
    QRO_RESOLVED_FLAG(FldVanish, FLD_VANISH, false)

    // Pool indices, -1 for none.
    QRO_RESOLVED_INDEX(StyleIndex)
    QRO_RESOLVED_INDEX(UnderlineIndex)
    QRO_RESOLVED_INDEX(BorderIndex)
    QRO_RESOLVED_INDEX(ShadeIndex)
    QRO_RESOLVED_INDEX(FitTextIndex)
    QRO_RESOLVED_INDEX(AsianLayoutIndex)
    QRO_RESOLVED_INDEX(TextEffectsIndex)

// GetX answers the uppermost format's RunFormat::TOGGLE, IsX whether the run has the property.
#define QRO_RUN_TOGGLE(Name, property) \
    int Get##Name() const { return Resolve(property, &Format::Get##Name, Format::TOGGLE_OFF); } \
    bool Is##Name() const { return GetToggleValue(&Format::Get##Name, property, false); }

    QRO_RUN_TOGGLE(Bold, Format::BOLD)
    QRO_RUN_TOGGLE(BoldCs, Format::BOLD_CS)
    QRO_RUN_TOGGLE(Italic, Format::ITALIC)
    QRO_RUN_TOGGLE(ItalicCs, Format::ITALIC_CS)
    QRO_RUN_TOGGLE(Caps, Format::CAPS)
    QRO_RUN_TOGGLE(SmallCaps, Format::SMALL_CAPS)
    QRO_RUN_TOGGLE(Strike, Format::STRIKE)
    QRO_RUN_TOGGLE(Outline, Format::OUTLINE)
    QRO_RUN_TOGGLE(Shadow, Format::SHADOW)
    QRO_RUN_TOGGLE(Emboss, Format::EMBOSS)
    QRO_RUN_TOGGLE(Imprint, Format::IMPRINT)
    QRO_RUN_TOGGLE(Vanish, Format::VANISH)
#undef QRO_RUN_TOGGLE
    // clang-format on

    // Whether the run has a toggle property: a direct 0 or 1 decides, then one of the document's
    // defaults; otherwise the styles of the paragraph, the run and the table switch each other.
    bool GetToggleValue(ToggleGetter getter, int property, bool unset) const;
    // The value of one group: that of its uppermost format that sets the property.
    static bool GetStyleToggleValue(ToggleGetter getter, int property, Formats group, bool unset);
    // Whether a format makes the property depend on what it inherits.
    bool IsToggleExists(ToggleGetter getter, int property) const;
    // The same by mask bit; false for a property that is no toggle.
    bool IsToggleExists(unsigned int property) const;

    // The font index behind a slot of RunFonts, -1 for none. For theme fonts the value is a
    // RunFonts::THEME_FONT.
    int resolveFontIndex(bool themeFont, bool majorFont, int value) const;
    // The fonts of the run, without references to the theme, put into the pool.
    int GetFontIndex(qro_common::Storage<qro_text::RunFonts>& runFonts) const;

    // The colour as the formats have it, automatic when none sets one.
    const qro_common::Color& GetColor() const;
    // The colour with the theme's in the place of a scheme colour. False when no format sets one.
    bool ResolveColor(qro_common::Color& color) const;

    // The languages of the run, put into the pool; -1 when no format sets any.
    int GetRunLanguageIndex(qro_common::Storage<qro_common::RunLanguage>& languages) const;

private:
    bool hasDefaultRunFormat_;
    const qro_common::RunLanguage& themeFontLanguages_;
    qro_text::RunFonts defaultRunFonts_; // -1 for what the document leaves open
};

} // namespace qro_write_filter
