/*
 * Reads the properties of runs into the open run format. Small values are set directly, after
 * being brought into range, while fonts, underlines, languages, layouts and effects are registered
 * in pools and referred to by index. Pooled entries aren't changed afterwards: adding to fonts or
 * effects means building a new set and registering that. Effects from other vocabularies go two
 * ways. ReadTextEffect takes from them what the run format can express, and KeepTextEffect with
 * EndTextEffect collects whole elements, counting starts and ends to find where an effect is over.
 */
#include "write/filter/docx/read/formats/DocxFormatReader.h"

#include <algorithm>

#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "base/characters/Utf8.h"
#include "base/xml/XMLHandler.h"
#include "common/RunLanguage.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/DocxImportUtils.h"
#include "write/model/formats/AsianLayout.h"
#include "write/model/formats/FitText.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TextEffects.h"

namespace qro_write_filter {

using qro_base::atoi_utf16;
using qro_common::RunLanguage;
using qro_text::RunFonts;

namespace {

constexpr int TWIPS_PER_HALF_POINT = 10;
// By how many half-points text may stand above or below its line, which still has to fit on a page.
constexpr int MAX_RISE = 288;

// Ties an attribute to the characters its font is for. Both ways of naming a font, directly or
// through the theme, lead to the same slot.
struct FontAttribute {
    int id;
    RunFonts::SLOT slot;
    bool theme;
};

// Each slot is here twice, once for a font by name and once for a font of the theme. Attributes
// that aren't here are passed over by the methods that search this table.
constexpr FontAttribute FONT_ATTRIBUTES[] = {
    {DocxConstants::ATTR_ASCII, RunFonts::ASCII, false},
    {DocxConstants::ATTR_EAST_ASIA, RunFonts::EAST_ASIA, false},
    {DocxConstants::ATTR_H_ANSI, RunFonts::H_ANSI, false},
    {DocxConstants::ATTR_CS, RunFonts::CS, false},
    {DocxConstants::ATTR_ASCII_THEME, RunFonts::ASCII, true},
    {DocxConstants::ATTR_EAST_ASIA_THEME, RunFonts::EAST_ASIA, true},
    {DocxConstants::ATTR_H_ANSI_THEME, RunFonts::H_ANSI, true},
    {DocxConstants::ATTR_CSTHEME, RunFonts::CS, true},
};

// What has colours that aren't those of the text.
constexpr std::u16string_view COLORED_EFFECTS[] = {
    u"effectLst",  u"glow",   u"highlight", u"ln",  u"props3d",
    u"reflection", u"shadow", u"uFill",     u"uLn", u"textOutline",
};

// What other programs draw, and the variants of letters that they choose from a font.
constexpr std::u16string_view KEPT_EFFECTS[] = {
    u"glow",    u"shadow",  u"reflection",    u"textOutline", u"textFill",
    u"scene3d", u"props3d", u"stylisticSets", u"cntxtAlts",
};

// Adds what only the other fonts have.
void Complete(RunFonts& fonts, const RunFonts& other) {
    // A negative font means that the slot is empty. If fonts has only ASCII and other has ASCII
    // and EAST_ASIA, the result keeps its own ASCII and takes over EAST_ASIA. A theme font is
    // copied as such, with its major or minor kind, so that it keeps following the theme.
    for (const RunFonts::SLOT slot :
         {RunFonts::ASCII, RunFonts::EAST_ASIA, RunFonts::H_ANSI, RunFonts::CS}) {
        const int font = other.GetFont(slot);
        if (fonts.GetFont(slot) >= 0)
            continue;
        if (other.IsThemeFont(slot))
            fonts.SetThemeFont(slot, static_cast<RunFonts::THEME_FONT>(font),
                               other.IsMajorFont(slot));
        else
            fonts.SetFont(slot, font);
    }
    if (fonts.GetHint() < 0)
        fonts.SetHint(other.GetHint());
}

int ReadIntegerHalfPoints(const std::u16string& text) {
    // Saturates, since a number too large for an int can't simply be cast.
    return qro_base::SaturateToInt(ReadHalfPoints(text));
}

// A font size in points; 0 for one that shows nothing.
float ReadFontSize(const std::u16string& text) {
    constexpr float LEAST = 0.5f;
    constexpr float GREATEST = 1638;
    const auto size = static_cast<float>(ReadHalfPoints(text) / 2);
    // The text counts half-points: "24" gives 12 points, and "4000" would give 2000 but ends at
    // 1638. Zero and negative sizes must not be raised to the least size, as callers take 0 to
    // mean that there is nothing to set.
    return size > 0 ? std::clamp(size, LEAST, GREATEST) : 0;
}

}  // namespace

void DocxFormatReader::StartCs(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    formats_.run.SetCs(GetOnOff(attributes));
}

void DocxFormatReader::StartSnapToGrid(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    // Runs and paragraphs have an element of this name, and the scope tells which format is meant.
    // Elsewhere it is ignored.
    if (GetScope() == RUN_SCOPE)
        formats_.run.SetSnapToGrid(GetOnOff(attributes));
    else if (GetScope() == PARAGRAPH_SCOPE)
        formats_.paragraph.SetSnapToGrid(GetOnOff(attributes));
}

void DocxFormatReader::StartSz(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    // A missing value and a size of 0 end the same way: the size that the format has stays, and
    // the text remains visible.
    if (const float size = value ? ReadFontSize(*value) : 0; size > 0)
        formats_.run.SetSize(size);
}

void DocxFormatReader::StartSzCs(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    // The size for complex scripts is kept apart from the ordinary one, so neither element changes
    // the other's.
    if (const float size = value ? ReadFontSize(*value) : 0; size > 0)
        formats_.run.SetSizeCs(size);
}

// The format counts in quarters of a point.
void DocxFormatReader::StartKern(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Half-points become quarters by doubling: 28 is 14 points, or 56 quarters. The product is
    // formed in 64 bits because a saturated int would overflow when doubled.
    if (const std::u16string* value = GetValue(attributes))
        formats_.run.SetKern(Narrow<uint16_t>(int64_t{ReadIntegerHalfPoints(*value)} * 2));
}

void DocxFormatReader::StartPosition(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes)) {
        // Positive values raise the text and negative ones lower it. 6 half-points become 60
        // twips, while -400 is first limited to -288 and gives -2880. The limit also makes sure
        // that the product fits into 16 bits.
        const int rise = std::clamp(ReadIntegerHalfPoints(*value), -MAX_RISE, MAX_RISE);
        formats_.run.SetPosition(static_cast<int16_t>(rise * TWIPS_PER_HALF_POINT));
    }
}

