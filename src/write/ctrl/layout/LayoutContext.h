#pragma once

#include <memory>

#include "ctrl/actions/IActionListener.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/ParagraphContext.h"

namespace qro_drawing {
class TextFormat;
}

namespace qro_write_ctrl {

class CrossTableLayoutRef;
class HeaderFooterLayoutBuilder;
struct TableLayoutState;

// The state of layout passes over one document. It grows from the inside to the outside, and each
// level of layout gets its own part, which holds those of the levels within it:
//
//   PassContext       what is fixed for a pass
//   StoryContext      the story, and the place in it
//   LineContext       lines, and the text and objects in them
//   ParagraphContext  paragraphs
//   LayoutContext     pages, sections, columns, tables, and whoever runs a pass
//
// A context belongs to one thread at a time. Stacks are pushed by scopes alone; single values that
// hold for a while are set through qro_base::ScopedValue.
//
// Headers, notes and text boxes are laid out in contexts of their own, which take over the settings
// of the calling one.
class LayoutContext final : public ParagraphContext {
public:
    using LayoutResult = qro_write_ctrl::LayoutResult;

    LayoutContext(PagedSession& session, Mode mode);
    ~LayoutContext() override;

    // Made on first use.
    HeaderFooterLayoutBuilder& GetHeaderFooterLayoutBuilder();

    // Takes over the mode, the document grid and the page number of the context that calls this
    // one.
    void AdoptSettings(const LayoutContext& caller);

    // The pass. The caller sets what limits it, and who hears of it.

    using PassContext::mode;
    using PassContext::pausePollInterval;
    qro_ctrl::ActionListeners* listeners = nullptr;
    int pageBudget = -1;                 // how many pages may still be added, -1 for any number
    int targetPosition = -1;             // in the body; must be laid out before the pass may stop
    bool refreshTableNumbering = false;  // of tables that were laid out before

    // The page.

    bool pageStart = true;   // nothing has been placed yet
    bool afterBreak = true;  // what follows starts behind a page or section break
    // The table that goes on in the next column or on the next page.
    CrossTableLayoutRef* pendingCrossTable = nullptr;

    // The section.

    const qro_write::SectionProperties* currentSectionProperties = nullptr;
    ContextStack<DIRECTION> textDirections;  // of sections, headers and text boxes
    int gridCharPitch = 0;                   // twips
    float columnWidth = 0;
    bool columnBreakEnded = false;  // the last column
    bool lastParagraphRtl = false;  // of the column before, or of the last page

    // Tables.

    ContextStack<TableLayoutState*> tables;
    ContextStack<DIRECTION> cellTextDirections;

    // Text frames: the index of the one being filled, -1 for none, and whether the cells of a table
    // keep it up to date.
    int currentFrameIndex = -1;
    bool frameTracking = true;

    // Of the text box being laid out.
    const qro_drawing::TextFormat* textFormat = nullptr;

private:
    std::unique_ptr<HeaderFooterLayoutBuilder> headerFooterBuilder_;
};

}  // namespace qro_write_ctrl
