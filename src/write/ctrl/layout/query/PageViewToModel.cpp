#include <algorithm>
#include <cmath>

#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;

// From the pages down to the columns and notes.

void PageFlowLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    ViewToModel(static_cast<V2MParam&>(param), 0);
}

void PageFlowLayout::ViewToModel(V2MParam& query, int startPage) {
    const auto place = query.PushPlace(*this);
    for (int index = std::max(startPage, 0); PageLayout* page = GetPage(index); ++index) {
        if (page->HasFlag(PageLayout::BLANK))
            continue;
        if (query.point.y < page->GetY() && !query.snapToNextPage)
            return;
        if (query.point.y > page->GetY() + page->GetHeight())
            continue;
        query.context.startPageIndex = query.context.pageIndex = index;
        // A selection that is kept stays on its own page.
        query.result.SetAdjacentPageIndex(index);
        page->ViewToModel(query);
        return;
    }
}

void PageFlowLayout::ViewToModelForSelection(V2MParam& query, const M2VParam& fixedEnd) {
    const LayoutParamContext& start = fixedEnd.context;
    if (!start.container || start.container == this) {
        ViewToModel(query, 0);
        return;
    }
    query.context.startPageIndex = query.context.pageIndex = start.pageIndex;
    query.context.textBoxShapeId = start.textBoxShapeId;
    const qro_base::ScopedValue inTextBox(query.context.inTextBox, start.textBoxShapeId >= 0);
    const qro_base::ScopedValue strict(query.strictHit, false);
    const auto place = query.PushPlace(start.containerOffset);
    start.container->ViewToModel(query);
    query.result.SetAdjacentPageIndex(start.pageIndex);
}

void PageLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    if (HasFlag(HEADER_FOOTER_PAGE)) {
        FloatingContainerLayout::ViewToModel(param);
        return;
    }
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    query.FindFloatingShape(*this, false, false);
    if (query.IsSuccess())
        return;

    const bool isEditing = IsInHeaderFooter(query.context.GetSession());
    const HeaderFooterInfo* info = FindHeaderFooter(query.point.y);
    const bool maySwitch = query.allowContextSwitch || query.allowHeaderFooterSwitch;
    if (!isEditing && info && maySwitch) {
        query.SetCaret(info->GetInstanceStoryId(), 0, Range::FORWARD);
        query.contextSwitched = true;
        return;
    }
    if (isEditing)
        query.FindFloatingShape(*this, true, false);
    // The shapes of a header may stand anywhere on the page.
    if (isEditing && !info) {
        if (!query.IsSuccess())
            query.FindFloatingShape(*this, true, true);
        if (!query.IsSuccess() && maySwitch) {
            const qro_base::ScopedValue strict(query.strictHit, false);
            const qro_base::ScopedValue shapes(query.selectShapes, false);
            AskText(query);
            query.contextSwitched |= query.IsSuccess();
        }
        if (!query.IsSuccess())
            LeaveHeaderFooter(query, maySwitch);
        return;
    }
    const auto askText = [&] {
        if (query.IsSuccess())
            return;
        if (isEditing)
            query.Enter(*info->GetLayout());
        else
            AskText(query);
    };
    // What lies behind the text can be hit beside its letters.
    askText();
    if (!query.IsSuccess())
        query.FindFloatingShape(*this, isEditing, true);
    if (query.snapToNearest) {
        const qro_base::ScopedValue strict(query.strictHit, false);
        askText();
    }
}

void PageLayout::AskText(V2MParam& query) {
    for (const auto& [position, frame] : floatingFrames_) {
        if (query.EnterFloatingText(*frame))
            return;
    }
    FloatingContainerLayout::AskText(query);
}

// While a header or footer is edited, the body has kept its selection. It counts where no text lies
// at the point.
void PageLayout::LeaveHeaderFooter(V2MParam& query, bool maySwitch) {
    PagedSession& session = query.context.GetSession();
    query.result = maySwitch ? session.GetSavedSelection() : session.GetSelection();
    query.contextSwitched = maySwitch;
}

