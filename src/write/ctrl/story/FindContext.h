#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "base/NonCopyable.h"
#include "write/ctrl/story/FindInfoItem.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// What was searched for in a document, and what was found, by story. Steps from one match to the
// next go through the stories by kind and id, and around at the end.
//
// It is drawn: whoever changes it holds the layout-tree mutex.
class FindContext : public qro_base::NonCopyable {
public:
    // Which stories are searched depends on where the caret stands.
    enum Scope : int {
        SCOPE_NONE = 0,
        SCOPE_DOCUMENT = 1,
        SCOPE_TEXT_BOXES = 2,
        SCOPE_HEADERS_FOOTERS = 3,
        SCOPE_HEADER_FOOTER_TEXT_BOXES = 4,
        SCOPE_FOOTNOTE = 5,
        SCOPE_ENDNOTE = 6,
        SCOPE_COMMENT = 7
    };
    enum Direction : int { FORWARD = 0, BACKWARD = 1 };

    // Takes over what is searched for from a story, and answers whether that is something else than
    // before. The scope counts only if the selection has moved.
    bool SetContext(const qro_write::Document& document, const std::u16string& text, int storyId,
                    bool matchCase, bool wholeWord, Scope scope);
    bool IsFindInfoChanged(const std::u16string& text, bool matchCase, bool wholeWord) const;
    const std::u16string& GetText() const { return text_; }
    bool GetMatchCase() const { return matchCase_; }
    bool GetWholeWord() const { return wholeWord_; }

    // The matches of the current story; an empty list when there is none.
    FindInfoItem& GetFindInfoItem();
    const FindInfoItem& GetFindInfoItem() const;
    // Those of a story, by the type of its root; null when it has none.
    const FindInfoItem* GetFindInfoItem(int storyType, int storyId) const;
    // Makes a story current, for a search to add its matches.
    void SetStoryId(const qro_write::Document& document, int storyId);
    // The nearest match from a caret on becomes current, or the one before it when going forward: a
    // step then comes to it. Stories without matches are passed over.
    void SetFindInfoItem(const qro_write::Document& document, const Range& caret, int direction);
    // Forgets the stories without matches and goes to a story, or to the next one with matches.
    void UpdateFindInfoItem(const qro_write::Document& document, int storyId);
    void MoveNextItem();
    void MovePrevItem();
    bool IsInFirst() const { return current_ == items_.begin() && GetFindInfoItem().IsInFirst(); }
    bool IsInLast() const;

    // Of all stories.
    int GetTotal() const;
    int GetVisitCount() const;
    bool IsAllVisited() const { return GetTotal() > 0 && GetTotal() == GetVisitCount(); }
    // How many matches come before the current one.
    int GetOrder() const;
    std::vector<const Range*> GetAllFindRanges() const;
    // Nothing counts as seen any more. With `resetIndex` no match is current either, and steps
    // begin with the first story.
    void ResetVisitList(bool resetIndex);
    // Whether the range is the current match.
    bool CheckFocusedRange(const Range& range) const;

    // The match at an index of the current story was replaced, at a position, by text that is so
    // much longer. A story without further matches is left in the direction of the replacing.
    void RemoveFindRange(int index, int direction, const WriteSelection& selection, int position,
                         int delta);
    // Forgets the matches, and with `all` what was searched for.
    void Reset(bool all);

    // Where the search began.
    const Range& GetStartRange() const { return startRange_; }
    void SetStartRange(const Range& range) { startRange_ = range; }
    // What the last step has selected.
    const Range& GetLastSelectedRange() const { return lastSelectedRange_; }
    void SetLastSelectedRange(const Range& range) { lastSelectedRange_ = range; }
    // Where the search went that has selected it.
    Scope GetSearchedScope() const { return searchedScope_; }
    void SetSearchedScope(Scope scope) { searchedScope_ = scope; }
    // Whether a selection is still the match that a search has selected. Nobody has gone there
    // then, and the next text may stand anywhere.
    bool IsLastMatch(const Range& selected) const;
    // Whether the next edit replaces a match, and the others stay.
    bool GetReplacing() const { return replacing_; }
    void SetReplacing(bool replacing) { replacing_ = replacing; }
    void SetSelectionMoved(bool moved) { selectionMoved_ = moved; }

private:
    // By the type of the story's root and its id.
    using Items = std::map<std::pair<int, int>, FindInfoItem>;

    // The story, or the next one that is listed.
    void MoveTo(const qro_write::Document& document, int storyId);

    Items items_;
    Items::iterator current_ = items_.end();
    FindInfoItem noItem_;

    std::u16string text_;
    bool matchCase_ = false;
    bool wholeWord_ = false;
    Scope scope_ = SCOPE_NONE;
    Scope searchedScope_ = SCOPE_NONE;
    Range startRange_;
    Range lastSelectedRange_;
    bool replacing_ = false;
    bool selectionMoved_ = false;
};

}  // namespace qro_write_ctrl
