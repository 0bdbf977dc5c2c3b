/*
 * Builds the story of a document from the tokens of a page or of copied HTML. Take gets the tokens
 * in order and sends text to the style sheet, the preformatted or the flowing text, and tags to
 * StartTag and EndTag. Text gathers in text_ and has to be flushed before any other node goes into
 * the paragraph. Blanks, line breaks, links and names of places wait in members until BeginContent
 * learns that something follows them. EndParagraph writes the paragraph and resets its state, and
 * Finish comes once, after the last token.
 */
#include "write/filter/html/read/HtmlStoryBuilder.h"

#include <algorithm>
#include <utility>

#include "base/characters/CharacterType.h"
#include "base/characters/Utf8.h"
#include "base/environment/RequireMemory.h"
#include "common/LangCode.h"
#include "common/RunLanguage.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/FilterDefaults.h"
#include "write/filter/html/read/CssText.h"
#include "write/filter/html/read/HtmlAddress.h"
#include "write/filter/html/read/ReadableColors.h"
#include "write/filter/story/ShapeAnchor.h"
#include "write/model/Document.h"
#include "write/model/fields/HyperlinkTarget.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/DirectedText.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

using qro_text::RunFormat;
using qro_write::HyperlinkTarget;

namespace {

bool IsFullAddress(std::u16string_view address) {
    constexpr std::string_view SCHEMES[] = {"http", "https", "ftp", "mailto"};
    // Without a colon the scheme is the whole address, and the comparison of sizes below then
    // refuses it.
    const std::u16string_view scheme = address.substr(0, address.find(u':'));
    return scheme.size() < address.size() &&
           std::any_of(std::begin(SCHEMES), std::end(SCHEMES),
                       [&](std::string_view known) { return isKeyword(scheme, known); });
}

// Whether the address leads to a place in the page or to a page beside it. What would be taken for
// the name of a server is none.
bool IsNearAddress(std::u16string_view address) {
    // A colon before any "/", "?" or "#" means a scheme, so "javascript:x" is refused and
    // "page.html#top" is not. A lone "#" is too short to lead anywhere.
    const size_t mark = address.find_first_of(u":/?#");
    return address.size() > 1 && (mark == address.npos || address[mark] != u':') &&
           HyperlinkTarget::MakeFullUrl(std::u16string(address), {}).empty();
}

// None where the tag doesn't say.
std::optional<bool> FindDirection(const std::vector<HtmlAttribute>& attributes) {
    for (const auto& [name, value] : attributes) {
        // Other values, such as "auto", are passed over as if the attribute weren't there.
        if (isKeyword(name, "dir") && (isKeyword(value, "rtl") || isKeyword(value, "ltr")))
            return isKeyword(value, "rtl");
    }
    return std::nullopt;
}

// Whether the text is a number, perhaps with a sign or a currency. In text from the right, the
// digits of one would look as a language writes them that nobody has named.
bool IsNumber(std::u16string_view text) {
    // The text must not be empty, because its last character is looked at. "-12.50" and "50%" are
    // numbers, but "12." is not: it ends like a sentence.
    constexpr std::u16string_view NUMBER = u"0123456789.,:/%+- $\u20AC\u20AA";
    constexpr std::u16string_view PUNCTUATION = u".,:";
    return text.find_first_not_of(NUMBER) == text.npos &&
           PUNCTUATION.find(text.back()) == PUNCTUATION.npos;
}

}  // namespace

HtmlStoryBuilder::HtmlStoryBuilder(qro_write::Document& document, const std::string& path,
                                   bool isCopy)
    : document_(document),
      formats_(document.GetFormatManager()),
      isCopy_(isCopy),
      builder_(document, *document.GetMainStory()),
      cssFormats_(formats_),
      styles_(document),
      tables_(builder_, formats_, styles_, isCopy),
      pictures_(document, path, !isCopy) {
    InitSection();
}

