/*
 * Turns the switches of a table-of-contents field into options and rebuilds the field's result
 * from headings in the document. Inform reads the switches into info_ and the listing flags;
 * Update calls it first, turns levels counted from 1 into levels counted from 0 and asks
 * findTOCEntryInfo for the paragraphs. ShowEntries has a TOCParagraphs build the new result and
 * swaps it in, in a fixed order: bookmarks, entries, replacement, field registration, paragraph
 * formats. Errors go through ShowError, which leaves an old result standing.
 */
#include "write/ctrl/fields/TOCField.h"

#include <optional>
#include <string_view>
#include <utility>

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldError.h"
#include "write/ctrl/fields/TOCParagraphs.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/styles/StyleManager.h"
#include "write/model/styles/StyleValue.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_text::ParagraphNode;

namespace {

// Levels in switches count from 1, those in TOCLevels and TOCEntryInfo from 0, hence the
// subtractions of 1 below.
constexpr int LAST_LEVEL = 9;

// Skips whatever isn't a digit, so ",1" gives 1 and a text without digits gives 0. Digits are
// taken only while the level is at most 9, which keeps the result below 100 and out of overflow:
// "1234" stops at 12, still too high for the callers' checks.
int readLevel(std::u16string_view text) {
    int level = 0;
    for (const char16_t c : text) {
        if (c >= u'0' && c <= u'9' && level <= LAST_LEVEL)
            level = level * 10 + c - u'0';
    }
    return level;
}

// The cast isn't checked: a mark must stand directly in a paragraph.
ParagraphNode& getParagraph(const Node& mark) {
    return static_cast<ParagraphNode&>(*mark.GetParent());
}

bool isFirst(const Node& mark) {
    return getParagraph(mark).GetIndexOfChild(&mark) == 0;
}

// Reads pairs of a style and its level, such as "Chapter,1,Part,2".
std::map<int, int> findStyles(const qro_write::Document& document, const std::u16string& list) {
    constexpr char16_t SEPARATORS[] = u",;";
    std::map<int, int> styles;
    for (size_t start = 0; start < list.size();) {
        // In "Chapter,1,Part,2" the first round has middle at 7 and end at 9, reads level 1,
        // stores it as 0 and goes on from 10. A name with no separator after it ends the loop.
        const size_t middle = list.find_first_of(SEPARATORS, start);
        if (middle == std::u16string::npos)
            break;
        const size_t end = std::min(list.find_first_of(SEPARATORS, middle + 1), list.size());
        const std::u16string name = list.substr(start, middle - start);
        const int level = readLevel(std::u16string_view(list).substr(middle, end - middle));
        // Each further lookup runs only if the one before found nothing. An unknown style or a
        // level outside 1 to 9 drops just its pair; a style that is named twice keeps its last
        // level.
        int style = document.GetStyleManager().FindStyleByName(name, false);
        if (style < 0)
            style = document.GetStyleManager().FindStyleByName(name, true);
        if (style < 0)
            style = document.GetStyleManager().FindStyleByName(
                qro_write::StyleValue::FindStyleName(name), true);
        if (style >= 0 && level >= 1 && level <= LAST_LEVEL)
            styles[style] = level - 1;
        start = end + 1;
    }
    return styles;
}

}  // namespace

// "2-4" gives 2 and 4, "3" gives 3 twice, "4-2" gives false. Both outputs are written even then,
// so use them only after true.
bool parseTOCLevel(const std::u16string& text, int& from, int& to) {
    const std::u16string_view view = text;
    const size_t hyphen = view.find(u'-');
    from = readLevel(view.substr(0, hyphen));
    to = hyphen == std::u16string_view::npos ? from : readLevel(view.substr(hyphen + 1));
    return from <= to && to <= LAST_LEVEL;
}

void TOCField::Inform(const FieldArguments&, const FieldSwitches& switches) {
    if (findSwitch(switches, u'!'))
        SetFlag(FLAG_LOCKED, true);
    info_ = {};
    info_.tabLeaderType = -1;
    info_.maxLevel = LAST_LEVEL;
    info_.useHyperlinks = findSwitch(switches, u'h') != nullptr;
    info_.includeOutlineLevels = findSwitch(switches, u'u') != nullptr;
    const auto getArgument = [&switches](char16_t character) -> const std::u16string* {
        const FieldSwitch* found = findSwitch(switches, character);
        return found && found->argument && !found->argument->empty() ? &*found->argument : nullptr;
    };
    hasValidLevels_ = true;
    if (const std::u16string* levels = getArgument(u'o')) {
        int from = 0;
        int to = 0;
        hasValidLevels_ = parseTOCLevel(*levels, from, to);
        // A single level is the deepest one.
        if (hasValidLevels_) {
            // "3" lists levels 1 to 3, "2-3" only 2 and 3.
            info_.minLevel = from < to ? std::max(from, 1) : 1;
            info_.maxLevel = to;
        }
    }
    if (const std::u16string* levels = getArgument(u'n')) {
        int from = 0;
        int to = 0;
        if (parseTOCLevel(*levels, from, to)) {
            // Kept from 0, to be compared with TOCEntryInfo::level: "2-3" becomes 1 and 2.
            info_.noPageNumberFirstLevel = from - 1;
            info_.noPageNumberLastLevel = to - 1;
        } else {
            hasValidLevels_ = false;
        }
    } else {
        info_.showPageNumbers = !findSwitch(switches, u'n');
    }
    if (const std::u16string* separator = getArgument(u'p')) {
        info_.separatorChar = separator->front();
        info_.rightAlignPageNumbers = false;
    }
    if (const std::u16string* bookmark = getArgument(u'b'))
        info_.bookmarkName = *bookmark;

    const bool namesHeadings = findSwitch(switches, u'o') || info_.includeOutlineLevels;
    const std::u16string* styles = getArgument(u't');
    styles_ = styles ? *styles : std::u16string();
    listsHeadings_ = !findSwitch(switches, u'c') && !findSwitch(switches, u'a') &&
                     (namesHeadings || !findSwitch(switches, u'f'));
    listsStylesOnly_ = styles && !namesHeadings;
}

