#include "write/ctrl/layout/pages/PageFlowLayout.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;

// From the pages down to the columns and notes.

void PageFlowLayout::ModelToView(qro_ctrl::M2VParam& param) {
    ModelToView(static_cast<M2VParam&>(param), 0, true);
}

void PageFlowLayout::ModelToView(M2VParam& query, int startPage, bool forward) {
    const int index = FindPage(query, startPage, forward);
    if (index < 0)
        return;
    LayoutParamContext& context = query.context;
    query.RecordContainer(*this);
    if (query.recordPath)
        context.hitPath.push_back(this);
    const auto origin = context.PushOrigin(*this);
    context.startPageIndex = context.pageIndex = index;
    query.Enter(*GetPage(index));
}

int PageFlowLayout::GetPageIndexContains(M2VParam& query, int startPage, bool forward) {
    const int start = startPage >= 0 && startPage < GetChildCount() ? startPage : 0;
    return std::max(FindPage(query, start, forward), 0);
}

int PageFlowLayout::FindPage(M2VParam& query, int startPage, bool forward) const {
    int first = 0;
    const int last = GetChildCount() - 1;
    if (query.GetEffectiveStoryType() == qro_text::NODE_BODY) {
        // Text never stands on a page that ends before it. Tables and notes may go on behind the
        // page with the text that follows them.
        const int position = query.GetOffset() - (!query.IsForward() && query.GetOffset() > 0);
        int end = last + 1;
        while (first < end) {
            const int middle = first + (end - first) / 2;
            const PageLayout& page = *GetPage(middle);
            if (page.GetPos() + page.GetSize() <= position)
                first = middle + 1;
            else
                end = middle;
        }
    }
    const int step = forward ? 1 : -1;
    for (int index = forward ? std::max(startPage, first) : std::min(startPage, last);
         index >= first && index <= last; index += step) {
        if (GetPage(index)->Contains(query))
            return index;
    }
    return -1;
}

bool PageLayout::Contains(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    if (!HasFlag(HEADER_FOOTER_PAGE)) {
        switch (query.GetEffectiveStoryType()) {
            case qro_text::NODE_HEADER:
            case qro_text::NODE_FOOTER: {
                const HeaderFooterInfo* info = FindHeaderFooter(query);
                if (!info)
                    return false;
                const auto offset = query.AskInShownStory(info->GetInstanceStoryId());
                return info->GetLayout()->Contains(param);
            }
            case qro_text::NODE_FOOTNOTE_STORY:
            case qro_text::NODE_ENDNOTE_STORY:
                return CompositeLayout::Contains(param);
            case qro_text::NODE_BODY:
                break;
            default:
                return false;
        }
    }
    return FloatingContainerLayout::Contains(param) ||
           std::any_of(floatingFrames_.begin(), floatingFrames_.end(),
                       [&param](const auto& frame) { return frame.second->Contains(param); });
}

void PageLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    LayoutParamContext& context = query.context;
    const int type = query.GetEffectiveStoryType();
    const bool isHeaderFooter = HasFlag(HEADER_FOOTER_PAGE);
    if (isHeaderFooter)
        query.RecordContainer(*this);
    const auto origin = context.PushOrigin(*this);
    if (!isHeaderFooter) {
        context.pageOrigin = context.origin;
        if (const HeaderFooterInfo* info = FindHeaderFooter(query)) {
            const auto offset = query.AskInShownStory(info->GetInstanceStoryId());
            context.inHeaderFooter = true;
            query.Enter(*info->GetLayout());
            return;
        }
    }
    if ((isHeaderFooter || type == qro_text::NODE_BODY) && AskFloatingObjects(query))
        return;
    if (AbstractLayout* child = query.FindChild(*this))
        query.Enter(*child);
}

const PageLayout::HeaderFooterInfo* PageLayout::FindHeaderFooter(const M2VParam& query) const {
    const int type = query.GetEffectiveStoryType();
    const HeaderFooterInfo* info = type == qro_text::NODE_HEADER   ? headerInfo_.get()
                                   : type == qro_text::NODE_FOOTER ? footerInfo_.get()
                                                                   : nullptr;
    if (!info || !info->GetLayout())
        return nullptr;
    const int storyId = query.GetEffectiveStoryId();
    return storyId == info->GetStoryId() || storyId == info->GetInstanceStoryId() ? info : nullptr;
}

bool PageLayout::AskFloatingObjects(M2VParam& query) {
    FloatingContainerLayout::ModelToView(query);
    if (query.IsSuccess())
        return true;
    for (const auto& [position, frame] : floatingFrames_) {
        if (frame->Contains(query)) {
            query.Enter(*frame);
            return true;
        }
    }
    return false;
}

bool SectionLayout::Contains(qro_ctrl::M2VParam& param) {
    const auto contains = [&param](const auto& notes) { return notes->Contains(param); };
    switch (static_cast<const M2VParam&>(param).GetEffectiveStoryType()) {
        case qro_text::NODE_FOOTNOTE_STORY:
            return std::any_of(footNoteLayouts_.begin(), footNoteLayouts_.end(), contains);
        case qro_text::NODE_ENDNOTE_STORY:
            return std::any_of(endNoteLayouts_.begin(), endNoteLayouts_.end(), contains);
        default:
            return CompositeLayout::Contains(param);
    }
}

void SectionLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    LayoutParamContext& context = query.context;
    const auto origin = context.PushOrigin(*this);
    const auto enterNotes = [&](const auto& areas) {
        for (const auto& notes : areas) {
            if (notes->Contains(param)) {
                query.Enter(*notes);
                return;
            }
        }
    };
    switch (query.GetEffectiveStoryType()) {
        case qro_text::NODE_FOOTNOTE_STORY:
            return enterNotes(footNoteLayouts_);
        case qro_text::NODE_ENDNOTE_STORY:
            return enterNotes(endNoteLayouts_);
        default:
            break;
    }
    const qro_write::SectionProperties& properties = LayoutUtils::GetSectionProperties(&section_);
    const qro_base::ScopedValue gridType(context.gridType, properties.GetGridType());
    context.gridLinePitch = static_cast<float>(properties.GetGridLinePitch());
    context.gridCharPitch = static_cast<float>(properties.GetGridCharacterPitch());
    if (AbstractLayout* column = query.FindChild(*this))
        query.Enter(*column);
}

void ColumnLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    const auto origin = query.context.PushOrigin(*this);
    query.context.columnOrigin = query.context.origin;
    if (AbstractLayout* child = query.FindChild(*this))
        query.EnterContent(*child);
}

bool NoteLayout::Contains(qro_ctrl::M2VParam& param) {
    return FindChild(static_cast<M2VParam&>(param));
}

void NoteLayout::ModelToView(qro_ctrl::M2VParam& param) {
    auto& query = static_cast<M2VParam&>(param);
    query.RecordContainer(*this);
    const auto origin = query.context.PushOrigin(*this);
    query.context.columnOrigin = query.context.origin;
    if (AbstractLayout* child = FindChild(query))
        query.EnterContent(*child);
}

AbstractLayout* NoteLayout::FindChild(M2VParam& query) const {
    const qro_write::Story* story =
        query.context.GetDocument().GetStory(query.GetEffectiveStoryId());
    for (int index = 1; AbstractLayout* child = GetChild(index); ++index) {
        if (story && qro_text::NodeUtils::GetRootNode(*child->GetNode()) == story->GetRootNode() &&
            child->Contains(query))
            return child;
    }
    return nullptr;
}

}  // namespace qro_write_ctrl
