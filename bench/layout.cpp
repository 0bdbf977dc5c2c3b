// Lays out documents of running text, and prints what a page costs in time and memory.

#include <malloc.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <string>

#include "ctrl/NativeInterface.h"
#include "platform/StartUp.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/pages/PageFlowLayoutBuilder.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/model/Story.h"
#include "write/model/nodes/SectionNode.h"

namespace {

using Clock = std::chrono::steady_clock;

// The session asks for a host. This one has no resources to load, and answers null for the loader.
class Host : public qro_ctrl::NativeInterface {
public:
    qro_base::IResourceLoader* CreateResourceLoader() override { return nullptr; }
};

// About seven of them fill a page.
std::u16string makeParagraph(int number) {
    static const std::u16string words[] = {u"the",    u"quick",   u"brown", u"fox",    u"jumps",
                                           u"over",   u"a",       u"lazy",  u"dog",    u"while",
                                           u"nobody", u"watches", u"it",    u"from",   u"far",
                                           u"away",   u"and",     u"then",  u"returns"};
    std::u16string text;
    // 90 words with a space behind each. The pattern starts three places further on for each
    // paragraph, so neighbours break into lines differently.
    for (int word = 0; word < 90; ++word)
        text += words[(word * 7 + number * 3 + word / 5) % std::size(words)] + u' ';
    // Replaces the last space. There is always one, as the number of words is fixed above zero.
    text.back() = u'.';
    return text;
}

// Sets the defaults first, then builds one section with all paragraphs, and hangs it into the main
// story when it is complete.
void write(qro_write::Document& document, int paragraphCount) {
    qro_write_ctrl::InitializeDocument(document);
    auto* section = new qro_write::SectionNode(nullptr, static_cast<size_t>(paragraphCount), -1);
    for (int number = 0; number < paragraphCount; ++number) {
        section->AppendChildNode(
            qro_text::NodeUtils::CreateParagraphNode(makeParagraph(number), true, -1, -1));
    }
    document.GetMainStory()->GetRootNode()->AppendChildNode(section);
}

void measure(int pages) {
    constexpr int ROUNDS = 3;
    Host host;
    auto* document = new qro_write::Document;
    // Seven paragraphs for each page asked for, so 100 pages begin as 700 paragraphs. The real
    // number of pages is read after the layout.
    write(*document, pages * 7);
    qro_write_ctrl::WriteDocumentSession session(0, "", document, host);
    double best = 0;
    size_t memory = 0;
    int count = 0;
    for (int round = 0; round < ROUNDS; ++round) {
        // Drops the pages of the round before. This comes before the memory is read, so what it
        // frees isn't subtracted from the result.
        session.GetDocumentView()->SetPageFlowLayout(nullptr);
        const size_t before = mallinfo2().uordblks;
        const auto start = Clock::now();
        {
            // The block ends the context before the clock and the memory are read: its cleanup
            // counts as time, and what it held doesn't count as memory of the pages.
            qro_write_ctrl::LayoutContext context(session, qro_write_ctrl::LayoutContext::ORDINARY);
            qro_write_ctrl::PageFlowLayoutBuilder().Layout(context);
        }
        const double time = std::chrono::duration<double, std::milli>(Clock::now() - start).count();
        // The first round sets the value, as the initial 0 would win against any time. The fastest
        // round is kept, since other work on the machine can just add time.
        best = round == 0 ? time : std::min(best, time);
        // Bytes that malloc has handed out since the round began. The last round is the one that
        // is printed.
        memory = mallinfo2().uordblks - before;
        count = session.GetDocumentView()->GetPageCount();
    }
    // Divides by the pages that were laid out and not by those asked for, so the cost of a page
    // stays right when the estimate of seven is off.
    std::printf("%5d pages: %7.1f ms, %.3f ms and %.1f KB a page\n", count, best, best / count,
                static_cast<double>(memory) / 1024 / count);
}

}  // namespace

int main() {
    const std::filesystem::path storage = std::filesystem::temp_directory_path() / "qro-bench";
    std::filesystem::create_directories(storage);
    // The engine must be running before a document is built; without fonts there is nothing to
    // measure.
    if (!qro_ni::StartUp(storage.string() + "/")) {
        std::fputs("No fonts were found.\n", stderr);
        return 1;
    }
    for (const int pages : {100, 1000})
        measure(pages);
}
