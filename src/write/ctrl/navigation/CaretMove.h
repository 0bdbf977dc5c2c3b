#pragma once

#include <optional>

#include "common/graphics/Rect.h"
#include "ctrl/layout/NavigationKey.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class PageFlowLayout;
class WriteDocumentSession;

// Where a key moves the caret to, or the end of the selection. The layout tree stays locked while
// it works.
class CaretMove {
public:
    struct Keys {
        qro_ctrl::NavigationKey key;  // of the keyboard: the left one points to the left
        bool extend;                  // the selection, instead of leaving it
        bool byWord;                  // or by paragraph, page or to the edges of the story
    };

    // The session has pages and a focus range. Keys that scroll by a view have asked for its upper
    // edge, in twips of the page flow, which may lie behind the last page.
    CaretMove(WriteDocumentSession& session, const Keys& keys, float viewTop = 0);

    // Nothing where there is no place to go to.
    std::optional<Range> Find();

private:
    using Target = std::optional<Range>;

    Target FindByCharacter();
    Target FindByWord();
    // Where a move by word or paragraph from a position ends, shown or not; -1 for nowhere.
    int FindWordEdge(int from) const;
    // The first place for a caret at or behind a position, or the last one before it.
    Target FindShown(int position, bool forward) const;
    Target FindLineEdge();
    Target FindStoryEdge() const;
    Target FindPageStart();
    // The first line below the upper edge of the view.
    Target FindInView();
    Target FindAt(float x, float y, int page) const;
    // In twips of the page flow; nothing for a place that isn't shown.
    std::optional<qro_graphics::Rect> FindCaret(const Range& range) const;
    // Leaves the result of a field, unless the caret would leave its line as well.
    void LeaveFieldResult(Range& range) const;

    // A caret, or the selection with this end. The edge in the middle of a line belongs to what is
    // selected.
    Range MoveTo(int position) const;
    Range MoveTo(int storyId, int position) const;
    // Holds a caret before the end of its story and outside of fields; a selection, inside its cell
    // and around fields. Nothing for one that would leave the cell.
    Target Confirm(Range range) const;
    int GetSize() const;

    WriteDocumentSession& session_;
    const Keys keys_;
    const float viewTop_;
    const Range focus_;
    const WriteSelection::Type type_;
    bool coversFields_ = false;  // the target is final, as far as fields go
    const qro_write::Story& story_;
    PageFlowLayout& pages_;
};

}  // namespace qro_write_ctrl
