#include "write/ctrl/editing/lists/WholeList.h"

#include <algorithm>
#include <map>
#include <set>

#include "text/formats/NumberingFormat.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/lists/ListEditing.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::NumberingFormat;
using qro_write::NumberingDef;
using qro_write::NumberingIns;
using qro_write::NumberingManager;
using qro_write::NumberingRef;

namespace {

// Items with no ordinary paragraph among them.
struct Block {
    std::vector<ListParagraph> items;
    bool isSelected = false;
    bool isBulleted = true;
};

int getDefinition(const NumberingManager& numbering, int reference) {
    const int list = numbering.GetNumberingRefs().Get(reference)->GetInstanceIndex();
    return numbering.GetNumberingInstances().Get(list)->GetDefinitionIndex();
}

bool isBulleted(const qro_write::Document& document, int reference) {
    const int level = qro_write::GetNumberingLevelIndex(reference, document);
    return level >= 0 &&
           document.GetNumberingManager().GetNumberingFormats().Get(level)->GetNumberFormat() ==
               NumberingFormat::FORMAT_BULLET;
}

std::vector<Block> collectBlocks(const qro_write::Document& document, const Range& range,
                                 int definition, const std::set<int>& selected) {
    std::vector<Block> blocks(1);
    for (const ListParagraph& paragraph : CollectListParagraphs(document, {range})) {
        if (paragraph.reference < 0) {
            if (paragraph.isNumberable && !blocks.back().items.empty())
                blocks.emplace_back();
            continue;
        }
        if (getDefinition(document.GetNumberingManager(), paragraph.reference) != definition)
            continue;
        Block& block = blocks.back();
        block.items.push_back(paragraph);
        block.isSelected |= selected.contains(paragraph.start);
        block.isBulleted &= isBulleted(document, paragraph.reference);
    }
    return blocks;
}

}  // namespace

bool HasOwnList(const qro_write::Document& document, const ListParagraph& paragraph) {
    const int format = paragraph.node->GetFormatIndex();
    return format >= 0 &&
           document.GetFormatManager().GetParagraphFormats().Get(format)->HasNumberingRefIndex();
}

std::vector<ListParagraph> CollectWholeLists(WriteDocumentSession& session, int storyId,
                                             const std::vector<ListParagraph>& paragraphs) {
    const qro_write::Document& document = *session.GetDocument();
    const int definition =
        getDefinition(document.GetNumberingManager(), paragraphs.front().reference);
    const NumberingContext& context = *session.GetNumberingContext(storyId);
    const auto stretch = context.FindStretch(definition);
    if (!stretch)
        return paragraphs;

    // The numbers count on from where a list last started with one of its own.
    const NumberingOrderInfo& order = context.GetNumberingOrderInfo(definition, 0);
    std::set<int> selected;
    std::set<const NumberingOrderInfo::StartOverride*> starts;
    for (const ListParagraph& paragraph : paragraphs) {
        selected.insert(paragraph.start);
        starts.insert(order.FindStartOverride(paragraph.start));
    }
    const std::vector<Block> blocks = collectBlocks(
        document,
        Range(storyId, stretch->start, stretch->end, Range::FORWARD, Range::FORWARD, -1, -1),
        definition, selected);
    const bool isBulleted = std::ranges::all_of(
        blocks, [](const Block& block) { return !block.isSelected || block.isBulleted; });
    std::vector<ListParagraph> items;
    for (const Block& block : blocks) {
        std::ranges::copy_if(
            block.items, std::back_inserter(items), [&](const ListParagraph& item) {
                return isBulleted ? block.isSelected
                                  : starts.contains(order.FindStartOverride(item.start));
            });
    }
    return items;
}

bool IsOutline(WriteDocumentSession& session, int storyId, const ListParagraph& paragraph) {
    if (paragraph.isHeading && paragraph.isListedByStyle)
        return true;
    const qro_write::Document& document = *session.GetDocument();
    const std::vector<ListParagraph> items = CollectWholeLists(session, storyId, {paragraph});
    const auto getLevel = [&document](const ListParagraph& item) {
        return document.GetNumberingManager().GetNumberingRefs().Get(item.reference)->GetLevel();
    };
    if (std::ranges::any_of(items, [&](const ListParagraph& item) {
            return getLevel(item) != getLevel(paragraph);
        }))
        return true;
    const Range stretch(storyId, items.front().start, items.back().start, Range::FORWARD,
                        Range::FORWARD, -1, -1);
    return std::ranges::any_of(
        CollectListParagraphs(document, {stretch}),
        [](const ListParagraph& each) { return each.reference < 0 && each.isNumberable; });
}

NumberingDef CopyDefinition(const qro_write::Document& document, const NumberingDef& definition) {
    NumberingDef copy = definition;
    copy.SetIdentifier(NumberingFormatUtils::CreateListId(document.GetNumberingManager()));
    copy.ClearStyleLink();
    copy.ClearNumberingStyleLink();
    copy.SetName({});
    return copy;
}

void MoveToOwnLists(EditScope& scope, int storyId, const std::vector<ListParagraph>& items,
                    int definition, const std::function<void(NumberingIns&)>& change) {
    WriteDocumentSession& session = scope.GetSession();
    const NumberingContext& context = *session.GetNumberingContext(storyId);
    NumberingManager& numbering = session.GetDocument()->GetNumberingManager();
    const auto getReference = [&numbering](const ListParagraph& item) {
        return *numbering.GetNumberingRefs().Get(item.reference);
    };

    std::map<int, NumberingIns> lists;
    for (const ListParagraph& item : items) {
        const NumberingRef reference = getReference(item);
        const NumberingIns& old =
            *numbering.GetNumberingInstances().Get(reference.GetInstanceIndex());
        const auto [entry, isNew] = lists.try_emplace(reference.GetInstanceIndex(), old);
        NumberingIns& list = entry->second;
        // One that has already started before these items mustn't do so again.
        for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
            if (isNew)
                list.SetStartOverride(level, std::nullopt);
            const auto* start = context.GetNumberingOrderInfo(old.GetDefinitionIndex(), level)
                                    .FindStartOverride(item.start);
            if (start && start->anchor == item.node)
                list.SetStartOverride(level, start->value);
        }
    }
    std::map<int, int> indices;
    for (auto& [index, list] : lists) {
        list.SetDefinitionIndex(definition);
        list.SetSerialNumber(numbering.IncreaseSerialNumber());
        change(list);
        indices[index] = numbering.GetNumberingInstances().Register(list);
    }
    for (const ListParagraph& item : items) {
        const NumberingRef reference = getReference(item);
        const NumberingRef moved(indices.at(reference.GetInstanceIndex()), reference.GetLevel());
        SetNumbering(scope, item, numbering.GetNumberingRefs().Register(moved), false);
    }
}

}  // namespace qro_write_ctrl
