/*
 * Connects the portable code with its implementations on Android by filling in global factories
 * and the environment. StartUp without arguments does this once per process; the variant with a
 * storage folder calls it first, then adds the services of the host and starts the fonts. The
 * portable code reaches these objects through static pointers, so one of the two has to run before
 * anything that uses them.
 */
#include "platform/StartUp.h"

#include <mutex>

#include "base/environment/CleanUp.h"
#include "base/environment/Environment.h"
#include "common/NumberFormat.h"
#include "platform/NativeMemoryChecker.h"
#include "platform/graphics/PdfExportFilter.h"
#include "platform/graphics/SkiaBitmapDecoder.h"
#include "platform/graphics/SkiaBitmapEncoder.h"
#include "platform/graphics/SkiaBitmapFactory.h"
#include "platform/graphics/SkiaCanvasFactory.h"
#include "platform/graphics/SkiaImageEffects.h"
#include "platform/graphics/SkiaPathFactory.h"
#include "platform/graphics/SkiaRegionFactory.h"
#include "platform/host/HostCharts.h"
#include "platform/host/HostFonts.h"
#include "platform/host/HostNumberFormat.h"
#include "platform/icu/InstallICUServices.h"
#include "platform/shaping/BidiParagraphBuilderFactory.h"
#include "platform/tables/WriteAndroidTableHandlerManager.h"
#include "platform/tables/WriteAndroidTableHandlerRenderer.h"
#include "write/ctrl/readers/WriteParagraphReaderFactory.h"
#include "write/filter/WriteExportFilterFactory.h"

namespace qro_ni {

namespace {

// These live as long as the process.
void InstallGraphics() {
    // The factories are held by plain static pointers, and nothing here deletes them.
    qro_graphics::PathFactory::instance = new SkiaPathFactory;
    qro_graphics::RegionFactory::instance = new SkiaRegionFactory;
    qro_graphics::BitmapFactory::instance = new SkiaBitmapFactory;
    qro_graphics::BitmapDecoder::instance =
        new SkiaBitmapDecoder(qro_graphics::BitmapDecoder::PIXELS);
    qro_graphics::BitmapEncoder::instance = new SkiaBitmapEncoder;
    qro_renderer::CanvasFactory::instance = new SkiaCanvasFactory;
    qro_renderer::ImageEffects::instance = new SkiaImageEffects;
    // Unlike the other entries this is a function, which makes a new filter on each call.
    qro_write_filter::WriteExportFilterFactory::createPdfFilter =
        []() -> qro_filter::ExportFilter* { return new PdfExportFilter; };
}

}  // namespace

void StartUp() {
    static std::once_flag started;
    // Threads that come while the first is still at work wait until it is done, so on return
    // everything is installed for each caller. If the work throws, the flag stays unset and the
    // next call starts it over.
    std::call_once(started, [] {
        qro_base::CleanUp::Prepare();
        qro_base::Environment& environment = *qro_base::Environment::GetInstance();
        // Created without an argument, the checker uses its default budget of 400 MiB.
        environment.SetMemoryChecker(new NativeMemoryChecker);
        InstallICUServices(environment);
        InstallGraphics();
        qro_text_ctrl::IParagraphReaderFactory::singleInstance =
            new qro_write_ctrl::WriteParagraphReaderFactory;
        qro_text_ctrl::IBidiParagraphBuilderFactory::singleInstance =
            new BidiParagraphBuilderFactory;
        environment.SetSupportBidi(true);
        qro_write_ctrl::TableHandlerManagerFactory::instance =
            new WriteAndroidTableHandlerManagerFactory;
        qro_write_ctrl::TableHandlerRendererFactory::instance =
            new WriteAndroidTableHandlerRendererFactory;
    });
}

// May be called repeatedly: the installation above runs only the first time, while the fonts are
// started with the given folder on each call. The result tells only about the fonts.
bool StartUp(const std::string& storageFolder) {
    StartUp();
    // An instance that is already set is kept, so a number format or chart exporter chosen earlier
    // isn't replaced, and a second call creates no further ones.
    if (!qro_common::NumberFormat::instance)
        qro_common::NumberFormat::instance = new qro_host::HostNumberFormat;
    if (!qro_drawing_filter::ChartExporter::instance)
        qro_drawing_filter::ChartExporter::instance = new qro_host::HostCharts;
    return qro_host::StartHostFonts(storageFolder);
}

}  // namespace qro_ni
