/*
 * Turns each text position into a point on a page and back again, then walks a caret through the
 * same text with the arrow keys. Each story gets its own checker, and all of them add to one
 * report. The taps come first, because they collect the characters that the walks start from and
 * have to pass. Whatever differs is recorded as a line of text and the check goes on, so one run
 * can list many faults. The lock on the layout tree is held throughout, since the places found
 * point into that tree.
 */
#include "support/CaretCheck.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <sstream>

#include "ctrl/layout/TextLayout.h"
#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/query/NavigationParam.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace test_support {

using namespace qro_write_ctrl;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_text::TextDirectionValue;

namespace {

// Start and end are the same position with the same bias, which makes the range a caret.
Range makeCaret(int storyId, int position, Range::Bias bias = Range::FORWARD) {
    return {storyId, position, position, bias, bias, -1, -1};
}

class StoryCheck {
public:
    // The page flow layout is dereferenced here, so CheckCarets tests it for null before. The size
    // is read once: the text must not change during the check.
    StoryCheck(WriteDocumentSession& session, const qro_write::Story& story, CaretReport& report)
        : session_(session),
          pages_(*session.GetDocumentView()->GetPageFlowLayout()),
          story_(story),
          size_(static_cast<int>(story.GetRootNode()->GetSize())),
          report_(report) {}

    // Replaces the selection of the session and doesn't restore it. Positions are tapped in rising
    // order, which keeps characters_ sorted and lets page_ follow the text.
    void Run() {
        // Headers, footers and the text of shapes are hit while they are edited.
        session_.GetSelection().ClearAllRanges();
        session_.GetSelection().AddRange(new Range(makeCaret(story_.GetId(), 0)), true);
        for (int position = 0; position < size_; ++position)
            Tap(position);
        // A story that shows no characters has no place to start a walk from, and front() needs
        // one.
        if (characters_.empty())
            return;
        WalkAlongText();
        // Down starts at the first character and up at the last, so that both have the whole text
        // before them.
        WalkAcrossLines(qro_ctrl::NAVIGATION_DOWN, characters_.front());
        WalkAcrossLines(qro_ctrl::NAVIGATION_UP, characters_.back());
    }

private:
    // Finds where the position is drawn, picks a point just behind that caret and asks which
    // position the point gives. Positions that have no place, or share one with another character,
    // are passed over without a fault.
    void Tap(int position) {
        M2VParam place(session_, makeCaret(story_.GetId(), position), true);
        // The search begins on the page of the position before. If that fails, the path left by
        // the first try is cleared and the search starts again from page 0.
        pages_.ModelToView(place, page_, true);
        if (!place.IsSuccess()) {
            place.context.hitPath.clear();
            pages_.ModelToView(place, 0, true);
        }
        if (!place.IsSuccess())
            return;
        // IsCutOff, Compare and the taps below all read page_ and direction_, so both are set
        // before any of them runs.
        page_ = place.context.pageIndex;
        direction_ = GetDirection(place);
        // The last layout of the chain is the innermost one. Equations have to leave here, because
        // the cast below takes that layout for a TextLayout without checking.
        if (place.context.hitChain.back()->GetType() == qro_ctrl::LayoutType::WRITE_MATH) {
            TapEquation(position, place);
            return;
        }
        const auto& items = place.context.GetLineBlockItems();
        // Items carry positions of the story that is laid out, so they are brought into the story
        // asked for before they are compared.
        const auto item = std::ranges::find_if(items, [&](const auto& candidate) {
            return place.ToAskedStory(candidate.pos) == position;
        });
        const auto* text =
            static_cast<const qro_text_ctrl::TextLayout*>(place.context.hitChain.back());
        if (item == items.end() || V2MParam::IsSkipItem(*item) ||
            (text->IsCS() && !item->clusterStart))
            return;
        // Recorded before the tests of width and cut-off: a character too narrow or hidden to be
        // tapped must still be passed by the caret.
        characters_.push_back(position);
        // The tap lands 1 behind the caret. In a character 4 wide that is a quarter of the way,
        // still nearer to its front than to its end.
        constexpr float LEAST_WIDTH = 4;
        const bool isInTextBox = story_.GetType() == qro_text::NODE_TEXTBOX;
        // From the text of one shape, a tap enters that of the next.
        if (std::abs(item->width) < LEAST_WIDTH || (isInTextBox && item->layout))
            return;

        // Near the left edge of the character. The rest of it may be cut off.
        const Point point = GetPointBehind(place.caretRect, std::copysign(1.0f, item->width));
        if (IsCutOff(place, point))
            return;
        // Counts taps, not characters, so it can be lower than the size of characters_.
        ++report_.characterCount;
        V2MParam tap(session_, point.x, point.y, 1);
        tap.selectShapes = tap.enterTextBoxes = isInTextBox;
        pages_.ViewToModel(tap, page_);
        Compare("tap", position, place, point, tap);
        if (!isInTextBox)
            return;
        // Text in a shape is asked a second time, as a drag that begins at the found place. This
        // query takes the place itself instead of a page.
        V2MParam drag(session_, point.x, point.y, 1);
        drag.selectShapes = drag.enterTextBoxes = false;
        pages_.ViewToModelForSelection(drag, place);
        Compare("drag", position, place, point, drag);
    }

