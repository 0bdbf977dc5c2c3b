/*
 * Paints a paragraph from its format down to its glyphs. DrawParagraph reads the format into a
 * ParagraphRenderingInfo, which goes through DrawLine, DrawLineBlock and DrawItems to DrawText or,
 * for equations, to WriteMathRenderer; on the way parts out of view are dropped. All of them share
 * one paragraph reader: DrawParagraph sets it on the paragraph, DrawText moves it to each text,
 * and after a list number it has to be put back on the story. Selected places are gathered while
 * items are drawn and painted once per line block.
 */
#include "write/ctrl/render/WriteBaseRenderer.h"

#include <algorithm>

#include "common/renderer/Attribute.h"
#include "common/renderer/CanvasClipGuard.h"
#include "common/renderer/CanvasStateGuard.h"
#include "ctrl/layout/TextLayout.h"
#include "text/nodes/AnnotationRangeReader.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/lines/WriteMathLayout.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/render/ItemBuilder.h"
#include "write/ctrl/render/WriteMathRenderer.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Shade.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_common::JCValue;
using qro_ctrl::LayoutType;
using qro_graphics::Rect;
using qro_renderer::Attribute;
using qro_text::TextDirectionValue;
using qro_text_ctrl::TextLayout;

namespace {

// What the first and the last line of a paragraph may fill besides their own room: the space before
// and after it.
Rect GetExtent(const Rect& line, const Rect& paragraph, bool first, bool last,
               TextDirectionValue::DIRECTION direction) {
    // Works with edges rather than sizes, since either side may move. A line at 110 with a height
    // of 20, alone in a paragraph from 100 to 140, gets 100 to 140.
    float left = line.x;
    float top = line.y;
    float right = line.x + line.width;
    float bottom = line.y + line.height;
    const float paragraphRight = paragraph.x + paragraph.width;
    if (!TextDirectionValue::IsVertical(direction)) {
        top = first ? paragraph.y : top;
        bottom = last ? paragraph.y + paragraph.height : bottom;
    } else if (direction == TextDirectionValue::BT_LR) {
        // In BT_LR the lines advance to the right, so the space before the paragraph is at its
        // left edge.
        left = first ? paragraph.x : left;
        right = last ? paragraphRight : right;
    } else {
        // In the other vertical directions the lines advance to the left, so the first one takes
        // the right edge.
        right = first ? paragraphRight : right;
        left = last ? paragraph.x : left;
    }
    return {left, top, right - left, bottom - top};
}

// Whether no text of the same direction follows on the line. The paragraph's mark is none.
bool TurnsAfter(const WriteLineBlockLayout& block, int index) {
    const int count = block.GetChildCount();
    // A last item of size 1 is taken for the mark, so the item before it counts as the end of the
    // line. Returning here also makes sure that the next child exists for the comparison below.
    if (index + 1 == count || (index + 2 == count && block.GetChild(index + 1)->GetSize() == 1))
        return true;
    return block.GetChild(index + 1)->IsReverse() != block.GetChild(index)->IsReverse();
}

// One such text is enough to give the clip of the whole block more room in GetClip.
bool HasShapedText(const WriteLineBlockLayout& block) {
    for (int index = 0; index < block.GetChildCount(); ++index) {
        const qro_text_ctrl::LineBlockItemLayout& item = *block.GetChild(index);
        if (item.GetType() == LayoutType::TEXT && static_cast<const TextLayout&>(item).IsCS())
            return true;
    }
    return false;
}

// A line block with room for what glyphs and comment brackets put beside it. Clips end between
// pixels, glyphs don't: one more pixel keeps the lower ends of letters. Vowel signs reach further.
Rect GetClip(const Rect& block, const Rect& extent, float margin,
             TextDirectionValue::DIRECTION direction, bool hasShapedText) {
    constexpr float VOWEL_SIGNS = 0.25f;  // of the line
    if (!TextDirectionValue::IsVertical(direction)) {
        // For a block 40 high this is 1, or 11 with shaped text.
        const float reach = hasShapedText ? 1 + block.height * VOWEL_SIGNS : 1;
        // Across the line the clip follows the extent, with the space before and after the
        // paragraph; along it, the block. Half the height is added at the right end only, for
        // glyphs that lean over.
        return {block.x - margin, extent.y - reach, block.width + block.height / 2 + 2 * margin,
                extent.height + 2 * reach};
    }
    const float reach = hasShapedText ? 1 + block.width * VOWEL_SIGNS : 1;
    const float overhang = block.width / 2;
    // Text in BT_LR runs upwards, so its overhang belongs at the top. Moving the start up by it,
    // with the height unchanged, puts the room there instead of at the bottom.
    const float above = direction == TextDirectionValue::BT_LR ? overhang : 0;
    return {extent.x - reach, block.y - above - margin, extent.width + 2 * reach,
            block.height + overhang + 2 * margin};
}

// A line of exact height has no room for higher shapes: they would cover the lines before it.
Rect GetShapeClip(const Rect& extent, const Rect& region, TextDirectionValue::DIRECTION direction) {
    // Only the direction across the line is limited. Along it a shape may go as far as the paint
    // region.
    if (TextDirectionValue::IsVertical(direction))
        return {extent.x, region.y, extent.width, region.height};
    return {region.x, extent.y, region.width, extent.height};
}

// How far it is from the start of a text to the end of its line, in pixels.
float GetRoom(const Rect& text, const Rect& line, TextDirectionValue::DIRECTION direction,
              bool reversed) {
    const bool upright = TextDirectionValue::IsVertical(direction);
    // True when the text runs towards smaller coordinates: reversed text, or BT_LR that isn't
    // reversed. For text from 30 to 50 on a line from 0 to 100 the room is 50 when it is reversed
    // and 70 when it isn't.
    if (reversed != (direction == TextDirectionValue::BT_LR))
        return upright ? text.y + text.height - line.y : text.x + text.width - line.x;
    return upright ? line.y + line.height - text.y : line.x + line.width - text.x;
}

// What justification adds to each of the places that it may widen.
float GetGap(const WriteLineBlockLayout& block, const ParagraphRenderingInfo& info) {
    const bool isJustified =
        info.alignment == JCValue::BOTH || info.alignment == JCValue::DISTRIBUTE;
    // Without places to widen there is nothing to share out, and the division below would be by
    // zero.
    if (!isJustified || block.GetAlignCount() == 0)
        return 0;
    // A block 600 long with 540 used and 12 places gives 5 to each.
    return (FlowAxis(info.direction).GetLength(block) - block.GetUsedExtent()) /
           static_cast<float>(block.GetAlignCount());
}

}  // namespace

