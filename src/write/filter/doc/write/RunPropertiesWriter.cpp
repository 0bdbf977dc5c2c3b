/*
 * Turns a run format into modifiers, where a later one holds over an earlier one. Write names the
 * character style first, adds toggles, flags, numbers and colour from the format, and then looks
 * up what the format names only by index, such as fonts, languages and the border. An index that
 * leads to nothing adds nothing. Colours, languages and borders go out in an old form before the
 * newer one, so their order matters.
 */
#include "write/filter/doc/write/RunPropertiesWriter.h"

#include "base/Saturate.h"
#include "common/RunLanguage.h"
#include "common/colors/ThemeManager.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/formats/Underline.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/Brc80.h"
#include "write/filter/doc/records/CFitText.h"
#include "write/filter/doc/records/COLORREF.h"
#include "write/filter/doc/records/FarEastLayoutOperand.h"
#include "write/filter/doc/write/AddShade.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_common::Find;
using qro_common::RunLanguage;
using qro_text::Border;
using qro_text::BORDER_TYPE;
using qro_text::RunFonts;
using qro_text::RunFormat;

namespace {

constexpr int TWIPS_PER_HALF_POINT = 10;

// The value goes through a table of codes, unlike that of a Flag, which is written as it is.
struct Toggle {
    Sprm sprm;
    RunFormat::PROPERTY property;
};

constexpr Toggle TOGGLES[] = {
    {sprmCFBold, RunFormat::BOLD},       {sprmCFItalic, RunFormat::ITALIC},
    {sprmCFStrike, RunFormat::STRIKE},   {sprmCFOutline, RunFormat::OUTLINE},
    {sprmCFShadow, RunFormat::SHADOW},   {sprmCFSmallCaps, RunFormat::SMALL_CAPS},
    {sprmCFCaps, RunFormat::CAPS},       {sprmCFVanish, RunFormat::VANISH},
    {sprmCFImprint, RunFormat::IMPRINT}, {sprmCFEmboss, RunFormat::EMBOSS},
    {sprmCFBoldBi, RunFormat::BOLD_CS},  {sprmCFItalicBi, RunFormat::ITALIC_CS},
};

struct Flag {
    Sprm sprm;
    RunFormat::PROPERTY property;
    bool (RunFormat::*get)() const;
};

constexpr Flag FLAGS[] = {
    {sprmCFFldVanish, RunFormat::FLD_VANISH, &RunFormat::GetFldVanish},
    {sprmCFWebHidden, RunFormat::WEB_HIDDEN, &RunFormat::GetWebHidden},
    {sprmCFSpecVanish, RunFormat::SPEC_VANISH, &RunFormat::GetSpecVanish},
    {sprmCFDStrike, RunFormat::DOUBLE_STRIKE, &RunFormat::GetDoubleStrike},
    {sprmCFBiDi, RunFormat::RTL, &RunFormat::GetRtl},
    {sprmCFUsePgsuSettings, RunFormat::SNAP_TO_GRID, &RunFormat::GetSnapToGrid},
    {sprmCFNoProof, RunFormat::NO_PROOF, &RunFormat::GetNoProof},
    {sprmCFComplexScripts, RunFormat::CS, &RunFormat::GetCs},
};

// The format tells a number that is set from one that isn't, so a set value of 0 is written too.
// Whatever is added here counts against the 235 bytes that the header promises as the most.
void WriteNumbers(const RunFormat& format, PrlWriter& list) {
    constexpr uint8_t NO_HIGHLIGHT = 0xFF;
    if (format.HasHightlightColor() && format.GetHightlightColor() != NO_HIGHLIGHT)
        list.Add(sprmCHighlight, format.GetHightlightColor());
    if (format.HasEm())
        list.Add(sprmCKcd, format.GetEm());
    if (format.HasSpacing())
        list.Add(sprmCDxaSpace, format.GetSpacing());
    // Formats have sizes in points and the file has them in half points, so 12 becomes 24. A
    // result too large for 16 bits is held at the limit.
    if (format.HasSize())
        list.Add(sprmCHps, qro_base::SaturateCast<uint16_t>(format.GetSize() * 2));
    if (format.HasSizeCs())
        list.Add(sprmCHpsBi, qro_base::SaturateCast<uint16_t>(format.GetSizeCs() * 2));
    // Turns twips into half points: 60 twips are 3 points and become 6.
    if (format.HasPosition())
        list.Add(sprmCHpsPos, format.GetPosition() / TWIPS_PER_HALF_POINT);
    if (format.HasVertAlign())
        list.Add(sprmCIss, format.GetVertAlign());
    // Formats have it in quarters of a point.
    if (format.HasKern())
        list.Add(sprmCHpsKern, format.GetKern() / 2);
    if (format.HasWidth())
        list.Add(sprmCCharScale, format.GetWidth());
    if (format.HasEffect())
        list.Add(sprmCSfxText, doc_values::TEXT_EFFECTS.GetCode(format.GetEffect()));
    if (format.HasNeedFontFixup())
        list.Add(sprmCNeedFontFixup, format.GetNeedFontFixup());
}

// A language that isn't set, or has no code, must not become an unknown one.
void WriteLanguages(const RunLanguage& languages, PrlWriter& list) {
    if (const uint16_t language = languages.GetComplexScript())
        list.Add(sprmCLidBi, language);
    if (const uint16_t language = languages.GetLatin()) {
        // The same language goes into the old form and then the newer one, for readers that know
        // only one of the two.
        list.Add(sprmCRgLid0_80, language);
        list.Add(sprmCRgLid0, language);
    }
    if (const uint16_t language = languages.GetEastAsian()) {
        list.Add(sprmCRgLid1_80, language);
        list.Add(sprmCRgLid1, language);
    }
}

}  // namespace

