/*
 * Reads bookmarks, hyperlinks and ruby text from the content of a story. A bookmark is kept as an
 * open range under the id of its story and its own id, gets its end when the matching element
 * comes, and becomes part of the model in RegisterBookMarks, once the story has its text. A
 * hyperlink is written straight away as a field around the runs it holds. Ruby text is collected
 * in ruby_ first and written as a whole field when the element ends, because the instruction needs
 * the alignment, the sizes and both texts together.
 */
#include "write/filter/docx/story/ContentFileHandler.h"

#include <algorithm>
#include <memory>

#include "base/characters/NumberText.h"
#include "base/characters/Utf8.h"
#include "fonts/FontManager.h"
#include "text/formats/RunFonts.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_text::NodeUtils;
using qro_text::RunFonts;

namespace {

// The alignments of ruby text that the format counts from 0.
enum RUBY_ALIGN : int { CENTER = 0, DISTRIBUTE_LETTER = 1, DISTRIBUTE_SPACE = 2, LEFT = 3 };

// An attribute of a hyperlink, and the switch of the field that stands for it.
struct HyperlinkSwitch {
    // Compared with the local name, so the prefix of the attribute plays no part.
    const char16_t* attribute;
    // Ends in a blank, because the quoted value is put right behind it.
    const char16_t* text;
};

constexpr HyperlinkSwitch HYPERLINK_SWITCHES[] = {
    {u"anchor", u"\\l "},
    {u"tgtFrame", u"\\t "},
    {u"tooltip", u"\\o "},
};

// A missing attribute gives -1, which callers can tell from a real 0: an id below 0 is refused,
// and a column of -1 means that none is named.
int ReadNumber(const XMLAttributes& attributes, const char16_t* name) {
    const std::u16string* value = FindValue(attributes, name);
    return value ? qro_base::atoi_utf16(value->c_str()) : -1;
}

// Here a missing value counts as 0, since the sizes of ruby text go into the instruction as they
// are.
int ReadValue(const XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    return value ? qro_base::atoi_utf16(value->c_str()) : 0;
}

std::u16string Quote(const std::u16string& text) {
    // The blank at the end keeps the next switch apart from this value.
    return u'"' + text + u"\" ";
}

std::u16string DoubleBackslashes(const std::u16string& path) {
    // The converter hands over a string that is freed here. If it gives null, the path stays as it
    // was.
    const std::unique_ptr<std::u16string> converted(qro_xml::convertDirectorySeparators(path));
    return converted ? *converted : path;
}

void MarkAsMath(qro_write::FieldNode* mark, bool math) {
    // The mark may be null, and outside equations its usage is left alone.
    if (mark && math)
        mark->SetUsage(qro_text::Node::USAGE_MATH);
}

// The name of the first font that the run names itself, whatever script it is for.
std::string GetFontName(const qro_write::Document& document, int runFormatIndex) {
    constexpr const char* DEFAULT_NAME = "Times New Roman";
    // A negative index stands for no format, here as well as for the fonts below, while 0 is a
    // real entry.
    if (runFormatIndex < 0)
        return DEFAULT_NAME;
    const qro_write::FormatManager& formats = document.GetFormatManager();
    const int fontsIndex = formats.GetRunFormats().Get(runFormatIndex)->GetRunFontsIndex();
    if (fontsIndex < 0)
        return DEFAULT_NAME;
    const RunFonts& fonts = *formats.GetRunFonts().Get(fontsIndex);
    for (const RunFonts::SLOT slot :
         {RunFonts::ASCII, RunFonts::CS, RunFonts::EAST_ASIA, RunFonts::H_ANSI}) {
        const int font = fonts.GetFont(slot);
        // A slot that is unset, or that refers to the theme, names no font of its own, so the next
        // one is tried.
        if (font < 0 || fonts.IsThemeFont(slot))
            continue;
        // The first font found decides. Its name comes from the table of the document if it is
        // listed there, otherwise from the font manager.
        const auto found = document.GetFonts().find(font);
        return found != document.GetFonts().end()
                   ? found->second
                   : qro_common::FontManager::instance->GetLocaleFontName(font);
    }
    return DEFAULT_NAME;
}

}  // namespace

// Elements without an end handler carry what is needed in their attributes. The others enclose
// text, and their end handler closes what the start has opened.
void ContentFileHandler::AddBookmarkElements() {
    elements_.Add({
        {u"bookmarkStart", &ContentFileHandler::StartBookmarkStart},
        {u"bookmarkEnd", &ContentFileHandler::StartBookmarkEnd},
        {u"hyperlink", &ContentFileHandler::StartHyperlink, &ContentFileHandler::EndHyperlink},
        {u"ruby", &ContentFileHandler::StartRuby, &ContentFileHandler::EndRuby},
        {u"rt", &ContentFileHandler::StartRt, &ContentFileHandler::EndRt},
        {u"rubyBase", &ContentFileHandler::StartRubyBase, &ContentFileHandler::EndRubyBase},
        {u"rubyAlign", &ContentFileHandler::StartRubyAlign},
        {u"hps", &ContentFileHandler::StartHps},
        {u"hpsRaise", &ContentFileHandler::StartHpsRaise},
    });
}