void WriteBaseRenderer::SetCanvas(qro_renderer::Canvas* canvas) {
    canvas_ = canvas;
    // The attributes are made from the first canvas that isn't null and kept from then on, also
    // when the canvas is changed or taken away.
    if (textAttribute_ || !canvas)
        return;
    textAttribute_.reset(canvas->CreateAttribute());
    fillAttribute_.reset(canvas->CreateAttribute());
    lineAttribute_.reset(canvas->CreateAttribute());
    lineAttribute_->SetPaintStyle(Attribute::STROKE);
    lineAttribute_->SetStroke(&lineStroke_);
}

// Asks the canvas for its clip at every call, so the answer follows the clip guards that stand at
// the moment. The pointer is to a member: a later call changes what it shows. Without a canvas the
// last region stays.
const Rect* WriteBaseRenderer::GetPaintRegion() {
    // An empty clip leaves the rectangle as it was.
    if (canvas_ && !canvas_->GetClipBounds(paintRegion_))
        paintRegion_ = Rect();
    return &paintRegion_;
}

WriteBaseRenderer::ScreenPlace WriteBaseRenderer::CheckOutOfScreenRegion(const Rect& rect,
                                                                         const Rect& region) {
    // Vertical places are tested first, so a block that is both below and to the right is BELOW,
    // which DrawBlocks needs to stop. Edges that merely touch count as visible: with a region from
    // 0 to 100, a block at 100 is VISIBLE and one at 101 is BELOW.
    if (rect.y > region.y + region.height)
        return BELOW;
    if (region.y > rect.y + rect.height)
        return ABOVE;
    if (rect.x > region.x + region.width)
        return RIGHT_OF;
    if (region.x > rect.x + rect.width)
        return LEFT_OF;
    return VISIBLE;
}

