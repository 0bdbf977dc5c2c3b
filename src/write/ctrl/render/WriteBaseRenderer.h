#pragma once

#include <deque>
#include <limits>
#include <memory>
#include <vector>

#include "common/graphics/Rect.h"
#include "common/renderer/Stroke.h"
#include "drawing/ctrl/render/DrawingRenderContext.h"
#include "write/ctrl/layout/ContextStack.h"
#include "write/ctrl/render/OwnGlyphs.h"
#include "write/ctrl/render/RenderingRecords.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Forward.h"

namespace qro_common {
class Color;
class ColorScheme;
}  // namespace qro_common
namespace qro_ctrl {
class AbstractLayout;
class CompositeLayout;
}  // namespace qro_ctrl
namespace qro_drawing_ctrl {
class DrawingRenderer;
}
namespace qro_renderer {
class Attribute;
class Canvas;
class CompatSpaceWidth;
}  // namespace qro_renderer
namespace qro_text {
class Border;
class CompositeNode;
}  // namespace qro_text
namespace qro_text_ctrl {
class AnnotationRangeReader;
class LineBlockLayout;
class TextLayout;
}  // namespace qro_text_ctrl
namespace qro_write_filter {
class WriteFormatResolveHandler;
}

namespace qro_write_ctrl {

class CellLayout;
class CrossCellLayout;
class CrossRowLayout;
class CrossTableLayoutRef;
class FloatingContainerLayout;
class IWriteParagraphReader;
class LineLayout;
class ParagraphLayout;
class ParagraphTabsCacheManager;
class RowLayout;
class RunMeasurer;
class TableLayout;
class TableLayoutRef;
class WriteLineBlockLayout;
class WriteRenderContext;

// Draws text and tables that have been laid out, for one draw of a document. Rectangles are pixels
// unless they belong to a layout. Nothing here changes a layout.
class WriteBaseRenderer {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;
    using Ranges = WriteSelection::Ranges;

    // How far comment brackets reach, in twips.
    static constexpr float COMMENT_BRACKET_SIZE = 35;

    // Where a rectangle lies in relation to what is painted.
    enum ScreenPlace : unsigned char {
        RIGHT_OF = 0,
        LEFT_OF = 1,
        BELOW = 2,
        ABOVE = 3,
        VISIBLE = 4
    };

    // Both must outlive the renderer.
    WriteBaseRenderer(qro_write::Document& document, WriteRenderContext& context);
    WriteBaseRenderer(const WriteBaseRenderer&) = delete;
    WriteBaseRenderer& operator=(const WriteBaseRenderer&) = delete;
    virtual ~WriteBaseRenderer();

    // The container is what holds the paragraph, and its type one of LayoutType.
    virtual void DrawParagraph(const ParagraphLayout& paragraph,
                               const qro_graphics::Rect& container, const qro_graphics::Rect& rect,
                               const qro_write_filter::TabsInfo* tabs, DIRECTION direction,
                               unsigned char containerType);
    // The origin is that of the table's parent.
    virtual void DrawTable(const TableLayoutRef& reference, const qro_graphics::Rect& origin);
    // A CellLayout or a CrossCellLayout, with what floats in it.
    virtual void DrawCell(const qro_ctrl::CompositeLayout& cell, const qro_graphics::Rect& rect);
    // Comes before everything else.
    virtual void SetCanvas(qro_renderer::Canvas* canvas);

    // The frame: WriteBaseRenderer.cpp.

    float GetZoom() const { return zoom_; }
    void SetZoom(float zoom);
    float ToPixels(float twips) const { return twips * pixelsPerTwip_; }
    // Where a layout stands whose parent is at the origin.
    qro_graphics::Rect GetRegion(const qro_ctrl::AbstractLayout& layout,
                                 const qro_graphics::Rect& origin) const;

    // What is being drawn: the root of its story, the node below which its text is read, and the
    // direction of its text. They hold for the life of the scope that is answered.
    using NodeStack = ContextStack<qro_text::CompositeNode*>;
    [[nodiscard]] NodeStack::Scope PushRoot(qro_text::CompositeNode& root) {
        return roots_.Push(&root);
    }
    [[nodiscard]] NodeStack::Scope PushTop(qro_text::CompositeNode& top) {
        return tops_.Push(&top);
    }
    qro_text::CompositeNode* GetRoot() const { return roots_.Top(); }
    qro_text::CompositeNode* GetTop() const { return tops_.Top(); }
    [[nodiscard]] ContextStack<DIRECTION>::Scope PushTextDirection(DIRECTION direction) {
        return textDirections_.Push(direction);
    }
    DIRECTION GetTextDirection() const { return textDirections_.Top(); }

