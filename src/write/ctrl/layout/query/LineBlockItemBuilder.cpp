#include "write/ctrl/layout/query/LineBlockItemBuilder.h"

#include <algorithm>
#include <span>

#include "base/characters/CharacterType.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "text/nodes/NodeUtils.h"
#include "text/measure/RunFontsMetrics.h"
#include "write/ctrl/WriteDocumentSession.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/annotations/Note.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_common::JCValue;
using qro_text_ctrl::CharInfo;
using qro_write::SectionProperties;

namespace {

constexpr char16_t PARAGRAPH_MARK = u'¶';
constexpr char16_t LINE_BREAK_MARK = u'↓';
constexpr char16_t BREAK_MARK = u'§';

// The alignment of the paragraph that the reader stands in.
JCValue::TYPE getAlignment(const LayoutParamContext& context) {
    return context.GetFormatResolver().GetParagraphResolver().GetAlign(
        context.paragraphRightToLeft);
}

const qro_renderer::FontMetricsInt& getMetrics(const RunMeasure& run, int charType) {
    switch (charType) {
        case CharacterType::TYPE_LATIN:
            return run.metrics->hAnsi;
        case CharacterType::TYPE_EAST_ASIAN:
            return run.metrics->eastAsia;
        case CharacterType::TYPE_COMPLEX:
            return run.metrics->cs;
        default:
            return run.metrics->ascii;
    }
}

}  // namespace

LineBlockItemBuilder::LineBlockItemBuilder(LayoutParamContext& context,
                                           std::vector<LineBlockItem>& items)
    : context_(context),
      items_(items),
      reader_(context.GetReader()),
      text_(static_cast<const WriteTextLayout&>(*context.hitChain.back())),
      block_(context.GetLineBlock()),
      direction_(context.GetTextFlow()),
      alignment_(getAlignment(context)),
      gap_(CalcGap()),
      gapsLeft_(gap_ != 0 ? text_.GetAlignCount() : 0),
      tab_{.origin = context.itemX, .rightLimit = context.paragraphAvailableLength},
      pen_(MakePenSettings(), tab_) {}

TextPen::Settings LineBlockItemBuilder::MakePenSettings() const {
    const qro_write::DocProperties& properties = context_.GetDocument().GetDocProperties();
    const qro_write::CompatibilityProperties* settings = properties.GetCompatibilityProperties();
    const bool snaps = context_.gridType == SectionProperties::GRID_SNAP_TO_CHARACTERS;
    const bool hasGrid = snaps || context_.gridType == SectionProperties::GRID_LINES_AND_CHARACTERS;
    return {.measurer = context_.GetRunMeasurer(),
            .balance = context_.GetCompatSpaceWidth(),
            .gridPitch = hasGrid ? std::max(context_.gridCharPitch, 0.0f) : 0,
            .fillsGrid = snaps,
            .tabs = FindTabs(),
            .defaultTabStop = static_cast<float>(properties.GetDefaultTabStop()),
            .ignoresIndentStop = settings && settings->GetDoNotUseIndentAsNumberingTabStop(),
            .numberLabel = text_.IsNodeOwner()};
}

const qro_write_filter::TabsInfo* LineBlockItemBuilder::FindTabs() const {
    const ParagraphTabsCacheManager& tabs =
        context_.GetSession().GetDocumentView()->GetTabsCacheManager();
    const qro_text::Node& paragraph = *block_.GetNode();
    const auto* table = static_cast<const qro_write::TableNode*>(
        qro_text::NodeUtils::GetParentMatchedType(qro_text::NODE_TABLE, &paragraph));
    return table ? tabs.GetTableTabsInfo(*table, paragraph.GetFormatIndex())
                 : tabs.GetDocumentTabsInfo(paragraph.GetFormatIndex());
}

float LineBlockItemBuilder::CalcGap() const {
    const bool isJustified = alignment_ == JCValue::BOTH || alignment_ == JCValue::DISTRIBUTE;
    if (!isJustified || block_.GetAlignCount() == 0 ||
        context_.gridType == SectionProperties::GRID_SNAP_TO_CHARACTERS)
        return 0;
    return (FlowAxis(direction_).GetLength(block_) - block_.GetUsedExtent()) /
           static_cast<float>(block_.GetAlignCount());
}

