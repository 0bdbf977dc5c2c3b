// Takes generated documents the whole way from DOCX to pictures and PDF, and prints what each step
// costs. Times are those of the processor, so that other programs don't disturb them much.

#include <malloc.h>

#include <cmath>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <utility>

#include "GeneratedDocument.h"
#include "base/Log.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasFactory.h"
#include "host/HostInterface.h"
#include "platform/StartUp.h"
#include "platform/graphics/WritePDFExport.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/filter/WriteExportFilterFactory.h"

namespace {

namespace fs = std::filesystem;

// Milliseconds of processor time since the last call, and memory that has come to use since then.
class Meter {
public:
    // The first call gives the time since the process started, because time_ begins at zero.
    // Callers that want to measure one step therefore call it once before the step and drop the
    // result. Time spent sleeping or waiting is not counted.
    double TakeTime() {
        const double before = time_;
        time_ = 1e3 * static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
        return time_ - before;
    }
    // Adds the bytes in use in the allocator's arenas to those in blocks mapped on their own, as
    // large blocks are missing from the first number. The result is negative when more was
    // released than taken since the last call.
    double TakeKilobytes() {
        const double before = kilobytes_;
        const struct mallinfo2 info = mallinfo2();
        kilobytes_ = static_cast<double>(info.uordblks + info.hblkhd) / 1024;
        return kilobytes_ - before;
    }

private:
    double time_ = 0;
    double kilobytes_ = 0;
};

void drawPages(qro_write_ctrl::WriteNativeInterface& word, int document, int pageCount) {
    // There are 1440 twips to an inch, so this draws at 96 pixels per inch: a page 12240 twips
    // wide becomes 816 pixels.
    constexpr float PIXELS_PER_TWIP = 96.0f / 1440;
    constexpr int SCREEN_MODE = 0;
    constexpr unsigned int WHITE = 0xFFFFFFFF;
    for (int page = 0; page < pageCount; ++page) {
        const qro_graphics::Rect bounds = word.GetPageBounds(document, page);
        const float width = std::round(bounds.width * PIXELS_PER_TWIP);
        const float height = std::round(bounds.height * PIXELS_PER_TWIP);
        // Each page gets a new bitmap, so the drawing time includes creating and clearing it. The
        // canvas is declared after the bitmap it draws into, and so is destroyed before it.
        const std::unique_ptr<qro_graphics::Bitmap> bitmap(
            qro_graphics::BitmapFactory::instance->Create(static_cast<unsigned int>(width),
                                                          static_cast<unsigned int>(height),
                                                          qro_graphics::BitmapType::ARGB_8888));
        const std::unique_ptr<qro_renderer::Canvas> canvas(
            qro_renderer::CanvasFactory::instance->CreateCanvas(bitmap.get()));
        canvas->DrawColor(WHITE);
        word.DrawPage(document, *canvas, page, SCREEN_MODE, width, height);
    }
}

// Takes one document through open, layout, draw, PDF, save and close, reading the meter after each
// step, so that a step's cost is what has come up since the reading before. The name serves for
// the row as well as for the three files in the folder.
void measure(const std::string& name, const bench::GeneratedDocument& content,
             const fs::path& folder) {
    constexpr int MODULE_TYPE = 0;
    const std::string path = folder / (name + ".docx");
    if (!content.Write(path)) {
        std::printf("%s can't be written\n", path.c_str());
        return;
    }
    // Each of these is handed to the next, so the order of declaration matters: the engine is
    // destroyed first and the progress last.
    qro_host::Progress progress;
    qro_host::HostNotifier notifier(progress);
    qro_host::HostInterface engine(notifier);
    auto& word = static_cast<qro_write_ctrl::WriteNativeInterface&>(
        *engine.GetModuleNativeInterface(MODULE_TYPE));
    Meter meter;
    // These readings are dropped. They set the starting point, so that neither generating the file
    // nor creating the engine counts as opening.
    meter.TakeTime();
    meter.TakeKilobytes();

    engine.Open(MODULE_TYPE, path.c_str(), "", word.GetFileType(path.c_str()), "UTF-8",
                folder.c_str(), false);
    notifier.TakeEndStatus();
    const double openTime = meter.TakeTime();
    const double openMemory = meter.TakeKilobytes();

    // The id is taken from the notifier and not from the call of Open; all later steps need it.
    const int document = notifier.GetDocumentId();
    // Layout is asked for as a step of its own, before the page count and the drawing, so that its
    // time and memory show up in their own columns.
    word.Layout(document, false, 0);
    const double layoutTime = meter.TakeTime();
    const double layoutMemory = meter.TakeKilobytes();

    const int pages = word.GetTotalPageCount(document);
    drawPages(word, document, pages);
    const double drawTime = meter.TakeTime();

    const std::string pdf = folder / (name + ".pdf");
    qro_ni::writeSaveAsPDF(engine, 0, document, pdf.c_str(), 0, pages, false, nullptr);
    notifier.TakeEndStatus();
    const double pdfTime = meter.TakeTime();

    // A name different from the source's, so that saving doesn't write over the file that was
    // opened.
    const std::string saved = folder / (name + "-saved.docx");
    engine.Save(MODULE_TYPE, document, saved.c_str(),
                qro_write_filter::WriteExportFilterFactory::DOCX);
    notifier.TakeEndStatus();
    const double saveTime = meter.TakeTime();

    engine.Close(MODULE_TYPE, document);
    std::printf("%-13s %5d", name.c_str(), pages);
    // The last reading, taken while the list is built, is the time of Close. All are divided by
    // the page count: 500 ms for 100 pages is printed as 5.000.
    for (const double time : {openTime, layoutTime, drawTime, pdfTime, saveTime, meter.TakeTime()})
        std::printf(" %8.3f", time / pages);
    std::printf(" %8.1f %8.1f\n", openMemory / pages, layoutMemory / pages);
}

// Reckons with 17 paragraphs for two pages. The multiplication comes first, so that only the final
// half is lost: 100 pages give 850 paragraphs, and one page gives 8.
bench::GeneratedDocument makeText(int pages) {
    bench::GeneratedDocument text;
    for (int count = pages * 17 / 2; count > 0; --count)
        text.AddParagraph();
    return text;
}

bench::GeneratedDocument makeTables(int count) {
    bench::GeneratedDocument tables;
    for (; count > 0; --count)
        tables.AddTable(1000);
    return tables;
}

// Calls the given method count times on one document. It takes only methods without parameters,
// which is why tables and text have makers of their own.
bench::GeneratedDocument makeMany(int count, void (bench::GeneratedDocument::*add)()) {
    bench::GeneratedDocument document;
    for (; count > 0; --count)
        (document.*add)();
    return document;
}

}  // namespace

