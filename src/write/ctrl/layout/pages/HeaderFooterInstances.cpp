#include "write/ctrl/layout/pages/HeaderFooterInstances.h"

#include <algorithm>

#include "drawing/model/GroupShape.h"
#include "text/nodes/CompositeNode.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldUpdater.h"
#include "write/ctrl/fields/PageField.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/numbering/ParagraphNumberingHandler.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SeparateFieldNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_write::NodeUtils;
using qro_write::Story;

namespace {

qro_write::DrawingContainer& getDrawingContainer(WriteDocumentSession& session) {
    return *session.GetDocument()->GetDrawingGroupContainer().GetDrawingContainer(
        qro_write::DrawingGroupContainer::HEADER_FOOTER);
}

const GroupShape* asGroup(const Shape& shape) {
    return shape.GetTypeInfo() == Shape::GROUP_SHAPE ? &static_cast<const GroupShape&>(shape)
                                                     : nullptr;
}

// -1 for a shape without text.
int getTextBoxStoryId(const Shape& shape) {
    const auto* textBox = dynamic_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
    return textBox ? textBox->GetStoryId() : -1;
}

void evaluatePageFields(WriteDocumentSession& session, int storyId, int pageIndex,
                        const HeaderFooterPageStatus& status) {
    FieldUpdater updater(*session.GetDocument());
    updater.RegisterFields(status.pageFields);
    updater.RegisterFields(status.sectionFields);
    FieldContext context(session, storyId);
    context.SetPageNumber(pageIndex);
    updater.Update(context);
}

Story& addCopy(WriteDocumentSession& session, const Story& source) {
    qro_write::Document& document = *session.GetDocument();
    Story* copy = source.Clone();
    copy->SetCopiedInstance(true);
    copy->SetId(document.IncreaseLastStoryId());
    document.AddStory(copy);
    ParagraphNumberingHandler(session).Register(copy->GetId(), 0,
                                                static_cast<int>(copy->GetRootNode()->GetSize()));
    return *copy;
}

// The number of pages alone is the same everywhere. But pages share the layouts of a table and of a
// shape, which couldn't be replaced page by page when that number changes.
bool needsInstance(const HeaderFooterPageStatus& status) {
    return status.HasPageFields() ||
           std::any_of(status.numPagesFields.begin(), status.numPagesFields.end(),
                       [](const qro_write::Field* field) {
                           return NodeUtils::GetTableDepth(field->GetBeginNode()) > 0;
                       });
}

bool showsPageNumbers(const HeaderFooterPageStatus& status) {
    return status.HasPageFields() || status.ShowsPageCount();
}

bool hasPageFieldTextBox(const Shape& shape, WriteDocumentSession& session) {
    if (const GroupShape* group = asGroup(shape)) {
        for (int index = 0; index < group->GetChildCount(); ++index) {
            if (hasPageFieldTextBox(*group->GetChild(index), session))
                return true;
        }
        return false;
    }
    const int storyId = getTextBoxStoryId(shape);
    return storyId >= 0 && showsPageNumbers(getHeaderFooterPageStatus(session, storyId));
}

// Gives the shapes that were cloned for an instance text of their own.
class TextBoxCopier {
public:
    TextBoxCopier(WriteDocumentSession& session, int pageIndex, qro_write::ShapeNode& node,
                  CopiedInstanceInfo& info)
        : session_(session), pageIndex_(pageIndex), node_(node), info_(info) {}

    void Copy(Shape& clone) const {
        if (const GroupShape* group = asGroup(clone)) {
            for (int index = 0; index < group->GetChildCount(); ++index)
                Copy(*group->GetChild(index));
            return;
        }
        const int sourceId = getTextBoxStoryId(clone);
        const Story* source = sourceId >= 0 ? session_.GetDocument()->GetStory(sourceId) : nullptr;
        if (!source)
            return;
        HeaderFooterPageStatus& status = getHeaderFooterPageStatus(session_, sourceId);
        if (!showsPageNumbers(status))
            return;
        if (status.HasPageFields())
            evaluatePageFields(session_, sourceId, pageIndex_, status);
        status.pageIndex = pageIndex_;

        Story& copy = addCopy(session_, *source);
        clone.SetClientTextbox(new qro_write::WriteTextBox(copy.GetId()));
        SetTextboxParentNode(clone, node_, *session_.GetDocument());
        session_.GetHeaderFooterInstanceManager()->InsertHeaderFooterStoryIdInfo(copy.GetId(),
                                                                                 sourceId);
        info_.textBoxes.push_back({sourceId, copy.GetId()});
    }

private:
    WriteDocumentSession& session_;
    const int pageIndex_;
    qro_write::ShapeNode& node_;
    CopiedInstanceInfo& info_;
};

// Shapes in a group are found by their ids, too.
void assignShapeIds(Shape& shape, qro_write::DrawingContainer& container) {
    shape.SetShapeId(container.IncreaseLastShapeId());
    if (const GroupShape* group = asGroup(shape)) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            assignShapeIds(*group->GetChild(index), container);
    }
}

