/*
 * Holds the rules by which several part readers turn values of the package into formats of the
 * model: paragraph indents, theme font names and the lists of styles. The indent and font methods
 * work only on their arguments. UpdateStyleNumberingFormat instead joins what earlier readers left
 * in the context and writes the result back into the document's styles.
 */
#include "write/filter/docx/read/DocxImportUtils.h"

#include "base/characters/NumberText.h"
#include "base/xml/XMLHandler.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "write/filter/docx/names/DocxConstants.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/NumberingRef.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

namespace {

constexpr int16_t UNSET_INDENT = 31680;

}  // namespace

int16_t CorrectIndent(int16_t value, bool inCharacters) {
    // The marker fits into 16 bits and would otherwise pass for a real indent. 31680 becomes 180
    // as a length and 90 in characters, while 720 comes back as it is.
    if (value != UNSET_INDENT)
        return value;
    return inCharacters ? 90 : 180;
}

int16_t CorrectFirstLineIndent(int16_t value) {
    return value == UNSET_INDENT ? 0 : value;
}

void DocxImportUtils::SetParagraphIndent(qro_text::ParagraphFormat& format,
                                         const qro_xml::XMLHandler& handler,
                                         const XMLAttributes& attributes) {
    // Both corrected values are worked out up front and the attribute picks one: 31680 in
    // ATTR_LEFT sets 180, in ATTR_LEFT_CHARS 90. Left and start share a setter, as do right and
    // end, so when an element has both, the later attribute wins.
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        const auto twips = Narrow<int16_t>(ReadIntegerTwips(attribute->value));
        const int16_t length = CorrectIndent(twips, false);
        const int16_t characters = CorrectIndent(twips, true);
        switch (handler.GetAttrId(attribute->localName)) {
            case DocxConstants::ATTR_LEFT:
            case DocxConstants::ATTR_START:
                format.SetLeft(length);
                break;
            case DocxConstants::ATTR_RIGHT:
            case DocxConstants::ATTR_END:
                format.SetRight(length);
                break;
            case DocxConstants::ATTR_LEFT_CHARS:
            case DocxConstants::ATTR_START_CHARS:
                format.SetLeftChars(characters);
                break;
            case DocxConstants::ATTR_RIGHT_CHARS:
            case DocxConstants::ATTR_END_CHARS:
                format.SetRightChars(characters);
                break;
            case DocxConstants::ATTR_FIRST_LINE:
                // An unset first line falls back to 0 and not to 180, unlike the hanging indent
                // below.
                format.SetFirstLine(CorrectFirstLineIndent(twips));
                break;
            case DocxConstants::ATTR_FIRST_LINE_CHARS:
                format.SetFirstLineChars(CorrectFirstLineIndent(twips));
                break;
            case DocxConstants::ATTR_HANGING:
                format.SetHanging(length);
                break;
            case DocxConstants::ATTR_HANGING_CHARS:
                format.SetHangingChars(characters);
                break;
        }
    }
}

void DocxImportUtils::HandleRunFontTheme(const std::u16string& name, bool& major, int& script) {
    // "major" or "minor", and then the script: "HAnsi", "Ascii", "EastAsia" or "Bidi".
    constexpr size_t SCRIPT_POSITION = 5;
    // Both words have five letters, so the script begins at index 5: "minorEastAsia" has E there,
    // "majorBidi" has B, and "majorHAnsi" has H, which ends up as Latin. A name too short for a
    // script gives a zero letter and so Latin as well.
    const char16_t scriptLetter = name.size() > SCRIPT_POSITION ? name[SCRIPT_POSITION] : u'\0';
    major = name.starts_with(u"ma");
    script = scriptLetter == u'B'   ? qro_text::RunFonts::THEME_CS
             : scriptLetter == u'E' ? qro_text::RunFonts::THEME_EAST_ASIA
                                    : qro_text::RunFonts::THEME_LATIN;
}

void DocxImportUtils::UpdateStyleNumberingFormat(qro_write::Document& document,
                                                 DocxFilterContext& context) {
    qro_write::StyleManager& styles = document.GetStyleManager();
    auto& formats = document.GetFormatManager().GetParagraphFormats();
    auto& references = document.GetNumberingManager().GetNumberingRefs();
    for (const auto& [styleIndex, numId] : context.styleNumberings) {
        const qro_write::Style* numberedStyle = styles.GetStyle(styleIndex);
        if (!numberedStyle)
            continue;
        // A style with the number 0 takes back the list of the style that it is based on.
        const bool removed = numId == 0;
        // An unknown numId gives list -1 just as 0 does, but only 0 also sets removed. If numId 5
        // belongs to list 2 and styleLevels holds 1 for the style, the reference is list 2, level
        // 1, not removed.
        const int list = numId > 0 ? context.FindNumberingInstance(numId).value_or(-1) : -1;
        // A level of the list that names the style has the last word.
        const auto level = context.styleLevels.find(styleIndex);
        // When neither map knows the style, operator[] adds an entry of 0 to ownStyleLevels, so
        // the level is 0. The loop isn't disturbed, as it walks styleNumberings.
        const qro_write::NumberingRef reference(
            list,
            level != context.styleLevels.end() ? level->second : context.ownStyleLevels[styleIndex],
            removed);

        // The change is made on copies: the format registered before stays as it is for whatever
        // else uses its index, and the style gets the index of the new one. A style without a
        // format, with an index below 0, starts from an empty one.
        qro_write::Style style = *numberedStyle;
        qro_text::ParagraphFormat format;
        if (style.GetParagraphFormatIndex() >= 0)
            format = *formats.Get(style.GetParagraphFormatIndex());
        format.SetNumberingRefIndex(references.Register(reference));
        style.SetParagraphFormatIndex(formats.Register(format));
        styles.SetStyle(styleIndex, style);
    }
}

}  // namespace qro_write_filter
