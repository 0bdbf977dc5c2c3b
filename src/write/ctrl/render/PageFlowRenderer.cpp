/*
 * Paints the visible pages of a flow into a canvas. Draw sets up the canvas, the roots and the
 * paragraph reader, fills what lies behind the pages and goes down them until one begins below the
 * paint region. A page is built up in layers: paper, border, margin marks, headers and footers,
 * then the body with its sections, columns and notes. Positions come from the layout in twips and
 * become pixels relative to the rectangle of the parent, which is handed down from page to section
 * to column. Clips and opacity hold for a scope, so the order of the guards matters.
 */
#include "write/ctrl/render/PageFlowRenderer.h"

#include <algorithm>

#include "base/MathUtil.h"
#include "base/ScopedValue.h"
#include "common/renderer/Attribute.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasClipGuard.h"
#include "drawing/ctrl/render/DrawingRenderer.h"
#include "text/nodes/AnnotationRangeReader.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/BorderUtils.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/render/BordersPainter.h"
#include "write/ctrl/render/CommentRangeBuilder.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/render/WriteShapeTextBoxRenderer.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/Shade.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;
using qro_text::TextDirectionValue;
using qro_write::DocProperties;
using qro_write::SectionProperties;

namespace {

constexpr uint32_t BLACK = 0xFF000000;
constexpr uint32_t GUIDE_COLOR = 0x80888888;
constexpr float GUIDE_WIDTH = 0.6f;
constexpr float MARGIN_MARK_SIZE = 400;
constexpr float SMALLEST_GRID_STEP = 2.01f;  // lines at every other pixel would be a grey area

// Rectangles that do not meet give a width or height of 0 and not a negative one, which is what
// DrawDocumentGrid tests for.
Rect Intersect(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x);
    const float y = std::max(a.y, b.y);
    return {x, y, std::max(std::min(a.x + a.width, b.x + b.width) - x, 0.0f),
            std::max(std::min(a.y + a.height, b.y + b.height) - y, 0.0f)};
}

// The layout must have a node and the root of its tree must be a CompositeNode, as neither is
// checked.
qro_text::CompositeNode& GetRootNode(const qro_ctrl::AbstractLayout& layout) {
    return static_cast<qro_text::CompositeNode&>(
        *qro_text::NodeUtils::GetRootNode(*layout.GetNode()));
}

// The part of the page in which a column or a note is drawn. Its tables may be wider, and nothing
// that they hold may be missing. Beside lines from top to bottom they may leave it on any side.
Rect GetStrip(const Rect& rect, const Rect& pageRect, TextDirectionValue::DIRECTION direction) {
    // In horizontal text only y and height of rect count, so a table may stick out sideways up to
    // the edges of the page.
    return TextDirectionValue::IsVertical(direction)
               ? pageRect
               : Rect(pageRect.x, rect.y, pageRect.width, rect.height);
}

// Draws on with an opacity for the length of a scope.
class OpacityGuard {
public:
    OpacityGuard(qro_renderer::Canvas& canvas, float opacity)
        : canvas_(canvas), saved_(canvas.GetOpacity()) {
        // Multiplies instead of replacing: at a canvas opacity of 0.8 a guard with 0.5 draws at
        // 0.4.
        canvas_.SetOpacity(saved_ * opacity);
    }
    OpacityGuard(const OpacityGuard&) = delete;
    OpacityGuard& operator=(const OpacityGuard&) = delete;
    ~OpacityGuard() { canvas_.SetOpacity(saved_); }

private:
    qro_renderer::Canvas& canvas_;
    const float saved_;
};

// Gives the canvas the attribute back that it had: a renderer's own ones go with it.
class AttributeGuard {
public:
    explicit AttributeGuard(qro_renderer::Canvas& canvas)
        : canvas_(canvas), saved_(canvas.GetAttribute()) {}
    AttributeGuard(const AttributeGuard&) = delete;
    AttributeGuard& operator=(const AttributeGuard&) = delete;
    ~AttributeGuard() { canvas_.SetAttribute(saved_); }

private:
    qro_renderer::Canvas& canvas_;
    // Not owned, so the attribute has to outlive the guard.
    qro_renderer::Attribute* const saved_;
};

}  // namespace

