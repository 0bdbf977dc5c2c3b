/*
 * Builds the paragraphs of a table of contents apart from the story and gives the listed headings
 * the bookmarks that the table refers to. insertTOCBookmarks comes first, as AppendEntry writes
 * each entry's bookmark into a link and a page reference. Paragraphs are opened, filled and closed
 * one at a time and gather in content_, while their field objects wait in fields_. TakeContent
 * hands the nodes over once, and RegisterFields passes the fields to the story after the caller
 * has put the nodes there. New bookmark names and the last tab leader come from static values that
 * all tables in the process share.
 */
#include "write/ctrl/fields/TOCParagraphs.h"

#include <algorithm>
#include <atomic>
#include <optional>
#include <unordered_set>
#include <utility>

#include "base/Saturate.h"
#include "base/characters/Utf8.h"
#include "common/DateUtil.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/editing/references/Hyperlinks.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/fields/HyperlinkField.h"
#include "write/ctrl/fields/PageRefField.h"
#include "write/ctrl/fields/ReferenceResults.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/Bookmark.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/Tabs.h"
#include "write/model/nodes/DirectedText.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/resolvers/ParagraphDirection.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::ParagraphFormat;
using qro_write::NodeUtils;
using qro_write::Tab;
using qro_write::TabValue;

namespace {

constexpr int NO_FORMAT = -1;
constexpr std::u16string_view BOOKMARK_PREFIX = u"_Toc";

// The bookmark that an earlier table has left at a heading; empty without one.
std::u16string findTOCBookmark(const qro_write::Document& document, const TOCEntryInfo& entry) {
    const qro_write::BookmarkManager* bookmarks =
        document.GetStory(entry.storyId)->GetBookmarkManager();
    // The end leaves out the heading's last position, but a bookmark may cover that too. For start
    // 100 and length 11, end is 110, and bookmarks from 100 to 110 or to 111 both fit. The break
    // below relies on bookmarks coming in the order of their starts.
    const int end = entry.start + entry.length - 1;
    for (int index = bookmarks ? bookmarks->FindIndexFrom(entry.start) : 0;
         bookmarks && index < bookmarks->GetBookmarkCount(); ++index) {
        const qro_write::Bookmark& bookmark = *bookmarks->GetBookmark(index);
        if (bookmark.GetRange().GetStart() >= end)
            break;
        if (bookmark.GetRange().GetEnd() <= end + 1 && isTOCBookmark(bookmark.GetName()))
            return bookmark.GetName();
    }
    return {};
}

// Names that the document doesn't have yet.
class NewBookmarkNames {
public:
    // Only names of the table's own pattern are kept, since no other could clash with one that
    // Make builds.
    explicit NewBookmarkNames(const qro_write::Document& document) {
        for (const qro_write::Story* story : document.GetOriginalStories()) {
            if (!story->GetBookmarkManager())
                continue;
            for (const qro_write::Bookmark* bookmark :
                 story->GetBookmarkManager()->GetBookmarks()) {
                if (isTOCBookmark(bookmark->GetName()))
                    taken_.insert(bookmark->GetName());
            }
        }
    }

    // The counter moves on with each try, so names from the same object differ without being added
    // to taken_. With "_Toc500" taken and the counter at 500, the result is "_Toc501".
    std::u16string Make() const {
        // Counts on from the time of the first name, so that other documents have other names.
        static std::atomic<int64_t> counter = qro_common::getCurrentTime() / 1000;
        std::u16string name;
        do {
            name = std::u16string(BOOKMARK_PREFIX) + qro_base::ToUtf16(std::to_string(counter++));
        } while (taken_.contains(name));
        return name;
    }

private:
    std::unordered_set<std::u16string> taken_;
};

// The leader that the last table got; a field doesn't say which one it has.
int chooseLeader(int leader) {
    static std::atomic<int> last = TabValue::DOT;
    if (leader >= 0)
        last = leader;
    return last;
}

// The width of one column. A page of 12240 with margins of 1440, no gutter and two columns 720
// apart has (9360 - 720) / 2 = 4320. The count is raised to at least 1, so the division can't be
// by zero.
int getTextWidth(const qro_write::SectionProperties& section) {
    const int width = section.GetPageWidth() - section.GetLeftMargin() - section.GetRightMargin() -
                      section.GetGutter();
    const int columns = std::max(section.GetCols().GetCount(), 1);
    return (width - (columns - 1) * section.GetCols().GetSpace()) / columns;
}

// Lays the hyperlink style over a copy of the base format and leaves the base's other settings
// alone. A negative base means a default format. Without a hyperlink style the result is
// NO_FORMAT, whatever the base.
int registerLinkFormat(const qro_write::Document& document, int base) {
    const auto& formats = document.GetFormatManager().GetRunFormats();
    const int style = getHyperlinkStyleIndex(document.GetStyleManager());
    if (style < 0)
        return NO_FORMAT;
    qro_text::RunFormat format;
    if (base >= 0)
        format = *formats.Get(base);
    format.SetStyleIndex(static_cast<int16_t>(style));
    format.SetNoProof(true);
    return document.GetFormatManager().GetRunFormats().Register(format);
}

bool hasTab(const qro_write::Tabs* tabs, TabValue::ALIGN alignment) {
    return tabs && std::any_of(tabs->begin(), tabs->end(), [alignment](const Tab& tab) {
               return tab.GetAlignment() == alignment;
           });
}

}  // namespace