void HtmlStoryBuilder::InitSection() {
    constexpr int TAB_STOP = 800;
    qro_write::SectionNode& section = *builder_.GetSection();
    // The defaults come first, so that the grid set after them has the last word.
    SetDefaultSectionProperties(document_, section);
    section.GetSectionProperties()->SetGridType(qro_write::SectionProperties::GRID_LINES);
    document_.GetDocProperties().SetDefaultTabStop(TAB_STOP);
}

void HtmlStoryBuilder::Take(const HtmlToken& token) {
    if (token.kind == HtmlToken::TEXT) {
        // The style sheet is asked about first: its text must never land in the document, not even
        // inside preformatted text.
        if (isStyleSheet_)
            styles_.HandleCSS(token.text);
        else if (preformattedDepth_ > 0)
            HandlePreformatted(token.text);
        else
            HandleContent(token.text);
        return;
    }
    // This comes before the tag is looked up, so a link can also lead to an "id" on a tag that is
    // otherwise ignored.
    if (token.kind == HtmlToken::START_TAG && !isCopy_)
        TakeNames(token);
    const HtmlTag* tag = findKeyword(HTML_TAGS, token.name);
    if (!tag)
        return;
    if (token.kind == HtmlToken::START_TAG)
        StartTag(*tag, token.attributes);
    else
        EndTag(*tag);
}

bool HtmlStoryBuilder::Finish() {
    FlushText();
    // Names that still wait have no content behind them and get the end of the text as their
    // place.
    PlaceNames();
    // Tables whose end tags are left out are closed from the inside outwards. Each time the
    // paragraph ends first, so that its text still goes into the open cell.
    while (tables_.IsTableOpen()) {
        EndParagraph();
        tables_.EndTable();
    }
    if (isCopy_) {
        // EndParagraph would do this for a page. A copy ends its last paragraph without a mark, so
        // the field has to be closed here.
        EndField();
        builder_.EndParagraphWithoutMark(RegisterParagraphFormat());
    } else {
        EndParagraph();
    }
    const bool hasContent =
        builder_.IsParagraphOpen() || builder_.GetSection()->GetChildCount() > 0;
    // Only names that a link has asked for become bookmarks, and links to names that the page
    // doesn't have are passed over. The bookmark is empty: it starts and ends at the same place.
    for (const std::u16string& name : linkedNames_) {
        if (const auto place = places_.find(name); place != places_.end())
            builder_.AddBookmark(name, {place->second, place->second});
    }
    builder_.EndStory();
    return hasContent;
}

void HtmlStoryBuilder::StartTag(HtmlTag tag, const Attributes& attributes) {
    switch (tag) {
        case HtmlTag::COUNT:
            break;
        case HtmlTag::BODY:
            // Ends a style sheet whose end tag is left out, which would otherwise swallow the text
            // of the page.
            isStyleSheet_ = false;
            pageRightToLeft_ = FindDirection(attributes).value_or(pageRightToLeft_);
            break;
        case HtmlTag::STYLE:
            isStyleSheet_ = true;
            break;
        case HtmlTag::BLOCK:
            EndParagraph();
            // Without a direction in the tag this becomes none, and IsRightToLeft goes on to the
            // table or the page.
            blockRightToLeft_ = FindDirection(attributes);
            for (const auto& [name, value] : attributes) {
                if (isKeyword(name, "align"))
                    tables_.SetAlignment(trimCss(value));
            }
            break;
        case HtmlTag::P:
        case HtmlTag::LI:
            BeginParagraph(attributes);
            break;
        case HtmlTag::PRE:
            EndParagraph();
            ++preformattedDepth_;
            // Lets HandlePreformatted drop a line end that directly follows the tag.
            beginsPreformatted_ = true;
            break;
        case HtmlTag::TABLE:
        case HtmlTag::TR:
        case HtmlTag::TD:
        case HtmlTag::TH:
        case HtmlTag::COL:
            StartTableTag(tag, attributes);
            break;
        case HtmlTag::BR:
            HandleLineBreak();
            break;
        case HtmlTag::SPAN:
            BeginSpan(attributes);
            break;
        case HtmlTag::A:
            BeginLink(attributes);
            break;
        case HtmlTag::IMG:
            AppendPicture(attributes);
            break;
        case HtmlTag::B:
        case HtmlTag::I:
        case HtmlTag::U:
        case HtmlTag::S:
        case HtmlTag::SUB:
        case HtmlTag::SUP:
            BeginFormat(tag, attributes);
            break;
    }
}

