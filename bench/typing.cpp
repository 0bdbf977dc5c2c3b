// Types letters into long documents, in the middle or at the start, and prints how long each keeps
// the host waiting.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <string>
#include <thread>
#include <vector>

#include "GeneratedDocument.h"
#include "base/Log.h"
#include "ctrl/ModuleNativeInterface.h"
#include "ctrl/actions/ActionContext.h"
#include "host/HostInterface.h"
#include "platform/StartUp.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/navigation/CaretPlacement.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace {

namespace fs = std::filesystem;
using qro_write_ctrl::ActionId;
using qro_write_ctrl::Range;
using qro_write_ctrl::WriteDocumentSession;

constexpr int WORD_PROCESSOR = 0;
constexpr int LETTERS = 200;

enum class Place { START, MIDDLE };

// Puts the caret in front of the text there, and shows it.
void goTo(Place place, WriteDocumentSession& session) {
    const qro_write::Story& body = *session.GetDocument()->GetMainStory();
    const int size = static_cast<int>(body.GetRootNode()->GetSize());
    const int position = place == Place::MIDDLE ? size / 2 : 0;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        session.GetSelection().ClearAllRanges();
        session.GetSelection().AddRange(
            new Range(body.GetId(), position, position, Range::FORWARD, Range::FORWARD, -1, -1),
            true);
    }
    qro_write_ctrl::MoveToDotOrMark(session, session.GetActionListeners(), true, 0, false,
                                    qro_write_ctrl::CaretAlignment::MIDDLE);
}

// Milliseconds of each letter, in ascending order.
std::vector<double> typeLetters(qro_ctrl::NativeInterface& engine, WriteDocumentSession& session) {
    using Clock = std::chrono::steady_clock;
    const std::u16string letter = u"x";
    std::vector<double> times;
    for (int count = 0; count < LETTERS; ++count) {
        // Between two letters, what the engine has counted and measured goes out of date.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        const int caret = session.GetSelection().GetFocusRange()->end;
        const auto start = Clock::now();
        engine.Run(WORD_PROCESSOR, ActionId::REPLACE_TEXT,
                   static_cast<int>(session.GetDocumentId()), caret, caret, letter, 1, 0, false,
                   true, false);
        times.push_back(std::chrono::duration<double, std::milli>(Clock::now() - start).count());
    }
    std::sort(times.begin(), times.end());
    return times;
}

// False when the document can't be written.
bool measure(const char* name, const bench::GeneratedDocument& content, const fs::path& folder,
             Place place = Place::MIDDLE) {
    const std::string path = folder / "typing.docx";
    if (!content.Write(path))
        return false;
    qro_host::Progress progress;
    qro_host::HostNotifier notifier(progress);
    qro_host::HostInterface engine(notifier);
    engine.Open(WORD_PROCESSOR, path.c_str(), "",
                engine.GetModuleNativeInterface(WORD_PROCESSOR)->GetFileType(path.c_str()), "UTF-8",
                folder.c_str(), false);
    notifier.TakeEndStatus();
    const int id = notifier.GetDocumentId();
    auto& session = static_cast<WriteDocumentSession&>(
        *engine.GetActionContext(WORD_PROCESSOR)->GetDocumentSession(id));
    session.GetDocumentView()->SetSize(1080, 1920);
    session.GetDocumentView()->SetZoom(1);
    engine.Run(WORD_PROCESSOR, ActionId::LAYOUT, id, false, 0);
    goTo(place, session);
    const std::vector<double> times = typeLetters(engine, session);
    std::printf("%-14s %4d pages, %d letters: median %7.2f ms, longest %7.2f ms\n", name,
                session.GetDocumentView()->GetPageCount(), LETTERS, times[LETTERS / 2],
                times.back());
    engine.Close(WORD_PROCESSOR, id);
    return true;
}

}  // namespace

int main() {
    qro_base::SetLogging(false);
    const fs::path folder = fs::temp_directory_path() / "qro-bench";
    fs::create_directories(folder);
    bench::GeneratedDocument text;
    for (int count = 0; count < 8500; ++count)
        text.AddParagraph();
    bench::GeneratedDocument table;
    table.AddNumberedTable(3000);
    bench::GeneratedDocument heading;
    heading.AddTable(8000);
    bench::GeneratedDocument tables;
    for (int count = 0; count < 500; ++count) {
        tables.AddParagraph();
        tables.AddNumberedTable(10);
    }
    bench::GeneratedDocument longText;
    for (int count = 0; count < 42500; ++count)
        longText.AddParagraph();
    if (!qro_ni::StartUp(folder.string()) || !measure("text", text, folder) ||
        !measure("long text", longText, folder, Place::START) ||
        !measure("long table", table, folder) ||
        !measure("heading row", heading, folder, Place::START) ||
        !measure("many tables", tables, folder)) {
        std::fputs("No fonts were found, or a document can't be written.\n", stderr);
        return 1;
    }
}