uint16_t TOCField::Update(FieldContext& context, const FieldArguments& arguments,
                          const FieldSwitches& switches) {
    Inform(arguments, switches);
    SetFlag(FLAG_RESULT_DIRTY, false);
    SetFlag(FLAG_CODE_SHOWN, false);
    if (!listsHeadings_ || !GetSeparatorNode() || !context.GetStory())
        return FieldError::NONE;
    if (!hasValidLevels_)
        return ShowError(context, FieldError::INVALID_HEADING_LEVELS);
    qro_write::Document& document = context.GetDocument();
    const qro_write::Story& body = *document.GetMainStory();
    int start = 0;
    int end = static_cast<int>(body.GetRootNode()->GetSize());
    if (!info_.bookmarkName.empty()) {
        const auto covered = findBookmark(document, info_.bookmarkName);
        if (!covered || covered->storyId != body.GetId())
            return ShowError(context, FieldError::BOOKMARK_NOT_DEFINED);
        start = covered->start;
        end = covered->end;
    }
    TOCLevels levels = {info_.minLevel - 1, info_.maxLevel - 1, info_.includeOutlineLevels,
                        findStyles(document, styles_)};
    // Without \o minLevel is still 1, so first is 0 and a last of -1 leaves no level in the range.
    // Only the styles in the map remain.
    if (listsStylesOnly_)
        levels.last = -1;
    ShowEntries(context, findTOCEntryInfo(context.GetSession(), start, end, levels));
    return FieldError::NONE;
}

uint16_t TOCField::ShowError(const FieldContext& context, uint16_t error) const {
    if (!HasResult())
        ReplaceResult(context, makeFieldErrorText(error),
                      getParagraph(*GetBeginNode()).GetFormatIndex(), -1);
    return error;
}

void TOCField::ShowEntries(FieldContext& context, std::vector<TOCEntryInfo> entries) const {
    WriteDocumentSession& session = context.GetSession();
    const int format = getParagraph(*GetBeginNode()).GetFormatIndex();
    if (entries.empty()) {
        ReplaceResult(context, *FieldContext::GetErrorMessage(FieldError::NO_CONTENTS_ENTRIES),
                      format, -1);
        return;
    }
    // Both must be read before ReplaceResult changes the paragraphs around the marks.
    const bool beginsParagraph = isFirst(*GetBeginNode());
    const bool endsParagraph = EndsParagraph();
    int lastFormat = getParagraph(*GetEndNode()).GetFormatIndex();

    // Must come before the entries are built, as their links and page references name these
    // bookmarks.
    insertTOCBookmarks(context, entries);
    TOCParagraphs table(context, info_);
    table.BeginParagraph(format);
    // If something stands before the begin mark, the first paragraph built stays empty and only
    // ends that line, so the first entry starts in the next one.
    if (!beginsParagraph)
        table.BeginParagraph(format);
    int firstFormat = format;
    for (const TOCEntryInfo& entry : entries) {
        if (&entry != &entries.front())
            table.BeginParagraph(format);
        table.AppendEntry(entry);
        if (&entry == &entries.front() && beginsParagraph)
            firstFormat = table.GetParagraph().GetFormatIndex();
    }
    // An entry left open shares the end mark's paragraph and its break. Otherwise it gets a break
    // of its own, which keeps it apart from what follows. The format is read here because
    // TakeContent gives the paragraph away.
    if (endsParagraph)
        lastFormat = table.GetParagraph().GetFormatIndex();
    else
        table.CloseParagraph();
    if (!ReplaceResult(context, table.TakeContent()))
        return;
    table.RegisterFields(*context.GetStory());
    // The paragraphs with the marks have kept their looks.
    ApplyNewFormat(session, getParagraph(*GetBeginNode()), firstFormat, context.edit);
    ApplyNewFormat(session, getParagraph(*GetEndNode()), lastFormat, context.edit);
}

// Whether the last entry shares its paragraph with the end mark, and with nothing else.
bool TOCField::EndsParagraph() const {
    // With the children text, end mark, break, the index 1 equals 3 - 2: true. An end mark in
    // front has index 0, and more text after it raises the count to 4: both false.
    const ParagraphNode& paragraph = getParagraph(*GetEndNode());
    const int index = paragraph.GetIndexOfChild(GetEndNode());
    return index > 0 && index == paragraph.GetChildCount() - 2;
}

}  // namespace qro_write_ctrl
