/*
 * Fills a document with default formats, built-in styles and, if asked, settings and a first
 * section. Formats are registered with the document's format manager, which returns an index, and
 * styles refer to their formats by these indices. MakeStyle turns one row of the built-in table
 * into a style; it remembers the default paragraph and character styles, on which later rows
 * build. The object therefore carries state from one style to the next, and the order in which
 * styles are made matters.
 */
#include "write/ctrl/styles/EnStyleInitializer.h"

#include <algorithm>
#include <memory>
#include <string>

#include "common/LangCode.h"
#include "common/RunLanguage.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/formats/Underline.h"
#include "text/nodes/CompositeNode.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/styles/BuiltInStyles.h"
#include "write/ctrl/styles/DocumentFont.h"
#include "write/ctrl/styles/TableStyles.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

namespace {

using qro_text::ParagraphFormat;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_write::FormatManager;
using qro_write::Style;

// Line spacing under RULE_AUTO counts in 240ths of a line, so 240 is exactly one line.
constexpr uint16_t SINGLE_LINE = 240;

// The fonts of the theme for headings, or those for text.
RunFonts GetThemeFonts(bool major) {
    constexpr unsigned char MINOR_FLAGS = 0x55;
    constexpr unsigned char MAJOR_FLAGS = 0xFF;
    // The slots are the same for both sets; only the last value tells headings from text.
    return {RunFonts::THEME_LATIN,
            RunFonts::THEME_EAST_ASIA,
            RunFonts::THEME_LATIN,
            RunFonts::THEME_CS,
            0,
            major ? MAJOR_FLAGS : MINOR_FLAGS};
}

// Sets only what the row names and leaves the rest unset, so that it can come from the base style.
// Zero, false and an absent colour all mean "not set", so a row can't switch off bold or reset a
// spacing that it inherits.
int AddRunFormat(const BuiltInStyle::Run& run, const FormatManager& formats) {
    RunFormat format;
    if (run.majorFonts)
        format.SetRunFontsIndex(formats.GetRunFonts().Register(GetThemeFonts(true)));
    if (run.size > 0) {
        // Complex scripts, such as Arabic and Hebrew, have their own size, bold and italic;
        // setting only the first of each pair would leave such text unchanged.
        format.SetSize(run.size);
        format.SetSizeCs(run.size);
    }
    if (run.bold) {
        format.SetBold(true);
        format.SetBoldCs(true);
    }
    if (run.italic) {
        format.SetItalic(true);
        format.SetItalicCs(true);
    }
    if (run.smallCaps)
        format.SetSmallCaps(true);
    if (run.underline) {
        const qro_text::Underline underline(qro_text::Underline::SINGLE, true, {});
        format.SetUnderlineIndex(formats.GetUnderlines().Register(underline));
    }
    if (run.color) {
        qro_common::Color color = *run.color;
        if (run.explicitAlpha)
            color.SetAlpha(1);
        format.SetColor(color);
    }
    if (run.spacing != 0)
        format.SetSpacing(run.spacing);
    if (run.kern != 0)
        format.SetKern(run.kern);
    return formats.GetRunFormats().Register(format);
}

// Registers the line before the border, because a border refers to its lines by index. The other
// sides stay unset.
int AddBottomBorder(float width, const FormatManager& formats) {
    constexpr int16_t SPACE = 4;
    qro_text::BorderLine line;
    line.SetStyle(qro_text::BORDER_STYLE::SINGLE);
    line.SetWidth(width);
    line.SetSpace(SPACE);
    line.SetColor(qro_common::ColorValue::ACCENT1);
    qro_text::Border border;
    border.SetBorderIndex(qro_text::BORDER_TYPE::BOTTOM, formats.GetBorderLines().Register(line));
    return formats.GetBorders().Register(border);
}

// The optional fields are those for which zero is a real value: a row with an "after" of 0 removes
// the 200 of the default paragraph format, while a row without one keeps it. For the indents and
// the border width, zero means "not set".
int AddParagraphFormat(const BuiltInStyle::Paragraph& paragraph, const FormatManager& formats) {
    ParagraphFormat format;
    if (paragraph.before)
        format.SetSpacingBefore(*paragraph.before);
    if (paragraph.after)
        format.SetSpacingAfter(*paragraph.after);
    if (paragraph.singleLine) {
        format.SetSpacingLine(SINGLE_LINE);
        format.SetSpacingRule(ParagraphFormat::RULE_AUTO);
    }
    if (paragraph.keep) {
        format.SetKeepNext(true);
        format.SetKeepLines(true);
    }
    if (paragraph.contextualSpacing)
        format.SetContextualSpacing(true);
    if (paragraph.outlineLevel)
        format.SetOutlineLevel(*paragraph.outlineLevel);
    if (paragraph.left != 0)
        format.SetLeft(paragraph.left);
    if (paragraph.right != 0)
        format.SetRight(paragraph.right);
    if (paragraph.bottomBorder > 0)
        format.SetBorderIndex(AddBottomBorder(paragraph.bottomBorder, formats));
    return formats.GetParagraphFormats().Register(format);
}

constexpr DocumentFont BATANG = {"바탕",
                                 "Roman",
                                 "Batang",
                                 DocumentFont::HANGUL_CHARSET,
                                 {2, 3, 6, 0, 0, 1, 1, 1, 1, 1},
                                 {0xB00002AF, 0x69D77CFB, 0x00000030, 0},
                                 {0x0008009F, 0}};
constexpr DocumentFont TAHOMA = {"Tahoma",
                                 nullptr,
                                 nullptr,
                                 DocumentFont::HANGUL_CHARSET,
                                 {2, 11, 6, 4, 3, 5, 4, 4, 2, 4},
                                 {0x61007A87, 0x80000000, 0x00000008, 0},
                                 {0x000101FF, 0}};
constexpr DocumentFont TIMES_NEW_ROMAN = {"Times New Roman",
                                          nullptr,
                                          nullptr,
                                          DocumentFont::HANGUL_CHARSET,
                                          {2, 11, 6, 4, 3, 5, 4, 4, 2, 4},
                                          {0x61007A87, 0x80000000, 0x00000008, 0},
                                          {0x000101FF, 0}};

}  // namespace

