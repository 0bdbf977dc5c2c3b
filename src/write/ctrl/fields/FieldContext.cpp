/*
 * Answers what fields ask about their surroundings: pages, sections, the file, the selection, the
 * language and error texts. Questions about pages go to the live layout until RememberPages copies
 * the page ends and the parts of continued tables. From then on counting and finding pages use the
 * copy, and MovePages shifts it when text grows or shrinks. Page positions count in the main
 * story, while storyId names the story whose fields are worked on.
 */
#include "write/ctrl/fields/FieldContext.h"

#include <algorithm>
#include <filesystem>
#include <string_view>
#include <system_error>
#include <vector>

#include "base/Saturate.h"
#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "common/LangCode.h"
#include "common/RunLanguage.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/fields/FieldError.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/ContinuedText.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_write::SectionNode;

namespace {

// A message in both languages, turned into UTF-16 by GetErrorMessage. The place in the table is
// the code, so a new message inside it would shift the codes of those behind.
struct ErrorText {
    const char* english;
    const char* korean;
};

// By code, from 1.
constexpr ErrorText ERROR_TEXTS[] = {
    {"!Syntax Error,", "!구문 오류,"},
    {"Error!", "오류!"},
    {"Number cannot be represented in specified format.",
     "지정한 형식으로 숫자를 나타낼 수 없습니다."},
    {"Unknown switch argument.", "스위치 인수가 잘못 지정되었습니다."},
    {"Reference source not found.", "참조 원본을 찾을 수 없습니다."},
    {"No bookmark name given.", "책갈피 이름이 지정되어 있지 않습니다."},
    {"Switch argument not specified.", "스위치가 지정되어 있지 않습니다."},
    {"Bookmark not defined.", "책갈피가 정의되어 있지 않습니다."},
    {"Unknown document property name.", "알려지지 않은 문서 속성 이름입니다."},
    {"No table of contents entries found.", "목차 항목을 찾을 수 없습니다."},
    {"Too many picture switches defined.", "그림 스위치 지정이 너무 깁니다."},
    {"Picture switch must be first formatting switch.",
     "형식 스위치는 스위치의 맨 처음에 지정할 필요가 있습니다."},
    {"Picture string contains unmatched quotes.",
     "그림 문자열에 짝이 맞지 않는 따옴표가 있습니다."},
    {"Unknown character in picture string.", "문자가 정확하지 않습니다."},
    {"No sequence specified.", "일련 번호가 지정되어 있지 않습니다."},
    {"Not a valid bookmark self-reference.", "책갈피가 자신을 참조하고 있습니다."},
    {"No property name supplied.", "속성 이름이 지정되지 않았습니다."},
    {"This property is only valid for ODMA documents.", "이 속성은 ODMA 문서용으로만 유효합니다."},
    {"Sorry, This field is not yet implemented.",
     "죄송합니다. 이 필드는 아직 구현되지 않았습니다."},
    {"Unknown info keyword.", "요약 정보가 잘못되었습니다."},
    {"!Unexpected End of Formula.", "!식의 끝이 잘못되었습니다."},
    {"Hyperlink reference not valid.", "하이퍼링크 참조가 잘못되었습니다."},
    {"Not a valid heading level range.", "제목 수준의 범위가 잘못되었습니다."},
    {"Table not allowed in footnote, endnote, header, footer, comment, or text box.",
     "표에서는 각주나 미주, 머리글, 바닥글, 메모, 텍스트 상자 등을 삽입할 수 없습니다."},
    {"Main Document Only.", "본문만 있습니다."},
    {"!Undefined Bookmark,", "!정의되지 않은 책갈피,"},
};

CompositeNode& getBody(WriteDocumentSession& session) {
    return *session.GetDocument()->GetMainStory()->GetRootNode();
}

// Null in an empty body.
const SectionNode* findSection(WriteDocumentSession& session, int position) {
    // Positions outside the body count as its first or last one: with a size of 50, 80 becomes 49
    // and -3 becomes 0.
    const CompositeNode& body = getBody(session);
    const int last = static_cast<int>(body.GetSize()) - 1;
    return last < 0 ? nullptr
                    : static_cast<const SectionNode*>(
                          body.GetChildNode(std::clamp(position, 0, last), qro_text::NODE_SECTION));
}

}  // namespace

