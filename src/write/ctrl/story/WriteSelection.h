#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "common/graphics/Rect.h"
#include "write/ctrl/story/Range.h"

namespace qro_write_ctrl {

// What the user has selected in a document: a caret, stretches of text, tables or parts of them, or
// shapes. It owns its ranges, which lie in sets by story.
class WriteSelection {
public:
    enum Type : int {
        NOTHING = 0,
        SHAPES = 1,
        TABLE = 2,  // the focus range covers it
        ROWS = 3,   // one range each, all in the focus range's story
        CELLS = 5,  // one range each, all in the focus range's story
        TEXT = 6    // a caret, where the focus range is empty, or stretches of text
    };

    // Orders by the lower edge only: two ranges that begin at the same offset count as one.
    struct RangeComparator {
        using is_transparent = void;

        bool operator()(const std::unique_ptr<Range>& a, const std::unique_ptr<Range>& b) const {
            return a->GetLow() < b->GetLow();
        }
        bool operator()(const std::unique_ptr<Range>& a, int low) const {
            return a->GetLow() < low;
        }
        bool operator()(int low, const std::unique_ptr<Range>& b) const {
            return low < b->GetLow();
        }
    };

    // Moving the lower edge of a range past that of another one breaks the order: SetFocusEdges
    // doesn't.
    using Ranges = std::set<std::unique_ptr<Range>, RangeComparator>;

    WriteSelection() = default;
    // Deep copies, without the caret rectangle and the areas.
    WriteSelection(const WriteSelection& other);
    WriteSelection& operator=(const WriteSelection& other);
    virtual ~WriteSelection() = default;

    Type GetType() const { return type_; }
    void SetType(Type type) { type_ = type; }

    // Null for a story without a range. The sets are never empty.
    Ranges* GetRanges(int storyId);
    const Ranges* GetRanges(int storyId) const;
    // By story, in ascending order.
    const std::map<int, Ranges>& GetAllRanges() const { return ranges_; }

    // Takes ownership. A range that begins where another one of its story does isn't kept, unless
    // it becomes the focus; without either it is deleted at once.
    void AddRange(Range* range, bool makeFocus);
    void ClearRanges(int storyId);
    // Also clears the selected shapes. The type, the flags and the rectangles stay.
    void ClearAllRanges();
    // Moves the ranges of a story, and all selected shapes, to another story. Ranges that were
    // there are gone.
    void ChangeStoryId(int oldId, int newId);

    // The range that actions work on and the caret follows; may be null.
    const Range* GetFocusRange() const { return focusRange_; }
    // Moves the edges of the focus range, if there is one, and keeps the order of its set.
    void SetFocusEdges(int start, int end);
    // Selects nothing but a caret.
    void SetCaret(int storyId, int offset);

    // Move the focus within a story, if there is a range to move to, and answer the focus range.
    const Range* MoveFocusFirstRange(int storyId);
    const Range* MoveFocusLastRange(int storyId);
    const Range* MoveFocusNextRange(int storyId);
    const Range* MoveFocusPrevRange();

    // One range for each selected shape: its anchor, with the shape's id and container.
    std::vector<std::unique_ptr<Range>>& GetSelectedShapes() { return selectedShapes_; }
    const std::vector<std::unique_ptr<Range>>& GetSelectedShapes() const { return selectedShapes_; }

    // What was computed from the ranges. Whoever changes them clears it.
    void ClearSelectionArea();
    void ClearFloatingShapeSelectionArea() { floatingShapeSelectionArea_.clear(); }
    // The outlines of the selected floating shapes by page, in twips.
    std::map<int, std::vector<qro_graphics::Rect>>& GetFloatingShapeSelectionArea() {
        return floatingShapeSelectionArea_;
    }

    // Caches in twips of the page flow; null when they have to be computed.
    const qro_graphics::Rect* GetCaretRectangle() const {
        return caretRectangle_ ? &*caretRectangle_ : nullptr;
    }
    void SetCaretRectangle(const qro_graphics::Rect& rectangle) { caretRectangle_ = rectangle; }
    void ClearCaretRectangle() { caretRectangle_.reset(); }
    const qro_graphics::Rect* GetDotRectangle() const {
        return dotRectangle_ ? &*dotRectangle_ : nullptr;
    }
    void SetDotRectangle(const qro_graphics::Rect& rectangle) { dotRectangle_ = rectangle; }
    void ClearDotRectangle() { dotRectangle_.reset(); }

    // The page with the focus range, where searches in the layout begin; -1 when unknown.
    int GetAdjacentPageIndex() const { return adjacentPageIndex_; }
    void SetAdjacentPageIndex(int index) { adjacentPageIndex_ = index; }
    // The page of the dot rectangle.
    int GetDotPageIndex() const { return dotPageIndex_; }
    void SetDotPageIndex(int index) { dotPageIndex_ = index; }

    // Whether the selection was placed in a header or a footer.
    bool GetHeaderFooterEditing() const { return headerFooterEditing_; }
    void SetHeaderFooterEditing(bool editing) { headerFooterEditing_ = editing; }
    // Whether an input method is composing the text of the focus range.
    bool GetComposing() const { return composing_; }
    void SetComposing(bool composing) { composing_ = composing; }

    // The cells where a selection of cells began, and where it ends now.
    const Range& GetMarkRange() const { return markRange_; }
    void SetMarkRange(const Range& range) { markRange_ = range; }
    const Range& GetDotRange() const { return dotRange_; }
    void SetDotRange(const Range& range) { dotRange_ = range; }

    // The position whose horizontal place the caret keeps while it moves up and down, and its page.
    const Range* GetNavigationOrigin() const {
        return navigationOrigin_ ? &*navigationOrigin_ : nullptr;
    }
    void SetNavigationOrigin(const Range& range) { navigationOrigin_ = range; }
    void ClearNavigationOrigin() { navigationOrigin_.reset(); }
    int GetNavigationOriginPageIndex() const { return navigationOriginPageIndex_; }
    void SetNavigationOriginPageIndex(int index) { navigationOriginPageIndex_ = index; }

    // The shape whose text is being edited, -1 for none.
    int GetFocusedTextBox() const { return focusedTextBox_; }
    void SetFocusedTextBox(int shapeId) { focusedTextBox_ = shapeId; }

private:
    void SetFocusRange(Range* range);

    Type type_ = NOTHING;
    int adjacentPageIndex_ = -1;
    int dotPageIndex_ = -1;
    bool headerFooterEditing_ = false;
    bool composing_ = false;
    std::optional<qro_graphics::Rect> caretRectangle_;
    std::optional<qro_graphics::Rect> dotRectangle_;
    Range markRange_;
    Range dotRange_;
    std::map<int, Ranges> ranges_;
    Range* focusRange_ = nullptr;
    std::unique_ptr<Range> looseFocusRange_;  // the focus range, when it is in no set
    std::optional<Range> navigationOrigin_;
    int navigationOriginPageIndex_ = -1;
    std::vector<std::unique_ptr<Range>> selectedShapes_;
    int focusedTextBox_ = -1;
    std::map<int, std::vector<qro_graphics::Rect>> floatingShapeSelectionArea_;
};

}  // namespace qro_write_ctrl