void DocxFormatReader::StartW(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    constexpr int GREATEST_PERCENTAGE = 600;
    const std::u16string* value = GetValue(attributes);
    // A percentage of the normal width. Zero, negative and missing values leave the format alone,
    // because letters can't be that narrow, and 700 is cut to 600.
    if (const int width = value ? atoi_utf16(value->c_str()) : 0; width > 0)
        formats_.run.SetWidth(static_cast<uint16_t>(std::min(width, GREATEST_PERCENTAGE)));
}

void DocxFormatReader::StartColor(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The other attributes go along because the colour may be given by them and not by the value
    // alone.
    if (const std::u16string* value = GetValue(attributes))
        formats_.run.SetColor(ReadColor(*value, attributes));
}

void DocxFormatReader::StartHighlight(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.run.SetHightlightColor(context_.valueImporter.GetHighlightColorValue(*value));
}

void DocxFormatReader::StartEffect(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.run.SetEffect(context_.valueImporter.GetTextEffect(*value));
}

void DocxFormatReader::StartEm(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.run.SetEm(context_.valueImporter.GetEmphasisVal(*value));
}

void DocxFormatReader::StartVertAlign(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.run.SetVertAlign(context_.valueImporter.GetVerticalAlignRun(*value));
}

void DocxFormatReader::StartU(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The type stays at -1 if the element has a colour but no value.
    qro_text::Underline underline(-1, true, {});
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        switch (GetAttributeId(*attribute)) {
            case DocxConstants::ATTR_VAL:
                underline.SetType(context_.valueImporter.GetUnderlineValue(attribute->value));
                break;
            case DocxConstants::ATTR_COLOR:
                underline.SetColor(ReadColor(attribute->value, attributes));
                break;
        }
    }
    formats_.run.SetUnderlineIndex(formatManager_.GetUnderlines().Register(underline));
}

