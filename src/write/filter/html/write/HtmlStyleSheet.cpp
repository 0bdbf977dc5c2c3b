/*
 * Makes CSS rules from the styles that a StyleCollector reports for a document and joins them into
 * the text of a style sheet. The constructor does all the resolving: first the rule for ordinary
 * paragraphs, then one for each style that passes its checks, stored in rules_ by style index.
 * Each rule comes from a format that names just the style, taken through the shared resolvers_ and
 * translated by css_. The public methods read the stored looks, but take names and types of styles
 * from the document anew.
 */
#include "write/filter/html/write/HtmlStyleSheet.h"

#include <algorithm>
#include <cstdio>
#include <string_view>

#include "base/characters/Utf8.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/StyleCollector.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

using qro_filter::PushedNode;
using qro_write::Style;

namespace {

// Styles have one font for each kind of writing, and a rule has room for the first.
constexpr char16_t LATIN = u'a';

// An empty answer marks a type that gets no rule. The constructor tests for it, so GetText has an
// element for each rule it writes.
std::string_view GetElement(int styleType) {
    switch (styleType) {
        case Style::PARAGRAPH:
            return "p";
        case Style::CHARACTER:
            return "span";
        case Style::TABLE:
            return "table";
        default:
            return {};
    }
}

// The name behind the dot of a selector. All that may end it is given by its number.
std::string EscapeClassName(std::string_view name) {
    std::string escaped;
    for (const char c : name) {
        const auto code = static_cast<unsigned char>(c);
        const bool isDigit = c >= '0' && c <= '9';
        // Bytes from 0x80 on belong to UTF-8 sequences, which may stand in a CSS name as they are.
        const bool isLetter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || code >= 0x80;
        const bool isAtStart = escaped.empty() || escaped == "-";
        if (isLetter || c == '_' || (c == '-' && !isAtStart) || (isDigit && !isAtStart)) {
            escaped += c;
            continue;
        }
        // Here the code is below 0x80, so a backslash, at most two digits, the blank and the
        // closing zero take five places.
        char number[8];
        // The blank ends the number: "1a" becomes "\31 a", while without it the "a" would be read
        // as one more hexadecimal digit.
        std::snprintf(number, sizeof number, "\\%x ", code);
        escaped += number;
    }
    return escaped;
}

}  // namespace

HtmlStyleSheet::HtmlStyleSheet(qro_write::Document& document, const CssWriter& css)
    : document_(document), css_(css), resolvers_(document), defaultLook_(CssLook::MakeInitial()) {
    // At this point defaultLook_ is still the initial look, so this rule holds what differs from
    // that. Applying it next makes ordinary paragraphs the measure for the rules of the styles
    // below.
    defaultRule_ = MakeParagraphRule(-1);
    defaultLook_.Apply(defaultRule_);
    const qro_write::StyleManager& styles = document.GetStyleManager();
    const StyleCollector needed(document);
    for (const int index : needed.GetStyles()) {
        const Style* style = styles.GetStyle(index);
        if (!style || style->GetName().empty() || GetElement(style->GetType()).empty() ||
            styles.GetDefaultStyleIndex(style->GetType()) == index) {
            continue;
        }
        rules_[index] = style->GetType() == Style::PARAGRAPH   ? MakeParagraphRule(index)
                        : style->GetType() == Style::CHARACTER ? MakeTextRule(index)
                                                               : MakeTableRule(index);
    }
}

CssLook HtmlStyleSheet::MakeParagraphRule(int styleIndex) {
    qro_text::ParagraphFormat format;
    format.SetStyleIndex(styleIndex);
    // The node stays outside the document and merely carries the style into resolvers_. Its
    // format, however, is registered with the document's own format manager.
    const qro_text::ParagraphNode paragraph(
        0, 0, document_.GetFormatManager().GetParagraphFormats().Register(format));
    const PushedNode pushed(resolvers_, &paragraph);
    CssLook look;
    css_.AddText(resolvers_.GetRunResolver(), LATIN, CssWriter::ALL, look);
    css_.AddParagraph(resolvers_.GetParagraphResolver(), CssWriter::ALL, look);
    // The look was written in full, so whatever equals the rule for all paragraphs can be dropped
    // here.
    return look.Without(defaultLook_);
}

CssLook HtmlStyleSheet::MakeTextRule(int styleIndex) {
    qro_text::RunFormat format;
    format.SetStyleIndex(styleIndex);
    resolvers_.ApplyRunFormat(format);
    CssLook look;
    css_.AddText(resolvers_.GetRunResolver(), LATIN, CssWriter::OWN, look);
    // No PushedNode is at work here, and the next rule uses the same resolvers_, so the applied
    // run format has to be cleared by hand.
    resolvers_.Reset();
    return look;
}

CssLook HtmlStyleSheet::MakeTableRule(int styleIndex) {
    qro_write::TableFormat format;
    format.SetStyleIndex(styleIndex);
    const qro_write::TableNode table(
        0, document_.GetFormatManager().GetTableFormats().Register(format), nullptr, nullptr);
    const PushedNode pushed(resolvers_, &table);
    CssLook look;
    css_.AddText(resolvers_.GetRunResolver(), LATIN, CssWriter::OWN, look);
    css_.AddParagraph(resolvers_.GetParagraphResolver(), CssWriter::OWN, look);
    // Has to come before AddTable, so that it touches what the paragraph has brought and not what
    // the table adds.
    look.RemoveBox();
    css_.AddTable(resolvers_.GetTableResolver(), nullptr, look);
    return look;
}

std::string HtmlStyleSheet::GetText() const {
    std::string text = "p {" + defaultRule_.GetText() + " }";
    // The text of a link says itself what it looks like.
    text += "a {text-decoration:none; }";
    // The style isn't tested for null, because the constructor entered none that was missing. The
    // document has to keep these styles as long as this is called.
    for (const auto& [index, look] : rules_) {
        text += GetElement(document_.GetStyleManager().GetStyle(index)->GetType());
        text += '.' + EscapeClassName(MakeClassName(index)) + " {" + look.GetText() + " }";
    }
    return text;
}

const CssLook* HtmlStyleSheet::FindRule(int styleIndex) const {
    const auto rule = rules_.find(styleIndex);
    return rule != rules_.end() ? &rule->second : nullptr;
}

CssLook HtmlStyleSheet::GetParagraphLook(int styleIndex) const {
    CssLook look = defaultLook_;
    if (const CssLook* rule = FindRule(styleIndex))
        look.Apply(*rule);
    return look;
}

std::string HtmlStyleSheet::MakeClassName(int styleIndex) const {
    const Style* style = document_.GetStyleManager().GetStyle(styleIndex);
    std::u16string name = style ? style->GetName() : std::u16string();
    // In UTF-8 this character is C2 A0. EscapeClassName lets both bytes through, so the selector
    // and the attribute name the same class.
    std::replace(name.begin(), name.end(), u' ', u'\u00A0');
    return qro_base::ToUtf8(name);
}

}  // namespace qro_write_filter