// Without arguments it measures all documents, else those named.
int main(int argc, char** argv) {
    // Comes before everything else, so that log lines neither mix with the table on a terminal nor
    // add to the times.
    qro_base::SetLogging(false);
    const fs::path folder = fs::temp_directory_path() / "qro-bench";
    fs::create_directories(folder);
    Meter meter;
    meter.TakeTime();
    // Has to succeed before any document is measured; otherwise the program ends with status 1.
    if (!qro_ni::StartUp(folder.string())) {
        std::fputs("No fonts were found.\n", stderr);
        return 1;
    }
    std::printf("start: %.1f ms\n\n", meter.TakeTime());

    using bench::GeneratedDocument;
    // Holds functions instead of finished documents, so that a document is generated only when its
    // turn comes, and the large ones are not all in memory together.
    const std::pair<std::string, std::function<GeneratedDocument()>> documents[] = {
        {"page", [] { return makeText(1); }},
        {"text-100", [] { return makeText(100); }},
        {"text-1000", [] { return makeText(1000); }},
        {"text-5000", [] { return makeText(5000); }},
        {"tables-1000", [] { return makeTables(1); }},
        {"tables-8000", [] { return makeTables(8); }},
        {"notes-1000", [] { return makeMany(1000, &GeneratedDocument::AddNote); }},
        {"notes-8000", [] { return makeMany(8000, &GeneratedDocument::AddNote); }},
        {"comments-1000", [] { return makeMany(1000, &GeneratedDocument::AddComment); }},
        {"comments-8000", [] { return makeMany(8000, &GeneratedDocument::AddComment); }},
        {"fields-1000", [] { return makeMany(1000, &GeneratedDocument::AddPageReference); }},
        {"fields-8000", [] { return makeMany(8000, &GeneratedDocument::AddPageReference); }},
    };
    std::puts("For one page: milliseconds of the processor, and kilobytes.");
    std::printf("%-13s %5s %8s %8s %8s %8s %8s %8s %8s %8s\n", "document", "pages", "open",
                "layout", "draw", "pdf", "save", "close", "open KB", "lay KB");
    // Skips the program's own name. The rows keep the order of the table above whatever the order
    // of the arguments, and a name that is not in the table has no effect.
    const std::set<std::string> chosen(argv + 1, argv + argc);
    for (const auto& [name, make] : documents) {
        if (chosen.empty() || chosen.contains(name))
            measure(name, make(), folder);
    }
    std::printf("\nThe files are in %s.\n", folder.c_str());
}