    // What is shown as selected and as found in the story of a layout.
    struct CopiedStory {
        const qro_write::Story* copy = nullptr;
        const qro_write::Story* original = nullptr;
    };
    struct RangesScope {
        ContextStack<const Ranges*>::Scope selection;
        ContextStack<const Ranges*>::Scope found;
        ContextStack<CopiedStory>::Scope story;
    };
    [[nodiscard]] RangesScope PushRanges(const qro_ctrl::AbstractLayout& layout);

    // The drawing that holds the shapes of the text that is being drawn.
    qro_write::DrawingContainer* GetDrawingContainer() const;

    // Shapes in the text are drawn after it. Pictures follow their column or cell, other shapes
    // wait for the end of the page. Tables push lists of their own.
    InlineShapeList& GetInlineShapeLayouts() { return *inlineShapes_.Top(&pageInlineShapes_); }
    std::vector<InlineShapeLayout>& GetInlineImageLayouts() {
        return *inlineImages_.Top(&pageInlineImages_);
    }
    // Lets the shapes met so far wait. Null for no clip.
    void GatherInlineShapeLayouts(const qro_graphics::Rect* clip);
    // Draws those that wait.
    void DrawInlineShapesList();
    // Draws the shapes and empties the list.
    void DrawInlineShapes(std::vector<InlineShapeLayout>& shapes);

    // Text: TextDrawing.cpp.

    // What the clip leaves of the canvas.
    const qro_graphics::Rect* GetPaintRegion();
    static ScreenPlace CheckOutOfScreenRegion(const qro_graphics::Rect& rect,
                                              const qro_graphics::Rect& region);
    ScreenPlace CheckOutOfScreenRegion(const qro_graphics::Rect& rect) {
        return CheckOutOfScreenRegion(rect, *GetPaintRegion());
    }

    void DrawLine(const LineLayout& line, const qro_graphics::Rect& rect,
                  const qro_graphics::Rect& paragraphRect, bool first, bool last,
                  const ParagraphRenderingInfo& info);
    // The extent is the part of the line that glyphs may reach into.
    void DrawLineBlock(const WriteLineBlockLayout& block, const qro_graphics::Rect& rect,
                       const qro_graphics::Rect& extent, const ParagraphRenderingInfo& info);
    void DrawText(const qro_text_ctrl::TextLayout& layout, const ParagraphRenderingInfo& info,
                  const TextRenderingInfo& place);

    // Selection, what was found, and the caret: SelectionDrawing.cpp.

    // Draws a cell that is selected as a whole; false for any other cell.
    bool DrawCellSelection(const qro_ctrl::CompositeLayout& cell, const qro_graphics::Rect& rect);
    void DrawCaret(const qro_graphics::Rect& caret);

    // Colours and shading: RunDecorations.cpp.

    // Automatic text is black, or white on a dark background. Null for no background.
    static uint32_t GetRunColor(const qro_common::Color& color, const qro_common::Color* background,
                                const qro_common::ColorScheme* scheme);
    // Lets text be drawn on a shade until RemoveBgColor. False when the shade has no colour, and
    // nothing is to be removed. See BackgroundGuard.
    bool AddBgColor(const qro_write::Shade& shade);
    void RemoveBgColor();
    // Prepares an attribute for filling. False when nothing is painted.
    static bool ApplyShadeFormat(const ShadeFormat& format, qro_renderer::Attribute& fill);

    // Paragraph borders and shading: ParagraphBorders.cpp.

    // The border index is that of the paragraph's border in the pool, or -1.
    void DrawParagraphShade(const ParagraphLayout& paragraph, const qro_write::Shade& shade,
                            const qro_graphics::Rect& rect, int borderIndex, DIRECTION direction);
    void DrawParagraphBorder(const ParagraphLayout& paragraph, const qro_graphics::Rect& rect,
                             int borderIndex, DIRECTION direction);
    // Shades a cell or a row.
    void DrawShade(const qro_write::Shade& shade, const qro_graphics::Rect& rect,
                   const qro_graphics::Rect& clip);
    // The mark of a paragraph that keeps to others. The area is what holds the paragraph.
    void DrawOutLine(const ParagraphLayout& paragraph, const qro_graphics::Rect& area,
                     const qro_graphics::Rect& rect, DIRECTION direction);

    // Tables: TableDrawing.cpp, and their borders: TableBorders.cpp.