void LineBlockItemBuilder::Build() {
    items_.reserve(static_cast<size_t>(text_.GetVisibleSize()) + 1);
    // The text of a list number isn't part of the story.
    qro_text::CompositeNode* const root = reader_.GetRoot();
    qro_text::CompositeNode* const top = reader_.GetTop();
    const bool isLabel = text_.IsNodeOwner();
    reader_.numberLabel = isLabel;
    reader_.rtlParagraph = context_.paragraphRightToLeft;
    if (isLabel) {
        auto& label = static_cast<qro_text::CompositeNode&>(
            *qro_text::NodeUtils::GetRootNode(text_.GetParagraphNode()));
        reader_.Init(label, label);
    }

    if (reader_.Init(text_.GetPos(), text_.GetVisibleSize())) {
        int count = 0;
        int moreGlyphs = 0;  // of the last character
        while ((count < text_.GetVisibleSize() || moreGlyphs > 0) &&
               TextMeasure::ReadCodePoint(reader_, c_, nodeType_, formatChanged_)) {
            moreGlyphs = c_.isCharacter ? c_.GetExtraGlyphCount() : moreGlyphs - 1;
            count += c_.isCharacter;
            AddCharacter();
            previousType_ = nodeType_;
        }
        UpdateItemsForTextSnaps();
        AdjustTabContentPosition();
        if (text_.IsCS() || text_.IsReverse())
            ShareClusters();
    }
    if (isLabel) {
        reader_.numberLabel = false;
        reader_.Clear();
        reader_.Init(*root, *top);
    }
}

void LineBlockItemBuilder::AddCharacter() {
    if (formatChanged_ || nodeType_ == qro_text::NODE_SYMBOL ||
        previousType_ == qro_text::NODE_SYMBOL || !pen_.GetRun()) {
        pen_.BeginRun(context_.GetRunMeasurer().Measure(
            context_.GetFormatResolver().GetRunResolver(), reader_, nodeType_, 1, c_));
    }
    switch (nodeType_) {
        case qro_text::NODE_TAB:
            return AddTab();
        case qro_text::NODE_SHAPE:
            return AddShape();
        case qro_text::NODE_LINE_BREAK:
            return AddBreak(LINE_BREAK_MARK);
        case qro_text::NODE_PARAGRAPH_BREAK:
            return AddBreak(PARAGRAPH_MARK);
        case qro_text::NODE_COLUMN_BREAK:
        case qro_text::NODE_SECTION_BREAK:
        case qro_text::NODE_PAGE_BREAK:
            if (IsInMainFlow())
                AddBreak(BREAK_MARK);
            return;
        case qro_text::NODE_COMMENT_REF:
            AddItem(LineBlockItem::COMMENT, pen_.x, 0);
            return;
        case qro_text::NODE_BOOKMARK:
        case qro_text::NODE_BINDATA:
            return;
        case qro_text::NODE_FOOTNOTE_REF:
        case qro_text::NODE_ENDNOTE_REF:
            return AddNoteNumber();
        case qro_text::NODE_BEGIN_FIELD:
        case qro_text::NODE_SEPARATE_FIELD:
        case qro_text::NODE_END_FIELD:
            c_.code = nodeType_ == qro_text::NODE_BEGIN_FIELD ? u'{' : u'}';
            c_.charType = CharacterType::TYPE_BASIC;
            return AddText(LineBlockItem::CHARACTER);
        case qro_text::NODE_SOFT_HYPHEN: {
            const FormattingMarks& marks = context_.GetSession().GetFormattingMarks();
            if (marks.showSoftHyphenMarks || marks.showAllMarks)
                AddText(LineBlockItem::SOFT_HYPHEN);
            return;
        }
        default:
            if (!TextMeasure::IsMathStructure(nodeType_))
                AddText(LineBlockItem::CHARACTER);
    }
}