// Draws the shade first, then the lines over it, and the border last. If the reader can't be set
// on the paragraph, nothing is drawn. The reader is left standing in it, and the caller clears it.
void WriteBaseRenderer::DrawParagraph(const ParagraphLayout& paragraph, const Rect& container,
                                      const Rect& rect, const qro_write_filter::TabsInfo* tabs,
                                      DIRECTION direction, unsigned char containerType) {
    if (!paragraphReader_->Init(*GetRoot(), *GetTop(), paragraph.GetPos()))
        return;
    // The resolver answers for the paragraph as long as the reader stands in it.
    const qro_write_filter::ParagraphFormatResolver& format =
        formatResolver_->GetParagraphResolver();
    // The layout's flags save the lookup for paragraphs that have no border or shade; -1 stands
    // for none.
    const int borderIndex = paragraph.HasFlag(ParagraphLayout::HAS_BORDER)
                                ? format.ResolveBorder(formats_.GetBorders())
                                : -1;
    const int shadeIndex =
        paragraph.HasFlag(ParagraphLayout::HAS_SHADE) ? format.GetShadeIndex() : -1;
    const qro_write::Shade* shade = shadeIndex < 0 ? nullptr : formats_.GetShades().Get(shadeIndex);

    ParagraphRenderingInfo info;
    info.direction = direction;
    // Has to be known before the alignment, which is resolved for this direction. The reader gets
    // the same value.
    info.rightToLeft = paragraphReader_->rtlParagraph = format.IsBidi();
    info.alignment = format.GetAlign(info.rightToLeft);
    info.tabs = tabs;
    info.plain = paragraph.HasFlag(ParagraphLayout::IN_CONTENTS_TABLE);
    // Makes DrawItems set a clip for shapes, so that they stay within the line.
    info.exactLines = format.GetSpacingRule() == qro_text::ParagraphFormat::RULE_EXACT;

    if (shade)
        DrawParagraphShade(paragraph, *shade, rect, borderIndex, direction);
    // Stands until the end of the method, so it holds for the lines and the border alike.
    const BackgroundGuard background(*this, shade);
    const bool inText = containerType == LayoutType::COLUMN || containerType == LayoutType::CELL ||
                        containerType == LayoutType::SHAPE_TEXT_BOX;
    if (marks_.paragraphs && paragraph.HasFlag(ParagraphLayout::KEEP) && inText)
        DrawOutLine(paragraph, container, rect, direction);

    const int count = paragraph.GetChildCount();
    for (int index = 0; index < count; ++index) {
        const LineLayout& line = *paragraph.GetLine(index);
        const Rect lineRect = GetRegion(line, rect);
        // Every line is tested and none ends the loop, since the lines of vertical text follow
        // each other sideways.
        if (CheckOutOfScreenRegion(lineRect) == VISIBLE)
            DrawLine(line, lineRect, rect, index == 0, index == count - 1, info);
    }
    if (borderIndex >= 0)
        DrawParagraphBorder(paragraph, rect, borderIndex, direction);
}

void WriteBaseRenderer::DrawLine(const LineLayout& line, const Rect& rect,
                                 const Rect& paragraphRect, bool first, bool last,
                                 const ParagraphRenderingInfo& info) {
    const int count = line.GetChildCount();
    for (int index = 0; index < count; ++index) {
        const WriteLineBlockLayout& block = *line.GetBlock(index);
        const Rect blockRect = GetRegion(block, rect);
        // A single block needs no test of its own, as its line has just passed one.
        if (count > 1 && CheckOutOfScreenRegion(blockRect) != VISIBLE)
            continue;
        // All blocks of the first line get the space before the paragraph, but only the last block
        // of the last line gets the space after it.
        const Rect extent =
            GetExtent(rect, paragraphRect, first, last && index == count - 1, info.direction);
        DrawLineBlock(block, blockRect, extent, info);
    }
}

// The selection is drawn after all items have added their places to it, and after the clip of
// DrawItems has ended.
void WriteBaseRenderer::DrawLineBlock(const WriteLineBlockLayout& block, const Rect& rect,
                                      const Rect& extent, const ParagraphRenderingInfo& info) {
    DrawItems(block, rect, extent, info);
    DrawTextSelection();
}

void WriteBaseRenderer::DrawItems(const WriteLineBlockLayout& block, const Rect& rect,
                                  const Rect& extent, const ParagraphRenderingInfo& info) {
    TextRenderingInfo place;
    // Taken before the clip below is set: GetPaintRegion answers for the current clip, which would
    // then be that of the block.
    if (info.exactLines)
        place.shapeClip = GetShapeClip(extent, *GetPaintRegion(), info.direction);
    const qro_renderer::CanvasClipGuard clip(
        *canvas_, GetClip(rect, extent, ToPixels(COMMENT_BRACKET_SIZE), info.direction,
                          HasShapedText(block)));
    place.blockRect = rect;
    place.selectionBand = GetSelectionBand(block, rect, info.direction);
    place.blockAscent = block.GetAscent();
    place.blockDescent = block.GetDescent();
    place.tabLimit = block.GetTabLimit();
    // When characters snap to their places nothing may be widened, so justification is left out.
    place.gap = snapToChars_ ? 0 : GetGap(block, info);
    place.gapStart = block.GetAlignStart();

    const int count = block.GetChildCount();
    for (int index = 0; index < count; ++index) {
        const qro_text_ctrl::LineBlockItemLayout& item = *block.GetChild(index);
        place.rect = GetRegion(item, rect);
        place.offset = block.GetTabOrigin(item, info.direction);
        // GetRoom answers in pixels; dividing by the pixels of one twip turns that into twips. At
        // 0.1 pixels for a twip, 70 pixels become 700.
        place.room = GetRoom(place.rect, extent, info.direction, item.IsReverse()) / ToPixels(1);
        place.lastInBlock = index == count - 1;
        place.turnsAfterwards = TurnsAfter(block, index);
        // As with blocks, an item that is alone is drawn without a further test.
        if (count == 1 || CheckOutOfScreenRegion(place.rect) == VISIBLE) {
            if (item.GetType() == LayoutType::TEXT) {
                DrawText(static_cast<const TextLayout&>(item), info, place);
            } else {
                WriteMathRenderer(*this, *canvas_, info, marks_.placeholders)
                    .Draw(static_cast<const WriteMathLayout&>(item), place.rect);
                // Equations don't pass through DrawText as an item, so their selection is added
                // here, as a whole.
                AddSelectedEquation(item.GetPos(), place.rect, place.selectionBand, info.direction);
            }
        }
    }
}