// Ranges.

// What an open deletion holds will go: a place in it is where the deletion began.
int ContentFileHandler::GetOffset(const CompositeNode& node) const {
    // The size is the place right after what has been read so far. In a paragraph of size 12 with
    // a deletion that began at 8, the place is 8. The smaller of the two is taken so that the
    // offset can't lie beyond the node.
    const int size = static_cast<int>(node.GetSize());
    return &node == GetParagraph() && state_.deletionStart >= 0
               ? std::min(size, state_.deletionStart)
               : size;
}

// Without a node the range keeps a null start, and LocateRange then refuses it.
void ContentFileHandler::StartRange(DocxAnnotationRange& range) const {
    CompositeNode* node = frames_.GetNode();
    range.startNode = node;
    range.startOffset = node ? GetOffset(*node) : 0;
}

// Before the first row of a table there is no place that a range could end at.
void ContentFileHandler::EndRange(DocxAnnotationRange& range) const {
    // Returning here leaves the end as it was. If it was never set, LocateRange gives nothing and
    // the bookmark is dropped.
    CompositeNode* node = frames_.GetNode();
    if (!node || (frames_.GetKind() == ContentFrames::TABLE && node->GetChildCount() == 0))
        return;
    range.endNode = node;
    range.endOffset = GetOffset(*node);
}

std::optional<std::pair<int, int>> ContentFileHandler::LocateRange(
    const DocxAnnotationRange& range) {
    // Places can only be compared within one tree, so both ends must be set and share a root.
    if (!range.startNode || !range.endNode ||
        NodeUtils::GetRootNode(*range.startNode) != NodeUtils::GetRootNode(*range.endNode)) {
        return std::nullopt;
    }
    // The absolute starts are looked up now and not when the range was read, since the nodes may
    // have moved with what was added since. A node that starts at 40 and an offset of 5 give 45.
    const int start = NodeUtils::GetAbsStart(*range.startNode) + range.startOffset;
    const int end = NodeUtils::GetAbsStart(*range.endNode) + range.endOffset;
    // An empty range, with start and end the same, is valid; one that runs backwards is not.
    if (start > end)
        return std::nullopt;
    return std::pair(start, end);
}

// Bookmarks.

void ContentFileHandler::StartBookmarkStart(std::u16string&, std::u16string&,
                                            XMLAttributes& attributes) {
    const qro_write::Story* story = frames_.GetStory();
    const std::u16string* name = FindValue(attributes, u"name");
    const int id = ReadNumber(attributes, u"id");
    // Name and id are both needed: the id pairs the start with its end, the name is what the model
    // keeps.
    if (!story || !name || id < 0)
        return;
    DocxBookmarkInfo bookmark;
    bookmark.name = *name;
    bookmark.firstColumn = ReadNumber(attributes, u"colFirst");
    bookmark.lastColumn = ReadNumber(attributes, u"colLast");
    StartRange(bookmark.range);
    // A bookmark over several columns belongs to the row, so it starts there and not in the cell
    // being read. Columns 0 to 2 do this; 1 to 1, or a missing column, keep the place found by
    // StartRange, as does a start outside a row.
    if (bookmark.firstColumn >= 0 && bookmark.lastColumn > bookmark.firstColumn) {
        if (CompositeNode* row = frames_.Find(ContentFrames::ROW)) {
            bookmark.range.startNode = row;
            bookmark.range.startOffset = GetOffset(*row);
        }
    }
    // The ids are kept apart by story, so the same number may occur in two of them. Within one
    // story emplace keeps the first start with an id and ignores a repeated one.
    bookmarks_[story->GetId()].emplace(id, std::move(bookmark));
}

void ContentFileHandler::StartBookmarkEnd(std::u16string&, std::u16string&,
                                          XMLAttributes& attributes) {
    const qro_write::Story* story = frames_.GetStory();
    if (!story)
        return;
    auto& bookmarks = bookmarks_[story->GetId()];
    // A missing id is read as -1, which finds nothing because StartBookmarkStart stores no
    // negative ids.
    const auto found = bookmarks.find(ReadNumber(attributes, u"id"));
    if (found != bookmarks.end())
        EndRange(found->second.range);
}

void ContentFileHandler::RegisterBookMarks(qro_write::Story& story) {
    // Takes the entries out of the map, so a second call for the same story finds nothing to add.
    const auto bookmarks = bookmarks_.extract(story.GetId());
    CompositeNode& root = *story.GetRootNode();
    // The last valid index of the story. It serves as the upper limit below, so the text must be
    // complete when this is called.
    const int last = static_cast<int>(root.GetSize()) - 1;
    if (bookmarks.empty() || last < 0)
        return;
    for (const auto& [id, info] : bookmarks.mapped()) {
        const auto place = LocateRange(info.range);
        if (!place)
            continue;
        auto bookmark = std::make_unique<qro_write::Bookmark>(info.name);
        // A range read at the very end may lie one past the last index: in a story of size 20, a
        // place of 20 becomes 19.
        NodeUtils::MakeNodeRange(root, std::min(place->first, last), std::min(place->second, last),
                                 bookmark->GetRange());
        bookmark->SetFirstColumn(info.firstColumn);
        bookmark->SetLastColumn(info.lastColumn);
        // The manager takes over the bookmark.
        story.ConfirmBookmarkManager().AddBookmark(bookmark.release());
    }
    // There may be no manager if none of the ranges could be placed.
    if (story.GetBookmarkManager())
        story.GetBookmarkManager()->UpdateBookmarks();
}

