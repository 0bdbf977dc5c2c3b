/*
 * Writes the font table part: one element for each listed font that the font manager has
 * information on, with its names, metrics and embedded faces. The list starts with the fonts in
 * use and is extended by those kept from the loaded document. Names, charsets and families come
 * from the document by font index, the other traits from the font manager. Embedded faces are only
 * referred to, by relationship ids that follow from their place in the kept list.
 */
#include "write/filter/docx/write/FontTableFileExporter.h"

#include <algorithm>
#include <iterator>

#include "base/xml/XMLWriter.h"
#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"
#include "write/filter/docx/write/DocxExportConstants.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/model/Document.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_filter {

namespace {

using qro_write::KeptParts;
using qro_xml::XMLHex;

// The family words that are let through to the file; a family with another word is left out.
constexpr std::string_view FAMILIES[] = {"decorative", "modern", "roman",
                                         "script",     "swiss",  "auto"};

// Null for a missing key. The pointer leads into the map, so it holds only while that entry stays.
template <class Value>
const Value* Find(const std::map<int, Value>& map, int key) {
    const auto found = map.find(key);
    return found != map.end() ? &found->second : nullptr;
}

// Two hexadecimal digits for each byte, the high half first: the bytes 2 and 11 become "020B".
std::string MakeText(const qro_common::Panose& panose) {
    std::string text;
    for (const uint8_t digit : panose.digits) {
        text += "0123456789ABCDEF"[digit >> 4];
        text += "0123456789ABCDEF"[digit & 0xF];
    }
    return text;
}

}  // namespace

// A negative index means no font and gives the empty static string. The document's own name wins
// over that of the font manager, so the table uses the name the document knows.
const std::string& GetFontName(const qro_write::Document& document, int fontIndex) {
    static const std::string none;
    if (fontIndex < 0)
        return none;
    const std::string* name = Find(document.GetFonts(), fontIndex);
    return name ? *name : qro_common::FontManager::instance->GetLocaleFontName(fontIndex);
}

// Has to follow the start of the root element, which is to carry the declarations.
void FontTableFileExporter::InitNamespace() {
    for (const auto& declared :
         {DocxExportConstants::NS_MarkupCompatibility, DocxExportConstants::NS_Relationships,
          DocxExportConstants::NS_WordprocessingML2006,
          DocxExportConstants::NS_WordprocessingML2010})
        xml_.Namespace(declared);
}

void FontTableFileExporter::StartDocument() {
    xml_.StartDocument();
    xml_.Start("w:fonts");
    InitNamespace();
}

// A font that the font manager has no information on is passed over without an entry.
void FontTableFileExporter::ExportPart() {
    StartDocument();
    for (const int index : FindFonts()) {
        if (const auto* font = qro_common::FontManager::instance->GetFontInfo(index, false, false))
            ExportFont(index, *font);
    }
    EndDocument();
}

// Those in use, and those that came with the document: a style or a theme may need them.
std::vector<int> FontTableFileExporter::FindFonts() const {
    std::vector<int> fonts = context_.GetUsedFonts();
    const auto& kept = document_.GetDocProperties().GetKeptParts();
    if (!kept)
        return fonts;
    for (const auto& [index, name] : document_.GetFonts()) {
        // The second test prevents double entries. With 4 and 1 in use and the document's fonts 1
        // and 2 both kept, the result is 4, 1, 2.
        if (std::ranges::find(kept->fonts, name, &KeptParts::Font::name) != kept->fonts.end() &&
            std::ranges::find(fonts, index) == fonts.end())
            fonts.push_back(index);
    }
    return fonts;
}

// The child elements are written in the sequence that the schema of WordprocessingML sets for a
// font, with the embedded faces last. Keep that order when adding one.
void FontTableFileExporter::ExportFont(int index, const qro_common::FontInfo& font) {
    const qro_xml::XMLElement element(xml_, "w:font", "w:name", GetFontName(document_, index));
    if (font.alternativeName)
        xml_.Empty("w:altName", "w:val", *font.alternativeName);
    if (font.panose)
        xml_.Empty("w:panose1", "w:val", MakeText(*font.panose));
    // A charset of 0 is treated like a missing one and not written.
    if (const int* charset = Find(document_.GetCharsets(), index); charset && *charset > 0)
        xml_.Empty("w:charset", "w:val", XMLHex{static_cast<uint32_t>(*charset), 2});
    const std::string* family = Find(document_.GetFamilies(), index);
    if (family && std::ranges::find(FAMILIES, *family) != std::end(FAMILIES))
        xml_.Empty("w:family", "w:val", *family);
    xml_.Empty("w:notTrueType", "w:val", font.notTrueType ? "true" : "false");
    if (font.pitch != qro_common::FontInfo::PITCH_DEFAULT)
        xml_.Empty("w:pitch", "w:val",
                   font.pitch == qro_common::FontInfo::PITCH_FIXED ? "fixed" : "variable");
    if (font.signature) {
        const auto& [usb, csb] = std::tie(font.signature->usb, font.signature->csb);
        xml_.Empty("w:sig", "w:usb0", XMLHex{usb[0], 8}, "w:usb1", XMLHex{usb[1], 8}, "w:usb2",
                   XMLHex{usb[2], 8}, "w:usb3", XMLHex{usb[3], 8}, "w:csb0", XMLHex{csb[0], 8},
                   "w:csb1", XMLHex{csb[1], 8});
    }
    // Called while the font element is still open, since the faces are its children.
    ExportEmbeddedFaces(GetFontName(document_, index));
}

// The relationships of the part are numbered as the document lists its fonts.
void FontTableFileExporter::ExportEmbeddedFaces(const std::string& name) {
    const auto& kept = document_.GetDocProperties().GetKeptParts();
    if (!kept)
        return;
    for (const std::string_view face :
         {"embedRegular", "embedBold", "embedItalic", "embedBoldItalic"}) {
        // A face belongs to the font if both its name and its element name match; the first match
        // is taken.
        const auto font = std::ranges::find_if(kept->fonts, [&](const KeptParts::Font& candidate) {
            return candidate.name == name && candidate.element == face;
        });
        if (font == kept->fonts.end())
            continue;
        const qro_xml::XMLElement element(xml_, "w:" + font->element);
        // The id is the place in the whole kept list, counted from 1, not among the faces of this
        // font: the third entry is rId3 whichever font it belongs to. Reordering or filtering that
        // list on one side only would make the ids point to other files.
        xml_.Attribute("r:id", "rId" + std::to_string(font - kept->fonts.begin() + 1));
        if (!font->key.empty())
            xml_.Attribute("w:fontKey", font->key);
        if (font->subsetted)
            xml_.Attribute("w:subsetted", true);
    }
}

void FontTableFileExporter::EndDocument() {
    xml_.EndDocument();
}

}  // namespace qro_write_filter
