/*
 * Walks the node tree of a document and writes it as HTML. WriteContents takes sections,
 * paragraphs and tables; tables go down through rows to cells, and cells come back to
 * WriteContents, so tables may nest. Paragraphs, runs and the parts of tables push their node on
 * the shared resolvers while they are written, so that the formats of the levels above count, too.
 * For paragraphs and text, only what classes, tags and surrounding elements don't say already goes
 * into the style attribute. False means a stop request or a picture that couldn't be written, and
 * is handed up without further contents.
 */
#include "write/filter/html/write/HtmlBodyWriter.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>
#include <vector>

#include "base/characters/Utf8.h"
#include "common/RunLanguage.h"
#include "ctrl/filter/FilterProgress.h"
#include "text/formats/Border.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/html/names/HtmlNames.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/SymbolNode.h"
#include "write/model/nodes/SymbolText.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/ShownFont.h"

namespace qro_write_filter {

using qro_filter::PushedNode;
using qro_text::BORDER_TYPE;
using qro_text::RunFormat;

namespace {

// Has to be the text that CssWriter::MakeLength gives for 0, as WriteParagraph compares with it.
constexpr char NO_LENGTH[] = "0pt";

// For programs that don't look into the style.
std::string MakeWholePixels(float twips) {
    return CssWriter::MakeNumber(std::round(twips / TWIPS_PER_PIXEL));
}

// The tag of the first language that the format names.
std::string_view GetLanguage(const RunFormat& format, const qro_write::FormatManager& formats) {
    using qro_common::RunLanguage;
    // Goes by the run's own format, not by its styles. If several scripts are set, Latin comes
    // first, then East Asian, then complex script.
    if (format.GetRunLanguageIndex() < 0)
        return {};
    const RunLanguage& languages = *formats.GetRunLanguages().Get(format.GetRunLanguageIndex());
    for (const auto script :
         {RunLanguage::LATIN, RunLanguage::EAST_ASIAN, RunLanguage::COMPLEX_SCRIPT}) {
        if (languages.IsSet(script))
            return languages.GetTag(script);
    }
    return {};
}

}  // namespace

HtmlBodyWriter::HtmlBodyWriter(qro_write::Document& document, const CssWriter& css,
                               const HtmlStyleSheet& styles, HtmlPictureFiles& pictures,
                               HtmlWriter& html, const qro_filter::FilterProgress& progress)
    : document_(document),
      formats_(document.GetFormatManager()),
      css_(css),
      styles_(styles),
      pictures_(pictures),
      html_(html),
      progress_(progress),
      resolvers_(document),
      equations_(formats_) {}

bool HtmlBodyWriter::WriteContents(const qro_text::CompositeNode& parent) {
    for (int index = 0; index < parent.GetChildCount(); ++index) {
        qro_text::Node& child = *parent.GetChildNode(index);
        bool written = true;
        switch (child.GetNodeType()) {
            // A section has no element of its own; its children are written in place.
            case qro_text::NODE_SECTION:
                written = WriteContents(static_cast<const qro_text::CompositeNode&>(child));
                break;
            case qro_text::NODE_PARAGRAPH:
                written = WriteParagraph(static_cast<qro_text::ParagraphNode&>(child));
                break;
            case qro_text::NODE_TABLE:
                written = WriteTable(static_cast<const qro_write::TableNode&>(child));
                break;
            // Other kinds of node are skipped without ending the walk.
            default:
                break;
        }
        if (!written)
            return false;
    }
    return true;
}

bool HtmlBodyWriter::WriteParagraph(qro_text::ParagraphNode& paragraph) {
    const int count = paragraph.GetChildCount();
    // Asked before a tag is opened for the paragraph.
    if (progress_.IsStopRequested())
        return false;
    // A node without children writes nothing, and the lookup of the last child below needs at
    // least one.
    if (count == 0)
        return true;
    // Has to live until the end of the method, since the runs are resolved on top of this
    // paragraph.
    const PushedNode pushed(resolvers_, &paragraph);
    equations_.Follow(paragraph);
    const int formatIndex = paragraph.GetFormatIndex();
    const qro_text::ParagraphFormat* format =
        formatIndex >= 0 ? formats_.GetParagraphFormats().Get(formatIndex) : nullptr;
    const int style = format ? format->GetStyleIndex() : -1;

    // From here on paragraphLook_ is what a program can be expected to know from the class. What
    // is removed from it gets written into the style attribute even if the rule says the same.
    // WriteText starts from it for each run.
    paragraphLook_ = styles_.GetParagraphLook(style);
    // In some programs it reaches into the cells.
    if (tableRule_)
        paragraphLook_.RemoveInherited(*tableRule_);
    const bool isRightToLeft = resolvers_.GetParagraphResolver().IsBidi();
    if (isRightToLeft)
        paragraphLook_.Remove(CssProperty::TEXT_ALIGN);  // the style may run the other way
    CssLook look;
    css_.AddParagraph(resolvers_.GetParagraphResolver(), CssWriter::ALL, look);
    // Has to come before the comparison with the rule, as it may set margins to 0 where the rule
    // has others.
    JoinNeighbours(paragraph, style, look);
    // Some programs put a space between paragraphs whose rule says that there is none.
    if (*look.Find(CssProperty::MARGIN_BOTTOM) == NO_LENGTH)
        paragraphLook_.Remove(CssProperty::MARGIN_BOTTOM);
    // If the rule gives 8pt below and the paragraph has 8pt too, nothing is said about it; with
    // 6pt, the attribute holds the 6pt. An alignment that drops out here is missing from the
    // "align" attribute as well.
    look = look.Without(paragraphLook_);
    const std::string* align = look.Find(CssProperty::TEXT_ALIGN);
    // A paragraph takes over the direction of the table around it, so "ltr" has to be said only
    // inside one that runs from right to left.
    html_.Open("p", {{"class", styles_.MakeClassName(style)},
                     {"dir", isRightToLeft         ? "rtl"
                             : isTableRightToLeft_ ? "ltr"
                                                   : ""},
                     {"style", look.GetText()},
                     {"align", align ? *align : std::string()}});
    // The anchors stand at the start of the paragraph, wherever in it the bookmarks begin.
    WriteNames(paragraph);
    // The background of a paragraph isn't that of its text.
    paragraphLook_.Set(CssProperty::BACKGROUND, "none");

    for (int index = 0; index < count; ++index) {
        if (!WriteRun(paragraph, *paragraph.GetChildNode(index)))
            return false;
    }
    // A link must not reach over the end of the paragraph. FollowLink opens it again in the next
    // one as long as links_ still gives the address.
    EndLink();
    html_.EndParagraph();
    // A copied piece of a paragraph goes on where it is pasted.
    const int last = paragraph.GetChildNode(count - 1)->GetNodeType();
    if (last == qro_text::NODE_PARAGRAPH_BREAK || last == qro_text::NODE_SECTION_BREAK)
        html_.Close("p");
    return true;
}

void HtmlBodyWriter::WriteNames(const qro_text::ParagraphNode& paragraph) {
    // bookmarkCount_ counts the bookmarks that are dealt with and stays between calls, so none is
    // written twice. The loop ends at the first one that starts behind this paragraph, which needs
    // bookmarks in the order of their starts.
    const qro_write::BookmarkManager* bookmarks = document_.GetMainStory()->GetBookmarkManager();
    if (!bookmarks || bookmarkCount_ == bookmarks->GetBookmarkCount())
        return;
    // With a start of 100 and a size of 20 the end is 120: bookmarks at 105 and 119 are written
    // here, one at 120 waits for a later paragraph. One left over from before lands here, too, for
    // instance from a paragraph without children.
    const int end =
        qro_text::NodeUtils::GetAbsStart(paragraph) + static_cast<int>(paragraph.GetSize());
    for (; bookmarkCount_ < bookmarks->GetBookmarkCount(); ++bookmarkCount_) {
        const qro_write::Bookmark& bookmark = *bookmarks->GetBookmark(bookmarkCount_);
        if (bookmark.GetRange().GetStart() >= end)
            return;
        if (bookmark.GetKept())
            continue;
        html_.Open("a", {{"name", qro_base::ToUtf8(bookmark.GetName())}});
        html_.Close("a");
    }
}

void HtmlBodyWriter::JoinNeighbours(const qro_text::ParagraphNode& paragraph, int style,
                                    CssLook& look) const {
    // Paragraphs of one style stand together without space if the format asks for it. Each call
    // takes the space away only from its own paragraph; what the neighbour keeps depends on the
    // neighbour's format.
    if (!resolvers_.GetParagraphResolver().IsContextualSpacing())
        return;
    const qro_text::CompositeNode& parent = *paragraph.GetParent();
    const int index = parent.GetIndexOfChild(&paragraph);
    // The first and the last child ask for the positions -1 and GetChildCount(), which count as no
    // neighbour. Tables don't match. Two paragraphs without a style both have -1 and do.
    const auto hasSameStyle = [&](int neighbour) {
        if (neighbour < 0 || neighbour >= parent.GetChildCount())
            return false;
        const qro_text::Node& node = *parent.GetChildNode(neighbour);
        const int format = node.GetFormatIndex();
        return node.GetNodeType() == qro_text::NODE_PARAGRAPH &&
               style ==
                   (format >= 0 ? formats_.GetParagraphFormats().Get(format)->GetStyleIndex() : -1);
    };
    if (hasSameStyle(index - 1))
        look.Set(CssProperty::MARGIN_TOP, NO_LENGTH);
    if (hasSameStyle(index + 1))
        look.Set(CssProperty::MARGIN_BOTTOM, NO_LENGTH);
}

bool HtmlBodyWriter::WriteRun(const qro_text::ParagraphNode& paragraph, qro_text::Node& run) {
    constexpr std::u16string_view TAB = u"        ";
    constexpr std::u16string_view SOFT_HYPHEN = u"\u00AD";
    equations_.Follow(run);
    const int type = run.GetNodeType();
    switch (type) {
        case qro_text::NODE_BEGIN_FIELD:
        case qro_text::NODE_SEPARATE_FIELD:
        case qro_text::NODE_END_FIELD:
            // Field marks write nothing themselves; they change what links_ says about the runs
            // after them.
            links_.Follow(static_cast<const qro_write::FieldNode&>(run));
            return true;
        case qro_text::NODE_TEXT:
        case qro_text::NODE_TAB:
        case qro_text::NODE_LINE_BREAK:
        case qro_text::NODE_COLUMN_BREAK:
        case qro_text::NODE_PAGE_BREAK:
        case qro_text::NODE_SHAPE:
        case qro_text::NODE_SOFT_HYPHEN:
        case qro_text::NODE_SYMBOL:
            break;
        default:
            return true;
    }
    std::u16string text;
    if (type == qro_text::NODE_TEXT)
        equations_.Append(paragraph, run, text);
    // The instruction of a field goes to links_ instead of the output. The text has to be put
    // together before this check, and hidden characters are cut off only after it.
    if (links_.GetInstructions().IsInside(run)) {
        links_.AppendInstruction(text);
        return true;
    }
    // Hidden characters stand at the start of the run. If nothing is left, WriteText returns
    // before it opens a link or a tag.
    text.erase(0, links_.GetInstructions().CountHidden(run));
    if (type == qro_text::NODE_SHAPE) {
        // A picture doesn't pass through WriteText, so its link has to be opened here.
        FollowLink();
        return pictures_.Write(static_cast<const qro_write::ShapeNode&>(run), html_);
    }
    const PushedNode pushed(resolvers_, &run);
    // A text takes the way of symbols only if all of its characters are symbols; a mixed one keeps
    // the run's font. Tabs and soft hyphens are written as text. What is left for the last branch
    // are line, column and page breaks, which all end as a line break.
    if (type == qro_text::NODE_SYMBOL)
        WriteSymbol(static_cast<const qro_write::SymbolNode&>(run));
    else if (type == qro_text::NODE_TEXT && std::ranges::all_of(text, qro_write::isSymbol))
        WriteSymbols(run, text);
    else if (type == qro_text::NODE_TEXT)
        WriteText(run, text);
    else if (type == qro_text::NODE_TAB || type == qro_text::NODE_SOFT_HYPHEN)
        WriteText(run, type == qro_text::NODE_TAB ? TAB : SOFT_HYPHEN);
    else if (!resolvers_.GetRunResolver().IsWebHidden())
        html_.BreakLine();
    return true;
}

void HtmlBodyWriter::WriteSymbol(const qro_write::SymbolNode& symbol) {
    const char16_t character = symbol.GetCharacter();
    const std::u16string text = qro_write::getSymbolText(symbol, formats_);
    // If the text differs from the symbol's own character, it no longer needs the symbol's font,
    // which could show another glyph for it. The empty font makes WriteText take that of the
    // paragraph.
    const bool isPlain = text != std::u16string_view(&character, 1);
    WriteText(symbol, text, isPlain ? "" : css_.MakeFont(symbol.GetFontIndex(), character));
}

void HtmlBodyWriter::WriteSymbols(const qro_text::Node& run, std::u16string_view text) {
    auto& fonts = formats_.GetRunFonts();
    const int index = resolvers_.GetRunResolver().GetFontIndex(fonts);
    // The text gets one font as a whole, so the replacement counts only if no symbol is left in
    // it. If one of three has no counterpart, all three stay as they are with the run's font.
    // Without run fonts nothing is replaced.
    const std::u16string plain =
        index >= 0 ? qro_write::replaceSymbols(text, *fonts.Get(index)) : std::u16string(text);
    if (std::ranges::none_of(plain, qro_write::isSymbol))
        WriteText(run, plain, "");
    else
        WriteText(run, text);
}

void HtmlBodyWriter::WriteText(const qro_text::Node& run, std::u16string_view text,
                               const std::optional<std::string>& font) {
    // Has to come before the link is opened and before front() is asked for.
    if (text.empty())
        return;
    FollowLink();
    static const RunFormat NO_FORMAT;
    const RunFormat& format =
        run.GetFormatIndex() >= 0 ? *formats_.GetRunFormats().Get(run.GetFormatIndex()) : NO_FORMAT;
    const RunFormatResolver& formats = resolvers_.GetRunResolver();
    const ShownFont shown(formats);
    CssLook look;
    // The first character chooses the font for the whole text.
    css_.AddText(formats, text.front(), CssWriter::ALL, look);
    // No font means that of the run, an empty one that of the paragraph, and any other is used as
    // it is. For an empty one the family is set to what the paragraph has, so that it drops out
    // below unless the character style brings another. If the paragraph names none, none is said.
    if (font) {
        const std::string* around = paragraphLook_.Find(CssProperty::FONT_FAMILY);
        if (!font->empty() || around)
            look.Set(CssProperty::FONT_FAMILY, font->empty() ? *around : *font);
        else
            look.Remove(CssProperty::FONT_FAMILY);
    }
    // Collects what holds for the text without a style attribute: the paragraph's rule, over it
    // the class of the run's style, and then the tags. The later ones lie further inside and win.
    CssLook known = paragraphLook_;
    if (const CssLook* rule = styles_.FindRule(format.GetStyleIndex()))
        known.Apply(*rule);
    // Programs have a colour of their own for links.
    if (!openLink_.empty())
        known.Remove(CssProperty::COLOR);

    // What tags say stands in them alone.
    const std::string& decoration = *look.Find(CssProperty::TEXT_DECORATION);
    // `decoration` refers into `look`, which is replaced further down, so the flags are worked out
    // here, once for opening and closing. "underline line-through" turns on both "u" and "s".
    const struct {
        std::string_view tag;
        bool isOpen;
        CssProperty property;
    } tags[] = {
        {"b", shown.bold, CssProperty::FONT_WEIGHT},
        {"i", shown.italic, CssProperty::FONT_STYLE},
        {"u", decoration.starts_with("underline"), CssProperty::TEXT_DECORATION},
        {"s", decoration.ends_with("line-through"), CssProperty::TEXT_DECORATION},
        {"sup", formats.GetVertAlign() == RunFormat::SUPERSCRIPT, CssProperty::VERTICAL_ALIGN},
        {"sub", formats.GetVertAlign() == RunFormat::SUBSCRIPT, CssProperty::VERTICAL_ALIGN},
    };
    // A bold run gives `known` the weight "bold" through its tag, so the style doesn't repeat it.
    // A run that isn't bold under a bold rule opens no tag; its "normal" differs from the rule and
    // is written.
    for (const auto& [tag, isOpen, property] : tags) {
        if (isOpen && property != CssProperty::VERTICAL_ALIGN)
            known.Set(property, *look.Find(property));
    }
    // The tag raises the text, which must not happen twice.
    look.Set(CssProperty::VERTICAL_ALIGN, "baseline");
    // If the rule of the run's style raises the text, "baseline" differs from it and goes into the
    // attribute, so that the tag alone raises it.
    look = look.Without(known);
    // Hidden text is written all the same, but not shown. This comes after the comparison, which
    // therefore can't drop it.
    if (formats.IsVanish() || formats.IsWebHidden())
        look.Set(CssProperty::DISPLAY, "none");

    const std::string className = styles_.MakeClassName(format.GetStyleIndex());
    const std::string style = look.GetText();
    const std::string_view language = GetLanguage(format, formats_);
    // A language is reason enough for a span. Without class, style and language the text stands in
    // its tags alone.
    const bool hasSpan = !className.empty() || !style.empty() || !language.empty();
    if (hasSpan)
        html_.Open("span", {{"class", className}, {"lang", language}, {"style", style}});
    for (const auto& tag : tags) {
        if (tag.isOpen)
            html_.Open(tag.tag);
    }
    html_.WriteText(text);
    // In reverse, so that the elements nest: "b" opens before "i", and "i" closes first.
    for (auto tag = std::rbegin(tags); tag != std::rend(tags); ++tag) {
        if (tag->isOpen)
            html_.Close(tag->tag);
    }
    if (hasSpan)
        html_.Close("span");
}

void HtmlBodyWriter::FollowLink() {
    // openLink_ is what is open in the output, the address what the fields say now. They are
    // compared only when something is about to be written, so a link without contents leaves no
    // element, and neighbouring runs with one address share theirs.
    if (openLink_ == links_.GetAddress())
        return;
    EndLink();
    openLink_ = links_.GetAddress();
    if (!openLink_.empty())
        html_.Open("a", {{"href", openLink_}});
}

void HtmlBodyWriter::EndLink() {
    // Does nothing if no link is open, so callers needn't check.
    if (!openLink_.empty())
        html_.Close("a");
    openLink_.clear();
}

bool HtmlBodyWriter::WriteTable(const qro_write::TableNode& table) {
    const PushedNode pushed(resolvers_, &table);
    const TableFormatResolver& formats = resolvers_.GetTableResolver();
    const int formatIndex = table.GetFormatIndex();
    const int style =
        formatIndex >= 0 ? formats_.GetTableFormats().Get(formatIndex)->GetStyleIndex() : -1;
    // The rule and the direction hold for the paragraphs inside. The values of the outer table are
    // kept here and put back at the end, as a cell may hold another table and go on after it.
    const CssLook* const outerRule = std::exchange(tableRule_, styles_.FindRule(style));

    CssLook look;
    css_.AddTable(formats, &table, look);
    const int align = CssWriter::GetAlignment(formats);
    const bool isRightToLeft = formats.IsBidi(false);
    // The side comes from the same GetAlignment as the margins in AddTable. A table from right to
    // left gets the element even with the code 0, so that its side is stated.
    const bool isAligned = align != 0 || isRightToLeft;
    if (isAligned)
        html_.Open("div", {{"align", findKeywordName(HTML_ALIGNMENTS, align)}});
    const bool isOuterRightToLeft = std::exchange(isTableRightToLeft_, isRightToLeft);
    static const std::vector<float> NO_COLUMNS;
    const std::vector<float>& columns =
        table.GetTableGrid() ? table.GetTableGrid()->GetWidths() : NO_COLUMNS;
    // The sum has to start with 0.0f: from an integer 0, accumulate would cut off the fraction
    // after each column, and two of 100.5 would give 200 instead of 201.
    html_.Open("table",
               {{"class", styles_.MakeClassName(style)},
                {"dir", isRightToLeft        ? "rtl"
                        : isOuterRightToLeft ? "ltr"
                                             : ""},
                {"cellspacing", CssWriter::MakePixels(formats.GetCellSpacing())},
                {"width", MakeWholePixels(std::accumulate(columns.begin(), columns.end(), 0.0f))},
                {"style", look.GetText()}});
    // Each column says its width twice, in whole pixels and, more finely, in millimetres.
    for (const float width : columns) {
        html_.Open("col", {{"width", MakeWholePixels(width)},
                           {"style", "width:" + CssWriter::MakeMillimetres(width)}});
    }
    // A failure ends the rows, but the table's element is closed and the outer values are put back
    // before it is handed up.
    bool written = true;
    for (int index = 0; written && index < table.GetChildCount(); ++index)
        written = WriteRow(table, index);
    html_.Close("table");
    if (isAligned)
        html_.Close("div");
    tableRule_ = outerRule;
    isTableRightToLeft_ = isOuterRightToLeft;
    return written;
}

bool HtmlBodyWriter::WriteRow(const qro_write::TableNode& table, int index) {
    // The cast expects nothing but rows among the children of a table.
    const auto& row = static_cast<const qro_write::RowNode&>(*table.GetChildNode(index));
    const PushedNode pushed(resolvers_, &row);
    CssLook look;
    css_.AddRow(resolvers_.GetRowResolver(), look);
    html_.Open("tr", {{"style", look.GetText()}});

    // Collected first, as the first and the last cell have to be known to find the left and right
    // edges. Other children don't count.
    std::vector<const qro_write::CellNode*> cells;
    for (int child = 0; child < row.GetChildCount(); ++child) {
        if (row.GetChildNode(child)->GetNodeType() == qro_text::NODE_CELL)
            cells.push_back(static_cast<const qro_write::CellNode*>(row.GetChildNode(child)));
    }
    const qro_text::Border& lines = *formats_.GetBorders().Get(
        resolvers_.GetTableResolver().ResolveBorder(formats_.GetBorders()));
    // In the middle one of three rows with two cells each, the first cell gets the table's left
    // line, the inside vertical line on its right and the inside horizontal line above and below.
    for (const qro_write::CellNode* cell : cells) {
        // Those of the table, as far as they run along the cell.
        const auto choose = [&](bool isEdge, BORDER_TYPE::Enum edge, BORDER_TYPE::Enum inside) {
            return lines.GetBorderIndex(isEdge ? edge : inside);
        };
        qro_text::Border border;
        border.SetBorderIndex(BORDER_TYPE::TOP,
                              choose(index == 0, BORDER_TYPE::TOP, BORDER_TYPE::INSIDE_HORIZONTAL));
        border.SetBorderIndex(BORDER_TYPE::BOTTOM,
                              choose(index == table.GetChildCount() - 1, BORDER_TYPE::BOTTOM,
                                     BORDER_TYPE::INSIDE_HORIZONTAL));
        border.SetBorderIndex(BORDER_TYPE::LEFT, choose(cell == cells.front(), BORDER_TYPE::LEFT,
                                                        BORDER_TYPE::INSIDE_VERTICAL));
        border.SetBorderIndex(BORDER_TYPE::RIGHT, choose(cell == cells.back(), BORDER_TYPE::RIGHT,
                                                         BORDER_TYPE::INSIDE_VERTICAL));
        if (!WriteCell(*cell, border))
            return false;
    }
    html_.Close("tr");
    return true;
}

bool HtmlBodyWriter::WriteCell(const qro_write::CellNode& cell, const qro_text::Border& border) {
    const PushedNode pushed(resolvers_, &cell);
    const CellFormatResolver& formats = resolvers_.GetCellResolver();
    qro_text::Border own;
    // A cell without borders of its own starts with an empty Border. The lines that WriteRow chose
    // from the table are applied to it afterwards.
    if (const int index = formats.ResolveBorder(formats_.GetBorders()); index >= 0)
        own = *formats_.GetBorders().Get(index);
    own.ApplyNewBorderLine(border);
    CssLook look;
    // AddCell writes what it gets, so the table's margins have to be worked in here, on a copy
    // that leaves the cell's format as it is.
    qro_write::Margins margins = formats.GetMargins();
    margins.Inherit(resolvers_.GetTableResolver().GetMargins());
    css_.AddCell(formats, own, margins, look);
    // A span of 1 is the default in HTML, so the attribute gets no value for it.
    const int span = formats.GetGridSpan();
    html_.Open("td", {{"colspan", span > 1 ? std::to_string(span) : std::string()},
                      {"valign", findKeywordName(HTML_VERTICAL_ALIGNMENTS, formats.GetAlign())},
                      {"style", look.GetText()}});
    if (!WriteContents(cell))
        return false;
    html_.Close("td");
    return true;
}

}  // namespace qro_write_filter
