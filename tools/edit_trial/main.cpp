// Edits one document at random, undoes everything and redoes it: edit_trial SEED FILE

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <set>
#include <string>

#include <unistd.h>

#include "DialogCheck.h"
#include "EditCommands.h"
#include "FormatCommands.h"
#include "SavedCopy.h"
#include "SectionCommands.h"
#include "TableCommands.h"
#include "base/Log.h"
#include "base/environment/Environment.h"
#include "ctrl/actions/ActionContext.h"
#include "host/FontCache.h"
#include "host/HostInterface.h"
#include "support/DocumentState.h"
#include "support/DrawnPages.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/Story.h"

namespace {

namespace fs = std::filesystem;
using qro_write_ctrl::ActionId;
using qro_write_ctrl::WriteDocumentSession;

constexpr int WORD_PROCESSOR = 0;
constexpr int EDIT_COUNT = 100;

// Holds one open document through a whole trial. The state at construction is the measure for
// later checks: stories that were broken by then are not reported, and tables are checked only if
// all of them fitted their grids. So it has to be built before any edit.
class EditTrial {
public:
    EditTrial(qro_ctrl::NativeInterface& engine, WriteDocumentSession& session, unsigned int seed)
        : engine_(engine), session_(session), editor_(engine, session, seed) {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        for (const auto& [id, story] : session.GetDocument()->GetStories()) {
            if (!test_support::FindBrokenNode(*story).empty())
                openedBroken_.insert(id);
        }
        // With SECTIONS set, to whatever value, the first two lists give way to empty spans and
        // just the section commands are drawn.
        const bool hasAll = !std::getenv("SECTIONS");
        for (const auto& commands :
             {hasAll ? edit_trial::GetEditCommands() : std::span<const edit_trial::EditCommand>(),
              hasAll ? edit_trial::GetFormatCommands() : std::span<const edit_trial::EditCommand>(),
              edit_trial::GetSectionCommands()}) {
            // These pointers lead into the lists behind the spans, which have to outlive the
            // trial.
            for (const auto& command : commands)
                commands_.push_back(&command);
        }
        hasSoundTables_ = edit_trial::findTableFault(session).empty();
    }

    // Names the first thing that went wrong; empty when nothing did.
    std::string Run(const std::string& folder) {
        // Taken before anything is edited, as this is what undoing everything has to lead back to.
        const std::string opened = Describe();
        if (std::getenv("DIALOGS"))
            return edit_trial::findDialogFault(editor_);
        // Long documents are looked at less often.
        const int interval = 1 + session_.GetDocumentView()->GetPageCount() / 4;
        // Up to 3 pages the interval is 1 and Check follows each edit. With 10 pages it is 1 + 10
        // / 4 = 3, so Check runs after edits 3, 6 and so on up to 99.
        for (int count = 1; count <= EDIT_COUNT; ++count) {
            const std::string name = Edit();
            // The editor's own fault is asked for after each edit, whatever the interval, and
            // takes precedence over Check.
            std::string fault = editor_.GetFault();
            if (fault.empty() && count % interval == 0)
                fault = Check();
            if (!fault.empty())
                return "edit " + std::to_string(count) + ", " + name + ": " + fault;
        }
        // Steps that can still be redone are redone first. Otherwise the description would be of a
        // point inside the history, while the RedoAll calls below lead to its end.
        RedoAll();
        const std::string edited = Describe();
        // The second round starts from what redo has built, not from what the edits did
        // themselves, so it shows whether steps still work once they were replayed.
        for (int round = 0; round < 2; ++round) {
            while (session_.GetUndoManager().CanUndo())
                editor_.Run(ActionId::UNDO, 1, false);
            if (const std::string fault = Compare(opened); !fault.empty())
                return "undone: " + fault;
            RedoAll();
            if (const std::string fault = Compare(edited); !fault.empty())
                return "redone: " + fault;
        }
        // Saving comes last, when the document is back at the end of its history and has been
        // found equal to its edited state.
        const std::string loss =
            std::getenv("SAVE") ? edit_trial::findLoss(engine_, session_, folder) : "";
        return loss.empty() ? "" : "saved: " + loss;
    }

    int GetDoneCount() const { return doneCount_; }

private:
    std::string Edit() {
        // Command, selection and watching are drawn in this order. Another order would make the
        // same seed lead to other edits.
        const auto& command = *commands_[editor_.Pick(static_cast<int>(commands_.size()))];
        editor_.SelectAnything();
        // About one edit in four is watched. Watching ends right behind the command, so that it
        // doesn't reach into the checks, or the undoing and redoing.
        editor_.Watch(editor_.Pick(4) == 0);
        doneCount_ += command.run(editor_);
        editor_.Watch(false);
        return command.name;
    }