LayoutParamContext::LineBlockItem& LineBlockItemBuilder::AddItem(int kind, float x, float width) {
    const RunMeasure& run = *pen_.GetRun();
    const qro_renderer::FontMetricsInt& metrics = getMetrics(run, c_.charType);
    const float scale = run.verticalAlignment == 0 ? 1 : RunMeasure::SCRIPT_SCALE;
    LineBlockItem& item = items_.emplace_back();
    item.kind = kind;
    item.x = x + widened_;
    item.width = width;
    item.character = c_.code;
    item.charType = c_.charType;
    item.pos = c_.pos;
    item.rightToLeft = c_.HasFlag(CharInfo::MIRRORED);
    item.ascent = metrics.ascent * scale;
    item.descent = metrics.descent * scale;
    item.leading = metrics.leading * scale;
    item.verticalPosition = static_cast<float>(run.verticalPosition);
    item.verticalAlignment = run.verticalAlignment;
    return item;
}

void LineBlockItemBuilder::AddText(int kind) {
    const bool isFullWidth = c_.charType == CharacterType::TYPE_EAST_ASIAN;
    if (c_.HasFlag(CharInfo::WITHOUT_GLYPH)) {
        AddItem(kind, pen_.x, 0).clusterStart = c_.HasFlag(CharInfo::CLUSTER_START);
        return;
    }
    if (isFullWidth)
        UpdateItemsForTextSnaps();
    const TextPen::Glyph glyph = pen_.AddText(c_);
    if (!items_.empty())
        items_.back().width += glyph.adjustment;

    LineBlockItem& item = AddItem(kind, glyph.x, glyph.advance);
    if (isFullWidth && pen_.FillsCells()) {
        // It stands in the middle of its cells.
        const float indent = (glyph.advance - glyph.width * pen_.GetRun()->scale) / 2;
        item.x += indent;
        item.width -= indent;
    }
    if (isFullWidth)
        cellStart_ = items_.size();
    if (c_.HasFlag(CharInfo::SHAPED)) {
        item.kind = c_.isCharacter ? kind : LineBlockItem::CONTINUED_GLYPH;
        item.glyphMetrics = c_.glyphMetrics;
        item.isCharacter = c_.isCharacter;
        item.clusterStart = c_.HasFlag(CharInfo::CLUSTER_START);
        item.withoutAdvance = glyph.advance == 0;
        item.glyphIndex = c_.GetGlyphNumber();
        item.furtherGlyphCount = c_.GetExtraGlyphCount();
        item.coveredCharacterCount = c_.GetExtraCharacterCount();
    }
    Justify(item);
}

void LineBlockItemBuilder::AddTab() {
    UpdateItemsForTextSnaps();
    AdjustTabContentPosition();
    const float before = pen_.x;
    const TextPen::TabStep step = pen_.MeasureTab(reader_.GetRunNode());
    if (!items_.empty())
        items_.back().width += pen_.x - before;
    AddItem(LineBlockItem::TAB, pen_.x, step.width);
    if (step.isAligned)
        pendingTab_ = static_cast<int>(items_.size()) - 1;
    pen_.AddTab(step);
    cellStart_ = items_.size();
}

void LineBlockItemBuilder::AddBreak(char16_t mark) {
    UpdateItemsForTextSnaps();
    AdjustTabContentPosition();
    const float x = pen_.x;
    const float width = pen_.AddMark(c_, mark);
    AddItem(LineBlockItem::CHARACTER, x, width).markWidth = width;
    cellStart_ = items_.size();
}

void LineBlockItemBuilder::AddNoteNumber() {
    UpdateItemsForTextSnaps();
    const auto& node = static_cast<const qro_write::NoteRefNode&>(*reader_.GetRunNode());
    const float x = pen_.x;
    // A mark of the user's own follows as text.
    if (!node.GetCustomMark())
        pen_.AddNoteNumber(node.GetNote()->GetNumberText());
    LineBlockItem& item = AddItem(LineBlockItem::CHARACTER, x, pen_.x - x);
    if (alignment_ == JCValue::DISTRIBUTE)
        Justify(item);
}

void LineBlockItemBuilder::AddShape() {
    qro_drawing_ctrl::ShapeLayout* layout = FindInlineShape();
    if (!layout) {
        AddItem(LineBlockItem::SHAPE, pen_.x, 0);
        return;
    }
    UpdateItemsForTextSnaps();
    const qro_graphics::Insets& extent = layout->GetLayoutExtent();
    const float x = pen_.x;
    pen_.AddObject(qro_text::TextDirectionValue::IsVertical(direction_)
                       ? extent.top + layout->GetHeight() + extent.bottom
                       : extent.left + layout->GetWidth() + extent.right);
    LineBlockItem& item = AddItem(LineBlockItem::SHAPE, x, pen_.x - x);
    item.layout = layout;
    item.objectId = static_cast<const qro_write::ShapeNode&>(*reader_.GetRunNode())
                        .GetShapePosition()
                        .GetZOrder();
    cellStart_ = items_.size();
    Justify(item);
}

