/*
 * Turns the rules of style sheets into styles of the document and finds those styles again by type
 * and class. HandleCSS reads a sheet, collects the rules for each style and then changes its
 * formats in one go; formats live in pools, so a change registers a new one and stores its index.
 * AddStyle fills the map of indices and GetStyleIndex only reads it, so a sheet must be handled
 * before the elements that use its classes. The map outlives a sheet, so a later one adds to the
 * same styles.
 */
#include "write/filter/html/read/HtmlStyles.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "write/filter/html/read/ReadableColors.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::Style;

namespace {

constexpr Keyword<int> STYLED_ELEMENTS[] = {
    {"p", Style::PARAGRAPH},
    {"span", Style::CHARACTER},
    {"table", Style::TABLE},
};

// Changes a copy of a pooled format, or a new one for -1, and answers the index of the result.
template <typename Format, typename Change>
int ChangeFormat(qro_common::Storage<Format>& pool, int index, const Change& change) {
    Format format = index >= 0 ? *pool.Get(index) : Format();
    change(format);
    return pool.Register(format);
}

// What the text in an element takes over from it. The borders of a table, for one, are no borders
// of its paragraphs, and the background of a paragraph is there already.
CssDeclarations SelectForText(const CssDeclarations& declarations, int styleType) {
    CssDeclarations selected;
    std::copy_if(declarations.begin(), declarations.end(), std::back_inserter(selected),
                 [&](const CssDeclaration& item) {
                     // Of p { color; background } the text gets just the colour, as the paragraph
                     // format takes the background. A character style gets no paragraph format
                     // here, so its background must stay in.
                     return styleType == Style::TABLE
                                ? isInherited(item.property)
                                : styleType == Style::CHARACTER ||
                                      item.property != CssProperty::BACKGROUND;
                 });
    return selected;
}

}  // namespace

// The converter is built from the format manager, so the header has to declare formats_ in front
// of cssFormats_.
HtmlStyles::HtmlStyles(qro_write::Document& document)
    : document_(document), formats_(document.GetFormatManager()), cssFormats_(formats_) {}

void HtmlStyles::HandleCSS(std::u16string_view text) {
    std::vector<CssRule> sheet = CssReader::ReadStyleSheet(text);
    // A sheet can't tell what its classes will stand on, so no coloured background around them is
    // assumed.
    for (CssRule& rule : sheet)
        rule.declarations = makeReadable(std::move(rule.declarations), false);
    // Both hold pointers into the sheet, which must not grow or move until the styles are changed.
    std::map<int, Rules> styleRules;
    Rules defaultRules;
    for (const CssRule& rule : sheet) {
        for (const CssSelector& selector : rule.selectors) {
            const int* type = findKeyword(STYLED_ELEMENTS, selector.element);
            if (!type || (selector.className.empty() && *type != Style::PARAGRAPH))
                continue;
            Rules& rules = selector.className.empty()
                               ? defaultRules
                               : styleRules[AddStyle(*type, selector.className)];
            // In p.a, p.a the rule would reach one style twice. Rules come in order, so a look at
            // the last entry finds such a double.
            if (rules.empty() || rules.back() != &rule)
                rules.push_back(&rule);
        }
    }
    // Under -1 are the rules of classes for which AddStyle had no style.
    styleRules.erase(-1);
    if (!defaultRules.empty())
        ChangeDefaults(defaultRules);
    for (const auto& [style, rules] : styleRules)
        ChangeStyle(style, rules);
}

int HtmlStyles::GetStyleIndex(int type, std::u16string_view classNames) const {
    constexpr std::u16string_view BLANKS = u" \t\r\n\f";
    // With "big note" and a rule for note alone, the first turn cuts off big and its blank, and
    // the second finds note.
    while (!classNames.empty()) {
        const size_t end = std::min(classNames.find_first_of(BLANKS), classNames.size());
        const auto found =
            indices_.find({type, CssReader::ReadClassName(classNames.substr(0, end))});
        if (found != indices_.end())
            return found->second;
        // Behind the last class there is no blank to skip, and remove_prefix must not go past the
        // end.
        classNames.remove_prefix(std::min(end + 1, classNames.size()));
    }
    return -1;
}

