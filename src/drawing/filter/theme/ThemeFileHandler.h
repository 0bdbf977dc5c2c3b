/*
 * Declares the parser callbacks that read a theme, with one private function for each kind of
 * element start or end. FindElement maps names to these functions, and two flags decide whether an
 * element is looked at here, handed to the format reader or ignored. Finished schemes wait in
 * members until EndTheme builds the theme from them.
 */
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/xml/XMLSourceHandler.h"
#include "common/colors/ColorScheme.h"
#include "common/colors/FontScheme.h"
#include "drawing/filter/theme/ThemeFormatReader.h"

namespace qro_common {
class Document;
class FontManager;
class ThemeManager;
}  // namespace qro_common

namespace qro_drawing_filter {

// Reads a theme part, whose theme becomes the document's when it has ended.
class ThemeFileHandler final : public qro_xml::XMLSourceHandler {
public:
    // The document, the font manager and the theme manager are kept by reference, so they must
    // outlive the handler.
    ThemeFileHandler(qro_xml::XMLSource& source, qro_common::Document& document,
                     const qro_drawing::FormatManager& formats,
                     qro_common::FontManager& fontManager, qro_common::ThemeManager& themeManager);

    // Prefixes are ignored; elements are told apart by their local names alone.
    void StartTag(std::u16string& prefix, std::u16string& localName,
                  qro_xml::XMLAttributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    // Everything that is read from a theme stands in attributes.
    void Text(std::u16string&) override {}

    // The identifier of a script, "Jpan" for example; -1 for an unknown one.
    static int GetScriptId(std::u16string_view code);

private:
    using Attributes = qro_xml::XMLAttributes;
    struct Element;
    // Null for an element that has no function here.
    static const Element* FindElement(std::u16string_view localName);

    void StartTheme(const std::u16string& localName, const Attributes& attributes);
    void EndTheme();
    void StartThemeElements(const std::u16string& localName, const Attributes& attributes);
    void EndThemeElements();

    void StartClrScheme(const std::u16string& localName, const Attributes& attributes);
    void EndClrScheme();
    // One of the twelve colours, which the next colour element gives.
    void StartColorSlot(const std::u16string& localName, const Attributes& attributes);
    void StartSrgbClr(const std::u16string& localName, const Attributes& attributes);
    void StartSysClr(const std::u16string& localName, const Attributes& attributes);
    void StartPrstClr(const std::u16string& localName, const Attributes& attributes);
    void StartScrgbClr(const std::u16string& localName, const Attributes& attributes);
    void StartHslClr(const std::u16string& localName, const Attributes& attributes);
    // Sets the current slot, if there is one and the colour could be read.
    void SetColor(const std::optional<qro_common::Color>& color);

    void StartFontScheme(const std::u16string& localName, const Attributes& attributes);
    void EndFontScheme();
    void StartMajorFont(const std::u16string& localName, const Attributes& attributes);
    void StartMinorFont(const std::u16string& localName, const Attributes& attributes);
    void StartLatin(const std::u16string& localName, const Attributes& attributes);
    void StartCs(const std::u16string& localName, const Attributes& attributes);
    void StartEa(const std::u16string& localName, const Attributes& attributes);
    void StartFont(const std::u16string& localName, const Attributes& attributes);
    // Fills the given member of the current font set, if there is one.
    void ReadFont(int qro_common::FontScheme::Fonts::*font, const Attributes& attributes);
    int GetFontIndex(const std::u16string& typeface);

    void StartFmtScheme(const std::u16string& localName, const Attributes& attributes);
    void EndFmtScheme();

    qro_common::Document& document_;
    qro_common::FontManager& fontManager_;
    qro_common::ThemeManager& themeManager_;

    std::u16string themeName_;
    // While this is off, only theme and themeElements themselves are acted on.
    bool inThemeElements_ = false;
    // Null until the scheme has ended, and again once EndTheme has passed it on.
    std::unique_ptr<qro_common::ColorScheme> colorScheme_;
    std::unique_ptr<qro_common::FontScheme> fontScheme_;

    ThemeFormatReader formats_;
    // While this is on, formats_ gets every element except the end of fmtScheme.
    bool inFormatScheme_ = false;

    // The scheme that is being read.
    std::u16string schemeName_;
    // In the order of COLOR_SLOTS, since a slot is found by its place there.
    std::array<qro_common::Color, qro_common::ColorScheme::NAMED_COLOR_COUNT> colors_;
    // Points into colors_, or null when no slot is open.
    qro_common::Color* color_ = nullptr;
    qro_common::FontScheme::Fonts majorFonts_;
    qro_common::FontScheme::Fonts minorFonts_;
    // Points to one of the two sets above, or is null outside a font scheme.
    qro_common::FontScheme::Fonts* fonts_ = nullptr;
};

}  // namespace qro_drawing_filter
