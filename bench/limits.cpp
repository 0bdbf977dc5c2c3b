// Opens, lays out, draws and prints documents that ask for much, each in a process of its own, and
// prints what that takes.

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <initializer_list>
#include <memory>
#include <random>
#include <string>

#include "GeneratedDocument.h"
#include "base/Log.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapEncoder.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/BitmapInfo.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasFactory.h"
#include "host/HostInterface.h"
#include "platform/StartUp.h"
#include "platform/graphics/WritePDFExport.h"
#include "write/ctrl/session/WriteNativeInterface.h"

namespace {

namespace fs = std::filesystem;
using bench::GeneratedDocument;

constexpr int WORD_PROCESSOR = 0;

// A count of zero or less gives an empty string.
std::string repeat(int count, const std::string& text) {
    std::string all;
    for (; count > 0; --count)
        all += text;
    return all;
}

// Of 12 megapixels, with some grain.
std::string makePhoto() {
    constexpr unsigned int WIDTH = 4000;
    constexpr unsigned int HEIGHT = 3000;
    constexpr int QUALITY = 85;
    const std::unique_ptr<qro_graphics::Bitmap> bitmap(
        qro_graphics::BitmapFactory::instance->Create(WIDTH, HEIGHT,
                                                      qro_graphics::BitmapType::ARGB_8888));
    auto* pixels = static_cast<uint32_t*>(bitmap->GetPixels());
    std::minstd_rand random;
    // Green rises by one every 16 rows, up to 187 in the last one: row 1600 gives 100. The mask
    // lets three random low bits into each colour. The generator has its default seed, so the
    // photo is the same in each run.
    for (unsigned int i = 0; i < WIDTH * HEIGHT; ++i)
        pixels[i] = 0xFF000000 | i / WIDTH / 16 << 8 | (random() & 0x070707);
    qro_graphics::BitmapInfo info;
    qro_graphics::BitmapEncoder::instance->EncodeImageFromMemory(
        bitmap.get(), qro_graphics::ImageFormat::JPEG, info, QUALITY);
    // Takes over the encoded bytes and frees them as an array, after the string has copied them.
    const std::unique_ptr<char[]> bytes(info.data);
    return {bytes.get(), info.size};
}

// Each is a picture of its own: a comment tells them apart.
GeneratedDocument makePhotos() {
    // Encoded once; the 40 pictures are made from its bytes.
    const std::string photo = makePhoto();
    GeneratedDocument document;
    for (char number = 0; number < 40; ++number) {
        // Puts a comment segment behind the two bytes that begin a JPEG. Its length of 3 counts
        // the two length bytes themselves, which leaves one for the number. The 4 is needed
        // because the literal contains a zero, at which a plain conversion would stop.
        document.AddPicture(photo.substr(0, 2) + std::string("\xFF\xFE\0\x03", 4) + number +
                            photo.substr(2));
        // Puts each picture on a page of its own.
        document.AddXml(R"(<w:p><w:r><w:br w:type="page"/></w:r></w:p>)");
    }
    return document;
}

// One line of 2000 signs as text on a path, in a shape 300 points wide.
GeneratedDocument makeTextArt() {
    GeneratedDocument document;
    document.AddXml(
        R"(<w:p><w:r><w:pict xmlns:v="urn:schemas-microsoft-com:vml" )"
        R"(xmlns:o="urn:schemas-microsoft-com:office:office"><v:shapetype id="t" o:spt="136" )"
        R"(path="m0,0l100,0m0,100l100,100e"/><v:shape type="#t" style="width:300pt;height:100pt" )"
        R"(fillcolor="red"><v:textpath on="t" string=")" +
        std::string(2000, '@') + R"("/></v:shape></w:pict></w:r></w:p>)");
    return document;
}

// Wraps an outline and its fill in a square drawing. The order matters: the schema wants the
// position first, then the geometry, then the fill.
GeneratedDocument makeShape(const std::string& geometry, const std::string& fill) {
    GeneratedDocument document;
    document.AddXml(
        R"(<w:p><w:r><w:drawing><wp:inline xmlns:wp="http://schemas.openxmlformats.org/)"
        R"(drawingml/2006/wordprocessingDrawing" xmlns:a="http://schemas.openxmlformats.org/)"
        R"(drawingml/2006/main" xmlns:wps="http://schemas.microsoft.com/office/word/2010/)"
        R"(wordprocessingShape"><wp:extent cx="3000000" cy="3000000"/><wp:docPr id="1" name="s"/>)"
        R"(<a:graphic><a:graphicData uri="http://schemas.microsoft.com/office/word/2010/)"
        R"(wordprocessingShape"><wps:wsp><wps:cNvSpPr/><wps:spPr><a:xfrm><a:off x="0" y="0"/>)"
        R"(<a:ext cx="3000000" cy="3000000"/></a:xfrm>)" +
        geometry + fill +
        "</wps:spPr><wps:bodyPr/></wps:wsp></a:graphicData></a:graphic></wp:inline></w:drawing>"
        "</w:r></w:p>");
    return document;
}

