#include "write/ctrl/queries/ContentsQueries.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "base/characters/CharacterType.h"
#include "base/characters/Utf8.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/fields/TOCEntryInfo.h"
#include "write/ctrl/fields/TOCField.h"
#include "write/ctrl/readers/VisitParagraphs.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StoryKinds.h"
#include "write/model/Story.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_write::Field;
using qro_write::Story;

namespace {

constexpr int LEVEL_COUNT = 9;
using HeadingStyles = std::array<int, LEVEL_COUNT>;

// Programs write the names of built-in styles with small and with capital letters.
int findBuiltInStyle(const qro_write::StyleManager& styles, std::u16string_view name) {
    const int exact = styles.FindStyleByName(name, true);
    if (exact >= 0)
        return exact;
    const auto isSame = [](char16_t a, char16_t b) {
        return qro_base::CharacterType::ToLowerCase(a) == b;
    };
    for (int index = 0; index < styles.GetStyleCount(); ++index) {
        const qro_write::Style& style = *styles.GetStyle(index);
        if (std::ranges::equal(style.GetName(), name, isSame))
            return index;
    }
    return -1;
}

// Nothing unless the document has all of them.
std::optional<HeadingStyles> findHeadingStyles(const qro_write::StyleManager& styles) {
    HeadingStyles found;
    for (int level = 0; level < LEVEL_COUNT; ++level) {
        found[level] =
            findBuiltInStyle(styles, u"heading " + qro_base::ToUtf16(std::to_string(level + 1)));
        if (found[level] < 0)
            return std::nullopt;
    }
    return found;
}

void collectTitles(qro_write::Document& document, const Story& story, const HeadingStyles& styles,
                   std::vector<TitleParagraphInfo>& titles) {
    constexpr size_t LONGEST = 261;
    visitParagraphs(
        document, story.GetId(), 0, static_cast<int>(story.GetRootNode()->GetSize()),
        [&](ParagraphFormatReader& reader, const qro_text::ParagraphNode& paragraph) {
            const auto style = std::find(styles.begin(), styles.end(),
                                         reader.GetParagraphResolver().GetStyleIndex());
            if (style != styles.end())
                titles.push_back(
                    {story.GetId(), qro_text::NodeUtils::GetAbsStart(paragraph),
                     static_cast<int>(style - styles.begin()),
                     readHeadingText(document, story.GetId(), paragraph).substr(0, LONGEST)});
            return false;
        });
}

}  // namespace

Field* getTOC(WriteDocumentSession& session, bool atSelection) {
    const Story& body = *session.GetDocument()->GetMainStory();
    const Range* focus = session.GetSelection().GetFocusRange();
    if (atSelection && (!focus || session.GetDocument()->GetStory(focus->storyId) != &body))
        return nullptr;
    for (Field* field : body.GetFieldManager().GetAllFields()) {
        if (field->GetType() == FieldType::TOC && field->GetEndNode() &&
            (!atSelection ||
             (field->GetBeginPos() <= focus->GetHigh() && field->GetEndPos() >= focus->GetLow())))
            return field;
    }
    return nullptr;
}

bool isTOCExist(WriteDocumentSession& session, bool atSelection) {
    return getTOC(session, atSelection);
}

bool isTOCEntryExist(WriteDocumentSession& session) {
    const Story& body = *session.GetDocument()->GetMainStory();
    return isTOCEntryInfo(session, 0, static_cast<int>(body.GetRootNode()->GetSize()),
                          {0, LEVEL_COUNT - 1, true});
}

bool getCurrentTOCInfo(WriteDocumentSession& session, TOCInfo& info) {
    const Field* field = getTOC(session, true);
    if (!field || !field->IsEditable())
        return false;
    const TOCInfo& current = static_cast<const TOCField*>(field)->GetInfo();
    info.showPageNumbers = current.showPageNumbers;
    info.rightAlignPageNumbers = current.rightAlignPageNumbers;
    info.maxLevel = current.maxLevel;
    info.includeOutlineLevels = current.includeOutlineLevels;
    info.tabLeaderType = current.tabLeaderType;
    return true;
}

std::vector<TitleParagraphInfo> makeTitleParagraphInfos(WriteDocumentSession& session) {
    qro_write::Document& document = *session.GetDocument();
    const auto styles = findHeadingStyles(document.GetStyleManager());
    if (!styles)
        return {};
    std::vector<TitleParagraphInfo> titles;
    for (const Story* story : findStories(
             document, {StoryKind::BODY, StoryKind::COMMENT, StoryKind::FOOTER, StoryKind::HEADER,
                        StoryKind::FOOTNOTE, StoryKind::ENDNOTE, StoryKind::TEXT_BOX,
                        StoryKind::FOOTER_TEXT_BOX, StoryKind::HEADER_TEXT_BOX}))
        collectTitles(document, *story, *styles, titles);
    return titles;
}

}  // namespace qro_write_ctrl
