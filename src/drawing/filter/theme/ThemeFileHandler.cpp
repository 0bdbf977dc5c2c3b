/*
 * Builds a theme from the events of an XML parser and makes it the current one. StartTag and
 * EndTag look each element up with FindElement and call the member functions its entry names, but
 * hand everything inside the format scheme to formats_. The colour and font schemes are gathered
 * in members that the start of a scheme clears and its end packs into an object. EndTheme joins
 * the three schemes, so it has to come after them. Pointers to the current colour slot and font
 * set tell the small elements where their values go, and are null outside a scheme.
 */
#include "drawing/filter/theme/ThemeFileHandler.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "base/characters/Utf8.h"
#include "common/Document.h"
#include "common/colors/ColorUtil.h"
#include "common/colors/Theme.h"
#include "common/colors/ThemeManager.h"
#include "drawing/filter/drawingml/BaseColors.h"
#include "drawing/filter/theme/ThemeScripts.h"
#include "fonts/FontManager.h"

namespace qro_drawing_filter {

using qro_common::ColorScheme;
using qro_common::FontScheme;
using qro_xml::XMLAttribute;

namespace {

// In the order of the colour scheme.
constexpr std::u16string_view COLOR_SLOTS[ColorScheme::NAMED_COLOR_COUNT] = {
    u"dk1",     u"lt1",     u"dk2",     u"lt2",     u"accent1", u"accent2",
    u"accent3", u"accent4", u"accent5", u"accent6", u"hlink",   u"folHlink",
};

std::u16string GetName(const qro_xml::XMLAttributes& attributes) {
    const std::u16string* name = XMLAttribute::FindValue(attributes, u"name");
    return name ? *name : std::u16string();
}

}  // namespace

// What to call when an element starts and when it ends. Many have nothing to do at their end,
// which EndTag has to test for.
struct ThemeFileHandler::Element {
    std::u16string_view name;
    void (ThemeFileHandler::*start)(const std::u16string& localName, const Attributes& attributes);
    void (ThemeFileHandler::*end)() = nullptr;
};

// Null means that the element is passed over, though its children are still looked up. The entries
// are static, so the pointer stays valid.
const ThemeFileHandler::Element* ThemeFileHandler::FindElement(std::u16string_view localName) {
    using Reader = ThemeFileHandler;
    static constexpr Element ELEMENTS[] = {
        {u"theme", &Reader::StartTheme, &Reader::EndTheme},
        {u"themeElements", &Reader::StartThemeElements, &Reader::EndThemeElements},
        {u"clrScheme", &Reader::StartClrScheme, &Reader::EndClrScheme},
        {u"srgbClr", &Reader::StartSrgbClr},
        {u"sysClr", &Reader::StartSysClr},
        {u"prstClr", &Reader::StartPrstClr},
        {u"scrgbClr", &Reader::StartScrgbClr},
        {u"hslClr", &Reader::StartHslClr},
        {u"fontScheme", &Reader::StartFontScheme, &Reader::EndFontScheme},
        {u"majorFont", &Reader::StartMajorFont},
        {u"minorFont", &Reader::StartMinorFont},
        {u"latin", &Reader::StartLatin},
        {u"cs", &Reader::StartCs},
        {u"ea", &Reader::StartEa},
        {u"font", &Reader::StartFont},
        {u"fmtScheme", &Reader::StartFmtScheme, &Reader::EndFmtScheme},
    };
    // All colour slots share this entry, and StartColorSlot tells from the element's name which
    // one it is.
    static constexpr Element COLOR_SLOT = {u"", &Reader::StartColorSlot};
    const auto found = std::ranges::find(ELEMENTS, localName, &Element::name);
    if (found != std::end(ELEMENTS))
        return found;
    return std::ranges::find(COLOR_SLOTS, localName) != std::end(COLOR_SLOTS) ? &COLOR_SLOT
                                                                              : nullptr;
}

ThemeFileHandler::ThemeFileHandler(qro_xml::XMLSource& source, qro_common::Document& document,
                                   const qro_drawing::FormatManager& formats,
                                   qro_common::FontManager& fontManager,
                                   qro_common::ThemeManager& themeManager)
    : XMLSourceHandler(source),
      document_(document),
      fontManager_(fontManager),
      themeManager_(themeManager),
      formats_(formats) {}

// Behind the theme's elements there may be further schemes to choose from, and formats for new
// shapes.
void ThemeFileHandler::StartTag(std::u16string&, std::u16string& localName,
                                qro_xml::XMLAttributes& attributes) {
    // Fills and lines contain elements such as srgbClr that are in the table too, so this has to
    // come before the lookup.
    if (inFormatScheme_) {
        formats_.StartElement(localName, attributes);
        return;
    }
    const Element* element = FindElement(localName);
    // In the table only theme and themeElements begin with "theme". They must pass while the flag
    // is off; the others count only inside themeElements.
    if (element && (inThemeElements_ || localName.starts_with(u"theme")))
        (this->*element->start)(localName, attributes);
}

void ThemeFileHandler::EndTag(std::u16string&, std::u16string& localName) {
    const Element* element = FindElement(localName);
    // The end of fmtScheme itself has to reach EndFmtScheme. Otherwise the flag would stay on and
    // the rest of the theme would go to formats_.
    if (inFormatScheme_ && localName != u"fmtScheme")
        formats_.EndElement(localName);
    else if (element && element->end && (inThemeElements_ || localName.starts_with(u"theme")))
        (this->*element->end)();
}

void ThemeFileHandler::StartTheme(const std::u16string&, const Attributes& attributes) {
    themeName_ = GetName(attributes);
}

void ThemeFileHandler::EndTheme() {
    // The handler gives up its schemes here, and a colour or font scheme that was never read goes
    // in as null. The theme is put in first because it is then chosen by name.
    themeManager_.PutTheme(themeName_,
                           new qro_common::Theme(colorScheme_.release(), fontScheme_.release(),
                                                 formats_.TakeScheme().release()));
    themeManager_.SetTheme(themeName_);
}

void ThemeFileHandler::StartThemeElements(const std::u16string&, const Attributes&) {
    inThemeElements_ = true;
}

void ThemeFileHandler::EndThemeElements() {
    inThemeElements_ = false;
}

// Colours. One that the file doesn't give stays automatic.

void ThemeFileHandler::StartClrScheme(const std::u16string&, const Attributes& attributes) {
    schemeName_ = GetName(attributes);
    // Otherwise colours of an earlier scheme would show through wherever this one has a gap.
    colors_.fill({});
}

void ThemeFileHandler::EndClrScheme() {
    colorScheme_ = std::make_unique<ColorScheme>(schemeName_, colors_);
    // SetColor does nothing without a slot, so colour elements behind the scheme can't change it.
    color_ = nullptr;
}

void ThemeFileHandler::StartColorSlot(const std::u16string& localName, const Attributes&) {
    // FindElement has matched the name already, so the search succeeds: accent1 gives place 4. The
    // slot stays current until the next one starts or the scheme ends.
    color_ = &colors_[std::ranges::find(COLOR_SLOTS, localName) - std::begin(COLOR_SLOTS)];
}

void ThemeFileHandler::StartSrgbClr(const std::u16string&, const Attributes& attributes) {
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"val"))
        SetColor(qro_common::Color(qro_common::ReadRgb(*value)));
}