GeneratedDocument makeScribble() {
    std::minstd_rand random;
    const auto point = [&random] {
        const auto place = [&random] {
            // Gives -10,000,000 to 9,999,999, while the path is 100 wide, so the lines run far
            // outside the shape. The cast comes before the subtraction, which would wrap around in
            // an unsigned type.
            return std::to_string(static_cast<int>(random() % 20'000'000) - 10'000'000);
        };
        return R"(<a:pt x=")" + place() + R"(" y=")" + place() + R"("/>)";
    };
    std::string lines;
    for (int count = 0; count < 100; ++count)
        lines += "<a:lnTo>" + point() + "</a:lnTo>";
    // The 100 lines are repeated 160 times, so one path gets 16,000 lines that cross and cover
    // each other.
    return makeShape(R"(<a:custGeom><a:pathLst><a:path w="100" h="100"><a:moveTo>)" + point() +
                         "</a:moveTo>" + repeat(160, lines) +
                         "<a:close/></a:path></a:pathLst></a:custGeom>",
                     R"(<a:solidFill><a:srgbClr val="FF0000"/></a:solidFill>)");
}

GeneratedDocument makeGradient() {
    constexpr int STOPS = 60000;
    std::string stops;
    // Positions run from 0 to 100000, which stands for 100 percent. Steps are 1 or 2: stops 0 to 3
    // lie at 0, 1, 3 and 5, and the last at 99998. The product passes the range of a 32-bit int,
    // hence LL. Red and blue alternate.
    for (int stop = 0; stop < STOPS; ++stop)
        stops += R"(<a:gs pos=")" + std::to_string(stop * 100000LL / STOPS) +
                 R"("><a:srgbClr val=")" + (stop % 2 ? "FF0000" : "0000FF") + R"("/></a:gs>)";
    return makeShape(
        R"(<a:prstGeom prst="rect"><a:avLst/></a:prstGeom>)",
        "<a:gradFill><a:gsLst>" + stops + R"(</a:gsLst><a:lin ang="0"/></a:gradFill>)");
}

// Copies the numbers in the byte order of the machine. A metafile is little-endian, so this needs
// a little-endian machine.
std::string makeInts(std::initializer_list<uint32_t> values) {
    return {reinterpret_cast<const char*>(values.begin()), values.size() * sizeof(uint32_t)};
}

// Each record of a metafile starts with its type and its whole size. The 8 are these two numbers,
// so a record without data has size 8.
std::string makeRecord(uint32_t type, const std::string& data = {}) {
    return makeInts({type, 8 + static_cast<uint32_t>(data.size())}) + data;
}

// A metafile that fills the outlines of tiny letters.
GeneratedDocument makeLetterPath() {
    enum { HEADER = 1, WINDOW = 9, VIEWPORT = 11, END = 14, MAP_MODE = 17, BEGIN_PATH = 59 };
    enum { END_PATH = 60, FILL_PATH = 62, TEXT = 84 };
    constexpr uint32_t LETTERS = 200;
    // The 17 numbers take 68 bytes, and with the 8 that makeRecord() puts in front the text begins
    // at byte 76, as its offset says. 200 letters of two bytes end at 476.
    const std::string text =
        makeInts({0, 0, 0, 0, 1, 0, 0, 50, 50, LETTERS, 76, 0, 0, 0, 0, 0, 76 + LETTERS * 2}) +
        repeat(LETTERS, std::string("@\0", 2));
    GeneratedDocument document;
    // The map mode comes first, as it lets the window and the viewport set the scale: 100000 units
    // onto 100, which makes the letters tiny. Text between the beginning and the end of the path
    // adds outlines and isn't drawn, and the fill then takes all 100 * 200 letters at once.
    document.AddPicture(
        makeRecord(HEADER, makeInts({0, 0, 99, 99, 0, 0, 10000, 10000}) + " EMF" +
                               makeInts({0x10000, 0, 0, 0, 0, 0, 0, 100, 100, 100, 100})) +
        makeRecord(MAP_MODE, makeInts({8})) + makeRecord(WINDOW, makeInts({100000, 100000})) +
        makeRecord(VIEWPORT, makeInts({100, 100})) + makeRecord(BEGIN_PATH) +
        repeat(100, makeRecord(TEXT, text)) + makeRecord(END_PATH) +
        makeRecord(FILL_PATH, makeInts({0, 0, 100, 100})) + makeRecord(END));
    return document;
}