PageFlowRenderer::PageFlowRenderer(qro_write::Document& document, WriteRenderContext& context,
                                   const Rect& viewRect)
    : WriteBaseRenderer(document, context),
      viewRect_(viewRect),
      textBoxRenderer_(std::make_unique<WriteShapeTextBoxRenderer>(document, context)) {
    // The drawing renderer gets a bare pointer, while this object keeps the ownership.
    drawingRenderer_->SetTextBoxRenderer(textBoxRenderer_.get());
}

// Stands here because deleting textBoxRenderer_ needs the full type, which this file includes.
PageFlowRenderer::~PageFlowRenderer() = default;

void PageFlowRenderer::Draw(qro_renderer::Canvas& canvas, PageFlowLayout& flow) {
    if (flow.GetChildCount() == 0)
        return;
    const AttributeGuard attribute(canvas);
    SetCanvas(&canvas);
    auto& body = static_cast<qro_text::CompositeNode&>(*flow.GetNode());
    const auto root = PushRoot(body);
    const auto top = PushTop(body);
    paragraphReader_.reset(
        qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(*formatResolver_, true));
    const qro_renderer::CanvasClipGuard clip(canvas, viewRect_);
    InitDocumentGridInfo();

    // With the flow at 0 and twipX at 1440 the origin lies 1440 twips, turned into pixels, left of
    // the canvas's own.
    const Rect origin(ToPixels(flow.GetX() - renderContext_.twipX),
                      ToPixels(flow.GetY() - renderContext_.twipY), 0, 0);
    // Has to come before the pages, which paint over it. Without a page at pageIndex nothing is
    // filled.
    if (const PageLayout* page = flow.GetPage(renderContext_.pageIndex))
        FillBackground(GetRegion(*page, origin));
    // The gap above a page counts as its own, so the page before may still be seen.
    for (int index = std::max(renderContext_.pageIndex - 1, 0);
         PageLayout* page = flow.GetPage(index); ++index) {
        if (page->GetWidth() <= 0)
            continue;
        const Rect rect = GetRegion(*page, origin);
        const ScreenPlace place = CheckOutOfScreenRegion(rect);
        // Nothing after this page is looked at. One above the region is passed over without ending
        // the loop, as the next may be visible.
        if (place == BELOW)
            break;
        if (place == VISIBLE)
            DrawPage(*page, rect);
    }
    paragraphReader_.reset();
    // Drawn after the pages but still within viewRect_, so no page covers the caret.
    if (renderContext_.displayCaret && renderContext_.caretRect) {
        const Rect& caret = *renderContext_.caretRect;
        DrawCaret({ToPixels(caret.x - renderContext_.twipX),
                   ToPixels(caret.y - renderContext_.twipY), ToPixels(caret.width),
                   ToPixels(caret.height)});
    }
}

// The attribute stays on the canvas until another is set, so this comes right before the lines,
// and again once text has been drawn in between. The width does not pass through ToPixels and so
// does not follow the zoom.
void PageFlowRenderer::UseLine(uint32_t argb, float width) {
    lineStroke_.SetWidth(width);
    lineStroke_.SetType(qro_renderer::StrokeType::SOLID);
    lineAttribute_->SetColor(argb);
    canvas_->SetAttribute(lineAttribute_.get());
}

void PageFlowRenderer::FillBackground(const Rect& firstPage) {
    const Rect& region = *GetPaintRegion();
    constexpr float ROUNDING = 0.01f;
    // No fill is needed when the page covers the region. It may begin up to 0.01 pixels late at
    // the left and top, but has to reach beyond the region at the right and bottom: equal edges
    // still lead to a fill.
    if (region.x >= firstPage.x - ROUNDING && region.y >= firstPage.y - ROUNDING &&
        region.x + region.width < firstPage.x + firstPage.width &&
        region.y + region.height < firstPage.y + firstPage.height)
        return;
    fillAttribute_->SetPatternStyle(qro_renderer::Attribute::PLAIN_PATTERN);
    fillAttribute_->SetColor(renderContext_.backgroundColor);
    canvas_->SetAttribute(fillAttribute_.get());
    canvas_->FillRect(region);
}