void forgetShapeLayouts(WriteDocumentSession& session, const Shape& shape) {
    session.GetDocumentView()->GetShapeLayouts().Remove(&shape);
    if (const GroupShape* group = asGroup(shape)) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            forgetShapeLayouts(session, *group->GetChild(index));
    }
}

void forgetTableLayouts(WriteDocumentView& view, const qro_text::CompositeNode& parent) {
    for (int index = 0; index < parent.GetChildCount(); ++index) {
        const qro_text::Node* child = parent.GetChildNode(index);
        if (child->IsLeaf() || child->GetNodeType() == qro_text::NODE_PARAGRAPH)
            continue;
        if (child->GetNodeType() == qro_text::NODE_TABLE) {
            const auto& table = static_cast<const qro_write::TableNode&>(*child);
            view.GetTableLayouts().Remove(&table);
            view.GetTabsCacheManager().RemoveTable(table);
        }
        forgetTableLayouts(view, static_cast<const qro_text::CompositeNode&>(*child));
    }
}

void deleteCopy(WriteDocumentSession& session, int storyId) {
    qro_write::Document& document = *session.GetDocument();
    session.GetHeaderFooterInstanceManager()->RemoveHeaderFooterStoryIdInfo(storyId);
    if (const Story* story = document.GetStory(storyId))
        forgetTableLayouts(*session.GetDocumentView(), *story->GetRootNode());
    session.RemoveNumberingContext(storyId);
    document.DeleteStory(storyId);
}

bool isHeaderOrFooter(const Story* story) {
    return story &&
           (story->GetType() == qro_text::NODE_HEADER || story->GetType() == qro_text::NODE_FOOTER);
}

}  // namespace

HeaderFooterPageStatus& getHeaderFooterPageStatus(WriteDocumentSession& session, int storyId) {
    HeaderFooterInstanceManager& manager = *session.GetHeaderFooterInstanceManager();
    HeaderFooterPageStatus* status = manager.GetHeaderFooterPageStatus(storyId);
    if (!status) {
        status = new HeaderFooterPageStatus;
        manager.SetHeaderFooterPageStatus(storyId, status);
    }
    if (status->fieldsPending) {
        manager.SetPageFields(*status, session, storyId);
        status->fieldsPending = false;
    }
    return *status;
}

Story* updateHeaderFooterPageFields(WriteDocumentSession& session, int storyId, int pageIndex,
                                    bool& copied) {
    copied = false;
    Story* source = session.GetDocument()->GetStory(storyId);
    if (!source)
        return nullptr;
    HeaderFooterPageStatus& status = getHeaderFooterPageStatus(session, storyId);
    Story* instance = nullptr;
    if (needsInstance(status)) {
        if (status.HasPageFields() && status.pageIndex != pageIndex)
            evaluatePageFields(session, storyId, pageIndex, status);
        status.pageIndex = pageIndex;
        instance = &addCopy(session, *source);
    }

    qro_write::DrawingContainer& container = getDrawingContainer(session);
    CopiedInstanceInfo* info = nullptr;
    source->UpdateShapeNodeList();
    for (const qro_write::ShapeNode* node : source->GetShapeNodeList()) {
        const Shape* shape = container.FindShape(node->GetShapeId());
        if (!shape || !hasPageFieldTextBox(*shape, session))
            continue;
        if (!instance)
            instance = &addCopy(session, *source);
        if (!info) {
            info = new CopiedInstanceInfo;
            session.GetHeaderFooterInstanceManager()->InsertCopiedInstanceInfo(instance->GetId(),
                                                                               info);
        }
        auto* copiedNode = static_cast<qro_write::ShapeNode*>(
            NodeUtils::FindCounterpart(*instance->GetRootNode(), *node));
        if (!copiedNode)
            continue;
        Shape* clone = shape->Clone();
        assignShapeIds(*clone, container);
        container.AddShape(clone, nullptr);
        info->shapes.push_back(clone);
        copiedNode->SetShapeId(clone->GetShapeId());
        TextBoxCopier(session, pageIndex, *copiedNode, *info).Copy(*clone);
    }
    copied = instance != nullptr;
    return copied ? instance : source;
}

void deleteHeaderFooterInstance(WriteDocumentSession& session, int instanceStoryId) {
    HeaderFooterInstanceManager& manager = *session.GetHeaderFooterInstanceManager();
    if (const CopiedInstanceInfo* info = manager.GetCopiedInstanceInfo(instanceStoryId)) {
        qro_write::DrawingContainer& container = getDrawingContainer(session);
        for (Shape* shape : info->shapes) {
            session.GetDrawingCacheRequester().Forget(*shape);
            forgetShapeLayouts(session, *shape);
            delete container.RemoveShape(shape->GetShapeId());
        }
        for (const CopiedInstanceInfo::TextBox& textBox : info->textBoxes)
            deleteCopy(session, textBox.copyStoryId);
        manager.RemoveCopiedInstanceInfo(instanceStoryId);
    }
    deleteCopy(session, instanceStoryId);
}