const PageLayout::HeaderFooterInfo* PageLayout::FindHeaderFooter(float y) const {
    const auto getColumn = [](const HeaderFooterInfo* info) {
        return info && info->GetLayout() ? info->GetLayout()->GetChild(0) : nullptr;
    };
    const AbstractLayout* header = getColumn(headerInfo_.get());
    if (header && y < header->GetY() + header->GetHeight())
        return headerInfo_.get();
    const AbstractLayout* footer = getColumn(footerInfo_.get());
    return footer && y >= footer->GetY() ? footerInfo_.get() : nullptr;
}

void SectionLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    const auto direction =
        query.context.textFlowStack.Push(static_cast<LayoutParamContext::DIRECTION>(
            LayoutUtils::GetSectionProperties(&section_).GetTextDirection()));
    const std::vector<AbstractLayout*> columns = FindNearestColumns(query);
    if (query.searchNotes && !columns.empty() && AskNotes(query, *columns.front()))
        return;
    for (AbstractLayout* column : columns) {
        query.Enter(*column);
        if (query.IsSuccess())
            return;
    }
}

// The gap between two columns belongs to the nearer one.
std::vector<AbstractLayout*> SectionLayout::FindNearestColumns(const V2MParam& query) const {
    const FlowAxis axis(query.context.GetTextFlow());
    const float wanted = axis.IsUpright() ? query.point.y : query.point.x;
    const auto getDistance = [&](const AbstractLayout* column) {
        const float start = axis.GetPosition(*column);
        return std::max({start - wanted, wanted - start - axis.GetLength(*column), 0.0f});
    };
    std::vector<AbstractLayout*> columns;
    for (int index = 0; AbstractLayout* column = GetChild(index); ++index)
        columns.push_back(column);
    std::stable_sort(columns.begin(), columns.end(),
                     [&](const AbstractLayout* a, const AbstractLayout* b) {
                         return getDistance(a) < getDistance(b);
                     });
    return columns;
}

// Notes may have the columns of a section further up on the page. They also answer beside their
// text, below the same column.
bool SectionLayout::AskNotes(V2MParam& query, const AbstractLayout& column) const {
    const FlowAxis axis(query.context.GetTextFlow());
    const float along = axis.IsUpright() ? query.point.y : query.point.x;
    const float across = axis.IsUpright() ? query.point.x : query.point.y;
    const auto askWhere = [&](auto isNear) {
        const auto ask = [&](const auto& notes) {
            const float start = axis.GetOffset(*notes);
            if (across >= start && across < start + axis.GetThickness(*notes) && isNear(*notes))
                query.Enter(*notes);
            return query.IsSuccess();
        };
        return std::any_of(footNoteLayouts_.begin(), footNoteLayouts_.end(), ask) ||
               std::any_of(endNoteLayouts_.begin(), endNoteLayouts_.end(), ask);
    };
    const auto isHit = [&](const AbstractLayout& notes) {
        const float start = axis.GetPosition(notes);
        return along >= start && along < start + axis.GetLength(notes);
    };
    const auto isBelow = [&](const AbstractLayout& notes) {
        return std::abs(axis.GetPosition(notes) - axis.GetPosition(column)) <
               LayoutUtils::TWIP_EPSILON;
    };
    return askWhere(isHit) || askWhere(isBelow);
}

void ColumnLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    query.AskChildren(*this, V2MParam::ACROSS_LINES);
}

void NoteLayout::ViewToModel(qro_ctrl::V2MParam& param) {
    auto& query = static_cast<V2MParam&>(param);
    const auto place = query.PushPlace(*this);
    // Also in upright columns.
    const auto direction = query.context.textFlowStack.Push(qro_text::TextDirectionValue::LR_TB);
    constexpr int BEHIND_SEPARATOR = 1;
    query.AskChildren(*this, V2MParam::ACROSS_LINES, BEHIND_SEPARATOR);
}

}  // namespace qro_write_ctrl
