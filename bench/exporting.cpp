// Asks for a PDF of a document with large photos and types on, and prints how long the first letter
// keeps the host waiting, and when the file was written.

#include <chrono>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <random>
#include <string>
#include <thread>

#include "GeneratedDocument.h"
#include "OpenDocument.h"
#include "platform/standin/skia/SkImageEncoder.h"
#include "platform/standin/skia/SkStream.h"

namespace {

namespace fs = std::filesystem;
using Clock = std::chrono::steady_clock;
using qro_write_ctrl::ActionId;
using qro_write_ctrl::WriteDocumentSession;

// 12 megapixels, with as much detail as a camera sees.
std::string makePhoto(unsigned int seed) {
    constexpr int WIDTH = 4000;
    constexpr int HEIGHT = 3000;
    constexpr int QUALITY = 90;
    SkBitmap bitmap;
    bitmap.setConfig(SkBitmap::kARGB_8888_Config, WIDTH, HEIGHT);
    // An empty string stands for failure, here and when encoding fails.
    if (!bitmap.allocPixels())
        return {};
    std::minstd_rand random(seed);
    for (int y = 0; y < HEIGHT; ++y) {
        for (int x = 0; x < WIDTH; ++x) {
            // From 0 to 23. The slopes below reach 199, so a channel is at most 222 and never
            // spills into the next one.
            const auto noise = static_cast<uint32_t>(random() % 24);
            const uint32_t red = static_cast<uint32_t>(x * 200 / WIDTH) + noise;
            const uint32_t green = static_cast<uint32_t>(y * 200 / HEIGHT) + noise;
            bitmap.setPixel(x, y, 0xFF000000 | red << 16 | green << 8 | (100 + noise));
        }
    }
    SkDynamicMemoryWStream file;
    if (!SkImageEncoder::EncodeStream(&file, bitmap, SkImageEncoder::kJPEG_Type, QUALITY))
        return {};
    // The length is given because the bytes of a JPEG may include zeros.
    return {reinterpret_cast<const char*>(file.getData()), file.getSize()};
}

double measureSince(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

}  // namespace

int main() {
    constexpr int PHOTOS = 10;
    constexpr int ROUNDS = 5;
    const fs::path folder = bench::start();
    bench::GeneratedDocument content;
    for (int photo = 0; photo < PHOTOS; ++photo) {
        // Twelve paragraphs go before each photo, so text and pictures alternate through the whole
        // document.
        for (int count = 0; count < 12; ++count)
            content.AddParagraph();
        // Seeds begin at 1: minstd_rand treats 0 as 1, so seeds 0 and 1 would give two equal
        // photos.
        content.AddPicture(makePhoto(static_cast<unsigned int>(photo + 1)));
    }
    bench::OpenDocument document(content, folder);
    const std::string path = folder / "document.pdf";
    std::printf("%d pages, %d photos\n", document.GetPageCount(), PHOTOS);
    for (int round = 0; round < ROUNDS; ++round) {
        // Taken before the export is asked for, so the time of the file includes the pause and the
        // letter.
        const auto start = Clock::now();
        if (!document.Export(path))
            return 1;
        // Gives the export time to get going, so that the letter arrives while it is at work.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        const double letter = document.Run(ActionId::REPLACE_TEXT, 0, 0, std::u16string(u"x"), 1, 0,
                                           false, true, false);
        // The next round writes to the same path, so this export has to end first. It also has to
        // end before the time of the file is read.
        document.GetSession().WaitForWorkers(WriteDocumentSession::EXPORT);
        std::printf("letter %7.2f ms, file after %7.2f ms\n", letter, measureSince(start));
    }
}