int getOriginalStoryId(WriteDocumentSession& session, int storyId) {
    if (!isHeaderOrFooter(session.GetDocument()->GetStory(storyId)))
        return storyId;
    const int source =
        session.GetHeaderFooterInstanceManager()->GetOriginalHeaderFooterStoryId(storyId);
    return source >= 0 ? source : storyId;
}

int getViewStoryId(WriteDocumentSession& session, int storyId) {
    const int source = getOriginalStoryId(session, storyId);
    const CopiedInstanceInfo* info =
        session.GetHeaderFooterInstanceManager()->GetCopiedInstanceInfo(storyId);
    const Range* focus = session.GetSelection().GetFocusRange();
    if (source == storyId || !info || !focus)
        return source;
    const bool isInTextBox = std::any_of(
        info->textBoxes.begin(), info->textBoxes.end(),
        [&](const CopiedInstanceInfo::TextBox& box) { return box.copyStoryId == focus->storyId; });
    return isInTextBox ? storyId : source;
}

void adjustHeaderFooterInstanceToOriginalStoryId(WriteDocumentSession& session,
                                                 WriteSelection& selection) {
    const Range* focus = selection.GetFocusRange();
    const Story* story = focus ? session.GetDocument()->GetStory(focus->storyId) : nullptr;
    if (!isHeaderOrFooter(story) && (!story || story->GetType() != qro_text::NODE_TEXTBOX))
        return;
    const int storyId = focus->storyId;
    const int source =
        session.GetHeaderFooterInstanceManager()->GetOriginalHeaderFooterStoryId(storyId);
    if (source < 0)
        return;
    // The offsets of the selection hold for the numbers of its page.
    const HeaderFooterPageStatus& status = getHeaderFooterPageStatus(session, source);
    const int pageIndex = selection.GetAdjacentPageIndex();
    if (status.HasPageFields() && status.pageIndex != pageIndex)
        evaluatePageFields(session, source, pageIndex, status);
    selection.ChangeStoryId(storyId, source);
}

void insertPageFieldToHeaderFooter(qro_write::Document& document, Story& story,
                                   qro_text::ParagraphNode& paragraph, int runFormatIndex,
                                   int numberFormat) {
    const char16_t* instruction = u" PAGE ";
    switch (numberFormat) {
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
    auto* begin = new qro_write::BeginFieldNode(runFormatIndex, field);
    auto* separator = new qro_write::SeparateFieldNode(runFormatIndex, field);
    auto* end = new qro_write::EndFieldNode(runFormatIndex, field);
    field->SetBeginNode(begin);
    field->SetSeparatorNode(separator);
    field->SetEndNode(end);
    NodeUtils::AppendBeginFieldNode(paragraph, *begin, &listeners);
    NodeUtils::AppendTextNode(paragraph, instruction, &listeners, runFormatIndex);
    NodeUtils::AppendSeparateFieldNode(paragraph, *separator, &listeners);
    NodeUtils::AppendEndFieldNode(paragraph, *end, &listeners);
    story.GetFieldManager().Add(field);
    story.GetFieldManager().UpdateFields();
}

HeaderFooterLayoutBuilder::HeaderFooterLayoutBuilder(WriteDocumentSession& session)
    : context_(session, LayoutContext::ORDINARY),
      reader_(qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(
          context_.GetFormatResolver(), context_.IsSkipHidden())) {}

HeaderFooterLayoutBuilder::~HeaderFooterLayoutBuilder() = default;

PageLayout* HeaderFooterLayoutBuilder::Layout(LayoutContext& caller,
                                              const qro_write::SectionProperties& properties,
                                              int storyId, qro_text::CompositeNode& root,
                                              bool isHeader, int pageIndex) {
    context_.AdoptSettings(caller);
    context_.gridType = 0;  // its lines stand free of the section's grid
    context_.pageNumber = pageIndex + 1;
    auto page = std::make_unique<PageLayout>(
        static_cast<qro_write::BodyNode&>(*context_.GetBodyNode()), false, true, false);
    page->SetWidth(static_cast<float>(properties.GetPageWidth()));
    page->SetHeight(static_cast<float>(properties.GetPageHeight()));
    constexpr float BODY_SHARE = 0.5f;
    constexpr float RESERVE = 1000;
    page->LayoutHeaderFooter(context_, *reader_, properties, storyId, root, isHeader,
                             page->GetHeight() * BODY_SHARE - RESERVE);
    reader_->Clear();
    caller.forceStopped |= context_.forceStopped;
    return page.release();
}

}  // namespace qro_write_ctrl
