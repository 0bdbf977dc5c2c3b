#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "common/graphics/Point.h"
#include "ctrl/actions/IActionListener.h"
#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/ContextStack.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/model/Forward.h"

namespace qro_ctrl {
class AbstractLayout;
}
namespace qro_drawing {
class TextFormat;
}
namespace qro_drawing_ctrl {
class LayoutContext;
}
namespace qro_math_ctrl {
class MathLayoutBuilder;
}
namespace qro_renderer {
class CompatSpaceWidth;
class FontSizeStorage;
}  // namespace qro_renderer
namespace qro_text {
class CompositeNode;
}
namespace qro_write_filter {
class WriteFormatResolveHandler;
}

namespace qro_write_ctrl {

struct AnchorInfo;
class CrossTableLayoutRef;
class EndNoteLayoutBuilder;
class FloatingContainerLayout;
class FloatingLayout;
class FloatingTableLayout;
class FootNoteLayoutBuilder;
class HeaderFooterLayoutBuilder;
class LineSplitter;
class NumberingContext;
class ParagraphLayout;
class ParagraphTabsCacheManager;
struct TableLayoutState;
class WriteDocumentSession;
class WriteDocumentView;
class WriteTextLayoutBuilder;

// The state of layout passes over one document, which every step of layout gets. A context belongs
// to one thread at a time. Stacks are pushed by scopes alone; single values that hold for a while
// are set through qro_base::ScopedValue.
//
// Headers, notes and text boxes are laid out in contexts of their own, which take over the settings
// of the calling one.
class LayoutContext : public qro_base::NonCopyable {
public:
    using LayoutResult = qro_write_ctrl::LayoutResult;
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    enum Mode : int {
        ORDINARY = 0,
        REFRESH = 1,  // holds the layout-tree mutex, and therefore never pauses
        PREVIEW = 2   // of table and list styles
    };

    struct ParagraphIndentInfo {
        float left = 0;
        float right = 0;
        float firstLine = 0;  // negative for a hanging indent
        float otherLines = 0;
    };

    // Consecutive paragraphs with the same border and indents stand in one box.
    struct ParagraphBorderInfo {
        int index = -1;  // in the border pool, -1 while no box is open
        float left = 0;  // the indents
        float right = 0;
        float firstLine = 0;
        float leftSpace = 0;  // what each side takes
        float topSpace = 0;
        float rightSpace = 0;
        float bottomSpace = 0;
        ParagraphLayout* lastParagraph = nullptr;
        bool topPending = false;  // the next paragraph draws the upper edge
    };

    // Consecutive shaded paragraphs with the same indents touch.
    struct ParagraphShadeInfo {
        int index = -1;  // -1 while no group is open
        float left = 0;
        float right = 0;
        float firstLine = 0;
        ParagraphLayout* lastParagraph = nullptr;
    };

    // The last paragraph, which can still give back its space after. The cursors are the
    // container's own variables; null where it gave none.
    struct PreviousParagraph {
        ParagraphLayout* layout = nullptr;
        DIRECTION direction = qro_text::TextDirectionValue::LR_TB;
        float* x = nullptr;
        float* y = nullptr;
        float* remaining = nullptr;
        bool interrupted = false;  // something else stands between it and the next paragraph
        bool contextualSpacing = false;
        bool spaceAfterAuto = false;
        float spaceAfter = 0;
        int styleIndex = -1;
        int numberingIndex = -1;
    };

    // What line building tells about the line in progress. Paragraphs reset it for every line.
    struct LineInfo {
        enum Pass : int {
            FIRST_BUILD = 0,
            AFTER_ANCHORS = 1,  // again, now that its floating objects have a place
            INTO_BLOCKS = 2     // again, into the gaps between floating objects
        };

        bool splittingSupported = false;  // floating objects may split the line
        int pass = FIRST_BUILD;
        int anchoredCount = 0;  // the objects for which the line has to be built again
        int skippedCount = 0;   // those that wait for the last pass
        int metCount = 0;       // those that have a place already
        std::vector<FloatingLayout*> floatingLayouts;       // laid out for this line; not owned
        std::vector<qro_write::ShapeNode*> deferredShapes;  // laid out after the line
        bool hasInlineObject = false;
        bool endedByBreakMark = false;