void ThemeFileHandler::StartSysClr(const std::u16string&, const Attributes& attributes) {
    SetColor(ReadSystemColor(attributes));
}

void ThemeFileHandler::StartPrstClr(const std::u16string&, const Attributes& attributes) {
    SetColor(ReadPresetColor(attributes));
}

void ThemeFileHandler::StartScrgbClr(const std::u16string&, const Attributes& attributes) {
    SetColor(ReadScrgbColor(attributes));
}

void ThemeFileHandler::StartHslClr(const std::u16string&, const Attributes& attributes) {
    SetColor(ReadHslColor(attributes));
}

// Every colour element ends up here. Without a slot, or with a colour that couldn't be read,
// nothing changes and the slot keeps what it had.
void ThemeFileHandler::SetColor(const std::optional<qro_common::Color>& color) {
    if (color_ && color)
        color_->SetRGB(color->GetRGB(nullptr, nullptr));
}

// Fonts.

void ThemeFileHandler::StartFontScheme(const std::u16string&, const Attributes& attributes) {
    schemeName_ = GetName(attributes);
    majorFonts_ = {};
    minorFonts_ = {};
    // Fonts that come before any majorFont or minorFont element count as minor ones.
    fonts_ = &minorFonts_;
}

void ThemeFileHandler::EndFontScheme() {
    fontScheme_ =
        std::make_unique<FontScheme>(schemeName_, std::move(majorFonts_), std::move(minorFonts_));
    // Both sets have been moved from, so later font elements must not write to them. ReadFont and
    // StartFont check for this null.
    fonts_ = nullptr;
}