// A theme font wins over a font that is named for the same characters. Some files say in a second
// element what they have left out in the first.
void DocxFormatReader::StartRFonts(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Starts with empty slots, marked by -1, so that Complete can tell afterwards which ones this
    // element has left out.
    RunFonts fonts(-1, -1, -1, -1, -1, 0);
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        const int id = GetAttributeId(*attribute);
        if (id == DocxConstants::ATTR_HINT) {
            fonts.SetHint(context_.valueImporter.GetRunFontsHint(attribute->value));
            continue;
        }
        // An attribute that the handler doesn't know has the number 0, finds no row and is
        // skipped.
        const auto* font = std::ranges::find(FONT_ATTRIBUTES, id, &FontAttribute::id);
        if (font == std::end(FONT_ATTRIBUTES))
            continue;
        if (font->theme) {
            // These hold unless HandleRunFontTheme finds something else in the value: the minor
            // Latin font.
            bool major = false;
            int script = RunFonts::THEME_LATIN;
            DocxImportUtils::HandleRunFontTheme(attribute->value, major, script);
            // Replaces a font by name that was set before. Together with the test below, this lets
            // the theme win in either order of the attributes.
            fonts.SetThemeFont(font->slot, static_cast<RunFonts::THEME_FONT>(script), major);
        } else if (!fonts.IsThemeFont(font->slot)) {
            fonts.SetFont(font->slot, RegisterFont(attribute->value));
        }
    }
    // Fonts of an earlier element fill only the gaps. If the first names a font for ASCII and the
    // second one for EAST_ASIA, both are in the result. If both name one for ASCII, the second
    // counts, even over a theme font of the first.
    if (formats_.run.HasRunFontsIndex())
        Complete(fonts, *formatManager_.GetRunFonts().Get(formats_.run.GetRunFontsIndex()));
    formats_.run.SetRunFontsIndex(formatManager_.GetRunFonts().Register(fonts));
}

// The counterpart of StartRFonts for when names should count more than the theme. Theme attributes
// are skipped here, and slots without a name are filled from the fonts of the open run format.
// That format keeps its own index; only the caller gets the new one.
int DocxFormatReader::RegisterNamedFonts(const XMLAttributes& attributes) {
    RunFonts fonts(-1, -1, -1, -1, -1, 0);
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        const auto* font =
            std::ranges::find(FONT_ATTRIBUTES, GetAttributeId(*attribute), &FontAttribute::id);
        if (font != std::end(FONT_ATTRIBUTES) && !font->theme)
            fonts.SetFont(font->slot, RegisterFont(attribute->value));
    }
    Complete(fonts, *formatManager_.GetRunFonts().Get(formats_.run.GetRunFontsIndex()));
    return formatManager_.GetRunFonts().Register(fonts);
}

