#pragma once

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>

#include "GeneratedDocument.h"
#include "base/Log.h"
#include "ctrl/ModuleNativeInterface.h"
#include "ctrl/actions/ActionContext.h"
#include "host/HostInterface.h"
#include "platform/StartUp.h"
#include "platform/graphics/WritePDFExport.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace bench {

// Starts the engine, and answers a folder for its files.
inline std::filesystem::path start() {
    qro_base::SetLogging(false);
    std::filesystem::path folder = std::filesystem::temp_directory_path() / "qro-bench";
    std::filesystem::create_directories(folder);
    if (!qro_ni::StartUp(folder.string())) {
        std::fputs("No fonts were found.\n", stderr);
        std::exit(1);
    }
    return folder;
}

// A document as the host edits it: on a screen, and laid out to its end. Whatever fails ends the
// program, as its times would mean nothing.
class OpenDocument {
public:
    OpenDocument(const GeneratedDocument& content, const std::filesystem::path& folder)
        : notifier_(progress_), engine_(notifier_) {
        const std::string path = folder / "document.docx";
        if (!content.Write(path))
            Fail("A document can't be written.");
        engine_.Open(WORD_PROCESSOR, path.c_str(), "",
                     engine_.GetModuleNativeInterface(WORD_PROCESSOR)->GetFileType(path.c_str()),
                     "UTF-8", folder.c_str(), false);
        notifier_.TakeEndStatus();
        id_ = notifier_.GetDocumentId();
        session_ = static_cast<qro_write_ctrl::WriteDocumentSession*>(
            engine_.GetActionContext(WORD_PROCESSOR)->GetDocumentSession(id_));
        session_->GetDocumentView()->SetSize(1080, 1920);
        session_->GetDocumentView()->SetZoom(1);
        engine_.Run(WORD_PROCESSOR, qro_write_ctrl::ActionId::LAYOUT, id_, false, 0);
    }
    ~OpenDocument() { engine_.Close(WORD_PROCESSOR, id_); }
    OpenDocument(const OpenDocument&) = delete;
    OpenDocument& operator=(const OpenDocument&) = delete;

    qro_write_ctrl::WriteDocumentSession& GetSession() { return *session_; }
    int GetPageCount() const { return session_->GetDocumentView()->GetPageCount(); }

    // Runs a command, and answers how many milliseconds the host waits for it.
    template <typename... Values>
    double Run(unsigned int actionId, const Values&... values) {
        using Clock = std::chrono::steady_clock;
        const auto start = Clock::now();
        if (!engine_.Run(WORD_PROCESSOR, actionId, id_, values...))
            Fail("A command was refused.");
        return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
    }
    // Begins to write a PDF of all pages, and doesn't wait for it.
    bool Export(const std::string& path) {
        // Just after an edit, some pages aren't counted yet.
        constexpr int EVERY_PAGE = 1 << 30;
        return qro_ni::writeSaveAsPDF(engine_, 0, id_, path.c_str(), 0, EVERY_PAGE, true,
                                      nullptr) == qro_ni::STATUS::SUCCESS;
    }
    double Undo() { return Run(qro_write_ctrl::ActionId::UNDO, 1, true); }
    double Redo() { return Run(qro_write_ctrl::ActionId::REDO, 1, true); }

private:
    static constexpr int WORD_PROCESSOR = 0;

    [[noreturn]] static void Fail(const char* reason) {
        std::fprintf(stderr, "%s\n", reason);
        std::exit(1);
    }

    qro_host::Progress progress_;
    qro_host::HostNotifier notifier_;
    qro_host::HostInterface engine_;
    int id_ = -1;
    qro_write_ctrl::WriteDocumentSession* session_ = nullptr;
};

}  // namespace bench