// Copies the options but keeps a reference to the context, which must outlive this object.
TOCParagraphs::TOCParagraphs(FieldContext& context, const TOCInfo& info)
    : context_(context),
      info_(info),
      content_(std::make_unique<qro_text::ContentNode>(2, NO_FORMAT)) {}

// Defined here because the header only declares the node types, and unique_ptr needs them complete
// to delete them.
TOCParagraphs::~TOCParagraphs() = default;

void TOCParagraphs::BeginParagraph(int format) {
    if (paragraph_)
        CloseParagraph();
    paragraph_.reset(NodeUtils::CreateParagraphNode(false, NO_FORMAT, format));
}

// Needs an open paragraph and leaves none, so GetParagraph can't be used again before the next
// BeginParagraph.
void TOCParagraphs::CloseParagraph() {
    NodeUtils::AppendParagraphBreakNode(*paragraph_, nullptr, NO_FORMAT);
    content_->AppendChildNode(paragraph_.release());
}

void TOCParagraphs::AppendEntry(const TOCEntryInfo& entry) {
    qro_write::Document& document = context_.GetDocument();
    // Page numbers are left out for levels within the two bounds: 1 and 2 hide them at levels 1
    // and 2 but not at 0 or 3. The defaults of -1 hide none, as levels start at 0.
    const bool isNumbered = info_.showPageNumbers && (entry.level < info_.noPageNumberFirstLevel ||
                                                      entry.level > info_.noPageNumberLastLevel);
    const bool isAligned = isNumbered && info_.rightAlignPageNumbers;
    // Replaces the format that BeginParagraph gave.
    paragraph_->SetFormatIndex(qro_write_filter::chooseDirection(
        document, GetParagraphFormat(entry, isAligned), entry.rightToLeft));

    auto link = std::make_unique<HyperlinkField>();
    // Gives the field object the same target as the instruction text that is written next.
    link->Inform({}, {{u'l', entry.bookmark}});
    appendFieldBegin(*paragraph_, *link, u" HYPERLINK \\l \"" + entry.bookmark + u"\" ", NO_FORMAT);
    const int linkFormat = registerLinkFormat(document, NO_FORMAT);
    // The number keeps its list's run format under the link style, while the heading's text gets
    // the plain link format.
    if (!entry.numberText.empty()) {
        qro_write::appendDirectedText(*paragraph_, entry.numberText,
                                      registerLinkFormat(document, entry.numberRunFormat),
                                      document.GetFormatManager(),
                                      {.rightToLeft = entry.rightToLeft});
        if (entry.tabAfterNumber)
            NodeUtils::AppendTabNode(*paragraph_, nullptr, NO_FORMAT);
    }
    qro_write::appendDirectedText(*paragraph_, entry.text, linkFormat, document.GetFormatManager(),
                                  {.rightToLeft = entry.rightToLeft});
    if (isAligned)
        NodeUtils::AppendTabNode(*paragraph_, nullptr, NO_FORMAT);
    else if (isNumbered)
        NodeUtils::AppendTextNode(*paragraph_, {&info_.separatorChar, 1}, nullptr, linkFormat);
    // The page reference goes in before the link's end mark, so it is nested in the link and a
    // click on the number follows it, too.
    if (isNumbered)
        AppendPageReference(entry.bookmark);
    appendFieldEnd(*paragraph_, *link, NO_FORMAT);
    fields_.push_back(std::move(link));
}

void TOCParagraphs::AppendPageReference(const std::u16string& bookmark) {
    std::u16string page;
    makePageRefFieldRawResult(page, context_, false, &bookmark);
    auto reference = std::make_unique<PageRefField>(static_cast<uint8_t>(FieldType::PAGEREF));
    appendField(*paragraph_, *reference, u" PAGEREF " + bookmark + u" \\h ", page, NO_FORMAT);
    fields_.push_back(std::move(reference));
}