void PageFlowRenderer::DrawPage(PageLayout& page, const Rect& rect) {
    const auto ranges = PushRanges(page);
    const qro_common::Color& background = document_.GetBackgroundColor();
    qro_write::Shade paper(qro_write::Shade::CLEAR);
    // Paper is white unless the document both has a colour of its own and is set to display it.
    paper.SetFill(!background.IsAutomatic() &&
                          document_.GetDocProperties().GetDisplayBackgroundShape()
                      ? background
                      : qro_common::ColorValue::WHITE);
    DrawShade(paper, rect, *GetPaintRegion());
    const BackgroundGuard pushedBackground(*this, &paper);

    const qro_renderer::CanvasClipGuard clip(*canvas_,
                                             {rect.x, rect.y, rect.width + 1, rect.height + 1});
    DrawPageBorder(page, rect);
    DrawPageMargin(page, rect);

    CommentRangeBuilder::CommentRanges comments;
    std::vector<const qro_text_ctrl::AnnotationRange*> annotations;
    if (renderContext_.displayComments)
        comments = CommentRangeBuilder(document_.GetCommentManager()).MakeCommentRanges(page);
    // Plain pointers into comments, which is declared before the reader and therefore outlives it.
    for (const auto& comment : comments)
        annotations.push_back(comment.get());
    const qro_base::ScopedValue reader(
        annotationReader_,
        annotations.empty() ? nullptr
                            : std::make_unique<qro_text_ctrl::AnnotationRangeReader>(annotations));
    const auto getOpacity = [this](WriteRenderContext::DimMode dimmed) {
        constexpr float PALE = 0.5f;
        return renderContext_.dimMode == dimmed ? PALE : 1;
    };
    {
        // In a block of its own, so that the opacity is back before the guard of the body
        // multiplies it.
        const OpacityGuard opacity(*canvas_, getOpacity(WriteRenderContext::DIM_HEADERS));
        DrawHeadersAndFooters(page, rect);
    }
    const OpacityGuard opacity(*canvas_, getOpacity(WriteRenderContext::DIM_BODY));
    DrawBody(page, rect);
}

void PageFlowRenderer::DrawPageBorder(const PageLayout& page, const Rect& rect) {
    const auto& borders = formats_.GetBorders();
    if (page.GetBorderIndex() < 0 || page.GetBorderIndex() >= borders.GetSize())
        return;
    // Borders measured from the text go around the outside of the margin box, the others along the
    // inside of the page edges. Gutters count at the left and top only.
    const bool fromText = page.GetBorderOffsetFrom() == SectionProperties::FROM_TEXT;
    float left = rect.x;
    float top = rect.y;
    float right = rect.x + rect.width;
    float bottom = rect.y + rect.height;
    if (fromText) {
        left += ToPixels(page.GetLeftMargin() + page.GetLeftGutter());
        top += ToPixels(page.GetTopMargin() + page.GetTopGutter());
        right -= ToPixels(page.GetRightMargin());
        bottom -= ToPixels(page.GetBottomMargin());
    }
    using qro_base::MathUtil;
    // The size is rounded by itself: edges at 10.4 and 100.3 give x 10 and width 90.
    const Rect box(static_cast<float>(MathUtil::Round(left)),
                   static_cast<float>(MathUtil::Round(top)),
                   static_cast<float>(MathUtil::Round(right - left)),
                   static_cast<float>(MathUtil::Round(bottom - top)));
    const qro_text::Border& border = *borders.Get(page.GetBorderIndex());
    const BorderUtils::SideRects sides = BorderUtils::GetPixelBorderBounds(
        document_, border, fromText ? BorderUtils::OUTSIDE : BorderUtils::INSIDE, box, true, false,
        false, GetZoom());
    BordersPainter::Paint(document_, *canvas_, border, colorScheme_, box, sides, GetZoom());
}

void PageFlowRenderer::DrawPageMargin(const PageLayout& page, const Rect& rect) {
    if (renderContext_.renderMode == WriteRenderContext::PAGE_OUTPUT)
        return;
    const float left = rect.x + ToPixels(page.GetLeftMargin() + page.GetLeftGutter());
    const float top = rect.y + ToPixels(page.GetTopMargin() + page.GetTopGutter());
    const float right = rect.x + rect.width - ToPixels(page.GetRightMargin());
    const float bottom = rect.y + rect.height - ToPixels(page.GetBottomMargin());
    const float size = ToPixels(MARGIN_MARK_SIZE);
    UseLine(GUIDE_COLOR, GUIDE_WIDTH);
    // x and y are copies of the values above, so comparing them for equality is exact. With left
    // at 100 and a size of 20 the level mark runs from 100 to 80.
    for (const float x : {left, right}) {
        for (const float y : {top, bottom}) {
            // Away from the text.
            canvas_->DrawLine(x, y, x == left ? x - size : x + size, y);
            canvas_->DrawLine(x, y, x, y == top ? y - size : y + size);
        }
    }
}

