/*
 * Gives a page its header and footer: picks the story with the text, lays it out as a page of its
 * own and keeps that in a HeaderFooterInfo. The choice depends on whether the section starts on
 * the page and whether the page is odd or even, and it falls back on earlier sections. The shown
 * story can be a copy made for one page, so the info holds the chosen id and the shown one, and
 * deletes the copy when it goes. Copies are made and deleted under the layout tree mutex. A later
 * update repeats the layout for stories that show the number of pages.
 */
#include "write/ctrl/layout/pages/PageLayout.h"

#include <algorithm>
#include <mutex>

#include "drawing/model/GroupShape.h"
#include "drawing/model/Shape.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
#include "write/ctrl/layout/floating/ShapeLayoutScanInfo.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/HeaderFooterChoice.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/Placeholder.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_write::SectionProperties;

namespace {

using StoryId = int (SectionProperties::*)() const;

// Pointers to the getters of one kind of story, so that the same choice and search serve headers
// and footers.
struct StoryIds {
    StoryId normal;
    StoryId even;
    StoryId first;
};

constexpr StoryIds HEADERS{&SectionProperties::GetDefaultHeader, &SectionProperties::GetEvenHeader,
                           &SectionProperties::GetFirstHeader};
constexpr StoryIds FOOTERS{&SectionProperties::GetDefaultFooter, &SectionProperties::GetEvenFooter,
                           &SectionProperties::GetFirstFooter};

// The first-page story wins over the even one: if a section with a title page starts on an even
// page, ids.first is looked up. When the search finds nothing for the kind chosen, the result is
// -1, without another try with the normal story.
int chooseStory(const qro_write::Document& document, const SectionProperties& properties,
                int sectionIndex, bool isEven, bool sectionStartsHere, const StoryIds& ids) {
    if (sectionStartsHere && properties.GetTitlePage())
        return findHeaderFooter(document, sectionIndex, ids.first);
    return findHeaderFooter(document, sectionIndex, isEven ? ids.even : ids.normal);
}

bool showsPageCount(PagedSession& session, int storyId);

// A group answers for its children, groups inside it included. Another shape counts if it has a
// text box with a story id of 0 or more and that story shows the number of pages.
bool showsPageCount(PagedSession& session, const qro_drawing::Shape& shape) {
    if (const auto* group = dynamic_cast<const qro_drawing::GroupShape*>(&shape)) {
        for (int index = 0; index < group->GetChildCount(); ++index) {
            if (showsPageCount(session, *group->GetChild(index)))
                return true;
        }
        return false;
    }
    const auto* textBox = dynamic_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
    return textBox && textBox->GetStoryId() >= 0 &&
           getHeaderFooterPageStatus(session, textBox->GetStoryId()).ShowsPageCount();
}

// Whether the story, or a text box in it, holds a field with the number of pages.
bool showsPageCount(PagedSession& session, int storyId) {
    const qro_write::Document& document = *session.GetDocument();
    const qro_write::Story* story = document.GetStory(storyId);
    if (!story)
        return false;
    if (getHeaderFooterPageStatus(session, storyId).ShowsPageCount())
        return true;
    const auto& shapes = story->GetShapeNodeList();
    return std::any_of(shapes.begin(), shapes.end(), [&](const qro_write::ShapeNode* node) {
        const qro_drawing::Shape* shape =
            document.GetDrawingGroupContainer()
                .GetDrawingContainer(qro_write::DrawingGroupContainer::HEADER_FOOTER)
                ->FindShape(node->GetShapeId());
        // A node whose shape isn't found in the header and footer container counts as one without
        // the field.
        return shape && showsPageCount(session, *shape);
    });
}

}  // namespace