    // The rows from the first to the last one. Cells that are merged beyond a limit are left out;
    // -1 for no limit.
    void DrawTable(const TableLayout& table, const qro_graphics::Rect& origin, int firstRow,
                   int lastRow, int mergeLimitFirst, int mergeLimitLast, bool drawBorders);
    void DrawCrossTable(const CrossTableLayoutRef& table, const qro_graphics::Rect& origin);

protected:
    class TableBorders;

    // Lets text be drawn on a shade for the length of a scope. Null for no shade.
    class BackgroundGuard {
    public:
        BackgroundGuard(WriteBaseRenderer& renderer, const qro_write::Shade* shade)
            : renderer_(renderer), added_(shade && renderer.AddBgColor(*shade)) {}
        BackgroundGuard(const BackgroundGuard&) = delete;
        BackgroundGuard& operator=(const BackgroundGuard&) = delete;
        ~BackgroundGuard() {
            if (added_)
                renderer_.RemoveBgColor();
        }

    private:
        WriteBaseRenderer& renderer_;
        const bool added_;
    };

    // Which marks of the editor are shown.
    struct Marks {
        bool paragraphs;
        bool lineBreaks;
        bool breaks;
        bool tabs;
        bool spaces;
        bool softHyphens;
        bool placeholders;  // of what an equation lacks
    };

    // The paragraphs and tables that follow each other in a column, cell, note or frame. The area
    // is what paragraphs see as their container.
    void DrawBlocks(const qro_ctrl::CompositeLayout& container, const qro_graphics::Rect& rect,
                    const qro_graphics::Rect& area);
    // Answers whether the blocks behind it may be visible.
    bool DrawBlock(const qro_ctrl::AbstractLayout& block, const qro_graphics::Rect& rect,
                   const qro_graphics::Rect& area, unsigned char containerType);
    void DrawFloatingTables(const FloatingContainerLayout& container,
                            const qro_graphics::Rect& rect);

    // Tables are shaded and their visible cells collected row by row, then the cells are drawn in
    // the order in which they are read. The page starts with the given row of the table.
    struct PlacedCell;
    void PlaceRows(const TableLayout& table, const qro_graphics::Rect& origin, int firstRow,
                   int lastRow, int mergeLimitFirst, int mergeLimitLast,
                   std::vector<PlacedCell>& cells);
    void PlaceCrossRow(const CrossRowLayout& row, const qro_graphics::Rect& region, int pageStart,
                       std::vector<PlacedCell>& cells);
    void DrawPlacedCells(const TableLayout& table, std::vector<PlacedCell>& cells);
    // Of the table, seen between cells that share no lines. The row's node has to be pushed.
    const qro_write::Shade* GetRowShade(const RowLayout& row) const;
    void DrawRowShade(const RowLayout& row, const qro_graphics::Rect& region);
    void DrawTableBorder(const TableLayout& table, const qro_graphics::Rect& origin, int firstRow,
                         int lastRow);
    void DrawCrossTableBorder(const CrossTableLayoutRef& table, const qro_graphics::Rect& origin,
                              int firstPiece, int lastPiece);
    // Of rows and cells that share no lines. The rectangle is that of the row or cell, or of a
    // piece.
    void DrawRowBorder(const RowLayout& row, const qro_graphics::Rect& rect);
    void DrawCellBorder(const CellLayout& cell, const qro_graphics::Rect& rect);

    // Whether the matches of a search are shown.
    bool ShowsFound() const;
    void Fill(uint32_t argb, const qro_graphics::Rect& rect);

    // The colour that text is drawn on; null for none.
    const qro_common::Color* GetBackgroundColor() const;
    // Null for an index without a shade.
    const qro_write::Shade* GetShade(int index) const;

    qro_write::Document& document_;
    const qro_write::FormatManager& formats_;
    WriteRenderContext& renderContext_;
    const qro_common::ColorScheme* const colorScheme_;
    const Marks marks_;
    qro_renderer::Canvas* canvas_ = nullptr;

    std::unique_ptr<qro_write_filter::WriteFormatResolveHandler> formatResolver_;
    // Made over the resolver by whoever starts a draw.
    std::unique_ptr<IWriteParagraphReader> paragraphReader_;
    ParagraphTabsCacheManager* tabsCacheManager_;
    // Walks the comments of the page; null when none are shown.
    std::unique_ptr<qro_text_ctrl::AnnotationRangeReader> annotationReader_;

    // For lines, and for filled areas. A draw leaves them as it needs them.
    std::unique_ptr<qro_renderer::Attribute> lineAttribute_;
    std::unique_ptr<qro_renderer::Attribute> fillAttribute_;
    qro_renderer::Stroke lineStroke_;