// Registers a format that holds only what the style for the level lacks: indent, tab stops and the
// format of the paragraph mark. Level 0 looks for the style "toc 1". That style, its paragraph
// format and its tabs may each be missing, and then count as no indent and no tabs.
int TOCParagraphs::GetParagraphFormat(const TOCEntryInfo& entry, bool aligned) {
    constexpr int STEP = 220;
    constexpr int EDGE = 10;
    const qro_write::Document& document = context_.GetDocument();
    const qro_write::FormatManager& formats = document.GetFormatManager();
    const int styleIndex = document.GetStyleManager().FindStyleByName(
        u"toc " + qro_base::ToUtf16(std::to_string(entry.level + 1)), true);
    const qro_write::Style* style = document.GetStyleManager().GetStyle(styleIndex);
    const ParagraphFormat* styled =
        style && style->GetParagraphFormatIndex() >= 0
            ? formats.GetParagraphFormats().Get(style->GetParagraphFormatIndex())
            : nullptr;
    const qro_write::Tabs* styledTabs = styled && styled->GetTabsIndex() >= 0
                                            ? formats.GetTabs().Get(styled->GetTabsIndex())
                                            : nullptr;
    const int styledIndent = styled ? styled->GetLeft() : 0;

    ParagraphFormat format;
    if (style)
        format.SetStyleIndex(static_cast<int16_t>(styleIndex));
    // A style's own indent wins. Without one, level 2 is indented by 440.
    if (styledIndent == 0 && entry.level > 0)
        format.SetLeft(entry.level * STEP);
    qro_write::Tabs tabs;
    if (entry.tabAfterNumber && !hasTab(styledTabs, TabValue::LEFT)) {
        // The stop lies one step past the indent, plus half a default character width for each
        // character of the number. At level 2 with a styled indent of 440, the step is 440 / 2 =
        // 220; a width of 120 and the number "1.1.1" add 5 * 60, which gives 960. Level 0 takes
        // STEP, which also avoids a division by zero.
        const int indent = styledIndent ? styledIndent : entry.level * STEP;
        const int step = styledIndent && entry.level > 0 ? styledIndent / entry.level : STEP;
        const float width = GetDefaultCharWidth(document, true) / 2;
        tabs.AddTab(
            {TabValue::LEFT,
             indent + step +
                 qro_base::SaturateToInt(width * static_cast<float>(entry.numberText.size())),
             TabValue::NONE});
    }
    // An entry without a number must not stop at the tabs for numbers.
    if (aligned && !entry.tabAfterNumber && styledTabs) {
        // A paragraph's stops add to those of its style, so a styled one goes away only through a
        // CLEAR at the same position.
        for (const Tab& tab : *styledTabs) {
            if (tab.GetAlignment() == TabValue::LEFT)
                tabs.AddTab({TabValue::CLEAR, tab.GetPosition(), TabValue::NONE});
        }
    }
    // A right stop in the style is kept with its own leader; chooseLeader isn't asked then.
    if (aligned && !hasTab(styledTabs, TabValue::RIGHT)) {
        tabs.AddTab({TabValue::RIGHT, getTextWidth(context_.GetSectionProperties()) - EDGE,
                     static_cast<TabValue::LEAD>(chooseLeader(info_.tabLeaderType))});
    }
    if (tabs.GetTabCount() > 0)
        format.SetTabsIndex(static_cast<int16_t>(formats.GetTabs().Register(tabs)));
    qro_text::RunFormat mark;
    mark.SetNoProof(true);
    format.SetRunIndex(static_cast<int16_t>(formats.GetRunFormats().Register(mark)));
    return formats.GetParagraphFormats().Register(format);
}

// A paragraph that is still open goes in without a break, for the caller to join to the text that
// follows. Afterwards content_ is null, so this must be the last step of building.
std::unique_ptr<qro_text::CompositeNode> TOCParagraphs::TakeContent() {
    if (paragraph_)
        content_->AppendChildNode(paragraph_.release());
    return std::move(content_);
}

void TOCParagraphs::RegisterFields(qro_write::Story& story) {
    qro_write::FieldManager::FieldList fields;
    for (auto& field : fields_) {
        // The marks are tied to their field while the unique_ptr still owns it; then the raw
        // pointer goes to the story's field manager.
        linkFieldMarks(*field, field.get());
        fields.push_back(field.release());
    }
    fields_.clear();
    story.GetFieldManager().AddNew(fields);
    story.GetFieldManager().UpdateFields();
}

void insertTOCBookmarks(const FieldContext& context, std::vector<TOCEntryInfo>& entries) {
    const qro_write::Document& document = context.GetDocument();
    const NewBookmarkNames names(document);
    std::vector<BookmarkRecord> bookmarks;
    for (TOCEntryInfo& entry : entries) {
        entry.bookmark = findTOCBookmark(document, entry);
        if (!entry.bookmark.empty())
            continue;
        entry.bookmark = names.Make();
        // Ends before the heading's last position, so findTOCBookmark finds it at the next update
        // and the name is used again.
        bookmarks.push_back(
            {entry.storyId, -1, -1, entry.start, entry.start + entry.length - 1, entry.bookmark});
    }
    insertBookmarks(context.GetSession(), std::move(bookmarks), std::nullopt, context.edit);
}

// At least one digit must follow the prefix, and nothing else may: "_Toc12" counts, "_Toc" and
// "_Toc12a" don't.
bool isTOCBookmark(const std::u16string& name) {
    return name.size() > BOOKMARK_PREFIX.size() && name.starts_with(BOOKMARK_PREFIX) &&
           std::all_of(name.begin() + BOOKMARK_PREFIX.size(), name.end(),
                       [](char16_t c) { return c >= u'0' && c <= u'9'; });
}

}  // namespace qro_write_ctrl
