/*
 * Draws pages of a document on several threads and writes them in order into one PDF. Write works
 * in rounds: each draws some pages under the layout lock, then lets go of it so that editing can
 * go on. Drawn pages are kept in memory until they grow too large or memory gets short; Store then
 * packs their pictures on several threads and appends them on the calling one. The Watch is called
 * only on the thread that called Write.
 */
#include "platform/graphics/PdfPages.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <exception>
#include <iterator>
#include <mutex>
#include <semaphore>
#include <span>
#include <thread>
#include <utility>
#include <vector>

#include "base/MathUtil.h"
#include "base/environment/Environment.h"
#include "base/io/OutputStream.h"
#include "common/renderer/Stroke.h"
#include "ctrl/NativeInterface.h"
#include "drawing/model/ImageManager.h"
#include "fonts/FontManager.h"
#include "platform/graphics/SkiaPdfCanvas.h"
#include "platform/graphics/WritePDFExport.h"
#include "platform/standin/skia/SkImageDecoder.h"
#include "platform/standin/skia/SkPDFDocument.h"
#include "platform/standin/skia/SkStream.h"
#include "write/ctrl/actions/DocumentDrawing.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_ni {

namespace {

using Clock = std::chrono::steady_clock;

constexpr int MODULE_TYPE = 0;

class OutputStreamAdapter : public SkWStream {
public:
    explicit OutputStreamAdapter(qro_base::OutputStream& out) : out_(out) {}
    bool write(const void* bytes, size_t size) override {
        return out_.Write(static_cast<const char*>(bytes), size);
    }

private:
    qro_base::OutputStream& out_;
};

// Zero or less asks for as many threads as the hardware has. That number may be 0 when it is
// unknown, hence the lower bound; a wish for 40 ends at 16.
size_t countThreads(int wanted) {
    constexpr size_t MOST = 16;
    const size_t count =
        wanted > 0 ? static_cast<size_t>(wanted) : std::thread::hardware_concurrency();
    return std::clamp(count, size_t{1}, MOST);
}

// The memory reckoned for drawing one page, 5 MiB, not the size of its paper.
constexpr size_t PAGE_SIZE = 5 << 20;

// Of the largest one, while it is decoded.
size_t getPictureSize(const qro_drawing::ImageManager& images) {
    size_t largest = 0;
    for (int index = 0; index < images.GetImageCount(); ++index) {
        if (const qro_drawing::Image* image = images.GetImage(index))
            largest =
                std::max(largest, SkImageDecoder::MemoryFor(image->GetData(), image->GetSize()));
    }
    return largest;
}

bool hasMemory(size_t bytes) {
    qro_base::IMemoryChecker* checker = qro_base::Environment::GetInstance()->GetMemoryChecker();
    // Without a checker there is taken to be enough.
    return !checker || checker->CanAlloc(bytes);
}

// Runs the body on the calling thread and on helpers, and throws what the first one throws. While
// the calling thread waits for the others, it does something else now and then.
template <typename Body>
void runTogether(
    size_t threadCount, const Body& body, const std::function<void()>& meanwhile = [] {}) {
    constexpr std::chrono::milliseconds INTERVAL(50);
    std::mutex mutex;
    std::exception_ptr failure;
    const auto run = [&] {
        try {
            body();
        } catch (...) {
            // Several threads may fail at once; the lock lets the first failure stay.
            const std::lock_guard lock(mutex);
            failure = failure ? failure : std::current_exception();
        }
    };
    // Counts the helpers that are done. A join has no time limit, so the calling thread waits on
    // this instead and can run meanwhile in between.
    std::counting_semaphore<> ended(0);
    std::vector<std::thread> helpers;
    try {
        helpers.reserve(threadCount);
        // The calling thread counts as one: four threads mean three helpers.
        while (helpers.size() + 1 < threadCount) {
            helpers.emplace_back([&] {
                run();
                ended.release();
            });
        }
    } catch (const std::exception&) {
        // Those that there are do the work.
    }
    run();
    for (size_t count = 0; count < helpers.size(); ++count) {
        while (!ended.try_acquire_for(INTERVAL))
            meanwhile();
    }
    // The helpers use the locals above by reference, so all are joined before a failure is thrown
    // on.
    for (std::thread& helper : helpers)
        helper.join();
    if (failure)
        std::rethrow_exception(failure);
}

}  // namespace

bool HasMemoryForPage() {
    return hasMemory(PAGE_SIZE);
}

struct PdfPages::Page {
    int index;
    qro_graphics::Rect bounds;
    // Null until the page is drawn, and still null afterwards when its paper has no size.
    SkiaRef<SkPDFDevice> drawn;
};