    // The character grid of the section, in twips; 0 for none.
    float gridCharPitch_ = 0;
    bool snapToChars_ = false;  // characters fill its cells

    ContextStack<const qro_write::TableNode*> tables_;
    // Of what is being drawn in a cell, nothing is seen further right.
    float cellEnd_ = std::numeric_limits<float>::max();
    ContextStack<const Ranges*> selectionRanges_;
    ContextStack<const Ranges*> findRanges_;
    // Headers and footers may be copies that were made for a page. Ranges belong to the original.
    ContextStack<CopiedStory> copiedStories_;
    ContextStack<InlineShapeList*> inlineShapes_;
    ContextStack<std::vector<InlineShapeLayout>*> inlineImages_;

    qro_drawing_ctrl::DrawingRenderContext drawingRenderContext_;
    std::unique_ptr<qro_drawing_ctrl::DrawingRenderer> drawingRenderer_;

private:
    class ItemBuilder;
    class ItemPainter;

    // What ItemBuilder makes of a text.
    struct TextItems {
        std::vector<RunRenderingInfo> runs;
        std::vector<RenderingItem> items;
    };
    // A text on the canvas, which is turned so that x runs along it. Its lower edge is at 0.
    // Lengths are pixels.
    struct TextFrame {
        float thickness;
        float baseline;
        bool reversed;    // the text runs from right to left
        bool linesAbove;  // instead of below the text
        bool turnsAfterwards;  // what follows runs in another direction, or on another line
    };

    // The part of a text that a range covers, in pixels along it.
    struct RangeArea {
        const Range* range;
        float start;
        float end;
    };
    struct SelectedArea {
        qro_graphics::Rect rect;
        uint32_t color;
    };

    // A position of the story that is being drawn, as ranges count it: in the copy of a header that
    // a page shows, or in the text that it was made from.
    int GetSelectablePosition(const Ranges& ranges, int position) const;
    bool IsCurrentMatch(const Range& range) const;
    // In the text whose items were made last.
    std::vector<RangeArea> FindAreas(const Ranges* ranges) const;
    void DrawFindSelection(const TextFrame& frame);
    // What selected text and equations fill of their line, from one line to the next.
    qro_graphics::Rect GetSelectionBand(const WriteLineBlockLayout& block,
                                        const qro_graphics::Rect& rect, DIRECTION direction) const;
    // These wait until the clip of the line has gone.
    void AddSelectedText(const qro_graphics::Rect& text, const qro_graphics::Rect& band,
                         DIRECTION direction);
    void AddSelectedEquation(int position, const qro_graphics::Rect& equation,
                             const qro_graphics::Rect& band, DIRECTION direction);
    void DrawTextSelection();

    // The text and the equations of a line block.
    void DrawItems(const WriteLineBlockLayout& block, const qro_graphics::Rect& rect,
                   const qro_graphics::Rect& extent, const ParagraphRenderingInfo& info);
    // Behind the text, the text, and over the text.
    void DrawBackgroundRenderingInfo(const TextFrame& frame);
    void DrawRenderingItems(const TextFrame& frame, int script);
    void DrawForegroundRenderingInfo(const TextFrame& frame);
    void DrawCommentLine(const CommentRange& comment, bool start, float x, const TextFrame& frame);
    void DrawRunBorder(const RunRenderingInfo& run, const qro_graphics::Rect& text);
    void DrawStrike(const RunRenderingInfo& run, const TextFrame& frame);
    // Lets the line attribute draw, with a colour as ARGB and a width in pixels.
    void SetLine(uint32_t color, float width, qro_renderer::StrokeType::TYPE type);

    float zoom_;
    float pixelsPerTwip_;

    NodeStack roots_;
    NodeStack tops_;
    ContextStack<DIRECTION> textDirections_;
    qro_graphics::Rect paintRegion_;

    InlineShapeList pageInlineShapes_;
    std::vector<InlineShapeLayout> pageInlineImages_;
    std::vector<InlineShapeList> pendingInlineShapes_;

    std::unique_ptr<qro_renderer::Attribute> textAttribute_;
    std::unique_ptr<RunMeasurer> runMeasurer_;
    std::unique_ptr<qro_renderer::CompatSpaceWidth> compatSpaceWidth_;
    OwnGlyphs ownGlyphs_;
    TextItems text_;  // kept for its memory
    std::vector<SelectedArea> selectedAreas_;  // of the line block
};

}  // namespace qro_write_ctrl
