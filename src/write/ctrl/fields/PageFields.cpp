/*
 * Finds the fields of a story that depend on the page, works them out for a given page, and
 * appends new page-number fields to a paragraph. collectPageFields sorts the fields by kind into
 * the lists of a status, and updatePageFields takes these lists and hands them to a FieldUpdater.
 * The lists hold plain pointers, so they go stale when a field is replaced or deleted and must
 * then be collected again.
 */
#include "write/ctrl/fields/PageFields.h"

#include <vector>

#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldUpdater.h"
#include "write/ctrl/fields/PageField.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SeparateFieldNode.h"

namespace qro_write_ctrl {

namespace {

// Many programs leave out the separator, behind which the result stands.
void addMissingSeparators(qro_write::Document& document, qro_write::Story& story,
                          const std::vector<qro_write::Field*>& fields) {
    qro_text::NodeChangeListeners listeners;
    MakeNodeChangeListener(document, story, listeners);
    for (qro_write::Field* field : fields) {
        // Fields that have a separator are passed over, so running this again for each page adds
        // nothing twice.
        if (field->GetSeparatorNode() || !field->GetBeginNode() || !field->GetEndNode())
            continue;
        // A paragraph without its mark becomes part of the one around the place.
        auto* content = new qro_text::ParagraphNode(1, 1, -1);
        // No listeners yet, as this paragraph isn't part of the story; they are told by the
        // insertion below.
        qro_write::NodeUtils::AppendSeparateFieldNode(
            *content,
            *new qro_write::SeparateFieldNode(field->GetEndNode()->GetFormatIndex(), field),
            nullptr);
        qro_text::ContentNode holder(1, -1);
        holder.AppendChildNode(content);
        // The separator goes where the end mark stands and pushes it back, so it ends up behind
        // the instruction with no result in between.
        const int position = field->GetEndPos();
        qro_text::CompositeNode& root = *story.GetRootNode();
        if (root.Insert(position, &holder, -1, &listeners)) {
            // The field gets the node that the story now holds at this place, looked up by its
            // type.
            field->SetSeparatorNode(
                root.GetChildNode(position, qro_text::NODE_SEPARATE_FIELD, false));
        }
    }
}

}  // namespace

void collectPageFields(qro_write::Document& document, int storyId, HeaderFooterPageStatus& status) {
    const qro_write::Story* story = document.GetStory(storyId);
    if (!story)
        return;
    // A missing story has returned above and leaves the lists as they were.
    status.pageFields.clear();
    status.numPagesFields.clear();
    status.sectionFields.clear();
    status.sectionPagesFields.clear();
    FieldUpdater updater(document);
    // The list is a copy, because Inform can replace fields in the manager while the loop runs.
    const qro_write::FieldManager::FieldList fields = story->GetFieldManager().GetAllFields();
    for (qro_write::Field* listed : fields) {
        // A field that shows its code has no visible result to differ between pages.
        if (listed->HasFlag(qro_write::Field::FLAG_CODE_SHOWN))
            continue;
        // Only the answered pointer may be kept: the listed field is deleted when one of its
        // proper kind takes its place.
        qro_write::Field* field = updater.Inform(storyId, *listed);
        switch (field->GetType()) {
            case FieldType::PAGE:
                status.pageFields.push_back(field);
                break;
            case FieldType::NUMPAGES:
                status.numPagesFields.push_back(field);
                break;
            case FieldType::SECTION:
                status.sectionFields.push_back(field);
                break;
            case FieldType::SECTIONPAGES:
                // It differs from page to page, but is known only behind the last one.
                status.sectionFields.push_back(field);
                status.sectionPagesFields.push_back(field);
                break;
            default:
                break;
        }
    }
}

void updatePageFields(WriteDocumentSession& session, int storyId,
                      const HeaderFooterPageStatus& fields, int pageIndex) {
    qro_write::Document& document = *session.GetDocument();
    if (qro_write::Story* story = document.GetStory(storyId)) {
        // The list of SECTIONPAGES fields isn't needed here, since collectPageFields puts each of
        // them among the section fields too.
        for (const auto* list : {&fields.pageFields, &fields.sectionFields, &fields.numPagesFields})
            addMissingSeparators(document, *story, *list);
    }
    FieldUpdater updater(document);
    updater.RegisterFields(fields.pageFields);
    updater.RegisterFields(fields.sectionFields);
    // Until the last page is laid out, the number that was there before is the best one.
    if (session.GetPageCount() > 0)
        updater.RegisterFields(fields.numPagesFields);
    FieldContext context(session, storyId);
    // With a page set, the updater doesn't search for one by the field's position, which it does
    // only for a negative number.
    context.SetPageNumber(pageIndex);
    updater.Update(context);
}

void insertPageFieldToHeaderFooter(qro_write::Document& document, qro_write::Story& story,
                                   qro_text::ParagraphNode& paragraph, int runFormatIndex,
                                   int numberFormat) {
    // Codes without a case below keep this plain instruction, which names no format.
    const char16_t* instruction = u" PAGE ";
    switch (numberFormat) {
        // The case of the letters matters in these words: for page 3, ALPHABETIC asks for C and
        // alphabetic for c.
        case 2:
            instruction = u" PAGE  \\* ALPHABETIC ";
            break;
        case 3:
            instruction = u" PAGE  \\* alphabetic ";
            break;
        case 7:
            instruction = u" PAGE  \\* ArabicDash ";
            break;
        case 44:
            instruction = u" PAGE  \\* ROMAN ";
            break;
        case 45:
            instruction = u" PAGE  \\* roman ";
            break;
        default:
            break;
    }
    qro_text::NodeChangeListeners listeners;
    MakeNodeChangeListener(document, story, listeners);
    auto* field = new PageField;
    // Each mark points to the field, and the field is told its marks in turn; FieldUpdater can't
    // parse a field that lacks its begin or end.
    auto* begin = new qro_write::BeginFieldNode(runFormatIndex, field);
    auto* separator = new qro_write::SeparateFieldNode(runFormatIndex, field);
    auto* end = new qro_write::EndFieldNode(runFormatIndex, field);
    field->SetBeginNode(begin);
    field->SetSeparatorNode(separator);
    field->SetEndNode(end);
    // The order of these calls is the order in the text: begin mark, instruction, separator, end
    // mark. Nothing stands behind the separator yet, so the number appears only after an update.
    qro_write::NodeUtils::AppendBeginFieldNode(paragraph, *begin, &listeners);
    qro_write::NodeUtils::AppendTextNode(paragraph, instruction, &listeners, runFormatIndex);
    qro_write::NodeUtils::AppendSeparateFieldNode(paragraph, *separator, &listeners);
    qro_write::NodeUtils::AppendEndFieldNode(paragraph, *end, &listeners);
    // The field joins the manager after its marks are in the paragraph.
    story.GetFieldManager().Add(field);
    story.GetFieldManager().UpdateFields();
}

}  // namespace qro_write_ctrl