    // Steps from the middle of the caret in the direction of the text. A caret at x 50 with width
    // 2 and step 1 gives x 52 in horizontal text. A negative step, from an item of negative width,
    // goes to the left and gives 50.
    Point GetPointBehind(const Rect& caret, float step) const {
        const Point point(caret.x + caret.width / 2, caret.y + caret.height / 2);
        switch (direction_) {
            case TextDirectionValue::BT_LR:
                return {point.x, point.y - step};
            case TextDirectionValue::TB_RL:
            case TextDirectionValue::TB_RL_V:
                return {point.x, point.y + step};
            default:
                return {point.x + step, point.y};
        }
    }

    // An equation is a single place, wherever it is hit.
    void TapEquation(int position, const M2VParam& place) {
        const qro_ctrl::AbstractLayout& equation = *place.context.hitChain.back();
        // Positions inside the equation are drawn by the same layout. Only the one where it begins
        // is tapped and expected in the walks.
        if (place.ToAskedStory(equation.GetPos()) != position)
            return;
        characters_.push_back(position);
        // Measured along the text, which is the height of the equation when the text is vertical.
        const float length = TextDirectionValue::IsVertical(direction_) ? equation.GetHeight()
                                                                        : equation.GetWidth();
        // Three quarters of the way in, a tap on a character would be nearer to its end. An
        // equation has to give its front position even there: with length 40 the point is 30
        // behind the caret.
        const Point point = GetPointBehind(place.caretRect, length * 0.75f);
        if (length <= 0 || IsCutOff(place, point))
            return;
        ++report_.characterCount;
        V2MParam tap(session_, point.x, point.y, 1);
        tap.selectShapes = false;
        pages_.ViewToModel(tap, page_);
        Compare("tap on an equation", position, place, point, tap);
    }

    // Accepts the asked position itself, a floating layout that lies over it, or another caret
    // that is really drawn at the point. Anything else becomes a fault.
    void Compare(const char* action, int position, const M2VParam& place, const Point& point,
                 V2MParam& answer) {
        // A tap on a copied header or footer answers with the story of the copy. It is changed to
        // the original first, because only original stories are checked and compared by id.
        adjustHeaderFooterInstanceToOriginalStoryId(session_, answer.result);
        const Range* found = answer.result.GetFocusRange();
        if ((found && found->end == position && found->storyId == story_.GetId()) ||
            IsCovered(place, answer) || (found && IsDrawnAt(*found, point)))
            return;
        std::ostringstream fault;
        fault << action << " at " << position << " on page " << page_ << " (" << point.x << ", "
              << point.y << ") gives " << (found ? found->end : -1) << " of story "
              << (found ? found->storyId : -1);
        AddFault(fault.str());
    }

