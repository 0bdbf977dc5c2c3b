// Replaces all matches of a word in long documents, takes it back and does it again, and prints how
// long each keeps the host waiting.

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <string>

#include "GeneratedDocument.h"
#include "base/Log.h"
#include "ctrl/ModuleNativeInterface.h"
#include "ctrl/actions/ActionContext.h"
#include "host/HostInterface.h"
#include "platform/StartUp.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/navigation/FindContext.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace {

namespace fs = std::filesystem;
using qro_write_ctrl::ActionId;
using qro_write_ctrl::FindContext;

constexpr int WORD_PROCESSOR = 0;

// False when the document can't be written, or a command refuses.
bool measure(const char* name, const bench::GeneratedDocument& content, const fs::path& folder) {
    const std::string path = folder / "replacing.docx";
    if (!content.Write(path))
        return false;
    qro_host::Progress progress;
    qro_host::HostNotifier notifier(progress);
    qro_host::HostInterface engine(notifier);
    engine.Open(WORD_PROCESSOR, path.c_str(), "",
                engine.GetModuleNativeInterface(WORD_PROCESSOR)->GetFileType(path.c_str()), "UTF-8",
                folder.c_str(), false);
    notifier.TakeEndStatus();
    const int id = notifier.GetDocumentId();
    auto& session = static_cast<qro_write_ctrl::WriteDocumentSession&>(
        *engine.GetActionContext(WORD_PROCESSOR)->GetDocumentSession(id));
    session.GetDocumentView()->SetSize(1080, 1920);
    session.GetDocumentView()->SetZoom(1);
    engine.Run(WORD_PROCESSOR, ActionId::LAYOUT, id, false, 0);
    const int pageCount = session.GetDocumentView()->GetPageCount();
    engine.Run(WORD_PROCESSOR, ActionId::FIND, id, std::u16string(u"quick"), true, true,
               int{FindContext::FORWARD});
    const FindContext* found = session.GetFindContext();
    const int total = found ? found->GetTotal() : 0;

    bool succeeded = total > 0;
    const auto time = [&succeeded](auto run) {
        const auto start = std::chrono::steady_clock::now();
        succeeded = run() && succeeded;
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    const double replaced = time([&] {
        return engine.Run(WORD_PROCESSOR, ActionId::REPLACE_ALL, id, std::u16string(u"fast"));
    });
    const double undone =
        time([&] { return engine.Run(WORD_PROCESSOR, ActionId::UNDO, id, 1, true); });
    const double redone =
        time([&] { return engine.Run(WORD_PROCESSOR, ActionId::REDO, id, 1, true); });
    std::printf(
        "%-16s %4d pages, %6d matches: replaced in %5.2f s, undone %5.2f s, redone %5.2f s\n", name,
        pageCount, total, replaced, undone, redone);
    engine.Close(WORD_PROCESSOR, id);
    return succeeded;
}

}  // namespace

int main() {
    qro_base::SetLogging(false);
    const fs::path folder = fs::temp_directory_path() / "qro-bench";
    fs::create_directories(folder);
    bench::GeneratedDocument text;
    for (int count = 0; count < 42500; ++count)
        text.AddParagraph();
    bench::GeneratedDocument commented;
    for (int count = 0; count < 2000; ++count) {
        commented.AddParagraph();
        commented.AddComment();
        commented.AddPageReference();
    }
    bench::GeneratedDocument tables;
    for (int count = 0; count < 500; ++count) {
        tables.AddParagraph();
        tables.AddNumberedTable(10);
    }
    if (!qro_ni::StartUp(folder.string()) || !measure("text", text, folder) ||
        !measure("with comments", commented, folder) || !measure("with tables", tables, folder)) {
        std::fputs("No fonts were found, or a command was refused.\n", stderr);
        return 1;
    }
}
