#pragma once

#include "common/Color.h"
#include "common/RunLanguage.h"
#include "text/RunFonts.h"
#include "text/RunFormat.h"
#include "write/model/FormatResolver.h"

namespace qro_write_filter {

// The effective character properties of a run. The document's default run format, if it has one, is
// expected as the lowest group.
class RunFormatResolver final : public FormatResolver<qro_text::RunFormat> {
    using Format = qro_text::RunFormat;

public:
    using ToggleGetter = int (qro_text::RunFormat::*)() const;

    explicit RunFormatResolver(const qro_write::Document& document);

    // clang-format off
    int GetSpacing() const { return Resolve(Format::SPACING, &Format::GetSpacing, 0); }
    // Points, for complex scripts too.
    float GetSize() const { return Resolve(Format::SIZE, &Format::GetSize, 10); }
    float GetSizeCs() const { return Resolve(Format::SIZE_CS, &Format::GetSizeCs, 11); }
    int GetWidth() const { return Resolve(Format::WIDTH, &Format::GetWidth, 100); }
    int GetKern() const { return Resolve(Format::KERN, &Format::GetKern, 2); }
    int GetPosition() const { return Resolve(Format::POSITION, &Format::GetPosition, 0); }
    int GetHightlightColor() const { return Resolve(Format::HIGHLIGHT_COLOR, &Format::GetHightlightColor, 0); }
    int GetEffect() const { return Resolve(Format::EFFECT, &Format::GetEffect, 0); }
    int GetEm() const { return Resolve(Format::EM, &Format::GetEm, 0); }
    int GetVertAlign() const { return Resolve(Format::VERT_ALIGN, &Format::GetVertAlign, Format::BASELINE); }
    // -1 when no format sets it.
    int GetNeedFontFixup() const { return static_cast<int8_t>(Resolve(Format::NEED_FONT_FIXUP, &Format::GetNeedFontFixup, 0xFF)); }

    bool IsDoubleStrike() const { return Resolve(Format::DOUBLE_STRIKE, &Format::GetDoubleStrike, false); }
    bool IsNoProof() const { return Resolve(Format::NO_PROOF, &Format::GetNoProof, false); }
    bool IsSnapToGrid() const { return Resolve(Format::SNAP_TO_GRID, &Format::GetSnapToGrid, true); }
    bool IsWebHidden() const { return Resolve(Format::WEB_HIDDEN, &Format::GetWebHidden, false); }
    bool IsRtl() const { return Resolve(Format::RTL, &Format::GetRtl, false); }
    bool IsCs() const { return Resolve(Format::CS, &Format::GetCs, false); }
    bool IsHypen() const { return Resolve(Format::HYPEN, &Format::GetHypen, false); }
    bool IsSpecVanish() const { return Resolve(Format::SPEC_VANISH, &Format::GetSpecVanish, false); }
    bool IsFldVanish() const { return Resolve(Format::FLD_VANISH, &Format::GetFldVanish, false); }

    // Pool indices, -1 for none.
    int GetStyleIndex() const { return ResolveIndex(&Format::GetStyleIndex); }
    int GetUnderlineIndex() const { return ResolveIndex(&Format::GetUnderlineIndex); }
    int GetBorderIndex() const { return ResolveIndex(&Format::GetBorderIndex); }
    int GetShadeIndex() const { return ResolveIndex(&Format::GetShadeIndex); }
    int GetFitTextIndex() const { return ResolveIndex(&Format::GetFitTextIndex); }
    int GetAsianLayoutIndex() const { return ResolveIndex(&Format::GetAsianLayoutIndex); }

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
