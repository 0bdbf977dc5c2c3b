#include "write/ctrl/queries/HyperlinkQueries.h"

#include <algorithm>

#include "text/TextUtils.h"
#include "write/ctrl/fields/HyperlinkField.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/readers/TextReader.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_common::HyperlinkInfo;
using qro_write::Field;

namespace {

bool isLink(const Field* field) {
    return field->GetType() == FieldType::HYPERLINK && field->GetEndNode();
}

// Answers whether there is more than text.
bool readShownText(qro_write::Document& document, int storyId, int start, int end,
                   std::u16string& text) {
    constexpr size_t LONGEST_WITH_OBJECTS = 2000;
    text.clear();
    TextReader reader(document);
    bool complex = false;
    char16_t c = 0;
    int type = qro_text::NODE_NONE;
    bool more = start < end && reader.Init(storyId, start, end, false);
    while (more && (!complex || text.size() <= LONGEST_WITH_OBJECTS) && reader.Read(c, type)) {
        if (type >= qro_text::NODE_RUN_MATH_OMATH_PARA && type <= qro_text::NODE_RUN_MATH_PHANT) {
            text.clear();
            return true;
        }
        complex = complex || (type != qro_text::NODE_TEXT && type != qro_text::NODE_TAB);
        if (!qro_text_ctrl::TextUtils::IsNonVisualCharacter(c))
            text += c;
    }
    return complex;
}

void describeTarget(const HyperlinkField& link, HyperlinkInfo& info) {
    if (!link.GetLocation().empty() && link.GetAddress().empty()) {
        info.type = HyperlinkInfo::LOCATION;
        info.data = link.GetLocation();
        info.valid = true;
    } else if (!link.GetAddress().empty()) {
        info.type = HyperlinkInfo::ADDRESS;
        info.data = link.GetAddress();
        const std::u16string completed =
            qro_write::HyperlinkTarget::MakeFullUrl(link.GetAddress(), {});
        if (!isUrl(info.data) && !completed.empty())
            info.data = completed;
        info.valid = isUrl(info.data);
        const bool isWebPage =
            link.GetAddress().starts_with(u"http://") || link.GetAddress().starts_with(u"https://");
        if (isWebPage && !link.GetLocation().empty())
            info.data.append(u"#").append(link.GetLocation());
    }
}

}  // namespace

std::vector<Field*> findHyperlinks(const qro_write::Story& story, const Range& range) {
    const qro_write::FieldManager& fields = story.GetFieldManager();
    const int start = range.GetLow();
    const int length = range.GetHigh() - start;
    std::vector<Field*> links;
    if (const auto found = fields.FindFields(start, length))
        std::copy_if(found->begin(), found->end(), std::back_inserter(links), isLink);
    if (!links.empty())
        return links;
    const int last = std::max(start, range.GetHigh() - 1);
    for (Field* field : fields.GetAllFields()) {
        if (isLink(field) && field->GetBeginPos() <= start && field->GetEndPos() >= last)
            links.assign(1, field);
    }
    return links;
}

bool isUrl(const std::u16string& text) {
    constexpr std::u16string_view SCHEMES[] = {u"http://", u"https://", u"mailto:", u"file:///"};
    return std::any_of(std::begin(SCHEMES), std::end(SCHEMES), [&text](std::u16string_view scheme) {
        return text.size() > scheme.size() && text.starts_with(scheme);
    });
}

bool isHyperlink(WriteDocumentSession& session) {
    const qro_write::Story* story = getFocusStory(session);
    return story && findHyperlinks(*story, *session.GetSelection().GetFocusRange()).size() == 1;
}

bool getHyperlinkInfo(WriteDocumentSession& session, bool readText, HyperlinkInfo& info) {
    info.type = HyperlinkInfo::NONE;
    info.valid = false;
    const qro_write::Story* story = getFocusStory(session);
    if (!story || session.GetSelection().GetType() == WriteSelection::CELLS)
        return false;
    qro_write::Document& document = *session.GetDocument();
    const Range& range = *session.GetSelection().GetFocusRange();
    if (!story->GetFieldManager().FindFields(range.GetLow(), range.GetHigh() - range.GetLow())) {
        info.resultComplex =
            readShownText(document, story->GetId(), range.GetLow(),
                          getHyperlinkEnd(*story->GetRootNode(), range), info.text);
        info.valid = true;
        return false;
    }
    const std::vector<Field*> links = findHyperlinks(*story, range);
    info.isSingle = links.size() < 2;
    if (links.empty())
        return true;
    const Field& link = *links.front();
    info.inSelection = range.IsEmpty() || (link.GetBeginPos() >= range.GetLow() &&
                                           link.GetEndPos() <= range.GetHigh());
    describeHyperlink(document, story->GetId(), link, readText, info);
    return true;
}

void describeHyperlink(qro_write::Document& document, int storyId, const Field& link, bool readText,
                       HyperlinkInfo& info) {
    if (readText && link.GetSeparatorNode())
        info.resultComplex = readShownText(document, storyId, link.GetSeparatorPos() + 1,
                                           link.GetEndPos(), info.text);
    // A field that was never informed is a plain one.
    if (link.IsEditable())
        describeTarget(static_cast<const HyperlinkField&>(link), info);
}

int getHyperlinkEnd(const qro_text::CompositeNode& root, const Range& range) {
    const int end = range.GetHigh();
    const int last = static_cast<int>(root.GetSize()) - 1;
    if (end > last)
        return last;
    const qro_text::Node* leaf =
        range.IsEmpty() ? nullptr : root.GetChildNode(end - 1, qro_text::NODE_NONE);
    const int type = leaf ? leaf->GetNodeType() : qro_text::NODE_NONE;
    return type == qro_text::NODE_PARAGRAPH_BREAK || type == qro_text::NODE_SECTION_BREAK ? end - 1
                                                                                          : end;
}

}  // namespace qro_write_ctrl
