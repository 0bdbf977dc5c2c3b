#include "write/ctrl/layout/pages/HeaderFooterInstances.h"

#include <algorithm>
#include <limits>
#include <mutex>
#include <utility>

#include "drawing/model/GroupShape.h"
#include "text/nodes/CompositeNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/layout/ForgetNodes.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_write::Field;
using qro_write::NodeUtils;
using qro_write::Story;

namespace {

qro_write::DrawingContainer& getDrawingContainer(PagedSession& session) {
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

Story& addCopy(PagedSession& session, const Story& source) {
    qro_write::Document& document = *session.GetDocument();
    Story* copy = source.Clone();
    copy->SetCopiedInstance(true);
    copy->SetId(document.IncreaseLastStoryId());
    document.AddStory(copy);
    ParagraphNumberingHandler(session).Register(copy->GetId(), 0,
                                                static_cast<int>(copy->GetRootNode()->GetSize()));
    return *copy;
}

// Gives a copy the numbers of its page.
void updateCopy(PagedSession& session, const Story& copy, int pageIndex) {
    HeaderFooterPageStatus fields;
    session.CollectPageFields(copy.GetId(), fields);
    session.UpdatePageFields(copy.GetId(), fields, pageIndex);
}

bool hasPageFieldTextBox(const Shape& shape, PagedSession& session) {
    if (const GroupShape* group = asGroup(shape)) {
        for (int index = 0; index < group->GetChildCount(); ++index) {
            if (hasPageFieldTextBox(*group->GetChild(index), session))
                return true;
        }
        return false;
    }
    const int storyId = getTextBoxStoryId(shape);
    return storyId >= 0 && getHeaderFooterPageStatus(session, storyId).HasPageFields();
}

// Gives the shapes that were cloned for an instance text of their own.
class TextBoxCopier {
public:
    TextBoxCopier(PagedSession& session, int pageIndex, qro_write::ShapeNode& node,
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
        if (!getHeaderFooterPageStatus(session_, sourceId).HasPageFields())
            return;
        Story& copy = addCopy(session_, *source);
        updateCopy(session_, copy, pageIndex_);
        clone.SetClientTextbox(new qro_write::WriteTextBox(copy.GetId()));
        SetTextboxParentNode(clone, node_, *session_.GetDocument());
        session_.GetHeaderFooterInstanceManager()->InsertHeaderFooterStoryIdInfo(copy.GetId(),
                                                                                 sourceId);
        info_.textBoxes.push_back({sourceId, copy.GetId()});
    }

private:
    PagedSession& session_;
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

void forgetShapeLayouts(PagedSession& session, const Shape& shape) {
    session.GetDocumentView()->GetShapeLayouts().Remove(&shape);
    if (const GroupShape* group = asGroup(shape)) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            forgetShapeLayouts(session, *group->GetChild(index));
    }
}

void deleteCopy(PagedSession& session, int storyId) {
    // The caret may stand in it, and stays in the text that the copy has shown.
    for (WriteSelection* selection :
         {&session.GetSelection(), &session.GetDocumentView()->GetInformedSelection()}) {
        const Range* focus = selection->GetFocusRange();
        if (focus && focus->storyId == storyId)
            adjustHeaderFooterInstanceToOriginalStoryId(session, *selection);
    }
    ForgetStory(session, storyId);
    session.GetDocument()->DeleteStory(storyId);
}

bool isHeaderOrFooter(const Story* story) {
    return story &&
           (story->GetType() == qro_text::NODE_HEADER || story->GetType() == qro_text::NODE_FOOTER);
}

// The shape, or the one in the group, that shows the text of a story; -1 for none.
int findShapeOfText(const Shape& shape, int storyId) {
    const GroupShape* group = asGroup(shape);
    if (!group)
        return getTextBoxStoryId(shape) == storyId ? shape.GetShapeId() : -1;
    for (int index = 0; index < group->GetChildCount(); ++index) {
        if (const int found = findShapeOfText(*group->GetChild(index), storyId); found >= 0)
            return found;
    }
    return -1;
}

// The shape anchored at an offset of a header or footer, or that of a text box; -1 for none.
int findShapeId(PagedSession& session, const Story& story, int offset) {
    if (story.GetType() != qro_text::NODE_TEXTBOX) {
        const qro_write::ShapeNode* node = GetShapeNode(story, offset);
        return node ? node->GetShapeId() : -1;
    }
    const auto& root = static_cast<const qro_text::TextBoxNode&>(*story.GetRootNode());
    const Shape* shape =
        root.GetShapeNode()
            ? getDrawingContainer(session).FindShape(root.GetShapeNode()->GetShapeId())
            : nullptr;
    return shape ? findShapeOfText(*shape, story.GetId()) : -1;
}

}  // namespace

HeaderFooterPageStatus& getHeaderFooterPageStatus(PagedSession& session, int storyId) {
    HeaderFooterInstanceManager& manager = *session.GetHeaderFooterInstanceManager();
    HeaderFooterPageStatus* status = manager.GetHeaderFooterPageStatus(storyId);
    if (!status) {
        status = new HeaderFooterPageStatus;
        manager.SetHeaderFooterPageStatus(storyId, status);
    }
    if (status->fieldsPending) {
        session.CollectPageFields(storyId, *status);
        status->fieldsPending = false;
    }
    return *status;
}

Story* updateHeaderFooterPageFields(PagedSession& session, int storyId, int pageIndex,
                                    bool& copied) {
    copied = false;
    Story* source = session.GetDocument()->GetStory(storyId);
    if (!source)
        return nullptr;
    const bool hasPageFields = getHeaderFooterPageStatus(session, storyId).HasPageFields();
    Story* instance = hasPageFields ? &addCopy(session, *source) : nullptr;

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
    // Longer numbers move the shapes behind them away from where they stand in the source.
    if (hasPageFields)
        updateCopy(session, *instance, pageIndex);
    copied = instance != nullptr;
    return copied ? instance : source;
}

void deleteHeaderFooterInstance(PagedSession& session, int instanceStoryId) {
    HeaderFooterInstanceManager& manager = *session.GetHeaderFooterInstanceManager();
    if (const CopiedInstanceInfo* info = manager.GetCopiedInstanceInfo(instanceStoryId)) {
        qro_write::DrawingContainer& container = getDrawingContainer(session);
        for (Shape* shape : info->shapes) {
            session.ForgetBitmaps(*shape);
            forgetShapeLayouts(session, *shape);
            delete container.RemoveShape(shape->GetShapeId());
        }
        for (const CopiedInstanceInfo::TextBox& textBox : info->textBoxes)
            deleteCopy(session, textBox.copyStoryId);
        manager.RemoveCopiedInstanceInfo(instanceStoryId);
    }
    deleteCopy(session, instanceStoryId);
}

int getOriginalStoryId(PagedSession& session, int storyId) {
    if (!isHeaderOrFooter(session.GetDocument()->GetStory(storyId)))
        return storyId;
    const int source =
        session.GetHeaderFooterInstanceManager()->GetOriginalHeaderFooterStoryId(storyId);
    return source >= 0 ? source : storyId;
}

int getViewStoryId(PagedSession& session, int storyId) {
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

int translateInstanceOffset(const Story& from, const Story& to, int offset) {
    // The text is the same between two marks of fields, except for a result. The mark before the
    // offset, and the one behind it:
    std::pair<int, int> before(0, 0);
    std::pair<int, int> behind(std::numeric_limits<int>::max(), std::numeric_limits<int>::max());
    const auto& fromFields = from.GetFieldManager().GetAllFields();
    const auto& toFields = to.GetFieldManager().GetAllFields();
    for (size_t index = 0; index < std::min(fromFields.size(), toFields.size()); ++index) {
        for (const auto getPosition :
             {&Field::GetBeginPos, &Field::GetSeparatorPos, &Field::GetEndPos}) {
            const std::pair mark((fromFields[index]->*getPosition)(),
                                 (toFields[index]->*getPosition)());
            if (mark.first < 0 || mark.second < 0)
                continue;  // only one of them has a place for the result
            if (mark.first <= offset)
                before = std::max(before, mark);
            else
                behind = std::min(behind, mark);
        }
    }
    // A host may ask for any offset.
    const int64_t translated = int64_t{offset} - before.first + before.second;
    return static_cast<int>(std::min<int64_t>(translated, behind.second));
}

void translateInstanceSelection(PagedSession& session, WriteSelection& selection, const Story& from,
                                const Story& to) {
    const auto translate = [&](const auto& ranges) {
        for (const auto& range : ranges) {
            if (range->storyId != from.GetId())
                continue;
            range->start = translateInstanceOffset(from, to, range->start);
            range->end = translateInstanceOffset(from, to, range->end);
            // The shapes of an instance are copies, too.
            if (range->shapeId >= 0)
                range->shapeId = findShapeId(session, to, range->GetLow());
        }
    };
    if (const WriteSelection::Ranges* ranges = selection.GetRanges(from.GetId()))
        translate(*ranges);
    translate(selection.GetSelectedShapes());
    selection.ChangeStoryId(from.GetId(), to.GetId());
}

void adjustHeaderFooterInstanceToOriginalStoryId(PagedSession& session, WriteSelection& selection) {
    const Range* focus = selection.GetFocusRange();
    const Story* story = focus ? session.GetDocument()->GetStory(focus->storyId) : nullptr;
    if (!isHeaderOrFooter(story) && (!story || story->GetType() != qro_text::NODE_TEXTBOX))
        return;
    const int sourceId =
        session.GetHeaderFooterInstanceManager()->GetOriginalHeaderFooterStoryId(focus->storyId);
    // What is no instance stays. A negative id would be the body's.
    const Story* source = sourceId >= 0 ? session.GetDocument()->GetStory(sourceId) : nullptr;
    if (source)
        translateInstanceSelection(session, selection, *story, *source);
}

void selectInShownInstance(PagedSession& session) {
    const qro_write::Document& document = *session.GetDocument();
    WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    const PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    const PageLayout* page = pages ? pages->GetPage(selection.GetAdjacentPageIndex()) : nullptr;
    if (!focus || !page)
        return;
    int instance = -1;
    for (const auto* info : {page->GetHeaderInfo(), page->GetFooterInfo()}) {
        if (!info)
            continue;
        if (focus->storyId == info->GetStoryId())
            instance = info->GetInstanceStoryId();
        const CopiedInstanceInfo* copies =
            session.GetHeaderFooterInstanceManager()->GetCopiedInstanceInfo(
                info->GetInstanceStoryId());
        if (!copies)
            continue;
        for (const CopiedInstanceInfo::TextBox& box : copies->textBoxes) {
            if (focus->storyId == box.sourceStoryId)
                instance = box.copyStoryId;
        }
    }
    const Story* source = document.GetStory(focus->storyId);
    const Story* shown = instance >= 0 ? document.GetStory(instance) : nullptr;
    if (source && shown && shown != source)
        translateInstanceSelection(session, selection, *source, *shown);
}

OriginalSelection::OriginalSelection(PagedSession& session) : session_(session) {
    adjustHeaderFooterInstanceToOriginalStoryId(session, session.GetSelection());
}

OriginalSelection::~OriginalSelection() {
    const std::lock_guard lock(session_.GetLayoutTreeMutex());
    selectInShownInstance(session_);
}

HeaderFooterLayoutBuilder::HeaderFooterLayoutBuilder(PagedSession& session)
    : context_(session, LayoutContext::ORDINARY),
      reader_(qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(
          context_.GetFormatResolver(), true)) {}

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
    page->LayoutHeaderFooter(context_, *reader_, properties, storyId, root, isHeader);
    reader_->Clear();
    caller.forceStopped |= context_.forceStopped;
    return page.release();
}

}  // namespace qro_write_ctrl
