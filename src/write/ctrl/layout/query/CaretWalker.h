#pragma once

#include <vector>

#include "write/ctrl/story/Range.h"
#include "write/model/Forward.h"

namespace qro_text_ctrl {
class LineBlockItemLayout;
}

namespace qro_write_ctrl {

class M2VParam;
class NavigationParam;
class PageFlowLayout;
class PagedSession;
class WriteLineBlockLayout;

// Goes through the places of a story where the caret can stand, in the order of the text, whatever
// page, column, cell or frame shows them. There is one before every character that is shown; the
// caret passes the anchors of floating objects together with the character before them.
class CaretWalker {
public:
    // Looks on the nearest pages first.
    CaretWalker(PagedSession& session, const qro_write::Story& story, int page);

    // These answer whether there is such a place. With `extend` the caret goes behind the next
    // character, even if nothing follows in its line or in the story.
    bool MoveForward(int position, bool extend);
    bool MoveBackward(int position);
    // The first place at or behind a position, and the last one of the story.
    bool MoveToStart(int position);
    bool MoveToEnd();

    // Gives the place to a query.
    void Answer(NavigationParam& query) const;

private:
    // A character, and where the caret stands before it.
    struct Stop {
        int character;
        int position;
        bool opensPiece;  // of text, behind another one in the line
    };

    // The line with text at or behind a position, or before it.
    bool LoadLineFrom(int position);
    bool LoadLineBefore(int position);
    // The line, or the part of one, that shows a position. False if no page does.
    bool LoadLine(int position);
    void AddStops(const qro_write::Story& shown, qro_text_ctrl::LineBlockItemLayout& item);
    void AddStop(int character, int length, bool opensPiece);
    void TranslateStops(const M2VParam& query);
    std::vector<Stop>::const_iterator FindStop(int position) const;
    bool Stand(int position, Range::Bias bias);

    PagedSession& session_;
    const qro_write::Story& story_;
    PageFlowLayout* pages_;
    int page_;

    std::vector<Stop> stops_;  // of the line
    int lineStart_ = 0;
    int lineEnd_ = 0;
    int textEnd_ = 0;  // behind the last character that is shown
    qro_text::TextDirectionValue::DIRECTION direction_ = qro_text::TextDirectionValue::LR_TB;

    Range caret_;
};

}  // namespace qro_write_ctrl