void HtmlStoryBuilder::EndTag(HtmlTag tag) {
    switch (tag) {
        case HtmlTag::COUNT:
        case HtmlTag::COL:
        case HtmlTag::IMG:
            break;
        case HtmlTag::STYLE:
            isStyleSheet_ = false;
            break;
        case HtmlTag::BODY:
            // The last paragraph of copied text may go on where it is pasted.
            if (!isCopy_)
                EndParagraph();
            break;
        case HtmlTag::BLOCK:
            EndParagraph();
            blockRightToLeft_.reset();
            tables_.SetAlignment({});
            break;
        case HtmlTag::P:
        case HtmlTag::LI:
            // Unlike the other calls, this one says that the paragraph was closed by its tag, so
            // "<p></p>" gives an empty paragraph.
            EndParagraph(true);
            break;
        case HtmlTag::PRE:
            EndParagraph();
            // A stray end tag must not take the depth below 0, or the next start tag wouldn't turn
            // preformatted text on.
            preformattedDepth_ = std::max(preformattedDepth_ - 1, 0);
            break;
        case HtmlTag::TABLE:
        case HtmlTag::TR:
        case HtmlTag::TD:
        case HtmlTag::TH:
            EndTableTag(tag);
            break;
        // Browsers take "</br>" for a line break too.
        case HtmlTag::BR:
            HandleLineBreak();
            break;
        case HtmlTag::A:
            EndLink();
            break;
        case HtmlTag::SPAN:
        case HtmlTag::B:
        case HtmlTag::I:
        case HtmlTag::U:
        case HtmlTag::S:
        case HtmlTag::SUB:
        case HtmlTag::SUP:
            inlineFormats_.End(tag);
            break;
    }
}

void HtmlStoryBuilder::StartTableTag(HtmlTag tag, const Attributes& attributes) {
    // Text that has been read so far belongs in front of the tag, so its paragraph ends before the
    // tables change.
    EndParagraph();
    if (tag == HtmlTag::TABLE) {
        // The direction is worked out before the new table is open. A table that doesn't tell its
        // own thus takes that of what is around it.
        tables_.BeginTable(attributes, FindDirection(attributes).value_or(IsRightToLeft()));
    } else if (tag == HtmlTag::COL) {
        tables_.AddColumns(attributes);
    } else if (tag == HtmlTag::TR) {
        tables_.BeginRow(attributes);
    } else {
        // Closes a cell whose end tag is left out. The formats have to follow at once, or those
        // begun in the old cell would reach into the new one.
        tables_.EndCell();
        FollowCells();
        tables_.BeginCell(attributes, tag == HtmlTag::TH);
    }
    FollowCells();
}

void HtmlStoryBuilder::EndTableTag(HtmlTag tag) {
    EndParagraph();
    if (tag == HtmlTag::TABLE)
        tables_.EndTable();
    else if (tag == HtmlTag::TR)
        tables_.EndRow();
    else
        tables_.EndCell();
    FollowCells();
}

void HtmlStoryBuilder::FollowCells() {
    // Formats are kept per open cell, so this has to run after each change of the tables. The
    // depth is what EndParagraph later hands to EndSpans, and it would be out of date otherwise.
    inlineFormats_.SetCellCount(tables_.GetOpenCellCount());
    formatDepth_ = inlineFormats_.GetDepth();
}

// Paragraphs.

