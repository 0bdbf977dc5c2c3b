// Opens, lays out, draws and saves documents that libFuzzer invents. The variable FUZZ_TARGET says
// what its bytes stand for.

#include <unistd.h>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <string>

#include "FuzzedFile.h"
#include "base/Log.h"
#include "base/environment/Environment.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasFactory.h"
#include "ctrl/actions/ActionIds.h"
#include "ctrl/filter/IExportFilterFactory.h"
#include "ctrl/filter/IFilterListener.h"
#include "host/FontCache.h"
#include "host/HostInterface.h"
#include "write/ctrl/session/WriteNativeInterface.h"

namespace {

namespace fs = std::filesystem;

constexpr int WORD_PROCESSOR = 0;

fuzzing::Target target;
std::string folder;

void drawPages(qro_write_ctrl::WriteNativeInterface& word, int documentId) {
    constexpr int MOST_PAGES = 3;
    constexpr int OUTPUT_MODE = 2;
    constexpr unsigned int WIDTH = 300;
    constexpr unsigned int HEIGHT = 400;
    const std::unique_ptr<qro_graphics::Bitmap> bitmap(
        qro_graphics::BitmapFactory::instance->Create(WIDTH, HEIGHT,
                                                      qro_graphics::BitmapType::ARGB_8888));
    const std::unique_ptr<qro_renderer::Canvas> canvas(
        qro_renderer::CanvasFactory::instance->CreateCanvas(bitmap.get()));
    const int count = std::min(word.GetTotalPageCount(documentId), MOST_PAGES);
    for (int page = 0; page < count; ++page)
        word.DrawPage(documentId, *canvas, page, OUTPUT_MODE, WIDTH, HEIGHT);
}

void tryDocument(const std::string& path) {
    qro_host::Progress progress;
    qro_host::HostNotifier notifier(progress);
    qro_host::HostInterface engine(notifier);
    auto& word = static_cast<qro_write_ctrl::WriteNativeInterface&>(
        *engine.GetModuleNativeInterface(WORD_PROCESSOR));
    engine.Open(WORD_PROCESSOR, path.c_str(), "", word.GetFileType(path.c_str()), "UTF-8",
                folder.c_str(), false);
    const int id = notifier.GetDocumentId();
    if (id < 0)
        return;
    if (notifier.TakeEndStatus() == qro_filter::IFilterListener::SUCCESS) {
        word.Layout(id, false, 0);
        drawPages(word, id);
        if (engine.Run(WORD_PROCESSOR, qro_ctrl::ActionId::SAVE, id, folder + "saved.docx",
                       int{qro_filter::IExportFilterFactory::DOCX}))
            notifier.TakeEndStatus();
    }
    engine.Close(WORD_PROCESSOR, id);
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int* /*count*/, char*** /*arguments*/) {
    const char* name = std::getenv("FUZZ_TARGET");
    target = fuzzing::FindTarget(name ? name : "");
    qro_base::SetLogging(std::getenv("QRO_LOG"));
    folder = (fs::temp_directory_path() / ("fuzzing-" + std::to_string(getpid()))).string() + "/";
    fs::create_directories(folder);
    std::atexit([] {
        std::error_code ignored;
        fs::remove_all(folder, ignored);
    });
    if (!qro_host::StartFonts(folder))
        std::exit(1);
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::string path = folder + "document";
    if (fuzzing::WriteDocument(target, {reinterpret_cast<const char*>(data), size}, path))
        tryDocument(path);
    return 0;
}