qro_drawing_ctrl::ShapeLayout* LineBlockItemBuilder::FindInlineShape() const {
    const auto& node = static_cast<const qro_write::ShapeNode&>(*reader_.GetRunNode());
    const qro_write::ShapePosition& position = node.GetShapePosition();
    const bool mayFloat =
        IsInMainFlow() || reader_.GetTop()->GetNodeType() == qro_text::NODE_CELL;
    if (position.GetHidden() ||
        (mayFloat && position.GetWrapType() != qro_write::ShapePositionValue::INLINE))
        return nullptr;
    const qro_drawing::Shape* shape =
        context_.GetDocument().GetDrawingGroupContainer().FindShape(node.GetShapeId());
    return shape ? static_cast<qro_drawing_ctrl::ShapeLayout*>(
                       context_.GetSession().GetDocumentView()->GetShapeLayouts().Find(shape))
                 : nullptr;
}

bool LineBlockItemBuilder::IsInMainFlow() const {
    const qro_text::CompositeNode* root = reader_.GetRoot();
    if (!root || reader_.GetTop() != root)
        return false;
    const int type = root->GetNodeType();
    return type == qro_text::NODE_BODY || type == qro_text::NODE_HEADER ||
           type == qro_text::NODE_FOOTER;
}

void LineBlockItemBuilder::Justify(LineBlockItem& item) {
    if (gapsLeft_ == 0 || item.pos <= block_.GetAlignStart())
        return;
    const bool isGap =
        alignment_ == JCValue::DISTRIBUTE || TextMeasure::IsSpace(item.character) ||
        TextMeasure::IsIdeographic(item.character);
    if (!isGap)
        return;
    --gapsLeft_;
    item.width += gap_;
    widened_ += gap_;
}

// The text behind a centred, right-aligned or decimal tab is complete: moves it to its stop.
void LineBlockItemBuilder::AdjustTabContentPosition() {
    const float before = pen_.x;
    pen_.SettleTab();
    if (pendingTab_ < 0)
        return;
    const float shift = pen_.x - before;
    items_[pendingTab_].width = shift;
    for (LineBlockItem& item : std::span(items_).subspan(pendingTab_ + 1))
        item.x += shift;
    pendingTab_ = -1;
}

// Where full-width characters fill the cells of a grid, the text between them stands in the middle
// of as many cells as it needs.
void LineBlockItemBuilder::UpdateItemsForTextSnaps() {
    const float before = pen_.x;
    pen_.AlignToGrid();
    for (LineBlockItem& item : std::span(items_).subspan(cellStart_))
        item.x += (pen_.x - before) / 2;
    cellStart_ = items_.size();
}

// Turns text that runs from right to left, and shares the width of a shaped cluster out to the
// characters that the caret can stand before.
void LineBlockItemBuilder::ShareClusters() {
    const bool reversed = text_.IsReverse();
    const float length = FlowAxis(direction_).GetLength(text_);
    for (size_t first = 0; first < items_.size();) {
        const LineBlockItem& start = items_[first];
        const int count = 1 + start.furtherGlyphCount + start.coveredCharacterCount;
        const std::span cluster =
            std::span(items_).subspan(first, std::min<size_t>(count, items_.size() - first));
        first += cluster.size();

        float width = 0;
        int stops = 0;
        for (const LineBlockItem& item : cluster) {
            width += item.width;
            stops += item.clusterStart;
        }
        const float share = (reversed ? -width : width) / static_cast<float>(std::max(stops, 1));
        float x = reversed ? length - cluster.front().x : cluster.front().x;
        for (LineBlockItem& item : cluster) {
            item.x = x;
            item.width = item.clusterStart ? share : 0;
            x += item.width;
        }
    }
}

}  // namespace qro_write_ctrl