// Walks back from the section to the first one of the body and takes the nearest story with real
// content. A placeholder is remembered, the nearest one winning, and is used if nothing better
// turns up. With no id in section 2, placeholder 7 in section 1 and real story 4 in section 0, the
// result is 4; without story 4 it is 7, and without both -1.
int findHeaderFooter(const qro_write::Document& document, int sectionIndex, StoryId getId) {
    const qro_text::CompositeNode& body = *document.GetStory(-1)->GetRootNode();
    int placeholder = -1;
    for (int index = sectionIndex; index >= 0; --index) {
        const auto* section = static_cast<const qro_write::SectionNode*>(body.GetChildNode(index));
        const int id = (LayoutUtils::GetSectionProperties(section).*getId)();
        const qro_write::Story* story = id < 0 ? nullptr : document.GetStory(id);
        if (story && !qro_write::isPlaceholder(*story))
            return id;
        if (story && placeholder < 0)
            placeholder = id;
    }
    return placeholder;
}

PageLayout::HeaderFooterInfo::~HeaderFooterInfo() {
    DeleteInstance();
}

// Takes ownership. Setting the layout that is held already must do nothing, as reset would delete
// it and keep the pointer.
void PageLayout::HeaderFooterInfo::SetLayout(PageLayout* layout) {
    if (layout != layout_.get())
        layout_.reset(layout);
}

// The layout goes before the story whose nodes it was made from. If the instance is the chosen
// story itself, no copy was made and the document's own story must stay, so just a differing id is
// deleted. May be called repeatedly, since the id is -1 afterwards.
void PageLayout::HeaderFooterInfo::DeleteInstance() {
    layout_.reset();
    if (instanceStoryId_ >= 0 && instanceStoryId_ != storyId_) {
        // Whoever draws or asks for a place goes through the document's stories, too.
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        deleteHeaderFooterInstance(session_, instanceStoryId_);
    }
    instanceStoryId_ = -1;
}

void PageLayout::InitHeaderFooter(LayoutContext& context, const SectionProperties& properties,
                                  int sectionIndex, int pageNumber, bool sectionStartsHere,
                                  bool isHeader) {
    std::unique_ptr<HeaderFooterInfo>& info = isHeader ? headerInfo_ : footerInfo_;
    // Dropping the old info deletes its copied story, too. A page without a story for this kind is
    // left with a null info.
    info.reset();
    const qro_write::Document& document = context.GetDocument();
    const bool isEven = document.GetDocProperties().GetEvenAndOddHeaders() && !IsOddPage();
    const int storyId = chooseStory(document, properties, sectionIndex, isEven, sectionStartsHere,
                                    isHeader ? HEADERS : FOOTERS);
    if (storyId < 0)
        return;
    info = std::make_unique<HeaderFooterInfo>(context.GetSession(), storyId);
    MakeHeaderFooterLayout(context, properties, pageNumber, isHeader, *info);
}

void PageLayout::MakeHeaderFooterLayout(LayoutContext& context, const SectionProperties& properties,
                                        int pageNumber, bool isHeader, HeaderFooterInfo& info) {
    PagedSession& session = context.GetSession();
    qro_write::Story* story = nullptr;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        bool copied = false;
        // Page numbers count from 1 here, while the fields and the layout builder get an index
        // from 0: page 1 passes 0.
        story = updateHeaderFooterPageFields(session, info.GetStoryId(), pageNumber - 1, copied);
        if (!story)
            return;
        // The manager has to know which story a copy stands for, as the copy has an id of its own.
        if (copied) {
            session.GetHeaderFooterInstanceManager()->InsertHeaderFooterStoryIdInfo(
                story->GetId(), info.GetStoryId());
        }
    }
    // Set before the layout is made, so that DeleteInstance finds the copy even if no layout comes
    // out.
    info.SetInstanceStoryId(story->GetId());
    info.SetLayout(context.GetHeaderFooterLayoutBuilder().Layout(
        context, properties, story->GetId(), *story->GetRootNode(), isHeader, pageNumber - 1));
    if (info.GetLayout() && info.GetLayout()->HasFlag(EMPTY_HEADER_FOOTER))
        SetFlag(EMPTY_HEADER_FOOTER, true);
}