RunPropertiesWriter::RunPropertiesWriter(DocExportContext& context)
    : context_(context), theme_(context.document) {}

void RunPropertiesWriter::Write(const RunFormat& format, PrlWriter& list) const {
    const qro_write::FormatManager& formats = context_.document.GetFormatManager();
    // The style comes first, so that what the format sets itself holds over it. A style without a
    // number in the file isn't named.
    if (const std::optional<int> istd = context_.styles.Find(format.GetStyleIndex()))
        list.Add(sprmCIstd, *istd);
    // The mark tells that the format sets the property, not that it is on. One that is off is
    // written too, as it may have to undo what a style turns on.
    for (const Toggle& toggle : TOGGLES) {
        if (format.IsMarked(toggle.property))
            list.Add(toggle.sprm, doc_values::TOGGLES.GetCode(format.GetToggle(toggle.property)));
    }
    for (const Flag& flag : FLAGS) {
        if (format.IsMarked(flag.property))
            list.Add(flag.sprm, (format.*flag.get)());
    }
    WriteNumbers(format, list);
    if (format.HasColor())
        WriteColor(format, list);
    WriteUnderline(format, list);

    if (const auto* fonts = Find(formats.GetRunFonts(), format.GetRunFontsIndex()))
        WriteFonts(*fonts, list);
    if (const auto* languages = Find(formats.GetRunLanguages(), format.GetRunLanguageIndex()))
        WriteLanguages(*languages, list);
    if (const auto* border = Find(formats.GetBorders(), format.GetBorderIndex()))
        WriteBorder(*border, list);
    if (const auto* shade = Find(formats.GetShades(), format.GetShadeIndex()))
        AddShade(context_, *shade, sprmCShd80, sprmCShd, list);
    if (const auto* fitText = Find(formats.GetFitTexts(), format.GetFitTextIndex()))
        list.AddRecord(sprmCFitText, CFitText::FromFitText(*fitText));
    if (const auto* layout = Find(formats.GetAsianLayouts(), format.GetAsianLayoutIndex()))
        list.AddRecord(sprmCFELayout, FarEastLayoutOperand::FromAsianLayout(*layout));
}

