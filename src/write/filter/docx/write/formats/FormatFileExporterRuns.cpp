/*
 * Turns run formats into w:rPr elements. The entry points look up a format and its fonts by index,
 * settle which fonts apply and hand both to ExportRunProperties, which calls the smaller writers
 * in turn. Formats and fonts live in shared pools behind formats_, so a method that has to change
 * fonts works on a copy. The output goes to xml_ in the order of the calls, and the file format
 * prescribes that order. Fonts whose names get written are also reported to context_.
 */
#include "write/filter/docx/write/formats/FormatFileExporter.h"

#include <algorithm>
#include <cmath>

#include "base/xml/XMLWriter.h"
#include "common/RunLanguage.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/FontTableFileExporter.h"
#include "write/filter/docx/write/KeptElementExporter.h"
#include "write/filter/docx/write/styles/StyleIds.h"
#include "write/model/Document.h"
#include "write/model/formats/AsianLayout.h"
#include "write/model/formats/FitText.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TextEffects.h"

namespace qro_write_filter {

using qro_common::RunLanguage;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_text::Underline;

namespace {

// Joins an element to its property number, which selects and tests it in ExportToggles, and to its
// getter. The getter returns an int because a toggle may hold values beyond TOGGLE_ON that depend
// on styles.
struct Toggle {
    std::string_view name;
    RunFormat::PROPERTY property;
    int (RunFormat::*get)() const;
};

constexpr Toggle TOGGLES[] = {
    {"w:b", RunFormat::BOLD, &RunFormat::GetBold},
    {"w:bCs", RunFormat::BOLD_CS, &RunFormat::GetBoldCs},
    {"w:i", RunFormat::ITALIC, &RunFormat::GetItalic},
    {"w:iCs", RunFormat::ITALIC_CS, &RunFormat::GetItalicCs},
    {"w:caps", RunFormat::CAPS, &RunFormat::GetCaps},
    {"w:smallCaps", RunFormat::SMALL_CAPS, &RunFormat::GetSmallCaps},
    {"w:strike", RunFormat::STRIKE, &RunFormat::GetStrike},
    {"w:outline", RunFormat::OUTLINE, &RunFormat::GetOutline},
    {"w:shadow", RunFormat::SHADOW, &RunFormat::GetShadow},
    {"w:emboss", RunFormat::EMBOSS, &RunFormat::GetEmboss},
    {"w:imprint", RunFormat::IMPRINT, &RunFormat::GetImprint},
    {"w:vanish", RunFormat::VANISH, &RunFormat::GetVanish},
};

struct FontSlot {
    RunFonts::SLOT slot;
    std::string_view font;
    std::string_view themeFont;
};

constexpr FontSlot FONT_SLOTS[] = {
    {RunFonts::ASCII, "w:ascii", "w:asciiTheme"},
    {RunFonts::EAST_ASIA, "w:eastAsia", "w:eastAsiaTheme"},
    {RunFonts::H_ANSI, "w:hAnsi", "w:hAnsiTheme"},
    {RunFonts::CS, "w:cs", "w:cstheme"},
};

// In halves of a point. Commands take any size, other programs don't.
int GetFontSize(float points) {
    constexpr float GREATEST = 1638;
    // Clamping comes first, so a negative size gives 0 and 2000 points give 3276. The cast cuts
    // off what is left below a half point: 10.5 becomes 21, and 10.3 becomes 20, not 21.
    return static_cast<int>(std::clamp(points, 0.0f, GREATEST) * 2);
}

// For a theme slot the font number is not an index into the document's fonts but one of the THEME_
// codes. Any code besides the two named ones counts as Latin, and HasThemeFont has to treat it
// alike.
std::string_view GetThemeFont(int font, bool major) {
    switch (font) {
        case RunFonts::THEME_CS:
            return major ? "majorBidi" : "minorBidi";
        case RunFonts::THEME_EAST_ASIA:
            return major ? "majorEastAsia" : "minorEastAsia";
        default:
            return major ? "majorHAnsi" : "minorHAnsi";
    }
}

}  // namespace

void FormatFileExporter::ExportRunFormat(int runFormatIndex) {
    if (const RunFormat* format = Find(formats_.GetRunFormats(), runFormatIndex))
        ExportRunProperties(*format, Find(formats_.GetRunFonts(), format->GetRunFontsIndex()));
}

// Without a theme, references to theme fonts would lead nowhere. Each slot is then resolved to a
// real font index and the theme flags are dropped, so that ExportRunFonts writes plain names.
void FormatFileExporter::ExportInstalledRunFormat(int runFormatIndex) {
    const RunFormat* format = Find(formats_.GetRunFormats(), runFormatIndex);
    const RunFonts* themed =
        format ? Find(formats_.GetRunFonts(), format->GetRunFontsIndex()) : nullptr;
    if (context_.hasTheme || !themed)
        return ExportRunFormat(runFormatIndex);
    RunFonts fonts = *themed;
    fonts.SetThemeFlags(0);
    for (const FontSlot& entry : FONT_SLOTS) {
        // The questions go to themed, not to the copy, whose flags are already cleared and would
        // deny that any slot is a theme font.
        fonts.SetFont(entry.slot, resolver_.resolveFontIndex(themed->IsThemeFont(entry.slot),
                                                             themed->IsMajorFont(entry.slot),
                                                             themed->GetFont(entry.slot)));
    }
    ExportRunProperties(*format, &fonts);
}

// Combines the default run format with the document's default fonts, which fill the slots that the
// format leaves open. If only one of the two sets exists, it is used whole.
void FormatFileExporter::ExportDefaultRunFormat() {
    const RunFormat none;
    const RunFormat* own = Find(formats_.GetRunFormats(), defaultRunFormatIndex_);
    const RunFormat& format = own ? *own : none;
    const RunFonts* named = Find(formats_.GetRunFonts(), format.GetRunFontsIndex());
    const RunFonts* usual = Find(formats_.GetRunFonts(), document_.GetDefaultRunFontsIndex());
    if (!own && !usual)
        return;
    if (!named || !usual)
        return ExportRunProperties(format, named ? named : usual);
    RunFonts fonts = *named;
    for (const FontSlot& entry : FONT_SLOTS) {
        if (fonts.GetFont(entry.slot) > 0 || fonts.IsThemeFont(entry.slot))
            continue;
        fonts.SetFont(entry.slot, usual->GetFont(entry.slot));
        // Two flag bits belong to each slot. The product is taken first, then the shift, then the
        // &: for slot number 1 the mask is 3 shifted by 2, or 12, which copies bits 2 and 3 only.
        const int flags = usual->GetThemeFlags() & 3 << 2 * entry.slot;
        fonts.SetThemeFlags(static_cast<unsigned char>(fonts.GetThemeFlags() | flags));
    }
    ExportRunProperties(format, &fonts, usual);
}

// Properties that the format doesn't set are left out, so that they are inherited. The schema of
// w:rPr is a sequence: a new property has to go to its place in it, not to the end.
void FormatFileExporter::ExportRunProperties(const RunFormat& format, const RunFonts* fonts,
                                             const RunFonts* standIns) {
    constexpr float TWIPS_PER_HALF_POINT = 10;
    const qro_xml::XMLElement element(xml_, "w:rPr");
    ExportWord("w:rStyle", true, styleIds_.Get(format.GetStyleIndex()));
    if (fonts)
        ExportRunFonts(*fonts, standIns);
    // The toggles go out in three calls because w:dstrike, w:noProof and w:snapToGrid, which are
    // plain flags, stand between them in the sequence.
    ExportToggles(format, RunFormat::BOLD, RunFormat::STRIKE);
    ExportFlag("w:dstrike", format.HasDoubleStrike(), format.GetDoubleStrike());
    ExportToggles(format, RunFormat::OUTLINE, RunFormat::IMPRINT);
    ExportFlag("w:noProof", format.HasNoProof(), format.GetNoProof());
    ExportFlag("w:snapToGrid", format.HasSnapToGrid(), format.GetSnapToGrid());
    ExportToggles(format, RunFormat::VANISH, RunFormat::VANISH);
    ExportFlag("w:webHidden", format.HasWebHidden(), format.GetWebHidden());
    if (format.HasColor()) {
        const qro_xml::XMLElement color(xml_, "w:color");
        ColorAttribute("w:val", format.GetColor());
    }
    if (format.HasSpacing())
        xml_.Empty("w:spacing", "w:val", format.GetSpacing());
    if (format.HasWidth())
        xml_.Empty("w:w", "w:val", format.GetWidth());
    // The format counts in quarters of a point, the file in halves.
    if (format.HasKern())
        xml_.Empty("w:kern", "w:val", format.GetKern() / 2);
    // Twips become half points, rounded to the nearest: 120 gives 12, and 125 gives 13, since
    // lround takes halves away from zero.
    if (format.HasPosition())
        xml_.Empty("w:position", "w:val", std::lround(format.GetPosition() / TWIPS_PER_HALF_POINT));
    if (format.HasSize())
        xml_.Empty("w:sz", "w:val", GetFontSize(format.GetSize()));
    if (format.HasSizeCs())
        xml_.Empty("w:szCs", "w:val", GetFontSize(format.GetSizeCs()));
    ExportWord("w:highlight", format.HasHightlightColor(),
               value_names::GetWord(value_names::HIGHLIGHT_COLOR, format.GetHightlightColor()));
    if (const Underline* underline = Find(formats_.GetUnderlines(), format.GetUnderlineIndex()))
        ExportUnderline(*underline);
    ExportWord("w:effect", format.HasEffect(),
               value_names::GetWord(value_names::TEXT_EFFECT, format.GetEffect()));
    // One line goes all around the text.
    if (const auto* border = Find(formats_.GetBorders(), format.GetBorderIndex())) {
        const int line = border->GetBorderIndex(qro_text::BORDER_TYPE::TOP);
        if (const auto* found = Find(formats_.GetBorderLines(), line))
            ExportBorder("w:bdr", *found);
    }
    ExportShade(format.GetShadeIndex());
    if (const auto* fitText = Find(formats_.GetFitTexts(), format.GetFitTextIndex())) {
        const qro_xml::XMLElement fit(xml_, "w:fitText", "w:val", fitText->GetWidth());
        if (fitText->GetId() != -1)
            xml_.Attribute("w:id", fitText->GetId());
    }
    ExportWord("w:vertAlign", format.HasVertAlign(),
               value_names::GetWord(value_names::VERTICAL_ALIGN_RUN, format.GetVertAlign()));
    ExportFlag("w:rtl", format.HasRtl(), format.GetRtl());
    ExportFlag("w:cs", format.HasCs(), format.GetCs());
    ExportWord("w:em", format.HasEm(), value_names::GetWord(value_names::EMPHASIS, format.GetEm()));
    if (const auto* language = Find(formats_.GetRunLanguages(), format.GetRunLanguageIndex()))
        ExportLanguage(*language);
    if (const auto* layout = Find(formats_.GetAsianLayouts(), format.GetAsianLayoutIndex()))
        ExportAsianLayout(*layout);
    ExportFlag("w:specVanish", format.HasSpecVanish(), format.GetSpecVanish());
    ExportTextEffects(format, false);
    using value_names::GetWord;
    if (format.HasLigatures())
        xml_.Empty("w14:ligatures", "w14:val",
                   GetWord(value_names::LIGATURES, format.GetLigatures()));
    if (format.HasNumberForm())
        xml_.Empty("w14:numForm", "w14:val",
                   GetWord(value_names::NUMBER_FORM, format.GetNumberForm()));
    if (format.HasNumberSpacing())
        xml_.Empty("w14:numSpacing", "w14:val",
                   GetWord(value_names::NUMBER_SPACING, format.GetNumberSpacing()));
    ExportTextEffects(format, true);
}

// Writes one group of the kept elements: with areLetters the two named in LETTERS, otherwise the
// rest. It is called once for each group, as the elements for ligatures and numbers have their
// place in between.
void FormatFileExporter::ExportTextEffects(const RunFormat& format, bool areLetters) {
    constexpr std::string_view LETTERS[] = {"w14:stylisticSets", "w14:cntxtAlts"};
    const auto* effects = Find(formats_.GetTextEffects(), format.GetTextEffectsIndex());
    if (!effects)
        return;
    const std::span all(effects->elements);
    for (size_t start = 0, end = 0; start < all.size(); start = end) {
        // Finds the end of an outer element with everything in it: depths 0, 1, 2, 0, 1 are cut
        // into elements 0 to 2 and 3 to 4. Beginning at start + 1 makes the loop advance whatever
        // the first depth is.
        for (end = start + 1; end < all.size() && all[end].depth > 0;)
            ++end;
        const std::string& name = all[start].name;
        // Programs that know w14:textFill let it win over w:color. Once the run's colour no longer
        // looks like that of the fill, the kept fill would hide it, so it is left out.
        const bool isRecolored = name == "w14:textFill" && format.HasColor() &&
                                 !format.GetColor().LooksLike(effects->fillColor);
        if ((std::ranges::find(LETTERS, name) != std::end(LETTERS)) == areLetters && !isRecolored)
            ExportKeptElements(xml_, all.subspan(start, end - start));
    }
}

// Files know on and off only: what depends on the styles below is written as it turns out.
void FormatFileExporter::ExportToggles(const RunFormat& format, int first, int last) {
    for (const Toggle& toggle : TOGGLES) {
        // Both ends of the range count, which lets VANISH be asked for alone. An unmarked toggle
        // is skipped, whereas one marked as off is written as off, to overrule a style.
        if (toggle.property < first || toggle.property > last || !format.IsMarked(toggle.property))
            continue;
        bool isOn = (format.*toggle.get)() == RunFormat::TOGGLE_ON;
        if ((format.*toggle.get)() > RunFormat::TOGGLE_ON) {
            // The resolver isn't given the run itself as an argument: StyleGroup gets the style
            // and the format, and has to stay alive until GetToggleValue returns.
            const StyleGroup run(*this, format.GetStyleIndex(), &format);
            isOn = resolver_.GetToggleValue(toggle.get, toggle.property, false);
        }
        ExportFlag(toggle.name, true, isOn);
    }
}

// A theme slot gets its theme attribute, and a plain name next to it only when standIns names a
// font outright and the theme has none for that script. Other slots get their plain name.
void FormatFileExporter::ExportRunFonts(const RunFonts& fonts, const RunFonts* standIns) {
    const qro_xml::XMLElement element(xml_, "w:rFonts");
    const std::u16string_view hint =
        value_names::GetWord(value_names::RUN_FONTS_HINT, fonts.GetHint());
    if (!hint.empty())
        xml_.Attribute("w:hint", hint);
    for (const FontSlot& slot : FONT_SLOTS) {
        int font = fonts.GetFont(slot.slot);
        if (fonts.IsThemeFont(slot.slot)) {
            const bool isMajor = fonts.IsMajorFont(slot.slot);
            xml_.Attribute(slot.themeFont, GetThemeFont(font, isMajor));
            if (!standIns || standIns->IsThemeFont(slot.slot) || HasThemeFont(font, isMajor))
                continue;
            font = standIns->GetFont(slot.slot);
        }
        const std::string& name = GetFontName(document_, font);
        if (name.empty())
            continue;
        xml_.Attribute(slot.font, name);
        context_.AddUsedFont(font);
    }
}

// Tells whether the theme offers a font for the script of the code. Here 0 is a valid index and a
// negative one means none. Without a font scheme the answer is no, which lets the name from
// standIns through.
bool FormatFileExporter::HasThemeFont(int font, bool isMajor) const {
    const qro_common::FontScheme* scheme = document_.GetThemeManager().GetFontScheme();
    if (!scheme)
        return false;
    const auto& fonts = isMajor ? scheme->GetMajorFonts() : scheme->GetMinorFonts();
    switch (font) {
        case RunFonts::THEME_CS:
            return fonts.complexScript >= 0;
        case RunFonts::THEME_EAST_ASIA:
            return fonts.eastAsian >= 0;
        default:
            return fonts.latin >= 0;
    }
}

void FormatFileExporter::ExportUnderline(const Underline& underline) {
    const qro_xml::XMLElement element(xml_, "w:u");
    const std::u16string_view type =
        value_names::GetWord(value_names::UNDERLINE, underline.GetType());
    if (!type.empty())
        xml_.Attribute("w:val", type);
    // Without a colour it has that of the text. Some programs don't draw one whose colour is
    // "auto".
    if (!underline.GetColor().IsAutomatic())
        ColorAttribute("w:color", underline.GetColor());
}

void FormatFileExporter::ExportAsianLayout(const qro_write::AsianLayout& layout) {
    const qro_xml::XMLElement element(xml_, "w:eastAsianLayout", "w:id", layout.GetId());
    if (layout.GetCombine())
        xml_.Attribute("w:combine", true);
    if (layout.GetCombineBrackets() != 0)
        xml_.Attribute("w:combineBrackets", value_names::GetWord(value_names::COMBINE_BRACKETS,
                                                                 layout.GetCombineBrackets()));
    if (layout.GetVertical())
        xml_.Attribute("w:vert", true);
    if (layout.GetVerticalCompress())
        xml_.Attribute("w:vertCompress", true);
}

void FormatFileExporter::ExportLanguage(const RunLanguage& language) {
    const qro_xml::XMLElement element(xml_, "w:lang");
    // Three cases: a script that isn't set gets no attribute, one that is set gets its tag, and
    // one set without a tag gets the fallback, such as ko-KR for w:eastAsia.
    const auto write = [&](std::string_view name, RunLanguage::SCRIPT script,
                           std::string_view unknown) {
        if (language.IsSet(script)) {
            const std::string_view tag = language.GetTag(script);
            xml_.Attribute(name, tag.empty() ? unknown : tag);
        }
    };
    write("w:val", RunLanguage::LATIN, "en-US");
    write("w:eastAsia", RunLanguage::EAST_ASIAN, "ko-KR");
    write("w:bidi", RunLanguage::COMPLEX_SCRIPT, "ar-SA");
}

}  // namespace qro_write_filter
