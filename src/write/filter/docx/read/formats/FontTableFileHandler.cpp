/*
 * Reads the font table of a package and registers each named font with the font manager and the
 * document. StartFont creates a FontInfo in font_, the handlers of the child elements fill it, and
 * EndFont hands it over. Between fonts font_ is null, and the child handlers then do nothing.
 * References to embedded fonts are gathered apart from this in embeddedFonts_, for the caller to
 * fetch.
 */
#include "write/filter/docx/read/formats/FontTableFileHandler.h"

#include "base/characters/Utf8.h"
#include "common/Document.h"
#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"

namespace qro_write_filter {

using qro_common::FontInfo;
using qro_common::Panose;
using qro_common::Sig;

// The font manager's instance has to exist before a handler is made, because it is dereferenced
// here. The four embed elements share one handler, which tells them apart by their local name.
FontTableFileHandler::FontTableFileHandler(qro_common::Document& document,
                                           qro_xml::XMLSource& source, DocxFilterContext&)
    : XMLSourceHandler(source),
      document_(document),
      fontManager_(*qro_common::FontManager::instance) {
    elements_.Add({
        {u"font", &FontTableFileHandler::StartFont, &FontTableFileHandler::EndFont},
        {u"altName", &FontTableFileHandler::StartAltName},
        {u"charset", &FontTableFileHandler::StartCharset},
        {u"embedRegular", &FontTableFileHandler::StartEmbed},
        {u"embedBold", &FontTableFileHandler::StartEmbed},
        {u"embedItalic", &FontTableFileHandler::StartEmbed},
        {u"embedBoldItalic", &FontTableFileHandler::StartEmbed},
        {u"family", &FontTableFileHandler::StartFamily},
        {u"notTrueType", &FontTableFileHandler::StartNotTrueType},
        {u"panose1", &FontTableFileHandler::StartPanose1},
        {u"pitch", &FontTableFileHandler::StartPitch},
        {u"sig", &FontTableFileHandler::StartSig},
    });
}

FontTableFileHandler::~FontTableFileHandler() = default;

void FontTableFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                    XMLAttributes& attributes) {
    elements_.Start(*this, prefix, localName, attributes);
}

void FontTableFileHandler::EndTag(std::u16string& prefix, std::u16string& localName) {
    elements_.End(*this, prefix, localName);
}

// A font without a name is passed over.
void FontTableFileHandler::StartFont(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Resetting first leaves font_ null for a nameless font, so its child elements can't change
    // the description of another one.
    font_.reset();
    if (const std::u16string* name = GetValue(attributes, u"name")) {
        font_ = std::make_unique<FontInfo>();
        font_->name = qro_base::ToUtf8(*name);
    }
}

// The font manager may rename the description or delete it, so the document's part comes from a
// copy.
void FontTableFileHandler::EndFont(std::u16string&, std::u16string&) {
    if (!font_)
        return;
    // The name can be dereferenced because StartFont sets it on each FontInfo that it creates.
    const std::string name = *font_->name;
    const std::optional<std::string> family = font_->familyName;
    const int charset = font_->characterSet;
    // Ownership passes to the manager here and font_ becomes null. The index it returns ties the
    // name, family and character set together in the document.
    const int index = fontManager_.Register(font_.release());
    document_.RegisterFont(index, name);
    if (family)
        document_.RegisterFamily(index, *family);
    document_.RegisterCharset(index, charset);
}

void FontTableFileHandler::StartAltName(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes); value && font_)
        font_->alternativeName = qro_base::ToUtf8(*value);
}

void FontTableFileHandler::StartCharset(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    // The value is hexadecimal, so "80" stands for character set 128.
    if (const std::u16string* value = GetValue(attributes); value && font_)
        font_->characterSet = Narrow<uint8_t>(ReadHexadecimal(*value));
}

void FontTableFileHandler::StartEmbed(std::u16string&, std::u16string& localName,
                                      XMLAttributes& attributes) {
    const std::u16string* id = FindValue(attributes, u"id");
    if (!font_ || !id)
        return;
    // The entry is added at once and doesn't wait for EndFont. The reference is valid only until
    // the vector grows again, so it must not be kept beyond this call.
    EmbeddedFont& embedded = embeddedFonts_.emplace_back();
    embedded.relationshipId = *id;
    embedded.font.name = *font_->name;
    // The element's name is kept because it is what tells regular, bold, italic and bold italic
    // apart.
    embedded.font.element = qro_base::ToUtf8(localName);
    if (const std::u16string* key = FindValue(attributes, u"fontKey"))
        embedded.font.key = *key;
    if (const std::u16string* value = FindValue(attributes, u"subsetted"))
        embedded.font.subsetted = ParseOnOffValue(*value);
}

void FontTableFileHandler::StartFamily(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes); value && font_)
        font_->familyName = qro_base::ToUtf8(*value);
}

void FontTableFileHandler::StartNotTrueType(std::u16string&, std::u16string&,
                                            XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes); value && font_)
        font_->notTrueType = ParseOnOffValue(*value);
}

void FontTableFileHandler::StartPanose1(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    if (!value || !font_)
        return;
    std::u16string text = *value;
    // Short text is filled up with zeros and long text is cut, so each substr below starts inside
    // the string and finds two characters. For "020B" the digits are 2 and 11, followed by zeros.
    text.resize(2 * Panose::DIGIT_COUNT, u'0');
    font_->panose = std::make_unique<Panose>();
    for (size_t i = 0; i < Panose::DIGIT_COUNT; ++i)
        font_->panose->digits[i] = Narrow<uint8_t>(ReadHexadecimal(text.substr(2 * i, 2)));
}

void FontTableFileHandler::StartPitch(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    if (!value || !font_)
        return;
    // A word other than these three leaves the pitch as it was.
    if (*value == u"default")
        font_->pitch = FontInfo::PITCH_DEFAULT;
    else if (*value == u"fixed")
        font_->pitch = FontInfo::PITCH_FIXED;
    else if (*value == u"variable")
        font_->pitch = FontInfo::PITCH_VARIABLE;
}

void FontTableFileHandler::StartSig(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (!font_)
        return;
    // An absent attribute counts as 0, so a signature is made even if only some of the six are
    // given.
    const auto read = [&](std::u16string_view name) {
        const std::u16string* value = FindValue(attributes, name);
        return value ? Narrow<uint32_t>(ReadHexadecimal(*value)) : 0;
    };
    font_->signature = std::make_unique<Sig>(
        std::array{read(u"usb0"), read(u"usb1"), read(u"usb2"), read(u"usb3")},
        std::array{read(u"csb0"), read(u"csb1")});
}

}  // namespace qro_write_filter
