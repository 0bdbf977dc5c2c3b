/*
 * Runs one conversion: starts the engine, opens the input and writes the outputs in their order
 * until one fails. Each step returns a bool, and a failing step goes through Fail, which prints
 * the reason and sets the exit code that Run returns. What the engine did is learned largely from
 * notifier_, which is asked for the document id, the end status and whether all pages came. PDF
 * files and pictures need a layout, made once and shared; the other formats are saved without one.
 */
#include "host/Converter.h"

#include <unistd.h>
#include <algorithm>
#include <cerrno>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <memory>

#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "base/io/OutputStream.h"
#include "base/io/ReplaceFile.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapEncoder.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/BitmapInfo.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasFactory.h"
#include "ctrl/actions/ActionIds.h"
#include "ctrl/filter/IFilterListener.h"
#include "host/FontCache.h"
#include "host/Formats.h"
#include "platform/graphics/WritePDFExport.h"
#include "platform/icu/DetectTextEncoding.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/filter/WriteImportFilterFactory.h"

namespace qro_host {

namespace {

using qro_filter::IFilterListener;
using FileType = qro_write_filter::WriteImportFilterFactory;

// Belongs together with the cast in the constructor, which takes this module's interface for a
// WriteNativeInterface.
constexpr int MODULE_TYPE = 0;

// Why a file can't be read; empty when it can.
std::string FindReadError(const std::string& path) {
    std::error_code ignored;
    // A directory can pass the access check below, so it is ruled out first. An error here counts
    // as "no directory" and is left for access to report.
    if (std::filesystem::is_directory(path, ignored))
        return std::strerror(EISDIR);
    return access(path.c_str(), R_OK) == 0 ? "" : std::strerror(errno);
}

// "pages.png" becomes "pages-3.png".
std::string AddPageNumber(const std::string& path, int number) {
    // The last dot counts: "a.b.png" becomes "a.b-3.png". The path must have an ending, which
    // ParseArguments has made sure of by finding its format.
    const size_t dot = path.rfind('.');
    return path.substr(0, dot) + "-" + std::to_string(number) + path.substr(dot);
}

}  // namespace

// word_ refers to a part of engine_, so engine_ has to be declared before it in the class.
Converter::Converter(const Arguments& arguments, const std::string& folder)
    : arguments_(arguments),
      folder_(folder),
      word_(static_cast<qro_write_ctrl::WriteNativeInterface&>(
          *engine_.GetModuleNativeInterface(MODULE_TYPE))) {}

ExitCode Converter::Run() {
    if (StartEngine() && Open()) {
        for (const std::string& output : arguments_.outputs) {
            // Outputs finished before the failing one stay on disk.
            if (!Write(output))
                break;
        }
    }
    return exitCode_;
}

// Returns false in every case, so that callers can write "return Fail(...)" or put it after ||.
bool Converter::Fail(ExitCode code, const std::string& message) {
    progress_.Clear();
    std::fprintf(stderr, "run: %s\n", message.c_str());
    exitCode_ = code;
    return false;
}

bool Converter::StartEngine() {
    progress_.Begin("Starting");
    // Set before the document is opened and laid out. The cast loses nothing, as ParseArguments
    // keeps the value from 24 to 600.
    qro_base::Environment::GetInstance()->SetScreenResolution(
        static_cast<uint16_t>(arguments_.dpi));
    return StartFonts(folder_) || Fail(FILE_ERROR, "no fonts can be used");
}

bool Converter::Open() {
    const std::string& path = arguments_.input;
    // Asked before the engine is, so that the message can give the system's own reason.
    const std::string error = FindReadError(path);
    if (!error.empty())
        return Fail(FILE_ERROR, path + ": " + error);

    // An encoding that was named is tried by creating its converter, so a wrong name is reported
    // as wrong use before anything is opened. Detection runs only when none was named.
    std::string encoding = arguments_.encoding;
    if (encoding.empty())
        encoding = qro_ni::DetectTextEncoding(path);
    else if (!qro_base::Environment::GetInstance()->GetCharsetConverterManager()->Create(encoding))
        return Fail(WRONG_USE, "unknown encoding " + encoding);

    const int type = word_.GetFileType(path.c_str());
    if (type == FileType::OLD_DOC)
        return Fail(BAD_CONTENT, path + ": DOC files from before Word 97 can't be opened");

    progress_.Begin("Reading " + path);
    engine_.Open(MODULE_TYPE, path.c_str(), arguments_.password.c_str(), type, encoding.c_str(),
                 folder_.c_str(), false);
    // The outcome of Open is read from the notifier: a negative id means that no document was
    // made, and only with a document does the end status count.
    documentId_ = notifier_.GetDocumentId();
    if (documentId_ < 0)
        return Fail(BAD_CONTENT, path + ": this kind of file can't be opened");
    int status = notifier_.TakeEndStatus();
    // Not all formats tell a missing password from a wrong one.
    if (status == IFilterListener::PASSWORD_WRONG && arguments_.password.empty())
        status = IFilterListener::PASSWORD_MISSING;
    // With no password given, a status of PASSWORD_WRONG has become PASSWORD_MISSING by now, so
    // the user is asked for one instead of being told it is wrong.
    switch (status) {
        case IFilterListener::SUCCESS:
            return true;
        case IFilterListener::PASSWORD_MISSING:
            return Fail(PASSWORD_MISSING, path + ": needs a password (--password TEXT)");
        case IFilterListener::PASSWORD_WRONG:
            return Fail(PASSWORD_WRONG, path + ": the password is wrong");
        default:
            return Fail(BAD_CONTENT, path + ": the file is damaged, or too large for the memory");
    }
}

bool Converter::Write(const std::string& path) {
    // PICTURES has a case of its own because this class draws and encodes the pages itself.
    // Formats without a case are passed on as the format number of the engine's save action.
    switch (const int format = FindOutputFormat(path)->format) {
        case qro_filter::IExportFilterFactory::PDF:
            return LayOut() && WritePdf(path);
        case OutputFormat::PICTURES:
            return LayOut() && WritePictures(path);
        default:
            return WriteDocument(path, format);
    }
}

// Once, for the outputs that need pages.
bool Converter::LayOut() {
    // A positive count marks the layout as done, so "a.pdf b.png" lays the document out once.
    if (pageCount_ > 0)
        return true;
    progress_.Begin("Laying out pages");
    word_.Layout(documentId_, false, 0);
    // Checked before the page count is stored; otherwise an incomplete layout would pass for a
    // finished one at the next output.
    if (!notifier_.HasAllPages())
        return Fail(BAD_CONTENT, arguments_.input + ": too large for the memory");
    pageCount_ = word_.GetTotalPageCount(documentId_);
    return pageCount_ > 0 || Fail(BAD_CONTENT, arguments_.input + ": has no pages");
}

bool Converter::WritePdf(const std::string& path) {
    progress_.Begin("Writing " + path);
    // Works with the full page count; --pages acts on pictures only.
    const qro_ni::STATUS::TYPE status = qro_ni::writeSaveAsPDF(
        engine_, 0, documentId_, path.c_str(), 0, pageCount_, false, nullptr);
    if (qro_ni::CheckStatus(status)) {
        // Success is already known from the status above. The end status is taken and dropped so
        // that a later WriteDocument doesn't mistake it for its own.
        notifier_.TakeEndStatus();
        return true;
    }
    return status == qro_ni::STATUS::MEMORY_SHORT
               ? Fail(BAD_CONTENT, arguments_.input + ": too large for the memory")
               : Fail(FILE_ERROR, path + ": can't be written");
}

bool Converter::WritePictures(const std::string& path) {
    const PageSpan& span = arguments_.pages;
    // In a document of 12 pages, 10-20 is cut to 10 to 12, and 3- runs from 3 to 12. For page 15
    // the last page becomes 12, which is below the first, so it is refused.
    const int last = span.last > 0 ? std::min(span.last, pageCount_) : pageCount_;
    if (span.first > last)
        return Fail(WRONG_USE,
                    arguments_.input + ": the last page is " + std::to_string(pageCount_));
    progress_.Begin("Writing " + path);
    for (int number = span.first; number <= last; ++number) {
        progress_.Advance(number, last);
        // File names and options count pages from 1, the engine from 0. Pictures written before a
        // failure stay.
        if (!WritePicture(AddPageNumber(path, number), number - 1))
            return false;
    }
    return true;
}

bool Converter::WritePicture(const std::string& path, int page) {
    constexpr float TWIPS_PER_INCH = 1440;
    constexpr int OUTPUT_MODE = 2;
    constexpr int QUALITY = 100;
    constexpr unsigned int WHITE = 0xFFFFFFFF;
    const qro_graphics::Rect bounds = qro_ni::GetPaperBounds(word_, documentId_, page);
    // Paper sizes are in twips: a width of 11906 at 96 dpi is 793.73 pixels, rounded to 794.
    const float width = std::round(bounds.width * arguments_.dpi / TWIPS_PER_INCH);
    const float height = std::round(bounds.height * arguments_.dpi / TWIPS_PER_INCH);
    const std::unique_ptr<qro_graphics::Bitmap> bitmap(
        qro_graphics::BitmapFactory::instance->Create(static_cast<unsigned int>(width),
                                                      static_cast<unsigned int>(height),
                                                      qro_graphics::BitmapType::ARGB_8888));
    if (!bitmap)
        return Fail(BAD_CONTENT, path + ": the picture would be too large");
    // Draws into the bitmap without owning it. Declared after the bitmap, it is destroyed before
    // it.
    const std::unique_ptr<qro_renderer::Canvas> canvas(
        qro_renderer::CanvasFactory::instance->CreateCanvas(bitmap.get()));
    // The fill comes before the page, so that whatever DrawPage leaves untouched is white.
    canvas->DrawColor(WHITE);
    // Shows where a page ends inside the last row of pixels.
    word_.SetDocumentViewBackgroundColor(documentId_, WHITE);
    word_.DrawPage(documentId_, *canvas, page, OUTPUT_MODE, width, height);

    qro_graphics::BitmapInfo encoded;
    const bool isEncoded = qro_graphics::BitmapEncoder::instance->EncodeImageFromMemory(
        bitmap.get(), qro_graphics::ImageFormat::PNG, encoded, QUALITY);
    // Takes over the encoder's buffer before the result is looked at, so it is freed on every
    // path.
    const std::unique_ptr<char[]> bytes(encoded.data);
    // If encoding failed, ReplaceFile isn't called and a file already at the path is left alone.
    return (isEncoded && qro_base::ReplaceFile(path,
                                               [&](qro_base::OutputStream& out) {
                                                   return out.Write(bytes.get(), encoded.size);
                                               })) ||
           Fail(FILE_ERROR, path + ": can't be written");
}

bool Converter::WriteDocument(const std::string& path, int format) {
    constexpr int SET_OPEN_PASSWORD = 1;
    // Has to come before the save. An empty new password is passed on too; without the option the
    // engine's password isn't touched.
    if (arguments_.newPassword) {
        engine_.Password(MODULE_TYPE, documentId_, qro_base::ToUtf16(*arguments_.newPassword),
                         SET_OPEN_PASSWORD);
    }
    progress_.Begin("Writing " + path);
    // The save counts only when the action was accepted and its end status is success; the status
    // isn't taken when Run fails.
    if (engine_.Run(MODULE_TYPE, qro_ctrl::ActionId::SAVE, documentId_, path, format) &&
        notifier_.TakeEndStatus() == IFilterListener::SUCCESS)
        return true;
    // The password the new file would have: the new one if given, even when empty, else the one
    // that opened the input. Opened with "a" and saved with "", it has none.
    const bool hasPassword = !arguments_.newPassword.value_or(arguments_.password).empty();
    // Looked at only after the save failed, to give the likely reason and the way round it.
    if (format == qro_filter::IExportFilterFactory::DOC && hasPassword)
        return Fail(FILE_ERROR, path +
                                    ": DOC files can't be protected; --new-password \"\" saves "
                                    "the document without its password");
    return Fail(FILE_ERROR, path + ": can't be written");
}

}  // namespace qro_host