void PageFlowRenderer::InitDocumentGridInfo() {
    // Reset first, so that no grid stays from an earlier drawing once it is switched off. A step
    // of 0 means no lines.
    grid_ = {};
    if (!renderContext_.showDrawingGrid ||
        renderContext_.renderMode == WriteRenderContext::PAGE_OUTPUT)
        return;
    const DocProperties& settings = document_.GetDocProperties();
    const auto getStep = [this](float spacing, int every) {
        // A spacing of 180 with every second line shown is 360 twips. At a zoom where that makes
        // only 2 pixels the step becomes 0.
        const float step = ToPixels(spacing * static_cast<float>(every));
        return step > SMALLEST_GRID_STEP ? step : 0;
    };
    grid_.rowStep = getStep(static_cast<float>(settings.GetDrawingGridVerticalSpacing()),
                            settings.GetDisplayVerticalDrawingGridEvery());
    if (renderContext_.showDrawingGridColumns) {
        grid_.columnStep = getStep(static_cast<float>(settings.GetDrawingGridHorizontalSpacing()),
                                   settings.GetDisplayHorizontalDrawingGridEvery());
    }
    // The grid takes the origin from the settings only with both kinds of lines on; with rows
    // alone it is not read.
    if (grid_.rowStep > 0 && grid_.columnStep > 0 && !settings.GetUseMarginsForGridOrigin()) {
        grid_.startsAtMargins = false;
        grid_.originX = ToPixels(static_cast<float>(settings.GetDrawingGridHorizontalOrigin()));
        grid_.originY = ToPixels(static_cast<float>(settings.GetDrawingGridVerticalOrigin()));
    }
}

void PageFlowRenderer::DrawDocumentGrid(const PageLayout& page, const Rect& rect) {
    if (grid_.rowStep == 0 && grid_.columnStep == 0)
        return;
    Rect area = rect;
    float originX = rect.x + grid_.originX;
    float originY = rect.y + grid_.originY;
    // Margins count without their gutters here, unlike in DrawPageMargin.
    if (grid_.startsAtMargins) {
        area.x += ToPixels(page.GetLeftMargin());
        area.y += ToPixels(page.GetTopMargin());
        area.width -= ToPixels(page.GetLeftMargin() + page.GetRightMargin());
        area.height -= ToPixels(page.GetTopMargin() + page.GetBottomMargin());
        originX = area.x;
        originY = area.y;
    }
    const Rect band = Intersect(area, *GetPaintRegion());
    if (band.width == 0 || band.height == 0)
        return;

    // Before the origin lines stand at whole steps from it, behind it a pixel earlier.
    const auto drawLines = [](float origin, float step, float start, float end, auto draw) {
        // A step of 0 would keep the loops below from ending.
        if (step == 0)
            return;
        // With origin 100 and step 20, between 50 and 150, this draws 100, 80 and 60, and the next
        // loop 119 and 139.
        for (float at = origin; at >= start; at -= step) {
            if (at < end)
                draw(at);
        }
        // Starts a step further on if the origin lies past start, so that its line is not doubled.
        // Otherwise the walk begins before the band, and the test leaves out what lies ahead of
        // it.
        for (float at = origin > start ? origin - 1 + step : origin - 1; at < end; at += step) {
            if (at >= start)
                draw(at);
        }
    };
    UseLine(GUIDE_COLOR, GUIDE_WIDTH);
    drawLines(originY, grid_.rowStep, band.y, band.y + band.height,
              [&](float y) { canvas_->DrawLine(band.x, y, band.x + band.width, y); });
    drawLines(originX, grid_.columnStep, band.x, band.x + band.width,
              [&](float x) { canvas_->DrawLine(x, band.y, x, band.y + band.height); });
}