// Stores the two formats as the document's defaults by index. The run format names no font of its
// own but points to the theme's text fonts, so text without other fonts changes with the theme.
void EnStyleInitializer::SetDefaultFormat() {
    qro_write::Document& document = *GetDocument();
    const FormatManager& formats = document.GetFormatManager();

    constexpr float SIZE = 11;
    RunFormat run;
    run.SetRunFontsIndex(formats.GetRunFonts().Register(GetThemeFonts(false)));
    run.SetSize(SIZE);
    run.SetSizeCs(SIZE);
    const qro_common::RunLanguage language(qro_common::LangCode::GetLangCode("en-US"),
                                           qro_common::LangCode::GetLangCode("ar-SA"),
                                           qro_common::LangCode::GetLangCode("ko-KR"));
    run.SetRunLanguageIndex(formats.GetRunLanguages().Register(language));
    document.SetDefaultRunFormatIndex(formats.GetRunFormats().Register(run));

    ParagraphFormat paragraph;
    // Spacing is in twentieths of a point, so 200 is 10 points; 276 of 240 makes 1.15 lines.
    paragraph.SetSpacingAfter(200);
    paragraph.SetSpacingLine(276);
    paragraph.SetSpacingRule(ParagraphFormat::RULE_AUTO);
    document.SetDefaultParagraphFormatIndex(formats.GetParagraphFormats().Register(paragraph));
}

// Registers the fonts first, since the default run fonts need their indices, then adds the
// paragraph and character styles, and the table styles last.
void EnStyleInitializer::SetDefaultStyle() {
    qro_write::Document& document = *GetDocument();
    const int batang = BATANG.Register(document);
    // Tahoma is only listed in the document; the default run fonts below don't use its index.
    TAHOMA.Register(document);
    const int times = TIMES_NEW_ROMAN.Register(document);
    // The second slot is the one for East Asian text and takes Batang; Times New Roman fills the
    // other three. These are real font indices, unlike the theme references in GetThemeFonts.
    const RunFonts fonts(times, batang, times, times, 0, 0);
    document.SetDefaultRunFontsIndex(document.GetFormatManager().GetRunFonts().Register(fonts));

    // The order of the list counts: the default paragraph and character styles must come before
    // the styles that refer to them, because MakeStyle looks up a base at once and doesn't return
    // to it.
    for (const BuiltInStyle& style : GetDefaultStyles())
        MakeStyle(style.name);
    MakeClassicTableStyles(document);
    MakeNoGridStyle(document.GetFormatManager().GetParagraphFormats(), document.GetStyleManager());
    MakeThemedTableStyles(document);
}