// Sets the reader on the text, lets ItemBuilder prepare it, and then paints in a turned coordinate
// system where the text always runs along x.
void WriteBaseRenderer::DrawText(const TextLayout& layout, const ParagraphRenderingInfo& info,
                                 const TextRenderingInfo& place) {
    if (!canvas_ || !runMeasurer_)
        return;
    // The text of a list number isn't part of the story.
    qro_text::CompositeNode* const root = paragraphReader_->GetRoot();
    // Kept before a list number moves the reader, because they are needed to bring it back at the
    // end.
    qro_text::CompositeNode* const top = paragraphReader_->GetTop();
    const bool isLabel = layout.IsNodeOwner();
    paragraphReader_->numberLabel = isLabel;
    if (isLabel) {
        // The text of a list number hangs in a tree of its own, whose root serves as both root and
        // top for the reader.
        auto& label = static_cast<qro_text::CompositeNode&>(
            *qro_text::NodeUtils::GetRootNode(layout.GetParagraphNode()));
        paragraphReader_->Init(label, label);
    }
    if (paragraphReader_->Init(layout.GetPos(), layout.GetVisibleSize())) {
        if (annotationReader_) {
            // Annotations are followed only in the body. Elsewhere the reader is reset, so that it
            // doesn't go on from the text before.
            if (!isLabel && root->GetNodeType() == qro_text::NODE_BODY)
                annotationReader_->Init(layout.GetPos());
            else
                annotationReader_->Reset();
        }
        ItemBuilder(*this, layout, info, place).Build();
        // Neither list numbers nor text inside an equation is selected or found by itself.
        const bool isSelectable = !isLabel && !place.inEquation;
        if (isSelectable)
            AddSelectedText(place.rect, place.selectionBand, info.direction);

        const Rect& rect = place.rect;
        const qro_renderer::CanvasStateGuard state(*canvas_);
        const bool isVertical = TextDirectionValue::IsVertical(info.direction);
        if (!isVertical) {
            // In all three cases the origin becomes the point where the line's lower edge meets
            // its starting side, so the drawing below needs no cases for the direction.
            canvas_->Translate(rect.x, rect.y + rect.height);
        } else if (info.direction == TextDirectionValue::BT_LR) {
            // After this turn x points up the page and the lower edge of the text is at the right.
            canvas_->Translate(rect.x + rect.width, rect.y + rect.height);
            canvas_->Rotate(270);
        } else {
            // Here x points down the page and the lower edge of the text is at the left.
            canvas_->Translate(rect.x, rect.y);
            canvas_->Rotate(90);
        }
        // The origin is on the lower edge, so the baseline lies above it and is negative: a
        // descent of 6 pixels gives -6. The thickness is measured across the text, which is the
        // width when it is vertical.
        const TextFrame frame{.thickness = isVertical ? rect.width : rect.height,
                              .baseline = -ToPixels(layout.GetDescent()),
                              .reversed = layout.IsReverse(),
                              .linesAbove = info.direction == TextDirectionValue::LR_TB_V ||
                                            info.direction == TextDirectionValue::TB_RL_V,
                              .turnsAfterwards = place.turnsAfterwards};
        // The order makes the layers: backgrounds, then marks of found text, then the glyphs, then
        // what goes over them.
        DrawBackgroundRenderingInfo(frame);
        if (isSelectable)
            DrawFindSelection(frame);
        DrawRenderingItems(frame, layout.GetFace());
        DrawForegroundRenderingInfo(frame);
    }
    // Done even when the text couldn't be read, since the reader was already moved to the label.
    // Without it the next item would be looked up in the label's tree.
    if (isLabel) {
        paragraphReader_->Clear();
        paragraphReader_->Init(*root, *top);
    }
}

}  // namespace qro_write_ctrl