void PageFlowRenderer::DrawHeadersAndFooters(PageLayout& page, const Rect& rect) {
    // Shapes of this call are painted before the text and lie under it, those of the call at the
    // end cover it.
    DrawFloatingShapes(page, rect, true, true);
    const auto getLayout = [](const PageLayout::HeaderFooterInfo* info) {
        return info ? info->GetLayout() : nullptr;
    };
    const PageLayout* header = getLayout(page.GetHeaderInfo());
    const PageLayout* footer = getLayout(page.GetFooterInfo());
    if (header)
        DrawHeaderFooter(rect, *header, true);
    if (footer)
        DrawHeaderFooter(rect, *footer, false);
    // Frames and tables wait until the text of both header and footer is drawn, and need the root
    // of their own layout again.
    for (const PageLayout* layout : {header, footer}) {
        if (!layout || layout->GetChildCount() == 0)
            continue;
        const qro_ctrl::AbstractLayout& column = *layout->GetChild(0);
        const auto ranges = PushRanges(column);
        const auto root = PushRoot(GetRootNode(column));
        const auto top = PushTop(GetRootNode(column));
        DrawFloatingFrames(*layout, rect);
        DrawFloatingTables(*layout, rect);
    }
    GatherInlineShapeLayouts(nullptr);
    DrawInlineShapesList();
    DrawFloatingShapes(page, rect, true, false);
}

void PageFlowRenderer::DrawHeaderFooter(const Rect& pageRect, const PageLayout& headerFooter,
                                        bool isHeader) {
    if (headerFooter.GetChildCount() == 0)
        return;
    const auto& column = static_cast<const ColumnLayout&>(*headerFooter.GetChild(0));
    const Rect rect = GetRegion(column, pageRect);
    if (CheckOutOfScreenRegion(rect) != VISIBLE)
        return;
    // With the body dimmed even an empty header or footer is drawn, and a line across the page
    // sets it off: a header ending at 120 has it at 122. Otherwise an empty one is skipped.
    if (renderContext_.dimMode == WriteRenderContext::DIM_BODY) {
        constexpr uint32_t BLUE = 0xFF0000FF;
        constexpr float SEPARATOR_WIDTH = 2;
        const float y =
            isHeader ? rect.y + rect.height + SEPARATOR_WIDTH : rect.y - SEPARATOR_WIDTH;
        UseLine(BLUE, SEPARATOR_WIDTH);
        canvas_->DrawLine(pageRect.x, y, pageRect.x + pageRect.width, y);
    } else if (headerFooter.HasFlag(PageLayout::EMPTY_HEADER_FOOTER)) {
        return;
    }
    const auto ranges = PushRanges(column);
    const auto root = PushRoot(GetRootNode(column));
    const auto top = PushTop(GetRootNode(column));
    DrawColumn(column, rect);
}

void PageFlowRenderer::DrawBody(PageLayout& page, const Rect& rect) {
    // The order of the calls is the depth: the grid lies under the text, frames and tables cover
    // it, and the selection areas come last.
    DrawDocumentGrid(page, rect);
    DrawFloatingShapes(page, rect, false, true);
    for (int index = 0; index < page.GetChildCount(); ++index) {
        const auto& section = static_cast<const SectionLayout&>(*page.GetChild(index));
        DrawSection(rect, section, GetRegion(section, rect));
    }
    DrawFloatingFrames(page, rect);
    DrawFloatingTables(page, rect);
    GatherInlineShapeLayouts(nullptr);
    DrawInlineShapesList();
    DrawFloatingShapes(page, rect, false, false);
    DrawShapeSelectionAreas(page, rect);
}

