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
#include "OpenDocument.h"
#include "write/ctrl/navigation/CaretPlacement.h"
#include "write/model/Story.h"

namespace {

namespace fs = std::filesystem;
using qro_write_ctrl::ActionId;
using qro_write_ctrl::Range;
using qro_write_ctrl::WriteDocumentSession;

// With the pause of 20 ms before each letter, a document takes at least 4 seconds.
constexpr int LETTERS = 200;

enum class Place { START, MIDDLE };

// Puts the caret in front of the text there, and shows it.
void goTo(Place place, WriteDocumentSession& session) {
    const qro_write::Story& body = *session.GetDocument()->GetMainStory();
    const int size = static_cast<int>(body.GetRootNode()->GetSize());
    const int position = place == Place::MIDDLE ? size / 2 : 0;
    {
        // The selection is changed under the mutex of the layout tree. The block ends before
        // MoveToDotOrMark, so that it isn't called with the mutex held.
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
std::vector<double> typeLetters(bench::OpenDocument& document) {
    const std::u16string letter = u"x";
    std::vector<double> times;
    for (int count = 0; count < LETTERS; ++count) {
        // Between two letters, what the engine has counted and measured goes out of date.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        // Asked anew for each letter, since typing moves the caret. Start and end are the same, so
        // the replacement below removes nothing and only inserts.
        const int caret = document.GetSession().GetSelection().GetFocusRange()->end;
        times.push_back(
            document.Run(ActionId::REPLACE_TEXT, caret, caret, letter, 1, 0, false, true, false));
    }
    // The caller relies on this order: it reads the median from the middle and the longest time
    // from the end.
    std::sort(times.begin(), times.end());
    return times;
}

void measure(const char* name, const bench::GeneratedDocument& content, const fs::path& folder,
             Place place = Place::MIDDLE) {
    bench::OpenDocument document(content, folder);
    const int pageCount = document.GetPageCount();
    goTo(place, document.GetSession());
    const std::vector<double> times = typeLetters(document);
    // Of the 200 sorted times, index 100 is the upper of the two middle ones.
    std::printf("%-14s %4d pages, %d letters: median %7.2f ms, longest %7.2f ms\n", name, pageCount,
                LETTERS, times[LETTERS / 2], times.back());
    // Shows each row as soon as it is measured, even when the output goes to a pipe or file and
    // would be held back.
    std::fflush(stdout);
}

}  // namespace

int main() {
    const fs::path folder = bench::start();
    bench::GeneratedDocument text;
    // The same amounts of text as for 1000 and 5000 pages in road.cpp: 1000 * 17 / 2 = 8500, and
    // 42500 below.
    for (int count = 0; count < 8500; ++count)
        text.AddParagraph();
    measure("text", text, folder);
    bench::GeneratedDocument longText;
    for (int count = 0; count < 42500; ++count)
        longText.AddParagraph();
    // Typing at the start leaves all the text of the document behind the caret.
    measure("long text", longText, folder, Place::START);
    bench::GeneratedDocument table;
    table.AddNumberedTable(3000);
    measure("long table", table, folder);
    bench::GeneratedDocument heading;
    heading.AddTable(8000);
    measure("heading row", heading, folder, Place::START);
    bench::GeneratedDocument tables;
    // Here the middle falls among many small tables with text between them, in contrast to the
    // single long table above.
    for (int count = 0; count < 500; ++count) {
        tables.AddParagraph();
        tables.AddNumberedTable(10);
    }
    measure("many tables", tables, folder);
}