qro_write::Document& FieldContext::GetDocument() const {
    return *session_.GetDocument();
}

qro_write::Story* FieldContext::GetStory() const {
    return GetDocument().GetStory(storyId);
}

int FieldContext::GetPageCount() const {
    // An empty copy means that no pages are remembered, so the live layout is asked; without one
    // there are 0 pages.
    if (!pageEnds_.empty())
        return static_cast<int>(pageEnds_.size());
    const PageFlowLayout* flow = session_.GetDocumentView()->GetPageFlowLayout();
    return flow ? flow->GetChildCount() : 0;
}

// The index has to be below GetPageCount, as it isn't checked here. The end is the first position
// behind the page.
int FieldContext::GetPageEnd(int index) const {
    if (!pageEnds_.empty())
        return pageEnds_[index];
    const PageLayout& page = *session_.GetDocumentView()->GetPageFlowLayout()->GetPage(index);
    return page.GetPos() + page.GetSize();
}

// A page starts where the one before it ends. The index may equal the page count: with ends at 100
// and 250, 2 gives 250, while 3 gives -1.
int FieldContext::FindPageStart(int index) const {
    if (index <= 0)
        return 0;
    return index <= GetPageCount() ? GetPageEnd(index - 1) : -1;
}

int FieldContext::FindPage(int position) const {
    const int count = GetPageCount();
    // Finds the first page whose end lies behind the position. With ends at 100 and 250, 99 is on
    // page 0, 100 on page 1, and 250 on none, which gives -1. Without a copy the search yields 0,
    // and the loop below walks the live pages from there.
    int page = static_cast<int>(std::ranges::upper_bound(pageEnds_, position) - pageEnds_.begin());
    while (pageEnds_.empty() && page < count && position >= GetPageEnd(page))
        ++page;
    if (page == count)
        return -1;
    // It may stand in a table that goes on on later pages.
    if (pageEnds_.empty()) {
        M2VParam query(session_, -1, position, true);
        PageFlowLayout& pages = *session_.GetDocumentView()->GetPageFlowLayout();
        return std::max(page, pages.GetPageIndexContains(query, page, true));
    }
    // The last part that starts at or before the position decides. For a part from 120 to 180 on
    // page 2, 150 is on page 2, while 180 goes by the page ends again.
    const auto behind = std::ranges::upper_bound(tableParts_, position, {}, &TablePart::start);
    const bool isInTable = behind != tableParts_.begin() && position < std::prev(behind)->end;
    return isInTable ? std::prev(behind)->pageIndex : page;
}

// The new ends are gathered aside, because pageEnds_ must stay empty until the loop is done:
// GetPageCount and GetPageEnd would read the unfinished copy instead of the layout.
void FieldContext::RememberPages() {
    std::vector<int> ends;
    pageEnds_.clear();
    tableParts_.clear();
    for (int index = 0; index < GetPageCount(); ++index) {
        // The binary search in FindPage needs ends that don't fall, so an end of 240 after one of
        // 250 is kept as 250.
        ends.push_back(std::max(GetPageEnd(index), ends.empty() ? 0 : ends.back()));
        const PageLayout& page = *session_.GetDocumentView()->GetPageFlowLayout()->GetPage(index);
        for (const TextStretch& text : FindContinuedText(page))
            tableParts_.push_back({text.start, text.end, index});
    }
    pageEnds_ = std::move(ends);
    // Sorted for the search in FindPage. Parts with the same start stay in page order, so the one
    // on the latest page is found.
    std::ranges::stable_sort(tableParts_, {}, &TablePart::start);
}

// Places up to the position stay, and none behind it is moved to before it, which keeps the order.
// With position 100 and distance -30, 150 becomes 120 and 120 becomes 100.
void FieldContext::MovePages(int position, int distance) {
    if (distance == 0)
        return;
    const auto move = [=](int& place) {
        if (place > position)
            place = std::max(place + distance, position);
    };
    std::ranges::for_each(pageEnds_, move);
    for (TablePart& part : tableParts_) {
        move(part.start);
        move(part.end);
    }
}

