// Runs commands that touch a whole document, and prints how long each of them, its undo and its
// redo keep the host waiting. In a document twice as long they should take twice the time.

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <string>

#include "GeneratedDocument.h"
#include "base/Log.h"
#include "ctrl/ModuleNativeInterface.h"
#include "ctrl/actions/ActionContext.h"
#include "host/HostInterface.h"
#include "platform/StartUp.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

namespace {

namespace fs = std::filesystem;
using qro_text::CompositeNode;
using qro_write_ctrl::ActionId;
using qro_write_ctrl::WriteDocumentSession;

constexpr int WORD_PROCESSOR = 0;

// A document as the host edits it.
class OpenDocument {
public:
    OpenDocument(const bench::GeneratedDocument& content, const fs::path& folder)
        : notifier_(progress_), engine_(notifier_) {
        const std::string path = folder / "commands.docx";
        if (!content.Write(path))
            return;
        engine_.Open(WORD_PROCESSOR, path.c_str(), "",
                     engine_.GetModuleNativeInterface(WORD_PROCESSOR)->GetFileType(path.c_str()),
                     "UTF-8", folder.c_str(), false);
        notifier_.TakeEndStatus();
        id_ = notifier_.GetDocumentId();
        session_ = static_cast<WriteDocumentSession*>(
            engine_.GetActionContext(WORD_PROCESSOR)->GetDocumentSession(id_));
        session_->GetDocumentView()->SetSize(1080, 1920);
        session_->GetDocumentView()->SetZoom(1);
        engine_.Run(WORD_PROCESSOR, ActionId::LAYOUT, id_, false, 0);
    }
    ~OpenDocument() {
        if (session_)
            engine_.Close(WORD_PROCESSOR, id_);
    }
    OpenDocument(const OpenDocument&) = delete;
    OpenDocument& operator=(const OpenDocument&) = delete;

    // Null when the document can't be written.
    WriteDocumentSession* GetSession() { return session_; }

    template <typename... Values>
    void Measure(const char* name, int size, unsigned int actionId, const Values&... values) {
        const double done =
            Time([&] { return engine_.Run(WORD_PROCESSOR, actionId, id_, values...); });
        const double undone = Time([&] { return engine_.Undo(WORD_PROCESSOR, id_, 1, true); });
        const double redone = Time([&] { return engine_.Redo(WORD_PROCESSOR, id_, 1, true); });
        std::printf("%-28s %5d: %8.1f ms, undone %8.1f ms, redone %8.1f ms\n", name, size, done,
                    undone, redone);
        std::fflush(stdout);
    }

private:
    // Milliseconds; a command that fails ends the program.
    static double Time(const std::function<bool()>& command) {
        const auto start = std::chrono::steady_clock::now();
        if (!command()) {
            std::fputs("A command was refused.\n", stderr);
            std::exit(1);
        }
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start)
            .count();
    }

    qro_host::Progress progress_;
    qro_host::HostNotifier notifier_;
    qro_host::HostInterface engine_;
    int id_ = -1;
    WriteDocumentSession* session_ = nullptr;
};

CompositeNode& getChild(const CompositeNode& node, int index) {
    return static_cast<CompositeNode&>(*node.GetChildNode(index));
}

// The first columns of a table that begins the document.
void selectColumns(WriteDocumentSession& session, int count) {
    const CompositeNode& body = *session.GetDocument()->GetMainStory()->GetRootNode();
    const CompositeNode& table =
        *static_cast<CompositeNode*>(body.GetChildNode(0, qro_text::NODE_TABLE));
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    session.GetSelection().SetCaret(session.GetDocument()->GetMainStory()->GetId(), 0);
    qro_write_ctrl::SelectCells(session,
                                static_cast<qro_write::CellNode&>(getChild(getChild(table, 0), 0)),
                                static_cast<qro_write::CellNode&>(getChild(
                                    getChild(table, table.GetChildCount() - 1), count - 1)));
}

bool measureCells(const fs::path& folder, int rowCount) {
    bench::GeneratedDocument table;
    table.AddTable(rowCount);
    OpenDocument document(table, folder);
    if (!document.GetSession())
        return false;
    selectColumns(*document.GetSession(), 2);
    document.Measure("merge two of five columns", rowCount, ActionId::MERGE_CELLS);
    document.Measure("split them again", rowCount, ActionId::SPLIT_CELLS, 2, rowCount);
    return true;
}

bool measureTable(const fs::path& folder, int rowCount) {
    bench::GeneratedDocument table;
    table.AddNumberedTable(rowCount);
    OpenDocument document(table, folder);
    if (!document.GetSession())
        return false;
    selectColumns(*document.GetSession(), 2);
    document.Measure("split a table anew", rowCount, ActionId::SPLIT_CELLS, 3, rowCount);
    selectColumns(*document.GetSession(), 3);
    document.Measure("merge it", rowCount, ActionId::MERGE_CELLS);
    return true;
}

bool measureContents(const fs::path& folder, int headingCount) {
    bench::GeneratedDocument manual;
    for (int count = 0; count < headingCount; ++count) {
        manual.AddHeading();
        manual.AddNote();
    }
    OpenDocument document(manual, folder);
    if (!document.GetSession())
        return false;
    document.Measure("insert contents", headingCount, ActionId::INSERT_FIELD_TOC,
                     int{qro_write_ctrl::FieldType::TOC}, false, true, true, 2, true, -1);
    const int begin = document.GetSession()
                          ->GetDocument()
                          ->GetMainStory()
                          ->GetFieldManager()
                          .GetAllFields()[0]
                          ->GetBeginPos();
    document.GetSession()->GetSelection().SetCaret(
        document.GetSession()->GetDocument()->GetMainStory()->GetId(), begin + 1);
    document.Measure("update them", headingCount, ActionId::UPDATE_FIELD);
    return true;
}

}  // namespace

int main() {
    qro_base::SetLogging(false);
    const fs::path folder = fs::temp_directory_path() / "qro-bench";
    fs::create_directories(folder);
    if (!qro_ni::StartUp(folder.string())) {
        std::fputs("No fonts were found.\n", stderr);
        return 1;
    }
    for (const auto measure : {measureCells, measureTable, measureContents}) {
        for (const int size : {1000, 2000, 4000, 8000}) {
            if (!measure(folder, size)) {
                std::fputs("A document can't be written.\n", stderr);
                return 1;
            }
        }
    }
}