void DocxFormatReader::StartLang(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Starts from nothing, so a second element replaces the languages of the first and doesn't
    // complete them as it does with fonts.
    RunLanguage language;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        switch (GetAttributeId(*attribute)) {
            case DocxConstants::ATTR_VAL:
                language.SetTag(RunLanguage::LATIN, qro_base::ToUtf8(attribute->value));
                break;
            case DocxConstants::ATTR_BIDI:
                language.SetTag(RunLanguage::COMPLEX_SCRIPT, qro_base::ToUtf8(attribute->value));
                break;
            case DocxConstants::ATTR_EAST_ASIA:
                language.SetTag(RunLanguage::EAST_ASIAN, qro_base::ToUtf8(attribute->value));
                break;
        }
    }
    formats_.run.SetRunLanguageIndex(formatManager_.GetRunLanguages().Register(language));
}

void DocxFormatReader::StartFitText(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    qro_write::FitText fitText;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        switch (GetAttributeId(*attribute)) {
            case DocxConstants::ATTR_VAL:
                // The width is a length and may be converted, while the number below is only an
                // identifier and is read as it stands.
                fitText.SetWidth(ReadIntegerTwips(attribute->value));
                break;
            case DocxConstants::ATTR_ID:
                fitText.SetId(atoi_utf16(attribute->value.c_str()));
                break;
        }
    }
    formats_.run.SetFitTextIndex(formatManager_.GetFitTexts().Register(fitText));
}

void DocxFormatReader::StartEastAsianLayout(std::u16string&, std::u16string&,
                                            XMLAttributes& attributes) {
    // An attribute that is missing means off. That differs from flags that are elements of their
    // own, which are on without attributes.
    const auto isOn = [&](std::u16string_view name) {
        const std::u16string* value = FindValue(attributes, name);
        return value && ParseOnOffValue(*value);
    };
    qro_write::AsianLayout layout;
    if (const std::u16string* id = FindValue(attributes, u"id"))
        layout.SetId(atoi_utf16(id->c_str()));
    // Set only if the attribute is there, so the layout otherwise keeps its own default for
    // brackets.
    if (const std::u16string* brackets = FindValue(attributes, u"combineBrackets")) {
        const int code = value_names::GetCode(value_names::COMBINE_BRACKETS, *brackets);
        layout.SetCombineBrackets(static_cast<uint8_t>(code));
    }
    // These three are written in any case, as a missing attribute is as good as one that says off.
    layout.SetCombine(isOn(u"combine"));
    layout.SetVertical(isOn(u"vert"));
    layout.SetVerticalCompress(isOn(u"vertCompress"));
    formats_.run.SetAsianLayoutIndex(formatManager_.GetAsianLayouts().Register(layout));
}

void DocxFormatReader::StartRStyle(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // An unknown style leaves the run without a new style index, and its other properties are
    // still read.
    if (const auto style = FindStyle(attributes))
        formats_.run.SetStyleIndex(*style);
}

void DocxFormatReader::KeepTextEffect(bool isRead, const std::u16string& prefix,
                                      const std::u16string& localName,
                                      const XMLAttributes& attributes) {
    // Compares the namespace behind the prefix, since a file is free to choose another prefix for
    // it. What is kept gets the prefix "w14" whatever the file used.
    const auto isExtension = [this](std::u16string_view name) {
        return handler_.FindNamespace(name) ==
               u"http://schemas.microsoft.com/office/word/2010/wordml";
    };
    // These conditions are for the outermost element only. Once an effect is open, everything
    // inside counts as part of it, whether or not it is read or has a name from the list.
    if (openEffects_ == 0) {
        if (!isRead || GetScope() != RUN_SCOPE ||
            std::ranges::find(KEPT_EFFECTS, localName) == std::end(KEPT_EFFECTS) ||
            !isExtension(prefix))
            return;
        // Removes what the effect before has left. The element that gets here is in the right
        // namespace, so it is added below and effect_ has a first element whenever an effect ends.
        effect_.clear();
    }
    // Elements of other namespaces are counted before they are dropped, because EndTextEffect is
    // called for their ends too. The depth is 0 for the effect itself and 1 for its direct
    // children: "glow" with a colour inside gives 0 and 1, from which the tree can be built again.
    const int depth = openEffects_++;
    if (!isExtension(prefix))
        return;
    qro_write::KeptElement element{depth, "w14:" + qro_base::ToUtf8(localName), {}};
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        // Attributes without a prefix or from another vocabulary aren't kept.
        if (!attribute->prefix.empty() && isExtension(attribute->prefix))
            element.attributes.emplace_back("w14:" + qro_base::ToUtf8(attribute->localName),
                                            attribute->value);
    }
    effect_.push_back(std::move(element));
}