bool FieldContext::IsAnchor(const qro_text::Node& run) const {
    // The nodes are gathered at the first question and kept, so each further run costs a single
    // lookup. The answers reflect the bookmarks and comments of that moment.
    if (!anchors_) {
        anchors_.emplace();
        const auto add = [this](const qro_text::NodeRange& range) {
            for (const qro_text::NodePosition* end :
                 {range.GetStartNodePos(), range.GetEndNodePos()}) {
                // An offset of 0 stands at the start of the node, where a change of its text
                // doesn't matter; only ends further inside tie the node to its present text.
                if (end && end->GetOffset() > 0)
                    anchors_->insert(end->GetNode());
            }
        };
        if (const qro_write::BookmarkManager* bookmarks = GetStory()->GetBookmarkManager()) {
            for (const qro_write::Bookmark* bookmark : bookmarks->GetBookmarks())
                add(bookmark->GetRange());
        }
        for (const qro_write::Comment* comment : GetDocument().GetCommentManager().GetComments())
            add(comment->GetRange());
    }
    return anchors_->contains(&run);
}

int FieldContext::GetNumberOfPages() const {
    return session_.GetPageCount();
}

int FieldContext::GetPageNumberInSection() const {
    return GetPageNumberInSection(pageIndex_);
}

// Answers the count reached before the page, so the page's own number is one more; -1 when it
// can't be told. A first page that restarts at 5 gives 4, and one without a restart gives 0.
int FieldContext::GetPageNumberInSection(int pageIndex) const {
    const int start = pageIndex >= 0 ? FindPageStart(pageIndex) : -1;
    if (start < 0)
        return -1;
    const SectionNode* section = findSection(session_, start);
    const qro_write::SectionProperties& properties = LayoutUtils::GetSectionProperties(section);
    const int restart = properties.GetPageNumberStart();
    if (pageIndex == 0)
        return restart >= 0 ? restart - 1 : 0;
    const PageLayout* previous =
        session_.GetDocumentView()->GetPageFlowLayout()->GetPage(pageIndex - 1);
    if (!previous)
        return -1;
    // Within the same section, or without a restart, the count simply goes on. Otherwise, with a
    // restart at 5, a section that begins with this page gives 4, and one that began on the page
    // before gives 5.
    if (previous->GetSectionProperties() == &properties || restart < 0)
        return previous->GetPageNumber();
    // A section that began on the page before has counted that one.
    return section && start > qro_text::NodeUtils::GetAbsStart(*section) ? restart : restart - 1;
}

int FieldContext::GetSectionNumber() const {
    const int start = pageIndex_ >= 0 ? FindPageStart(pageIndex_) : -1;
    return start >= 0 ? GetSectionNumber(start) : -1;
}

// The number is the section's index among the children of the body, from 0, or -1 for an empty
// body.
int FieldContext::GetSectionNumber(int position) const {
    const SectionNode* section = findSection(session_, position);
    return section ? getBody(session_).GetIndexOfChild(section) : -1;
}

// A page belongs to the section in which it starts. From the current page this goes back and forth
// while pages start in the same section: if pages 2 to 4 do, first is 2, end is 5 and the answer
// 3.
int FieldContext::GetNumberOfPagesInSection() const {
    const int start = pageIndex_ >= 0 ? FindPageStart(pageIndex_) : -1;
    const SectionNode* section = start >= 0 ? findSection(session_, start) : nullptr;
    if (!section)
        return 0;
    int first = pageIndex_;
    while (first > 0 && findSection(session_, FindPageStart(first - 1)) == section)
        --first;
    int end = pageIndex_ + 1;
    while (end < GetPageCount() && findSection(session_, FindPageStart(end)) == section)
        ++end;
    return end - first;
}

std::u16string FieldContext::GetFileName() const {
    const std::string path = session_.GetFilePath();
    // In a path without a slash rfind gives npos, and adding 1 wraps to 0, so the whole path is
    // the name.
    return qro_base::ToUtf16(std::string_view(path).substr(path.rfind('/') + 1));
}

