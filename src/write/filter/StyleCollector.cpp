/*
 * Works out which styles and lists a saved file needs by following references from the document's
 * defaults, its own styles, its kept lists and its text. The constructor does all the work.
 * AddStyle records a style and queues it, and FollowStyles empties the queue, adding what those
 * styles refer to in turn. Circles of base styles are looked for last, when the set is final, and
 * cut in copies, so the document itself keeps its styles. Callers should therefore read styles
 * through GetStyle and GetBaseStyle here, not from the style manager.
 */
#include "write/filter/StyleCollector.h"

#include <algorithm>
#include <utility>

#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/resolvers/FlattenFormat.h"
#include "write/model/resolvers/ParagraphFormatResolver.h"
#include "write/model/resolvers/RunFormatResolver.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleChain.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

using qro_common::Find;
using qro_write::Style;

namespace {

// What the formats set together, the uppermost first. The index is that of the pool, -1 for none.
template <typename Resolver, typename Format>
int Merge(std::vector<const Format*>& formats, const qro_write::Document& document,
          qro_common::Storage<Format>& pool) {
    // Nulls go first, so that a chain in which no style has such a format gives -1 and not an
    // empty format.
    std::erase(formats, nullptr);
    if (formats.empty())
        return -1;
    // The chain was collected from the style up to its bases, but is pushed from the furthest base
    // down to the style. This changes the caller's vector.
    std::ranges::reverse(formats);
    Resolver look(document);
    look.PushGroup(formats);
    return pool.Register(FlattenFormat(look, document));
}

}  // namespace

StyleCollector::StyleCollector(const qro_write::Document& document, DOUBLES doubles)
    : document_(document),
      styleManager_(document.GetStyleManager()),
      numbering_(document.GetNumberingManager()),
      formats_(document.GetFormatManager()) {
    for (int type = 0; type < Style::TYPE_COUNT; ++type)
        AddStyle(styleManager_.GetDefaultStyleIndex(type));
    std::vector<int> own;
    for (int index = 0; index < styleManager_.GetStyleCount(); ++index) {
        // Installed styles get in through a reference, as a default or for comments, not merely by
        // existing.
        if (styleManager_.GetStyle(index)->GetInstalled())
            continue;
        // The decision on these has to wait, as FindBuiltInDouble asks whether the built-in style
        // is among those collected. If the text refers to one, it is kept regardless.
        if (doubles == LEAVE_OUT_DOUBLES && !styleManager_.GetStyle(index)->GetBuiltIn())
            own.push_back(index);
        else
            AddStyle(index);
    }
    for (const int index : numbering_.GetKeptDefinitions())
        AddDefinition(index);
    for (const int index : numbering_.GetKeptLists())
        AddList(index);
    // Programs show comments in it.
    if (!document.GetCommentManager().GetComments().empty())
        AddStyle(styleManager_.FindStyleByName(u"Balloon Text", true));
    for (const qro_write::Story* story : document.GetOriginalStories())
        CollectText(*story->GetRootNode());
    // Must run before the loop below: a built-in style may be reached just through another style,
    // and would be missed as a double.
    FollowStyles();
    // Once it is known which built-in styles the file has.
    for (const int index : own) {
        // AddStyle merely queues, so no built-in style joins the set during this loop and the
        // order of the candidates doesn't matter.
        if (FindBuiltInDouble(index) < 0)
            AddStyle(index);
    }
    FollowStyles();
    FindCircles();
}

const Style* StyleCollector::GetStyle(int index) const {
    const auto broken = brokenCircles_.find(index);
    // The pointer to a cut style lives as long as the collector.
    return broken == brokenCircles_.end() ? styleManager_.GetStyle(index) : &broken->second;
}

int StyleCollector::GetBaseStyle(int index) const {
    const Style* style = GetStyle(index);
    return style ? style->GetBasedOnStyleIndex() : -1;
}

// Each style is walked over once, whatever leads to it.
void StyleCollector::FindCircles() {
    // Holds for each style the start of the walk that first reached it, or -1.
    std::vector<int> walks(styleManager_.GetStyleCount(), -1);
    const auto getBase = [this](int index) {
        return styleManager_.GetStyle(index)->GetBasedOnStyleIndex();
    };
    for (const int start : styles_) {
        int index = start;
        // The test for null comes first because a base of -1 would be no valid position in walks.
        while (styleManager_.GetStyle(index) && walks[index] < 0) {
            walks[index] = start;
            index = getBase(index);
        }
        // Stopping at a mark of an earlier walk means that this part is already dealt with; a mark
        // of this walk means a circle. With bases 2 to 5, 5 to 3 and 3 to 5, the walk from 2 stops
        // at 5, which it marked itself. The later walks from 3 and 5 stop at once.
        if (!styleManager_.GetStyle(index) || walks[index] != start)
            continue;
        // The lowest index is cut, so the choice doesn't depend on where the walk entered: in the
        // circle of 5 and 3 it is 3.
        int first = index;
        for (int other = getBase(index); other != index; other = getBase(other))
            first = std::min(first, other);
        BreakCircle(first);
    }
}