void HtmlStoryBuilder::BeginParagraph(const Attributes& attributes) {
    // This also closes a paragraph without an end tag. It resets the format and the direction, so
    // it has to come before they are set.
    EndParagraph();
    hasOwnTag_ = true;
    ownRightToLeft_ = FindDirection(attributes);
    for (const auto& [name, value] : attributes) {
        if (isKeyword(name, "class")) {
            paragraphFormat_.SetStyleIndex(
                styles_.GetStyleIndex(qro_write::Style::PARAGRAPH, value));
        } else if (isKeyword(name, "style")) {
            cssFormats_.ApplyCSSToParagraphFormat(
                makeReadable(CssReader::ReadDeclarations(value), IsOnColor()), paragraphFormat_);
        } else if (isKeyword(name, "align") && !paragraphFormat_.HasLogicalAlign()) {
            // The attribute gives way to an alignment that the format already has, for instance
            // from a style before it.
            if (const int* align = findKeyword(HTML_ALIGNMENTS, trimCss(value)))
                paragraphFormat_.SetLogicalAlign(static_cast<uint8_t>(*align));
        }
    }
}

void HtmlStoryBuilder::EndParagraph(bool isClosed) {
    // The order matters: text goes into the field, the field into the paragraph, and only then is
    // the paragraph ended. Flushing also needs the direction, which is reset further down.
    FlushText();
    EndField();
    // With nothing written, a paragraph is made only if its own tag was both opened and closed. A
    // stray "</p>" makes none, and calling this between paragraphs just resets the state.
    if (builder_.IsParagraphOpen() || (isClosed && hasOwnTag_)) {
        const int format = RegisterParagraphFormat();
        if (tables_.IsBetweenCells())
            builder_.EndParagraphBeforeTable(format, inlineFormats_.Get());
        else
            builder_.EndParagraph(format, inlineFormats_.Get());
    }
    inlineFormats_.EndSpans(formatDepth_);
    formatDepth_ = inlineFormats_.GetDepth();
    paragraphFormat_.Reset();
    ownRightToLeft_.reset();
    // A break that still waits is dropped here, so "a<br></p>" ends without an empty line, and
    // "a<br><br></p>" keeps one break.
    hasOwnTag_ = lineHasContent_ = blankWaits_ = breakWaits_ = false;
}

int HtmlStoryBuilder::RegisterParagraphFormat() {
    if (IsRightToLeft()) {
        paragraphFormat_.SetBidi(true);
        if (paragraphFormat_.HasLogicalAlign()) {
            // This changes the member itself, so a second call for the same paragraph would mirror
            // the alignment back. EndParagraph resets the format right after, and Finish has no
            // more use for it.
            paragraphFormat_.SetLogicalAlign(
                static_cast<uint8_t>(mirrorAlignment(paragraphFormat_.GetLogicalAlign())));
        }
    }
    return formats_.GetParagraphFormats().Register(paragraphFormat_);
}

bool HtmlStoryBuilder::IsRightToLeft() const {
    const bool isAround = tables_.IsTableOpen() ? tables_.IsRightToLeft() : pageRightToLeft_;
    // The nearest one that tells a direction wins: the paragraph, then the block, then the table
    // or, outside of tables, the page.
    return ownRightToLeft_.value_or(blockRightToLeft_.value_or(isAround));
}

// Text.

void HtmlStoryBuilder::HandleContent(std::u16string_view text) {
    const int format = inlineFormats_.Get();
    size_t index = 0;
    while (index < text.size()) {
        if (isCssBlank(text[index])) {
            // Blanks at the start of a line are dropped, and a run of them counts once, even
            // across tags. In "a <b> b</b>" the blank before the tag waits, so it isn't bold and
            // the one inside adds nothing.
            if (lineHasContent_ && !blankWaits_) {
                blankWaits_ = true;
                waitingFormat_ = format;
            }
            ++index;
            continue;
        }
        // These have to be the same characters that isCssBlank knows. One that is only in this
        // list would give an empty word, and the loop would stay where it is.
        const size_t end = std::min(text.find_first_of(u" \t\n\r\f", index), text.size());
        const std::u16string_view word = text.substr(index, end - index);
        BeginContent(word);
        AppendText(word, format);
        index = end;
    }
}