// Runs on the header's or footer's own page, not on the page that shows it. The text goes into a
// single column, which becomes child 0, where the body page looks for its place. What is pushed on
// the context here is popped again on return.
LayoutResult PageLayout::LayoutHeaderFooter(LayoutContext& context, IWriteParagraphReader& reader,
                                            const SectionProperties& properties, int storyId,
                                            qro_text::CompositeNode& root, bool isHeader) {
    const auto story = context.PushStoryId(storyId);
    const auto rootNode = context.rootNodes.Push(&root);
    const auto origin = context.PushOrigin(GetX(), GetY());
    const auto container = context.containers.Push(this);
    const auto direction = context.textDirections.Push(qro_text::TextDirectionValue::LR_TB);
    context.ResetParagraphs();
    context.pageStart = true;
    ApplySectionProperties(context, properties);
    SetTextDirection(qro_text::TextDirectionValue::LR_TB);
    const qro_write::Story* shown = context.GetDocument().GetStory(storyId);
    SetFlag(EMPTY_HEADER_FOOTER, shown && qro_write::isPlaceholder(*shown));

    const BodyArea body{topMargin_ + topGutter_,
                        GetHeight() - topMargin_ - topGutter_ - bottomMargin_, bottomMargin_};
    AnchorInfo anchorInfo = MakeAnchorInfo(context, body);
    const auto anchor = context.anchors.Push(&anchorInfo);

    const auto distance = static_cast<float>(isHeader ? properties.GetHeaderDistance()
                                                      : properties.GetFooterDistance());
    // The column may reach from its distance to the opposite edge of the page: with height 10000
    // and distance 700, it gets 9300.
    const float available = GetHeight() - distance;
    context.pageBodyHeight = std::max(available, -1.0f);
    const float x = leftMargin_ + leftGutter_;
    reader.Init(root, root);
    auto column = std::make_unique<ColumnLayout>(root);
    const LayoutResult result =
        column->Layout(context, reader, true, 0, x, isHeader ? distance : 0.0f,
                       GetContentWidth() - leftGutter_, available);
    if (column->GetHeight() > available)
        column->SetHeight(std::max(available, 0.0f));
    // A header reaches down to the top margin at least. With margin 1400 and distance 700, one
    // line of 300 still makes a column of 700, which ends at 1400. A higher one keeps its height,
    // and the body starts below it.
    if (isHeader) {
        column->SetHeight(
            std::max(column->GetHeight(), std::min(topMargin_ - distance, available)));
    } else {
        // A footer's height is known only after its layout, so it is laid out at 0 and moved down
        // afterwards: 10000 - 500 - 700 puts it at 8800. Objects anchored to its text have to move
        // by the same amount.
        const float y = GetHeight() - column->GetHeight() - distance;
        MoveFloatingLayoutY(y);
        column->SetY(y);
    }
    AddChild(column.release());
    Pack();

    // What didn't fit isn't carried on. Whoever uses the context next must not find an unfinished
    // table, an overflowed object or a break left by the header or footer.
    context.pendingFloatingTable = nullptr;
    context.pendingCrossTable = nullptr;
    context.overflowedFloatingLayout = nullptr;
    context.afterBreak = false;
    return result;
}

void PageLayout::UpdateHeaderLayout(LayoutContext& context, int pageNumber) {
    UpdateHeaderFooter(context, pageNumber, true);
}

void PageLayout::UpdateFooterLayout(LayoutContext& context, int pageNumber) {
    UpdateHeaderFooter(context, pageNumber, false);
}

// Lays out again just what depends on the number of pages. Needs the section properties that the
// first layout of the page stored, and does nothing without them.
void PageLayout::UpdateHeaderFooter(LayoutContext& context, int pageNumber, bool isHeader) {
    HeaderFooterInfo* info = (isHeader ? headerInfo_ : footerInfo_).get();
    if (!info || !sectionProperties_ || !showsPageCount(context.GetSession(), info->GetStoryId()))
        return;
    shapeScanInfo_.reset();
    // This step and the new layout lock the layout tree mutex themselves, so they come before the
    // lock below.
    info->DeleteInstance();
    context.isOddPage = IsOddPage();
    MakeHeaderFooterLayout(context, *sectionProperties_, pageNumber, isHeader, *info);
    // The user may be typing in it.
    const std::lock_guard lock(context.GetSession().GetLayoutTreeMutex());
    selectInShownInstance(context.GetSession());
}

}  // namespace qro_write_ctrl
