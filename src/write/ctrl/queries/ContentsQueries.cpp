#include "write/ctrl/queries/ContentsQueries.h"

#include <algorithm>
#include <utility>

#include "base/characters/CharacterType.h"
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

// The level of headings in a style, -1 for other styles. Programs write the names with small and
// with capital letters.
int findHeadingLevel(const qro_write::Style& style) {
    constexpr std::u16string_view START = u"heading ";
    const std::u16string_view name = style.GetName();
    const int level = name.size() == START.size() + 1 ? name.back() - u'1' : -1;
    const bool isHeading = level >= 0 && level < LEVEL_COUNT &&
                           std::ranges::equal(name.substr(0, START.size()), START, {},
                                              qro_base::CharacterType::ToLowerCase);
    return isHeading ? level : -1;
}

void collectTitles(qro_write::Document& document, const Story& story,
                   std::vector<TitleParagraphInfo>& titles) {
    constexpr size_t LONGEST = 261;
    visitParagraphs(
        document, story.GetId(), 0, static_cast<int>(story.GetRootNode()->GetSize()),
        [&](ParagraphFormatReader& reader, const qro_text::ParagraphNode& paragraph) {
            const qro_write::Style* style =
                document.GetStyleManager().GetStyle(reader.GetParagraphResolver().GetStyleIndex());
            const int level = style ? findHeadingLevel(*style) : -1;
            if (level >= 0)
                titles.push_back(
                    {story.GetId(), qro_text::NodeUtils::GetAbsStart(paragraph), level,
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
    std::vector<TitleParagraphInfo> titles;
    for (const Story* story : findStories(
             document, {StoryKind::BODY, StoryKind::COMMENT, StoryKind::FOOTER, StoryKind::HEADER,
                        StoryKind::FOOTNOTE, StoryKind::ENDNOTE, StoryKind::TEXT_BOX,
                        StoryKind::FOOTER_TEXT_BOX, StoryKind::HEADER_TEXT_BOX}))
        collectTitles(document, *story, titles);
    return titles;
}

}  // namespace qro_write_ctrl
