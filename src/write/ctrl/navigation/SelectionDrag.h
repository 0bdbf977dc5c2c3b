#pragma once

#include <optional>

#include "common/graphics/Point.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Forward.h"

namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// What a finger does that drags.
struct SELECTION_EVENT {
    enum Enum : unsigned int { DOWN = 0, MOVE = 1, UP = 2 };
};

// Extends a selection to the point under a finger, or moves the caret there. Text stays in its
// story and its cell, tables in the way are taken as a whole, and cells are selected by the
// rectangle. The layout tree stays locked while it works.
class SelectionDrag {
public:
    // The finger drags over the text from where the selection began, or by one of its handles.
    enum class Grip { TEXT, START_HANDLE, END_HANDLE };

    // The session has pages and a focus range.
    SelectionDrag(WriteDocumentSession& session, Grip grip);

    // Remembers the end that stays, or its cell, for the moves that follow.
    void Begin();
    // The point is in twips of the page flow. False where nothing changes.
    bool MoveTo(qro_graphics::Point point, bool isLast);

private:
    std::optional<Range> FindHit(qro_graphics::Point point) const;
    void LeaveField(WriteSelection& hit) const;
    bool MoveCaret(const Range& hit);
    bool SelectInTables(Range& hit, bool isLast, bool& isDone);
    bool SelectToTable(const qro_write::TableNode& table);
    bool SelectText(int position);
    void Select(Range range);

    WriteDocumentSession& session_;
    WriteSelection& selection_;
    const Grip grip_;
    const Range focus_;
    const qro_text::CompositeNode& root_;
    int fixedEnd_;
};

}  // namespace qro_write_ctrl