void StyleCollector::BreakCircle(int first) {
    Style style = *styleManager_.GetStyle(first);
    style.SetBasedOnStyleIndex(-1);
    std::vector<const qro_text::ParagraphFormat*> paragraphs;
    std::vector<const qro_text::RunFormat*> runs;
    // Both vectors get one entry per style, null where it has no such format, so their size counts
    // the styles in the chain.
    qro_write::ForEachInStyleChain(styleManager_, first, [&](const Style& other) {
        paragraphs.push_back(Find(formats_.GetParagraphFormats(), other.GetParagraphFormatIndex()));
        runs.push_back(Find(formats_.GetRunFormats(), other.GetRunFormatIndex()));
    });
    // A style that is based on itself inherits nothing.
    if (runs.size() > 1) {
        style.SetParagraphFormatIndex(
            Merge<ParagraphFormatResolver>(paragraphs, document_, formats_.GetParagraphFormats()));
        style.SetRunFormatIndex(
            Merge<RunFormatResolver>(runs, document_, formats_.GetRunFormats()));
    }
    brokenCircles_.emplace(first, std::move(style));
}

void StyleCollector::CollectText(const qro_text::CompositeNode& node) {
    for (int index = 0; index < node.GetChildCount(); ++index) {
        const qro_text::Node& child = *node.GetChildNode(index);
        switch (child.GetNodeType()) {
            case qro_text::NODE_PARAGRAPH:
                AddParagraphFormat(child.GetFormatIndex());
                break;
            case qro_text::NODE_TABLE:
                AddTableFormat(child.GetFormatIndex());
                break;
            case qro_text::NODE_ROW:
                // A row has a table format of its own for its exceptions, from the same pool as
                // those of tables.
                AddTableFormat(static_cast<const qro_write::RowNode&>(child).GetExceptionIndex());
                break;
            case qro_text::NODE_SECTION:
            case qro_text::NODE_CELL:
                break;
            default:
                AddRunFormat(child.GetFormatIndex());
                // Nodes of other types count as text with a run format. Skipping the descent
                // matters, as the cast below is valid just for composite nodes.
                continue;
        }
        CollectText(static_cast<const qro_text::CompositeNode&>(child));
    }
}

void StyleCollector::AddStyle(int index) {
    // A style enters the queue at most once, which is what ends FollowStyles when styles refer to
    // each other in circles.
    if (styleManager_.GetStyle(index) && styles_.insert(index).second)
        pendingStyles_.push_back(index);
}

int StyleCollector::FindBuiltInDouble(int index) const {
    const Style& style = *styleManager_.GetStyle(index);
    const int builtIn =
        style.GetBuiltIn() ? -1 : styleManager_.FindStyleByName(style.GetName(), true);
    const Style* other = styleManager_.GetStyle(builtIn);
    // The kind has to match as well: a paragraph style is no double of a character style with the
    // same name.
    return other && other->GetType() == style.GetType() && styles_.contains(builtIn) ? builtIn : -1;
}

void StyleCollector::FollowStyles() {
    while (!pendingStyles_.empty()) {
        const Style& style = *styleManager_.GetStyle(pendingStyles_.back());
        // The style belongs to the manager, not to the vector, so the reference survives this call
        // and the growth of the queue below.
        pendingStyles_.pop_back();
        AddStyle(style.GetBasedOnStyleIndex());
        AddStyle(style.GetNextStyleIndex());
        AddStyle(styleManager_.FindLinkedStyle(style));
        // Through its numbering, a paragraph format can bring in a list, whose levels may queue
        // further styles.
        AddParagraphFormat(style.GetParagraphFormatIndex());
    }
}

void StyleCollector::AddParagraphFormat(int index) {
    const qro_text::ParagraphFormat* format = Find(formats_.GetParagraphFormats(), index);
    if (!format)
        return;
    AddStyle(format->GetStyleIndex());
    if (const auto* reference = Find(numbering_.GetNumberingRefs(), format->GetNumberingRefIndex()))
        AddList(reference->GetInstanceIndex());
}

void StyleCollector::AddRunFormat(int index) {
    if (const qro_text::RunFormat* format = Find(formats_.GetRunFormats(), index))
        AddStyle(format->GetStyleIndex());
}

void StyleCollector::AddTableFormat(int index) {
    if (const auto* format = Find(formats_.GetTableFormats(), index))
        AddStyle(format->GetStyleIndex());
}

void StyleCollector::AddList(int index) {
    const qro_write::NumberingIns* list = Find(numbering_.GetNumberingInstances(), index);
    // Recording the list before going on means that its definition and levels are looked at once,
    // however many paragraphs use it.
    if (!list || !lists_.insert(index).second)
        return;
    AddDefinition(list->GetDefinitionIndex());
    for (int level = 0; level < qro_write::NumberingDef::LEVEL_COUNT; ++level)
        AddLevel(list->GetLevelOverride(level));
}

// Definitions aren't recorded, so one shared by several lists is read again. That does no harm,
// since it leads to AddStyle, which ignores repeats.
void StyleCollector::AddDefinition(int index) {
    const qro_write::NumberingDef* definition = Find(numbering_.GetNumberingDefs(), index);
    if (!definition)
        return;
    AddStyle(definition->GetStyleLink());
    AddStyle(definition->GetNumberingStyleLink());
    for (int level = 0; level < qro_write::NumberingDef::LEVEL_COUNT; ++level)
        AddLevel(definition->GetLevel(level));
}

void StyleCollector::AddLevel(int index) {
    if (const auto* format = Find(numbering_.GetNumberingFormats(), index)) {
        // A level can name a style directly and another in the format of its number; both are
        // needed.
        AddStyle(format->GetStyleIndex());
        AddRunFormat(format->GetRunFormatIndex());
    }
}

}  // namespace qro_write_filter