int FieldContext::GetFileSize() const {
    std::error_code error;
    // With the error code, a file that can't be read gives -1 instead of an exception.
    const uintmax_t size = std::filesystem::file_size(session_.GetFilePath(), error);
    return error ? -1 : qro_base::SaturateToInt(static_cast<double>(size));
}

const qro_write::SectionProperties& FieldContext::GetSectionProperties() const {
    return GetSectionProperties(pageIndex_);
}

const qro_write::SectionProperties& FieldContext::GetSectionProperties(int pageIndex) const {
    // A page that isn't found counts as position 0, and so gets the properties of the first
    // section.
    return LayoutUtils::GetSectionProperties(
        findSection(session_, std::max(FindPageStart(pageIndex), 0)));
}

int FieldContext::GetSelectionStart() const {
    const Range* focus = session_.GetSelection().GetFocusRange();
    return focus ? focus->start : -1;
}

// Sets the language from the run format's own codes, and if these lead to no name, from the
// document's default format.
void FieldContext::SetLang(int runFormatIndex) {
    const qro_write::FormatManager& formats = GetDocument().GetFormatManager();
    const auto getFormat = [&](int index) {
        return index >= 0 ? formats.GetRunFormats().Get(index) : nullptr;
    };
    const auto getLanguage = [&](const qro_text::RunFormat* format) {
        return format && format->GetRunLanguageIndex() >= 0
                   ? formats.GetRunLanguages().Get(format->GetRunLanguageIndex())
                   : nullptr;
    };
    const qro_text::RunFormat* format = getFormat(runFormatIndex);
    uint16_t code = 0;
    if (const qro_common::RunLanguage* own = getLanguage(format)) {
        // The first code that isn't 0 wins, in the order of Latin, East Asian and complex script:
        // 0, 1042 and 0 give 1042.
        for (const uint16_t candidate :
             {own->GetLatin(), own->GetEastAsian(), own->GetComplexScript()})
            code = code ? code : candidate;
    }
    language_ = qro_base::ToUtf16(qro_common::LangCode::GetLang(code));
    const qro_common::RunLanguage* common =
        getLanguage(getFormat(GetDocument().GetDefaultRunFormatIndex()));
    if (!language_.empty() || !common)
        return;
    // The run's own font hint chooses which of the default languages fits its script; without a
    // hint it is the Latin one.
    const int hint = format && format->GetRunFontsIndex() >= 0
                         ? formats.GetRunFonts().Get(format->GetRunFontsIndex())->GetHint()
                         : -1;
    constexpr int EAST_ASIAN = 1;
    constexpr int COMPLEX_SCRIPT = 2;
    code = hint == EAST_ASIAN       ? common->GetEastAsian()
           : hint == COMPLEX_SCRIPT ? common->GetComplexScript()
                                    : common->GetLatin();
    language_ = qro_base::ToUtf16(qro_common::LangCode::GetLang(code));
}

const std::u16string* FieldContext::GetErrorMessage(unsigned int code) {
    // Built once, at the first call, so the interface language of that moment stays in use and the
    // pointers given out remain valid.
    static const std::vector<std::u16string> texts = [] {
        const bool korean =
            qro_base::Environment::GetInstance()->GetUILocale() == qro_base::Locale::KOREAN;
        std::vector<std::u16string> converted;
        for (const ErrorText& text : ERROR_TEXTS)
            converted.push_back(qro_base::ToUtf16(korean ? text.korean : text.english));
        return converted;
    }();
    // Code 5 gives the fifth text, the one about a reference source; 0 and codes behind the last
    // text give null.
    return code >= 1 && code <= texts.size() ? &texts[code - 1] : nullptr;
}

// The code has to be one with a text, since the message is used without a check for null.
std::u16string makeFieldErrorText(unsigned int code) {
    return *FieldContext::GetErrorMessage(FieldError::ERROR) + u' ' +
           *FieldContext::GetErrorMessage(code);
}

}  // namespace qro_write_ctrl