void DocxFormatReader::EndTextEffect() {
    // Called at the end of every element, mostly with no effect open. The count must not fall
    // below 0 then, and it has to reach 0 before the effect is complete.
    if (openEffects_ == 0 || --openEffects_ > 0)
        return;
    auto& pool = formatManager_.GetTextEffects();
    // A copy to add to. The set in the pool may belong to other runs as well, so it stays as it is
    // and the longer one is registered anew.
    qro_write::TextEffects effects;
    if (formats_.run.HasTextEffectsIndex())
        effects = *pool.Get(formats_.run.GetTextEffectsIndex());
    // Text has each effect once.
    if (std::ranges::find(effects.elements, effect_.front().name, &qro_write::KeptElement::name) !=
        effects.elements.end())
        return;
    // Records the colour that the run has at the end of the fill. If ReadTextEffect has taken a
    // colour from inside the fill, that is the one.
    if (effect_.front().name == "w14:textFill")
        effects.fillColor = formats_.run.GetColor();
    std::ranges::move(effect_, std::back_inserter(effects.elements));
    formats_.run.SetTextEffectsIndex(pool.Register(effects));
}

// A colour beside the fill is meant for programs without effects, as this one is.
bool DocxFormatReader::ReadTextEffect(const std::u16string& name, const XMLAttributes& attributes) {
    // A false answer makes the reader skip the element with its children, so no colour in it can
    // reach the run. A fill is skipped only if the run already has a colour; otherwise its colours
    // are read, and with several of them the last one stays.
    if (std::ranges::find(COLORED_EFFECTS, name) != std::end(COLORED_EFFECTS) ||
        (name == u"textFill" && formats_.run.HasColor()))
        return false;
    const std::u16string* value = FindValue(attributes, u"val");
    const auto getCode = [&](value_names::NameList names) {
        return static_cast<uint8_t>(value_names::GetCode(names, value ? *value : u""));
    };
    if (name == u"ligatures") {
        formats_.run.SetLigatures(getCode(value_names::LIGATURES));
    } else if (name == u"numForm") {
        formats_.run.SetNumberForm(getCode(value_names::NUMBER_FORM));
    } else if (name == u"numSpacing") {
        formats_.run.SetNumberSpacing(getCode(value_names::NUMBER_SPACING));
    } else if (name == u"srgbClr") {
        // Reached for colours inside a fill that is read, as the coloured effects have been turned
        // away above. It sets the same property as the ordinary colour element.
        formats_.run.SetColor(ReadRgb(value ? *value : u""));
    } else if (name == u"schemeClr" && value) {
        // Names a colour of the theme, which the importer for DrawingML resolves. Without a value
        // there is nothing to resolve, and the colour stays.
        formats_.run.SetColor(context_.drawingMLContext.valueImporter.GetClrScheme(*value));
    } else if (name == u"latin" && !attributes.empty()) {
        const std::u16string* typeface = FindValue(attributes, u"typeface");
        const int font = typeface ? RegisterFont(*typeface) : -1;
        formats_.run.SetRunFontsIndex(
            formatManager_.GetRunFonts().Register(RunFonts(font, font, font, -1, 0, 0)));
    }
    // Also true for names that aren't handled here, since they may only wrap something that is,
    // such as the element between a fill and its colour.
    return true;
}

}  // namespace qro_write_filter