void HtmlStyles::ChangeDefaults(const Rules& rules) {
    // The text format comes first, as the paragraph format stores its index.
    const int runFormat = ChangeFormat(
        formats_.GetRunFormats(), document_.GetDefaultRunFormatIndex(), [&](RunFormat& format) {
            for (const CssRule* rule : rules) {
                cssFormats_.ApplyCSSToRunFormat(SelectForText(rule->declarations, Style::PARAGRAPH),
                                                format);
            }
        });
    const int paragraphFormat =
        ChangeFormat(formats_.GetParagraphFormats(), document_.GetDefaultParagraphFormatIndex(),
                     [&](ParagraphFormat& format) {
                         for (const CssRule* rule : rules)
                             cssFormats_.ApplyCSSToParagraphFormat(rule->declarations, format);
                         format.SetRunIndex(runFormat);
                     });
    document_.SetDefaultRunFormatIndex(runFormat);
    document_.SetDefaultParagraphFormatIndex(paragraphFormat);
}

void HtmlStyles::ChangeStyle(int index, const Rules& rules) {
    qro_write::StyleManager& styles = document_.GetStyleManager();
    Style style = *styles.GetStyle(index);
    // Starting from the style's present format lets a second sheet add to the first.
    style.SetRunFormatIndex(
        ChangeFormat(formats_.GetRunFormats(), style.GetRunFormatIndex(), [&](RunFormat& format) {
            for (const CssRule* rule : rules)
                cssFormats_.ApplyCSSToRunFormat(SelectForText(rule->declarations, style.GetType()),
                                                format);
        }));
    const bool isTable = style.GetType() == Style::TABLE;
    if (style.GetType() != Style::CHARACTER) {
        style.SetParagraphFormatIndex(
            ChangeFormat(formats_.GetParagraphFormats(), style.GetParagraphFormatIndex(),
                         [&](ParagraphFormat& format) {
                             // Of table.x { border; text-align } the paragraphs get the alignment
                             // alone; the border goes to the table format below.
                             for (const CssRule* rule : rules)
                                 cssFormats_.ApplyCSSToParagraphFormat(
                                     isTable ? SelectForText(rule->declarations, Style::TABLE)
                                             : rule->declarations,
                                     format);
                         }));
    }
    if (isTable) {
        style.SetTableFormatIndex(
            ChangeFormat(formats_.GetTableFormats(), style.GetTableFormatIndex(),
                         [&](qro_write::TableFormat& format) {
                             for (const CssRule* rule : rules)
                                 cssFormats_.ApplyCSSToTableFormat(rule->declarations, format);
                         }));
    }
    styles.SetStyle(index, style);
}

int HtmlStyles::AddStyle(int type, const std::u16string& name) {
    // The entry starts as -1 and stays so if no style can be made. A class that is here already
    // must not be cleared again, or what earlier sheets said about it would be lost.
    const auto [entry, isNew] = indices_.try_emplace({type, name}, -1);
    if (!isNew)
        return entry->second;

    qro_write::StyleManager& styles = document_.GetStyleManager();
    // A rule tells all about the looks of a style, and takes the place of what the document has
    // under this name. The style stays what it is in lists and contents.
    const int known = styles.FindStyleByName(name, true);
    if (known >= 0 && styles.GetStyle(known)->GetType() == type) {
        Style style = *styles.GetStyle(known);
        style.ClearBasedOnStyleIndex();
        style.ClearRunFormatIndex();
        style.ClearParagraphFormatIndex();
        style.ClearTableFormatIndex();
        style.SetInstalled(false);
        styles.SetStyle(known, style);
        return entry->second = known;
    }

    Style style(type);
    style.SetStyleId(name);
    style.SetName(name);
    style.SetUIName(name);
    const int index = styles.AddStyle(style);
    // Paragraphs and text may have classes of one name, but styles may not.
    const bool isOurs = index >= 0 && styles.GetStyle(index)->GetType() == type;
    // With -1 in the map, HandleCSS drops the rules of this class, and GetStyleIndex answers -1
    // for it.
    return entry->second = isOurs ? index : -1;
}

}  // namespace qro_write_filter