// Blanks and line ends count.
void HtmlStoryBuilder::HandlePreformatted(std::u16string_view text) {
    const int format = inlineFormats_.Get();
    for (size_t index = 0; index < text.size();) {
        const bool isFirst = std::exchange(beginsPreformatted_, false);
        if (text[index] == u'\n') {
            if (!isFirst)
                HandleLineBreak();
            ++index;
        } else if (text[index] == u'\t') {
            BeginContent();
            FlushText();
            qro_text::NodeUtils::AppendTabNode(builder_.GetParagraph(), nullptr, format);
            ++index;
        } else if (text[index] == u'\r') {
            // Puts the mark back, so that a "\r\n" right after the tag is dropped as a whole.
            beginsPreformatted_ = isFirst;
            ++index;
        } else {
            // The character at the index is none of these three, so the run holds at least one and
            // the loop moves on.
            const size_t end = std::min(text.find_first_of(u"\t\n\r", index), text.size());
            BeginContent();
            AppendText(text.substr(index, end - index), format);
            index = end;
        }
    }
}

void HtmlStoryBuilder::BeginContent(std::u16string_view next) {
    // A break and a blank never wait together: a break drops the blank, and none can wait again
    // before the line has content.
    if (std::exchange(breakWaits_, false)) {
        AppendLineBreak();
    }
    if (std::exchange(blankWaits_, false))
        AppendText(u" ", waitingFormat_);
    lineHasContent_ = true;
    if (!waitingNames_.empty()) {
        // Opens a paragraph if there is none yet, so that the place lies in the one that the
        // content goes into and not behind the one before.
        builder_.GetParagraph();
        PlaceNames();
    }

    // The field of a link begins with its first content, so a link around nothing leaves no empty
    // field. The blank above is already added by then and stays outside.
    if (link_.IsEmpty())
        return;
    FlushText(next);
    const int format = inlineFormats_.Get();
    builder_.BeginField(format);
    // Taking the link out empties it, so the next word goes on in the same field and doesn't begin
    // another.
    builder_.AppendText(std::exchange(link_, {}).MakeInstruction(), format);
    builder_.SeparateField(format);
}

void HtmlStoryBuilder::AppendText(std::u16string_view text, int format) {
    constexpr size_t LONGEST_TEXT = 65536;
    constexpr char16_t SOFT_HYPHEN = 0xAD;
    if (text_.size() > LONGEST_TEXT)
        qro_base::RequireMemory();
    // Gathered text has one format, and it is written with the old one before the new one is set.
    // The length is tested before the text is added, so a single piece can go beyond the limit.
    if (format != textFormat_ || text_.size() > LONGEST_TEXT)
        FlushText(text);
    textFormat_ = format;
    for (const char16_t c : text) {
        // Becomes a plain blank only here, past the point where HandleContent folds blanks.
        if (c == HtmlTokenizer::KEPT_BLANK) {
            text_ += u' ';
        } else if (c == SOFT_HYPHEN) {
            // The hyphen is a node of its own, so the text before it has to be in the paragraph
            // first. The rest of the text gathers anew behind it.
            FlushText();
            qro_write::NodeUtils::AppendSoftHyphenNode(builder_.GetParagraph(), nullptr, format);
        } else if (c >= u' ') {
            // The others stand for breaks, fields and the like in documents.
            text_ += c;
        }
    }
}

void HtmlStoryBuilder::FlushText(std::u16string_view next) {
    if (text_.empty())
        return;
    qro_text::ParagraphNode& paragraph = builder_.GetParagraph();
    qro_write::TextSurroundings place = qro_write::findSurroundings(
        paragraph, static_cast<int>(paragraph.GetSize()), IsRightToLeft());
    place.behind = next;
    // Blanks between two tags don't tell how the text goes on: most often, as before.
    const auto isLetter = [](char16_t unit) {
        return qro_base::CharacterType::charTypes[unit] & qro_base::CharacterType::LETTER;
    };
    const auto last = std::find_if(text_.rbegin(), text_.rend(), isLetter);
    // When what follows has no letter, the last letter of this text is put behind it as a hint.
    // For "abc " before "(1)" the text behind reads "(1)c", so the direction goes on.
    if (!next.empty() && last != text_.rend() && std::ranges::none_of(next, isLetter))
        place.behind += *last;
    // Only a number with nothing behind it is set from the left; within a sentence the text around
    // it decides.
    if (next.empty() && IsNumber(text_))
        place.rightToLeft = false;
    qro_write::appendDirectedText(paragraph, text_, textFormat_, formats_, place);
    text_.clear();
}