// Pages that are drawn at the same time.
struct PdfPages::Round {
    const SkPDFDocument& file;
    std::vector<Page> pages = {};
    size_t threadCount = 0;
    qro_write_ctrl::PageFlowLayout* layout = nullptr;
    // The next page to take. Threads that find none left have counted as well, so it may end above
    // the number of pages.
    std::atomic<size_t> begun = 0;
    std::atomic<size_t> size = 0;  // of what has been drawn, in bytes
    Clock::time_point start;
    // The host is asked on the thread that it called.
    const Watch& watch;
    // Set when Write creates the round, so this is the thread that called Write.
    const std::thread::id asker = std::this_thread::get_id();
    std::atomic<bool> isStopped = false;

    // The other threads only read the flag, and learn of a stop once the asking thread has set it.
    bool AskToStop() {
        if (!isStopped && std::this_thread::get_id() == asker && watch.isStopped())
            isStopped = true;
        return isStopped;
    }
};

// The page size is what one thread needs: the fixed part and the largest picture, since any page
// may have to decode that one. With a picture of 12 MiB it is 17 MiB.
PdfPages::PdfPages(qro_write_ctrl::WriteDocumentSession& session, std::vector<int> pages,
                   int threadCount)
    : session_(session),
      pages_(std::move(pages)),
      threadCount_(countThreads(threadCount)),
      pageSize_(
          PAGE_SIZE +
          getPictureSize(session.GetDocument()->GetDrawingGroupContainer().GetImageManager())) {}

size_t PdfPages::CountThreads() const {
    size_t count = threadCount_;
    // With 8 threads of 17 MiB each it tries 136, 68, 34 and 17 MiB. Zero means that not even one
    // page fits.
    while (count > 0 && !hasMemory(count * pageSize_))
        count /= 2;
    return count;
}

PdfPages::Result PdfPages::Write(qro_base::OutputStream& out, const Watch& watch) {
    constexpr size_t PAGES_PER_THREAD = 16;
    constexpr size_t MOST_KEPT = 128 << 20;
    OutputStreamAdapter stream(out);
    SkPDFDocument file(&stream);
    const std::span<const int> pages = pages_;
    std::vector<Page> drawn;
    size_t kept = 0;
    size_t usualThreadCount = 0;  // while no page is kept
    for (size_t position = 0; position < pages.size();) {
        Round round{.file = file, .threadCount = CountThreads(), .watch = watch};
        // Pages are written early when they hold more than 128 MiB, or when they leave room for
        // fewer threads than there were without them.
        if (!drawn.empty() && (kept > MOST_KEPT || round.threadCount < usualThreadCount)) {
            // There is more room when the file has taken the pages before.
            if (const Result result = Store(drawn, file, watch); result != WRITTEN)
                return result;
            kept = 0;
            round.threadCount = CountThreads();
        }
        if (round.threadCount == 0)
            return MEMORY_SHORT;
        if (drawn.empty())
            usualThreadCount = round.threadCount;
        // The most that a round may draw: with 4 threads and 100 pages the first one is offered
        // 64. It may draw fewer, and the next goes on from there.
        for (const int index : pages.subspan(position).first(
                 std::min(pages.size() - position, PAGES_PER_THREAD * threadCount_)))
            round.pages.push_back({index, {}, nullptr});
        if (!watch.goOn(position))
            return STOPPED;
        Draw(round);
        if (round.isStopped)
            return STOPPED;
        // If time ran out after 10 of 64 pages, 10 are kept; if the threads counted up to 67, all
        // 64 are. Those begun are also finished, because Draw waits for its threads.
        round.pages.resize(std::min(round.begun.load(), round.pages.size()));
        // The host was asked about the first page before the drawing; the others are reported now,
        // in order and on this thread.
        for (size_t i = 1; i < round.pages.size(); ++i) {
            if (!watch.goOn(position + i))
                return STOPPED;
        }
        position += round.pages.size();
        kept += round.size;
        std::ranges::move(round.pages, std::back_inserter(drawn));
    }
    // Every page is drawn by now; only packing and writing are left.
    if (watch.onRead)
        watch.onRead();
    if (const Result result = Store(drawn, file, watch); result != WRITTEN)
        return result;
    return file.finish() ? WRITTEN : REFUSED;
}

