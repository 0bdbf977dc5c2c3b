#pragma once

#include <memory>
#include <vector>

#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/StoryContext.h"

namespace qro_write_ctrl {

struct AnchorInfo;
class EndNoteLayoutBuilder;
class FloatingContainerLayout;
class FloatingLayout;
class FloatingTableLayout;
class FootNoteLayoutBuilder;
class LineSplitter;
class WriteTextLayoutBuilder;

// The line being built: what its paragraph and page want of it, and what it tells them.
class LineContext : public StoryContext {
public:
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
        bool objectMoved = false;  // one that text goes round has followed the line to its place
        bool hasInlineObject = false;
        bool endedByBreakMark = false;
        bool isVisible = false;  // it holds more than blanks, breaks and anchors

        // A break with nothing else on its line stays where it is, however full the page.
        bool NeedsRoom(LayoutResult result) const { return isVisible || !EndsColumn(result); }

        void Reset() {
            pass = FIRST_BUILD;
            anchoredCount = skippedCount = metCount = 0;
            floatingLayouts.clear();
            objectMoved = hasInlineObject = endedByBreakMark = isVisible = false;
        }
    };

    ~LineContext() override;

    // Made on first use.
    WriteTextLayoutBuilder& GetTextLayoutBuilder();

    // What the line is asked for.

    bool inCell = false;         // a table cell lays out its paragraphs
    bool stopAfterLine = false;  // the next line is placed whatever its height, and then no more
    bool breaksIgnored = false;  // page, column and section breaks take no room
    bool pageBreaksSuppressed = false;
    float charGridPitch = 0;      // twips, 0 without a grid of characters
    bool snapToCharGrid = false;  // characters fill whole cells

    // What it tells.

    LineInfo line;
    bool lineFull = false;  // the last item ended because the line has no room left
    // The next section belongs on another page.
    bool sectionBreakHold = false;
    // The last section break stands on a line of its own.
    bool sectionBreakAlone = false;
    // Told to stop: every level ends as soon as it sees it.
    bool forceStopped = false;

    // The floating objects and notes that it anchors.

    int pageNumber = 0;                                 // from 1, by its place in the document
    bool isOddPage = true;                              // by the number that it shows
    ContextStack<FloatingContainerLayout*> containers;  // pages and cells, the innermost last
    ContextStack<AnchorInfo*> anchors;                  // of the containers
    // Null outside a pass. The splitter and the builders belong to whoever runs it.
    LineSplitter* lineSplitter = nullptr;
    FootNoteLayoutBuilder* footNoteBuilder = nullptr;
    EndNoteLayoutBuilder* endNoteBuilder = nullptr;
    // The floating object that has to move from this page to the next.
    FloatingLayout* overflowedFloatingLayout = nullptr;
    // The one that goes on there.
    FloatingTableLayout* pendingFloatingTable = nullptr;

protected:
    LineContext(PagedSession& session, Mode mode);

private:
    std::unique_ptr<WriteTextLayoutBuilder> textLayoutBuilder_;
};

}  // namespace qro_write_ctrl