    void RedoAll() {
        while (session_.GetUndoManager().CanRedo())
            editor_.Run(ActionId::REDO, 1, false);
    }

    std::string Describe() {
        return test_support::DescribeDocument(session_) +
               test_support::DescribePages(engine_, session_);
    }

    std::string Compare(const std::string& expected) {
        return test_support::FindDifference(expected, Describe());
    }

    // Whether every story is sound, and the pages are those of a fresh layout.
    std::string Check() {
        if (const std::string fault = FindStoryFault(); !fault.empty())
            return fault;
        // The present pages are described before the fresh ones are asked for, so that a new
        // layout can't take their place in the comparison.
        const std::string pages = test_support::DescribePages(engine_, session_);
        return test_support::FindDifference(test_support::DescribeFreshPages(engine_, session_),
                                            pages);
    }

    std::string FindStoryFault() {
        // The background copies headers for the pages that it lays out.
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        for (const auto& [id, story] : session_.GetDocument()->GetStories()) {
            const std::string fault = test_support::FindBrokenNode(*story);
            // A story that was broken on opening is exempt for good. One that an edit adds isn't
            // in the set, so it has to be sound.
            if (!fault.empty() && !openedBroken_.contains(id))
                return "story " + std::to_string(id) + ": " + fault;
        }
        return hasSoundTables_ ? edit_trial::findTableFault(session_) : "";
    }

    qro_ctrl::NativeInterface& engine_;
    WriteDocumentSession& session_;
    edit_trial::Editor editor_;
    std::set<int> openedBroken_;  // stories of files that end with a table, or are empty
    bool hasSoundTables_;         // as not all files have them
    std::vector<const edit_trial::EditCommand*> commands_;
    int doneCount_ = 0;
};

// Answers the exit code.
int tryFile(unsigned int seed, const std::string& path, const std::string& folder) {
    // The engine refers to the notifier and the notifier to the progress, so they are made in this
    // order and go in the reverse one.
    qro_host::Progress progress;
    qro_host::HostNotifier notifier(progress);
    qro_host::HostInterface engine(notifier);
    const auto& word = *engine.GetModuleNativeInterface(WORD_PROCESSOR);
    engine.Open(WORD_PROCESSOR, path.c_str(), "",
                const_cast<qro_ctrl::ModuleNativeInterface&>(word).GetFileType(path.c_str()),
                "UTF-8", folder.c_str(), false);
    const int id = notifier.GetDocumentId();
    // A file that doesn't open says nothing about editing, so it counts as passed, with exit code
    // 0.
    if (id < 0 || notifier.TakeEndStatus() != qro_filter::IFilterListener::SUCCESS) {
        std::printf("%s: refused\n", path.c_str());
        return 0;
    }
    auto& session = static_cast<WriteDocumentSession&>(
        *engine.GetActionContext(WORD_PROCESSOR)->GetDocumentSession(id));
    // Size and zoom are set before the trial is built, so that all descriptions of pages are made
    // under the same view.
    session.GetDocumentView()->SetSize(600, 800);
    session.GetDocumentView()->SetZoom(1);
    EditTrial trial(engine, session, seed);
    const std::string fault = trial.Run(folder);
    std::printf(
        "%s: %s\n", path.c_str(),
        fault.empty() ? (std::to_string(trial.GetDoneCount()) + " edits").c_str() : fault.c_str());
    engine.Close(WORD_PROCESSOR, id);
    return fault.empty() ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 3) {
        std::fputs("edit_trial SEED FILE\n", stderr);
        return 1;
    }
    qro_base::SetLogging(std::getenv("QRO_LOG"));
    // The process number keeps trials that run at the same time out of each other's files.
    const fs::path folder = fs::temp_directory_path() / ("edit-trial-" + std::to_string(getpid()));
    fs::create_directories(folder);
    qro_base::Environment::GetInstance()->SetClipboardPath(new std::string(folder.string() + "/"));
    // Without fonts nothing is tried and the exit code is 1. A seed that doesn't begin with a
    // number is read as 0.
    const int exitCode =
        qro_host::StartFonts(folder.string() + "/")
            ? tryFile(static_cast<unsigned int>(std::atoi(argv[1])), argv[2], folder.string() + "/")
            : 1;
    // The engine lives inside tryFile, so it is gone by the time its folder is deleted.
    fs::remove_all(folder);
    return exitCode;
}
