/*
 * Finds what a command changes on the page without telling the host to draw it again. The page is
 * drawn into a picture before and after the command, and the two are compared pixel by pixel
 * outside the rectangle that the engine reports. The order in Run matters: layout and scrolling
 * come first, then the reported rectangle is emptied, and only then is the first picture taken. A
 * mismatch ends up as text in the fault, which later runs leave as it is.
 */
#include "RedrawCheck.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/session/WriteNativeInterface.h"

namespace edit_trial {

using qro_graphics::Rect;
using test_support::TestPage;

namespace {

constexpr int WORD_PROCESSOR = 0;
constexpr int WIDTH = 600;
constexpr int HEIGHT = 800;

// Rounding may shade the edge of a glyph a little differently.
bool isSame(unsigned int a, unsigned int b) {
    // Each of the four bytes of a colour is compared by itself: 0x10 and 0x18 differ by 8 and
    // pass, 0x10 and 0x19 differ by 9 and don't.
    constexpr int TOLERANCE = 8;
    for (int shift = 0; shift < 32; shift += 8) {
        if (std::abs(static_cast<int>(a >> shift & 0xFF) - static_cast<int>(b >> shift & 0xFF)) >
            TOLERANCE)
            return false;
    }
    return true;
}

std::string describe(const Rect& bounds) {
    return std::to_string(static_cast<int>(bounds.x)) + "," +
           std::to_string(static_cast<int>(bounds.y)) + " to " +
           std::to_string(static_cast<int>(bounds.x + bounds.width)) + "," +
           std::to_string(static_cast<int>(bounds.y + bounds.height));
}

}  // namespace

bool RedrawCheck::Run(const std::function<bool()>& command) {
    qro_write_ctrl::WriteDocumentView& view = *session_.GetDocumentView();
    const int id = static_cast<int>(session_.GetDocumentId());
    engine_.Run(WORD_PROCESSOR, qro_write_ctrl::ActionId::LAYOUT, id, false, 0);
    static_cast<qro_write_ctrl::WriteNativeInterface&>(
        *engine_.GetModuleNativeInterface(WORD_PROCESSOR))
        .MoveToDotOrMark(id, true);
    // Emptied after the layout and the scrolling, so that a width above 0 later on comes from the
    // command and not from these preparations.
    view.SetModifiedRectangle({});
    // Taken after the move to the caret, so that this scrolling doesn't count as a move by the
    // command.
    const std::pair corner(view.GetX(), view.GetY());
    const std::unique_ptr<TestPage> before = Draw();
    const bool isDone = command();
    // The host draws everything when it is told nothing, or when the view has moved.
    if (view.GetModifiedRectangle().width > 0 && corner == std::pair(view.GetX(), view.GetY()))
        Compare(*before, *Draw());
    // This is the command's own answer; a mismatch doesn't change it and shows only in the fault.
    return isDone;
}

std::unique_ptr<TestPage> RedrawCheck::Draw() {
    // Pictures come a little later, and the host is told of them.
    session_.GetDrawingCacheRequester().RequestCache(-1, -1);
    // Without waiting, a picture that arrives between the two drawings would look like a change
    // made by the command.
    session_.WaitForWorkers(qro_write_ctrl::WriteDocumentSession::DRAWING_CACHE);
    auto page = std::make_unique<TestPage>(WIDTH, HEIGHT);
    // The caret and the selection move with many edits and would show up as differences, so they
    // are hidden while drawing.
    session_.SetDisplaySelection(false);
    session_.SetDisplayCaret(false);
    engine_.Draw(WORD_PROCESSOR, static_cast<int>(session_.GetDocumentId()), page->GetCanvas(), 0,
                 0, WIDTH, HEIGHT, WIDTH, HEIGHT);
    session_.SetDisplaySelection(true);
    session_.SetDisplayCaret(true);
    return page;
}

void RedrawCheck::Compare(const TestPage& before, const TestPage& after) {
    const Rect told = static_cast<qro_write_ctrl::WriteNativeInterface&>(
                          *engine_.GetModuleNativeInterface(WORD_PROCESSOR))
                          .GetModifiedBounds(static_cast<int>(session_.GetDocumentId()));
    // The box starts inside out, so the first stale pixel sets all four sides. If right is still 0
    // at the end, there was none.
    int left = WIDTH, top = HEIGHT, right = 0, bottom = 0;
    for (int y = 0; y < HEIGHT; ++y) {
        for (int x = 0; x < WIDTH; ++x) {
            const bool isDrawnAnew =
                x >= told.x && x < told.x + told.width && y >= told.y && y < told.y + told.height;
            if (isDrawnAnew || isSame(before.GetColor(x, y), after.GetColor(x, y)))
                continue;
            left = std::min(left, x);
            top = std::min(top, y);
            // Right and bottom lie one behind the last stale pixel: a single one at x = 10 gives
            // left 10, right 11 and so a width of 1.
            right = std::max(right, x + 1);
            bottom = std::max(bottom, y + 1);
        }
    }
    // Only the first mismatch is kept, and the pictures saved below belong to it.
    if (right == 0 || !fault_.empty())
        return;
    const Rect stale(static_cast<float>(left), static_cast<float>(top),
                     static_cast<float>(right - left), static_cast<float>(bottom - top));
    fault_ = "redraws " + describe(told) + ", but also changes " + describe(stale);
    if (const char* folder = std::getenv("PICTURES")) {
        before.SavePicture(folder + std::string("/before.png"));
        after.SavePicture(folder + std::string("/after.png"));
    }
}

}  // namespace edit_trial