        void Reset() {
            pass = FIRST_BUILD;
            anchoredCount = skippedCount = metCount = 0;
            floatingLayouts.clear();
            hasInlineObject = endedByBreakMark = false;
        }
    };

    LayoutContext(WriteDocumentSession& session, Mode mode);
    ~LayoutContext() override;

    WriteDocumentSession& GetSession() const { return session_; }
    WriteDocumentView& GetDocumentView() const { return view_; }
    qro_write::Document& GetDocument() const { return document_; }
    qro_write::FormatManager& GetFormatManager() const;
    // The story's root node.
    qro_text::CompositeNode* GetBodyNode() const { return bodyNode_; }
    qro_write_filter::WriteFormatResolveHandler& GetFormatResolver() const {
        return *formatResolver_;
    }
    // For the formats of list numbers.
    qro_write_filter::WriteFormatResolveHandler& GetNumberingFormatResolver();
    qro_renderer::FontSizeStorage& GetFontSizeStorage() const;
    ParagraphTabsCacheManager& GetTabsCache() const;
    // Null when the document has no compatibility settings.
    const qro_write::CompatibilityProperties* GetCompatSettings() const { return compatSettings_; }
    // Null unless the document asks for it.
    qro_renderer::CompatSpaceWidth* GetCompatSpaceWidth() const { return compatSpaceWidth_.get(); }
    // For the layouts of shapes.
    qro_drawing_ctrl::LayoutContext& GetShapeLayoutContext() const { return *shapeLayoutContext_; }

    // Made on first use.
    HeaderFooterLayoutBuilder& GetHeaderFooterLayoutBuilder();
    WriteTextLayoutBuilder& GetTextLayoutBuilder();
    qro_math_ctrl::MathLayoutBuilder& GetMathLayoutBuilder();

    // The drawing with the shapes of the story being laid out; null when there is none.
    qro_write::DrawingContainer* GetDrawingContainer() const;

    // Whether readers leave out hidden text.
    bool IsSkipHidden() const;
    // Takes over the mode, the document grid and the page number of the context that calls this
    // one.
    void AdoptSettings(const LayoutContext& caller);

    // Makes a story current: its length and its list numbers. A negative id is the main story.
    class StoryScope {
    public:
        StoryScope(LayoutContext& context, int storyId);
        StoryScope(const StoryScope&) = delete;
        StoryScope& operator=(const StoryScope&) = delete;
        ~StoryScope();

    private:
        LayoutContext& context_;
    };
    [[nodiscard]] StoryScope PushStoryId(int storyId) { return StoryScope(*this, storyId); }
    // Of the innermost story, -1 for the main one.
    int GetStoryId() const { return storyIds_.empty() ? -1 : storyIds_.back(); }
    // Null when none is current, or the document has lost it.
    qro_write::Story* GetStory() const;

    // Stacks, for the innermost of what is being laid out.

    // The absolute position of layouts. PushOrigin takes one relative to the innermost.
    ContextStack<qro_graphics::Point> origins;
    [[nodiscard]] ContextStack<qro_graphics::Point>::Scope PushOrigin(float x, float y) {
        return origins.Push(origins.Top() + qro_graphics::Point(x, y));
    }
    ContextStack<qro_text::CompositeNode*> rootNodes;   // of stories
    ContextStack<DIRECTION> textDirections;             // of sections, headers and text boxes
    ContextStack<FloatingContainerLayout*> containers;  // pages and cells
    ContextStack<AnchorInfo*> anchors;                  // of the containers
    ContextStack<TableLayoutState*> tables;
    ContextStack<DIRECTION> cellTextDirections;

    // The pass. The caller sets what limits it, and who hears of it.

    Mode mode;
    qro_ctrl::ActionListeners* listeners = nullptr;
    int pageBudget = -1;                 // how many pages may still be added, -1 for any number
    int targetPosition = -1;             // in the body; must be laid out before the pass may stop
    int pausePollInterval = 600000;      // microseconds
    bool refreshTableNumbering = false;  // of tables that were laid out before
    // Told to stop: every level ends as soon as it sees it.
    bool forceStopped = false;
    // Null outside a pass. The splitter and the builders belong to whoever runs it.
    LineSplitter* lineSplitter = nullptr;
    FootNoteLayoutBuilder* footNoteBuilder = nullptr;
    EndNoteLayoutBuilder* endNoteBuilder = nullptr;

