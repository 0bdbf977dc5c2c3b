/*
 * Keeps the effective paragraph and run formats for the current place on a walk through the
 * document. PushNode adds what a node brings and PopNode takes it off again by the node type
 * remembered on a stack, so the calls have to be paired. Formats go in from the weakest to the
 * strongest: document defaults, table style, conditional formats, paragraph style, run style, with
 * direct formats over their styles. Tables have a context each for rows and cells, and the
 * innermost one is in force.
 */
#include "write/model/resolvers/WriteFormatResolveHandler.h"

#include <algorithm>

#include "text/nodes/ParagraphNode.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleChain.h"

namespace qro_write_filter {

namespace {

using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::NumberingRef;
using qro_write::Style;
using qro_write::TableFormat;
using qro_write::TableStyleOverride;

// Whether the node has a run format.
bool IsRun(int nodeType) {
    // PushNode and PopNode both ask this, so a type left out here neither adds a run group nor
    // takes one off.
    return nodeType >= qro_text::NODE_TEXT && nodeType <= qro_text::NODE_RUN_MATH_PHANT &&
           nodeType != qro_text::NODE_FOOTNOTE && nodeType != qro_text::NODE_ENDNOTE &&
           nodeType != qro_text::NODE_COMPOSITE_CONTENT;
}

// Takes the top group off, and answers it.
template <typename Resolver>
auto TakeGroup(Resolver& resolver) {
    // The formats are copied before the pop, after which the group no longer belongs to the
    // resolver.
    const auto group = resolver.GetGroup(0);
    std::vector formats(group.begin(), group.end());
    resolver.PopGroup();
    return formats;
}

}  // namespace

WriteFormatResolveHandler::WriteFormatResolveHandler(qro_write::Document& document)
    : document_(document),
      formats_(document.GetFormatManager()),
      paragraphResolver_(document),
      runResolver_(document) {
    ApplyDefaultFormats();
}

WriteFormatResolveHandler::~WriteFormatResolveHandler() = default;

// Node types and tables have to be cleared together: a row type left on the stack would make
// PopNode reach for a table that is gone.
void WriteFormatResolveHandler::Reset() {
    paragraphResolver_.Reset();
    runResolver_.Reset();
    nodeTypes_.clear();
    tables_.clear();
    ApplyDefaultFormats();
}

// The groups made here belong to no node, so PopNode never takes them off and they stay beneath
// all others until Reset.
void WriteFormatResolveHandler::ApplyDefaultFormats() {
    paragraphResolver_.documentCharacterWidth = GetDefaultCharWidth(document_, false);
    if (const int index = document_.GetDefaultParagraphFormatIndex(); index >= 0) {
        const ParagraphFormat& format = *formats_.GetParagraphFormats().Get(index);
        AppendParagraphFormats(GetStyleChain(format.GetStyleIndex()), &format);
        paragraphResolver_.PushGroup();
    }
    if (const int index = document_.GetDefaultRunFormatIndex(); index >= 0) {
        const RunFormat& format = *formats_.GetRunFormats().Get(index);
        AppendRunFormatsInStyle(GetStyleChain(format.GetStyleIndex()));
        runResolver_.PushGroup({&format});
    }
}

void WriteFormatResolveHandler::PushNode(const qro_text::Node* node) {
    int type = node ? node->GetNodeType() : qro_text::NODE_NONE;
    // A row or cell outside a table has no context to go to. It is recorded as no node, so its pop
    // does nothing either.
    if ((type == qro_text::NODE_ROW || type == qro_text::NODE_CELL) && !HasTable())
        type = qro_text::NODE_NONE;
    switch (type) {
        case qro_text::NODE_TABLE:
            ApplyTableNode(static_cast<const qro_write::TableNode&>(*node));
            break;
        case qro_text::NODE_ROW:
            tables_.back()->ApplyRowNode(static_cast<const qro_write::RowNode&>(*node));
            break;
        case qro_text::NODE_CELL:
            tables_.back()->ApplyCellNode(static_cast<const qro_write::CellNode&>(*node));
            break;
        case qro_text::NODE_PARAGRAPH:
            ApplyParagraphNode(static_cast<const qro_text::ParagraphNode&>(*node));
            break;
        default:
            if (IsRun(type))
                ApplyRunNode(*node);
            break;
    }
    // Nodes that add no format are recorded as well, or the next pop would take off the group of a
    // node further out.
    nodeTypes_.push_back(type);
}

void WriteFormatResolveHandler::PopNode() {
    if (nodeTypes_.empty())
        return;
    const int type = nodeTypes_.back();
    nodeTypes_.pop_back();
    switch (type) {
        case qro_text::NODE_TABLE:
            PopTable();
            break;
        case qro_text::NODE_ROW:
            tables_.back()->PopRow();
            break;
        case qro_text::NODE_CELL:
            tables_.back()->PopCell();
            break;
        case qro_text::NODE_PARAGRAPH:
            // A paragraph has put one group on each resolver, its conditional formats included.
            paragraphResolver_.PopGroup();
            runResolver_.PopGroup();
            break;
        default:
            if (IsRun(type))
                runResolver_.PopGroup();
            break;
    }
}

// Puts one group with the style chain and the whole-table region on each resolver. The chain
// points into styleChain_, so GetStyleChain mustn't be called again before its last use here.
void WriteFormatResolveHandler::ApplyTableNode(const qro_write::TableNode& table) {
    static const TableFormat NO_FORMAT;
    const TableFormat& format = table.GetFormatIndex() < 0
                                    ? NO_FORMAT
                                    : *formats_.GetTableFormats().Get(table.GetFormatIndex());
    const StyleChain chain = GetStyleChain(GetTableStyleIndex(format));
    auto context = std::make_unique<TableResolveContext>(document_, table, format, chain);
    // Rows and cells add no paragraph or run groups, so the top ones are those of the table
    // around. They are kept in the new context, which leaves the inner table free of the outer
    // one's formats.
    if (HasTable()) {
        context->hiddenParagraphFormats = TakeGroup(paragraphResolver_);
        context->hiddenRunFormats = TakeGroup(runResolver_);
    }

    const RegionFormats& wholeTable = context->GetRegionFormats(TableStyleOverride::WHOLE_TABLE);
    AppendParagraphFormats(chain, nullptr);
    paragraphResolver_.PushGroup({wholeTable.paragraph});
    AppendRunFormatsInStyle(chain);
    runResolver_.PushGroup({wholeTable.run});
    tables_.push_back(std::move(context));
}

void WriteFormatResolveHandler::PopTable() {
    // The context is held beyond its removal, since the hidden formats are read from it below.
    const std::unique_ptr<TableResolveContext> context = std::move(tables_.back());
    tables_.pop_back();
    paragraphResolver_.PopGroup();
    runResolver_.PopGroup();
    // With the inner table off the stack, this asks for the one around it. Its groups come back
    // only after those of the inner table are gone.
    if (HasTable()) {
        paragraphResolver_.PushGroup(context->hiddenParagraphFormats);
        runResolver_.PushGroup(context->hiddenRunFormats);
    }
}

void WriteFormatResolveHandler::ApplyParagraphNode(const qro_text::ParagraphNode& paragraph) {
    const int index = paragraph.GetFormatIndex();
    const ParagraphFormat* direct = index < 0 ? nullptr : formats_.GetParagraphFormats().Get(index);
    // The conditional formats go in before the paragraph's style, which therefore wins over them.
    // They end up in the same groups, so one pop on each resolver removes everything.
    if (HasTable())
        AppendConditionalFormats(direct);

    static const ParagraphFormat NO_FORMAT;
    // A paragraph without a format is treated like one that names no style and gets the default
    // paragraph style.
    const StyleChain chain = GetStyleChain(GetParagraphStyleIndex(direct ? *direct : NO_FORMAT));
    AppendParagraphFormats(chain, direct);
    paragraphResolver_.PushGroup();
    AppendRunFormatsInStyle(chain);
    runResolver_.PushGroup();
}

void WriteFormatResolveHandler::AppendConditionalFormats(const ParagraphFormat* direct) {
    const TableResolveContext& table = *tables_.back();
    const TableResolveContext::Regions regions = table.GetParagraphRegions(direct);
    if (!regions)
        return;
    // REGION_ORDER puts the stronger regions last, so a corner's formats lie over those of a row,
    // column or band.
    for (const TableResolveContext::Region region : TableResolveContext::REGION_ORDER) {
        if (!(regions >> region & 1))
            continue;
        const RegionFormats& formats = table.GetRegionFormats(region);
        if (formats.paragraph)
            paragraphResolver_.PushFormat(formats.paragraph);
        if (formats.run)
            runResolver_.PushFormat(formats.run);
    }
}

void WriteFormatResolveHandler::ApplyRunNode(const qro_text::Node& run) {
    // A run without a format still gets an empty group, because PopNode takes one off for it.
    if (run.GetFormatIndex() < 0)
        runResolver_.PushGroup();
    else
        ApplyRunFormat(*formats_.GetRunFormats().Get(run.GetFormatIndex()));
}

void WriteFormatResolveHandler::ApplyRunFormat(const RunFormat& format) {
    // The run's style lies under its direct format, and both are in one group that the caller has
    // to pop.
    AppendRunFormatsInStyle(GetStyleChain(GetRunStyleIndex(format)));
    runResolver_.PushGroup({&format});
}

int WriteFormatResolveHandler::GetParagraphStyleIndex(const ParagraphFormat& format) const {
    return format.HasStyleIndex()
               ? format.GetStyleIndex()
               : document_.GetStyleManager().GetDefaultStyleIndex(Style::PARAGRAPH);
}

int WriteFormatResolveHandler::GetRunStyleIndex(const RunFormat& format) const {
    // Inside a paragraph its style speaks for a run without a style.
    return format.HasStyleIndex() || runResolver_.GetGroupCount() > 0
               ? format.GetStyleIndex()
               : document_.GetStyleManager().GetDefaultStyleIndex(Style::CHARACTER);
}

int WriteFormatResolveHandler::GetTableStyleIndex(const TableFormat& format) const {
    // A table that names no style gets the default one, unless the document rules that out.
    return format.HasStyleIndex() || document_.GetNoDefaultTableStyle()
               ? format.GetStyleIndex()
               : document_.GetStyleManager().GetDefaultStyleIndex(Style::TABLE);
}

// The result is a view of a shared buffer and holds until the next call. A negative index gives an
// empty chain.
WriteFormatResolveHandler::StyleChain WriteFormatResolveHandler::GetStyleChain(int styleIndex) {
    styleChain_.clear();
    if (styleIndex < 0)
        return {};
    ForEachInStyleChain(document_.GetStyleManager(), styleIndex,
                        [this](const Style& style) { styleChain_.push_back(&style); });
    return styleChain_;
}

// Pushes the base style first and the nearest last, and leaves it to the caller to close the
// group.
void WriteFormatResolveHandler::AppendRunFormatsInStyle(StyleChain chain) {
    for (auto style = chain.rbegin(); style != chain.rend(); ++style) {
        if ((*style)->HasRunFormatIndex())
            runResolver_.PushFormat(formats_.GetRunFormats().Get((*style)->GetRunFormatIndex()));
    }
}

// Collects the formats with the strongest first, then pushes them backwards. Like the run variant
// it doesn't close the group.
void WriteFormatResolveHandler::AppendParagraphFormats(StyleChain chain,
                                                       const ParagraphFormat* direct) {
    std::vector<const ParagraphFormat*>& formats = paragraphFormats_;
    formats.clear();
    if (direct)
        formats.push_back(direct);
    for (const Style* style : chain) {
        if (style->HasParagraphFormatIndex())
            formats.push_back(formats_.GetParagraphFormats().Get(style->GetParagraphFormatIndex()));
    }

    // The strongest format with a numbering reference decides where the list level goes. If there
    // is none, the search gets an empty range and finds no level.
    const auto numbered = std::ranges::find_if(formats, &ParagraphFormat::HasNumberingRefIndex);
    const ParagraphFormat* level = FindLevelFormat({numbered, formats.end()});
    for (auto format = formats.end(); format != formats.begin();) {
        --format;
        // The level's format goes right under the format that names the numbering. If a style has
        // the numbering, the order is base style, level, style, direct format: the style's own
        // indents beat those of the level, and the base's don't.
        if (format == numbered && level)
            paragraphResolver_.PushFormat(level);
        paragraphResolver_.PushFormat(*format);
    }
}

// Looks for the list from the strongest format down and gives the paragraph format of its level,
// or null if there is none.
const ParagraphFormat* WriteFormatResolveHandler::FindLevelFormat(
    std::span<const ParagraphFormat* const> formats) const {
    const qro_write::NumberingManager& numbering = document_.GetNumberingManager();
    int level = -1;
    for (const ParagraphFormat* format : formats) {
        if (!format->HasNumberingRefIndex())
            continue;
        int referenceIndex = format->GetNumberingRefIndex();
        const NumberingRef& reference = *numbering.GetNumberingRefs().Get(referenceIndex);
        // A removed numbering ends the search, so a list in a style below doesn't come through.
        if (reference.GetRemoved())
            return nullptr;
        // The first level found holds, even if the list itself comes from a weaker format.
        if (level < 0)
            level = reference.GetLevel();
        // A format may give the level alone; the list is then that of a style below.
        if (reference.GetInstanceIndex() < 0)
            continue;
        // A direct format with level 2 and no list over a style with list 5 at level 0 needs the
        // pair of list 5 and level 2. Registering it may add to the document's references,
        // although this method is const.
        if (level != reference.GetLevel())
            referenceIndex =
                numbering.GetNumberingRefs().Register({reference.GetInstanceIndex(), level});

        const int levelIndex = GetNumberingLevelIndex(referenceIndex, document_);
        if (levelIndex < 0)
            return nullptr;
        const int formatIndex =
            numbering.GetNumberingFormats().Get(levelIndex)->GetParagraphFormatIndex();
        // A level may come without a paragraph format; then it adds nothing.
        return formatIndex < 0 ? nullptr : formats_.GetParagraphFormats().Get(formatIndex);
    }
    return nullptr;
}

}  // namespace qro_write_filter