    // By its cell, its frame or the page.
    bool IsCutOff(const M2VParam& place, const Point& point) const {
        // Looks at the right and bottom edges only, and a point on the edge still counts as
        // inside. The layout's own offset is added here, so parent is the origin of what contains
        // it.
        const auto isOutside = [&point](const qro_ctrl::AbstractLayout& layout,
                                        const Point& parent) {
            return point.x > parent.x + layout.GetX() + layout.GetWidth() ||
                   point.y > parent.y + layout.GetY() + layout.GetHeight();
        };
        // Grows into the offset of each layout on the path. Layouts at (10, 20) and then (5, 5)
        // give (15, 25) as the origin for the next one. Adding comes after the test, or a frame
        // would be moved by its own offset twice.
        Point parent;
        for (const qro_ctrl::AbstractLayout* layout : place.context.hitPath) {
            if (layout->GetType() == qro_ctrl::LayoutType::FLOATING_FRAME &&
                isOutside(*layout, parent))
                return true;
            parent = parent + Point(layout->GetX(), layout->GetY());
        }
        return place.dotRect.height < 0 || isOutside(*pages_.GetPage(page_), {}) ||
               isOutside(*place.context.container, place.context.containerOffset);
    }

    // Tables and frames beside the text may cover it, and each other.
    static bool IsCovered(const M2VParam& place, const V2MParam& tap) {
        // Compares layouts by address: a floating layout that the tap went through but the place
        // did not must lie on top.
        const auto& path = place.context.hitPath;
        return std::ranges::any_of(tap.context.hitChain, [&path](const auto* layout) {
            return LayoutUtils::IsFloatingLayout(*layout) &&
                   std::ranges::find(path, layout) == path.end();
        });
    }

    // Tables that are wider than their column stand over the text of the next one.
    bool IsDrawnAt(const Range& caret, const Point& point) const {
        // Asks where the answered caret is drawn and whether the point falls on the item behind
        // it. With the middle of the caret at 100 and an item width of -8, a point at 95 is 5 to
        // the left: the signs agree and 5 is within 8, so it is accepted.
        M2VParam place(session_, caret, false);
        pages_.ModelToView(place, page_, true);
        const Rect& found = place.caretRect;
        const float way = point.x - found.x - found.width / 2;
        const float width = place.context.itemWidth;
        return place.IsSuccess() && point.y >= found.y && point.y < found.y + found.height &&
               way * width >= 0 && std::abs(way) <= std::abs(width);
    }

    // The innermost paragraph decides, as later layouts on the path overwrite earlier ones.
    // Without a paragraph the text counts as left to right.
    static TextDirectionValue::DIRECTION GetDirection(const M2VParam& place) {
        auto direction = TextDirectionValue::LR_TB;
        for (const qro_ctrl::AbstractLayout* layout : place.context.hitPath) {
            if (layout->GetType() == qro_ctrl::LayoutType::PARAGRAPH)
                direction = static_cast<const ParagraphLayout*>(layout)->GetDirection();
        }
        return direction;
    }

    // The key that does in upright text what this one does in other text.
    static qro_ctrl::NavigationKey Turn(qro_ctrl::NavigationKey key,
                                        TextDirectionValue::DIRECTION direction) {
        // Tries the keys in the order of their values. The loop has no other end, so for every
        // direction some key from NAVIGATION_UP on must map to the one asked for.
        auto turned = qro_ctrl::NAVIGATION_UP;
        while (GetKeyTypeForTextFlow(direction, turned) != key)
            turned = static_cast<qro_ctrl::NavigationKey>(turned + 1);
        return turned;
    }

    // The places that a key leads to until it leads nowhere, or to the next note.
    std::vector<int> Walk(qro_ctrl::NavigationKey key, Range caret) {
        // Only the first move uses the direction left by the taps. Later ones take it from the
        // caret they reached, so the key is turned anew when the direction changes.
        caret.textDirection = direction_;
        std::vector<int> stops;
        int page = 0;
        for (;;) {
            NavigationParam move(session_, caret, Turn(key, caret.textDirection), false);
            pages_.GetNextPosition(move, page);
            if (!move.IsSuccess() || move.resultRange.storyId != story_.GetId())
                return stops;
            caret = move.resultRange;
            page = move.pageIndex;
            stops.push_back(caret.end);
            // A story of size 10 has at most 11 places, 0 to 10. A twelfth stop means that the
            // caret goes round in circles.
            if (stops.size() > static_cast<size_t>(size_) + 1) {
                AddFault("key " + std::to_string(key) + " never ends");
                return stops;
            }
        }
    }