void HtmlStoryBuilder::AppendLineBreak() {
    FlushText();
    // The format is that of the moment when the break was read, not of the tag that is open now.
    qro_text::NodeUtils::AppendLineBreakNode(builder_.GetParagraph(), nullptr,
                                             qro_text::NodeValue::CLEAR_NONE, waitingFormat_);
}

void HtmlStoryBuilder::HandleLineBreak() {
    // A break is written when something follows it, and a second break counts as that. This has to
    // happen before waitingFormat_ takes the format of the new one.
    if (breakWaits_) {
        AppendLineBreak();
    }
    // A break alone makes an empty paragraph.
    builder_.GetParagraph();
    breakWaits_ = true;
    lineHasContent_ = blankWaits_ = false;
    waitingFormat_ = inlineFormats_.Get();
}

// Inline elements.

RunFormat HtmlStoryBuilder::GetRunFormat() const {
    const int index = inlineFormats_.Get();
    // A negative index means that no format is set, which gives a plain one.
    return index >= 0 ? *formats_.GetRunFormats().Get(index) : RunFormat();
}

bool HtmlStoryBuilder::IsOnColor() const {
    const RunFormat format = GetRunFormat();
    const int style = paragraphFormat_.GetStyleIndex();
    const int styleFormat =
        style >= 0 ? document_.GetStyleManager().GetStyle(style)->GetParagraphFormatIndex() : -1;
    // A color behind the text can come from the run, the paragraph, the paragraph's style or the
    // table. The answer tells makeReadable what the colors of a style are up against.
    return format.HasHightlightColor() || isColored(formats_, format.GetShadeIndex()) ||
           isColored(formats_, paragraphFormat_.GetShadeIndex()) ||
           (styleFormat >= 0 &&
            isColored(formats_,
                      formats_.GetParagraphFormats().Get(styleFormat)->GetShadeIndex())) ||
           tables_.IsOnColor();
}

void HtmlStoryBuilder::BeginFormat(HtmlTag tag, const RunFormat& format) {
    inlineFormats_.Begin(tag, formats_.GetRunFormats().Register(format));
}

void HtmlStoryBuilder::ApplyStyle(std::u16string_view css, RunFormat& format) const {
    cssFormats_.ApplyCSSToRunFormat(makeReadable(CssReader::ReadDeclarations(css), IsOnColor()),
                                    format);
}

void HtmlStoryBuilder::BeginFormat(HtmlTag tag, const Attributes& attributes) {
    // Starts from the format around the tag, so nested tags add up: an "i" inside a "b" is bold
    // and italic.
    RunFormat format = GetRunFormat();
    switch (tag) {
        case HtmlTag::B:
            format.SetBold(true);
            format.SetBoldCs(true);
            // Web editors put all that is copied into one of these whose style says "not bold".
            for (const auto& [name, value] : attributes) {
                // The style is applied after bold is set, as it could not take bold away
                // otherwise.
                if (isKeyword(name, "style"))
                    ApplyStyle(value, format);
            }
            break;
        case HtmlTag::I:
            format.SetItalic(true);
            format.SetItalicCs(true);
            break;
        case HtmlTag::U:
            format.SetUnderlineIndex(cssFormats_.GetUnderlineIndex());
            break;
        case HtmlTag::S:
            format.SetStrike(true);
            break;
        case HtmlTag::SUB:
            format.SetVertAlign(RunFormat::SUBSCRIPT);
            break;
        case HtmlTag::SUP:
            format.SetVertAlign(RunFormat::SUPERSCRIPT);
            break;
        default:
            break;
    }
    BeginFormat(tag, format);
}

