/*
 * Runs six loops of random calls against one open document, each meant for its own thread, so that
 * drawing, editing, selecting, asking and saving overlap. The loops share the engine, the document
 * id and the ended_ flag, while each draws its choices from the generator passed to it. Edit and
 * DrawPictures also touch the session itself, so they lease it anew each round and stop when they
 * get none. The others go by the id alone and run on until End is called, even while the document
 * is being closed.
 */
#include "BusyHost.h"

#include <chrono>
#include <iterator>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "EditCommands.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/filter/IExportFilterFactory.h"
#include "platform/graphics/WritePDFExport.h"
#include "support/TestPage.h"
#include "write/ctrl/queries/ContentsQueries.h"
#include "write/ctrl/queries/PageHyperlinks.h"
#include "write/ctrl/session/WriteSessionLease.h"
#include "write/model/Story.h"
#include "write/model/nodes/ShapeNode.h"

namespace thread_trial {

using qro_write_ctrl::WriteDocumentSession;
using qro_write_ctrl::WriteSessionLease;

namespace {

constexpr int WORD_PROCESSOR = 0;
constexpr int WIDTH = 360;
constexpr int HEIGHT = 640;

// Answers 0 to count - 1, so pick(random, 12) gives 0 to 11. The count must be above zero, as it
// is the divisor.
int pick(BusyHost::Random& random, int count) {
    return static_cast<int>(random() % static_cast<unsigned int>(count));
}

float pickLength(BusyHost::Random& random, int longest) {
    return static_cast<float>(pick(random, longest));
}

// In microseconds: a longest of 2000 sleeps for less than two milliseconds.
void rest(BusyHost::Random& random, int longest) {
    std::this_thread::sleep_for(std::chrono::microseconds(pick(random, longest)));
}

// -1 when the document has none.
int pickShape(BusyHost::Random& random, WriteDocumentSession& session) {
    // Keeps the stories and their shapes in place during the walk. The lock ends with the
    // function, so the shape may be gone when the caller uses its id.
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    std::vector<int> shapes;
    for (const auto& [id, story] : session.GetDocument()->GetStories()) {
        for (const qro_write::ShapeNode* anchor : story->GetShapeNodeList())
            shapes.push_back(anchor->GetShapeId());
    }
    return shapes.empty() ? -1 : shapes[pick(random, static_cast<int>(shapes.size()))];
}

}  // namespace

BusyHost::BusyHost(qro_ctrl::NativeInterface& engine, int docId, std::string folder)
    : engine_(engine),
      word_(static_cast<qro_write_ctrl::WriteNativeInterface&>(
          *engine.GetModuleNativeInterface(WORD_PROCESSOR))),
      id_(docId),
      folder_(std::move(folder)) {}

void BusyHost::Show(Random& random) {
    // The page keeps this size even after the engine has been told that the screen was turned.
    test_support::TestPage screen(WIDTH, HEIGHT);
    const auto draw = [&] {
        engine_.Draw(WORD_PROCESSOR, id_, screen.GetCanvas(), 0, 0, WIDTH, HEIGHT, WIDTH, HEIGHT);
    };
    while (!ended_) {
        // Seven of the twelve numbers fall to the default, so more than half of the rounds just
        // draw.
        switch (pick(random, 12)) {
            case 0:
                // From 0.3 to 3.2, as pickLength gives 0 to 29 and the division is one of floats.
                engine_.ChangeZoom(WORD_PROCESSOR, id_, 0.3f + pickLength(random, 30) / 10);
                break;
            case 1:
                pick(random, 2) ? engine_.OnSizeChanged(WIDTH, HEIGHT)
                                : engine_.OnSizeChanged(HEIGHT, WIDTH);
                break;
            case 2:
                word_.ChangePage(id_, pick(random, 20));
                break;
            case 3:
                // Moves by -400 to 399, so up about as often as down.
                engine_.MoveBy(WORD_PROCESSOR, id_, 0, pickLength(random, 800) - 400);
                break;
            case 4:
                // Pause and resume belong together around the drawing; without the second call the
                // job would stay paused.
                engine_.PauseBackgroundJob(WORD_PROCESSOR, id_);
                draw();
                engine_.ResumeBackgroundJob(WORD_PROCESSOR, id_);
                break;
            default:
                draw();
        }
        rest(random, 2000);
    }
}

void BusyHost::DrawPictures(Random& random) {
    constexpr float SIZE = 200;
    test_support::TestPage picture(SIZE, SIZE);
    while (!ended_) {
        // pickShape reads the session directly, so the lease is held for the whole round. An empty
        // one means that the document is no longer to be had, and the thread ends.
        const WriteSessionLease session(engine_.GetActionContext(WORD_PROCESSOR)->Acquire(id_));
        if (!session)
            return;
        // May be -1, which the first two cases pass on as it is.
        const int shape = pickShape(random, *session);
        switch (pick(random, 5)) {
            case 0:
                word_.DrawShape(id_, picture.GetCanvas(), shape, 2, SIZE, SIZE);
                break;
            case 1:
                word_.DrawOverlayShape(id_, picture.GetCanvas(), shape, 2, SIZE, SIZE);
                break;
            case 2:
                word_.DrawPreviewTable(id_, u"Table Grid", 3, 3, picture.GetCanvas(), SIZE, SIZE);
                break;
            default:
                // The page isn't compared with the page count, so a short document is also asked
                // for pages it doesn't have.
                word_.DrawPage(id_, picture.GetCanvas(), pick(random, 12), 2, SIZE, SIZE);
        }
        rest(random, 10000);
    }
}

void BusyHost::Edit(Random& random) {
    const auto commands = edit_trial::GetEditCommands();
    while (!ended_) {
        const WriteSessionLease session(engine_.GetActionContext(WORD_PROCESSOR)->Acquire(id_));
        if (!session)
            return;
        // Without pages there is no layout to select in yet, so the round is given up and tried
        // again after a short rest.
        if (session->GetDocumentView()->GetPageCount() == 0) {
            rest(random, 2000);
            continue;
        }
        // One round in four undoes 1 to 5 steps and redoes 0 to 4. The two numbers are
        // independent: three steps undone may be followed by one redone, or by four asked for.
        if (pick(random, 4) == 0) {
            engine_.Undo(WORD_PROCESSOR, id_, 1 + pick(random, 5), true);
            engine_.Redo(WORD_PROCESSOR, id_, pick(random, 5), true);
        }
        // Takes its seed from this thread's generator, so each round selects differently.
        edit_trial::Editor editor(engine_, *session, random());
        const auto& command = commands[pick(random, static_cast<int>(commands.size()))];
        // The commands look at what is selected, which other threads change, too.
        const auto turn = session->TakeTurn();
        // One turn has to cover both calls. With a turn for each, another thread could change the
        // selection between them.
        editor.SelectAnything();
        command.run(editor);
    }
}

void BusyHost::Select(Random& random) {
    while (!ended_) {
        const float x = pickLength(random, WIDTH);
        const float y = pickLength(random, HEIGHT);
        switch (pick(random, 7)) {
            case 0:
                word_.RemoveSelection(id_);
                break;
            case 1:
                // SelectPosition takes no coordinates, so the position has to be told first.
                engine_.InformPosition(WORD_PROCESSOR, id_, x, y, false, false, false);
                engine_.SelectPosition(WORD_PROCESSOR, id_);
                break;
            case 2:
                // The numbers are drawn separately, so the second can be the smaller one, as in
                // 150 and 20.
                word_.SetRange(id_, pick(random, 200), pick(random, 2000));
                break;
            case 3:
                // Looks for a single letter from a to z. Replace isn't told what to look for, so
                // it has to come after Find.
                word_.Find(id_, std::u16string(1, static_cast<char16_t>(u'a' + pick(random, 26))),
                           false, false, 0);
                word_.Replace(id_, u"so", 0);
                break;
            case 4:
                word_.SelectShape(id_, x, y, pick(random, 2));
                break;
            case 5:
                engine_.CopyContents(WORD_PROCESSOR, id_);
                break;
            default:
                word_.Layout(id_, pick(random, 4), 0);
        }
        rest(random, 10000);
    }
}

void BusyHost::Ask(Random& random) {
    while (!ended_) {
        // The list and the strings in it belong to the caller. The pointer frees only the list, so
        // the loop deletes each string, and it does nothing when there is no list.
        const std::unique_ptr<std::vector<std::pair<int, const std::u16string*>>> steps(
            engine_.GetUndoableActionEditList(WORD_PROCESSOR, id_));
        for (size_t step = 0; steps && step < steps->size(); ++step)
            delete (*steps)[step].second;
        // The answers are dropped; what counts is that these calls read the document while other
        // threads change it.
        word_.RefreshFormatStatus(id_);
        word_.GetSelectedText(id_);
        word_.GetClipContents(id_);
        word_.GetCaretBounds(id_);
        word_.GetCurrentPage(id_);
        word_.GetTableFormatStatus(id_);
        word_.GetSelectedShapeInfo(id_);
        word_.CheckShape(id_, pickLength(random, WIDTH), pickLength(random, HEIGHT));
        word_.MakePageHyperlinkInfos(id_, pick(random, 5), "");
        word_.FindTitleParagraphInfos(id_);
        engine_.CanDocumentBePreviewed(WORD_PROCESSOR, id_);
        engine_.SetDisplayCaret(WORD_PROCESSOR, id_, pick(random, 2));
        engine_.SetDisplaySelection(WORD_PROCESSOR, id_, pick(random, 2));
        rest(random, 10000);
    }
}

void BusyHost::Save(Random& random) {
    using Formats = qro_filter::IExportFilterFactory;
    constexpr int FORMATS[] = {Formats::DOC, Formats::DOCX, Formats::HTML, Formats::TEXT,
                               Formats::PDF};
    while (!ended_) {
        const int format = FORMATS[pick(random, static_cast<int>(std::size(FORMATS)))];
        // The name is just the number of the format, so a later save in the same format overwrites
        // the earlier one. Two hosts must not share a folder for that reason.
        engine_.Save(WORD_PROCESSOR, id_, (folder_ + std::to_string(format)).c_str(), format);
        // Pages are written as PDF in every round, whatever format was picked above.
        qro_ni::writeSaveAsPDF(engine_, WORD_PROCESSOR, id_, (folder_ + "pages.pdf").c_str(), 0, 5,
                               pick(random, 2), nullptr);
        // Up to a fifth of a second, much longer than the other loops rest.
        rest(random, 200000);
    }
}

}  // namespace thread_trial