// Old programs only know sixteen colours. The exact one comes last, so that it holds.
void RunPropertiesWriter::WriteColor(const RunFormat& format, PrlWriter& list) const {
    const qro_common::ColorScheme* scheme = context_.document.GetThemeManager().GetColorScheme();
    // A colour that has no code among the old ones gets 0 here, and only sprmCCv tells what it is.
    const int ico = doc_values::FindIco(format.GetColor(), scheme).value_or(0);
    list.Add(sprmCIco, ico);
    if (format.GetRtl())
        list.Add(sprmCIcoBi, ico);
    // Others take an automatic colour in its exact form for black, also on dark ground.
    if (!format.GetColor().IsAutomatic())
        list.AddRecord(sprmCCv, COLORREF::FromColor(format.GetColor(), scheme));
}

void RunPropertiesWriter::WriteUnderline(const RunFormat& format, PrlWriter& list) const {
    const auto* underline =
        Find(context_.document.GetFormatManager().GetUnderlines(), format.GetUnderlineIndex());
    if (!underline)
        return;
    // A type without a code is left out, but a colour of the line is still written below.
    if (const std::optional<int> kul = doc_values::UNDERLINES.FindCode(underline->GetType()))
        list.Add(sprmCKul, *kul);
    if (!underline->GetColor().IsAutomatic())
        list.AddRecord(sprmCCvUl,
                       COLORREF::FromColor(underline->GetColor(),
                                           context_.document.GetThemeManager().GetColorScheme()));
}

void RunPropertiesWriter::WriteFonts(const RunFonts& fonts, PrlWriter& list) const {
    struct Slot {
        Sprm sprm;
        RunFonts::SLOT slot;
    };
    static constexpr Slot SLOTS[] = {
        {sprmCRgFtc0, RunFonts::ASCII},
        {sprmCRgFtc1, RunFonts::EAST_ASIA},
        {sprmCRgFtc2, RunFonts::H_ANSI},
        {sprmCFtcBi, RunFonts::CS},
    };
    for (const Slot& slot : SLOTS) {
        // A slot names its font itself or through the theme. A negative result means that there is
        // none, and the slot is left out. Otherwise the font is added to the context, and what Add
        // returns is the number that the modifier takes. So the context changes here although the
        // function is const.
        const int font = theme_.resolveFontIndex(
            fonts.IsThemeFont(slot.slot), fonts.IsMajorFont(slot.slot), fonts.GetFont(slot.slot));
        if (font >= 0)
            list.Add(slot.sprm, context_.fonts.Add(font));
    }
    if (fonts.GetHint() > 0)
        list.Add(sprmCIdctHint, doc_values::FONT_HINTS.GetCode(fonts.GetHint()));
}

// Characters have one line on all sides, or none.
void RunPropertiesWriter::WriteBorder(const Border& border, PrlWriter& list) const {
    const int index = border.GetBorderIndex(BORDER_TYPE::TOP);
    // The sides are compared by the index of their line, not by its looks. With 3 at the top, left
    // and bottom but 4 at the right, no border is written at all.
    for (const BORDER_TYPE::Enum side :
         {BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT}) {
        if (border.GetBorderIndex(side) != index)
            return;
    }
    const auto* line = Find(context_.document.GetFormatManager().GetBorderLines(), index);
    if (!line)
        return;
    const qro_common::ColorScheme* scheme = context_.document.GetThemeManager().GetColorScheme();
    // Both forms are written whatever the line looks like. The newer one stands last, so that a
    // reader who knows both ends with it.
    list.AddRecord(sprmCBrc80, Brc80::FromBorderLine(*line, scheme));
    list.AddRecord(sprmCBrc, Brc::FromBorderLine(*line, scheme));
}

}  // namespace qro_write_filter
