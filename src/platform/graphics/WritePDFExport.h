#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/graphics/Rect.h"
#include "ctrl/DocumentSession.h"

namespace qro_ctrl {
class ICancelSignal;
class NativeInterface;
}  // namespace qro_ctrl
namespace qro_write_ctrl {
class WriteDocumentSession;
class WriteNativeInterface;
}  // namespace qro_write_ctrl

namespace qro_ni {

// How an export to PDF went.
struct STATUS {
    enum TYPE : int {
        SUCCESS = 1,  // written, or begun on a thread of its own
        CANCELLED = 2,
        MEMORY_SHORT = 3,
        NO_THREAD = 4,
        NO_SESSION = 6,
        NO_PAGES = 7,  // nothing has been laid out
        NOT_WRITTEN = 8
    };
};

// The pages from the first one up to, and without, the end.
struct PageRange {
    int first;
    int end;
};

// What one export needs, from its beginning to its end.
struct WritePDFExportData {
    ~WritePDFExportData();

    qro_ctrl::NativeInterface* nativeInterface = nullptr;
    qro_write_ctrl::WriteNativeInterface* facade = nullptr;
    qro_write_ctrl::WriteDocumentSession* session = nullptr;  // null when the document isn't open
    int docId = -1;
    std::string path;
    std::vector<int> pages;                                 // from 0, in the order of the file
    std::optional<PageRange> range;                         // takes the place of the pages
    std::unique_ptr<qro_ctrl::ICancelSignal> cancelSignal;  // may be null
    qro_filter::DocumentSession::StopFlag stopFlag;  // once nothing of the document is needed
    bool threaded = false;
    int threadCount = 0;  // that draw; 0 for as many as there are processors
};

// Writes pages of a laid-out document into a PDF file. Those that an edit has just removed are laid
// out again first; pages that the document doesn't have are left out, and where it has none of
// them, nothing is written. Changes wait only until the pages are drawn. The host hears of the
// start, of each page and of the end, as of any export; the end of one on a thread of its own is
// always told. Only that thread waits for an import, for changes and for other exports; the
// caller's does when it exports itself, unless others wait for it: NOT_WRITTEN is the answer then.
// Adopts the cancel signal, which may be null. `value` has no effect.
STATUS::TYPE writeSaveAsPDF(qro_ctrl::NativeInterface& nativeInterface, int value, int docId,
                            const char* path, std::vector<int>& pages, bool threaded,
                            qro_ctrl::ICancelSignal* cancel);
// The pages from `firstPage` up to, and without, `endPage`.
STATUS::TYPE writeSaveAsPDF(qro_ctrl::NativeInterface& nativeInterface, int value, int docId,
                            const char* path, int firstPage, int endPage, bool threaded,
                            qro_ctrl::ICancelSignal* cancel);

// The end code by which the host knows the status.
int changeFilterValue(STATUS::TYPE status);
bool CheckStatus(STATUS::TYPE status);

// The steps of an export.

// The caller holds a lease on the document for as long as the data are used.
std::unique_ptr<WritePDFExportData> CreateExportData(qro_ctrl::NativeInterface& nativeInterface,
                                                     int value, int docId, const char* path,
                                                     std::vector<int>& pages,
                                                     qro_ctrl::ICancelSignal* cancel);
// With its events.
STATUS::TYPE performSaveAsPDF(WritePDFExportData& data);
STATUS::TYPE SavePdf(WritePDFExportData& data);
// What is announced as the number of steps: all pages, whichever are exported; 1 without any.
int GetPageCount(qro_write_ctrl::WriteDocumentSession* session);
// The page's own bounds; for a blank page, which layout gives no size, those of the page before it:
// it is the back of the same sheet. Empty when there is no such page.
qro_graphics::Rect GetPaperBounds(qro_write_ctrl::WriteNativeInterface& facade, int docId,
                                  int page);
// From twips to points.
float ConvertSize(float twips);

}  // namespace qro_ni