void drawFirstPage(qro_write_ctrl::WriteNativeInterface& word, int id) {
    constexpr int OUTPUT_MODE = 2;
    constexpr unsigned int WIDTH = 800;
    constexpr unsigned int HEIGHT = 1100;
    const std::unique_ptr<qro_graphics::Bitmap> bitmap(
        qro_graphics::BitmapFactory::instance->Create(WIDTH, HEIGHT,
                                                      qro_graphics::BitmapType::ARGB_8888));
    // Declared after the bitmap it draws into, so it is destroyed first.
    const std::unique_ptr<qro_renderer::Canvas> canvas(
        qro_renderer::CanvasFactory::instance->CreateCanvas(bitmap.get()));
    word.DrawPage(id, *canvas, 0, OUTPUT_MODE, WIDTH, HEIGHT);
}

// Milliseconds; negative when it went wrong.
double print(const GeneratedDocument& content, const fs::path& folder) {
    const std::string path = folder / "limits.docx";
    if (!content.Write(path))
        return -1;
    // Each of these three is given the one before it, so they must be declared in this order and
    // are destroyed in reverse.
    qro_host::Progress progress;
    qro_host::HostNotifier notifier(progress);
    qro_host::HostInterface engine(notifier);
    auto& word = static_cast<qro_write_ctrl::WriteNativeInterface&>(
        *engine.GetModuleNativeInterface(WORD_PROCESSOR));
    // Writing the DOCX isn't timed; opening, layout, drawing and the PDF are.
    const auto start = std::chrono::steady_clock::now();
    engine.Open(WORD_PROCESSOR, path.c_str(), "", word.GetFileType(path.c_str()), "UTF-8",
                folder.c_str(), false);
    notifier.TakeEndStatus();
    const int id = notifier.GetDocumentId();
    // Comes before the drawing and before the page count that the export takes as its end.
    word.Layout(id, false, 0);
    drawFirstPage(word, id);
    const bool isPrinted =
        qro_ni::CheckStatus(qro_ni::writeSaveAsPDF(engine, 0, id, (folder / "limits.pdf").c_str(),
                                                   0, word.GetTotalPageCount(id), false, nullptr));
    // Read before closing, which happens whether or not the PDF succeeded.
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    engine.Close(WORD_PROCESSOR, id);
    return isPrinted ? time.count() : -1;
}

// Takes a function and not a finished document, so that the document is built in the child and its
// memory counts there.
void measure(const char* name, GeneratedDocument (*make)(), const fs::path& folder) {
    const pid_t child = fork();
    if (child == 0) {
        const bool hasFonts = qro_ni::StartUp(folder.string());
        // The engine starts in the child, so no measurement finds anything left by the one before.
        const double time = hasFonts ? print(make(), folder) : -1;
        std::printf("%-12s %10.0f ms", name, time);
        // _exit() doesn't flush the output, so the first half of the line would be lost. The
        // parent prints the rest of it.
        std::fflush(stdout);
        _exit(time >= 0 ? 0 : 1);
    }
    int status = 0;
    rusage usage{};
    // Waits for this child and gets the usage of it alone, not a sum over all children.
    wait4(child, &status, 0, &usage);
    // Linux counts ru_maxrss in kilobytes; it is the peak of the process, including the making of
    // the document. A status other than 0 covers a failed step as well as an end by a signal.
    std::printf(" %8ld MB%s\n", usage.ru_maxrss / 1024, status == 0 ? "" : "  failed");
    std::fflush(stdout);  // or the next process would print it once more
}

}  // namespace

int main() {
    qro_base::SetLogging(false);
    const fs::path folder = fs::temp_directory_path() / "qro-bench";
    fs::create_directories(folder);
    // One after the other: each child ends before the next begins, so they can share the names of
    // their files.
    measure("photos", makePhotos, folder);
    measure("text art", makeTextArt, folder);
    measure("scribble", makeScribble, folder);
    measure("letter path", makeLetterPath, folder);
    measure("gradient", makeGradient, folder);
}