// Copies one row of the table into a style, registering the formats that it needs on the way. The
// name must match a row exactly, case included, since the row found is used straight away.
void EnStyleInitializer::MakeStyle(std::u16string_view name) {
    const auto styles = GetBuiltInStyles();
    const BuiltInStyle& source = *std::find_if(
        styles.begin(), styles.end(), [name](const auto& style) { return style.name == name; });
    // A row's basedOn and next are positions in this array: 0 for no style, 1 for the default
    // paragraph style, 2 for the default character style. If the default isn't made yet, its entry
    // is still -1, the same as no style.
    const int bases[] = {-1, normalStyleIndex_, defaultParagraphFontIndex_};
    const FormatManager& formats = GetDocument()->GetFormatManager();

    Style style(source.type);
    style.SetName(std::u16string(source.name));
    style.SetStyleId(std::u16string(source.styleId));
    style.SetUIName(std::u16string(source.uiName));
    style.SetBasedOnStyleIndex(bases[source.basedOn]);
    style.SetNextStyleIndex(bases[source.next]);
    // The link is passed as text, not as an index, so the linked style may be added later than
    // this one.
    style.SetLink(std::u16string(source.link));
    style.SetFlags(source.flags);
    style.SetInstalled(true);
    // A row without paragraph or run properties registers no format, and the style's index keeps
    // its initial value.
    if (source.paragraph)
        style.SetParagraphFormatIndex(AddParagraphFormat(*source.paragraph, formats));
    if (source.run)
        style.SetRunFormatIndex(AddRunFormat(*source.run, formats));

    const int index = GetDocument()->GetStyleManager().AddStyle(style);
    // Remembers the defaults as bases for later rows. A default style that isn't a paragraph style
    // always lands in the second index, so the table may mark only a character style as the other
    // default.
    if (style.GetDefault())
        (source.type == Style::PARAGRAPH ? normalStyleIndex_ : defaultParagraphFontIndex_) = index;
}

// Changes the settings in place, then builds the section from the inside out: its properties, the
// note formats that they refer to, the node and its paragraph. Each call appends another section
// to the main story, so call it once for a document.
void EnStyleInitializer::InitializeDefaultProperties() {
    using qro_write::DocProperties;
    qro_write::Document& document = *GetDocument();

    DocProperties& settings = document.GetDocProperties();
    settings.SetView(DocProperties::VIEW_PRINT);
    settings.SetValidateAgainstSchema(false);
    settings.SetIgnoreMixedContent(false);
    settings.SetDefaultTabStop(720);
    settings.SetCharacterSpacingControl(DocProperties::DO_NOT_COMPRESS);
    settings.SetAlwaysShowPlaceholderText(false);
    settings.SetPunctuationKerning(true);
    settings.SetGrammarDirty(false);
    settings.SetNoSystemFonts(true);
    settings.SetZoomPercent(0);

    auto section = std::make_unique<qro_write::SectionProperties>();
    // Lengths are in twentieths of a point, 1440 to the inch: 12240 by 15840 is 8.5 by 11 inches,
    // and a margin of 1701 is about 3 cm.
    section->SetPageWidth(12240);
    section->SetPageHeight(15840);
    section->SetTopMargin(1985);
    section->SetLeftMargin(1701);
    section->SetBottomMargin(1701);
    section->SetRightMargin(1701);
    section->SetHeaderDistance(708);
    section->SetFooterDistance(708);
    section->SetGutter(0);
    section->SetGridLinePitch(360);
    section->SetCols(qro_write::Cols(false, true, 708, 1));

    qro_write::NoteManager& notes = document.GetNoteManager();
    qro_write::NoteFormat noteFormat(1, 0, 0, 0);
    // One object serves for both kinds of note, reset first for footnotes and then for endnotes,
    // so each AddNoteFormat must come before the next Reset.
    noteFormat.Reset(true);
    section->SetFootnoteFormat(notes.AddNoteFormat(noteFormat));
    noteFormat.Reset(false);
    section->SetEndnoteFormat(notes.AddNoteFormat(noteFormat));

    auto node = std::make_unique<qro_write::SectionNode>(1024, 0);
    // The node takes the properties over, so everything must be set on section before this line.
    node->SetSectionProperties(section.release());
    // The paragraph goes in before the section joins the story, so that the story never holds a
    // section without one.
    node->Append(qro_text::NodeUtils::CreateParagraphNode(1, 2, true, -1, -1), nullptr);
    document.GetMainStory()->GetRootNode()->Append(node.release(), nullptr);
}

}  // namespace qro_write_ctrl