void HtmlStoryBuilder::BeginSpan(const Attributes& attributes) {
    RunFormat format = GetRunFormat();
    for (const auto& [name, value] : attributes) {
        if (isKeyword(name, "class")) {
            format.SetStyleIndex(styles_.GetStyleIndex(qro_write::Style::CHARACTER, value));
        } else if (isKeyword(name, "style")) {
            ApplyStyle(value, format);
        } else if (isKeyword(name, "lang")) {
            const std::string language = qro_base::ToUtf8(trimCss(value));
            const uint16_t code = qro_common::LangCode::GetLangCode(language.c_str());
            // An unknown language leaves the one from around the tag.
            if (code != qro_common::LangCode::LANGUAGE_NONE)
                format.SetRunLanguageIndex(formats_.GetRunLanguages().Register({code, 0, 0}));
        }
    }
    // Begins even if no attribute has changed the format, because the end tag ends one in any
    // case.
    BeginFormat(HtmlTag::SPAN, format);
}

void HtmlStoryBuilder::BeginLink(const Attributes& attributes) {
    FlushText();
    // Links don't nest: a new tag ends the link before it, even when its own end tag is missing.
    EndLink();
    for (const auto& [name, value] : attributes) {
        const std::u16string_view address = trimCss(value);
        // A copy takes only full addresses, while a page may also link to places in itself and to
        // pages beside it. Both tests refuse an empty address, so front() below has a character to
        // read.
        if (!isKeyword(name, "href") ||
            !(IsFullAddress(address) || (!isCopy_ && IsNearAddress(address))))
            continue;
        link_ = {};
        if (address.front() == u'#') {
            // For "#a%20b" the location is "a b". It is noted in linkedNames_ so that Finish makes
            // a bookmark for it, wherever in the page the name turns up.
            link_.location =
                qro_base::ToUtf16(unescapeAddress(qro_base::ToUtf8(address.substr(1))));
            std::erase_if(link_.location, [](char16_t c) { return c < u' '; });
            linkedNames_.insert(link_.location);
        } else {
            link_.address = address;
        }
    }
}

void HtmlStoryBuilder::TakeNames(const HtmlToken& tag) {
    for (const auto& [name, value] : tag.attributes) {
        // An "id" counts on each tag, but "name" only on an "a", since elsewhere it can name other
        // things, such as the fields of a form.
        const bool isName =
            isKeyword(name, "id") || (isKeyword(name, "name") && isKeyword(tag.name, "a"));
        if (isName && !value.empty())
            waitingNames_.push_back(value);
    }
}

void HtmlStoryBuilder::PlaceNames() {
    for (std::u16string& name : waitingNames_)
        places_.try_emplace(std::move(name), builder_.GetPlace());
    waitingNames_.clear();
}

void HtmlStoryBuilder::EndLink() {
    // Also drops a link that never got any content, so it can't begin at the text behind its end
    // tag.
    link_ = {};
    EndField();
}

void HtmlStoryBuilder::EndField() {
    if (!builder_.GetOpenField())
        return;
    // Text that still gathers belongs to the link and has to be written before the field is
    // closed.
    FlushText();
    builder_.EndField(inlineFormats_.Get());
}

void HtmlStoryBuilder::AppendPicture(const Attributes& attributes) {
    ShapeAnchor anchor;
    // The picture is read first: if there is nothing to show, waiting blanks and breaks go on
    // waiting as though the tag weren't there.
    if (!pictures_.Read(attributes, anchor))
        return;
    // Counts as content like a word does, so a waiting link begins here and the picture stands
    // inside it. The flush then puts the text before the picture in front of it.
    BeginContent();
    FlushText();
    builder_.AppendShape(anchor, inlineFormats_.Get());
}

}  // namespace qro_write_filter