PdfPages::Result PdfPages::Store(std::vector<Page>& pages, SkPDFDocument& file,
                                 const Watch& watch) const {
    std::atomic<size_t> begun = 0;
    std::atomic<bool> isStopped = false;
    // At least one thread runs even when memory is short, because storing the pages is what frees
    // it. The asking thread is noted while the lambda is made, before any helper runs it.
    runTogether(std::max(CountThreads(), size_t{1}), [&, asker = std::this_thread::get_id()] {
        for (size_t i = begun++; i < pages.size() && !isStopped; i = begun++) {
            if (pages[i].drawn)
                pages[i].drawn->packPictures();
            if (std::this_thread::get_id() == asker && watch.isStopped())
                isStopped = true;
        }
    });
    // Appending stays on one thread, since the order of the calls is the order of the pages in the
    // file.
    for (Page& page : pages) {
        if (isStopped || watch.isStopped())
            return STOPPED;
        if (page.drawn && !file.appendPage(page.drawn.get()))
            return REFUSED;
        // Lets go of each page as soon as the file has it, so that memory shrinks along the way.
        page.drawn = nullptr;
    }
    pages.clear();
    return watch.isStopped() ? STOPPED : WRITTEN;
}

void PdfPages::Draw(Round& round) {
    // Drawing only reads, so that the threads may share the lock that this one holds.
    const std::lock_guard lock(session_.GetLayoutTreeMutex());
    // Taken once the lock is held, so that waiting for it doesn't use up the time of the round.
    round.start = Clock::now();
    round.layout = session_.GetDocumentView()->GetPageFlowLayout();
    auto& facade = static_cast<qro_write_ctrl::WriteNativeInterface&>(
        *session_.GetNativeInterface().GetModuleNativeInterface(MODULE_TYPE));
    // The bounds are fetched here, before the threads start, so that they find them ready.
    for (Page& page : round.pages)
        page.bounds = GetPaperBounds(facade, session_.GetDocumentId(), page.index);
    runTogether(
        std::min(round.threadCount, round.pages.size()), [&] { DrawPages(round); },
        [&] { round.AskToStop(); });
}

void PdfPages::DrawPages(Round& round) {
    // Whoever edits the document waits for the lock meanwhile.
    constexpr std::chrono::milliseconds LONGEST(50);
    constexpr size_t MOST_BYTES = 16 << 20;
    for (;;) {
        if (round.isStopped)
            return;
        const bool isLate = Clock::now() - round.start > LONGEST || round.size > MOST_BYTES;
        // The first page is begun however late it is. Each round thus gets at least one page done,
        // and the loop in Write comes to an end.
        if (round.begun > 0 && isLate)
            return;
        // Taking the number and raising it is one atomic step, so no two threads get the same
        // page.
        const size_t position = round.begun++;
        if (position >= round.pages.size())
            return;
        Page& page = round.pages[position];
        page.drawn = DrawPage(round, page);
        if (page.drawn)
            round.size += page.drawn->finish();
    }
}

SkiaRef<SkPDFDevice> PdfPages::DrawPage(Round& round, const Page& page) {
    constexpr int OUTPUT_MODE = 2;
    const float width = ConvertSize(page.bounds.width);
    const float height = ConvertSize(page.bounds.height);
    // Store leaves out a page without a device, so paper without width or height gives no page in
    // the file.
    if (width <= 0 || height <= 0)
        return nullptr;
    // The device takes whole points. However small a page is, the file has it.
    const SkISize size{std::max(qro_base::MathUtil::Round(width), 1),
                       std::max(qro_base::MathUtil::Round(height), 1)};

    SkiaRef<SkPDFDevice> device(new SkPDFDevice(size, size, SkMatrix(), &round.file));
    constexpr float SCALE = SkiaPdfCanvas::UNITS_PER_POINT;
    SkCanvas skCanvas(device.get());
    // The drawing uses finer units than points. A page 595 points wide is drawn 595 * SCALE units
    // wide, and this brings it back to 595.
    skCanvas.scale(1 / SCALE, 1 / SCALE);
    qro_renderer::Stroke stroke;
    SkiaAttribute attribute;
    attribute.SetStroke(&stroke);
    attribute.SetFontIndex(0);
    SkiaPdfCanvas canvas(*qro_common::FontManager::instance, &skCanvas, true);
    canvas.SetAttribute(&attribute);
    // The last argument lets a long page break off: on the asking thread it asks the host, on the
    // others it reads the flag.
    qro_write_ctrl::drawPage(*session_.GetNativeInterface().GetActionContext(MODULE_TYPE), session_,
                             canvas,
                             {round.layout, page.index, OUTPUT_MODE, width * SCALE, height * SCALE,
                              [&round] { return round.AskToStop(); }});
    return device;
}

}  // namespace qro_ni