void PageFlowRenderer::DrawSection(const Rect& pageRect, const SectionLayout& section,
                                   const Rect& rect) {
    const SectionProperties& properties = LayoutUtils::GetSectionProperties(
        static_cast<const qro_write::SectionNode*>(section.GetNode()));
    const auto direction = static_cast<DIRECTION>(properties.GetTextDirection());

    std::vector<Rect> columns;
    float height = 0;
    // A null column ends the loop. The tallest one gives the separators their length, so the
    // columns are measured before the first is drawn.
    for (int index = 0; const ColumnLayout* column = section.GetColumn(index); ++index) {
        columns.push_back(GetRegion(*column, rect));
        height = std::max(height, columns.back().height);
    }
    {
        const int gridType = properties.GetGridType();
        const bool snaps = gridType == SectionProperties::GRID_SNAP_TO_CHARACTERS;
        const bool hasGrid = snaps || gridType == SectionProperties::GRID_LINES_AND_CHARACTERS;
        // Without a character grid the pitch is 0, and a negative one counts as 0 too. The values
        // are scoped to this block, which ends before the notes.
        const qro_base::ScopedValue pitch(
            gridCharPitch_,
            hasGrid ? static_cast<float>(std::max(properties.GetGridCharacterPitch(), 0)) : 0.0f);
        const qro_base::ScopedValue snapping(snapToChars_, snaps);
        const auto pushedDirection = PushTextDirection(direction);
        for (int index = 0; index < static_cast<int>(columns.size()); ++index) {
            const Rect& column = columns[index];
            if (properties.GetCols().GetSeparator() && index > 0) {
                const Rect& previous = columns[index - 1];
                const float end = previous.x + previous.width;
                const float x = end + (column.x - end) / 2;
                // Set again for each separator, as the column drawn before may have left another
                // attribute. A column ending at 300 and the next starting at 340 put the line at
                // 320.
                UseLine(BLACK, 1);
                canvas_->DrawLine(x, column.y, x, column.y + height);
            }

            // Vowel signs of the first and the last line stand outside.
            constexpr float VOWEL_SIGNS = 100;
            // At a zoom where 100 twips are 7 pixels reach is 8, and a column at y 200 with height
            // 600 is clipped from 192 on with height 616.
            const float reach = 1 + ToPixels(VOWEL_SIGNS);
            const Rect inked(column.x - reach, column.y - reach, column.width + 2 * reach,
                             column.height + 2 * reach);
            const qro_renderer::CanvasClipGuard clip(*canvas_,
                                                     GetStrip(inked, pageRect, direction));
            DrawColumn(*section.GetColumn(index), column);
        }
    }
    DrawNotes(pageRect, section.GetFootNoteLayouts(), rect);
    DrawNotes(pageRect, section.GetEndNoteLayouts(), rect);
}

void PageFlowRenderer::DrawColumn(const ColumnLayout& column, const Rect& rect) {
    DrawBlocks(column, rect, rect);
    // ItemBuilder::PlaceShapes adds to this list while text is laid out for drawing, so the images
    // come after the blocks and lie over them.
    DrawInlineShapes(GetInlineImageLayouts());
}

template <typename Notes>
void PageFlowRenderer::DrawNotes(const Rect& pageRect, const Notes& notes,
                                 const Rect& sectionRect) {
    for (const auto& note : notes) {
        const Rect rect = GetRegion(*note, sectionRect);
        if (CheckOutOfScreenRegion(rect) == VISIBLE)
            DrawNote(pageRect, *note, rect);
    }
}

void PageFlowRenderer::DrawNote(const Rect& pageRect, const NoteLayout& note, const Rect& rect) {
    if (note.GetChildCount() == 0)
        return;
    const auto direction = PushTextDirection(note.GetDirection());
    const qro_renderer::CanvasClipGuard clip(*canvas_,
                                             GetStrip(rect, pageRect, note.GetDirection()));
    DrawNoteSeparator(note, rect);
    // Child 0 is the separator, so the blocks begin at 1.
    for (int index = 1; index < note.GetChildCount(); ++index) {
        // Each note is a story of its own.
        const qro_ctrl::AbstractLayout& block = *note.GetChild(index);
        const auto ranges = PushRanges(block);
        const auto root = PushRoot(GetRootNode(block));
        const auto top = PushTop(GetRootNode(block));
        // A false result ends this note, but the images gathered so far are still drawn.
        if (!DrawBlock(block, rect, rect, note.GetType()))
            break;
    }
    DrawInlineShapes(GetInlineImageLayouts());
}

void PageFlowRenderer::DrawNoteSeparator(const NoteLayout& note, const Rect& rect) {
    const auto& separator = static_cast<const NoteSeparatorLayout&>(*note.GetChild(0));
    Rect line = GetRegion(separator, rect);
    if (CheckOutOfScreenRegion(line) != VISIBLE)
        return;
    UseLine(BLACK, 1);
    if (TextDirectionValue::IsVertical(note.GetDirection())) {
        // From right to left the line is moved to end at the bottom of the note.
        if (separator.GetRightToLeft())
            line.y = rect.y + rect.height - line.height;
        const float x = line.x + line.width / 2;
        canvas_->DrawLine(x, line.y, x, line.y + line.height);
    } else {
        // The same along x: in a note at 100 with width 400 a line of 150 starts at 350.
        if (separator.GetRightToLeft())
            line.x = rect.x + rect.width - line.width;
        const float y = line.y + line.height / 2;
        canvas_->DrawLine(line.x, y, line.x + line.width, y);
    }
}

}  // namespace qro_write_ctrl
