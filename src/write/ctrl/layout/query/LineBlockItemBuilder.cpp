/*
 * Lists the characters and objects of one text of a line with their places, so that a position can
 * be matched to a point and back. The constructor works out tabs, grid and justification from the
 * line block; Build then points the reader at the text and walks it, and items are appended at the
 * pen's position. Some steps go back to widen, move or centre items that are already there. For
 * complex or reversed text a last pass rewrites places and widths. The hit chain must end in the
 * line block and its text throughout.
 */
#include "write/ctrl/layout/query/LineBlockItemBuilder.h"

#include <algorithm>
#include <span>

#include "base/characters/CharacterType.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "text/measure/RunFontsMetrics.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/ctrl/layout/lines/UsedFonts.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_common::JCValue;
using qro_text_ctrl::CharInfo;
using qro_write::SectionProperties;

namespace {

// The alignment of the paragraph that the reader stands in.
JCValue::TYPE getAlignment(const LayoutParamContext& context) {
    return context.GetFormatResolver().GetParagraphResolver().GetAlign(
        context.paragraphRightToLeft);
}

const WriteTextLayout& getText(const LayoutParamContext& context) {
    return static_cast<const WriteTextLayout&>(*context.hitChain.back());
}

// Tab stops are looked up by the paragraph's format index, among those of the table around it if
// there is one, otherwise among those of the document.
const qro_write_filter::TabsInfo* findTabs(const LayoutParamContext& context) {
    const ParagraphTabsCacheManager& tabs =
        context.GetSession().GetDocumentView()->GetTabsCacheManager();
    const qro_text::Node& paragraph = *context.GetLineBlock().GetNode();
    const auto* table = static_cast<const qro_write::TableNode*>(
        qro_text::NodeUtils::GetParentMatchedType(qro_text::NODE_TABLE, &paragraph));
    return table ? tabs.GetTableTabsInfo(*table, paragraph.GetFormatIndex())
                 : tabs.GetDocumentTabsInfo(paragraph.GetFormatIndex());
}

TextPen::Settings makePenSettings(LayoutParamContext& context) {
    const bool snaps = context.gridType == SectionProperties::GRID_SNAP_TO_CHARACTERS;
    const bool hasGrid = snaps || context.gridType == SectionProperties::GRID_LINES_AND_CHARACTERS;
    TextPen::Settings settings(context.GetRunMeasurer(), context.GetDocument().GetDocProperties());
    settings.balance = context.GetCompatSpaceWidth();
    // Both character grids give the pen a pitch, but only the snapping one makes it fill cells. A
    // negative pitch counts as 0, the value for no grid.
    settings.gridPitch = hasGrid ? std::max(context.gridCharPitch, 0.0f) : 0;
    settings.fillsGrid = snaps;
    settings.tabs = findTabs(context);
    // Build tells a list label by the same test, so pen and reader agree on it.
    settings.numberLabel = getText(context).IsNodeOwner();
    return settings;
}

// What justification adds to each of the places that it may widen.
float calcGap(const LayoutParamContext& context, JCValue::TYPE alignment) {
    const WriteLineBlockLayout& block = context.GetLineBlock();
    const bool isJustified = alignment == JCValue::BOTH || alignment == JCValue::DISTRIBUTE;
    // The count is checked here because it is the divisor below. On a snapping grid the cells fix
    // the places, so nothing is added.
    if (!isJustified || block.GetAlignCount() == 0 ||
        context.gridType == SectionProperties::GRID_SNAP_TO_CHARACTERS)
        return 0;
    return (FlowAxis(context.GetTextFlow()).GetLength(block) - block.GetUsedExtent()) /
           static_cast<float>(block.GetAlignCount());
}

}  // namespace

// The base is built before the members, so its arguments call getText instead of using text_. The
// alignment is read here, before Build may point the reader at a list label. The last logical
// layout gets no length limit.
LineBlockItemBuilder::LineBlockItemBuilder(LayoutParamContext& context,
                                           std::vector<LineBlockItem>& items)
    : TextWalker(
          context.GetReader(), makePenSettings(context),
          {.origin = context.GetLineBlock().GetTabOrigin(getText(context), context.GetTextFlow()),
           .rightLimit = context.GetLineBlock().GetTabLimit(),
           .itemLength = getText(context).IsLastLogicalLayout()
                             ? UNBOUNDED
                             : FlowAxis(context.GetTextFlow()).GetLength(getText(context))},
          {.alignment = getAlignment(context),
           .count = getText(context).GetAlignCount(),
           .width = calcGap(context, getAlignment(context)),
           .start = context.GetLineBlock().GetAlignStart()}),
      context_(context),
      items_(items),
      text_(getText(context)),
      direction_(context.GetTextFlow()) {}

