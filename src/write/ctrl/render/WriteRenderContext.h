#pragma once

#include <deque>
#include <functional>

#include "common/colors/Color.h"
#include "common/graphics/Point.h"
#include "ctrl/actions/IActionListener.h"
#include "write/ctrl/layout/LayoutCache.h"

namespace qro_drawing_ctrl {
class DrawingCacheManager;
}
namespace qro_graphics {
struct Rect;
}
namespace qro_renderer {
class FontSizeStorage;
}
namespace qro_text_ctrl {
class RunFontsSizeStorage;
}
namespace qro_write {
class CellNode;
class TableNode;
}  // namespace qro_write

namespace qro_write_ctrl {

class FindContext;
class PageFlowLayout;
class PagedSession;
class ParagraphTabsCacheManager;
class TableHandlerManager;
class WriteDocumentView;

// What one draw of a document needs to know. Everything that it points to belongs to the session or
// the view, and may be null: then that part isn't drawn.
class WriteRenderContext {
public:
    WriteRenderContext() = default;
    WriteRenderContext(const WriteRenderContext&) = delete;
    WriteRenderContext& operator=(const WriteRenderContext&) = delete;
    virtual ~WriteRenderContext() = default;

    enum DimMode : unsigned char { DIM_NOTHING = 0, DIM_BODY = 1, DIM_HEADERS = 2 };
    // A render mode: without the marks of the editor.
    static constexpr unsigned char PAGE_OUTPUT = 2;

    // What is seen: the place in the page flow in twips, the surface in pixels.
    unsigned int backgroundColor = 0xFFC1C1C1;  // around the pages
    float zoom = 0.28f;
    float twipX = 0;
    float twipY = 0;
    int pageIndex = 0;  // the first page to draw
    float viewWidth = 0;
    float viewHeight = 0;
    PageFlowLayout* pageFlowLayout = nullptr;

    // The view's caches.
    qro_text_ctrl::RunFontsSizeStorage* runFontsSizeStorage = nullptr;
    qro_renderer::FontSizeStorage* fontSizeStorage = nullptr;
    const qro_graphics::Rect* caretRect = nullptr;  // in twips
    FindContext* findContext = nullptr;
    ShapeLayoutCache* viewShapeLayouts = nullptr;
    qro_drawing_ctrl::DrawingCacheManager* drawingCacheManager = nullptr;
    ParagraphTabsCacheManager* tabsCacheManager = nullptr;

    PagedSession* session = nullptr;
    qro_ctrl::ActionListeners* listeners = nullptr;

    bool inputSelection = false;
    DimMode dimMode = DIM_NOTHING;  // what is drawn pale, because the user edits the rest
    unsigned char renderMode = 0;   // the session's mode

    qro_write::TableNode* selectedTable = nullptr;
    qro_write::CellNode* firstSelectedCell = nullptr;
    qro_write::CellNode* lastSelectedCell = nullptr;

    bool showParagraphMarks = false;
    bool showLineBreakMarks = false;
    bool showBreakMarks = false;
    bool showTabMarks = false;
    bool showSpaceMarks = false;
    bool showSoftHyphenMarks = false;
    bool showAllMarks = false;
    bool showDrawingGrid = false;
    bool showDrawingGridColumns = false;

    bool displaySelection = true;
    bool displayCaret = true;
    bool displayComments = true;
    bool liveView = false;  // drawn for the screen, not for a picture or a file

    std::function<bool()> isStopped;  // as for shapes (DrawingRenderContext)

    TableHandlerManager* tableHandler = nullptr;
    qro_graphics::Point textBoxPlace;  // of the text that is drawn in a shape, in pixels
    // The backgrounds under the place that is being drawn; automatic text colours depend on the
    // last.
    std::deque<qro_common::Color> backgroundColorStack;
};

// Sets what all draws of a session have in common: its pages, its caches and its colours.
void fillRenderContext(PagedSession& session, qro_ctrl::ActionListeners& listeners,
                       WriteRenderContext& context);
// The same with pages that the caller has, which takes no lock.
void fillRenderContext(PagedSession& session, PageFlowLayout* pages,
                       qro_ctrl::ActionListeners& listeners, WriteRenderContext& context);
// Sets what the editor shows besides the document. The session mode isn't that of page output.
void setEditorRenderingContext(PagedSession* session, WriteDocumentView& view,
                               WriteRenderContext& context);
// Finds the table and the cells that are selected, or hold the caret.
void SetSelectedTableNode(WriteRenderContext& context, PagedSession* session);

}  // namespace qro_write_ctrl