    void WalkAlongText() {
        // Walk leaves out the place it starts from. If right leads nowhere, the way back starts at
        // the first character instead.
        std::vector<int> forward = Walk(qro_ctrl::NAVIGATION_RIGHT, makeCaret(story_.GetId(), 0));
        const int last = forward.empty() ? characters_.front() : forward.back();
        std::vector<int> backward =
            Walk(qro_ctrl::NAVIGATION_LEFT, makeCaret(story_.GetId(), last));
        // Brings both ways into the same order. Right from 0 over 1, 2, 3 and left from 3 over 2,
        // 1, 0 both become 0, 1, 2, 3 once the missing ends are added.
        std::ranges::reverse(backward);
        // The way back ends where the way there began, and lacks the place where it began itself.
        forward.insert(forward.begin(), backward.empty() ? last : backward.front());
        backward.push_back(last);
        report_.stopCount += static_cast<int>(forward.size());
        // Stops at the end of the shorter list as well, so both iterators are tested to notice a
        // way that is only longer.
        const auto [there, back] = std::ranges::mismatch(forward, backward);
        if (there != forward.end() || back != backward.end()) {
            AddFault("right comes to " +
                     (there != forward.end() ? std::to_string(*there) : "an end") +
                     " where left has been at " +
                     (back != backward.end() ? std::to_string(*back) : "an end"));
        }
        // Equal neighbours count too: 3, 5, 5 is a fault just like 5, 3.
        if (std::ranges::adjacent_find(forward, std::greater_equal()) != forward.end())
            AddFault("right goes back");

        // Each character needs a stop behind the character before it and not behind itself. After
        // 4, character 7 is fine with a stop at 6 or 7, but left out if the next stop is 8.
        // Starting at -1 lets a stop at 0 serve the first character.
        int before = -1;
        for (const int character : characters_) {
            const auto stop = std::ranges::upper_bound(forward, before);
            if (stop == forward.end() || *stop > character)
                AddFault("right leaves out " + std::to_string(character));
            before = character;
        }
    }

    void WalkAcrossLines(qro_ctrl::NavigationKey key, int start) {
        const std::vector<int> stops = Walk(key, makeCaret(story_.GetId(), start));
        // A set drops repeated positions, so a smaller size shows that one was reached twice.
        if (std::set(stops.begin(), stops.end()).size() != stops.size())
            AddFault("key " + std::to_string(key) + " comes to a line twice");
    }

    void AddFault(const std::string& fault) {
        report_.faults.push_back("story " + std::to_string(story_.GetId()) + " (type " +
                                 std::to_string(story_.GetType()) + "): " + fault);
    }

    WriteDocumentSession& session_;
    PageFlowLayout& pages_;
    const qro_write::Story& story_;
    const int size_;
    CaretReport& report_;
    // Page of the last position that was found, and the first one searched for the next.
    int page_ = 0;
    TextDirectionValue::DIRECTION direction_ = TextDirectionValue::LR_TB;
    // In rising order, including those too narrow or cut off to be tapped.
    std::vector<int> characters_;  // that are shown
};

}  // namespace

CaretReport CheckCarets(WriteDocumentSession& session) {
    CaretReport report;
    // Held until the report is returned, as the places keep pointers to layouts.
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    // Without a layout the report stays at zero counts and no faults, so callers have to look at
    // the counts to know that something was checked.
    if (!session.GetDocumentView()->GetPageFlowLayout())
        return report;
    for (const auto& [id, story] : session.GetDocument()->GetStories()) {
        // Pages may show copies of a header, but a caret stands in the header itself.
        if (!story->GetCopiedInstance())
            StoryCheck(session, *story, report).Run();
    }
    return report;
}

}  // namespace test_support