// Fills the items from the context's own reader. For a list label the reader is moved to the
// label's nodes and afterwards put back.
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

    // If the reader can't be set to the text, the list stays empty.
    if (reader_.Init(text_.GetPos(), text_.GetVisibleSize())) {
        Walk(text_);
        if (text_.IsCS() || text_.IsReverse())
            ShareClusters();
    }
    // This stands outside the branch above so that the reader returns to its story even when the
    // label had no text to walk. Others share it through the context.
    if (isLabel) {
        reader_.numberLabel = false;
        reader_.Clear();
        reader_.Init(*root, *top);
    }
}

// Measures only where a run begins. AddItem reads the pen's run without a check, so this must have
// happened before the first item.
void LineBlockItemBuilder::BeginCharacter() {
    if (BeginsRun()) {
        pen_.BeginRun(context_.GetRunMeasurer().Measure(
            context_.GetFormatResolver().GetRunResolver(), reader_, nodeType_, 1, c_));
    }
}

bool LineBlockItemBuilder::ShowsSoftHyphens() const {
    const FormattingMarks& marks = context_.GetSession().GetFormattingMarks();
    return marks.showSoftHyphenMarks || marks.showAllMarks;
}

// Takes font metrics from the current run and character, scaled down for superscript and
// subscript. Callers pass the pen's own x, as widened_ is added here. The reference holds only
// until the next item is added, which may move the vector's storage.
LayoutParamContext::LineBlockItem& LineBlockItemBuilder::AddItem(int kind, float x, float width) {
    const RunMeasure& run = *pen_.GetRun();
    const qro_renderer::FontMetricsInt& metrics = UsedFonts::GetMetrics(*run.metrics, c_.charType);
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

// The item has no width but keeps its story position, so the position can still be found in the
// line.
void LineBlockItemBuilder::AddInvisibleText() {
    AddItem(LineBlockItem::CHARACTER, pen_.x, 0).clusterStart = c_.HasFlag(CharInfo::CLUSTER_START);
}

void LineBlockItemBuilder::AddComment() {
    AddItem(LineBlockItem::COMMENT, pen_.x, 0);
}

// Without items there is nothing to widen, and the amount is dropped.
void LineBlockItemBuilder::WidenLastItem(float amount) {
    if (!items_.empty())
        items_.back().width += amount;
}

void LineBlockItemBuilder::AddText(const TextPen::Glyph& glyph) {
    const int kind = nodeType_ == qro_text::NODE_SOFT_HYPHEN ? LineBlockItem::SOFT_HYPHEN
                                                             : LineBlockItem::CHARACTER;
    LineBlockItem& item = AddItem(kind, glyph.x, glyph.advance);
    if (c_.charType == CharacterType::TYPE_EAST_ASIAN && pen_.FillsCells()) {
        // It stands in the middle of its cells.
        const float indent = (glyph.advance - glyph.width * pen_.GetRun()->scale) / 2;
        item.x += indent;
        item.width -= indent;
    }
    // Unshaped text keeps the defaults, one glyph that starts its own cluster, which ShareClusters
    // then treats as a cluster of one.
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
    // The gap is added last, so that it doesn't enter into the indent above.
    Justify(item);
}

void LineBlockItemBuilder::AddTab(const TextPen::TabStep& step) {
    AddItem(LineBlockItem::TAB, pen_.x, step.width);
}

void LineBlockItemBuilder::AddBreak(char16_t, float x, float width) {
    AddItem(LineBlockItem::CHARACTER, x, width).markWidth = width;
}

// The width is what the pen moved: from 1200 to 1290 gives 90. With a custom mark the pen stays
// and the item is 0 wide. The number is widened only in distributed paragraphs.
void LineBlockItemBuilder::AddNoteNumber() {
    const auto& node = static_cast<const qro_write::NoteRefNode&>(*reader_.GetRunNode());
    const float x = pen_.x;
    // A mark of the user's own follows as text.
    if (!node.GetCustomMark())
        pen_.AddNoteNumber(node.GetNote()->GetNumberText());
    LineBlockItem& item = AddItem(LineBlockItem::CHARACTER, x, pen_.x - x);
    if (getAlignment(context_) == JCValue::DISTRIBUTE)
        Justify(item);
}

void LineBlockItemBuilder::AddShape() {
    qro_drawing_ctrl::ShapeLayout* layout = FindInlineShape();
    // A shape without an inline layout leaves an item of no width, which marks its anchor and
    // doesn't move the pen.
    if (!layout) {
        AddItem(LineBlockItem::SHAPE, pen_.x, 0);
        return;
    }
    // The pen is aligned before x is read, so the item begins where the object does.
    AlignToGrid();
    const float x = pen_.x;
    pen_.AddObject(GetShapeLength(*layout, direction_));
    LineBlockItem& item = AddItem(LineBlockItem::SHAPE, x, pen_.x - x);
    item.layout = layout;
    item.objectId = static_cast<const qro_write::ShapeNode&>(*reader_.GetRunNode())
                        .GetShapePosition()
                        .GetZOrder();
    LeaveCells();
    Justify(item);
}

// Null means that the shape takes no room in the line: it is hidden, it floats, or the document
// doesn't have it. The wrap type counts only in the main flow and in cells; elsewhere a shape is
// treated as inline whatever its wrap type says.
qro_drawing_ctrl::ShapeLayout* LineBlockItemBuilder::FindInlineShape() const {
    const auto& node = static_cast<const qro_write::ShapeNode&>(*reader_.GetRunNode());
    const qro_write::ShapePosition& position = node.GetShapePosition();
    const bool mayFloat = IsInMainFlow() || reader_.GetTop()->GetNodeType() == qro_text::NODE_CELL;
    if (position.GetHidden() ||
        (mayFloat && position.GetWrapType() != qro_write::ShapePositionValue::INLINE))
        return nullptr;
    const qro_drawing::Shape* shape =
        context_.GetDocument().GetDrawingGroupContainer().FindShape(node.GetShapeId());
    return shape ? static_cast<qro_drawing_ctrl::ShapeLayout*>(
                       context_.GetSession().GetDocumentView()->GetShapeLayouts().Find(shape))
                 : nullptr;
}

// The reader's top must be the root itself, so text in a nested node such as a cell fails here and
// is tested for separately by the caller.
bool LineBlockItemBuilder::IsInMainFlow() const {
    const qro_text::CompositeNode* root = reader_.GetRoot();
    if (!root || reader_.GetTop() != root)
        return false;
    const int type = root->GetNodeType();
    return type == qro_text::NODE_BODY || type == qro_text::NODE_HEADER ||
           type == qro_text::NODE_FOOTER;
}

// The gap goes into the width and leaves x alone, so the item starts where it did and only its end
// moves.
void LineBlockItemBuilder::Justify(LineBlockItem& item) {
    item.width += TakeGap();
}

// Later items move by the whole amount, not by the change in width, which fits a tab that had no
// width until then. With an amount of 300, an item at 1000 behind the tab goes to 1300.
void LineBlockItemBuilder::MoveTabContent(int tab, float amount) {
    items_[tab].width = amount;
    for (LineBlockItem& item : std::span(items_).subspan(tab + 1))
        item.x += amount;
}

// Moves the items from first to the end of the list. When first equals the size, the span is empty
// and nothing moves.
void LineBlockItemBuilder::CenterItems(size_t first, float amount) {
    for (LineBlockItem& item : std::span(items_).subspan(first))
        item.x += amount;
}

// Turns text that runs from right to left, and shares the width of a shaped cluster out to the
// characters that the caret can stand before.
void LineBlockItemBuilder::ShareClusters() {
    const bool reversed = text_.IsReverse();
    const float length = FlowAxis(direction_).GetLength(text_);
    for (size_t first = 0; first < items_.size();) {
        const LineBlockItem& start = items_[first];
        // The first item tells how many belong to its cluster: 1 further glyph and 1 covered
        // character make 3 items. The minimum below stops a cluster at the end of the list.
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
        // Two stops in a cluster 300 wide get 150 each, and items that aren't stops get 0. The
        // divisor is at least 1 for a cluster without stops. Reversed text has negative widths, as
        // its items run leftwards from x.
        const float share = (reversed ? -width : width) / static_cast<float>(std::max(stops, 1));
        // In a reversed text 3000 long, a cluster at 500 that is 200 wide starts at 2500 and runs
        // to 2300.
        float x = reversed ? length - cluster.front().x : cluster.front().x;
        for (LineBlockItem& item : cluster) {
            item.x = x;
            item.width = item.clusterStart ? share : 0;
            x += item.width;
        }
    }
}

}  // namespace qro_write_ctrl