    // Tables that go on in the next column or on the next page.
    CrossTableLayoutRef* pendingCrossTable = nullptr;
    FloatingTableLayout* pendingFloatingTable = nullptr;
    // The floating object that has to move from this page to the next.
    FloatingLayout* overflowedFloatingLayout = nullptr;

    // The story.

    NumberingContext* numberingContext = nullptr;
    int storyLength = 0;

    // The page.

    int pageNumber = 0;        // from 1, by its place in the document
    float pageBodyHeight = 0;  // -1 when the margins leave none
    bool pageStart = true;     // nothing has been placed yet
    bool afterBreak = true;    // what follows starts behind a page or section break

    // The section. Pitches are twips.

    const qro_write::SectionProperties* currentSectionProperties = nullptr;
    int gridType = 2;  // a SectionProperties::GRID_TYPE
    int gridLinePitch = 0;
    int gridCharPitch = 0;
    float charGridPitch = 0;  // 0 without a grid of characters
    float charGridHalfPitch = 0;
    bool snapToCharGrid = false;  // characters fill whole cells
    float columnWidth = 0;
    bool columnBreakEnded = false;  // the last column
    // Where the column has to end, whatever room it has; -1 for nowhere.
    int columnEnd = -1;
    bool lastParagraphRtl = false;  // of the column before, or of the last page
    // The next section belongs on another page.
    bool sectionBreakHold = false;
    // The last section break stands on a line of its own.
    bool sectionBreakAlone = false;
    // The layout whose width notes take; null for that of the paragraph.
    const qro_ctrl::AbstractLayout* noteWidthLayout = nullptr;

    // Text frames: the index of the one being filled, -1 for none, and whether the cells of a table
    // keep it up to date.
    int currentFrameIndex = -1;
    bool frameTracking = true;

    // Paragraphs.

    ParagraphIndentInfo indentInfo;
    ParagraphBorderInfo borderInfo;
    ParagraphShadeInfo shadeInfo;
    PreviousParagraph previousParagraph;
    // No paragraph stands above what follows, and no box or shade is open.
    void ResetParagraphs() {
        borderInfo = {};
        shadeInfo = {};
        previousParagraph = {};
    }
    bool inCell = false;         // a table cell lays out its paragraphs
    bool notesDeferred = false;  // whoever places the text also places its footnotes
    bool stopAfterLine = false;  // the next line is placed whatever its height, and then no more
    bool clearingBreak = false;  // the line before ended with RESULT_CLEARING_BREAK
    bool breaksIgnored = false;  // page, column and section breaks take no room
    bool pageBreaksSuppressed = false;
    // Of the text box being laid out.
    const qro_drawing::TextFormat* textFormat = nullptr;

    // Lines.

    LineInfo line;
    bool lineFull = false;  // the last item ended because the line has no room left

private:
    void SelectStory();

    WriteDocumentSession& session_;
    qro_write::Document& document_;
    WriteDocumentView& view_;
    qro_text::CompositeNode* bodyNode_;
    const qro_write::CompatibilityProperties* compatSettings_;
    std::vector<int> storyIds_;
    std::unique_ptr<qro_write_filter::WriteFormatResolveHandler> formatResolver_;
    std::unique_ptr<qro_write_filter::WriteFormatResolveHandler> numberingFormatResolver_;
    std::unique_ptr<qro_renderer::CompatSpaceWidth> compatSpaceWidth_;
    std::unique_ptr<qro_drawing_ctrl::LayoutContext> shapeLayoutContext_;
    std::unique_ptr<HeaderFooterLayoutBuilder> headerFooterBuilder_;
    std::unique_ptr<WriteTextLayoutBuilder> textLayoutBuilder_;
    std::unique_ptr<qro_math_ctrl::MathLayoutBuilder> mathLayoutBuilder_;
};

}  // namespace qro_write_ctrl