void ThemeFileHandler::StartMajorFont(const std::u16string&, const Attributes&) {
    fonts_ = &majorFonts_;
}

void ThemeFileHandler::StartMinorFont(const std::u16string&, const Attributes&) {
    fonts_ = &minorFonts_;
}

void ThemeFileHandler::StartLatin(const std::u16string&, const Attributes& attributes) {
    ReadFont(&FontScheme::Fonts::latin, attributes);
}

void ThemeFileHandler::StartCs(const std::u16string&, const Attributes& attributes) {
    ReadFont(&FontScheme::Fonts::complexScript, attributes);
}

void ThemeFileHandler::StartEa(const std::u16string&, const Attributes& attributes) {
    ReadFont(&FontScheme::Fonts::eastAsian, attributes);
}

// The member pointer picks which font of the current set is filled. A missing or empty typeface
// leaves it as it was, and when an element is repeated the last one counts, unlike in StartFont.
void ThemeFileHandler::ReadFont(int FontScheme::Fonts::*font, const Attributes& attributes) {
    const std::u16string* typeface = XMLAttribute::FindValue(attributes, u"typeface");
    if (fonts_ && typeface && !typeface->empty())
        fonts_->*font = GetFontIndex(*typeface);
}

// The first font of a script counts.
void ThemeFileHandler::StartFont(const std::u16string&, const Attributes& attributes) {
    const std::u16string* typeface = XMLAttribute::FindValue(attributes, u"typeface");
    const std::u16string* script = XMLAttribute::FindValue(attributes, u"script");
    if (!fonts_ || !typeface || typeface->empty() || !script)
        return;
    const int index = GetFontIndex(*typeface);
    // This happens before the script is looked up, so the document learns of the font even when
    // its script is unknown.
    document_.RegisterFont(index, qro_base::ToUtf8(*typeface));
    // "Jpan" gives 0x411, under which the font is kept. An unknown code gives -1 and adds no
    // entry.
    if (const int scriptId = GetScriptId(*script); scriptId >= 0)
        fonts_->scripts.emplace(scriptId, index);
}

int ThemeFileHandler::GetScriptId(std::u16string_view code) {
    const auto found = std::ranges::find(THEME_SCRIPTS, code, &ThemeScript::code);
    return found != std::end(THEME_SCRIPTS) ? found->id : -1;
}

// Fills and lines.

void ThemeFileHandler::StartFmtScheme(const std::u16string&, const Attributes& attributes) {
    // Replaces any format scheme read before. From the next element on, StartTag sends everything
    // to formats_.
    formats_.Open(GetName(attributes));
    inFormatScheme_ = true;
}

void ThemeFileHandler::EndFmtScheme() {
    // The finished scheme stays in formats_ until EndTheme takes it.
    inFormatScheme_ = false;
}

int ThemeFileHandler::GetFontIndex(const std::u16string& typeface) {
    return fontManager_.Register(qro_base::ToUtf8(typeface));
}

}  // namespace qro_drawing_filter