// Hyperlinks are fields.

void ContentFileHandler::StartHyperlink(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    // The field is begun before the instruction is appended and separated after it, so that the
    // runs inside the hyperlink become its visible result.
    MarkAsMath(BeginField(), GetCurrentMathMode());
    std::u16string instruction = u" HYPERLINK ";
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        // The id refers to a target stored elsewhere. If it can't be found, the field is written
        // without one.
        if (attribute->localName == u"id") {
            if (const std::u16string* target = FindTarget(attribute->value))
                instruction += Quote(DoubleBackslashes(*target));
            continue;
        }
        for (const HyperlinkSwitch& entry : HYPERLINK_SWITCHES) {
            // The switches follow the order of the attributes: anchor "top" and tooltip "Go" give
            // ` HYPERLINK \l "top" \o "Go" `.
            if (attribute->localName == entry.attribute)
                instruction += entry.text + Quote(attribute->value);
        }
    }
    AppendText(instruction);
    MarkAsMath(SeparateField(), GetCurrentMathMode());
}

void ContentFileHandler::EndHyperlink(std::u16string&, std::u16string&) {
    MarkAsMath(EndField(), GetCurrentMathMode());
}

// Ruby: small text above other text becomes a field that draws it there.

void ContentFileHandler::StartRuby(std::u16string&, std::u16string&, XMLAttributes&) {
    // Clears what an earlier ruby has left, then remembers the format of the surrounding run,
    // which the runs inside will replace.
    ruby_ = {};
    ruby_.runFormatIndex = state_.runFormatIndex;
}

void ContentFileHandler::StartRubyAlign(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        ruby_.align = context_.valueImporter.GetRubyAlign(*value);
}

void ContentFileHandler::StartHps(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ruby_.textSize = ReadValue(attributes);
}

void ContentFileHandler::StartHpsRaise(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    ruby_.raise = ReadValue(attributes);
}

void ContentFileHandler::StartRt(std::u16string&, std::u16string&, XMLAttributes&) {
    state_.runTextMode = RUBY_TEXT;
}

void ContentFileHandler::EndRt(std::u16string&, std::u16string&) {
    state_.runTextMode = RUN_TEXT;
    // The format that the last run inside has left; it has to be picked up before the runs of the
    // base text change it. EndRubyBase does the same for the base.
    ruby_.textFormatIndex = state_.runFormatIndex;
}

void ContentFileHandler::StartRubyBase(std::u16string&, std::u16string&, XMLAttributes&) {
    state_.runTextMode = RUBY_BASE_TEXT;
}

void ContentFileHandler::EndRubyBase(std::u16string&, std::u16string&) {
    state_.runTextMode = RUN_TEXT;
    ruby_.baseFormatIndex = state_.runFormatIndex;
}

void ContentFileHandler::EndRuby(std::u16string&, std::u16string&) {
    // The runs inside have ended, the one around the ruby goes on.
    state_.runFormatIndex = ruby_.runFormatIndex;
    state_.runLevel = true;

    const auto format = [](int number) { return std::to_string(number); };
    std::string head = ruby_.align == CENTER ? " EQ " : "EQ ";
    head += "\\*jc" + format(ruby_.align) +
            " \\* \"Font:" + GetFontName(document_, ruby_.textFormatIndex) + "\" \\* hps" +
            format(ruby_.textSize) + " \\o";
    switch (ruby_.align) {
        // Centering is what \o does by itself, so it needs no option.
        case CENTER:
            break;
        case DISTRIBUTE_LETTER:
        case DISTRIBUTE_SPACE:
            head += "\\ad";
            break;
        case LEFT:
            head += "\\al";
            break;
        // Alignments other than the four named above are written as right-aligned.
        default:
            head += "\\ar";
            break;
    }
    head += "(\\s\\up" + format(ruby_.raise / 2) + "(";

    BeginField();
    AppendText(qro_base::ToUtf16(head));
    // Each text keeps its own format, while the brackets and the comma take that of the
    // surrounding run. The texts "abc" and "xyz" complete the instruction as `abc),xyz)`.
    AppendText(ruby_.text, ruby_.textFormatIndex);
    AppendText(u"),");
    AppendText(ruby_.baseText, ruby_.baseFormatIndex);
    AppendText(u")");
    // What is read and saved where the instruction can't be drawn.
    SeparateField();
    AppendText(ruby_.baseText, ruby_.baseFormatIndex);
    EndField();
}

}  // namespace qro_write_filter
