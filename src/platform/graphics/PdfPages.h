#pragma once

#include <cstddef>
#include <functional>
#include <vector>

#include "platform/graphics/SkiaRef.h"

class SkPDFDevice;
class SkPDFDocument;

namespace qro_base {
class OutputStream;
}

namespace qro_write_ctrl {
class WriteDocumentSession;
}

namespace qro_ni {

// Whether a page can still be drawn.
bool HasMemoryForPage();

// Writes pages of a laid-out document as a PDF file. Several threads draw, all pages before the
// file takes the first one, as far as memory allows; the file doesn't show how many.
class PdfPages {
public:
    enum Result { WRITTEN, STOPPED, MEMORY_SHORT, REFUSED };

    // What the export asks and tells, on the calling thread.
    struct Watch {
        // Before each page is drawn: whether to go on.
        std::function<bool(size_t position)> goOn;
        // Meanwhile, as long as the file is written.
        std::function<bool()> isStopped;
        // Once nothing more of the document is needed. May be empty.
        std::function<void()> onRead = {};
    };

    // The pages from 0, in the order of the file; those that don't exist are left out. As many
    // threads draw as the device has processors, unless another number is given.
    PdfPages(qro_write_ctrl::WriteDocumentSession& session, std::vector<int> pages,
             int threadCount = 0);

    Result Write(qro_base::OutputStream& out, const Watch& watch);

private:
    struct Page;
    struct Round;

    // As many as the memory has room for, each with a page of its own; 0 when not even one has.
    size_t CountThreads() const;

    // Draws the first pages of the round, as many as time and memory allow.
    void Draw(Round& round);
    void DrawPages(Round& round);
    // Null for a page that doesn't exist.
    SkiaRef<SkPDFDevice> DrawPage(Round& round, const Page& page);
    // Moves pages into the file.
    Result Store(std::vector<Page>& pages, SkPDFDocument& file, const Watch& watch) const;

    qro_write_ctrl::WriteDocumentSession& session_;
    const std::vector<int> pages_;
    const size_t threadCount_;
    const size_t pageSize_;  // what drawing a page may take, in bytes
};

}  // namespace qro_ni
